// The end of a chapter: how often he fell apart, and which sayings he found. Time stands still
// until the player goes on.
#pragma once
#include "engine/ui/text.h"

class ChapterResultPanel : public Component {
 public:
  Ref<Object> chapterResultPanel;
  Ref<Text> quotesText, deathText;
  Ref<Text> remark;  // a sentence about the chapter

  void ShowResultPanel(bool condition);
  void ContinueButton();

 private:
  BOOST_DESCRIBE_CLASS(ChapterResultPanel, (Component),
                       (chapterResultPanel, quotesText, deathText, remark, ContinueButton), (), ())
};
