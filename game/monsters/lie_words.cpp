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
#include "game/words/recall.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

// ---- where it looks for a word, in units
constexpr float kReach = 1.7f;       // behind it, just past its back,
constexpr float kReachAhead = 2.3f;  // and past its nose
constexpr float kReachDown = 1;      // down; also from the top of a tall letter
constexpr float kHears = 45;         // to either side: from there it only points at one,
constexpr float kHearsAbove = 3;     // on its own floor,
constexpr float kHearsBelow = 12;    // and a monster in a pit, down to there;
constexpr float kSmells = 12;        // one that stands beside it, and is long, from there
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

// ---- how it tries a letter, in seconds
constexpr float kTries = 2.2f;  // until it has spat it out, and shaken its head
constexpr float kRests = 1.5f;  // before the next one

// ---- how that comes into its mouth
constexpr float kMouthAhead = 0.5f;  // units
constexpr float kMouth = 1.3f;       // units above its soles
constexpr float kHalfLetter = 0.8f;  // units; monsters stand on their feet
constexpr float kLettersPull = 5;    // of the way, a second
constexpr float kMonstersPull = 1.5f;
constexpr float kShrinks = 2;       // as fast as it comes,
constexpr float kSwallowed = 0.1f;  // until it is so small

// ---- where it lays down the opposite, in units
constexpr float kThrowsFrom = 2;     // above its soles
constexpr float kPush = 0.12f;       // seconds that its letters are pushed up
constexpr float kFromHim = 1;        // that stay free to either side of him,
constexpr float kFromLetter = 1.9f;  // of where a letter falls in,
constexpr float kBehindIt = 2;       // and at a wall: he has to get round it
constexpr float kWallNear = 3.75f;   // from what it has swallowed: what it says lies at that, too,
constexpr float kBesideKerb = 0.3f;  // stay free beside a low one: a letter would stand on that
constexpr float kFromWall = 1;       // and these stay free
constexpr float kTouch = 0.01f;      // so far two that lie side by side may overlap
constexpr float kHangsAtMost = 12;   // over the ground
constexpr float kFallsIn = 4;        // from so high above the ground a letter comes back
constexpr float kStep = 0.5f;        // a word lies across lower ones,
constexpr float kPace = 0.4f;        // and this is how closely it feels for higher ones
constexpr float kLevelAtMost = 20;   // to either side

// It is carved, or the board is still laying it down.
bool IsUntouchable(const Ref<Letter>& letter) {
  return !letter || !letter->letterBehaviour || letter->letterBehaviour->taken ||
         letter->letterBehaviour->passable;
}

bool CanBeTurnedOver(const std::string& word, const WordCraft::Letters& letters) {
  return !WordCraft::Instance()->mLexicon->GetAntonym(word).empty() &&
         std::ranges::none_of(letters, IsUntouchable);
}

bool SaysNothing(const Letter& letter) {
  return !letter.carved() && !letter.is_in_known_word() && !letter.letterBehaviour->taken &&
         !letter.letterBehaviour->passable;
}

// By him, if only with the letters behind it.
bool IsPushed(const Letter& letter) {
  const std::optional<int> row = WordCraft::WordOf(letter);
  if (!row) return letter.letterBehaviour->letterGripped;
  return std::ranges::any_of(WordCraft::horizontalWordsLetters[*row], [](const Ref<Letter>& each) {
    return each && each->letterBehaviour->letterGripped;
  });
}

std::optional<float> WallFrom(vec2 place, float direction, float reach = kWallNear) {
  RayHit wall = Physics::Ray(place, {direction, 0}, reach, World::staticWCGround);
  return wall ? std::optional(wall.point.x) : std::nullopt;
}

// Where the ground that is level with this place ends, at an edge or a wall.
float LevelFrom(vec2 place, float way) {
  const std::optional<float> wall = WallFrom(place + vec2(0, kStep), way, kLevelAtMost);
  const bool low =
      wall && !WallFrom(place + vec2(0, 2 * kStep), way, std::abs(*wall - place.x) + 1);
  const float end = !wall ? place.x + way * kLevelAtMost : low ? *wall - way * kBesideKerb : *wall;
  for (float x = place.x; (end - x) * way > 0; x += way * kPace)
    if (!Physics::Ray({x, place.y + kStep}, {0, -1}, 2 * kStep, World::staticWCGround))
      return x - way * kPace;
  return end;
}

// Whoever has turned over one of two needn't do so again after a death. Its segment says what lies
// there from then on.
void StayGone(const Object& monster) {
  for (const Object* part = &monster; part && World::segment; part = part->parent().get())
    if (SegmentThing* thing = World::segment->Thing(*part)) {
      thing->reset = false;
      thing->object->SendToAny("ReplaceAsset");
      thing->object->SendToAny("ChangeResetsInWorldArray");
    }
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
  scraps_.clear();
  for (const auto& look : looks) {
    DebugLines::Show(look.from, look.from + look.direction * look.length, kLook);
    Physics::RayAll(look.from, look.direction, look.length, World::staticLieCheckAssets, seen_);
    for (const RayHit& hit : seen_) {
      const Object& thing = hit.collider->object();
      if (Ref<Letter> letter = thing.Get<Letter>();
          letter && letter->letterBehaviour && !letter->letterBehaviour->letterDestroyed) {
        CheckWord(*letter);
        if (SaysNothing(*letter)) scraps_.push_back(letter);
      }
      if (!lieDetected && thing.Get<InkularityCheck>()) Taste(thing);
      if (lieDetected) return;
    }
  }
}

// Whoever has made it out of reach of a word, or above a monster, shall see that they belong
// together.
void Lie::PointAtWords() {
  const vec2 place(transform().position());
  tempting_ = NearestLetter(place);
  std::optional<float> way;
  if (tempting_) {
    way = tempting_->masterTransform->position().x - place.x;
    word_ahead_ = std::abs(*way);
  } else {
    way = WayToMonster(place);
    word_ahead_ = way ? kHears : 0;  // up to its mouth, or to the edge, and no farther
  }
  if (way) Face(*way < 0 ? -1 : 1);
  animator_->SetBool("hungry", way.has_value());
}

// Of the nearest word that it could turn over.
Ref<Letter> Lie::NearestLetter(vec2 from) {
  Ref<Letter> nearest;
  float way = kHears;
  for (int i = 0; WordCraft::DoesIndexStillExist(i); ++i) {
    const vec2 there = vec2(WordCraft::WordCenter(i)) - from;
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
  const Ref<Letter> letter = NearestLetter(transform().position());
  const float x = transform().position().x;
  return !letter || std::abs(letter->masterTransform->position().x - x) > std::abs(thing.x - x);
}

// One beside it may have stopped there, and would wait for ever. Where there are two below, it is
// up to him which one it meets.
std::optional<float> Lie::WayToMonster(vec2 from) {
  const std::vector<Ref<Monster>> monsters = FindAll<Monster>();
  for (const Ref<Monster>& monster : monsters) {
    const vec2 way = vec2(monster->transform().position()) - from;
    const float away = std::abs(way.x);
    if (away > kReachAhead && away < kSmells && std::abs(way.y) < kHearsAbove) return way.x;
  }
  if (monsters.size() != 1) return std::nullopt;
  const vec2 there = vec2(monsters.front()->transform().position()) - from;
  const bool is_below = there.y < -kHearsAbove && there.y > -kHearsBelow;
  return is_below && std::abs(there.x) < kHears ? std::optional(there.x) : std::nullopt;
}

int Lie::WayOn(vec2 from) {
  const Ref<Letter> letter = NearestLetter(from);
  const float way =
      letter ? letter->masterTransform->position().x - from.x : WayToMonster(from).value_or(0);
  return way > 0 ? 1 : way < 0 ? -1 : 0;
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

// Each of them once, unless he offers it again: so one sees that it is hungry, and for a word.
void Lie::TryScraps() {
  std::erase_if(tried_, [this](const Ref<Letter>& letter) {
    return !letter || std::ranges::find(scraps_, letter) == scraps_.end() || IsPushed(*letter);
  });
  const Ref<Letter> scrap = UntriedScrap();
  if (!scrap || word_ahead_ > 0 || Time::now() < chews_until_ + kRests) return;
  tried_.push_back(scrap);
  chews_until_ = Time::now() + kTries;
  Face(scrap->masterTransform->position().x < transform().position().x ? -1 : 1);
}

Ref<Letter> Lie::UntriedScrap() const {
  for (const Ref<Letter>& letter : scraps_)
    if (letter && std::ranges::find(tried_, letter) == tried_.end()) return letter;
  return nullptr;
}

void Lie::Bite() {
  if (!tried_.empty() && tried_.back()) tried_.back()->animator->SetTrigger("tried");
}

bool Lie::IsChewing() const { return Time::now() < chews_until_; }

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
  bool before_it = (transform().position().x - place.position().x) * monster.looks() > 0;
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
  Face(first.x + last.x < 2 * transform().position().x ? -1 : 1);  // one sees who eats whom
  lay_ = (first.x + last.x) / 2;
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
float Lie::GroundBelow() const { return GroundAt(transform().position().x); }
float Lie::GroundAt(float x) const {
  const float y = transform().position().y;
  RayHit ground = Physics::Ray({x, y + kHalfLetter}, {0, -1}, kHangsAtMost, World::staticWCGround);
  return ground ? ground.point.y : y;
}

// What of the floor below is taken; what matters most comes first.
void Lie::LookOverFloor() {
  // A word may have lain behind a wall that it reached round; a monster came up to it.
  const bool ate_word = !lieLetterScripts.empty();
  const float lay = ate_word && rightWall_  ? *rightWall_ - kFromWall
                    : ate_word && leftWall_ ? *leftWall_ + kFromWall
                    : ate_word              ? lay_
                                            : transform().position().x;
  const vec2 ground(lay, GroundAt(lay));
  floor_ = {LevelFrom(ground, -1), LevelFrom(ground, 1)};
  auto take = [this](float middle, float half) {
    taken_.push_back({middle - half, middle + half});
  };
  for (const Bounds& trap : LetterTraps())  // it would be taken away as soon as it lies there
    if (trap.min.y < ground.y + kHalfLetter && trap.max.y > ground.y)
      take(trap.center().x, trap.size().x / 2);
  // Carved letters and others are to be read side by side.
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || !letter->carved()) continue;
    const vec2 carving(letter->letterBehaviour->transform().position());
    if (std::abs(carving.y - ground.y) < kThrowsFrom)
      take(carving.x, letter->letterBehaviour->halfscale.x);
  }
  // Those that it was made of would fall into the middle of its word.
  for (const Ref<Letter>& letter : madeOf) {
    if (!letter) continue;
    const vec2 home(letter->letterBehaviour->origin.place);
    if (std::abs(home.y - ground.y) < kFallsIn) take(home.x, kFromLetter);
  }
  if (leftWall_ || rightWall_) return;
  for (float way : {-1.0f, 1.0f})
    if (const auto wall = WallFrom(ground + vec2(0, kHalfLetter), way, kLevelAtMost))
      take(*wall, kBehindIt);
}

// Where he stands there, or comes down as he runs over the edge of a ledge above.
std::optional<Lie::Stretch> Lie::HisFloor() const {
  const float ground = GroundBelow();
  const vec2 hero(World::hero ? World::hero->transform().position()
                              : World::inactiveMonstersPosition);
  if (hero.y < ground - kThrowsFrom) return std::nullopt;
  if (hero.y < ground + kThrowsFrom) return Stretch{hero.x - kFromHim, hero.x + kFromHim};
  const float way = hero.x < transform().position().x ? 1 : -1;
  const float lands =
      LevelFrom(hero, way) + way * (HowHeMoves::Get().FallWidth(hero.y - ground) + kHalfLetter);
  return way > 0 ? Stretch{-INFINITY, lands} : Stretch{lands, INFINITY};
}

// All of its word comes down on the nearest free stretch of the floor: half of one says nothing.
void Lie::FindRoom() {
  if (truth_.letters().empty()) return;
  const Stretch word{truth_.letters().front().x - kHalfLetter,
                     truth_.letters().back().x + kHalfLetter};
  std::vector<Stretch> taken = taken_;
  if (const std::optional<Stretch> his = HisFloor()) taken.insert(taken.begin(), *his);
  std::vector<float> ways{0, floor_.from - word.from, floor_.to - word.to};
  for (const Stretch& each : taken)
    ways.insert(ways.end(), {each.from - word.to, each.to - word.from});
  std::ranges::sort(ways, {}, [](float way) { return std::abs(way); });
  for (;; taken.pop_back()) {  // where there isn't room clear of all, what matters least gives way
    for (float way : ways) {
      const Stretch there{word.from + way + kTouch, word.to + way - kTouch};
      auto covers = [&](const Stretch& one) { return there.from < one.to && one.from < there.to; };
      if (there.from > floor_.from && there.to < floor_.to && std::ranges::none_of(taken, covers))
        return truth_.Move(way);
    }
    if (taken.empty()) return;
  }
}

// Where the other one lay, if that was at a wall; else on the side away from the hero.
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
  else madeOf.clear();  // nothing falls in again

  const float x = transform().position().x,
              hero = World::hero ? World::hero->transform().position().x : x;
  if (rightWall_) truth_.LayToTheLeft(*rightWall_ - kFromWall);
  else if (leftWall_) truth_.LayToTheRight(*leftWall_ + kFromWall);
  else if (hero > x && !Menu::mMiniGame) truth_.LayToTheLeft(x);
  else truth_.LayToTheRight(x);
  LookOverFloor();
  FindRoom();

  if (truth_.letters().empty()) return;
  WordCraft::Instance()->JoinCarved(truth_.letters().front().letter->transform());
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
