#pragma once

#include "engine/objects/Component.h"
#include "engine/widgets/UiMesh.h"

class Canvas;
class Material;

/// Anything a canvas draws. The mesh is built again only after SetDirty.
class Graphic : public Component {
 public:
  Color GetColor() const { return color_; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
  bool TakesTouches() const { return takesTouches_; }
  void SetTakesTouches(bool takes) { takesTouches_ = takes; }
  /// Multiplied with the colour; a button shows its state by it and leaves the colour to the game.
  Color Tint() const { return tint_; }
  void SetTint(Color tint);
  Material* GetMaterial() const { return material_; }
  void SetMaterial(Material* material);  // null: the default

  /// Whether a touch within the rectangle hits; an image may ask its pixels.
  virtual bool Hits(Vec2 /*localPoint*/) const { return true; }

  const UiMesh& Mesh();                                       // for the canvas
  std::uint32_t MeshVersion() const { return meshVersion_; }  // how often it was built
  void SetDirty();

  void Describe(Fields& f) override;
  void OnFieldsSet() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;

 protected:
  virtual void BuildMesh(UiMesh& /*mesh*/) {}
  /// What the mesh was built for has changed unnoticed, such as the scale of the canvas.
  virtual bool IsStale() const { return false; }

 private:
  Color color_, tint_;
  bool takesTouches_ = true;
  bool dirty_ = true;
  std::uint32_t meshVersion_ = 0;
  Ref<Material> material_;
  UiMesh mesh_;
};

/// A graphic that draws nothing but takes touches.
class HitArea : public Graphic {};

/// Changes the finished mesh of the graphic beside it.
class MeshEffect : public Component {
 public:
  virtual void Change(UiMesh& mesh, Rect area) = 0;
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;

 protected:
  void SetDirty();
};

class ShadowEffect : public MeshEffect {
 public:
  Color color{0, 0, 0, 0.5f};
  Vec2 distance{1, -1};
  void Change(UiMesh& mesh, Rect area) override;
  void Describe(Fields& f) override;
};

class OutlineEffect : public ShadowEffect {
 public:
  void Change(UiMesh& mesh, Rect area) override;
};

/// Two colours from top to bottom, multiplied with the graphic's own.
class GradientEffect : public MeshEffect {
 public:
  void SetColors(Color top, Color bottom);
  Color Top() const { return top_; }
  void Change(UiMesh& mesh, Rect area) override;
  void Describe(Fields& f) override;

 private:
  Color top_, bottom_;
};
