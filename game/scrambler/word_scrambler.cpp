/*
 * Opens the board with the letters found beside the hero and brings what he made of them back into
 * the world. InitializeScramble numbers the letters, and the same number leads from the board into
 * letters_ and characters. PassScramble cancels if the word is empty; otherwise it starts
 * EndPassing, which waits for the letters to arrive before it cleans up and has the words checked.
 * mScramblerActive stands for the time at the board, is_passing_ for that of the arrival.
 */
#include "game/scrambler/word_scrambler.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/other_word.h"
#include "game/words/word_craft.h"

COMPONENTS(WordScrambler);

namespace {
constexpr float kLettersMove = 0.25f;  // seconds until all have arrived
}

void WordScrambler::Create() {
  // Whoever comes second gives up its whole object, and the first stays the instance.
  if (mInstanceMe && mInstanceMe != this) return Destroy(object());
  mInstanceMe = this;
  mScramblerActive = false;
}

void WordScrambler::PlaySound(const std::string& sound) {
  Ref<Audio> voice = object().Get<Audio>();
  if (voice && voice->Find(sound) >= 0)
    AudioMixer::Play(voice->GetAudiosource(0), voice->audioClips, sound, {.over = true});
}

void WordScrambler::InitializeScramble() {
  letters_.clear();
  characters.clear();
  for (int found : found_.order) {
    letters_.push_back(candidates_[found]->letterBehaviour);
    characters += candidates_[found]->thisLetter;
  }
  board = Board(static_cast<int>(letters_.size()), Menu::mMiniGame);
  board.Part(CountFirstWord());
  // Copied after Part, because IsUntouched compares the gap as well.
  start_ = board;
  // PartWords leaves the gap alone as long as the row still reads like this.
  read_ = GetWord(board, Board::Word);
  WordCraft::usingScrambler = mScramblerActive = true;
  HoldLetters();
  if (freezeAssetAnimator) asset_speed_ = std::exchange(freezeAssetAnimator->speed, 0);
  Stage::noMenu.By(*this);
  Stage::faint.By(*this);
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->ToggleBlurMainCamera(1);
  if (screen) screen->Show();
  PlaySound("open");
}

// Of two words that lie apart in the world; -1: they don't.
int WordScrambler::CountFirstWord() const {
  std::vector<int> words;
  for (const Ref<LetterBehaviour>& letter : letters_)
    words.push_back(letter && letter->letterScript ? letter->letterScript->horizontalListIndex
                                                   : -1);
  auto next = std::ranges::find_if(words, [&](int word) { return word != words.front(); });
  auto of_next = std::count(next, words.end(), next == words.end() ? -1 : *next);
  // There must be two runs of at least two letters, and nothing behind the second. Indices 4 4 4 7
  // 7 make a first word of 3; 4 4 7 7 4 make none, as a letter follows the sevens.
  bool are_words = next - words.begin() > 1 && of_next > 1 && of_next == words.end() - next;
  if (!are_words) return -1;
  // If all of them spell one word, the gap goes behind the last letter: out of sight, but he can
  // still carry letters over it.
  bool say_one = WordCraft::Instance()->IsWord(characters);
  return static_cast<int>(say_one ? characters.size() : next - words.begin());
}

void WordScrambler::PartWords() {
  const std::string row = GetWord(board, Board::Word);
  // read_ takes the new row even while the board can't be two, so a letter laid aside and put back
  // gets the row judged again.
  if (std::exchange(read_, row) == row || !board.CanBeTwo()) return;
  const size_t all = row.size();
  auto says = [&row](size_t from, size_t to) {  // so many letters in words that are worth a gap
    const std::string word = row.substr(from, to - from);
    return word.size() > 2 && WordCraft::Instance()->IsWord(word) ? word.size() : 0;
  };
  if (says(0, all) > 0) return board.Part(static_cast<int>(all));
  const size_t first = board.FirstWord();
  // The present gap sets the mark and another has to beat it, so equals don't make it jump. In a
  // row of seven, a gap at 3 with a word before it alone counts 3; one at 4 with words on both
  // sides counts 7 and wins.
  size_t most = first > 0 ? says(0, first) + says(first, all) : 0;
  for (size_t end = 2; end + 2 <= all; ++end) {
    size_t letters = says(0, end) + says(end, all);
    if (letters > most) most = letters, board.Part(static_cast<int>(end));
  }
}

std::string WordScrambler::GetWord(const Board& board, Board::Row row) const {
  std::string word;
  for (int letter : board.row(row)) word += characters[letter];
  return word;
}

bool WordScrambler::IsUntouched() const {
  // Characters are compared, not numbers: two equal letters that have changed places count as
  // untouched. A letter in the third row is missing from one of these two, so that row needs no
  // look.
  return board.FirstWord() == start_.FirstWord() &&
         GetWord(board, Board::Word) == GetWord(start_, Board::Word) &&
         GetWord(board, Board::Remaining) == GetWord(start_, Board::Remaining);
}

// Letters that stood above or below each other are to come into one row, whatever their order.
bool WordScrambler::ScramblerContentNotChanged() const {
  return !found_.mLettersAbove && IsUntouched();
}

// Whoever has pulled the last letter up stands before it himself: the board shows the word, and the
// world doesn't.
bool WordScrambler::IsWrittenAlready() const {
  if (!ScramblerContentNotChanged()) return false;
  auto word_of = [](const Ref<LetterBehaviour>& letter) {
    return letter && letter->letterScript ? letter->letterScript->horizontalListIndex : -1;
  };
  // Needs at least one letter on the board.
  int word = word_of(letters_.front());
  return word != -1 && std::ranges::all_of(letters_, [&](const Ref<LetterBehaviour>& letter) {
           return word_of(letter) == word;
         });
}

bool WordScrambler::WritesWhatActs() const {
  const std::string row = GetWord(board, Board::Word);
  // For a single word this is 0, and the first test below takes the whole row.
  size_t first = board.FirstWord();
  return WordCraft::ActsHere(row.substr(first)) ||
         (first > 0 && WordCraft::ActsHere(row.substr(0, first)));
}

void WordScrambler::PassScramble() {
  if (!mScramblerActive) return;
  PartWords();  // he may hold the last one still
  RemoveDeleteLettersFromWorld();
  if (board.row(Board::Word).empty()) {
    PlaySound("leave");
    return CancelScramble();
  }
  mScramblerActive = false;
  // Until the letters have arrived, this alone tells Disabled that there is something to clean up.
  is_passing_ = true;
  Stage::faint.LetGo(*this);
  PlaySound(Log::Join("write_", board.row(Board::Word).size()));
  float lifted = PassScrambleToWc();
  if (screen) screen->Hide(true);
  Run(EndPassing(lifted));
}

// On a lift they arrive where the lift is by then.
Routine WordScrambler::EndPassing(float lifted) {
  Ref<Hero> hero = World::myHeroController;
  Ref<Transform> lift = vehicle_ ? &vehicle_->transform() : nullptr;
  vec3 place = lift ? lift->position() : vec3(0);
  for (float passed = 0; passed < kLettersMove; passed += Time::delta()) {
    co_await NextFrame();
    if (hero && lifted > 0) {
      // His fall would work against the lifting. The shares add up to lifted over the quarter of a
      // second, and to slightly more if the last frame runs past it.
      hero->thisRigidBody->velocity.y = 0;
      hero->transform().Translate({0, lifted * Time::delta() / kLettersMove});
    }
    if (!lift) continue;
    // place is renewed in the same step, so this is the way since the last frame and the letters
    // don't get any of it twice.
    vec3 way = lift->position() - std::exchange(place, lift->position());
    for (const Ref<LetterBehaviour>& letter : letters_)
      if (letter) letter->scramblerPosition += way;
  }
  // The board and letters_ are still read below, so this has to leave them as they are.
  CancelScramble();
  WordCraft::Instance()->CheckWordCrafts();
  std::string row = GetWord(board, Board::Word);
  size_t first = board.FirstWord();
  // They hear the longer of two words, or the first if both are equal: of seven letters parted at
  // 3, the last four. With one word first is 0, and they hear the whole row.
  for (const Ref<OtherWord>& one : FindAll<OtherWord>())
    one->HearBoard(2 * first < row.size() ? row.substr(first) : row.substr(0, first));
  FidgetIfNearlyRight(row);
}

// A single letter that is out of place can't wait to get where it belongs.
void WordScrambler::FidgetIfNearlyRight(const std::string& row) {
  int letter = WordCraft::OutOfPlace(row, GetWord(board, Board::Remaining));
  if (letter < 0) return;
  // The number counts through the word and on into the row below: with five letters in the word, 6
  // is the second of those left over.
  std::vector<int> all = board.row(Board::Word);
  all.insert(all.end(), board.row(Board::Remaining).begin(), board.row(Board::Remaining).end());
  if (const Ref<LetterBehaviour>& body = letters_.at(all.at(letter)); body && body->myAnimator)
    body->myAnimator->SetTrigger("fidget");
}

void WordScrambler::Disabled() {
  // While the letters are on their way mScramblerActive is false already, so both flags have to be
  // asked.
  if (!mScramblerActive && !is_passing_) return;
  CancelScramble();
  if (screen) screen->object().SetActive(false);
}
