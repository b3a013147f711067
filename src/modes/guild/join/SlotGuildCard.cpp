/*
 * Fills one row of a guild list and passes its clicks on. SetCardData keeps a copy of the row and
 * its handler, then redraws: UpdateHeroData shows either the guild panel or the notice panel and,
 * for a guild, the parts that suit the kind of list. The OnClick methods all go through Click,
 * which gives the stored row and the kind of button to the handler, so the card sends no request
 * itself.
 */
#include "modes/guild/join/SlotGuildCard.h"

#include "data/guild/DataGuild_Guild_Level.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotGuildCard);

void SlotGuildCard::Describe(Fields& f) {
  FIELDS(f, slotPanel, slotNotice, slotRank, JoinPanel, WaitPanel, InvitePanel, GuildInfoPanel, buttonJoin0,
         buttonJoin1, buttonJoinWait, buttonDungeunRank, guildMarkImage, rankingImage, guildName);
  FIELDS(f, guildLevel, rankingText, noticeText1, noticeText2, guildScoreName, guildScoreText, guildMemberCountText);
  CALLS(f, OnClickSlotCard, OnClickInfo, OnClickJoin, OnClickWaitCancel, OnClickInviteOk, OnClickInviteCancel,
        OnClickDungeunRank);
}

void SlotGuildCard::SetCardData(const SlotShowData& data, SlotClickHandler handler) {
  slotShowData = data;
  slotClickHandler = std::move(handler);
  UpdateHeroData();
}

void SlotGuildCard::OnClickSlotCard() { Click(_tagBtnClickType::SlotCard); }

void SlotGuildCard::OnClickInfo() { Click(_tagBtnClickType::info); }

void SlotGuildCard::OnClickJoin() { Click(_tagBtnClickType::Join); }

void SlotGuildCard::OnClickWaitCancel() { Click(_tagBtnClickType::WaitCancel); }

void SlotGuildCard::OnClickInviteOk() { Click(_tagBtnClickType::InviteOk); }

void SlotGuildCard::OnClickInviteCancel() { Click(_tagBtnClickType::InviteCancel); }

void SlotGuildCard::OnClickDungeunRank() { Click(_tagBtnClickType::DungeunRank); }

// A row without a guild, or a card with no handler, ignores the click. The handler gets a
// reference to the card's own copy of the row, which the next SetCardData overwrites.
void SlotGuildCard::Click(_tagBtnClickType what) {
  if (slotShowData.guildData && slotClickHandler) slotClickHandler(slotShowData, what);
}

void SlotGuildCard::UpdateHeroData() {
  using enum eFriendList;
  const eFriendList kind = slotShowData.slotListType;
  // Both conditions count: a row marked NoticeDesc is text even if it carries a guild, and a row
  // of another kind without a guild falls back to text, so the dereference below has a guild to
  // read.
  const bool isGuild = slotShowData.guildData && kind != NoticeDesc;
  SetUI_ActiveSelf(slotPanel, isGuild);
  SetUI_ActiveSelf(slotNotice, !isGuild);
  if (!isGuild) return ShowNotice();

  const GuildData& guild = *slotShowData.guildData;
  const bool isRanking = kind == WorldRanking || kind == DungeunRanking || kind == PvpRanking;
  SetUI_Text(guildName, guild.GuildName);
  SetUI_TextNumber(guildLevel, DataGuild_Guild_Level::Instance()->GetGuildExpLevel(guild.GuildExp));
  Versus::ShowEmblem(guildMarkImage, guild.EmblemType);
  SetUI_Text(guildMemberCountText, GuildRules::MemberCountText(guild.GuildMemberCount));
  SetUI_ActiveSelf(JoinPanel, kind == RecommendStatus);
  SetUI_ActiveSelf(WaitPanel, kind == JoinStatus);
  SetUI_ActiveSelf(InvitePanel, kind == InviteStatus);
  SetUI_ActiveSelf(slotRank, isRanking);
  SetUI_ActiveSelf(GuildInfoPanel, isRanking);
  SetUI_ActiveSelf(buttonDungeunRank, kind == DungeunRanking);
  if (kind == RecommendStatus) ShowJoinButtons(guild);
  // Other lists stop here, and the rank and score widgets keep what they last held.
  if (!isRanking) return;
  Versus::ShowRank(rankingImage, rankingText, slotShowData.nRanking);
  // Only the three rankings get this far, so the last branch means DungeunRanking.
  SetUI_Text(guildScoreName, ResManagerMessage::GetMsg(kind == WorldRanking ? GuildText::guildScore
                                                       : kind == PvpRanking ? GuildText::warScore
                                                                            : GuildText::dungeonScore));
  SetUI_TextNumber(guildScoreText, guild.GuildScore);
}

// Shows one of the two texts, chosen by strNotice1 alone. With both filled in only the heading
// appears; with an empty heading the remark's widget is on, even if the remark is empty too.
void SlotGuildCard::ShowNotice() {
  SetUI_Text(noticeText1, slotShowData.strNotice1);
  SetUI_Text(noticeText2, slotShowData.strNotice2);
  SetUI_ActiveSelf(noticeText1, !slotShowData.strNotice1.empty());
  SetUI_ActiveSelf(noticeText2, slotShowData.strNotice1.empty());
}

// At most one of the three buttons is on. A request already made comes first: a guild that is
// OpenToAll but found in mJoinStatusGuildData shows buttonJoinWait and not buttonJoin0. A JoinType
// other than the two tested leaves all three off.
void SlotGuildCard::ShowJoinButtons(const GuildData& guild) {
  const bool isAsked = UserData::mJoinStatusGuildData->Datas.Has(guild.GuildSN);
  SetUI_ActiveSelf(buttonJoinWait, isAsked);
  SetUI_ActiveSelf(buttonJoin0, !isAsked && guild.JoinType == GuildRules::OpenToAll);
  SetUI_ActiveSelf(buttonJoin1, !isAsked && guild.JoinType == GuildRules::OnRequest);
}
