/*
 * Writes an enemy's values into five texts, each with its difference from the basic value. Show
 * builds a temporary InstantHero from the enemy and reads both figures of each pair from it. The
 * enemy and its heroBaseData must exist, for neither is tested.
 */
#include "modes/common/EnemyAbilities.h"

#include "battle/model/InstantHero.h"
#include "cards/stage/StageMessage.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/HeroTypes.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

void EnemyAbilities::Describe(Fields& f) { FIELDS(f, uiMoveRange, uiHP, uiSpeed, uiAttack, uiDefense); }

std::string EnemyAbilities::AbilityValue(std::int32_t basicValue, std::int32_t maxValue) {
  // Widened before subtracting, so that two distant 32-bit values can't overflow. A basic 1200
  // that ends at 900 gives -300 and the message for lowered values; equal values show the plain
  // number.
  const std::int64_t more = std::int64_t{maxValue} - basicValue;
  return more == 0 ? std::to_string(basicValue)
                   : ResManagerMessage::GetMsg(more > 0 ? StageMessage::raised : StageMessage::lowered, maxValue, more);
}

void EnemyAbilities::Show(const Ptr<HeroShowData>& enemy) const {
  InstantHero stats;
  stats.SetInstantHero(enemy, false, nullptr, nullptr, enemy->sHeroUnitData.get());
  // A raid boss keeps its health hidden; its other four values are shown as usual.
  const bool isSecret = enemy->heroBaseData->heroType == eHeroType::BossRaid;
  UtilFunction::SetUI_Text(uiHP, isSecret ? ResManagerMessage::GetMsg(StageMessage::healthUnknown)
                                          : AbilityValue(stats.GetBasicHP(), stats.GetMaxHP(false)));
  UtilFunction::SetUI_Text(uiSpeed, AbilityValue(stats.GetBasicTurnSpeed(), stats.GetTurnSpeed()));
  UtilFunction::SetUI_Text(uiAttack, AbilityValue(stats.GetBasicAtk(), stats.GetAtk()));
  UtilFunction::SetUI_Text(uiDefense, AbilityValue(stats.GetBasicDef(), stats.GetDef()));
  UtilFunction::SetUI_Text(uiMoveRange, AbilityValue(stats.GetBasicMoveRange(), stats.GetMoveRange()));
}
