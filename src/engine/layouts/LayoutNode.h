#pragma once

#include <string>
#include <string_view>
#include <vector>

/// One element of a layout or theme file, with the line it stands on.
struct LayoutNode {
  struct Attribute {
    std::string name, value;
  };
  std::string tag;
  int line = 0;
  std::vector<Attribute> attributes;
  std::vector<LayoutNode> children;

  const std::string* Find(std::string_view name) const;
  /// Empty text when broken: `line` and `error` tell where and why.
  static bool Read(std::string_view xml, LayoutNode& root, int& line, std::string& error);
};
