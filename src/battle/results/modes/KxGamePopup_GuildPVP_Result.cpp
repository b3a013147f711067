/*
 * Shows the outcome of an attack in a guild war: the damage in percent, the points earned, the
 * health the defence has left and its line-up. The payload is gathered in a local record that the
 * drawing methods share, while both teams come from the user data selected before the battle. A
 * few of the numbers are also stored in the shared stage selection, where they outlive the popup.
 * Numbers, gauge and effect run on timers adjusted to the battle's time scale. Leaving goes to the
 * guild lobby with the guild war lobby on top.
 */
#include "battle/results/modes/KxGamePopup_GuildPVP_Result.h"

#include <algorithm>

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/Helpers.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Result);

namespace {
// Shared by the damage number, the gauge and its effect so that they begin together.
constexpr float beforeDamage = 0.5f;

Ptr<HeroShowData> ShowDataOfDefender(const Ptr<GuildPVPHeroData>& defender) {
  // A serial below 1 marks an empty slot. The null result still takes a place in the line-up.
  if (!defender || defender->nHSN < 1) return nullptr;
  const auto shown = Make<HeroShowData>(defender->sHeroData);
  shown->eAreaModeType = AreaModeType::Guild_PVP_Dungeon;
  shown->guildPvpHeroData = defender;
  return shown;
}

Ptr<HeroShowData> ShowDataOfTower(std::int32_t towerID, std::int32_t level, std::int32_t percentLeft) {
  const auto row = towerID > 0 ? DataGuild_Guild_Tower::Instance()->GetResource(towerID) : nullptr;
  if (!row) return nullptr;
  const auto tower = Make<HeroData>();
  // A tower is shown on a hero card, so it gets a hero record made from its table row. The ID and
  // level are set before FindBaseData, and the show data is built from the completed record.
  tower->HeroID = row->excelData.guildtower_heroid;
  tower->Level = level;
  tower->FindBaseData();
  const auto shown = Make<HeroShowData>(tower);
  shown->eAreaModeType = AreaModeType::Guild_PVP_Dungeon;
  // A tower has no defender record of its own, so one is made to carry the health it has left.
  shown->guildPvpHeroData = Make<GuildPVPHeroData>();
  shown->guildPvpHeroData->nRemainHP = percentLeft;
  return shown;
}
}  // namespace

void KxGamePopup_GuildPVP_Result::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listOtherHeroCard, OtherUserNameText, MyDamagedText, DamagedRewardPointText, BreakRewardPointText,
         DamagedSlider, RemainHPSlider, DamagedSliderEffect, heroSkeloBase, ResultAni);
  CALLS(f, OnClickClose, OnButtonBattleReport);
}

// Members stand in the order in which the payload is read. The record lives only while OnSet runs,
// so nothing that runs later may keep a reference to it.
struct KxGamePopup_GuildPVP_Result::Attack {
  std::int32_t result = static_cast<std::int32_t>(_tagGAME_RESULT_TYPE::WIN), damageScore = 0, breakScore = 0;
  Ptr<ListInventoryDatas> breakRewards = Make<ListInventoryDatas>(), damageRewards = Make<ListInventoryDatas>();
  std::int32_t damagedPercent = 0;
};

void KxGamePopup_GuildPVP_Result::OnSet(const Value& data) {
  RvController::OnSet(data);
  ResultScreens::StopLobbyMusic();
  Attack attack;
  PayloadReader(this, data)(attack.result)(attack.damageScore)(attack.breakScore)
      .Needs(attack.breakRewards)
      .Needs(attack.damageRewards)(attack.damagedPercent);
  PreLocalStatus::g_SelectStageInfo.sLastGuildPVPAttackResultData = {attack.damagedPercent, attack.damageScore,
                                                                     attack.breakScore};
  DrawUI(attack);
}

void KxGamePopup_GuildPVP_Result::DrawUI(const Attack& attack) {
  const GuildPVPUserData& defender = *UserData::sSelectGuildPVPUserData;
  UtilFunction::SetUI_Text(
      OtherUserNameText, ResManagerMessage::GetMsg(ResultMessage::levelAndName,
                                                   DataMain_PlayerLv::Instance()->GetPlayerExpLevel(defender.nMainExp),
                                                   UtilFunction::PlainText(defender.sUserName)));
  DrawNumbers(attack);
  DrawGauge(defender.nAllTotalHPGauge, attack.damagedPercent);
  DrawDefence(defender);

  // Anything but a win, a draw included, gets the losing animation and sound.
  const bool isWon = attack.result == static_cast<std::int32_t>(_tagGAME_RESULT_TYPE::WIN);
  ResultAni->Play(isWon ? "UIFX_Guildwar_result_win" : "UIFX_Guildwar_result_lose");
  Sound::Play(isWon ? "GUILD_battle_win" : "RESULT_lose", object);
  const Ptr<GuildPVPDeckData> team = UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack);
  // The attacking team is shown by its first hero that the player's records still contain.
  ResultScreens::FindHeroSkelo(heroSkeloBase, ResultScreens::FirstHero(team->aSlotHeroHSN, *UserData::dHeroDatas));
}

void KxGamePopup_GuildPVP_Result::DrawNumbers(const Attack& attack) {
  constexpr float speed = 0.65f, beforePoints = 2;
  constexpr auto points = static_cast<std::int32_t>(_tagITEMID::GUILDPOINT);
  const float scale = Clock::TimeScale();
  const auto count = [scale](Text* text, std::int32_t to, bool hasCommas, float delay) {
    // Speed is divided by the time scale and the delay multiplied by it. At scale 2 the speed
    // drops from 0.65 to 0.325, and a delay of 2 becomes 4.
    text->object->Get<NumberAction>()->SetAnimationText(0, to, speed / scale, false, hasCommas, delay * scale);
  };
  // Set before the count starts, so that the label and the percent sign surround the running
  // number from the beginning.
  MyDamagedText->object->Get<NumberAction>()->SetAddFrontEndString(
      ResManagerMessage::GetMsg(ResultMessage::damage) + " ", "%");
  count(MyDamagedText, attack.damagedPercent, false, beforeDamage);
  // The points are summed from the guild point items in the rewards. The two scores of the payload
  // are not drawn here; they only go into the stage selection.
  count(DamagedRewardPointText, ResultRules::SumOf(*attack.damageRewards, points), true, beforePoints);
  count(BreakRewardPointText, ResultRules::SumOf(*attack.breakRewards, points), true, beforePoints);
}

void KxGamePopup_GuildPVP_Result::DrawGauge(std::int32_t percentLeft, std::int32_t percentLost) {
  constexpr float fallSeconds = 1.5f;
  const float scale = Clock::TimeScale(), left = static_cast<float>(percentLeft) / 100;
  // The health left is the state after the attack, so the loss is added back to find the start.
  // With 30 left and 20 lost, the gauge falls from 0.5 to 0.3. With 90 left and 20 lost the sum of
  // 1.1 is cut to a full gauge.
  const float before = std::min(1.0f, left + static_cast<float>(percentLost) / 100);
  DamagedSlider->SetValue(before);
  RemainHPSlider->SetValue(before);
  // Only this slider falls. The other stays at the old value, so the gap between them shows the
  // damage.
  Start(UtilFunction::UnitHPGaugeRoutine(beforeDamage * scale, fallSeconds * scale, RemainHPSlider, left));
  // An attack without damage leaves the effect as it is.
  if (percentLost > 0) Start(UtilFunction::ActiveRoutine(beforeDamage * scale, true, DamagedSliderEffect));
}

void KxGamePopup_GuildPVP_Result::DrawDefence(const GuildPVPUserData& defender) {
  const Ptr<GuildPVPDeckData> deck = defender.mGuildPVPDeckData->GetData(DeckKey::fixedWarDefence);
  std::vector<Ptr<HeroShowData>> units;
  for (const std::int32_t hsn : deck->aSlotHeroHSN)
    units.push_back(ShowDataOfDefender(defender.sHeroData->GetData(hsn)));
  // Towers follow the heroes, so with four hero slots they take cards 4 and 5, counted from 0.
  // Each brings its own level and health from the defender's record.
  units.push_back(ShowDataOfTower(deck->aSlotTowerID[0], defender.nTowerLevel1, defender.nTowerHP1));
  units.push_back(ShowDataOfTower(deck->aSlotTowerID[1], defender.nTowerLevel2, defender.nTowerHP2));
  // Empty slots are passed on as null and not skipped, which keeps each unit on its own card. The
  // layout needs at least as many cards as there are units, since at() throws beyond the end.
  for (std::size_t i = 0; i < units.size(); ++i) listOtherHeroCard.at(i)->SetCardData(units[i], true);
}

void KxGamePopup_GuildPVP_Result::OnKeyBack() {
  if (!CheckSceneWaitKey()) FinishScene();
}

void KxGamePopup_GuildPVP_Result::FinishScene() { ResultScreens::LeaveForGuild("KxGameScreen_GuildPVP_Lobby"); }

void KxGamePopup_GuildPVP_Result::OnButtonBattleReport() { ResultScreens::OpenReport(AreaModeType::Guild_PVP_Dungeon); }
