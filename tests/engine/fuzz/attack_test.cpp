// Components that do anything to anybody in any call. Whatever they do, nothing dangles, nobody is
// called before its creation, out of play or after its end, and who plays gets every frame.
//
// The test runs for a moment, always the same way. A long search begins somewhere else each time:
//
//   VELLIX_FUZZ_SECONDS=600 build/sanitize/vellix_tests --gtest_filter='Attack*'
//
// It says its seed; VELLIX_FUZZ_SEED plays that one again.
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <limits>
#include <random>

#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/object/event.h"
#include "engine/object/list.h"
#include "engine/physics/collider.h"
#include "engine/physics/hinge_joint.h"
#include "engine/physics/physics.h"
#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

// Asked before something is made, so a template of four objects may bring 59 to 63.
constexpr size_t kMostObjects = 60;
constexpr int kDeepest = 5;         // calls that lead to calls
constexpr int kActsPerFrame = 400;  // or some storms would never end

// The one source of chance: the same seed gives the same draws in the same order.
std::mt19937 dice;
// The limit must not be 0; the result is 0 to limit - 1.
size_t Below(size_t limit) { return dice() % limit; }
bool Chance(size_t one_in) { return Below(one_in) == 0; }

// Mostly sound, now and then none at all.
float AnyNumber() {
  constexpr float kInfinity = std::numeric_limits<float>::infinity();
  constexpr float kOdd[] = {0, -1, 1e-9f, 1e9f, 1e30f, -1e38f, kInfinity, -kInfinity, NAN};
  if (Chance(60)) return kOdd[Below(std::size(kOdd))];
  // From -10 to 10 in steps of 0.01: a draw of 0 gives -10, 1000 gives 0 and 2000 gives 10.
  return static_cast<float>(Below(2001)) * 0.01f - 10;
}
vec2 AnyPlace() { return {AnyNumber(), AnyNumber()}; }

class Imp;
// Declared ahead, since the imp's calls lead to the deeds and the deeds need the whole Imp.
void Act(Imp& imp);

// Checks that it is called as it should be, and answers each call with mischief.
class Imp : public Component {
 public:
  void Create() override {
    EXPECT_EQ(life_, Life::Unborn) << "created twice";
    // Set before Act, here and in the calls below, because a deed may lead straight back to this
    // imp and the checks there must find its new state.
    life_ = Life::Idle;
    Act(*this);
  }
  void Enabled() override {
    EXPECT_EQ(life_, Life::Idle) << "enabled before its creation, twice or after its end";
    EXPECT_TRUE(object().active() && !dying());
    life_ = Life::Playing;
    // Counts as a frame, or an imp enabled after a frame's calls could seem left out to
    // CheckAfterFrame.
    last_frame_ = Time::frame();
    Act(*this);
  }
  void Start() override {
    EXPECT_FALSE(std::exchange(begun_, true)) << "started twice";
    Plays();
  }
  void Step() override { Begun(); }
  void Frame() override {
    last_frame_ = Time::frame();
    Begun();
  }
  void Late() override { Begun(); }
  void DrawGui() override { Begun(); }
  // Triggers and contacts ask only that it plays: they may come before Start, unlike Step, Frame,
  // Late and DrawGui.
  void TriggerEnter(Collider&) override { Plays(); }
  void TriggerStay(Collider&) override { Plays(); }
  void TriggerExit(Collider&) override { Plays(); }
  void ContactBegin(const Contact&) override { Plays(); }
  void ContactEnd(const Contact&) override { Plays(); }
  void Disabled() override {
    EXPECT_EQ(life_, Life::Playing) << "disabled without having been enabled";
    life_ = Life::Idle;
    Act(*this);
  }
  void Destroyed() override {
    // An imp that plays has to be disabled first, which brings it to Idle.
    EXPECT_EQ(life_, Life::Idle) << "destroyed while it plays, or twice";
    life_ = Life::Over;
    Act(*this);
  }
  // These three may come at any time of its life, so they check nothing.
  void Moved() override { Act(*this); }
  void Rearranged() override { Act(*this); }
  void Changed() override { Act(*this); }

  void Told() { Act(*this); }
  // Waits up to five times in one way, with mischief after each wait. The component that runs it
  // may be another than the imp whose code this is, and the check below is of that imp.
  Routine Wait(int kind) {
    for (int round = 0; round < 5; ++round) {
      // Does mischief while it is being asked, and holds one time in three.
      auto holds = [this] {
        Act(*this);
        return Chance(3);
      };
      switch (kind) {
        case 0: co_await NextFrame(); break;
        case 1: co_await EndOfFrame(); break;
        case 2: co_await PhysicsStep(); break;
        // May well be below zero, now and then infinite or no number.
        case 3: co_await Seconds(AnyNumber() * 0.01f); break;
        case 4: co_await RealSeconds(AnyNumber() * 0.01f); break;
        default: co_await Until(holds); break;
      }
      // A condition that holds at once is no wait.
      if (kind < 5) {
        EXPECT_FALSE(dying()) << "its routine goes on after its end";
      }
      Act(*this);
    }
  }

  // Whether it was left out of a frame, or is called although it shouldn't be.
  void CheckAfterFrame() const {
    if (dying()) return;  // since the frame's destructions
    // Checked both ways: who is active and enabled must have had Enabled, and who isn't must not
    // be playing.
    EXPECT_EQ(life_ == Life::Playing, object().active() && enabled()) << object().path();
    // There is a frame's leeway: a last_frame_ of 41 will do while Time::frame() says 42, but not
    // at 43.
    if (life_ == Life::Playing)
      EXPECT_GE(last_frame_, Time::frame() - 1) << object().path() << " gets no frames";
  }

  Event<> event;

 private:
  // Unborn becomes Idle at creation, then Idle and Playing take turns, and only from Idle does it
  // come to Over, for good.
  enum class Life { Unborn, Idle, Playing, Over };

  void Plays() {
    EXPECT_EQ(life_, Life::Playing) << "called while it doesn't play";
    Act(*this);
  }
  void Begun() {
    EXPECT_TRUE(begun_) << "called before its start";
    Plays();
  }

  Life life_ = Life::Unborn;
  bool begun_ = false;
  int last_frame_ = 0;

  BOOST_DESCRIBE_CLASS(Imp, (Component), (Told, Wait), (), ())
};

// What the deeds choose from. Entries go null when their object ends, and are swept out before
// each frame of the test.
std::vector<Ref<Object>> objects;
std::vector<Ref<Component>> components;
std::vector<Running> routines_begun;
// Nested deeds move depth up and down, while acts only grows until the next frame sets it to 0.
int depth = 0, acts = 0;

template <class T>
T Any(const std::vector<T>& all) {
  // With nothing to choose from it gives an empty T, such as a null Ref.
  return all.empty() ? T() : all[Below(all.size())];
}
Ref<Object> AnyObject(Imp& imp) { return Chance(4) ? Ref<Object>(imp.object()) : Any(objects); }
Ref<Component> AnyComponent(Imp& imp) { return Chance(4) ? Ref<Component>(imp) : Any(components); }
template <class T>
Ref<T> AnyOf(Imp& imp) {
  Ref<Object> object = AnyObject(imp);
  return object ? object->Get<T>() : nullptr;
}

void Know(Ref<Object> object) {
  // Everything, since InstantiateInactive makes trees that aren't active.
  object_search::Walk(*object, Include::Everything, [](const Object& o) {
    objects.push_back(const_cast<Object*>(&o));
    components.insert(components.end(), o.components().begin(), o.components().end());
    return false;
  });
}

void AddAnything(Object& object) {
  // A name listed more often is drawn more often: three of the 15 are Imp, a chance of one in
  // five.
  static const std::vector<const char*> kinds = {"Imp",
                                                 "Imp",
                                                 "Imp",
                                                 "Body",
                                                 "BoxCollider",
                                                 "BoxCollider",
                                                 "CircleCollider",
                                                 "HingeJoint",
                                                 "Animator",
                                                 "SpriteRenderer",
                                                 "AudioSource",
                                                 "ParticleSystem",
                                                 "Body3D",
                                                 "BoxCollider3D",
                                                 "TrailRenderer"};
  const Type* type = Type::Named(Any(kinds));
  // A kind unknown to this program is passed over.
  if (!type) return;
  Component& component = object.Add(*type);
  components.push_back(component);
  if (auto* animator = As<Animator>(&component)) animator->controller = Load<Controller>("storm");
}

// Writes any field of any component, as scenes and clips can.
void Scribble(Component& component) {
  std::vector<const Field*> fields;
  // Goes up through the bases, so inherited fields are written as well.
  for (const Type* type = &component.type(); type; type = type->base)
    for (const Field& field : type->fields) fields.push_back(&field);
  if (fields.empty()) return;
  const Field& field = *Any(fields);
  // Used only for the kinds made of floats; a vector is taken as floats in a row.
  auto* numbers = static_cast<float*>(field.at(component));
  switch (field.kind) {
    case FieldKind::Bool: *static_cast<bool*>(field.at(component)) = Chance(2); break;
    case FieldKind::Float: *numbers = AnyNumber(); break;
    case FieldKind::Vec2: numbers[Below(2)] = AnyNumber(); break;
    case FieldKind::Vec3: numbers[Below(3)] = AnyNumber(); break;
    default: return;
  }
  // A write through the address tells the component nothing, so it is told here; for kinds that
  // aren't written the switch has returned before.
  component.Changed();
}

using Deed = void (*)(Imp&);
// Act draws one of these, each as likely as the next. A seed leads to positions in this table, so
// adding or moving a deed changes what an old seed plays.
const Deed kDeeds[] = {
    // ---- ends
    [](Imp& imp) { Destroy(AnyObject(imp)); },
    [](Imp& imp) { Destroy(AnyComponent(imp)); },
    [](Imp& imp) { Destroy(AnyObject(imp), AnyNumber() * 0.02f); },
    [](Imp& imp) { Destroy(AnyComponent(imp), AnyNumber() * 0.02f); },
    // ---- switches and trees
    [](Imp& imp) { AnyObject(imp)->SetActive(Chance(2)); },
    [](Imp& imp) { AnyObject(imp)->SetActive(true); },
    [](Imp& imp) { AnyComponent(imp)->SetEnabled(Chance(2)); },
    [](Imp& imp) { AnyComponent(imp)->SetEnabled(true); },
    [](Imp& imp) { AnyObject(imp)->SetParent(AnyObject(imp)); },
    [](Imp& imp) { AnyObject(imp)->SetParent(nullptr, Keep::LocalPose); },
    [](Imp& imp) { AnyObject(imp)->SetPlace(static_cast<int>(Below(5)) - 1); },
    [](Imp& imp) { AnyObject(imp)->SetTag(Chance(2) ? "tagged" : ""); },
    [](Imp& imp) { AnyObject(imp)->SetLayer(static_cast<int>(Below(5)) - 1); },
    [](Imp& imp) {
      if (Chance(10)) AnyObject(imp)->KeepAcrossScenes();
    },
    // ---- beginnings
    [](Imp& imp) {
      if (objects.size() < kMostObjects) Know(MakeObject("made", AnyObject(imp)));
    },
    [](Imp&) {
      if (objects.size() < kMostObjects)
        Know(Instantiate(Load<Template>("imps"), vec3(AnyPlace(), 0)));
    },
    [](Imp&) {
      if (objects.size() < kMostObjects) Know(InstantiateInactive(Load<Template>("imps")));
    },
    [](Imp& imp) {
      Ref<Object> object = AnyObject(imp);
      if (object->components().size() < 8) AddAnything(*object);
    },
    [](Imp&) {
      // One draw in 200. The new scene's own objects aren't listed until the list of objects has
      // run empty, when the test looks through the roots.
      if (Chance(200)) Scenes::Load("room");
    },
    // ---- places
    [](Imp& imp) { AnyObject(imp)->transform().SetPosition(AnyPlace()); },
    [](Imp& imp) { AnyObject(imp)->transform().SetLocalPosition(AnyPlace()); },
    [](Imp& imp) { AnyObject(imp)->transform().SetAngle(AnyNumber() * 100); },
    [](Imp& imp) { AnyObject(imp)->transform().SetLocalScale(AnyPlace() * 0.2f); },
    [](Imp& imp) {
      AnyObject(imp)->transform().SetRotation({AnyNumber(), AnyNumber(), 0, 1});
    },
    // ---- physics
    [](Imp&) { Physics::Ray(AnyPlace(), AnyPlace(), AnyNumber()); },
    [](Imp&) {
      for (const RayHit& hit : Physics::RayAll(AnyPlace(), AnyPlace(), AnyNumber()))
        EXPECT_TRUE(hit.collider->active()) << "a ray hit what isn't there";
    },
    [](Imp& imp) { AnyOf<Body>(imp)->AddForce(AnyPlace() * 100.0f); },
    [](Imp& imp) { AnyOf<Body>(imp)->AddTorque(AnyNumber()); },
    [](Imp& imp) { AnyOf<Body>(imp)->velocity = AnyPlace(); },
    [](Imp& imp) { Chance(2) ? AnyOf<Body>(imp)->Sleep() : AnyOf<Body>(imp)->Wake(); },
    [](Imp& imp) { AnyOf<Collider>(imp)->SetTrigger(Chance(2)); },
    [](Imp& imp) { AnyOf<Collider>(imp)->SetFriction(AnyNumber()); },
    [](Imp& imp) { AnyOf<BoxCollider>(imp)->SetSize(AnyPlace()); },
    [](Imp& imp) { AnyOf<Collider>(imp)->body(); },
    [](Imp& imp) { AnyOf<HingeJoint>(imp)->connected = AnyOf<Body>(imp); },
    [](Imp&) {
      int layer = static_cast<int>(Below(5)) - 1;
      Physics::SetLayersMeet(layer, static_cast<int>(Below(4)), Chance(2));
    },
    // ---- fields, calls and waits
    [](Imp& imp) { Scribble(*AnyComponent(imp)); },
    [](Imp& imp) { AnyObject(imp)->Send("Told"); },
    [](Imp& imp) { AnyOf<Imp>(imp)->CallIn(AnyNumber() * 0.01f, &Imp::Told); },
    [](Imp& imp) { AnyOf<Imp>(imp)->CallEvery(0, 0.05f, &Imp::Told); },
    [](Imp& imp) { AnyOf<Imp>(imp)->CancelCalls(&Imp::Told); },
    [](Imp& imp) {
      // Who writes the routine and who runs it are drawn apart, so either may end before the
      // other. New ones begin only while fewer than 200 are listed.
      Ref<Imp> writer = AnyOf<Imp>(imp);
      if (routines_begun.size() < 200)
        routines_begun.push_back(AnyComponent(imp)->Run(writer->Wait(static_cast<int>(Below(6)))));
    },
    [](Imp&) { Any(routines_begun).Stop(); },
    [](Imp& imp) { AnyComponent(imp)->StopRoutines(); },
    [](Imp& imp) { AnyOf<Imp>(imp)->event.Add(AnyOf<Imp>(imp).get(), &Imp::Told); },
    [](Imp& imp) { AnyOf<Imp>(imp)->event.Remove(AnyOf<Imp>(imp).get(), &Imp::Told); },
    [](Imp& imp) { AnyOf<Imp>(imp)->event(); },
    [](Imp& imp) { AnyOf<Animator>(imp)->Play(Chance(2) ? "on" : "off", AnyNumber()); },
    [](Imp& imp) { AnyOf<Animator>(imp)->SetTrigger("go"); },
    [](Imp& imp) { AnyOf<Animator>(imp)->Advance(AnyNumber() * 0.1f); },
    [](Imp&) { List<int>{1}.RemoveAt(static_cast<int>(Below(3)) - 1); },
    [](Imp&) {
      // Half the time back to 1, or else mostly between -2 and 2, so time may stop or be asked to
      // run backwards.
      if (Chance(20)) Time::SetScale(Chance(2) ? 1 : AnyNumber() * 0.2f);
    },
};

void Act(Imp& imp) {
  // At a limit no die is thrown; below it one call in four becomes a deed.
  if (depth >= kDeepest || acts >= kActsPerFrame || !Chance(4)) return;
  struct Deeper {
    Deeper() { ++depth, ++acts; }
    // In a destructor, so that depth comes down however the deed ends.
    ~Deeper() { --depth; }
  } deeper;
  kDeeds[Below(std::size(kDeeds))](imp);
}

COMPONENTS(Imp);

using AttackTest = Playground;

TEST_F(AttackTest, ImpsBreakNothing) {
  const char* seconds = std::getenv("VELLIX_FUZZ_SECONDS");
  const char* seed = std::getenv("VELLIX_FUZZ_SEED");
  unsigned first = seed ? std::strtoul(seed, nullptr, 10) : seconds ? std::random_device()() : 1;
  std::printf("seed %u\n", first);
  // Out before the first frame, or a crash could take the seed with it.
  std::fflush(stdout);
  dice.seed(first);
  using Clock = std::chrono::steady_clock;
  auto end = Clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 2);

  Give("scenes/room.json", R"({"objects": [
    {"name": "ground", "position": [0, -3], "BoxCollider": {"size": [40, 2]}},
    {"template": "imps"}, {"template": "imps", "position": [2, 3]}]})");
  Give("templates/imps.json", R"({"name": "imps", "Imp": {}, "Body": {}, "BoxCollider": {},
    "children": [
      {"name": "arm", "position": [1, 0], "Imp": {}, "CircleCollider": {}, "children": [
        {"name": "hand", "Imp": [{}, {}], "BoxCollider": {"trigger": true}}]},
      {"name": "tail", "position": [0, -1], "Imp": {}, "Body": {}, "BoxCollider": {},
       "HingeJoint": {"connected": "imps"}}]})");
  // "on" switches the animator's own object off after 0.2 seconds, so an animator can end its own
  // play; "off" calls Told after 0.1.
  Give("animations/storm.json", R"({"parameters": {"go": "trigger"}, "states": {
    "on": {"to": {"off": "go"},
      "curves": {"active": {"0": true, "0.2": false}, "arm/position.x": {"0": 1, "0.3": 2}}},
    "off": {"to": {"on": "go"}, "events": {"0.1": "Told"}}}})");

  for (int round = 0; Clock::now() < end && !HasFailure(); ++round) {
    ASSERT_TRUE(Open("room")) << Log::Join(faults.empty() ? "" : faults.front());
    // A deed may have left another scale behind.
    Time::SetScale(1);
    // At most 300 frames of 0.03, nine seconds of play, before the scene is opened afresh.
    for (int frame = 0; frame < 300 && Clock::now() < end && !HasFailure(); ++frame) {
      // Each call replaces the one before, so every frame has 20 seconds of its own before SIGALRM
      // ends the process.
      alarm(20);  // what takes longer has hung
      acts = 0;
      // What the engine complains of isn't judged here; the checks of the imps and of the rays
      // are.
      faults.clear();
      std::erase_if(objects, [](const auto& object) { return !object; });
      std::erase_if(components, [](const auto& component) { return !component; });
      std::erase_if(routines_begun, [](const Running& running) { return !running; });
      if (objects.empty())
        for (Object* root : Play::roots()) Know(root);
      Frames(1, 0.03f);
      for (const Ref<Imp>& imp : FindAll<Imp>()) imp->CheckAfterFrame();
    }
  }
  // Or the last alarm could end a later test.
  alarm(0);
}

}  // namespace
