// How words show: the light of their letters, their sounds and the marks above them.
#include "game/camera/camera_tools.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world.h"

namespace {

constexpr float kNextLetter = 0.1f;  // seconds: the letters of a word light up one after the other

void SetState(const Letter& letter, const std::string& state, bool on) {
  if (letter.animator) letter.animator->SetBool(state, on);
}

}  // namespace

// ---- marks and light

void WordCraft::AnimateLetters(const Letters& wordLetters, const std::string& stateName,
                               float wcColorIndex, bool letterToFar) {
  for (size_t i = 0; i < wordLetters.size(); ++i) {
    const Ref<Letter>& letter = wordLetters[i];
    if (!letter) continue;
    letter->LightLetter(i * kNextLetter, stateName, wcColorIndex);
    SetState(*letter, "to_far", letterToFar);
  }
}

void WordCraft::PassWcIndex(const Letters& letters, int index) {
  for (const Ref<Letter>& letter : letters) {
    letter->horizontalWCIndex = index;
    letter->horizontalWCToFarIndex = -1;
  }
}

void WordCraft::PassWcToFarIndex(const Letters& letters, int index) {
  for (const Ref<Letter>& letter : letters) letter->horizontalWCToFarIndex = index;
}

void WordCraft::DefineSpecialLetterWordCraftIndex(const Letters& letters, int index,
                                                  bool buildingMonster) {
  for (const Ref<Letter>& letter : letters) {
    letter->horizontalWCIndex = index;
    if (buildingMonster) letter->letterBehaviour->buildingMonster = true;
  }
}

void WordCraft::SwitchReach(int entry, bool near) {
  for (size_t i = 0; i < letterScripts.size(); ++i) {
    const Ref<Letter>& letter = letterScripts[i];
    if (!letter) continue;
    int& here = near ? letter->horizontalWCToFarIndex : letter->horizontalWCIndex;
    if (here != entry) continue;
    here = -1;
    (near ? letter->horizontalWCIndex : letter->horizontalWCToFarIndex) = entry;
    if (near) SetState(*letter, "justWord", false);
    else Run(Darken(letter, i * kNextLetter));
  }
}

Routine WordCraft::Darken(Ref<Letter> letter, float waitTime) {
  co_await Seconds(waitTime);
  if (letter && letter->horizontalWCIndex == -1) SetState(*letter, "activate", false);
}

void WordCraft::ResetLetter(Letter& letter, const std::string& stateName) {
  SetState(letter, stateName, false);
  (stateName == "activate" ? letter.horizontalWCIndex : letter.justWordsHorizontalIndex) = -1;
  letter.horizontalWCToFarIndex = -1;
  Ref<LetterBehaviour> body = letter.letterBehaviour;
  if (body && !body->absoluteFixed) body->MakeDynamic();
}

void WordCraft::ResetLetters(int Letter::*mark, int index, const std::string& stateName) {
  for (const Ref<Letter>& letter : letterScripts)
    if (letter && letter.get()->*mark == index) ResetLetter(*letter, stateName);
}

Routine WordCraft::ResetAllAnimations(Ref<Letter> letter, float waitTime) {
  co_await Seconds(waitTime);
  if (!letter) co_return;
  ResetLetter(*letter, "activate");
  ResetLetter(*letter, "justWord");
}

void WordCraft::PlayWordCraftSound(int soundIndex, vec2 wcPosition) {
  // Words that stand there from the beginning make no noise about it.
  if (wordcraftCached && World::audioSources.size() > 1 &&
      myClasses::CameraManager::ObjectsInView(wcPosition))
    AudioMixer::Play(World::audioSources[1], AudioMixer::staticWordCraftSound, soundIndex);
}

// ---- places and things

vec3 WordCraft::WordCenter(int hWcI) {
  if (hWcI < 0 || !DoesIndexStillExist(hWcI)) return vec3(0);
  const Letters& letters = horizontalWordsLetters[hWcI];
  if (!letters.front() || !letters.back()) return vec3(0);
  vec3 first = letters.front()->transform().position(),
       last = letters.back()->transform().position();
  return {first.x + glm::distance(first, last) / 2, first.y, 0};
}

Ref<Assets> WordCraft::AssetScript(Ref<Object> asset) {
  if (!asset) return nullptr;
  Ref<Assets> own = asset->Get<Assets>();
  return own ? own : asset->GetBelow<Assets>();
}

void WordCraft::ActivateAsset(Ref<Object> asset, bool condition, std::string wordCraft,
                              Ref<Transform> centerLetter) {
  Ref<Assets> script = AssetScript(asset);
  if (!script) return;
  if (wordCraft.empty()) wordCraft = std::exchange(script->activationWordCraft, "");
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
