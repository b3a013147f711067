#pragma once

#include <string>
#include <vector>
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Camera;
class Canvas;
class Text;
class TestScriptCRC;

/// The workbench for UI geometry, quality levels, JSON and checksums.
class KxTestScene01 : public Component {
 public:
  struct stMethodTest {
    std::int32_t nValue1 = 0, nValue2 = 0, nValue3 = 0, nValue4 = 0;
    void Describe(Fields& f);
  };
  struct Weapon {
    std::int32_t type = 0, power = 0;
  };

  void ChangeTest();  // moves the panel onto its target and back inside the canvas
  void SetQuality(std::int32_t level);
  void OnButtonQuaility();
  void OnButtonTest01();                         // records from the JSON text
  void OnButtonTest02();                         // and back
  void OnButtonTest03();                         // the source's place in the target's coordinates
  void OnButtonTest04();                         // the target goes there
  void OnButtonTest11();                         // checksums
  std::int32_t TestTest11() const { return 0; }  // uncalled

  static Vec3 CalculatePositionFromTransformToRectTransform(const Canvas& _Canvas, const Camera& _Cam,
                                                            Vec3 _Position);  // uncalled
  static Rect RectTransformToViewport(const Object* rect);
  static Rect RectTransformToCameraViewport(const Object* rect) { return RectTransformToViewport(rect); }  // uncalled
  static Rect CalcPointWorldToViewRect(const Object* selectedObjectRectTrans, bool isPivotCenter);
  static Rect CalcPointViewRectToScreen(Rect rectView, const Object* targetRectTrans, bool isPivotCenter);

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  bool isChangePos = false, isCheckRect = true;
  std::string strTestJson;
  std::vector<stMethodTest> listBeforeMethod;

 private:
  Ref<Canvas> canvasObject;
  Ref<Object> rectBorderPanel, rectTarget, testSourceRect, testTargetRect;
  Ref<Text> outputText, qualityText;
  Ref<TestScriptCRC> scriptCRC;
  Rect screenRect;
  std::int32_t testValue1 = 10, testValue2 = 20;
};

namespace testCRCHelper {
/// Goes on from `crc32`; 0 begins a new checksum.
std::uint32_t CalculateCRC32(std::uint32_t crc32, std::string_view buffer, std::size_t offset, std::size_t length);
std::uint32_t CalcCRC(const KxTestScene01::Weapon& _source, std::uint32_t _crc);
}  // namespace testCRCHelper
