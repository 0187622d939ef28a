// Weather that the camera carries along, and places that keep it out.
#include "engine/graphics/screen.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_follow.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/hud.h"
#include "game/play/menu.h"

namespace {

// A place with a weather of its own: within it the camera carries other particles along.
class SetCameraParticleSystem : public Component {
 public:
  // With false here, entering turns the entry off and leaving turns it on: what leaving writes is
  // the opposite of this value, not what the entry held before.
  bool mValue = false;           // whether they play there
  int mParticleSystemIndex = 0;  // an entry of the camera's table

  void TriggerEnter(Collider&) override {
    // Entering again, with a second collider for instance, changes nothing while the entry still
    // holds `mValue`; if it was changed elsewhere meanwhile, it is set again.
    if (!mHasBeenActive || !IsAsWanted()) Set(true);
  }
  void TriggerExit(Collider&) override {
    if (mHasBeenActive || IsAsWanted()) Set(false);
  }

 private:
  bool IsAsWanted() const {
    return CameraFollow::GetCameraParticelEnabled(mParticleSystemIndex) == mValue;
  }
  void Set(bool inside) {
    CameraFollow::SetCameraParticel(mParticleSystemIndex, inside ? mValue : !mValue);
    mHasBeenActive = inside;
  }

  bool mHasBeenActive = false;

  BOOST_DESCRIBE_CLASS(SetCameraParticleSystem, (Component), (mValue, mParticleSystemIndex), (), ())
};

COMPONENTS(SetCameraParticleSystem);

}  // namespace

void CameraFollow::OnQualityChanged() {
  m_CheckCameraParticels = Hud::GetQualityMode() == Hud::HIGH;
  // On a desktop the player sets it with the resolution.
  if (DeveloperCfg::IsMobile()) Screen::SetQuality(m_CheckCameraParticels ? 1 : 0);
  // The flag has to be set before this call, which returns at once without it. In the other modes
  // that same return keeps the systems stopped below from being started again by a later check.
  if (m_CheckCameraParticels) return CheckCameraParticels();
  for (const Ref<ParticleSystem>& system : mParticelSystems) {
    if (!system) continue;
    system->object().SetActive(false);
    system->Stop();
  }
}

// If two entries name the same system, the later one in the table decides.
void CameraFollow::CheckCameraParticels() {
  if (!m_CheckCameraParticels || !scriptInstance) return;
  for (const ParticelEntry& entry : scriptInstance->mParticelEntries) {
    const auto& systems = scriptInstance->mParticelSystems;
    if (entry.system < 0 || entry.system >= static_cast<int>(systems.size())) continue;
    const Ref<ParticleSystem>& system = systems[entry.system];
    if (!system) continue;
    auto from = story::Find(entry.from), to = story::Find(entry.to);
    bool here = from && from->chapter == Menu::chapterNumber;
    system->object().SetActive(here);
    // The object is active in the whole chapter of `from`, but plays only between the two
    // segments, both included. If `to` isn't found, it compares as empty and the system stays
    // stopped.
    bool plays = here && entry.enabled && from <= Menu::place() && Menu::place() <= to;
    if (!plays) system->Stop();
    else if (!system->playing()) system->Play();
  }
}

void CameraFollow::Check(Proof& proof) {
  for (const ParticelEntry& entry : mParticelEntries)
    for (const std::string& segment : {entry.from, entry.to})
      proof.Expect(story::Find(segment).has_value(), "mParticelEntries",
                   "the name of a segment, found \"" + segment + "\"");
}

// An index has to fit both lists: with 5 entries and 3 systems, 3 and 4 are refused.
bool CameraFollow::HasParticel(int index) const {
  return index >= 0 && index < static_cast<int>(mParticelEntries.size()) &&
         index < static_cast<int>(mParticelSystems.size());
}

// The entry keeps the choice even while the quality isn't high, so the next check at high quality
// applies it.
void CameraFollow::SetCameraParticel(int index, bool value) {
  if (!scriptInstance || !scriptInstance->HasParticel(index)) return;
  scriptInstance->mParticelEntries[index].enabled = value;
  CheckCameraParticels();
}

bool CameraFollow::GetCameraParticelEnabled(int index) {
  return scriptInstance && scriptInstance->HasParticel(index) &&
         scriptInstance->mParticelEntries[index].enabled;
}
