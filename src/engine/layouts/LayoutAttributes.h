#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/layouts/LayoutNode.h"

/// The attributes of one element, those of its styles included. Each is taken once; what is left over belongs to a
/// field or is a mistake.
class LayoutAttributes {
 public:
  using Attribute = LayoutNode::Attribute;
  explicit LayoutAttributes(std::vector<Attribute> all, const LayoutNode* node = nullptr)
      : left(std::move(all)), line(node ? node->line : 0), node_(node) {}

  bool Has(std::string_view name) const;
  /// Whether the element tells it itself, not by a style.
  bool Tells(std::string_view name) const { return node_ && node_->Find(name); }
  bool IsOf(std::string_view tag) const { return node_ && node_->tag == tag; }
  std::optional<std::string> Take(std::string_view name);
  void Drop(std::initializer_list<const char*> names);
  /// "text.size" becomes the attribute "size" of the inner part "text".
  std::vector<Attribute> TakePart(std::string_view part);
  bool TakeFlag(std::string_view name);
  /// One of these words; the first when nothing fits.
  std::string TakeWord(std::string_view name, std::initializer_list<const char*> words);
  /// As many numbers as one of these counts; none when they are missing or broken.
  std::vector<float> TakeNumbers(std::string_view name, std::initializer_list<std::size_t> counts);
  float TakeNumber(std::string_view name, float otherwise);
  /// Told as one, two or four numbers.
  struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
  };
  std::optional<Sides> TakeSides(std::string_view name);
  void Add(std::string name, std::string value) { left.push_back({std::move(name), std::move(value)}); }

  std::vector<Attribute> left;
  int line;
  std::vector<std::string> mistakes;  // found while taking

 private:
  const LayoutNode* node_;  // only while its element is being made
};
