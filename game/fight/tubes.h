// The four tubes that lead up into the Maw. When a letter lies below each of them, all go up, and
// the word that they are goes to the fight.
//
// Only one word is on its way at a time. Whoever sends one says so first, and what still lies there
// makes room.
#pragma once
#include <string>

#include "engine/graphics/sprite_renderer.h"
#include "game/fight/fenrir_fight.h"  // its kinds of words
#include "game/machines/teleporter.h"
#include "game/machines/teleporter_configurator.h"

// One of them: what has gone up doesn't come back.
class TeleporterFenrir : public Teleporter {
 protected:
  void AfterTeleportation() override;

 private:
  BOOST_DESCRIBE_CLASS(TeleporterFenrir, (Teleporter), (), (), ())
};

class TeleporterConfiguratorFenrir : public TeleporterConfigurator {
 public:
  Ref<FenrirFight> fenrirFight;
  std::vector<Ref<SpriteRenderer>> tubeLetters;  // of the word that it eats

  void Expect();
  bool IsExpecting() const;

  void SetWordText(const std::string& wordText);
  void SetWordColor(FenrirFight::WordType type);
  Ref<Teleporter> AnyTube() const;
  void AllTeleportersGoToNotBusy() const;  // no monster is on its way to one

  void StartAllLettersTelePort() override;
  void TeleportFinished() override { expects_until_ = 0; }

 private:
  void OnWordWasDetected(const std::string& word, FenrirFight::WordType type);
  static void Use(const std::string& word);

  double expects_until_ = 0;  // a word that got lost on its way holds nobody up

  BOOST_DESCRIBE_CLASS(TeleporterConfiguratorFenrir, (TeleporterConfigurator),
                       (fenrirFight, tubeLetters), (), ())
};
