// Watches a segment being played, frame by frame, and lays down what eyes need to judge it.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/object/ref.h"
#include "tools/filming/sight.h"
#include "tools/filming/warnings.h"
#include "tools/listening/ears.h"

class AudioClip;
class Walkthrough;
class WorldTriggers;
struct Tone;

class Footage {
 public:
  // From his first step beyond `from` on, a place in the segment.
  Footage(std::string folder, float from);
  ~Footage();

  void Watch(const Walkthrough* player) { player_ = player; }  // says what he does
  bool Next();  // a frame, as a walkthrough asks for it
  void Complain(const std::string& text) { warnings_.Add(text, Now(), 0, text); }
  // All sheets, once play is over. Each place is loud or quiet in its own way.
  void Develop(const std::string& sound, const std::string& place);

 private:
  struct Shot {
    Moment moment;
    std::string doing;
    Photo photo;
    std::vector<std::string> faults;
    bool bare = false;  // without any distance
  };
  struct Strip {  // of one of his moves
    std::string move;
    Moment moment;
    float ground;  // stays where it is in the picture
    std::vector<Photo> photos;
    bool over = false;
  };
  struct Sounding {
    Moment moment;
    std::string clip;
    float pitch, gain;
    bool loop;
  };
  struct Clip {
    float seconds;  // of its beginning
    Thirds thirds;  // what it is made of, meanwhile
  };

  Moment Now() const;
  void TakeShot();
  void Judge(Shot& shot);
  void FilmMoves();
  void Hear(const Tone& tone);
  void JudgeSound(const std::vector<Samples>& sound, const Hearing& heard,
                  const std::string& place);
  void FindRepetitions();
  static bool IsOneAct(const Sounding& one, const Sounding& other);
  void FindUnheard(const std::vector<Samples>& sound);
  void JudgeDistance();

  void SaveContactSheet() const;
  void SaveMoves() const;

  const std::string folder_;
  const Ref<WorldTriggers> segment_;  // others have films of their own
  const Walkthrough* player_ = nullptr;
  Warnings warnings_;
  float from_;
  std::vector<std::pair<double, std::string>> lines_;  // what he did, and when he began with it
  std::vector<Shot> shots_;
  double next_shot_ = 1, pause_ = 1;  // seconds; longer for a long film
  std::set<std::string> faint_;       // what was hard to see in the last one
  Driven driven_;
  std::vector<Strip> strips_;
  std::set<std::string> moves_;
  std::vector<Sounding> sounds_;
  std::map<std::string, Clip> clips_;
};
