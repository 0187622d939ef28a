// Who stands here: the pictures of him, of the letters and of whoever else has one of the tags, to
// be drawn once more as shadows or upside down.
#pragma once
#include <initializer_list>
#include <vector>

#include "engine/graphics/axes.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"

class Cast {
 public:
  // Notices who has come or gone. False: all are the same as before.
  bool LookFor(std::initializer_list<const char*> tags);

  std::vector<Ref<SpriteRenderer>> pictures;

  // Draws each that can be seen now, by its axes and its middle.
  template <class Function>
  void ForEach(Function draw) const {
    for (const Ref<SpriteRenderer>& picture : pictures) {
      if (!picture || !picture->enabled() || !picture->object().active() || !picture->sprite)
        continue;
      Axes axes(picture->transform().pose());
      draw(*picture, axes, axes.At(picture->sprite->bounds().center()));
    }
  }

 private:
  void Take(const Object& thing);

  Ref<Object> he_;
  size_t letters_ = 0;
};
