// The page that lists all sayings. Those not yet found are rows of dots.
#pragma once
#include <string>

#include "engine/ui/text.h"

class JournalManagerNew : public Component {
 public:
  Ref<Text> quotesText;
  Ref<Object> scrollContent;

  void RefreshJournalText();

 private:
  std::string Entry(int quotation);

  int oldRandomNumber = 5;

  BOOST_DESCRIBE_CLASS(JournalManagerNew, (Component), (quotesText, scrollContent), (), ())
};
