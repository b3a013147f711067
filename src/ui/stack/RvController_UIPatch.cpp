// Changes of the design data to a screen.
#include "core/log/Log.h"
#include "data/general/DataGameUI_UIPatch.h"
#include "data/general/UiPatchRow.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Fonts.h"
#include "ui/stack/RvController.h"

namespace {
using Type = UiPatchRow::ePatchType;

// The rows are found by the name of the scene's root object. Without rows the list is empty, and
// StartUIPatch starts no routine.
std::vector<UiPatchRow> PatchesOf(const std::string& controllerName) {
  std::vector<UiPatchRow> patches;
  for (const auto& [index, row] : DataGameUI_UIPatch::Instance()->GetResEnumerator(controllerName)) {
    const stDataGameUI_UIPatch& patch = row->excelData;
    patches.push_back({patch.obejctPath, patch.delay, patch.interval, patch.duration, patch.nPatchType, patch.param});
  }
  return patches;
}

// "TRUE" and "1" give true. Everything else gives false, the empty text and "yes" included, so a
// mistyped flag switches off without a log line.
bool ToFlag(const std::string& param) {
  const std::string text = ToLower(param);
  return text == "true" || text == "1";
}

// Takes exactly two numbers: "10,20" gives x 10 and y 20, while "10,20,5" fails. On failure v may
// already hold the first number, so use it only after true.
bool TryParseToVector2(const std::string& param, Vec2& v) {
  const std::vector<std::string_view> parts = Split(param, ',');
  if (parts.size() == 2 && ParseFloat(parts[0], v.x) && ParseFloat(parts[1], v.y)) return true;
  UtilFunction::LogError("[TryParseToVector2] Invalid param : " + param);
  return false;
}

// The third number may be left out: with a default of 3, "10,20" gives z 3 and "10,20,5" gives z
// 5. Failure is not logged here, the callers do that with their own name.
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
  // The alpha stays at defaultA unless a fourth part overwrites it. "255,128,0" with a default of
  // 255 becomes 1, about 0.502, 0 and 1.
  std::int32_t values[4] = {0, 0, 0, defaultA};
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (!ParseInt(parts[i], values[i]) || values[i] < 0 || values[i] > 255) return false;
  const auto part = [&](int i) { return static_cast<float>(values[i]) / 255; };
  // Written only after all parts have passed, so a refused text leaves the caller's color as it
  // was.
  color = {part(0), part(1), part(2), part(3)};
  return true;
}

// The text is parsed before the target is looked at, so a bad one is logged even for a target that
// is not a UI object. The log then has two lines: one from the parser and one naming the
// operation.
void SetVector2(const char* kind, Object& target, const std::string& param, void (*set)(Object&, Vec2)) {
  Vec2 v;
  if (!TryParseToVector2(param, v))
    UtilFunction::LogError(Format("[{0}] Invalid param : {1}", kind, param));
  else if (target.IsUi())
    set(target, v);
}

// What the target lacks can't be changed: nothing happens.

void ApplyPatch_SetActive(Object& target, const std::string& param) { target.SetActive(ToFlag(param)); }

void ApplyPatch_Text(Object& target, const std::string& param) {
  if (Text* text = target.Get<Text>()) text->SetText(param);
}
// Here param is the key of a message, whereas ApplyPatch_Text shows it as it stands.
void ApplyPatch_TextLocal(Object& target, const std::string& param) {
  if (Text* text = target.Get<Text>()) text->SetText(ResManagerMessage::GetMsg(param));
}

// The present z is the default, so a patch with two numbers moves the target in its plane and
// keeps its depth.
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

void ApplyPatch_FontSize(Object& target, const std::string& param) {
  std::int32_t size = 0;
  if (Text* text = target.Get<Text>(); text && ParseInt(param, size)) text->SetSize(size);
}
// SetBestFit takes the switch and both limits together, so the two values that this row does not
// change are read back and passed on. The next two operations do the same.
void ApplyPatch_FontMinSize(Object& target, const std::string& param) {
  std::int32_t size = 0;
  if (Text* text = target.Get<Text>(); text && ParseInt(param, size))
    text->SetBestFit(text->BestFit(), size, text->MaxSize());
}
void ApplyPatch_FontMaxSize(Object& target, const std::string& param) {
  std::int32_t size = 0;
  if (Text* text = target.Get<Text>(); text && ParseInt(param, size))
    text->SetBestFit(text->BestFit(), text->MinSize(), size);
}
void ApplyPatch_FontBestFit(Object& target, const std::string& param) {
  if (Text* text = target.Get<Text>()) text->SetBestFit(ToFlag(param), text->MinSize(), text->MaxSize());
}

void ApplyPatch_UIPosition(Object& target, const std::string& param) {
  SetVector2("ApplyPatch_UIPosition", target, param, [](Object& o, Vec2 v) { o.SetAnchoredPosition(v); });
}
void ApplyPatch_UIPivot(Object& target, const std::string& param) {
  SetVector2("ApplyPatch_UIPivot", target, param, [](Object& o, Vec2 v) { o.SetPivot(v); });
}
// Both anchors are set in one call; the one that is not patched is passed on unchanged.
void ApplyPatch_UIAnchorMin(Object& target, const std::string& param) {
  SetVector2("ApplyPatch_UIAnchorMin", target, param, [](Object& o, Vec2 v) { o.SetAnchors(v, o.AnchorMax()); });
}
void ApplyPatch_UIAnchorMax(Object& target, const std::string& param) {
  SetVector2("ApplyPatch_UIAnchorMax", target, param, [](Object& o, Vec2 v) { o.SetAnchors(o.AnchorMin(), v); });
}

void ApplyPatch_ImageResource(Object& target, const std::string& param) {
  if (Image* image = target.Get<Image>()) image->SetSprite(ResManager::GetResSprite(param));
}
void ApplyPatch_ImageNativeSize(Object& target, const std::string& /*param*/) {
  if (Image* image = target.Get<Image>()) image->SetNativeSize();
}
// Three numbers give an opaque color, since the default alpha is 255. A bad text leaves the
// graphic unchanged, without a log line.
void ApplyPatch_GraphicColor(Object& target, const std::string& param) {
  Color color;
  if (Graphic* graphic = target.Get<Graphic>(); graphic && TryParseToColor(param, color, 255)) graphic->SetColor(color);
}

using Apply = void (*)(Object& target, const std::string& param);
// Position and UIPosition share one operation: both set the anchored position and do nothing on a
// target that is not a UI object. A type without an entry here ends its routine with an error.
constexpr std::pair<Type, Apply> operations[] = {
    {Type::SetActive, ApplyPatch_SetActive},
    {Type::Position, ApplyPatch_UIPosition},
    {Type::Text, ApplyPatch_Text},
    {Type::TextLocal, ApplyPatch_TextLocal},
    {Type::LocalPosition, ApplyPatch_LocalPosition},
    {Type::LocalScale, ApplyPatch_LocalScale},
    {Type::FontSize, ApplyPatch_FontSize},
    {Type::FontMinSize, ApplyPatch_FontMinSize},
    {Type::FontMaxSize, ApplyPatch_FontMaxSize},
    {Type::FontBestFit, ApplyPatch_FontBestFit},
    {Type::UIPosition, ApplyPatch_UIPosition},
    {Type::UIPivot, ApplyPatch_UIPivot},
    {Type::UIAnchorMin, ApplyPatch_UIAnchorMin},
    {Type::UIAnchorMax, ApplyPatch_UIAnchorMax},
    {Type::ImageSource, ApplyPatch_ImageResource},
    {Type::ImageNativeSize, ApplyPatch_ImageNativeSize},
    {Type::GraphicColor, ApplyPatch_GraphicColor},
};

// The design data holds a plain number that may match no enumerator, so the entries are compared
// as integers. Null means unknown, and callers must test for it.
Apply OperationOf(std::int32_t nPatchType) {
  for (const auto& [type, apply] : operations)
    if (static_cast<std::int32_t>(type) == nPatchType) return apply;
  return nullptr;
}
}  // namespace

// OnCreate, OnEnable and OnSet all call this; the flag lets only the first of them start the rows.
void RvController::TryPatch() {
  if (bPatched) return;
  bPatched = true;
  StartUIPatch();
}

void RvController::StartUIPatch() {
  UtilFunction::ChangeTextFont(object);
  // Running routines are stopped first, so a repeated call replaces them instead of applying each
  // row twice.
  StopUIPatch();
  // Each routine shares ownership of its row, which therefore outlives this loop and the list for
  // as long as the routine waits.
  for (UiPatchRow& row : PatchesOf(object->Name()))
    coList.push_back(Start(ApplyPatchCo(std::make_shared<const UiPatchRow>(std::move(row)))));
}

void RvController::StopUIPatch() {
  for (RoutineHandle& routine : std::exchange(coList, {})) routine.Stop();
}

Routine RvController::ApplyPatchCo(std::shared_ptr<const UiPatchRow> row) {
  if (row->delay > 0) co_await Seconds(row->delay);
  // Looked up after the delay, so a part that is created in the meantime is found. There is no
  // second try: a path that leads nowhere ends the routine with a warning.
  const Ref<Object> target = object->FindPath(row->obejctPath);
  if (!target) {
    UtilFunction::LogWarning("targetObject is null.  obejctPath : " + row->obejctPath);
    co_return;
  }
  // Taken after the delay, so the duration does not include it.
  const std::int64_t start = Clock::UtcMilliseconds();
  // Tested again after each wait, because the target may be destroyed while the routine sleeps.
  while (target) {
    const auto elapsed = static_cast<double>(Clock::UtcMilliseconds() - start);
    // The duration is in seconds and the clock in milliseconds: 2 ends the routine once more than
    // 2000 have passed. Zero sets no limit, so the row is applied until the target is gone or
    // StopUIPatch is called. The test comes before the operation, so a negative duration ends
    // without applying anything.
    if (row->duration != 0 && elapsed > row->duration * 1000) co_return;
    const Apply apply = OperationOf(row->nPatchType);
    if (!apply) {
      UtilFunction::LogError(Format("Invalid patch type. data.nPatchType : {0}", row->nPatchType));
      co_return;
    }
    apply(*target, row->param);
    // Without an interval the row is applied again in each frame, which also overrides what other
    // code does to the same property in between.
    if (row->interval > 0)
      co_await Seconds(row->interval);
    else
      co_await EndOfFrame();
  }
}
