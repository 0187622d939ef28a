// Words that give light for as long as they stand: golden words, which keep monsters away, and
// white bubbles, which give cover.
#include "engine/animation/animator.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/own_word.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"

namespace {

constexpr int kLights = 10;   // of a kind: so many words can shine at once
constexpr float kFading = 2;  // seconds until a light that went out is free again
constexpr float kShort = 6;   // units: so long a word a light covers with whoever pushes it

// What differs between the two kinds of light.
struct Kind {
  const WordList& words;
  const char* holder;  // the object that holds all of its lights
  float letterColor;   // of a word that shines
  bool lightsAgain;    // letters of it that have gone dark
  // What letters know of it: the number of their word, and on the first one the light over it.
  int Letter::*number;
  int Letter::*light;
  Ref<Transform> Letter::*place;
};

// The lights of one kind. They are made with the engine and lent to words; one that stands where
// unused lights wait is free.
//
// A word that shines has a number made of its place in the list and of its light, so that two of
// the same word have different ones. A letter whose number no word has any more goes dark.
class Lights {
 public:
  explicit Lights(const Kind& kind) : kind_(kind) {}
  const Kind& kind() const { return kind_; }
  bool Knows(int hWcI) const { return kind_.words.Contains(Meaning(hWcI)); }

  void Make(Ref<Object> world, const Loaded<Template>& source) {
    lights_.clear();
    current_ = 0;
    Ref<Object> holder = MakeObject(kind_.holder, world);
    while (source && lights_.size() < kLights) {
      Ref<Object> light = Instantiate(source, World::inactiveSonarPositions);
      light->SetParent(holder);
      lights_.push_back({light->Get<Sonar>(), light->Child(0)->Get<CircleCollider>()});
      lights_.back().area->SetEnabled(false);
    }
  }

  // Gives the word a light, or keeps the one that it has; says whether it is a new one.
  bool Shine(WordCraft& engine, int hWcI) {
    const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[hWcI];
    Letter& first = *letters[0];
    int word = kind_.words.IndexOf(Meaning(hWcI));
    bool is_new = !(first.*kind_.place) || first.*kind_.number != Number(word, first);
    if (is_new) {
      // It may have grown out of words that shone.
      for (const Ref<Letter>& letter : letters) FadeOver(engine, *letter);
      if (!lights_.empty()) {
        Take(first, WordCraft::WordCenter(hWcI));
        Cover(lights_[current_], letters);
      }
      for (const Ref<Letter>& letter : letters) letter.get()->*kind_.number = Number(word, first);
    }
    confirmed_.push_back(first.*kind_.number);
    // When all lights are taken, two words share one: it is on as long as either stands.
    if (first.*kind_.place) SwitchOn(lights_[first.*kind_.light], hWcI);
    return is_new;
  }

  void DarkenBrokenWords(WordCraft& engine) {
    for (const Ref<Letter>& letter : WordCraft::letterScripts) {
      int& number = letter.get()->*kind_.number;
      if (number == -1 ||
          std::find(confirmed_.begin(), confirmed_.end(), number) != confirmed_.end())
        continue;
      FadeOver(engine, *letter);
      number = -1;
    }
    confirmed_.clear();
  }

  // The light over a first letter goes out where it stands.
  void FadeOver(WordCraft& engine, Letter& letter) {
    if (!(letter.*kind_.place)) return;
    Light& light = lights_.at(letter.*kind_.light);
    SwitchOff(light);
    light.parking = engine.Run(Park(light.sonar));
    Forget(letter);
  }
  void Forget(Letter& letter) const {
    letter.*kind_.light = -1;
    letter.*kind_.place = nullptr;
  }

  void Reset(int index) {
    Light& light = lights_.at(index);
    SwitchOff(light);
    light.sonar->animator->SetTrigger("reset");
    light.sonar->transform().SetPosition(World::inactiveSonarPositions);
  }
  void ResetAll() {
    for (int i = 0; i < std::ssize(lights_); ++i) Reset(i);
  }

  bool Reaches(vec2 point) const {
    return std::any_of(lights_.begin(), lights_.end(), [point](const Light& light) {
      return light.area && light.area->enabled() && light.area->Contains(point);
    });
  }
  bool Follows(int hWcI) const {
    return std::any_of(lights_.begin(), lights_.end(), [hWcI](const Light& light) {
      return light.sonar && light.sonar->hWcI == hWcI;
    });
  }

 private:
  struct Light {
    Ref<Sonar> sonar;
    Ref<CircleCollider> area;
    Running parking;
  };

  static std::string Meaning(int hWcI) {
    const std::string& word = WordCraft::horizontalWordCrafts[hWcI];
    const char* instead = OwnWord::Of(word).counts_as;
    return instead ? instead : word;
  }

  int Number(int word, const Letter& first) const {
    return word + 100 * std::max(first.*kind_.light, 0);
  }

  bool IsFree(int index) const {
    return lights_[index].sonar->transform().position() == World::inactiveSonarPositions;
  }
  // Without a free one, the light that was taken last is taken again.
  void Take(Letter& letter, vec3 place) {
    for (int i = 0; !IsFree(current_) && i < kLights; ++i)
      if (IsFree(i)) current_ = i;
    Transform& light = lights_[current_].sonar->transform();
    light.SetPosition(place);
    if (!WordCraft::HasWaitedForHim())
      AudioMixer::Play(light.object().Get<AudioSource>(), AudioMixer::staticWordCraftSound, "gold");
    letter.*kind_.light = current_;
    letter.*kind_.place = light;
  }

  // A long word has a larger light, or it wouldn't reach whoever pushes it.
  static void Cover(Light& light, const WordCraft::Letters& letters) {
    float length = letters.back()->transform().position().x - letters[0]->transform().position().x;
    light.sonar->transform().SetLocalScale(vec2(std::max(1.0f, length / kShort)));
  }

  static void SwitchOn(Light& light, int hWcI) {
    light.parking.Stop();
    light.sonar->animator->SetBool("activate", true);
    light.area->SetEnabled(true);
    light.sonar->PassHWcI(hWcI);
  }
  static void SwitchOff(Light& light) {
    light.parking.Stop();
    light.sonar->animator->SetBool("activate", false);
    light.area->SetEnabled(false);
    light.sonar->ResetHWcI();
  }
  static Routine Park(Ref<Sonar> light) {
    co_await Seconds(kFading);
    light->transform().SetPosition(World::inactiveSonarPositions);
  }

  const Kind kind_;
  std::vector<Light> lights_;
  int current_ = 0;
  std::vector<int> confirmed_;  // the numbers that this check has found so far
};

Lights golden({.words = WordCraft::goldenWords,
               .holder = "Golden_Sonars",
               .letterColor = 1,
               .lightsAgain = false,
               .number = &Letter::goldenIndex,
               .light = &Letter::goldenSonarIndex,
               .place = &Letter::goldenSonar});
Lights white({.words = WordCraft::whiteBubbleWords,
              .holder = "WhiteBubble_Sonars",
              .letterColor = 0,
              .lightsAgain = true,
              .number = &Letter::whiteBubbleIndex,
              .light = &Letter::whiteSonarIndex,
              .place = &Letter::whiteBubbleSonar});

bool IsLit(const Ref<Letter>& letter) {
  return letter->animator && letter->animator->GetBool("activate");
}

}  // namespace

// A light that belongs to the level, not to a word. It comforts the hero, and burns what would
// sting him there; monsters don't mind.
class OtherGoldenSonar : public Component {
 public:
  void Start() override { WordCraft::otherGoldenCollider = object().Get<CircleCollider>(); }

 private:
  BOOST_DESCRIBE_CLASS(OtherGoldenSonar, (Component), (), (), ())
};
COMPONENTS(OtherGoldenSonar);

void WordCraft::GetLightCircles() {
  goldenWords = GetWordsFromTxt("GoldenWords/goldenWords");
  badWords = GetWordsFromTxt("BadWords/badWords");
  whiteBubbleWords = GetWordsFromTxt("WhiteBubbleWords/whiteBubbleWords");
  golden.Make(object(), goldenSonarPrefab);
  white.Make(object(), whiteSonarPrefab);
}

void WordCraft::CheckLightWord(int hWcI) {
  for (Lights* lights : {&golden, &white}) {
    const Kind& kind = lights->kind();
    if (!lights->Knows(hWcI)) continue;
    const Letters& letters = horizontalWordsLetters[hWcI];
    ResetEasterEggsIndexes(hWcI);
    if (lights->Shine(*this, hWcI) || (kind.lightsAgain && !std::ranges::all_of(letters, IsLit)))
      AnimateLetters(letters, "activate", kind.letterColor, false);
    HoldTogether(letters);
  }
}

void WordCraft::DarkenBrokenLightWords() {
  golden.DarkenBrokenWords(*this);
  white.DarkenBrokenWords(*this);
}

// ---- questions

bool WordCraft::GoldenLightIntersectsWithPoint(vec2 point) {
  return golden.Reaches(point) || (healingFeather && healingFeather->Contains(point));
}
bool WordCraft::GoldenLightIntersectsWithCollider(const Collider& collider) {
  return GoldenLightIntersectsWithPoint(collider.bounds().center());
}
bool WordCraft::WhiteBubblesIntersectWithCollider(const Collider& collider) {
  return white.Reaches(collider.bounds().center());
}
bool WordCraft::OtherGoldenLightIntersects(vec2 point) {
  return otherGoldenCollider && otherGoldenCollider->Contains(point);
}
bool WordCraft::IsGoldenSonarAssigned(int hWcI) { return hWcI != -1 && golden.Follows(hWcI); }

// ---- lights that are given back

void WordCraft::ResetGoldenSonarWithLetter(Letter& thisLetter) {
  golden.FadeOver(*this, thisLetter);
}
void WordCraft::ResetWhiteBubbleSonarWithLetter(Letter& thisLetter) {
  white.FadeOver(*this, thisLetter);
}
void WordCraft::ResetGoldenSonar(int index) { golden.Reset(index); }
void WordCraft::ResetWhiteBubbleSonar(int index) { white.Reset(index); }
void WordCraft::ResetGoldenSonars() { golden.ResetAll(); }
void WordCraft::ResetWhiteBubbleSonars() { white.ResetAll(); }

void WordCraft::ResetBubbleIndexes() {
  for (const Ref<Letter>& letter : segmentLetters) {
    if (!letter) continue;
    letter->goldenIndex = letter->whiteBubbleIndex = -1;
    golden.Forget(*letter);
    white.Forget(*letter);
    Darken(*letter);
  }
}
