#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "cards/rune/RuneSetCard.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Image;
class ScrollView;
class Text;
class Toggle;
struct HeroRecommendRuneStatsDatas;
struct HeroRecommendRuneStatsMainOpDatas;

/// What the players who use a hero give it, made into a suggestion.
struct RuneAdvice {
  /// `isHighRune`: by the figures of advanced players.
  RuneAdvice(const HeroRecommendRuneStatsDatas& sets, const HeroRecommendRuneStatsMainOpDatas& mainOptions,
             bool isHighRune);

  struct RankedSet {
    RuneSetCard::SlotShowData figures;
    bool isSuggested = false;
  };
  std::vector<RankedSet> ranking;
  std::vector<std::int32_t> setOfSlot;             // from the first slot on; it may end before the last
  std::array<std::int32_t, 3> mainOptionOfSlot{};  // of slots 2, 4 and 6, as codes of families; 0: no figures

 private:
  void Rank(const HeroRecommendRuneStatsDatas& sets, bool isHighRune);
  void FillSlots();
};

/// Payload, a list: a hero's Ptr<HeroRecommendRuneStatsDatas> and Ptr<HeroRecommendRuneStatsMainOpDatas>, and the tab
/// to show: 0 all players, 1 the advanced ones.
class KxGamePopup_RecommandHeroRune : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose() { CloseThis(); }

 private:
  void MakePage(std::int32_t page);
  static std::string GetRuneMainOptionStr(std::int32_t code);

  std::vector<Ref<Toggle>> m_TabMenu;
  std::vector<Ref<Image>> RuneEquipIconList;
  std::vector<Ref<Text>> RuneMainOpList;
  Ref<ScrollView> m_ListScroll;
  Ref<Object> m_RuneSetCard;  // to be copied
  Ref<Text> m_RuneEmptyText;
  Ptr<HeroRecommendRuneStatsDatas> sets_;
  Ptr<HeroRecommendRuneStatsMainOpDatas> mainOptions_;
};
