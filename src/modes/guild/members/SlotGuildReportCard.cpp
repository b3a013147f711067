/*
 * Fills one row of a player list, which is either a player or a line of text, and reports its
 * clicks. SetCardData stores the row and handler and redraws through UpdateHeroData, which calls
 * ShowNotice, or ShowPlayer and then ShowButtons. Most clicks go to the handler together with the
 * stored row. Changing a member's authority and breaking up the guild are settled here instead,
 * each with a question before its request.
 */
#include "modes/guild/members/SlotGuildReportCard.h"

#include <cstdint>

#include "core/Helpers.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/requests/Guild.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"

using NetworkModule::UserData;
using UtilFunction::GetLastTimeStr, UtilFunction::GetNumberComma, UtilFunction::PlainText,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotGuildReportCard);

void SlotGuildReportCard::Describe(Fields& f) {
  FIELDS(f, slotPanel, slotNotice, JoinarenaPanel, noticeRefresh, buttonInfo, buttonAccept, buttonInviteGuild,
         buttonGuildBreak, buttonGuildAuthority0, buttonGuildAuthority1, buttonGuildAuthority2, buttonDelete, heroIcon,
         guildAuthority);
  FIELDS(f, guildCheckImage, heroName, heroLv, guildDesc, JoinArenaPoint, lastTime, noticeText1, noticeText2,
         arenaPanel, arenaPoint, arenaRank);
  CALLS(f, OnClickSlotCard, OnClickInfo, OnClickAccept, OnClickDelete, OnClickInviteGuild, OnClickNoticeRefresh,
        OnClickAuthority, OnClickGuildBreak);
}

// May be called again with another row, so the drawing methods switch parts off as well as on and
// leave nothing visible from the row before.
void SlotGuildReportCard::SetCardData(const SlotShowData& data, SlotClickHandler handler) {
  slotShowData = data;
  slotClickHandler = std::move(handler);
  UpdateHeroData();
}

void SlotGuildReportCard::OnClickSlotCard() { slotClickHandler(slotShowData, _tagBtnClickType::SlotCard); }

void SlotGuildReportCard::OnClickInfo() { slotClickHandler(slotShowData, _tagBtnClickType::info); }

void SlotGuildReportCard::OnClickAccept() { slotClickHandler(slotShowData, _tagBtnClickType::Accept); }

void SlotGuildReportCard::OnClickDelete() { slotClickHandler(slotShowData, _tagBtnClickType::Delete); }

void SlotGuildReportCard::OnClickInviteGuild() { slotClickHandler(slotShowData, _tagBtnClickType::InviteGuild); }

void SlotGuildReportCard::OnClickNoticeRefresh() { slotClickHandler(slotShowData, _tagBtnClickType::NoticeRefresh); }

// The button supplies the new authority. MASTER asks about handing the guild over, MANAGER about
// an appointment, and any other value about a demotion.
void SlotGuildReportCard::OnClickAuthority(_tagGUILDAUTHORITY authority) {
  // A copy of the pointer, so that the confirmation concerns the member asked about even if the
  // card shows another row by then.
  const Ptr<FriendData> member = slotShowData.friendData;
  const std::int32_t question = authority == _tagGUILDAUTHORITY::MASTER    ? GuildText::askHandOver
                                : authority == _tagGUILDAUTHORITY::MANAGER ? GuildText::askAppoint
                                                                           : GuildText::askDemote;
  Dialogs::Confirm(ResManagerMessage::GetMsg(question, PlainText(member->Name)), [member, authority] {
    Net::SendPacket_GuildAuthority(member->GuildSN, static_cast<std::int32_t>(authority), member->FriendCSN);
  });
}

void SlotGuildReportCard::OnClickGuildBreak() {
  // Only the guild's number is captured, so the answer does not depend on the card or its row.
  Dialogs::Confirm(ResManagerMessage::GetMsg(GuildText::askBreakUp),
                   [guildSN = slotShowData.friendData->GuildSN] { Net::SendPacket_GuildBreak(guildSN); });
}

void SlotGuildReportCard::UpdateHeroData() {
  // A row needs a record and a kind other than NoticeDesc to count as a player; anything else is
  // drawn as text.
  const bool isPlayer = slotShowData.friendData && slotShowData.slotListType != eFriendList::NoticeDesc;
  SetUI_ActiveSelf(slotPanel, isPlayer);
  SetUI_ActiveSelf(slotNotice, !isPlayer);
  if (!isPlayer) return ShowNotice();
  ShowPlayer(*slotShowData.friendData, slotShowData.slotListType);
  ShowButtons(*slotShowData.friendData, slotShowData.slotListType);
}

// The heading decides: if there is one, the remark stays hidden. The refresh button needs both a
// heading and isButtonRefresh, so a remark never has it.
void SlotGuildReportCard::ShowNotice() {
  const bool isHeading = !slotShowData.strNotice1.empty();
  SetUI_Text(noticeText1, slotShowData.strNotice1);
  SetUI_Text(noticeText2, slotShowData.strNotice2);
  SetUI_ActiveSelf(noticeText1, isHeading);
  SetUI_ActiveSelf(noticeText2, !isHeading);
  SetUI_ActiveSelf(noticeRefresh, isHeading && slotShowData.isButtonRefresh);
}

// Fills in what describes the player; the kind of list decides which parts are visible. Some
// widgets get their content even while hidden, which does no harm because visibility is set
// separately.
void SlotGuildReportCard::ShowPlayer(const FriendData& player, eFriendList kind) {
  using enum eFriendList;
  SetUI_Text(heroLv, Format("Lv.{0}", player.friendLevel));
  SetUI_Text(heroName, player.Name);
  SetUI_ImageEnabled(heroIcon, ResManager::GetResSprite(player.GetHeroIcon()));
  SetUI_Text(lastTime, GetLastTimeStr(Versus::SecondsSince(player.LoginDate)));
  SetUI_ActiveSelf(lastTime, kind != GuildInfo);

  // Plain members have no badge, so the picture is looked up only from MANAGER upwards; its name
  // is built from the authority's value.
  const bool hasAuthority = player.Authority >= _tagGUILDAUTHORITY::MANAGER;
  SetUI_ActiveSelf(guildAuthority, hasAuthority);
  if (hasAuthority)
    SetUI_ImageEnabled(guildAuthority, ResManager::GetResSprite(Format("i_guild_{0}", player.Authority)));
  SetUI_ActiveSelf(guildCheckImage, kind == GuildMemberList);
  SetUI_ImageEnabled(guildCheckImage,
                     ResManager::GetResSprite(player.GuildAttendanceTime >= 1 ? "guild_check_on" : "guild_check_off"));

  // Stays empty for lists of outsiders, which clears the text of a row shown before. Member lists
  // give the contribution, the authority and info lists the player's position.
  std::string description;
  if (kind == GuildMemberList)
    description = ResManagerMessage::GetMsg(GuildText::contribution, GetNumberComma(player.ContributionScore));
  if (kind == GuildAuthority || kind == GuildInfo)
    description = ResManagerMessage::GetMsg(player.Authority == _tagGUILDAUTHORITY::MASTER    ? GuildText::master
                                            : player.Authority == _tagGUILDAUTHORITY::MANAGER ? GuildText::manager
                                                                                              : GuildText::member);
  SetUI_Text(guildDesc, description);

  const bool isOutsider = kind == GuildReceive || kind == GuildWait || kind == GuildFind;
  // Without at least 1 arena point there is no lookup, and grade stays null. Both arena panels
  // then stay hidden, and the rank text is emptied.
  const auto grade = player.ArenaPoint >= 1 ? DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(
                                                  player.ArenaPoint, player.MasterGradeRatio)
                                            : nullptr;
  // The same grade appears in one of two places: here for players outside the guild, in arenaPanel
  // for the info list. Member and authority lists show neither.
  SetUI_ActiveSelf(JoinarenaPanel, isOutsider && grade);
  SetUI_ActiveSelf(arenaPanel, kind == GuildInfo && grade);
  SetUI_TextNumber(arenaPoint, player.ArenaPoint);
  SetUI_Text(arenaRank, grade ? grade->excelData.rank_text : "");
  if (grade)
    SetUI_Text(JoinArenaPoint, Format("{0}  {1}", GetNumberComma(player.ArenaPoint), grade->excelData.rank_text));
}

// Decides the buttons from three things: the kind of list, the authority of the player shown and
// the rights of the player looking.
void SlotGuildReportCard::ShowButtons(const FriendData& player, eFriendList kind) {
  using enum eFriendList;
  const bool isMe = player.FriendCSN == UserData::sCharacterData->CSN,
             isPlain = player.Authority < _tagGUILDAUTHORITY::MANAGER;
  // The master may remove anyone but himself. Others may remove themselves, which means leaving,
  // and those with authority also plain members: a manager gets the button on a plain member's row
  // but not on another manager's.
  const bool mayRemove = GuildRules::IsMaster() ? !isMe : isMe || (isPlain && GuildRules::HasAuthority());
  // Only the master, and only in the authority list, gets the buttons below that appoint, demote
  // or break up the guild.
  const bool appoints = kind == GuildAuthority && GuildRules::IsMaster();
  SetUI_ActiveSelf(buttonInfo, kind != GuildAuthority && kind != GuildDungeonRank && kind != GuildRank);
  SetUI_ActiveSelf(buttonAccept, kind == GuildReceive);
  // Requests and invitations have the button whoever is looking; mayRemove matters only in the
  // member list.
  SetUI_ActiveSelf(buttonDelete, kind == GuildReceive || kind == GuildWait || (kind == GuildMemberList && mayRemove));
  SetUI_ActiveSelf(buttonInviteGuild, kind == GuildFind && player.GuildSN == 0);
  SetUI_ActiveSelf(buttonGuildBreak, appoints && isMe);
  // On another member's row this button goes with exactly one of the next two: 2 and 1 for a plain
  // member, 2 and 0 for a manager. The master's own row has buttonGuildBreak instead.
  SetUI_ActiveSelf(buttonGuildAuthority2, appoints && !isMe);
  SetUI_ActiveSelf(buttonGuildAuthority1, appoints && !isMe && isPlain);
  SetUI_ActiveSelf(buttonGuildAuthority0, appoints && !isMe && !isPlain);
  // The first match wins, so the player's own row in the member list reads guild_leave and not
  // guild_remove. The last text serves GuildReceive; for the remaining kinds the button is hidden
  // and its text does not matter.
  SetUI_ButtonText(buttonDelete, ResManagerMessage::GetMsg(isMe                      ? "guild_leave"
                                                           : kind == GuildMemberList ? "guild_remove"
                                                           : kind == GuildWait       ? "guild_withdraw"
                                                                                     : "guild_decline"));
}
