/*
 * Shows how many rounds a dungeon run cleared, then presents its rewards one popup after another
 * and leaves for the guild dungeon screen. OnSet reads the payload and draws it, and WaitResult
 * unlocks the tap after a delay. The tap starts a chain: ShowNextFirstReward is called again as
 * its popup closes until its list is empty, then OnButtonMoveGuildDungeon goes through the other
 * rewards in the same way.
 */
#include "battle/results/modes/KxGamePopup_Guild_Dungeon_BattleResult.h"

#include <algorithm>

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/RewardShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_Guild_Dungeon_BattleResult);

void KxGamePopup_Guild_Dungeon_BattleResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, StageNameText, ClearRoundText, NewRecordPanel, heroSkeloBase, TouchText, ResultAni);
  CALLS(f, OnButtonRetryDrawUI);
}

void KxGamePopup_Guild_Dungeon_BattleResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  auto result = Make<BattleResultData>();
  m_lRewardInventory = Make<ListInventoryDatas>();
  m_lFirstClearRewardInventory = Make<ListInventoryDatas>();
  m_bNewRecord = m_bEndGuildDungeon = false;
  PayloadReader(this, data)
      .Needs(result)
      .Needs(m_lRewardInventory)
      .Needs(m_lFirstClearRewardInventory)(m_bNewRecord)(m_bEndGuildDungeon);
  // DrawUI reads both flags as well as the result, so the payload has to be read before it.
  DrawUI(*result);
  ResultScreens::StopLobbyMusic();
}

void KxGamePopup_Guild_Dungeon_BattleResult::DrawUI(const BattleResultData& result) {
  Sound::Play("ARENA_result");
  if (const StagePlace place(result.nStageIndex); place)
    UtilFunction::SetUI_Text(StageNameText, place.area->excelData.areaname);
  if (m_bEndGuildDungeon) Dialogs::ShowToast(ResultMessage::guildDungeonOver);
  ResultAni->Play("UIFX_Guild_result");

  // Takes the first filled slot of the team as the hero to show. The array must hold at least
  // duelSlots entries, as first() doesn't check; with no filled slot a null hero is passed on.
  const auto team = std::span(result.aMyHeroData->aUnitDatas).first(ResultScreens::duelSlots);
  const auto first = std::ranges::find_if(team, [](const EndGameHeroUnitData& unit) { return unit.nUnitIndex > 0; });
  ResultScreens::FindHeroSkelo(
      heroSkeloBase, first != team.end() ? NetworkModule::UserData::dHeroDatas->GetData(first->nHSN) : nullptr);

  const bool hasWonLast = result.eResult == _tagGAME_RESULT_TYPE::WIN;  // else the run ended within its round
  // A round counts only once it is won: a win in round 5 shows 5, a defeat there shows 4. A defeat
  // in round 1 gives 0 and skips the sound.
  const std::int32_t cleared = std::max(1, result.nRound) - (hasWonLast ? 0 : 1);
  if (cleared > 0) Sound::Play("ARENA_result_point");
  ResultScreens::CountUp(ClearRoundText, 0, cleared);
  UtilFunction::SetUI_ActiveSelf(NewRecordPanel, m_bNewRecord);
  Start(WaitResult());
}

Routine KxGamePopup_Guild_Dungeon_BattleResult::WaitResult() {
  co_await Seconds(ResultScreens::touchLockSeconds);
  isValidTryTouch = true;
  UtilFunction::SetUI_ActiveSelf(TouchText, true);
}

/// One tap is all it takes: each popup brings the next as it closes.
void KxGamePopup_Guild_Dungeon_BattleResult::OnButtonRetryDrawUI() {
  // Tests and clears the flag in one step, so a second tap or the back key can't start a second
  // chain on the same list.
  if (!std::exchange(isValidTryTouch, false)) return;
  UtilFunction::SetUI_ActiveSelf(TouchText, false);
  ShowNextFirstReward();
}

void KxGamePopup_Guild_Dungeon_BattleResult::ShowNextFirstReward() {
  std::vector<Ptr<InventoryData>>& left = m_lFirstClearRewardInventory->Datas;
  if (left.empty()) return OnButtonMoveGuildDungeon();
  const auto reward = Make<RewardShowData>();
  reward->sInventoryData = left.front();
  reward->sGetMessage = ResManagerMessage::GetMsg(ResultMessage::firstRoundReward);
  reward->nFirstItem = reward->nLongEffect = 1;
  // The entry has to go before the popup closes, or the next call would show the same reward
  // again.
  left.erase(left.begin());
  Screens::PopUp("KxGamePopup_GetRune", Value::List{reward, true, Value()}, {},
                 ResultScreens::Then(this, &KxGamePopup_Guild_Dungeon_BattleResult::ShowNextFirstReward));
}

void KxGamePopup_Guild_Dungeon_BattleResult::OnButtonMoveGuildDungeon() {
  // A false result means that no popup will call back, so the screen is left here.
  if (!ResultScreens::HandOver(
          *m_lRewardInventory, ResultMessage::roundRewards,
          ResultScreens::Then(this, &KxGamePopup_Guild_Dungeon_BattleResult::OnButtonMoveGuildDungeon)))
    ResultScreens::LeaveForGuild("KxGameScreen_Guild_Dungeon");
}
