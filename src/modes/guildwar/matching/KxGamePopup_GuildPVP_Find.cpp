/*
 * Runs the popup between wars, where a guild sees its standing and last wars and starts or cancels
 * the search for an opponent. DrawItem paints what changes with server data, when the popup is set
 * and after certain guild packets. ShowStatus paints what depends on the war's status and the
 * clock, and runs on every frame as well as at the end of DrawItem. The button handlers read the
 * status afresh and send requests, and this code does not touch the held data itself when it sends
 * them.
 */
#include "modes/guildwar/matching/KxGamePopup_GuildPVP_Find.h"

#include <algorithm>
#include <array>

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/versus/Showing.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildWar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetRemainTimeNumberStr, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Find);

void KxGamePopup_GuildPVP_Find::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listGuildPVPRecordMenu, m_RankPanel, m_RankEmptyMessage, m_MatchPanel, m_AutoHint, autoEffect, m_RankText,
         m_ScoreText, m_RemainTimeText, m_StatusText, m_FindBtnPanel);
  CALLS(f, OnClickMatching, OnClickAuto, OnClick_ButtonDefense, OnClick_ButtonGuildInfo, OnClick_ButtonResult,
        OnButtonGameDesc, OnClickClose);
}

void KxGamePopup_GuildPVP_Find::GuildPVPRecordMenu::Describe(Fields& f) {
  FIELDS(f, RecordPanel, EmptyMessagePanel, GuildIconImg, ResultIcon, GuildNameText);
}

// One button serves three purposes, chosen by the status at the moment of the click: enter the
// lobby, cancel the search, or start it. In any other status, or without the needed authority, the
// click does nothing.
void KxGamePopup_GuildPVP_Find::OnClickMatching() {
  const _tagGUILDPVPSTATUS status = GuildWar::Status();
  const FriendDatas& members = *UserData::sGuildData->dMemberDatas;
  if (status == WAR_CALCULATE_WAIT) {
    CloseThis();
    Screens::AddScreen("KxGameScreen_GuildPVP_Lobby");
  } else if (status == FIND && GuildRules::HasAuthority()) {
    Net::SendPacket_GuildPVPCancelMatching();
  } else if (status == WAIT && (GuildRules::HasAuthority() || members.CheckGuildAuthorityOut())) {
    // Checked before sending, so a guild that is too small gets a message instead of a request. A
    // count equal to the configured minimum is enough.
    if (members.Datas.Count() < DataMain_Config::GetConfigInt("c_guildwar_matchstartunit_countmin"))
      return Dialogs::ShowMessage(WarText::tooFewMembers);
    Net::SendPacket_GuildPVPMatching();
  }
}

void KxGamePopup_GuildPVP_Find::OnClickAuto() { GuildWar::ToggleAutoMatching(); }

void KxGamePopup_GuildPVP_Find::OnClick_ButtonDefense() {
  CloseThis();
  GuildWar::OpenOwnDefence();
}

void KxGamePopup_GuildPVP_Find::OnClick_ButtonGuildInfo(std::int32_t slot) {
  if (const auto war = LastWar(slot)) Net::SendPacket_GuildInfo(war->nOtherGuildSN, GuildRules::ShowInfo);
}

void KxGamePopup_GuildPVP_Find::OnClick_ButtonResult(std::int32_t slot) {
  if (const auto war = LastWar(slot)) Net::SendPacket_GuildPVPResultInfo(war->nGuildSN, war->nGuildWarKey);
}

void KxGamePopup_GuildPVP_Find::OnButtonGameDesc() {
  ModeScreens::ShowHelp(WarText::searchRulesTitle, WarText::searchRules);
}

void KxGamePopup_GuildPVP_Find::OnSet(const Value& data) {
  RvController::OnSet(data);
  DrawItem();
}

void KxGamePopup_GuildPVP_Find::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGamePopup_GuildPVP_Find::HandleManagerCheckEventGuild);
}

// Turns a row's slot into its war, or null, on which the callers send nothing. With three wars
// held, slots 0 to 2 are in range, while -1 and 3 give null. A war whose nOtherGuildSN is not
// positive also gives null. The range must be tested first, as the list is indexed right after.
Ptr<GuildPVPGuildData> KxGamePopup_GuildPVP_Find::LastWar(std::int32_t slot) {
  const auto& wars = UserData::lLastMatchGuildPVPGuildData->Datas;
  return slot >= 0 && slot < std::ssize(wars) && wars[slot]->nOtherGuildSN > 0 ? wars[slot] : nullptr;
}

// Redraws everything for the packets listed here and ignores the rest. A new packet that changes
// the rating, the rank or the last wars has to be added, since the per-frame ShowStatus does not
// paint those.
void KxGamePopup_GuildPVP_Find::HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&) {
  constexpr std::array redrawn = {PacketProtocol::IC_GuildPVP_Auto, PacketProtocol::IC_GuildPVP_Cancel_Matching,
                                  PacketProtocol::IC_MyGuildInfo};  // which brings the rating after a war
  if (std::ranges::count(redrawn, packet) > 0) DrawItem();
}

void KxGamePopup_GuildPVP_Find::DrawItem() {
  const auto& wars = UserData::lLastMatchGuildPVPGuildData->Datas;
  // The layout sets the number of rows. With five rows and three wars, rows 3 and 4 show the empty
  // message; wars beyond the last row are not drawn.
  for (std::size_t i = 0; i < listGuildPVPRecordMenu.size(); ++i) {
    const GuildPVPRecordMenu& row = listGuildPVPRecordMenu[i];
    SetUI_ActiveSelf(row.RecordPanel, i < wars.size());
    SetUI_ActiveSelf(row.EmptyMessagePanel, i >= wars.size());
    // Must come before the first use of wars[i], which does not exist for an empty row.
    if (i >= wars.size()) continue;
    const _tagGAME_RESULT_TYPE result = wars[i]->eGuildPVPResult;
    SetUI_Text(row.GuildNameText, wars[i]->sOtherGuildName);
    // Any result other than WIN or DRAW gets the picture of a loss.
    SetUI_ImageEnabled(row.ResultIcon,
                       ResManager::GetResSprite(result == _tagGAME_RESULT_TYPE::WIN    ? "guildwar_text_win"
                                                : result == _tagGAME_RESULT_TYPE::DRAW ? "guildwar_text_draw"
                                                                                       : "guildwar_text_lose"));
    Versus::ShowEmblem(row.GuildIconImg, wars[i]->nOtherUserGuildEmblemType);
  }
  const GuildData& guild = *UserData::sGuildData;
  // Ranks count from 1, so a lower value means that the guild has none and the message takes the
  // panel's place.
  SetUI_ActiveSelf(m_RankPanel, guild.GuildPVPRanking >= 1);
  SetUI_ActiveSelf(m_RankEmptyMessage, guild.GuildPVPRanking < 1);
  SetUI_TextNumber(m_RankText, guild.GuildPVPRanking);
  SetUI_Text(m_ScoreText, ResManagerMessage::GetMsg(WarText::rating, guild.GuildPVPScore));
  ShowStatus();
}

// Repaints the search button, the countdown and the hints from the current status. It runs per
// frame, so that the time left moves on and a change of status shows without a packet.
void KxGamePopup_GuildPVP_Find::ShowStatus() {
  std::int32_t left = 0;
  const _tagGUILDPVPSTATUS status = GuildWar::Status(&left);
  // These are the three statuses with a countdown and a status text. WAIT has neither, yet still
  // shows the button.
  const bool isClosing = status == WAR_CALCULATE_WAIT, counts = status == WAIT_CANCEL || status == FIND || isClosing;
  // While the war is closing, any member may go to the lobby; otherwise the button asks for
  // authority. Without an own member record nobody may decide.
  const bool mayDecide = GuildRules::OwnMember() && (isClosing || GuildRules::HasAuthority());
  const std::int32_t automatic = UserData::sGuildData->GuildPVPAuto;
  SetUI_ActiveSelf(m_MatchPanel, status == FIND);
  SetUI_ActiveSelf(m_FindBtnPanel, status == WAIT || counts);
  SetUI_ButtonText(m_FindBtnPanel, ResManagerMessage::GetMsg(status == FIND ? WarText::cancelSearch
                                                             : isClosing    ? WarText::toTheWar
                                                                            : WarText::findOpponent));
  // For those who may decide, only WAIT_CANCEL blocks the button. For everyone else
  // CheckGuildAuthorityOut alone settles it, whatever the status.
  SetUI_ButtonInteractable(
      m_FindBtnPanel, mayDecide ? status != WAIT_CANCEL : UserData::sGuildData->dMemberDatas->CheckGuildAuthorityOut());
  SetUI_ActiveSelf(m_RemainTimeText, counts);
  SetUI_Text(m_RemainTimeText, GetRemainTimeNumberStr(left));
  SetUI_Text(m_StatusText, counts ? ResManagerMessage::GetMsg(status == FIND ? WarText::searching
                                                              : isClosing    ? WarText::warClosing
                                                                             : WarText::searchPaused)
                                  : "");
  // The hint needs both WAIT and automatic search turned off, whereas the effect follows the
  // automatic setting in every status.
  SetUI_ActiveSelf(m_AutoHint, status == WAIT && automatic == 0);
  SetUI_ActiveSelf(autoEffect, automatic >= 1);
}
