#include "game/machines/press_machine.h"

#include "engine/graphics/sprite_renderer.h"
#include "game/words/letter_links.h"

COMPONENTS(PressMachine);

void PressMachine::ChangeLettersLayerOrder() {
  Ref<Object> picture = letter ? letter->masterLetter->object().Child("letter_sprite") : nullptr;
  if (picture) picture->Get<SpriteRenderer>()->order = 0;
}
