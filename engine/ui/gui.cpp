/*
 * Runs the components' DrawGui in two passes and collects what the second one draws as commands,
 * which are sorted and painted afterwards. The methods of Gui work on shared state: the open
 * groups, the depth and the colour, which DrawComponent resets before each component. Add joins
 * that state with a rectangle into a command, so later changes don't touch what is already
 * recorded. Groups must be closed within the DrawGui that opened them.
 */
#include "engine/ui/gui.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/graphics/painter.h"
#include "engine/graphics/screen.h"
#include "engine/object/play.h"
#include "engine/ui/ui.h"

namespace {

// All in pixels from the upper left corner of the screen.
struct Group {
  // May lie outside `shown`, since scrolling shifts the origin alone.
  vec2 origin{0};
  Rect shown;  // what can be seen of it
};

// What was drawn in the second pass. It is painted once all have drawn, the highest depth first.
struct Command {
  int depth;
  size_t order;
  Rect rect, shown;
  Color tint;
  Loaded<Sprite> picture;  // none: a text
  float gamma = 1;
  TextStyle style{};
  // An offset and not a pointer, because `texts` may move as it grows.
  size_t text = 0, length = 0;  // within `texts`
};

bool painting_now = false;
int depth_now = 0;
Color color_now;
// The first is the whole screen and can't be closed, so there is always a last one to draw into.
std::vector<Group> groups(1);
std::vector<Command> commands;
std::string texts;

// Without overlap the size is exactly 0, which Add tests for: 0 to 10 and 20 to 30 would give -10.
Rect Common(const Rect& a, const Rect& b) {
  float left = std::max(a.x, b.x), right = std::min(a.x + a.width, b.x + b.width);
  float top = std::max(a.y, b.y), bottom = std::min(a.y + a.height, b.y + b.height);
  return {left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f)};
}

// From y down to y up: on a screen 720 high, a rectangle at 10 that is 30 high gets its lower edge
// at 680.
Rect FromBelow(const Rect& rect) {
  return {rect.x, Screen::height() - rect.y - rect.height, rect.width, rect.height};
}

// Nothing is returned when nobody could see it.
Command* Add(const Rect& rect) {
  // The pointer is good only until the next Add, which may move the commands. In the first pass it
  // is null, so callers must check it.
  const Group& group = groups.back();
  if (!painting_now || group.shown.width == 0 || group.shown.height == 0) return nullptr;
  Rect moved{rect.x + group.origin.x, rect.y + group.origin.y, rect.width, rect.height};
  commands.push_back({depth_now, commands.size(), moved, group.shown, color_now});
  return &commands.back();
}

void DrawComponent(Component& component) {
  Rect screen{0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
  // Drops whatever the component before left behind, groups still open included.
  groups.assign(1, {vec2(0), screen});
  depth_now = 0;
  color_now = Color();
  component.DrawGui();
  if (groups.size() > 1) throw std::logic_error("a group was left open");
}

void Paint() {
  // std::sort may swap equals, so `order` decides within a depth: what was drawn later lies on
  // top.
  std::sort(commands.begin(), commands.end(), [](const Command& a, const Command& b) {
    return a.depth != b.depth ? a.depth > b.depth : a.order < b.order;
  });
  Painter::SetPose(Pose());
  for (const Command& command : commands) {
    Painter::PushClip(FromBelow(command.shown));
    Painter::SetTint(command.tint);
    Painter::SetGamma(command.gamma);
    Rect rect = FromBelow(command.rect);
    if (command.picture) Painter::Picture(command.picture, rect);
    else Painter::Text({texts.data() + command.text, command.length}, rect, command.style);
    Painter::PopClip();
  }
  // Both go together, since the commands point into the texts.
  commands.clear();
  texts.clear();
}

}  // namespace

bool Gui::painting() { return painting_now; }
void Gui::SetDepth(int depth) { depth_now = depth; }
void Gui::SetColor(const Color& tint) { color_now = tint; }
const Color& Gui::color() { return color_now; }

void Gui::BeginGroup(const Rect& rect) {
  vec2 origin = groups.back().origin + vec2(rect.x, rect.y);
  Rect place{origin.x, origin.y, rect.width, rect.height};
  // Cut by the group around it, so an inner group never shows more than the outer one.
  groups.push_back({origin, Common(groups.back().shown, place)});
}

void Gui::EndGroup() {
  if (groups.size() == 1) throw std::logic_error("no group is open");
  groups.pop_back();
}

void Gui::Label(const Rect& rect, std::string_view text, const TextStyle& style) {
  Command* command = text.empty() ? nullptr : Add(rect);
  if (!command) return;
  command->style = style;
  command->text = texts.size();
  command->length = text.size();
  texts.append(text);
}

void Gui::Picture(const Rect& rect, const Loaded<Sprite>& picture, float gamma) {
  Command* command = picture ? Add(rect) : nullptr;
  if (!command) return;
  command->picture = picture;
  command->gamma = gamma;
}

vec2 Gui::BeginScroll(const Rect& view, const Rect& content, vec2 position) {
  vec2 low(content.x, content.y), room(content.width - view.width, content.height - view.height);
  // Content 500 high from 0 in a view 200 high turns a position of 400 into 300. Content smaller
  // than the view has negative room, which counts as 0 and keeps it at its beginning.
  vec2 at = glm::clamp(position, low, low + glm::max(room, vec2(0)));
  BeginGroup(view);
  // After BeginGroup, so that the content moves while the visible part stays at the view. At 300,
  // what stands at 320 appears 20 below the view's top.
  groups.back().origin -= at;
  return at;
}

void Gui::EndScroll() { EndGroup(); }

void Ui::DrawGui() {
  for (bool second : {false, true}) {
    painting_now = second;
    Play::DrawGui(DrawComponent);
  }
  // From here on Add records nothing until the next second pass.
  painting_now = false;
  Paint();
}
