#include "game/machines/use_machine.h"

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/display_camera.h"
#include "game/machines/use_machine_queue_plates_manager.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"

COMPONENTS(UseMachine);

namespace {

constexpr float kInstantiationTime = 0.3f;  // seconds between two letters
constexpr float kMoveLetterSpeed = 6.5f;    // units a second, on its belt
constexpr float kBelt = 5.7f;               // units from its mouth, where it lets a letter go
constexpr float kMouth = 1.7f;              // units: half of what the widest letter needs there
constexpr float kBrake = 5;                 // of a letter's speed, a second, once it is let go
constexpr float kHardlyMoves = 1;           // units a second: something is in its way
constexpr float kStuck = 0.5f;              // seconds of that, until it makes room
constexpr float kHeroPushOutForce = 300;    // for a hero in its mouth while it deals
constexpr float kForgets = 2;               // seconds after it was switched off, what was ordered
constexpr float kSignGap = 0.08f;           // units between the letters on its roof

// Each letter of "sun-sea" once.
std::string LettersOf(const std::string& words) {
  std::string letters;
  for (char letter : words)
    if (letter != '-' && letters.find(letter) == letters.npos) letters += letter;
  return letters;
}

}  // namespace

void UseMachine::Create() {
  animator_ = object().GetBelow<Animator>(Include::Everything);
  audio_ = object().GetBelow<Audio>(Include::Everything);
  display_ = object().GetBelow<Display>(Include::Everything);
  plates_ = object().GetBelow<UseMachineQueuePlatesManager>(Include::Everything);
}

// One that waits for its segment or its game to configure it offers nothing until then.
void UseMachine::Start() {
  if (!configured_ && !allowedWords.empty()) StartConfiguration();
}

void UseMachine::StartConfiguration() {
  configured_ = true;
  if (machineIsMovingLetter && lastLetterBehaviour) Release(*lastLetterBehaviour);
  machineIsMovingLetter = false;
  HoldStill();
  if (machineType == GarmrSpawnsor) return;
  ReconfigureLetters();
  if (machineType == useMachine) {
    machineActive = true;
    SetFlag("activate", true);
  } else if (machineType != BossfightSpawnsor) {
    ActivateSpawnsor(activeAtStart, false);
  }
}

void UseMachine::ReconfigureLetters() {
  instantiatedLetterBehaviourScripts = {};
  queue_.clear();
  allowed_ = LettersOf(allowedWords);
  if (display_) display_->GetLetters(allowed_);
  if (machineType != MiniGame02) ShowSign();
  ShowQueue();
}

// As lead does, they stand there mirrored, and are read from the right.
void UseMachine::ShowSign() {
  if (!signLettersParent || !signLetter) return;
  for (Object* old : signLettersParent->object().children()) Destroy(old);
  float width = -kSignGap;
  std::vector<Ref<Object>> letters;
  for (char letter : allowed_) {
    Ref<Object> made = Instantiate(signLetter);
    made->SetParent(signLettersParent->object(), Keep::LocalPose);
    SpriteRenderer& picture = *made->Get<SpriteRenderer>();
    picture.sprite = Load<Sprite>(std::string("letters/") + letter);
    width += picture.sprite->size().x * std::abs(made->transform().local_scale().x) + kSignGap;
    letters.push_back(made);
  }
  float right = width / 2;
  for (const Ref<Object>& letter : letters) {
    float size = letter->Get<SpriteRenderer>()->sprite->size().x *
                 std::abs(letter->transform().local_scale().x);
    letter->transform().SetLocalPosition(vec2(right - size / 2, 0));
    right -= size + kSignGap;
  }
}

// As often as he likes, so for whoever counts them there are enough of each.
std::string UseMachine::letters_to_come() const {
  std::string letters;
  for (char letter : LettersOf(allowedWords))
    letters.append(static_cast<size_t>(std::max(letterSelectionCount, 0)), letter);
  return letters;
}

// ---- on and off

bool UseMachine::IsActivated() const { return animator_ && animator_->GetBool("activate"); }

void UseMachine::ActivateSpawnsor(bool condition, bool setTimer) {
  if (condition != machineActive) {
    SetFlag("activate", condition);
    if (display_) display_->ActivateDisplay(false);
    machineActive = condition;
    CancelCalls(&UseMachine::ClearInstantiation);
    if (!condition) CallIn(kForgets, &UseMachine::ClearInstantiation);
  }
  if (setTimer) SetTimer(condition ? "activate" : "reset");
}

void UseMachine::ResetTimer() { SetTimer("reset"); }
void UseMachine::SetTimer(const char* state) const {
  if (timer) timer->SetTrigger(state);
  DisplayCamera::SetUITimer(state);
}

void UseMachine::FirstBossFightActivation() {
  if (animator_) animator_->SetTrigger("first_activation");
  if (display_) display_->SetDisplayIsWorking(true);
  ActivateSpawnsor(true, false);
}

void UseMachine::StartReconfiguration() {
  if (display_) display_->startReconfigurationAnimation = true;
}

void UseMachine::SetHighlightColors(bool state) { SetFlag("awake", state); }

void UseMachine::ActivateDisplayLight(bool condition) {
  SetFlag("activate_display_light", condition);
  PointFinger(condition && !tutorialIsOver && MyInput::IsTouchInUse());
}

void UseMachine::Refuse() {
  if (animator_) animator_->SetTrigger("refuses");
}

void UseMachine::PointFinger(bool points) {
  if (!tutorialAnimator || std::exchange(finger_points_, points) == points) return;
  tutorialAnimator->SetTrigger(points ? "Start_Finger_Tutorial" : "Stop_Finger_Tutorial");
  Log::Game("Actual Segment: ", Menu::ActualSegmentIndex(), " Tutorial is Over: ", tutorialIsOver,
            " state: ", points);
}

void UseMachine::SetFlag(const char* name, bool on) const {
  if (animator_) animator_->SetBool(name, on);
}

void UseMachine::Sound(const char* name) const {
  if (audio_) audio_->Sound(name);
}

// ---- the queue

void UseMachine::AddToInstantiation(int index, char letter) {
  queue_.insert(queue_.begin() + index, letter);
  ShowQueue();
}
void UseMachine::RemoveFromInstantiation(int queueIndex) {
  queue_.erase(queue_.begin() + queueIndex);
  ShowQueue();
}
void UseMachine::ClearInstantiation() {
  queue_.clear();
  ShowQueue();
}
bool UseMachine::IsBusy() const {
  return !queue_.empty() || (machineIsMovingLetter && lastLetterBehaviour) || thrown_.growing();
}
void UseMachine::ShowQueue() const {
  if (plates_ && machineType != MiniGame02) plates_->SetPlates(queue_);
}

// ---- one frame

void UseMachine::Frame() {
  if (machineType == MiniGame02) {
    if (mMiniGameStartSpawn) SpawnWord();
    return;
  }
  if (Hero::heroIsUsingDisplay || stopMachine || Hero::heroIsScrambling) return;
  if (machineIsMovingLetter) MoveLetterOut();
  if (queue_.empty()) return;
  if (machineType == BossfightSpawnsor) SendWord();
  if (machineType == Spawnsor) SpawnWord();
  if (machineType == useMachine && LetterIsDue()) InstantiateLetter();
}

bool UseMachine::LetterIsDue() {
  instantiationTimer += Time::delta();
  return instantiationTimer >= kInstantiationTime;
}

void UseMachine::InstantiateLetter() {
  instantiationTimer = 0;
  if (lastLetterBehaviour) Release(*lastLetterBehaviour);
  // As many as it takes are a new word. Fewer are put before what lies there.
  if (std::ssize(queue_) >= letterSelectionCount && animator_) animator_->SetTrigger("sweep");
  char letter = queue_[0];
  RemoveFromInstantiation(0);
  lastLetterBehaviour = MakeLetter(letter, letterInstantiationPosition->position(), false);
  if (!lastLetterBehaviour) return;
  instantiatedLetterBehaviourScripts.push_back(lastLetterBehaviour);
  lastLetterBehaviour->useMachineScript = this;
  lastLetterBehaviour->letterScript->keptDown.By(*this);
  machineIsMovingLetter = true;
  if (pseudoWall) pseudoWall->SetEnabled(false);
  SetFlag("deal", true);
  Sound("deal");
}

// A letter that is lost on the belt holds nothing up: the next one takes its place.
void UseMachine::MoveLetterOut() {
  if (!lastLetterBehaviour || !lastLetterBehaviour->thisRigisbody2D) return HoldStill();
  LetterBehaviour& letter = *lastLetterBehaviour;
  Body& body = *letter.thisRigisbody2D;
  if (letter.transform().position().x - letterInstantiationPosition->position().x < kBelt) {
    stuck_for_ = body.velocity.x < kHardlyMoves ? stuck_for_ + Time::delta() : 0;
    if (stuck_for_ > kStuck) MakeRoom();
    body.velocity.x = kMoveLetterSpeed;
    instantiationTimer = 0;
    return;
  }
  body.velocity.x = Lerp(body.velocity.x, 0, kBrake * Time::delta());
  machineIsMovingLetter = false;
  HoldStill();
  Sound("done");
  Release(letter);
  lastLetterBehaviour = nullptr;  // whoever takes it now may keep it
}

// Letters are pushed on, and he gets out of the way; only a Lie may have its back to a wall.
void UseMachine::MakeRoom() {
  stuck_for_ = 0;
  float mouth = letterInstantiationPosition->position().x, nearest = INFINITY;
  Ref<Object> first;
  for (const Ref<Object>& lie : FindAllTagged("lie_monster"))
    if (float away = lie->transform().position().x - mouth; away > 0 && away < nearest)
      first = lie, nearest = away;
  if (first) first->Send("FallApart");
}

// Its belt stops, and its gate comes down.
void UseMachine::HoldStill() {
  if (pseudoWall) pseudoWall->SetEnabled(true);
  SetFlag("deal", false);
}

// It can be spelled with, and lifted.
void UseMachine::Release(LetterBehaviour& letter) {
  letter.letterScript->keptDown.LetGo(*this);
  if (!letter.letterDestroyed) letter.letterScript->AddLetterToWC();
}

// What it holds stays in the world.
void UseMachine::Destroyed() {
  if (machineIsMovingLetter && lastLetterBehaviour) Release(*lastLetterBehaviour);
  thrown_.GrowAtOnce();
}

// ---- who stands in its mouth

void UseMachine::TriggerEnter(Collider& other) {
  if (other.object().tag() == World::letterTag) instantiationTimer = 0;
}
void UseMachine::TriggerExit(Collider& other) {
  const std::string& tag = other.object().tag();
  if (tag == World::letterTag || tag == "Player") instantiationTimer = 0;
}

void UseMachine::TriggerStay(Collider& other) {
  if (machineType != useMachine) return;
  Ref<Body> body = other.body();
  const std::string& tag = other.object().tag();
  if (tag == "Player") {
    instantiationTimer = 0;
    if (machineIsMovingLetter && body) body->AddForce({kHeroPushOutForce, 0});
  } else if (tag == World::letterTag && body && !machineIsMovingLetter && !queue_.empty()) {
    // Somebody has laid one in there: it has to make room for the next.
    float mouth = letterInstantiationPosition->position().x;
    if (std::abs(body->transform().position().x - mouth) > 2 * kMouth) return;
    if (pseudoWall) pseudoWall->SetEnabled(false);  // behind it, it would stay for ever
    body->velocity.x = kMoveLetterSpeed;
    instantiationTimer = 0;
  }
}

void UseMachine::Check(Proof& proof) {
  proof.Expect(machineType == GarmrSpawnsor || letterSelectionCount > 0, "letterSelectionCount",
               "at least one letter");
  proof.Expect(machineType != useMachine || letterInstantiationPosition,
               "letterInstantiationPosition", "the mouth out of which letters come");
  for (char letter : allowedWords)
    if (letter != '-' && !proof.Expect('a' <= letter && letter <= 'z', "allowedWords",
                                       "words of small letters, such as \"sun-sea\""))
      break;
}
