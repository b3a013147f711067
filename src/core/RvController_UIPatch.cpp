// Changes of the design data to a screen.
#include "core/Log.h"
#include "core/RvController.h"
#include "core/UiPatchRow.h"
#include "core/Upward.h"
#include "engine/Clock.h"
#include "engine/Format.h"
#include "engine/Image.h"
#include "engine/Object.h"
#include "engine/Text.h"

namespace {
using Type = UiPatchRow::ePatchType;

// Whatever is neither "true" in any letter case nor "1" counts as false, the empty text included.
bool ToFlag(const std::string& param) {
  const std::string text = ToLower(param);
  return text == "true" || text == "1";
}

// Logs a failure itself; ApplyPatch_Vector2 adds a second line with the kind of patch. Use v only
// when the result is true, since x may be set before y fails.
bool TryParseToVector2(const std::string& param, Vec2& v) {
  const std::vector<std::string_view> parts = Split(param, ',');
  if (parts.size() == 2 && ParseFloat(parts[0], v.x) && ParseFloat(parts[1], v.y)) return true;
  UtilFunction::LogError("[TryParseToVector2] Invalid param : " + param);
  return false;
}

// Takes "x,y" or "x,y,z". With two parts z stays at defaultZ, for which the callers pass the
// target's present z: "10,20" on an object at z 5 gives 10, 20, 5. Failures are left to the caller
// to log.
bool TryParseToVector3(const std::string& param, Vec3& v, float defaultZ) {
  const std::vector<std::string_view> parts = Split(param, ',');
  v.z = defaultZ;
  return (parts.size() == 2 || parts.size() == 3) && ParseFloat(parts[0], v.x) && ParseFloat(parts[1], v.y) &&
         (parts.size() == 2 || ParseFloat(parts[2], v.z));
}

/// Three or four whole numbers from 0 to 255.
bool TryParseToColor(const std::string& param, Color& color, std::uint8_t defaultA) {
  const std::vector<std::string_view> parts = Split(param, ',');
  if (parts.size() != 3 && parts.size() != 4) return false;
  // The alpha is filled in beforehand for texts of three parts: "255,128,0" with a defaultA of 255
  // gives about 1, 0.5, 0, 1. The caller's color stays untouched until all parts have passed the
  // range check.
  std::int32_t values[4] = {0, 0, 0, defaultA};
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (!ParseInt(parts[i], values[i]) || values[i] < 0 || values[i] > 255) return false;
  const auto part = [&](int i) { return static_cast<float>(values[i]) / 255; };
  color = {part(0), part(1), part(2), part(3)};
  return true;
}

// The setter is a plain function pointer, so the lambdas passed in must not capture anything. A
// valid value for a target outside the UI is passed over without an error.
void ApplyPatch_Vector2(const char* kind, Object& target, const std::string& param, void (*set)(Object&, Vec2)) {
  Vec2 v;
  if (!TryParseToVector2(param, v))
    UtilFunction::LogError(Format("[ApplyPatch_{0}] Invalid param : {1}", kind, param));
  else if (target.IsUi())
    set(target, v);
}

void ApplyPatch_LocalPosition(Object& target, const std::string& param) {
  Vec3 v;
  if (TryParseToVector3(param, v, target.LocalPosition().z))
    target.SetLocalPosition(v);
  else
    UtilFunction::LogError("[ApplyPatch_LocalPosition] Invalid param : " + param);
}

void ApplyPatch_LocalScale(Object& target, const std::string& param) {
  Vec3 v;
  if (TryParseToVector3(param, v, target.LocalScale().z))
    target.SetLocalScale(v);
  else
    UtilFunction::LogError("[ApplyPatch_LocalScale] Invalid param : " + param);
}

// Targets without a Text are passed over. The first three kinds return before the number is
// parsed; the three sizes share that parse, and a param that is no number changes nothing and logs
// nothing.
void ApplyPatch_Text(Object& target, Type type, const std::string& param) {
  Text* text = target.Get<Text>();
  std::int32_t size = 0;
  if (!text) return;
  if (type == Type::Text) return text->SetText(param);
  if (type == Type::TextLocal) return text->SetText(Upward().Message(param));
  // SetBestFit takes the switch and both limits together, so the values that are not being patched
  // are read back and passed in again, here and in the size cases below.
  if (type == Type::FontBestFit) return text->SetBestFit(ToFlag(param), text->MinSize(), text->MaxSize());
  if (!ParseInt(param, size)) return;
  if (type == Type::FontSize) text->SetSize(size);
  if (type == Type::FontMinSize) text->SetBestFit(text->BestFit(), size, text->MaxSize());
  if (type == Type::FontMaxSize) text->SetBestFit(text->BestFit(), text->MinSize(), size);
}

void ApplyPatch_GraphicColor(Object& target, const std::string& param) {
  Graphic* graphic = target.Get<Graphic>();
  Color color;
  // A missing Graphic or an unreadable color leaves the target as it is, without a log line.
  if (graphic && TryParseToColor(param, color, 255)) graphic->SetColor(color);
}

/// False when there is no such kind of change.
bool ApplyPatch(Object& target, Type type, const std::string& param) {
  // The type is cast from a number in the data, so a value that matches no case drops out of the
  // switch to the false at the end. True only means that the kind is known: a bad param or a
  // missing component still returns true, and ApplyPatchCo goes on repeating the row.
  switch (type) {
    case Type::SetActive: target.SetActive(ToFlag(param)); return true;
    case Type::Text:
    case Type::TextLocal:
    case Type::FontSize:
    case Type::FontMinSize:
    case Type::FontMaxSize:
    case Type::FontBestFit: ApplyPatch_Text(target, type, param); return true;
    case Type::LocalPosition: ApplyPatch_LocalPosition(target, param); return true;
    case Type::LocalScale: ApplyPatch_LocalScale(target, param); return true;
    case Type::Position:
    case Type::UIPosition:
      ApplyPatch_Vector2("UIPosition", target, param, [](Object& o, Vec2 v) { o.SetAnchoredPosition(v); });
      return true;
    case Type::UIPivot:
      ApplyPatch_Vector2("UIPivot", target, param, [](Object& o, Vec2 v) { o.SetPivot(v); });
      return true;
    case Type::UIAnchorMin:
      // Both anchors are set together, so the one that is not patched is read back from the
      // object.
      ApplyPatch_Vector2("UIAnchorMin", target, param, [](Object& o, Vec2 v) { o.SetAnchors(v, o.AnchorMax()); });
      return true;
    case Type::UIAnchorMax:
      ApplyPatch_Vector2("UIAnchorMax", target, param, [](Object& o, Vec2 v) { o.SetAnchors(o.AnchorMin(), v); });
      return true;
    case Type::ImageSource:
      if (Image* image = target.Get<Image>()) image->SetSprite(Upward().FindSprite(param));
      return true;
    case Type::ImageNativeSize:
      if (Image* image = target.Get<Image>()) image->SetNativeSize();
      return true;
    case Type::GraphicColor: ApplyPatch_GraphicColor(target, param); return true;
  }
  return false;
}
}  // namespace

// Patches at the first call only; a direct call of StartUIPatch starts all rows again.
void RvController::TryPatch() {
  if (bPatched) return;
  bPatched = true;
  StartUIPatch();
}

void RvController::StartUIPatch() {
  Upward().ChangeTextFont(object);
  // Routines of an earlier start must end first, or two sets would go on changing the same
  // objects.
  StopUIPatch();
  // Each row runs in a routine of its own. The row is moved into a shared pointer that the routine
  // holds, because the list of rows is gone after this loop while the routine may still be
  // waiting.
  for (UiPatchRow& row : Upward().UiPatchRows(object->Name()))
    coList.push_back(Start(ApplyPatchCo(std::make_shared<const UiPatchRow>(std::move(row)))));
}

void RvController::StopUIPatch() {
  // The list is emptied before the first Stop, so the loop works on its own copy and coList is
  // already free for new routines.
  for (RoutineHandle& routine : std::exchange(coList, {})) routine.Stop();
}

// Applies one row after its delay and then again and again until its duration is over, the target
// is gone, the kind proves unknown or StopUIPatch ends it.
Routine RvController::ApplyPatchCo(std::shared_ptr<const UiPatchRow> row) {
  if (row->delay > 0) co_await Seconds(row->delay);
  // The path is resolved after the delay, so a part that is created in the meantime is still
  // found.
  const Ref<Object> target = object->FindPath(row->obejctPath);
  if (!target) {
    UtilFunction::LogWarning("targetObject is null.  obejctPath : " + row->obejctPath);
    co_return;
  }
  const std::int64_t start = Clock::UtcMilliseconds();
  while (target) {
    const auto elapsed = static_cast<double>(Clock::UtcMilliseconds() - start);
    // A duration of 0 sets no limit. With a duration of 2 and an interval of 0.5 the patch is
    // applied at about 0, 0.5, 1 and 1.5 seconds and ends at the first pass beyond 2000
    // milliseconds.
    if (row->duration != 0 && elapsed > row->duration * 1000) co_return;
    if (!ApplyPatch(*target, static_cast<Type>(row->nPatchType), row->param)) {
      UtilFunction::LogError(Format("Invalid patch type. data.nPatchType : {0}", row->nPatchType));
      co_return;
    }
    // Without a positive interval the patch is repeated once per frame, overriding what other code
    // set in between. One of the two waits must be reached on each pass, or the loop would never
    // hand control back.
    if (row->interval > 0)
      co_await Seconds(row->interval);
    else
      co_await EndOfFrame();
  }
}
