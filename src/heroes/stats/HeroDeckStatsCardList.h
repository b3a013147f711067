#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "cards/hero/SlotHeroCard.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class Image;
class Ringscroll;
class Slider;
class Text;
struct HeroShowData;
struct StageClearHeroDeckStatsData;

/// A hero with the share of the best clears that it took part in.
class HeroDeckStatsCard : public Component {
 public:
  struct SlotShowData {
    SlotShowData(const StageClearHeroDeckStatsData& record, std::int32_t nTotalValue);

    std::int32_t nRank, nHeroID, nCount, nTotalCountValue;
    Ptr<HeroShowData> sHeroShowData;
    SlotHeroCard::HeroClickHandler slotClickHandler;
  };

  void SetCardData(const Ptr<SlotShowData>& entry);
  void Describe(Fields& f) override;

 private:
  Ref<SlotHeroCard> sSlotHeroCard;
  Ref<Text> PecentText, RankText;
  Ref<Slider> PecentSlider;
  Ref<Image> GaugeImg, RankImg;
};

/// The heroes that the best players cleared a stage with, the most used first: `<Copy of="HeroDeckStatsCardList"/>`.
class HeroDeckStatsCardList : public Component {
 public:
  using HeroClickHandler = SlotHeroCard::HeroClickHandler;

  void MakeStageList(AreaModeType eAreaMode);  // of the stage whose statistics were asked for last
  void SortReload();
  std::int32_t GetTotalItem() const { return static_cast<std::int32_t>(listHeroShow.size()); }
  void Describe(Fields& f) override;

  std::vector<Ptr<HeroDeckStatsCard::SlotShowData>> listHeroShow;
  HeroClickHandler callbackClickHandler;
  std::function<void()> callbackReload;

 private:
  Ref<Ringscroll> tabScroll;
  Ref<Text> emptyText;
};

class HeroDeckStatsCardRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  Ref<HeroDeckStatsCard> slotCard;
};
