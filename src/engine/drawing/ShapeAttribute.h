#pragma once

#include <type_traits>

#include "engine/layouts/LayoutTheme.h"
#include "engine/motion/MotionFile.h"
#include "engine/objects/Fields.h"

/// An attribute in a file of a model or a pattern, else `value`. Colours are written as in layouts.
template <class T, class Node>
T ShapeAttribute(const MotionFile& file, const Node& node, const char* name, T value) {
  const auto told = node.attribute(name);
  if (!told) return value;
  bool isRead = false;
  if constexpr (std::is_same_v<T, Color>)
    isRead = LayoutTheme::Current().FindColor(told.value(), value);
  else
    isRead = SetFieldFromText(FieldTypeOf<T>(), &value, told.value());
  if (!isRead) file.Problem(node, std::string(name) + " cannot be \"" + told.value() + "\"");
  return value;
}
