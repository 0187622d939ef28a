// The menu: it outlives every scene and keeps what the rest of the game asks about its course.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>

#include "engine/object/object.h"
#include "engine/resources/asset.h"

class Lexicon;
class Sprite;
class Template;

class Menu : public Component {
 public:
  template <class T>
  using ByLetter = std::map<std::string, Asset<T>, std::less<>>;

  static Ref<Menu> Instance();  // none in a chapter scene that was opened directly

  // ---- where the player is
  static inline int chapterNumber = 0;  // 0 is the prologue, 4 the epilogue
  static inline int segmentNumber = 0;  // within the chapter, from 0
  static inline int startSegment = 0;   // where the next chapter scene begins
  static constexpr std::array<int, 4> chapterSegmentMaxIndex{8, 9, 15, 12};  // by chapter
  static inline bool gameStarted = false;
  static inline bool mMiniGame = false;
  static inline int mMiniGameSceneIndex = 0;  // 0 is the antonymizer, 1 the word hunter

  // ---- whether the menu is open
  static inline bool menuActive = true;
  static inline bool menuWasActive = false;  // as menuActive, but from the end of that frame on
  static inline bool menuIsLoading = false;
  static inline bool menuNotAllowed = false;

  // ---- shared tables
  static const std::array<std::string, 26> letterStrings;  // "a" to "z"
  static inline ByLetter<Template> letterPrefabs;
  static inline ByLetter<Sprite> letterSprites, georgiaLetterSprites;
  static inline std::shared_ptr<Lexicon> mLexicon;

 private:
  static inline Ref<Menu> instance;

  BOOST_DESCRIBE_CLASS(Menu, (Component), (), (), ())
};
