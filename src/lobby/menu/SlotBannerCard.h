#pragma once

#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct BannerData;

/// A banner of the server: its picture comes from the web, a tap follows its link.
class SlotBannerCard : public Component {
 public:
  void SetCardData(const Ptr<BannerData>& banner);
  void OnButton();
  void OnEnable() override;
  void Describe(Fields& f) override;

  /// What the server tells for the player's language, else for all.
  static const std::string& PictureOf(const BannerData& banner, std::int32_t language);
  static const std::string& LinkOf(const BannerData& banner, std::int32_t language);

 private:
  void FindObjects();
  void UpdateCardData();
  Routine GetTexture(std::string url);
  Ref<Object> m_CardPanel;
  Ref<Image> m_BannerImage;
  Ref<Text> m_RemainTime;
  Ptr<BannerData> m_BannerData;
  RoutineHandle loading_;
  bool isFindObjects = false;
};
