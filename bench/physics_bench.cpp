// What our physics costs beside the bare library that it stands on. Both sides simulate the same
// letters: they stand on tiles, hop now and then, cast five rays to the ground in every step and
// have a trigger that notices its neighbours. They take turns, so that a busy machine slows both.
#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include <algorithm>
#include <chrono>

#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"

namespace {

// Builds the same row of letters twice, once from the engine's objects and components and once
// directly in Box2D, and times both in alternating rounds of ten steps. The constants and small
// helpers fix places, ray starts and hops for both sides, so that the simulations stay comparable.
// Each side counts its ray hits and its trigger pairs while it steps. The ratio for a number of
// letters is reported only if the ray counts agree exactly and both sides have trigger pairs at
// the end.
constexpr int kGround = 9, kLetter = 10, kWord = 11;  // layers
constexpr int kRays = 5;
constexpr float kRayLength = 1.5f;
constexpr vec2 kSize{1.44f, 1.52f}, kWordSize{2.14f, 0.6f};
constexpr float kSpace = 1.9f, kTile = 10;
constexpr float kMass = 2, kGravityScale = 4, kDrag = 1.5f, kAngularDrag = 0.05f;
constexpr float kHop = 900;
constexpr int kHopEvery = 100;  // steps
constexpr int kRounds = 150, kStepsPerRound = 10;

// Half the height puts the lower edge at y = 0, the top of tiles that are 2 high and centred at
// -1. The extra 0.02 lets a letter start just above them.
vec2 PlaceOf(int letter) { return {letter * kSpace, kSize.y / 2 + 0.02f}; }
// Spreads the rays evenly over the width: the five factors are -0.5, -0.25, 0, 0.25 and 0.5, so x
// runs from -0.72 to 0.72 around the letter.
vec2 RayStart(vec2 letter, int ray) {
  return letter + vec2((ray / (kRays - 1.0f) - 0.5f) * kSize.x, -0.2f);
}
// 37 and 100 share no factor, so a hundred neighbours hop in a hundred different steps: letter 1
// first at step 63, letter 2 at step 26.
bool Hops(int letter, int step) { return (letter * 37 + step) % kHopEvery == 0; }

// ---- ours ----------------------------------------------------------------------------------

class BenchLetter : public Component {
 public:
  int number = 0, steps = 0, grounded = 0, met = 0;
  Ref<Transform> word;  // a body of its own, which is put where the letter is

  void Start() override { body_ = object().Get<Body>(); }
  void Step() override {
    vec2 place = transform().position();
    // Letter and word are siblings under one root, so the word doesn't follow the letter by
    // itself.
    word->SetPosition(place);
    for (int i = 0; i < kRays; ++i)
      if (Physics::Ray(RayStart(place, i), {0, -1}, kRayLength,
                       Layers::Only(kGround) | Layers::Only(kLetter), &object()))
        ++grounded;
    if (Hops(number, steps++)) body_->AddForce({0, kHop});
  }
  void TriggerEnter(Collider&) override { ++met; }
  // Leaving takes back what entering added, so the number tells what is met now, not what was ever
  // met.
  void TriggerExit(Collider&) override { --met; }

 private:
  Ref<Body> body_;

  BOOST_DESCRIBE_CLASS(BenchLetter, (Component), (), (), ())
};
COMPONENTS(BenchLetter);

class Ours {
 public:
  explicit Ours(int letters) {
    // The row of tiles runs on past the last letter: 25 letters take 47.5 units, and i * 10 < 57.5
    // gives six tiles, centred at 0 to 50.
    for (int i = 0; i * kTile < letters * kSpace + kTile; ++i) {
      Ref<Object> tile = MakeObject("tile");
      tile->SetLayer(kGround);
      tile->transform().SetPosition(vec2(i * kTile, -1));
      tile->Add<BoxCollider>().SetSize({kTile, 2});
    }
    for (int i = 0; i < letters; ++i) {
      Ref<Object> root = MakeObject("letter");
      root->transform().SetPosition(PlaceOf(i));
      Ref<Object> letter = MakeObject("body", root), word = MakeObject("word", root);
      letter->SetLayer(kLetter);
      Body& body = letter->Add<Body>();
      body.mass = kMass;
      body.gravityScale = kGravityScale;
      body.drag = kDrag;
      body.angularDrag = kAngularDrag;
      body.fixedAngle = true;
      letter->Add<BoxCollider>().SetSize(kSize);
      BenchLetter& self = letter->Add<BenchLetter>();
      self.number = i;
      self.word = word->transform();
      letters_.push_back(self);
      word->SetLayer(kWord);
      word->Add<Body>().kinematic = true;
      auto& trigger = word->Add<BoxCollider>();
      trigger.SetTrigger(true);
      trigger.SetSize(kWordSize);
    }
  }
  ~Ours() { Play::LeaveScene(); }
  void Step() {
    // Rays and hops come before the solver, as on the bare side. With the order changed on one
    // side only, the rays would see other places and the counts could differ.
    Play::Step();
    Physics::Step();
  }
  // Rays that met ground, and pairs of a trigger and something else, to compare both sides.
  int grounded() const {
    int sum = 0;
    for (const auto& letter : letters_) sum += letter->grounded;
    return sum;
  }
  int met() const {
    int sum = 0;
    for (const auto& letter : letters_) sum += letter->met;
    return sum;
  }

 private:
  std::vector<Ref<BenchLetter>> letters_;
};

// ---- the library alone ---------------------------------------------------------------------

class Bare : b2ContactListener {
 public:
  explicit Bare(int letters) {
    world_.SetContactListener(this);
    for (int i = 0; i * kTile < letters * kSpace + kTile; ++i) {
      b2BodyDef def;
      def.position = {i * kTile, -1};
      AddBox(world_.CreateBody(&def), {kTile, 2}, kGround);
    }
    for (int i = 0; i < letters; ++i) {
      b2BodyDef def;
      def.type = b2_dynamicBody;
      def.position = {PlaceOf(i).x, PlaceOf(i).y};
      def.gravityScale = kGravityScale;
      def.linearDamping = kDrag;
      def.angularDamping = kAngularDrag;
      def.fixedRotation = true;
      b2Body* letter = world_.CreateBody(&def);
      AddBox(letter, kSize, kLetter);
      // Half the sensor's width is 1.07, which falls short of the neighbour's box at 1.9 - 0.72 =
      // 1.18 but overlaps the neighbour's sensor, which begins at 0.83. So letters at the same
      // height meet through their sensors.
      AddBox(letter, kWordSize, kWord)->SetSensor(true);
      // The fixtures have no density, so the mass must be set by hand, after they are made. Box2D
      // ignores the inertia of 1 because the rotation is fixed.
      b2MassData mass{kMass, {0, 0}, 1};
      letter->SetMassData(&mass);
      letters_.push_back(letter);
    }
  }

  void Step() {
    for (size_t i = 0; i < letters_.size(); ++i) {
      b2Vec2 at = letters_[i]->GetPosition();
      for (int ray = 0; ray < kRays; ++ray) {
        vec2 start = RayStart({at.x, at.y}, ray);
        Nearest nearest(letters_[i]);
        world_.RayCast(&nearest, {start.x, start.y}, {start.x, start.y - kRayLength});
        if (nearest.fixture) ++grounded_;
      }
      if (Hops(static_cast<int>(i), steps_)) letters_[i]->ApplyForceToCenter({0, kHop}, true);
    }
    ++steps_;
    // 8 velocity and 3 position iterations; they weigh directly on the time that ours is compared
    // with.
    world_.Step(Time::kStep, 8, 3);
  }
  int grounded() const { return grounded_; }
  int met() const { return met_; }

 private:
  struct Nearest : b2RayCastCallback {
    explicit Nearest(const b2Body* self) : self(self) {}
    float ReportFixture(b2Fixture* hit, const b2Vec2& at, const b2Vec2&, float share) override {
      // -1 tells Box2D to go on as if this fixture weren't there. Returning the share below cuts
      // the ray at the hit, so that later reports can only be nearer and the last one kept is the
      // nearest, in whatever order they come.
      if (hit->GetBody() == self || hit->IsSensor()) return -1;
      fixture = hit;
      point = at;
      return share;
    }
    const b2Body* self;
    b2Fixture* fixture = nullptr;
    b2Vec2 point;
  };
  static b2Fixture* AddBox(b2Body* body, vec2 size, int layer) {
    b2PolygonShape box;
    // SetAsBox takes half extents. The shape may live on the stack because CreateFixture copies
    // it.
    box.SetAsBox(size.x / 2, size.y / 2);
    b2FixtureDef def;
    def.shape = &box;
    def.friction = 0.4f;
    def.filter.categoryBits = 1 << layer;
    return body->CreateFixture(&def);
  }
  void BeginContact(b2Contact* contact) override {
    if (contact->GetFixtureA()->IsSensor() || contact->GetFixtureB()->IsSensor()) ++met_;
  }
  void EndContact(b2Contact* contact) override {
    if (contact->GetFixtureA()->IsSensor() || contact->GetFixtureB()->IsSensor()) --met_;
  }

  b2World world_{{0, Physics::kGravity}};
  std::vector<b2Body*> letters_;
  int steps_ = 0, grounded_ = 0, met_ = 0;
};

// ---- measuring -----------------------------------------------------------------------------

template <class Side>
double TimeRound(Side& side) {
  auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < kStepsPerRound; ++i) side.Step();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// The value below which this share of them lies.
double Quantile(std::vector<double> values, double share) {
  // The share must stay below 1 and the values must not be empty, or this points past the last
  // one. 150 values and 0.1 give index 15. The vector is a copy, so the reordering doesn't reach
  // the caller.
  auto at = values.begin() + static_cast<int>(share * values.size());
  std::nth_element(values.begin(), at, values.end());
  return *at;
}

void PhysicsSteps(benchmark::State& state) {
  double undisturbed[2] = {};  // of 100 and 400 letters: the quickest tenth
  for (auto _ : state)
    for (int letters : {25, 100, 400}) {
      Ours ours(letters);
      Bare bare(letters);
      std::vector<double> times, ratios;
      for (int i = 0; i < kRounds; ++i) {
        times.push_back(TimeRound(ours));
        // Each ratio compares two rounds that ran right after each other, so a slow spell tends to
        // hit both halves; the median then drops the rounds where it hit only one.
        ratios.push_back(times.back() / TimeRound(bare));
      }
      // Ray hits must be equal, but trigger pairs need only exist: one side counts per contact,
      // the other per component that is told.
      if (ours.grounded() != bare.grounded() || !ours.met() || !bare.met())
        return state.SkipWithError("the two sides differ");
      state.counters["physics_ratio_" + std::to_string(letters)] = Quantile(ratios, 0.5);
      // 25 letters write slot 0 too, and 100 overwrite it, so the sizes must stay in this order.
      // Growth is then 400 against 100: about 4 if the cost is proportional.
      undisturbed[letters == 400] = Quantile(times, 0.1);
    }
  state.counters["physics_growth"] = undisturbed[1] / undisturbed[0];
}
BENCHMARK(PhysicsSteps)->Iterations(1);

}  // namespace
