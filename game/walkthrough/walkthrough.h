// Plays a segment by a text that reads like a walkthrough, with a player's keys, pad or thumbs:
//
//   carry the u before the p       "the", "a" and "until" mean nothing
//   wait until the plate is up     a state of its animator
//   wait until he is stung         by fear, and later "well" again
//   wait 5                         seconds, for what has none
//   jump onto the far plank        which he reaches in one leap
//   go to 31                       a number is a place in the segment, "exit" its end
//   carry the o to 21 when the step is 30    he has hold of it, and waits for that
//   lift the o                     over his head, and he keeps it: "carry" goes on with it
//   throw the o to 56
//   push the e until the room is open
//   pull the s until top is lit when the hammer is up
//   pull the lever                 over, and he lets go
//   hold the lever until the lift is above
//   climb the ladder to 27         or just "climb the ladder": off at its end, on the ground there
//   climb down the ledge           from its top, and he hangs there
//   die of the thorns              he runs into them, and nothing else may kill him; or just "die"
//   swing at the rope              ever higher, until something throws him off
//   push BRIDGE to 52              CAPITALS are a word as it is spelled now
//   drive the lie until open is lit    over it, and at it: it backs into what it can swallow
//   lure the last tail             out of the light and back: it strikes after him, and burns
//   spell CATWALK                  on the board, with the letters beside him
//   deal SLIT                      at the next letter machine, until all of it has come
//   deal the asked word            in the mini games: what the stage asks for,
//   deal a word                    or any word that there are letters for; "the same word" again
//   touch the cloth                a finger there, or the key that does the same
//   win the fight                  the last one, whatever he dies of; or "win without a word"
//   print the bridge               the menu shows the segment like this: see tools/print
//
// A single letter means the loose one that says it, "fallen letter" the nearest that was made,
// "leftmost letter" the first of those, anything else a thing of the segment or something below
// one.
#pragma once
#include <functional>
#include <set>
#include <string>

#include "engine/math.h"
#include "engine/object/object.h"

class Board;
class HeroController;

class Walkthrough {
 public:
  enum Device { Keys, Pad, Thumbs };
  static Device AtHand();                    // thumbs where there are buttons for them
  static constexpr float kTick = 1.0f / 30;  // seconds, for a frame

  // It plays by calling for one frame after another, until there are no more.
  using NextFrame = std::function<bool()>;
  static bool Tick();  // as quickly as can be

  explicit Walkthrough(Device device, NextFrame next = Tick)
      : device_(device), next_(std::move(next)) {}

  std::function<void(vec2)> print;  // hears of a line such as "print the bridge", and where that is

  // Empty, or what went wrong in which line; a picture of it is then in build/stuck. Where play is
  // over before its time nothing went wrong.
  std::string Play(const std::string& file);
  const std::string& line() const { return line_; }  // that he is at

  // Where a finger taps something on a canvas: its middle, or so far beside it.
  static vec2 OnScreen(const std::string& sign, vec2 beside = vec2(0));
  static vec2 OnScreen(const Object& sign, vec2 beside = vec2(0));

 private:
  struct Sentence {
    std::string verb, what, how, where;
    std::string when, state;  // he has hold of it, and waits for that
  };
  struct Stuck {
    std::string why;
  };
  struct Over {};
  struct Died {};  // or he has won: whatever he was about has ended
  enum Button { Left, Right, Up, Down, Jump, Hold, Rise, Sink, kButtons };

  static Sentence Understand(const std::string& line);
  void Begin();  // once he can be played
  void Revive();
  void Do(const Sentence& sentence);
  std::string Report(const std::string& file);  // where he got stuck, and a picture of it

  // ---- verbs: walkthrough_verbs.cpp
  void Go(float x);
  void Stride(int way, float so_far = 100);  // he runs, and jumps over what is in the way
  void JumpOnto(const std::string& what);
  void Roll(float x);
  void Push(const std::string& what, float x, bool pulls = false);
  void MoveUntil(const Sentence& sentence);
  void PullOver(const std::string& lever, const std::string& what, const std::string& state);
  void Carry(const Sentence& sentence);
  void Lift(const Sentence& sentence);
  void Throw(const std::string& what, float x);
  void Climb(const Sentence& sentence);
  void ClimbDown(const std::string& what);
  void LeapAt(const std::string& what);
  void Swing(const std::string& what);
  void Leap();
  void Drive(const std::string& word);
  void Lure(const std::string& tail);
  void Die(const std::string& danger);
  void RunInto(const std::string& danger);

  // ---- at the scrambler's board, and at that of a letter machine: walkthrough_board.cpp
  void Spell(std::string word);
  void Deal(std::string word);
  void ChooseLetter(char letter);
  std::string AskedWord();
  std::string WordToDeal(const std::string& which);
  void TouchThing(const std::string& what);
  static const Board& OpenBoard();
  void MoveOnBoard(int letter, int to, int up);  // to the place of another one
  void Drag(int letter, int to, int up);
  void Press(const char* sign, const char* key, const char* button);

  // ---- in the last fight: walkthrough_fight.cpp
  void Fight(bool finds_words);
  void BringCurrent(int phase);
  void GoToHisBoard();
  void Answer(bool finds_words);
  std::string GoodWord();
  void Dodge(const std::string& where);

  // ---- what there is
  static Ref<HeroController> hero();
  static vec2 place();
  static bool IsHis();  // nothing holds him any more
  static Ref<Object> Find(const std::string& name);
  static Bounds Where(const std::string& name);
  static bool Is(const std::string& name, const std::string& state);

  // ---- his hands: walkthrough_hands.cpp
  void Set(Button button, bool down);
  void Tap(Button button);
  void Touch(Button button, bool down);
  void Tap(const char* sign);  // of the HUD
  void Walk(int way);          // -1, 0 or 1
  void Face(int way);
  void TakeHold(const std::string& what, int way);  // from the side from which that is ahead
  void DrawBack(int way);
  void LetGo();
  void LetGoOfAll();
  void Wait(float seconds);
  void Read();
  void Frame();
  void Watch();

  Device device_;
  NextFrame next_;
  std::string line_;
  bool down_[kButtons] = {};
  bool thumb_down_ = false;  // on the stick
  float left_ = 0;           // seconds for this line
  bool fights_ = false;      // and begins anew with each life
  vec2 stood_{0};            // in the segment, when he was last seen
  std::string died_;         // where, unless a line says so
  std::string dealt_;        // the last word of a mini game
  std::set<std::string> dealt_before_;
};
