/*
 * Plays the walkthrough frame by frame and gathers what is seen and heard. Next is called over and
 * over: it takes shots of the whole way at growing intervals, judges each, and films each new move
 * of the hero in close-up. Tones come in between through the listener set in the constructor.
 * Develop comes last: it judges the sound and the distance, draws the sheets and saves the
 * warnings gathered so far.
 */
#include "tools/filming/footage.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/sound/loudspeaker.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/world/world_triggers.h"
#include "tools/filming/map.h"
#include "tools/filming/sheet.h"
#include "tools/filming/sound_sheet.h"

namespace {

constexpr int kMostShots = 24;
constexpr float kMostSoil = 0.45f, kLeastContrast = 4.5f;
constexpr Color kInk{0x1b / 255.0f, 0x1a / 255.0f, 0x15 / 255.0f, 1};
constexpr float kInkMayShine = 26 / 255.0f;  // in any colour
constexpr float kColoured = 0.4f;   // so much gold, red or white: it is no ink, and has an outline
constexpr float kLeastSeen = 0.1f;  // of its box; less is hidden by something

// A full strip thus spans about 24 frames.
constexpr int kLeast = 4, kMost = 12, kEvery = 2;  // photos of a move, frames between them
// The same proportions as the photos, 4.4 / 5.5 = 116 / 145, so nothing is stretched.
constexpr vec2 kCloseUp{4.4f, 5.5f};               // units
constexpr int kPhotoWidth = 116, kPhotoHeight = 145;

std::string Hex(const Color& color) {
  // Room for "#", six digits and the closing zero, as in "#1b1a15" for kInk. The parts must lie
  // between 0 and 1, or a byte would need a third digit.
  char text[8];
  auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
  std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(color.r), byte(color.g), byte(color.b));
  return text;
}

}  // namespace

Footage::Footage(std::string folder, float from)
    : folder_(std::move(folder)), segment_(World::segment), from_(from) {
  // The listener holds this object by its address, so the object must stay where it is until the
  // destructor takes the listener away.
  Loudspeaker::Listen([this](const Tone& tone) { Hear(tone); });
}
Footage::~Footage() { Loudspeaker::Listen({}); }

Moment Footage::Now() const {
  Moment now{Time::real_now()};
  // The place is counted from the segment. Between lives there may be no hero, and then it keeps
  // its default.
  if (World::hero && World::segment)
    now.place = World::segment->transform().ToLocal(World::hero->transform().position());
  return now;
}

bool Footage::Next() {
  // A line is noted only when it changes, with the time it began; the sound sheet is drawn with
  // these.
  if (player_ && (lines_.empty() || lines_.back().second != player_->line()))
    lines_.emplace_back(Time::real_now(), player_->line());
  // Up to the starting place the walkthrough just runs, without photos.
  if (Now().place.x < from_) return Walkthrough::Tick();
  // Once he has been there, filming goes on even if he turns back to the left of it.
  from_ = -INFINITY;
  bool due = Time::real_now() >= next_shot_;
  // The order matters: TakeShot only asks for the picture, the frame delivers it, and Judge needs
  // it.
  if (due) TakeShot();
  Engine::Frame(Walkthrough::kTick);
  if (due) Judge(shots_.back());
  if (World::hero) FilmMoves();
  for (const std::string& word : driven_.Unseen())
    Complain("what " + word + " moves is out of sight");
  return true;
}

// ---- the whole way

void Footage::TakeShot() {
  if (shots_.size() == kMostShots) {  // it takes long: every other one is enough
    // Of 24 shots those numbered 0, 2, 4 up to 22 stay, as 12. With the pause doubled, the shots
    // remain evenly spread over a way of any length.
    for (size_t i = 1; i < kMostShots / 2; ++i) shots_[i] = std::move(shots_[2 * i]);
    shots_.resize(kMostShots / 2);
    pause_ *= 2;
  }
  next_shot_ = Time::real_now() + pause_;
  shots_.push_back({Now(), player_ ? player_->line() : ""});
  // The photo goes to whichever shot is last when it arrives, so no other may be added before
  // then.
  Screen::ShowPicture([this](const Photo& photo) { shots_.back().photo = photo; });
}

void Footage::Judge(Shot& shot) {
  bool night = DarkShare(shot.photo) > 0.95f;  // between two lives
  // Only the segment in which filming began is judged, and no picture that is dark almost all
  // over.
  if (!World::hero || World::segment != segment_ || night) return;
  // Each fault goes to the warnings and also to the shot, where the contact sheet shows it.
  auto complain = [&](const std::string& subject, float badness, const std::string& text) {
    warnings_.Add(subject, shot.moment, badness, text, shot.photo);
    shot.faults.push_back(text);
  };
  Sight sight = Sight::Now();
  shot.bare = !sight.distance;
  if (sight.soil > kMostSoil)
    complain("soil", sight.soil,
             Log::Join(std::lround(sight.soil * 100), " % of the picture is soil"));
  std::set<std::string> faint;
  for (const auto& [name, look] : sight.things) {
    // Skips what is mostly hidden and what is coloured on purpose, as neither says anything about
    // ink.
    if (look.share < kLeastSeen || look.bright > kColoured) continue;
    // The colour that exceeds ink the most decides: red starts from 27, so above 27 + 26 = 53 of
    // 255 it counts as brown.
    float shines = std::max({look.ink.r - kInk.r, look.ink.g - kInk.g, look.ink.b - kInk.b});
    bool pale = look.contrast < kLeastContrast;
    bool brown = shines > kInkMayShine;
    if (pale || brown) faint.insert(name);
    // Complains only if the thing was already faint in the shot judged before. That is why the new
    // set replaces the old one after the loop.
    if (!faint_.contains(name)) continue;  // it may only be lighting up
    std::string kind = name == "he" ? "he" : "letters",
                whose = name == "he" ? "his ink" : "the ink of " + name;
    if (pale)
      complain(kind + " pale", -look.contrast,
               Log::Join(name, " has a contrast of ", std::lround(look.contrast * 10) / 10.0,
                         " : 1 to what is behind"));
    if (brown)
      complain(kind + " brown", shines,
               Log::Join(whose, " is lit to ", Hex(look.ink), " (ink is ", Hex(kInk), ")"));
  }
  faint_ = std::move(faint);
}

// Now and then it may hide behind something.
void Footage::JudgeDistance() {
  auto first = std::ranges::find(shots_, true, &Shot::bare);
  // Half is still forgiven: 5 bare shots of 10 pass, 6 don't. Beyond this line there is at least
  // one, so first points to a shot.
  if (std::ranges::count(shots_, true, &Shot::bare) * 2 <= std::ssize(shots_)) return;
  warnings_.Add("distance", first->moment, 0,
                "nothing stands in the distance: a set does, such as sets/wheel", first->photo);
}

// ---- his moves

void Footage::FilmMoves() {
  Ref<Animator> body = World::hero->GetBelow<Animator>();
  vec2 he = World::hero->transform().position();
  std::string now = body ? body->state() : "";
  // A state is filmed only the first time it occurs. The height of the hero at that moment is
  // taken for the ground.
  if (!now.empty() && moves_.insert(now).second) strips_.push_back({now, Now(), he.y});
  if (Time::frame() % kEvery) return;
  for (Strip& strip : strips_) {
    // Once over, a strip stays over. A move that ends early is still filmed up to 4 photos, even
    // if the last of them show the next move.
    strip.over |=
        strip.photos.size() == kMost || (strip.photos.size() >= kLeast && strip.move != now);
    if (strip.over) continue;
    // The ground stays where it is, unless he leaves the picture.
    float ground =
        std::clamp(strip.ground, he.y + 3 - kCloseUp.y * 0.85f, he.y + kCloseUp.y * 0.1f);
    // This puts the ground 15 % above the lower edge. It stays put until he is more than 1.675
    // units above it or 0.55 below it; then the picture follows him.
    vec2 middle(he.x, ground + kCloseUp.y * 0.35f);
    strip.photos.push_back(Photograph(middle, kCloseUp.y / 2, kPhotoWidth, kPhotoHeight));
  }
}

// ---- sheets

void Footage::SaveContactSheet() const {
  constexpr int kColumns = 4, kWidth = 384, kHeight = 216, kText = 40;
  // Rounded up, so 9 shots take 3 rows.
  int count = static_cast<int>(shots_.size()), rows = (count + kColumns - 1) / kColumns;
  Sheet sheet(kColumns * kWidth, rows * (kHeight + kText));
  for (int i = 0; i < count; ++i) {
    const Shot& shot = shots_[i];
    int x = i % kColumns * kWidth, y = i / kColumns * (kHeight + kText);
    int wide = sheet.Write(shot.moment.Text(), x + 5, y + 1, 14);
    sheet.Write(shot.doing, x + 5 + wide + 14, y + 1, 14, Sheet::kDim, kWidth - wide - 24);
    std::string faults;
    for (const std::string& fault : shot.faults) faults += (faults.empty() ? "" : "; ") + fault;
    sheet.Write(faults, x + 5, y + 19, 13, Sheet::kFault, kWidth - 10);
    sheet.Put(shot.photo, x + 1, y + kText, kWidth - 2, kHeight - 2);
    if (!faults.empty()) sheet.Frame(x, y + kText - 1, kWidth, kHeight, Sheet::kFault);
  }
  sheet.Save(folder_ + "/way.png");
}

// One after another, as words on a page.
void Footage::SaveMoves() const {
  constexpr int kText = 20, kGap = 2, kBetween = 14, kWidth = kMost * (kPhotoWidth + kGap);
  // The strips are placed first and drawn afterwards, because the sheet must know its height when
  // it is made.
  int right = 0, row = 0;
  std::vector<std::pair<int, int>> places;
  for (const Strip& strip : strips_) {
    int width = static_cast<int>(strip.photos.size()) * (kPhotoWidth + kGap);
    // A strip that no longer fits starts a new row. A full one is 12 * 118 = 1416 wide, just the
    // width of the page.
    if (right > 0 && right + width > kWidth) right = 0, ++row;
    places.emplace_back(right, row * (kPhotoHeight + kText));
    right += width + kBetween;
  }
  if (strips_.empty()) return;
  Sheet sheet(kWidth, (row + 1) * (kPhotoHeight + kText));
  for (size_t k = 0; k < strips_.size(); ++k) {
    const Strip& strip = strips_[k];
    auto [x, y] = places[k];
    int wide = sheet.Write(strip.move, x + 2, y, 15);
    sheet.Write(strip.moment.Text(), x + wide + 14, y + 1, 13, Sheet::kDim);
    for (size_t i = 0; i < strip.photos.size(); ++i)
      sheet.Put(strip.photos[i], x + static_cast<int>(i) * (kPhotoWidth + kGap), y + kText,
                kPhotoWidth, kPhotoHeight);
  }
  sheet.Save(folder_ + "/moves.png");
}

// Whatever adds a warning must run before the last line, which writes them down.
void Footage::Develop(const std::string& sound, const std::string& place) {
  std::vector<Samples> channels = ReadSound(sound);
  Hearing heard(channels);
  JudgeSound(channels, heard, place);
  JudgeDistance();
  SaveContactSheet();
  SaveMoves();
  // If no sound could be read there is nothing to draw, and the other sheets are saved all the
  // same.
  if (!heard.mono.empty()) DrawSound(heard, lines_).Save(folder_ + "/sound.png");
  warnings_.Save(folder_);
}
