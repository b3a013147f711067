#pragma once

#include "ui/stack/RvController.h"

/// A page of the gallery: a few units in a scene, and what moves and lights them and the cameras in a battle. The
/// payload is the name of an effect to begin with:
///
///   client --alone GalleryEffects --data '"CutScene"' --headless --shot cutscene.png
class GalleryEffects : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnShow() override;
  void Describe(Fields& f) override;

  void Begin(const std::string& name);

 private:
  struct Effect;
  static const Effect effects[];
  Routine ShowCutScene();
  Object* ShowAt(const Object* place, const std::string& effect);
  Ref<Object> Choices, ChoiceTemplate;
  std::string first_;
};
