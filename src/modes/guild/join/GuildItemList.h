/*
 * Declares a card list whose source is set by a described field and whose rows, guild cards and
 * plain texts alike, share one vector.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "modes/common/CardList.h"
#include "modes/guild/join/SlotGuildCard.h"

struct GuildDatas;
struct RankingDatas;

/// Guilds to join, the player's requests and invitations, or a ranking of guilds.
class GuildItemList : public CardList {
 public:
  using eFriendList = SlotGuildCard::eFriendList;

  std::int32_t MakeItemList();
  bool ShowCard(Object* card, std::int32_t index) override;
  void Describe(Fields& f) override;

 private:
  // The values are sent to the server as they are, so the order matters: byDungeon is 8 and byWar
  // is 9.
  enum RankingType : std::int32_t { byGuildScore = 7, byDungeon, byWar };

  void AddGuilds(const GuildDatas& guilds, eFriendList kind);
  void AddText(std::string heading, std::string remark);
  void AddRequests();
  void AddRanking(const RankingDatas& ranking, RankingType type);
  static void OnClickBtn(const SlotGuildCard::SlotShowData& row, SlotGuildCard::_tagBtnClickType what);

  eFriendList itemListType = eFriendList::RecommendStatus;
  // Cards find their row by index, so a change here has to be followed by ShowRows with the new
  // size.
  std::vector<SlotGuildCard::SlotShowData> listShowData;
};
