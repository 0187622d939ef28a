// How a batch reaches the GPU.
#include <string>

#include "engine/graphics/batch.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/page.h"

namespace {

constexpr const char* kVertexShader = R"(#version 300 es
uniform mat4 view;
in vec3 position;
in vec2 uv;
in vec4 color;
in vec2 shares;  // how much is lit, and how much is gone
out vec2 on_page;
out vec2 in_world;
out vec4 tint;
out float share_lit, share_gone;
void main() {
  gl_Position = view * vec4(position, 1.0);
  on_page = uv;
  in_world = position.xy;
  tint = color;
  share_lit = shares.x;
  share_gone = shares.y;
})";

// What isn't needed is left out: in software even a condition that never holds takes its time.
constexpr const char* kFullShader = R"(
precision highp float;
uniform sampler2D page;
uniform vec3 ambient;
uniform int lamps;
uniform vec3 lamp_place[24];  // Batch::kMostLamps; with its range
uniform vec3 lamp_color[24];
uniform float gamma;
in vec2 on_page;
in vec2 in_world;
in vec4 tint;
in float share_lit, share_gone;
out vec4 result;
void main() {
  vec4 color = texture(page, on_page) * tint;
#ifdef LIT
  vec3 light = ambient;
  for (int i = 0; i < lamps; ++i) {
    float far = distance(in_world, lamp_place[i].xy) / lamp_place[i].z;
    float near = max(1.0 - far * far, 0.0);
    light += lamp_color[i] * near * near;
  }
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

struct Pipeline {
  gpu::Program programs[8];  // 1: lit, 2: with gamma, 4: fades
  GLuint vertices, indices, array;
};

const Pipeline& pipeline() {
  static const Pipeline pipeline = [] {
    Pipeline p;
    for (int i = 0; i < 8; ++i) {
      std::string shader = "#version 300 es\n";
      if (i & 1) shader += "#define LIT\n";
      if (i & 2) shader += "#define GAMMA\n";
      if (i & 4) shader += "#define FADES\n";
      shader += kFullShader;
      p.programs[i] =
          gpu::MakeProgram(kVertexShader, shader.c_str(), {"position", "uv", "color", "shares"});
    }
    glGenVertexArrays(1, &p.array);
    glGenBuffers(1, &p.vertices);
    glGenBuffers(1, &p.indices);
    return p;
  }();
  return pipeline;
}

void Prepare(const gpu::Program& program, const Batch::View& view) {
  glUseProgram(program.id);
  glUniformMatrix4fv(program.Place("view"), 1, GL_FALSE, &view.matrix[0][0]);
  if (program.id == pipeline().programs[0].id) return;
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

}  // namespace

void Batch::Upload() {
  const Pipeline& p = pipeline();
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

void Batch::Draw(int first_view, int end, const Part& part) {
  const Pipeline& p = pipeline();
  glBindVertexArray(p.array);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  size_t next = 0;
  for (int i = first_view; i < end; ++i) {
    const View& view = views_[i];
    int x = Round(part.x + view.viewport.x * part.width);
    int y = Round(part.y + view.viewport.y * part.height);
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
    const gpu::Program* program = nullptr;
    while (next < runs_.size() && runs_[next].view < i) ++next;
    for (; next < runs_.size() && runs_[next].view == i; ++next) {
      const Run& run = runs_[next];
      if (run.count == 0) continue;
      const gpu::Program& needed =
          p.programs[(run.lit ? 1 : 0) + (run.gamma != 1 ? 2 : 0) + (run.fades ? 4 : 0)];
      if (program != &needed) Prepare(*(program = &needed), view);
      if (run.gamma != 1) glUniform1f(needed.Place("gamma"), run.gamma);
      run.page->Bind();
      glDrawElements(GL_TRIANGLES, run.count, GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(run.first * sizeof(uint32_t)));
    }
  }
}
