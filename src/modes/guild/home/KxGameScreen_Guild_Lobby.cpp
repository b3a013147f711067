/*
 * Draws the guild's home screen from the shared session data and keeps it current while it is
 * enabled. Events don't draw: they set isItemUpdate for the texts and panels, or clear
 * isFindObject3D for the hero models, and OnFrame does the work once on the next frame, however
 * many events came in. OnFrame also watches two things by itself, the dungeon panel by time and
 * the guild war by its status. OnDisable clears the models and OnEnable marks everything for
 * drawing again, so the two belong together.
 */
#include "modes/guild/home/KxGameScreen_Guild_Lobby.h"

#include <algorithm>
#include <utility>

#include "cards/rules/GameRules.h"
#include "core/IndicatorTypes.h"
#include "core/Saturated.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Level.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/home/GuildOffers.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Shop.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetGuildDungeonArea, UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonLocked, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Slider,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_Guild_Lobby);

namespace {
struct WarLook {
  const char* icon = nullptr;  // none: the button tells nothing
  std::int32_t message = 0;
};
// READY and WAR_SETTING look the same to the player. A status not named here gives a look without
// an icon, which makes ChangeGuildStatus hide the war button's parts.
WarLook WarLookOf(_tagGUILDPVPSTATUS status) {
  switch (status) {
    case WAIT: return {"bt_guild_warfare_f1", GuildText::warIdle};
    case FIND: return {"bt_guild_warfare_f2", GuildText::warSearch};
    case READY:
    case WAR_SETTING: return {"bt_guild_warfare_f3", GuildText::warReady};
    case WAR: return {"bt_guild_warfare_f4", GuildText::warRunning};
    default: return {};
  }
}

// Highest contribution first. The sort is stable, so members with equal scores keep the order of
// MembersOf, and the hall and the ranking agree on who comes first.
std::vector<Ptr<FriendData>> ByContribution() {
  std::vector<Ptr<FriendData>> members = GuildRules::MembersOf(*UserData::sGuildData);
  std::ranges::stable_sort(members, std::greater(),
                           [](const Ptr<FriendData>& member) { return member->ContributionScore; });
  return members;
}

/// Once a day, while the player may still donate.
bool TakeDonationReminder() {
  constexpr const char* key = "UserPrefs_GuildLobby_DonateIndicate";
  const std::int32_t today = Versus::DayOfYear(GuildRules::RegionTime());
  if (GameUserData::UserPrefs::PreGetInt(key) == today) return false;
  // The day is stored before the donations are counted, so a second call on the same day returns
  // false whatever the first one answered.
  GameUserData::UserPrefs::PreSetInt(key, today);
  std::int64_t donations = 0;
  // Donations of all kinds are added up and held against one common limit: with a limit of 10, 4
  // of one kind and 6 of another leave no reminder.
  for (const auto& [kind, made] : UserData::mMyGuildDonationShopDatas->Datas)
    donations = Saturated(std::int64_t{donations} + made->DonationBuyCount);
  return donations < DataMain_Config::GetConfigInt("c_guild_donation_total_limit");
}
}  // namespace

void KxGameScreen_Guild_Lobby::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listHeroDeck, listGuildRank, model_Donate, guildMark, warIcon, guildName, levelText, expText, conquestText,
         memberText, attendanceText, noticeText, myScoreText, riftText);
  FIELDS(f, dungeonText, warText, expBar, riftButton, noticeButton, optionButton, findButton, donateBadge, requestBadge,
         riftPanel, riftOpenIcon, riftBuyIcon, dungeonPanel, dungeonBadge);
  FIELDS(f, warPanel, warEffect, warBadge, warLocked);
  CALLS(f, OnButton_Enter, OnButton_GuildPVP_Enter, OnButton_Member, OnButton_Ranking, OnButton_GuildFind,
        OnButton_Mission, OnButton_Rift, OnClick_RiftNoticePanel, OnButton_Shop, OnButton_Reward, OnButton_Option,
        OnButton_Notice, OnButton_Donate, OnButton_Break);
  CALLS(f, OnButtonGameDesc);
}

void KxGameScreen_Guild_Lobby::GuildRankMenu::Describe(Fields& f) {
  FIELDS(f, RankPanel, HeroImg, NameText, ScoreText);
}

void KxGameScreen_Guild_Lobby::DefenseCardRow::Describe(Fields& f) {
  FIELDS(f, model_DefenseDeck, heroDeckEmptyButton, heroDeckShadow, heroDeckUserButton, heroDeckName);
}

void KxGameScreen_Guild_Lobby::OnSet(const Value& data) {
  RvController::OnSet(data);
  isItemUpdate = true;
}

void KxGameScreen_Guild_Lobby::OnCreate() {
  RvController::OnCreate();
  SetUI_ActiveSelf(donateBadge, TakeDonationReminder());
}

void KxGameScreen_Guild_Lobby::OnFirstFrame() {
  RvController::OnFirstFrame();
  // The rift panel depends on master shop offers, so they are requested here if missing. The
  // IC_ShopList response then sets isItemUpdate, and the panel is drawn again.
  RequestGuildMasterShopInfo();
}

void KxGameScreen_Guild_Lobby::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGameScreen_Guild_Lobby::HandleManagerCheckEventGuild);
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Guild_Lobby::HandleEventManagerCheckPacketResponse);
  Versus::Announce(this);
  SetUI_ActiveSelf(warLocked, GuildRules::IsWarLocked());
  // False means that the hall has yet to be drawn. OnDisable took the models away, so they must be
  // set again each time the screen is enabled.
  isFindObject3D = false;
  isItemUpdate = true;
}

void KxGameScreen_Guild_Lobby::OnDisable() {
  RvController::OnDisable();
  model_Donate->Clear();
  for (DefenseCardRow& row : listHeroDeck) row.model_DefenseDeck->Clear();
}

void KxGameScreen_Guild_Lobby::OnFrame() {
  // Both flags are switched over before the drawing starts, so a request made during the drawing
  // isn't lost but served on the next frame.
  if (!std::exchange(isFindObject3D, true)) ShowHall();
  if (std::exchange(isItemUpdate, false)) DrawItem();
  // DrawItem has already moved this time on and stored the war status, so on a frame with a full
  // redraw these two checks normally find nothing to do.
  if (tGuildEnterUpdateTime < GetNowGmTimeSecond()) ShowDungeon();
  if (GuildWar::Status() != m_PrevGuildPVPStatus) ChangeGuildStatus(GuildWar::Status());
}

// The runout second itself counts as closed: with a runout of 100, the rift is open at 99 and shut
// at 100.
bool KxGameScreen_Guild_Lobby::IsRiftOpen() { return GetNowGmTimeSecond() < UserData::sGuildData->GuildRiftRunoutTime; }

// With no shop list loaded there are no offers, and the answer is false until the list arrives.
bool KxGameScreen_Guild_Lobby::CanBuyGuildRift() {
  if (!GuildRules::HasAuthority()) return false;
  return std::ranges::any_of(GuildOffers(_tagSHOPTYPE::GUILDMASTERSHOP), [](const Ptr<ShopData>& offer) {
    const auto& goods = offer->sShopBase->excelData;
    const auto bought = UserData::sGuildData->dShopBuyDatas->GetData(offer->ShopID);
    // Points equal to the price are enough, and a periodlimit_piece below 1 sets no limit. With a
    // limit of 2, a nBuyAmount of 1 passes and 2 doesn't.
    return bought && UserData::myUserInfo->MyPoint_Conquest() >= goods.price &&
           (goods.periodlimit_piece < 1 || bought->nBuyAmount < goods.periodlimit_piece);
  });
}

void KxGameScreen_Guild_Lobby::RequestGuildMasterShopInfo() {
  // Only players with authority can be offered the rift, so others don't cause a request, nor does
  // a list that is already filled.
  if (GuildRules::HasAuthority() && UserData::lShopDatas->Datas.empty()) Net::SendPacket_ShopList(_tagSHOPTYPE::NONE);
}

void KxGameScreen_Guild_Lobby::HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&) {
  isItemUpdate = true;
  // These two packets refresh the texts but leave the hero models standing; any other guild event
  // rebuilds the hall as well.
  if (packet != PacketProtocol::IC_QuestReward && packet != PacketProtocol::IC_ChangeGuildInfo) isFindObject3D = false;
}

void KxGameScreen_Guild_Lobby::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                     const Value::List&) {
  // The flag is added to, not assigned, so an unrelated packet can't cancel a redraw that is still
  // waiting.
  isItemUpdate |= packet == PacketProtocol::IC_ShopList || packet == PacketProtocol::IC_ItemBuy ||
                  packet == PacketProtocol::IC_GuildPVP_SyncData;
}

void KxGameScreen_Guild_Lobby::DrawItem() {
  const GuildData& guild = *UserData::sGuildData;
  Versus::ShowEmblem(guildMark, guild.EmblemType, Versus::Emblem::Large);
  SetUI_Text(guildName, guild.GuildName);
  SetUI_Text(memberText,
             ResManagerMessage::GetMsg(GuildText::members, guild.GetGuildMemberCount(_tagFRIENDSTATUS::ACCEPTED),
                                       GuildRules::Capacity()));
  SetUI_Text(attendanceText, ResManagerMessage::GetMsg(GuildText::attendance, guild.GetGuildAttendanceCount()));
  SetUI_Text(noticeText, guild.sGuildNotice);
  SetUI_ActiveSelf(noticeButton, GuildRules::HasAuthority());
  SetUI_ActiveSelf(optionButton, GuildRules::MayManage());
  SetUI_ActiveSelf(findButton, GuildRules::MayManage());
  ShowLevel(guild);
  ShowRanks();
  ShowRift();
  ShowDungeon();
  // The number is also written to the shared indicator data. Without authority it becomes 0, which
  // clears a count left from before.
  const std::int32_t requests = UserData::sIndicatorData->nGuildRequestJoinCount =
      GuildRules::HasAuthority() ? GuildRules::JoinRequests() : 0;
  SetUI_ActiveSelf(requestBadge, requests > 0);
  Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::GuildQuestCount);  // a visit or donation counts
  // Called even if the status is unchanged, since the attacks left may have changed; OnFrame alone
  // reacts only to a new status.
  ChangeGuildStatus(GuildWar::Status());
}

void KxGameScreen_Guild_Lobby::ShowHall() {
  if (Object* chest = ResManager::GetResPrefab("guilddonate")) model_Donate->SetTemplate(chest);
  const std::int32_t masterCSN = UserData::sGuildData->GuildMasterCSN;
  std::vector<Ptr<FriendData>> members = ByContribution();
  // The master is taken out of the sorted list and put in front, so he holds the first stand
  // whatever his score and doesn't appear twice.
  std::erase_if(members, [masterCSN](const Ptr<FriendData>& member) { return member->FriendCSN == masterCSN; });
  members.insert(members.begin(), UserData::sGuildData->GetGuildMemberData(masterCSN));
  // Fits the list to the stands by cutting it or filling it with null members. With 5 stands and 3
  // members, the last two rows get null and ShowMember draws them as empty.
  members.resize(listHeroDeck.size());
  for (std::size_t i = 0; i < members.size(); ++i) ShowMember(listHeroDeck[i], members[i]);
}

void KxGameScreen_Guild_Lobby::ShowMember(DefenseCardRow& row, const Ptr<FriendData>& member) {
  // A missing member and a hero without a prefab are treated alike: no model, no shadow, no user
  // button. The empty stand's button appears only for those who may manage.
  Object* model = member ? member->GetHeroPrefab() : nullptr;
  row.model_DefenseDeck->SetTemplate(model);
  SetUI_ActiveSelf(row.heroDeckShadow, model != nullptr);
  SetUI_ActiveSelf(row.heroDeckUserButton, model != nullptr);
  SetUI_ActiveSelf(row.heroDeckEmptyButton, !model && GuildRules::MayManage());
  // Rows are used again for other members, so the old handler must go even when the stand becomes
  // empty; otherwise a tap would also open the earlier member.
  row.heroDeckUserButton->onClick.RemoveAll();
  if (!model) return;
  SetUI_Text(row.heroDeckName, member->Name);
  // The handler keeps the number itself, so it doesn't depend on the member record or on the row's
  // later contents.
  row.heroDeckUserButton->onClick.Add(this, [this, csn = member->FriendCSN] { OnButton_UserInfo(csn); });
}

void KxGameScreen_Guild_Lobby::ShowRanks() {
  const std::vector<Ptr<FriendData>> members = ByContribution();
  for (std::size_t i = 0; i < listGuildRank.size(); ++i) {
    const GuildRankMenu& rank = listGuildRank[i];
    SetUI_ActiveSelf(rank.RankPanel, i < members.size());
    // Rows past the last member are hidden and skipped, which keeps the index below within the
    // list.
    if (i >= members.size()) continue;
    SetUI_Text(rank.NameText, members[i]->Name);
    SetUI_TextNumber(rank.ScoreText, members[i]->ContributionScore);
    SetUI_ImageEnabled(rank.HeroImg, ResManager::GetResSprite(members[i]->GetHeroIcon()));
  }
  if (const auto me = GuildRules::OwnMember())
    SetUI_Text(myScoreText, ResManagerMessage::GetMsg(GuildText::ownContribution, me->ContributionScore));
}

void KxGameScreen_Guild_Lobby::ShowLevel(const GuildData& guild) {
  DataGuild_Guild_Level& levels = *DataGuild_Guild_Level::Instance();
  const std::int32_t level = levels.GetGuildExpLevel(guild.GuildExp);
  // Progress is measured within the level. If it begins at 100 and the next at 250, a GuildExp of
  // 160 gives "60/150" and a bar at 0.4.
  const std::int64_t begin = levels.GetGuildExpByLevel(level), gained = guild.GuildExp - begin,
                     needed = levels.GetGuildExpByLevel(level + 1) - begin;
  SetUI_TextNumber(levelText, level);
  // A next level that needs nothing more is shown as "Max" with a full bar, and the same test
  // keeps the division below from dividing by zero.
  SetUI_Text(expText, needed > 0 ? Format("{0}/{1}", gained, needed) : "Max");
  SetUI_Slider(expBar, needed > 0 ? static_cast<float>(gained) / static_cast<float>(needed) : 1);
  SetUI_Text(conquestText, ResManagerMessage::GetMsg(GuildText::conquestPoints, guild.GuildConquestPoint));
}

void KxGameScreen_Guild_Lobby::ShowRift() {
  const bool isOpen = IsRiftOpen();
  SetUI_ButtonLocked(riftButton, !isOpen);  // a tap tells why
  // The panel also appears while the rift is closed if the player could buy something for it, and
  // the icons tell the two cases apart.
  SetUI_ActiveSelf(riftPanel, isOpen || CanBuyGuildRift());
  SetUI_ActiveSelf(riftOpenIcon, isOpen);
  SetUI_ActiveSelf(riftBuyIcon, !isOpen);
  SetUI_Text(riftText, ResManagerMessage::GetMsg(isOpen ? GuildText::riftOpen : GuildText::riftForSale));
}

void KxGameScreen_Guild_Lobby::ShowDungeon() {
  constexpr std::int32_t interval = 5;
  const std::int32_t area = GetGuildDungeonArea(0),
                     allowed = DataMain_Config::GetConfigInt("c_guild_dungeon_try_count");
  const auto today = UserData::mMyGuildDungeonDatas->GetData(area - GuildRules::dungeonArea);
  // No record for this area means no entry yet. With 3 allowed and 1 used, the text gets 2 and 3;
  // at 3 used the panel disappears.
  const std::int32_t used = today ? today->nEnterCount : 0;
  const bool hasRewards = Net::GetQuestClearCount(static_cast<std::int32_t>(_tagQUESTTYPE::GUILDDUNGEON_QUEST)) > 0;
  SetUI_Text(dungeonText, ResManagerMessage::GetMsg(GuildText::entriesLeft, allowed - used, allowed));
  SetUI_ActiveSelf(dungeonPanel, area > 0 && used < allowed);
  // The badge calls for a first entry or for rewards to collect, so it can be on when the entries
  // are used up.
  SetUI_ActiveSelf(dungeonBadge, (area > 0 && used == 0) || hasRewards);
  // OnFrame tests for strictly earlier, so a drawing at second 100 sets 105 and the next one comes
  // at 106, unless DrawItem runs sooner.
  tGuildEnterUpdateTime = GetNowGmTimeSecond() + interval;
}

void KxGameScreen_Guild_Lobby::ChangeGuildStatus(_tagGUILDPVPSTATUS status) {
  // Stored before the early return below, or OnFrame would call this on every frame while the war
  // button is hidden.
  m_PrevGuildPVPStatus = status;
  const bool isClosed = GuildRules::IsWarLocked() || UserData::sCharacterData->GuildSN < 1;
  const WarLook look = isClosed ? WarLook{} : WarLookOf(status);
  const std::int32_t attacks = UserData::sMyGuildPVPUserData->nGuildPVPAttackCount;
  // Only a player who takes part in a running war sees attacks left and the badge; others get the
  // message for the status.
  const bool fights = !isClosed && status == WAR && GuildWar::TakesPart();
  SetUI_ActiveSelf(warIcon, look.icon != nullptr);
  SetUI_ActiveSelf(warPanel, look.icon != nullptr);
  SetUI_ActiveSelf(warEffect, look.icon && status != WAIT);
  SetUI_ActiveSelf(warBadge, fights && attacks > 0);
  if (!look.icon) return;
  SetUI_ImageEnabled(warIcon, ResManager::GetResSprite(look.icon));
  SetUI_Text(warText, fights ? ResManagerMessage::GetMsg(GuildText::entriesLeft, attacks,
                                                         DataMain_Config::GetConfigInt("c_guildwar_attackcount"))
                             : ResManagerMessage::GetMsg(look.message));
}
