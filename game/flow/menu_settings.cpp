// What the player sets, and how he begins anew. A change is stored at once.
#include "engine/sound/loudspeaker.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/renewed.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/screen_manager.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/quotation_manager.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/game_flow.h"
#include "game/world/hidden_word.h"

namespace {

constexpr const char *kGamma = "gamma", *kVolume = "volume", *kIcon = "worldScramblerIcon",
                     *kGraphics = "graphicSettings", *kMiniGames = "MinigamesUnlocked",
                     *kEggs = "mg01_foundwords", *kEggsChecked = "checkMG01RemovedWords";
constexpr int kYes = 111;  // stored for what is unlocked or done once for all

}  // namespace

void GameFlow::LoadSettings() {
  // Without a stored value gamma is the middle one; a stored value outside the range is moved to
  // its nearer end.
  gamma = std::clamp(Saves().GetFloat(kGamma, mBrightnessMiddle),
                     mBrightnessMiddle - mBrightnessRange, mBrightnessMiddle + mBrightnessRange);
  // Also writes the value back, so the key exists after the first load, with 1 as the volume if
  // there was none.
  SetVolume(Saves().GetFloat(kVolume, 1));
  // The icon is on unless a 0 was stored: a missing key counts as on.
  WorldScramblerIcon = !Saves().HasKey(kIcon) || Saves().GetInt(kIcon) != 0;
}

void GameFlow::ConfirmGamma() {
  gamma = tmpGamma;
  Saves().SetFloat(kGamma, gamma);
  Saves().SaveGameStorage();
}

// Limits the volume to 0 up to 1, so 1.3 becomes 1, and passes the limited value on to both the
// loudspeaker and the store. It only sets the key; ResetAllProgress writes the storage itself
// afterwards.
void GameFlow::SetVolume(float volume) {
  mVolume = Clamp01(volume);
  Loudspeaker::SetVolume(mVolume);
  Saves().SetFloat(kVolume, mVolume);
}

void GameFlow::SwitchGraphicSettings() {
  // The order is that of the stored numbers: 0 low, 1 medium, 2 high.
  static constexpr std::array kApply{&ScreenManager::SetToLow, &ScreenManager::SetToMed,
                                     &ScreenManager::SetToHigh};
  int now = Saves().GetInt(kGraphics, ScreenManager::GetInstance()->GetGraphicsSettings());
  // The number may come from the store, so it is checked before it leads to an index into kApply.
  if (now < 0 || now >= std::ssize(kApply)) return;
  // Goes round: low 0 to 1, medium 1 to 2, and high (2 + 1) % 3 = 0, back to low.
  int next = (now + 1) % static_cast<int>(kApply.size());
  Saves().SetInt(kGraphics, next);
  Saves().SaveGameStorage();
  (*ScreenManager::GetInstance().*kApply[next])();
}

void GameFlow::SwitchWorldScramblerOnOff() {
  WorldScramblerIcon = !WorldScramblerIcon;
  Saves().SetInt(kIcon, WorldScramblerIcon);
  Saves().SaveGameStorage();
}

// ---- mini games

bool GameFlow::MiniGamesUnlocked() { return Saves().GetInt(kMiniGames) == kYes; }

void GameFlow::unlockMiniGames() {
  // Spares writing the storage again, as LoadProgress comes by here on every load once the
  // condition holds.
  if (MiniGamesUnlocked()) return;
  Saves().SetInt(kMiniGames, kYes);
  Saves().SaveGameStorage();
}

void GameFlow::checkToUnlockMiniGames() {
  if (segmentsAchieved == story::Count() || VellixAchievement::IsChapter3Unlocked())
    unlockMiniGames();
}

// An older build knew other hidden words: those that are no longer hidden don't count as found.
void GameFlow::checkForRemovedWords() {
  const std::vector<std::string> hidden = HiddenWord::Collection();
  // Stands before the return below, because the number is needed on every run while the clearing
  // up is done only once.
  VellixAchievement::NUMBER_OF_EASTEREGGS = static_cast<int>(hidden.size());
  if (Saves().GetInt(kEggsChecked) == kYes) return;
  // kept becomes what is both found and still hidden. With three words found and one of them no
  // longer hidden, kept has two, 2 < 3 holds, and both the dictionary and the count are set anew.
  // If none has gone, both stay untouched.
  SaveGameWrapper::Words found = Saves().GetDictionary(kEggs), kept;
  for (const std::string& word : hidden)
    if (found.contains(word)) kept.insert(word);
  if (kept.size() < found.size()) {
    Saves().SetDictionary(kEggs, kept);
    VellixAchievement::SetNumberOfCraftedEasterEggsMG01(static_cast<int>(kept.size()));
  }
  // Set even when nothing had to go, so the comparison isn't made again.
  Saves().SetInt(kEggsChecked, kYes);
}

// ---- to begin anew

void GameFlow::ResetAllProgress() {
  // The members go first, then the stored values. mVolume isn't among what ForgetProgress clears,
  // which is why it can be put back further down.
  ForgetProgress();
  last_setting_ = last_point_ = 0;
  QuotationManager::ResetFoundQuotations();
  VellixAchievement::ResetProgress();
  VellixAchievement::ResetWords();
  Saves().ResetEverything(IsAchievement);
  if (DeveloperCfg::ShouldResetEverything()) VellixAchievement::ResetEverything();
  // Puts the volume the player chose back into the store after the reset. It must come after
  // ResetEverything and before the storage is written.
  SetVolume(mVolume);
  Game_Stats_Manager::ResetDeathValues();
  Saves().SaveGameStorage();
  Renewed<StoryLife>::BeginAnew();
}
