#pragma once

#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/layouts/LayoutAttributes.h"
#include "engine/layouts/LayoutFile.h"
#include "engine/objects/FieldList.h"

/// Builds one layout: first all objects with their components, then what refers to them: fields, references, calls.
class LayoutBuilder {
 public:
  LayoutBuilder(std::string name, std::vector<LayoutFile::Problem>& problems)
      : name_(std::move(name)), problems_(problems) {}
  Object* Build(const LayoutNode& root);

 private:
  using Attributes = LayoutAttributes;
  using Attribute = LayoutNode::Attribute;
  /// What is set when all objects stand.
  struct Waiting {
    Object* object;
    Attributes attributes;
    std::vector<Component*> owners = {};  // of classes named by `is`: their references bind by name
    Component* only = nullptr;            // the attributes are for this component alone
  };

  // --- Objects
  Object* Make(const LayoutNode& node, Object* parent);
  void MakeChildren(const std::vector<LayoutNode>& nodes, Object* parent);
  void MakeCopies(const LayoutNode& node, Object* parent);
  void AddComponent(const LayoutNode& node, Object* object);
  void AddClasses(const std::string& names, Object* object, int line, std::vector<Component*>* owners);
  Attributes Dress(const LayoutNode& node);
  void Report(int line, std::string text);

  // --- What the elements are made of (LayoutBuilder_Parts.cpp)
  static bool StandsInScene(const LayoutNode& node, const Object* parent);
  void AddWidget(const std::string& tag, Object* object, Attributes& attributes);
  void AddEffects(Object* object, Attributes& attributes);
  void AddParts(const std::string& tag, Object* object, Attributes& attributes);
  void AddPart(const char* part, const char* tag, const char* name, Object* object, Attributes& attributes);
  void AddLine(Object* button, Attributes& attributes);
  void AddCanvas(const LayoutNode& node, Object* root, Attributes& attributes);
  static LayoutNode WindowOf(const LayoutNode& popup, std::vector<LayoutNode> children, Attributes& attributes);

  // --- Where they are (LayoutBuilder_Placement.cpp)
  static void PlaceInScene(Object* object, Attributes& attributes);
  static void Place(Object* object, Attributes& attributes, Vec2 ownSize = {-1, -1});
  static void PlaceCopy(Object* copy, Attributes& attributes);

  // --- What refers to them (LayoutBuilder_Fields.cpp)
  void Finish(const Waiting& waiting);
  /// The name of the field that took the attribute; empty: none has it.
  std::string SetAttribute(const Waiting& waiting, const Attribute& attribute);
  bool SetInside(Object* object, const Attribute& attribute, int line);
  void SetField(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void SetThing(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void SetList(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void BindByName(Object* below, const FieldList& fields, const std::vector<std::string>& given,
                  const std::string& prefix, int line);
  void BindList(Object* below, const FieldList::Entry& field, const std::string& name, int line);
  std::vector<Object*> Named(Object* below, std::string_view name) const;
  Object* FindPath(Object* from, std::string_view path) const;
  void Wire(Component* widget, const FieldList::Entry& event, const std::string& call, int line);

  std::string name_;
  std::vector<LayoutFile::Problem>& problems_;
  Object* root_ = nullptr;
  std::vector<Waiting> waiting_;
  std::unordered_set<const Object*> closed_;  // copied cards and described components: their parts are theirs
  std::unordered_set<const Object*> copies_;  // the cards among them
  int copied_ = 0;                            // objects in them
};
