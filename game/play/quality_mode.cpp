/*
 * Settles the quality from the memory and the stored choice: below 1600 megabytes it is LOW
 * whatever was stored, and toggling does nothing.
 */
#include "engine/device.h"
#include "engine/log.h"
#include "engine/storage/preferences.h"
#include "game/play/hud.h"

namespace {
constexpr const char* kKey = "Quality";
constexpr int kEnoughMemory = 1600;  // megabytes
}  // namespace

bool Hud::IsWeakSystem() { return Device::memory() < kEnoughMemory; }

Hud::QUALITY_MODE Hud::GetQualityMode() {
  return m_Quality = IsWeakSystem() || Preferences::GetInt(kKey) == LOW ? LOW : HIGH;
}

void Hud::ToggleQuality() {
  if (IsWeakSystem()) return;
  Log::Game("ToggleQuality ");
  m_Quality = Preferences::GetInt(kKey) == HIGH ? LOW : HIGH;
  Preferences::SetInt(kKey, m_Quality);
  // Comes last, so that listeners find m_Quality already changed.
  OnQualityChanged();
}
