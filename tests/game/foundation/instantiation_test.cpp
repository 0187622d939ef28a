/*
 * Turns small JSON templates into scene objects and checks where they land, when they load and
 * when they are reused. Give writes the files a test needs, Open builds the scene from them, and
 * Happens gathers text until Take reads it, so the order of events is compared too. The pool test
 * needs no files and counts its items through a shared integer.
 */
#include "game/foundation/instantiation.h"

#include "game/environment/object_pool.h"
#include "game/foundation/special_prefabs.h"
#include "tests/playground.h"

namespace {

using namespace myClasses;
using InstantiationTest = Playground;

TEST_F(InstantiationTest, TemplatesAreMadeByPathByNameAndInSeries) {
  Give("templates/particles/dust.json", R"({"name": "dust", "SpriteRenderer": {}})");
  Give("templates/particles/spark.json", R"({"name": "spark", "SpriteRenderer": {}})");
  Give("templates/tiles/hill_1.json", R"({"name": "hill"})");
  Give("scenes/hall.json", R"({"objects": [
    {"name": "registry", "SpecialPrefabs": {"specialPrefabs": ["particles/dust"]}},
    {"name": "maker", "position": [5, 5], "Instantiator": {"prefab": "tiles/hill_1"}}]})");
  ASSERT_TRUE(Open("hall"));

  Ref<Object> maker = FindNamed("maker");
  maker->Send("Execute");
  EXPECT_EQ(maker->Child("hill")->transform().position(), vec3(5, 5, 0));

  // Both names are made at both places. The order counts up from 7 within a place and starts again
  // at the next, and z is -30 whatever the given place says.
  ParticleManager::InstatiatePGParticles({"dust", "spark"}, {{1, 2, 3}, {4, 5, 6}}, {}, 7);
  for (Ref<Renderer> renderer : FindAll<Renderer>()) {
    vec3 place = renderer->transform().position();
    Happens(renderer->object().name(), " ", renderer->order, " at ", place.x, " ", place.z);
  }
  EXPECT_EQ(Take(),
            "dust(Clone) 7 at 1 -30\nspark(Clone) 8 at 1 -30\n"
            "dust(Clone) 7 at 4 -30\nspark(Clone) 8 at 4 -30\n");

  // The slot number is the file's suffix: with hill_1 alone on disk, slot 1 is filled and its
  // neighbours stay empty.
  std::vector<Loaded<Template>> hills(3);
  ResourceManager::LoadTransforms("hill", "tiles/", hills);
  EXPECT_FALSE(hills[0] || hills[2]);
  EXPECT_TRUE(hills[1]);

  hills[1] = nullptr;
  hills.resize(2);
  Give("templates/tiles/hill_0.json", R"({"name": "hill"})");
  // The callback must not run within Run itself, hence the empty Take before the frames pass.
  maker->Get<Instantiator>()->Run(ResourceManager::SendLoadRequests<Template>(
      "hill", "tiles/", hills, [](const std::vector<Loaded<Template>>& loaded) {
        Happens(loaded[0] && loaded[1] ? "all hills" : "a gap");
      }));
  EXPECT_EQ(Take(), "");
  Frames(10);
  EXPECT_EQ(Take(), "all hills\n");

  EXPECT_TRUE(SpecialPrefabs::Named("dust"));
  // Has to come before the next lookup, which adds a fault: hill was loaded, but no registry lists
  // it.
  EXPECT_EQ(faults, std::vector<std::string>{});
  EXPECT_FALSE(SpecialPrefabs::Named("hill"));
  EXPECT_EQ(faults.size(), 1);
}

TEST_F(InstantiationTest, NoFileIsReadWhileAWordComesAlive) {
  // The scene names egg alone. Opening it must also load beast and, through beast, tear, and keep
  // them through an unload.
  Give("templates/tear.json", R"({"name": "tear"})");
  Give("templates/beast.json", R"({"name": "beast", "Instantiator": {"prefab": "tear"}})");
  Give("templates/egg.json", R"({"name": "egg", "Instantiator": {"prefab": "beast"}})");
  Give("scenes/hall.json", R"({"objects": [
    {"name": "registry", "SpecialPrefabs": {"monsterPrefabs": ["egg"]}}]})");
  ASSERT_TRUE(Open("hall"));
  Resources::UnloadUnused();  // as after each death
  EXPECT_TRUE(Resources::LoadedPaths(typeid(Template)).contains("tear"));
  Frames(1);
  EXPECT_FALSE(FindNamed("egg(Clone)"));
}

TEST_F(InstantiationTest, APoolMakesMoreOnlyWhenAllAreBusy) {
  struct Spark {
    int* made;
    bool busy = false;
    Spark Clone() const {
      ++*made;
      return {made};
    }
    bool IsActive() const { return busy; }
    void Dispose() { --*made; }
  };
  // Starts at 1 to count the first item, which is built here and not by Clone.
  int made = 1;
  ObjectPool<Spark> pool({&made});
  Spark& first = pool.GetNextFree();
  first.busy = true;
  Spark& second = pool.GetNextFree();
  EXPECT_NE(&first, &second);
  // Written after the pool has grown, so growing must leave earlier references valid.
  first.busy = false;
  EXPECT_EQ(&pool.GetNextFree(), &first);
  EXPECT_EQ(made, 2);
  pool.Dispose();
  EXPECT_EQ(made, 0);
}

}  // namespace
