#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "engine/base/Value.h"

class Fields;
class Material;
class MeshRenderer;
class Object;
class PlayerBase;
struct SkillShowData;

/// What a unit is doing.
enum class ACT : std::int32_t {
  IDLE = 0,
  MOVEHILIGHT = 1,  // its turn has begun: where to go?
  MOVEING = 2,
  ATTACKHILIGHT = 3,  // whom to hit?
  ATTACK = 4,
  PASS = 5,  // the next frame ends its turn
  DEAD = 6,  // the next frame removes it
};

/// Whether skills of that kind are for the user's own team.
constexpr bool IsHelpingSkill(SkillType type) {
  return type == SkillType::Buff || type == SkillType::Heal || type == SkillType::Summon;
}

/// Whether a passive effect with this target is shared out among the units of the battle.
constexpr bool GoesToWholeTeams(SystemEffectTargetType target) {
  using enum SystemEffectTargetType;
  return (target >= CommonAttackerTeam && target <= CommonOtherTeam) ||
         (target >= CommonAttackerTeam_WATER && target <= CommonAttackerTeam_DARK);
}

/// Whether the user of such a skill first walks anywhere, then hits the targets that it has picked before.
constexpr bool IsAfterRandomMove(SkillDistance_Type type) {
  return type >= SkillDistance_Type::RandomMove_NoRange_SelectTarget_1 &&
         type <= SkillDistance_Type::RandomMove_NoRange_SelectTarget_3;
}

/// A skill slot of a unit.
struct UnitSkillData {
  UnitSkillData(std::int32_t skillID, std::int32_t remainTurn, std::string icon, std::int32_t leaderSkill, bool lock);

  std::int32_t nSkillID;
  std::int32_t nRemainTurn;            // 0: ready
  std::int32_t nTempAddSkillCool = 0;  // collected for the turn's end; from 99 on that turn isn't counted
  std::int32_t nCoolTime;              // nRemainTurn never exceeds it
  float nVFX_my_delay = 0;
  std::int32_t nVFXID = 0;
  std::vector<float> lVFX_tg_delay, lVFX_tg_motion_delay;  // one for each hit
  float nVFX_tg_text_delay = 0, nVFX_tg_delay_distance = 0, nVFX_turnend_delay = 1;
  std::string sIcon;
  std::int32_t nLeaderSkill;
  bool m_bLock;  // until the hero is awakened
  Ptr<SkillShowData> showData;
};

/// A target that was chosen before the walk.
struct ReadyAttackData {
  bool bReadyAttack = false;
  Ref<PlayerBase> sTargetPlayer;
};

/// A renderer of a unit's model.
struct UnitOutLineData {
  Ref<MeshRenderer> m_sRenderer;
  std::array<Ref<Material>, 2> m_MatList2;  // its own material; the outline, gray or blank one over it
  Ref<Material> m_sMaterial;                // its own material, which no other unit shares: flashes are set on it
  void Describe(Fields& f);
};

/// An effect that is shown on a unit.
struct BuffEffectData {
  std::string sName;
  Ref<Object> sEffectObject;
};
