// A fire that runs after him is led by a clip. It tells here when there shall be more sparks.
#include "engine/graphics/particles.h"
#include "engine/object/object.h"

namespace {

class StartChasingFireParticleSystems : public Component {
 public:
  std::vector<Ref<ParticleSystem>> firstSystems, secondSystems;

  void StartParticleSystems() {
    if (started_ < 2)
      for (const Ref<ParticleSystem>& sparks : started_ == 0 ? firstSystems : secondSystems)
        if (sparks) sparks->Play();
    ++started_;
  }

 private:
  int started_ = 0;

  BOOST_DESCRIBE_CLASS(StartChasingFireParticleSystems, (Component),
                       (firstSystems, secondSystems, StartParticleSystems), (), ())
};

COMPONENTS(StartChasingFireParticleSystems);

}  // namespace
