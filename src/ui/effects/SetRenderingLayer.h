#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

/// Puts a thing of the scene before or behind others, whatever their distance: first by its layer, then by its order.
class SetRenderingLayer : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  std::string sortingLayer;
  std::int32_t sortingOrder = 0;
};
