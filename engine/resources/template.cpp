/*
 * Turns JSON descriptions into trees of objects. A description is expanded, planned by
 * PlanObject(), and built by Builder in two passes: MakeTree() makes the objects and components,
 * then ReadFields() fills them in, when the objects that fields refer to exist. Template::Make()
 * tries a plan out once and discards the result; the Instantiate calls run the same passes on the
 * kept plan, and BuildScene() runs them on all the roots of a scene. Plans point into their JSON,
 * which has to outlive them unmoved. Two stacks, opening and trying, catch descriptions that lead
 * back to themselves.
 */
#include "engine/resources/template.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/animation/animators.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/description.h"
#include "engine/resources/limits.h"
#include "engine/resources/project.h"

// A description whose names have been looked up: what is left to do for each new tree is to make
// the components and to read their fields.
struct Plan {
  struct Part {
    const Type* type;
    // The values are not copied: they stay in the JSON that was planned and are read again for
    // each new tree.
    std::vector<std::pair<const Field*, const Json*>> fields;
    bool enabled = true;
  };
  std::string name, tag;
  std::shared_ptr<const std::string> file;  // none: that of what holds it
  std::vector<std::string> was;             // called by the templates that it builds on
  int layer = 0;
  bool active = true;
  Pose pose;
  std::vector<Part> parts;
  std::vector<Plan> children;
};

namespace {

// ---- planning ------------------------------------------------------------------------------

Plan::Part PlanPart(const Type& type, const Data& data) {
  Plan::Part part{&type, {}};
  if (!data.IsObject()) data.Expect("an object with fields");
  data.ForEach([&](std::string_view name, const Data& value) {
    if (!KeepsLimits(type, name, value)) return;
    // The type's own fields come first, so "enabled" is the switch of the component only where the
    // type has no field of that name.
    if (const Field* field = type.FindField(name)) part.fields.emplace_back(field, &value.json());
    else if (name == "enabled") Read(part.enabled, value);
    else value.Fail(Log::Join(type.name, " has no such field"));
  });
  return part;
}

Plan PlanObject(const Data& data) {
  Plan plan;
  data.ForEach([&](std::string_view key, const Data& value) {
    if (IsComponent(key)) {
      const Type* type = Type::Named(key);
      // An object's transform is there from the start and is set by position, scale and angle, so
      // it can't be added as a component.
      if (!type || !type->make || type == &TypeOf<Transform>())
        return value.Fail("no such component");
      if (!value.IsList()) plan.parts.push_back(PlanPart(*type, value));
      // A list gives one part for each entry, in its order: two entries under "AudioSource" make
      // two components.
      for (int i = 0; value.IsList() && i < value.size(); ++i)
        plan.parts.push_back(PlanPart(*type, value[i]));
    } else if (key == "name") {
      Read(plan.name, value);
    } else if (key == kWas) {
      Read(plan.was, value);
    } else if (key == kFrom) {
      plan.file = std::make_shared<const std::string>(value.Text());
    } else if (key == "tag") {
      Read(plan.tag, value);
    } else if (key == "layer") {
      int layer = Project::Get().LayerNamed(value.Text());
      if (layer < 0) value.Expect("a layer of the project");
      else plan.layer = layer;
    } else if (key == "active") {
      Read(plan.active, value);
    } else if (key == "position") {
      Read(plan.pose.position, value);
    } else if (key == "scale") {
      Read(plan.pose.scale, value);
    } else if (key == "angle") {
      Read(plan.pose.angle, value);
      plan.pose.angle = FoldDegrees(plan.pose.angle);
    } else if (key == "children") {
      // The order of the children is kept, since ReadFields() later matches plans and objects by
      // their index.
      for (int i = 0; i < value.size(); ++i) plan.children.push_back(PlanObject(value[i]));
    } else {
      value.Fail("no such property of an object");
    }
  });
  return plan;
}

// ---- growing -------------------------------------------------------------------------------

// The first object with this path in the trees, those higher up coming first.
Object* Nearest(std::vector<Object*> row, std::string_view path) {
  // For "lift/top" the walk looks for an object called "lift" and asks it for its child "top". A
  // "lift" without a "top" doesn't end the search; without a slash the whole path is the name.
  size_t slash = path.find('/');
  std::vector<Object*> below;
  // Goes level by level: below gathers the children of the whole row before any of them is looked
  // at, and then becomes the next row.
  for (; !row.empty(); row.swap(below)) {
    below.clear();
    for (Object* object : row) {
      if (object->name() == path.substr(0, slash)) {
        Ref<Object> found = slash == path.npos ? object : object->Child(path.substr(slash + 1));
        if (found) return found.get();
      }
      below.insert(below.end(), object->children().begin(), object->children().end());
    }
  }
  return nullptr;
}

}  // namespace

// Finds what references mean while the fields of an object are read.
class Builder : public DataSource {
 public:
  using DataSource::DataSource;
  // One for each tree made without a parent, in the order of the plans.
  std::vector<Object*> roots;

  // Makes the object, its components and all below it, but reads no component fields, as these may
  // refer to objects that come later.
  Object& MakeTree(const Plan& plan, Object* parent) {
    // Only a root without a file of its own is given the builder's. A child without one passes
    // none on, which stands for the file of what holds it.
    const bool tells = plan.file || parent;
    Object& object = Play::Make(plan.name, parent,
                                tells ? plan.file : std::make_shared<const std::string>(file()));
    if (!parent) roots.push_back(&object);
    // Points into the plan, so the plan has to stay as long as Find() may be called.
    if (!plan.was.empty()) were_[&object] = &plan.was;
    object.SetTag(plan.tag);
    object.SetLayer(plan.layer);
    object.SetActive(plan.active);
    object.transform().SetLocalPose(plan.pose);
    for (const Plan::Part& part : plan.parts) object.Add(*part.type).SetEnabled(part.enabled);
    for (const Plan& child : plan.children) MakeTree(child, &object);
    return object;
  }

  // Walks the plan and the finished tree side by side, by index. This holds because MakeTree()
  // adds parts and children in the order of the plan; what Place() adds meanwhile has to come
  // after the planned children.
  void ReadFields(const Plan& plan, Object& object) {
    for (size_t i = 0; i < plan.parts.size(); ++i) {
      Component& component = *object.components()[i + 1];  // the transform is the first
      reader_ = &object;
      for (auto& [field, json] : plan.parts[i].fields) {
        field_ = field;
        type_ = &component.type();
        field->read(field->at(component), Data(*json, *this));
      }
      // Between fields Context() has nothing to name and gives an empty text.
      field_ = nullptr;
    }
    for (size_t i = 0; i < plan.children.size(); ++i)
      ReadFields(plan.children[i], *object.children()[i]);
  }

  // Searches from the reader outwards: at each step first the present names in the tree below,
  // then the former names of that object itself, and only then its parent. The other roots come
  // last. So if an object now called "heavy crate" was once "crate", its parts still reach
  // "crate/lid", even when another "crate" stands further out.
  Object* Find(const std::string& path) override {
    if (path == ".") return reader_;
    for (Object* from = reader_; from; from = from->parent().get()) {
      if (Object* found = Nearest({from}, path)) return found;
      if (Object* found = CalledOnce(*from, path)) return found;
    }
    return Nearest(roots, path);
  }

  // The new object is a child of the reader and not a root, so the position counts from the
  // reader.
  Object* Place(vec3 position) override {
    Object& place = Play::Make("", reader_);
    place.transform().SetLocalPosition(position);
    return &place;
  }

  std::string Context() const override {
    return field_ ? Log::Join(reader_->path(), ": ", type_->name, ".", field_->name) : "";
  }

 private:
  // Its parts know no other name than that of their template.
  Object* CalledOnce(Object& object, const std::string& path) const {
    auto names = were_.find(&object);
    size_t slash = path.find('/');
    if (names == were_.end() || std::ranges::count(*names->second, path.substr(0, slash)) == 0)
      return nullptr;
    return slash == path.npos ? &object : object.Child(path.substr(slash + 1)).get();
  }

  std::map<const Object*, const std::vector<std::string>*> were_;
  Object* reader_ = nullptr;  // whose field is being read
  const Type* type_ = nullptr;
  const Field* field_ = nullptr;
};

namespace {

// Builds all of it, or reports what is wrong and leaves nothing behind.
bool Build(Builder& builder, const std::vector<Plan>& plans) {
  if (!builder.whole()) return false;
  // All the trees come before the first field, since a field in one root may name an object in a
  // later one.
  for (const Plan& plan : plans) builder.MakeTree(plan, nullptr);
  // Each plan has made exactly one root, so both lists share their index.
  for (size_t i = 0; i < plans.size(); ++i) builder.ReadFields(plans[i], *builder.roots[i]);
  for (Object* root : builder.roots) Animators::Check(*root, builder);
  // Reading goes on after a fault, so one run reports as many as it can before all the trees are
  // discarded.
  if (builder.sound()) return true;
  for (Object* root : builder.roots) Play::Discard(*root);
  builder.roots.clear();
  return false;
}

}  // namespace

// ---- templates -----------------------------------------------------------------------------

namespace {

// The outermost path is first. A path is on it only while Expand() works on its description.
std::vector<std::string> opening;  // whose descriptions are being put together
// Holds the unfinished template itself, so that Open() can answer a reference to it during its own
// trial.
std::vector<std::pair<std::string, std::shared_ptr<Template>>> trying;  // those under trial

// Whether it builds on a template under trial: that one would hold itself, and again itself.
bool IsEndless(const Json& object) {
  auto is_tried = [](const Json& path) {
    return std::any_of(trying.begin(), trying.end(),
                       [&path](const auto& trial) { return path == trial.first; });
  };
  if (!object.is_object()) return is_tried(object);
  // Looks at the base and, through the children, at theirs. A child can be a bare path, which is
  // compared as it is.
  if (auto base = object.find("template"); base != object.end() && is_tried(*base)) return true;
  auto children = object.find("children");
  return children != object.end() && std::any_of(children->begin(), children->end(), IsEndless);
}

}  // namespace

Template::Template() = default;
Template::~Template() = default;

std::shared_ptr<Template> Template::Open(const std::string& path) {
  // An object may make more of its own kind, so its fields can refer to the template under trial.
  for (const auto& [tried, made] : trying)
    if (tried == path) return made;
  Telling telling;
  std::string text, row, file = path;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, file, ".json"), text)) {
    size_t slash = path.rfind('/');
    if (slash == path.npos) return nullptr;
    // The path may name a row: without a file for "letters/a", the file "letters" is read and its
    // row "a" taken.
    file = path.substr(0, slash);
    row = path.substr(slash + 1);
    if (!Resources::ReadFile(Resources::FilePath(kFolder, file, ".json"), text)) return nullptr;
  }
  Builder builder(Log::Join(kFolder, "/", file, ".json"));
  // If a builds on b and b on a, opening holds a, b when a is asked for again, and the report ends
  // in "builds on itself, by way of b".
  if (auto from = std::find(opening.begin(), opening.end(), path); from != opening.end()) {
    std::string by;
    while (++from != opening.end()) by += (by.empty() ? ", by way of " : ", ") + *from;
    builder.Report("", "builds on itself" + by);
    return nullptr;
  }
  if (opening.size() > kDeepest) {
    builder.Report("", Log::Join("more than ", int{kDeepest}, " templates build on each other"));
    return nullptr;
  }
  if (Telling::Knows(typeid(Template), file)) return builder.Refuse(), nullptr;  // another row did
  Json parsed = ParseJson(text, builder);
  // Remembered by the file and not by the path, because the fault is the same for all its rows.
  if (!builder.sound()) return Telling::Remember(typeid(Template), file), nullptr;
  Data data(parsed, builder);
  if (!row.empty()) {
    if (!data["rows"].Has(row)) return nullptr;
    // Replaces the table in place, so data now shows the description of the row.
    parsed = Row(data, row);
  }
  opening.push_back(path);
  Json description = Expand(data);
  // PlanObject() reads this back as the file of the root.
  description[kFrom] = builder.file();
  // Taken off before the trial: a field may name this path again without building on it, and
  // trying answers for that.
  opening.pop_back();
  return Make(builder, std::move(description), path);
}

Loaded<Template> Template::Describe(const Data& data, const Json& object) {
  // Fields are read again for each object that is made, so it is known by its text.
  Loaded<Template> described = Resources::Share<Template>(object.dump(), [&] {
    if (IsEndless(object))
      return data.Fail("describes what holds it, without end"), std::shared_ptr<Template>();
    std::string context = data.source().Context(), place = data.place();
    // A place that begins with a bracket, an index, follows the field's name directly; any other
    // is set off by a colon.
    if (!context.empty() && !place.empty() && place[0] != '[') context += ": ";
    Builder builder(Log::Join(data.source().file(), ": ", context, place));
    return Make(builder, Expand(Data(object, builder)), "");
  });
  // The faults were noted by the inner builder, so the source that holds the field has to be told
  // as well.
  if (!described) data.source().Refuse();
  return described;
}

// Plans it and tries it out.
std::shared_ptr<Template> Template::Make(Builder& builder, Json description,
                                         const std::string& path) {
  auto made = std::make_shared<Template>();
  made->origin_ = builder.file();
  // Moved to its final home before it is planned, since the plan keeps pointers into it.
  made->description_ = std::make_unique<Json>(std::move(description));
  made->plan_ = std::make_unique<Plan>(PlanObject(Data(*made->description_, builder)));
  // A template described on the spot has no path by which its fields could name it, so it isn't
  // entered.
  if (!path.empty()) trying.emplace_back(path, made);
  bool sound = Build(builder, {*made->plan_});
  if (!path.empty()) trying.pop_back();
  // A failed build has cleared the roots already; this discards the trees of a successful trial.
  for (Object* trial : builder.roots) Play::Discard(*trial);
  if (sound) return made;
  if (made.use_count() > 1) {  // others were found sound because they refer to this one
    made = nullptr;
    Resources::UnloadUnused();
  }
  return nullptr;
}

void Read(Loaded<Template>& out, const Data& data) {
  if (data.IsObject()) out = Template::Describe(data, data.json());
  else Read<Template>(out, data);
}

void Read(Ref<Transform>& out, const Data& data) {
  if (!data.IsList()) return Read<Transform>(out, data);
  vec3 position(0);
  Read(position, data);
  // Builder always makes a place. A source that gives none can't take a position, and the value is
  // reported.
  Object* place = data.source().Place(position);
  if (place) out = &place->transform();
  else data.Expect("the name of an object");
}

Ref<Object> InstantiateInactive(const Loaded<Template>& from, vec3 position) {
  if (!from) return nullptr;
  Builder builder(from->origin_);
  // The same two passes as in the trial; a root without a parent, matched with the one plan.
  Object& object = builder.MakeTree(*from->plan_, nullptr);
  builder.ReadFields(*from->plan_, object);
  object.SetName(object.name() + "(Clone)");
  object.transform().SetLocalPosition(position);
  // Put to sleep before it enters the play, whatever the template says, so that its creation calls
  // wait.
  object.SetActive(false);
  Play::Enter({&object});
  return &object;
}

Ref<Object> Instantiate(const Loaded<Template>& from, vec3 position, float angle) {
  Ref<Object> object = InstantiateInactive(from, position);
  if (!object) return nullptr;
  // Position and angle replace those of the template, while its scale stays. Both are set before
  // the object wakes, so creation calls see the final pose.
  object->transform().SetLocalAngle(angle);
  object->SetActive(true);
  return object;
}

// ---- scenes --------------------------------------------------------------------------------

bool BuildScene(const std::string& name, std::vector<Object*>& roots) {
  Telling telling;
  std::string text;
  Builder builder("scenes/" + name + ".json");
  if (!Resources::ReadFile(Resources::FilePath("scenes", name, ".json"), text)) {
    builder.Report("", "can't be read");
    return false;
  }
  Json parsed = ParseJson(text, builder);
  Data data(parsed, builder), objects = data["objects"];
  // Asked only when the text could be parsed, so that a broken file isn't reported a second time
  // for lacking its list.
  if (builder.sound() && !objects.IsList()) objects.Expect("a list of objects");
  data.ForEach([](std::string_view key, const Data& value) {
    if (key != "objects") value.Fail("no such property of a scene");
  });
  if (!objects.IsList()) return false;
  std::vector<Plan> plans;
  for (int i = 0; i < objects.size(); ++i) {
    // Written back in its place, so that reports name where it stands in the file.
    parsed["objects"][i] = Expand(objects[i]);
    // The plan points into parsed, which lives until the build below is over.
    plans.push_back(PlanObject(objects[i]));
  }
  bool built = Build(builder, plans);
  // Empty after a failure, as Build() then keeps no roots.
  roots = std::move(builder.roots);
  return built;
}
