/*
 * Drives a screen that has three tab groups and four content panels, of which one each is visible.
 * The payload that arrives in OnSet names the tab group; ChangeTabType shows it and ChangeContent
 * then shows and fills the panel that belongs to it. The player's own guild is drawn at once from
 * the session's records, while the guilds to join are asked for by packet and drawn only when the
 * guild event comes in. The settings of a new guild gather in m_CreateGuildData until the create
 * button sends them.
 */
#include "modes/guild/plain/KxGameScreen_Guild.h"

#include <string>
#include <utility>

#include "core/Helpers.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/plain/SlotFindGuildCard.h"
#include "modes/guild/plain/SlotGuildMemberCard.h"
#include "modes/guild/plain/SlotGuildScoreCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/requests/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::ToName;

REGISTER_COMPONENT(KxGameScreen_Guild);

namespace {
// Any value but OpenToAll reads as joining on request, so an unknown number gets a text too.
std::string JoinTypeText(std::int32_t joinType) {
  return ResManagerMessage::GetMsg(joinType == GuildRules::OpenToAll ? GuildText::joinAtOnce
                                                                     : GuildText::joinOnRequest);
}
std::string LanguageText(std::int32_t language) { return ToName(static_cast<SystemLanguage>(language)); }
// Has to run before a list is filled again: cards are only ever added, so those of the last
// filling would stay in front of the new ones. The vertical scroll returns to 0 and the horizontal
// position is kept.
void StartList(Object* content) {
  content->SetAnchoredPosition({content->AnchoredPosition().x, 0});
  content->DestroyChildren();
}
}  // namespace

// No method here assigns the widget references, so a new reference or handler has to be named in
// these lists along with the others.
void KxGameScreen_Guild::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_MainTab, m_CreateTab, m_JoinTab, m_GuildInfoPanel, m_GuildMemberPanel, m_CreateGuildPanel,
         m_GuildListPanel, m_ScoreContent, m_MemberContent, m_GuildContent, m_sSlotGuildScoreCard,
         m_sSlotGuildMemberCard, m_sSlotFindGuildCard, m_GuildName);
  FIELDS(f, m_GuildExp, m_MasterName, m_MemberCount, m_Language, m_JoinType, m_TotalScore, m_CreateLanguage,
         m_CreateJoinType, m_GuildMessage, m_CreateName, m_CreateMessage);
  CALLS(f, OnTabGuildInfo, OnTabGuildMember, OnTabGuildCreate, OnTabRecommendGuild, OnButtonLanguage,
        OnButtonGuildJoinType, OnButtonCreateGuild);
}

void KxGameScreen_Guild::ChangeTabType(eGuildTabType type) {
  using enum eGuildTabType;
  using enum eGuildContentType;
  // The type comes from a payload, so a number outside the enum is dropped before it can touch the
  // tabs.
  if (type < MAIN_TAB || type > JOINTAB) return;
  // Forgetting the current content makes ChangeContent fill the panel anew, even if the same one
  // was shown before the screen was opened again.
  m_SelectTab = NONE;
  SetUI_ActiveSelf(m_MainTab, type == MAIN_TAB);
  SetUI_ActiveSelf(m_CreateTab, type == CREATE_TAB);
  SetUI_ActiveSelf(m_JoinTab, type == JOINTAB);
  // The content is chosen before the toggle is switched on. If the toggle reports that change to
  // its OnTab method, ChangeContent finds the type already selected and returns, so nothing is
  // built or requested twice.
  ChangeContent(type == MAIN_TAB ? GUILD_INFO : type == CREATE_TAB ? CREATE_GUILD : RECOMMEND_GUILD);
  (type == MAIN_TAB ? m_MainTab : type == CREATE_TAB ? m_CreateTab : m_JoinTab)->Find<Toggle>()->SetOn(true);
}

void KxGameScreen_Guild::ChangeContent(eGuildContentType type) {
  using enum eGuildContentType;
  // The exchange stores the new type and yields the old one in a single step. Going from
  // GUILD_INFO to GUILD_MEMBER yields GUILD_INFO, which differs, so the work goes on; a second
  // GUILD_MEMBER stops here.
  if (std::exchange(m_SelectTab, type) == type) return;
  SetUI_ActiveSelf(m_GuildInfoPanel, type == GUILD_INFO);
  SetUI_ActiveSelf(m_GuildMemberPanel, type == GUILD_MEMBER);
  SetUI_ActiveSelf(m_CreateGuildPanel, type == CREATE_GUILD);
  SetUI_ActiveSelf(m_GuildListPanel, type == RECOMMEND_GUILD);
  if (type == GUILD_INFO) MakeGuildInfo();
  if (type == GUILD_MEMBER) MakeGuildMember();
  // The creation panel needs no filling: its labels are kept up to date by the handlers that
  // change the settings.
  if (type != RECOMMEND_GUILD) return;
  // The event handler merges recommendations into this collection, so without clearing it the
  // guilds of an earlier visit would turn up again. Cards already on the panel stay until the
  // event rebuilds the list.
  m_RecommendGuildDatas.Datas.Clear();
  m_JoinRequestGuildDatas.Datas.Clear();
  Net::SendPacket_GuildRecommend();
}

// The handler is told of switching off as well as on. Only the tab that goes on may choose the
// content, or the tab being left would bring its own panel back.
void KxGameScreen_Guild::OnTabGuildInfo(bool isOn) {
  if (isOn) ChangeContent(eGuildContentType::GUILD_INFO);
}

void KxGameScreen_Guild::OnTabGuildMember(bool isOn) {
  if (isOn) ChangeContent(eGuildContentType::GUILD_MEMBER);
}

void KxGameScreen_Guild::OnTabGuildCreate(bool isOn) {
  if (isOn) ChangeContent(eGuildContentType::CREATE_GUILD);
}

void KxGameScreen_Guild::OnTabRecommendGuild(bool isOn) {
  if (isOn) ChangeContent(eGuildContentType::RECOMMEND_GUILD);
}

void KxGameScreen_Guild::OnButtonLanguage() {
  // The popup may answer after this screen is gone, so the callback holds a Ref and tests it
  // before use.
  const Value::Callback chosen = [self = Ref(this)](const Value& language) {
    if (self) self->CallbackHandlerLanguage(language.Int());
  };
  Screens::PopUp("KxGamePopup_Language", Value::List{m_CreateGuildData.Language, chosen});
}

void KxGameScreen_Guild::OnButtonGuildJoinType() {
  // Switches between two values; whatever isn't OpenToAll becomes OpenToAll.
  m_CreateGuildData.JoinType =
      m_CreateGuildData.JoinType == GuildRules::OpenToAll ? GuildRules::OnRequest : GuildRules::OpenToAll;
  SetUI_Text(m_CreateJoinType, JoinTypeText(m_CreateGuildData.JoinType));
}

void KxGameScreen_Guild::OnButtonCreateGuild() {
  const std::string& name = m_CreateName->GetText();
  // Nothing is sent for an empty name or for one that CheckName turns down. The name and message
  // are read from their input fields only now and aren't kept in m_CreateGuildData.
  if (name.empty() || !GuildRules::CheckName(name)) return;
  Net::SendPacket_CreateGuild(name, m_CreateMessage->GetText(), m_CreateGuildData.Language, m_CreateGuildData.JoinType,
                              m_CreateGuildData.EmblemType);
}

void KxGameScreen_Guild::OnSet(const Value& data) {
  RvController::OnSet(data);
  ChangeTabType(data.Enum<eGuildTabType>());
}

void KxGameScreen_Guild::OnCreate() {
  RvController::OnCreate();
  m_CreateGuildData.EmblemType = GuildRules::defaultEmblem;
  // The player's own language is the first choice. It takes the same way as an answer from the
  // popup, so the stored value and its label agree from the start.
  CallbackHandlerLanguage(static_cast<std::int32_t>(UserData::sOptionData->Language));
}

void KxGameScreen_Guild::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGameScreen_Guild::HandleManagerCheckEventGuild);
  Versus::Announce(this);
}

// Needs the player to have a guild, since the session's record is read without a test.
void KxGameScreen_Guild::MakeGuildInfo() {
  const GuildData& guild = *UserData::sGuildData;
  SetUI_Text(m_GuildName, guild.GuildName);
  m_GuildMessage->SetText(guild.Message);
  SetUI_Text(m_GuildExp, Format("<color=#9B9BFFFF>{0}</color>/{1}", 0, 0));
  SetUI_Text(m_MasterName, guild.GuildMasterName);
  SetUI_Text(m_MemberCount, Format("{0}/30", guild.GuildMemberCount));
  SetUI_Text(m_Language, LanguageText(guild.Language));
  SetUI_Text(m_JoinType, JoinTypeText(guild.JoinType));
  SetUI_Text(m_TotalScore,
             Format("{0} <color=#ffe47f>{1}</color>", ResManagerMessage::GetMsg(GuildText::totalScore), 0));
  StartList(m_ScoreContent);
  // The rank is the place in the order that MembersOf gives, counted from 1: three members get 1,
  // 2 and 3, and equal scores don't share a rank.
  std::int32_t rank = 0;
  for (const Ptr<FriendData>& member : GuildRules::MembersOf(guild))
    Versus::AddCard(m_ScoreContent, m_sSlotGuildScoreCard.Get())->SetCardData(++rank, member);
}

// Takes the members in the order of the session's own collection, not that of MembersOf. Each card
// also gets the guild, to tell its master from the others.
void KxGameScreen_Guild::MakeGuildMember() {
  StartList(m_MemberContent);
  for (const auto& [csn, member] : UserData::sGuildData->dMemberDatas->Datas)
    Versus::AddCard(m_MemberContent, m_sSlotGuildMemberCard.Get())->SetCardData(UserData::sGuildData, member);
}

void KxGameScreen_Guild::MakeRecommendGuildList() {
  // Status becomes 1 for a guild the player has asked and 0 for the rest. It must be set before
  // the cards are made, because SlotFindGuildCard picks its button from it once, in SetCardData.
  for (const auto& [serial, guild] : m_RecommendGuildDatas.Datas)
    guild->Status = m_JoinRequestGuildDatas.Datas.Has(serial);
  MakeGuildList(m_RecommendGuildDatas);
}

void KxGameScreen_Guild::MakeGuildList(const GuildDatas& guilds) {
  StartList(m_GuildContent);
  for (const auto& [serial, guild] : guilds.Datas)
    Versus::AddCard(m_GuildContent, m_sSlotFindGuildCard.Get())->SetCardData(guild);
}

// The one place that sets the language of the new guild, for the initial choice and the popup
// alike.
void KxGameScreen_Guild::CallbackHandlerLanguage(std::int32_t language) {
  m_CreateGuildData.Language = language;
  SetUI_Text(m_CreateLanguage, LanguageText(language));
}

void KxGameScreen_Guild::HandleManagerCheckEventGuild(UtilEventManager::Packet, const Value::List&) {
  // The event matters only to the list of guilds to join; on the other panels it is ignored, and
  // opening that list sends a fresh request anyway.
  if (m_SelectTab != eGuildContentType::RECOMMEND_GUILD) return;
  // Clones are stored because MakeRecommendGuildList writes Status into them, which must not reach
  // the session's records.
  for (const auto& [serial, guild] : UserData::mRecommendGuildData->Datas)
    m_RecommendGuildDatas.SetData(guild->Clone());
  // Requests are replaced as a whole, unlike the recommendations, so a guild whose request has
  // ended stays listed but loses its mark.
  m_JoinRequestGuildDatas = *UserData::mJoinStatusGuildData;
  MakeRecommendGuildList();
}
