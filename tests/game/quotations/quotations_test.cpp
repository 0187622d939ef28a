#include "engine/storage/preferences.h"
#include "game/quotations/quotation_manager.h"
#include "tests/playground.h"

namespace {

using Q = QuotationManager;

class SayingsTest : public Playground {
 protected:
  SayingsTest() {
    Preferences::Open(folder_);
    Resources::SetRoot("content");
    MakeObject("sayings")->Add<QuotationManager>();
  }
  static std::string found() {
    std::string all;
    for (int chapter = -1; chapter < 5; ++chapter)
      all += Log::Join(Q::GetNumberOfQuotationsFoundForChapter(chapter), "/",
                       Q::GetNumberOfQuotationsForChapter(chapter), " ");
    return all + Log::Join(Q::getNumberOfFoundQuotesAchievement());
  }
};

TEST_F(SayingsTest, FoundOnesAreKeptAndCountedByChapter) {
  EXPECT_EQ(Q::GetQuotationsCount(), 23);
  EXPECT_EQ(found(), "0/0 0/4 0/7 0/7 0/5 0/0 0");
  for (int number : {5, 22, 23, -1}) Q::SetQuoteFound(number);  // there are no such last two
  EXPECT_EQ(found(), "0/0 0/4 1/7 0/7 1/5 0/0 2");
  Preferences::Flush();
  Preferences::Open(folder_);  // as another run does
  Q::SetFoundQuotations();
  EXPECT_EQ(found(), "0/0 0/4 1/7 0/7 1/5 0/0 2");
  Q::ResetFoundQuotations();
  EXPECT_EQ(found(), "0/0 0/4 0/7 0/7 0/5 0/0 2") << "the achievement remembers";
}

}  // namespace
