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

// A text without its line breaks.
std::string OneLine(std::string text);
