/*
 * Turns layout elements into objects with components, and compound widgets into small trees of
 * parts. AddWidget gives an object the components of its kind; AddParts builds the inner parts by
 * feeding new nodes back to Make, and puts what the widget must know of them into waiting_.
 * AddCanvas splits the children of a screen between scene and canvas, and WindowOf wraps those of
 * a popup. Attributes are used up as they are taken, so the order of the Take calls matters.
 */
#include <algorithm>

#include "engine/layouts/LayoutBuilder.h"
#include "engine/layouts/LayoutTheme.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"

namespace {
/// What an element is made of. Any other element name is a registered component class.
struct ElementKind {
  enum class Surface { None, WhenTold, Always };  // an image when it has looks; Always: else an area for touches
  const char* tag;
  std::initializer_list<const char*> classes;
  Surface surface = Surface::None;
};
using Surface = ElementKind::Surface;
// Panel has no class of its own and is only its surface. Slider and Bar share one class, but a Bar
// without looks or `touch` gets no surface, and AddParts makes it not interactable.
const ElementKind kinds[] = {
    {"Panel", {}, Surface::WhenTold},
    {"Row", {"RowLayout"}, Surface::WhenTold},
    {"Column", {"ColumnLayout"}, Surface::WhenTold},
    {"Grid", {"GridLayout"}, Surface::WhenTold},
    {"Text", {"Text"}},
    {"Image", {"Image"}},
    {"Raw", {"RawImage"}},
    {"Button", {"Button"}, Surface::Always},
    {"Toggle", {"Toggle"}, Surface::Always},
    {"Slider", {"Slider"}, Surface::Always},
    {"Bar", {"Slider"}, Surface::WhenTold},
    {"Input", {"InputField"}, Surface::Always},
    {"Scroll", {"ScrollView", "RectMask"}, Surface::Always},
    {"Hit", {"HitArea"}},
    {"Model", {"ModelView"}},
    {"Canvas", {"Canvas", "CanvasScaler"}},
    {"Screen", {}},
    {"Popup", {}},
    {"Object", {}},
};

// Null tells the callers that the tag may be a component class, so a name added to the table hides
// a class of that name.
const ElementKind* FindKind(std::string_view tag) {
  const auto kind = std::ranges::find_if(kinds, [&](const ElementKind& k) { return k.tag == tag; });
  return kind == std::end(kinds) ? nullptr : kind;
}
}  // namespace

// Other tags of the table never stand in the scene. A component class follows its parent, and
// stands in the scene when there is none.
bool LayoutBuilder::StandsInScene(const LayoutNode& node, const Object* parent) {
  if (node.tag == "Object" || node.tag == "Screen" || node.tag == "Popup") return true;
  return !FindKind(node.tag) && (!parent || !parent->IsUi());
}

void LayoutBuilder::AddWidget(const std::string& tag, Object* object, Attributes& attributes) {
  const ElementKind* kind = FindKind(tag);
  if (!kind) {
    if (!object->Add(tag)) Report(attributes.line, "no element or component class \"" + tag + "\"");
    return;
  }
  const bool hasLooks = attributes.Has("sprite") || attributes.Has("color") || attributes.Has("gradient");
  // Looks win over touch: a Button with a `color` gets an Image, one without looks a HitArea, and
  // a plain Row neither.
  if (kind->surface != Surface::None && hasLooks)
    object->Add<Image>();
  else if (kind->surface == Surface::Always || (kind->surface == Surface::WhenTold && attributes.Has("touch")))
    object->Add<HitArea>();
  for (const char* name : kind->classes) object->Add(name);
  AddEffects(object, attributes);

  if (ScrollView* view = object->Get<ScrollView>()) {  // now: the content is placed by it
    const std::string way = attributes.TakeWord("scroll", {"y", "x", "both"});
    view->SetHorizontal(way != "y");
    view->SetVertical(way != "x");
  }
  if (LayoutGroup* group = object->Get<LayoutGroup>())
    if (const auto pad = attributes.TakeSides("pad"))
      group->SetPadding({ToInt(pad->left), ToInt(pad->right), ToInt(pad->top), ToInt(pad->bottom)});
}

void LayoutBuilder::AddEffects(Object* object, Attributes& attributes) {
  // An unknown colour is reported but does not stop the effect from being added.
  const auto color = [&](const std::string& text) {
    Color found;
    if (!LayoutTheme::Current().FindColor(text, found)) Report(attributes.line, "no colour is called \"" + text + "\"");
    return found;
  };
  if (const auto text = attributes.Take("shadow")) {
    ShadowEffect* shadow = object->Add<ShadowEffect>();
    shadow->color = color(*text);
    shadow->distance = {0, -2};
  }
  if (const auto text = attributes.Take("outline")) object->Add<OutlineEffect>()->color = color(*text);
  if (const auto text = attributes.Take("gradient")) {
    // "red,blue" splits at 3 into red and blue. Without a comma both positions are held at the end
    // of the text, as substr throws beyond it; the bottom colour is then empty and gets reported.
    const std::size_t comma = std::min(text->find(','), text->size());
    const std::string top = text->substr(0, comma), bottom = text->substr(std::min(comma + 1, text->size()));
    object->Add<GradientEffect>()->SetColors(color(top), color(bottom));
  }
}

/// An inner part as attributes tell it: `text` is what it shows, `text.size` and the like are its own.
void LayoutBuilder::AddPart(const char* part, const char* tag, const char* name, Object* object,
                            Attributes& attributes) {
  const char* shows = std::string_view(tag) == "Text" ? "text" : "sprite";
  // `icon.color` comes back from here as `color`. The attributes are used up even when the part is
  // not made.
  std::vector<Attribute> own = attributes.TakePart(part);
  // The short form: `icon="coin"` counts as `icon.sprite="coin"`.
  if (const auto value = attributes.Take(part)) own.push_back({shows, *value});
  const bool isSeen = std::ranges::any_of(own, [&](const Attribute& a) { return a.name == shows; });
  if (!isSeen) return;  // only a style has spoken of it
  own.insert(own.begin(), {"name", name});
  Make({tag, attributes.line, std::move(own), {}}, object);
}

/// A picture and a text side by side in the middle of a button.
void LayoutBuilder::AddLine(Object* button, Attributes& attributes) {
  LayoutNode line{"Row", attributes.line, {{"name", "Line"}, {"align", "center"}, {"fill", "1"}}, {}};
  LayoutNode icon{"Image", attributes.line, attributes.TakePart("icon"), {}};
  icon.attributes.push_back({"name", "Icon"});
  // Take is dereferenced here and for the text below, so the caller must have seen both
  // attributes.
  icon.attributes.push_back({"sprite", *attributes.Take("icon")});
  LayoutNode text{"Text", attributes.line, {{"name", "Text"}, {"text", *attributes.Take("text")}}, {}};
  // A margin means nothing inside a group, so that of the text becomes the padding of the row,
  // around icon and text together.
  for (Attribute& attribute : attributes.TakePart("text"))
    if (attribute.name == "margin")
      line.attributes.push_back({"pad", attribute.value});
    else
      text.attributes.push_back(std::move(attribute));
  line.children = {std::move(icon), std::move(text)};
  Make(line, button);
}

// Expects the layout's own children to stand already: a part may be one of them, found by its
// name, and a Scroll takes its first child as content.
void LayoutBuilder::AddParts(const std::string& tag, Object* object, Attributes& attributes) {
  Attributes own({});  // what the widget knows of its parts, unless the element says otherwise
  own.line = attributes.line;
  // A part that does not exist gets no reference, so the widget is never told to look for it.
  const auto refer = [&](const char* field, const char* name) {
    if (object->FindPath(name)) own.Add(field, name);
  };
  if (tag == "Button") {
    // AddLine uses up both attributes and those of their parts, so the two calls below then add
    // nothing.
    if (attributes.Has("icon") && attributes.Has("text")) AddLine(object, attributes);
    AddPart("icon", "Image", "Icon", object, attributes);
    AddPart("text", "Text", "Text", object, attributes);
  } else if (tag == "Toggle") {
    AddPart("box", "Image", "Box", object, attributes);
    AddPart("mark", "Image", "Mark", object, attributes);
    AddPart("icon", "Image", "Icon", object, attributes);
    AddPart("text", "Text", "Text", object, attributes);
    refer("mark", "Mark");
    // Each moves to the front in turn, so the last one ends lowest: X, Box, Mark, Text becomes
    // Mark, X, Box, Text and then Box, Mark, X, Text.
    for (const char* below : {"Mark", "Box"})  // the elements that the layout puts on it
      if (Object* part = object->FindPath(below)) part->SetAsFirstSibling();
    // Without this the end of the method would name the object's own graphic, if it has one.
    if (!object->Get<Image>()) refer("target", "Box");  // what shows its state
  } else if (tag == "Slider" || tag == "Bar") {
    AddPart("back", "Image", "Back", object, attributes);
    AddPart("fill", "Image", "Fill", object, attributes);
    // Must come before the handle is made, which takes these attributes: `handle.width="20"`
    // becomes `handle.height="20"`.
    if (attributes.Has("vertical"))  // styles tell of handles that run sideways
      for (Attribute& attribute : attributes.left) {
        if (attribute.name == "handle.fill") attribute.value = "x";
        if (attribute.name == "handle.width") attribute.name = "handle.height";
      }
    AddPart("handle", "Image", "Handle", object, attributes);
    AddPart("text", "Text", "Text", object, attributes);
    refer("fill", "Fill");
    refer("handle", "Handle");
    if (tag == "Bar") own.Add("interactable", "0");
    for (const char* below : {"Fill", "Back"})  // the elements that the layout puts on it
      if (Object* part = object->FindPath(below)) part->SetAsFirstSibling();
  } else if (tag == "Input") {
    AddPart("placeholder", "Text", "Placeholder", object, attributes);
    // The field gets the typed text in any case; the label gets it only when it is made here, not
    // when the layout brings its own Text.
    const std::string typed = attributes.Take("text").value_or("");
    std::vector<Attribute> shown = attributes.TakePart("text");
    shown.insert(shown.end(), {{"name", "Text"}, {"text", typed}, {"marks", "0"}});
    if (!object->FindPath("Text")) Make({"Text", attributes.line, std::move(shown), {}}, object);
    refer("placeholder", "Placeholder");
    refer("shown", "Text");
    own.Add("text", typed);
  } else if (tag == "Scroll") {
    // The content has to be the first child, the one that Place treats as what scrolls, so the bar
    // is added after it.
    if (object->ChildCount() > 0) own.Add("content", object->Child(0)->Name());
    // Taken even when no bar is wanted, so a style can describe one that the element does not ask
    // for.
    std::vector<Attribute> bar = attributes.TakePart("bar");
    if (attributes.TakeFlag("bar")) {
      bar.push_back({"name", "ScrollBar"});
      Make({"Slider", attributes.line, std::move(bar), {}}, object);
      own.Add("verticalBar", "ScrollBar");
    }
  }
  // A Selectable goes before a ScrollView; for an object with neither, `own` is dropped.
  Component* widget = object->Get<Selectable>();
  if (widget && object->Get<Graphic>() && !own.Has("target")) own.Add("target", ".");
  if (!widget) widget = object->Get<ScrollView>();
  if (widget) waiting_.push_back({object, std::move(own), {}, widget});
}

/// A screen's root stands in the scene; what it shows stands on a canvas below it.
void LayoutBuilder::AddCanvas(const LayoutNode& node, Object* root, Attributes& attributes) {
  std::vector<LayoutNode> inScene, onCanvas;
  for (const LayoutNode& child : node.children) {
    // Component classes stay in the scene with Objects and further canvases. Copy is not in the
    // table, so the next line sends it to the canvas by name. Both lists keep the order of the
    // file.
    const bool isUi = FindKind(child.tag) && child.tag != "Object" && child.tag != "Canvas";
    (isUi || child.tag == "Copy" ? onCanvas : inScene).push_back(child);
  }
  // A popup gets its window even without children, so its canvas is always made.
  if (node.tag == "Popup") onCanvas = {WindowOf(node, std::move(onCanvas), attributes)};
  MakeChildren(inScene, root);
  if (!onCanvas.empty()) Make({"Canvas", node.line, {}, std::move(onCanvas)}, root);
}

/// The window in the middle of a popup. Its content keeps clear of the frame and the title, as the theme tells.
LayoutNode LayoutBuilder::WindowOf(const LayoutNode& popup, std::vector<LayoutNode> children, Attributes& attributes) {
  const int line = popup.line;
  // Only nodes are put together here; AddCanvas has them made. The order is title, rule, content,
  // close.
  LayoutNode window{"Panel", line, attributes.TakePart("window"), {}};
  window.attributes.push_back({"name", "Window"});
  for (const char* passed : {"size", "width", "height", "at", "anchor"})
    if (const auto value = attributes.Take(passed)) window.attributes.push_back({passed, *value});

  // All are taken up front, so those of a title or close button that is not there leave nothing
  // behind.
  std::vector<Attribute> title = attributes.TakePart("title"), rule = attributes.TakePart("rule"),
                         close = attributes.TakePart("close"), content = attributes.TakePart("content"),
                         titled = attributes.TakePart("titled");
  if (const auto text = attributes.Take("title")) {
    title.insert(title.end(), {{"name", "Title"}, {"text", *text}});
    window.children.push_back({"Text", line, std::move(title), {}});
    if (!rule.empty()) window.children.push_back({"Image", line, std::move(rule), {}});
    // `titled` replaces the attributes of `content` whole and does not add to them: with both
    // given, a popup with a title ignores what `content` says.
    if (!titled.empty()) content = std::move(titled);
  }
  content.push_back({"name", "Content"});
  window.children.push_back({"Panel", line, std::move(content), std::move(children)});
  if (const auto click = attributes.Take("close")) {
    close.insert(close.end(), {{"name", "Close"}, {"click", *click}});
    window.children.push_back({"Button", line, std::move(close), {}});
  }
  return window;
}
