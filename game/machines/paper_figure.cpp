/*
 * Keeps the enabled figures in one list, from which Near picks the closest that stands; a bullet
 * whose shoot is set folds a figure, and StandUp makes it a choice again.
 */
#include "game/machines/paper_figure.h"

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/machines/bullet.h"

COMPONENTS(PaperFigure);

namespace {
std::vector<PaperFigure*> figures;  // that take part in the play
}

void PaperFigure::Enabled() {
  stands_ = true;
  figures.push_back(this);
}
void PaperFigure::Disabled() { std::erase(figures, this); }

Ref<Transform> PaperFigure::Near(vec2 place, float aside, float below) {
  Ref<Transform> nearest;
  for (PaperFigure* figure : figures) {
    vec2 there(figure->transform().position());
    float away = std::abs(there.x - place.x);
    if (!figure->stands_ || away >= aside || there.y >= place.y - below) continue;
    nearest = &figure->transform();
    // Each find narrows the search: from an aside of 5, a figure 3 away leaves room only for one
    // nearer than 3.
    aside = away;
  }
  return nearest;
}

// The bullet flies on: it is only paper.
void PaperFigure::TriggerEnter(Collider& other) {
  Ref<Bullet> bullet = other.object().Get<Bullet>();
  if (!stands_ || !bullet || !bullet->shoot) return;
  stands_ = false;
  if (Ref<Animator> animator = object().GetBelow<Animator>()) animator->SetTrigger("hit");
}
