#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/stage/StageTypes.h"
#include "modes/common/PageTabs.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class FriendHelpItemList;
class HeroItemList;
class Image;
class KxGamePopup_Start_Explore_Info;
class Object;
class SlotHeroCard;
class SlotSkillCard;
class Text;
struct DataStage_AreaBaseRow;
struct DataStage_StageBaseRow;
struct DeckData;
struct GuildPVPSimpleUserData;
struct HeroShowData;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// Where every battle begins: the enemies, the choice of the team, and the start. Whoever pushes it has set the stage
/// and the run in g_SelectStageInfo; the payload [stage, run] goes before those.
///
/// The deck lives in its cards. What the player changes is kept at once; looking changes nothing.
class KxGamePopup_Start_Explore : public RvController {
 public:
  // --- The deck (KxGamePopup_Start_Explore_Deck.cpp)
  bool checkAddDeck(const Ptr<HeroShowData>& hero) const;
  bool checkAddFriendHero(const Ptr<HeroShowData>& hero) const;  // tells the player why not
  bool FindDeckFriendHero(const Ptr<HeroShowData>& hero) const;
  /// After a list has changed its choice of that hero: the deck follows.
  void CalcChoiceCount(const Ptr<HeroShowData>& hero);
  void UpdateMyDeck();
  void LocalSaveDeck();
  void ShowFriendHeroList(bool bShow);

  // --- The start (KxGamePopup_Start_Explore_Start.cpp)
  void OnClickStartGame(bool bSound);  // false: goes on after a question, or begins repeated battles
  void OnButton_Pratice();
  void OnButton_RepeatWar();

  void OnClickHelp();
  void OnButton_Close();

  std::vector<Ref<SlotHeroCard>> listChoiceHero, listEnemyHero;  // those in use; the first one leads
  std::int32_t maxChoiceCount = 6, nChoiceCount = 0;
  std::int32_t m_nUseTowerIndex = 0;  // with which the player attacks in a guild war
  bool bFriendListShow = false;

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnSet(const Value& data) override;
  void OnKeyBack() override;
  void OnTutorialEnter() override;
  void Describe(Fields& f) override;

 private:
  static constexpr std::int32_t warHeroes = 4;

  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  void TellMenu();
  void TakeWarDeck();
  void InitDrawUI();
  void ResetPanels();
  void BindHeroLists();
  void BindDeckCards();
  /// Shows the one of six groups that has so many places. Their cards.
  static std::vector<Ref<SlotHeroCard>> UseGroup(const std::vector<Ref<Object>>& groups, std::int32_t count);

  // --- The deck
  Ptr<HeroShowData> FindOwnHero(std::int32_t hsn) const;
  SlotHeroCard* FindCard(const std::function<bool(const HeroShowData&)>& test) const;
  SlotHeroCard* FindFreeCard() const;
  std::vector<Ptr<HeroShowData>> TeamOf(const DeckData& deck) const;
  bool HasKind(const HeroShowData& hero) const;
  bool IsBarred(const HeroShowData& hero) const;
  bool IsChosenInList(const HeroShowData& hero) const;
  void AddToDeck(const Ptr<HeroShowData>& hero);
  void RemoveFromDeck(const Ptr<HeroShowData>& hero);
  void CallbackClickSlotHero(const Ptr<HeroShowData>& hero);
  bool ListSlotIncludeDeckHandler(const Ptr<HeroShowData>& hero) const;
  bool ListSlotChoiceHandler(const Ptr<HeroShowData>& hero) const;
  static bool CheckDisableHandler(const Ptr<HeroShowData>& hero);
  static Ptr<HeroShowData> TutorialHero();  // whose card a tutorial points at
  void DrawDeckChange();
  void drawSlotEffect();
  void UpdateMyLeaderSkillDesc();
  Ptr<DeckData> DeckOfCards() const;

  // --- The other side (KxGamePopup_Start_Explore_Enemies.cpp)
  void DrawExploreDrawMonster();
  void DrawExploreBossRaidMonster();
  void DrawArenaOtherUser();
  void DrawGuildPVPOtherUser();
  void DrawCostIcon(const std::string& sprite, float scale);
  void DrawEntryCount(std::int64_t left, std::int32_t all);
  void DrawHelpers(bool areOffered, const std::string& whyNot = {});
  void DrawRepeatButton();
  void DrawTitle();
  void DrawCost();
  void DrawPractice();
  void DrawEnemies(const std::vector<Ref<Object>>& groups, const std::vector<Ptr<HeroShowData>>& enemies);
  void OnClickEnemyHeroHandler(const Ptr<HeroShowData>& enemy);

  // --- The start
  struct Team {
    Ptr<DeckData> deck;
    std::string fault;  // why it can't fight
    std::int32_t heroes = 0;
    bool hasEmptySlot = false;
    std::string betterLeader;  // has a leader skill that works here, while who leads has none
    std::vector<std::string> voices;
  };
  Team InspectTeam() const;
  static bool HasOtherBusiness();
  // True: the battle is on its way
  bool StartGuildWar(const Team& team);
  bool StartGuildDungeon(const Team& team);
  bool StartArena(const Team& team);
  bool StartRaid(const Team& team);
  bool StartStage(const Team& team);
  void StartPractice(const Ptr<DeckData>& deck);
  bool MayStart(const Team& team, const std::string& refusal);
  bool CheckHeroSlot(bool bEmptySlot, const std::string& betterLeader);
  void GiveUpInWar(const GuildPVPSimpleUserData& target);

  PageTabs listTabMenu;
  std::vector<Ref<Object>> listMyHeroSlotGroup, listSlotGroup, listBossRaidSlotGroup;
  Ref<Text> StageText, StartButtonText, MyteamName, OtherTeamName, FriendHelpEmptyMessage, heroLeaderSkillDescStageText,
      enemyHintText, enterCountText, RepeatWarBtnText, costText, eventCostText;
  Ref<Object> heroLeaderSkillText, friendHelpItemListEmpty, guildPvpTowerList, startCostPanel, startGuildDungeonPanel,
      StartBtn, PracticeCheck, bossraidBGPanel, bossraidEnemyPanel, normalEnemyPanel, helpButton;
  Ref<SlotSkillCard> LeaderSlotSkillCard;
  Ref<HeroItemList> heroItemList;
  Ref<FriendHelpItemList> friendHelpItemList;
  Ref<KxGamePopup_Start_Explore_Info> infoPanel;
  Ref<Button> RepeatWarBtn, PracticeBtn;
  Ref<Image> costIcon, eventArrow, eventMarker, bossIcon;

  std::int32_t m_nStageIndex = 0, m_nRID = 0;
  Ptr<const DataStage_StageBaseRow> stage_;  // either may be missing
  Ptr<const DataStage_AreaBaseRow> area_;
  AreaModeType m_eAreaMode = AreaModeType::Explore;
  std::vector<Ref<Object>> listSlotEffect, bossMarks_;
  std::vector<std::int32_t> listPvpDefenseHero;  // the kinds that defend in the guild war
  Ptr<HeroShowData> selectEnemyData;             // while the tower's decks are asked for
  float m_tLastStartPacketTime = 0;
  bool m_bPracticeGame = false, isTabCheckTutorial = true;
  bool startsWithoutOther_ = false;  // as soon as the server knows that an attack in the war is given up
};
