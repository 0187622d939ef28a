// The kinds of things that words drive: one row for each, and below the table what takes more than
// a line. Machines, monsters and water are called by name, so a kind works with whoever answers.
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particles.h"
#include "engine/physics/hinge_joint.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/flow/menu.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/ambient.h"
#include "game/sound/ambient_setup.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/words/word_switches.h"
#include "game/world/assets.h"
#include "game/world/world.h"
#include "game/world/world_triggers.h"

using myClasses::TellFirst, myClasses::TellFirstInScene;

namespace {

// Seconds, and volumes a second.
constexpr float kRainStopsAfter = 0.3f, kRainReturnsAfter = 0.7f;
// Added to the volume over each second: rain at 0.6 is silent after 2 seconds, and from silence it
// is back at 0.6 after 3.
constexpr float kRainFadesOut = 0.3f, kRainFadesIn = 0.2f;
constexpr float kMusicReturns = 0.142f, kMusicGoes = 10;
constexpr float kLineAppearsAfter = 1;
constexpr float kHatchOpensAfter = 0.5f, kLoads = 5, kRestsAfterLoading = 1;
constexpr float kLetterFallsAfter = 0.3f;
constexpr float kWordIsPlainAfter = 1;
constexpr float kFightBeginsAfter = 3;

constexpr float kSlow = 0.2f;          // of a crusher's speed
constexpr float kDoorReach = 4;        // a door takes only words that are so near
constexpr vec2 kRopeSwings{200, 100};  // the force on it when it is cut
// Counted from 0, so this is the sixth child; a rope with five or fewer leaves no end behind.
constexpr int kRopeEnd = 5;            // what is left of it: its place below the thing

}  // namespace

// The behaviour of things, chosen by kind: a row of kAll names the functions, and they work on the
// Assets they are handed. No state is kept here. What a thing must remember between two calls
// stands in the thing itself, as alreadyDone, assetActivated and rain_speed_ do. Being nested in
// Assets, these functions may use its private members.
struct Assets::Kinds {
  struct Kind {
    AssetType type;
    // Its word is spelled, or broken. Levers have no word.
    void (*act)(Assets& thing, bool on, const std::string& word);
    // Null where a kind needs no preparation; BeginKind tests it before the call.
    void (*begin)(Assets& thing) = nullptr;  // before its first frame
  };
  // The lookups at the end of the file use the AssetType as an index and do not compare the type
  // in the row. So the rows must keep the order of the enumerators: one put in at the wrong place
  // would give later kinds the behaviour of a neighbour.
  static const Kind kAll[];

  // ---- what several kinds share

  static void SetFlag(const Assets& thing, const std::string& name, bool on) {
    // A thing without an animator is passed over, so a kind can still do the rest of its work,
    // such as switching objects.
    if (thing.myAnimator) thing.myAnimator->SetBool(name, on);
  }
  // The animator's own parameter is the memory here, so toggling and reversing follow what the
  // controller has, not a copy. Without an animator the answer is false.
  static bool IsActive(const Assets& thing) {
    return thing.myAnimator && thing.myAnimator->GetBool("activate");
  }
  static void SetSpeed(Assets& thing, float speed) {
    if (thing.myAnimator) thing.myAnimator->speed = speed;
  }
  static void Freeze(Assets& thing) { SetSpeed(thing, 0); }

  // The pose is chosen before the speed goes to 0. With defaultStateStartTime at 0.5 the thing
  // waits halfway through its first state, and runs on from there once its word sets the speed to
  // 1.
  static void BeginFrozen(Assets& thing) {
    if (thing.myAnimator && !thing.animationStates.empty())
      thing.myAnimator->Play(thing.animationStates[0], thing.defaultStateStartTime);
    Freeze(thing);
  }

  // Forwards or back, from wherever it stands. The first time its controller knows the way.
  static void Reverse(Assets& thing, bool forwards) {
    if (!thing.myAnimator) return;
    Animator& animator = *thing.myAnimator;
    // Until "activate" is set, the thing has never gone forwards: there is nothing to take back,
    // and the way out is left to the controller's own transition instead of Play.
    if (!IsActive(thing)) {
      if (!forwards) return;
      animator.SetBool("activate", true);
      animator.SetInt("animationIndex", 0);
      return;
    }
    const auto& states = forwards ? thing.animationStates : thing.reverseAnimationStates;
    // A second call to go back, while the way back is already playing, must not mirror the time
    // again, or the thing would jump. Only the first state of either list is used.
    if (states.empty() || (!forwards && animator.state() == states[0])) return;
    float time = animator.time();
    // The two clips are taken as mirror images, so the time is turned round to keep the pose:
    // broken off at 0.3, the way back begins at 0.7. A time of 0, or of 1 and more, means that the
    // clip stands at an end, and the other one begins at 0.
    animator.Play(states[0], time > 0 && time < 1 ? 1 - time : 0);
  }
  static void ReverseWithContinue(Assets& thing, bool forwards) {
    // A kept thing ignores the break, and assetActivated keeps its value too. ContinueKind relies
    // on that: it is false only if the thing really was sent back, or never sent at all.
    if (!forwards && thing.keepActivated) return;
    Reverse(thing, forwards);
    thing.assetActivated = forwards;
  }

  static void TellChildren(Assets& thing, bool on, const std::string& word) {
    for (const Ref<Assets>& child : thing.childAssets)
      if (child) child->ActivateAsset(on, word, nullptr);
  }

  // An index past the end or an empty entry is ignored, so a template may give fewer objects than
  // its kind can switch.
  static void SwitchObject(Assets& thing, size_t index, bool on) {
    if (index < thing.triggerObjects.size() && thing.triggerObjects[index])
      thing.triggerObjects[index]->SetActive(on);
  }
  // Object 0 is on while the thing runs and object 1 while it stands, so the two are switched
  // against each other.
  static void RunWithLights(Assets& thing, bool on, const std::string&) {
    SetSpeed(thing, on ? 1 : 0);
    SwitchObject(thing, 0, on);
    SwitchObject(thing, 1, !on);
  }

  // Containers take letters with forGood true, doors with false. Nothing here sets "activate"
  // back.
  static void TakeLettersIn(Assets& thing, bool forGood) {
    SetFlag(thing, "activate", true);
    WordCraft::Instance()->WordCraftAndParentToAnimationContainers(thing.object(), thing.hWcI, 0,
                                                                   true, false, forGood);
  }

  static void MakeWordPlain(Assets& thing) {
    if (Ref<WcToJustWordsSwitcher> switcher = thing.object().GetBelow<WcToJustWordsSwitcher>())
      switcher->Run(switcher->KeepActivatedAndSwitchtoJustWordsAfterTime(kWordIsPlainAfter));
  }

  // The message goes out at once in both directions, but the line waits a second before it
  // appears; when it is switched off it does not wait.
  static void Look(Assets& thing, bool on) {
    thing.object().Send("ActivateCensor", on);
    thing.Run(ShowLine(thing, on));
  }
  static Routine ShowLine(Ref<Assets> thing, bool on) {
    if (on) co_await Seconds(kLineAppearsAfter);
    if (Ref<LineRenderer> line = thing->object().Get<LineRenderer>()) line->SetEnabled(on);
  }

  // ---- what single kinds do

  // A passage lets the music of the last chapter in.
  static void LetMusicIn() {
    // Tracks 0 and 1 fade out and track 2 fades in. A scene without this ambience skips that and
    // still gets its music.
    Ref<Object> ambience = FindTagged("ambient_audio");
    if (Ref<AudioVolumes> tracks = ambience ? ambience->Get<AudioVolumes>() : nullptr)
      for (int track : {0, 1, 2}) tracks->Fade(track, track == 2);
    Menu::PlayMusicDeaf();
    Menu::MusicVolumeUp(true, kMusicReturns);
  }

  // World::raining changes at once, while the sound follows later: TurnRain waits and then only
  // sets a speed, and FadeRain moves the volume by it.
  static void Drain(Assets& thing, bool on, const std::string&) {
    SetFlag(thing, "activate", on);
    thing.Run(TurnRain(thing, !on));
    World::raining = !on;
  }
  static Routine TurnRain(Ref<Assets> thing, bool up) {
    co_await Seconds(up ? kRainReturnsAfter : kRainStopsAfter);
    thing->rain_speed_ = up ? kRainFadesIn : -kRainFadesOut;
  }
  static void FadeRain(Assets& thing) {
    Ref<AudioSource> rain = thing.object().Get<AudioSource>();
    // A speed of 0 means that no fade was asked for, and the volume stays as it is.
    if (!rain || thing.rain_speed_ == 0 || AudioMixer::staticRainAudio.empty()) return;
    // The speed is not reset when a fade is over; the clamp holds the volume at 0 or at the
    // loudness of the first static rain. At -0.3 a frame of 0.1 seconds takes 0.5 down to 0.47.
    rain->volume = std::clamp(rain->volume + thing.rain_speed_ * Time::delta(), 0.0f,
                              AudioMixer::staticRainAudio[0].volume);
  }

  static void Escape(Assets& thing, bool on, const std::string&) {
    // The order of the two tests matters: a break must not reach the exchange, or it would use up
    // the one time that this can happen.
    if (!on || std::exchange(thing.alreadyDone, true)) return;
    SetFlag(thing, "activate", true);
    TellFirst(thing.object(), "ReleaseRigidBodys");
    TellFirst(thing.object(), "InstantiateParticles");
    TellFirstInScene("DeactivateInfinityRoom");
  }

  static void SwitchGas(Assets& thing, bool on, const std::string&) {
    TellFirst(thing.object(), "GasActive", on);
    for (const Ref<Object>& object : thing.triggerObjects)
      if (Ref<ParticleSystem> gas = object ? object->Get<ParticleSystem>() : nullptr)
        gas->emission = on;
  }

  static void OpenPressDoor(Assets& thing, bool on, const std::string&) {
    SetFlag(thing, "activate", on);
    if (!on || thing.triggerObjects.empty() || !thing.triggerObjects[0]) return;
    // alreadyDone is touched only if the template wants particles just once; otherwise they come
    // with each opening. The door itself has been told above, so it moves either way.
    if (thing.activateTriggerObjectsJustOnce && std::exchange(thing.alreadyDone, true)) return;
    Ref<Object> door = thing.triggerObjects[0];
    Ref<Object> particles = Instantiate(Load<Template>("particles/press_machine_door_particles"),
                                        door->transform().position());
    // Placed at the door first and then hung on it, so that they go along as it moves.
    if (particles) particles->SetParent(door);
  }

  static void MoveGun(Assets& thing, bool on, const std::string&) {
    thing.object().Send("ActivateMove", on);
    thing.object().Send("GotToMove", on);
    thing.object().Send(on ? "PlayMoveSound" : "PlayStopMoveSound");
  }

  // Counted from the call: the hatch opens at 0.5 seconds, at 5.5 "reload" ends and the children
  // act, and at 6.5 the gun gets its trigger "activate". It holds a Ref, since it goes on long
  // after the caller's reference.
  static Routine LoadGun(Ref<Assets> thing) {
    SetFlag(*thing, "reload", true);
    co_await Seconds(kHatchOpensAfter);
    SwitchObject(*thing, 0, true);
    co_await Seconds(kLoads);
    SetFlag(*thing, "reload", false);
    TellChildren(*thing, true, "");
    if (!thing->childAssets.empty() && thing->childAssets[0])
      if (Ref<Audio> audio = thing->childAssets[0]->object().GetBelow<Audio>())
        audio->PlayAudio_Source_Audio("1-1");
    co_await Seconds(kRestsAfterLoading);
    thing->Trigger("activate");
  }

  // The word decides, not the kind alone: "stop" gives speed 0, "slow" gives 0.2, and the break of
  // either gives 1. A word in neither list changes nothing.
  static void SlowDown(Assets& thing, bool on, const std::string& word) {
    constexpr std::string_view kStops[] = {"wait", "halt", "stop", "still", "stall", "hold"};
    constexpr std::string_view kSlows[] = {"slow", "slower", "sloth"};
    auto is_one_of = [&word](const auto& words) {
      return std::find(std::begin(words), std::end(words), word) != std::end(words);
    };
    if (is_one_of(kStops)) SetSpeed(thing, on ? 0 : 1);
    if (is_one_of(kSlows)) SetSpeed(thing, on ? kSlow : 1);
  }

  // The works are heard from now on.
  static void BeginWorksAmbience() {
    Ref<Object> ambience = FindTagged("ambient_audio");
    Ref<AudioVolumes> tracks = ambience ? ambience->Get<AudioVolumes>() : nullptr;
    // The split machine calls this on every make and break, so a first track that is already
    // fading in ends it here and its clips are not begun anew.
    if (!tracks || tracks->tracks.empty() || tracks->tracks[0].fadeVolumeIn) return;
    tracks->PlayClips(0, 3);
    tracks->Fade(0, true);
    if (tracks->ambientAudioSetup) tracks->ambientAudioSetup->SplitWordCrafted();
  }

  static void MoveCutLift(Assets& thing, bool on, const std::string& word) {
    // Any other word is a parameter of the same name, on while it is spelled. "down" works once
    // and for good: its break does nothing, and it clears "up".
    if (word != "down") return SetFlag(thing, word, on);
    if (!on || std::exchange(thing.alreadyDone, true)) return;
    SetFlag(thing, "up", false);
    MakeWordPlain(thing);
  }

  static void CutRope(Assets& thing, bool on, const std::string&) {
    if (!on || std::exchange(thing.alreadyDone, true)) return;
    TellFirst(thing.object(), "ChangeResetsInWorldArray");
    Ref<World> world = World::Instance();
    Object& object = thing.object();
    // The end is moved out of the rope before the letter is looked for below, so that search
    // covers only what still hangs there.
    if (std::ssize(object.children()) > kRopeEnd && world && world->spawnParent)
      LeaveEnd(thing, object.Child(kRopeEnd), world->spawnParent->object());
    SwitchObject(thing, 0, true);
    if (Ref<LetterBehaviour> letter = object.GetBelow<LetterBehaviour>()) LetFall(thing, *letter);
    MakeWordPlain(thing);
    TellFirst(object, "ReplaceAsset");
  }
  // It stays for as long as the rope stays cut.
  static void LeaveEnd(const Assets& thing, Ref<Object> end, Object& segment) {
    end->SetParent(segment);
    const SegmentThing* rope = World::segment ? World::segment->Thing(thing.object()) : nullptr;
    // A rope that is reset would otherwise return beside its old end, so that end goes on the list
    // for a death. A rope without an entry in the segment counts as one that does not return.
    bool comes_back = rope && rope->reset;
    (comes_back ? World::destroyOnDeathAdditionalGameObjects : World::additionalGameObjects)
        .push_back(end);
  }
  static void LetFall(Assets& thing, LetterBehaviour& letter) {
    // Listed before the joint is looked for, so it is also done for a letter that hangs on none.
    World::destroyOnDeathAdditionalGameObjects.push_back(letter.originalParent->object());
    Ref<HingeJoint> joint = letter.object().Get<HingeJoint>();
    if (!joint) return;
    // The push comes while the joint still holds, so the rope swings for 0.3 seconds before
    // Unhinge lets the letter go.
    if (joint->connected) joint->connected->AddForce(kRopeSwings);
    thing.Run(Unhinge(joint));
  }
  static Routine Unhinge(Ref<HingeJoint> joint) {
    co_await Seconds(kLetterFallsAfter);
    // The joint may have gone during the wait.
    if (joint) Destroy(joint);
  }

  static void BeginBossFight(Assets& thing, bool on, const std::string&) {
    // A memorized phase of 0 or more means that the fight was begun before; then neither the
    // cinematic nor the block on the hero may come again.
    if (!on || World::GetMemorizedPhase() >= 0) return;
    TellFirstInScene("FirstBossFightActivation");
    TellFirstInScene("ActivateStartCinematicInSeconds", kFightBeginsAfter);
    if (Ref<HeroController> hero = World::myHeroController) {
      hero->BlockHorizontalMovement(true, true, true);
      hero->CeroOutHorizontalMovement(true);
    }
    if (Ref<Audio> audio = thing.object().Get<Audio>()) {
      audio->MusicVolumeDown(kMusicGoes);
      audio->PlayAudio_Source_Audio("0-0");
    }
  }
};

// clang-format off
const Assets::Kinds::Kind Assets::Kinds::kAll[] = {
  {none, [](Assets&, bool, const std::string&) {}},
  {empty, [](Assets&, bool, const std::string&) {}},
  {simple, [](Assets& thing, bool on, const std::string& word) {
    SetFlag(thing, "activate", on);
    // Switched on for a break as well: this kind never switches its objects off.
    for (size_t i = 0; i < thing.triggerObjects.size(); ++i) SwitchObject(thing, i, true);
    if (on && word == "passage" && Menu::IsIn(3, 0)) LetMusicIn();
  }},
  {simple_Cinematic_Camera, [](Assets& thing, bool on, const std::string&) {
    if (!on) return;
    SetFlag(thing, "activate", true);
    TellFirst(thing.object(), "Execute");
  }},
  {bossfight, [](Assets& thing, bool on, const std::string&) { SetFlag(thing, "activate", on); }},
  {reverse_electricity, [](Assets& thing, bool on, const std::string&) {
    SetFlag(thing, "activateElectricity", on);
    Reverse(thing, on);
  }},
  {reverse, [](Assets& thing, bool on, const std::string&) { Reverse(thing, on); }},
  {animator_speed, [](Assets& thing, bool on, const std::string&) { SetSpeed(thing, on ? 1 : 0); }, BeginFrozen},
  {rotor, [](Assets& thing, bool on, const std::string&) {
    SetFlag(thing, "activate", on);
    SetSpeed(thing, on ? 1 : 0);
  }, BeginFrozen},
  {reverse_with_continue, [](Assets& thing, bool on, const std::string& word) {
    ReverseWithContinue(thing, on);
    // The children are told true whichever way this one goes.
    TellChildren(thing, true, word);
  }},
  {ping_pong_reverse, [](Assets& thing, bool on, const std::string&) {
    WordScrambler::freezeAssetAnimator = thing.myAnimator;
    // Reverse has to come before the flag, since it reads "activate" to tell a first time. Set
    // earlier, the flag would make a first spelling skip the controller's way, and a break would
    // return before it played anything. As the flag falls with the break, the next spelling counts
    // as a first one again.
    Reverse(thing, on);
    SetFlag(thing, "activate", on);
  }},
  {drain, Drain, [](Assets&) { World::raining = true; }},
  {escape, Escape},
  {toggle, [](Assets& thing, bool, const std::string&) { SetFlag(thing, "activate", !IsActive(thing)); }},
  {toggle_censor, [](Assets& thing, bool, const std::string&) {
    SetFlag(thing, "activate", !IsActive(thing));
    // Read after the flip, so the line and the censor follow the new state.
    Look(thing, IsActive(thing));
    TellFirst(thing.object(), "Deactivate");
  }, [](Assets& thing) { Look(thing, thing.isActivatedAtStart); }},
  {censor, [](Assets& thing, bool on, const std::string&) {
    SetFlag(thing, "activate", on);
    Look(thing, on);
  }},
  {spans, RunWithLights},
  {double_spans, RunWithLights, Freeze},
  {multiple, TellChildren},
  {gas_cloud, SwitchGas, [](Assets& thing) {
    Freeze(thing);
    SwitchGas(thing, thing.isActivatedAtStart, "");
  }},
  {feed_mashine, OpenPressDoor},
  {shoot_machine, MoveGun},
  {load_machine, [](Assets& thing, bool, const std::string&) { thing.Run(LoadGun(thing)); }},
  {crush_chapter_2, SlowDown},
  {split_machine, [](Assets& thing, bool on, const std::string&) {
    ReverseWithContinue(thing, on);
    BeginWorksAmbience();
  }},
  {animation_container, [](Assets& thing, bool on, const std::string&) { if (on) TakeLettersIn(thing, true); }},
  {door, [](Assets& thing, bool on, const std::string&) {
    // The limit itself is too far: at 3.9 the door takes the letters, at 4 it does not. A break
    // leaves it as it is.
    if (on && thing.distanceToWcWord < kDoorReach) TakeLettersIn(thing, false);
  }},
  {solid_wall, [](Assets& thing, bool on, const std::string&) { thing.object().Send("Solid", on); }},
  {past_pillar, [](Assets& thing, bool on, const std::string& word) {
    if (!on || !thing.myAnimator) return;
    // Its animator may be disabled until the word comes, so it is enabled before the parameter
    // named by the word is set.
    thing.myAnimator->SetEnabled(true);
    SetFlag(thing, word, true);
  }},
  {moving_cut_lift, MoveCutLift},
  {wcs_as_bools, [](Assets& thing, bool on, const std::string& word) { SetFlag(thing, word, on); }},
  {AssetType::CutRope, Kinds::CutRope},
  {Boss_Fight, BeginBossFight},
};
// clang-format on

void Assets::BeginKind() {
  if (Kinds::kAll[assetType].begin) Kinds::kAll[assetType].begin(*this);
}

void Assets::ActAsKind(bool on, const std::string& word) {
  Kinds::kAll[assetType].act(*this, on, word);
}

// Meant to run each frame, since FadeRain moves the volume by one frame's time. The catching up
// below happens once: ReverseWithContinue sets assetActivated, and the condition no longer holds.
void Assets::ContinueKind() {
  if (assetType == drain) Kinds::FadeRain(*this);
  // Its word has become a plain one while it stood reversed.
  if ((assetType == reverse_with_continue || assetType == split_machine) && keepActivated &&
      !assetActivated)
    Kinds::ReverseWithContinue(*this, true);
}
