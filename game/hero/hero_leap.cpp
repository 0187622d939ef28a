// The hero leaps from letter to letter, in faith that there will be one.
#include "engine/time/time.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/menu.h"
#include "game/sound/audio.h"
#include "game/sound/audio_volumes.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {

constexpr float kOnTop = 0.1f;         // units: he stands a little in a letter
constexpr float kPushed = 0.7f;        // of the stick
constexpr float kBreath = 0.8f;        // seconds on a letter, for whoever keeps running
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
    // At 0.2 a second the whole way takes 5 seconds, and the hero is held back for the first 4.25
    // of them.
    way_ = Clamp01(way_ + kMasterSpeed * Time::delta());
    transform().SetPosition(Lerp(from_, lerpEnd->position(), way_));
    Ref<HeroController> hero = HeroController::Instance();
    // The block is held in this component's name and renewed each frame. A leap asked for
    // meanwhile isn't lost: Leap keeps it in leaps and tries again until the block is gone.
    if (hero && way_ < kWithinReach) hero->blockJump.By(*this);
    else if (hero) hero->blockJump.LetGo(*this);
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
    // Spent before anything else happens, so a second touch neither shifts the letters again nor
    // sends the hero back to the first one.
    active_ = false;
    Ref<LetterChilds> links = object().GetAbove<LetterChilds>();
    if (links && links->masterLetter)
      links->masterLetter->object().Get<LetterBehaviour>()->GoToLeapOfFaith();
    Ref<HeroController> hero = HeroController::Instance();
    if (configureHero && hero) ConfigureHero(*hero);
    Ref<LeapOfFaithMaster> master =
        masterParent ? masterParent->object().Get<LeapOfFaithMaster>() : nullptr;
    // The flag is handed on as it is: a false one leaves the master standing, or stops it on its
    // way.
    if (master) master->startMasterLerp = startMasterLerp;
  }

 private:
  void ConfigureHero(HeroController& hero) {
    // Who rises at 6 units a second moves the letters 1.02 units to the right, and the muse's
    // place as far to the left. Who falls moves nothing.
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

// Gives null where a link is missing, except that the master letter's own behaviour may be null,
// too: callers test the result.
Ref<LetterBehaviour> LetterOf(const Ref<Transform>& letter) {
  Ref<LetterChilds> links = letter ? letter->object().Get<LetterChilds>() : nullptr;
  return links && links->masterLetter ? links->masterLetter->object().Get<LetterBehaviour>()
                                      : nullptr;
}

}  // namespace

void HeroController::ConfigureLeapOfFaith(List<Ref<Transform>> passedLOFTransforms) {
  if (letterLifted()) DropLetter();  // nobody leaps with his hands full
  Take(Way::Leap);
  leap_->lOFLetterTransforms = passedLOFTransforms;
  // The index names the letter he flies to or stands on, and moves on only when he leaps off.
  leap_->lOFLetterIndex = 0;
  leap_->heroIsOnLofLetter = false;
  animator->SetBool("leap_of_faith", true);
}

// Runs in two states. On a letter it waits for a wish to leap; in the air it drives him to the
// right until he is over the next letter and rides on it.
void HeroController::Leap::LeapOfFaith() {
  if (heroIsOnLofLetter) {
    float way = MyInput::GetHorizontalAxisValue();
    if (way != 0) hero.Flip(way);
    Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
    // There is nowhere to walk: to push on means the same as a jump, and no letter leads back.
    rests += Time::delta();
    // Landing sets pushed, so a stick held through the flight is no new push. It counts again
    // after it was let go, or once he has rested for 0.8 seconds.
    bool pushes = std::abs(way) > kPushed && (!pushed || rests > kBreath);
    pushed = std::abs(way) > kPushed;
    bool asks = pushes || MyInput::JumpKeyDown() || (finger && finger->OnTouchUpClick(0));
    // Backwards wins even over the jump key. LookBack starts the rest anew, so a stick held to the
    // left repeats the gesture after each breath.
    if (asks && way < -kPushed) LookBack();
    else leaps |= asks;
    if (leaps) JumpToNextLetter();
    return;
  }
  hero.animator->SetFloat("fallingSpeed", hero.thisRigidBody->velocity.y);
  // The last entry is never landed on: with four in the list he stands on 0, 1 and 2, and the leap
  // from 2 takes him to firm ground.
  if (lOFLetterIndex >= lOFLetterTransforms.size() - 1) {
    hero.thisRigidBody->velocity.x = hero.runningSpeed();
    if (hero.groundTag != "ground") return;
    hero.Take(Way::OnFoot);
    hero.animator->SetBool("leap_of_faith", false);
    return;
  }
  Ref<LetterBehaviour> letter = LetterOf(lOFLetterTransforms[lOFLetterIndex]);
  if (!letter) return;
  vec2 place = hero.transform().position(), there = letter->transform().position();
  if (place.x != there.x) hero.thisRigidBody->velocity.x = hero.runningSpeed();
  // He can't fly past the letter: at 12.3 with the letter at 12 he is put back to 12. That also
  // makes the exact comparison below work, as both sides are then the same number.
  place.x = std::min(place.x, there.x);
  bool rides = hero.object().parent() == letter->object() && hero.heroIsgrounded;
  if (rides && place.x == there.x) {
    // With the letter's middle at 3 and a half height of 1 he stands at 3.9.
    place.y = there.y + letter->halfscale.y - kOnTop;
    LandOnLetter(*letter);
  }
  hero.transform().SetPosition(place);
}

void HeroController::Leap::LandOnLetter(LetterBehaviour& letter) {
  heroIsOnLofLetter = pushed = true;
  leaps = false;
  rests = 0;
  hero.thisRigidBody->StandStill();
  hero.animator->SetTrigger("lof_idle");
  letter.GoToLeapOfFaithIdLe();
  if (lOFLetterIndex == 0) StartLeapOfFaithMusic();
}

void HeroController::Leap::LookBack() {
  hero.animator->SetTrigger("no_way_back");
  rests = 0;
}

void HeroController::Leap::JumpToNextLetter() {
  // Has to come before the index moves on: Jump refuses while blocked, and he would count as on
  // his way to the next letter without having left this one.
  if (hero.blockJump) return;
  hero.thisRigidBody->kinematic = false;
  if (Ref<LetterBehaviour> letter = LetterOf(lOFLetterTransforms[lOFLetterIndex]))
    letter->SwitchToFixedground();
  hero.Flip(1);
  // Jump does nothing while this is set, even when forced. The force goes straight up, as
  // LeapOfFaith sets his forward speed in each step of the flight.
  hero.jump = false;
  hero.Jump({0, hero.verticalJumpForce()}, true);
  ++lOFLetterIndex;
  heroIsOnLofLetter = false;
}

void HeroController::Leap::StartLeapOfFaithMusic() {
  Ref<Audio> audio = Audio::OfChapter();
  // Without both clips the music stays as it is; the ambience below fades all the same.
  int leap = audio ? audio->Find("leap") : -1, wind = audio ? audio->Find("wind") : -1;
  if (leap >= 0 && wind >= 0) {
    Menu::LoadSpecialMusicAudio(audio->audioClips[leap], false);
    Menu::PlaySpecialMusic();
    audio->CrossFadeMusicClips(wind, 0.01f);
    Menu::PlayMusicDeaf();
  }
  Ref<AudioVolumes> ambience = hero.moods_->ambientMusicVolumes;
  if (!ambience) return;
  ambience->destroyOnCero = true;
  for (size_t i = 0; i < std::min<size_t>(2, ambience->tracks.size()); ++i)
    ambience->tracks[i].fadeOutTimeInSeconds = kAmbienceFades;
  hero.FadeCaveStingAndGoldenOut();
}
