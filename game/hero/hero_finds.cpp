// The letters that the hero finds on his way, and is made of from then on. His clips do the rest:
// they tell him when a letter has become his.
#include "game/hero/hero_controller.h"
#include "game/hero/hero_events.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/play_audio.h"

namespace {

// Feet: whoever slides into them without having any hops onto them.
class oehFusion : public Component {
 public:
  static constexpr int kOrder = 10;  // he is moved after he has looked for the ground

  void Start() override {
    if (World::form >= Form::Legs) Destroy(object());  // a death brought them
  }

  void TriggerEnter(Collider& other) override {
    Ref<HeroController> hero = other.object().Get<HeroController>();
    if (hero_ || !hero || !hero->bodyAndHead) return;
    hero_ = hero;
    hero->GetFeet();
    hero->thisRigidBody->StandStill();
    from_ = hero->transform().position();
  }

  void Frame() override {
    if (!hero_) return;
    float risen = hero_->heroEvents->heightAdjustmentIndex;
    hero_->transform().SetPosition(Lerp(from_, transform().position(), risen));
    if (risen < 1) return;
    hero_->thisRigidBody->kinematic = false;
    hero_ = nullptr;
    Destroy(object(), kGoes);
  }

 private:
  static constexpr float kGoes = 0.04f;  // seconds

  Ref<HeroController> hero_;  // on his way up
  vec3 from_{0};

  BOOST_DESCRIBE_CLASS(oehFusion, (Component), (), (), ())
};

// An arm: he walks up to it and takes it, to music.
class hero_Arm : public Component {
 public:
  vec3 offsetPosition{0};  // from where he stops to the arm
  float heroLerpSpeed = 2;
  int flipDirection = 1;
  Ref<Object> cinematicArmZoom;  // its animator is told to "activate"; it outlasts the arm

  void Start() override {
    if (World::completeHero) Destroy(object());
  }

  // Whoever only flies by has to come again.
  void TriggerStay(Collider& other) override {
    Ref<HeroController> hero = other.object().Get<HeroController>();
    if (taken_ || !hero || !hero->bodyHeadAndFeet || !hero->heroIsgrounded || hero->blockMovent ||
        HeroController::heroDied)
      return;
    taken_ = true;
    hero->blockMovent.By(*this);
    Run(Lead(hero));
    PlayFindingArmMusic();
    ActivateCinematicArmZoom();
  }

 private:
  static constexpr float kGoes = 0.3f;      // seconds after he has reached for it
  static constexpr float kMusicBegins = 1;  // seconds

  Routine Lead(Ref<HeroController> hero) {
    vec3 from = hero->transform().position(), to = transform().position() - offsetPosition;
    for (float way = 0; way < 1; co_await NextFrame()) {
      way = Clamp01(way + Time::delta() * heroLerpSpeed);
      hero->transform().SetPosition(Lerp(from, to, way));
      hero->animator->SetFloat("WalkRunIndex", 1);
    }
    hero->TakeArm(static_cast<float>(flipDirection));
    Destroy(object(), kGoes);
  }

  void PlayFindingArmMusic() {
    Ref<Audio> music = object().Get<Audio>();
    if (!music || music->audioClips.empty()) return;
    myClasses::Sound::ReplaceClipAndPlayAudio(
        Menu::audioSources[Menu::kSpecialMusic], music->audioClips[0].clip,
        music->audioClips[0].volume, false, kMusicBegins, true);
  }

  void ActivateCinematicArmZoom() {
    if (!cinematicArmZoom) return;
    if (Ref<Animator> animator = cinematicArmZoom->GetBelow<Animator>())
      animator->SetTrigger("activate");
    World::GiveToSegment(*cinematicArmZoom);
    World::destroyOnDeathAdditionalGameObjects.push_back(cinematicArmZoom);
  }

  bool taken_ = false;

  BOOST_DESCRIBE_CLASS(hero_Arm, (Component),
                       (offsetPosition, heroLerpSpeed, flipDirection, cinematicArmZoom), (), ())
};

COMPONENTS(oehFusion, hero_Arm);

}  // namespace
