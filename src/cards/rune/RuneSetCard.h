#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct HeroRecommendRuneStatsData;

/// How many of the players who use a hero give it this set of runes.
class RuneSetCard : public Component {
 public:
  struct SlotShowData {
    SlotShowData() = default;
    /// `isHighRune`: of the advanced players only.
    SlotShowData(const HeroRecommendRuneStatsData& stats, std::int32_t total, bool isHighRune);

    std::int32_t nRank = 0, nRuneType = 0, nCount = 0, nTotalCountValue = 0;
  };

  struct CardRow {
    Ref<Image> SelectImg, RuneImg, RankImg;
    Ref<Text> RankText, PecentText, RuneSetName, RuneSetDesc;
    void Describe(Fields& f);
  };

  void SetCardData(const SlotShowData& data, bool isSelect);
  void Describe(Fields& f) override;

  SlotShowData slotShowData;
  bool IsSlotSelected = false;

 private:
  CardRow slotCard;
};
