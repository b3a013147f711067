#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"
#include "engine/layouts/LayoutNode.h"

/// The looks that layouts refer to by name: colours, and styles, which are attributes told once.
class LayoutTheme {
 public:
  static LayoutTheme& Current();
  /// False when the file is broken; the theme is then as before.
  bool Read(std::string_view xml, const std::string& file);

  /// The element's attributes with those of its styles: first the style named after the element, then those it asks
  /// for ("Button.primary" before "primary"), last its own. Unknown styles are appended to `unknown`.
  std::vector<LayoutNode::Attribute> Dress(const LayoutNode& node, std::vector<std::string>& unknown) const;
  /// A colour's name, "#rgb", "#rrggbb" or "#rrggbbaa"; each may be followed by its opacity: "gold/60" (percent).
  bool FindColor(std::string_view text, Color& color) const;

 private:
  using Attributes = std::vector<LayoutNode::Attribute>;
  std::unordered_map<std::string, Attributes> styles_;
  std::unordered_map<std::string, Color> colors_;
};
