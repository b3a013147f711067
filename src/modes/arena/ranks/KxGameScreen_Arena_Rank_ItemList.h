#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "net/records/BattleResult.h"
#include "ui/lists/TabPageBase.h"

class ArenaRankItemList;
class Image;
class StorySpeechCard;
class Text;

/// A page with one of the arena's lists. Its layout has those of the other widgets that it needs.
class KxGameScreen_Arena_Rank_ItemList : public TabPageBase {
 public:
  struct PrevWorldRanking {
    Ref<Object> rankPanel;
    Ref<Text> rankText, heroName, pointText;
    Ref<Image> rankImage;
    void Describe(Fields& f);
  };

  void UpdateArenaRank() { isItemUpdate = true; }  // new lists have come
  std::int32_t GetMyArenaPoint() const;
  std::int32_t GetMyArenaPointRank() const;

  void DrawItem() override;
  void OnEnable() override { isItemUpdate = true; }

  std::int32_t MyArenaRankGradeIndex = 0;  // the grade that it shows; 0: none
  void Describe(Fields& f) override;

 private:
  /// As the attackers saw them.
  std::int64_t CountResults(_tagGAME_RESULT_TYPE result) const;
  void ShowDefenceRate();
  void ShowGrade();
  void ShowLastWeek();

  Ref<ArenaRankItemList> arenaRankItemList;
  Ref<Text> rank_Result_ReportText, rank_gradeText, rank_gradePoint, rank_timeResetTime, rank_timeWeekly;
  Ref<Image> rank_gradeImage, rank_gradeRoman;
  Ref<StorySpeechCard> storySpeechCard;
  std::vector<PrevWorldRanking> listPrevWorldRanking;
};
