/*
 * Checks helpers that tell whether boxes overlap, take words apart and shuffle them, and read
 * elements from XML texts. Results are compared with literal values. The XML test puts a file in
 * place with Give before it loads it by its short name, and it reads what went wrong from faults.
 */
#include "game/foundation/intersections.h"
#include "game/foundation/random_tools.h"
#include "game/foundation/text_tools.h"
#include "tests/playground.h"

namespace {

using namespace myClasses;
using namespace MyObjectManager::MyIntersections;
using ToolsTest = Playground;
using Texts = std::vector<std::string>;

TEST_F(ToolsTest, BoxesOverlapWhenOneEdgeLiesWithinTheOther) {
  // Swapping the boxes can change the answer: {0, 1, 1, 1} overlaps {0, 0, 3, 3}, but not the
  // other way round.
  struct {
    const char* what;
    Rect source, target;
    bool overlap;
  } cases[] = {
      {"corner over corner", {0, 0, 2, 2}, {1, 1, 2, 2}, true},
      {"source inside", {1, 1, 1, 1}, {0, 0, 3, 3}, true},
      {"target inside", {0, 0, 3, 3}, {1, 1, 1, 1}, true},
      {"source inside, one edge shared", {0, 1, 1, 1}, {0, 0, 3, 3}, true},
      {"target inside, one edge shared", {0, 0, 3, 3}, {0, 1, 1, 1}, false},
      {"the same", {0, 0, 1, 1}, {0, 0, 1, 1}, false},
      {"side by side", {0, 0, 1, 1}, {1, 0.5f, 1, 1}, false},
      {"only across", {0, 0, 2, 1}, {1, 5, 2, 1}, false},
  };
  auto box = [](const Rect& r) { return Bounds{{r.x, r.y}, {r.x + r.width, r.y + r.height}}; };
  for (const auto& c : cases) {
    EXPECT_EQ(RectanglesIntersect(c.source, c.target), c.overlap) << c.what;
    EXPECT_EQ(ZindependentIntersection(box(c.source), box(c.target)), c.overlap) << c.what;
  }
  // A negative height runs downwards: this source covers y from 5 to 0 and so meets the target's 1
  // to 3.
  EXPECT_TRUE(RectanglesIntersect({0, 5, 1, -5}, {-1, 1, 3, 2})) << "a probe down through a letter";
}

TEST_F(ToolsTest, WordsAreTakenApartByCharacters) {
  EXPECT_EQ(StringManager::GetWordLetters("aéя字"), (Texts{"a", "é", "я", "字"}));
  EXPECT_EQ(StringManager::GetWordLetters(""), Texts{});
  EXPECT_EQ(StringManager::GetReversedWord({"t", "é", "a"}), "aét");
}

TEST_F(ToolsTest, AShuffleLeavesNothingInItsPlace) {
  std::set<std::string> seen;
  // The distinct letters are l, i, e, and only iel and eli move all three, so fifty draws have to
  // bring both.
  for (int i = 0; i < 50; ++i) seen.insert(StringManager::GetUniqueLettersFromWords("lillie"));
  EXPECT_EQ(seen, (std::set<std::string>{"iel", "eli"}));
  EXPECT_EQ(StringManager::GetUniqueLettersFromWords("oo"), "o");
}

TEST_F(ToolsTest, EveryElementOfAnXmlTextIsFound) {
  Give("text/quotes.xml",
       "<?xml version=\"1.0\"?>\n<All><Start>Once</Start>\n"
       "  <Quotes>a &amp; b</Quotes><Quotes>c</Quotes>\n  <Quotes/></All>");
  EXPECT_EQ(MyTextManager::MyXmlManager::GetTextByElement("Quotes", Load<TextFile>("quotes.xml")),
            (Texts{"a & b", "c", ""}));
  Give("text/broken", "<All><Quotes>a</Quotes>");
  MyTextManager::MyXmlManager::GetTextByElement("Quotes", Load<TextFile>("broken"));
  ASSERT_EQ(faults.size(), 1);
  // The text has 23 bytes, so 22, counted from zero, is its last: it ends before All is closed.
  EXPECT_TRUE(faults[0].starts_with("broken, byte 22: ")) << faults[0];

  Give("text/curves", "<All><Curve>1;2.5;3</Curve><Curve>-4;</Curve><Curve>x;</Curve></All>");
  auto curves =
      MyTextManager::MyXmlManager::GetFloatsFromString("Curve", ";", Load<TextFile>("curves"));
  ASSERT_EQ(curves.size(), 3);
  // What follows the last separator is dropped: the 3 is missing here, while "-4;" keeps its
  // number.
  EXPECT_EQ(curves[0], (std::vector<float>{1, 2.5f}));
  EXPECT_EQ(curves[1], std::vector<float>{-4});
  EXPECT_EQ(faults.back(), "curves: <Curve>: \"x\" is no number");
}

}  // namespace
