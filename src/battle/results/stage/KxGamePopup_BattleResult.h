#pragma once

#include <cstdint>
#include <vector>

#include "battle/results/common/ResultRules.h"
#include "core/UtilEventManager.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "ui/stack/RvController.h"

class Animator;
class Button;
class Image;
class Slider;
class SlotBuffIconCard;
class SlotHeroCard;
class Text;
struct HeroShowData;

/// Ends a battle of the story, a dungeon, the tower or the arena.
/// Payload: the result, the drops, the rewards, the heroes among them, the first rewards, the heroes among these, the
/// stage's stars, whether the player has a new level and the stage a new star, and the arena's stars.
///
/// The new stars → banner and heroes → a tap → the player's level, rewards and whatever has opened, one after the
/// other → the ways on. While battles repeat it takes these steps by itself and starts the next battle. Each result
/// has a popup object of its own.
class KxGamePopup_BattleResult : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  void OnButtonRetryDrawUI();  // the next thing that the battle has brought
  void OnButtonLevelUp();
  void OnButtonRetry();  // in a tower: the next floor
  void OnButtonNext();
  void OnButtonQuickUpgrade();
  void OnRepeatWarClick();
  void OnButtonHome();
  void OnButtonWorld();
  void OnButtonStageList();
  void OnButtonMoveTowerStage();
  void OnButtonMoveGuildDungeon();
  void OnButtonClearTowerDeck();
  void OnButtonChat();
  void OnEventBuffButton();
  void OnButtonBattleReport();

  /// Takes the team that once cleared the floor, where the series is set to and all its heroes are at hand.
  static void ChangeTowerModeDeckData(std::int32_t nStageIndex, std::int32_t nFloor, const Ptr<DeckData>& sDeckData);

 private:
  struct ResultHeroDeck {
    Ref<SlotHeroCard> slotCard;
    EndGameHeroUnitData heroDeckData;  // before the battle
    Ptr<HeroData> sHeroData;           // after it; none for a lent hero
    Ptr<HeroShowData> showData;
    std::int32_t nAddExp = 0;
    bool isAddLevel = false;
  };
  enum class QuickPage { None, HeroExp, EquipRune, UpgradeRune };

  StagePlace Place() const { return StagePlace(m_sBattleResultData->nStageIndex); }
  bool IsWon() const { return eResult == _tagGAME_RESULT_TYPE::WIN; }

  // --- KxGamePopup_BattleResult.cpp
  void Take(const Value& data);
  void ListHeroes(const HeroDatas& heroes, _tagINVENTREWARDTYPE type, ListInventoryDatas& list);
  void DrawTitles(const StagePlace& place);
  void DrawDrops();
  void RememberStage() const;
  void MakeObjects();
  Ptr<HeroData> LeaderOfBattle() const;  // the first of the player's own
  void OpenStageMission();
  void WaitHeroList();
  Routine WaitResult(Ref<Animator> aniResult);
  static std::string GetBestScoreHeroVoice();
  void drawStar();
  void DrawOutOfTurns();
  void CheckTutorial_HomeButton();
  void VibrateForRift();
  void OnPointsChanged(std::int32_t, const Value::List&);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams listParams);

  // --- KxGamePopup_BattleResult_Experience.cpp
  void drawHero();
  ResultHeroDeck ReadSlot(std::size_t slot);
  bool DrawCard(const ResultHeroDeck& slot);  // true: its bar moves
  void drawUser();
  void DrawLeader();
  Routine OnFinished_UIFX_Hero_LevelUp_Slider(Ref<Slider> sExpSlider, float before, float next, float boosted);
  Routine OnFinished_UIFX_LevelUp_Slider(Ref<Slider> sExpSlider, float before, float next);

  // --- KxGamePopup_BattleResult_FollowUps.cpp
  using Step = void (KxGamePopup_BattleResult::*)();
  bool OpenFollowUp(const std::string& popup, Value data, Step closed);  // false: there is no such popup
  Routine WaitLevelUp();
  bool ShowRewards();
  void OnRewardsShown();
  bool ShowOpenedArea();
  bool ShowOpenedContents();
  bool ShowMiniGame();
  bool ShowFoundRift();
  void OpenArenaPoints();
  void OpenArenaReport();
  void ReturnToArena();
  Routine OnButtonArena(float fWaitTime);
  bool ShowArenaRewards();
  void UseArenaReward();
  void KeepArenaReward();

  // --- KxGamePopup_BattleResult_Retry.cpp
  void drawRetry();
  void DrawClearTime(const StagePlace& place);
  void DrawOpenTime(const StagePlace& place);
  void DrawRetryPanel(const StagePlace& place);
  void DrawNextStage(const StagePlace& place);
  void DrawUpgradeTip();
  Text* ShownRemainTime() const;
  void UpdateRiftRunOutTime();
  void UpdateSpecialDungeonOutTime();

  // --- KxGamePopup_BattleResult_Repeat.cpp
  void UpdateAutoWarRepeat();
  void CountDownToRetry();
  void StopSeries(_tagREPEATWAR_STOP_TYPE reason, std::int32_t nParam = 0, std::int32_t nParam2 = 0);
  void UpdateRepeatBtn(std::int32_t nAddRepeatCount = 0, std::int32_t nDelayTime = 0);
  void OnRepeatSettingsClosed();
  void SetTowerModeValidTouch();
  bool MayEnterAgain(const StagePlace& place);
  void RetryWithMaxedHero();
  void StartAgain(const StagePlace& place, const Ptr<DeckData>& deck);
  void OnStartRefused();  // the series has its battle back, and a tower takes a tap again

  // --- KxGamePopup_BattleResult_Navigation.cpp
  void QuickCurrentStage();

  // --- The layout
  Ref<Object> ParentPanel, BlackBG, PVPModeBlackBGPanel, TopSpace_Panel, TouchText, m_OutOfTurnsText;
  Ref<Animator> aniResultWin, aniResultLose;
  Ref<Text> StageNameText, LoseStageNameText, RewardSilverText, RewardCrytalText, RewardAPText;
  Ref<Object> objButtons, objTowerModeButtons, objChatButtons, objHomeButtons, m_BattleReportButton, m_QuestPanel;
  Ref<SlotBuffIconCard> ui_BuffEventBtn;
  Ref<Image> ui_SilverEventMarker;
  Ref<Image> m_Leader;
  Ref<Object> m_LeaderRays, m_LeaderGlow, m_FoundPanel;
  Ref<Object> PanelStar;
  std::vector<Ref<Image>> m_lStarIcon;
  std::vector<Ref<Text>> m_lStarDesc;
  Ref<Text> m_MissionTurn;
  Ref<Object> HeroList_Panel;
  std::vector<Ref<SlotHeroCard>> objHeroList;
  std::vector<Ref<Object>> objHeroSlotPanelList;
  Ref<Object> objUserLevelPanel, _LevelUpFX;
  Ref<Image> _HeroIcon;
  Ref<Slider> _expSlider;
  Ref<Text> _levelText, _UserNameText, _NeedExpText, _expAddText;
  Ref<Object> objLevelUp, LevelUp_Tourch;
  Ref<Animator> aniResultLevelUp;
  Ref<Text> LevelUp_PlayerLv, LevelUp_Ap_After, LevelUp_Ap_Before;
  Ref<Object> Win_Retry_Panel, Lose_Retry_panel;
  Ref<Button> WinNextButton, m_LoseUpgradeButton;
  Ref<Text> WinRetryCost, WinNextCost, LoseRetryCost, WinAPText, LoseAPText;
  Ref<Text> WinRetryEventCostText, WinNextEventCostText, LoseRetryEventCostText;
  Ref<Image> WinRetryEventArrow, WinNextEventArrow, LoseRetryEventArrow, m_LoseUpgradeIcon;
  Ref<Text> m_LoseUpgradeTitle, m_LoseUpgradeTipDesc;
  Ref<Object> m_WinRemainTimePanel, m_LoseRemainTimePanel, m_WinEnterCountPanel, m_LoseEnterCountPanel;
  Ref<Text> m_WinRemainTimeText, m_LoseRemainTimeText, m_WinEnterCountText, m_LoseEnterCountText;
  Ref<Object> m_RecordClearTimePanel, m_RecordClearBestTimeLabel, m_NewRecordClearTime;
  Ref<Text> m_RecordClearTimeText, m_RecordClearBestTimeText;
  Ref<Button> m_sRepeatBtn;
  Ref<Text> m_sRepeatText;
  Ref<Object> m_sRepeatAlphaEffect;
  Ref<Image> m_sRepeatIcon, m_sRepeatBG, m_sRepeatDisibleIcon;

  // --- The result. Records and lists are shared with the battle
  _tagGAME_RESULT_TYPE eResult = _tagGAME_RESULT_TYPE::WIN;
  Ptr<BattleResultData> m_sBattleResultData = Make<BattleResultData>();
  Ptr<StageClearGrade> m_sStageClearGrade = Make<StageClearGrade>();
  Ptr<ListInventoryDatas> m_lIngameDropRewardInventory = Make<ListInventoryDatas>();
  Ptr<ListInventoryDatas> m_lRewardInventory = Make<ListInventoryDatas>();  // all that is still to be shown
  Ptr<ListInventoryDatas> m_lFirstClearRewardInventory = Make<ListInventoryDatas>();
  Ptr<HeroDatas> m_mRewardHeros = Make<HeroDatas>(), m_mFirstClearRewardHeros = Make<HeroDatas>();
  ListInventoryDatas m_lHeroRewardInventory, m_lFirstClearHeroRewardInventory;  // those heroes as items
  std::vector<ResultHeroDeck> listResultDeck;
  bool isPlayerLevelUp = false, isStageMissionClear = false;
  bool m_bMaxHeroLevelUp = false;     // a hero has reached its highest level in this battle
  bool m_bAllMaxlHeroLevelUp = true;  // all of the player's own stand there
  std::int32_t m_nRewardArenaStar = 0;

  // --- How far the popup has come
  bool isValidTryTouch = false;  // the tap to go on counts
  bool isFollowUpOpen_ = false;  // from the moment it is asked for
  bool isNextCounted_ = false;   // the next battle of the series, whose start is not answered yet
  bool m_bHeroPanelUIStatus = false, m_bLevelUpUIStatus = false, m_bRetryUIStatus = false, m_bDrawRetryUI = false;
  bool isOpenRiftBroadCast = true;
  std::int32_t m_nUpgradeTipHero = 0;
  QuickPage m_nQuickPage = QuickPage::None;
  Ptr<InventoryData> m_RewardUseItem_InventoryData;  // a reward of the arena that can be opened at once
  bool isUseItem_ButtonArena = false;

  // --- Repeated battles
  float m_nAutoWarRepeatRetryUIDelayTime = 0;
  _tagREPEATWAR_STATUS_TYPE m_RepeatWarClickBeforeStatusType{};
  std::int32_t m_nRepeatWarCheckOpenRiftDungeon = 0, m_nRepeatWarCheckOpenRiftRID = 0;
  std::int32_t m_AddOpenRiftVibrateCount = 0;
  float m_nAutoWarOpenRiftVibrateDelayTime = 0;
};
