/*
 * Runs the tank's feeding as a cycle that its clips drive. CheckToSpawnMonster marks the row busy
 * and starts MoveMonster, which either leaves the shadow hidden at its goal or walks it back and
 * frees the row. StartAbsorption then shows the hidden one, and AbsorbtionFinished removes it and
 * frees the row. They share mSpawnedMonster: once it is empty, the march ends. Nothing sets out
 * before Activate.
 */
#include "game/machines/absorption_tank.h"

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/machines/doom_tube.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kSteps = 1.6f;  // back, as fast as it came, so many times

// The last place serves all the numbers beyond it: of two places, number 5 gets the second. The
// list must have an entry, or at() throws.
vec3 PlaceOf(size_t number, const std::vector<Ref<Transform>>& places) {
  return places.at(std::min(number, places.size() - 1))->position();
}

// Whatever it is elsewhere, here it is a picture: it harms nobody, and hears nobody. It sleeps
// still.
Ref<Object> MakePicture(const Loaded<Template>& figure, vec3 place, Object& tank) {
  // Made inactive, so that its other parts are switched off before anything wakes it.
  Ref<Object> made = InstantiateInactive(figure, place);
  for (const Ref<Component>& part : made->GetAllBelow<Component>(Include::Everything)) {
    const Type& type = part->type();
    if (!type.Is(TypeOf<Transform>()) && !type.Is(TypeOf<Renderer>()) &&
        !type.Is(TypeOf<Animator>()))
      part->SetEnabled(false);
  }
  made->SetParent(tank);
  return made;
}

}  // namespace

COMPONENTS(TeleportIntoAbsorptionTank, TeleportIntoAbsorptionTankAnimationEvents);

void TeleportIntoAbsorptionTankAnimationEvents::SetTeleporterBusy(bool busy) {
  TeleporterConfiguratorDoomTube& row = *teleportIntoAbsorptionTank->teleporterConfiguratorDoomTube;
  busy ? row.SetTeleporterBusy() : row.SetTeleporterNotBusy();
}

void TeleportIntoAbsorptionTankAnimationEvents::Check(Proof& proof) {
  proof.Expect(bool(teleportIntoAbsorptionTank), "teleportIntoAbsorptionTank", "its tank");
}

void TeleportIntoAbsorptionTank::Create() {
  mDoomTubeAnimator = object().GetBelow<Animator>(Include::Everything);
}

void TeleportIntoAbsorptionTank::Activate() { mHasBeenActivated = true; }

// Never into a word that is about to go.
void TeleportIntoAbsorptionTank::CheckToSpawnMonster() {
  TeleporterConfiguratorDoomTube& row = *teleporterConfiguratorDoomTube;
  // A busy row also keeps a second shadow from replacing the one in mSpawnedMonster.
  if (!mHasBeenActivated || row.teleportIsBusy || row.AnyHoldsLetter()) return;
  row.SetTeleporterBusy();
  mSpawnedMonster = MakePicture(mMonstersToSpawnIdle.at(mMonsterIndex),
                                PlaceOf(mMonsterIndex, mMonsterSpawnPosition), object());
  Ref<TextMesh> word = mSpawnedMonster->GetBelow<TextMesh>(Include::Everything);
  // A figure without a TextMesh counts as not golden.
  bool good = word && WordCraft::isGoldenWord(word->text);
  mDoomTubeAnimator->SetTrigger(good ? "sickened" : "red_blinking");
  mSpawnedMonster->SetActive(true);
  if (Ref<Animator> its = mSpawnedMonster->GetBelow<Animator>()) its->SetTrigger("special_idle");
  // The routine gets its own copy of the number, as mMonsterIndex moves on in the next line: with
  // three figures 0, 1, 2, 0.
  Run(MoveMonster(mMonsterIndex));
  mMonsterIndex = (mMonsterIndex + 1) % mMonstersToSpawnIdle.size();
}

// share is the part of the way that is done. With mMoveSpeed 6, a frame of 0.02 seconds adds
// 1/300.
Routine TeleportIntoAbsorptionTank::MoveMonster(size_t number) {
  vec3 from = PlaceOf(number, mMonsterSpawnPosition), to = PlaceOf(number, mMonsterMoveToPosition);
  float share = 0;
  for (; share < 1 && mSpawnedMonster; share += Time::delta() / mMoveSpeed) {
    // Leaving here keeps share below 1, which tells a retreat from an arrival below.
    if (teleporterConfiguratorDoomTube->AnyHoldsLetter()) break;
    mSpawnedMonster->transform().SetPosition(Lerp(from, to, share));
    co_await NextFrame();
  }
  if (share < 1 && mSpawnedMonster) {  // his word goes first
    // Taken out of the member before the row is freed, so that a new shadow can be stored there
    // while this one still walks back, and the clips' calls no longer reach it.
    Ref<Object> shadow = std::exchange(mSpawnedMonster, nullptr);
    mDoomTubeAnimator->SetTrigger("gives_way");
    teleporterConfiguratorDoomTube->SetTeleporterNotBusy();
    // Back from where it turned: half of a 6 second way took 3 seconds, and takes 3 / 1.6, about
    // 1.9, to undo.
    for (; share > 0 && shadow; share -= kSteps * Time::delta() / mMoveSpeed) {
      shadow->transform().SetPosition(Lerp(from, to, share));
      co_await NextFrame();
    }
    if (shadow) Destroy(shadow);
    co_return;
  }
  if (!mSpawnedMonster) co_return;
  // Without an entry of its own for this number, the marching figure is also the one that is
  // swallowed.
  if (number < mMonstersToSpawnAbsoption.size() && mMonstersToSpawnAbsoption[number]) {
    Destroy(mSpawnedMonster);
    mSpawnedMonster = MakePicture(mMonstersToSpawnAbsoption[number], to, object());
  }
  mSpawnedMonster->SetActive(false);  // until the tank opens its mouth
}

void TeleportIntoAbsorptionTank::StartAbsorption() {
  if (!mSpawnedMonster) return;
  mSpawnedMonster->SetActive(true);
  mSpawnedMonster->GetBelow<Animator>()->SetTrigger("absorption");
}

// Frees the row even if no shadow is there. Emptying the member also ends a march that is still
// going on.
void TeleportIntoAbsorptionTank::AbsorbtionFinished() {
  teleporterConfiguratorDoomTube->SetTeleporterNotBusy();
  if (mSpawnedMonster) Destroy(mSpawnedMonster);
  mSpawnedMonster = nullptr;
}

// Slot 0 is the rightmost letter, so "T", "A", "C" gives the word "CAT". Pictures whose slot is
// empty or beyond the word are switched off, which clears what a longer word left behind.
void TeleportIntoAbsorptionTank::Eat(const std::vector<std::string>& letters, bool golden) {
  std::string word;
  for (const std::string& letter : letters) word = letter + word;  // counted from the right
  mDoomTubeAnimator->SetBool(word, true);                          // somebody may keep a list
  for (size_t slot = 0; slot < letterAnimationSprites.size(); ++slot) {
    SpriteRenderer& picture = *letterAnimationSprites[slot];
    bool shows = slot < letters.size() && !letters[slot].empty();
    if (shows) picture.sprite = Load<Sprite>("letters/" + letters[slot]);
    picture.SetEnabled(shows);
  }
  mDoomTubeAnimator->SetTrigger(golden ? "golden_word" : "wrong_word");
}

void TeleportIntoAbsorptionTank::Check(Proof& proof) {
  for (const char* call : {"red_blinking", "sickened", "gives_way", "golden_word", "wrong_word"})
    proof.ExpectParameter(mDoomTubeAnimator, call, "the tank's animator");
  // CheckToSpawnMonster takes an entry and counts modulo the size, and MoveMonster divides by
  // mMoveSpeed. mMonstersToSpawnAbsoption isn't asked for, since it may be empty.
  proof.Expect(!mMonstersToSpawnIdle.empty(), "mMonstersToSpawnIdle", "one shadow at least");
  proof.Expect(!mMonsterSpawnPosition.empty(), "mMonsterSpawnPosition", "where they come from");
  proof.Expect(!mMonsterMoveToPosition.empty(), "mMonsterMoveToPosition", "a place in the tank");
  proof.Expect(mMoveSpeed > 0, "mMoveSpeed", "the seconds that they need");
  proof.Expect(bool(teleporterConfiguratorDoomTube), "teleporterConfiguratorDoomTube", "its row");
}
