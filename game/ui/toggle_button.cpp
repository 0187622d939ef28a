/*
 * Keeps an index into a row of looks, and paints picture and label from the look it points at.
 */
#include "game/ui/toggle_button.h"

#include <algorithm>

#include "game/foundation/language_manager.h"

COMPONENTS(ToggleButton);

void ToggleButton::InitWithState(int state) {
  // Without states the upper bound is 0, not -1, for std::clamp needs bounds in order.
  m_State = std::clamp(state, 0, std::max(static_cast<int>(m_States.size()) - 1, 0));
  SetCurrentState();
}

void ToggleButton::OnClickToggle() {
  if (!m_States.empty()) InitWithState((m_State + 1) % static_cast<int>(m_States.size()));
}

void ToggleButton::SetCurrentState() {
  if (m_States.empty()) return;
  const ToggleState& state = m_States[m_State];
  if (m_ButtonImage) m_ButtonImage->color = state.color;
  if (m_ButtonText && !state.translationKey.empty())
    m_ButtonText->text = LanguageManager::TRANS(state.translationKey);
}
