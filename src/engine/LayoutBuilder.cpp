/*
 * Builds a tree of objects from a parsed layout. Make handles one element: the theme dresses its
 * attributes, AddWidget adds components, Place or PlaceInScene positions it, then children and
 * inner parts follow through Make again. The steps take the attributes they understand out of one
 * shared list, so their order matters. What is left is stored in waiting_, and Build hands it to
 * Finish once the whole tree exists. Mistakes are collected in problems_ while building goes on
 * around them.
 */
#include "engine/LayoutBuilder.h"

#include <algorithm>
#include <charconv>
#include <tuple>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Image.h"
#include "engine/LayoutGroup.h"
#include "engine/LayoutTheme.h"
#include "engine/Object.h"
#include "engine/ScrollView.h"
#include "engine/Text.h"
#include "engine/Toggle.h"

namespace {
using Attribute = LayoutNode::Attribute;

/// What an element is made of. Any other element name is a registered component class.
struct ElementKind {
  const char* tag;
  // AddWidget adds these in order and skips one that the object already has.
  std::initializer_list<const char*> classes;
  enum Surface { None, Optional, Needed } surface;  // Optional: an image when it has looks; Needed: else a hit area
};
// Screen, Popup and Object add no class but must be listed: AddWidget takes a tag that is not here
// for a component class and reports it when there is none of that name.
const ElementKind kinds[] = {
    {"Panel", {}, ElementKind::Optional},
    {"Row", {"RowLayout"}, ElementKind::Optional},
    {"Column", {"ColumnLayout"}, ElementKind::Optional},
    {"Grid", {"GridLayout"}, ElementKind::Optional},
    {"Text", {"Text"}, ElementKind::None},
    {"Image", {"Image"}, ElementKind::None},
    {"Raw", {"RawImage"}, ElementKind::None},
    {"Button", {"Button"}, ElementKind::Needed},
    {"Toggle", {"Toggle"}, ElementKind::Needed},
    {"Slider", {"Slider"}, ElementKind::Needed},
    {"Bar", {"Slider"}, ElementKind::Optional},
    {"Input", {"InputField"}, ElementKind::Needed},
    {"Scroll", {"ScrollView", "RectMask"}, ElementKind::Needed},
    {"Hit", {"HitArea"}, ElementKind::None},
    {"Model", {"ModelView"}, ElementKind::None},
    {"Canvas", {"Canvas", "CanvasScaler"}, ElementKind::None},
    {"Screen", {}, ElementKind::None},
    {"Popup", {}, ElementKind::None},
    {"Object", {}, ElementKind::None},
};
const ElementKind* FindKind(std::string_view tag) {
  for (const ElementKind& kind : kinds)
    if (kind.tag == tag) return &kind;
  return nullptr;
}
bool StandsInScene(std::string_view tag) { return tag == "Object" || tag == "Screen" || tag == "Popup"; }

/// Numbers separated by commas or blanks; false when there is anything else.
bool Numbers(std::string_view text, std::vector<float>& numbers) {
  // Numbers are added behind what the vector already holds, so a caller that reuses one clears it
  // first. "10, 4" gives 10 and 4; "10px" gives false, with the 10 already added. With an empty
  // vector, true means that numbers[0] exists.
  const char *at = text.data(), *end = at + text.size();
  while (at != end) {
    if (*at == ' ' || *at == ',') {
      ++at;
      continue;
    }
    float number = 0;
    const auto [next, fault] = std::from_chars(at, end, number);
    if (fault != std::errc()) return false;
    numbers.push_back(number);
    at = next;
  }
  return !numbers.empty();
}

struct Anchor {
  const char* name;
  Vec2 point;
};
// y runs upwards, so the top is 1. PlaceFreely uses the point as anchor and as pivot: "topright"
// ties the element's own upper right corner to that of its parent.
constexpr Anchor anchors[] = {{"center", {0.5f, 0.5f}}, {"left", {0, 0.5f}},    {"right", {1, 0.5f}},
                              {"top", {0.5f, 1}},       {"bottom", {0.5f, 0}},  {"topleft", {0, 1}},
                              {"topright", {1, 1}},     {"bottomleft", {0, 0}}, {"bottomright", {1, 0}}};

/// A class that refers to objects below it: its parts are not the screen's.
bool HasParts(Component& component) {
  for (const FieldList::Entry& field : FieldList(component)) {
    // A list counts by what its items are, so a list of components gives its owner parts just as a
    // single reference does.
    const FieldKind kind = field.type->kind == FieldKind::List ? field.type->item->kind : field.type->kind;
    if (kind == FieldKind::Object || kind == FieldKind::Component || kind == FieldKind::Record) return true;
  }
  return false;
}

// Only "0" and "false" are off; an empty value or another word is on.
bool IsOn(const std::string& flag) { return flag != "0" && flag != "false"; }
}  // namespace

void LayoutBuilder::Report(int line, std::string text) { problems_.push_back({name_ + ".xml", line, std::move(text)}); }

bool LayoutBuilder::Attributes::Has(std::string_view name) const {
  return std::any_of(left.begin(), left.end(), [&](const Attribute& a) { return a.name == name; });
}

// Moves the value out and removes the attribute, so later steps no longer see it; of two with the
// same name the first goes and the second stays. Null means that it was not told, which differs
// from an empty value.
std::optional<std::string> LayoutBuilder::Attributes::Take(std::string_view name) {
  const auto at = std::find_if(left.begin(), left.end(), [&](const Attribute& a) { return a.name == name; });
  if (at == left.end()) return std::nullopt;
  std::string value = std::move(at->value);
  left.erase(at);
  return value;
}

// Takes the attributes of an inner part and cuts off the prefix: for "text", "text.size" comes
// back as "size", while plain "text" and "textile.size" stay in the list.
std::vector<Attribute> LayoutBuilder::Attributes::TakePart(std::string_view part) {
  std::vector<Attribute> taken;
  std::erase_if(left, [&](const Attribute& a) {
    if (a.name.size() <= part.size() || !a.name.starts_with(part) || a.name[part.size()] != '.') return false;
    taken.push_back({a.name.substr(part.size() + 1), a.value});
    return true;
  });
  return taken;
}

LayoutBuilder::Attributes LayoutBuilder::Dress(const LayoutNode& node) {
  std::vector<std::string> unknown;
  // The node is kept at hand because placement asks it what the layout itself says, as against
  // what a style added.
  Attributes attributes{LayoutTheme::Current().Dress(node, unknown), node.line, &node};
  for (const std::string& style : unknown) Report(node.line, "the theme has no style \"" + style + "\"");
  return attributes;
}

Object* LayoutBuilder::Build(const LayoutNode& root) {
  Object* object = Make(root, nullptr);
  if (!object) return nullptr;
  // Make queues an element after its children and parts, so Finish meets inner elements before
  // those around them. waiting_ must not grow while this loop walks it.
  for (const Waiting& waiting : waiting_) Finish(waiting);
  return object;
}

Object* LayoutBuilder::Make(const LayoutNode& node, Object* parent) {
  Attributes attributes = Dress(node);
  // Without a name a child is called by its tag and the root by its file.
  const std::string given = attributes.Take("name").value_or(parent ? node.tag : name_);
  if (!parent && given != name_)
    Report(node.line, "the first element is named \"" + given + "\" but its file \"" + name_ + "\"");
  Object* object = parent ? Object::Create(given, parent) : Object::CreateTemplate(given);

  // Taken out early so that they are not mistaken for leftovers. The layer and the active state
  // are applied further down, once the children exist.
  const std::optional<std::string> classes = attributes.Take("is"), helpers = attributes.Take("with");
  const std::optional<std::string> active = attributes.Take("active");
  if (const auto tag = attributes.Take("tag")) object->SetTag(*tag);
  const std::optional<std::string> layer = attributes.Take("layer");
  // A tag that is no known element names a component class. It stands in the scene as the root or
  // under a parent that is not UI; under a UI parent it becomes UI itself.
  const bool inScene = StandsInScene(node.tag) || (!FindKind(node.tag) && (!parent || !parent->IsUi()));
  if (!inScene) object->MakeUi();

  // Components come before placement, which asks the object for Text, LayoutGroup and ScrollView,
  // and before the children, whose placement asks the same of their parent.
  AddWidget(node.tag, object, attributes);
  if (!parent) root_ = object;
  Waiting waiting{object, {}};
  // Classes from "is" that refer to parts are noted as owners; those from "with" are added without
  // that.
  if (classes) AddClasses(*classes, object, node.line, &waiting.owners);
  if (helpers) AddClasses(*helpers, object, node.line, nullptr);
  if (!waiting.owners.empty() && parent) closed_.insert(object);
  if (inScene)
    PlaceInScene(object, attributes);
  else if (node.tag != "Canvas")
    Place(object, attributes);

  if (node.tag == "Screen" || node.tag == "Popup")
    AddWindow(node, object, attributes);
  else
    MakeChildren(node, object);
  // Parts come after the children, so a child named "Text" or "Fill" in the layout can already be
  // found by its name.
  AddParts(node.tag, object, attributes);
  // A number is set at once. Other text goes back into the list and waits for Finish with the
  // rest.
  if (layer) {
    std::vector<float> number;
    if (Numbers(*layer, number))
      object->SetLayer(static_cast<int>(number[0]), true);
    else
      attributes.left.push_back({"layer", *layer});
  }
  if (active && !IsOn(*active)) object->SetActive(false);
  // Moved only now, since AddParts and the layer above may still add entries to the list.
  waiting.attributes = std::move(attributes);
  waiting_.push_back(std::move(waiting));
  return object;
}

void LayoutBuilder::MakeChildren(const LayoutNode& node, Object* parent) {
  for (const LayoutNode& child : node.children) {
    if (child.tag == "Copy") {
      MakeCopies(child, parent);
    } else if (child.tag == "With") {
      // "With" makes no object: its attributes go to one component of the parent, the one already
      // there or a new one. They do not pass through the theme.
      Attributes attributes{child.attributes, child.line};
      const std::string name = attributes.Take("is").value_or("");
      Component* component = parent->Get(name);
      if (!component) component = parent->Add(name);
      if (!component)
        Report(child.line, "no component class \"" + name + "\"");
      else
        waiting_.push_back({parent, std::move(attributes), {}, component});
    } else {
      Make(child, parent);
    }
  }
}

void LayoutBuilder::MakeCopies(const LayoutNode& node, Object* parent) {
  Attributes attributes = Dress(node);
  const std::string of = attributes.Take("of").value_or("");
  std::vector<float> times;
  if (const auto text = attributes.Take("times"); text && !Numbers(*text, times))
    Report(node.line, "times=\"" + *text + "\" is no number");
  // The file's own name is refused, as a layout that copies itself would have no end.
  const Ref<Object> card = of.empty() || of == name_ ? nullptr : Assets::Load<Object>(of);
  if (!card) {
    Report(node.line, "no layout \"" + of + "\" to copy");
    return;
  }
  const std::optional<std::string> name = attributes.Take("name"), active = attributes.Take("active");
  // Without "times" there is one copy. The number is held between 0 and 1000 and cut to a whole
  // one: 2.9 makes two copies, 0 makes none.
  const int count = times.empty() ? 1 : static_cast<int>(Clamp(times[0], 0, 1000));
  for (int i = 0; i < count; ++i) {
    Object* copy = Object::Copy(card, parent);
    // Placement takes entries out of the list, so each copy needs a list of its own.
    Attributes own = attributes;
    if (name) copy->SetName(*name);
    closed_.insert(copy);
    if (copy->IsUi()) {
      // A card keeps the size of its own file, and its place there when nothing is said here.
      const Vec2 low = copy->AnchorMin(), high = copy->AnchorMax(), size = copy->SizeDelta();
      const bool told = std::any_of(own.left.begin(), own.left.end(), [](const Attribute& a) {
        return a.name == "anchor" || a.name == "at" || a.name == "fill" || a.name == "margin" || a.name == "size" ||
               a.name == "width" || a.name == "height" || a.name == "free";
      });
      // Along a stretched axis the size delta is a difference from the parent's size and no
      // length, so -1 says that the size is unknown. A card with anchors {0, 1} to {1, 1} and a
      // delta of {0, 80} passes {-1, 80}.
      if (told || parent->Get<LayoutGroup>() || parent->Get<ScrollView>())
        Place(copy, own, {low.x == high.x ? size.x : -1, low.y == high.y ? size.y : -1});
    }
    // Works both ways: a card that is inactive in its own file can be switched on here.
    if (active) copy->SetActive(IsOn(*active));
    waiting_.push_back({copy, std::move(own)});
  }
}

void LayoutBuilder::AddClasses(const std::string& names, Object* object, int line, std::vector<Component*>* owners) {
  // Without another blank the end is the length of the text, and the next start lies beyond it,
  // which ends the loop. Two blanks in a row give an empty name, which is skipped.
  for (std::size_t from = 0; from < names.size();) {
    const std::size_t end = std::min(names.find(' ', from), names.size());
    const std::string name = names.substr(from, end - from);
    from = end + 1;
    if (name.empty()) continue;
    Component* component = object->Add(name);
    if (!component)
      Report(line, "no component class \"" + name + "\"");
    else if (owners && HasParts(*component))
      owners->push_back(component);
  }
}

void LayoutBuilder::AddWidget(const std::string& tag, Object* object, Attributes& attributes) {
  const ElementKind* kind = FindKind(tag);
  if (!kind) {
    if (!object->Add(tag)) Report(attributes.line, "no element or component class \"" + tag + "\"");
    return;
  }
  // Has leaves these attributes in the list. A Button with a colour gets an Image and one without
  // looks a HitArea; a Panel with neither looks nor "touch" gets neither.
  const bool hasLooks = attributes.Has("sprite") || attributes.Has("color") || attributes.Has("gradient");
  if (kind->surface != ElementKind::None && hasLooks)
    object->Add<Image>();
  else if (kind->surface == ElementKind::Needed || (kind->surface == ElementKind::Optional && attributes.Has("touch")))
    object->Add<HitArea>();
  for (const char* name : kind->classes)
    if (!object->Get(name)) object->Add(name);

  const auto effectColor = [&](const char* name, Color& color) {
    const auto text = attributes.Take(name);
    if (!text) return false;
    if (LayoutTheme::Current().FindColor(*text, color)) return true;
    Report(attributes.line, std::string(name) + "=\"" + *text + "\" is no colour");
    return false;
  };
  Color color;
  if (effectColor("shadow", color)) {
    ShadowEffect* shadow = object->Add<ShadowEffect>();
    shadow->color = color;
    shadow->distance = {0, -2};
  }
  if (effectColor("outline", color)) object->Add<OutlineEffect>()->color = color;
  if (const auto two = attributes.Take("gradient")) {
    // Without a comma the position equals the length, so the first test fails and the text behind
    // the comma is not asked for. Both colours must be known before the effect is added.
    const std::size_t comma = std::min(two->find(','), two->size());
    Color top, bottom;
    if (comma < two->size() && LayoutTheme::Current().FindColor(two->substr(0, comma), top) &&
        LayoutTheme::Current().FindColor(two->substr(comma + 1), bottom))
      object->Add<GradientEffect>()->SetColors(top, bottom);
    else
      Report(attributes.line, "gradient=\"" + *two + "\" is not \"top,bottom\" in colours");
  }
  if (ScrollView* view = object->Get<ScrollView>()) {
    const std::string way = attributes.Take("scroll").value_or("y");
    if (way != "x" && way != "y" && way != "both")
      Report(attributes.line, "scroll=\"" + way + "\" is none of x, y and both");
    // A direction is off only when the other one is named alone, so "both", and also a word that
    // was just reported, leaves the two on.
    view->SetHorizontal(way != "y");
    view->SetVertical(way != "x");
  }
  if (LayoutGroup* group = object->Get<LayoutGroup>()) {
    std::vector<float> numbers;
    if (const auto pad = attributes.Take("pad")) {
      if (!Numbers(*pad, numbers) || numbers.size() == 3 || numbers.size() > 4) {
        Report(attributes.line, "pad=\"" + *pad + "\" is not one, two or four numbers");
      } else {
        // The index wraps round: "8" serves all sides, and "10,4" gives 10 to left and right, 4 to
        // top and bottom. Three numbers are refused above, since the bottom would wrap to the
        // value of the left.
        const auto at = [&](std::size_t i) { return static_cast<int>(numbers[i % numbers.size()]); };
        group->SetPadding({at(0), at(2), at(1), at(3)});  // told as left, top, right, bottom
      }
    }
  }
}

// A part goes through Make like a written element, so it is dressed, placed and queued the same
// way. The name given here counts only when the attributes bring none.
void LayoutBuilder::MakePart(const char* tag, const char* name, std::vector<Attribute> attributes, Object* parent,
                             int line) {
  LayoutNode part{tag, line, std::move(attributes), {}};
  if (!part.Find("name")) part.attributes.push_back({"name", name});
  Make(part, parent);
}

/// Inner parts that every widget of a kind has: told by attributes such as `text` and `text.size`, or as children.
void LayoutBuilder::AddParts(const std::string& tag, Object* object, Attributes& attributes) {
  // With text="Go" and text.size="20" a button gets a Text whose text is "Go" and whose size is
  // 20. text.size alone makes nothing: the value itself or a style must be told, so a theme can
  // give sizes for parts that a widget lacks.
  const auto add = [&](const char* part, const char* partTag, const char* name, const char* value) {
    std::vector<Attribute> own = attributes.TakePart(part);
    const std::optional<std::string> main = attributes.Take(part);
    if (main) own.push_back({value, *main});
    if (!main && own.empty()) return;
    if (std::any_of(own.begin(), own.end(), [&](const Attribute& a) { return a.name == value; }) ||
        std::any_of(own.begin(), own.end(), [&](const Attribute& a) { return a.name == "style"; }))
      MakePart(partTag, name, std::move(own), object, attributes.line);
  };
  // Points a field at a part by its name, unless the field is already told or there is no such
  // part.
  const auto refer = [&](const char* field, const char* name) {
    if (!attributes.Has(field) && object->FindPath(name)) attributes.left.push_back({field, name});
  };
  if (tag == "Scroll") {
    // Place treats the view's first child as its content, and the same child is handed over here.
    // The bar is made afterwards and only beside a child, so it cannot become the first one
    // itself.
    if (object->ChildCount() > 0) object->Get<ScrollView>()->SetContent(object->Child(0));
    // Taken even when no bar is wanted, so that its settings do not linger in the list.
    std::vector<Attribute> bar = attributes.TakePart("bar");
    if (IsOn(attributes.Take("bar").value_or("0")) && object->ChildCount() > 0) {
      MakePart("Slider", "ScrollBar", std::move(bar), object, attributes.line);
      attributes.left.push_back({"verticalBar", "ScrollBar"});
    }
  } else if (tag == "Button") {
    // Takes all that concerns icon and text, so the two add calls below find nothing more and
    // serve a button that has just one of them.
    if (attributes.Has("icon") && attributes.Has("text")) {  // side by side
      LayoutNode line{"Row", attributes.line, {{"name", "Line"}, {"align", "center"}, {"fill", "1"}}, {}};
      for (const auto& [part, partTag, name, value] :
           {std::tuple("icon", "Image", "Icon", "sprite"), std::tuple("text", "Text", "Text", "text")}) {
        LayoutNode inner{partTag, attributes.line, attributes.TakePart(part), {}};
        inner.attributes.push_back({"name", name});
        inner.attributes.push_back({value, *attributes.Take(part)});
        // Inside a row a margin has no meaning, so it becomes padding of the row.
        for (const Attribute& attribute : inner.attributes)
          if (attribute.name == "margin") line.attributes.push_back({"pad", attribute.value});
        std::erase_if(inner.attributes, [](const Attribute& a) { return a.name == "margin"; });
        line.children.push_back(std::move(inner));
      }
      Make(line, object);
    }
    add("icon", "Image", "Icon", "sprite");
    add("text", "Text", "Text", "text");
  } else if (tag == "Toggle") {
    add("box", "Image", "Box", "sprite");
    add("mark", "Image", "Mark", "sprite");
    add("icon", "Image", "Icon", "sprite");
    add("text", "Text", "Text", "text");
    refer("mark", "Mark");
  } else if (tag == "Slider" || tag == "Bar") {
    add("back", "Image", "Back", "sprite");
    add("fill", "Image", "Fill", "sprite");
    if (tag == "Slider") {
      if (attributes.Has("vertical")) {  // the theme tells of lying ones
        // Turns the handle's settings for an upright slider: handle.width="20" becomes
        // handle.height="20", and a told fill runs across in x. It must happen before add takes
        // these attributes out.
        for (Attribute& attribute : attributes.left) {
          if (attribute.name == "handle.fill") attribute.value = "x";
          if (attribute.name == "handle.width") attribute.name = "handle.height";
        }
      }
      add("handle", "Image", "Handle", "sprite");
    }
    add("text", "Text", "Text", "text");
    refer("fill", "Fill");
    refer("handle", "Handle");
    // A bar is a Slider as well, so it is made not interactable unless the attributes say
    // otherwise.
    if (tag == "Bar" && !attributes.Has("interactable")) attributes.left.push_back({"interactable", "0"});
  } else if (tag == "Input") {
    if (!attributes.Has("text") && !object->FindPath("Text")) attributes.left.push_back({"text", ""});
    add("placeholder", "Text", "Placeholder", "text");
    // The starting text goes two ways: to the Text part that shows it and, when not empty, back
    // into the list as the field's own text. The dotted attributes are taken even when a child
    // named "Text" makes the part needless.
    const std::string typed = attributes.Take("text").value_or("");
    std::vector<Attribute> text = attributes.TakePart("text");
    text.push_back({"text", typed});
    text.push_back({"marks", "0"});
    if (!object->FindPath("Text")) MakePart("Text", "Text", std::move(text), object, attributes.line);
    refer("shown", "Text");
    refer("placeholder", "Placeholder");
    if (!typed.empty()) attributes.left.push_back({"text", typed});
  }
  if (tag == "Button" || tag == "Toggle" || tag == "Input" || tag == "Slider")
    if (!attributes.Has("target")) attributes.left.push_back({"target", "."});
}

/// A screen's root stands in the scene and holds a canvas; a popup has its window in the middle of it.
void LayoutBuilder::AddWindow(const LayoutNode& node, Object* root, Attributes& attributes) {
  LayoutNode canvas{"Canvas", node.line, {{"name", "Canvas"}}, {}};
  std::vector<const LayoutNode*> inScene;
  // Objects, cameras, canvases and "With" entries belong to the root itself; everything else moves
  // under the canvas.
  for (const LayoutNode& child : node.children) {
    if (child.tag == "Object" || child.tag == "With" || child.tag == "Canvas" || child.tag == "Camera")
      inScene.push_back(&child);
    else
      canvas.children.push_back(child);
  }
  if (node.tag == "Popup") {
    // What the theme does not tell of a part, it does not have. The content keeps clear of the frame and the title.
    LayoutNode window{"Panel", node.line, attributes.TakePart("window"), {}};
    window.attributes.push_back({"name", "Window"});
    // Size and place told on the popup go to its window, because the root is placed by
    // PlaceInScene, which does not read them.
    for (const char* passed : {"size", "width", "height", "at", "anchor"})
      if (const auto value = attributes.Take(passed)) window.attributes.push_back({passed, *value});
    // Adds a part to the window when its main attribute is told, and returns whether it did. The
    // dotted attributes are taken either way, so those of an absent part do not linger.
    const auto part = [&](const char* name, const char* tag, const char* partName, const char* value) {
      std::vector<Attribute> own = attributes.TakePart(name);
      const auto main = attributes.Take(name);
      if (!main) return false;
      own.push_back({value, *main});
      own.push_back({"name", partName});
      window.children.push_back({tag, node.line, std::move(own), {}});
      return true;
    };
    std::vector<Attribute> rule = attributes.TakePart("rule"), content = attributes.TakePart("content");
    std::vector<Attribute> titled = attributes.TakePart("titled");
    // A rule is made only together with a title. With a title, "titled" attributes replace the
    // whole "content" set and are not merged into it.
    if (part("title", "Text", "Title", "text")) {
      if (!rule.empty()) window.children.push_back({"Image", node.line, std::move(rule), {}});
      if (!titled.empty()) content = std::move(titled);
    }
    content.push_back({"name", "Content"});
    // The popup's own children move into Content here; only then is the canvas's list cleared and
    // given the window. The close button is added last and so follows the content.
    window.children.push_back({"Panel", node.line, std::move(content), std::move(canvas.children)});
    part("close", "Button", "Close", "click");
    canvas.children.clear();
    canvas.children.push_back(std::move(window));
  }
  // Each child is wrapped in a holder because MakeChildren, not Make, understands "With", which
  // then acts on the root.
  for (const LayoutNode* child : inScene) {
    LayoutNode holder;
    holder.children.push_back(*child);
    MakeChildren(holder, root);
  }
  // A screen that has only scene children gets no canvas.
  if (!canvas.children.empty()) Make(canvas, root);
}

void LayoutBuilder::PlaceInScene(Object* object, Attributes& attributes) {
  const auto vector = [&](const char* name) -> std::optional<Vec3> {
    const auto text = attributes.Take(name);
    std::vector<float> n;
    if (!text) return std::nullopt;
    if (!Numbers(*text, n) || n.size() == 2 || n.size() > 3) {
      Report(attributes.line, std::string(name) + "=\"" + *text + "\" is not three numbers");
      return std::nullopt;
    }
    // One number serves all three axes: scale="2" becomes {2, 2, 2}.
    return n.size() == 1 ? Vec3{n[0], n[0], n[0]} : Vec3{n[0], n[1], n[2]};
  };
  if (const auto position = vector("position")) object->SetLocalPosition(*position);
  if (const auto angles = vector("rotation")) object->SetLocalAngles(*angles);
  if (const auto scale = vector("scale")) object->SetLocalScale(*scale);
}

void LayoutBuilder::Place(Object* object, Attributes& attributes, Vec2 ownSize) {
  // Below zero means that the size along that axis is not known; the placing methods then choose
  // between filling, fitting and a fallback.
  float width = ownSize.x, height = ownSize.y;
  const auto number = [&](const char* name, float& into) {
    const auto text = attributes.Take(name);
    std::vector<float> n;
    if (!text) return;
    if (Numbers(*text, n) && n.size() == 1)
      into = n[0];
    else
      Report(attributes.line, std::string(name) + "=\"" + *text + "\" is not one number");
  };
  // "40" gives 40 by 40, and "40,20" gives 40 by 20. Width and height are read afterwards, so each
  // of them wins over its half of the size.
  if (const auto size = attributes.Take("size")) {
    std::vector<float> n;
    if (Numbers(*size, n) && n.size() <= 2) {
      width = n[0];
      height = n.back();
    } else {
      Report(attributes.line, "size=\"" + *size + "\" is not \"width,height\"");
    }
  }
  number("width", width);
  number("height", height);

  const Object* parent = object->Parent();
  const bool free = IsOn(attributes.Take("free").value_or("0"));
  // The first child of a scroll view is its content, and a told size is not passed on for it.
  // "free" lifts an element out of a group but not out of this case.
  if (parent && parent->Get<ScrollView>() && parent->Child(0) == object)
    PlaceContent(object, attributes);
  else if (parent && parent->Get<LayoutGroup>() && !free)
    PlaceInGroup(object, attributes, width, height);
  else
    PlaceFreely(object, attributes, width, height);
  if (free) object->GetOrAdd<LayoutElement>()->ignoresLayout = true;
  // A card is laid out by the group it will be copied into.
  if (!parent && (width >= 0 || height >= 0) && (object->Get<Text>() || object->Get<LayoutGroup>()))
    object->GetOrAdd<LayoutElement>()->Set(width, height);

  std::vector<float> n;
  // Read after the placing above, which sets a pivot of its own outside groups and would overwrite
  // this one.
  if (const auto pivot = attributes.Take("pivot")) {
    if (Numbers(*pivot, n) && n.size() == 2)
      object->SetPivot({n[0], n[1]});
    else
      Report(attributes.line, "pivot=\"" + *pivot + "\" is not \"x,y\"");
  }
  if (const auto turn = attributes.Take("rotation")) {
    n.clear();
    // One number turns about z; three give all the angles.
    if (Numbers(*turn, n)) object->SetLocalAngles(n.size() == 3 ? Vec3{n[0], n[1], n[2]} : Vec3{0, 0, n[0]});
  }
  if (const auto scale = attributes.Take("scale")) {
    n.clear();
    // One number scales x and y alike, and z stays 1.
    if (Numbers(*scale, n)) object->SetLocalScale({n[0], n[n.size() > 1 ? 1 : 0], 1});
  }
}

/// 0, 1, x or y; empty when nothing is said.
std::string LayoutBuilder::TakeFill(Attributes& attributes) {
  const std::string fill = attributes.Take("fill").value_or("");
  if (fill.empty() || fill == "0" || fill == "1" || fill == "x" || fill == "y") return fill;
  Report(attributes.line, "fill=\"" + fill + "\" is none of 1, x, y and 0");
  return {};
}

/// A picture has a size of its own.
void LayoutBuilder::TakeSizeOfPicture(const Attributes& attributes, float& width, float& height) {
  // One told side is enough to leave the picture's size aside. The sprite is read but not taken,
  // so it stays in the list for Finish.
  if (width >= 0 || height >= 0 || !attributes.node || attributes.node->tag != "Image") return;
  for (const Attribute& attribute : attributes.left) {
    if (attribute.name != "sprite") continue;
    if (const Ref<Sprite> sprite = Assets::Load<Sprite>(attribute.value)) {
      width = sprite->Size().x;
      height = sprite->Size().y;
    }
  }
}

// Sets anchors, pivot and size for an element that no group arranges. Each axis ends in one of
// three ways: it fills the parent between spread anchors, has the told length, or hugs its
// content, starting from 100.
void LayoutBuilder::PlaceFreely(Object* object, Attributes& attributes, float width, float height) {
  const auto anchor = attributes.Take("anchor"), at = attributes.Take("at");
  const std::string fill = TakeFill(attributes);
  attributes.Take("flex");  // of a style, for groups
  const auto margin = attributes.Take("margin");
  const bool placed = anchor || at;
  if (fill.empty()) TakeSizeOfPicture(attributes, width, height);
  // A told fill decides alone. Otherwise each axis is worked out: with nothing told both fill,
  // with only width="200" x is fixed and y still fills, and with "anchor" or "at" neither does.
  bool fillsX = !fill.empty() ? fill == "1" || fill == "x" : width < 0 && !placed;
  bool fillsY = !fill.empty() ? fill == "1" || fill == "y" : height < 0 && !placed;
  Vec2 point{0.5f, 0.5f};
  Vec2 min = point, max = point;
  if (anchor) {
    std::vector<float> n;
    const auto named =
        std::find_if(std::begin(anchors), std::end(anchors), [&](const Anchor& a) { return a.name == *anchor; });
    if (named != std::end(anchors)) {
      // A named place moves the pivot along; anchors given as numbers leave it in the middle.
      point = min = max = named->point;
    } else if (Numbers(*anchor, n) && (n.size() == 2 || n.size() == 4)) {
      min = {n[0], n[1]};
      max = n.size() == 4 ? Vec2{n[2], n[3]} : min;
      // Ends that differ mean stretching: "0,1,1,1" fills x and keeps y at the top edge. A told
      // fill wins over this.
      if (n.size() == 4 && fill.empty()) fillsX = min.x != max.x, fillsY = min.y != max.y;
    } else {
      Report(attributes.line, "anchor=\"" + *anchor + "\" is no place such as \"topleft\"");
    }
  }
  // For anchor="top" fill="x" height="80" both ends start at {0.5, 1}; x spreads to 0 and 1 while
  // y stays 1. With the size delta of {0, 80} set below, this is a strip along the top edge.
  if (fillsX && min.x == max.x) min.x = 0, max.x = 1;
  if (fillsY && min.y == max.y) min.y = 0, max.y = 1;
  object->SetAnchors(min, max);
  object->SetPivot(point);
  const bool hugsX = !fillsX && width < 0, hugsY = !fillsY && height < 0;
  object->SetSizeDelta({fillsX ? 0 : hugsX ? 100 : width, fillsY ? 0 : hugsY ? 100 : height});
  object->SetAnchoredPosition({0, 0});

  std::vector<float> n;
  if (margin) {  // left, top, right, bottom
    if (!Numbers(*margin, n) || n.size() == 3 || n.size() > 4) {
      Report(attributes.line, "margin=\"" + *margin + "\" is not one, two or four numbers");
    } else {
      // Sides wrap as for "pad": "10,4" draws left and right in by 10, top and bottom by 4. As y
      // runs upwards, the bottom raises low.y and the top lowers high.y. Along an axis that does
      // not fill, the margin is passed over.
      const auto side = [&](std::size_t i) { return n[i % n.size()]; };
      Vec2 low = object->OffsetMin(), high = object->OffsetMax();
      if (fillsX) low.x += side(0), high.x -= side(2);
      if (fillsY) low.y += side(3), high.y -= side(1);
      object->SetOffsetMin(low);
      object->SetOffsetMax(high);
    }
  }
  // Added to the position and not set outright, so that what the margins did to it is kept.
  if (at) {
    n.clear();
    if (Numbers(*at, n) && n.size() == 2)
      object->SetAnchoredPosition(object->AnchoredPosition() + Vec2{n[0], n[1]});
    else
      Report(attributes.line, "at=\"" + *at + "\" is not \"x,y\"");
  }
  // Only texts and groups are fitted to their content; another element without a size stays at the
  // 100 set above.
  if ((hugsX || hugsY) && (object->Get<Text>() || object->Get<LayoutGroup>())) {
    ContentFitter* fitter = object->GetOrAdd<ContentFitter>();
    fitter->fitsWidth = hugsX;
    fitter->fitsHeight = hugsY;
  }
}

void LayoutBuilder::PlaceInGroup(Object* object, Attributes& attributes, float width, float height) {
  // The group asks texts and groups for their size; all else keeps its own.
  if (!attributes.Has("flex") && !attributes.Has("fill")) TakeSizeOfPicture(attributes, width, height);
  // An unknown side counts as 0 here, while width and height keep their negative value for the
  // tests below.
  object->SetSizeDelta({std::max(width, 0.0f), std::max(height, 0.0f)});
  const bool asksItself = object->Get<Text>() || object->Get<LayoutGroup>();
  std::optional<std::string> flex = attributes.Take("flex");
  // A flex that the node does not have came from a style. A size or width written in the layout
  // drops it, so that the style does not stretch what was given a fixed width.
  if (const LayoutNode* node = attributes.node; node && !node->Find("flex"))
    if (node->Find("size") || node->Find("width")) flex.reset();  // that of a style
  // Here fill is a short form of flex: "x" stands for "1,0". It is taken in either case, but a
  // told flex wins.
  if (const std::string fill = TakeFill(attributes); !fill.empty() && !flex)
    flex = fill == "x" ? "1,0" : fill == "y" ? "0,1" : fill == "1" ? "1,1" : "0,0";
  for (const char* name : {"anchor", "at", "margin"})  // a style may tell them; in the layout itself it is a mistake
    if (attributes.Take(name) && attributes.node && attributes.node->Find(name))
      Report(attributes.line,
             std::string(name) + " means nothing where a group places the element; free=\"1\" leaves it");
  const Object* parent = object->Parent();
  // For a grid only the size delta counts. The return comes this late so that flex, fill and the
  // rest have left the list.
  if (parent->Get<GridLayout>()) return;
  const bool isRow = parent->Get<RowLayout>() != nullptr;
  // Across the group an element without a size of its own fills the line. What the children of a group take of its own
  // room is no wish for more.
  const float still = object->Get<LayoutGroup>() ? 0 : -1;
  // In a column an Image without a width gets 1 for x and -1 for y; in a row one without a height
  // gets -1 and 1. Below zero means that nothing is asked for.
  float flexX = !isRow && width < 0 ? 1 : still, flexY = isRow && height < 0 ? 1 : still;
  // A single number counts along the group: flex="2" in a row sets x to 2 and leaves y as worked
  // out above.
  if (flex) {
    std::vector<float> n;
    if (!Numbers(*flex, n) || n.size() > 2)
      Report(attributes.line, "flex=\"" + *flex + "\" is not one or two numbers");
    else if (n.size() == 2)
      flexX = n[0], flexY = n[1];
    else
      (isRow ? flexX : flexY) = n[0];
  }
  // With nothing to ask for, no LayoutElement is added. A text or group with a told size still
  // needs one, because the group would otherwise go by the size it measures.
  if (flexX < 0 && flexY < 0 && !(asksItself && (width >= 0 || height >= 0))) return;
  LayoutElement* element = object->GetOrAdd<LayoutElement>();
  // The told size is set as the minimum too. A side that was not told is passed on as a negative
  // number.
  if (asksItself) {
    element->Set(width, height);
    element->minWidth = width;
    element->minHeight = height;
  }
  element->flexibleWidth = flexX;
  element->flexibleHeight = flexY;
}

/// What a scroll view moves: as wide (or as high) as the view, as long as its own content.
void LayoutBuilder::PlaceContent(Object* object, Attributes& attributes) {
  const ScrollView* view = object->Parent()->Get<ScrollView>();
  ContentFitter* fitter = object->GetOrAdd<ContentFitter>();
  const bool sideways = view->Horizontal() && !view->Vertical();
  fitter->fitsWidth = view->Horizontal();
  fitter->fitsHeight = view->Vertical();
  // Scrolling only up and down gives {0, 1} to {1, 1}, the full width hung from the top. Only
  // sideways gives {0, 0} to {0, 1}, the full height at the left. Both ways give the upper left
  // corner alone, and the fitter sets both sizes.
  object->SetAnchors({0, sideways ? 0.0f : 1.0f}, {view->Horizontal() ? 0.0f : 1.0f, 1});
  // With the pivot in the upper left corner, content that gets longer grows to the right and
  // downwards, and its start stays in place.
  object->SetPivot({0, 1});
  object->SetSizeDelta({0, 0});
  object->SetAnchoredPosition({0, 0});
}
