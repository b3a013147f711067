#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/UiChanges.h"

class Camera;

/// The surface that UI elements are drawn on. Over the screen, a world position is a screen pixel.
///
/// Drawn in this order: cameras by depth, each with its scene and its canvases; then canvases over the screen by
/// sorting order (stable among equals); within a canvas the order of the tree. A canvas below another is drawn with it,
/// unless it overrides the sorting.
class Canvas final : public Component {
 public:
  enum class Mode { OverScreen, ThroughCamera, InWorld };
  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode);
  Camera* GetCamera() const { return camera_; }
  void SetCamera(Camera* camera);
  float PlaneDistance() const { return planeDistance_; }
  void SetPlaneDistance(float distance);
  int SortingOrder() const { return sortingOrder_; }
  void SetSortingOrder(int order);
  bool OverridesSorting() const { return overridesSorting_; }
  void SetOverridesSorting(bool on);
  /// Screen pixels for one unit of the canvas.
  float ScaleFactor() const;
  void SetScaleFactor(float factor);
  Vec2 Size() const;  // in units

  static Canvas* Above(const Object* object);               // nearest, the object's own included
  static std::vector<Canvas*> Below(const Object* object);  // in tree order, hidden ones included
  /// Brings sizes and layout of all canvases up to date. With nothing changed it costs next to nothing.
  static void UpdateAll();

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  friend class UiRenderer;
  friend class CanvasScaler;
  void FitScreen();  // the size, scale and place of a canvas that covers the screen
  Mode mode_ = Mode::OverScreen;
  Ref<Camera> camera_;
  float planeDistance_ = 100, scaleFactor_ = 1;
  float fittedScale_ = 1, measuredScale_ = 0;  // the scale of the rectangle and of the layout
  Vec2 fittedScreen_;
  UiVersions fittedAt_;  // nothing has moved since
  int sortingOrder_ = 0;
  bool overridesSorting_ = false;
};

/// Keeps the canvas scale fitting the screen. Match 1 leaves a narrow screen (4:3) the reference width; otherwise it is
/// (screen width ÷ reference width)^(1−match) × (screen height ÷ reference height)^match.
class CanvasScaler : public Component {
 public:
  Vec2 ReferenceResolution() const { return reference_; }
  void SetReferenceResolution(Vec2 size);
  float Match() const { return match_; }  // 0 width … 1 height
  void SetMatch(float match);
  void Apply();
  float FactorFor(Vec2 screen) const;
  void OnEnable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  Vec2 reference_{1138, 640};
  float match_ = 1;
};

/// Alpha and input of everything below.
class CanvasGroup : public Component {
 public:
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha);
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool on);
  bool BlocksTouches() const { return blocksTouches_; }
  void SetBlocksTouches(bool on) { blocksTouches_ = on; }
  bool IgnoresParents() const { return ignoresParents_; }
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  float alpha_ = 1;
  bool interactable_ = true, blocksTouches_ = true, ignoresParents_ = false;
};

/// Hides what lies outside the own rectangle; what is hidden takes no touches.
class RectMask : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};
