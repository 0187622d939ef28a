/*
 * Tests which sayings count as found and how their text behaves in the picture. The first test
 * works on QuotationManager's static calls and the preferences. The others make the quote prefab,
 * give it a text and let frames pass, since writing, moving and vanishing take time. A main camera
 * has to exist where the place in the view is checked.
 */
#include "engine/graphics/camera.h"
#include "engine/graphics/text_mesh.h"
#include "engine/resources/template.h"
#include "engine/storage/preferences.h"
#include "game/platform/quotation_manager.h"
#include "game/play/world.h"
#include "game/quotations/quote_text.h"
#include "game/words/words_found_notice.h"
#include "game/world/world_triggers.h"
#include "tests/playground.h"

namespace {

using Q = QuotationManager;

class SayingsTest : public Playground {
 protected:
  // The manager is added last, when preferences and content are open for whatever it reads.
  SayingsTest() {
    Preferences::Open(folder_);
    Resources::SetRoot("content");
    Project::Open();
    MakeObject("sayings")->Add<QuotationManager>();
  }
  static std::string found() {
    std::string all;
    // Goes one past the chapters at both ends, where 0/0 is expected. The number after the pairs
    // is the one for the achievement.
    for (int chapter = -1; chapter < 5; ++chapter)
      all += Log::Join(Q::GetNumberOfQuotationsFoundForChapter(chapter), "/",
                       Q::GetNumberOfQuotationsForChapter(chapter), " ");
    return all + Log::Join(Q::getNumberOfFoundQuotesAchievement());
  }
};

TEST_F(SayingsTest, FoundOnesAreKeptAndCountedByChapter) {
  EXPECT_EQ(Q::GetQuotationsCount(), 23);
  EXPECT_EQ(found(), "0/0 0/4 0/7 0/7 0/5 0/0 0");
  // With 4, 7, 7 and 5 sayings to the chapters, 5 falls into the second and 22, the last of 23,
  // into the fourth. 23 and -1 must change nothing, so the achievement stands at 2.
  for (int number : {5, 22, 23, -1}) Q::SetQuoteFound(number);  // there are no such last two
  EXPECT_EQ(found(), "0/0 0/4 1/7 0/7 1/5 0/0 2");
  Preferences::Flush();
  Preferences::Open(folder_);  // as another run does
  // Brings the found ones back from the preferences that were just opened.
  Q::SetFoundQuotations();
  EXPECT_EQ(found(), "0/0 0/4 1/7 0/7 1/5 0/0 2");
  Q::ResetFoundQuotations();
  EXPECT_EQ(found(), "0/0 0/4 0/7 0/7 0/5 0/0 2") << "the achievement remembers";
}

TEST_F(SayingsTest, StaysInThePictureUntilItHasBeenRead) {
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.size = 6;
  camera.main = true;
  Ref<Object> text = Instantiate(Load<Template>("Quotes/Quote_Prefab"), vec3(-8, 2, 0));
  text->Get<QuoteTextManager>()->meshtext = Q::GetQuotation(12);
  Frames(30);
  // While the camera rests, the text stays where it was put.
  EXPECT_EQ(vec2(text->transform().position()), vec2(-8, 2));
  for (vec2 place : {vec2(20, 0), vec2(20, -30), vec2(-20, 5)}) {
    camera.transform().SetPosition(place);
    Frames(60);
    const TextMesh& written = *text->Get<TextMesh>();
    // The position is the upper left corner of the text, with y pointing up, so the lower right
    // one is at +room.x and -room.y. If both corners are in the view, so is the rest.
    vec2 from = text->transform().position(), room = Measure(written.text, written.style(), 0);
    // Keeps the checks below from passing on a text that is still nearly empty.
    EXPECT_GT(room.x, 5);
    EXPECT_TRUE(camera.view().Contains(from)) << place.x;
    EXPECT_TRUE(camera.view().Contains(from + vec2(room.x, -room.y))) << place.x;
  }
}

TEST_F(SayingsTest, DoesNotHangOverTheNextPlace) {
  // The first round shows that 2.5 s more don't end the text by themselves. In the second a new
  // World::segment does, and the Ref then turns empty.
  for (bool goes_on : {false, true}) {
    Ref<Object> text = Instantiate(Load<Template>("Quotes/Quote_Prefab"));
    text->Get<QuoteTextManager>()->meshtext = "Stay a while.";
    Frames(60, 1 / 30.0f);
    EXPECT_EQ(text->Get<TextMesh>()->text, "Stay a while.");
    if (goes_on) World::segment = &MakeObject("next place")->Add<WorldTriggers>();
    Frames(75, 1 / 30.0f);
    EXPECT_EQ(!text, goes_on);
  }
}

TEST_F(SayingsTest, GivesWayToTheSlipOfANewWord) {
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.size = 6;
  camera.main = true;
  Ref<Object> text = Instantiate(Load<Template>("Quotes/Quote_Prefab"), vec3(-8, 2, 0));
  text->Get<QuoteTextManager>()->meshtext = Q::GetQuotation(12);
  Instantiate(Load<Template>("words/notice"));
  // Lets the notice settle in before it is asked to show a word.
  Frames(5);
  WordsFoundManager::ShowNewWord("door");
  Frames(60);
  // The text starts at the left, at x = -8, and has to clear the left fifth of the view for the
  // slip.
  EXPECT_GT(text->transform().position().x, camera.view().min.x + 0.2f * camera.view().size().x);
}

}  // namespace
