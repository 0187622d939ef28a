#include "engine/graphics/batch.h"

#include "engine/graphics/page.h"

namespace {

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

void Batch::Use(const Page& page, bool lit) {
  int view = views() - 1;
  if (runs_.empty() || runs_.back().page != &page || runs_.back().view != view ||
      runs_.back().gamma != gamma_)
    runs_.push_back({&page, view, gamma_, false, static_cast<int>(indices_.size()), 0});
  runs_.back().lit |= lit;
}

uint32_t* Batch::AddIndices(int count) {
  runs_.back().count += count;
  indices_.resize(indices_.size() + count);
  return indices_.data() + indices_.size() - count;
}

void Batch::Quad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
                 const Color& color, bool lit) {
  const Bounds& uv = patch.uv;
  Use(*patch.page, lit);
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
  static const Page* plain = new Page(Page::Kind::Shared, 2 * Page::kBorder, 2 * Page::kBorder);
  const Page* page = !runs_.empty() && runs_.back().page->has_white() ? runs_.back().page : plain;
  return {page, {page->white(), page->white()}};
}

void Batch::Triangles(const Patch& patch, const Corner* corners, int count, const int* indices,
                      int index_count, bool lit) {
  Use(*patch.page, lit);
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
