#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/general/DataMain_SystemEffect.h"

class InstantHero;
class PlayerBase;

/// A status effect. It changes fields of its owner's stats when it comes and undoes that when it goes; whatever reads
/// those fields gives it its meaning. The kinds stand in rules/effects/StatusEffects.cpp.
class CSystemEffectPassive {
 public:
  enum SystemEffectTurnType : std::int32_t { E_INFINIT_TURN = 255 };

  std::string m_sEffectID;
  float m_nParam = 0;   // mostly the amount
  float m_nParam2 = 0;  // mostly the only element that it works on; 0: any
  float m_nParam3 = 0;
  std::int32_t m_nRemainTurn = E_INFINIT_TURN;
  std::int32_t m_nEffectIndex = 0;
  std::int32_t m_nEffectBaseIndex = 0;  // its family
  SystemEffectBuffType m_eBuffType = SystemEffectBuffType::NONE;
  std::int32_t m_nCasterHRSN = 0;  // of damage and heals over time: who is credited in the report

  virtual ~CSystemEffectPassive() = default;
  void Init(std::string_view sEffectID, float nParam, float nParam2, float nParam3, SystemEffectBuffType eBuffType,
            std::int32_t nEffectIndex, std::int32_t nEffectBaseIndex, std::int32_t nRemainTurn,
            std::int32_t nCasterHRSN);

  virtual void OnAddEffect(InstantHero& pOwner) {}
  virtual void OnDelEffect(InstantHero& pOwner) {}
  virtual bool RemembersCaster() const { return false; }

  const std::string& GetEffectID() const { return m_sEffectID; }
  float GetParam() const { return m_nParam; }    // uncalled
  float GetParam2() const { return m_nParam2; }  // uncalled
  float GetParam3() const { return m_nParam3; }  // uncalled
  std::int32_t GetRemainTurn() const { return m_nRemainTurn; }
  std::int32_t GetEffectndex() const { return m_nEffectIndex; }           // uncalled
  std::int32_t GetEffectBaseIndex() const { return m_nEffectBaseIndex; }  // uncalled
  SystemEffectBuffType GetbuffType() const { return m_eBuffType; }        // uncalled

  bool isPassiveBuff() const { return m_nRemainTurn == E_INFINIT_TURN; }
  std::int32_t SubRemainTurn();
  /// May take it below 1: it then goes at its owner's next turn end. Never makes it endless.
  void AddRemainTurn(std::int32_t nAddRemainTurn);
};

/// A standing rule of a unit: while its condition holds it adds to a stat, or at its event it casts an effect.
class CSystemEffectConditionPassive {
 public:
  std::int32_t m_nID = 0;  // of the skill, whose name is shown when it fires
  SystemEffectConditionType m_eConditionType = SystemEffectConditionType::None;
  // Casts of endless effects after an attack count their uses in the first value, up to the second.
  std::int32_t m_nConditionValue1 = 0, m_nConditionValue2 = 0;
  std::int32_t m_nStatUpParam = 0;                        // the amount, or the number of the effect to cast
  std::int32_t m_nStatUpParam2 = 0, m_nStatUpParam3 = 0;  // the values of that effect
  std::int32_t m_nStatUpProbability = 100;
  std::int32_t m_nStatUpDuration = 0;
  bool m_bIsItemPassive = false;  // fires without a name
  SystemEffectTargetType m_eBuffTarget = SystemEffectTargetType::Target;
  std::int32_t m_nBuffTargetNumber = 1;
  Ref<PlayerBase> m_sParentPlayer;  // who gave it to the team

  CSystemEffectConditionPassive() = default;
  CSystemEffectConditionPassive(const CSystemEffectConditionPassive&) = default;
  CSystemEffectConditionPassive& operator=(const CSystemEffectConditionPassive&) = default;
  virtual ~CSystemEffectConditionPassive() = default;
  void Init(std::int32_t sID, SystemEffectConditionType eConditionType, std::int32_t nConditionValue1,
            std::int32_t nConditionValue2, std::int32_t nStatUpParam, std::int32_t nStatUpParam2,
            std::int32_t nStatUpParam3, std::int32_t nStatUpProbability, std::int32_t nStatUpDuration,
            SystemEffectTargetType eBuffTarget, bool bIsItemPassive, const Ref<PlayerBase>& sParentPlayer,
            std::int32_t nBuffTargetNumber);

  virtual void OnAddEffect(InstantHero& pOwner) {}
  virtual void OnDelEffect(InstantHero& pOwner) {}  // uncalled
};

/// Counts the hits that a unit takes, for attacks that grow with them.
struct ConditionCommonCountPassive {
  std::int32_t nCommon_Count = 0;
  SystemEffectAddCommonCountCondition eCondition = SystemEffectAddCommonCountCondition::None;
  std::int32_t nCommon_Count_Max = 0;

  std::int32_t increaseCommonCount(std::int32_t nCount);
  std::int32_t DecreaseCommonCount(std::int32_t nCount);
  std::int32_t getCommonCount() const;
};

/// How often a unit is immune to the effect of that number.
struct IntKeyData {
  std::int32_t m_nKey = 0, m_nValue = 0, m_nValue2 = 0;
};

/// The timed effects of one unit. Endless ones are applied and kept nowhere: they can't be found, counted or dispelled.
/// `pOwner` is always the stat block that this belongs to.
class CSystemEffectManager {
 public:
  using Effects = std::vector<Ptr<CSystemEffectPassive>>;
  static constexpr std::int32_t all = 99;  // as a kind of effect and as a limit

  Effects m_lInGameBuffSystemEffect;           // in the order they came
  Effects m_lInGameAttackPreBuffSystemEffect;  // last for one target of an attack; no search looks here

  /// Turns below 1 make it endless. False: no such effect, one of its family lasts as long, or the unit has its fill.
  bool AddBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2, float nParam3,
               std::int32_t nRemainturn, bool bIsPreAttackBuff, std::int32_t nCasterHRSN);
  /// False when the key is no passive with a condition.
  bool AddConditionSystemEffect(InstantHero& pOwner, std::string_view sKey, std::int32_t sID,
                                SystemEffectConditionType eConditionType, std::int32_t nConditionValue1,
                                std::int32_t nConditionValue2, std::int32_t nStatUpParam, std::int32_t nStatUpParam2,
                                std::int32_t nStatUpParam3, std::int32_t nStatUpProbability,
                                std::int32_t nStatUpDuration, SystemEffectTargetType eBuffTarget,
                                std::int32_t nBuffTargetNumber, const Ref<PlayerBase>& sParentPlayer,
                                bool bIsItemPassive);
  /// The same with the values of an effect of a skill or a set.
  bool AddConditionSystemEffect(InstantHero& pOwner, const stCheckSystemEffect& check, std::int32_t sID,
                                bool bIsItemPassive);

  // The first effect of that key and those values. The last two don't look at the third.
  bool SubBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2, float nParam3);  // uncalled
  bool SubPreAttackBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                        float nParam3);  // uncalled
  bool SubSystemEffect(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                       float nParam3);  // uncalled
  Ptr<CSystemEffectPassive> GetSystemEffect(std::string_view sKey, float nParam, float nParam2,
                                            float nParam3) const;  // uncalled
  const Effects& GetSystemEffectList() const { return m_lInGameBuffSystemEffect; }
  /// Undoes one effect of that list and takes it out.
  void Remove(InstantHero& pOwner, Ptr<CSystemEffectPassive> effect);

  bool SpendAllBuff(InstantHero& pOwner);
  bool SpendAllPreAttackBuff(InstantHero& pOwner);

  bool DispelTargetBuff(InstantHero& pOwner, std::string_view sSystemEffectID);
  bool DispelTargetBuff(InstantHero& pOwner, std::int32_t nBaseIndex);
  bool DispelTargetBuff(InstantHero& pOwner, std::int32_t nBaseIndex, Effects& lDispelbuff);
  /// Of the kind `nParam1`, oldest first, up to `nParam2` but at least one. How many went.
  std::int32_t DispelBuff(InstantHero& pOwner, std::int32_t nParam1, std::int32_t nParam2, Effects& lDispelbuff);
  std::int32_t DispelBuff(InstantHero& pOwner, std::int32_t nParam1, std::int32_t nParam2);

  bool FindBuff(std::string_view sKey) const;
  bool FindBuff(std::int32_t nIndex) const;
  std::int32_t FindBuffByBaseIndex(std::int32_t nBaseIndex) const;
  std::int32_t BuffCount(SystemEffectBuffType eFindBuffType) const;
};

struct StructSystemEffect {
  using CSystemEffectPassive = ::CSystemEffectPassive;
  using CSystemEffectConditionPassive = ::CSystemEffectConditionPassive;
  using ConditionCommonCountPassive = ::ConditionCommonCountPassive;
  using IntKeyData = ::IntKeyData;
  using CSystemEffectManager = ::CSystemEffectManager;
};
