/*
 * Declares a card list whose rows are built in one go by MakeItemList and then read by index in
 * ShowCard.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Value.h"
#include "modes/common/CardList.h"
#include "modes/guild/members/SlotGuildReportCard.h"
#include "net/records/Friends.h"

struct GuildData;

/// The members of a guild, those who want to join it, or those whom it may invite.
class GuildReportList : public CardList {
 public:
  using eFriendList = SlotGuildReportCard::eFriendList;
  using SlotShowData = SlotGuildReportCard::SlotShowData;

  // Lists the player's own guild, taken from the session.
  std::int32_t MakeItemList();
  std::int32_t MakeItemList(const Ptr<GuildData>& guild);
  bool ShowCard(Object* card, std::int32_t index) override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void AddPlayer(const Ptr<FriendData>& player, eFriendList kind);
  // A card shows the remark only when the heading is empty, so callers fill in one of the two.
  void AddText(std::string heading, std::string remark, bool hasRefresh = false);
  void AddMembers(const GuildData& guild, _tagFRIENDSTATUS status, eFriendList kind);
  void AddInvitations(const GuildData& guild);
  static void OnClickBtn(const SlotShowData& row, SlotGuildReportCard::_tagBtnClickType what);

  // Decides which players are listed, how they are sorted and which parts their cards show.
  eFriendList itemListType = eFriendList::GuildMemberList;
  // The rows in the order shown; each MakeItemList clears and refills them.
  std::vector<SlotShowData> listShowData;
};
