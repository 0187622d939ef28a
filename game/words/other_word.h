// Answers words that mean nothing here: near by one of the dictionary stands, and drives nothing,
// shines for nothing. Whoever spelled it shall see that he was heard.
//
//   {"name": "lamp", "OtherWord": {}, "Animator": {"controller": "lamp"}}
//
// The animator is told "answer", once for each time that the word is made, or "answer_cat" if it
// has that for a CAT. Words that light up as they are answered belong to a thing of kind
// "wcs_as_bools". Whatever else answers, the letters of such a word do: heard_word.cpp.
#pragma once
#include <map>
#include <string>

#include "engine/object/component.h"

class OtherWord : public Component {
 public:
  std::string awaited;  // whoever has spelled a part of it is on the right way, and hears nothing
  bool hearsBoard = false;  // and whatever he writes on the board, also if it is no word
  bool hearsFar = false;    // and what would drive something if it weren't too far away

  // The board has laid its letters down in this order.
  void HearBoard(const std::string& row);
  void Start() override;
  void Check(Proof& proof) override;

 private:
  struct Standing {
    double since = 0, heard = -1e9;
    bool answered = false;
  };

  void HearOf(const std::string& word, bool is_new);
  bool Answer(const std::string& word, bool settled) const;
  // By its number in the last check.
  virtual bool Hears(int word) const;
  virtual void Reply(int word) const;

  std::map<std::string, Standing> standing_;

  BOOST_DESCRIBE_CLASS(OtherWord, (Component), (awaited, hearsBoard, hearsFar), (), ())
};
