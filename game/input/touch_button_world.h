// A touch area over a thing of the world, on the touch build only. It follows the thing's box
// collider or sprite wherever a camera shows it, and does nothing while the play is paused.
//
//   TouchButtonWorld& button = plate->Add<TouchButtonWorld>();
//   button.m_IntKey = number;
//   button.m_ClickDelegate.Add(this, &Display::Choose);   // which takes a TouchButtonWorld&
#pragma once
#include <string>

#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/event.h"
#include "engine/physics/collider.h"
#include "engine/ui/image.h"

class Display;

class TouchButtonWorld : public Component {
 public:
  using OnClick = Event<TouchButtonWorld&>;

  OnClick m_ClickDelegate;      // a steady touch in the area
  OnClick m_TouchDownDelegate;  // the first finger went down there
  OnClick m_TouchUpDelegate;    // and is up again, wherever that is

  Ref<Camera> m_Camera;            // the main one, unless it is given
  Ref<BoxCollider> m_BoxCollider;  // its own, unless it is given
  vec3 m_OffsetPosition{0};
  bool m_DynamicScale = false;       // the area grows and shrinks with the sprite
  vec2 altLetterTouchSize{0};        // in units of the canvas; from the second frame on
  bool isUseMachineTrigger = false;  // it belongs to a letter dispenser

  // What it stands for, for those who listen.
  std::string m_Key;
  int m_IntKey = 0;
  Ref<Object> m_GameObjectKey;
  void SetKey(std::string key) { m_Key = std::move(key); }
  void AddWorldOffset(const vec3& offset) { m_OffsetPosition += offset; }

  void Create() override;
  void Start() override;
  void Frame() override;
  void PointerDown() override;
  void PointerUp() override;
  void Destroyed() override;

 private:
  vec2 SpriteSize() const;
  vec2 ThingSize() const;
  vec2 OnSheet(const vec3& place) const;  // in units of the joystick's canvas
  void Tell(OnClick& owner);
  void ShowArea(vec2 middle, vec2 size);

  Ref<SpriteRenderer> sprite_;
  Ref<Display> display_;  // of its dispenser
  bool seen_ = false;     // it had its first frame
  bool touched_ = false;  // by a finger that is still down
  Ref<Image> marker_;     // shows testers the area

  BOOST_DESCRIBE_CLASS(TouchButtonWorld, (Component),
                       (m_Camera, m_BoxCollider, m_OffsetPosition, m_DynamicScale,
                        altLetterTouchSize, isUseMachineTrigger),
                       (), ())
};
