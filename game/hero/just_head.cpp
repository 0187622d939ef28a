#include "game/hero/just_head.h"

#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hero/hero_head.h"
#include "game/input/my_input.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

constexpr float kSpeed = 5;         // units a second
constexpr float kAirDrag = 3;       // how fast it loses that in the air
constexpr float kGravity = 10;      // times the world's
constexpr float kGroundRay = 0.5f;  // from its middle: there it rolls
constexpr float kLandingRay = 3;    // from its middle: there it is put when it comes down

// ---- a wall throws it back
constexpr vec2 kPushOut{180, 550};     // a force, away from it and up
constexpr float kPushOutLasts = 0.4f;  // seconds
constexpr float kOnePlace = 3;         // units: there it counts its bumps,
constexpr int kPatience = 1;           // and after so many it gets over

constexpr vec2 kBounce{0, 200};  // a force
constexpr vec2 kBraked{0, 6};    // its speed at a brake
constexpr float kBrakedDrag = 0.5f;
constexpr float kBrakeLasts = 1;  // seconds
constexpr float kNeck = 89.7f;    // the angle at which he is upright
constexpr float kTurnSpeed = 13;  // ways there in a second, when it has found its body,
constexpr float kSettles = 3;     // and when it only comes to rest
constexpr float kGoes = 0.17f;    // seconds until only the hero is left

// Lets the head knock and roll, and throws it back from walls.
class HeadSounds : public Component {
 public:
  void Start() override {
    head_ = object().Get<JustHead>();
    sources_ = object().GetAll<AudioSource>();
    if (sources_.size() < 2) return;
    sources_[1]->clip = AudioMixer::staticHeroRollAudio.clip;
    sources_[1]->loop = true;
    sources_[1]->volume = 0;
    sources_[1]->Play();
  }

  void Frame() override {
    since_push_ += Time::delta();
    Lean(MyInput::GetHorizontalAxisValue());
    if (!head_->headIsGrounded && !head_->wallCollision) landed_ = false;
    if (sources_.size() < 2) return;
    float& volume = sources_[1]->volume;
    float speed = std::abs(head_->thisRigidBody->velocity.x);
    volume = head_->headIsGrounded ? AudioMixer::staticHeroRollAudio.volume *
                                         Clamp01((speed - kSilent) / (kLoudest - kSilent))
                                   : std::max(0.0f, volume - kFades * Time::delta());
    sources_[1]->pitch = Lerp(kSlowPitch, 1, Clamp01(speed / kSpeed));
  }

  void ContactBegin(const Contact& contact) override {
    const std::string& tag = contact.other.object().tag();
    if (tag == "body_e" || tag == "Player") return;
    float y = transform().position().y;
    for (const vec2& point : contact.points) {
      if (point.y > y - kWall) return Push(contact.other.transform());
      if (point.y < y - kFloor && !landed_) {
        landed_ = true;
        return Knock("ground");
      }
    }
  }

 private:
  static constexpr float kSilent = 1;            // units a second: slower it isn't heard
  static constexpr float kLoudest = 10;          // units a second
  static constexpr float kFades = 7;             // of the loudness, a second, in the air
  static constexpr float kSlowPitch = 0.75f;     // when it has all but stopped
  static constexpr float kWall = 0.02f;          // what touches it no further below its middle
  static constexpr float kFloor = 0.3f;          // what touches it further below its middle
  static constexpr float kArm = 0.54f;           // from its middle to a wall on which it leans
  static constexpr float kBetweenPushes = 0.2f;  // seconds

  // Who slid down along a wall never bumped into it.
  void Lean(float way) {
    if (way == 0) return;
    if (RayHit wall =
            Physics::Ray(transform().position(), {way, 0}, kArm, World::staticGroundLayer))
      Push(wall.collider->transform());
  }

  void Push(const Transform& wall) {
    if (since_push_ < kBetweenPushes) return;
    since_push_ = 0;
    if (head_->fallingOfDump) return;
    Knock("wall");
    head_->PushOut(wall);
  }

  void Knock(const char* where) {
    if (!sources_.empty())
      AudioMixer::Play(sources_[0], AudioMixer::staticHeadCollisionAudio, where);
  }

  Ref<JustHead> head_;
  std::vector<Ref<AudioSource>> sources_;  // 0 knocks, 1 rolls
  float since_push_ = kBetweenPushes;
  bool landed_ = false;

  BOOST_DESCRIBE_CLASS(HeadSounds, (Component), (), (), ())
};

COMPONENTS(JustHead, HeadSounds);

}  // namespace

void JustHead::Start() {
  thisTransform = transform();
  thisRigidBody = object().Get<Body>();
  animator_ = object().Get<Animator>();
  half_width_ = transform().scale().x * 0.4f;
}

void JustHead::Shine() {
  Freeze(kSettles);
  if (animator_) animator_->SetTrigger("activate");
}

void JustHead::PlayingIntro(bool condition) {
  playing_intro_ = condition;
  if (condition) return;
  fallingOfDump = false;
  if (animator_) animator_->SetBool("awake", true);
}

void JustHead::Step() {
  headIsGrounded = bool(myClasses::Rays::GroundCheck(transform().position(), half_width_,
                                                     kGroundRay, World::staticGroundLayer));
  if (headIsGrounded && !ground_collision_ && !playing_intro_) RepositionOnGroundTouch();
  ground_collision_ = headIsGrounded && (ground_collision_ || !playing_intro_);
}

void JustHead::Frame() {
  if (turned_ < 1) {
    turned_ = Clamp01(turned_ + turn_speed_ * Time::delta());
    transform().SetAngle(Lerp(start_rotation_, kNeck, turned_));
  }
  if (over_ != 0 && !headIsGrounded &&
      !Physics::Ray(transform().position(), {over_, 0}, 1, World::staticGroundLayer))
    thisRigidBody->velocity.x = over_ * kSpeed;
  if (!body_found_ && !blockMovement && !wallCollision && !fallingOfDump) {
    if (World::playingIntro && MyInput::HorizontalInput()) {
      World::playingIntro = false;
      thisRigidBody->kinematic = false;
    }
    MoveHead();
  }
}

void JustHead::MoveHead() {
  thisRigidBody->gravityScale = kGravity;
  float way = MyInput::GetHorizontalAxisValue();
  if (animator_) animator_->SetFloat("way", way);
  if (headIsGrounded) thisRigidBody->velocity.x = way * kSpeed;
  else thisRigidBody->velocity *= std::exp(-kAirDrag * Time::delta());
}

// It comes to rest upright, by the shorter way round.
void JustHead::Freeze(float turn_speed) {
  thisRigidBody->StandStill();
  start_rotation_ = kNeck + std::remainder(transform().angle() - kNeck, 360.0f);
  turned_ = 0;
  turn_speed_ = turn_speed;
}

void JustHead::RepositionOnGroundTouch() {
  vec2 place = transform().position();
  RayHit ground = Physics::Ray(place, {0, -1}, kLandingRay, World::staticGroundLayer);
  if (!ground || ground.collider->object().tag() != "ground") return;
  transform().SetPosition(vec2(place.x, ground.point.y + half_width_));
  BreakFall();
}

// A wall throws it back. Who goes on bumping about in one place gets over in the end.
void JustHead::PushOut(const Transform& wall) {
  wallCollision = true;
  thisRigidBody->velocity = vec2(0);
  float x = transform().position().x, away = wall.position().x > x ? -1 : 1;
  if (std::abs(x - first_bump_) > kOnePlace) {
    first_bump_ = x;
    bumps_ = 0;
  }
  over_ = ++bumps_ > kPatience ? MyInput::GetHorizontalAxisValue() : 0;
  thisRigidBody->AddForce(kPushOut * vec2(over_ == 0 ? away : 0, 1));
  CallIn(kPushOutLasts, &JustHead::ResetWallCollision);
}

void JustHead::Bounce() {
  thisRigidBody->velocity = vec2(0);
  thisRigidBody->AddForce(kBounce);
}

void JustHead::ContactBegin(const Contact& contact) {
  if (!rolling_ || contact.other.object().tag() != "head_braker") return;
  Run(DisableCollider(kBrakeLasts, contact.other));
  rolling_ = false;
  thisRigidBody->velocity = kBraked;
  thisRigidBody->drag = kBrakedDrag;
}

Routine JustHead::DisableCollider(float waitTime, Ref<Collider> collider) {
  co_await Seconds(waitTime);
  if (collider) collider->SetEnabled(false);
}

// ---- it becomes the hero -------------------------------------------------------------------

void JustHead::TriggerEnter(Collider& other) {
  if (body_found_ || other.object().tag() != "body_e") return;
  body_found_ = true;
  object().Get<HeadSounds>()->SetEnabled(false);
  object().Get<Collider>()->SetEnabled(false);
  Freeze(kTurnSpeed);
  other.SetEnabled(false);
  InstantiateHero(other.object());
}

void JustHead::InstantiateHero(Object& body) {
  Ref<Object> made = Instantiate(heroPrefab, transform().position());
  Ref<HeroController> hero = made->Get<HeroController>();
  World::hero = made;
  World::myHeroController = hero;
  World::myHeroEasterEggs = made->Get<HeroEasterEggs>();
  if (hero->mainCameraScript) hero->mainCameraScript->AudioListenerActive(false);
  hero->thisRigidBody->kinematic = true;
  CameraFollow::hero = made->transform();
  hero->GetBody();
  // The E will stand where the head lies now.
  float ground = transform().position().y - half_width_;
  made->transform().Translate({0, ground - hero->feetCollider->bounds().min.y});
  hero->headSprite->object().Get<HeroHead>()->GetBody(body);
  Destroy(object().parent() ? object().parent() : Ref<Object>(object()), kGoes);
}
