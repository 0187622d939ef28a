#include "game/hero/hero_head.h"

#include "engine/time/time.h"
#include "game/hero/hero_controller.h"

COMPONENTS(HeroHead);

namespace {
constexpr float kWaits = 0.2f;  // seconds until he draws the body to himself
constexpr float kPull = 7;      // ways in a second
constexpr float kBodyGoes = 2;  // seconds after it is out of sight
}  // namespace

void HeroHead::GetBody(Object& body) {
  hero_ = object().GetAbove<HeroController>();
  hero_->Flip(body.transform().position().x - object().transform().position().x);
  body_ = body;
  body_start_ = body.transform().position();
  body_angle_ = body.transform().angle();
  hero_start_ = hero_->transform().position();
  CallIn(kWaits, &HeroHead::LerpToTorso);
}

void HeroHead::Frame() {
  if (!pulls_ || !body_) return;
  pulled_ = Clamp01(pulled_ + kPull * Time::delta());
  const Transform& torso = *hero_->heroTorso;
  body_->transform().SetPosition(Lerp(body_start_, torso.position(), pulled_));
  body_->transform().SetAngle(Lerp(body_angle_, torso.angle(), pulled_));
  if (visible_ && heroLerpIndex > 0.01f) HideOutsideBody();
  if (!hero_->blockMovent) return;  // from then on he goes where he likes
  vec3 there(body_start_.x, hero_->transform().position().y, body_start_.z);
  hero_->transform().SetPosition(Lerp(hero_start_, there, heroLerpIndex));
}

void HeroHead::HideOutsideBody() {
  visible_ = false;
  body_->SetActive(false);
  CallIn(kBodyGoes, &HeroHead::DestroyOutSideBody);
}

void HeroHead::DestroyOutSideBody() {
  pulls_ = false;
  Destroy(body_);
}
