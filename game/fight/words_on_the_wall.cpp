// All good words of four letters, worn by hands. Those that his board has letters for glow: always
// in the first phase, in the second whenever the Maw opens its mouth, and in the third only when he
// has found none.
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/fight_events.h"
#include "game/machines/use_machine.h"

namespace {

constexpr Color kWorn{0.106f, 0.102f, 0.082f, 0.24f}, kGlows{1, 0.745f, 0.27f, 0.9f};
constexpr float kFades = 1.5f;               // a share, a second
constexpr int kWon = 4;                      // phase: all of them do
constexpr std::string_view kHang = "gjpqy";  // below the line

class WordsOnTheWall : public Component {
 public:
  Loaded<Template> letter;
  int columns = 5;
  vec2 apart{5.2f, 1.7f};
  float scale = 0.5f, gap = 0.07f;  // of letters, and between them

  void Start() override {
    for (const std::string& word : FenrirFight::GoldenWords()) Write(word);
  }

  void Frame() override {
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    const std::string& letters = fight->useMachine->allowedLetterStrings();
    bool reads = fight->useMachine->machineActive && CanBeRead(*fight);
    for (Word& word : words_) {
      bool glows = fight->wallIsLit || fight->phase() == kWon ||
                   (reads && word.text.find_first_not_of(letters) == word.text.npos);
      float light = MoveTowards(word.light, glows, kFades * Time::delta());
      if (light == word.light) continue;
      word.light = light;
      for (const Ref<SpriteRenderer>& letter : word.letters)
        letter->color = Lerp(kWorn, kGlows, light);
    }
  }

 private:
  struct Word {
    std::string text;
    std::vector<Ref<SpriteRenderer>> letters;
    float light = 0;
  };

  static bool CanBeRead(const FenrirFight& fight) {
    if (fight.phase() == 2) return fight.IsEating();
    return fight.phase() == 1 || fight.playerCreatesWord->foundNone;
  }

  void Write(const std::string& text) {
    int number = static_cast<int>(words_.size());
    vec2 place = apart * vec2(number % columns, -(number / columns));
    Word word{text};
    const Bounds& line = Load<Sprite>("letters/o")->bounds();
    for (char character : text) {
      Ref<Object> written = Instantiate(letter);
      written->SetParent(object(), Keep::LocalPose);
      SpriteRenderer& picture = *written->Get<SpriteRenderer>();
      picture.sprite = Load<Sprite>(std::string("letters/") + character);
      picture.color = kWorn;
      const Bounds& shape = picture.sprite->bounds();
      float hangs = kHang.find(character) == kHang.npos ? 0 : shape.size().y - line.size().y;
      written->transform().SetLocalPosition(place - scale * vec2(shape.min.x, shape.min.y + hangs));
      written->transform().SetLocalScale(vec3(scale, scale, 1));
      place.x += shape.size().x * scale + gap;
      word.letters.emplace_back(picture);
    }
    words_.push_back(std::move(word));
  }

  std::vector<Word> words_;

  BOOST_DESCRIBE_CLASS(WordsOnTheWall, (Component), (letter, columns, apart, scale, gap), (), ())
};

COMPONENTS(WordsOnTheWall);

}  // namespace
