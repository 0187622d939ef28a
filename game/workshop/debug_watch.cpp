#include "engine/log.h"
#include "engine/resources/template.h"
#include "game/foundation/debug_text.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

// Tells developers where he is, as ./play takes it ("ridge@56"), how often he has died there and in
// this chapter before, and which words stand. Where he died a mark stays for a while.
class DebugWatch : public Component {
 public:
  Loaded<Template> mark;

  void Frame() override {
    if (!World::hero || !World::segment) return;
    vec3 place = World::hero->transform().position();
    DebugText::SetDebugText(Log::Join(World::segment->NameOf(place), "    †",
                                      Game_Stats_Manager::GetDeathCounter(), " †",
                                      Game_Stats_Manager::GetTotalDeathOfCurrentChapter()));
    std::string words;
    for (const std::string& word : WordCraft::horizontalWordCrafts) words += word + "  ";
    DebugText::SetDebugText2(words);
    if (Hero::heroDied && !died_) Instantiate(mark, place);
    died_ = Hero::heroDied;
  }

 private:
  bool died_ = false;

  BOOST_DESCRIBE_CLASS(DebugWatch, (Component), (mark), (), ())
};

COMPONENTS(DebugWatch);

}  // namespace
