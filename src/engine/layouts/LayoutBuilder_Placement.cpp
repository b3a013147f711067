#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/layouts/LayoutBuilder.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {
constexpr float unset = -1;

struct Anchor {
  const char* name;
  Vec2 point;
};
constexpr Anchor anchors[] = {{"center", {0.5f, 0.5f}}, {"left", {0, 0.5f}},    {"right", {1, 0.5f}},
                              {"top", {0.5f, 1}},       {"bottom", {0.5f, 0}},  {"topleft", {0, 1}},
                              {"topright", {1, 1}},     {"bottomleft", {0, 0}}, {"bottomright", {1, 0}}};

/// Texts and groups know how large they want to be.
bool KnowsItsSize(const Object* object) { return object->Get<Text>() || object->Get<LayoutGroup>(); }

/// A picture without a size is as large as its sprite.
Vec2 PictureSize(const LayoutAttributes& attributes) {
  const auto name = std::ranges::find(attributes.left, "sprite", &LayoutNode::Attribute::name);
  if (!attributes.IsOf("Image") || name == attributes.left.end() || !Assets::Has(name->value, typeid(Sprite)))
    return {unset, unset};
  const Ref<Sprite> sprite = Assets::Load<Sprite>(name->value);
  return sprite ? sprite->Size() : Vec2(unset, unset);
}

/// Where nothing arranges it: from its anchors, with what `size` leaves open filled or fitted to the content.
void PlaceFreely(Object* object, LayoutAttributes& attributes, Vec2 size) {
  const std::string fill = attributes.TakeWord("fill", {"", "1", "x", "y", "0"});
  const bool isPlaced = attributes.Has("anchor") || attributes.Has("at");
  bool fillsX = fill.empty() ? size.x < 0 && !isPlaced : fill == "1" || fill == "x";
  bool fillsY = fill.empty() ? size.y < 0 && !isPlaced : fill == "1" || fill == "y";

  Vec2 pivot{0.5f, 0.5f}, min = pivot, max = pivot;
  const auto text = std::ranges::find(attributes.left, "anchor", &LayoutNode::Attribute::name);
  const auto named = std::ranges::find_if(
      anchors, [&](const Anchor& a) { return text != attributes.left.end() && text->value == a.name; });
  if (named != std::end(anchors)) {
    pivot = min = max = named->point;
    attributes.Take("anchor");
  } else if (const std::vector<float> n = attributes.TakeNumbers("anchor", {2, 4}); !n.empty()) {
    min = {n[0], n[1]};
    max = n.size() == 4 ? Vec2{n[2], n[3]} : min;
    fillsX = fillsX || min.x != max.x;
    fillsY = fillsY || min.y != max.y;
  }
  if (fillsX && min.x == max.x) min.x = 0, max.x = 1;
  if (fillsY && min.y == max.y) min.y = 0, max.y = 1;

  const bool fitsX = !fillsX && size.x < 0, fitsY = !fillsY && size.y < 0;
  constexpr float atFirst = 100;  // until the content is measured, and for those that have none
  object->SetAnchors(min, max);
  object->SetPivot(pivot);
  object->SetSizeDelta({fillsX ? 0 : fitsX ? atFirst : size.x, fillsY ? 0 : fitsY ? atFirst : size.y});
  object->SetAnchoredPosition({0, 0});
  if (const auto margin = attributes.TakeSides("margin")) {
    const Vec2 low = object->OffsetMin(), high = object->OffsetMax();
    object->SetOffsetMin(low + Vec2(fillsX ? margin->left : 0, fillsY ? margin->bottom : 0));
    object->SetOffsetMax(high - Vec2(fillsX ? margin->right : 0, fillsY ? margin->top : 0));
  }
  if (const std::vector<float> at = attributes.TakeNumbers("at", {2}); !at.empty())
    object->SetAnchoredPosition(object->AnchoredPosition() + Vec2(at[0], at[1]));
  if ((fitsX || fitsY) && KnowsItsSize(object)) {
    ContentFitter* fitter = object->GetOrAdd<ContentFitter>();
    fitter->fitsWidth = fitsX;
    fitter->fitsHeight = fitsY;
  }
}

/// In a row, column or grid. The group asks texts and groups for their size; all else keeps its own.
void PlaceInGroup(Object* object, LayoutAttributes& attributes, Vec2 size) {
  for (const char* name : {"anchor", "at", "margin"})  // a style may tell them for elsewhere
    if (attributes.Tells(name))
      attributes.mistakes.push_back(std::string(name) +
                                    " means nothing where a group places the element; free=\"1\" leaves the group");
  attributes.Drop({"anchor", "at", "margin"});
  object->SetSizeDelta({std::max(size.x, 0.0f), std::max(size.y, 0.0f)});

  const Object* parent = object->Parent();
  const bool isRow = parent->Get<RowLayout>() != nullptr;
  // Across the line an element without a size of its own fills it. What the children of a group take of its own room is
  // no wish for more.
  const float still = object->Get<LayoutGroup>() ? 0 : unset;
  Vec2 flexible{!isRow && size.x < 0 ? 1 : still, isRow && size.y < 0 ? 1 : still};
  const std::string fill = attributes.TakeWord("fill", {"", "1", "x", "y", "0"});
  const bool isSized = !attributes.Tells("flex") && (attributes.Tells("size") || attributes.Tells("width"));
  const std::vector<float> flex = attributes.TakeNumbers("flex", {1, 2});
  if (!flex.empty() && !isSized)  // a size told by the element counts more than the flex of its style
    flexible = flex.size() == 2 ? Vec2(flex[0], flex[1])
               : isRow          ? Vec2(flex[0], flexible.y)
                                : Vec2(flexible.x, flex[0]);
  else if (!fill.empty())
    flexible = {fill == "1" || fill == "x" ? 1.0f : 0.0f, fill == "1" || fill == "y" ? 1.0f : 0.0f};

  const bool asks = KnowsItsSize(object) && (size.x >= 0 || size.y >= 0);
  if (parent->Get<GridLayout>() || (!asks && flexible.x < 0 && flexible.y < 0)) return;
  LayoutElement* element = object->GetOrAdd<LayoutElement>();
  if (asks) {
    element->Set(size.x, size.y);
    element->minWidth = size.x;
    element->minHeight = size.y;
  }
  element->flexibleWidth = flexible.x;
  element->flexibleHeight = flexible.y;
}

/// What a scroll view moves: across as large as the view, along as long as its own content.
void PlaceContent(Object* object, LayoutAttributes& attributes) {
  attributes.Drop({"anchor", "at", "margin", "fill", "flex"});
  const ScrollView* view = object->Parent()->Get<ScrollView>();
  ContentFitter* fitter = object->GetOrAdd<ContentFitter>();
  fitter->fitsWidth = view->Horizontal();
  fitter->fitsHeight = view->Vertical();
  object->SetAnchors({0, view->Vertical() ? 1.0f : 0.0f}, {view->Horizontal() ? 0.0f : 1.0f, 1});
  object->SetPivot({0, 1});
  object->SetSizeDelta({0, 0});
  object->SetAnchoredPosition({0, 0});
}
}  // namespace

void LayoutBuilder::PlaceInScene(Object* object, Attributes& attributes) {
  if (const std::vector<float> n = attributes.TakeNumbers("position", {3}); !n.empty())
    object->SetLocalPosition({n[0], n[1], n[2]});
  if (const std::vector<float> n = attributes.TakeNumbers("rotation", {3}); !n.empty())
    object->SetLocalAngles({n[0], n[1], n[2]});
  if (const std::vector<float> n = attributes.TakeNumbers("scale", {1, 3}); !n.empty())
    object->SetLocalScale({n[0], n[n.size() / 2], n.back()});
}

void LayoutBuilder::Place(Object* object, Attributes& attributes, Vec2 ownSize) {
  const bool isFree = attributes.TakeFlag("free");
  Vec2 size = ownSize;
  if (const std::vector<float> n = attributes.TakeNumbers("size", {1, 2}); !n.empty()) size = {n[0], n.back()};
  size = {attributes.TakeNumber("width", size.x), attributes.TakeNumber("height", size.y)};
  if (size.x < 0 && size.y < 0 && !attributes.Has("fill") && !attributes.Has("flex")) size = PictureSize(attributes);

  const Object* parent = object->Parent();
  if (parent && parent->Get<ScrollView>() && parent->Child(0) == object) {
    PlaceContent(object, attributes);
  } else if (parent && parent->Get<LayoutGroup>() && !isFree) {
    PlaceInGroup(object, attributes, size);
  } else {
    attributes.Drop({"flex"});  // of a style, for groups
    PlaceFreely(object, attributes, size);
    if (isFree) object->GetOrAdd<LayoutElement>()->ignoresLayout = true;
    // A card will be laid out by the group that it is copied into.
    if (!parent && (size.x >= 0 || size.y >= 0) && KnowsItsSize(object))
      object->GetOrAdd<LayoutElement>()->Set(size.x, size.y);
  }

  if (const std::vector<float> n = attributes.TakeNumbers("pivot", {2}); !n.empty()) object->SetPivot({n[0], n[1]});
  if (const std::vector<float> n = attributes.TakeNumbers("rotation", {1, 3}); !n.empty())
    object->SetLocalAngles(n.size() == 1 ? Vec3(0, 0, n[0]) : Vec3(n[0], n[1], n[2]));
  if (const std::vector<float> n = attributes.TakeNumbers("scale", {1, 2}); !n.empty())
    object->SetLocalScale({n[0], n.back(), 1});
}

/// A copied card keeps the size of its own file, and its place there when nothing is said here.
void LayoutBuilder::PlaceCopy(Object* copy, Attributes& attributes) {
  const Object* parent = copy->Parent();
  const char* places[] = {"anchor", "at", "fill", "margin", "size", "width", "height", "free"};
  const bool isPlaced = std::ranges::any_of(places, [&](const char* name) { return attributes.Has(name); });
  if (!isPlaced && !parent->Get<LayoutGroup>() && !parent->Get<ScrollView>()) return;
  const Vec2 low = copy->AnchorMin(), high = copy->AnchorMax(), size = copy->SizeDelta();
  Place(copy, attributes, {low.x == high.x ? size.x : unset, low.y == high.y ? size.y : unset});
}
