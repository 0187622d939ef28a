#include "engine/graphics/painter.h"

namespace {
Color tint_now;
}

void Painter::Fill(const Rect&, const Color&) {}
void Painter::Picture(const Asset<Sprite>&, const Rect&, const Color&) {}
void Painter::Text(std::string_view, const Rect&, const TextStyle&) {}
void Painter::Line(std::string_view, vec2, const TextStyle&) {}
void Painter::SetTint(const Color& tint) { tint_now = tint; }
const Color& Painter::tint() { return tint_now; }
void Painter::SetPose(const Pose&) {}
void Painter::SetGamma(float) {}
void Painter::PushClip(const Rect&) {}
void Painter::PopClip() {}
