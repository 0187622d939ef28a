#include "engine/graphics/batch.h"

#include "engine/graphics/gpu.h"
#include "engine/graphics/page.h"

namespace {

constexpr const char* kVertexShader = R"(#version 300 es
uniform mat4 view;
in vec3 position;
in vec2 uv;
in vec4 color;
in vec4 lit;
out vec2 on_page;
out vec2 in_world;
out vec4 tint;
out float share_lit;
void main() {
  gl_Position = view * vec4(position, 1.0);
  on_page = uv;
  in_world = position.xy;
  tint = color;
  share_lit = lit.x;
})";

constexpr const char* kFragmentShader = R"(#version 300 es
precision highp float;
uniform sampler2D page;
uniform vec3 ambient;
uniform int lamps;
uniform vec3 lamp_place[16];  // with its range
uniform vec3 lamp_color[16];
uniform float gamma;
in vec2 on_page;
in vec2 in_world;
in vec4 tint;
in float share_lit;
out vec4 result;
void main() {
  vec4 color = texture(page, on_page) * tint;
  vec3 light = ambient;
  for (int i = 0; i < lamps; ++i) {
    float far = distance(in_world, lamp_place[i].xy) / lamp_place[i].z;
    float near = max(1.0 - far * far, 0.0);
    light += lamp_color[i] * near * near;
  }
  color.rgb = min(color.rgb * mix(vec3(1.0), light, share_lit), vec3(color.a));
  if (gamma != 1.0 && color.a > 0.0)
    color.rgb = pow(color.rgb / color.a, vec3(1.0 / gamma)) * color.a;
  result = color;
})";

struct Pipeline {
  GLuint program, vertices, indices, array;
  GLint view, ambient, lamps, lamp_place, lamp_color, gamma;
};

const Pipeline& pipeline() {
  static const Pipeline pipeline = [] {
    Pipeline p;
    p.program =
        gpu::MakeProgram(kVertexShader, kFragmentShader, {"position", "uv", "color", "lit"});
    auto place = [&p](const char* name) { return glGetUniformLocation(p.program, name); };
    p.view = place("view");
    p.ambient = place("ambient");
    p.lamps = place("lamps");
    p.lamp_place = place("lamp_place");
    p.lamp_color = place("lamp_color");
    p.gamma = place("gamma");
    glGenVertexArrays(1, &p.array);
    glGenBuffers(1, &p.vertices);
    glGenBuffers(1, &p.indices);
    return p;
  }();
  return pipeline;
}

void Premultiply(const Color& color, uint8_t (&bytes)[4]) {
  float alpha = Clamp01(color.a) * 255;
  bytes[0] = static_cast<uint8_t>(Clamp01(color.r) * alpha + 0.5f);
  bytes[1] = static_cast<uint8_t>(Clamp01(color.g) * alpha + 0.5f);
  bytes[2] = static_cast<uint8_t>(Clamp01(color.b) * alpha + 0.5f);
  bytes[3] = static_cast<uint8_t>(alpha + 0.5f);
}

}  // namespace

void Batch::Begin() {
  vertices_.clear();
  indices_.clear();
  runs_.clear();
  views_.clear();
  gamma_ = 1;
}

Batch::View& Batch::Look() { return views_.emplace_back(); }

void Batch::Use(const Page& page) {
  int view = views() - 1;
  if (!runs_.empty() && runs_.back().page == &page && runs_.back().view == view &&
      runs_.back().gamma == gamma_)
    return;
  runs_.push_back({&page, view, gamma_, static_cast<int>(indices_.size()), 0});
}

uint32_t* Batch::AddIndices(int count) {
  runs_.back().count += count;
  indices_.resize(indices_.size() + count);
  return indices_.data() + indices_.size() - count;
}

void Batch::Quad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
                 const Color& color, bool lit) {
  const Bounds& uv = patch.uv;
  Use(*patch.page);
  auto first = static_cast<uint32_t>(vertices_.size());
  Vertex vertex{center, uv.min, {}, {static_cast<uint8_t>(lit ? 255 : 0)}};
  Premultiply(color, vertex.color);
  vertices_.resize(first + 4, vertex);
  Vertex* v = &vertices_[first];
  v[0].position -= vec3(right + up, 0);
  v[1].position += vec3(right - up, 0);
  v[2].position += vec3(right + up, 0);
  v[3].position += vec3(up - right, 0);
  v[1].uv = {uv.max.x, uv.min.y};
  v[2].uv = uv.max;
  v[3].uv = {uv.min.x, uv.max.y};
  uint32_t* index = AddIndices(6);
  for (uint32_t corner : {0, 1, 2, 0, 2, 3}) *index++ = first + corner;
}

Patch Batch::Plain() const {
  static const Page* plain = new Page(Page::Kind::Shared, Page::kBorder, Page::kBorder);
  const Page* page = !runs_.empty() && runs_.back().page->has_white() ? runs_.back().page : plain;
  return {page, {page->white(), page->white()}};
}

void Batch::Triangles(const Patch& patch, const Corner* corners, int count, const int* indices,
                      int index_count, bool lit) {
  Use(*patch.page);
  auto first = static_cast<uint32_t>(vertices_.size());
  vertices_.resize(first + count);
  for (int i = 0; i < count; ++i) {
    Vertex& v = vertices_[first + i];
    v.position = corners[i].position;
    v.uv = patch.uv.min + corners[i].uv * patch.uv.size();
    Premultiply(corners[i].color, v.color);
    v.lit[0] = lit ? 255 : 0;
  }
  uint32_t* index = AddIndices(index_count);
  for (int i = 0; i < index_count; ++i) index[i] = first + indices[i];
}

// ---- to the GPU ----------------------------------------------------------------------------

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
                                      {4, GL_UNSIGNED_BYTE, offsetof(Vertex, lit)}};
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
  glUseProgram(p.program);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  size_t run = 0;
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
    vec3 places[kMostLamps], colors[kMostLamps];
    for (int l = 0; l < view.lamps; ++l) {
      const Lamp& lamp = view.lamp[l];
      places[l] = vec3(lamp.position, lamp.range > 0 ? lamp.range : 1e9f);
      colors[l] = lamp.color;
    }
    glUniformMatrix4fv(p.view, 1, GL_FALSE, &view.matrix[0][0]);
    glUniform3fv(p.ambient, 1, &view.ambient.x);
    glUniform1i(p.lamps, view.lamps);
    if (view.lamps) {
      glUniform3fv(p.lamp_place, view.lamps, &places[0].x);
      glUniform3fv(p.lamp_color, view.lamps, &colors[0].x);
    }
    while (run < runs_.size() && runs_[run].view < i) ++run;
    for (; run < runs_.size() && runs_[run].view == i; ++run) {
      runs_[run].page->Bind();
      glUniform1f(p.gamma, runs_[run].gamma);
      glDrawElements(GL_TRIANGLES, runs_[run].count, GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(runs_[run].first * sizeof(uint32_t)));
    }
  }
}
