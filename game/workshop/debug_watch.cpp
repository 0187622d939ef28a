#include "engine/resources/template.h"
#include "game/foundation/debug_lines.h"
#include "game/foundation/debug_text.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

// Tells developers where he is, as ./play takes it ("ridge@56"), which words stand, and how often
// he has died there and in this chapter before. Where he died a mark stays for a while.
class DebugWatch : public Component {
 public:
  Loaded<Template> mark;
  Ref<Game_Stats_Manager> deaths;

  void Frame() override {
    if (!World::hero || !World::segment) return;
    vec3 place = World::hero->transform().position();
    DebugText::SetDebugText(World::segment->NameOf(place));
    ShowWords();
    if (Hero::heroDied && !died_) Instantiate(mark, place);
    if (Hero::heroDied != died_ || World::segment != segment_) deaths->ShowDeathStats();
    died_ = Hero::heroDied;
    segment_ = World::segment;
  }

 private:
  static void ShowWords() {
    std::string words;
    for (const std::string& word : WordCraft::horizontalWordCrafts) words += word + "  ";
    DebugText::SetDebugText2(words);
    for (const WordCraft::Letters& letters : WordCraft::horizontalWordsLetters) {
      Bounds box = Bounds::Empty();
      for (const Ref<Letter>& letter : letters) {
        if (!letter) continue;
        Bounds own = letter->TriggerBounds();
        box.Include(own.min);
        box.Include(own.max);
      }
      if (box.min.x < box.max.x) myClasses::MyDebugs::DebugWordToBox(box);
    }
  }

  bool died_ = false;
  Ref<WorldTriggers> segment_;

  BOOST_DESCRIBE_CLASS(DebugWatch, (Component), (mark, deaths), (), ())
};

COMPONENTS(DebugWatch);

}  // namespace
