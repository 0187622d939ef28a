// The triangles of a frame on their way to the screen. Renderers put theirs in, back to front.
// Those that share a page of pictures go out together, in one draw call: neighbours, and others
// too, where nothing lies between them that one of them would cover.
#pragma once
#include <array>
#include <glm/mat4x4.hpp>
#include <vector>

#include "engine/graphics/sprite.h"
#include "engine/graphics/wash.h"
#include "engine/math.h"

class Batch {
 public:
  struct Corner {
    vec3 position;  // in the world
    vec2 uv;        // on the picture: (0, 0) is its lower left, (1, 1) its upper right corner
    Color color;
  };

  // A sprite (none: plain colour) stretched between the ends of two half axes. `lit`: the colour is
  // multiplied by the light that falls there.
  void Quad(const Sprite* sprite, const vec3& center, const vec2& right, const vec2& up,
            const Color& color, bool lit = false);
  // Any triangles, three indices each.
  void Triangles(const Sprite* sprite, const Corner* corners, int count, const int* indices,
                 int index_count, bool lit = false) {
    Triangles(sprite ? sprite->patch() : Plain(), corners, count, indices, index_count, lit);
  }
  void Quad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
            const Color& color, bool lit = false);
  void Triangles(const Patch& patch, const Corner* corners, int count, const int* indices,
                 int index_count, bool lit = false);
  Patch Plain() const;  // white, on the page of what was drawn before
  // Pixels of the picture for each unit, as the present view shows it.
  float sharpness() const { return views_.back().sharpness; }

  // Lays a sprite over the finished view as it is developed: tint, grain, a vignette. The view that
  // was cleared last has them; a fourth one is painted like any other picture. Weak machines do
  // without those that aren't soft.
  void Lay(const Sprite& sprite, const vec3& center, const vec2& right, const vec2& up,
           const Color& color);

  // ---- for the screen
  struct Lamp {
    vec2 position;
    float range;
    vec3 color;
  };
  static constexpr int kMostLamps = 24;
  // How the world is seen by what follows.
  struct View {
    glm::mat4 matrix{1};
    Rect viewport{0, 0, 1, 1};  // in fractions of the target
    float sharpness = 1;
    bool clears = false;
    Color background;
    vec3 ambient{1};
    int lamps = 0;
    Lamp lamp[kMostLamps];
  };
  void Begin(bool rough);  // a new frame, for a weak machine or not
  View& Look();            // from here on through a new view
  void Cover();            // the view fills all of the picture: nobody sees what was painted below
  View& view() { return views_.back(); }
  int views() const { return static_cast<int>(views_.size()); }
  void SetGamma(float gamma) { gamma_ = gamma; }
  // What is put in from here on is shown by so much: lines and what has no edges like light, all
  // else like a print that grows coarser, in which no part of a figure shows through another.
  void Fade(float shown) { shown_ = shown; }

  struct Film {
    Patch patch;
    Wash wash;  // without a picture: it has edges
    Rect viewport;
  };
  static constexpr int kMostFilms = 3;
  const std::vector<Film>& films() const { return films_; }

  void MixWashes();  // once all is there, and before any of these
  void Upload();     // all of it to the GPU
  // Draws what some of the views show into a part of the frame buffer that is bound.
  struct Part {
    int x, y, width, height;
  };
  void Draw(int first_view, int end, const Part& part);
  int draw_calls() const;
  // How often it paints every pixel, on average: what weak machines spend most of a frame on.
  float layers() const;

 private:
  struct Vertex {
    vec3 position;
    vec2 uv;
    uint8_t color[4];                       // premultiplied
    uint8_t lit = 0, gone = 0, spare[2]{};  // shares; the rest keeps vertices aligned
  };
  // What a run covers of its view: a few rectangles, for one around a sign in each corner would
  // cover all that is between them.
  class Region {
   public:
    explicit Region(const Bounds& area) : parts_{area} {}
    void Include(const Bounds& area);
    bool Overlaps(const Bounds& area) const;
    bool Overlaps(const Region& other) const;

   private:
    static constexpr int kParts = 6;
    std::array<Bounds, kParts> parts_;
    int count_ = 1;
  };
  struct Run {  // of triangles that go out in one call
    const Page* page;
    int view;
    float gamma;
    bool lit;  // some of it
    int first, count;
    int first_wash = 0, washes = 0;  // until they are mixed
    Region covers{Bounds::Empty()};
    bool fades = false;  // some of it
    bool GoesWith(const Run& o) const {
      return page == o.page && view == o.view && gamma == o.gamma && lit == o.lit;
    }
  };
  struct Piece {  // of a run's triangles, in the order in which they were put in
    int run, first, count;
  };
  void Use(const Page& page, bool lit, const Bounds& area);
  void Join();  // the pieces of each run, and the runs that go out together
  void Arrange();
  void Arrange(int first, int end);
  uint32_t* AddIndices(int count);
  bool AddWash(const Sprite& sprite, const vec3& center, const vec2& right, const vec2& up,
               const Color& color);
  void AddQuad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
               const Color& color, bool lit);
  void AddNet(const View& view, float depth);
  vec2 Seen(const vec2& side) const { return views_.back().matrix * glm::vec4(side, 0, 0); }
  vec2 Seen(const vec3& place) const { return views_.back().matrix * glm::vec4(place, 1); }
  Bounds Covered(const vec3& center, const vec2& right, const vec2& up) const;
  bool Fills(const vec3& center, const vec2& right, const vec2& up) const;  // all of the picture

  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_, joined_;
  std::vector<Run> runs_, unmixed_;
  int run_ = -1;  // that is being added to
  std::vector<Piece> pieces_;
  std::vector<int> order_;  // in which the runs go out
  std::vector<View> views_;
  struct Alone {  // how a wash is painted where no other lies over it
    Patch patch;
    vec3 center;
    vec2 right, up;
    Color color;
  };
  std::vector<Wash> washes_;
  std::vector<Alone> alone_;  // for each of them
  WashNet net_;
  std::vector<Film> films_;
  int film_view_ = 0;  // counted from 1
  float gamma_ = 1, shown_ = 1;
  bool rough_ = false;
};
