/*
 * Lets the player choose a level, an area and a stage of the story, and shows the stage's rewards
 * and the area's star rewards. The selection lives in PreLocalStatus and UserData; tabs and arrows
 * change it there and then call DrawArea, which copies the area index and redraws everything from
 * it. DrawStages has to run before the later drawing steps, since it sets the chosen stage, the
 * star counts and the last stage's reward card that they read. Entering a stage goes through
 * OnButton_Enter, whether from the button or from a second tap on a card.
 */
#include "modes/world/KxGamePopup_Select_ExploreStage.h"

#include <algorithm>
#include <utility>

#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestGaugeCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/JsonHelper.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_Rift.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/common/ModeScreens.h"
#include "modes/world/SelectStageCard.h"
#include "modes/world/StoryRoad.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/requests/LogAnswer.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Select_ExploreStage);

namespace {
/// The rifts that may open in an area and that are no secret, by their own areas.
std::vector<StageRules::AreaRow> ShownRifts(std::int32_t areaIndex) {
  std::vector<StageRules::AreaRow> rifts;
  for (const auto& [key, rift] : DataStage_Rift::Instance()->GetResEnumerator()) {
    if (rift->excelData.area_index != areaIndex || rift->excelData.rift_image_noshow > 0) continue;
    // rift_stage is the key of the rift's own area row; a rift without one is left out.
    if (const auto area = DataStage_AreaBase::Instance()->GetResource(rift->excelData.rift_stage))
      rifts.push_back(area);
  }
  return rifts;
}
}  // namespace

void KxGamePopup_Select_ExploreStage::tabMenu::Describe(Fields& f) { FIELDS(f, tabToggle, tabLock, tabText); }

void KxGamePopup_Select_ExploreStage::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, AreaNameText, m_sStartText, m_TurnLimitText, m_StarGaugeText, m_StageNameText, DetecteList, listModeMenu,
         listModeGlow, m_lStarOff, m_lStarOn);
  FIELDS(f, SelectStageList, RewardList, MissionList, m_sStartBtn, m_PrevArrow, m_NextArrow, m_sTopBG, m_sBottomBG,
         m_sMidConttrast);
  FIELDS(f, First_RewardPanel, First_UIFX_FinalRewardS, m_QuestPanel, m_QuestRewardPanel, m_StarGauge,
         m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig);
  CALLS(f, OnButton_Enter, OnButton_LockMode, OnClickPrev, OnClickNext, OnButtonGameDesc, OnButton_Close);
}

void KxGamePopup_Select_ExploreStage::OnCreate() {
  RvController::OnCreate();
  std::int32_t level = 0;
  for (const tabMenu& tab : listModeMenu) {
    // The outer level is raised once per tab, and each handler keeps its own copy: the first tab
    // reports 1, the second 2. Only the toggle that goes on reports, so a switch leads to one
    // call.
    tab.tabToggle->onChanged.Add(this, [this, level = ++level](bool isOn) {
      if (isOn) OnTabClick(level);
    });
  }
}

void KxGamePopup_Select_ExploreStage::OnEnable() {
  RvController::OnEnable();
  ModeScreens::TellMenu(object->Name());
  Listen(UtilEventManager::checkPacketResponse,
         &KxGamePopup_Select_ExploreStage::HandleEventManagerCheckPacketResponse);
  // Both stay hidden until the callback in Check_FirstStageReward shows them.
  UtilFunction::SetUI_ActiveSelf(First_RewardPanel, false);
  UtilFunction::SetUI_ActiveSelf(First_UIFX_FinalRewardS, false);
}

void KxGamePopup_Select_ExploreStage::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Emptied before reading, so that a handler from an earlier opening can't stay in use.
  m_sChangeClickHandler = {};
  PayloadReader(this, data)(m_sChangeClickHandler);
  // DrawMode goes first, as it may change the level and the area that DrawArea reads.
  DrawMode();
  DrawArea();
  ModeScreens::PlayMusic("bgm_ready");
}

void KxGamePopup_Select_ExploreStage::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                            std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // The answer to a reward request can change which quests count as finished, so the cards on the
  // star gauge are built again. The stages need no new drawing for it.
  if (packet == PacketProtocol::IC_QuestReward) DrawStageQuest();
}

// --- Levels and areas

std::int32_t KxGamePopup_Select_ExploreStage::AreaNumber() const { return m_nAreaIndex % AreaIndex::perLevel; }

// Writes the level and the area index together, as the tabs follow the one and the stages the
// other. m_nAreaIndex is not touched here; it follows with the next DrawArea.
void KxGamePopup_Select_ExploreStage::SetLevel(std::int32_t level, std::int32_t areaNumber) {
  UserData::m_nExplore_Difficulty = level;
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = AreaIndex::Story(level, areaNumber);
}

/// A gated level gives way to the easiest. From the world map, the first level with a reward that waits goes before
/// all.
void KxGamePopup_Select_ExploreStage::DrawMode() {
  // Copied first, because AreaNumber is worked out from m_nAreaIndex. The number is the same on
  // every level, so it stays valid while SetLevel below changes the stored index.
  m_nAreaIndex = PreLocalStatus::g_SelectStageInfo.nAreaIndex;
  if (StoryRoad::IsGated(m_nAreaIndex)) SetLevel(1, AreaNumber());
  // The flag is used up by reading it, so the search for a waiting reward happens once per visit
  // from the map and doesn't override a level chosen later.
  const bool isFromMap = std::exchange(UserData::m_bAreaClickSelectExplore, false);
  for (std::int32_t level = 1; isFromMap && level <= AreaIndex::storyLevels; ++level) {
    if (Net::GetStageQuestClearCount(AreaIndex::Story(level, AreaNumber())) <= 0) continue;
    SetLevel(level, AreaNumber());
    break;
  }
}

void KxGamePopup_Select_ExploreStage::DrawTabLocks() {
  std::int32_t level = 0;
  for (const tabMenu& tab : listModeMenu) {
    const std::int32_t area = AreaIndex::Story(++level, AreaNumber());
    // A level is locked if its area has no row or is still gated.
    const bool isLocked = !DataStage_AreaBase::Instance()->GetResource(area) || StoryRoad::IsGated(area);
    UtilFunction::SetUI_ActiveSelf(tab.tabLock, isLocked);
    tab.tabToggle->SetInteractable(!isLocked);
    // If this fires the toggle's handler, OnTabClick sees the level that is already set and only
    // refreshes the colours, so DrawArea isn't entered again.
    if (level == UserData::m_nExplore_Difficulty) tab.tabToggle->SetOn(true);
  }
  // Comes last, since it reads the locks and the toggles set in the loop.
  TabRefresh();
}

void KxGamePopup_Select_ExploreStage::TabRefresh() {
  struct Looks {
    std::uint32_t text, outerGlow, innerGlow;
  };
  constexpr Looks levels[] = {
      {0xafc3ffff, 0x053291af, 0x0adcff80}, {0xffc882ff, 0x7d420eaf, 0xffb10980}, {0xff6464ff, 0x91181aaf, 0xffb10980}};
  constexpr Color locked = Color::Bytes(0x808080ff);
  // Stops at the shorter of tabs and colour sets, so a tab beyond the third keeps the colour it
  // has.
  for (std::size_t i = 0; i < std::min(listModeMenu.size(), std::size(levels)); ++i) {
    const tabMenu& tab = listModeMenu[i];
    const bool isOn = tab.tabToggle->IsOn();
    // A lock outweighs selection: a locked tab is grey even while its toggle is on. An open tab is
    // white when on and has its level's colour when off.
    tab.tabText->SetColor(tab.tabLock->Active() ? locked : isOn ? Colors::white : Color::Bytes(levels[i].text));
    // The two glow images are shared by all tabs and take their colours from the one that is on.
    if (!isOn || listModeGlow.size() != 2) continue;
    listModeGlow[0]->SetColor(Color::Bytes(levels[i].outerGlow));
    listModeGlow[1]->SetColor(Color::Bytes(levels[i].innerGlow));
  }
}

void KxGamePopup_Select_ExploreStage::OnTabClick(std::int32_t nMode) {
  // DrawTabLocks sets toggles too, so a call with the current level is expected here and must not
  // redraw the area.
  if (nMode <= 0 || nMode == UserData::m_nExplore_Difficulty) return TabRefresh();
  SetLevel(nMode, AreaNumber());
  // The remembered stage belongs to the old level's area, so it is dropped before DrawArea picks a
  // stage again.
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  m_sChangeClickHandler();
  DrawArea();
}

void KxGamePopup_Select_ExploreStage::OnButton_LockMode(std::int32_t nMode) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(nMode, AreaNumber()));
  // An open level, or one whose area has no row, gives an empty message and no toast.
  if (const std::string gate = area ? StageRules::GateMessage(area) : ""; !gate.empty()) Dialogs::ShowToast(gate);
}

void KxGamePopup_Select_ExploreStage::TurnTo(std::int32_t step) {
  PreLocalStatus::g_SelectStageInfo.nAreaIndex =
      AreaIndex::Story(m_nAreaIndex / AreaIndex::perLevel, std::clamp(AreaNumber() + step, 1, AreaIndex::storyAreas));
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  DrawArea();
}

void KxGamePopup_Select_ExploreStage::UpdateArrow() {
  // The last cleared stage names the area that it opens, and that is as far as the next arrow
  // leads. If the stage has no row or names no area, only the number of story areas limits the
  // arrow.
  const auto furthest = DataStage_StageBase::Instance()->GetResource(UserData::sCharacterData->StageClear);
  const bool isFurthest =
      furthest && furthest->excelData.next_area > 0 && m_nAreaIndex >= furthest->excelData.next_area;
  UtilFunction::SetUI_ActiveSelf(m_PrevArrow, AreaNumber() > 1);
  UtilFunction::SetUI_ActiveSelf(m_NextArrow, AreaNumber() < AreaIndex::storyAreas && !isFurthest);
}

void KxGamePopup_Select_ExploreStage::DrawArea() {
  // The steps below work with this copy, so it has to be taken before any of them.
  m_nAreaIndex = PreLocalStatus::g_SelectStageInfo.nAreaIndex;
  if (const auto area = DataStage_AreaBase::Instance()->GetResource(m_nAreaIndex)) {
    UtilFunction::SetUI_Text(AreaNameText,
                             Format("<color=#6EAAFF>{0}</color> {1}", StageRules::AreaTitle(area->excelData.ui_area_id),
                                    area->excelData.areaname));
    UtilFunction::SetUI_ImageEnabled(m_sMidConttrast, ResManager::GetResSprite(area->excelData.area_bg_img_prefab));
  }
  if (const auto level = DataStage_Difficulty::Instance()->GetResource(UserData::m_nExplore_Difficulty)) {
    m_sTopBG->SetColor(level->cDifficulty_textcolor.WithAlpha(0.7f));
    m_sBottomBG->SetColor(level->cDifficulty_textcolor.WithAlpha(0.5f));
  }
  DrawTabLocks();
  DrawStages();
  DrawRifts();
  // Needs m_nSelectStage and the cards' data from DrawStages.
  DrawSelectStage();
  UpdateArrow();
  DrawStageQuest();
  // Runs after the stages are drawn, as it relies on this area's star count and last reward card.
  Check_FirstStageReward();
}

void KxGamePopup_Select_ExploreStage::DrawRifts() {
  const std::vector<StageRules::AreaRow> rifts = ShownRifts(m_nAreaIndex);
  // Goes through the buttons, not the rifts: buttons without a rift are hidden, and rifts beyond
  // the last button aren't shown.
  for (std::size_t i = 0; i < DetecteList.size(); ++i) {
    UtilFunction::SetUI_ActiveSelf(DetecteList[i], i < rifts.size());
    if (i >= rifts.size()) continue;
    // The button's picture is the leader of the enemies in the rift's first stage.
    const auto leader = StageEnemies::LeaderOf(rifts[i]->excelData.start_stage)->heroBaseData;
    if (leader) UtilFunction::SetUI_ButtonImage(DetecteList[i], ResManager::GetResSprite(leader->excelData.heroIcon));
    if (const auto dungeon = DataStage_Difficulty::Instance()->GetResource(rifts[i]->excelData.area_index))
      DetecteList[i]->object->Get<bl_ToolTipItem>()->Set_Text(dungeon->excelData.difficulty_name);
  }
}

// --- Stages

void KxGamePopup_Select_ExploreStage::DrawStages() {
  const StoryRoad road(m_nAreaIndex);
  // A remembered stage is kept only if it lies on this area's road; otherwise the road's next
  // stage is chosen.
  m_nSelectStage = road.Has(PreLocalStatus::g_SelectStageInfo.nStageIndex())
                       ? PreLocalStatus::g_SelectStageInfo.nStageIndex()
                       : road.next;
  m_nTotalStarCount = road.AllStars();
  m_nClearStarCount = road.stars;
  // Cleared before the loop, so that an area without stages doesn't keep the reward card of the
  // one before.
  First_LastStageItemCard = nullptr;
  for (std::size_t i = 0; i < SelectStageList.size(); ++i) {
    SelectStageCard& card = *SelectStageList[i];
    // Cards beyond the road's end get an empty stop and are updated as well, which replaces what
    // they showed for another area.
    const StoryRoad::Stop stop = i < road.stops.size() ? road.stops[i] : StoryRoad::Stop();
    card.itemShowData = {stop.stage, stop.isLocked,
                         [this](const SelectStageCardShowData& tapped) { CallbackClickItem(tapped); }};
    card.UpdateCardData();
    // Each stop with a stage overwrites the last, so after the loop this is the card of the final
    // stage.
    if (stop.stage > 0) First_LastStageItemCard = card.selectStageCard.sItemCard;
  }
}

void KxGamePopup_Select_ExploreStage::DrawSelectStage() {
  const auto stage = DataStage_StageBase::Instance()->GetResource(m_nSelectStage);
  // Without a stage there is nothing to start: the button goes and the remaining parts are left as
  // they were.
  UtilFunction::SetUI_ActiveSelf(m_sStartBtn, stage != nullptr);
  if (!stage) return;
  for (const Ref<SelectStageCard>& card : SelectStageList)
    UtilFunction::SetUI_ActiveSelf(card->selectStageCard.NextStageEffect,
                                   card->itemShowData.nStageIndex == m_nSelectStage);
  const bool isLocked = StoryRoad::LockOf(*stage) != 0;
  // A locked stage only dims the button and its text. It can still be tapped, and OnButton_Enter
  // then tells why the stage is closed.
  UtilFunction::SetUI_ButtonImage(m_sStartBtn, ResManager::GetResSprite(isLocked ? "bt_n" : "bt_d"));
  m_sStartText->SetAlpha(isLocked ? 0.5f : 1);
  UtilFunction::SetUI_Text(m_StageNameText, stage->excelData.stagename);
  ModeScreens::ShowRewards(RewardList, *stage);
  DrawMissions(*stage);
}

void KxGamePopup_Select_ExploreStage::DrawMissions(const DataStage_StageBaseRow& stage) {
  constexpr Color won = Color::Bytes(0xffac40ff), open = Color::Bytes(0xbdbdbdff);
  // The four lists are read in step, so the shortest sets the limit: with 3 conditions but 2
  // mission texts, only 2 are drawn.
  for (std::size_t i = 0;
       i < std::min({stage.lStageStarRank.size(), MissionList.size(), m_lStarOn.size(), m_lStarOff.size()}); ++i) {
    const bool isWon = StageRules::HasStar(m_nSelectStage, i);
    UtilFunction::SetUI_Text(MissionList[i], StageRules::MissionText(stage.lStageStarRank[i]));
    MissionList[i]->SetColor(isWon ? won : open);
    UtilFunction::SetUI_ActiveSelf(m_lStarOn[i], isWon);
    UtilFunction::SetUI_ActiveSelf(m_lStarOff[i], !isWon);
  }
  // The turn limit is the parameter of the second star condition, so a stage needs at least two of
  // them.
  UtilFunction::SetUI_TextNumber(m_TurnLimitText, stage.lStageStarRank[1].nStageStarRankParam);
}

void KxGamePopup_Select_ExploreStage::CallbackClickItem(const SelectStageCardShowData& card) {
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  // exchange stores the tapped stage and returns the one before. If 5 was chosen, a tap on 7
  // selects 7 and redraws, and another tap on 7 enters it.
  if (std::exchange(m_nSelectStage, card.nStageIndex) == card.nStageIndex)
    OnButton_Enter();
  else
    DrawSelectStage();
}

void KxGamePopup_Select_ExploreStage::OnButton_Enter() {
  const auto stage = DataStage_StageBase::Instance()->GetResource(m_nSelectStage);
  // Leaves before the stage is dereferenced below if no area is found for it.
  if (!StageRules::AreaOf(stage)) return;
  // The lock doubles as the number of the message that explains it; 0 means open.
  if (const std::int32_t lock = StoryRoad::LockOf(*stage))
    Dialogs::ShowMessage(lock);
  else
    ModeScreens::OpenStart(m_nSelectStage, 0);
}

// --- Rewards of the area

void KxGamePopup_Select_ExploreStage::DrawStageQuest() {
  std::vector<DataQuest_Achievement::Row> quests;
  for (const auto& [index, quest] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (quest->excelData.type == static_cast<std::int32_t>(_tagQUESTTYPE::STAGE_QUEST) &&
        quest->excelData.value[0] == m_nAreaIndex)
      quests.push_back(quest);
  // The star total is the divisor for the cards' places below, so the panel is shown only if it is
  // above 0.
  UtilFunction::SetUI_ActiveSelf(m_QuestPanel, !quests.empty() && m_nTotalStarCount > 0);
  if (!m_QuestPanel->Active()) return;

  // This method runs for each area drawn and again after a reward answer, so the old cards have to
  // go before new ones are added.
  m_QuestRewardPanel->DestroyChildren();
  bool hasBigOne = false;
  for (const auto& quest : quests) {
    using enum _tagQUESTSTATUS;
    const std::int32_t stars = quest->excelData.require;
    // A reward already taken outweighs the star count. With 12 stars and nothing taken, a quest
    // for 10 is CLEAR and one for 20 is in PROGRESS.
    const auto status = UserData::dOnceQuestDatas->GetData(quest->excelData.index) ? FINISH
                        : m_nClearStarCount >= stars                               ? CLEAR
                                                                                   : PROGRESS;
    // Only the first CLEAR quest in table order gets the big card. The exchange runs only for
    // CLEAR quests, so others don't use up the place.
    const bool isBig = status == CLEAR && !std::exchange(hasBigOne, true);
    SlotQuestGaugeCard* const card =
        ModeScreens::AddCard(m_QuestRewardPanel, isBig ? m_SlotQuestGaugeCardBig : m_SlotQuestGaugeCard);
    card->SetCardData(quest->excelData.index, status, quest != quests.back(), UtilFunction::GetNumberComma(stars));
    // The card stands where its star count falls on the gauge: 10 of 30 stars puts it at a third
    // of the width. A quest that asks for more than the total stays at the right end.
    const Vec2 place{Clamp01(static_cast<float>(stars) / static_cast<float>(m_nTotalStarCount)), 0};
    card->object->SetAnchors(place, place);
    card->object->SetAnchoredPosition({});
  }
  m_StarGauge->SetMax(static_cast<float>(m_nTotalStarCount));
  m_StarGauge->SetValue(static_cast<float>(m_nClearStarCount));
  UtilFunction::SetUI_Text(m_StarGaugeText, Format("{0:#,0}/{1:#,0}", m_nClearStarCount, m_nTotalStarCount));
}

/// The first visit of an area shows what waits at its end.
void KxGamePopup_Select_ExploreStage::Check_FirstStageReward() {
  constexpr const char* visitsKey = "UserPrefs_StageFirstRewardItem";
  UtilFunction::SetUI_ActiveSelf(First_RewardPanel, false);
  // An area with any star won has been played, so it needs no introduction; without a last reward
  // card there would be nothing to present.
  if (m_nClearStarCount > 0 || !First_LastStageItemCard) return;
  std::vector<std::int32_t> visited;
  UtilFunction::LoadJsonIntList(visitsKey, visited);
  if (std::ranges::count(visited, m_nAreaIndex) > 0) return;
  // The visit is saved before the unlock is checked, so an area first seen before the unlock
  // counts as visited from then on.
  visited.push_back(m_nAreaIndex);
  UtilFunction::SaveJsonListInt(visitsKey, visited);
  if (!UtilFunction::IsStageCleared(StageThatOpens(Unlock::AreaRewards))) return;
  Screens::PopUp("KxGamePopup_FirstStageReward", Value::List{m_nAreaIndex, First_LastStageItemCard}, {},
                 [self = Ref(this)] {
                   // Tested when the callback runs, since by then the screen may be gone or may
                   // have drawn an area without stages.
                   if (!self || !self->First_LastStageItemCard) return;
                   // The effect is moved onto the card of the last stage before it is shown, as
                   // that card's place depends on the area.
                   self->First_UIFX_FinalRewardS->SetPosition(self->First_LastStageItemCard->object->Position());
                   UtilFunction::SetUI_ActiveSelf(self->First_UIFX_FinalRewardS, true);
                   UtilFunction::SetUI_ActiveSelf(self->First_RewardPanel, true);
                 });
}

void KxGamePopup_Select_ExploreStage::OnButtonGameDesc() {
  ModeScreens::ShowHelp(StageMessage::storyHelpTitle, StageMessage::storyHelp);
}

void KxGamePopup_Select_ExploreStage::OnButton_Close() {
  CloseThis();
  // Replaces the track that OnSet started with that of the world map.
  ModeScreens::PlayMusic("bgm_worldmap");
}
