#include "game/words/words_found_notice.h"

#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/foundation/language_manager.h"
#include "game/play/stage.h"
#include "game/sound/audio.h"
#include "game/words/word_craft.h"

COMPONENTS(WordsFound_Text, WordsFoundManager);

namespace {
constexpr float kLightFirst = 1.4f;     // seconds: the word itself is looked at until then
constexpr float kHeadingStays = 3.15f;  // seconds
constexpr float kSlideSpeed = 4;        // lines a second
constexpr float kLine = 48;             // of its sheet,
constexpr float kWideLine = 67;         // where signs are as high as they are wide
constexpr float kReads = 0.7f;          // the pace of a slip with a meaning on it
constexpr size_t kByChance = 2;         // letters: so few say something wherever they lie
}  // namespace

// ---- a label

void WordsFound_Text::Create() { animator_ = object().Get<Animator>(); }

void WordsFound_Text::ShowWord(const std::string& newWord, vec3 startPosition,
                               const std::string& meaning) {
  showing_word_ = true;
  slid_ = 1;
  myText->text = newWord;
  if (!meaning.empty()) myText->text += " <color=#75592a>| " + meaning + "</color>";
  animator_->speed = meaning.empty() ? 1 : kReads;
  transform().SetLocalPosition(startPosition);
  animator_->ResetTrigger("found_word");
  animator_->SetTrigger("found_word");
}

void WordsFound_Text::SetLerp(vec3 lerpPosition) {
  if (!showing_word_) return;
  from_ = transform().local_position();
  to_ = lerpPosition;
  slid_ = 0;
}

void WordsFound_Text::Frame() {
  if (slid_ == 1) return;
  slid_ = Clamp01(slid_ + kSlideSpeed * Time::delta());
  transform().SetLocalPosition(Lerp(from_, to_, slid_));
}

void WordsFound_Text::hideWordAfter(float time) {
  hiding_.Stop();
  hiding_ = Run(HideAfter(time));
}

Routine WordsFound_Text::HideAfter(float time) {
  co_await RealSeconds(time);
  hide_word();
}

void WordsFound_Text::hide_word() {
  showing_word_ = false;
  animator_->ResetTrigger("found_word");
  animator_->SetTrigger("hide_word");
}

// ---- the notice

void WordsFoundManager::Create() {
  labels_ = object().GetAllBelow<WordsFound_Text>();
  std::erase(labels_, mFoundWordLabel);
}

void WordsFoundManager::Start() {
  Ref<Object> world = FindTagged("world");
  if (Ref<WordCraft> words = world ? world->Get<WordCraft>() : nullptr)
    words->mWordFoundDelegate.Add(this, &WordsFoundManager::HearOf);
}

void WordsFoundManager::HearOf(const std::string& word, bool isNew) {
  if (isNew && (word.size() > kByChance || WordCraft::ActsHere(word)))
    Run(ShowBehindItsScene(word));
}

// What a word does begins a moment after its light, and some of it is played as a scene.
Routine WordsFoundManager::ShowBehindItsScene(std::string word) {
  co_await Seconds(kLightFirst);
  auto nothing_is_missed = [] { return !Stage::bars && !CoversMonster(); };
  co_await Until(nothing_is_missed);
  const bool acts = WordCraft::ActsHere(word);
  const bool is_meant = acts || WordCraft::GetHWCI(word) >= 0;  // he has left it standing
  if (is_meant && !IsPartOfAnother(word)) Show(word, acts);
}

// One that comes at him from there is seen first.
bool WordsFoundManager::CoversMonster() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return false;
  Bounds covered = camera->view();
  covered.max.x = covered.min.x + kCovers * covered.size().x;
  covered.min.y = covered.center().y;
  return std::ranges::any_of(FindAllTagged("monster"), [&](const Ref<Object>& monster) {
    Ref<Collider> body = monster->Get<Collider>();
    return body && body->bounds().Overlaps(covered);
  });
}

// Whoever pushes on to MARK has spelled MA and MAR as well: they count, and nobody speaks of them.
bool WordsFoundManager::IsPartOfAnother(const std::string& word) {
  Ref<WordCraft> words = WordCraft::Instance();
  return words && std::ranges::any_of(words->horizontalWordCrafts, [&](const std::string& other) {
           return other.size() > word.size() && other.find(word) != other.npos &&
                  words->HasFound(other);
         });
}

vec3 WordsFoundManager::LineAbove(Ref<Transform> place, int lines) const {
  float line = LanguageManager::GetInstance().IsAsianLanguage() ? kWideLine : kLine;
  return transform().ToLocal(place->position()) + vec3(0, static_cast<float>(lines) * line, 0);
}

std::string WordsFoundManager::MeaningOf(const std::string& word) {
  std::string meaning = LanguageManager::GetInstance().GetAllWordTranslation(word);
  return meaning == word ? "" : meaning;
}

void WordsFoundManager::ShowNewWord(const std::string& newWord) {
  if (Ref<WordsFoundManager> notice = Find<WordsFoundManager>()) notice->Show(newWord);
}
bool WordsFoundManager::IsSeen() {
  return std::ranges::any_of(FindAll<WordsFound_Text>(),
                             [](const Ref<WordsFound_Text>& label) { return label->shows_word(); });
}
void WordsFoundManager::Show(const std::string& newWord, bool praised) {
  if (praised) {
    mFoundWordLabel->ShowWord(LanguageManager::GetInstance().Translate("game.wordfound"),
                              LineAbove(startPosition_FoundWords, 0));
    mFoundWordLabel->hideWordAfter(kHeadingStays);
    if (Ref<Audio> audio = object().Get<Audio>()) audio->Sound("new");
  }

  std::string capitals = newWord;
  for (char& c : capitals)
    if (c >= 'a' && c <= 'z') c += 'A' - 'a';
  labels_[next_]->ShowWord(capitals, LineAbove(startPosition, 0), MeaningOf(newWord));
  int count = static_cast<int>(labels_.size());
  for (int i = 1; i < count; ++i)
    labels_[(next_ + count - i) % count]->SetLerp(LineAbove(startPosition, i));
  next_ = (next_ + 1) % count;
}
