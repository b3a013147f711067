#pragma once

#include "engine/widgets/LayoutGroup.h"

class Text;
enum class Axis;

/// The enabled components of an element that have a say in its size.
struct LayoutParts {
  explicit LayoutParts(const Object* object);
  LayoutGroup* group = nullptr;
  LayoutElement* element = nullptr;
  ContentFitter* fitter = nullptr;
  Text* text = nullptr;
};

/// One way through a layout. Groups remember what they measured for as long as it lasts.
struct LayoutPass {
  enum class Reach { Layout, Everything };  // only the groups directly within each other, or all below
  static void Run(Object* root, Reach reach);
  static void Arrange(Object* object, Axis axis, Reach reach, const LayoutGroup* parentGroup);
  static const Room& Measured(const LayoutGroup& group, Axis axis);
  static Room Wish(const Object* object, const LayoutParts& parts, Axis axis);
  static unsigned number;
};
