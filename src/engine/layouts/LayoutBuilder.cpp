/*
 * Turns a parsed tree into objects in two passes. Make goes down the tree, creates each object
 * with its components, children and place, and queues the attributes that nobody took in waiting_.
 * Only when the whole tree stands does Build hand the queue to Finish, since a reference or call
 * may name an object that comes later in the file. Copies of other layouts and With components
 * join the same queue. On the way down closed_ and copies_ are filled, which tell the second pass
 * where a search by name has to stop.
 */
#include "engine/layouts/LayoutBuilder.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/drawing/Camera.h"
#include "engine/layouts/LayoutTheme.h"
#include "engine/objects/Object.h"

/// A class that refers to objects below it: its parts are not the screen's.
static bool HasParts(Component& component) {
  // A list counts by what its items are. A class with nothing but plain values, assets or events
  // is no owner, so none of its fields are bound by name.
  return std::ranges::any_of(FieldList(component), [](const FieldList::Entry& field) {
    const FieldKind kind = field.type->kind == FieldKind::List ? field.type->item->kind : field.type->kind;
    return kind == FieldKind::Object || kind == FieldKind::Component || kind == FieldKind::Record;
  });
}

void LayoutBuilder::Report(int line, std::string text) {
  // Copies of one card share their mistakes.
  if (problems_.empty() || problems_.back().line != line || problems_.back().text != text)
    problems_.push_back({name_ + ".xml", line, std::move(text)});
}

Object* LayoutBuilder::Build(const LayoutNode& root) {
  Make(root, nullptr);
  // Finish must not add to waiting_, because this loop runs over it.
  for (const Waiting& waiting : waiting_) Finish(waiting);
  return root_;
}

LayoutBuilder::Attributes LayoutBuilder::Dress(const LayoutNode& node) {
  std::vector<std::string> unknown;
  Attributes attributes(LayoutTheme::Current().Dress(node, unknown), &node);
  for (const std::string& style : unknown) Report(node.line, "the theme has no style \"" + style + "\"");
  return attributes;
}

Object* LayoutBuilder::Make(const LayoutNode& node, Object* parent) {
  Attributes attributes = Dress(node);
  const std::string name = attributes.Take("name").value_or(parent ? node.tag : name_);
  if (!parent && name != name_)
    Report(node.line, "the first element is named \"" + name + "\" but its file \"" + name_ + "\"");
  Object* object = parent ? Object::Create(name, parent) : Object::CreateTemplate(name);
  if (!parent) root_ = object;

  // Has is asked first because TakeFlag gives false for a missing attribute; otherwise an element
  // that tells nothing would start inactive.
  const bool inScene = StandsInScene(node, parent),
             isActive = !attributes.Has("active") || attributes.TakeFlag("active");
  const std::string classes = attributes.Take("is").value_or(""), helpers = attributes.Take("with").value_or("");
  const std::optional<std::string> layerName = attributes.Take("layer");
  const int layer = layerName ? Layers::Find(*layerName) : -1;
  if (layerName && layer < 0) Report(node.line, "no layer is called \"" + *layerName + "\"");
  object->SetTag(attributes.Take("tag").value_or(""));
  if (!inScene) object->MakeUi();

  AddWidget(node.tag, object, attributes);
  std::vector<Component*> owners;
  AddClasses(classes, object, node.line, &owners);
  AddClasses(helpers, object, node.line, nullptr);
  // The parts below such an object belong to its own class: a component further up finds the
  // object by name, but nothing inside it.
  if (!owners.empty() && parent) closed_.insert(object);
  if (inScene)
    PlaceInScene(object, attributes);
  else if (node.tag != "Canvas")
    Place(object, attributes);

  if (node.tag == "Screen" || node.tag == "Popup")
    AddCanvas(node, object, attributes);
  else
    MakeChildren(node.children, object);
  AddParts(node.tag, object, attributes);
  if (layer >= 0) object->SetLayer(layer, true);
  object->SetActive(isActive);
  // Queued after its children and its With elements, so their fields are set first, and binding by
  // name later skips the references that a With has filled.
  waiting_.push_back({object, std::move(attributes), std::move(owners)});
  return object;
}

void LayoutBuilder::MakeChildren(const std::vector<LayoutNode>& nodes, Object* parent) {
  for (const LayoutNode& node : nodes)
    if (node.tag == "Copy")
      MakeCopies(node, parent);
    else if (node.tag == "With")
      AddComponent(node, parent);
    else
      Make(node, parent);
}

static int SizeOf(const Object& object) {
  int size = 1;
  for (const Object* child : object.Children()) size += SizeOf(*child);
  return size;
}

static int DepthOf(const Object& object) {
  int depth = 0;
  for (const Object* child : object.Children()) depth = std::max(depth, DepthOf(*child));
  return depth + 1;
}

void LayoutBuilder::MakeCopies(const LayoutNode& node, Object* parent) {
  constexpr int mostCopied = 100'000;  // objects: copies of copies multiply, and a layout may have been downloaded
  Attributes attributes = Dress(node);
  const std::string of = attributes.Take("of").value_or("");
  // Fractions are cut off: 2.9 makes two copies, and 0.5 makes none.
  const int times = static_cast<int>(Clamp(attributes.TakeNumber("times", 1), 0, 1000));
  // A layout cannot copy itself: its own name is treated like an unknown one.
  const Ref<Object> card = of.empty() || of == name_ ? nullptr : Assets::Load<Object>(of);
  if (!card) {
    Report(node.line, "no layout \"" + of + "\" to copy");
    return;
  }
  constexpr int deepest = 100;  // copies within copies would at last exhaust the stack
  if (DepthOf(*card) > deepest) return Report(node.line, "elements stand too deep in \"" + of + "\" to copy it");
  if (!node.children.empty()) Report(node.line, "a copy takes no elements: tell them in \"" + of + "\"");
  const std::string name = attributes.Take("name").value_or(card->Name());
  const bool isActive = attributes.Has("active") ? attributes.TakeFlag("active") : card->Active();
  const int size = SizeOf(*card);
  for (int i = 0; i < times; ++i) {
    // The budget counts objects over the whole layout, not copies: with a card of 300 objects, 333
    // copies make 99,900 and the next one is refused.
    if (size > mostCopied - copied_) return Report(node.line, "too many copies of \"" + of + "\"");
    copied_ += size;
    Object* copy = Object::Copy(card, parent);
    copy->SetName(name);
    closed_.insert(copy);
    copies_.insert(copy);
    // Placing takes attributes out of the set, so each copy starts with a full one.
    Attributes own = attributes;
    copy->IsUi() ? PlaceCopy(copy, own) : PlaceInScene(copy, own);
    copy->SetActive(isActive);
    waiting_.push_back({copy, std::move(own)});
  }
}

/// <With is="Class" …/>: one more component for the element around it, or the fields of one that it has.
void LayoutBuilder::AddComponent(const LayoutNode& node, Object* object) {
  // Not dressed by the theme: only what the element itself tells is used.
  Attributes attributes(node.attributes, &node);
  const std::string name = attributes.Take("is").value_or("");
  Component* component = object->Get(name);
  if (!component) component = object->Add(name);
  if (component)
    waiting_.push_back({object, std::move(attributes), {}, component});
  else
    Report(node.line, "no component class \"" + name + "\"");
}

void LayoutBuilder::AddClasses(const std::string& names, Object* object, int line, std::vector<Component*>* owners) {
  for (std::size_t from = 0; from < names.size();) {
    // Two blanks in a row give an empty name, which is skipped. After the last name, end is the
    // size of the text and the loop ends.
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
