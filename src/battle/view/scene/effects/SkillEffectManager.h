#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <vector>

#include "battle/view/scene/IngameRewardGroupData.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Hex;
class PlayerBase;

/// A copy of an effect. It is free while it is hidden: every effect hides itself when it has played.
struct SKillEffectData {
  std::string sName;  // of the template
  Ref<Object> sGameObject;
};
using DustEffectData = SKillEffectData;

/// Shows the effects of a battle, and keeps their copies for the next time. A missing row or template shows nothing.
/// Its routines are started by the caller, on a component of its own.
class SkillEffectManager : public Component {
 public:
  using Pool = std::vector<SKillEffectData>;

  static inline Ref<SkillEffectManager> instance;
  static Ref<SkillEffectManager> GetInstance() { return instance; }

  // --- SkillEffectManager.cpp: the pools
  /// Copies the effects of the stage's monsters and of the player's team ahead of the first turn.
  void PreLoadSkillEffect();
  /// Placed and shown; the caller flies it and hides it on arrival. Null without a template.
  Object* GetBullet(const std::string& sBulletName, Vec3 pos, Quat rotation);
  void SetActiveEffect(Object* sObject, bool bActive);

  // --- SkillEffectManager_Kinds.cpp
  void AttackerSkillEffect(std::int32_t nSkillID, PlayerBase* target, std::int32_t nVFXID, bool bSecond);
  void TargetSKillEffect(std::int32_t nSkillID, PlayerBase* target, std::int32_t nVFXID);
  void HexSKillEffect(std::int32_t nSkillID, Hex* target, PlayerBase* sPlayer, std::int32_t nVFXID);
  void SummonSKillEffect(const std::string& sEffectName, Hex* target);
  Routine DelaySummonSkillEffect(float nDelay, std::string sEffectName, Ref<Hex> target);
  void CutscenceSkillEffect(std::int32_t nSkillID, PlayerBase* target);
  void DeadEffect(const std::string& name, PlayerBase* target);
  Routine showDeadEffect(float delay, std::string name, Ref<PlayerBase> target, std::string SoundName);  // uncalled

  void ResouceEffect(const std::string& name, PlayerBase* target, std::int32_t nAmount);
  void ResouceGroupEffect(const std::string& name, PlayerBase* target, const IngameRewardGroupData& sGroupData);
  void ResouceGetEffect(const std::string& name, Object* sObject, std::int32_t nAmount);
  Routine showResouceEffect(float delay, std::string name, Ref<PlayerBase> target, std::int32_t nAmount,
                            std::string SoundName);
  Routine showResouceEffect(float delay, std::string name, Ref<PlayerBase> target, IngameRewardGroupData sGroupData);
  void DisibleResourceAmount();

  /// The dust rides on a walking unit and lingers a moment after it stops.
  Routine showDustEffect(bool bShow, Ref<PlayerBase> target);
  /// The mark on the enemy that automatic play goes for. Hiding without a unit hides all.
  void showAutoTargetEffect(bool NewTarget, bool bShow, PlayerBase* target);

  void OnCreate() override;

  Pool m_lSkillEffectManager;  // at targets, on tiles, of summons
  Pool m_lSkillBulletManager, m_lResouceEffectManager;
  Pool m_lMySkillEffectManager;  // at the caster, of cut-scenes
  Pool m_lDustEffectManager, m_lDeadEffectManager, m_lAutoTargetEffectManager;

 private:
  static constexpr const char *dustName = "VFX_MoveDust", *markerName = "VFX_TargetAtk";

  struct Taken {
    Object* copy = nullptr;  // still hidden; null: no such template
    bool isNew = false;
  };
  Taken Take(Pool& pool, const std::string& name);
  Object* AddCopy(Pool& pool, const std::string& name);
  Object* ShowAt(Pool& pool, const std::string& name, Vec3 position);
  Object* PutUnder(PlayerBase& unit, Pool& pool, const std::string& name);
  void PutBack(Object* effect);
  void PreLoadSkill(std::int32_t nSkillID, std::int32_t nCostume, std::size_t place);
  Object* PreLoadCopy(Pool& pool, const std::string& name, const std::string& step);
  void TracePreLoad(const std::string& step) const;
  void LogFault(const std::string& what, const std::exception& fault) const;
};
