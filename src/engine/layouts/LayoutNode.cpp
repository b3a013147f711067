/*
 * Copies a parsed XML document into a tree of LayoutNode that outlives the parser. Read parses
 * with pugixml, then Take walks the elements and uses Lines to turn byte offsets into line
 * numbers.
 */
#include "engine/layouts/LayoutNode.h"

#include <algorithm>
#include <pugixml.hpp>

namespace {
constexpr int deepest = 64;  // no screen comes near; a damaged file must not exhaust the stack

struct Lines {
  explicit Lines(std::string_view text) {
    for (std::size_t i = 0; i < text.size(); ++i)
      if (text[i] == '\n') ends.push_back(static_cast<std::ptrdiff_t>(i));
  }
  int At(std::ptrdiff_t offset) const {
    return static_cast<int>(std::lower_bound(ends.begin(), ends.end(), offset) - ends.begin()) + 1;
  }
  std::vector<std::ptrdiff_t> ends;
};

bool Take(const pugi::xml_node& from, LayoutNode& to, const Lines& lines, int depth) {
  to.tag = from.name();
  to.line = lines.At(from.offset_debug());
  for (const pugi::xml_attribute& attribute : from.attributes())
    to.attributes.push_back({attribute.name(), attribute.value()});
  // The root has depth 0, so 64 levels pass and the next one fails, leaving `to` partly filled.
  if (depth == deepest) return false;
  for (const pugi::xml_node& child : from.children()) {
    if (child.type() != pugi::node_element) continue;
    if (!Take(child, to.children.emplace_back(), lines, depth + 1)) return false;
  }
  return true;
}
}  // namespace

const std::string* LayoutNode::Find(std::string_view name) const {
  for (const Attribute& attribute : attributes)
    if (attribute.name == name) return &attribute.value;
  return nullptr;
}

bool LayoutNode::Read(std::string_view xml, LayoutNode& root, int& line, std::string& error) {
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size(), pugi::parse_default);
  const Lines lines(xml);
  if (!result) {
    line = lines.At(result.offset);
    error = result.description();
    return false;
  }
  // Take only appends, so whatever a reused root held must go first.
  root = {};
  if (!Take(document.document_element(), root, lines, 0)) {
    line = root.line;
    error = "elements stand too deep in each other";
    return false;
  }
  return true;
}
