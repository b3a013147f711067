// What the server grants for a raid.
#include <algorithm>

#include "battle/flow/session/ResultSteps.h"
#include "battle/model/GameManager.h"
#include "cards/rules/ItemPopups.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/requests/BattleAnswers.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "ui/stack/Screens.h"

namespace {
// Feeds one finished raid into the quest counters in three steps: the entry itself, the quests for
// the boss's element, and the quests that ask for heroes of a certain element in the deck.
void CountRaid(const stResData_Area& area, const BossRaidResultData& raid, const HeroDatas& deck) {
  using enum _tagQUESTCATEGORY;
  constexpr struct {
    eHeroElement boss;
    _tagQUESTCATEGORY enter, score;
  } bosses[] = {{eHeroElement::WATER, BOSSRAID_WATER_ENTER, BOSSRAID_WATER_SCORE},
                {eHeroElement::FIRE, BOSSRAID_FIRE_ENTER, BOSSRAID_FIRE_SCORE},
                {eHeroElement::TREE, BOSSRAID_TREE_ENTER, BOSSRAID_TREE_SCORE}};
  constexpr std::pair<eHeroElement, _tagQUESTCATEGORY> companies[] = {{eHeroElement::LIGHT, BOSSRAID_LIGHT_HERO_SCORE},
                                                                      {eHeroElement::DARK, BOSSRAID_DARK_HERO_SCORE}};
  // Quests ask either for the mode or for one area of it.
  Net::AddQuestValueData(BOSSRAID_ENTER_TOTAL, area.mode, 0, 0, 1, 0);
  Net::AddQuestValueData(BOSSRAID_ENTER_TOTAL, 0, area.area_index, 0, 1, 0);
  for (const auto& [boss, enter, score] : bosses) {
    // A boss of an element outside the table, such as LIGHT, matches no row and counts only
    // towards the total entries and the deck quests below.
    if (raid.nDungeonElement != static_cast<std::int32_t>(boss)) continue;
    Net::CountQuest(enter);
    ResultSteps::RaiseQuest(score, raid.nDungeonScore);
  }
  for (const auto& [element, quest] : companies) {
    // Heroes without a base row have no known element and are left out of the count.
    const auto heroes = static_cast<std::int32_t>(std::ranges::count_if(deck.Datas, [&](const auto& entry) {
      return entry.second->heroBaseData && entry.second->heroBaseData->heroElementType == element;
    }));
    // With two LIGHT heroes, no DARK ones and a score of 5000, the LIGHT quest is set with 5000
    // and 2, once by mode and once by area, while the DARK quest stays untouched.
    if (heroes == 0) continue;
    Net::SetQuestValueData(quest, area.mode, 0, 1, raid.nDungeonScore, heroes, false);
    Net::SetQuestValueData(quest, 0, area.area_index, 1, raid.nDungeonScore, heroes, false);
  }
}
}  // namespace

// Takes the server's answer in a fixed order: check it, read it, keep its parts in members, pass
// heroes and items on to the player's data, count quests, then open the result. A refused answer
// returns before anything has changed.
void GameManager::OnResponseBossRaidResult(InPacket& iPacket) {
  if (!ResultSteps::IsAccepted(iPacket, ResultSteps::WayOut::Home)) return;
  BattleAnswers::BossRaid answer;
  iPacket(answer);
  m_bResultTaken = true;
  ResultSteps::Vibrate();
  sBattleResultData = answer.result;
  mHeroDatas = answer.deck;
  lListStageResultRewardDatas = answer.rewards;
  dAddHeroDatas = answer.rewardHeroes;

  ResultSteps::TakeHeroes(*mHeroDatas);
  // The level quests need the hero's base row, so a hero without one is passed over.
  for (const auto& [hsn, hero] : mHeroDatas->Datas)
    if (hero->heroBaseData) Net::CountHeroLevel(*hero);
  ResultSteps::TakeItems(*answer.rewards);
  UtilFunction::SendGetRareItem(_tagChatItemGetType::AREAMODE_BOSS_RAID, {answer.rewards});
  ResultSteps::TakeHeroes(*dAddHeroDatas);
  *NetworkModule::UserData::dBossRaidDungeonDatas = answer.bestScores;

  // If the stage or its area has no row, the quests are skipped, but the rewards are already
  // stored and the result still opens.
  const auto stage = DataStage_StageBase::Instance()->GetResource(sBattleResultData->nStageIndex);
  if (const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr)
    CountRaid(area->excelData, answer.score, *mHeroDatas);
  GoBossRaidBattleResult();
}

void GameManager::GoBossRaidBattleResult() {
  // The popup gets its values by position, so the order of this list is part of the agreement with
  // it.
  Screens::PopUp("KxGamePopup_BossRaid_BattleResult", Value::List{sBattleResultData, lListStageResultRewardDatas});
}
