#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "battle/model/Hex.h"
#include "battle/model/UnitTypes.h"
#include "data/hero/SkillTypes.h"
#include "data/stage/StageTypes.h"

class CSystemEffectConditionPassive;
class InstantHero;
struct DataHero_PhaseRow;
struct DataHero_SkillBaseRow;

/// The units of a battle and the course of its turns: who stands where, who acts, the attack under way.
///
/// A dead unit stays listed until its death has been shown, a second or two; each query says whether it counts.
class PlayerManager : public Component {
 public:
  static constexpr std::int32_t rollTableRows = 200;

  static inline Ref<PlayerManager> Instance;                           // the one created last
  static const Ref<PlayerManager>& GetInstance() { return Instance; }  // none outside of a battle

  UnitList m_lPlayers;              // both teams, in the order of their creation, which decides ties
  UnitList m_lIncludeTowerPlayers;  // in the arena only: the same, and its towers, which are listed nowhere else
  std::vector<Ptr<InstantHero>> m_lInitPlayers;
  std::vector<stCheckSystemEffect> m_lMyteamCommonSystemEffect, m_lEnemyteamCommonSystemEffect,
      m_lInitCommonSystemEffect;
  std::vector<std::int32_t> lPlyaerTeamSkill, lEnemyTeamSkill;  // the leader skills in force
  std::int32_t m_nCurTurnIndex = 0;                             // -1: nobody was picked
  Ref<PlayerBase> m_sCurrentPlayer, m_sAttackPlayer, m_sDefenderPlayer;
  bool m_bRevengeAttackState = false;
  Color m_InitRightColor = Colors::clear;  // the stage's ambient light
  float nSuccessBuffDelay = 0.2f;          // between two texts of effects
  std::int32_t m_nCurrentRandomSeedIndex = 1;
  bool m_bCurrentTurnDeadUnit = false;
  float m_nHeroRotationDelay = 0.3f;
  bool m_AttackDistanceOutTip = true;  // false between two turns
  std::int32_t m_nMytemaDeadCount = 0, m_nOtherTeamDeadCount = 0, m_nCreateSummonMonsterCount = 0;
  bool m_bDrawIngameTip = false;
  bool m_bDirectCallCheckEndGame = false;  // a death has decided the battle and will run the end check itself
  bool m_bCallEndRaidBossIntro = false, m_bCallEndChangeUnitCutscene = false;
  bool isFindObjects = false;

  // --- rules/units/PlayerManager.cpp
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnDestroy() override;
  void FindObjects() { isFindObjects = true; }  // uncalled
  /// Where the battle enters the roll table. Drawn once: at the first frame, unless somebody asked before.
  void DrawRandomSeedIndex();
  static UnitList& GetAllUnit();                  // empty outside of a battle
  UnitList& _GetAllUnit() { return m_lPlayers; }  // uncalled
  /// Those that take turns: in the arena its towers too.
  UnitList& TurnTakers();
  PlayerBase* GetCurrentTurnPlayer() const { return m_sCurrentPlayer; }
  // These find the dead too. Unless `bOnlyCurHex`, a unit is also found where its turn began.
  PlayerBase* GetHeroBySlot(bool bPlayerTeam, std::int32_t nSlot) const;
  PlayerBase* GetBossRaid() const;
  PlayerBase* GetPlayerTeamFirstPlayerBase() const;
  PlayerBase* FindPlayerByHexPos(const Hex* hex, bool bOnlyCurHex) const;
  PlayerBase* FindAllPlayerByHexPos(const Hex* hex, bool bOnlyCurHex);
  PlayerBase* FindPlayerNoCheckDummyByHexPos(const Hex* hex, bool bOnlyCurHex) const;  // nor the raid boss
  // No count includes the parts of a raid boss.
  std::int32_t GetReaminHeroCount(bool bPlayerTeam) const;  // alive, and no tower
  std::int32_t GetPreReaminHeroCount(bool bPlayerTeam) const { return GetReaminHeroCount(bPlayerTeam); }
  std::int32_t GetBossHeroCount() const;
  std::int32_t GetPreBossHeroCount() const { return GetBossHeroCount(); }
  std::int32_t GetLiveHeroCount(bool bTeam, bool bAll) const;
  std::int32_t GetLiveHeroCount_NoCheckDeadValue(bool bTeam, bool bAll) const;
  std::int32_t GetLiveSummonHeroCountByHeroID(std::int32_t nHeroID) const;  // uncalled
  std::int32_t GetTeamDeadCount(bool bPlayerTeam) const;
  bool CheckLivePlayer(const PlayerBase* sCheckPlayer) const;
  static bool IsSameTeam(const PlayerBase* target, SystemEffectTargetType eSystemEffectTarget);  // uncalled
  void RemovePlayer(PlayerBase* sDiePlayer);
  void AllEnemyDead();

  // --- rules/units/PlayerManager_TurnOrder.cpp
  /// Picks who acts next; -1 when nobody ever can.
  std::int32_t UpdateCurrentTurnIndex();
  void UpdateAllUnitTurnValue();     // uncalled
  void UpdateAllUnitPreTurnValue();  // uncalled
  bool checkAllAddTurnOrder() const;
  void UpdatePreCurrentTurn(std::int32_t nPreTurnCount);
  UnitList GetPlayerTurnQueue(std::int32_t nPreTurnCount);
  /// The same for a slot and a kind throughout a turn.
  std::int32_t GetRandomSeedValueByHeroSlot(std::int32_t nSlot, _tagRT sType) const;

  // --- rules/effects/PlayerManager_Conditions.cpp. A test that needs an absent unit fails
  /// Whether the effect in that place of a skill comes about: the kind of hit, the roll, its condition.
  static bool CheckRunBuff(std::int32_t nEffectIndex, const stCheckSystemEffect& sCheckSystemEffect,
                           const PlayerBase* sAttacker, const PlayerBase* sTarget,
                           const InGameAttackTargetState& sTargetState, const SuccessFlags& bAddBuffSuccess,
                           bool bisPassive);
  static bool CheckRunBuff(std::int32_t nEffectIndex, const stCheckSystemEffect& sCheckSystemEffect,
                           const PlayerBase* sAttacker, const PlayerBase* sTarget,
                           const InGameAttackTargetState& sTargetState, std::int32_t /*nSuccessCount*/,
                           const SuccessFlags& bAddBuffSuccess, bool bisPassive) {
    return CheckRunBuff(nEffectIndex, sCheckSystemEffect, sAttacker, sTarget, sTargetState, bAddBuffSuccess,
                        bisPassive);
  }  // uncalled
  /// Whether a passive counts in an exchange of blows: the roll, its condition.
  static bool CheckConditionEffect(const CSystemEffectConditionPassive& sCheckSystemEffect, const PlayerBase* sMyPlayer,
                                   const PlayerBase* sOtherPlayer, const InGameAttackTargetState& sTargetState,
                                   std::int32_t nSuccessCount = 0, const SuccessFlags& bAddBuffSuccess = {});
  /// The same; without another unit there is no roll either.
  static bool HoldsInExchange(const CSystemEffectConditionPassive& passive, const PlayerBase* owner,
                              const PlayerBase* other, const InGameAttackTargetState& hit);
  // The condition alone: about either unit, and about the owner only.
  static bool CheckConditionEffectByTarget(const CSystemEffectConditionPassive& sCheckSystemEffect,
                                           const PlayerBase* sMyPlayer, const PlayerBase* sOtherPlayer);
  static bool CheckConditionEffectByAttacker(const CSystemEffectConditionPassive& sCheckSystemEffect,
                                             const PlayerBase* sMyPlayer);
  static CSystemEffectConditionPassive ConditionOf(const stCheckSystemEffect& check);
  static bool PassCheckBuff(const stCheckSystemEffect& sCheckSystemEffect);  // comes about even on a glancing hit
  static bool CheckEffectByEffectID(const stSystemEffect* sSystemEffect, const PlayerBase* sAttacker = nullptr,
                                    const PlayerBase* sDefeder = nullptr);  // uncalled

  // --- rules/skills/PlayerManager_Resolve.cpp. They raise the delay to that of the last text they scheduled
  /// Resolves the attack under way; true when the attacker died. With `bRevenge` a counter-attack has been started,
  /// which ends the turn.
  bool SkillDamageAndBuffAnimation(bool& bRevenge, float& nTextDelayTime);
  /// True when the unit that is answered fell.
  bool RevengeSkillDamageAndBuffAnimation(PlayerBase* sAttacker, PlayerBase* sDefender, float& nTextDelayTime);
  /// What a skill gives its user for one target.
  static void PreAttackSystemEffect(const Ptr<const DataHero_SkillBaseRow>& sSkillBase, PlayerBase* sAttackerUnit,
                                    const PlayerBase* sTargetUnit, std::int32_t nEffectIndex);
  // They name the passives that change the damage of this hit.
  static void drawConditionPassiveFinalDamageUpIcon(const PlayerBase* sAttackerUnit, const PlayerBase* sDefenderUnit,
                                                    const InGameAttackTargetState& sTargetState);
  static void drawConditionPacssiveFinalDamageDownIcon(const PlayerBase* sAttackerUnit, const PlayerBase* sDefenderUnit,
                                                       const InGameAttackTargetState& sTargetState);
  static void drawConditionPacssiveFinalDamaglimit_by_hpIcon(const PlayerBase* sAttackerUnit,
                                                             const PlayerBase* sDefenderUnit,
                                                             const InGameAttackTargetState& sTargetState);
  static bool checkInstantSysteEffect(std::string_view sSystemEffectID);

  // --- rules/skills/PlayerManager_Casts.cpp. Texts take their turns by the count, nSuccessBuffDelay apart
  /// One effect of a skill; true when it landed on anybody.
  bool SkillAddBuff(std::int32_t nEffectIndex, PlayerBase* sAttackerUnit, PlayerBase* sTarget,
                    InGameAttackTargetState& sTargetState, const stCheckSystemEffect& sCheckBuff, float nBuffDealy,
                    float nBuffIconDealy, const SuccessFlags& bAddBuffSuccess, std::int32_t& nSuccessCount,
                    std::int32_t& nDrawEffectTextCount, bool bIsRevenge, bool bisPassive);
  /// The same for what a passive casts without a hit. It rolls no chance.
  bool TurnSkillAddBuff(PlayerBase* sCaster, const stCheckSystemEffect& sCheckBuff, float nBuffDealy,
                        float nBuffIconDealy, std::int32_t& nSuccessCount, std::int32_t& nDrawEffectTextCount,
                        bool bTurnEnd);
  void RunTurnStartCndSkill(PlayerBase* sUnit, float nBuffDealy, std::int32_t& nSuccessCount,
                            std::int32_t& nDrawEffectTextCount);
  void RunDeadCndSkill(PlayerBase* sUnit, float nBuffDealy, std::int32_t& nSuccessCount,
                       std::int32_t& nDrawEffectTextCount);
  /// Its passives, and the guard of a hero that did nothing. The seconds that their texts take.
  float TurnEndSkill(PlayerBase* sUnit);
  static bool CheckAreadyChoiceBuffTargetHero(const UnitList& lTempAddBuffPlayers,
                                              const PlayerBase* sCheckHero);  // uncalled
  void UpdateAllUnitBuffIcon();
  void UpdateExceptTargetAllUnitBuffIcon(const PlayerBase* sTarget);

  // --- rules/skills/PlayerManager_Positions.cpp
  /// True when somebody was moved.
  bool KnockbackSkill(PlayerBase* sAttacker, PlayerBase* sDefender, SkillPosType eSkillPosType, std::int32_t nRange);

  // --- rules/skills/PlayerManager_ArenaTurns.cpp. As the turns run out, all the living change for good
  void UpdateModeTurnBuff(std::int64_t nRemainTurn);
  void UpdateTurnAttackBuff(std::int32_t nPercent);
  void UpdateTurnHPBuff(std::int32_t nPercent);
  void UpdateTurnDefBuff(std::int32_t nPercent);

  // --- flow/teams/PlayerManager_Teams.cpp, _NextRound, _Duels
  using SpawnNumbers = std::array<std::int32_t, 6>;  // by the slots of a deck; 0: none
  void FirstRoundCreateHero();
  Routine SecondRoundCreateHero();  // any round after the first
  void BossRaidCreateHero();
  void TraningCreateHero();
  void ArenaCreateHero();
  void CreateTowerGuardHero(bool bMyTeam);
  void GuildPVPreateHero();
  void CreateGuildPVPHero(bool bMyTeam, std::int32_t nLevel, std::int32_t nGrade = 0);  // the towers of a side
  /// Writes the monsters of the current round into the selection.
  void CreateMonsterHero();
  void AddStageSystemEffect(std::int32_t nEmPowerGroup, std::vector<stCheckSystemEffect>* lCommonSystemEffect);
  void AddBossRaidStageSystemEffect(std::int32_t nEmPowerGroup, std::vector<stCheckSystemEffect>* lCommonSystemEffect);
  static SpawnNumbers GetRespownPos(AreaModeType areaModeType);
  /// Should the battle be broken off, it begins again from these.
  static void KeepRespownPos(const SpawnNumbers& aRespownPos);
  /// Gives each slot without a number one that is still free, and appends it to the list.
  static void LoadRandomRespownPos(SpawnNumbers& aRespownPos, std::vector<std::int32_t>& lRespawn);
  void InitAmbientLight();

  // --- flow/teams/PlayerManager_Summons.cpp
  std::int32_t GetLiveSummonHeroCount() const;
  /// How many the skill would call now, were there room and no chance involved.
  std::int32_t GetPreCreateSummonMonsterCount(const PlayerBase* sAttacker,
                                              const Ptr<const DataHero_SkillBaseRow>& sSkillBase) const;
  void CreateSummonMonster(PlayerBase* sAttacker, const Ptr<const DataHero_SkillBaseRow>& sSkillBase);

  // --- flow/raid/RaidBoss_Parts.cpp, _Presence
  void CreateBossRaidDummy(PlayerBase* sBoss);
  void UpdateBossRaidDummyHex(PlayerBase* sBoss);
  void AllShowPartTile(bool bShow);
  void AllShowTouchPartTile(bool bShow);
  bool UpdateBossRaidDummyTurnEndSkill(float nDelay);  // true: a part has announced a change
  void DrawBossRaidTargetRange();
  void RemoveBossRaidPreTarget(PlayerBase* sUnit);
  static constexpr float darkBeforeIntro = 0.7f;  // seconds
  Routine BossRaidIntroCutscene(Ref<PlayerBase> sBoss, std::int32_t nSkillID);
  void EndBossRaidIntroCutscene();  // by its time or by the skip button; only the first call counts

  // --- flow/turns/PlayerManager_TurnLoop.cpp
  void StartGame();
  void TurnOver(bool bAttackerDead);
  void CalculateTurnAndChangeTurn(PlayerBase* sChagenCurrentPlayer, bool bHighlightDealy, float nAddDelay);
  Routine DelayCalculateTurnAndChangeTurn(float nDelay, Ref<PlayerBase> sChagenCurrentPlayer, bool bHighlightDealy,
                                          float nAddDelay);
  Routine TurnOverProcess(Ref<PlayerBase> sUnit, bool bHighlightDealy, float nAddDelay, bool bStartGame);
  Routine AfterTutorialDrawMoveHex(Ref<PlayerBase> sUnit, Ref<PlayerBase> chosenFoe = {});
  bool MovePlayer(Hex* start, Hex* Dest);
  bool NextAction() { return true; }

  // --- flow/turns/PlayerManager_Phases.cpp
  Routine TuronOverChangeUnit(Ref<PlayerBase> sChangePlayer, Ref<PlayerBase> sCurrentTurnPlayer, bool bHighlightDealy,
                              float nAddDelay, bool bStartGame);
  /// Once for each cut-scene: by its time or by the skip button.
  void EndChangeUnitCutscene(bool bRollbackChange, PlayerBase* sChangePlayer,
                             const Ptr<const DataHero_PhaseRow>& sPhase, PlayerBase* sCurrentTurnPlayer,
                             const std::string& sCutsceneSound, bool bHighlightDealy, float nAddDelay, bool bStartGame);
  Routine EndChangeUnitCutsceneTurnOver(Ref<PlayerBase> sChangePlayer, Ref<PlayerBase> sCurrentTurnPlayer,
                                        bool bHighlightDealy, float nAddDelay, bool bStartGame);

  // --- flow/attack/PlayerManager_Attack.cpp
  bool AttackPlayer(PlayerBase* sAttackerUnit, PlayerBase* sDefenderUnit);
  bool AttackAllOtherTeamPlayer(PlayerBase* sAttackerUnit, PlayerBase* sDefenderUnit);
  static void CutscenceSkillEffect(PlayerBase* sAttackerPlayer);
  Routine RunAttackAnimation(bool bPlayCutScene);
  Routine RevengeAttackAnimation(Ref<PlayerBase> sAttacker, Ref<PlayerBase> sDefender, float nDelay);
  Routine MySkillEffect(Ref<PlayerBase> sAttacker, float nDealy);
  Routine MySecondSkillEffect(Ref<PlayerBase> sAttacker, float nDealy);
  Routine HitTimeDelay(float nDelay);  // uncalled

  // --- flow/attack/PlayerManager_Hit.cpp
  /// The mark of an attack's clip. Each attack motion arms one hit; without one the mark does nothing.
  void event_startattack();
  Routine startHit();
  Routine startRevengeHit();
  Routine RunArrowHitAction();
  Routine RunRevengeArrowHitAction(Ref<PlayerBase> sAttacker, Ref<PlayerBase> sDefeder);

  // --- flow/attack/PlayerManager_FanOut.cpp. Without a defender: all targets
  Routine TargetSkillEffect(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                            std::int32_t nCallCount = 0);
  Routine RevengeTargetSkillEffect(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                                   std::int32_t nCallCount = 0);
  Routine TargetSkillEffectSound(float nDelay, std::string sSound);
  Routine TargetDamageMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                             bool bLastDamageMotion);
  Routine RevengeTargetDamageMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay,
                                    bool bLastDamageMotion);
  Routine TargetAttackMoveMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay);
  Routine RevengeTargetAttackMoveMotion(Ref<PlayerBase> sAttackerUnit, Ref<PlayerBase> sDefenderUnit, float nDelay);

  // --- flow/turns/PlayerManager_Deaths.cpp
  /// Lets a unit that has fallen lie for so long, then has it removed.
  Routine RemoveAfter(Ref<PlayerBase> unit, float seconds);
  bool IsDeathUnderWay() const;
  /// Until all of them are removed.
  Routine AwaitDeaths();

  // --- view/scene/units/PlayerManager_Highlight.cpp
  /// True when the light has begun to fade, which it does in automatic play only.
  bool HighlightUnit(bool bEnable);
  void ShowPlayer(PlayerBase* sAttacker, bool bShow);  // all but that one
  /// Hides or shows all that a cut-scene of this unit leaves out: banners, overlays, texts, marks, the other units.
  void ShowBoardAround(PlayerBase* unit, bool show);
  void ChangeAllUnitChildLayer(Color sColor);
  void ChangeAllUnitGaugeChildLayer(bool bEnable);
  void SetEnemyTeamGrayColor(bool bGrayColor);
  void SetActiveEnemyTeamAni(bool bActive);
  void SetActiveEnemyTeamParticleSystem(bool bActive);

 private:
  enum class Blow { Attack, CounterAttack };
  /// What the end of a turn hands to the next one.
  struct TurnEnd {
    Ref<PlayerBase> changesPhase;
    float extraDelay = 0;
    bool delaysPick = false;
  };
  struct Death {
    Ref<PlayerBase> unit;
    float seconds = 0;
    bool awaitsTurnEnd = false;
  };

  UnitList PredictTurns(std::int32_t count, bool untilAllHaveOne);

  bool PickUnit();
  void ShowRaidTouchTiles();
  Routine LookAtNextUnit(Ref<PlayerBase> unit, bool afterHighlight, float addDelay, bool isFirstTurn);
  void GiveControl(PlayerBase* unit, bool isFirstTurn);
  bool OpenTutorial(PlayerBase* unit);
  void CountTurn(bool isPlayers);
  void AskForTipOnce();
  TurnEnd CloseTurn(PlayerBase* unit);

  void BeginAttack(PlayerBase* attacker, PlayerBase* defender, bool wantsCutScene);
  void OpenCutScene(PlayerBase* unit);
  Routine EndPhaseCutSceneAfter(float seconds, std::function<void()> end);
  static bool AimCamera(PlayerBase* attacker, PlayerBase* defender);  // true: it takes a moment
  void Swing(PlayerBase* attacker, PlayerBase* defender);
  void ArmHit(PlayerBase* attacker);
  Routine AwaitHitMark(Ref<PlayerBase> attacker);
  void Strike(Blow blow);
  void EndTurnWithoutHit();
  static UnitList TargetsOf(Blow blow);
  bool LaunchVolleys(Blow blow);
  Routine Hit(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, bool byProjectile);
  void FanOut(Blow blow, PlayerBase* attacker, PlayerBase* defender, const UnitSkillData& slot, bool byProjectile);
  Routine ShowTargetEffects(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, float delay);
  Routine ShowDamageMotions(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, float delay, bool isLast);
  Routine MoveByPositionFunction(Blow blow, Ref<PlayerBase> attacker, Ref<PlayerBase> defender, float delay);

  /// The wait before a turn's end. Deaths that take less come before that end, the others after it, however long the
  /// frames are.
  Routine AwaitTurnEnd(float seconds);
  void ReleaseDeaths();

  bool seedDrawn_ = false;
  bool hitArmed_ = false;
  RoutineHandle hitWatch_, positionFunction_, phaseCutScene_;
  std::vector<Death> deaths_;
};
