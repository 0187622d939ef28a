#include "game/machines/propaganda.h"

#include "engine/graphics/particles.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/object_tree.h"
#include "game/foundation/part_of.h"
#include "game/input/my_input.h"
#include "game/machines/bullet.h"
#include "game/machines/shoot_machine.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr float kGlows = 3;          // units beyond their reach, where their mouths do
constexpr float kBegins = 5;         // units within it, where they blow
constexpr float kEbbs = 1;           // unit before its end, where he slides more slowly,
constexpr float kAtLeast = 0.3f;     // of their force
constexpr float kOneShout = 2.2f;    // seconds that he can lean against it
constexpr float kWantsOn = 0.2f;     // of a push, towards them
constexpr float kLettersSlide = 30;  // units a second, each second
constexpr float kShouts = 0.6f;      // seconds, after the last letter is out of reach
constexpr float kSpeechless = 1;     // second, after one of them has been hit
constexpr float kPuffs = 14;         // of dust, a second
constexpr float kSwallows = 20;      // of a bullet's way into the throat, a second
constexpr float kBent = 1;           // units: how high one is that has been hit
constexpr int kMusic = 2;            // the source that plays it

// One of them. It swallows a single bullet, which sticks in its throat.
class PropagandaTrumpetTriggers : public Component {
 public:
  Ref<Propaganda> propagandaScript;
  Ref<Object> bulletSprite;
  int trumpetIndex = 0;  // its number, for the clips

  void TriggerEnter(Collider& other) override {
    Ref<Bullet> bullet = other.object().Get<Bullet>();
    if (!bullet || !bullet->shoot || !std::exchange(triggerActtive, false)) return;
    Run(Swallow(bullet->transform().position()));
    bullet->ResetBullet();
  }

  void EnableBlowParticles() const {
    if (!triggerActtive) return;
    for (const auto& breath : object().GetAllBelow<ParticleSystem>()) breath->Play();
  }
  void DeactivateBlowParticles() const {
    for (const auto& breath : object().GetAllBelow<ParticleSystem>()) breath->Stop();
  }

  // Wherever it falls now, it is something to stand on.
  void ConfigureHitCollider() const {
    Ref<BoxCollider> mouth = object().Get<BoxCollider>();
    mouth->SetSize({mouth->size.x, kBent});
    mouth->SetTrigger(false);
    object().SetLayer(World::ground);
  }

  void Check(Proof& proof) override {
    proof.Expect(!!propagandaScript, "propagandaScript", "the machine that it belongs to");
    proof.Expect(!!object().Get<BoxCollider>(), "bulletSprite", "a BoxCollider, its mouth");
  }

 private:
  Routine Swallow(vec3 from) {
    if (bulletSprite) bulletSprite->SetActive(true);
    vec3 throat = bulletSprite ? bulletSprite->transform().local_position() : vec3(0);
    for (float way = 0; bulletSprite && way < 1;) {
      way = std::min(1.0f, way + kSwallows * Time::delta());
      bulletSprite->transform().SetPosition(Lerp(from, transform().ToWorld(throat), way));
      co_await NextFrame();
    }
    DeactivateBlowParticles();
    ConfigureHitCollider();
    propagandaScript->HitPropaganda(trumpetIndex);
  }

  bool triggerActtive = true;

  BOOST_DESCRIBE_CLASS(PropagandaTrumpetTriggers, (Component),
                       (propagandaScript, bulletSprite, trumpetIndex, EnableBlowParticles,
                        DeactivateBlowParticles, ConfigureHitCollider),
                       (), ())
};

// Where letters lie in its breath. Whatever is thrown in here comes back the way he does.
class PropagandaGale : public PartOf<Propaganda> {
 public:
  void TriggerStay(Collider& other) override {
    Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
    if (letter && letter->letterIsGrounded && !letter->letterGripped && !letter->letterDestroyed)
      whole().BlowLetterAway(*letter);
  }

 private:
  BOOST_DESCRIBE_CLASS(PropagandaGale, (Component), (), (), ())
};

}  // namespace

COMPONENTS(Propaganda, PropagandaTrumpetTriggers, PropagandaGale);

void Propaganda::Create() { animator_ = myClasses::AnimationManager::GetMainAnimator(object()); }

void Propaganda::Check(Proof& proof) {
  for (const char* parameter : {"hit", "hit_count", "near", "blowing"})
    proof.ExpectParameter(animator_, parameter, "object");
}

void Propaganda::Frame() {
  FadeMusic();
  if (DeveloperCfg::mPlayerbuild && Input::Pressed(Key::C)) HitPropaganda(0);
  Ref<Hero> hero = World::myHeroController;
  float away =
      hero ? std::abs(hero->transform().position().x - transform().position().x) : INFINITY;
  bool listens = hero && Minds(*hero);
  animator_->SetBool("near", listens && away < blowEffectDistance + kGlows);
  animator_->SetBool("blowing", blowHeroAway || Time::now() < letters_fly_until_);
  bool spent = ankerDown && away >= blowEffectDistance && !LeansAgainstIt();
  if (!listens || (blowHeroAway && spent)) return StopBlowingHeroAway();
  if (blowHeroAway || away < blowEffectDistance - kBegins) BlowHeroAway(*hero, away);
}

// Whoever would run into the next one at once holds his ground until this one is over.
bool Propaganda::LeansAgainstIt() const {
  return Time::now() < shouts_until_ && MyInput::GetHorizontalAxisValue() > kWantsOn;
}

bool Propaganda::Minds(const Hero& hero) const {
  Ref<Collider> lee = object().Get<Collider>();
  return buildReady && !WordScrambler::mScramblerActive && Time::now() >= speechless_until_ &&
         !Hero::heroDied &&
         !(lee && lee->enabled() && lee->Contains(hero.bodyCollider->bounds().center()));
}

void Propaganda::BlowHeroAway(Hero& hero, float away) {
  if (!std::exchange(blowHeroAway, true)) {
    hero.HoldLegs(*this);
    hero.heroVelocity.x = hero.movementWithoutInputAccelerationIndex = 0;
    hero.animator->SetTrigger("tumble");
    hero.Flip(blowAwaySpeed);  // he leans against it
    shouts_until_ = Time::now() + kOneShout;
  }
  if (hero.heroIsgrounded) {
    hero.blockMovent.By(*this);
    RaiseDust(*hero.feetCollider, Time::delta());
  }
  float left = blowEffectDistance - away;
  float force = ankerDown && left <= 0 ? 0 : std::clamp(left / kEbbs, kAtLeast, 1.0f);
  hero.BlowHeroAway(-blowAwaySpeed * force, blowAcceleration);
}

// Nobody moves while he gets up.
void Propaganda::StopBlowingHeroAway() {
  if (!std::exchange(blowHeroAway, false)) return;
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return;
  hero->LetGo(*this);
  if (Hero::heroDied) return;
  hero->animator->SetTrigger("tumble_stand_up");
  hero->blockMovent.By({*hero->animator, "holding_out"});
}

void Propaganda::RaiseDust(const Collider& foot, float seconds) const {
  if (Whim::Real(0, 1) > kPuffs * seconds) return;
  const Bounds sole = foot.bounds();
  Instantiate(dust, vec3(sole.center().x, sole.min.y, 0));
}

void Propaganda::BlowLetterAway(LetterBehaviour& letter) {
  Ref<Body> body = letter.thisRigisbody2D;
  if (!body || body->kinematic || Time::now() < speechless_until_) return;
  body->velocity.x = MoveTowards(body->velocity.x, -blowAwaySpeed, kLettersSlide * Time::kStep);
  RaiseDust(*letter.object().Get<Collider>(), Time::kStep);
  if (buildReady) letters_fly_until_ = Time::now() + kShouts;
}

void Propaganda::Disabled() {
  StopBlowingHeroAway();
  EndMusic();
}

void Propaganda::EnableAllTrumpetParticles() {
  for (const auto& trumpet : object().GetAllBelow<PropagandaTrumpetTriggers>())
    trumpet->EnableBlowParticles();
}

void Propaganda::BlowAtOnce() {
  Ref<Hero> hero = World::myHeroController;
  if (hero && Minds(*hero)) BlowHeroAway(*hero, 0);
}

// Now he goes past the gun himself.
void Propaganda::KillPropaganda() {
  buildReady = false;
  StopBlowingHeroAway();
  EndMusic();
  for (const Ref<ShootMachine>& gun : FindAll<ShootMachine>()) gun->Disarm();
}

void Propaganda::HitPropaganda(int trumpetIndex) {
  int hits = animator_->GetInt("hit_count") + 1;
  animator_->SetTrigger("hit");
  animator_->SetInt("trumpet_index", trumpetIndex);
  animator_->SetInt("hit_count", hits);
  speechless_until_ = Time::now() + kSpeechless;
  letters_fly_until_ = 0;
}

// ---- its music

void Propaganda::PlayPropagandaMusic() {
  Ref<Audio> audio = object().Get<Audio>();
  if (!audio || std::exchange(music_plays_, true)) return;
  audio->Sound("march");
  music_ = audio->GetAudiosource(kMusic);
  music_->volume = 0;
  Stage::hushed.By(*this);
}

void Propaganda::EndMusic() {
  music_plays_ = false;
  Stage::hushed.LetGo(*this);
}

void Propaganda::FadeMusic() {
  if (music_) music_->volume = MoveTowards(music_->volume, music_plays_ ? 1 : 0, Time::delta());
}
