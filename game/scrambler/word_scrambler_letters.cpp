// What the scrambler does to the letters of the world: it finds those beside the hero, holds all of
// them still, and lays them into another order.
#include <algorithm>
#include <functional>

#include "engine/physics/physics.h"
#include "game/camera/main_camera.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/scrambler/write_back.h"
#include "game/scrambler/ws_positioner_configurator.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"

namespace {

constexpr float kStepUp = 0.5f;  // at most, from one letter to the next: a kerb is higher
constexpr float kStepDown = 0.9f;
constexpr float kBeside = 2.2f;  // of him; to what is farther away carved letters have led
constexpr float kInside = 0.1f;  // of its edges a letter is felt
constexpr float kAboveFloor = 0.02f;
constexpr float kGoneAfter = 0.5f;  // seconds, for letters that are taken out of the world

// Letters that a hand could take as well.
bool IsLoose(const Ref<LetterBehaviour>& body) {
  if (!body || body->dying() || !body->letterScript || !body->thisRigisbody2D) return false;
  const Letter& letter = *body->letterScript;
  return letter.letterActive && !letter.inTrigger && !body->taken && !body->hangingLetter &&
         !body->letterDestroyed && !body->letterIsPartOfGoo && !body->carrier;
}

// What an upright letter covers, seen from its middle.
Bounds Outline(const LetterBehaviour& body) {
  Bounds shape = Bounds::Empty();
  for (Component* component : body.object().components()) {
    auto* collider = As<Collider>(component);
    if (!collider) continue;
    vec2 half(0);
    if (auto* box = As<BoxCollider>(component)) half = box->size / 2.0f;
    else if (auto* circle = As<CircleCollider>(component)) half = vec2(circle->radius);
    shape.Include(collider->offset - half);
    shape.Include(collider->offset + half);
  }
  return shape;
}

// The nearest thing that would stop a letter.
RayHit Feel(vec2 from, vec2 to) {
  vec2 way = to - from;
  float length = glm::length(way);
  RayHit hit = Physics::Ray(from, way, length, World::staticGroundLayer);
  if (!hit || !hit.collider->trigger) return hit;
  for (const RayHit& next : Physics::RayAll(from, way, length, World::staticGroundLayer))
    if (!next.collider->trigger) return next;
  return {};
}

float FootOf(const LetterBehaviour& body) {
  return body.transform().position().y + Outline(body).min.y;
}

// What lies below his feet is beside him, too.
struct PlaceInRow {
  vec2 feet;  // of its letters
  Ref<Transform> ground;
  bool on_top = false;

  explicit PlaceInRow(const Hero& hero)
      : feet(hero.transform().position()), ground(hero.groundTransform) {
    RayHit top = Feel(feet + vec2(0, kStepUp), feet - vec2(0, kStepDown));
    Ref<LetterBehaviour> below = top ? top.collider->object().GetAbove<LetterBehaviour>() : nullptr;
    if (!below || !below->letterScript) return;
    on_top = true;
    ground = &below->transform();
    feet.y = FootOf(*below);
  }
};

// On a vehicle only that is a floor, even where it lies beside a road.
std::optional<float> FindFloor(const Object* vehicle, float left, float right, float from) {
  float highest = -INFINITY;
  int carries = 0;
  for (float x : {left + kInside, (left + right) / 2, right - kInside}) {
    RayHit floor = Feel({x, from + kStepUp}, {x, from - kStepDown});
    if (!floor || (vehicle && World::VehicleOf(&floor.collider->transform()) != vehicle)) continue;
    if (floor.distance == 0) return std::nullopt;
    highest = std::max(highest, floor.point.y);
    ++carries;
  }
  if (carries < 2) return std::nullopt;
  return highest;
}

bool IsFree(const Bounds& body) {
  for (float y : {body.min.y + kInside, body.center().y, body.max.y})
    if (Feel({body.min.x, y}, {body.max.x, y})) return false;
  for (float x : {body.min.x, body.center().x, body.max.x})
    if (Feel({x, body.min.y + kInside}, {x, body.max.y})) return false;
  return true;
}

// Whoever stands where letters come down hops aside.
void MakeRoom(const Bounds& letter) {
  for (const Ref<Object>& lie : FindAllTagged("lie_monster"))
    for (const Ref<Collider>& part : lie->GetAllBelow<Collider>())
      if (!part->trigger && part->bounds().Overlaps(letter)) {
        lie->Send("RearrangeLieDueToWordScrambler");
        break;
      }
}

// Of the segment, or of whoever will come out of the word.
int WayOn(const std::string& word, vec2 from) {
  if (Holds(Rule::way_on_right)) return 1;
  const WordMonster* monster = Register<WordMonster>::Find(word);
  return monster && monster->way_on ? monster->way_on(from) : 0;
}

bool CanSaySomething(std::string letters) {
  constexpr size_t kMost = 6;  // of which all orders are soon tried
  if (letters.size() < 2 || letters.size() > kMost) return false;
  std::ranges::sort(letters);
  do
    if (WordCraft::Instance()->IsWord(letters)) return true;
  while (std::ranges::next_permutation(letters).found);
  return false;
}

void LayDown(LetterBehaviour& body, vec2 foot) {
  if (!IsNumber(foot.x)) foot = vec2(body.transform().position()) + vec2(0, Outline(body).min.y);
  Bounds shape = Outline(body);
  body.scramblerPosition = {foot.x - shape.center().x, foot.y - shape.min.y + kAboveFloor, 0};
  body.transform().SetAngle(0);
  MakeRoom({foot - vec2(shape.size().x / 2, 0), foot + vec2(shape.size().x / 2, shape.size().y)});
  body.myAnimator->SetTrigger("pass_scramble");
}

struct End {
  vec2 place;            // where the row begins,
  int direction;         // and which way it goes
  bool is_fixed = true;  // or it may lie beside him as well
};

// Where the segment says, at carved letters that lack the word, or where it lay: below him, or
// behind carved ones. Who stands beside it gets it beside him.
std::optional<End> EndOfRow(const PlaceInRow& he, const WordCraft::Incomplete& lacks,
                            const std::vector<LetterBehaviour*>& word) {
  float left = INFINITY, foot = he.feet.y, away = INFINITY;
  for (const LetterBehaviour* letter : word) {
    left = std::min(left, letter->transform().position().x + Outline(*letter).min.x);
    away = std::min(away, std::abs(letter->transform().position().x - he.feet.x) -
                              Outline(*letter).size().x / 2);
    if (he.on_top) foot = std::min(foot, FootOf(*letter));
  }
  if (Ref<WSPositionerConfigurator> told = WSPositionerConfigurator::ThatApplies(he.feet))
    return End{{told->transform().position().x, foot}, told->direction()};
  auto lies_there = [&lacks](const LetterBehaviour* letter) {
    float x = letter->transform().position().x;
    return lacks.side < 0 ? x < lacks.place.min.x : x > lacks.place.max.x;
  };
  bool is_beyond = lacks.SideOf(he.feet) == 0 && std::ranges::any_of(word, lies_there);
  if (lacks.side != 0 && (he.on_top || is_beyond)) {
    float edge = lacks.side < 0 ? lacks.place.min.x : lacks.place.max.x;
    return End{{edge + WriteBack::kGap * static_cast<float>(lacks.side), foot}, lacks.side};
  }
  if (he.on_top || away > kBeside) return End{{left, foot}, 1, false};
  return std::nullopt;
}

}  // namespace

bool WordScrambler::CheckIfScramblerIsPossible(const Hero& hero, bool justCheck) {
  candidates_.clear();
  probed_.clear();
  for (const Ref<Letter>& letter : WordCraft::letterScripts) {
    bool carved = letter && letter->carved() && letter->letterActive;
    if (!carved && (!letter || !IsLoose(letter->letterBehaviour))) continue;
    candidates_.push_back(letter);
    probed_.push_back({letter->TriggerBounds(), letter->wcTriggers[0]->size, carved});
  }
  ProbeBeside(PlaceInRow(hero).feet, hero.heroHalfWidth, hero.heroHalfHeight, probed_, justCheck,
              found_);
  if (!justCheck && !found_.mLettersAbove) LeaveWhatWorks(PlaceInRow(hero).feet.x);
  return found_.order.size() > 1;
}

// A word that works and stands apart isn't what he wants to change, if the letters beside him say
// something without it.
void WordScrambler::LeaveWhatWorks(float from) {
  std::vector<int> row = found_.order;
  auto place = [this](int letter) { return probed_[letter].bounds.center().x; };
  for (bool left : {true, false}) {
    if (left) std::ranges::reverse(row);  // away from him
    int last = -1;
    bool works = false;
    std::erase_if(row, [&](int letter) {
      if ((place(letter) < from) != left) return false;
      const int before = std::exchange(last, letter);
      works |= before >= 0 && candidates_[letter]->is_in_shown_word() &&
               WordCraft::WordOf(*candidates_[letter]) != WordCraft::WordOf(*candidates_[before]);
      return works;
    });
    if (left) std::ranges::reverse(row);
  }
  std::string letters;
  for (int letter : row) letters += candidates_[letter]->thisLetter;
  if (row.size() < found_.order.size() && CanSaySomething(letters)) found_.order = row;
}

size_t WordScrambler::CountLettersBeside(const Hero& hero) {
  CheckIfScramblerIsPossible(hero, false);
  return found_.order.size();
}

bool WordScrambler::StandsBesideWord() const {
  return std::ranges::any_of(found_.order,
                             [this](int found) { return candidates_[found]->is_in_shown_word(); });
}

std::optional<vec2> WordScrambler::PlaceOf(int letter) const {
  const Ref<LetterBehaviour>& body = letters_[letter];
  if (!body) return std::nullopt;
  vec2 place = is_passing_ ? body->scramblerPosition : body->transform().position();
  return place + vec2(0, Outline(*body).min.y);
}

void WordScrambler::HoldLetters() {
  held_.clear();
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || !IsLoose(letter->letterBehaviour)) continue;
    LetterBehaviour& body = *held_.emplace_back(letter->letterBehaviour);
    body.still.By(body);  // until it is laid down
    body.Settle();
  }
}

void WordScrambler::RemoveDeleteLettersFromWorld() {
  if (board.row(Board::Deleted).empty()) return;
  PlaySound("gone");
  for (int number : board.row(Board::Deleted)) {
    if (!IsLoose(letters_[number])) continue;
    letters_[number]->doNotRespawn = true;
    letters_[number]->DestroyLetter(kGoneAfter, "censor");
  }
}

float WordScrambler::PassScrambleToWc() {
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return 0;
  const PlaceInRow he(*hero);  // before the letters give way
  WriteBack rows{.first_word = static_cast<size_t>(board.FirstWord())};
  std::vector<LetterBehaviour*> word, remaining;
  auto gather = [this](Board::Row row, auto& letters, std::vector<vec2>& sizes) {
    for (int number : board.row(row)) {
      if (!IsLoose(letters_[number])) continue;  // something took it meanwhile
      LetterBehaviour& body = *letters_[number];
      body.passable.By(body);  // until it is laid down
      body.Settle();
      body.ActivateWcCollider(false);
      letters.push_back(&body);
      sizes.push_back(Outline(body).size());
    }
  };
  gather(Board::Word, word, rows.word);
  gather(Board::Remaining, remaining, rows.remaining);
  if (word.empty()) return 0;

  const vec2 place = hero->transform().position();
  const std::string says = GetWord(board, Board::Word);
  const WordCraft::Incomplete lacks = WordCraft::WhatLacks(says, he.feet);
  const std::optional<End> end = EndOfRow(he, lacks, word);
  const int side = end ? -end->direction * std::abs(lacks.side) : lacks.SideOf(place);
  rows.way_on = side != 0 ? side : WayOn(says, place);
  float first = word.front()->transform().position().x;
  WriteBack::Hero stands{.x = place.x,
                         .half_width = hero->heroHalfWidth,
                         .foot = place.y,
                         .is_on_right = side == 0 ? place.x >= first : side < 0,
                         .height = 2 * hero->heroHalfHeight};
  auto plan_on = [&](const Object* vehicle) {
    // Carved letters stop nobody, and yet nothing is laid over those that it completes.
    auto is_free = [&](const Bounds& body) {
      return IsFree(body) && (end || lacks.side == 0 || !lacks.place.Overlaps(body));
    };
    Room room{std::bind_front(FindFloor, vehicle), is_free};
    if (end)
      if (WriteBack::Plan plan = rows.PlaceFrom(end->place, end->direction, stands, room);
          plan.laid == word.size() && (end->is_fixed || !rows.IsInTheWay(plan)))
        return plan;
    WriteBack::Hero below = stands;
    below.foot = he.feet.y;
    return rows.ChoosePlace(below, room);
  };
  const Object* vehicle = World::VehicleOf(he.ground);
  vehicle_ = World::VehicleOf(he.ground);
  auto rides = [&](LetterBehaviour* letter) {
    return World::VehicleOf(letter->transform()) == vehicle;
  };
  if (!std::ranges::all_of(word, rides) || !std::ranges::all_of(remaining, rides))
    vehicle = nullptr;
  WriteBack::Plan plan = plan_on(vehicle);
  if (vehicle && plan.laid < word.size()) plan = plan_on(nullptr);  // it is too short for the word
  if (plan.hero.x != stands.x) hero->transform().SetPosition(vec2(plan.hero.x, plan.hero.foot));
  for (size_t i = 0; i < word.size(); ++i) LayDown(*word[i], plan.word[i]);
  for (size_t i = 0; i < remaining.size(); ++i) LayDown(*remaining[i], plan.remaining[i]);
  return plan.hero.x == stands.x ? plan.hero.foot - stands.foot : 0;
}

void WordScrambler::CancelScramble() {
  if (!mScramblerActive && !is_passing_) return;
  if (is_passing_)
    for (const Ref<LetterBehaviour>& letter : letters_)
      if (IsLoose(letter) && letter->passable) {  // its clip was kept from moving it
        letter->PutLetterInScramblerPosition();
        letter->EnablePhysics();
      }
  for (const Ref<LetterBehaviour>& letter : held_)
    if (letter) letter->still.LetGo(*letter);
  held_.clear();
  Stage::faint.LetGo(*this);
  if (freezeAssetAnimator) freezeAssetAnimator->speed = asset_speed_;
  Stage::noMenu.LetGo(*this);
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->ToggleBlurMainCamera(-1);
  if (screen && mScramblerActive) screen->Hide(false);
  mScramblerActive = is_passing_ = WordCraft::usingScrambler = false;
}
