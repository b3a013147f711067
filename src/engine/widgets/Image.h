#pragma once

#include "engine/widgets/Graphic.h"

/// A sprite, or a plain coloured quad without one.
class Image : public Graphic {
 public:
  enum class Type { Simple, Sliced, Filled, Tiled };
  enum class Fill { Horizontal, Vertical, Radial360 };

  Sprite* GetSprite() const { return sprite_; }
  void SetSprite(Sprite* sprite);
  /// Name of the sprite, empty without one.
  const std::string& SpriteName() const;
  Type GetType() const { return type_; }
  void SetType(Type type);
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);  // held in 0..1
  void SetPreserveAspect(bool on);
  void SetNativeSize();  // the sprite's pixels as units
  /// Touches hit only where the sprite's alpha reaches this; 0: everywhere.
  void SetAlphaThreshold(float threshold) { alphaThreshold_ = threshold; }

  bool Hits(Vec2 localPoint) const override;
  void Describe(Fields& f) override;

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  Ref<Sprite> sprite_;
  Type type_ = Type::Simple;
  Fill fill_ = Fill::Horizontal;
  bool fillFromEnd_ = false, preserveAspect_ = false;
  float fillAmount_ = 1, alphaThreshold_ = 0;
};

/// A texture and the part of it that is shown, for sprite sheets and downloaded pictures.
class RawImage : public Graphic {
 public:
  void SetTexture(Texture* texture);
  Rect UvRect() const { return {uv_[0], uv_[1], uv_[2], uv_[3]}; }
  void SetUvRect(Rect uv);
  void Describe(Fields& f) override;

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  Ref<Texture> texture_;
  float uv_[4] = {0, 0, 1, 1};
};
