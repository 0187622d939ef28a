// How the Lie turns words over: it looks for one, swallows it, and lays down its opposite.
#include "engine/time/time.h"
#include "game/environment/rider.h"
#include "game/foundation/debug_lines.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/monsters/lie.h"
#include "game/monsters/lie_spawner.h"
#include "game/monsters/monster.h"
#include "game/monsters/monster_switches.h"
#include "game/monsters/true_shadow.h"
#include "game/play/how_he_moves.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

// ---- where it looks for a word, in units
constexpr float kReach = 1.7f;       // behind it, just past its back,
constexpr float kReachAhead = 2.3f;  // and past its nose
constexpr float kReachDown = 1;      // down; also from the top of a tall letter
constexpr float kHears = 45;         // to either side: from there it only points at one,
constexpr float kHearsAbove = 3;     // on its own floor,
constexpr float kHearsBelow = 12;    // and a monster in a pit, down to there
constexpr Color kLook{0, 1, 0, 1};   // as developers see it

// ---- how it swallows one, in seconds
constexpr float kOpensItsMouth = 0.3f;
constexpr float kOneByOne = 1 / 3.0f;  // between the first letter and the last
constexpr float kLettersShrinkAfter = 0.2f;
constexpr float kMonstersShrinkAfter = 0.6f;
constexpr float kChews = 0.75f;
constexpr float kComesDown = 8;  // units a second, if it hangs in the air
constexpr float kSaid = 1.5f;    // after it has spat, until that lies there,
constexpr float kLingers = 3;    // and until it is gone

// ---- how that comes into its mouth
constexpr float kMouthAhead = 0.5f;  // units
constexpr float kMouth = 1.3f;       // units above its soles
constexpr float kHalfLetter = 0.8f;  // units; monsters stand on their feet
constexpr float kLettersPull = 5;    // of the way, a second
constexpr float kMonstersPull = 1.5f;
constexpr float kShrinks = 2;       // as fast as it comes,
constexpr float kSwallowed = 0.1f;  // until it is so small

// ---- where it lays down the opposite, in units
constexpr float kThrowsFrom = 2;    // above its soles
constexpr float kPush = 0.12f;      // seconds that its letters are pushed up
constexpr float kLetter = 1.9f;     // that one needs beside others, at most
constexpr float kWallNear = 3.75f;  // from the word: a farther wall doesn't matter
constexpr float kFromWall = 1;      // that stay free,
constexpr float kFromHim = 1.8f;    // and between him and what it says
constexpr float kBehindIt = 2;      // he has to get round it
constexpr float kHangsAtMost = 12;  // over the ground
constexpr float kFallsIn = 4;       // from so high above the ground a letter comes back
constexpr float kStep = 0.5f;       // a word lies across lower ones,
constexpr float kPace = 0.4f;       // and this is how closely it feels for higher ones
constexpr float kLevelAtMost = 20;  // to either side

bool IsCarved(const Ref<Letter>& letter) {
  return !letter || !letter->letterBehaviour || letter->letterBehaviour->taken;
}

bool CanBeTurnedOver(const std::string& word, const WordCraft::Letters& letters) {
  return !WordCraft::Instance()->mLexicon->GetAntonym(word).empty() &&
         std::ranges::none_of(letters, IsCarved);
}

std::optional<float> WallFrom(vec2 place, float direction, float reach = kWallNear) {
  RayHit wall = Physics::Ray(place, {direction, 0}, reach, World::staticWCGround);
  return wall ? std::optional(wall.point.x) : std::nullopt;
}

// Where the ground that is level with this place ends, at an edge or a wall.
float LevelFrom(vec2 place, float way) {
  float end =
      WallFrom(place + vec2(0, kStep), way, kLevelAtMost).value_or(place.x + way * kLevelAtMost);
  for (float x = place.x; (end - x) * way > 0; x += way * kPace)
    if (!Physics::Ray({x, place.y + kStep}, {0, -1}, 2 * kStep, World::staticWCGround))
      return x - way * kPace;
  return end;
}

// Whoever has turned over one of two needn't do so again after a death.
void StayGone(const Object& monster) {
  for (const Object* part = &monster; part && World::segment; part = part->parent().get())
    if (SegmentThing* thing = World::segment->Thing(*part)) thing->reset = false;
}

}  // namespace

// Behind it first, since that is where it goes.
void Lie::LookForWords() {
  struct {
    vec2 from, direction;
    float length;
  } looks[] = {{at(-1 / 3.0f, 1), {-side(), 0}, kReach},
               {at(1 / 3.0f, 1), {side(), 0}, kReachAhead},
               {at(0, 0), {0, -1}, kReachDown}};
  for (const auto& look : looks) {
    DebugLines::Show(look.from, look.from + look.direction * look.length, kLook);
    Physics::RayAll(look.from, look.direction, look.length, World::staticLieCheckAssets, seen_);
    for (const RayHit& hit : seen_) {
      const Object& thing = hit.collider->object();
      if (Ref<Letter> letter = thing.Get<Letter>();
          letter && letter->letterBehaviour && !letter->letterBehaviour->letterDestroyed)
        CheckWord(*letter);
      if (!lieDetected && thing.Get<InkularityCheck>()) Taste(thing);
      if (lieDetected) return;
    }
  }
}

// Whoever has made it out of reach of a word, or above a monster, shall see that they belong
// together.
void Lie::PointAtWords() {
  tempting_ = NearestLetter();
  std::optional<float> way;
  if (tempting_) {
    way = tempting_->masterTransform->position().x - transform().position().x;
    word_ahead_ = std::abs(*way);
  } else {
    way = WayToMonsterBelow();
    word_ahead_ = way ? kHears : 0;  // up to the edge, and no farther
  }
  if (way) Face(*way < 0 ? -1 : 1);
  animator_->SetBool("hungry", way.has_value());
}

// Of the nearest word that it could turn over.
Ref<Letter> Lie::NearestLetter() const {
  Ref<Letter> nearest;
  float way = kHears;
  for (int i = 0; WordCraft::DoesIndexStillExist(i); ++i) {
    vec2 there = vec2(WordCraft::WordCenter(i) - transform().position());
    if (std::abs(there.x) > way || std::abs(there.y) > kHearsAbove) continue;
    const auto [word, letters] = WordCraft::LooseWord(i);
    if (!CanBeTurnedOver(word, letters)) continue;
    way = std::abs(there.x);
    nearest = there.x > 0 ? letters.front() : letters.back();
  }
  return nearest;
}

bool Lie::IsAfter(vec2 thing) const {
  if (lieDied || !lieLetterScripts.empty()) return false;
  const Ref<Letter> letter = NearestLetter();
  const float x = transform().position().x;
  return !letter || std::abs(letter->masterTransform->position().x - x) > std::abs(thing.x - x);
}

// Where there are two, it is up to him which one it meets.
std::optional<float> Lie::WayToMonsterBelow() const {
  const std::vector<Ref<Monster>> monsters = FindAll<Monster>();
  if (monsters.size() != 1) return std::nullopt;
  const vec2 there(monsters.front()->transform().position() - transform().position());
  const bool is_below = there.y < -kHearsAbove && there.y > -kHearsBelow;
  return is_below && std::abs(there.x) < kHears ? std::optional(there.x) : std::nullopt;
}

// What is carved in stone is beyond it, but not what only happens to lie beside that.
void Lie::CheckWord(const Letter& letter) {
  std::optional<int> index = WordCraft::WordOf(letter);
  if (!index) return;
  const auto [word, letters] = WordCraft::LooseWord(*index);
  if (!CanBeTurnedOver(word, letters)) return;

  wasted_ = !letters.front()->is_in_shown_word();
  for (const Ref<Letter>& each : letters) each->letterBehaviour->ResetSonars();
  WordCraft::Instance()->RemoveLettersFromWordCraft(letters, true, 0, false);
  Detect(word, letters.front()->masterTransform->position(),
         letters.back()->masterTransform->position());
  GoToInkularity();
  Take(letters);
  CallIn(kOpensItsMouth, &Lie::StartLieAbsorbation);
}

// A monster, or a part of it. What only passes for one has no word: there is nothing to say then.
void Lie::Taste(const Object& part) {
  Ref<Monster> monster = part.GetAbove<Monster>();
  const Object& whole = monster ? monster->object() : part;
  Ref<InkularityCheck> check = whole.Get<InkularityCheck>();
  if (whole.tag() != "monster" || !check || !check->InkularityIsPossible()) return;
  if (monster) AbsorbMonster(*monster);
  else Absorb(whole.transform(), "", kLettersPull);
}

void Lie::AbsorbMonster(Monster& monster) {
  if (monster.IsKillingHero()) return;
  Transform& place = monster.transform();
  float ahead = place.position().x - transform().position().x;
  bool before_it = ahead * place.local_scale().x > 0;
  monster.inkularityStarted = true;
  Run(monster.GoToInkularity(kOpensItsMouth, before_it ? 0 : 1));
  Absorb(place, monster.word(), kMonstersPull * monster.lightness());
  if (Holds(Rule::hate_and_fear)) Hero::fearAndHateFightStarted = true;  // the other may sleep yet
  if (Hero::fearAndHateFightStarted && ++HeroController::hateAndFearKillCount == 1)
    StayGone(monster.object());
  if (Ref<HintSystem> hints = HintSystem::Instance()) {
    if (lieString == "hate") hints->InformThatHateWasAbsorbed();
    if (lieString == "fear") hints->InformThatFearWasAbsorbed();
  }
}

void Lie::Absorb(Transform& thing, const std::string& word, float pull) {
  lieLetters = {&thing};
  lieAbsorbSpeed = pull;
  vec2 middle = vec2(thing.position()) + vec2(0, kHalfLetter);
  vec2 mouth(transform().position().x, GroundBelow() + kHalfLetter);
  bool behind = thing.position().x < transform().position().x;
  Detect(word, behind ? middle : mouth, behind ? mouth : middle);
  GoToInkularity();
  CallIn(kOpensItsMouth, &Lie::StartLieAbsorbation);
}

void Lie::Detect(const std::string& word, vec2 first, vec2 last) {
  lieDetected = true;
  lieString = word;
  rightWall_ = WallFrom(last, 1);
  leftWall_ = WallFrom(first, -1);
  Stage::beside.By(*this, vec2(transform().position()));
  TrueShadow::Cast(WordCraft::Instance()->mLexicon->GetAntonym(word), transform().position().x);
}

void Lie::GoToInkularity() {
  if (voice_) voice_->Sound("inhale");
  enableColliders = false;
  MakeKinematic();
  animator_->SetTrigger("inkularity");
}

void Lie::Swallow(std::vector<Ref<Transform>> pictures, const std::string& word) {
  lieDetected = absorbLie = true;
  lieString = word;
  lieAbsorbSpeed = kLettersPull;
  lieLetters = std::move(pictures);
}

void Lie::Take(const std::vector<Ref<Letter>>& letters) {
  lieAbsorbSpeed = kLettersPull;
  lieLetterScripts = letters;
  mDoNotRespawnNewLetters = true;
  for (const Ref<Letter>& letter : letters) {
    LetterBehaviour& body = *letter->letterBehaviour;
    if (body.letterLifted && World::myHeroController) World::myHeroController->DropLetter();
    lieLetters.push_back(letter->masterTransform);
    body.Take(*this);
    body.EnableAnimator(false);
    mDoNotRespawnNewLetters = mDoNotRespawnNewLetters && body.doNotRespawn;
  }
}

void Lie::StartLieAbsorbation() {
  absorbLie = true;
  if (WordScrambler::mInstanceMe) WordScrambler::mInstanceMe->CancelScramble();
  if (mLieSpawner) std::exchange(mLieSpawner, nullptr)->SpawnNewLie();
}

// They come one after the other, and shrink on their way.
void Lie::AbsorbLie() {
  absorbing_for_ += Time::delta();
  vec3 mouth(at(kMouthAhead, kMouth), 0);
  float share = std::min(1.0f, Time::delta() * lieAbsorbSpeed);
  float count = static_cast<float>(lieLetters.size());
  float shrinks_after = lieLetterScripts.empty() ? kMonstersShrinkAfter : kLettersShrinkAfter;
  for (size_t i = 0; i < lieLetters.size(); ++i) {
    float since = absorbing_for_ - kOneByOne * static_cast<float>(i) / count;
    if (!lieLetters[i] || since < 0) continue;
    Transform& food = *lieLetters[i];
    LetGoOfRiders(food.object());
    food.SetPosition(Lerp(food.position(), mouth, share));
    if (since > shrinks_after)
      food.SetLocalScale(Lerp(food.local_scale(), vec3(0), std::min(1.0f, share * kShrinks)));
  }
  const Ref<Transform>& last = lieLetters.back();
  if (last && std::abs(last->local_scale().x) > kSwallowed) return;

  absorbLie = false;
  if (last && lieString.empty()) last->object().SetActive(false);
  for (const Ref<Letter>& letter : lieLetterScripts)
    if (letter) letter->letterBehaviour->DeactivateLetter();
  animator_->SetBool("full", true);
  CallIn(kChews, &Lie::StartTheTruthSpawn);
}

// With that gone, nothing holds it up there.
void Lie::ComeDown() {
  vec3 place = transform().position();
  place.y = MoveTowards(place.y, GroundBelow(), kComesDown * Time::delta());
  transform().SetPosition(place);
}

// It may have jumped down on a monster, and hang in the air since.
float Lie::GroundBelow() const {
  RayHit ground = Physics::Ray(at(0, kHalfLetter), {0, -1}, kHangsAtMost, World::staticGroundLayer);
  return ground ? ground.point.y : transform().position().y;
}

// A word that comes down on both sides of an edge is none: it moves away from there, even past him.
void Lie::KeepTogether() {
  RayHit ground = Physics::Ray(at(0, kHalfLetter), {0, -1}, kHangsAtMost, World::staticWCGround);
  if (!ground || truth_.letters().empty()) return;
  const float from = truth_.letters().front().x - kHalfLetter,
              to = truth_.letters().back().x + kHalfLetter;
  const float left = LevelFrom(ground.point, -1), right = LevelFrom(ground.point, 1);
  auto fits = [&](float first, float last) {
    if (last - first < to - from) return false;
    truth_.Move(std::clamp(0.0f, first - from, last - to));
    return true;
  };
  const vec2 hero(World::hero ? World::hero->transform().position()
                              : World::inactiveMonstersPosition);
  if (const float drop = hero.y - ground.point.y; drop > kThrowsFrom) {
    // He runs over his edge, and is to come down behind it.
    const float way = hero.x < ground.point.x ? 1 : -1;
    const float lands =
        LevelFrom(hero, way) + way * (HowHeMoves::Get().FallWidth(drop) + kHalfLetter);
    (way > 0 ? fits(lands, right) : fits(left, lands)) || fits(left, right);
  } else if (drop < -kThrowsFrom || hero.x < left || hero.x > right) {
    fits(left, right);
  } else if (hero.x > ground.point.x) {
    fits(left, hero.x - kHalfLetter) || fits(hero.x + kHalfLetter, right);
  } else {
    fits(hero.x + kHalfLetter, right) || fits(left, hero.x - kHalfLetter);
  }
}

// Nor does it come down on what is carved there: the two are to be read side by side.
void Lie::KeepOffCarvings() {
  const vec2 ground(transform().position().x, GroundBelow());
  const float left = LevelFrom(ground, -1), right = LevelFrom(ground, 1);
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (truth_.letters().empty() || !letter || !letter->carved()) continue;
    const float from = truth_.letters().front().x - kHalfLetter,
                to = truth_.letters().back().x + kHalfLetter;
    const vec2 carving(letter->letterBehaviour->transform().position());
    const float half = letter->letterBehaviour->halfscale.x;
    if (std::abs(carving.y - ground.y) > kThrowsFrom || to < carving.x - half ||
        from > carving.x + half)
      continue;
    const float on = carving.x + half - from, back = carving.x - half - to;
    const bool behind_him = World::hero && World::hero->transform().position().x > carving.x;
    const float way = behind_him ? back : on;
    if (from + way >= left && to + way <= right) truth_.Move(way);
  }
}

// Nor where the letters that it was made of fall in again: one would lie amid the word.
void Lie::KeepOffItsLetters() {
  if (truth_.letters().empty() || madeOf.empty()) return;
  const vec2 ground(transform().position().x, GroundBelow());
  const float from = truth_.letters().front().x - kHalfLetter,
              to = truth_.letters().back().x + kHalfLetter;
  float first = to, last = from;
  for (const Ref<Letter>& letter : madeOf) {
    if (!letter) continue;
    const vec3 home = letter->letterBehaviour->origin.place;
    if (std::abs(home.y - ground.y) > kFallsIn) continue;
    first = std::min(first, home.x - kLetter);
    last = std::max(last, home.x + kLetter);
  }
  if (last <= from || first >= to) return;
  const float back = first - to, on = last - from;
  const bool fits_back = from + back >= LevelFrom(ground, -1),
             fits_on = to + on <= LevelFrom(ground, 1);
  if (fits_back && (!fits_on || -back < on)) truth_.Move(back);
  else if (fits_on) truth_.Move(on);
}

// On the side away from the hero, and never into a wall.
void Lie::StartTheTruthSpawn() {
  Destroy(&object(), kLingers);
  animator_->SetBool("full", false);
  if (voice_) voice_->Sound("spit");
  const std::string truth = WordCraft::Instance()->mLexicon->GetAntonym(lieString);
  const float ground = GroundBelow(), down_to = ground + kThrowsFrom;
  truth_.Throw(truth, transform().position() + vec3(0, kThrowsFrom, 0), kPush, down_to);
  bool wanted = (Holds(Rule::teaches_lie) && wasted_) ||
                (Holds(Rule::hate_and_fear) && HeroController::hateAndFearKillCount == 1);
  if (truth.find("lie") != std::string::npos) wanted = false;
  if (wanted) CallIn(kSaid, &Lie::GiveLettersBack);

  float x = transform().position().x,
        hero = World::hero ? World::hero->transform().position().x : x;
  const vec2 above_ground(x, ground + kMouth);
  // What it says may be longer than what it has swallowed, and he has to get behind it.
  float length = kLetter * static_cast<float>(truth_.letters().size());
  if (Menu::mMiniGame) {  // to the right, unless the stage ends there
    rightWall_ = WallFrom(above_ground, 1, length);
  } else if (!leftWall_ && !rightWall_) {
    float way = hero > x ? -1 : 1;
    std::optional<float>& wall = hero > x ? leftWall_ : rightWall_;
    wall = WallFrom(above_ground, way, length + kBehindIt);
    if (wall) *wall -= way * kBehindIt;
  }
  if (rightWall_ || (!Menu::mMiniGame && hero > x && !leftWall_))
    truth_.LayToTheLeft(rightWall_ ? *rightWall_ - kFromWall
                        : hero > x ? std::min(x, hero - kFromHim)
                                   : x);
  else
    truth_.LayToTheRight(leftWall_  ? *leftWall_ + kFromWall
                         : hero < x ? std::max(x, hero + kFromHim)
                                    : x);
  KeepTogether();
  KeepOffCarvings();
  if (wanted) KeepOffItsLetters();

  if (truth_.letters().empty()) return;
  const auto& farthest = hero > x ? truth_.letters().front() : truth_.letters().back();
  Stage::beside.By(*this, vec2(farthest.x, ground));
  HintSystem::HearOf(lieString, truth_.letters().at(0).letter->transform(),
                     [](const std::string& kind) { return kind == "lie"; });

  for (const ThrownWord::Thrown& thrown : truth_.letters()) {
    LetterBehaviour& letter = *thrown.letter;
    letter.doNotRespawn = mDoNotRespawnNewLetters;
    // Where the segment says where letters come back, it has told this one already.
    if (!World::lettersRespawnContainer) letter.ReSpawnPosition(vec3(thrown.x, down_to, 0));
  }
}
