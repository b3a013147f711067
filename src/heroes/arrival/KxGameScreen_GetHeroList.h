#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/arrival/SummonResult.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class Image;
class Object;
class Text;
struct HeroData;
struct stResData_DrawStructure;

/// All heroes of a SummonResult, and the offer to summon as many again.
class KxGameScreen_GetHeroList : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  void DrawList();
  void AddHero(const HeroData& hero, Object* row) const;
  void TellChat(const HeroData& hero) const;
  void ShowOffer();
  bool CanUseScroll(const stResData_DrawStructure& summon) const;
  bool CheckCost(const stResData_DrawStructure& summon) const;
  bool HasRoom(const stResData_DrawStructure& summon) const;
  void ShowMileage(std::function<void()> then);
  void OnGachaButton();
  void OnCloseButton();

  Ref<Object> UI_ContentUp, UI_ContentMid, UI_ContentDown, m_SlotCard;
  Ref<Button> m_GachaButton, m_ExitButton;
  Ref<Image> UI_PriceImage;
  Ref<Text> UI_PriceText, UI_CountText;
  SummonResult result;
  std::int32_t m_GachaCount = 0;
  double m_CheckTime = 0;  // from when on it can be closed: the taps through the reveal must not
  bool isSceneClose = false;
};
