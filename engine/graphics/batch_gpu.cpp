// How a batch reaches the GPU.
#include <algorithm>
#include <span>
#include <string>
#include <utility>

#include "engine/graphics/batch.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/page.h"

namespace {

// The place in the view is taken without dividing by w, so it counts on matrices that leave w at
// 1, as those of Camera::DrawAll do. Upload feeds the inputs in the order in which they stand
// here.
constexpr const char* kVertexShader = R"(#version 300 es
uniform mat4 view;
in vec3 position;
in vec2 uv;
in vec4 color;
in vec2 shares;  // how much is lit, and how much is gone
out vec2 on_page;
out vec2 in_world, in_view;
out vec4 tint;
out float share_lit, share_gone;
void main() {
  gl_Position = view * vec4(position, 1.0);
  in_view = gl_Position.xy * 0.5 + 0.5;
  on_page = uv;
  in_world = position.xy;
  tint = color;
  share_lit = shares.x;
  share_gone = shares.y;
})";

// What isn't needed is left out: in software even a condition that never holds takes its time.
constexpr const char* kFullShader = R"(
precision highp float;
uniform sampler2D page, light_there;
uniform vec3 ambient;
uniform int lamps;
uniform vec3 lamp_place[24];  // Batch::kMostLamps; with its range
uniform vec3 lamp_color[24];
uniform float gamma;
in vec2 on_page;
in vec2 in_world, in_view;
in vec4 tint;
in float share_lit, share_gone;
out vec4 result;
void main() {
#ifdef PLAIN
  vec4 color = tint;
#else
  vec4 color = texture(page, on_page) * tint;
#endif
#ifdef LIT
#ifdef ROUGH
  vec3 light = texture(light_there, in_view).rgb;
#else
  vec3 light = ambient;
  for (int i = 0; i < lamps; ++i) {
    float far = distance(in_world, lamp_place[i].xy) / lamp_place[i].z;
    float near = max(1.0 - far * far, 0.0);
    light += lamp_color[i] * near * near;
  }
#endif
  color.rgb = min(color.rgb * mix(vec3(1.0), light, share_lit), vec3(color.a));
#endif
#ifdef FADES
  // Neighbours differ as much as can be, and then blocks of them: no screen of dots is finer.
  uint y = uint(gl_FragCoord.y), x = uint(gl_FragCoord.x) ^ y;
  uint turn = (x & 1u) << 5 | (y & 1u) << 4 | (x & 2u) << 2 | (y & 2u) << 1 |
              (x & 4u) >> 1 | (y & 4u) >> 2;
  float dot_size = (float(turn) + 0.5) / 64.0;
  color *= step(share_gone, dot_size);
#endif
#ifdef GAMMA
  if (color.a > 0.0) color.rgb = pow(color.rgb / color.a, vec3(1.0 / gamma)) * color.a;
#endif
  result = color;
})";

// Bits that add up to a program's place in its list: lit and fading is 1 + 4 = 5. kPlain has to
// stay the highest, for the programs without it are the front half of the list, and a strong
// machine makes no others.
enum { kLit = 1, kGamma = 2, kFades = 4, kPlain = 8 };  // what a program paints

std::vector<gpu::Program> MakePrograms(bool rough) {
  std::vector<gpu::Program> programs;
  for (int kind = 0; kind < (rough ? 2 * kPlain : kPlain); ++kind) {
    std::string shader = "#version 300 es\n";
    if (rough) shader += "#define ROUGH\n";
    if (kind & kLit) shader += "#define LIT\n";
    if (kind & kGamma) shader += "#define GAMMA\n";
    if (kind & kFades) shader += "#define FADES\n";
    if (kind & kPlain) shader += "#define PLAIN\n";
    shader += kFullShader;
    programs.push_back(
        gpu::MakeProgram(kVertexShader, shader.c_str(), {"position", "uv", "color", "shares"}));
  }
  return programs;
}

// Makes the programs of a quality when one is first asked for, which takes a current GL context.
// The list isn't touched after that, so the references stay good and Draw can compare programs by
// address.
const gpu::Program& ProgramFor(int kind, bool rough) {
  static std::vector<gpu::Program> of_quality[2];
  std::vector<gpu::Program>& programs = of_quality[rough];
  if (programs.empty()) programs = MakePrograms(rough);
  return programs[kind];
}

struct Buffers {
  GLuint vertices, indices, array;
  Buffers() {
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
  }
};
const Buffers& buffers() {
  static const Buffers buffers;
  return buffers;
}

// Sends what stays the same for the runs of a view that share a program. Gamma isn't among it,
// since runs with different gammas can use the same program; Draw sends that for each run.
void Prepare(const gpu::Program& program, const Batch::View& view, bool lit, bool rough) {
  glUseProgram(program.id);
  glUniformMatrix4fv(program.Place("view"), 1, GL_FALSE, &view.matrix[0][0]);
  if (!lit) return;
  if (rough) return glUniform1i(program.Place("light_there"), 1);
  vec3 places[Batch::kMostLamps], colors[Batch::kMostLamps];
  for (int i = 0; i < view.lamps; ++i) {
    places[i] = vec3(view.lamp[i].position, view.lamp[i].range);
    colors[i] = view.lamp[i].color;
  }
  glUniform3fv(program.Place("ambient"), 1, &view.ambient.x);
  glUniform1i(program.Place("lamps"), view.lamps);
  glUniform3fv(program.Place("lamp_place"), view.lamps, &places[0].x);
  glUniform3fv(program.Place("lamp_color"), view.lamps, &colors[0].x);
}

// Light has no edges. A weak machine reckons it for a few places of the view and stretches that: to
// ask every lamp for every pixel takes it longer.
void SpreadLight(const Batch::View& view) {
  constexpr int kColumns = 64, kRows = 36;
  static vec3 light[kRows][kColumns];
  glm::mat2 way_back = glm::inverse(glm::mat2(view.matrix));
  for (int y = 0; y < kRows; ++y)
    for (int x = 0; x < kColumns; ++x) {
      // The middle of a cell, from -1 to 1: the first column gives 0.5 / 64 * 2 - 1 = -0.984.
      // Texels have their middle there too, so the stretched light isn't shifted.
      vec2 seen = (vec2(x, y) + 0.5f) / vec2(kColumns, kRows) * 2.0f - 1.0f;
      vec2 place = way_back * (seen - vec2(view.matrix[3]));
      light[y][x] = view.ambient;
      for (const Batch::Lamp& lamp : std::span(view.lamp, view.lamps)) {
        vec2 away = (place - lamp.position) / lamp.range;
        // Falls off as in the full shader: at half the range 1 - 0.25 = 0.75, squared 0.5625, and
        // nothing from the range on. The two must be changed together, or weak machines show other
        // light.
        float near = std::max(1 - glm::dot(away, away), 0.0f);
        light[y][x] += lamp.color * near * near;
      }
    }
  glActiveTexture(GL_TEXTURE1);
  static const GLuint texture = gpu::MakeTexture(kColumns, kRows, GL_RGB16F);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, kColumns, kRows, GL_RGB, GL_FLOAT, light);
  // Draw doesn't choose a unit before it binds a page, so unit 0 has to be the active one again.
  glActiveTexture(GL_TEXTURE0);
}

}  // namespace

// MixWashes has to be done before, as it still adds vertices and puts the indices in a new order.
// Draw can then be called several times for the same upload.
void Batch::Upload() {
  const Buffers& p = buffers();
  glBindVertexArray(p.array);
  glBindBuffer(GL_ARRAY_BUFFER, p.vertices);
  glBufferData(GL_ARRAY_BUFFER, vertices_.size() * sizeof(Vertex), vertices_.data(),
               GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, p.indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices_.size() * sizeof(uint32_t), indices_.data(),
               GL_STREAM_DRAW);
  struct Attribute {
    int count;
    GLenum type;
    size_t at;
  };
  // The last one reads two bytes from `lit` on, so `gone` must stay right behind it; together they
  // are `shares` in the shader.
  constexpr Attribute attributes[] = {{3, GL_FLOAT, offsetof(Vertex, position)},
                                      {2, GL_FLOAT, offsetof(Vertex, uv)},
                                      {4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
                                      {2, GL_UNSIGNED_BYTE, offsetof(Vertex, lit)}};
  GLuint place = 0;
  for (const Attribute& a : attributes) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place++, a.count, a.type, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<const void*>(a.at));
  }
}

// Walks through views and runs side by side. `next` only moves forward, so the runs must lie in
// the order of their views, which Arrange keeps by never mixing two views.
void Batch::Draw(int first_view, int end, const Part& part) {
  glBindVertexArray(buffers().array);
  glEnable(GL_BLEND);
  // Colours come premultiplied, so they are added whole and only what lies below is dimmed. With
  // alpha 0 a colour just adds light.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  size_t next = 0;
  for (int i = first_view; i < end; ++i) {
    const View& view = views_[i];
    int x = Round(part.x + view.viewport.x * part.width);
    int y = Round(part.y + view.viewport.y * part.height);
    // Both edges are rounded, not the width, so that neighbours meet: thirds of 100 pixels end at
    // 33, 67 and 100, while three widths of 33 would leave one column empty.
    int w = Round(part.x + (view.viewport.x + view.viewport.width) * part.width) - x;
    int h = Round(part.y + (view.viewport.y + view.viewport.height) * part.height) - y;
    if (w <= 0 || h <= 0) continue;
    glViewport(x, y, w, h);
    if (view.clears) {
      glEnable(GL_SCISSOR_TEST);  // a clear knows no viewport
      glScissor(x, y, w, h);
      glClearColor(view.background.r, view.background.g, view.background.b, 1);
      glClear(GL_COLOR_BUFFER_BIT);
      glDisable(GL_SCISSOR_TEST);
    }
    // Forgotten with every view, so that the first run sends the matrix and lamps of this one even
    // if the program stays the same.
    const gpu::Program* program = nullptr;
    bool spread = false;
    while (next < runs_.size() && runs_[next].view < i) ++next;
    for (; next < runs_.size() && runs_[next].view == i; ++next) {
      const Run& run = runs_[next];
      if (run.count == 0) continue;
      bool plain = rough_ && run.page == &Page::White();
      int kind = (run.lit ? kLit : 0) | (run.gamma != 1 ? kGamma : 0) | (run.fades ? kFades : 0) |
                 (plain ? kPlain : 0);
      if (run.lit && rough_ && !std::exchange(spread, true)) SpreadLight(view);
      const gpu::Program& needed = ProgramFor(kind, rough_);
      if (program != &needed) Prepare(*(program = &needed), view, run.lit, rough_);
      if (run.gamma != 1) glUniform1f(needed.Place("gamma"), run.gamma);
      if (!plain) run.page->Bind(rough_);
      glDrawElements(GL_TRIANGLES, run.count, GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(run.first * sizeof(uint32_t)));
    }
  }
}
