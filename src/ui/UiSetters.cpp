/*
 * Changes widgets, searches object trees and makes or destroys objects for the screens. The
 * setters check that their target exists before they touch it, and the larger ones are built from
 * the small ones: a button's state goes through the finders to its looks and then to the alpha of
 * its graphics. The finders by name and by component rest on VisitBelow, which decides how deep to
 * go and whether inactive objects count. New objects are first put at their parent's origin, and
 * only then given the template's placement, so the order of those writes matters.
 */
#include "ui/UiSetters.h"

#include <algorithm>

#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/Shaders.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "ui/Fonts.h"
#include "ui/stack/RvController.h"

namespace {
// About 0.49, so a dimmed graphic is drawn at nearly half strength.
constexpr float dimmedAlpha = 125.0f / 255.0f;

// A pointer may outlast the thing it points to, so both the pointer and the thing's existence are
// tested.
bool IsThere(const Thing* thing) { return thing && thing->Exists(); }
const Object* ObjectOf(const Component* component) { return IsThere(component) ? component->object : nullptr; }
Object* ObjectOf(Component* component) { return IsThere(component) ? component->object : nullptr; }

/// The graphics of a control's look pale with it, but for those that say so by their name.
template <class G>
void SetAlphaBelow(const Object* control, bool isActive) {
  for (G* graphic : control->FindAll<G>()) {
    const std::string& name = graphic->object->Name();
    // Alpha is set to exactly 1 or the dimmed value, so a graphic designed half transparent loses
    // its own alpha unless its name exempts it. "SkipGlow" is exempt, "GlowSkip" is not.
    if (name != "Disable" && !name.starts_with("Skip")) graphic->SetAlpha(isActive ? 1.0f : dimmedAlpha);
  }
}

void SetInteractable(Selectable* control, bool isActive) {
  if (control->Interactable() != isActive) control->SetInteractable(isActive);
}

void SetTextBelow(const Object* start, std::string_view strText) {
  if (start) UtilFunction::SetUI_Text(start->Find<Text>(), strText);
}

// One zero axis is enough, since SetUI_FixedScale divides by all three.
bool IsZero(Vec3 scale) { return scale.x == 0 || scale.y == 0 || scale.z == 0; }

/// Puts what was just made at its parent's origin, on the wanted layer.
void PlaceAtOrigin(Object* made, const Object* parent, int layer) {
  made->SetLocalRotation({});
  made->SetLocalScale(1);
  made->SetLocalPosition({});
  // The parent is read without a check here, so callers must have one.
  if (layer == UtilFunction::layerOfParent)
    made->SetLayer(parent->Layer());
  else if (layer >= 0 && layer < 32)
    made->SetLayer(layer);
}

template <class G>
G* AddGraphic(Object* parent, const std::string& name, int layer) {
  Object* made = Object::Create(name, parent);
  made->MakeUi();
  // Without a parent the new object keeps the transform and layer it was created with, whatever
  // layer was asked for.
  if (parent) PlaceAtOrigin(made, parent, layer);
  return made->Add<G>();
}
}  // namespace

namespace UtilFunction {
void SetUI_ActiveSelf(Object* target, bool isActive) {
  if (IsThere(target) && target->Active() != isActive) target->SetActive(isActive);
}
void SetUI_ActiveSelf(const Component* target, bool isActive) {
  if (IsThere(target)) SetUI_ActiveSelf(target->object, isActive);
}

void SetUIObject3d_ActiveSelfAndCleanup(ModelView* view, bool isActive) {
  // A view without a template is left as it is, even when it should be hidden. The last test keeps
  // Hide from running again on an object that is already off.
  if (!IsThere(view) || !view->Template() || view->object->Active() == isActive) return;
  if (!isActive) view->Hide();
  view->object->SetActive(isActive);
}

bool GetUI_ActiveSelf(const Object* target) { return IsThere(target) && target->Active(); }
bool GetUI_ActiveSelf(const Component* target) { return GetUI_ActiveSelf(ObjectOf(target)); }
bool GetUI_ActiveInHierarchy(const Object* target) { return IsThere(target) && target->ActiveInHierarchy(); }
bool GetUI_ActiveInHierarchy(const Component* target) { return GetUI_ActiveInHierarchy(ObjectOf(target)); }

void SetUI_Text(Text* text, std::string_view strText) {
  if (IsThere(text)) text->SetText(strText);
}
void SetUI_TextNumber(Text* text, std::int64_t num) {
  if (IsThere(text)) text->SetText(FormatValue(num, "#,0"));
}
void SetUI_TextNumberMark(Text* text, std::int64_t num) {
  // The three parts serve positive, negative and zero: 1500 gives +1,500, -1500 gives -1,500 and 0
  // gives +0.
  if (IsThere(text)) text->SetText(FormatValue(num, "+#,0;-#,0;+0"));
}
void SetUI_ButtonText(Button* button, std::string_view strText) { SetTextBelow(ObjectOf(button), strText); }
void SetUI_ToggleText(Toggle* toggle, std::string_view strText) { SetTextBelow(ObjectOf(toggle), strText); }

void SetUI_ButtonImage(Button* button, Sprite* sprite) {
  if (!IsThere(button)) return;
  // The search for the image starts at the button's target graphic, or at the button itself when
  // it has none.
  const Graphic* target = button->TargetGraphic();
  if (Image* image = (target ? target->object : button->object)->Find<Image>()) image->SetSprite(sprite);
}
void SetUI_ImageEnabled(Image* image, Sprite* sprite) {
  if (!IsThere(image)) return;
  image->SetSprite(sprite);
  // A null sprite switches the image off rather than leaving an empty one drawn; the next real
  // sprite switches it on again.
  image->SetEnabled(sprite != nullptr);
}
void SetUI_ImageSizeEnabled(Image* image, Sprite* sprite) {
  SetUI_ImageEnabled(image, sprite);
  // The sprite must be set first, because the native size is taken from it. With a null sprite the
  // old size stays.
  SetUI_NativeSize(image);
}
void SetUI_NativeSize(Image* image) {
  if (IsThere(image) && image->GetSprite()) image->SetNativeSize();
}
void SetUI_Slider(Slider* slider, float fValue) {
  if (IsThere(slider)) slider->SetValue(fValue);
}

void SetUI_ButtonInteractable(Button* button, bool isActive, bool isDisableOpacity) {
  if (!IsThere(button)) return;
  SetInteractable(button, isActive);
  // These searches include inactive objects by default. That is needed: a look hidden by an
  // earlier call could otherwise not be found and shown again.
  for (Object* look : ListFindChildByName(button->object, "Enable")) SetUI_ActiveSelf(look, isActive);
  for (Object* look : ListFindChildByName(button->object, "Disable")) SetUI_ActiveSelf(look, !isActive);
  // Without the opacity option the alphas aren't touched at all, so a button dimmed by an earlier
  // call stays dimmed.
  if (!isDisableOpacity) return;
  SetAlphaBelow<Text>(button->object, isActive);
  SetAlphaBelow<Image>(button->object, isActive);
}
// Changes the look only; whether the button is interactable stays as it was. Unlocking paints the
// icon plain white, so a tint of its own is lost.
void SetUI_ButtonLocked(Button* button, bool isLocked) {
  if (!IsThere(button)) return;
  constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
  if (Image* const icon = FindChildByNameComponent<Image>(button->object, "Icon"))
    icon->SetColor(isLocked ? grey : Color{1, 1, 1, 1});
  SetUI_ActiveSelf(FindChildByName(button->object, "Lock"), isLocked);
}
// Unlike a button, a toggle has no "Enable" and "Disable" looks switched here, and it is always
// dimmed.
void SetUI_ToggleInteractable(Toggle* toggle, bool isActive) {
  if (!IsThere(toggle)) return;
  SetInteractable(toggle, isActive);
  SetAlphaBelow<Text>(toggle->object, isActive);
  SetAlphaBelow<Image>(toggle->object, isActive);
}
std::int32_t GetUI_ToggleIndex(const std::vector<Ref<Toggle>>& toggles) {
  // The first toggle that is on wins: off, on, on gives 1. Empty places are passed over but still
  // count, so the index matches the list.
  const auto on = std::ranges::find_if(toggles, [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
  return on == toggles.end() ? -1 : static_cast<std::int32_t>(on - toggles.begin());
}
void SetUI_ToggleIndex(const std::vector<Ref<Toggle>>& toggles, std::int32_t index) {
  if (index < 0 || index >= static_cast<std::int32_t>(toggles.size())) return;
  // Only the chosen toggle is written; the others aren't switched off here.
  if (Toggle* toggle = toggles[static_cast<std::size_t>(index)]) toggle->SetOn(true);
}

void SetUI_FixedScale(Object* rect, float nFiexedScale) {
  if (!IsThere(rect) || !rect->Parent()) return;
  const Vec3 parent = rect->Parent()->WorldScale();
  // A parent scaled to zero on some axis would mean a division by zero below, so the object then
  // keeps its scale.
  const Canvas* canvas = IsZero(parent) ? nullptr : Canvas::Above(rect);
  if (!canvas) return;
  const Vec3 whole = canvas->object->WorldScale();
  if (IsZero(whole)) return;
  // Undoes the scaling between canvas and parent. With the canvas at 0.01, the parent at 0.02 and
  // a wanted scale of 1, the local scale is 1 / (0.02 / 0.01) = 0.5, and 0.02 * 0.5 is the
  // canvas's 0.01 again.
  rect->SetLocalScale(
      {nFiexedScale / (parent.x / whole.x), nFiexedScale / (parent.y / whole.y), nFiexedScale / (parent.z / whole.z)});
}

void SetUI_StopCoroutine(Component* component, RoutineHandle& lastRoutine) {
  if (!IsThere(component) || !lastRoutine.Running()) return;
  lastRoutine.Stop();
  // The caller's handle is emptied as well, so it no longer refers to the stopped routine.
  lastRoutine = {};
}

std::string GetNumberComma(std::int64_t pValue) { return FormatValue(pValue, "#,##0"); }
std::string GetSignNumberComma(std::int64_t pValue, bool pSignPlus) {
  // The sign follows the flag, not the value: 1500 with pSignPlus false gives -1,500.
  return FormatValue(pValue, pSignPlus ? "+#,##0" : "-#,##0");
}

// --- Finders

bool VisitBelow(Object* start, bool isRecursively, bool isActive, const std::function<bool(Object*)>& visit) {
  if (!IsThere(start)) return false;
  const auto reached = [&](Object* at) { return (!isActive || at->ActiveInHierarchy()) && visit(at); };
  // Walk goes on while its callback returns true, the reverse of a visitor, hence the two
  // negations. The result is true when the visitor stopped the walk.
  if (isRecursively) return !start->Walk(Search::All, [&](Object* at) { return !reached(at); });
  if (reached(start)) return true;
  // The loop runs over its own list, so a visitor may add or remove children of the start without
  // upsetting it.
  const std::vector<Object*> children = start->Children();
  return std::any_of(children.begin(), children.end(), reached);
}

Object* FindChildByName(Object* start, std::string_view childName, bool isRecursively, bool isActive) {
  Object* found = nullptr;
  VisitBelow(start, isRecursively, isActive, [&](Object* at) {
    // The start itself counts: looking for "Icon" from an object of that name returns that object.
    if (at->Name() == childName) found = at;
    return found != nullptr;
  });
  return found;
}
std::vector<Object*> ListFindChildByName(Object* start, std::string_view childName, bool isRecursively, bool isActive) {
  std::vector<Object*> found;
  VisitBelow(start, isRecursively, isActive, [&](Object* at) {
    if (at->Name() == childName) found.push_back(at);
    // Never satisfied, so the visit goes on to the end and gathers every match.
    return false;
  });
  return found;
}
Object* FindParentByName(Object* start, std::string_view childName, bool isRecursively) {
  if (!IsThere(start)) return nullptr;
  if (isRecursively) return start->FindUp(childName);
  if (start->Name() == childName) return start;
  // Without recursion the search ends one step up, at the direct parent.
  return start->Parent() && start->Parent()->Name() == childName ? start->Parent() : nullptr;
}

Object* ResourcesFindGameObject(std::string_view childName) { return ::FindObject(childName, Search::All); }

std::string GetGameObjectPath(const Object* target) {
  std::string path;
  const RvController* screen = target ? target->FindUp<RvController>() : nullptr;
  // Climbs from the target and puts each name in front: Item, then List/Item, then Shop/List/Item.
  // It stops after the screen's own object, so names above it are left out. A null target gives an
  // empty path.
  for (const Object* at = target; at; at = at->Parent()) {
    path = path.empty() ? at->Name() : at->Name() + "/" + path;
    if (screen && at == screen->object) break;
  }
  return path;
}

// --- Whole trees

int ChangeChildRaycast(Object* start) {
  int changed = 0;
  // Inactive graphics are included. Only those that still took touches are counted, so a second
  // call returns 0.
  for (Graphic* graphic : ListFindChildByComponent<Graphic>(start))
    if (graphic->TakesTouches()) {
      graphic->SetTakesTouches(false);
      ++changed;
    }
  return changed;
}
int ChangeChildTag(Object* start, const std::string& strTag, bool isRecursively) {
  int tagged = 0;
  VisitBelow(start, isRecursively, false, [&](Object* at) {
    at->SetTag(strTag);
    ++tagged;
    return false;
  });
  return tagged;
}
void ChangeChildLayers(Object* start, int layer, bool isRecursively) {
  VisitBelow(start, isRecursively, false, [&](Object* at) {
    at->SetLayer(layer);
    return false;
  });
}
void ChangeChildLayers(Object* start, std::string_view layer, bool isRecursively) {
  // A layer name that isn't found gives a negative number and changes nothing.
  if (const int number = Layers::Find(layer); number >= 0) ChangeChildLayers(start, number, isRecursively);
}
void ChangeLayersRecursively(Object* start, int layer) {
  if (!IsThere(start)) return;
  for (Object* child : start->Children()) child->SetLayer(layer, true);
}
void ChangeLayersRecursively(Object* start, std::string_view layer) {
  if (const int number = Layers::Find(layer); number >= 0) ChangeLayersRecursively(start, number);
}

void RestoreShader(Object* start) {
  for (const Renderer* renderer : ListFindChildByComponent<Renderer>(start))
    for (const Ref<Material>& material : renderer->SharedMaterials()) RestoreShader(material);
  // Images are searched separately from renderers, as each kind hands out its material in its own
  // way.
  for (const Image* image : ListFindChildByComponent<Image>(start)) RestoreShader(image->GetMaterial());
}
void RestoreShader(Material* material) {
  // A material names its shader, so there is nothing to bind anew: only one that this build lacks is worth a word.
  if (!IsThere(material) || material->Shader().empty()) return;
  if (LookOf(material) == Look::Lit && material->Shader() != "Lit")
    LogWarning("*** Warning UtilFunction::RestoreShader() #6 shader: " + material->Shader() + " in material " +
               material->Name());
}

bool RootDontDestroyOnLoad(Object* object) {
  if (!IsThere(object)) return false;
  // An object below a parent gets a warning but is still marked to be kept.
  if (object->Parent()) LogWarning("*** Warning RootDontDestroyOnLoad name=" + object->Name());
  object->KeepAcrossLoads();
  return false;
}

// --- Making and destroying

Object* AddChild(Object* parent, const Object* objectTemplate, int layer) {
  Object* made = Object::Copy(objectTemplate, parent);
  if (!made) return nullptr;
  // Without a parent the copy isn't moved and keeps the template's layer, but its font is still
  // changed below.
  if (parent) {
    PlaceAtOrigin(made, parent, layer);
    if (made->IsUi() && objectTemplate->IsUi()) {
      made->SetAnchoredPosition3D({});
      // The offsets are written after the position, so that the copy ends with the template's
      // edges.
      made->SetOffsetMin(objectTemplate->OffsetMin());
      made->SetOffsetMax(objectTemplate->OffsetMax());
    }
  }
  ChangeTextFont(made);
  return made;
}

Object* AddChildPlaced(Object* parent, const Object* objectTemplate) {
  Object* made = AddChild(parent, objectTemplate);
  if (!made) return nullptr;
  // AddChild has just reset scale and rotation, so they are taken from the template again. For a
  // UI element the pivot goes first and the anchored position last, so the final word on the place
  // is the template's.
  made->SetLocalScale(objectTemplate->LocalScale());
  made->SetLocalRotation(objectTemplate->LocalRotation());
  if (made->IsUi() && objectTemplate->IsUi()) {
    made->SetPivot(objectTemplate->Pivot());
    made->SetOffsetMin(objectTemplate->OffsetMin());
    made->SetOffsetMax(objectTemplate->OffsetMax());
    made->SetAnchoredPosition3D(objectTemplate->AnchoredPosition3D());
  } else {
    made->SetLocalPosition(objectTemplate->LocalPosition());
  }
  return made;
}

Object* GameInstantiate(const Object* resObject, Object* parent) {
  if (!IsThere(resObject)) return nullptr;
  // Unlike AddChild, this leaves layer and font as the template has them.
  Object* made = Object::Copy(resObject, parent);
  made->SetLocalPosition({});
  made->SetLocalScale(1);
  made->SetLocalRotation({});
  return made;
}

Image* AddUIImage(Object* parent, const std::string& name, int layer) { return AddGraphic<Image>(parent, name, layer); }
Text* AddUIText(Object* parent, const std::string& name, int layer) { return AddGraphic<Text>(parent, name, layer); }

void DestroyObject(Object* object, bool isEditorImmediate) {
  isEditorImmediate ? Object::DestroyNow(object) : Object::Destroy(object);
}
void DestroyChild(Object* parent, bool isEditorImmediate) {
  if (!IsThere(parent)) return;
  // The copied list stays whole while children are destroyed and leave the parent. They go from
  // last to first.
  const std::vector<Object*> children = parent->Children();
  for (auto child = children.rbegin(); child != children.rend(); ++child) DestroyObject(*child, isEditorImmediate);
}
}  // namespace UtilFunction
