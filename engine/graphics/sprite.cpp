#include "engine/graphics/sprite.h"

#include <algorithm>
#include <map>

#include "engine/graphics/page.h"
#include "engine/graphics/picture.h"
#include "engine/resources/scenes.h"

namespace {

std::vector<std::weak_ptr<Page>>& SharedPages() {
  static auto* pages = new std::vector<std::weak_ptr<Page>>;
  return *pages;
}

// Pages whose last picture has gone, perhaps between its drawing and the GPU's.
std::vector<std::shared_ptr<Page>>& LeavingPages() {
  static auto* pages = new std::vector<std::shared_ptr<Page>>;
  return *pages;
}

// What comes while somebody plays goes onto a small one: without a graphics card that much can be
// made within a frame.
int SizeOfNext(bool white, int width, int height) {
  constexpr int kSmall = Page::kSize / 2;
  bool small = !white && !Scenes::loading() && std::max(width, height) < kSmall;
  return small ? kSmall : Page::kSize;
}

// A shared page with room for so much; a page goes with the last of its pictures. Those of a folder
// are often drawn beside each other, so they lie together if they can: the newest page has room for
// all of them, where gaps of the others would scatter them.
std::shared_ptr<Page> FindRoom(const std::string& folder, bool white, int width, int height, int& x,
                               int& y) {
  static auto* neighbours = new std::map<std::pair<std::string, bool>, std::weak_ptr<Page>>;
  std::weak_ptr<Page>& neighbour = (*neighbours)[{folder, white}];
  if (auto page = neighbour.lock(); page && page->Place(width, height, x, y)) return page;
  auto& pages = SharedPages();
  std::erase_if(pages, [](const auto& page) { return page.expired(); });
  for (size_t i = pages.size(); i-- > 0;)
    if (auto page = pages[i].lock(); page->white() == white && page->Place(width, height, x, y)) {
      neighbour = page;
      return page;
    }
  int size = SizeOfNext(white, width, height);
  auto page = std::make_shared<Page>(Page::Kind::Shared, size, size, white);
  page->Place(width, height, x, y);
  pages.push_back(page);
  neighbour = page;
  return page;
}

}  // namespace

std::shared_ptr<Sprite> Sprite::Open(const std::string& path) {
  std::shared_ptr<Picture> picture = Picture::Take(path);
  if (!picture) return nullptr;
  auto sprite = std::make_shared<Sprite>();
  sprite->pixels_ = vec2(picture->width, picture->height);
  const Picture::Settings& settings = picture->settings;
  vec2 size = sprite->pixels_ / std::max(settings.pixels_per_unit, 1e-3f);
  sprite->bounds_ = {-size * settings.pivot, size * (1.0f - settings.pivot)};
  int width = picture->outer_width(), height = picture->outer_height(), x = 0, y = 0;
  if (picture->border)
    sprite->page_ =
        FindRoom(path.substr(0, path.rfind('/') + 1), picture->white, width, height, x, y);
  else
    sprite->page_ = std::make_shared<Page>(settings.repeat ? Page::Kind::Tile : Page::Kind::Single,
                                           width, height, picture->white);
  sprite->page_->Write(x, y, width, height, std::move(picture->pixels));
  sprite->strips_ = std::move(picture->strips);
  sprite->opaque_ = picture->opaque;
  sprite->soft_when_rough_ = picture->soft;
  if (settings.soft == Picture::Settings::Soft::always) sprite->soft_ = picture->soft;
  vec2 page(sprite->page_->width(), sprite->page_->height());
  vec2 upper_left = vec2(x + picture->border, y + picture->border) / page;
  vec2 extent = sprite->pixels_ / page;
  sprite->patch_.page = sprite->page_.get();
  sprite->patch_.uv = {upper_left + vec2(0, extent.y), upper_left + vec2(extent.x, 0)};
  return sprite;
}

bool Sprite::Reopen() {
  std::shared_ptr<Sprite> now = Open(path());
  if (!now) return false;
  std::swap(pixels_, now->pixels_);
  std::swap(bounds_, now->bounds_);
  std::swap(page_, now->page_);  // the old one leaves as that of any picture does
  std::swap(patch_, now->patch_);
  std::swap(soft_, now->soft_);
  std::swap(soft_when_rough_, now->soft_when_rough_);
  std::swap(strips_, now->strips_);
  std::swap(opaque_, now->opaque_);
  return true;
}

Sprite::~Sprite() {
  if (page_.use_count() == 1) LeavingPages().push_back(std::move(page_));
}
void Sprite::BeginFrame() { LeavingPages().clear(); }
