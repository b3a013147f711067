/*
 * Handles the taps on the guild lobby: each handler opens a screen or popup, sends a request, or
 * shows a message. Several check rights or opening times again at the tap, because the button may
 * have been drawn under an earlier state. Where the next screen reads a shared selection, that
 * selection is written first.
 */
#include "modes/guild/home/KxGameScreen_Guild_Lobby.h"

#include "data/item/DataItem_shop.h"
#include "data/quest/QuestType.h"
#include "engine/device/Sound.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/members/KxGameScreen_Guild_Report.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/requests/Friend.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildDungeon.h"
#include "net/requests/GuildWar.h"
#include "net/requests/ShopList.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

namespace {
// The tab goes along with the update request. Only if SendPacket_UpdateGuildInfo returns false is
// the screen opened here; opening it in both cases could stack it twice.
void OpenReport(std::int32_t tab) {
  if (!Net::SendPacket_UpdateGuildInfo(tab)) Screens::AddScreen("KxGameScreen_Guild_Report", Value::List{tab});
}
}  // namespace

void KxGameScreen_Guild_Lobby::OnButton_Enter() {
  Sound::Play("CLICK_dungeon");
  Screens::AddScreen("KxGameScreen_Guild_Dungeon");
}

void KxGameScreen_Guild_Lobby::OnButton_GuildPVP_Enter() {
  // A locked war ends with a message, before the sound and the request.
  if (GuildRules::IsWarLocked()) return Dialogs::ShowMessage(GuildText::notOpenYet);
  Sound::Play("CLICK_dungeon");
  Net::SendPacket_EnterGuildPVP();
}

void KxGameScreen_Guild_Lobby::OnButton_Member() { OpenReport(KxGameScreen_Guild_Report::Members); }

void KxGameScreen_Guild_Lobby::OnButton_Ranking() { OpenReport(KxGameScreen_Guild_Report::GuildRanking); }

void KxGameScreen_Guild_Lobby::OnButton_GuildFind() { OpenReport(KxGameScreen_Guild_Report::FindPlayers); }

void KxGameScreen_Guild_Lobby::OnButton_Mission() {
  // The quest type is passed through the shared selection, not as a payload, so it must be set
  // before the screen is added.
  Selection::m_SelectQuestType = static_cast<std::int32_t>(_tagQUESTTYPE::GUILD_QUEST);
  Screens::AddScreen("KxGameScreen_Quest");
}

void KxGameScreen_Guild_Lobby::OnButton_Rift() {
  if (!IsRiftOpen()) return Dialogs::ShowMessage(GuildText::riftClosed);
  // Area and stage go back to 0 before the list is requested, so a choice made in another mode
  // doesn't carry over.
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = 0;
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  Dialogs::ShowLoadWaiter("KxGameScreen_DungeonList");
  Net::SendPacket_RiftList();
}

void KxGameScreen_Guild_Lobby::OnClick_RiftNoticePanel() {
  // The rift may have closed since the panel was drawn. An open rift leads on as its button does,
  // a closed one leads to the master shop if something can be bought, and otherwise the tap does
  // nothing.
  if (IsRiftOpen())
    OnButton_Rift();
  else if (CanBuyGuildRift())
    Net::Open_ShopList(_tagSHOPTYPE::GUILDMASTERSHOP);
}

void KxGameScreen_Guild_Lobby::OnButton_Shop() { Net::Open_ShopList(_tagSHOPTYPE::GUILDSHOP); }

void KxGameScreen_Guild_Lobby::OnButton_Reward() { Screens::PopUp("KxGamePopup_Guild_LoginReward"); }

void KxGameScreen_Guild_Lobby::OnButton_Option() {
  if (GuildRules::HasAuthority()) Screens::PopUp("KxGamePopup_Guild_Create", Value::List{1});
}

void KxGameScreen_Guild_Lobby::OnButton_Notice() {
  if (GuildRules::HasAuthority())
    Screens::PopUp("KxGamePopup_Guild_WriteNotice", Value::List{UserData::sGuildData.Get()});
}

void KxGameScreen_Guild_Lobby::OnButton_Donate() {
  // The badge goes at the first tap, whether or not the player donates.
  SetUI_ActiveSelf(donateBadge, false);
  // As with the report, the popup is opened here only when the call returns false.
  if (!Net::SendPacket_GuildDonationShopList()) Screens::PopUp("KxGamePopup_Guild_DonateReport");
}

void KxGameScreen_Guild_Lobby::OnButton_Break() {
  // The master's right is checked here since the request follows without a question.
  if (GuildRules::IsMaster()) Net::SendPacket_GuildBreak(UserData::sGuildData->GuildSN);
}

void KxGameScreen_Guild_Lobby::OnButtonGameDesc() { ModeScreens::ShowHelp(GuildText::rulesTitle, GuildText::rules); }

void KxGameScreen_Guild_Lobby::OnButton_UserInfo(std::int32_t csn) { Net::SendPacket_OtherUserDetailInfo(csn, ""); }
