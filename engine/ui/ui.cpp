#include "engine/ui/ui.h"
void Ui::DeliverPointers() {}
void Ui::DrawCanvases() {}
void Ui::DrawGui() {}
