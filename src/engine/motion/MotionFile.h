#pragma once

#include <string>
#include <string_view>

// What the readers of clips, controllers and particle settings share.

namespace pugi {
class xml_node;
class xml_document;
}  // namespace pugi
class Clip;

/// One motion file: XML that names file and line of whatever is wrong with it.
class MotionFile {
 public:
  MotionFile(std::string_view bytes, std::string name) : bytes_(bytes), name_(std::move(name)) {}
  /// The root element; empty and a log line when the text is broken or the root is called otherwise.
  pugi::xml_node Open(pugi::xml_document& document, const char* root) const;
  void Problem(const pugi::xml_node& at, const std::string& text) const;

 private:
  void Write(std::ptrdiff_t offset, const std::string& text) const;
  std::string_view bytes_;
  std::string name_;
};

/// A `<Clip>` element, in a file of its own or inside a controller. Null and a log line when it is broken.
Clip* ReadClip(const MotionFile& file, const pugi::xml_node& node);
