#include "engine/graphics/sprite.h"

Sprite::~Sprite() = default;
std::shared_ptr<Sprite> Sprite::Open(const std::string&) { return nullptr; }
