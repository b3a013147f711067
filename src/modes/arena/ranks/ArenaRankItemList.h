#pragma once

#include <cstdint>
#include <vector>

#include "modes/arena/ranks/SlotArenaRankCard.h"
#include "modes/common/CardList.h"

struct ArenaResultDatas;
struct RankingDatas;

/// Defences, rankings or grades, as its layout tells. It builds itself from the session, and again when asked to.
class ArenaRankItemList : public CardList {
 public:
  using eArenaRankList = SlotArenaRankCard::eArenaRankList;
  using SlotShowData = SlotArenaRankCard::SlotShowData;

  std::int32_t MakeItemList();
  bool ShowCard(Object* card, std::int32_t index) override;
  void OnEnable() override;
  void OnFirstFrame() override;

  eArenaRankList itemListType = eArenaRankList::ArenaRank_Result;
  std::vector<SlotShowData> listShowData;
  std::int32_t myArenaPoint = 0, myArenaPointRank = 0;  // of the player's own row; 0 without
  void Describe(Fields& f) override;

 private:
  void AddRecords(const ArenaResultDatas& records);
  void AddPlayers(const RankingDatas& ranking);
  void AddGrades();
  void FindOwnRow();
  void ScrollToOwnRow();
  static void OnClickBtn(const SlotShowData& row, SlotArenaRankCard::_tagBtnClickType what);
  static void TakeRevenge(std::int32_t record);

  std::int32_t myListIndex = -1;
};
