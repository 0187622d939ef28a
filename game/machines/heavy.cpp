#include "game/machines/heavy.h"

#include "engine/physics/physics.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/object_tree.h"
#include "game/machines/press_walls.h"
#include "game/machines/teleporter_configurator.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"

COMPONENTS(Heavy);

namespace {

constexpr float kHolds = 0.5f;                        // seconds after a letter came
constexpr float kRests = 0.01f;                       // units in a frame
constexpr float kClimbs = 1;                          // seconds after a row was filled, or emptied
constexpr float kPatience = 1;                        // seconds, until the lightning gathers
constexpr float kRowLength = 3;                       // units, from the places in rayPositions
constexpr float kRows[]{0.16f, 1.73f, 3.29f, 4.88f};  // heights of the scale
constexpr float kLiesOn = 0.4f;                       // units between the floor and a letter's foot
constexpr float kFeels = 0.7f;                        // seconds after the last letter came
constexpr float kSlides = 5;                          // units a second
constexpr int kShine = 2;                             // so many of the heavy words

const Register<OwnWord> word{{"heavy", {.heavy = true}}};

}  // namespace

void Heavy::Create() { myAnimator = myClasses::AnimationManager::GetMainAnimator(object()); }

void Heavy::Frame() {
  if (censoringLetters) return;
  if (!censoringStarted) CheckRows();
  TakeIn();
  FeelLoad();
  if (weighed_.empty()) return;
  LookAgain();
  Weigh();
  SlideOn();
}

// ---- rows

void Heavy::CheckRows() {
  int row = LowestEmptyRow();
  if (row == 0) bothWordcrafted = false;
  if (row == std::ssize(rayPositions)) {
    censoringStarted = true;
    Run(StartCensor());
  } else if (row == row_) {
    row_since_ = 0;
  } else if ((row_since_ += Time::delta()) >= kClimbs) {
    row_ = row;
    heavyTrigger->SetOffset({heavyTrigger->offset.x, kRows[row]});
  }
}

int Heavy::LowestEmptyRow() const {
  int row = 0;
  for (const Ref<Transform>& left : rayPositions) {
    if (!Physics::Ray(left->position(), {1, 0}, kRowLength, Layers::Only(World::letter))) break;
    ++row;
  }
  return row;
}

// Somebody may have taken a letter away in the meantime.
Routine Heavy::StartCensor() {
  if (myTeleporterConfig) myTeleporterConfig->EnableTeleporters(false);
  co_await Seconds(kPatience);
  if (LowestEmptyRow() < std::ssize(rayPositions)) {
    censoringStarted = false;
    if (myTeleporterConfig) myTeleporterConfig->EnableTeleporters(!myAnimator->GetBool("heavy"));
  } else if (!bothWordcrafted) {
    censoringLetters = true;
    lightninCensorAnimator->SetTrigger("activate");
  }
}

void Heavy::ResetHeavy() {
  for (Weighed& weighed : weighed_)
    if (weighed.letter && !weighed.letter->letterDestroyed) LetGo(*weighed.letter);
  weighed_.clear();
  censoringStarted = censoringLetters = bothWordcrafted = false;
  if (pressWalls) pressWalls->letterBehaviourScripts.clear();
  ReactivatePressWalls();
  GoToHeavyReaction(false);
}

// ---- letters

// A word comes as a whole, with what doesn't lie on the scale yet.
void Heavy::TakeIn() {
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || !letter->letterBehaviour || letter->carved()) continue;
    LetterBehaviour& body = *letter->letterBehaviour;
    auto is_it = [&body](const Weighed& weighed) { return weighed.letter == &body; };
    if (body.letterDestroyed || body.letterLifted || std::ranges::any_of(weighed_, is_it) ||
        !LiesHere(body))
      continue;
    std::optional<int> word = WordCraft::WordOf(*letter);
    bool first = Touches(body);
    weighed_.push_back({&body});
    body.ParentToMovingGround(movingGround, true);
    body.keepAlienParenthood(true);
    if (!word) continue;
    if (HeavyWordCrafted(WordCraft::horizontalWordCrafts[*word])) PressWallsActive(false);
    else if (first) Refuse();
  }
}

void Heavy::LookAgain() {
  // Whoever is pushing a heavy word onto it may push on.
  const bool comes = myAnimator->GetBool("heavy") && myAnimator->GetBool("slides");
  std::erase_if(weighed_, [this, comes](Weighed& weighed) {
    if (!weighed.letter || weighed.letter->letterDestroyed) return true;
    if (!LiesHere(*weighed.letter)) {
      LetGo(*weighed.letter);
      return true;
    }
    float x = weighed.letter->transform().position().x;
    bool rests = std::abs(x - std::exchange(weighed.x, x)) < kRests;
    weighed.since = comes && !rests ? 0 : weighed.since + Time::delta();
    if (!weighed.held && weighed.since >= kHolds) Hold(weighed);
    return false;
  });
  if (weighed_.empty()) GoToHeavyReaction(false);
}

void Heavy::Weigh() {
  bool any = false, heavy = false;
  for (const Weighed& weighed : weighed_) {
    std::optional<int> word = WordCraft::WordOf(*weighed.letter->letterScript);
    if (!word) continue;
    any = true;
    ActivateWcColliders(true, *weighed.letter);
    if (!HeavyWordCrafted(WordCraft::horizontalWordCrafts[*word])) continue;
    heavy = true;
    Shine(*word);
  }
  if (any) GoToHeavyReaction(heavy);
}

// Whoever has pushed something onto it shall see that it was weighed.
void Heavy::FeelLoad() {
  auto lies_here = [this](const Ref<Letter>& letter) {
    const LetterBehaviour* body = letter ? letter->letterBehaviour.get() : nullptr;
    return body && !body->letterDestroyed && !body->letterLifted && IsOnFloor(*body);
  };
  std::ptrdiff_t load = std::ranges::count_if(WordCraft::segmentLetters, lies_here);
  load_since_ = load == load_ ? load_since_ + Time::delta() : 0;
  load_ = load;
  if (load_since_ < kFeels) return;
  if (load_ > answered_load_ && !myAnimator->GetBool("heavy")) Refuse();
  answered_load_ = load_;
}

void Heavy::Refuse() {
  myAnimator->SetTrigger("light");
  answered_load_ = load_;
}

// A heavy word is felt wherever it touches the floor: nobody shall take it for a wrong one.
bool Heavy::LiesHere(const LetterBehaviour& letter) const {
  if (letter.letterLifted) return false;
  std::optional<int> word = WordCraft::WordOf(*letter.letterScript);
  if (!word) return Touches(letter);
  auto touches = [this](const auto& other) {
    return other && other->letterBehaviour && Touches(*other->letterBehaviour);
  };
  auto on_floor = [this](const auto& other) {
    return other && other->letterBehaviour && IsOnFloor(*other->letterBehaviour);
  };
  const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[*word];
  return std::ranges::any_of(letters, touches) ||
         (HeavyWordCrafted(WordCraft::horizontalWordCrafts[*word]) &&
          std::ranges::any_of(letters, on_floor));
}

// With its middle, too: the rest of it slides on.
bool Heavy::IsOnFloor(const LetterBehaviour& letter) const {
  Bounds floor = Floor();
  vec2 middle = vec2(letter.transform().position()) + letter.center;
  float foot = middle.y - letter.halfscale.y;
  return floor.min.x <= middle.x && middle.x <= floor.max.x &&
         std::abs(foot - floor.max.y) <= kLiesOn;
}

Bounds Heavy::Floor() const { return movingGround->object().Get<BoxCollider>()->bounds(); }

// As the floor gives way, a word that hangs over the road slides down onto it, and then both sink.
void Heavy::SlideOn() {
  float over = 0;
  bool held = myAnimator->GetBool("heavy");
  for (const Weighed& weighed : weighed_) {
    held &= weighed.held;
    const LetterBehaviour& letter = *weighed.letter;
    float left = letter.transform().position().x + letter.center.x - letter.halfscale.x;
    over = std::max(over, Floor().min.x - left);
  }
  myAnimator->SetBool("slides", over > kRests);
  if (!held) return;
  float step = std::min(over, kSlides * Time::delta());
  for (const Weighed& weighed : weighed_) weighed.letter->transform().Translate({step, 0});
}

// With its middle, as the tube sees it: what only leans on the scale can be pushed on, and pulled
// back. Whatever lies in a lower row is still there. What is in the tube no longer weighs, and he
// pushes on what lay beside it.
bool Heavy::Touches(const LetterBehaviour& letter) const {
  if (letter.passable) return false;
  vec2 middle = vec2(letter.transform().position()) + letter.center;
  Bounds scale = heavyTrigger->bounds();
  return scale.min.x <= middle.x && middle.x <= scale.max.x &&
         movingGround->position().y <= middle.y + letter.halfscale.y &&
         middle.y - letter.halfscale.y <= scale.max.y;
}

void Heavy::Hold(Weighed& weighed) {
  weighed.held = true;
  weighed.letter->taken.By(*movingGround);
  weighed.letter->Settle();
}

// A word on the scale is ground from end to end.
void Heavy::ActivateWcColliders(bool condition, LetterBehaviour& letter) {
  letter.activateWcCollider = condition;
  if (condition) letter.ChangeWcColliderLayer(World::ground);
}

void Heavy::LetGo(LetterBehaviour& letter) {
  ActivateWcColliders(false, letter);
  letter.LetGo(*movingGround);
  letter.Settle();
  if (letter.letterLifted) return;
  if (letter.letterScript->horizontalWCIndex == WordCraft::heavyIndex)
    WordCraft::ResetLetter(*letter.letterScript, "activate");
}

// ---- words

bool Heavy::HeavyWordCrafted(const std::string& word) const {
  return std::ranges::find(heavyWords, word) != heavyWords.end();
}

void Heavy::Shine(int word) {
  auto heavy = std::ranges::find(heavyWords, WordCraft::horizontalWordCrafts[word]);
  if (heavy - heavyWords.begin() >= kShine) return;
  bothWordcrafted = true;
  const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[word];
  auto marked = [](const Ref<Letter>& letter) {
    return letter->horizontalWCIndex == WordCraft::heavyIndex;
  };
  if (std::ranges::all_of(letters, marked)) return;
  WordCraft::DefineSpecialLetterWordCraftIndex(letters, WordCraft::heavyIndex, false);
  WordCraft::Instance()->AnimateLetters(letters, "activate", 0, false);
}

void Heavy::GoToHeavyReaction(bool condition) {
  if (myAnimator->GetBool("heavy") == condition) return;
  myAnimator->SetBool("heavy", condition);
  if (myTeleporterConfig) myTeleporterConfig->EnableTeleporters(!condition);
  Ref<SolidWallsAnimationEvents> clips =
      pressWalls ? pressWalls->object().GetBelow<SolidWallsAnimationEvents>() : nullptr;
  if (clips) clips->HeavyActivated(condition);
}

// ---- the press

void Heavy::PressWallsActive(bool condition) const {
  if (!pressWalls) return;
  for (const Ref<Object>& wall : pressWalls->pressWalls) wall->SetActive(condition);
}

void Heavy::ReactivatePressWalls() {
  PressWallsActive(true);
  if (pressWalls) pressWalls->ReactivatePressWalls();
}

void Heavy::Check(Proof& proof) {
  proof.Expect(!heavyWords.empty(), "heavyWords", "words that are heavy enough");
  proof.Expect(bool(movingGround), "movingGround", "the floor that sinks");
  proof.Expect(bool(heavyTrigger), "heavyTrigger", "the BoxCollider of its scale");
  proof.Expect(!rayPositions.empty() && rayPositions.size() <= std::size(kRows), "rayPositions",
               "a place for each of up to four rows");
  proof.Expect(bool(lightninCensorAnimator), "lightninCensorAnimator", "the lightning");
  proof.ExpectParameter(myAnimator, "heavy", "heavyWords");
  proof.ExpectParameter(myAnimator, "light", "heavyWords");
  proof.ExpectParameter(myAnimator, "slides", "heavyWords");
}
