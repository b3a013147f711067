#pragma once

#include "battle/results/ResultTest.h"
#include "cards/hero/SlotHeroCard.h"
#include "modes/start/FriendHelpItemList.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/start/SlotHelpfriendHeroCard.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "support/Toasts.h"
#include "ui/stack/Screens.h"

/// The whole game, for walks from the world map into a battle and back.
class RoadGame : public ResultGame {
 public:
  using Way = std::initializer_list<std::string_view>;
  static constexpr const char *map = "KxGameScreen_Area", *start = "KxGamePopup_Start_Explore",
                              *startButton = "KxGamePopup_Start_Explore/StartBtn", *dialog = "OpTypedPopup",
                              *dungeons = "KxGameScreen_DungeonList", *tower = "KxGameScreen_TowerStageList",
                              *raids = "KxGameScreen_BossRaid_Area", *raid = "KxGameScreen_BossRaid_Dungeon";

  /// A new start of the client within one program keeps what was selected, and which warnings were given.
  RoadGame() { PreLocalStatus::g_SelectStageInfo = {}; }
  ~RoadGame() { UserData::m_nExplore_Difficulty = 1; }

  void OpenMap() {
    Start();
    ASSERT_TRUE(BackToLobby());
    Touch("Adventure");
  }
  /// The way must end on that screen, whose picture is taken.
  void Go(Way way, const std::string& top, const std::string& picture = {}) {
    Touch(way);
    EXPECT_EQ(Top(), top);
    Look(picture.empty() ? top : picture, 1);
  }
  /// The same, and back.
  void Peek(Way way, const std::string& top, const std::string& picture = {}) {
    const std::string below = Top();
    Go(way, top, picture);
    Back();
    EXPECT_EQ(Top(), below);
  }
  /// By the back key.
  void BackTo(const std::string& screen) {
    for (int tries = 0; tries < 5 && Top() != screen; ++tries) Back();
    ASSERT_EQ(Top(), screen);
  }

  /// Unless the mode has one.
  void PickTeam() {
    const auto& team = *At<KxGamePopup_Start_Explore>(start);
    if (team.nChoiceCount > 0) return;
    for (int hero = 0; team.nChoiceCount < 3; ++hero) Touch(Format("Heroes/HeroItem_{0:D3}", hero));
  }
  void EmptyTeam() {
    for (const Ref<SlotHeroCard>& card : At<KxGamePopup_Start_Explore>(start)->listChoiceHero)
      if (card->heroShowData) Tap(card->object);
  }
  /// The button of a friend's or a stranger's hero whose kind is not in the deck.
  std::string FreeHelper(bool isFriend) const {
    const FriendHelpItemList& list = *At(start)->Find<FriendHelpItemList>();
    for (const auto& helper : list.listHeroShow)
      if (account.dFriendDatas->Datas.Has(helper->nFriendCSN) == isFriend &&
          !list.slotIncludeDeckHandle(helper->sHeroShowData))
        return Format("Helpers/HeroItem_{0:D3}/Pick", helper->sHeroShowData->slotSeqNo);
    throw std::runtime_error("nobody can help");
  }
  /// From the screen before the battle; the action points that it took.
  std::int32_t Begin(std::int32_t stage) {
    const std::int32_t before = account.sTicketData->AP;
    Touch(startButton);
    while (Top() == dialog && Reachable("OpTypedPopup/No")) Touch("OpTypedPopup/Yes");  // empty places, the leader
    EXPECT_TRUE(AwaitBattle()) << Top();
    EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), stage);
    return before - account.sTicketData->AP;
  }
  bool AwaitBattle() {
    return Await([this] { return IsOpen("KxGamePlay02"); });
  }
  /// The heroes stay where they stand, and each round is won in its first turn.
  void Win() {
    ASSERT_TRUE(PlayUntil([] {
      return Reachable("ArrangementManager/StartBtn") ||
             GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Play;
    }));
    if (Object* const arranged = Reachable("ArrangementManager/StartBtn")) Tap(arranged);
    Decide(End::Won);
  }

  /// What the dialog on top or else the toast says.
  std::string Told() { return Top() == dialog ? Harness::TextOf("OpTypedPopup/Message/Message") : TakeToast(); }
};
