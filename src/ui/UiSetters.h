#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/Helpers.h"  // PlainText, for what players wrote
#include "engine/objects/Object.h"

class Button;
class Graphic;
class Image;
class Material;
class ModelView;
class Slider;
class Sprite;
class Text;
class Toggle;

/// How screens change their widgets and find and make objects. A missing or destroyed target is silently skipped, and
/// show, hide and interactable flags are written only when they differ, so redraws every frame cost nothing.
///
/// Children named "Enable" and "Disable" below a button are its two looks; graphics named "Disable" or starting with
/// "Skip" keep their colour when a control is dimmed.
namespace UtilFunction {
// --- Show and hide: the own active flag
void SetUI_ActiveSelf(Object* target, bool isActive);
void SetUI_ActiveSelf(const Component* target, bool isActive);
inline void SetActiveObject(Object* target, bool isActive) { SetUI_ActiveSelf(target, isActive); }
inline void SetActiveObject(const Component* target, bool isActive) { SetUI_ActiveSelf(target, isActive); }
void SetUIObject3d_ActiveSelfAndCleanup(ModelView* view, bool isActive);
bool GetUI_ActiveSelf(const Object* target);
bool GetUI_ActiveSelf(const Component* target);
bool GetUI_ActiveInHierarchy(const Object* target);
bool GetUI_ActiveInHierarchy(const Component* target);

// --- Widgets
void SetUI_Text(Text* text, std::string_view strText);
void SetUI_TextNumber(Text* text, std::int64_t num);      // 1,234,567
void SetUI_TextNumberMark(Text* text, std::int64_t num);  // a sign always
void SetUI_ButtonText(Button* button, std::string_view strText);
void SetUI_ToggleText(Toggle* toggle, std::string_view strText);
void SetUI_ButtonImage(Button* button, Sprite* sprite);
void SetUI_ImageEnabled(Image* image, Sprite* sprite);
void SetUI_ImageSizeEnabled(Image* image, Sprite* sprite);
void SetUI_NativeSize(Image* image);
void SetUI_Slider(Slider* slider, float fValue);
void SetUI_ButtonInteractable(Button* button, bool isActive, bool isDisableOpacity = true);
/// Greys the picture "Icon" of a button that still refuses and shows its "Lock".
void SetUI_ButtonLocked(Button* button, bool isLocked);
void SetUI_ToggleInteractable(Toggle* toggle, bool isActive);
/// A row of toggles of which one is on stands for a number: the place of that one; -1 when none is.
std::int32_t GetUI_ToggleIndex(const std::vector<Ref<Toggle>>& toggles);
void SetUI_ToggleIndex(const std::vector<Ref<Toggle>>& toggles, std::int32_t index);  // beyond the row: nothing
void SetUI_FixedScale(Object* rect, float nFiexedScale);
void SetUI_StopCoroutine(Component* component, RoutineHandle& lastRoutine);
std::string GetNumberComma(std::int64_t pValue);
std::string GetSignNumberComma(std::int64_t pValue, bool pSignPlus);

// --- Finders: none when nothing matches or the start is missing
Object* FindChildByName(Object* start, std::string_view childName, bool isRecursively = true, bool isActive = false);
std::vector<Object*> ListFindChildByName(Object* start, std::string_view childName, bool isRecursively = true,
                                         bool isActive = false);
Object* FindParentByName(Object* start, std::string_view childName, bool isRecursively = true);  // uncalled
/// Visits the start, then its children or (recursively) all below; the visitor returns true when it has what it wants.
bool VisitBelow(Object* start, bool isRecursively, bool isActive, const std::function<bool(Object*)>& visit);
template <class T>
T* FindChildByComponent(Object* start, bool isRecursively = true, bool isActive = false) {
  T* found = nullptr;
  VisitBelow(start, isRecursively, isActive, [&](Object* at) { return (found = at->Get<T>()) != nullptr; });
  return found;
}
template <class T>
T* FindChildByNameComponent(Object* start, std::string_view childName, bool isRecursively = true,
                            bool isActive = false) {
  T* found = nullptr;
  VisitBelow(start, isRecursively, isActive,
             [&](Object* at) { return at->Name() == childName && (found = at->Get<T>()) != nullptr; });
  return found;
}
template <class T>
std::vector<T*> ListFindChildByComponent(Object* start, bool isRecursively = true, bool isActive = false) {
  std::vector<T*> found;
  VisitBelow(start, isRecursively, isActive, [&](Object* at) {
    for (Component* component : at->Components())
      if (T* hit = dynamic_cast<T*>(component)) found.push_back(hit);
    return false;
  });
  return found;
}
template <class T>
T* FindParentByComponent(Object* start, bool isRecursively = true) {
  if (!start) return nullptr;
  if (isRecursively) return start->FindUp<T>();
  if (T* own = start->Get<T>()) return own;
  return start->Parent() ? start->Parent()->Get<T>() : nullptr;
}
template <class T>
T* FindTopParentComponent(Object* start, bool /*isRecursively*/ = true) {
  T* highest = nullptr;
  for (Object* at = start; at; at = at->Parent())
    if (T* found = at->Get<T>()) highest = found;
  return highest;
}  // uncalled
/// Over all loaded scenes, in the order of scenes and roots.
template <class T>
T* FindResourceObjectOfType(bool includeInactive = true) {
  return FindInScenes<T>(includeInactive ? Search::All : Search::ActiveOnly);
}  // uncalled
Object* ResourcesFindGameObject(std::string_view childName);  // uncalled
template <class T>
T* ResourcesFindComponent(std::string_view childName = {}) {
  T* found = nullptr;
  WalkScenes(Search::All, [&](Object* at) {
    if (childName.empty() || at->Name() == childName) found = at->Get<T>();
    return found == nullptr;
  });
  return found;
}  // uncalled
template <class T>
T* AddMissingComponent(Object* target) {
  return target ? target->GetOrAdd<T>() : nullptr;
}  // uncalled
/// The names from the screen's controller (or the root) down, joined by "/".
std::string GetGameObjectPath(const Object* target);

// --- Whole trees
int ChangeChildRaycast(Object* start);  // graphics below stop taking touches; how many did
int ChangeChildTag(Object* start, const std::string& strTag, bool isRecursively);  // uncalled
void ChangeChildLayers(Object* start, int layer, bool isRecursively);
void ChangeChildLayers(Object* start, std::string_view layer, bool isRecursively);
void ChangeLayersRecursively(Object* start, int layer);               // the start keeps its own
void ChangeLayersRecursively(Object* start, std::string_view layer);  // uncalled
void RestoreShader(Object* start);
void RestoreShader(Material* material);
bool RootDontDestroyOnLoad(Object* object);  // uncalled

// --- Making and destroying
constexpr int layerOfParent = -1;
/// A copy of the template below the parent, at its origin with scale 1, in the language's font. Layer 0..31 as given,
/// `layerOfParent`, or anything else to keep the template's.
Object* AddChild(Object* parent, const Object* objectTemplate, int layer = layerOfParent);
/// The same, placed as the template is.
Object* AddChildPlaced(Object* parent, const Object* objectTemplate);
inline Object* AddChild(Object* parent, const Object* objectTemplate, bool applyChildTransfrom) {
  return applyChildTransfrom ? AddChildPlaced(parent, objectTemplate) : AddChild(parent, objectTemplate);
}  // uncalled
Object* GameInstantiate(const Object* resObject, Object* parent);  // uncalled
Image* AddUIImage(Object* parent, const std::string& name, int layer = layerOfParent);
Text* AddUIText(Object* parent, const std::string& name, int layer = layerOfParent);
void DestroyObject(Object* object, bool isEditorImmediate = false);
void DestroyChild(Object* parent, bool isEditorImmediate = false);
}  // namespace UtilFunction
