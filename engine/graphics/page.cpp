/*
 * Packs pictures onto a texture and sends their pixels late. Place finds room along a skyline of
 * ledges, and Write keeps the pixels in memory and puts the page on a waiting list. Bind makes the
 * texture on first use, sends what was written and takes the page off the list. Making and filling
 * a page thus needs no GL context, but binding it does.
 */
#include "engine/graphics/page.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

namespace {
constexpr int kSmallestShared = 3;  // halvings; a still smaller copy would blend neighbours
static_assert(1 << kSmallestShared == Page::kBorder);

// Pages with unsent writings, each once. The list is never freed, so a page destroyed at exit can
// still take itself off.
std::vector<const Page*>& Waiting() {
  static auto* pages = new std::vector<const Page*>;
  return *pages;
}
}  // namespace

Page::Page(Kind kind, int width, int height, bool white)
    : kind_(kind), white_(white), width_(width), height_(height) {
  if (!has_white()) return;
  int x, y, bytes = white_ ? 1 : 4;
  Place(2 * kBorder, 2 * kBorder, x, y);  // with room around it
  // 16 by 16 clear pixels, of which the first 8 in each of the first 8 rows turn white;
  // white_spot() is their middle.
  std::vector<uint8_t> pixels(size_t{4} * bytes * kBorder * kBorder);
  for (int row = 0; row < kBorder; ++row)
    std::fill_n(&pixels[2 * bytes * kBorder * row], bytes * kBorder, 255);
  Write(x, y, 2 * kBorder, 2 * kBorder, std::move(pixels));
}

const Page& Page::White() {
  static const Page* white = new Page(Kind::Shared, 2 * kBorder, 2 * kBorder);
  return *white;
}

Page::~Page() {
  std::erase(Waiting(), this);
  if (texture_) glDeleteTextures(1, &texture_);
}

// The lowest place, and of those the one furthest left.
bool Page::Place(int width, int height, int& x, int& y) {
  size_t best = skyline_.size();
  // One above the highest place that fits: on a page 100 high, a picture of 30 must lie at 70 or
  // lower.
  int lowest = height_ - height + 1;
  for (size_t i = 0; i < skyline_.size() && skyline_[i].x + width <= width_; ++i) {
    int top = 0;
    for (size_t j = i; j < skyline_.size() && skyline_[j].x < skyline_[i].x + width; ++j)
      top = std::max(top, skyline_[j].y);
    if (top >= lowest) continue;
    lowest = top;
    best = i;
  }
  if (best == skyline_.size()) return false;
  x = skyline_[best].x;
  y = lowest;

  // The ledges beneath give way to the picture's top, and what stays open to its right keeps its
  // height. On an empty page 100 wide, a picture of 30 by 20 leaves ledges at 0 with height 20 and
  // at 30 with height 0.
  size_t end = best;
  int beyond = 0;  // the height that goes on behind the picture's right edge
  while (end < skyline_.size() && skyline_[end].x <= x + width) beyond = skyline_[end++].y;
  bool more = x + width < width_;
  skyline_.erase(skyline_.begin() + best, skyline_.begin() + end);
  if (more) skyline_.insert(skyline_.begin() + best, {x + width, beyond});
  skyline_.insert(skyline_.begin() + best, {x, y + height});
  return true;
}

void Page::Write(int x, int y, int width, int height, std::vector<uint8_t> pixels) {
  if (writings_.empty()) Waiting().push_back(this);
  writings_.push_back({x, y, width, height, std::move(pixels)});
}

void Page::Bind(bool rough) const {
  if (!texture_) {
    glGenTextures(1, &texture_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    int smallest = 0;  // of the copies, each half the size of the one before
    // A single picture 1000 wide gets 9 smaller copies, down to one pixel; a shared page stops at
    // 3.
    int most = !shrinks() ? 0 : has_white() ? kSmallestShared : 16;
    while (smallest < most && std::max(width_, height_) >> (smallest + 1)) ++smallest;
    glTexStorage2D(GL_TEXTURE_2D, smallest + 1, white_ ? GL_R8 : GL_RGBA8, width_, height_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    int wrap = kind_ == Kind::Tile ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    if (white_)  // white, as far as it is covered
      for (int channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  }
  glBindTexture(GL_TEXTURE_2D, texture_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  !shrinks() ? GL_LINEAR
                  : rough    ? GL_LINEAR_MIPMAP_NEAREST
                             : GL_LINEAR_MIPMAP_LINEAR);
  if (writings_.empty()) return;
  // Rows lie without gaps, while GL by default expects each to begin at a multiple of four bytes.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  for (const Writing& w : writings_)
    glTexSubImage2D(GL_TEXTURE_2D, 0, w.x, w.y, w.width, w.height, white_ ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, w.pixels.data());
  writings_.clear();
  std::erase(Waiting(), this);
  if (shrinks()) glGenerateMipmap(GL_TEXTURE_2D);
}

void Page::SendAll() {
  // The list is emptied first, because Bind erases from it and would upset this loop.
  for (const Page* page : std::exchange(Waiting(), {})) page->Bind();
}
