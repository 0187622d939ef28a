#include "game/machines/teleporter.h"

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/machines/teleporter_configurator.h"
#include "game/machines/teleporter_glass.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(Teleporter);

namespace {
constexpr float kLerpSpeed = 5;    // of the way that is left to its middle, a second
constexpr float kCentred = 0.05f;  // units from there: it has arrived
constexpr float kReach = 3;        // units upwards: what lies higher lies on another floor
constexpr float kPatience = 3;     // seconds without a letter, until it coughs
constexpr float kBrought = 0.5f;   // seconds: who stands for so long doesn't push it on,
constexpr float kStands = 1;       // units a second: and no faster
constexpr float kMakesRoom = 3;    // units a second, of letters that aren't chosen
constexpr const char* kChord[] = {"first", "second", "third", "fourth"};  // as they arrive
}  // namespace

void Teleporter::Create() {
  myAnimator = object().GetBelow<Animator>(Include::Everything);
  glass_ = object().GetBelow<TeleporterGlass>(Include::Everything);
  voice_ = object().GetBelow<Audio_Teleporter>(Include::Everything);
}

void Teleporter::Show(const char* parameter, bool on) const {
  if (myAnimator) myAnimator->SetBool(parameter, on);
}

void Teleporter::EnableTeleporter(bool on) {
  teleporterActive = on;
  Show("teleporter_active", on);
}

void Teleporter::SetTeleporterBusy(bool busy) {
  if (busy && myAnimator) myAnimator->SetTrigger("goto_busy");
  Show("teleport_busy", busy);
}

// ---- its letters

void Teleporter::TriggerStay(Collider& other) {
  Ref<Letter> letter = other.object().Get<Letter>();
  if (!letter || !letter->letterBehaviour) return;
  if (!IsHere(*letter->letterBehaviour)) return;
  auto known = std::find(lettersInTrigger.begin(), lettersInTrigger.end(), letter->letterBehaviour);
  if (known == lettersInTrigger.end()) lettersInTrigger.push_back(letter->letterBehaviour);
}

bool Teleporter::AnyLetterTouched() const {
  return std::any_of(
      lettersInTrigger.begin(), lettersInTrigger.end(), [](const Ref<LetterBehaviour>& letter) {
        Transform* body = letter ? &letter->transform() : nullptr;
        return body && (World::letterBeingTouched == body || World::letterLifted == body);
      });
}

// Not on its neighbour, nor on a floor above.
bool Teleporter::IsHere(const LetterBehaviour& letter) const {
  float above = letter.transform().position().y - transform().position().y;
  float away = Away(letter);
  return away >= -teleporterRadius - beyond.x && away <= teleporterRadius + beyond.y &&
         std::abs(above) < kReach;
}
float Teleporter::Away(const LetterBehaviour& letter) const {
  return letter.transform().position().x - transform().position().x;
}

std::string Teleporter::GetLetterCharacter() const {
  return teleportLetter ? teleportLetter->letterScript->thisLetter : "";
}
Ref<Object> Teleporter::GetLetter() const {
  return teleportLetter ? Ref<Object>(teleportLetter->object()) : nullptr;
}

// Those that are gone, that he carries, or that have left.
void Teleporter::ForgetLetters() {
  std::erase_if(lettersInTrigger, [this](const Ref<LetterBehaviour>& letter) {
    if (!letter || letter->letterDestroyed || letter->letterLifted) return true;
    return teleporterActive && !IsHere(*letter);
  });
  bool there = std::find(lettersInTrigger.begin(), lettersInTrigger.end(), teleportLetter) !=
               lettersInTrigger.end();
  if (!there && !teleporting) teleportLetter = nullptr;
}

void Teleporter::Frame() {
  ForgetLetters();
  bool holds = teleporterActive && !IsFree();
  bool busy = myAnimator && myAnimator->GetBool("teleport_busy");
  GoToTeleportQueue(holds && !busy);
  if (IsFree()) OnTeleportingPosition(false);
  WaitForLetter();
  TakeWhatHeBrings();
  if (!teleporterActive || !DrawLetter()) drawn_ = nullptr;
}

// While others of its row hold one, it coughs now and then: here something is missing.
void Teleporter::WaitForLetter() {
  bool waits = teleporterActive && IsFree() && teleportWatcher && teleportWatcher->AnyHoldsLetter();
  waits_ = waits ? waits_ + Time::delta() : 0;
  if (waits_ < kPatience) return;
  waits_ = 0;
  if (myAnimator) myAnimator->SetTrigger("cough");
}

// He has pushed a word as far as it goes, and doesn't know that it waits for his hand.
void Teleporter::TakeWhatHeBrings() {
  Ref<Hero> hero = World::myHeroController;
  bool stands = hero && hero->pullLetter && AnyLetterTouched() &&
                std::abs(hero->thisRigidBody->velocity.x) < kStands;
  stands_ = stands ? stands_ + Time::delta() : 0;
  if (stands_ > kBrought && teleporterActive && teleportWatcher && teleportWatcher->ShareOf(*this))
    hero->LetGoOfLetter();
}

// As long as nobody touches any letter of its row, the board has laid all of them down, and there
// are enough for all of its slots.
bool Teleporter::DrawLetter() {
  if (teleporting || !teleportWatcher || WordCraft::usingScrambler ||
      teleportWatcher->AnyLetterTouchedFromAllTeleporters())
    return false;
  if (!teleportWatcher->AllTeleportersAreFree()) DefineTeleportLetter();
  else if (Ref<LetterBehaviour> share = teleportWatcher->ShareOf(*this))
    teleportLetter = thisLetterBehaviour = share;
  else return false;
  if (!teleportLetter || !teleportLetter->letterIsGrounded) return false;
  LerpToCenter();
  return true;
}

// The nearest one; the others make room.
void Teleporter::DefineTeleportLetter() {
  Ref<LetterBehaviour> nearest = lettersInTrigger[0];
  for (const Ref<LetterBehaviour>& letter : lettersInTrigger)
    if (std::abs(Away(*letter)) < std::abs(Away(*nearest))) nearest = letter;
  if (nearest != ignoreLetter) teleportLetter = thisLetterBehaviour = nearest;
  if (lettersInTrigger.size() == 1) return;
  for (const Ref<LetterBehaviour>& letter : lettersInTrigger)
    if (letter != teleportLetter)
      letter->transform().Translate({(Away(*letter) < 0 ? -1 : 1) * kMakesRoom * Time::delta(), 0});
}

// A word that works holds its letters together. So the slot remembers how far its own has come, and
// has the last word in each frame.
void Teleporter::LerpToCenter() {
  LetterBehaviour& letter = *teleportLetter;
  if (std::exchange(drawn_, teleportLetter) != teleportLetter) away_ = Away(letter);
  float share = std::min(Time::delta() * kLerpSpeed, 1.0f);
  away_ = Lerp(away_, 0, share);
  if (letter.letterScript->thisLetter == "o" && letter.thisRigisbody2D) {
    letter.thisRigisbody2D->fixedAngle = true;
    float angle = letter.transform().local_angle();
    letter.transform().SetLocalAngle(Lerp(angle > 180 ? angle - 360 : angle, 0, share));
  }
  OnTeleportingPosition(std::abs(away_) < kCentred);
  if (onTeleportingPosition && teleportWatcher->allSlotsWithLetters)
    teleportWatcher->StartAllLettersTelePort();
}

void Teleporter::Late() {
  if (drawn_) drawn_->transform().Translate({away_ - Away(*drawn_), 0});
}

void Teleporter::OnTeleportingPosition(bool centred) {
  if (centred == onTeleportingPosition) return;
  onTeleportingPosition = centred;
  if (teleportWatcher) teleportWatcher->CheckAllSlots();
}

void Teleporter::PushLetter() {
  if (!teleportLetter) return;
  ignoreLetter = std::exchange(teleportLetter, nullptr);
  ignoreLetter->ThrowLetterLeft();
}

void Teleporter::DestroyLetters() {
  ForgetLetters();
  for (const Ref<LetterBehaviour>& letter : lettersInTrigger) letter->DestroyLetter(0, "destroy");
}

// ---- on its way

void Teleporter::StartLetterTelePort() {
  teleporting = true;
  drawn_ = nullptr;
  OnTeleportingPosition(false);
  if (teleportLetter) {
    teleportLetter->taken.By(*this);
    teleportLetter->passable.By(*this);  // he leant on where it had been
    teleportLetter->Settle();
    teleportLetter->GoToTelePort(true);
  }
  if (glass_ && teleportLetter)
    glass_->Carry(teleportLetter->letterScript->thisLetter, teleportDuration);
  GoToTeleport(true);
  Run(TeleportLetter());
}

Routine Teleporter::TeleportLetter() {
  co_await Seconds(teleportDuration);
  Arrive();
  if (voice_) voice_->Sound(kChord[voice_->teleporterIndex % std::size(kChord)]);
  AfterTeleportation();
}

// Somebody may have taken it meanwhile.
void Teleporter::Arrive() {
  teleporting = false;
  GoToTeleport(false);
  if (!teleportLetter) return;
  LetterBehaviour& letter = *teleportLetter;
  bool round = letter.letterScript->thisLetter == "o";
  // A row keeps its word together. What comes one by one would pile up.
  vec3 place = teleportPosition ? teleportPosition->position() : letter.transform().position();
  bool alone = teleportWatcher && teleportWatcher->count == 1;
  letter.transform().SetPosition(alone ? letter.PlaceBesideOthers(place) : place);
  if (round) letter.transform().SetLocalAngle(0);
  if (round && reconfigureLetterO && letter.thisRigisbody2D) letter.ReconfigureLetterO();
  letter.taken.LetGo(*this);
  letter.passable.LetGo(*this);
  letter.Settle();
  letter.GoToTelePort(false);
}

void Teleporter::Disabled() {
  if (teleporting) Arrive();
}
