// The sayings that are hidden in the levels, and which of them the player has found.
//
//   quotation   0 to 3     4 to 10   11 to 17   18 to 22
//   chapter     prologue   1         2          3
#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"
#include "engine/resources/resources.h"

class Template;

class QuotationManager : public Component {
 public:
  int qoutationsCount = 23;              // of which it keeps account
  bool instantiateQuotesAlways = false;  // for developers: each can be found again and again

  // ---- the texts
  static int GetQuotationsCount() { return static_cast<int>(myQuotes.size()); }
  static std::string GetQuotation(int index);
  static inline Loaded<Template> quotePrefab;  // shows one in the world

  // ---- what was found
  static bool IsQuoteFound(int quoteIndex);
  static void SetQuoteFound(int quoteIndex);
  static int getNumberOfFoundQuotes();
  static int getNumberOfFoundQuotesAchievement();  // ever, whatever was reset since
  static int GetNumberOfQuotationsForChapter(int chapter);
  static int GetNumberOfQuotationsFoundForChapter(int chapter);
  static void SetFoundQuotations();  // reads it from the store again
  static void ResetFoundQuotations();
  static inline int staticQoutationsCount = 0;

  void Create() override;

 private:
  static inline std::vector<std::string> myQuotes;
  static inline std::vector<bool> foundQuotations, foundQuotationsAchivement;
  static inline bool staticInstantiateQuotesAlways = false;

  BOOST_DESCRIBE_CLASS(QuotationManager, (Component), (qoutationsCount, instantiateQuotesAlways),
                       (), ())
};
