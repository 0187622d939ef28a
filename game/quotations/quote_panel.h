// Shows a saying that was just found, over the paused game: its picture, and its text as if
// somebody wrote it down.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class QuotePanelManager : public Component {
 public:
  Ref<Object> quotePanel;
  Ref<Text> quoteTextObject;
  Ref<Image> quotePicture;
  Ref<Animator> anim;
  std::vector<Loaded<Sprite>> allQuotePictures;  // by the number of the saying

  void ActivateQuotePanel(std::string text, int quoteNumber);
  void DeactivateQuotePanel();
  void CompleteTextImmediately();

 private:
  Routine DelayedWordTyping(std::string text);
  Routine DelayedDeactivation();

  BOOST_DESCRIBE_CLASS(QuotePanelManager, (Component),
                       (quotePanel, quoteTextObject, quotePicture, anim, allQuotePictures,
                        ActivateQuotePanel, DeactivateQuotePanel),
                       (), ())
};

// The page that lists all sayings. Those not yet found are rows of dots.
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

// A text without its line breaks.
std::string OneLine(std::string text);
