// What a battle has brought, one thing after the other. Each step uses up what it shows, so that the next one finds
// the next thing.
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/stage/StageRules.h"
#include "core/DeviceInput.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/requests/Item.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
// Leads the player through what the battle has brought, as a chain of popups. OnButtonRetryDrawUI
// is its hub: it shows the new level or the first step that finds something, and the end of that
// step calls the hub again, until nothing is left and drawRetry takes over. OpenFollowUp opens the
// popups and keeps isFollowUpOpen_ raised meanwhile, which shuts out further taps. The arena has a
// chain of its own, from the points to the report and then to OnButtonArena, which shows the first
// rewards, may offer to open one of them and finally leaves for an arena screen.
constexpr const char* rewardsPopup = "KxGamePopup_GetItems";
constexpr const char* openingPopup = "KxGamePopup_TutorialStory";

/// The first reward that has a popup of its own: a rune, material or piece, or a hero that is no fairy.
Ptr<InventoryData> OpenTargetOf(const ListInventoryDatas& rewards, std::initializer_list<Ptr<HeroDatas>> newHeroes) {
  using enum _tagITEMTYPE;
  // The order of the list decides, not the kind of item. An item without a row counts as NORMAL
  // and is passed over.
  for (const Ptr<InventoryData>& reward : rewards.Datas) {
    const auto item = DataItem_Item::Instance()->GetResource(reward->ItemID);
    const _tagITEMTYPE type = item ? static_cast<_tagITEMTYPE>(item->excelData.type) : NORMAL;
    if (type == AWAKEN_MATERIAL || type == RUNE || type == HERO_PIECE) return reward;
    if (type != HERO) continue;
    // The item's ISN serves as the key of the hero. A hero that is in none of the given lists is
    // passed over.
    for (const Ptr<HeroDatas>& heroes : newHeroes)
      if (const Ptr<HeroData> hero = heroes->GetData(reward->ISN))
        if (hero->HeroID > 0 && !UtilFunction::IsExceptionHero(hero->HeroID, true, true, true)) return reward;
  }
  return nullptr;
}
}  // namespace

void KxGamePopup_BattleResult::OnButtonRetryDrawUI() {
  // The panel of the new level blocks the hub for as long as it is up, also while WaitLevelUp is
  // still waiting.
  if (!isValidTryTouch || isFollowUpOpen_ || objLevelUp->Active()) return;
  m_bHeroPanelUIStatus = false;
  // Lowered before the panel is shown, so that the next call goes on to the steps below.
  if (std::exchange(isPlayerLevelUp, false)) {
    Start(WaitLevelUp());
    return;
  }
  const StagePlace place = Place();
  if (!place) return SetUI_ActiveSelf(objHomeButtons, true);

  // The || stops at the first step that has opened something, so one call shows one thing and the
  // order here is the order on the screen. In the arena the rewards are left to OnButtonArena.
  const bool hasShown =
      place.Is(AreaModeType::PVPDungeon)
          ? ShowMiniGame()
          : ShowRewards() || ShowOpenedArea() || ShowOpenedContents() || ShowMiniGame() || ShowFoundRift();
  if (hasShown) return;
  // From here on a tap no longer starts the chain.
  isValidTryTouch = false;
  drawRetry();
}

bool KxGamePopup_BattleResult::OpenFollowUp(const std::string& popup, Value data, Step closed) {
  // The false lets the hub try its next step, so a popup that does not exist cannot hold up the
  // chain.
  if (!Scenes::Exists(popup)) {
    UtilFunction::LogWarning("*** Warning KxGamePopup_BattleResult::OpenFollowUp() no popup " + popup);
    return false;
  }
  isFollowUpOpen_ = true;
  // The result's own popup may be gone by the time this one closes, hence the Ref and its test.
  Screens::PopUp(popup, std::move(data), {}, [self = Ref(this), closed] {
    if (!self) return;
    // Lowered before the next step runs; the hub would otherwise return at once and the chain
    // would stop. Without a next step, closing just lets taps through again.
    self->isFollowUpOpen_ = false;
    if (closed) ResultScreens::Then(self.Get(), closed)();
  });
  return true;
}

// --- The player's level

Routine KxGamePopup_BattleResult::WaitLevelUp() {
  constexpr float shortest = 3, longest = 10, withoutMotion = 5;
  // A level without a row shows 0.
  const auto actionPoints = [](std::int32_t level) {
    const auto row = DataMain_PlayerLv::Instance()->GetResource(level);
    return std::to_string(row ? row->excelData.MaxAP : 0);
  };
  const std::int32_t level = UserData::sCharacterData->GetPlayerLevel();
  SetUI_Text(LevelUp_PlayerLv, std::to_string(level));
  SetUI_Text(LevelUp_Ap_After, actionPoints(level));
  SetUI_Text(LevelUp_Ap_Before, actionPoints(level - 1));
  SetUI_ActiveSelf(objLevelUp, true);
  SetUI_ActiveSelf(LevelUp_Tourch, false);
  Sound::Play("LVL_up_user");
  // A motion of 1 second still waits 3, one of 12 seconds waits 10, and without an animator it is
  // 5.
  co_await Seconds(aniResultLevelUp ? Clamp(aniResultLevelUp->StateLength(), shortest, longest) : withoutMotion);

  SetUI_ActiveSelf(LevelUp_Tourch, true);
  m_bLevelUpUIStatus = true;
  // With a button the player closes the panel. Without one nothing could, and the hub would stay
  // blocked, so the routine closes it itself.
  if (objLevelUp->Find<Button>(Search::ActiveOnly)) co_return;
  UtilFunction::LogError("*** Error , name=" + UtilFunction::LogComponentName(this) + "::WaitLevelUp() -> no Button");
  OnButtonLevelUp();
}

void KxGamePopup_BattleResult::OnButtonLevelUp() {
  m_bLevelUpUIStatus = false;
  // Must come before the call, as the hub does nothing while this panel is active.
  SetUI_ActiveSelf(objLevelUp, false);
  OnButtonRetryDrawUI();
}

// --- The steps. True: there was something to show

bool KxGamePopup_BattleResult::ShowRewards() {
  if (m_lRewardInventory->Datas.empty()) return false;
  return OpenFollowUp(rewardsPopup,
                      Value::List{m_lRewardInventory, ResManagerMessage::GetMsg(ResultMessage::rewardTitle), Value(),
                                  OpenTargetOf(*m_lRewardInventory, {m_mFirstClearRewardHeros, m_mRewardHeros}), true},
                      &KxGamePopup_BattleResult::OnRewardsShown);
}

void KxGamePopup_BattleResult::OnRewardsShown() {
  // Emptied only now because the popup was given this very list. If it stayed full, ShowRewards
  // would open the same popup again.
  m_lRewardInventory->Datas.clear();
  OnButtonRetryDrawUI();
}

bool KxGamePopup_BattleResult::ShowOpenedArea() {
  constexpr std::int32_t firstTold = 2, lastTold = 8;
  // A reference, so that the exchange below clears the stored number itself. Numbers outside 2 to
  // 8 are left as they are.
  std::int32_t& area = PreLocalStatus::g_SelectStageInfo.Open_Next_AreaID;
  if (area < firstTold || area > lastTold) return false;
  // The rift that opens the rifts is given to everybody: no news for the chat.
  const auto rifts = DataStage_AreaBase::Instance()->GetResource(AreaIndex::rift);
  if (rifts && rifts->excelData.prev_stage == m_sBattleResultData->nStageIndex) isOpenRiftBroadCast = false;
  Sound::Play("POPUP_open_area");
  // For area 3 the name is TutorialStory_Open_Area3, and the stored number becomes 0, so the next
  // call finds nothing here.
  return OpenFollowUp(openingPopup, Value::List{Format("TutorialStory_Open_Area{0}", std::exchange(area, 0)), Value()},
                      &KxGamePopup_BattleResult::OnButtonRetryDrawUI);
}

bool KxGamePopup_BattleResult::ShowOpenedContents() {
  std::int32_t& contents = PreLocalStatus::g_SelectStageInfo.Open_Contents_Mode;
  if (contents < 1) return false;
  Sound::Play("POPUP_open_area");
  return OpenFollowUp(openingPopup, Value::List{Format("UIFX_Open_Contents_{0}", std::exchange(contents, 0)), Value()},
                      &KxGamePopup_BattleResult::OnButtonRetryDrawUI);
}

bool KxGamePopup_BattleResult::ShowMiniGame() {
  // The id is read here but not cleared: the hub gets past this step once it is no longer above 0.
  return UserData::sCharacterData->sMinGameData->nMiniGameRewardID > 0 &&
         OpenFollowUp("KxGamePopup_MiniGame_ElementalMatching", {}, &KxGamePopup_BattleResult::OnButtonRetryDrawUI);
}

bool KxGamePopup_BattleResult::ShowFoundRift() {
  constexpr std::int32_t mostVibrations = 3;
  RiftDungeonData& rift = *UserData::m_sFindRiftDungeonData;
  if (rift.AreaIndex < 1) return false;
  const bool isRepeating = StageRules::IsRepeating();
  m_nRepeatWarCheckOpenRiftDungeon = isRepeating ? rift.AreaIndex : 0;
  m_nRepeatWarCheckOpenRiftRID = isRepeating ? rift.RID : 0;
  // Outside a series the ways on are drawn first and the popup lies over them, with no step after
  // it. In a series drawRetry waits until the popup has closed.
  if (!isRepeating) {
    drawRetry();
  } else if (ResultRules::Series().nRiftAlarm > 0) {
    UtilFunction::Vibrate();
    // A configured 5 becomes 3, a configured 2 stays 2.
    m_AddOpenRiftVibrateCount = std::min(mostVibrations, DataMain_Config::GetConfigInt("c_add_vibration_count"));
  }
  // Filled before the next line sets the area and RID to 0, which keeps the same rift from being
  // told twice.
  const Value::List news{rift.AreaIndex, rift.FinderCSN,      rift.FinderName, rift.RID, rift.RunoutTime,
                         true,           isOpenRiftBroadCast, false,           Value()};
  rift.AreaIndex = rift.RID = 0;
  return OpenFollowUp("KxGamePopup_OpenRiftDungeon", news,
                      isRepeating ? &KxGamePopup_BattleResult::drawRetry : nullptr);
}

// --- The arena: points, report, rewards, and back to it

void KxGamePopup_BattleResult::OpenArenaPoints() {
  const GameManager* const battle = GameManager::GetInstance();
  // Without a battle object the points are shown from a blank report.
  const ArenaReportData report = battle ? *battle->m_sArenaReportData : ArenaReportData();
  // The list of rewards contains the first rewards too: of 50 gems with 20 among the first
  // rewards, 30 are shown here.
  const auto sum = [this](_tagITEMID item) {
    // What the stars earn is shown by itself, afterwards.
    return ResultRules::SumOf(*m_lRewardInventory, static_cast<std::int32_t>(item)) -
           ResultRules::SumOf(*m_lFirstClearRewardInventory, static_cast<std::int32_t>(item));
  };
  OpenFollowUp("KxGamePopup_Arena_Point_Result",
               Value::List{UserData::sCurrentBattleMatchUserData.Get(), m_sBattleResultData->eResult,
                           report.aGetArenaPoint[0], report.aGetArenaPoint[1], sum(_tagITEMID::HONORPOINT),
                           sum(_tagITEMID::GEM), report.nAddDefenseBuffArenaPoint, m_nRewardArenaStar},
               &KxGamePopup_BattleResult::OpenArenaReport);
}

void KxGamePopup_BattleResult::OpenArenaReport() {
  SetUI_ActiveSelf(PVPModeBlackBGPanel, true);
  const GameManager* const battle = GameManager::GetInstance();
  // Without a battle object or without the popup the report is skipped and the way back to the
  // arena goes on. The order of the test also keeps battle from being used when it is null.
  if (!battle ||
      !OpenFollowUp("KxGamePopup_Arena_Report",
                    Value::List{UserData::sCurrentBattleMatchUserData.Get(), battle->m_sArenaReportData, Value()},
                    &KxGamePopup_BattleResult::ReturnToArena))
    ReturnToArena();
}

// OpenFollowUp takes steps that return nothing, so the routine is started through this one.
void KxGamePopup_BattleResult::ReturnToArena() { Start(OnButtonArena(0)); }

/// Begins anew after each popup that it opens.
Routine KxGamePopup_BattleResult::OnButtonArena(float fWaitTime) {
  constexpr std::int32_t quickRank = 1;
  if (fWaitTime > 0) co_await Seconds(fWaitTime);
  while (isUseItem_ButtonArena && Screens::IsSceneActive("KxGamePopup_GetRune")) co_await NextFrame();
  // The wait above is meant for the pass after a box was used: the rune popup has to close before
  // anything else opens. Later passes go straight on.
  isUseItem_ButtonArena = false;
  if (ShowArenaRewards()) co_return;
  // ShowArenaRewards picks this item, so the question comes in the pass after the rewards were
  // seen. Both answers clear it, which lets a later pass reach the exit below.
  if (m_RewardUseItem_InventoryData) {
    ResultScreens::Ask(ResultMessage::useNow, ResultScreens::Then(this, &KxGamePopup_BattleResult::UseArenaReward),
                       ResultScreens::Then(this, &KxGamePopup_BattleResult::KeepArenaReward));
    co_return;
  }
  co_await NextFrame();
  if (UserData::sCurrentBattleMatchUserData->nMatchSlot != 0)
    ResultScreens::LeaveFor("KxGameScreen_Arena_ExploreStage");
  else
    ResultScreens::LeaveFor("KxGameScreen_Arena_DefenseLobby", quickRank);
}

bool KxGamePopup_BattleResult::ShowArenaRewards() {
  constexpr std::int32_t runeBox = 905101, fineRuneBox = 905102;
  const auto rewards = Make<ListInventoryDatas>();
  // The exchange empties the member at once. The next pass therefore finds both lists empty, and
  // the false below lets OnButtonArena move on.
  for (const Ptr<InventoryData>& hero : std::exchange(m_lFirstClearHeroRewardInventory.Datas, {}))
    rewards->Datas.push_back(UtilFunction::FieldDeepClone(hero));
  for (const Ptr<InventoryData>& item : std::exchange(m_lFirstClearRewardInventory->Datas, {})) {
    rewards->Datas.push_back(UtilFunction::FieldDeepClone(item));
    // Only the first box in the list is kept for the question, as there is room for one.
    if (!m_RewardUseItem_InventoryData && (item->ItemID == runeBox || item->ItemID == fineRuneBox))
      m_RewardUseItem_InventoryData = UtilFunction::FieldDeepClone(item);
  }
  if (rewards->Datas.empty()) return false;
  // Stable, so items with the same id keep their order, with those from the hero list first.
  std::ranges::stable_sort(rewards->Datas, {}, [](const Ptr<InventoryData>& item) { return item->ItemID; });
  return OpenFollowUp(rewardsPopup,
                      Value::List{rewards, ResManagerMessage::GetMsg(ResultMessage::arenaRewards), Value(),
                                  OpenTargetOf(*rewards, {m_mRewardHeros}), true},
                      &KxGamePopup_BattleResult::ReturnToArena);
}

void KxGamePopup_BattleResult::UseArenaReward() {
  // Taken out of the member before it is sent, so that OnButtonArena does not ask about the same
  // box again.
  const Ptr<InventoryData> box = std::exchange(m_RewardUseItem_InventoryData, nullptr);
  isUseItem_ButtonArena = true;
  if (box) Net::SendPacket_ItemUse(*box);
  SetUI_ActiveSelf(objHomeButtons, true);  // a way on, should no answer come
}

void KxGamePopup_BattleResult::KeepArenaReward() {
  constexpr float afterDialog = 0.05f;
  Dialogs::ShowToast(ResultMessage::keptInBag);
  // Cleared before OnButtonArena runs again, which would otherwise repeat the question.
  m_RewardUseItem_InventoryData = nullptr;
  Start(OnButtonArena(afterDialog));
}
