#pragma once

#include "ui/lists/TabPageBase.h"

class ScrollView;
class SlotBannerCard;

/// Banners that lead out of the game, or straight to a place within it.
class KxGameScreen_Option_Link : public TabPageBase {
 public:
  void DrawItem() override;
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Ref<ScrollView> m_BannerScrollRect;
  Ref<SlotBannerCard> m_SlotBannerCard;  // templates, as the next
  Ref<Object> m_SlotEmptyCard;
};
