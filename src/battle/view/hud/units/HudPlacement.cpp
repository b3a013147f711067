/*
 * Places HUD elements over points of the world and sets the class and element pictures of a hero.
 * PlaceOver turns the point into a canvas position and adds an offset whose height follows the
 * camera and the canvas.
 */
#include "battle/view/hud/units/HudPlacement.h"

#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"

void Hud::PlaceOver(Object* element, Vec3 worldPoint, Vec2 offset) {
  constexpr float usualHeight = 640;  // on a higher canvas the figures are larger
  const Canvas* canvas = Canvas::Above(element);
  if (!canvas) return;
  const InGameManager* scene = InGameManager::Instance();
  const InGameCameraControl* control = InGameCameraControl::GetInstance();
  const Vec2 at =
      UtilFunction::WorldToCanvasPosition(canvas->object, worldPoint, scene ? scene->gameCameraMain.Get() : nullptr);
  // With the camera factors at 1, a canvas 1280 high gives 2, so an offset of 10 upwards becomes
  // 20. The sideways offset is not scaled.
  const float size = (control ? control->getDiffZ() : 1) * canvas->Size().y / usualHeight / InGameCamera::Widening();
  const Vec2 place = at + Vec2(offset.x, offset.y * size);
  // Writes the position just when it has changed, so an element at rest is not touched.
  if (place != element->AnchoredPosition()) element->SetAnchoredPosition(place);
}

void Hud::ShowClassAndElement(const DataHero_HeroBaseRow& hero, Image* classIcon, Image* elementIcon) {
  UtilFunction::SetUI_ImageEnabled(classIcon, ResManager::GetResSprite(Format("i_c_{0}", hero.excelData.classtype)));
  UtilFunction::SetUI_ImageEnabled(elementIcon, ResManager::GetResSprite(Format("i_a_{0}", hero.excelData.elenemt)));
}
