#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/FieldList.h"
#include "engine/LayoutFile.h"
#include "engine/LayoutNode.h"

/// Builds one layout: first all objects with their components, then what refers to them: fields, references, calls.
class LayoutBuilder {
 public:
  LayoutBuilder(std::string name, std::vector<LayoutFile::Problem>& problems)
      : name_(std::move(name)), problems_(problems) {}
  Object* Build(const LayoutNode& root);

 private:
  /// The attributes of an element with those of its styles. Each is taken once; what is left over is a field's or a
  /// mistake.
  struct Attributes {
    std::vector<LayoutNode::Attribute> left;
    int line = 0;
    const LayoutNode* node = nullptr;  // the element as it is written
    bool Has(std::string_view name) const;
    std::optional<std::string> Take(std::string_view name);
    /// "text.size" becomes the attribute "size" of the inner part "text".
    std::vector<LayoutNode::Attribute> TakePart(std::string_view part);
  };
  /// What is set when all objects stand.
  struct Waiting {
    Object* object;
    Attributes attributes;
    std::vector<Component*> owners = {};  // of classes named by `is`: their references bind by name
    Component* only = nullptr;            // the attributes are for this component alone
  };

  // --- Objects (LayoutBuilder.cpp)
  Object* Make(const LayoutNode& node, Object* parent);
  void MakeCopies(const LayoutNode& node, Object* parent);
  void MakeChildren(const LayoutNode& node, Object* parent);
  void MakePart(const char* tag, const char* name, std::vector<LayoutNode::Attribute> attributes, Object* parent,
                int line);
  void AddClasses(const std::string& names, Object* object, int line, std::vector<Component*>* owners);
  void AddWidget(const std::string& tag, Object* object, Attributes& attributes);
  void AddParts(const std::string& tag, Object* object, Attributes& attributes);
  void AddWindow(const LayoutNode& node, Object* root, Attributes& attributes);
  void PlaceInScene(Object* object, Attributes& attributes);
  void Place(Object* object, Attributes& attributes, Vec2 ownSize = {-1, -1});
  std::string TakeFill(Attributes& attributes);
  void PlaceFreely(Object* object, Attributes& attributes, float width, float height);
  static void TakeSizeOfPicture(const Attributes& attributes, float& width, float& height);
  void PlaceInGroup(Object* object, Attributes& attributes, float width, float height);
  void PlaceContent(Object* object, Attributes& attributes);
  Attributes Dress(const LayoutNode& node);

  // --- What refers to them (LayoutBinding.cpp)
  void Finish(const Waiting& waiting);
  /// The name of the field that took the attribute; empty: none has it.
  std::string SetAttribute(const Waiting& waiting, const LayoutNode::Attribute& attribute);
  bool SetInside(Object* object, const LayoutNode::Attribute& attribute, int line);
  void SetField(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void SetThing(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void SetList(Component* component, const FieldList::Entry& field, const std::string& text, int line);
  void BindByName(Object* below, const FieldList& fields, const std::vector<std::string>& given,
                  const std::string& prefix, int line);
  void BindList(Object* below, const FieldList::Entry& field, const std::string& name, int line);
  std::vector<Object*> Named(Object* below, std::string_view name) const;
  Object* FindPath(Object* from, std::string_view path) const;
  void Wire(Component* widget, const FieldList::Entry& event, const std::string& call, int line);

  void Report(int line, std::string text);

  std::string name_;
  std::vector<LayoutFile::Problem>& problems_;
  Object* root_ = nullptr;
  std::vector<Waiting> waiting_;
  std::unordered_set<const Object*> closed_;  // copied cards and described components: their parts are theirs
};
