#pragma once

#include <string>
#include <utility>

#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "support/Harness.h"

/// A canvas over the screen on which tests put elements by code; one unit is one pixel.
class Stage : public Harness {
 public:
  Stage() : Harness(800, 600), canvas(Object::Create("Canvas")) {
    canvas->MakeUi();
    canvas->Add<Canvas>();
  }
  /// An element that covers these pixels.
  Object* Put(std::string name, Rect pixels, Object* parent = nullptr) {
    Object* element = Object::Create(std::move(name), parent ? parent : canvas);
    element->MakeUi();
    element->SetPivot({0, 0});
    element->SetAnchors({0, 0}, {0, 0});
    element->SetSizeDelta(pixels.Size());
    const Vec3 corner = parent ? parent->ToWorld(Vec3(parent->Area().x, parent->Area().y)) : Vec3();
    element->SetAnchoredPosition(Vec2(pixels.x, pixels.y) - corner.XY());
    return element;
  }
  template <class T>
  T* Put(std::string name, Rect pixels, Object* parent = nullptr) {
    return Put(std::move(name), pixels, parent)->template Add<T>();
  }
  Object* const canvas;
};
