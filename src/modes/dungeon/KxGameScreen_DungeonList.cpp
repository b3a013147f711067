/*
 * Runs the screen on which a dungeon and one of its floors are chosen and started. Tabs, dungeon
 * cards and floor cards each change g_SelectStageInfo first and then rebuild what depends on it:
 * dungeons, then floors, then the info panel. That order is needed because each list may replace a
 * missing choice with a default that the next step reads. The start button is also redrawn on its
 * own when the dungeon list calls for it.
 */
#include "modes/dungeon/KxGameScreen_DungeonList.h"

#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/dungeon/DungeonList.h"
#include "modes/dungeon/DungeonStageCard.h"
#include "modes/dungeon/DungeonStageList.h"
#include "modes/dungeon/SelectDungeonCard.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "net/records/Tower.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGameScreen_DungeonList);

namespace {
// No row counts as not sharing, so the tabs stay hidden for an unknown root.
bool SharesScreen(const StageRules::AreaRow& family) {
  return family &&
         (family->eAreaModeType == AreaModeType::RiftDungeon || family->eAreaModeType == AreaModeType::SpecialDungeon);
}

// Every tab but Speacial leads to the rifts.
std::int32_t FamilyOfTab(_tagDUNGEON_TYPE tab) {
  return tab == _tagDUNGEON_TYPE::Speacial ? AreaIndex::special : AreaIndex::rift;
}
}  // namespace

void KxGameScreen_DungeonList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_DungeonList, m_DungeonStageList, m_TabMenu, UI_HeroSkeloBase, TabPanel, DungeonListPanel, InfoPanel,
         EmptyPanel, rewardPanel, m_Main_Item_Effect, BossPanel);
  FIELDS(f, DungeonText, DungeonBossName, DungeonModeName, DungeonInfoName, ButtonStartText, rewardCount, DungeonBG,
         rewardIcon, BossPicture);
  FIELDS(f, ButtonAwaken, ButtonHeroPiece, ButtonAlarm, ButtonStart, BossView, lSlotItmeList);
  CALLS(f, OnClick_ButtonStart, OnClickDungeonInfo, OnClick_ButtonAlarm, OnClick_ButtonAwaken, OnClick_ButtonHeroPiece,
        OnButtonGameDesc);
}

void KxGameScreen_DungeonList::OnCreate() {
  RvController::OnCreate();
  m_TabMenu.Bind(this, [this](std::int32_t tab) { OnTab(tab); });
  m_DungeonList->callbackClickHandler = [this](const auto& dungeon) { CallbackClickItem(dungeon); };
  // The list can call this without a click, so the button follows its current state; the toast
  // appears only if it is the selected rift that has run out.
  m_DungeonList->redrawStartButtonHandler = [this] {
    DrawStartButton();
    if (StageRules::HasRunOut(SelectedRift())) Dialogs::ShowToast(StageMessage::closed);
  };
  // MakeStageList copies this handler into each floor's record, so it must be set before the first
  // list is made.
  m_DungeonStageList->callbackClickHandler = [this](const auto& floor) { CallbackClickStageItem(floor); };
}

void KxGameScreen_DungeonList::OnEnable() {
  constexpr float belowTabs = -140, belowTitle = -70;
  RvController::OnEnable();
  ModeScreens::TellMenu(object->Name());
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  const auto family = DataStage_AreaBase::Instance()->GetResource(selected.nAreaRootIndex);
  const bool hasTabs = SharesScreen(family);
  UtilFunction::SetUI_ActiveSelf(ButtonAlarm, hasTabs);
  UtilFunction::SetUI_ActiveSelf(TabPanel, hasTabs);
  // Only the upper edge moves: with tabs the list begins 70 units lower to leave room for them.
  DungeonListPanel->SetOffsetMax({DungeonListPanel->OffsetMax().x, hasTabs ? belowTabs : belowTitle});
  if (hasTabs) {
    const auto tab =
        family->eAreaModeType == AreaModeType::SpecialDungeon ? _tagDUNGEON_TYPE::Speacial : _tagDUNGEON_TYPE::Rift;
    m_TabMenu.Select(static_cast<std::int32_t>(tab));
    // The root may name a single special dungeon instead of the family. That one becomes the
    // selected dungeon, and this has to happen before the next line replaces the root with the
    // family's index.
    if (StageRules::IsSpecialDungeonOpen(selected.nAreaRootIndex))  // one of them was asked for
      selected.nAreaIndex = selected.nAreaRootIndex;
    selected.nAreaRootIndex = FamilyOfTab(tab);
  }
  InitDraw();
  // Cleared on each showing, so that a later hide for another reason brings the map's music back.
  isGoStartKey = false;
}

void KxGameScreen_DungeonList::OnDisable() {
  RvController::OnDisable();
  // Left alone when the start popup takes over, since that has its own music, and while the
  // program is closing.
  if (!isGoStartKey && !UtilFunction::isShuttingDown()) ModeScreens::PlayMusic("bgm_worldmap");
}

void KxGameScreen_DungeonList::OnTab(std::int32_t tab) {
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaRootIndex = FamilyOfTab(static_cast<_tagDUNGEON_TYPE>(tab));
  // Dungeon and floor belong to the tab just left; with 0 in both the lists choose anew.
  selected.nAreaIndex = 0;
  selected.nStageIndex(0);
  InitDraw();
}

void KxGameScreen_DungeonList::InitDraw() {
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  const auto family = DataStage_AreaBase::Instance()->GetResource(selected.nAreaRootIndex),
             dungeon = DataStage_AreaBase::Instance()->GetResource(selected.nAreaIndex);
  // A dungeon of another mode, left from an earlier visit, would not be among those listed, so it
  // is dropped and the list selects its default.
  if (family && dungeon && dungeon->eAreaModeType != family->eAreaModeType) selected.nAreaIndex = 0;
  if (family) UtilFunction::SetUI_Text(DungeonModeName, family->excelData.areaname);
  m_DungeonList->MakeDungeonList();
  // Has to follow MakeDungeonList: only then does SelectedRift speak of the dungeon now selected.
  m_DungeonStageList->MakeStageList(SelectedRift());
  DrawDungeonInfo();
}

// Null both when no dungeon is selected and when the selected one is not a rift.
Ptr<RiftDungeonData> KxGameScreen_DungeonList::SelectedRift() const {
  const auto dungeon = m_DungeonList->GetSelectDungeon();
  return dungeon ? dungeon->sRiftDungeonData : nullptr;
}

void KxGameScreen_DungeonList::CallbackClickItem(const Ptr<SelectDungeonCardShowData>& dungeon) {
  // The dungeon already checked is left as it is, which also keeps the floor chosen in it.
  if (dungeon->bCheck || !DataStage_AreaBase::Instance()->GetResource(dungeon->nDifficulty)) return;
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaIndex = dungeon->nDifficulty;
  // 0 stands for no rift, so the RID of an earlier one does not linger.
  selected.nRID = dungeon->sRiftDungeonData ? dungeon->sRiftDungeonData->RID : 0;
  // Must precede MakeStageList, which would otherwise keep the old floor if it fell within the new
  // dungeon's range.
  selected.nStageIndex(0);
  m_DungeonList->Check(dungeon);
  m_DungeonStageList->MakeStageList(dungeon->sRiftDungeonData);
  DrawDungeonInfo();
}

void KxGameScreen_DungeonList::CallbackClickStageItem(const Ptr<DungeonStageShowData>& floor) {
  if (floor->m_bSelect) return;
  PreLocalStatus::g_SelectStageInfo.nStageIndex(floor->nStageIndex);
  // The selection mark is stored in each floor's record, so moving it means making the list again.
  // ChooseStage has the last word: if the rift has run out meanwhile, the first floor is selected
  // instead.
  m_DungeonStageList->MakeStageList(floor->sRiftDungeonData);
  DrawDungeonInfo();
}

// --- Drawing

void KxGameScreen_DungeonList::DrawDungeonInfo() {
  const auto dungeon = DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  UtilFunction::SetUI_ActiveSelf(InfoPanel, dungeon != nullptr);
  UtilFunction::SetUI_ActiveSelf(EmptyPanel, !dungeon);
  // Called before the return so that without a dungeon the figure is requested for hero 0 and the
  // last one does not stay.
  FindHeroSkelo();
  if (!dungeon) return;
  // The map's music serves as the fallback for a dungeon that has none.
  ModeScreens::PlayMusic(StageRules::MusicOf(dungeon->excelData.area_index, "bgm_worldmap"));
  DrawButtons(dungeon->eAreaModeType);
  // The floor is the one that MakeStageList stored, so the list must be made before this runs.
  if (const auto stage =
          DataStage_StageBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nStageIndex())) {
    ModeScreens::ShowRewards(lSlotItmeList, *stage);
    DrawBoss(*stage);
  }
  DrawStartButton();
}

void KxGameScreen_DungeonList::DrawButtons(AreaModeType mode) {
  UtilFunction::SetUI_ActiveSelf(ButtonAwaken, mode == AreaModeType::AwakenDungeon);
  UtilFunction::SetUI_ActiveSelf(ButtonHeroPiece, mode == AreaModeType::RiftDungeon);
  UtilFunction::SetUI_ActiveSelf(m_Main_Item_Effect, mode == AreaModeType::RuneDungeon);
  const auto rift = SelectedRift();
  UtilFunction::SetUI_Text(
      DungeonInfoName,
      rift ? ResManagerMessage::GetMsg(StageMessage::riftEntries, rift->TotalEnterCount)
           : ResManagerMessage::GetMsg(mode == AreaModeType::SpecialDungeon ? StageMessage::openingTimes
                                                                            : StageMessage::statistics));
}

void KxGameScreen_DungeonList::DrawBoss(const DataStage_StageBaseRow& stage) {
  // Looks only at the round numbered roundgroup_vol. If several of its enemies are bosses the last
  // one is shown; if none is, the panel is hidden.
  Ptr<HeroShowData> boss;
  for (const Ptr<HeroShowData>& enemy : StageEnemies::OfRound(stage, stage.excelData.roundgroup_vol))
    if (StageEnemies::IsBoss(stage, *enemy)) boss = enemy;
  UtilFunction::SetUI_ActiveSelf(BossPanel, boss != nullptr);
  ModeScreens::ShowModel(BossView, BossPicture, boss);
  if (boss) UtilFunction::SetUI_Text(DungeonBossName, boss->heroBaseData->excelData.name);
}

/// With the reward for the first clear, as long as it can be won.
void KxGameScreen_DungeonList::DrawStartButton() {
  const auto dungeon = DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  if (!dungeon) return;
  const auto rift = SelectedRift();
  const bool isShut = dungeon->eAreaModeType == AreaModeType::SpecialDungeon &&
                      !StageRules::IsSpecialDungeonOpen(dungeon->excelData.area_index);
  // A rift that has run out gets empty entries instead of a lookup by its RID. They say nothing
  // about the rift being over, which is why mayStart asks HasRunOut again.
  const StageRules::Entries entries =
      StageRules::HasRunOut(rift) ? StageRules::Entries() : StageRules::EntriesOf(dungeon, rift ? rift->RID : 0);
  const bool mayStart = !isShut && !StageRules::HasRunOut(rift) && !entries.AreUsedUp();
  UtilFunction::SetUI_Text(ButtonStartText, entries.StartCaption());
  UtilFunction::SetUI_ButtonInteractable(ButtonStart, mayStart);

  const auto stage = DataStage_StageBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nStageIndex());
  // An id and a count above 0 are both needed, and a cleared stage no longer offers the reward.
  const bool hasReward = stage && stage->excelData.first_reward_id > 0 && stage->excelData.first_reward_count > 0 &&
                         !UtilFunction::IsStageCleared(stage->excelData.Index);
  // Also hidden while the dungeon cannot be started, even if the reward is still to be won.
  UtilFunction::SetUI_ActiveSelf(rewardPanel, mayStart && hasReward);
  // Past this point stage is not null, as hasReward includes that check.
  if (!hasReward) return;
  UtilFunction::SetUI_Text(rewardCount, std::to_string(stage->excelData.first_reward_count));
  if (const auto item = DataItem_Item::Instance()->GetResource(stage->excelData.first_reward_id))
    UtilFunction::SetUI_ImageEnabled(rewardIcon, ResManager::GetResSprite(item->excelData.icon));
}

void KxGameScreen_DungeonList::FindHeroSkelo() {
  const auto area = DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  // The difficulty table is keyed by the area's index. It is asked only when the area exists, so a
  // dungeon found here guarantees that area can be read below.
  const auto dungeon =
      area ? DataStage_Difficulty::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex) : nullptr;
  // The figure is the leader of the dungeon's first floor, so it does not change with the selected
  // floor.
  UtilFunction::FindHeroSkelo(UI_HeroSkeloBase,
                              dungeon ? StageEnemies::LeaderOf(area->excelData.start_stage)->HeroID : 0);
  if (!dungeon) return;
  UtilFunction::SetUI_Text(DungeonText, dungeon->excelData.difficulty_desc);
  UtilFunction::SetUI_ImageEnabled(DungeonBG, ResManager::GetResSprite(dungeon->excelData.difficulty_bg_prefab));
}

// --- Buttons

void KxGameScreen_DungeonList::OnClick_ButtonStart() {
  const auto rift = SelectedRift();
  // The rift can run out after the button was last drawn, so the click checks once more.
  if (StageRules::HasRunOut(rift)) return Dialogs::ShowMessage(StageMessage::closed);
  // Set before the start popup opens, because OnDisable reads it as this screen is hidden.
  isGoStartKey = true;
  ModeScreens::OpenStart(PreLocalStatus::g_SelectStageInfo.nStageIndex(), rift ? rift->RID : 0);
}

void KxGameScreen_DungeonList::OnClickDungeonInfo() {
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  const auto dungeon = m_DungeonList->GetSelectDungeon();
  const auto area = dungeon ? DataStage_AreaBase::Instance()->GetResource(dungeon->nDifficulty) : nullptr;
  if (!area) return;
  // Special dungeons open the list of events and rifts ask for their users; only the rest go on to
  // the statistics.
  if (area->eAreaModeType == AreaModeType::SpecialDungeon) return Screens::PopUp("KxGamePopup_BuffEvent");
  if (dungeon->sRiftDungeonData) return Net::SendPacket_RiftUserList(dungeon->sRiftDungeonData->RID);
  // A request that was sent brings the numbers later. Otherwise they are at hand and the popup can
  // open now.
  if (Net::SendPacket_StageClear_HeroDeck_Stats(selected.nStageIndex(), UserData::sTowerStageData->nTowerCurrentMonth))
    return;
  // The popup draws from these two values, so they are set before it opens.
  selected.nStatsAreaIndex = selected.nAreaIndex;
  selected.nStatsStageIndex = selected.nStageIndex();
  Screens::PopUp("KxGamePopup_StageClearHeroDeckStats");
}

// This button is shown only with the tabs, by OnEnable; the next two depend on the selected
// dungeon's mode, by DrawButtons.
void KxGameScreen_DungeonList::OnClick_ButtonAlarm() { Screens::PopUp("KxGamePopup_RiftDungeonAlarm"); }

void KxGameScreen_DungeonList::OnClick_ButtonAwaken() { Screens::PopUp("KxGamePopup_AwakenResourceList"); }

void KxGameScreen_DungeonList::OnClick_ButtonHeroPiece() { Screens::PopUp("KxGamePopup_HeroPiece"); }

void KxGameScreen_DungeonList::OnButtonGameDesc() {
  // The same help serves all modes of this screen.
  ModeScreens::ShowHelp(StageMessage::dungeonHelpTitle, StageMessage::dungeonHelp);
}
