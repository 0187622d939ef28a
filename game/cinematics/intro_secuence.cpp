// What the opening throws into the world, and how it looks at it.
#include "engine/animation/animator.h"
#include "engine/physics/body.h"
#include "engine/random.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/camera/parallax.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/full_stop.h"
#include "game/hero/just_head.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

// He, for as long as he is nothing but a head.
Ref<JustHead> Head() { return World::hero ? World::hero->Get<JustHead>() : nullptr; }

// Carries the camera along: to where the clip wants it, then with the O, and at last to where he
// meets the word. There it rests until he moves.
class OpeningEye : public Component {
 public:
  float size = 7;  // half the height that it sees
  Ref<Transform> meeting;

  void Start() override { Stage::bars.By(*this); }

  void CutToMeeting() { look_ = vec3(vec2(meeting->position()), kWithHim); }

  void Late() override {
    if (!World::playingIntro) {
      if (World::hero) CameraFollow::hero = World::hero->transform();
      return SetEnabled(false);
    }
    vec3 to(vec2(transform().position()), size);
    if (Ref<JustHead> head = Head()) {
      const Body& body = *head->thisRigidBody;
      vec2 ahead = vec2(head->transform().position()) + body.velocity * (2 / kHaste);
      to = vec3(ahead + vec2(0, kSky * kWithHim), kWithHim);
      if (body.kinematic) to = vec3(vec2(meeting->position()), kAtMeeting);
      if (!head->fallingOfDump && !std::exchange(his_, true)) Stage::bars.LetGo(*this);
    }
    Glide(to);
    Stage::shot.By(*this, {look_, look_.z});
  }

 private:
  static constexpr float kWithHim = 9;        // half the height that it sees of the O's way,
  static constexpr float kAtMeeting = 5.6f;   // and where he meets the word
  static constexpr float kHaste = 4;          // of a spring that never swings beyond, a second
  static constexpr float kShortStep = 0.02f;  // seconds; longer ones would let it swing
  static constexpr float kSky = 0.4f;         // so much of the upper half is seen above him

  void Glide(vec3 to) {
    if (look_.z == 0) look_ = to;
    for (float rest = Time::delta(); rest > 0; rest -= kShortStep) {
      float step = std::min(rest, kShortStep);
      speed_ += ((to - look_) * kHaste - speed_ * 2.0f) * kHaste * step;
      look_ += speed_ * step;
    }
  }

  vec3 look_{0}, speed_{0};  // x, y, and how much it sees
  bool his_ = false;

  BOOST_DESCRIBE_CLASS(OpeningEye, (Component), (size, meeting), (), ())
};

// Lets letters and, last, his head fall into the world.
class IntroSecuence : public Component {
 public:
  Loaded<Template> herohead;
  std::vector<Loaded<Template>> additionalLetters;
  std::vector<Ref<Transform>> positions;  // of the head, of the letters, and where he comes to rest
  Ref<Transform> letterParent;
  Ref<FullStop> fullStop;
  static inline bool holdInstantiation = false;

  // ---- for its clip
  void DropFullStop() { fullStop->Fall(); }
  void InstantiateStuff() {
    if (holdInstantiation) return;
    CallIn(kHeadComes, &IntroSecuence::InstantiateHero);
    for (int i = 0; i < std::ssize(additionalLetters); ++i)
      Run(InstantiateLetter(kLetterComes + kNextComes * static_cast<float>(i), i));
  }
  void EnableOverlay() { CinematicOverlayCamera::Show(); }
  void DisableOverlay() { CinematicOverlayCamera::Hide(); }

  void Create() override { Run(PassBackground()); }

  void InstantiateHero() {
    Ref<Object> head = Instantiate(herohead, positions.at(0)->position())->Child("01_JustHead");
    World::hero = head;
    Ref<Body> body = head->Get<Body>();
    Throw(*body, body->gravityScale, kHeadTorque, kHeadForce);
    CallIn(kLongestWay, &IntroSecuence::BringHome);
  }

  // However he rolled: from there the word is only a touch away.
  void BringHome() {
    Ref<JustHead> head = Head();
    if (!head || head->thisRigidBody->kinematic || !head->fallingOfDump) return;
    head->transform().SetPosition(vec2(positions.at(2)->position()));
    head->thisRigidBody->velocity = kHomewards;
  }

  // Who presses a key has seen it all.
  void Frame() override {
    Ref<Animator> clip = object().Get<Animator>();
    if (!clip->enabled()) return;  // the text still stands there
    Ref<JustHead> head = Head();
    if (head && head->thisRigidBody->kinematic) return SetEnabled(false);  // he is there
    seen_ += Time::delta();
    if (seen_ < kSeen || !MyInput::PlayerGoesOn()) return;
    StopRoutines();
    CancelCalls(&IntroSecuence::InstantiateHero);
    clip->SetTrigger("skip");
    object().GetBelow<OpeningEye>()->CutToMeeting();
    fullStop->BecomeGround();
    if (!head) InstantiateHero();
    Run(ArriveSoon());
  }

 private:
  static constexpr float kLetterComes = 0.2f;  // seconds until the first one falls out,
  static constexpr float kNextComes = 0.4f;    // from one to the next,
  static constexpr float kHeadComes = 1.4f;    // and until his head does
  static constexpr float kFallsOut = 6;        // a letter, far below the picture
  static constexpr float kLongestWay = 8;      // seconds; then he is brought home
  static constexpr float kSeen = 0.5f;         // seconds that everybody sees, whatever he presses
  static constexpr float kHeadTorque = 15;
  static constexpr vec2 kHeadForce{300, 0};
  static constexpr vec2 kHomewards{-2, 0};  // units a second

  static void Throw(Body& body, float gravity, float torque, vec2 force) {
    body.gravityScale = gravity;
    body.AddTorque(torque);
    body.AddForce(force);
  }

  // Its layers go along with the eye of the opening, where there are any.
  static Routine PassBackground() {
    co_await EndOfFrame();
    Ref<Object> eye = FindTagged("cutscene_camera");
    if (!eye) co_return;
    BackgroundParallax::mainCamera = eye->transform();
    BackgroundParallax::previousCamPos = eye->transform().position();
    BackgroundParallax::startParallaxDefined = false;
  }

  Routine InstantiateLetter(float waitTime, int number) {
    co_await Seconds(waitTime);
    Ref<Object> letter = Instantiate(additionalLetters[number], positions.at(1)->position());
    letter->SetParent(letterParent->object());
    auto i = static_cast<float>(number);
    Throw(*letter->Get<Body>(), 10 + 5 * i, 1 + 100 * i,
          vec2(Random::Int(-100, 150), Random::Int(150, 300)));
    World::additionalGameObjects.push_back(letter);
    Destroy(letter, kFallsOut);
    const LoudClip& sound = AudioMixer::staticIntroFallingLettersAudio;
    Ref<AudioSource> voice = object().Get<AudioSource>();
    if (voice && sound.clip) voice->PlayOver(sound.clip, sound.volume);
  }

  Routine ArriveSoon() {
    co_await PhysicsStep();  // the throw is over
    BringHome();
  }

  float seen_ = 0;

  BOOST_DESCRIBE_CLASS(IntroSecuence, (Component),
                       (herohead, additionalLetters, positions, letterParent, fullStop,
                        DropFullStop, InstantiateStuff, InstantiateHero, EnableOverlay,
                        DisableOverlay),
                       (), ())
};

COMPONENTS(IntroSecuence, OpeningEye);

}  // namespace
