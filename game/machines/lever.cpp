/*
 * Lets the hero pull an arm over and switches things when it is there. While leverMadeKontakt is
 * false, Frame waits for a pull, lets the arm give way or brings it back to rest. A pull runs as a
 * routine in pull_, which sets leverMadeKontakt after the swing. From then on Frame either drives,
 * for kinds that do so, or switches the things on once, guarded by leverAssetActivated. GoBack
 * clears leverMadeKontakt, and the waiting begins again.
 */
#include "game/machines/lever.h"

#include "engine/physics/collider.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/object_switches.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"

COMPONENTS(Lever);
const Limits<Lever> limits{{"resetTime", 0, 600}};

namespace {

constexpr float kRest = 180;       // degrees of its arm: it stands up
constexpr float kOverLeft = 220;   // pulled over, as far as it goes
constexpr float kOverRight = 140;  // the same
constexpr int kSwing = 10;         // physics steps until it is over

constexpr float kGives = 12;        // degrees, where it is pushed in place of pulled
constexpr float kRattles = 4;       // degrees to either side of that,
constexpr float kRattling = 50;     // radians a second
constexpr float kGivesWay = 40;     // of the way there, a second
constexpr float kSpringsBack = 10;  // of the way that is left, a second

constexpr vec2 kTipsOff{5, 4};      // units a second,
constexpr float kFromAbove = 0.2f;  // for what touches it so near its top

constexpr float kHeGoesOn = 0.2f;  // seconds after a clip has let go of him

// ---- its kinds

void SwitchForAWhile(Lever& lever) {
  lever.TellTime(lever.resetTime);
  lever.SpringBack({.after = lever.resetTime, .things = 0.1f, .hands = 2});
}
void SwitchForGood(Lever& lever) { lever.SpringBack({.after = 1.5f}); }

const Register<LeverKind> kinds{
    {"normal", {.follows = SwitchForAWhile}},
    {"toggle", {.follows = SwitchForGood}},  // each pull switches the same things on again
    {"keep opened", {}},
    {"bossfight", {}},
};

}  // namespace

void Lever::Create() {
  std::vector<Ref<AudioSource>> voices = object().GetAll<AudioSource>();
  // The order of the two sources on the object decides which one strikes and which one creaks. The
  // resize makes both indices valid even if there are fewer.
  voices.resize(2);
  strikes_ = voices[0];
  creaks_ = voices[1];
}

void Lever::Start() {
  // leverAssetActivated is left alone here, unlike in BeginOver. So a lever that starts over can
  // still have its things switched on by Frame, while BeginOver marks that as already done.
  leverMadeKontakt = gateType->beginsOver;
  thisTramsform->SetLocalAngle(leverMadeKontakt ? kOverRight : kRest);
  Stand(leverMadeKontakt);
}

void Lever::Frame() {
  // He gets the solid layer back only once he is out of the box, or it would close on him while he
  // stands in it.
  if (lets_him_past_ && !leverMadeKontakt && !IsInIt(World::myHeroController)) LetHimPast(false);
  // The colliders are touched only when passable has changed, not in each frame.
  if (const bool solid = !passable; solid != std::exchange(solid_, solid))
    myClasses::ColliderManager::EnableAll2DColliders(object(), solid);
  if (!leverMadeKontakt) return WaitForHim();
  if (gateType->bothWays && !lets_him_past_ && !IsHeld(World::myHeroController)) LetHimPast(true);
  if (gateType->drives) return Drive();
  if (!leverAssetActivated) ActivateLeverAsset();
  if (gateType->watches) gateType->watches(*this);
}

// Its arm is narrow, or lies down: a letter that stayed on top of it hung in the air.
void Lever::ContactBegin(const Contact& contact) {
  Ref<LetterBehaviour> letter = contact.other.object().Get<LetterBehaviour>();
  if (!letter || letter->taken || !letter->thisRigisbody2D || contact.points.empty()) return;
  // Only the first contact point counts: with the top at 3, a letter touching at 2.9 is tipped
  // off, one at 2.7 is not. It flies away from the hero, or from the lever's middle if there is
  // none.
  if (contact.points[0].y < contact.own.bounds().max.y - kFromAbove) return;
  float from = World::hero ? World::hero->transform().position().x : transform().position().x;
  float away = letter->transform().position().x < from ? -1 : 1;
  letter->thisRigisbody2D->velocity = {away * kTipsOff.x, kTipsOff.y};
}

void Lever::BeginOver() {
  leverMadeKontakt = leverAssetActivated = true;
  pullingAllowed = false;
  thisTramsform->SetLocalAngle(kOverRight);
  Stand(true);
  if (disableCollidersOnActivation) passable = true;
}

// ---- his pull ------------------------------------------------------------------------------

void Lever::WaitForHim() {
  Ref<Hero> hero = World::myHeroController;
  pullLever = pullLever && hero;  // the next one begins for himself
  // PullFor can make IsHeld true without a hero, but Pulls is 0 then, so hero is set wherever a
  // pull starts below.
  bool pushes = gateType->bothWays && pullingAllowed && IsHeld(hero) && Pulls(hero) < 0;
  if ((pullLever || pushes) && !pull_) {
    // A pull brings the arm towards him, a push sends it away: from the left, a pull goes to 220
    // degrees and a push to 140.
    bool from_left = transform().position().x > hero->transform().position().x;
    HoldHim(hero, LerpLeverAnimation(hero, from_left != pushes));
  }
  if (!pull_ && !GivesWay(hero)) LerpToStartPosition();
}

void Lever::HoldHim(const Ref<Hero>& hero, Routine pull) {
  // The routine has to be in pull_ first, as the holds on his legs and his turning are given in
  // its name.
  pull_ = Run(std::move(pull));
  hero->HoldLegs(pull_);
  hero->flippingDisabled.By(pull_);  // he leans back, and goes on looking at it
  hero->CeroOutHorizontalMovement(false);
}

void Lever::PullFor(float seconds) {
  if (!pullingAllowed || pull_) return;
  // The time counts from the start of the swing, and IsHeld stays true until it is over. The swing
  // itself runs to its end even if the time is shorter.
  held_until_ = Time::now() + seconds;
  pull_ = Run(LerpLeverAnimation(nullptr, false));
}

Routine Lever::LerpLeverAnimation(Ref<Hero> hero, bool moveLeft) {
  float over = moveLeft ? kOverLeft : kOverRight;
  Strike("pull", start_sound_played_);
  Creak(true);
  // Letting go doesn't stop the swing. Its last step reaches nine tenths of the way, 216 of 220
  // degrees; the loop that holds the arm sets the full angle.
  for (int step = 0; step < kSwing; ++step) {
    thisTramsform->SetLocalAngle(Lerp(kRest, over, static_cast<float>(step) / kSwing));
    co_await PhysicsStep();
  }
  leverMadeKontakt = true;
  Stand(true);
  Creak(false);
  // It ends when he lets go, or when GoBack clears leverMadeKontakt while he still holds on.
  while (leverMadeKontakt && IsHeld(hero)) {
    thisTramsform->SetLocalAngle(over);
    co_await PhysicsStep();
  }
  Strike("catch", activation_sound_played_);
  pullLever = false;
  if (hero && leverMadeKontakt && !gateType->drives && !gateType->bothWays) LetHimPast(true);
}

// Letters still lie before it. One that goes over both ways stays in his hands until he lets go.
void Lever::LetHimPast(bool lets) {
  lets_him_past_ = lets;
  const int from = lets ? World::letter : World::passed_lever;
  // The layer is swapped only if it is the expected one, so a lever that ChangeLeverProperties has
  // made ground stays ground.
  if (object().layer() == from) object().SetLayer(lets ? World::passed_lever : World::letter);
}

bool Lever::IsInIt(const Ref<Hero>& hero) const {
  Ref<BoxCollider> box = object().Get<BoxCollider>();
  if (!hero || !box) return false;
  const float way = std::abs(hero->transform().position().x - transform().position().x);
  return way < box->size.x / 2 + hero->heroHalfWidth;
}

bool Lever::IsHeld(const Ref<Hero>& hero) const {
  if (Time::now() < held_until_) return true;
  return hero && !Hero::heroDied && hero->pullLetter == &transform() && MyInput::ActionKeyPressed();
}

// Below zero: he pushes it.
float Lever::Pulls(const Ref<Hero>& hero) const {
  if (!hero) return 0;
  // With the lever at 10 and him at 8, walking left gives -1 * -2 = 2, a pull; walking right gives
  // -2, a push.
  float to_him = hero->transform().position().x - transform().position().x;
  return MyInput::GetHorizontalAxisValue() * to_him;
}

// Whoever pushes it hears and sees that it rattles, but goes over the other way.
bool Lever::GivesWay(const Ref<Hero>& hero) {
  bool beside = hero && pullingAllowed && hero->letterHit == &transform();
  float away = beside && hero->transform().position().x > transform().position().x ? -1 : 1;
  bool pushes = beside && Pulls(hero) < 0;
  // leaned_on_ still holds the last frame's answer here, so the sound comes once for each push.
  // The exchange below then tells stirs about both its beginning and its end.
  if (pushes && !leaned_on_) AudioMixer::Play(strikes_, AudioMixer::staticLeverAudio, "resist");
  if (pushes != std::exchange(leaned_on_, pushes) && gateType->stirs)
    gateType->stirs(*this, pushes);
  if (!pushes) return false;
  float share = std::min(1.0f, kGivesWay * Time::delta());
  float gives = kGives + kRattles * static_cast<float>(std::sin(kRattling * Time::now()));
  thisTramsform->SetLocalAngle(Lerp(thisTramsform->local_angle(), kRest - away * gives, share));
  return true;
}

void Lever::LerpToStartPosition() {
  float angle = thisTramsform->local_angle();
  if (angle == kRest) return;
  // Once the arm is on its way back, the next pull may be heard again.
  start_sound_played_ = activation_sound_played_ = false;
  angle = Lerp(angle, kRest, std::min(1.0f, kSpringsBack * Time::delta()));
  // Each frame covers a share of what is left, which alone would never quite arrive: with frames
  // of 0.02 seconds, 220 becomes 212, then 205.6. Within half a degree it snaps to rest, and the
  // creaking stops.
  bool stands = std::abs(angle - kRest) < 0.5f;
  thisTramsform->SetLocalAngle(stands ? kRest : angle);
  Creak(!stands);
}

// ---- what it does --------------------------------------------------------------------------

void Lever::Drive() {
  // Called in each frame while the lever is over, and told whether the pull still runs. When it
  // has ended, the arm goes back at once.
  gateType->drives(*this, bool(pull_));
  if (!pull_) GoBack();
}

void Lever::ActivateLeverAsset() {
  pullingAllowed = false;
  LetThumbsGo();
  AtivateAsset(true);
  if (gateType->follows) gateType->follows(*this);
  if (Ref<Object> clock = myTimeManager.In(*this)) clock->Send("ActivateTimer");
  if (disableCollidersOnActivation) passable = true;
}

// They would hold on for ever.
void Lever::LetThumbsGo() {
  Ref<TouchJoystick> thumbs = MyInput::m_TouchJoyStick;
  if (!thumbs) return;
  thumbs->ResetOrigin();
  thumbs->SetActionButtonFalse();
}

void Lever::AtivateAsset(bool on) {
  // Set even if the list is empty, or Frame would activate the lever again in each frame.
  leverAssetActivated = on;
  for (const ThingRef& thing : listLeverAssets)
    if (Ref<Assets> switched = thing.In<Assets>(*this)) switched->ActivateAsset(on, "", nullptr);
}

void Lever::TellTime(float seconds) {
  // Set before the message goes out, so that whoever answers it can already read the new time.
  secondsOver = seconds;
  object().SendToAny("ActivateTimer");
}

// With after 10, things 0.1 and hands 2, the arm is released at 10 seconds, the things go off at
// 10.1 and ReactivateLever is called at 12. Without things they stay on, and leverAssetActivated
// is cleared so that the next pull switches them on again.
Routine Lever::SpringsBack(Return when) {
  if (when.after > 0) co_await Seconds(when.after);
  GoBack();
  CallIn(when.hands, &Lever::ReactivateLever);
  leverAssetActivated = when.things.has_value();
  if (!when.things) co_return;
  if (*when.things > 0) co_await Seconds(*when.things);
  AtivateAsset(false);
}

void Lever::GoBack() {
  // This only releases the arm: LerpToStartPosition moves it back in the frames that follow.
  leverMadeKontakt = false;
  Stand(false);
}

// ---- for clips -----------------------------------------------------------------------------

void Lever::ChangeLeverProperties() {
  for (const Ref<Collider>& collider : object().GetAll<Collider>()) collider->SetTrigger(false);
  object().SetLayer(World::ground);
  object().SetTag("inactive_lever");
}
void Lever::ResetLeverProperties() {
  object().SetLayer(World::letter);
  object().SetTag(World::letterTag);
}

void Lever::BlockHeroMovement(bool blocks) {
  Ref<Hero> hero = World::myHeroController;
  if (hero && blocks) hero->blockHorizontalMovement.By(*this);
  else if (hero) hero->blockHorizontalMovement.LetGo(*this);
}
void Lever::ResetBlockMovement() { CallIn(kHeGoesOn, &Lever::LetHimGoOn); }
void Lever::LetHimGoOn() {
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return;
  hero->blockMovent = false;
  hero->CeroOutHorizontalMovement(true);
  hero->Flip(1);
}

// A clip that passes true silences the next strike of that kind; false lets it sound again.
void Lever::StartSoundPlayed(bool played) { start_sound_played_ = played; }
void Lever::ActivationSoundPlayed(bool played) { activation_sound_played_ = played; }

// ---- how it looks and sounds ---------------------------------------------------------------

void Lever::Stand(bool over) {
  if (Ref<Animator> clips = object().Get<Animator>()) clips->SetBool("over", over);
}

void Lever::Strike(const char* sound, bool& played) {
  if (!std::exchange(played, true)) AudioMixer::Play(strikes_, AudioMixer::staticLeverAudio, sound);
}

void Lever::Creak(bool audible) {
  // LerpToStartPosition asks for the creak in each frame, so a loop that is already playing must
  // not be started anew.
  if (!creaks_ || audible == creaks_->playing()) return;
  if (audible) AudioMixer::Play(creaks_, AudioMixer::staticLeverAudio, "strain", {.loop = true});
  else creaks_->Stop();
}

void Lever::Check(Proof& proof) {
  proof.Expect(bool(thisTramsform), "thisTramsform", "its arm");
  proof.Expect(object().GetAll<AudioSource>().size() == 2, "AudioSource", "two of them");
  for (const ThingRef& thing : listLeverAssets)
    proof.Expect(bool(thing.In<Assets>(*this)), "listLeverAssets", "things that have Assets");
  Ref<Object> clock = myTimeManager ? myTimeManager.In(*this) : nullptr;
  // A lever may do without a clock, but one that is named has to be found.
  proof.Expect(!myTimeManager || clock, "myTimeManager", "a thing with a TimerManager");
  if (gateType->check) gateType->check(*this, proof);
}
