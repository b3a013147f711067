#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class HeroItemList;
class KxGameScreen_Hero_Grade;
class Text;
struct HeroShowData;

/// Which heroes are to gain a star. The payload is the screen whose targets are changed, or none; the result is the
/// list of the heroes, or none when the player gives up.
class KxGamePopup_Hero_GradeSelect : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  static constexpr std::int32_t maxSellCount = 10;

  void FindObjects();
  void UpdateHeroCount();
  static bool IsSkipFilterData(const Ptr<HeroShowData>& item);
  void CallbackClickItem(const Ptr<HeroShowData>& item);
  void OnOkButton();
  void OnCancelButton() { CloseThis(); }

  Ref<HeroItemList> heroItemList;
  Ref<Text> SelectText;
  Ref<Object> emptyPanel;
  Ref<KxGameScreen_Hero_Grade> gameScreen_HeroGrade;
  std::vector<Ptr<HeroShowData>> m_sSelectHeroData;
};
