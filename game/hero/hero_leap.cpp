// The hero leaps from letter to letter, in faith that there will be one.
#include "engine/time/time.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/ambient.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {

constexpr float kOnTop = 0.1f;         // he stands a little in a letter
constexpr float kPushed = 0.7f;        // of the stick
constexpr float kAmbienceFades = 10;   // seconds
constexpr float kMasterSpeed = 0.2f;   // shares of the way a second
constexpr float kWithinReach = 0.85f;  // of the way: from here he can leap ashore
constexpr float kRisingShift = 0.17f;  // of his upward speed, that the letters move on

// Moves letters of a crossing towards their end. Nobody leaps off them before he can reach it.
class LeapOfFaithMaster : public Component {
 public:
  Ref<Transform> lerpEnd;
  Ref<Object> wake;  // what they leave behind on their way
  bool startMasterLerp = false;

  void Start() override { from_ = transform().position(); }

  void Frame() override {
    if (!startMasterLerp || !lerpEnd) return;
    way_ = Clamp01(way_ + kMasterSpeed * Time::delta());
    transform().SetPosition(Lerp(from_, lerpEnd->position(), way_));
    Ref<HeroController> hero = HeroController::Instance();
    if (hero) hero->blockJump.By(Hold::Leap, way_ < kWithinReach);
    if (wake) wake->SetActive(way_ < 1);
    if (way_ < 1) return;
    startMasterLerp = false;
    if (hero) hero->masterParent = nullptr;
  }

 private:
  vec3 from_{0};
  float way_ = 0;

  BOOST_DESCRIBE_CLASS(LeapOfFaithMaster, (Component), (lerpEnd, wake, startMasterLerp), (), ())
};

// Where he jumps into nothing: the letters of the crossing come to meet him. It acts once.
class LeapOfFaith : public Component {
 public:
  bool configureHero = false;
  List<Ref<Transform>> lOFLettertransforms;
  Ref<Transform> masterParent, museCinematicPosition;
  bool startMasterLerp = false;

  void TriggerEnter(Collider&) override {
    if (!active_) return;
    active_ = false;
    Ref<LetterChilds> links = object().GetAbove<LetterChilds>();
    if (links && links->masterLetter)
      links->masterLetter->object().Get<LetterBehaviour>()->GoToLeapOfFaith();
    Ref<HeroController> hero = HeroController::Instance();
    if (configureHero && hero) ConfigureHero(*hero);
    Ref<LeapOfFaithMaster> master =
        masterParent ? masterParent->object().Get<LeapOfFaithMaster>() : nullptr;
    if (master) master->startMasterLerp = startMasterLerp;
  }

 private:
  void ConfigureHero(HeroController& hero) {
    vec2 shift{std::max(hero.thisRigidBody->velocity.y, 0.0f) * kRisingShift, 0};
    for (const Ref<Transform>& letter : lOFLettertransforms) letter->Translate(shift);
    if (museCinematicPosition) museCinematicPosition->Translate(-shift);
    hero.masterParent = masterParent;
    hero.ConfigureLeapOfFaith(lOFLettertransforms);
    configureHero = false;
  }

  bool active_ = true;

  BOOST_DESCRIBE_CLASS(LeapOfFaith, (Component),
                       (configureHero, lOFLettertransforms, masterParent, museCinematicPosition,
                        startMasterLerp),
                       (), ())
};

COMPONENTS(LeapOfFaithMaster, LeapOfFaith);

Ref<LetterBehaviour> LetterOf(const Ref<Transform>& letter) {
  Ref<LetterChilds> links = letter ? letter->object().Get<LetterChilds>() : nullptr;
  return links && links->masterLetter ? links->masterLetter->object().Get<LetterBehaviour>()
                                      : nullptr;
}

}  // namespace

void HeroController::ConfigureLeapOfFaith(List<Ref<Transform>> passedLOFTransforms) {
  if (letterLifted) DropLetter();  // nobody leaps with his hands full
  Take(Way::Leap);
  lOFLetterTransforms = passedLOFTransforms;
  travel_->lOFLetterIndex = 0;
  travel_->heroIsOnLofLetter = false;
  animator->SetBool("leap_of_faith", true);
}

void HeroController::LeapOfFaith() {
  Travel& travel = *travel_;
  if (travel.heroIsOnLofLetter) {
    float way = MyInput::GetHorizontalAxisValue();
    if (way != 0) Flip(way);
    Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
    // There is nowhere to walk: a new push means the same as a jump.
    bool pushes = way > kPushed && !travel.pushes;
    travel.pushes = way > kPushed;
    travel.leaps |= pushes || MyInput::JumpKeyDown() || (finger && finger->OnTouchUpClick(0));
    if (travel.leaps) JumpToNextLetter();
    return;
  }
  animator->SetFloat("fallingSpeed", thisRigidBody->velocity.y);
  if (travel.lOFLetterIndex >= lOFLetterTransforms.size() - 1) {
    thisRigidBody->velocity.x = runningSpeed;
    if (groundTag != "ground") return;
    way = Way::OnFoot;
    animator->SetBool("leap_of_faith", false);
    return;
  }
  Ref<LetterBehaviour> letter = LetterOf(lOFLetterTransforms[travel.lOFLetterIndex]);
  if (!letter) return;
  vec2 place = transform().position(), there = letter->transform().position();
  if (place.x != there.x) thisRigidBody->velocity.x = runningSpeed;
  place.x = std::min(place.x, there.x);
  bool rides = object().parent() == letter->object() && heroIsgrounded;
  if (rides && place.x == there.x) {
    place.y = there.y + letter->halfscale.y - kOnTop;
    LandOnLetter(*letter);
  }
  transform().SetPosition(place);
}

void HeroController::LandOnLetter(LetterBehaviour& letter) {
  travel_->heroIsOnLofLetter = travel_->pushes = true;
  travel_->leaps = false;
  RestBody();
  animator->SetTrigger("lof_idle");
  letter.GoToLeapOfFaithIdLe();
  if (travel_->lOFLetterIndex == 0) StartLeapOfFaithMusic();
}

void HeroController::JumpToNextLetter() {
  if (blockJump) return;
  thisRigidBody->kinematic = false;
  if (Ref<LetterBehaviour> letter = LetterOf(lOFLetterTransforms[travel_->lOFLetterIndex]))
    letter->SwitchToFixedground();
  Flip(1);
  jump = false;
  Jump({0, verticalJumpForce}, true);
  ++travel_->lOFLetterIndex;
  travel_->heroIsOnLofLetter = false;
}

void HeroController::StartLeapOfFaithMusic() {
  Ref<Audio> audio = Audio::OfChapter();
  int leap = audio ? audio->Find("leap") : -1, wind = audio ? audio->Find("wind") : -1;
  if (leap >= 0 && wind >= 0) {
    Menu::LoadSpecialMusicAudio(audio->audioClips[leap], false);
    Menu::PlaySpecialMusic();
    audio->CrossFadeMusicClips(wind, 0.01f);
    Menu::PlayMusicDeaf();
  }
  if (!ambientMusicVolumes) return;
  ambientMusicVolumes->destroyOnCero = true;
  for (size_t i = 0; i < std::min<size_t>(2, ambientMusicVolumes->tracks.size()); ++i)
    ambientMusicVolumes->tracks[i].fadeOutTimeInSeconds = kAmbienceFades;
  FadeCaveStingAndGoldenOut();
}
