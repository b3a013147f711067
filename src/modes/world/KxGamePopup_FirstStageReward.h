#pragma once

#include <cstdint>

#include "ui/stack/RvController.h"

class Image;
class SlotItemCard;
class Text;
struct stDataItem_Item;
struct stResData_Area;

/// Presents what waits at the end of a story area. Payload: [the area or 0 for the selected one, the reward's card].
class KxGamePopup_FirstStageReward : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose();
  void FinishScene() { CloseThis(); }

 private:
  void DrawArea(const stResData_Area& area);
  void DrawItem();
  void DrawHero(const stDataItem_Item& item);

  Ref<Object> First_UIFX_FinalRewardF, heroSkeloBase, hero_SubPanel;
  Ref<Text> First_AreaText, First_ItemName, First_ItemText, hero_ElementText, hero_ClassText;
  Ref<Image> First_ItemImage, First_ItemGrade, hero_ElementImage, hero_ClassImage;
  Ref<SlotItemCard> sFirstItemCard;
  float m_nDeltaTime = 0;  // since it has opened
};
