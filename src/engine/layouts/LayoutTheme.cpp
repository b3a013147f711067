/*
 * Reads named colours and styles from XML and merges the styles into the attributes of layout
 * elements. Read fills a new theme and moves it into the object it was called on, usually the
 * shared one from Current. Dress lays the tag's style, the named styles and the element's own
 * attributes over each other, and FindColor resolves names and hex values. Read and Dress both
 * merge through Put.
 */
#include "engine/layouts/LayoutTheme.h"

#include <charconv>

#include "engine/base/Log.h"

namespace {
enum class Empty { Keep, Drop };  // an empty attribute that has nothing to take back

/// A later attribute counts; an empty one takes back what a style has told.
void Put(std::vector<LayoutNode::Attribute>& attributes, const LayoutNode::Attribute& added, Empty empty) {
  // Lists are filled only through here, so a name stands in them once and the first match is
  // enough.
  for (auto at = attributes.begin(); at != attributes.end(); ++at)
    if (at->name == added.name) {
      if (added.value.empty())
        attributes.erase(at);
      else
        at->value = added.value;
      return;
    }
  if (!added.value.empty() || empty == Empty::Keep) attributes.push_back(added);
}

bool ParseHex(std::string_view text, Color& color) {
  std::uint32_t bits = 0;
  const auto end = text.data() + text.size();
  // Too many digits also end at `end`, but with an overflow; the check of the length below refuses
  // them.
  if (std::from_chars(text.data(), end, bits, 16).ptr != end) return false;
  if (text.size() == 3) {
    // Each digit is doubled: f80 becomes ff8800ff, with full alpha as for six digits.
    bits = (bits >> 8 & 15) * 0x11000000u + (bits >> 4 & 15) * 0x110000u + (bits & 15) * 0x1100u + 0xffu;
  } else if (text.size() == 6) {
    bits = bits << 8 | 0xffu;
  } else if (text.size() != 8) {
    return false;
  }
  color = Color::Bytes(bits);
  return true;
}
}  // namespace

LayoutTheme& LayoutTheme::Current() {
  static LayoutTheme theme;
  return theme;
}

bool LayoutTheme::Read(std::string_view xml, const std::string& file) {
  LayoutNode root;
  int line = 0;
  std::string error;
  if (!LayoutNode::Read(xml, root, line, error)) {
    Log::Error(file + ":" + std::to_string(line) + ": " + error + "; the theme stays as it was");
    return false;
  }
  // Starting from nothing keeps colours and styles of the old theme from mixing with the new ones.
  LayoutTheme theme;
  bool good = true;
  const auto fault = [&](const LayoutNode& at, const std::string& text) {
    Log::Error(file + ":" + std::to_string(at.line) + ": " + text);
    good = false;
  };
  for (const LayoutNode& node : root.children) {
    const std::string* name = node.Find("name");
    if (!name || name->empty()) {
      fault(node, "<" + node.tag + "> without a name");
    } else if (node.tag == "Color") {
      const std::string* value = node.Find("value");
      Color color;
      // Looked up in the new theme, so a colour can build on one that stands above it, as in
      // `ink/50`, but not on one below.
      if (!value || !theme.FindColor(*value, color))
        fault(node, "no colour: " + (value ? *value : *name));
      else
        theme.colors_[*name] = color;
    } else if (node.tag == "Style") {
      Attributes attributes;
      if (const std::string* from = node.Find("from")) {
        auto at = theme.styles_.find(*from);
        if (at == theme.styles_.end())
          fault(node, "style \"" + *name + "\" builds on \"" + *from + "\", which does not stand above it");
        else
          attributes = at->second;
      }
      // Empty attributes are kept here so that, in Dress, they can take back what the tag's own
      // style has told.
      for (const LayoutNode::Attribute& attribute : node.attributes)
        if (attribute.name != "name" && attribute.name != "from") Put(attributes, attribute, Empty::Keep);
      // emplace leaves the first style of a name in place.
      if (!theme.styles_.emplace(*name, std::move(attributes)).second) fault(node, "a second style \"" + *name + "\"");
    } else {
      fault(node, "a theme has no <" + node.tag + ">");
    }
  }
  *this = std::move(theme);
  return good;
}

std::vector<LayoutNode::Attribute> LayoutTheme::Dress(const LayoutNode& node, std::vector<std::string>& unknown) const {
  Attributes dressed;
  // `size` of a text is its type size when it is one number, else that of its rectangle as everywhere.
  const auto put = [&](LayoutNode::Attribute attribute, Empty empty) {
    // `size="24"` becomes `textsize`, while `size="200,40"` stays. The name changes before Put, so
    // the number of an element replaces that of a style.
    if (node.tag == "Text" && attribute.name == "size" && attribute.value.find(',') == std::string::npos)
      attribute.name = "textsize";
    // Put replaces the value, so the earlier one is appended first: B laid over A gives "B A".
    if (attribute.name == "with")  // helpers come together
      for (const LayoutNode::Attribute& told : dressed)
        if (told.name == "with") attribute.value += ' ' + told.value;
    Put(dressed, attribute, empty);
  };
  if (auto base = styles_.find(node.tag); base != styles_.end())
    for (const LayoutNode::Attribute& attribute : base->second) put(attribute, Empty::Drop);
  if (const std::string* wanted = node.Find("style")) {
    for (std::size_t from = 0; from < wanted->size();) {
      // Two spaces in a row give an empty name, which is skipped. After the last name `from` lies
      // beyond the text and ends the loop.
      const std::size_t end = std::min(wanted->find(' ', from), wanted->size());
      const std::string name = wanted->substr(from, end - from);
      from = end + 1;
      if (name.empty()) continue;
      // A style for this tag goes before a general one: on a Button, `big` means `Button.big` if
      // there is one, else `big`.
      auto style = styles_.find(node.tag + "." + name);
      if (style == styles_.end()) style = styles_.find(name);
      if (style == styles_.end())
        unknown.push_back(name);
      else
        for (const LayoutNode::Attribute& attribute : style->second) put(attribute, Empty::Drop);
    }
  }
  // The element's own attributes come last and so override every style.
  for (const LayoutNode::Attribute& attribute : node.attributes)
    if (attribute.name != "style") put(attribute, Empty::Keep);
  return dressed;
}

// Takes a name or a # with hex digits, and after a slash a percentage of the alpha. When only the
// percentage is wrong, `color` has already been changed although the result is false.
bool LayoutTheme::FindColor(std::string_view text, Color& color) const {
  const std::size_t slash = text.find('/');
  const std::string_view base = text.substr(0, slash);
  if (base.starts_with('#')) {
    if (!ParseHex(base.substr(1), color)) return false;
  } else {
    auto at = colors_.find(std::string(base));
    if (at == colors_.end()) return false;
    color = at->second;
  }
  if (slash == std::string_view::npos) return true;
  int percent = 0;
  const auto end = text.data() + text.size();
  if (std::from_chars(text.data() + slash + 1, end, percent).ptr != end) return false;
  // Scales the alpha that the colour has: an alpha of 0.5 with `/50` gives 0.25, and more than 100
  // counts as 100.
  color.a *= Clamp01(static_cast<float>(percent) / 100.0f);
  return true;
}
