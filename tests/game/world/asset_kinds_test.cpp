/*
 * Takes each kind of asset through the life of its word: spelled, broken, spelled again, and
 * spelled once more after the thing was destroyed and made anew. One template serves for all
 * kinds, with the same clips, lamps and child, so that the rows differ by what the kind does with
 * them. Seen presses the outcome into one line of text, which is compared with the line in the
 * row. WordCraft must know the word and the thing before letters are spelled, so the constructor
 * of the fixture sees to both.
 */
#include "engine/graphics/line_renderer.h"
#include "game/words/word_switches.h"
#include "tests/game/words/word_stage.h"

namespace {

// Whatever a thing can ask for; it notes what it is told.
struct Machine : Component {
  void ActivateCensor(bool on) { Happens("looks ", on); }
  void GasActive(bool on) { Happens("gas ", on); }
  void ActivateMove(bool on) { Happens("moves ", on); }
  // Takes the call without a note, so no row has to expect it.
  void GotToMove(bool) {}
  void PlayMoveSound() { Happens("rattles"); }
  void PlayStopMoveSound() { Happens("clanks"); }
  void Solid(bool on) { Happens("solid ", on); }
  void ReleaseRigidBodys() { Happens("bridge falls"); }
  void DeactivateInfinityRoom() { Happens("room ends"); }
  void Execute() { Happens("cinematic"); }
  void ReplaceAsset() { Happens("stays cut"); }
  // Boost.Describe can list just what is named here, so a new method must be added to this list
  // too before it can be found by its name.
  BOOST_DESCRIBE_CLASS(Machine, (Component),
                       (ActivateCensor, GasActive, ActivateMove, GotToMove, PlayMoveSound,
                        PlayStopMoveSound, Solid, ReleaseRigidBodys, DeactivateInfinityRoom,
                        Execute, ReplaceAsset),
                       (), ())
};
COMPONENTS(Machine);

// What is seen while the word stands, when it breaks, and when it is spelled again.
struct Row {
  const char* kind;
  // One line of Seen for each of the three steps. The first is used again after the respawn.
  const char* seen[3];
  // The same word is given to WordCraft and spelled by the test. Only crush_chapter_2 brings
  // another, "slow".
  const char* word = "up";
};
// GoogleTest finds this by the type of its argument and shows the kind when a row fails, where it
// would otherwise print the bytes of the struct.
void PrintTo(const Row& row, std::ostream* out) { *out << row.kind; }

struct AssetKindsTest : WordStage, testing::WithParamInterface<Row> {
  AssetKindsTest() {
    // The one way between states leads from rest to forth, when activate is set. Nothing leads to
    // back, so an animator that is found there was sent to it directly, and "forth" without
    // "+activate" means that the flag was dropped while the state stayed.
    Give(
        "animations/thing.json",
        R"({"parameters": {"activate": false, "activateElectricity": false, "reload": false, "up": false, "down": false}, "states": {
      "rest": {"to": {"forth": "activate"}},
      "forth": {"curves": {"lamp/scale": {"0": 1, "1": 2}}},
      "back": {"curves": {"lamp/scale": {"0": 2, "1": 1}}}}})");
    // Both lamps begin asleep, so a lamp in the line of Seen was woken by the asset. The kind is
    // the one part that changes from row to row.
    Give("templates/thing.json", Log::Join(R"({"name": "thing", "Animator": {"controller": "thing"},
      "Machine": {}, "LineRenderer": {"enabled": false}, "WcToJustWordsSwitcher": {},
      "Assets": {"assetType": ")",
                                           GetParam().kind, R"(", "animationStates": ["forth"],
        "reverseAnimationStates": ["back"], "triggerObjects": ["lamp", "dark lamp"],
        "childAssets": ["other"]},
      "children": [
        {"name": "slots", "children": [{"name": "0", "children": [{"name": "a"}]},
          {"name": "1", "children": [{"name": "b"}]}, {"name": "2", "children": [{"name": "c"}]},
          {"name": "3", "children": [{"name": "d"}]}]},
        {"name": "lamp", "active": false}, {"name": "dark lamp", "active": false},
        {"name": "other", "Thing": {}}]})"));
    Give("templates/particles/press_machine_door_particles.json", "{}");
    // WordCraft is handed this very object in the next line, so it must be made first.
    thing = MakeThing();
    WordCraft::ConfigureSegment({GetParam().word}, {thing}, {});
  }
  static Ref<Object> MakeThing() { return Instantiate(Load<Template>("thing")); }

  // Checks the words and leaves the animator 10 frames to follow, then writes its state and after
  // it whatever is not as usual: flags that are set, a speed other than 1, lamps that are awake,
  // rain. So "forth x0" is the state forth, halted, and "rest lamp" is the state rest with one
  // lamp awake.
  std::string Seen() {
    Frames(1);
    Take();
    words->CheckWordCrafts();
    Frames(10);
    Ref<Animator> animator = thing->Get<Animator>();
    std::string seen = animator->state();
    for (const char* flag : {"activate", "activateElectricity", "reload", "up", "down"})
      if (animator->GetBool(flag)) seen += Log::Join(" +", flag);
    if (animator->speed != 1) seen += Log::Join(" x", animator->speed);
    for (const char* lamp : {"lamp", "dark lamp"})
      if (thing->Child(lamp)->active()) seen += Log::Join(" ", lamp);
    if (World::raining) seen += " rain";
    // The calls come in the order in which they were noted and are then forgotten, so each line
    // has those since the last one. Thus escape lets its bridge fall in the first line and not in
    // the third.
    for (std::string& line : happened) seen += ", " + line;
    happened.clear();
    return seen;
  }

  Ref<Object> thing;
};

TEST_P(AssetKindsTest, ActsWithItsWord) {
  auto letters = Spell(GetParam().word, {1, 0});
  EXPECT_EQ(Seen(), GetParam().seen[0]);
  // Taking one letter 80 away is enough to break the word. The letter may be gone by now, and then
  // nothing is moved and the row tells what is left to see.
  if (letters[0]) Move(*letters[0], {80, 0});
  EXPECT_EQ(Seen(), GetParam().seen[1]);
  if (letters[0]) Move(letters, {1, 0});
  EXPECT_EQ(Seen(), GetParam().seen[2]);

  // He dies: the world makes it anew, and the letters come back.
  for (const Ref<Letter>& letter : letters)
    if (letter) Destroy(letter->letterBehaviour->originalParent->object());
  // WordCraft was set up with the old thing, so the new one has to be passed on to it before the
  // word is spelled again.
  Destroy(thing);
  thing = MakeThing();
  WordCraft::PassRespawnedAssets({thing});
  WordCraft::ResetAllowedWords();
  Frames(1);
  Spell(GetParam().word, {1, 0});
  // A new thing starts from the beginning and does not go on where the old one was:
  // ping_pong_reverse ended with back and must show forth again, and escape drops its bridge a
  // second time.
  EXPECT_EQ(Seen(), GetParam().seen[0]);
  EXPECT_EQ(faults, std::vector<std::string>());
}

// The kind becomes the name of the test, so it must be unique and made of letters, digits and
// underscores. Some rows remember what went before: ping_pong_reverse turns round with each
// spelling, so its third line is back and not forth, and load_machine wakes its lamp at the second
// spelling. Others, such as door and eater, do not mind that the word breaks.
INSTANTIATE_TEST_SUITE_P(
    Kinds, AssetKindsTest,
    testing::Values(
        Row{"empty", {"rest", "rest", "rest"}},
        Row{"simple",
            {"forth +activate lamp dark lamp", "forth lamp dark lamp",
             "forth +activate lamp dark lamp"}},
        Row{"simple_Cinematic_Camera",
            {"forth +activate, cinematic", "forth +activate", "forth +activate, cinematic"}},
        Row{"bossfight", {"forth +activate", "forth", "forth +activate"}},
        Row{"reverse_electricity",
            {"forth +activate +activateElectricity", "back +activate",
             "forth +activate +activateElectricity"}},
        Row{"reverse", {"forth +activate", "back +activate", "forth +activate"}},
        Row{"patient_reverse", {"forth +activate", "back +activate", "forth +activate"}},
        Row{"animator_speed", {"forth", "forth x0", "forth"}},
        Row{"rotor", {"forth +activate", "forth x0", "forth +activate"}},
        Row{"reverse_with_continue",
            {"forth +activate, other on: up -", "back +activate, other on: up -",
             "forth +activate, other on: up -"}},
        Row{"ping_pong_reverse", {"forth +activate", "back", "back +activate"}},
        Row{"drain", {"forth +activate", "forth rain", "forth +activate"}},
        Row{"escape",
            {"forth +activate, bridge falls, room ends", "forth +activate", "forth +activate"}},
        Row{"toggle", {"forth +activate", "forth", "forth +activate"}},
        Row{"toggle_censor",
            {"forth +activate, looks true", "forth, looks false", "forth +activate, looks true"}},
        Row{"censor",
            {"forth +activate, looks true", "forth, looks false", "forth +activate, looks true"}},
        Row{"spans", {"rest lamp", "rest x0 dark lamp", "rest lamp"}},
        Row{"double_spans", {"rest +up lamp", "rest x0 dark lamp", "rest +up lamp"}},
        Row{"multiple", {"rest, other on: up -", "rest, other off: up -", "rest, other on: up -"}},
        Row{"gas_cloud", {"rest x0, gas true", "rest x0, gas false", "rest x0, gas true"}},
        Row{"feed_mashine", {"forth +activate", "forth", "forth +activate"}},
        Row{"eater", {"forth +activate", "forth +activate", "forth +activate"}},
        Row{"shoot_machine",
            {"rest, moves true, rattles", "rest, moves false, clanks",
             "rest, moves true, rattles"}},
        Row{"load_machine", {"rest +reload", "rest +reload", "rest +reload lamp"}},
        Row{"crush_chapter_2", {"rest x0.2", "rest", "rest x0.2"}, "slow"},
        Row{"split_machine", {"forth +activate", "back +activate", "forth +activate"}},
        Row{"animation_container", {"forth +activate", "forth +activate", "forth +activate"}},
        Row{"door", {"forth +activate", "forth +activate", "forth +activate"}},
        Row{"solid_wall", {"rest, solid true", "rest, solid false", "rest, solid true"}},
        Row{"past_pillar", {"rest +up", "rest +up", "rest +up"}},
        Row{"moving_cut_lift", {"rest +up", "rest", "rest +up"}},
        Row{"wcs_as_bools", {"rest +up", "rest", "rest +up"}},
        Row{"CutRope", {"rest lamp, stays cut", "rest lamp", "rest lamp"}}),
    [](const auto& row) { return row.param.kind; });

}  // namespace
