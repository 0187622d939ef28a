/*
 * Poses copies of one template along the chosen clips and lays them out on a page that the camera
 * is fitted to. Start reads the request, reduces the template to its looks, makes a strip of
 * copies per clip and then arranges them. Show has to measure before Arrange moves the copies, as
 * the bounds are taken where they first stand. After that Frame poses just the first copy of each
 * strip.
 */
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/animation/controller.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/workshop/moves.h"

namespace {

constexpr int kPictures = 10;   // of a move, from its first to its last moment
constexpr float kGap = 0.12f;   // between two pictures, in their widths
constexpr float kTitle = 0.2f;  // height of a title, in pictures

// Shows the moves of a figure as strips of film. In front of each of them the move is played.
class Showroom : public Component {
 public:
  std::string figure;  // a template, whose first animator is shown; see Moves
  Loaded<Font> font;

  void Start() override {
    // "hero:walk,run" gives the path "hero" and the moves walk and run. Without a colon the path
    // takes everything and no move is named.
    std::istringstream asked(Moves::asked.empty() ? figure : Moves::asked);
    std::string path, move;
    std::getline(asked, path, ':');
    std::vector<std::string> only;
    while (std::getline(asked, move, ',')) only.push_back(move);
    Loaded<Template> whole = Resources::Load<Template>(path);
    // DollOf also sets controller_, which the loop over the clips and Take rely on, so it comes
    // first.
    Json doll = whole ? DollOf(whole->description()) : Json();
    if (doll.is_null()) return Log::Error("showroom: ", path, " has no animator to show");
    DataSource source("showroom");
    doll_ = Template::Describe(Data(doll, source), doll);
    for (Clip& clip : controller_->clips) {
      bool asked = std::find(only.begin(), only.end(), clip.name) != only.end();
      // A move asked for by name is shown even if it has no curves; with none named, those without
      // curves are left out.
      if (asked || (only.empty() && !clip.curves.empty())) Show(clip);
    }
    Arrange();
  }

  void Frame() override {
    for (Strip& strip : strips_) {
      // A move that doesn't loop gets a second more before it starts anew: one of 2 seconds comes
      // round every 3.
      float length = strip.clip->length;
      Take(*strip.clip, *strip.figures[0], std::fmod(Time::now(), length + !strip.clip->loop));
    }
  }

 private:
  struct Strip {
    // Points into the clips of controller_, so that list must stay as it is while strips exist.
    Clip* clip;
    std::vector<Ref<Object>> figures;
    Bounds bounds = Bounds::Empty();  // of all its pictures, about the figure's feet
  };

  // What there is to be seen of the first animated object in a description. The controller is noted
  // on the way.
  Json DollOf(const Json& object) {
    if (object.contains("Animator")) {
      const Json& animator = object["Animator"];
      std::string path = (animator.is_array() ? animator[0] : animator).value("controller", "");
      controller_ = Resources::Load<Controller>(path);
      return controller_ ? LooksOf(object) : Json();
    }
    for (const Json& child : object.value("children", Json::array()))
      if (Json doll = DollOf(child); !doll.is_null()) return doll;
    return {};
  }
  // Keeps names, places, sprites and the tree of children but no other components, so that the
  // copies are seen and don't act.
  static Json LooksOf(const Json& object) {
    Json looks = {{"name", object.value("name", "")}};
    for (const auto& [key, value] : object.items())
      if (key == "position" || key == "angle" || key == "scale" || key == "SpriteRenderer")
        looks[key] = value;
    if (looks.contains("SpriteRenderer")) looks["SpriteRenderer"].erase("enabled");
    for (const Json& child : object.value("children", Json::array()))
      looks["children"].push_back(LooksOf(child));
    return looks;
  }

  void Take(const Clip& clip, Object& figure, float time) {
    for (const ::Curve& curve : clip.curves) {
      const Property& property = controller_->properties[curve.property];
      if (Component* owner = property.Owner(figure)) {
        property.Set(*owner, curve.At(time));
        owner->Changed();
      }
    }
  }

  void Show(Clip& clip) {
    Strip& strip = strips_.emplace_back(Strip{&clip});
    int pictures = clip.length > Clip::kShortest ? kPictures : 0;
    for (int i = 0; i <= pictures; ++i) {
      Ref<Object> figure = Instantiate(doll_);
      figure->SetParent(MakeObject("picture", object()));  // clips may move the figure itself
      strip.figures.push_back(figure);
      // Figures 0 and 1 both stand at 0. Without a loop the divisor is 9, so figure 10 shows the
      // very end (9 / 9); with one it is 10 and the last stands at 0.9, as a loop's end leads back
      // to its beginning.
      float part = std::max(i - 1, 0) / static_cast<float>(kPictures - !clip.loop);
      Take(clip, *figure, part * clip.length);
      for (Ref<SpriteRenderer> renderer : figure->GetAllBelow<SpriteRenderer>()) {
        strip.bounds.Include(renderer->bounds().min);
        strip.bounds.Include(renderer->bounds().max);
      }
    }
  }

  // As many strips side by side as fill the picture best.
  void Arrange() {
    Ref<Camera> camera = Camera::Main();
    int count = static_cast<int>(strips_.size());
    vec2 cell{0};
    for (const Strip& strip : strips_) {
      cell.x += strip.bounds.size().x / static_cast<float>(count);
      cell.y = std::max(cell.y, strip.bounds.size().y);
    }
    cell *= vec2(1 + kGap, 1 + kTitle);
    vec2 row{cell.x * (kPictures + 2), cell.y}, all{0};
    camera->size = INFINITY;
    int rows = count;
    for (int columns = 1; columns <= count; ++columns) {
      // Rounded up: 7 strips in 3 columns need 3 rows.
      int high = (count + columns - 1) / columns;
      vec2 page = vec2(columns, high) * row;
      float size = std::max(page.y, page.x / camera->aspect()) * 0.53f;
      if (size < camera->size) camera->size = size, rows = high, all = page;
    }
    for (int i = 0; i < count; ++i) {
      Strip& strip = strips_[i];
      // Columns fill downwards: with 3 rows, strip 4 stands in column 1, row 1, both counted from
      // 0.
      vec2 corner = vec2(i / rows, -(i % rows)) * row;
      for (size_t n = 0; n < strip.figures.size(); ++n) {
        // Figure 0 is centred at 0.5 cells and the film runs from 1.8 to 10.8, which leaves a
        // wider gap after the played one.
        float middle = (static_cast<float>(n) + (n > 0 ? 0.8f : 0.5f)) * cell.x;
        strip.figures[n]->parent()->transform().SetPosition(
            corner + vec2(middle - strip.bounds.center().x, -strip.bounds.max.y));
      }
      Ref<Object> title = MakeObject("title", object());
      TextMesh& text = title->Add<TextMesh>();
      text.text = Log::Join(strip.clip->name, strip.clip->loop ? ", loop " : "  ",
                            std::round(strip.clip->length * 30), " f");
      text.font = font;
      text.size = cell.y * kTitle * 0.6f;
      text.color = Color{0.1f, 0.1f, 0.08f, 1};
      text.align = Align::MiddleLeft;
      title->transform().SetPosition(corner + vec2(0, text.size * 0.7f));
    }
    // The titles of the top row stand above 0, so the page's upper edge is at cell.y * kTitle and
    // its middle half a page below.
    camera->transform().SetPosition(vec2(all.x / 2, cell.y * kTitle - all.y / 2));
  }

  Loaded<Controller> controller_;
  Loaded<Template> doll_;
  std::vector<Strip> strips_;

  BOOST_DESCRIBE_CLASS(Showroom, (Component), (figure, font), (), ())
};

COMPONENTS(Showroom);

}  // namespace
