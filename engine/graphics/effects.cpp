#include "engine/graphics/effects.h"

#include <array>

#include "engine/graphics/camera.h"
#include "engine/graphics/enabled.h"
#include "engine/graphics/gpu.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {

constexpr const char* kVertexShader = R"(#version 300 es
out vec2 at;
void main() {  // one triangle that covers everything
  at = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
  gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
})";

constexpr const char* kFragmentShader = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform sampler2D curves;
uniform float saturation;
uniform bool curved;
uniform float gamma;
uniform float brightness;
uniform float noise;
uniform vec2 grains;  // across the picture
uniform float seed;
in vec2 at;
out vec4 result;

float Random(vec2 cell) {
  vec3 p = fract(vec3(cell.xyx) * 0.1031 + seed);
  p += dot(p, p.yzx + 33.33);
  return fract((p.x + p.y) * p.z);
}

void main() {
  vec3 color = texture(picture, at).rgb;
  if (curved) {
    vec3 place = color * (255.0 / 256.0) + 0.5 / 256.0;
    color = vec3(texture(curves, vec2(place.r, 0.5)).r, texture(curves, vec2(place.g, 0.5)).g,
                 texture(curves, vec2(place.b, 0.5)).b);
    color = mix(vec3(dot(color, vec3(0.299, 0.587, 0.114))), color, saturation);
  }
  if (noise > 0.0) color += (Random(floor(at * grains)) - 0.5) * noise;
  if (gamma != 1.0) color = pow(max(color, 0.0), vec3(1.0 / gamma));
  result = vec4(color + brightness, 1.0);
})";

struct Pipeline {
  GLuint program, curves, array;
  GLint place(const char* name) const { return glGetUniformLocation(program, name); }
};

const Pipeline& pipeline() {
  static const Pipeline pipeline = [] {
    Pipeline p;
    p.program = gpu::MakeProgram(kVertexShader, kFragmentShader);
    glGenVertexArrays(1, &p.array);
    p.curves = gpu::MakeTexture(256, 1);
    return p;
  }();
  return pipeline;
}

template <class Effect>
const Effect* Working() {
  const std::vector<Effect*>& enabled = AllEnabled<Effect>();
  for (size_t i = enabled.size(); i-- > 0;) {
    Ref<Camera> camera = enabled[i]->object().template Get<Camera>();
    if (!camera || camera->active()) return enabled[i];
  }
  return nullptr;
}

float Along(const std::vector<vec2>& curve, float from) {
  if (curve.empty()) return from;
  for (size_t i = 0; i < curve.size(); ++i) {
    if (from > curve[i].x) continue;
    if (i == 0) return curve[0].y;
    vec2 a = curve[i - 1], b = curve[i];
    return Lerp(a.y, b.y, (from - a.x) / (b.x - a.x));
  }
  return curve.back().y;
}

void UploadCurves(const ColorCurves& curves) {
  std::array<uint8_t, 4 * 256> table;
  for (int i = 0; i < 256; ++i) {
    int channel = 0;
    for (const auto* curve : {&curves.red, &curves.green, &curves.blue})
      table[4 * i + channel++] =
          static_cast<uint8_t>(Clamp01(Along(*curve, i / 255.0f)) * 255 + 0.5f);
    table[4 * i + 3] = 255;
  }
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 256, 1, GL_RGBA, GL_UNSIGNED_BYTE, table.data());
}

}  // namespace

void effects::Develop(unsigned texture, int width, int height) {
  const Pipeline& p = pipeline();
  const Gamma* gamma = Working<Gamma>();
  const ColorCurves* curves = Working<ColorCurves>();
  const FilmNoise* noise = Working<FilmNoise>();
  glUseProgram(p.program);
  glBindVertexArray(p.array);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, p.curves);
  if (curves) UploadCurves(*curves);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture);
  glUniform1i(p.place("curves"), 1);
  glUniform1i(p.place("curved"), curves != nullptr);
  glUniform1f(p.place("saturation"), curves ? curves->saturation : 1);
  glUniform1f(p.place("gamma"), gamma ? std::max(gamma->gamma, 0.01f) : 1);
  glUniform1f(p.place("brightness"), gamma ? gamma->brightness : 0);
  glUniform1f(p.place("noise"), noise ? noise->strength : 0);
  float grain = noise ? std::max(noise->grain, 0.1f) : 1;
  glUniform2f(p.place("grains"), 720.0f * width / height / grain, 720 / grain);
  glUniform1f(p.place("seed"), Time::frame() % 1000 * 0.618f);
  glDisable(GL_BLEND);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Gamma::Enabled() { AllEnabled<Gamma>().push_back(this); }
void Gamma::Disabled() { std::erase(AllEnabled<Gamma>(), this); }
void ColorCurves::Enabled() { AllEnabled<ColorCurves>().push_back(this); }
void ColorCurves::Disabled() { std::erase(AllEnabled<ColorCurves>(), this); }
void FilmNoise::Enabled() { AllEnabled<FilmNoise>().push_back(this); }
void FilmNoise::Disabled() { std::erase(AllEnabled<FilmNoise>(), this); }

COMPONENTS(Gamma, ColorCurves, FilmNoise);
