/*
 * Keeps one particle effect at its object's place for as long as the quality mode isn't LOW.
 * Creation and later quality changes both end in OnQualityChanged, which makes the effect or
 * destroys it. Whether myParticles is set decides if there is anything to do.
 */
#include "engine/graphics/particles.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/foundation/instantiation.h"
#include "game/play/hud.h"

namespace {

constexpr float kDeveloped = 100;  // seconds, after which every preset fills its place

// Fills the air behind the play with particles of a preset, unless the device is weak.
class BackGroundParticles : public Component {
 public:
  std::string particlesName;
  SortingLayer layer;
  int sortingOrder = 0;

  void Create() override {
    // Has to come first: Place puts the effect wherever this object stands by then.
    transform().SetPosition(myClasses::ParticleManager::ParticlesPosition(transform().position()));
    OnQualityChanged();
    Hud::OnQualityChanged.Add(this, &BackGroundParticles::OnQualityChanged);
  }
  void Destroyed() override {
    Hud::OnQualityChanged.Remove(this, &BackGroundParticles::OnQualityChanged);
  }

  void OnQualityChanged() {
    if (Hud::GetQualityMode() != Hud::LOW) return Place();
    if (myParticles) Destroy(myParticles);
    // Emptied, so that Place makes a new effect when the quality rises again.
    myParticles = nullptr;
  }

 private:
  void Place() {
    // A change between two modes that both aren't LOW leaves the running effect alone.
    if (myParticles) return;
    myParticles = Instantiate(Load<Template>("particles/" + particlesName), transform().position(),
                              transform().angle());
    if (!myParticles) return;
    myParticles->SetParent(object());
    Ref<ParticleSystem> particles = myParticles->Get<ParticleSystem>();
    if (!particles) return;
    particles->sortingLayer = layer;
    particles->order = sortingOrder;
    particles->Simulate(kDeveloped);
  }

  Ref<Object> myParticles;

  BOOST_DESCRIBE_CLASS(BackGroundParticles, (Component), (particlesName, layer, sortingOrder), (),
                       ())
};

COMPONENTS(BackGroundParticles);

}  // namespace
