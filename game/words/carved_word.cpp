/*
 * Builds a word out of letter templates, centred on its object, and keeps a gap at one end if a
 * letter is missing. Read splits the written form into carved and missing parts, which Create
 * needs in order to set the stones and place the gap. MakeRoom later shifts that gap to suit a
 * particular letter.
 */
#include "game/words/carved_word.h"

#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(CarvedWord);

namespace {

constexpr float kBetween = 0.1f;    // two letters
constexpr float kBaseline = 0.75f;  // below the middle of a letter
constexpr float kUsualHalf = 0.9f;  // of a letter that isn't there yet

}  // namespace

void Read(CarvedWord::Text& out, const Data& data) {
  std::string text = data.Text();
  size_t open = text.find('['), close = text.find(']');
  // The order matters: only when close lies beyond open + 1 is the subtraction below sure not to
  // wrap. Text that fails leaves `out` untouched.
  bool sound = open != text.npos && close != text.npos && close > open + 1 &&
               text.size() - (close - open + 1) <= 1 &&
               std::all_of(text.begin(), text.end(), [](char letter) {
                 return letter == '[' || letter == ']' || (letter >= 'a' && letter <= 'z');
               });
  if (!sound) return data.Expect("a carved word and the letter that it lacks, such as \"g[low]\"");
  // "g[low]" gives carved "low", missing "g" and missing_first true; "[low]" lacks nothing.
  out.carved = text.substr(open + 1, close - open - 1);
  out.missing_first = open > 0;
  out.missing = text.substr(0, open) + text.substr(close + 1);
}

void CarvedWord::Create() {
  std::vector<Ref<Object>> stones;
  // One space less, since there are fewer spaces than letters: three letters of width 1 make 3.2,
  // and the first one's middle is at -1.1.
  float width = -kBetween;
  auto width_of = [](const Object& stone) {
    return stone.Child("02_letterTrigger")->Get<BoxCollider>()->size.x;
  };
  for (char letter : word.carved) {
    Ref<Object> stone = Instantiate(Load<Template>(std::string("carved/") + letter));
    stones.push_back(stone);
    width += width_of(*stone) + kBetween;
  }
  half_width_ = width / 2;
  float left = -half_width_;
  for (const Ref<Object>& stone : stones) {
    float half = width_of(*stone) / 2;
    stone->SetParent(&object(), Keep::LocalPose);
    stone->transform().SetLocalPosition(vec2(left + half, kBaseline));
    left += 2 * half + kBetween;
    if (!solid) stone->Child("letter_body")->SetLayer(World::ignoreCollisions);
    letters.push_back(stone->GetBelow<Letter>(Include::Everything));
    if (silent) letters.back()->addLetterToWc = false;
  }
  if (word.missing.empty()) return;
  // An empty entry holds the missing letter's place, so "g[low]" has four entries, the first of
  // them null.
  letters.insert(word.missing_first ? letters.begin() : letters.end(), nullptr);
  gap = &MakeObject("gap", &object())->transform();
  OpenGap(kUsualHalf);
  // Needs OpenGap first, since it reads where the gap is.
  if (Ref<BoxCollider> door = object().Get<BoxCollider>())
    door->SetOffset(vec2(gap->local_position()));
}

// With a half width of 1.6 and the usual letter, the gap's middle is 2.6 to the side.
void CarvedWord::OpenGap(float half_of_letter) {
  float side = word.missing_first ? -1.0f : 1.0f;
  gap->SetLocalPosition(vec2(side * (half_width_ + kBetween + half_of_letter), kBaseline));
}

// Only for a word that lacks a letter, and after Create: otherwise there is no gap to move.
void CarvedWord::MakeRoom(const LetterBehaviour& letter) { OpenGap(letter.halfscale.x); }
