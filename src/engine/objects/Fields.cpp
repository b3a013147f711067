/*
 * Copies described fields from one component to another and turns single fields into text and
 * back, knowing no more of their C++ types than the FieldType says. Copying and the search for an
 * operation begin with a Describe call on a small visitor: Lister notes member addresses, Finder
 * picks one operation by name. CopyField, SetFieldFromText and FieldToText then switch on the kind
 * and call themselves again for list items. Copying also descends into records, while text stops
 * short of them.
 */
#include "engine/objects/Fields.h"

#include <charconv>
#include <cstring>

#include "engine/base/Curve.h"
#include "engine/base/Log.h"

namespace {
struct Described {
  const char* name;
  void* member;
  const FieldType* type;
};

/// Writes down what a Describe lists.
class Lister : public Fields {
 public:
  std::vector<Described> fields;

 protected:
  void Visit(const char* name, void* member, const FieldType& type) override {
    fields.push_back({name, member, &type});
  }
};

class Finder : public Fields {
 public:
  explicit Finder(std::string_view name) : name_(name) {}
  Operation found;

 protected:
  // Visit is pure virtual in Fields and needs a body; fields play no part in this search.
  void Visit(const char*, void*, const FieldType&) override {}
  // A derived class lists its base's operations first: the last of a name is its own.
  void VisitCall(const char* name, const Operation& operation) override {
    if (name == name_) found = operation;
  }

 private:
  std::string_view name_;
};

using Remap = std::function<Thing*(Thing*)>;
// Declared ahead because CopyListed and CopyField call each other for nested records.
void CopyField(const FieldType& type, void* to, void* from, const Remap& remap);

// Pairs fields by position, not by name, so both sides have to describe themselves in the same
// order. A pair of different types is skipped and surplus fields stay untouched. Comparing
// addresses is enough, as FieldTypeOf keeps one static FieldType for a type.
void CopyListed(const Lister& to, const Lister& from, const Remap& remap) {
  for (std::size_t i = 0; i < from.fields.size() && i < to.fields.size(); ++i) {
    const Described &source = from.fields[i], &target = to.fields[i];
    if (source.type == target.type) CopyField(*source.type, target.member, source.member, remap);
  }
}

void CopyField(const FieldType& type, void* to, void* from, const Remap& remap) {
  switch (type.kind) {
    case FieldKind::Object:
    case FieldKind::Component:
    case FieldKind::Asset: {
      Thing* target = type.get(from);
      Thing* own = target ? remap(target) : nullptr;
      // An empty reference, or one that `remap` hands back unchanged, is copied whole. Otherwise
      // `set` stores the replacement and leaves the field empty when that is null or of the wrong
      // type.
      if (own == target)
        type.copy(to, from);
      else
        type.set(to, own);
      break;
    }
    case FieldKind::Record: {
      Lister target, source;
      type.describe(to, target);
      type.describe(from, source);
      CopyListed(target, source, remap);
      break;
    }
    case FieldKind::List: {
      // Relies on the order of FieldKind: kinds before Object hold no references, so a list of
      // them is copied in one go. A new kind that holds references has to stand after them.
      if (type.item->kind < FieldKind::Object) return type.copy(to, from);
      const std::size_t count = type.count(from);
      type.resize(to, count);
      for (std::size_t i = 0; i < count; ++i) CopyField(*type.item, type.at(to, i), type.at(from, i), remap);
      break;
    }
    // The FieldType of an event has no `copy`, so this is its one way across.
    case FieldKind::Event: type.copyWires(to, from, remap); break;
    default: type.copy(to, from);
  }
}

// Returns a view into the given text, valid no longer than that text.
std::string_view Trimmed(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t\r\n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

// Blank text gives no parts, but empty places beside a mark count: "1,,2" gives three parts and
// "1," gives two, the last one empty.
std::vector<std::string_view> Split(std::string_view text, char mark) {
  std::vector<std::string_view> parts;
  if (Trimmed(text).empty()) return parts;
  for (std::size_t start = 0; start <= text.size();) {
    const std::size_t end = std::min(text.find(mark, start), text.size());
    parts.push_back(Trimmed(text.substr(start, end - start)));
    start = end + 1;
  }
  return parts;
}

// The whole text has to be the number. from_chars stops at the first character that does not fit,
// so "12px" fails on the end pointer, though `out` then already holds 12.
template <class N>
bool ReadNumber(std::string_view text, N& out, int base = 10) {
  std::from_chars_result end{};
  if constexpr (std::is_floating_point_v<N>)
    end = std::from_chars(text.data(), text.data() + text.size(), out);
  else
    end = std::from_chars(text.data(), text.data() + text.size(), out, base);
  return end.ec == std::errc() && end.ptr == text.data() + text.size();
}

// On failure the numbers before the bad one are already in `out`. Places beyond the last part keep
// what they held.
bool ReadFloats(std::string_view text, float* out, std::size_t least, std::size_t most) {
  const std::vector<std::string_view> parts = Split(text, ',');
  if (parts.size() < least || parts.size() > most) return false;
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (!ReadNumber(parts[i], out[i])) return false;
  return true;
}

struct NamedColor {
  const char* name;
  Color color;
};
constexpr NamedColor namedColors[] = {{"white", Colors::white},   {"black", Colors::black},    {"clear", Colors::clear},
                                      {"red", Colors::red},       {"green", Colors::green},    {"blue", Colors::blue},
                                      {"gray", Colors::gray},     {"grey", Colors::gray},      {"cyan", Colors::cyan},
                                      {"yellow", Colors::yellow}, {"magenta", Colors::magenta}};

bool ReadColor(std::string_view text, Color& out) {
  for (const NamedColor& named : namedColors)
    if (text == named.name) {
      out = named.color;
      return true;
    }
  // Writes straight into the floats that follow each other from `r`. With three numbers the fourth
  // keeps its former value.
  if (!text.starts_with('#')) return ReadFloats(text, &out.r, 3, 4);
  std::uint32_t bytes = 0;
  if ((text.size() != 7 && text.size() != 9) || !ReadNumber(text.substr(1), bytes, 16)) return false;
  // Six digits get a full last byte appended: "#ff8000" reads as 0xff8000 and becomes 0xff8000ff.
  out = Color::Bytes(text.size() == 7 ? bytes << 8 | 0xff : bytes);
  return true;
}

bool ReadWhole(const FieldType& type, void* member, std::string_view text) {
  std::int64_t number = 0;
  std::uint64_t large = 0;
  const bool isHex = text.starts_with("0x");
  // Decimal text is tried as signed first. Only values above INT64_MAX, and hex, come in through
  // `large`, which otherwise stays 0.
  if (isHex ? !ReadNumber(text.substr(2), large, 16) : !ReadNumber(text, number) && !ReadNumber(text, large))
    return false;
  if (large != 0) {
    if (type.isSigned && large > INT64_MAX) return false;
    number = static_cast<std::int64_t>(large);
  }
  const int bits = type.size * 8;
  // One signed byte allows -128 to 127, one unsigned byte 0 to 255. Eight bytes are handled apart,
  // since a shift by 64 is undefined.
  if (bits < 64) {
    const std::int64_t low = type.isSigned ? -(std::int64_t(1) << (bits - 1)) : 0;
    const std::int64_t high = (std::int64_t(1) << (type.isSigned ? bits - 1 : bits)) - 1;
    if (number < low || number > high) return false;
  } else if (!type.isSigned && number < 0 && large == 0) {
    // Reached by text such as "-1". A hex 0xffffffffffffffff also makes `number` -1, but there
    // `large` is not 0 and the bits are kept.
    return false;
  }
  std::memcpy(member, &number, type.size);  // little-endian
  return true;
}

// Nine digits bring a float back unchanged and seventeen a double, so 0.1f is printed as
// 0.100000001.
std::string Print(double number, int digits) {
  char text[32];
  std::snprintf(text, sizeof text, "%.*g", digits, number);
  return text;
}
std::string Print(const float* numbers, int count) {
  std::string text;
  for (int i = 0; i < count; ++i) text += (i ? "," : "") + Print(numbers[i], 9);
  return text;
}
}  // namespace

void CopyFields(Component& from, Component& to, const Remap& remap) {
  Lister target, source;
  to.Describe(target);
  from.Describe(source);
  CopyListed(target, source, remap);
}

bool SetFieldFromText(const FieldType& type, void* member, std::string_view text) {
  // Comes before the trimming, so a string keeps its outer blanks. As a list item it has already
  // been trimmed by Split.
  if (type.kind == FieldKind::Text) {
    *static_cast<std::string*>(member) = text;
    return true;
  }
  text = Trimmed(text);
  switch (type.kind) {
    case FieldKind::Flag:
      if (text != "true" && text != "false" && text != "1" && text != "0") return false;
      *static_cast<bool*>(member) = text == "true" || text == "1";
      return true;
    case FieldKind::Whole: return ReadWhole(type, member, text);
    case FieldKind::Decimal:
      return type.size == sizeof(float) ? ReadNumber(text, *static_cast<float*>(member))
                                        : ReadNumber(text, *static_cast<double*>(member));
    case FieldKind::Vec2: {
      float xy[2];
      if (!ReadFloats(text, xy, 2, 2)) return false;
      *static_cast<Vec2*>(member) = {xy[0], xy[1]};
      return true;
    }
    case FieldKind::Vec3: {
      float xyz[3] = {0, 0, 0};
      // Two numbers are enough: "1,2" gives 1, 2 and the 0 set above.
      if (!ReadFloats(text, xyz, 2, 3)) return false;
      *static_cast<Vec3*>(member) = {xyz[0], xyz[1], xyz[2]};
      return true;
    }
    case FieldKind::Color: return ReadColor(text, *static_cast<Color*>(member));
    case FieldKind::Curve: return Curve::Parse(text, *static_cast<Curve*>(member));
    case FieldKind::List: {
      const std::vector<std::string_view> items = Split(text, text.find(';') != std::string_view::npos ? ';' : ',');
      // Happens before any item is read, so after a bad item the list has its new length and the
      // items before it their new values.
      type.resize(member, items.size());
      for (std::size_t i = 0; i < items.size(); ++i)
        if (!SetFieldFromText(*type.item, type.at(member, i), items[i])) return false;
      return true;
    }
    default: return false;
  }
}

std::string FieldToText(const FieldType& type, const void* member) {
  switch (type.kind) {
    case FieldKind::Flag: return *static_cast<const bool*>(member) ? "true" : "false";
    case FieldKind::Whole: {
      std::uint64_t bits = 0;
      std::memcpy(&bits, member, type.size);
      const int unused = 64 - type.size * 8;
      // Shifting up moves the field's sign bit to the top, and shifting back as signed spreads it:
      // the byte 0xfe, with 56 unused bits, becomes -2.
      return type.isSigned ? std::to_string(static_cast<std::int64_t>(bits << unused) >> unused) : std::to_string(bits);
    }
    case FieldKind::Decimal:
      return type.size == sizeof(float) ? Print(*static_cast<const float*>(member), 9)
                                        : Print(*static_cast<const double*>(member), 17);
    case FieldKind::Text: return *static_cast<const std::string*>(member);
    case FieldKind::Vec2: return Print(&static_cast<const Vec2*>(member)->x, 2);
    case FieldKind::Vec3: return Print(&static_cast<const Vec3*>(member)->x, 3);
    case FieldKind::Color: return Print(&static_cast<const Color*>(member)->r, 4);
    case FieldKind::Curve: {
      std::string text;
      for (const Curve::Key& key : static_cast<const Curve*>(member)->Keys()) {
        const float numbers[] = {key.time, key.value, key.inTangent, key.outTangent};
        for (const float number : numbers) text += Print(number, 9) + (&number == &numbers[3] ? " " : ":");
      }
      // An empty curve has no last mark to cut: `!text.empty()` then counts as 0, otherwise as 1.
      return text.substr(0, text.size() - !text.empty());
    }
    case FieldKind::Object:
    case FieldKind::Component:
    case FieldKind::Asset: return Value(type.get(member)).Print();
    case FieldKind::List: {
      std::string text;
      // `at` takes a list that is not const; nothing is written through it here.
      void* list = const_cast<void*>(member);
      for (std::size_t i = 0; i < type.count(list); ++i)
        text += (i ? ";" : "") + FieldToText(*type.item, type.at(list, i));
      return text;
    }
    case FieldKind::Record:
    case FieldKind::Event: break;
  }
  return {};
}

// The result is not bound to `component`: `run` is given one at the call and throws std::bad_cast
// if that lacks the class of the method.
Operation FindOperation(Component& component, std::string_view name) {
  Finder finder(name);
  component.Describe(finder);
  return finder.found;
}
