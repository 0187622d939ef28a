// What the word "lie" turns into: a shy creature that swallows words and spits out their opposites.
#pragma once
#include <vector>

#include "engine/object/object.h"

class Lie : public Component {
 public:
  std::vector<Ref<Transform>> lieAnimatedLetters;  // where the letters of the word glide to
  Ref<Object> justMonsterSprites;                  // all that is to be seen of it
  bool enableColliders = true;
  bool lieDied = false;

  void GoToBuildUp();  // it comes to life, and does nothing else meanwhile
  void ResetBuildUp();
  // Lets it stand on its own feet after some seconds, if it still lives.
  Routine EnableAllColliders(bool condition, float waitTime, bool rigidBodyIsKinematik);
  void MakeKinematic();

  void Step() override;

 private:
  bool colliders_on_ = true;

  BOOST_DESCRIBE_CLASS(Lie, (Component), (lieAnimatedLetters, justMonsterSprites, ResetBuildUp), (),
                       ())
};
