#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "battle/model/Hex.h"
#include "battle/model/UnitTypes.h"
#include "data/hero/SkillTypes.h"
#include "ui/UnitLooks.h"

class Animator;
class InstantHero;
class Particles;
class SpriteCameraFacing;
class UIBossRaidUnitOverlay;
class UIBossUnitOverlay;
class UITowerUnitOverlay;
class UIUnitOverlay;
struct DataHero_HeroBaseRow;
struct DataHero_SkillBaseRow;
struct DataVFX_VFXRow;
struct GuardTowerDatas;
struct HeroData;
struct HeroUnitData;
enum class CheckPassAddBuffState : std::int32_t;

/// A unit on the board: a hero, a monster, a tower, a raid boss or one of its parts. Its numbers are in its stat block.
///
/// Copy a template (or add it to a bare object), call one set-up, then place it. The selected skill, m_nSelectSkillID,
/// is a field of UnitLooks.
class PlayerBase : public UnitLooks {
 public:
  using ACT = ::ACT;
  using SkillRow = Ptr<const DataHero_SkillBaseRow>;
  using CommonEffects = std::vector<stCheckSystemEffect>;
  static constexpr float fullGauge = 100;
  static constexpr std::int32_t markedTargetPoint = 99999999;

  PlayerBase();

  // --- Who it is
  Ptr<InstantHero> m_sInstantHero;  // never none
  Ptr<HeroData> m_sHeroData;        // a copy of its own
  bool m_bPlayerTeam = true;
  std::int32_t m_nInitSlot = 0;  // also picks its row of the roll table
  std::int32_t m_nHSN = 0, m_nCostume = 0, m_nLeader = 0;
  bool m_bBoss = false, m_bFriend = false, m_bTowerHero = false;
  bool m_bAuto = true;
  bool bDead = false;
  bool isEnable = false;
  std::int32_t m_nInitAtk = 0, m_nInitDef = 0, m_nInitTurnSpeed = 0;
  std::int32_t m_nMonsterRewardExp = 0, m_nMonsterRewardSilver = 0, m_nMonsterRewardAP = 0, m_nMonsterRewardCristal = 0;

  // --- Where it stands
  Ref<Hex> m_sCurHex;         // of a tapped walk already the goal
  Ref<Hex> m_sBeforeMoveHex;  // where its turn began: ranges count from here
  HexList m_lMoveHexs;        // still to walk, the next one first
  std::int32_t m_nCurrentMovePathCount = 0;
  float m_nMoveSpeed = 5, m_nMove_speed_Table_Value = 1;
  float m_nCorrectionPlayerPosZ = 0.3f, m_nCorrectionPlayerPosY = 0.5f;
  bool m_bWalks = false;
  bool m_bFlyMoveControl = false;  // it is landing
  bool m_bFilp = false;

  // --- Its turns
  ACT m_sAct = ACT::IDLE;
  float m_nTurnValue = 0;                   // the gauge
  float m_nPreTurnValue = 0;                // its copy, for predictions
  float m_nInitTurnValue = 0;               // the gauge when the unit was picked
  std::vector<std::int32_t> m_lTurnOrders;  // its predicted turns, from 1 on
  std::int32_t m_nRunActionTurnCount = 0;
  bool m_bUsedSkill = false, m_bUsedSkillCoolTimeUpdate = false;

  // --- Its skills
  std::vector<UnitSkillData> m_lSkillData;
  std::int32_t m_nPrevSelectSkillID = 0;
  SkillType m_eSelectSkillType = SkillType::Attack;
  std::int32_t m_nAttackRange = 1;
  ReadyAttackData m_sReadyAttackData;
  std::map<std::int32_t, std::int32_t> m_dUseSummonSkillCount;  // by skill: how often it has called monsters
  UnitList m_lPreTargetUnits;                                   // of a skill that picks its targets when it is chosen
  std::int32_t m_nTargetPoint = 0, m_nAddTargetPoint = 0, m_nInfoClickCount = 0;

  // --- Its looks
  Ref<Animator> m_sUnitAction;
  Ref<SpriteCameraFacing> m_spriteCameraFacing;
  Ref<Object> m_sShadowSimple;
  std::array<Ref<Object>, 8> m_aNode;  // foot, body, weapon, head; the rest stay empty. See NodePosition
  Ref<Object> m_NodeWeaponSecond;
  Vec3 m_UnitFixedBodyPos, m_UnitFixedFootPos, m_UnitFixedWeaponPos;  // as they were when it was last placed
  std::vector<UnitOutLineData> m_MultiSkinnedMesh;
  std::vector<Ref<Particles>> m_particleSystems;  // those switched off
  std::vector<Ref<Object>> m_lAttackSkillEffect, m_lTargetSkillEffect;
  std::vector<BuffEffectData> m_lBuffEffectManager;
  Ref<Object> m_sArrowObject;
  Ref<PlayerBase> m_sRevengeArrowTarget;
  RoutineHandle m_sCorrectionRotationCoroutine;
  std::string m_sDeadSound, m_sMoveSound, m_sSkillSound;
  Ref<UIUnitOverlay> m_sUIUnitOverlay;
  Ref<UIBossUnitOverlay> m_sUIBossUnitOverlay;
  Ref<UITowerUnitOverlay> m_sUITowerUnitOverlay;
  Ref<UIBossRaidUnitOverlay> m_sUIBossRaidUnitOverlay;

  // --- Of a raid boss and its parts
  std::int32_t m_nDummyOffSetX = 0, m_nDummyOffSetY = 0;
  std::vector<Ref<Object>> lChangeUnitPrefab;  // a model for each phase
  std::vector<Ref<Object>> lPartTileStatus, lRaidBossCutsceneAniEffect;
  Ref<Object> PartTouchTile, WeakPartTouchTile;
  Ref<MeshRenderer> PartTouchTileRanderer;
  std::vector<Ref<Material>> lPartTouchTileMaterial;
  std::int32_t PrevPartTouchIndex = 0;
  bool bFirstDrawPartHexUI = true;

  // --- rules/units/PlayerBase_SetUp.cpp. False, with an error line, when the hero has no row: don't use the unit
  bool SetInitValue(const Ptr<HeroData>& sHeroData, bool bLeader, bool bPlayerTeam, std::int32_t nSlot,
                    CommonEffects* lCommonSystemEffect, const HeroUnitData* sHeroUnitData);
  bool SetGuardTowerInitValue(const Ptr<HeroData>& sHeroData, bool bLeader, bool bPlayerTeam, std::int32_t nSlot,
                              CommonEffects* lCommonSystemEffect, const GuardTowerDatas* sGuardTowerDatas);
  /// All of SetInitValue that follows the building of the stat block, for set-ups that build their own.
  bool FinishSetUp(const Ptr<HeroData>& sHeroData, bool bLeader, std::int32_t nSlot);
  void PhaseUnitSkill(std::int32_t nPhaseIndex);
  void InitSecondStageValue(Hex* hex);
  void SetCurHex(Hex* sHex, bool bFinalize);

  // --- rules/units/PlayerBase.cpp
  bool IsRaidBoss() const;
  bool IsRaidPart() const;
  bool IsProvoked() const;
  /// Whether it plays by itself: automatic play, provoked, or a tower.
  bool GetAutoState() const;
  /// Whether it waits to be told where to go or whom to hit. One that is picked but still idle doesn't: its turn's
  /// start is under way, and it may yet lose the turn.
  bool IsChoosing() const { return m_sAct == ACT::MOVEHILIGHT || m_sAct == ACT::ATTACKHILIGHT; }
  void InitState();
  bool InitHideSkillState();
  /// Ends provoke and damage share whose partner is gone, then has the icons drawn.
  void UpdateBuffIcon();
  void updateTurnValue();
  void updatePreTurnValue();
  float GetTurnValue() const { return m_nTurnValue; }
  float GetPreTurnValue() const { return m_nPreTurnValue; }  // uncalled
  std::int32_t GetRandomSeed(_tagRT sType) const;

  // --- rules/units/PlayerBase_Skills.cpp
  std::vector<UnitSkillData>& GetSkillDatas() { return m_lSkillData; }  // uncalled
  UnitSkillData* GetUnitSkillData(std::int32_t nSkillID);               // none: with an error line
  SkillRow SelectedSkill() const;                                       // or none
  SkillDistance_Type SelectedDistanceType() const;
  Ptr<const DataVFX_VFXRow> SelectedEffect();  // or none
  /// The row of effects that shows a skill of this unit: that of its slot, else the skill's own.
  std::int32_t GetSkillVFXID(const SkillRow& skill);
  void setSkillSlot(std::int32_t nSkillSlot);
  std::int32_t getSkillSlot(std::int32_t nSkillID) const;  // 0 also when it has no such skill
  void UpdateUsedMagicRemainTurn();
  std::int32_t SkillRemainCoolTimeCount() const;
  /// The team that the selected skill is for: true for the player's.
  bool checkUseSkillTeam() const;

  // --- rules/units/PlayerBase_Choices.cpp
  std::int32_t getAutoPlayerSkillSlot();
  /// Selects a skill that picks its targets beforehand, and picks them.
  void ChoosePreTargets(const SkillRow& skill);
  static bool HasPreTargets(const SkillRow& skill);
  void AIProc();
  float GetAttackPriorityPointTypeValue(PlayerBase* sTarget);
  float GetAttackPriorityPoint(PlayerBase* sTarget);
  float GetAttackSkillPriorityPoint(PlayerBase* sTarget);
  static float GetHealSkillPriorityPoint(PlayerBase* sTarget);
  bool PreCheckPossbleAttackTarket();
  std::int32_t GetHeadsUpSkillSlot() const;  // -1: nothing to announce

  // --- rules/stats/PlayerBase_Gauges.cpp. Ratios go from 0 to 1; a part's bar shows its own meter
  float GetHPRatio(bool bCheckShield) const;
  float GetShieldHPRatio() const;   // up to the end of the shield
  float GetMaxHPAndShield() const;  // what the whole bar stands for
  float GetHPPecent() const;
  float GetPartHPRatio(bool bCheckShield) const;
  float GetPartShieldHPRatio() const;   // uncalled
  float GetMaxPartHPAndShield() const;  // uncalled
  float GetPartHPPecent() const;
  float GetTurnRatio() const;
  float GetTurnSpeedRatio(std::int32_t nTurnSpeed) const;
  float GetAtkRatio(std::int32_t nAtk) const;
  float GetDefRatio(std::int32_t nDef) const;
  float GetCommonCountRatio() const;

  // --- rules/skills/PlayerBase_Damage.cpp
  // Whether the coming hit of that unit will kill, and whether nothing of it will get through.
  bool GetPreDead(const PlayerBase* sAttacker) const;
  bool GetPreShield(const PlayerBase* sAttacker) const;
  // True when the unit died of it.
  bool runDamage(PlayerBase* sAttacker, InGameAttackTargetState& sTargetState, float nTextDelay);
  bool ShareDamage(std::int32_t nDamage, std::int32_t& nRealDamage);
  bool ReflectDamage(const PlayerBase* sReflector, std::int32_t nDamage);
  /// A hit on a part wears down its meter, and hurts the boss. True when the boss died.
  bool runDummyDamage(PlayerBase* sAttacker, InGameAttackTargetState& sTargetState, float nTextDelay);
  bool SetInitDummyValue(const Ptr<HeroData>& sHeroData, bool bPlayerTeam, std::int32_t nSlot, PlayerBase* sBoss,
                         CommonEffects* lCommonSystemEffect, const HeroUnitData* sHeroUnitData, bool bWeakDummy);
  void Dead();                // only the first call counts
  void Suicide() { Dead(); }  // uncalled
  bool HealPlayer(const PlayerBase* sHealer, std::int32_t nAmount, float nTextDelay, bool bShowText = true);
  /// By the healer's selected skill.
  bool HealDamage(const PlayerBase* sHealer, const InGameAttackTargetState& sTargetState, float nTextDelay);
  bool AddPerecntHealDamage(const PlayerBase* sHealer, std::int32_t nPercent, float nTextDelay);
  bool AddLeftHealDamage(const PlayerBase* sHealer, std::int32_t nPercent, float nTextDelay);  // of what it lacks
  bool AddPerecntPartHealDamage(const PlayerBase* sHealer, std::int32_t nPercent, std::int32_t nAddMaxPercent);
  bool AddVampireDamage(std::int32_t nDrained);
  // At the start of its turn; false when it has no such effect.
  bool DotHealDamage();
  bool DotDamage();

  // --- rules/skills/PlayerBase_Effects.cpp
  bool AddTurnSpeedGauge(std::int32_t nGauge);
  bool AddInstantTurnSpeedValue(std::int32_t nSpeed, std::int32_t nGauge);
  /// Slots count from 1, and 99 is all. `bKeep` holds the change back until the turn's end. True when it makes a
  /// difference.
  bool AddSkillCoolTime(std::int32_t nSlot, std::int32_t nChange, bool bKeep);
  // These tell how many effects they handled, the oldest first; also those that the receiver refused.
  std::int32_t AddBuffCoolTime(std::int32_t nBuffType, std::int32_t nChange);
  std::int32_t AddStealBuff(PlayerBase* sTarget, std::int32_t nCount, std::int32_t nAddTurn);
  std::int32_t AddCopyBuff(const PlayerBase* sTarget, std::int32_t nCount, std::int32_t nTurn);  // 99: the effect's own
  std::int32_t AddCopyDeBuff(const PlayerBase* sTarget, std::int32_t nCount, std::int32_t nTurn);
  std::int32_t GiveDebuff(PlayerBase* sTarget, std::int32_t nCount);
  /// Copies its buffs to its team; with a second value of 0 it loses them. Always 0.
  std::int32_t ShareBuff(std::int32_t nValue1, std::int32_t nValue2, SystemEffectTargetType eTarget);
  static bool CheckPassStealBuffEffect(std::string_view sEffectID) { return sEffectID != "State_provoke"; }
  static bool CheckNotStealBuffEffect(std::string_view sEffectID) { return sEffectID != "State_dmg_share"; }
  /// Towers take no effect, bosses and the steadfast none that takes control away.
  bool ShrugsOff(std::string_view sEffectID) const;
  /// Puts a state on the target for one turn and so many more. It can't be resisted.
  bool AddInstantState(std::string_view sEffectID, PlayerBase* sTarget, float nTextDelay, std::int32_t nAddTurn);
  // At the start of its turn; they say so when they hold.
  bool stateBuff(float& nDelay) const;  // stunned or asleep
  bool UpdateProvokeBuff();
  bool checkCannotMove() const;
  bool UpdateDmgShareBuff();  // uncalled
  /// Whether its passives rest.
  bool GetPassBuffState(CheckPassAddBuffState eState) const;
  /// Whether skills of that kind can't aim at it. The last of a team can't hide.
  bool CheckHideSkillState(SkillType eSkillType) const;
  /// Whether it is the player's last unit and could not hit a neighbour.
  bool checkAttackStopped() const;

  // --- flow/raid/RaidBoss_Parts.cpp, _Presence
  void SetDummyHexOffset(std::int32_t nOffSetX, std::int32_t nOffSetY);
  void UpdateDummyHexOffset(const PlayerBase* sBoss);
  /// True when this part would not fit, were the boss on that tile.
  bool CheckDummyHex(const Hex* sBossHex) const;
  std::int32_t GetPartTileStatusIndex() const;  // 0 whole … 3 broken
  void ShowPartTile(bool bShow);
  void ShowTouchPartTile(bool bShow);
  bool UpdateShowTouchPartTileMeterial(float nDelay);  // true: a change was announced
  /// The boss picks its next skill, and whom it will hit.
  void DrawPreRaidBossAutoPlayerSkillSlot();
  void RaidMoveAnimation();
  void DisableRaidBossCutsceneAniEffect();

  // --- flow/turns/PlayerBase_Actions.cpp
  void OnFrame() override;
  void SetPlayerAction(ACT eType);
  void updateActionState(ACT act, bool bReadyAttack, PlayerBase* sTargetPlayer);
  /// Does nothing without `bDrawSelectUnitIndicator`.
  void SetPos(Vec3 pos, bool bFly, bool bDrawSelectUnitIndicator);

  // --- flow/turns/PlayerBase_Death.cpp
  /// To be started on the PlayerManager, since cut-scenes hide units.
  Routine DeadRoutine();
  void RewardItemDrop();

  // --- flow/attack/PlayerBase_Projectiles.cpp. The shots are false when nothing could be launched
  bool ShootArrow(Object* sp, Vec3 targetPos, float hitTH, float nSpeed, bool bCallHit, PlayerBase* sTarget);
  bool RevengeShootArrow(Object* sp, Vec3 targetPos, float hitTH, float nSpeed, bool bCallHit, PlayerBase* sDefender,
                         PlayerBase* sTarget);
  void HitArrowCallback();
  void RevengeHitArrowCallback();
  static void DoubleHitArrowCallback(PlayerBase* sTarget);

  // --- flow/turns/PlayerBase_Motions.cpp
  void UnitAnimation(UnitAniType eAnitype, bool bMoveDead = true);
  void UnitAnimation(const std::string& ActionName, bool bIsReset);  // uncalled
  bool IsInAnimatorState(std::string_view state) const;
  bool PlayCutscene(const std::string& nKey, bool bControlEnvLight, float nTimeScale);

  // --- view/scene/units/PlayerBase_Facing.cpp
  void updateAttackRotation(bool bFilp);  // true: to the right
  void updateAttackRotation(PlayerBase* sTarget);
  void CorrectionPlayerRotation(bool bMove);
  void StopCorrectionPlayerRotation();
  bool CheckRoatationHold() const;
  void SetFilp(bool bFilp);

  // --- view/scene/units/PlayerBase_Looks.cpp
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;
  /// The node of either kind, plain or CHILD_; the unit's own object when the model has none.
  Object* Node(SkillEffectNodeType eNodeType) const;
  Vec3 NodePosition(SkillEffectNodeType eNodeType) const;
  Vec3 GetFixedPos(SkillEffectNodeType eNodeType) const;
  /// After a set-up: size, picture, the colour of its side, its voices.
  void Dress(const DataHero_HeroBaseRow& hero);
  void ShowPhaseModel(std::int32_t index);
  enum class Flash { Hit = 1, Death = 2 };
  void SetDamageMaterialRange(Flash nType);
  Routine SetDamageMaterialRangeRoutine(Ref<Material> sMaterial, float nDealyTime, float nRange, float nPower);
  void SetCurrentTurnOutLineEffect(bool bEnable);
  void SetGrayColor(bool bEnable);
  void SetActiveParticleSystem(bool bEnable);
  void ShowShadow(bool bEnable);
  Routine DisibleShadow(float delayTime, bool bEnable);
  void ShowBuffEffect(float nDealyTime, const std::string& nKey, SkillEffectNodeType sNodeType);
  void DirectBuffEffect(const std::string& nKey, SkillEffectNodeType sNodeType);
  Routine BuffEffect(float nDealyTime, std::string nKey, SkillEffectNodeType sNodeType);
  void BuffEffectActive(const std::string& nKey, bool bActive);
  void setMyAttackSkillEffect(Object* sSkillEffect);
  void setTargetAttackSkillEffect(Object* sSkillEffect);
  void InitMyAttackSkillEffect();
  void InitTargetSkillEffect();

 private:
  void TakeRecord(const Ptr<HeroData>& hero, bool isLeader, std::int32_t slot);
  void AddSkillSlots(const HeroData& hero, bool mayLead);
  void AddSkillSlot(const SkillRow& skill, bool locked, bool select);
  void AddPhasePassives(const SkillRow& skill);
  void RollRewards();
  bool IsUsable(const UnitSkillData& slot, const SkillRow& skill);
  float BaseScore(PlayerBase* target, AI_SKILL_TARGET_TYPE preference);

  void Walk();
  void StepTowards(Vec3 goal, float distance);
  void Arrive(Hex* tile);
  void AimAfterWalk();
  void AimAtReadyTarget();
  void BeginWalk();
  void EndWalk();
  void RedrawAttackRange();

  bool IsDecidingDeath() const;
  void Fall(bool sinks);
  Routine DecidingDeath();

  void PlayMove();
  void PlayEndMove();
  void PlayDie(bool sinks);
  void PlayGroggy();
  void Trigger(std::string_view parameter);
  void SetFlag(std::string_view parameter, bool on);

  void Mirror(bool toTheRight);
  void FindNodes(const Object* model);
  void RecordFixedPositions();
  void TakeRenderers();
};
