#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Material;
class MeshRenderer;

/// The model of a unit: a picture that stands on a base in the colour of its side. The picture turns to the camera, is
/// mirrored with the unit and leans with the clips.
///
/// A token named "unit_X" shows the sprite "token_X", or else "illust_X", by itself.
class UnitToken : public Component {
 public:
  enum class Side { Player, Enemy };

  void ShowSide(Side side);
  /// For a token whose name tells none.
  void OfferPicture(const std::string& sprite);

  void OnCreate() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowNamedPicture();
  bool ShowPicture(const std::string& sprite);

  Ref<MeshRenderer> Picture, Base, Rim;
  std::vector<Ref<Material>> baseColors, rimColors;  // by Side
  bool hasPicture_ = false;
};
