// What the doom does with the things in its way, and what a level tells it to do.
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/foundation/instantiation.h"
#include "game/monsters/doom_monster.h"
#include "game/monsters/monster_switches.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/world/trigger.h"

namespace {

constexpr float kHitShake = 0.02f, kHitShakeEnds = 0.0005f;
constexpr int kStrikes = 3;                  // the next one brings the stones down
constexpr int kDustFrom[] = {8, 9, 11, 24};  // places among the stones
constexpr float kPeers = 1.2f;  // before it turns; its clip lets it go on a little later
constexpr float kFolds = 0.14f, kThinnest = 0.1f;

}  // namespace

void DoomMonster::TriggerEnter(Collider& other) {
  const std::string& tag = other.object().tag();
  if (tag == "letter") KickLetter(other.object());
  else if (tag == "monster_reaction")
    if (Ref<MonsterReactionSwitch> reaction = other.object().Get<MonsterReactionSwitch>())
      SwitchDoomReaction(*reaction);
}

void DoomMonster::KickLetter(Object& letter) const {
  Ref<LetterBehaviour> body = letter.Get<LetterBehaviour>();
  if (!body || !doomTouchedGround || !Reaches(letter.transform().position())) return;
  if (direction < 0) body->ThrowLetterLeft();
  else body->ThrowLetterRight();
}

// Stone stops its feet, too, and so do the bars of a cage.
bool DoomMonster::Reaches(vec2 letter) const {
  vec2 way{letter.x - transform().position().x, 0};
  vec2 from{transform().position().x, letter.y};
  RayHit hit = Physics::Ray(from, way, std::abs(way.x), World::staticJustGround);
  return !hit || hit.collider->object().tag() != "stone";
}

void DoomMonster::SwitchDoomReaction(const MonsterReactionSwitch& reaction) {
  if (stopWalking) return;
  if (reaction.monsterReaction == MonsterReactionSwitch::Doom_MuseShield) AttackMuse(reaction);
  else if (reaction.monsterReaction == MonsterReactionSwitch::Flip && !turning_)
    turning_ = Run(TurnRound());
}

// Once there is nobody to be seen. So no door is besieged for ever.
Routine DoomMonster::TurnRound() {
  auto has_lost_him = [this] { return !attacking; };
  do {
    co_await Until(has_lost_him);
    StopWalking();
    co_await Seconds(kPeers);
  } while (attacking);
  // Like a sheet of paper.
  Ref<Transform> figure = animator->transform();
  for (float width = 1; width > kThinnest; width -= Time::delta() / kFolds) {
    figure->SetLocalScale(vec3(width, 1, 1));
    co_await NextFrame();
  }
  direction = -direction;
  Flip(static_cast<float>(-direction));
  for (float width = kThinnest; width < 1; width += Time::delta() / kFolds) {
    figure->SetLocalScale(vec3(width, 1, 1));
    co_await NextFrame();
  }
  figure->SetLocalScale(vec3(1));
}

// Somebody holds a shield before the hero, and above them hang stones.
void DoomMonster::AttackMuse(const MonsterReactionSwitch& reaction) {
  stopWalking = true;
  lookAtHero = false;
  muse = Instantiate(reaction.instantiationObjects.at(0),
                     reaction.instantiationPositions.at(0)->position());
  World::destroyOnDeathAdditionalGameObjects.push_back(muse);
  StopWalking();
  animator->SetBool("attack_muse", true);
  if (Ref<Object> stones = FindTagged("falling_stones")) {
    triggerScript = stones->Child(0)->Get<Trigger>();
    stones->SetTag("Untagged");
  }
  StandStill();
}

void DoomMonster::HitMuseShield() {
  if (Ref<Animator> shield = muse ? muse->GetBelow<Animator>() : nullptr)
    shield->SetTrigger("shield_hit");
  MainCamera::ShakeCamera(kHitShake, kHitShakeEnds);
  if (!triggerScript) return;
  std::vector<vec3> places;
  for (int place : kDustFrom)
    if (Ref<Object> stone = triggerScript->object().Child(place))
      places.push_back(stone->transform().position());
  bool ground_goes = triggerScript->StrikeRocks(kStrikes, "balance", "cinematic_fall",
                                                {"stones_debris", "debris_dust"}, places,
                                                SortingLayer("Foreground_Assets"), 1);
  if (ground_goes) body_->kinematic = false;
}
