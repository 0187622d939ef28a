// How words show: the light of their letters, their sounds and the marks above them.
#include "engine/log.h"
#include "engine/time/time.h"
#include "game/camera/camera_manager.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/own_word.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

namespace {

constexpr float kNextLetter = 0.1f;  // seconds: the letters of a word light up one after the other

// A word that goes out and lights up again by itself, as in the cold, is news only once.
constexpr float kAgain = 5;      // seconds
constexpr float kSame = 0.3f;    // units: where it stood before
constexpr float kSofter = 0.6f;  // each time,
constexpr float kSoftest = 0.2f;

void SetState(const Letter& letter, const std::string& state, bool on) {
  if (letter.animator) letter.animator->SetBool(state, on);
}

}  // namespace

// ---- marks and light

void WordCraft::AnimateLetters(const Letters& wordLetters, const std::string& stateName,
                               float wcColorIndex, bool letterToFar) {
  Log::Game("Animate Letters");
  for (size_t i = 0; i < wordLetters.size(); ++i) {
    const Ref<Letter>& letter = wordLetters[i];
    if (!letter) {
      Log::Game("Calling LightLetter in WordCraft FAILED. Letterscript is null");
      continue;
    }
    letter->LightLetter(i * kNextLetter, stateName, wcColorIndex);
    SetState(*letter, "to_far", letterToFar);
  }
}

// Letters show the best that their words do for any thing.
void WordCraft::MarkLetters(const Letters& letters) {
  auto entry = [](const Ref<Letter>& letter, Reach reach) {
    auto found = std::find_if(entries_.begin(), entries_.end(), [&](const Entry& state) {
      return state.reach == reach &&
             std::find(state.letters.begin(), state.letters.end(), letter) != state.letters.end();
    });
    return found == entries_.end() ? -1 : static_cast<int>(found - entries_.begin());
  };
  for (const Ref<Letter>& letter : letters) {
    if (!letter || letter->horizontalWCIndex >= specialWcIndex) continue;
    int near = letter->horizontalWCIndex = entry(letter, Reach::Near);
    letter->horizontalWCToFarIndex = near == -1 ? entry(letter, Reach::TooFar) : -1;
  }
}

void WordCraft::DefineSpecialLetterWordCraftIndex(const Letters& letters, int index,
                                                  bool buildingMonster) {
  for (const Ref<Letter>& letter : letters) {
    letter->horizontalWCIndex = index;
    if (buildingMonster) letter->letterBehaviour->buildingMonster = true;
  }
}

// The one way to put out a letter: only what no mark of it calls for. One that is about to change
// its light keeps the old one until the new one is there.
void WordCraft::Darken(const Letter& letter) {
  if (!letter.animator) return;
  bool shines = letter.Applies("activate"), glows = letter.Applies("justWord");
  if (!shines && (!glows || letter.animator->GetBool("justWord")))
    SetState(letter, "activate", false);
  if (!glows) SetState(letter, "justWord", false);
}

void WordCraft::ResetLetter(Letter& letter, const std::string& stateName) {
  (stateName == "activate" ? letter.horizontalWCIndex : letter.justWordsHorizontalIndex) = -1;
  letter.horizontalWCToFarIndex = -1;
  Darken(letter);
}

Routine WordCraft::ResetAllAnimations(Ref<Letter> letter, float waitTime) {
  co_await Seconds(waitTime);
  if (!letter) co_return;
  ResetLetter(*letter, "activate");
  ResetLetter(*letter, "justWord");
}

bool WordCraft::HasWaitedForHim() {
  return !wordcraftCached || (World::myHeroController && World::myHeroController->heroAssembling);
}

void WordCraft::PlayWordCraftSound(std::string_view sound, vec2 wcPosition) {
  if (HasWaitedForHim() || World::audioSources.size() < 2 ||
      !myClasses::CameraManager::ObjectsInView(wcPosition))
    return;
  // One that is only a word lets the light of another ring out.
  bool plain = sound == "plain";
  AudioMixer::Play(World::audioSources[1], AudioMixer::staticWordCraftSound, sound,
                   {.over = plain, .volume = plain ? 1 : Novelty(wcPosition)});
}

float WordCraft::Novelty(vec2 wcPosition) {
  double now = Time::now();
  bool again = now - lit_.when < kAgain && glm::distance(wcPosition, lit_.where) < kSame;
  lit_ = {now, wcPosition, again ? std::max(lit_.novelty * kSofter, kSoftest) : 1};
  return lit_.novelty;
}

// ---- places and things

vec3 WordCraft::WordCenter(int hWcI) {
  if (hWcI < 0 || !DoesIndexStillExist(hWcI)) return vec3(0);
  const Letters& letters = horizontalWordsLetters[hWcI];
  int shines = OwnWord::Of(horizontalWordCrafts[hWcI]).shines;
  Ref<Letter> end = shines ? letters[shines - 1] : letters.back();
  if (!letters.front() || !end) return vec3(0);
  vec3 first = letters.front()->transform().position(), last = end->transform().position();
  return {first.x + glm::distance(first, last) / 2, first.y, 0};
}

Ref<Assets> WordCraft::AssetScript(Ref<Object> asset) {
  if (!asset) return nullptr;
  Ref<Assets> own = asset->Get<Assets>();
  return own ? own : asset->GetBelow<Assets>();
}

void WordCraft::ActivateAsset(Ref<Object> asset, bool condition, const std::string& wordCraft,
                              Ref<Transform> centerLetter) {
  Ref<Assets> script = AssetScript(asset);
  if (!script) return;
  // A thing that is broken leaves the other words at work.
  Guarded(*script, "ActivateAsset",
          [&] { script->ActivateAsset(condition, wordCraft, centerLetter); });
}

void WordCraft::InstantiateWcSonar(int entry, int hWcI) {
  Ref<Sonar>& mark = entries_[entry].mark;
  if (mark) mark->ResetHWcI();  // it fades and goes
  Ref<Object> object = Instantiate(wordcraftSonarPrefab, WordCenter(hWcI));
  mark = object ? object->Get<Sonar>() : nullptr;
  if (!mark) return;
  mark->thisisWcSonar = true;
  mark->PassHWcI(hWcI);
}
