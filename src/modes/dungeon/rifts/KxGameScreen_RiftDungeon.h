#pragma once

#include "ui/stack/RvController.h"

class Fields;
class Object;
class Text;

/// The gate of the selected rift, with its keeper.
class KxGameScreen_RiftDungeon : public RvController {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> UI_HeroSkeloBase;
  Ref<Text> DungeonText;
};
