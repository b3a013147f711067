#pragma once

#include <string>
#include <string_view>

#include "core/HexColor.h"
#include "engine/base/Math.h"

class Animator;
class Camera;
class Canvas;
class CanvasScaler;
class Object;
class ScrollView;

/// Places on the screen, on a canvas and in the world. Screen points are pixels from the lower left corner.
namespace UtilFunction {
Vec2 CalculatePositionFromMousePositionToAnchoredPosition(const CanvasScaler* scaler, Vec2 mousePosition);  // uncalled
/// The world position of a screen point on the canvas; zero on one that stands in the world.
Vec3 CalculatePositionFromMouseToRectTransform(const Canvas* canvas, const Camera* cam, Vec2 mousePosition);

/// Rectangles of the screen as seen from its upper left corner: y grows downwards.
Rect RectTransformToScreenSpace(const Object* rect);           // uncalled
void RectTransformOverlayCanvas(Object* rt, Rect screenRect);  // uncalled

/// The anchored position on that canvas of a point of the world, through the camera or the main one.
Vec2 WorldToCanvasPosition(const Object* canvas_rect, Vec3 position, const Camera* camera = nullptr);
/// The element's place in units of its canvas; at its pivot or in its middle.
Vec2 CalcPointWorldToScreen(const Object* target, bool isPivotCenter = false);
Vec3 CalcPointScreenToWorld(const Object* target, Vec2 screenPosition);
/// Scrolls the item, or without one the middle of the content, to the marker or to the view's own pivot.
void CenterOnScrollRect(ScrollView* scrollRect, const Object* targetItem = nullptr, const Object* maskPos = nullptr);

float FindDegree(float x, float y);  // from +y towards +x, 0 to below 360
float AngleToXZ(Vec3 vec1, Vec3 vec2);
float AngleToXY(Vec3 vec1, Vec3 vec2);
float DistanceToXY(Vec2 a, Vec2 b);

/// Of the clip that plays under that name, else of the state that runs now.
float GetAnimatorLength(const Animator* anim, std::string_view track = {});  // uncalled
}  // namespace UtilFunction
