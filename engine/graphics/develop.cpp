// The last pass: films, colours, noise and gamma, all at once.
#include <charconv>
#include <map>
#include <string>

#include "engine/graphics/batch.h"
#include "engine/graphics/effects.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/page.h"
#include "engine/time/time.h"

namespace {

// `at` is the place on the whole picture, `in_view` that in the part being painted: in a right
// half the left edge has an in_view.x of -1 and an at.x of 0.5, and lands in the middle of the
// target.
constexpr const char* kVertexShader = R"(#version 300 es
uniform vec4 viewport;  // its corner and its size
in vec2 place;          // from -1 to 1 across it
in vec4 color;
out vec2 at, in_view;
out vec4 wash;
void main() {
  in_view = place;
  wash = color;
  at = viewport.xy + viewport.zw * (place * 0.5 + 0.5);
  gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
})";

// Every look has a program of its own: in software even a condition that never holds takes its
// time.
constexpr const char* kFragmentShader = R"(
precision highp float;
uniform sampler2D picture, page0, page1, page2;
uniform mat3x2 film_place[3];  // Batch::kMostFilms
uniform vec4 film_part[3];     // of its page
uniform vec4 film_color[3];
uniform float saturation, gamma, brightness, noise, seed;
uniform vec2 grains;  // across the picture
in vec2 at, in_view;
in vec4 wash;
out vec4 result;

float Random(vec2 cell) {
  vec3 p = fract(vec3(cell.xyx) * 0.1031 + seed);
  p += dot(p, p.yzx + 33.33);
  return fract((p.x + p.y) * p.z);
}

vec3 Lay(sampler2D page, int i, vec3 color) {
  vec2 on = 1.0 - abs(1.0 - mod(film_place[i] * vec3(in_view, 1.0), 2.0));
  vec4 film = textureLod(page, film_part[i].xy + film_part[i].zw * on, 0.0) * film_color[i];
  return film.rgb + color * (1.0 - film.a);
}

void main() {
  vec3 color = texture(picture, at).rgb;
  color = wash.rgb + color * (1.0 - wash.a);
#if FILMS > 0
  color = Lay(page0, 0, color);
#endif
#if FILMS > 1
  color = Lay(page1, 1, color);
#endif
#if FILMS > 2
  color = Lay(page2, 2, color);
#endif
#ifdef CURVED
  color = CURVED(color);
  color = mix(vec3(dot(color, vec3(0.299, 0.587, 0.114))), color, saturation);
#endif
#ifdef NOISE
  color += (Random(floor(at * grains)) - 0.5) * noise;
#endif
#ifdef GAMMA
  color = pow(max(color, 0.0), vec3(1.0 / gamma)) + brightness;
#endif
  result = vec4(color, 1.0);
})";

constexpr int kMostBends = 8;  // of a curve; each is reckoned for every pixel

void Write(const vec3& color, std::string& shader) {
  shader += "vec3(";
  for (int channel = 0; channel < 3; ++channel) {
    char text[32];
    shader.append(text, std::to_chars(text, std::end(text), color[channel]).ptr);
    shader += channel < 2 ? ", " : ")";
  }
}

// Each curve as a start and the bends on its way, which the GPU adds up without any look-up. They
// are numbers in the program: in software it takes longer to fetch them than to reckon with them.
void Bend(const ColorCurves& curves, std::string& shader) {
  // The result is start + the sum of slope * max(color - bend, 0), where each slope is the change
  // from the one before. Points (0, 0), (0.5, 0.8), (1, 1) give slopes 1.6 and -1.2, so 0.75
  // becomes 1.2 - 0.3 = 0.9. Before its first point and after its last a curve is level.
  vec3 start(0), bend[kMostBends], slope[kMostBends];
  size_t bends = 1;
  int channel = 0;
  for (const auto* curve : {&curves.red, &curves.green, &curves.blue}) {
    static const std::vector<vec2> straight{{0, 0}, {1, 1}};
    const std::vector<vec2>& points = curve->empty() ? straight : *curve;
    size_t count = std::min<size_t>(points.size(), kMostBends);
    start[channel] = points[0].y;
    float before = 0;
    for (size_t i = 0; i < kMostBends; ++i) {
      // Two points at the same x would divide by zero; such a stretch counts as level.
      float way = i + 1 < count ? points[i + 1].x - points[i].x : 0;
      float now = way > 0 ? (points[i + 1].y - points[i].y) / way : 0;
      // The three channels share their terms, so a curve with fewer points fills up with slopes of
      // 0, which add nothing.
      bend[i][channel] = i < count ? points[i].x : 2;
      slope[i][channel] = i < count ? now - before : 0;
      before = now;
      // Nothing is brighter than full, so a curve that only ends there doesn't bend.
      if (i < count && points[i].x < 1) bends = std::max(bends, i + 1);
    }
    ++channel;
  }
  shader += "#define CURVED(color) ";
  Write(start, shader);
  for (size_t i = 0; i < bends; ++i) {
    shader += " + ";
    Write(slope[i], shader);
    shader += " * max(color - ";
    Write(bend[i], shader);
    shader += ", 0.0)";
  }
  shader += "\n";
}

// The switches and the numbers of the curves are the whole difference between programs, so their
// text is the key. Other curves mean another program, which is then kept. A map never moves its
// entries, so the reference stays good.
const gpu::Program& ProgramFor(const effects::Look& look, int films) {
  std::string shader = "#version 300 es\n#define FILMS " + std::to_string(films) + "\n";
  if (look.curves) Bend(*look.curves, shader);
  if (look.noise) shader += "#define NOISE\n";
  if (look.gamma) shader += "#define GAMMA\n";
  static std::map<std::string, gpu::Program> programs;
  gpu::Program& program = programs[shader];
  if (!program.id) {
    std::string whole = shader + kFragmentShader;
    program = gpu::MakeProgram(kVertexShader, whole.c_str(), {"place", "color"});
  }
  return program;
}

// From the view to the film's place on its page.
void LayFilm(const gpu::Program& p, const Batch::Film& film, int index) {
  const Wash& w = film.wash;
  // The axes turned round: a place in the view becomes one on the picture, from 0 to 1. The 2 is
  // there because the half axes reach both ways from the center. With right (1, 0), up (0, 1) and
  // center (0, 0), -1 becomes -0.5 + 0.5 = 0 and 1 becomes 1.
  float area = 2 * (w.right.x * w.up.y - w.right.y * w.up.x);
  vec2 x = vec2(w.up.y, -w.right.y) / area, y = vec2(-w.up.x, w.right.x) / area;
  vec2 origin = 0.5f - x * w.center.x - y * w.center.y;
  vec2 place[] = {x, y, origin};
  glm::vec4 part(film.patch.uv.min, film.patch.uv.size());
  auto at = [index](const char* name) { return name + ("[" + std::to_string(index) + "]"); };
  glActiveTexture(GL_TEXTURE1 + index);
  film.patch.page->Bind();
  glUniform1i(p.Place(("page" + std::to_string(index)).c_str()), index + 1);
  glUniformMatrix3x2fv(p.Place(at("film_place").c_str()), 1, GL_FALSE, &place[0].x);
  glUniform4fv(p.Place(at("film_part").c_str()), 1, &part.x);
  glUniform4fv(p.Place(at("film_color").c_str()), 1, &w.tint.x);
}

// A soft film is as large as its view at least: it has no edges.
Wash Widened(Wash wash) {
  float area = wash.right.x * wash.up.y - wash.right.y * wash.up.x, reach = 1;
  for (vec2 corner : {vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, 1)}) {
    // The corner is told in half axes of the wash: beyond 1 it lies outside. With right (0.5, 0),
    // up (0, 1) and center (0, 0) it is 2 away along `right`, so both axes grow twofold.
    vec2 away = corner - wash.center;
    vec2 across((away.x * wash.up.y - away.y * wash.up.x) / area,
                (wash.right.x * away.y - wash.right.y * away.x) / area);
    reach = std::max({reach, std::abs(across.x), std::abs(across.y)});
  }
  // A little more than needed, so that rounding leaves no corner bare.
  wash.right *= reach * 1.001f;
  wash.up *= reach * 1.001f;
  return wash;
}

void DrawNet(const WashNet& net) {
  static const struct Buffers {
    GLuint array, knots, indices;
    Buffers() {
      glGenVertexArrays(1, &array);
      glGenBuffers(1, &knots);
      glGenBuffers(1, &indices);
    }
  } buffers;
  static std::vector<uint16_t> indices;
  indices.clear();
  net.ForEachTriangle([](int a, int b, int c) {
    // The net must have no more than 65536 knots, or their numbers wouldn't fit.
    for (int corner : {a, b, c}) indices.push_back(static_cast<uint16_t>(corner));
  });
  glBindVertexArray(buffers.array);
  glBindBuffer(GL_ARRAY_BUFFER, buffers.knots);
  glBufferData(GL_ARRAY_BUFFER, net.knots.size() * sizeof(WashNet::Knot), net.knots.data(),
               GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint16_t), indices.data(),
               GL_STREAM_DRAW);
  for (GLuint place : {0, 1}) glEnableVertexAttribArray(place);
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(WashNet::Knot), nullptr);
  glVertexAttribPointer(1, 4, GL_FLOAT, GL_FALSE, sizeof(WashNet::Knot),
                        reinterpret_cast<const void*>(offsetof(WashNet::Knot, color)));
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_SHORT, nullptr);
}

// One part of the screen, with the films that lie over it.
void DevelopPart(const effects::Look& look, unsigned texture, float ratio, const Rect& viewport,
                 const std::vector<Batch::Film>& films, bool rough) {
  static std::vector<Wash> washes;
  washes.clear();
  std::vector<const Batch::Film*> pictures;
  for (const Batch::Film& film : films) {
    // Soft films are mixed on the net and cost no look-up for each pixel; the others are read from
    // their pages. The shader puts washes below pictures, in whatever order they were laid.
    if (film.wash.picture) washes.push_back(Widened(film.wash));
    else pictures.push_back(&film);
  }
  const gpu::Program& p = ProgramFor(look, static_cast<int>(pictures.size()));
  glUseProgram(p.id);
  for (size_t i = 0; i < pictures.size(); ++i) LayFilm(p, *pictures[i], static_cast<int>(i));
  // LayFilm leaves a higher unit active, and the picture's sampler, which is never set, reads unit
  // 0.
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture);
  glUniform4f(p.Place("viewport"), viewport.x, viewport.y, viewport.width, viewport.height);
  if (look.curves) glUniform1f(p.Place("saturation"), look.curves->saturation);
  if (look.gamma) {
    glUniform1f(p.Place("gamma"), std::max(look.gamma->gamma, 0.01f));
    glUniform1f(p.Place("brightness"), look.gamma->brightness);
  }
  if (look.noise) {
    float grain = std::max(look.noise->grain, 0.1f);
    glUniform1f(p.Place("noise"), look.noise->strength);
    // Grains are counted against a height of 720, not in pixels, so they keep their size at other
    // resolutions; the ratio keeps them square. A grain of 2 gives 360 rows.
    glUniform2f(p.Place("grains"), 720 * ratio / grain, 720 / grain);
    // The noise changes from frame to frame and repeats after 1000. The remainder keeps the number
    // small, as large floats lose the fine digits that fract needs.
    glUniform1f(p.Place("seed"), Time::frame() % 1000 * 0.618f);
  }
  static WashNet net;
  // The net's triangles carry the picture too, so they have to fill the whole part even without a
  // wash.
  net.Mix(washes, {vec2(-1), vec2(1)}, rough);
  DrawNet(net);
}

}  // namespace

// Reads the texture and paints into the bound frame buffer, so the two must not be the same, and
// the GL viewport has to be set to the whole target before.
void effects::Develop(unsigned texture, int width, int height,
                      const std::vector<Batch::Film>& films, bool rough) {
  constexpr Rect kWhole{0, 0, 1, 1};
  Look look = Present();
  float ratio = static_cast<float>(width) / height;
  glDisable(GL_BLEND);
  // Films over a part take two passes: first the whole picture without them, then that part again
  // from the untouched texture, so that the look isn't applied twice. The first film's viewport
  // stands for all.
  if (films.empty() || films[0].viewport != kWhole)
    DevelopPart(look, texture, ratio, kWhole, {}, rough);
  if (!films.empty()) DevelopPart(look, texture, ratio, films[0].viewport, films, rough);
}
