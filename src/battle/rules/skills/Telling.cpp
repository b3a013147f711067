/*
 * Turns what happens in a battle into floating texts and quest counts. The text functions look up
 * or build their wording and pass it, with a delay and a point, to View().drawIngameText;
 * TilePoint and NodePoint read such points from a unit. The quest functions all end in
 * GameManager::GetBattleQuestData and do nothing while there is no GameManager. Nothing is stored
 * here, so calls don't depend on one another.
 */
#include "battle/rules/skills/Telling.h"

#include <cstdlib>

#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/StructSystemEffect.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Object.h"
#include "net/records/BattleResult.h"

// Prefers the hex the unit stands on and falls back on the unit's own object while m_sCurHex is
// unset.
Vec3 Telling::TilePoint(const PlayerBase& unit) {
  return (unit.m_sCurHex ? unit.m_sCurHex->object : unit.object)->Position();
}

Vec3 Telling::NodePoint(const PlayerBase& unit, SystemEffectNodeType node) {
  return node == SystemEffectNodeType::FOOT     ? unit.m_UnitFixedFootPos
         : node == SystemEffectNodeType::WEAPON ? unit.m_UnitFixedWeaponPos
                                                : unit.m_UnitFixedBodyPos;
}

void Telling::Word(float delay, Vec3 at, BattleWord word, IngameTextType style) {
  View().drawIngameText(delay, at, ResManagerMessage::GetMsg(static_cast<std::int32_t>(word)), style);
}

void Telling::Number(float delay, Vec3 at, std::int32_t amount, IngameTextType style) {
  // Widened to 64 bits first, because the lowest 32-bit value has no positive counterpart. The
  // sign is dropped: -250 shows as 250, so the style has to tell a loss from a gain.
  View().drawIngameText(delay, at, std::to_string(std::abs(std::int64_t{amount})), style);
}

void Telling::EffectName(float delay, Vec3 at, const DataMain_SystemEffectRow& effect) {
  View().drawIngameText(delay, at, effect.excelData.buff_efx_desc_ingame,
                        effect.eBuffType == SystemEffectBuffType::BUFF ? IngameTextType::BUFF : IngameTextType::DEBUFF);
}

void Telling::PassiveName(float delay, Vec3 at, const CSystemEffectConditionPassive& passive) {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(passive.m_nID);
  // An m_nID that is no skill's, or belongs to a skill that isn't passive, shows nothing.
  if (!skill || skill->excelData.is_passive != 1) return;
  View().drawIngameText(
      delay, at,
      ResManagerMessage::GetMsg(static_cast<std::int32_t>(BattleWord::SkillName), skill->excelData.skillname),
      IngameTextType::PLAYSKILL, skill->excelData.icon);
}

void Telling::Quest(_tagQUESTCATEGORY category, std::int32_t value0, std::int32_t value1) {
  if (GameManager* battle = GameManager::GetInstance()) battle->GetBattleQuestData(category, value0, value1, 0, 1, 0);
}

void Telling::QuestOfArea(_tagQUESTCATEGORY category, std::int32_t value) {
  if (const GameManager* battle = GameManager::GetInstance())
    Quest(category, battle->m_sBattleResultData->nAreaIndex, value);
}

void Telling::QuestOfModeAndArea(_tagQUESTCATEGORY category, std::int32_t value, std::int32_t high) {
  GameManager* battle = GameManager::GetInstance();
  if (!battle) return;
  // The mode goes in the first value and the area in the second, with 0 in the unused one.
  battle->GetBattleQuestData(category, static_cast<std::int32_t>(battle->m_eAreaModeType), 0, value, 1, high);
  battle->GetBattleQuestData(category, 0, battle->m_sBattleResultData->nAreaIndex, value, 1, high);
}

void Telling::QuestOfCast(const PlayerBase& caster, const PlayerBase& target, std::int32_t effectIndex) {
  // Casts of the other team count for no quest; the target's team then picks the category.
  if (!caster.m_bPlayerTeam) return;
  QuestOfModeAndArea(target.m_bPlayerTeam ? _tagQUESTCATEGORY::CAST_TO_ALLIES : _tagQUESTCATEGORY::CAST_TO_ENEMY,
                     effectIndex);
}
