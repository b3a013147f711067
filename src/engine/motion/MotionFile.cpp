/*
 * Opens motion files as XML and reports faults by file name and line, which Write counts from a
 * byte offset.
 */
#include "engine/motion/MotionFile.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/base/Log.h"

void MotionFile::Write(std::ptrdiff_t offset, const std::string& text) const {
  const std::size_t end = std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(bytes_.size()));
  const auto line = 1 + std::count(bytes_.begin(), bytes_.begin() + std::ptrdiff_t(end), '\n');
  Log::Error(name_ + ":" + std::to_string(line) + ": " + text);
}

// The returned node belongs to document, which must outlive it. The buffer is copied for parsing,
// so bytes_ keeps its line breaks for Write.
pugi::xml_node MotionFile::Open(pugi::xml_document& document, const char* root) const {
  const pugi::xml_parse_result result = document.load_buffer(bytes_.data(), bytes_.size());
  if (!result) {
    Write(result.offset, result.description());
    return {};
  }
  const pugi::xml_node node = document.document_element();
  if (std::string_view(node.name()) != root) {
    Write(node.offset_debug(), std::string("expected <") + root + ">, found <" + node.name() + ">");
    return {};
  }
  return node;
}

void MotionFile::Problem(const pugi::xml_node& at, const std::string& text) const { Write(at.offset_debug(), text); }
