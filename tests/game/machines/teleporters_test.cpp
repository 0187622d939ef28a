/*
 * Lays letters on a row of three teleporters and checks when they are sent, where they come out
 * and what state they are left in. Row overrides TeleportFinished to note the word that has
 * arrived, and the tests fetch it with Take. Later tests use the same machinery inside an
 * absorption tank, whose row is busy from the call for a monster until that is swallowed or driven
 * off. The last one plays thousands of random frames and then checks that each letter is still
 * there and free.
 */
#include <random>

#include "engine/graphics/text_mesh.h"
#include "game/machines/absorption_tank.h"
#include "game/machines/doom_tube.h"
#include "game/machines/teleporter.h"
#include "game/machines/teleporter_configurator.h"
#include "game/play/hero.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// Notes when its letters have arrived.
struct Row : TeleporterConfigurator {
  void TeleportFinished() override {
    std::string word;
    // Goes by the order of the slots, with a dash for an empty one, so a letter lost on the way
    // shows up as a gap in the word.
    for (const Ref<Teleporter>& slot : teleporters)
      word += slot->thisLetterBehaviour ? slot->thisLetterBehaviour->letterScript->thisLetter : "-";
    Happens(word);
  }
  BOOST_DESCRIBE_CLASS(Row, (TeleporterConfigurator), (), (), ())
};

COMPONENTS(Row);

struct TeleportersTest : LetterStage {
  static constexpr float kApart = 3;

  TeleportersTest() {
    Ref<Object> object = MakeObject("row");
    // Inactive until its fields are set, so that the row starts up with this slot, count, distance
    // and exit instead of its defaults.
    object->SetActive(false);
    row = object->Add<Row>();
    row->slot = Load<Template>("machines/teleporter");
    row->count = 3;
    row->apart = kApart;
    row->exit = {15, 0};
    object->SetActive(true);
    Play(0.1f);
  }
  Ref<LetterBehaviour> Lay(const char* letter, int slot) {
    // The slots are at -3, 0 and 3, and a letter is laid 0.6 to the right of its own: slot 0 gives
    // -2.4. A letter that has been drawn in can so be told from one that merely lies there.
    Ref<LetterBehaviour> made =
        MakeLetter(letter, {static_cast<float>(slot - 1) * kApart + 0.6f, kAtRest + 0.2f});
    Play(0.5f);
    return made;
  }
  static float x(const Ref<LetterBehaviour>& letter) { return letter->transform().position().x; }

  Ref<TeleporterConfigurator> row;
};

TEST_F(TeleportersTest, SendWhatLiesOnAllOfThem) {
  Ref<LetterBehaviour> c = Lay("c", 0), t = Lay("t", 2);
  Play(1);
  EXPECT_NEAR(x(c), -2.4f, 0.1f) << "one of them is empty";

  // Set before the last slot is filled, or the full row could leave at once.
  World::letterBeingTouched = &c->transform();
  Ref<LetterBehaviour> a = Lay("a", 1);
  Play(1);
  EXPECT_NEAR(x(c), -2.4f, 0.1f) << "he still holds it";
  World::letterBeingTouched = nullptr;
  WordCraft::usingScrambler = true;
  Play(1);
  EXPECT_NEAR(x(c), -2.4f, 0.1f) << "his board hasn't laid them into their new order yet";
  WordCraft::usingScrambler = false;

  // A busy row still draws its letters to the middle of their slots, here from -2.4 to -3, but
  // doesn't send them.
  row->SetTeleporterBusy();
  Play(1);
  EXPECT_NEAR(x(c), -3, 0.05f);
  EXPECT_EQ(row->object().GetBelow<Teleporter>()->GetLetterCharacter(), "c");
  EXPECT_EQ(Take(), "");

  row->SetTeleporterNotBusy();
  Play(1.2f);
  EXPECT_EQ(Take(), "cat\n");
  // Letters keep their distance from the middle of the row: with the exit at 15, c comes out at 15
  // - 3 and t at 15 + 3.
  EXPECT_NEAR(x(c), 12, 0.1f);
  EXPECT_NEAR(x(t), 18, 0.1f);
  EXPECT_FALSE(a->taken || a->thisRigisbody2D->kinematic);
  Play(1);
  EXPECT_TRUE(row->AllTeleportersAreFree());
  EXPECT_EQ(Take(), "");
}

// The nearer one goes, and the other makes room. A letter that dies on its way holds nothing up.
TEST_F(TeleportersTest, GoOnWhateverHappensToTheirLetters) {
  Lay("c", 0);
  Ref<LetterBehaviour> a = Lay("a", 1), t = Lay("t", 2);
  Play(0.9f);
  Destroy(a->originalParent->object());
  Play(1.5f);
  // Which word is noted is left open, as one of its letters has died; that the row finishes at all
  // is what counts. The second word then shows that its slots are free again.
  EXPECT_NE(Take(), "");
  EXPECT_NEAR(x(t), 18, 0.2f);
  Lay("d", 0);
  Lay("o", 1);
  Lay("g", 2);
  Play(2.5f);
  EXPECT_EQ(Take(), "dog\n");
}

TEST_F(TeleportersTest, LeaveNothingBehindWhenTheyGo) {
  // Switching off comes first, because the row has to live on for the second round.
  for (bool for_good : {false, true}) {
    Ref<LetterBehaviour> c = Lay("c", 0), a = Lay("a", 1), t = Lay("t", 2);
    Play(0.8f);
    ASSERT_TRUE(c->taken) << "it is on its way";
    if (for_good) Destroy(row->object());
    else row->object().SetActive(false);
    Play(0.5f);
    for (const Ref<LetterBehaviour>& letter : {c, a, t}) {
      EXPECT_FALSE(letter->taken || letter->thisRigisbody2D->kinematic);
      EXPECT_GT(x(letter), 10);
      // Out of the way, so that the next round's letters don't land on these.
      letter->transform().Translate({0, 50});
    }
    if (!for_good) row->object().SetActive(true);
  }
}

// He leans on what he has brought, and doesn't know that it is waited for.
struct BroughtLettersTest : HeroStage {};

TEST_F(BroughtLettersTest, AreTakenOutOfAHandThatStandsStill) {
  Ref<LetterBehaviour> a = MakeLetter("a", {place().x + 1.6f, kAtRest});
  Ref<Object> slot =
      Instantiate(Load<Template>("machines/teleporter"), {a->transform().position().x + 3, 0, 0});
  Ref<Object> row = MakeObject("row"), exit = MakeObject("exit", row);
  exit->transform().SetPosition(vec2(30, 1));
  // The exit already hangs below the row here, as this call gives the slots their destination.
  row->Add<TeleporterConfigurator>().ConfigureTeleporters({slot});
  Press("Space");
  Pass(2);
  EXPECT_EQ(hero->pullLetter, &a->transform()) << "it isn't there yet";
  // Pushes the letter towards the slot, 3 units from where it lay. He never lets go himself, so an
  // empty pullLetter afterwards means that the teleporter took it from him.
  Hold("D", 0.6f);
  Pass(0.2f);
  EXPECT_EQ(hero->pullLetter, &a->transform());
  Pass(3);
  EXPECT_FALSE(hero->pullLetter);
  EXPECT_GT(a->transform().position().x, 20);
}

TEST_F(TeleportersTest, ComeOutAtWhatHangsBelowTheirRow) {
  Ref<Object> other = MakeObject("other row"), slot = Instantiate(row->slot, {0, 30, 0});
  Ref<Object> place = MakeObject("place", other);
  other->Add<TeleporterConfigurator>().ConfigureTeleporters({slot});
  EXPECT_TRUE(slot->Get<Teleporter>()->teleportPosition == &place->transform());
}

TEST_F(TeleportersTest, ObeyCalls) {
  const Teleporter& slot = *row->object().GetBelow<Teleporter>();
  Animator& clips = *slot.object().Get<Animator>();
  // The number is a delay: the slot is still active right after the call and inactive 0.6 seconds
  // later.
  row->object().Send("EnableTeleportersIn", 0.5f, false);
  EXPECT_TRUE(slot.teleporterActive);
  Play(0.6f);
  EXPECT_FALSE(slot.teleporterActive);
  row->object().Send("EnableTeleporters", true);
  EXPECT_TRUE(slot.teleporterActive);

  row->object().Send("AllTeleportersGoToBusy", 0.5f);
  Play(0.6f);
  EXPECT_TRUE(clips.GetBool("teleport_busy"));
  EXPECT_FALSE(row->teleportIsBusy) << "it only looks like it";
  row->object().Send("AllTeleportersGoToNotBusy");
  row->object().Send("TeleporterBusy", true);
  EXPECT_FALSE(clips.GetBool("teleport_busy"));
  EXPECT_TRUE(row->teleportIsBusy) << "and now one doesn't see it";
}

TEST_F(TeleportersTest, LookEmptyWhenTheyAre) {
  Ref<LetterBehaviour> c = Lay("c", 0);
  const Animator& clips = *row->object().GetBelow<Animator>();
  EXPECT_TRUE(clips.GetBool("teleport_queue"));
  // The letter dies while the slots are off, so its leaving may pass unnoticed; the queue flag has
  // to be right again once they are on.
  row->EnableTeleporters(false);
  Destroy(c->originalParent->object());
  Play(0.1f);
  row->EnableTeleporters(true);
  Play(0.1f);
  EXPECT_FALSE(clips.GetBool("teleport_queue"));
}

// It eats by itself, and what it swallows may look other than what marched in.
TEST_F(TeleportersTest, FeedATankThatIsBusyWithItself) {
  Ref<Object> thing = Instantiate(Load<Template>("chapter3/tank"), {0, 40, 0});
  TeleportIntoAbsorptionTank& tank = *thing->Get<TeleportIntoAbsorptionTank>();
  tank.mMoveSpeed = 1;
  // Only the second monster has an entry of its own here: the first is null, and the list ends
  // before the third. All three rounds must still have a word to swallow.
  tank.mMonstersToSpawnAbsoption = {nullptr, Load<Template>("chapter3/shadow/doom")};
  auto& clips = MakeObject("clips")->Add<TeleportIntoAbsorptionTankAnimationEvents>();
  clips.teleportIntoAbsorptionTank = tank;
  // The tank's own clips stand still, so the events come only from the calls below and in their
  // order.
  thing->Get<Animator>()->SetEnabled(false);
  const TeleporterConfigurator& tubes = *tank.teleporterConfiguratorDoomTube;
  clips.object().Send("CheckToSpawnMonster");
  EXPECT_FALSE(tubes.teleportIsBusy) << "it sleeps";
  thing->Send("Activate");
  for (const char* swallowed : {"hate", "doom", "fear"}) {
    clips.object().Send("CheckToSpawnMonster");
    EXPECT_TRUE(tubes.teleportIsBusy);
    Play(1.2f);
    clips.object().Send("StartAbsorption");
    EXPECT_EQ(thing->GetBelow<TextMesh>()->text, swallowed);
    clips.object().Send("AbsorbtionFinished");
    EXPECT_FALSE(tubes.teleportIsBusy);
    Play(0.1f);
  }
}

TEST_F(TeleportersTest, FeedHisWordToATankBeforeWhoMarchesThere) {
  Ref<Object> thing = Instantiate(Load<Template>("chapter3/tank"), {0, 40, 0});
  TeleportIntoAbsorptionTank& tank = *thing->Get<TeleportIntoAbsorptionTank>();
  const TeleporterConfigurator& tubes = *tank.teleporterConfiguratorDoomTube;
  tank.Activate();
  Play(0.1f);
  tank.CheckToSpawnMonster();
  Play(1);
  EXPECT_TRUE(tubes.teleportIsBusy);
  Ref<Object> shadow = thing->GetBelow<TextMesh>()->object();
  float came = shadow->transform().position().x;
  vec3 slot = thing->GetBelow<Teleporter>()->transform().position();
  // Dropped from one unit above the tank's slot while the shadow is still on its way. The row must
  // be free again half a second later, with the shadow going back to where it came from until it
  // is gone.
  Instantiate(Load<Template>("letters/c"), slot + vec3(0, 1, 0));
  Play(0.5f);
  EXPECT_FALSE(tubes.teleportIsBusy);
  EXPECT_LT(shadow->transform().position().x, came);
  Play(2);
  EXPECT_FALSE(shadow);
}

// Whoever marches in there is a picture, also if he would kill anywhere else.
TEST_F(TeleportersTest, FeedATankThatTakesWhatLives) {
  Ref<Object> thing = Instantiate(Load<Template>("chapter3/tank"), {0, 40, 0});
  TeleportIntoAbsorptionTank& tank = *thing->Get<TeleportIntoAbsorptionTank>();
  tank.mMonstersToSpawnIdle = {Load<Template>("monsters/doom")};
  tank.Activate();
  tank.CheckToSpawnMonster();
  Ref<Object> doom = thing->Child("doom(Clone)");
  vec3 far_away = doom->transform().position();
  Play(2);
  EXPECT_GT(doom->transform().position().x, far_away.x + 10);
  // Include::Everything also finds parts that are switched off, so no collider of the monster is
  // passed over.
  for (const Ref<Collider>& part : doom->GetAllBelow<Collider>(Include::Everything))
    EXPECT_FALSE(part->active()) << part->object().path();
  EXPECT_EQ(faults, std::vector<std::string>());
}

// Somebody pushes, lifts and drops them, and switches the row as he likes. None is ever lost.
TEST_F(TeleportersTest, LoseNothing) {
  std::vector<Ref<LetterBehaviour>> letters = {Lay("c", 0), Lay("a", 1), Lay("t", 2)};
  // A fixed seed gives the same run each time, so a failure can be repeated.
  std::mt19937 chance(7);
  int arrivals = 0;
  for (int i = 0; i < 10000; ++i) {
    Ref<LetterBehaviour> letter = letters[chance() % letters.size()];
    // Eight of the 60 numbers do something; with the others the frame just passes, which leaves
    // the row time to finish its work between two disturbances.
    switch (chance() % 60) {
      case 0: row->SetTeleporterBusy(); break;
      case 1: row->SetTeleporterNotBusy(); break;
      case 2: row->EnableTeleporters(false); break;
      case 3: row->EnableTeleporters(true); break;
      case 4: World::letterBeingTouched = &letter->transform(); break;
      case 5: World::letterBeingTouched = nullptr; break;
      case 6: letter->thisRigisbody2D->AddImpulse({chance() % 2 ? 9.0f : -9.0f, 6}); break;
      case 7:  // he brings them back
        // Only free letters more than 5 units from the middle are fetched, so one that is being
        // sent or still lies at the row isn't disturbed.
        for (int slot = 0; slot < 3; ++slot)
          if (!letters[slot]->taken && std::abs(x(letters[slot])) > 5)
            letters[slot]->transform().SetPosition(
                vec2(static_cast<float>(slot - 1) * kApart + 0.5f, 2));
        break;
      default: break;
    }
    Frames(1);
    arrivals += Take().empty() ? 0 : 1;
  }
  // Makes sure that the row has really sent letters; otherwise the checks below would prove
  // little.
  EXPECT_GT(arrivals, 5);
  World::letterBeingTouched = nullptr;
  // A busy row sends nothing new, so two seconds are enough for whatever is still under way to
  // end.
  row->SetTeleporterBusy();
  Play(2);
  for (const Ref<LetterBehaviour>& letter : letters) {
    ASSERT_TRUE(letter);
    EXPECT_FALSE(letter->taken || letter->thisRigisbody2D->kinematic);
    // A journey that was broken off must not leave the sprite shrunk or stretched.
    EXPECT_EQ(letter->letterSprite->transform().local_scale().x, 1);
  }
}

}  // namespace
