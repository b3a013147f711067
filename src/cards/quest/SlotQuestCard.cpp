/*
 * Draws a quest record in one of three ways and handles the buttons on it. SetCardData keeps the
 * record and picks the drawing by the quest's type; in a long list Reload fetches the record from
 * a QuestSource first. UpdateCardData builds on UpdateCardDataEx, then adds what challenges and
 * guild missions need. The design row is looked up anew by quest index in each drawing, and the
 * status is read from the shared record, so a changed record needs a new drawing to be seen. Most
 * buttons send a request or open a popup and leave the drawing as it is.
 */
#include "cards/quest/SlotQuestCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/quest/QuestSource.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Shortcuts.h"
#include "cards/rules/Silver.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/LevelPackages.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/requests/Mission.h"
#include "net/requests/Quest.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::CheckDailyDataUpdateGotoLobby, UtilFunction::GetQuestRequire, UtilFunction::SetUITween_ResetPlay,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotQuestCard);

namespace {
constexpr std::int32_t inProgress = 20309, received = 20396, newDay = 21526, questNeedsGuild = 21728,
                       askChangeChallenge = 21770;

bool IsChallenge(const DataQuest_AchievementRow& row) {
  return static_cast<_tagQUESTTYPE>(row.excelData.type) == _tagQUESTTYPE::CHALLENGE_MISSION;
}
bool IsChangeFree() {
  // The limit itself is no longer free: if it were 3, counts 0 to 2 would change for nothing and 3
  // would ask for payment.
  return UserData::sCharacterData->ChallengeMissionChangeCount <
         DataMain_Config::GetConfigInt("c_challenge_mission_refresh");
}
bool IsPassMissionOfGuild(const DataQuest_AchievementRow& row) {
  constexpr std::int32_t seasonPass = 72, mission = 1, guildTab = 4;
  return row.excelData.event_check == seasonPass && row.excelData.mission_category_check == mission &&
         row.excelData.mission_tap == guildTab;
}

/// Some rewards of player levels are for those who have bought a package.
bool HoldsPackageFor(std::int32_t category) {
  // A package number of 0 means that the category needs no purchase.
  const std::int32_t package = LevelPackageFor(category);
  return package == 0 || InventoryDatas::GetAmountByItemID(package) > 0;
}

void ShowQuestReward(SlotItemCard* card, std::int32_t itemID, std::int32_t amount) {
  // An item number without a row hides the card. The card itself may be absent from a layout,
  // hence the second test before it is filled.
  const bool exists = DataItem_Item::Instance()->GetResource(itemID) != nullptr;
  SetUI_ActiveSelf(card, exists);
  if (card && exists) card->SetCardData(Make<ItemShowData>(itemID, amount), false);
}

void AskPaidChange(std::int32_t slot) {
  const std::int32_t cost = DataMain_Config::GetConfigInt("c_challenge_mission_refresh_cost");
  // Slot and cost are copied into the handler, so the answer concerns the mission and the price
  // that were shown, even if the card has been given another record meanwhile. The request goes
  // out only if the crystals suffice at the moment of the answer.
  const auto yes = [slot, cost](OpTypedPopupData& dialog) {
    dialog.ClosePopup();
    if (Crystals::Check(cost)) Net::SendPacket_ChangeChallengeMission(slot);
  };
  Screens::PopUp(
      "OpTypedPopup",
      MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo, ResManagerMessage::GetMsg(askChangeChallenge),
                                    OpTypedPopup::SpriteType::Cash, Format("     {0:#,0}", cost), yes));
}
}  // namespace

void SlotQuestCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_CardRow);
  CALLS(f, OnButtonReceive, OnButtonShortcut, OnButtonRefresh, OnButtonRecommendHero);
}

void SlotQuestCard::QuestCardRow::Describe(Fields& f) {
  FIELDS(f, isShowFlow);
  OPTIONAL_FIELDS(f, slotItemCard, slotItemCardSub, Title, StateText, ValueText, TextDesc, AmountText, Gauge, BG,
                  GaugeFill, Blind, RecieveButton, ShortcutButton, CompletePanel, RedDot, Refresh, Refresh_Free,
                  Recommend, NewIcon);
}

void SlotQuestCard::SetCardData(const Ptr<QuestData>& data, bool isShow) {
  using enum _tagQUESTTYPE;
  m_QuestData = data;
  m_isShow = isShow;
  const auto row = Quest();
  // Without a record the quest index is 0; an index that has no row hides the panel, and nothing
  // else is drawn.
  if (!row) return SetUI_ActiveSelf(m_Panel, false);
  const auto type = static_cast<_tagQUESTTYPE>(row->excelData.type);
  if (type == PLAYER_LEVEL) UpdateCardData_Level();
  if (type == TOTAL_LOGIN) UpdateCardData_Login();
  if (type == DAILY_QUEST || type == ONCE_QUEST || type == GUILD_QUEST || type == CHALLENGE_MISSION) UpdateCardData();
}

std::int32_t SlotQuestCard::QuestIndex() const { return m_QuestData ? m_QuestData->QuestIndex : 0; }

void SlotQuestCard::SetShowRedDot(bool isShow) { m_CardRow.isShowRedDot = isShow; }

void SlotQuestCard::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  // An index for which the source has no quest leaves the card with what it showed before.
  if (const QuestSource* source = object->FindUp<QuestSource>())
    if (const auto quest = source->QuestAt(_index)) SetCardData(quest, true);
}

void SlotQuestCard::UpdateCardData() {
  // This has to come first: it writes the plain title, reward and state and switches the challenge
  // parts off. Run later, it would undo the changes below.
  UpdateCardDataEx();
  const auto row = Quest();
  if (!row) return;
  const auto& quest = row->excelData;
  const QuestCardRow& card = m_CardRow;
  const _tagQUESTSTATUS status = m_QuestData->eStatus;
  if (IsChallenge(*row)) ShowChallenge(*row);
  // A quest "Hunt" at step 2 of 5 reads "Hunt (2/5)". Chains of one step keep the bare name.
  if (card.isShowFlow && quest.view_max_flow > 1)
    SetUI_Text(card.Title, Format("{0} ({1}/{2})", quest.name, quest.flow, quest.view_max_flow));
  SetUI_ActiveSelf(card.RedDot, status == _tagQUESTSTATUS::CLEAR && card.isShowRedDot);
  SetUI_ActiveSelf(card.Blind, false);
  // What follows is for a guild mission of the pass, still in progress, when the player has no
  // guild: the shortcut goes away and the state text names the obstacle. That text is already
  // visible, since UpdateCardDataEx shows it for quests in progress.
  if (status != _tagQUESTSTATUS::PROGRESS || !IsPassMissionOfGuild(*row) || UserData::sGuildData->GuildSN != 0) return;
  SetUI_ActiveSelf(card.ShortcutButton, false);
  SetUI_Text(card.StateText, ResManagerMessage::GetMsg(questNeedsGuild));
}

void SlotQuestCard::UpdateCardDataEx() {
  const auto row = Quest();
  SetUI_ActiveSelf(m_Panel, row != nullptr);
  if (!row) return;
  const auto& quest = row->excelData;
  const QuestCardRow& card = m_CardRow;
  const _tagQUESTSTATUS status = m_QuestData->eStatus;
  // A finished quest shows its full requirement whatever the counter says. With 1,250 of 1,000 it
  // reads "1,250/1,000" while the reward waits and "1,000/1,000" once it is finished.
  const std::int32_t require = GetQuestRequire(row),
                     shown = status == _tagQUESTSTATUS::FINISH ? require : m_QuestData->Count;
  SetUI_Text(card.Title, quest.name);
  SetUI_Text(card.ValueText, Format("{0:#,0}/{1:#,0}", shown, require));
  if (card.Gauge) {
    card.Gauge->SetMax(static_cast<float>(require));
    card.Gauge->SetValue(static_cast<float>(shown));
  }
  ShowQuestReward(card.slotItemCard, quest.rewarditem, quest.count);
  ShowQuestReward(card.slotItemCardSub, quest.sub_reward[1], quest.sub_reward_count[1]);
  SetUI_Text(card.StateText, ResManagerMessage::GetMsg(status == _tagQUESTSTATUS::FINISH ? received : inProgress));
  SetUI_ActiveSelf(card.StateText, status == _tagQUESTSTATUS::PROGRESS);
  SetUI_ActiveSelf(card.RecieveButton, status == _tagQUESTSTATUS::CLEAR);
  SetUI_ActiveSelf(card.ShortcutButton, status == _tagQUESTSTATUS::PROGRESS && !quest.scene_shortcut.empty());
  SetUI_ActiveSelf(card.CompletePanel, status == _tagQUESTSTATUS::FINISH);
  // A list reuses its cards, so marks left by an earlier challenge must be cleared here.
  // ShowChallenge switches them on again where they apply.
  for (Object* ofChallenges : {card.Refresh.Get(), card.Recommend.Get(), card.NewIcon.Get()})
    SetUI_ActiveSelf(ofChallenges, false);
  // The gauge of a finished quest is drawn half transparent. The other states set full opacity
  // again, which a reused card needs.
  SetFillColor(status == _tagQUESTSTATUS::FINISH ? 0.5f : 1);
}

void SlotQuestCard::UpdateCardData_Level() {
  const auto row = Quest();
  SetUI_ActiveSelf(m_Panel, row != nullptr);
  if (!row) return;
  // Whether the reward was taken is read from the account's once-quest records, not from the
  // status in the card's own record.
  const bool isRewarded = UserData::dOnceQuestDatas->GetData(row->excelData.index) != nullptr;
  // Two conditions must hold: the record's Count meets the row's requirement, and the level worked
  // out from the player's experience is at least that Count. With both at 20, a player of level 19
  // hasn't reached it.
  const bool isReached =
      m_QuestData->Count >= row->excelData.require &&
      DataMain_PlayerLv::Instance()->GetPlayerExpLevel(UserData::sCharacterData->PlayerExp) >= m_QuestData->Count;
  SetUI_Text(m_CardRow.Title, row->excelData.name);
  ShowQuestReward(m_CardRow.slotItemCard, row->excelData.rewarditem, row->excelData.count);
  SetUI_ActiveSelf(m_CardRow.CompletePanel, isRewarded);
  SetUI_ActiveSelf(m_CardRow.RecieveButton, !isRewarded && m_QuestData->eStatus != _tagQUESTSTATUS::FINISH &&
                                                isReached && HoldsPackageFor(m_QuestData->Category));
}

void SlotQuestCard::UpdateCardData_Login() {
  constexpr std::int32_t cycle = 28;
  const auto row = Quest();
  SetUI_ActiveSelf(m_Panel, row != nullptr);
  if (!row) return;
  // Turns the total of logins into a day from 1 to 28. A total of 28 gives 28, while 30 gives (30
  // - 1) % 28 + 1 = 2, so the cards for days 1 and 2 are stamped. A total of 0 gives 0 and stamps
  // none. The 64-bit type keeps the subtraction from overflowing.
  const bool isStamped =
      (std::int64_t{Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN)->Count} - 1) % cycle + 1 >= m_QuestData->Count;
  SetUI_Text(m_CardRow.Title, row->excelData.name);
  SetUI_TextNumber(m_CardRow.AmountText, row->excelData.count);
  // The amount is written in AmountText above, so the item card is given 0.
  ShowQuestReward(m_CardRow.slotItemCard, row->excelData.rewarditem, 0);
  // When the stamp is to be seen being made, the panel starts hidden and DrawComplete reveals it.
  SetUI_ActiveSelf(m_CardRow.CompletePanel, isStamped && !m_isShow);
  if (isStamped && m_isShow) Start(DrawComplete());
}

void SlotQuestCard::UpdateChallengeMissionCompletePanel() {
  const auto mission = Challenge();
  if (!mission) return;
  // A completion date outranks the count. The new status goes into the shared record, so other
  // holders of it see the change too, and UpdateCardData then draws from it.
  m_QuestData->eStatus = mission->nCompleteDate != 0                      ? _tagQUESTSTATUS::FINISH
                         : m_QuestData->Count >= GetQuestRequire(Quest()) ? _tagQUESTSTATUS::CLEAR
                                                                          : _tagQUESTSTATUS::PROGRESS;
  UpdateCardData();
}

void SlotQuestCard::OnButtonReceive() {
  // Does nothing for quests that aren't challenges, so it can be called for all types.
  ClearNewChallengeMissionCount();
  Net::SendPacket_QuestReward(QuestIndex());
}

void SlotQuestCard::OnButtonShortcut() {
  const auto row = Quest();
  // The check comes before any popup is closed, so a refused shortcut leaves the screens as they
  // were.
  if (!row || !Net::CheckShortcutEnable(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail)) return;
  // Holds the row and not the card, because the card's screen may be closed by the time this runs.
  const auto move = [row](RvController*) {
    Net::MoveShortcut(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail);
  };
  RvSceneManager& stack = *RvSceneManager::Instance();
  Screens::CloseAllPopUp();
  // From the raid area without KxGameScreen02 in a stack, that screen must be opened first, and
  // the shortcut follows as its callback. Otherwise the quest screens are closed and the shortcut
  // runs at once.
  if (stack.IsSceneInAnyStack("KxGameScreen_BossRaid_Area") && !stack.IsSceneInAnyStack("KxGameScreen02")) {
    Dialogs::ShowLoadWaiter("KxGameScreen02");
    return stack.Screen("KxGameScreen02", {}, move);
  }
  Screens::CheckSceneClose("KxGameScreen_Quest");
  Screens::CheckSceneClose("KxGameScreen_MainQuest");
  move(nullptr);
}

void SlotQuestCard::OnButtonRefresh() {
  ClearNewChallengeMissionCount();
  const auto mission = Challenge();
  if (!mission || CheckDailyDataUpdateGotoLobby(newDay)) return;
  // Both ways ask first and end in the same request for the slot; the paid one also checks the
  // crystals.
  if (IsChangeFree())
    Dialogs::Confirm(ResManagerMessage::GetMsg(askChangeChallenge),
                     [slot = mission->nSlot] { Net::SendPacket_ChangeChallengeMission(slot); });
  else
    AskPaidChange(mission->nSlot);
}

void SlotQuestCard::OnButtonRecommendHero() {
  if (Quest()) Screens::PopUp("KxGamePopup_HeroList", Value::List{0, QuestIndex()});
}

void SlotQuestCard::ClearNewChallengeMissionCount() {
  if (!Challenge()) return;
  // This clears the marks of all new challenges, not just the one on this card, and the screen
  // above is told so that it can follow.
  UserData::dChallengeMissionDatas->ClearNewChallengeMissionInfo();
  UserData::sIndicatorData->nAddChallengeMissionCount = 0;
  if (QuestSource* source = object->FindUp<QuestSource>()) source->OnChallengesSeen();
}

void SlotQuestCard::ShowBlind() {
  // UpdateCardData hides the blind, so this must be called after the redraw for the new mission,
  // not before it.
  SetUI_ActiveSelf(m_CardRow.Blind, true);
  SetUITween_ResetPlay(m_CardRow.Blind ? m_CardRow.Blind->object : nullptr);
}

DataQuest_Achievement::Row SlotQuestCard::Quest() const {
  return DataQuest_Achievement::Instance()->GetResource(QuestIndex());
}

Ptr<ChallengeMissionData> SlotQuestCard::Challenge() const {
  const auto row = Quest();
  // None for other quest types, and also for a challenge that has no mission record, so callers
  // must test the result.
  return row && IsChallenge(*row) ? UserData::dChallengeMissionDatas->GetDataByQuestIndex(QuestIndex()) : nullptr;
}

void SlotQuestCard::SetFillColor(float alpha) {
  if (!m_CardRow.GaugeFill) return;
  Color color = m_CardRow.GaugeFill->GetColor();
  // Just the opacity changes; the tint from the layout stays.
  color.a = alpha;
  m_CardRow.GaugeFill->SetColor(color);
}

void SlotQuestCard::ShowChallenge(const DataQuest_AchievementRow& row) {
  const QuestCardRow& card = m_CardRow;
  const auto mission = Challenge();
  // A picture that isn't found leaves the background as it was.
  if (Sprite* picture = ResManager::GetResSprite(row.excelData.challenge_mission_ui_image))
    SetUI_ImageEnabled(card.BG, picture);
  SetUI_Text(card.TextDesc, row.excelData.text_desc);
  SetUI_ActiveSelf(card.Refresh, m_QuestData->eStatus == _tagQUESTSTATUS::PROGRESS);
  SetUI_ActiveSelf(card.Refresh_Free, IsChangeFree());
  SetUI_ActiveSelf(card.Recommend, !row.excelData.hero_guide_system_efx.empty());
  // The mission record decides the reward, replacing the one that UpdateCardDataEx took from the
  // quest row.
  ShowQuestReward(card.slotItemCard, mission ? mission->nRewardIndex : 0, mission ? mission->nRewardCount : 0);
  if (!mission) return;
  SetUI_Text(card.Title, row.GetChallengeMissionName(mission->nRequire));
  // The completion date overrules the status here: a dated mission shows as complete and offers no
  // reward button, even if the record still says CLEAR.
  SetUI_ActiveSelf(card.CompletePanel, mission->nCompleteDate > 0);
  SetUI_ActiveSelf(card.RecieveButton, mission->nCompleteDate == 0 && m_QuestData->eStatus == _tagQUESTSTATUS::CLEAR);
  SetUI_ActiveSelf(card.NewIcon, UserData::dChallengeMissionDatas->IsNewChallengeMission(mission->nSlot));
}

Routine SlotQuestCard::DrawComplete() {
  constexpr float pause = 0.5f;
  co_await Seconds(pause);
  // The panel must be active before its clip is played. The sound follows half a second later.
  SetUI_ActiveSelf(m_CardRow.CompletePanel, true);
  if (m_CardRow.CompletePanel) m_CardRow.CompletePanel->Get<ClipPlayer>()->Play();
  co_await Seconds(pause);
  Sound::Play("EFX_complete");
}
