/*
 * Tries out conversions between world, screen and canvas positions, along with quality levels,
 * JSON and checksums. ChangeTest puts a panel on a target and can push it back inside the canvas;
 * it runs on the first frame and whenever isChangePos is set. The button methods are separate
 * experiments that leave their results in fields, in the trace or in a text. Two pairs share a
 * field: tests 01 and 02 turn strTestJson into a list and back, and test 03 leaves the screenRect
 * that test 04 uses.
 */
#include "devtools/scenes/KxTestScene01.h"

#include "core/JsonHelper.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "ui/Geometry.h"
#include "ui/stack/UISettingLogic.h"

#include "devtools/small/TestComponents.h"

REGISTER_COMPONENT(KxTestScene01);

using UtilFunction::CalcPointScreenToWorld;
using UtilFunction::CalcPointWorldToScreen;

namespace {
// Falls back to the size of the screen for an object without a canvas above it.
Vec2 CanvasSizeAround(const Object* object) {
  const Canvas* canvas = Canvas::Above(object);
  return canvas ? canvas->Size() : Device::ScreenSize();
}
/// What brings a stretch back between 0 and `room`.
float ShiftInside(float begin, float length, float room) {
  // With a room of 1920, a stretch of 300 that begins at 1800 gives -180, and one that begins at
  // -40 gives 40. The far end is tested first, so a stretch longer than the room is lined up with
  // that end and sticks out at the start.
  return begin + length > room ? room - (begin + length) : begin < 0 ? -begin : 0;
}
std::string Told(Vec2 v) { return Format("({0:0.0}, {1:0.0})", v.x, v.y); }
std::string Told(Vec3 v) { return Format("({0:0.0}, {1:0.0}, {2:0.0})", v.x, v.y, v.z); }
std::string Told(Rect r) {
  return Format("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})", r.x, r.y, r.width, r.height);
}
std::string PlaceOf(const char* field, const Object* object) {
  // An object that isn't set adds nothing to the trace line.
  if (!object) return {};
  return Format("\n, {0} Name={1}, position={2}, anchoredPosition={3}", field, object->Name(), Told(object->Position()),
                Told(object->AnchoredPosition()));
}
}  // namespace

void KxTestScene01::OnFirstFrame() {
  UISettingLogic::Instance()->ApplyShaderLOD(false);
  ChangeTest();
}

void KxTestScene01::OnFrame() {
  // Reads and clears the flag in one step, so setting it moves the panel once and not on every
  // frame.
  if (std::exchange(isChangePos, false)) ChangeTest();
  if (qualityText)
    qualityText->SetText(
        Format("ShaderLOD={0}\nQuality={1}", UISettingLogic::Instance()->ShaderLOD(), Device::QualityLevel()));
}

void KxTestScene01::ChangeTest() {
  if (!canvasObject || !rectBorderPanel) return;
  const Object* const reference = rectTarget ? rectTarget : rectBorderPanel;
  // Measured before the panel moves. With a target this is the target's point, which the panel
  // takes over below, so it still holds for the check against the borders.
  const Vec2 at = CalcPointWorldToScreen(reference);
  // Traced before the move, so the panel's position in the log is the old one.
  Trace("KxTestScene01::ChangeTest(), TargetPos={0}, screenPosition1={1}, worldPosition1={2}, worldPosition2={3}{4}{5}",
        rectTarget ? Told(rectTarget->Position()) : "", Told(at), Told(CalcPointScreenToWorld(reference, at)),
        Told(CalcPointScreenToWorld(rectBorderPanel, at)), PlaceOf("rectBorderPanel", rectBorderPanel),
        PlaceOf("rectTarget", rectTarget));
  if (rectTarget) rectBorderPanel->SetPosition(rectTarget->Position());
  if (!isCheckRect) return;
  const Rect panel = rectBorderPanel->Area();
  const Vec2 room = canvasObject->Size();
  // The area counts from the panel's own point, so the sum is its edge. With at.x 1800, panel.x
  // -150 and a width of 300 the panel reaches 1950; in a room of 1920 it shifts by -30.
  const Vec2 shift{ShiftInside(at.x + panel.x, panel.width, room.x), ShiftInside(at.y + panel.y, panel.height, room.y)};
  rectBorderPanel->SetAnchoredPosition(rectBorderPanel->AnchoredPosition() + shift);
}

void KxTestScene01::SetQuality(std::int32_t level) { Device::SetQualityLevel(level); }

void KxTestScene01::OnButtonQuaility() {
  constexpr std::int32_t levels = 3;  // that the game offers
  Trace("OnButtonQuaility #1");
  // Steps through 0, 1, 2 and back to 0. The minimum makes any higher device level start over too:
  // 3 gives min(4, 3) % 3 = 0, where a bare remainder would give 1.
  PlayerPrefManager::Instance()->Setting_GraphicQuality = std::min(Device::QualityLevel() + 1, levels) % levels;
  // Takes no level as an argument, so the setting has to be stored before this call.
  UISettingLogic::Instance()->ApplyGraphicQuaility();
  Trace("OnButtonQuaility #2");
  UISettingLogic::Instance()->ApplyShaderLOD(true);
  Trace("OnButtonQuaility #3");
}

void KxTestScene01::OnButtonTest01() {
  listBeforeMethod = UtilFunction::JsonHelper::getJsonList<stMethodTest>(strTestJson);
}
// Writes over the string that test 01 reads, so pressing both in turn makes a round trip.
void KxTestScene01::OnButtonTest02() { strTestJson = UtilFunction::JsonHelper::listToJson(listBeforeMethod); }

void KxTestScene01::OnButtonTest03() {
  // Asks for the centre, so x and y of both rectangles mean the middle of the source and not its
  // corner.
  const Rect viewRect = CalcPointWorldToViewRect(testSourceRect, true);
  screenRect = CalcPointViewRectToScreen(viewRect, testTargetRect, false);
  const Object* const parent = testSourceRect->Parent();
  const Camera* const camera = Camera::Main();
  Trace(
      "OnButtonTest03, Screen=[{0},{1}], testSourceRect={2}, testTargetRect={3}, viewRect={4}, screenRect={5}, "
      "screenPosition1={6}, screenPosition2={7}, viewportPoint1={8}",
      Device::ScreenWidth(), Device::ScreenHeight(), Told(testSourceRect->Position()), Told(testTargetRect->Position()),
      Told(viewRect), Told(screenRect), Told(CalcPointWorldToScreen(testSourceRect)),
      Told(parent ? CalcPointWorldToScreen(parent) : Vec2()),
      Told(camera ? camera->WorldToViewport(testSourceRect->Position()) : Vec3()));
}

void KxTestScene01::OnButtonTest04() {
  // Uses only the position in screenRect, not its size. Test 03 must run first to give it a value.
  testTargetRect->SetPosition(CalcPointScreenToWorld(testTargetRect, {screenRect.x, screenRect.y}));
}

void KxTestScene01::OnButtonTest11() {
  // The first checksum has fixed input to compare with: both are equal when the test values are 5
  // and 10. The signed 64 bits hold any unsigned 32-bit checksum without turning negative.
  const std::int64_t crcA = testCRCHelper::CalcCRC({5, 10}, 0),
                     crcB = testCRCHelper::CalcCRC({testValue1, testValue2}, 0);
  outputText->SetText(Format("KxTestScene01::GetHashCode()\nhashCode={0}\ncrcA={1}\ncrcB={2}", "", crcA, crcB));
}

Vec3 KxTestScene01::CalculatePositionFromTransformToRectTransform(const Canvas& _Canvas, const Camera& _Cam,
                                                                  Vec3 _Position) {
  // The mode also decides what _Position means: a world position for a canvas over the screen, but
  // a screen point for one drawn through a camera, which is placed at the canvas's plane distance.
  // Other modes give zero.
  switch (_Canvas.GetMode()) {
    case Canvas::Mode::OverScreen: return _Cam.WorldToScreen(_Position);
    case Canvas::Mode::ThroughCamera: return _Cam.ScreenToWorld({_Position.x, _Position.y, _Canvas.PlaneDistance()});
    default: return {};
  }
}

Rect KxTestScene01::RectTransformToViewport(const Object* rect) {
  const Vec2 at = rect->AnchoredPosition(), size = rect->SizeDelta(), screen = Device::ScreenSize();
  // Takes the anchored position as an offset from the middle of the screen, hence the 0.5. On 1920
  // by 1080 an object of 192 by 108 at (0, 0) gives x = -96 / 1920 + 0.5 = 0.45, the same for y,
  // and 0.1 for both sizes.
  return {(at.x - size.x / 2) / screen.x + 0.5f, (at.y - size.y / 2) / screen.y + 0.5f, std::abs(size.x / screen.x),
          std::abs(size.y / screen.y)};
}

Rect KxTestScene01::CalcPointWorldToViewRect(const Object* selectedObjectRectTrans, bool isPivotCenter) {
  const Object& selected = *selectedObjectRectTrans;
  const Canvas* const canvas = Canvas::Above(&selected);
  // Without a canvas, or with a scale factor of 0, the factor is 1, which avoids a division by
  // zero. The x scale serves for the height as well, so the object should be scaled evenly.
  const float factor = canvas && canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1, scale = selected.LocalScale().x;
  // Without a canvas camera the position itself is taken as the screen point.
  const Vec3 point =
      canvas && canvas->GetCamera() ? canvas->GetCamera()->WorldToScreen(selected.Position()) : selected.Position();
  const Rect area = selected.Area();
  const Vec2 centring = isPivotCenter ? area.Center() * scale : Vec2(), whole = CanvasSizeAround(&selected);
  // Dividing by the factor turns screen pixels into canvas units, the measure of whole. On a
  // canvas 960 wide with factor 2, a point at 960 becomes 480, which is 0.5. If the area's centre
  // lies 48 to the right and isPivotCenter is on, the result is 528 / 960 = 0.55.
  return {(point.x / factor + centring.x) / whole.x, (point.y / factor + centring.y) / whole.y,
          area.width * scale / whole.x, area.height * scale / whole.y};
}

// Multiplies the fractions by the size of the target's canvas, so 0.55 of 960 is 528 again. The
// last argument has no effect.
Rect KxTestScene01::CalcPointViewRectToScreen(Rect rectView, const Object* targetRectTrans, bool) {
  const Vec2 whole = CanvasSizeAround(targetRectTrans);
  return {rectView.x * whole.x, rectView.y * whole.y, rectView.width * whole.x, rectView.height * whole.y};
}

void KxTestScene01::stMethodTest::Describe(Fields& f) { FIELDS(f, nValue1, nValue2, nValue3, nValue4); }

void KxTestScene01::Describe(Fields& f) {
  FIELDS(f, isChangePos, isCheckRect, strTestJson, testValue1, testValue2, outputText, testSourceRect, testTargetRect);
  // The first four of these are tested for null before use. The rectangles and the output text in
  // the list above are used unchecked, so they have to be set.
  OPTIONAL_FIELDS(f, canvasObject, rectBorderPanel, rectTarget, qualityText, scriptCRC, listBeforeMethod);
  CALLS(f, ChangeTest, SetQuality, OnButtonQuaility, OnButtonTest01, OnButtonTest02, OnButtonTest03, OnButtonTest04,
        OnButtonTest11);
}

std::uint32_t testCRCHelper::CalculateCRC32(std::uint32_t crc32, std::string_view buffer, std::size_t offset,
                                            std::size_t length) {
  // A length beyond the end is cut to what is there, but an offset beyond the end throws
  // std::out_of_range. Passing in an earlier checksum carries it on.
  return Crc32(buffer.substr(offset, length), crc32);
}

std::uint32_t testCRCHelper::CalcCRC(const KxTestScene01::Weapon& _source, std::uint32_t _crc) {
  // The checksum covers the text, such as "5,10", and not the bytes of the struct, so padding and
  // byte order don't matter.
  return Crc32(Format("{0},{1}", _source.type, _source.power), _crc);
}
