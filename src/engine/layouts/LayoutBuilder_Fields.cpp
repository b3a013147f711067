/*
 * Fills the components once all objects exist. Finish offers each leftover attribute to the
 * components through SetAttribute, then to a part inside a closed object through SetInside, and
 * reports it when neither takes it. SetField chooses by the kind of the field between references,
 * lists, event calls and plain values. Last, BindByName fills what the classes named by `is` still
 * lack from objects of the same name below, so told attributes must come first. A failure becomes
 * a report and the work goes on.
 */
#include <algorithm>
#include <charconv>

#include "engine/assets/Assets.h"
#include "engine/layouts/LayoutBuilder.h"
#include "engine/layouts/LayoutTheme.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/MessageText.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"

namespace {
using Attribute = LayoutNode::Attribute;

/// Short words of layouts for the described fields of the engine's widgets.
struct Alias {
  const char *word, *field;
};
// SetAttribute tries the attribute's own name first and these only after it, so a component with a
// field really called "align" gets the value itself.
constexpr Alias aliases[] = {
    {"align", "alignment"},
    {"amount", "fillAmount"},
    {"change", "changed"},
    {"end", "endEdit"},
    {"enter", "entered"},
    {"hold", "longPress"},
    {"lines", "lineSpacing"},
    {"pressed", "pressedTint"},
    {"disabled", "disabledTint"},
    {"touch", "takesTouches"},
    {"way", "fill"},
    {"wrap", "wraps"},
    {"textsize", "size"},
    {"many", "multiLine"},
    {"keep", "preserveAspect"},
};

/// Words for fields that are whole numbers.
struct Choice {
  const char* field;
  std::initializer_list<const char*> words;
};
// The position of a word is the number that is stored: "filled" for `type` becomes 2. Words must
// therefore keep their places, and empty ones hold a number open, so that "letters" is 4. The name
// is that of the field, in whatever component it stands.
const Choice choices[] = {
    {"align", {"topleft", "top", "topright", "left", "center", "right", "bottomleft", "bottom", "bottomright"}},
    {"alignment", {"topleft", "top", "topright", "left", "center", "right", "bottomleft", "bottom", "bottomright"}},
    {"type", {"simple", "sliced", "filled", "tiled"}},
    {"fill", {"x", "y", "round"}},
    {"movement", {"free", "elastic", "clamped"}},
    {"look", {"none", "tint"}},
    {"style", {"once", "loop", "pingpong"}},
    {"ease", {"linear", "in", "out", "inout", "backout", "bounceout", "elasticout"}},
    {"mode", {"screen", "camera", "world"}},
    {"kind", {"any", "", "", "", "letters"}},
    {"clear", {"color", "depth", "nothing"}},
};

std::string ValueOf(const FieldList::Entry& field, const std::string& text) {
  if (field.type->kind == FieldKind::Whole)
    for (const Choice& choice : choices)
      if (field.name == choice.field) {
        const auto word = std::find(choice.words.begin(), choice.words.end(), text);
        if (word != choice.words.end()) return std::to_string(word - choice.words.begin());
      }
  // A text that is no known word goes on unchanged, so the plain number works too.
  return text;
}

std::vector<std::string> Split(std::string_view text) {
  std::vector<std::string> parts;
  // Empty parts between commas are kept, but a last comma adds none: "a,,b" gives three parts,
  // "a," one, and an empty text none.
  while (!text.empty()) {
    const std::size_t end = std::min(text.find(','), text.size());
    std::string_view part = text.substr(0, end);
    while (part.starts_with(' ')) part.remove_prefix(1);
    while (part.ends_with(' ')) part.remove_suffix(1);
    parts.emplace_back(part);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

bool IsReference(FieldKind kind) {
  return kind == FieldKind::Object || kind == FieldKind::Component || kind == FieldKind::Asset;
}
bool IsEmpty(const FieldList::Entry& field) { return field.type->get(field.member) == nullptr; }

/// The first fitting thing of a card: the one that the card is there for.
Thing* FindIn(const Object* card, const FieldType& type) {
  // The card itself is asked before its children, and each child with all below it before the
  // next.
  if (Thing* own = type.findOn(card)) return own;
  for (const Object* part : card->Children())
    if (Thing* found = FindIn(part, type)) return found;
  return nullptr;
}

std::string Missing(const FieldList::Entry& field, const std::string& path, const Object* below) {
  // Find also looks into closed objects, where Named does not go, so a hit here explains why the
  // binding passed it over.
  if (below->Find(field.name) && below->Find(field.name) != below)
    return path + " stays empty: its namesake is part of a card or of another component; tell the path if it is meant";
  return path + " stays empty: nothing below " + below->Name() + " has its name";
}

std::string Unfit(const FieldList::Entry& field, const std::string& path) {
  const ComponentType* wanted = field.type->thingType ? ComponentType::Find(*field.type->thingType) : nullptr;
  return path + " stays empty: the object of its name has no " + (wanted ? wanted->name : "fitting component");
}
}  // namespace

void LayoutBuilder::Finish(const Waiting& waiting) {
  for (const std::string& mistake : waiting.attributes.mistakes) Report(waiting.attributes.line, mistake);
  // Names of fields, not the words of the layout: "align" is noted as "alignment", so that
  // BindByName recognizes the field as told.
  std::vector<std::string> given;
  for (const Attribute& attribute : waiting.attributes.left) {
    std::string field = SetAttribute(waiting, attribute);
    if (field.empty() && !SetInside(waiting.object, attribute, waiting.attributes.line))
      Report(waiting.attributes.line, waiting.object->Name() + " has no \"" + attribute.name + "\"");
    given.push_back(std::move(field));
  }
  for (Component* owner : waiting.owners)
    BindByName(waiting.object, FieldList(*owner), given, {}, waiting.attributes.line);
  // Only after the attributes, so that a group told there is kept; otherwise the toggle joins the
  // nearest group found upwards.
  if (Toggle* toggle = waiting.object->Get<Toggle>(); toggle && !toggle->Group())
    for (const FieldList::Entry& field : FieldList(*toggle))
      if (field.name == "group") field.type->set(field.member, waiting.object->FindUp<ToggleGroup>());
}

std::string LayoutBuilder::SetAttribute(const Waiting& waiting, const Attribute& attribute) {
  // Classes named by `is` come first, so they win when another component of the object has a field
  // of the same name.
  std::vector<Component*> components = waiting.owners;
  if (waiting.only)
    components = {waiting.only};
  else
    for (Component* component : waiting.object->Components())
      if (std::find(components.begin(), components.end(), component) == components.end())
        components.push_back(component);

  const int line = waiting.attributes.line;
  if (attribute.name == "text" && !waiting.only)
    if (Text* text = waiting.object->Get<Text>()) {
      MessageText::Show(text, attribute.value);
      return attribute.name;
    }
  const auto alias =
      std::find_if(std::begin(aliases), std::end(aliases), [&](const Alias& a) { return a.word == attribute.name; });
  std::string names[] = {attribute.name, alias == std::end(aliases) ? std::string() : alias->field};
  for (std::string& name : names) {
    if (name.empty()) continue;
    // The component for long presses is added only when an attribute asks for it, by this name or
    // by "hold".
    if (name == "longPress" && !waiting.object->Get<LongPress>())
      components.push_back(waiting.object->Add<LongPress>());
    for (Component* component : components) {
      // "record.field" and "list.2.field" reach into records.
      std::string_view path = name;
      FieldList fields(*component);
      // Each round resolves one step of the path. For "list.2.field" the first finds the list,
      // grows it to three items if it is shorter and goes on in item 2; the second finds "field"
      // there and sets it. A step that does not fit leads on to the next component.
      while (true) {
        const std::size_t dot = std::min(path.find('.'), path.size());
        const FieldList::Entry* field = fields.Find(path.substr(0, dot));
        if (!field) break;
        if (dot == path.size()) {
          // The name is returned even if the value did not fit: SetField has reported that, and
          // the attribute must not be called unknown as well.
          SetField(component, *field, attribute.value, line);
          return name;
        }
        path.remove_prefix(dot + 1);
        const FieldType* type = field->type;
        void* record = field->member;
        if (type->kind == FieldKind::List) {
          std::size_t index = 0;
          const auto [end, fault] = std::from_chars(path.data(), path.data() + path.size(), index);
          // The limit keeps a mistyped index from growing the list beyond 1001 items.
          if (fault != std::errc() || index > 1000) break;
          if (type->count(record) <= index) type->resize(record, index + 1);
          record = type->at(record, index);
          type = type->item;
          path.remove_prefix(std::min<std::size_t>(path.size(), end - path.data() + 1));
        }
        if (type->kind != FieldKind::Record || path.empty()) break;
        fields = FieldList(record, *type);
      }
    }
  }
  return {};
}

/// On a copied card: `text` is that of its first text, `click` that of its first button, `change` that of its first
/// toggle, slider or field, `m_Icon.sprite` that of the part with this name.
bool LayoutBuilder::SetInside(Object* object, const Attribute& attribute, int line) {
  // Parts of an open object are elements of this layout and take their attributes there.
  if (!closed_.contains(object)) return false;
  Object* part = nullptr;
  std::string name = attribute.name;
  if (const std::size_t dot = name.find('.'); dot != std::string::npos) {
    part = object->Find(std::string_view(name).substr(0, dot));
    name.erase(0, dot + 1);
  } else if (name == "text") {
    if (const Text* text = object->Find<Text>()) part = text->object;
  } else if (name == "click") {
    if (const Button* button = object->Find<Button>()) part = button->object;
  } else if (name == "change") {
    for (const Selectable* widget : object->FindAll<Selectable>())
      if (!part && !dynamic_cast<const Button*>(widget)) part = widget->object;
  }
  Attributes here({});
  here.line = line;
  // The object itself was tried before and is not asked again. The part gets no owners, so its
  // components are asked in their own order.
  return part && part != object && !SetAttribute({part, here}, {name, attribute.value}).empty();
}

void LayoutBuilder::SetField(Component* component, const FieldList::Entry& field, const std::string& text, int line) {
  const FieldKind kind = field.type->kind;
  bool good = true;
  if (kind == FieldKind::Event) {
    Wire(component, field, text, line);
  } else if (IsReference(kind)) {
    SetThing(component, field, text, line);
  } else if (kind == FieldKind::List) {
    SetList(component, field, text, line);
  } else if (Color color; kind == FieldKind::Color && LayoutTheme::Current().FindColor(text, color)) {
    *static_cast<Color*>(field.member) = color;
  } else {
    // A colour that comes here is unknown to the theme and counts as a mistake; it is not read as
    // plain text.
    good = kind != FieldKind::Color && SetFieldFromText(*field.type, field.member, ValueOf(field, text));
  }
  if (!good) Report(line, field.name + "=\"" + text + "\" does not fit");
}

void LayoutBuilder::SetThing(Component* component, const FieldList::Entry& field, const std::string& text, int line) {
  const FieldType& type = *field.type;
  if (text.empty()) {  // told to stay empty
    type.set(field.member, nullptr);
    return;
  }
  Ref<Thing> thing;
  if (type.kind == FieldKind::Asset) {
    thing = Assets::Load(text, *type.thingType);
    if (!thing) Report(line, "nothing called \"" + text + "\" for " + field.name);
  } else {
    const bool isLayout = text.starts_with('@');  // a card to copy at run time
    const Object* target = isLayout ? static_cast<Object*>(Assets::Load(text.substr(1), typeid(Object)))
                                    : FindPath(component->object, text);
    if (!target)
      Report(line, "nothing called \"" + text + "\" for " + field.name);
    else if (thing = type.findOn(target); !thing)
      Report(line, "\"" + text + "\" has not what " + field.name + " asks for");
  }
  // This also runs when nothing was found, so a failed reference leaves the field empty instead of
  // keeping an earlier value.
  type.set(field.member, thing);
  // A sprite with a border turns a simple image into a sliced one; an image that already has
  // another type keeps it.
  if (field.name == "sprite")
    if (const Sprite* sprite = dynamic_cast<Sprite*>(thing.Get()))
      if (Image* image = dynamic_cast<Image*>(component); image && image->GetType() == Image::Type::Simple)
        if (sprite->border.left + sprite->border.right + sprite->border.top + sprite->border.bottom > 0)
          image->SetType(Image::Type::Sliced);
}

void LayoutBuilder::SetList(Component* component, const FieldList::Entry& field, const std::string& text, int line) {
  const FieldType& type = *field.type;
  const std::vector<std::string> parts = Split(text);
  // A single name may mean a holder whose children are the items. If it has no children or is not
  // found, the name is taken as the only item.
  if (parts.size() == 1 && (type.item->kind == FieldKind::Object || type.item->kind == FieldKind::Component) &&
      !parts[0].starts_with('@')) {
    if (Object* holder = FindPath(component->object, parts[0]); holder && holder->ChildCount() > 0) {
      BindList(component->object, field, parts[0], line);
      return;
    }
  }
  // The list gets exactly as many items as were told; an empty text empties it.
  type.resize(field.member, parts.size());
  for (std::size_t i = 0; i < parts.size(); ++i)
    SetField(component, {field.name, type.at(field.member, i), type.item, false}, parts[i], line);
}

/// Objects of that name below, but not inside copied cards and described components.
std::vector<Object*> LayoutBuilder::Named(Object* below, std::string_view name) const {
  std::vector<Object*> found;
  // A closed child can be found itself, but the walk does not enter it. The start is entered even
  // if it is closed, so a component finds its own parts.
  const auto walk = [&](const auto& self, Object* at) -> void {
    for (Object* child : at->Children()) {
      if (child->Name() == name) found.push_back(child);
      if (!closed_.contains(child)) self(self, child);
    }
  };
  walk(walk, below);
  return found;
}

Object* LayoutBuilder::FindPath(Object* from, std::string_view path) const {
  if (path == ".") return from;
  if (path.starts_with('/')) {
    from = root_;
    path.remove_prefix(1);
  }
  // Each step asks the object's own FindPath, then the open objects below, and at last those
  // inside cards as well. Of several namesakes the first is taken without a report, unlike in
  // BindByName. A step that finds nothing ends the walk with null.
  while (from && !path.empty()) {
    const std::size_t end = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    Object* next = from->FindPath(name);
    if (!next) {
      const std::vector<Object*> named = Named(from, name);
      next = named.empty() ? from->Find(name) : named[0];
    }
    from = next;
  }
  return from;
}

void LayoutBuilder::BindByName(Object* below, const FieldList& fields, const std::vector<std::string>& given,
                               const std::string& prefix, int line) {
  for (const FieldList::Entry& field : fields) {
    const std::string path = prefix + field.name;
    const FieldType& type = *field.type;
    // A list also counts as told when only a part of it was: "rows.0.title" keeps `rows` from
    // being bound.
    const bool told = std::any_of(given.begin(), given.end(), [&](const std::string& name) {
      return name == path || (type.kind == FieldKind::List && name.starts_with(path + "."));
    });
    if (told) continue;
    if (type.kind == FieldKind::Record) {
      // If exactly one object bears the name of the record, its fields are looked for below that
      // one, otherwise in the same place as before. Only the path grows, for comparing with the
      // told names and for reports.
      const std::vector<Object*> named = Named(below, field.name);
      BindByName(named.size() == 1 ? named[0] : below, FieldList(field.member, type), given, path + ".", line);
    } else if (type.kind == FieldKind::List) {
      const FieldKind item = type.item->kind;
      if (item != FieldKind::Object && item != FieldKind::Component && item != FieldKind::Record) continue;
      // A list that already has items is left as it is.
      if (type.count(field.member) > 0) continue;
      const std::vector<Object*> named = Named(below, field.name);
      if (named.size() == 1)
        BindList(below, field, field.name, line);
      else if (!named.empty() || !field.optional)
        Report(line,
               named.empty() ? Missing(field, path, below) : path + " could be several things below " + below->Name());
    } else if (IsReference(type.kind) && IsEmpty(field)) {
      if (type.kind == FieldKind::Asset) {
        if (!field.optional) Report(line, path + " stays empty: tell it by an attribute");
        continue;
      }
      std::vector<Object*> named = Named(below, field.name);
      const bool any = !named.empty();
      // A copied card is asked with all its parts, any other object only for what stands on
      // itself.
      const auto find = [&](const Object* object) {
        return copies_.contains(object) ? FindIn(object, type) : type.findOn(object);
      };
      // Namesakes that do not fit are dropped before counting, so a label and a button of one name
      // do not clash over a button field. `any` remembers that the name existed, which decides
      // between the two reports; only a missing name is forgiven for optional fields.
      std::erase_if(named, [&](const Object* object) { return !find(object); });
      if (named.size() == 1)
        type.set(field.member, find(named[0]));
      else if (named.size() > 1)
        Report(line, path + " could be several things below " + below->Name());
      else if (any)
        Report(line, Unfit(field, path));
      else if (!field.optional)
        Report(line, Missing(field, path, below));
    }
  }
}

void LayoutBuilder::BindList(Object* below, const FieldList::Entry& field, const std::string& name, int line) {
  const FieldType& type = *field.type;
  const Object* holder = FindPath(below, name);
  const std::vector<Object*> children = holder->Children();
  // Each child stands for one record, whose fields are bound below that child. No names count as
  // told here, and reports say "rows.0.title" for the first child.
  if (type.item->kind == FieldKind::Record) {
    type.resize(field.member, children.size());
    for (std::size_t i = 0; i < children.size(); ++i)
      BindByName(children[i], FieldList(type.at(field.member, i), *type.item), {},
                 field.name + "." + std::to_string(i) + ".", line);
    return;
  }
  // Children without the wanted thing are skipped, so the list can be shorter than the number of
  // children; the order stays.
  std::vector<Thing*> things;
  for (const Object* child : children)
    if (Thing* thing = type.item->findOn(child)) things.push_back(thing);
  if (things.empty()) Report(line, field.name + " stays empty: no child of " + holder->Name() + " is what it asks for");
  type.resize(field.member, things.size());
  for (std::size_t i = 0; i < things.size(); ++i) type.item->set(type.at(field.member, i), things[i]);
}

/// "OnButton_Send", "OnButton_Tab(2)", "OnButton_Pick('gold')", "OnToggle(this)" or "m_List.OnButton_Next": an
/// operation of the nearest component that has it, upwards from the widget or on the object told.
void LayoutBuilder::Wire(Component* widget, const FieldList::Entry& event, const std::string& call, int line) {
  if (call.empty()) return;
  const std::size_t open = std::min(call.find('('), call.size());
  std::string operation = call.substr(0, open);
  Value argument;
  if (open < call.size()) {
    if (!call.ends_with(')')) {
      Report(line, event.name + "=\"" + call + "\" lacks its closing bracket");
      return;
    }
    // The text between the brackets: "OnButton_Tab(2)" has its bracket at 12 and 15 characters, so
    // one character is cut from 13 on.
    const std::string text = call.substr(open + 1, call.size() - open - 2);
    const char *first = text.data(), *last = first + text.size();
    std::int64_t whole = 0;
    double decimal = 0;
    // The order decides the type: quotes come before numbers, so '2' stays text, and whole numbers
    // before decimals, as "2.5" stops the first reading at its dot. Other words are passed as
    // text, and empty brackets leave the argument unset.
    if (text == "this")
      argument = Value(widget);
    else if (text == "true" || text == "false")
      argument = Value(text == "true");
    else if (text.size() > 1 && text.front() == '\'' && text.back() == '\'')
      argument = Value(text.substr(1, text.size() - 2));
    else if (text.starts_with('@'))
      argument = Value(FindPath(root_, text.substr(1)));
    else if (std::from_chars(first, last, whole).ptr == last && !text.empty())
      argument = Value(whole);
    else if (std::from_chars(first, last, decimal).ptr == last && !text.empty())
      argument = Value(decimal);
    else if (!text.empty())
      argument = Value(text);
  }
  const Object* at = widget->object;
  // The brackets are already cut off, so a dot inside the argument does not count. The part before
  // the last dot is a path from the root, not from the widget.
  if (const std::size_t dot = operation.rfind('.'); dot != std::string::npos) {
    at = FindPath(root_, operation.substr(0, dot));
    operation.erase(0, dot + 1);
  }
  // The search climbs from the told object too, not only from the widget. If that object was not
  // found, the loop does not run and the call is reported.
  for (; at; at = at->Parent())
    for (Component* target : at->Components())
      if (FindOperation(*target, operation).run) {
        event.type->wire(event.member, target, operation, argument);
        return;
      }
  Report(line, event.name + "=\"" + call + "\": no component above has this operation");
}
