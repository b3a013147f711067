/*
 * Shows a player's profile and offers to invite, report or chat-block that player. OnSet puts the
 * record from the payload into m_OtherUserDetailData, and DrawContent draws every section from it
 * at once; the tabs merely switch which page is visible. An empty record stands in for a missing
 * one, so the drawing and click methods can dereference it. The buttons send requests, and the
 * answers to a report or a block come back through the packet handler, which refreshes the
 * buttons.
 */
#include "community/profile/KxGamePopup_UserInfo.h"

#include <algorithm>
#include <tuple>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "community/profile/AccountFigures.h"
#include "community/profile/ArenaSeasonBox.h"
#include "community/profile/ProfileProgress.h"
#include "community/profile/SlotBestRecordCard.h"
#include "core/Helpers.h"
#include "core/HexColor.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/requests/Account.h"
#include "net/requests/Friend.h"
#include "net/requests/LogAnswer.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_UserInfo);

namespace {
enum ProfileMessage : std::int32_t {
  friendsFull = 20213,
  requestsFull = 20217,
  askFriend = 20225,
  blockCaption = 21181,
  unblockCaption = 21182,
  towerName = 21213,
  towerFloor = 91030,
};

struct HeaderColors {
  const char *ground, *glow, *sparks;
};
// ALL, which DrawHeader passes when the defender has no base data, has no case of its own and
// takes the default colours.
HeaderColors HeaderColorsOf(eHeroElement element) {
  switch (element) {
    case eHeroElement::FIRE: return {"362534", "d4412e", "e7c549"};
    case eHeroElement::TREE: return {"25474a", "3ead5b", "8efd5f"};
    case eHeroElement::LIGHT: return {"3f3923", "cb822b", "f6cf3d"};
    case eHeroElement::DARK: return {"3e315a", "8846eb", "c07fea"};
    default: return {"1e2e5c", "3F96CD", "1e2e5c"};
  }
}

/// The defender first, then by level and stars.
std::vector<Ptr<HeroData>> BestHeroesOf(const OtherUserDetailData& player) {
  // An HSN of 0 or less means that there is no defender, and both cases become 0 here so that one
  // test is enough below.
  const std::int32_t defender = std::max(player.sDefenderHero->HSN, 0);
  std::vector<Ptr<HeroData>> heroes;
  for (const auto& [hsn, hero] : player.mBestHeroDatas->Datas)
    if (hero->HSN != defender) heroes.push_back(hero);
  // Highest first, with stars deciding only between equal levels: level 60 with 4 stars comes
  // before level 50 with 6. Heroes equal in both keep the order of the record.
  std::ranges::stable_sort(heroes, std::greater(),
                           [](const Ptr<HeroData>& hero) { return std::tuple(hero->Level, hero->StarGrade); });
  // Put in after the sort, so the defender leads whatever its level. The loop above left it out,
  // so it doesn't appear twice.
  if (defender > 0) heroes.insert(heroes.begin(), player.sDefenderHero);
  return heroes;
}
}  // namespace

void KxGamePopup_UserInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, tabButton, tabPage, m_lTrophy, m_UserInfoBG, m_UserInfoEffect, m_UserInfoGlowBG, m_GuildEmblemImage,
         m_ArenaGradeIcon, m_EmptyButtonBG, m_EffectParticle, m_HeroSkeloBase);
  FIELDS(f, m_UserNameText, m_GuildNameText, m_ArenaGradeText, m_ArenaPointText, m_TowerRecordText, m_Progress,
         m_ButtonFriendInvite, m_ButtonReportUser, m_ButtonChatBlockUser);
  FIELDS(f, m_BestHeroScrollRect, m_AwakenDungeonScrollRect, m_GuildRaidScrollRect, m_RuneDungeonScrollRect,
         m_BestSlotHeroCard, m_SlotHeroCard, m_SlotBestRecordCard_s, m_SlotBestRecordCard);
  FIELDS(f, m_ArenaTowerLevelText, m_ArenaDeckList, m_ArenaBestRecord, m_ArenaLastRecord, m_ArenaThisRecord,
         m_CollectionCompleteSlider, m_CollectionCompleteText, m_CollectionBonusStatText, m_CollectionBonusStatButton);
  CALLS(f, OnTabValueChanged, OnClickFriend, OnClickReportUser, OnClickChatBlockUser, OnButtonClose);
}

void KxGamePopup_UserInfo::OnEnable() {
  RvController::OnEnable();
  // Made before listening starts, because an answer can lead to ShowFriendInvite, which reads the
  // record.
  if (!m_OtherUserDetailData) m_OtherUserDetailData = Make<OtherUserDetailData>();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_UserInfo::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_UserInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  if (!isFindObjects) FindObjects();
  const Ptr<OtherUserDetailData> player = Versus::RecordOf<OtherUserDetailData>(this, data);
  // Without a record in the payload a fresh empty one is taken, as keeping the old one would show
  // the previous player.
  m_OtherUserDetailData = player ? player : Make<OtherUserDetailData>();
  DrawContent();
}

void KxGamePopup_UserInfo::OnFrame() {
  // Holds the strip at its start until the opening animation is over; after that the position is
  // left to the player's scrolling.
  if (!IsAnimEnded) m_BestHeroScrollRect->SetHorizontalPosition(0);
}

void KxGamePopup_UserInfo::FindObjects() {
  constexpr std::size_t guildTab = 5;
  // The set-up below depends on the region and the layout, not on the shown player, so OnSet runs
  // it once per popup.
  isFindObjects = true;
  OnTabValueChanged();
  const std::string region = UtilFunction::Region_Server();
  // Outside "kr" the tab at index 5 is shown only while c_lock_guild is 0. In "kr" it stays as the
  // layout has it, and a layout with five tabs or fewer is left alone.
  if (region != "kr" && tabButton.size() > guildTab)
    SetUI_ActiveSelf(tabButton[guildTab], DataMain_Config::GetConfigInt("c_lock_guild") == 0);
  // Other regions, and a logo that can't be found, give null here and the image of the layout
  // remains.
  if (Sprite* const logo = region == "tw" ? ResManager::GetResSprite("bg_logo_tw") : nullptr)
    UtilFunction::SetUI_ImageEnabled(m_EmptyButtonBG, logo);
}

void KxGamePopup_UserInfo::OnTabValueChanged() {
  // Stops at the shorter list, so six buttons with five pages leave the last button without a
  // page. Each page follows its own toggle.
  for (std::size_t tab = 0; tab < tabButton.size() && tab < tabPage.size(); ++tab)
    SetUI_ActiveSelf(tabPage[tab], tabButton[tab]->IsOn());
}

void KxGamePopup_UserInfo::DrawContent() {
  DrawUserInfo();
  DrawAwakenDungeon();
  DrawGuildRaid();
  DrawRuneDungeon();
  DrawArena();
  DrawCollection();
}

void KxGamePopup_UserInfo::DrawUserInfo() {
  const OtherUserDetailData& player = *m_OtherUserDetailData;
  DrawHeader();
  // The line carries colour markup of its own, so the name goes through PlainText before it is
  // joined to it.
  SetUI_Text(m_UserNameText, Format("<color=#6EAAFF>Lv.{0}</color> {1}",
                                    DataMain_PlayerLv::Instance()->GetPlayerExpLevel(player.nPlayerExp),
                                    UtilFunction::PlainText(player.sName)));
  ProfileProgress::ShowGuild(m_GuildNameText, m_GuildEmblemImage, player.nGuildSN, player.sGuildName,
                             player.nGuildEmblemType);
  ArenaSeasonBox::ShowGrade(m_ArenaGradeIcon, m_ArenaGradeText, player.sArenaData->nArenaPoint,
                            player.sArenaData->nMasterGradeRatio);
  UtilFunction::SetUI_TextNumber(m_ArenaPointText, player.sArenaData->nArenaPoint);

  // This is 0 when the record's reset time has passed, even if the player once got higher.
  const std::int32_t floor = AccountFigures::TowerFloor(*player.sTowerStageData);
  SetUI_Text(m_TowerRecordText, ResManagerMessage::GetMsg("profile_record", ResManagerMessage::GetMsg(towerName),
                                                          ResManagerMessage::GetMsg(towerFloor, floor)));
  m_Progress->Show(player.nTotalStageGradeCount, *player.mStageClearAreaProgressDatas);
  ShowFriendInvite();
  DrawHero();
}

void KxGamePopup_UserInfo::DrawHeader() {
  using UtilFunction::HexToColor;
  const HeroData& defender = *m_OtherUserDetailData->sDefenderHero;
  const HeaderColors colors =
      HeaderColorsOf(defender.heroBaseData ? defender.heroBaseData->heroElementType : eHeroElement::ALL);
  // The top colour is handed back as it was, so only the other one follows the defender's element.
  m_UserInfoBG->SetColors(m_UserInfoBG->Top(), HexToColor(colors.ground));
  m_UserInfoGlowBG->SetColor(HexToColor(colors.glow));
  m_UserInfoEffect->SetColor(HexToColor(colors.glow));
  m_EffectParticle->startColor = HexToColor(colors.sparks);
  SetUI_ActiveSelf(m_HeroSkeloBase, defender.heroBaseData != nullptr);
  UtilFunction::FindHeroSkelo(m_HeroSkeloBase, defender.HeroID);
}

Ptr<HeroShowData> KxGamePopup_UserInfo::AsVisitorSees(const Ptr<HeroData>& hero) {
  if (!hero) return Make<HeroShowData>();
  // This writes into the given HeroData itself, not into a copy, so the lock and the mission
  // request are gone from the profile's record afterwards. Don't pass a hero whose two values are
  // still needed.
  hero->Lock = hero->RequestMissionStatus = 0;
  return Make<HeroShowData>(hero);
}

void KxGamePopup_UserInfo::DrawHero() {
  constexpr std::size_t fewestCards = 12, mostCards = 20;
  Object* const strip = m_BestHeroScrollRect->Content();
  // Cards from an earlier draw go first, or a second OnSet would add its heroes behind the old
  // ones.
  strip->DestroyChildren();
  const std::vector<Ptr<HeroData>> heroes = BestHeroesOf(*m_OtherUserDetailData);
  // The strip gets 12 to 20 cards: 5 heroes make 12 cards with 7 of them empty, 15 make 15, and of
  // 30 the first 20 are shown. The defender stands first in the list, so the cut can't drop it.
  for (std::size_t place = 0; place < std::clamp(heroes.size(), fewestCards, mostCards); ++place) {
    auto* const card = Versus::AddCard<SlotHeroCard>(strip, m_BestSlotHeroCard);
    card->object->SetName(Format("BestHero_{0}", place));
    card->slotClickHandler = HeroDisplay::OpenDetail;
    card->SetCardData(place < heroes.size() ? AsVisitorSees(heroes[place]) : nullptr, false);
  }
}

// --- What can be done about the player

bool KxGamePopup_UserInfo::IsOwnProfile() const { return m_OtherUserDetailData->nCSN == UserData::sCharacterData->CSN; }

// No entry and an entry with state 0 both mean not blocked. The caption and the request in
// OnClickChatBlockUser rely on this one answer, so they can't disagree.
bool KxGamePopup_UserInfo::IsBlocked() const {
  const auto entry = UserData::dChatUserBlockDatas->GetData(m_OtherUserDetailData->nCSN);
  return entry && entry->nBlockState > 0;
}

void KxGamePopup_UserInfo::ShowFriendInvite() {
  const bool isOther = !IsOwnProfile();
  const std::int32_t csn = m_OtherUserDetailData->nCSN;
  const Ptr<FriendData> known = UserData::dFriendDatas->GetData(csn);
  // On the own profile this background takes the place of the three buttons.
  SetUI_ActiveSelf(m_EmptyButtonBG, !isOther);
  for (Button* button : {m_ButtonFriendInvite, m_ButtonReportUser, m_ButtonChatBlockUser})
    SetUI_ActiveSelf(button, isOther);
  // Inviting is open for a player without a friend entry and for one whose status is INVITED; any
  // other status greys the button out.
  SetUI_ButtonInteractable(m_ButtonFriendInvite, isOther && (!known || known->Status == _tagFRIENDSTATUS::INVITED));
  // A player for whom checkReportHackUser is already true can't be reported again from here.
  SetUI_ButtonInteractable(m_ButtonReportUser, isOther && !PreLocalStatus::g_SelectStageInfo.checkReportHackUser(csn));
  UtilFunction::SetUI_ButtonText(m_ButtonChatBlockUser,
                                 ResManagerMessage::GetMsg(IsBlocked() ? unblockCaption : blockCaption));
}

void KxGamePopup_UserInfo::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                                                 UtilEventManager::ListParams) {
  Net::LogAnswer(this, packet, nResult);
  // Answers to other packets pass through here as well, but these two can change a button. The
  // refresh doesn't look at nResult: it reads the stored state again, so a request that changed
  // nothing leaves the buttons as they were.
  if (packet == PacketProtocol::IC_ReportHackUser || packet == PacketProtocol::IC_ChatUserBlock) ShowFriendInvite();
}

void KxGamePopup_UserInfo::OnClickFriend() {
  const FriendDatas& friends = *UserData::dFriendDatas;
  // Both limits are reached at the number itself: with a c_alliance_max of 50, the 50th accepted
  // friend stops further invitations and 49 still allow one. The full friend list is reported
  // first if both apply.
  if (friends.GetStatusCount(_tagFRIENDSTATUS::ACCEPTED) >= DataMain_Config::GetConfigInt("c_alliance_max"))
    return Dialogs::ShowMessage(friendsFull);
  if (friends.GetStatusCount(_tagFRIENDSTATUS::WAIT) >= DataMain_Config::GetConfigInt("c_alliancereq_max"))
    return Dialogs::ShowMessage(requestsFull);
  // The CSN and the popup's name are copied into the callback, so the answer concerns the player
  // who was asked about and doesn't need this object to be there still.
  Dialogs::Confirm(ResManagerMessage::GetMsg(askFriend, UtilFunction::PlainText(m_OtherUserDetailData->sName)),
                   [csn = m_OtherUserDetailData->nCSN, popup = object->Name()] {
                     Net::SendPacket_FriendInvite(csn);
                     Screens::CheckSceneClose(popup);
                   });
}

void KxGamePopup_UserInfo::OnClickReportUser() {
  // KxGamePopup_Report_User reads the CSN from this list in its OnSet.
  Screens::PopUp("KxGamePopup_Report_User", Value::List{m_OtherUserDetailData->nCSN});
}

void KxGamePopup_UserInfo::OnClickChatBlockUser() {
  // Sends the opposite of the present state, 0 to lift a block and 1 to set it. The caption
  // changes when the answer arrives, not on the click.
  if (!IsOwnProfile()) Net::SendPacket_ChatUserBlock(m_OtherUserDetailData->nCSN, IsBlocked() ? 0 : 1);
}
