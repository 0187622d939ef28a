// Parts of level objects that change how words work on them.
#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"
#include "engine/physics/collider.h"

class Assets;
class Letter;

// Makes the word of a thing a plain one once the thing has acted: it still lights up, but drives
// nothing any more.
class WcToJustWordsSwitcher : public Component {
 public:
  Ref<Assets> assetsScript;  // none: that of the parent object
  std::string word, toWord;  // entries of the allowed words, such as "up-down"
  bool keepSwitchAfterDeath = false;

  Routine KeepActivatedAndSwitchtoJustWordsAfterTime(float time);
  // The way back, for animations: "up_up-down" makes the entry "up" an "up-down" again, for good.
  void SwitchJustWordsToAllowedAndKeepSwitch_justWord_allowed(const std::string& justWord_allowed);
  void RemoveFromJustWords(const std::string& word);

  void Create() override;
  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_CLASS(WcToJustWordsSwitcher, (Component),
                       (assetsScript, word, toWord, keepSwitchAfterDeath,
                        KeepActivatedAndSwitchtoJustWordsAfterTime,
                        SwitchJustWordsToAllowedAndKeepSwitch_justWord_allowed,
                        RemoveFromJustWords),
                       (), ())
};

// Shows letters as if they spelled a word that works.
class ForceWCLetters : public Component {
 public:
  static constexpr int kOrder = 1;  // its letters start first

  std::vector<Ref<Letter>> letters;
  bool forceWCOnStart = false;

  void ForceWordcraft(bool playWordCraftSound);
  void ResetWordCraftLetters();

  void Start() override;

 private:
  BOOST_DESCRIBE_CLASS(ForceWCLetters, (Component),
                       (letters, forceWCOnStart, ForceWordcraft, ResetWordCraftLetters), (), ())
};

// Says where a word must stand to reach its thing. Without any volume the distance counts.
class WCDistanceTrigger : public Component {
 public:
  std::vector<Ref<Collider>> volumeTriggers;

 private:
  BOOST_DESCRIBE_CLASS(WCDistanceTrigger, (Component), (volumeTriggers), (), ())
};
