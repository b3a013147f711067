/*
 * Declares the snowball fight's ranking popup, which holds the rows for its two lists. Cards
 * inside those lists find the popup above them and fetch their row by index through GetRankingData
 * or GetRewardData. The row vectors therefore have to be filled before the cards reload.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "data/item/DataItem_Event_Throw_Rank_Reward.h"
#include "ui/stack/RvController.h"

class Ringscroll;
class Text;
class Toggle;
struct EventSnowRankingData;

/// The rankings of the snowball fight, and what the ranks earn.
class KxGamePopup_ThrowEventRank : public RvController {
 public:
  enum class eTabMenu : std::int32_t { WorldRanking, GuildRanking, FriendRanking, Reward };

  /// For the rows; none past the end.
  Ptr<EventSnowRankingData> GetRankingData(std::int32_t seqNo) const;
  // A null row makes the reward card hide its panel, so an index past the end is a normal case for
  // the caller.
  DataItem_Event_Throw_Rank_Reward::Row GetRewardData(std::int32_t seqNo) const;

  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void OnTabValueChanged();
  void OnButtonClose() { CloseThis(); }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);
  void MakeItemList();
  void MakeRanking(eTabMenu tab);
  void AddOwnLine();
  void MakeRewards();

  std::vector<Ref<Toggle>> m_TabMenu;
  Ref<Object> m_RankingPage, m_RewardPage, m_empty;
  Ref<Ringscroll> m_scrollView_Ranking, m_scrollView_Reward;
  Ref<Text> m_emptyText;
  std::vector<Ptr<EventSnowRankingData>> lRankingSlotShowDatas;  // of the tab that shows
  std::vector<DataItem_Event_Throw_Rank_Reward::Row> lRewardSlotShowDatas;
  bool isRcvRankData = false;
};
