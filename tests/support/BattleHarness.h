#pragma once

#include <stdexcept>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/scene/InGameManager.h"
#include "boot/DirectBattle.h"
#include "core/JsonHelper.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Echo.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "support/ServerHarness.h"
#include "support/TileTaps.h"

/// A real battle: its scene with all that shows it, against the stand-in server, in frames that are not drawn.
///
///   BattleHarness app;
///   app.account.AddHero(…);                      // before the first battle: the client logs in then
///   app.Begin({.stage = 100101, .seed = 7});     // returns when the turns, or the arrangement, have begun
///   EXPECT_EQ(app.Finish().eResult, _tagGAME_RESULT_TYPE::WIN);
///
/// Stories are skipped. A turn that lasts a minute of game time ends the test.
class BattleHarness : public ServerHarness {
 public:
  struct Options {
    std::int32_t stage = 100101;
    std::vector<std::int32_t> deck = {};  // serial numbers of the account's heroes; none: its deck of the story
    std::uint64_t seed = 1;
    bool isAutomatic = true;
    StageGameSpeedType speed = StageGameSpeedType::SPEED_3;
    float frame = 0.1f;         // real seconds
    std::int32_t opponent = 1;  // in the arena
  };
  using UserData = NetworkModule::UserData;

  explicit BattleHarness(int width = 1138, int height = 640) : ServerHarness(false, width, height) {
    PreLocalStatus::g_SelectStageInfo = {};
  }

  /// The session begins anew with what the server holds.
  void Login() {
    isLoggedIn_ = true;
    UserData::USN = Account::number;
    UserData::CSN = Account::character;
    CopyAsSent(account.sCharacterData, UserData::sCharacterData);
    CopyAsSent(account.sTicketData, UserData::sTicketData);
    CopyAsSent(account.sGuildData, UserData::sGuildData);
    CopyAsSent(account.mMyGuildDungeonDatas, UserData::mMyGuildDungeonDatas);
    CopyAsSent(account.dHeroBookDatas, UserData::dHeroBookDatas);
    CopyAsSent(account.dInventoryDatas, UserData::dInventoryDatas);
    CopyAsSent(account.dHeroDatas, UserData::dHeroDatas);
    CopyAsSent(account.dStageClearGrades, UserData::dStageClearGrades);
    CopyAsSent(account.dStageClearAreaProgressDatas, UserData::dStageClearAreaProgressDatas);
    CopyAsSent(account.dFriendDatas, UserData::dFriendDatas);
    CopyAsSent(account.lRiftDungeonDatas, UserData::lRiftDungeonDatas);
    CopyAsSent(account.sArenaData, UserData::sArenaData);
    CopyAsSent(account.mGuardTowerDatas, UserData::mGuardTowerDatas);
    CopyAsSent(account.sTowerStageData, UserData::sTowerStageData);
    CopyAsSent(account.sLastBattleData, UserData::sLastBattleData);
  }

  /// Until the scene stands; its teams are not there yet.
  void Open(const Options& options) {
    if (!isLoggedIn_) Login();
    frame_ = options.frame;
    Stack().CloseAllPopUp();
    UtilFunction::SaveLocalValue("Ingame_Speed", "SPEED_" + std::to_string(static_cast<int>(options.speed)));
    const Ref<GameManager> before = GameManager::GetInstance();
    DirectBattle start({options.stage, options.isAutomatic, options.seed, options.deck, options.opponent});
    const auto stands = [&] {
      return (start.Step() && before != GameManager::GetInstance()) || !start.Fault().empty();
    };
    if (!PlayUntil(stands) || !start.Fault().empty()) throw std::runtime_error("no battle: " + start.Fault());
  }

  GameManager& Begin(const Options& options) {
    Open(options);
    if (!PlayUntil([] { return Battle().GetGamePlayerStatus() != GamePlayStutas::NoTouch; }))
      throw std::runtime_error("the battle does not begin");
    return Battle();
  }

  /// Frames of the battle's length, until the condition holds; false when it doesn't within so many real seconds.
  bool PlayUntil(const std::function<bool()>& holds, float seconds = 60) {
    for (float gone = 0; !holds(); gone += frame_) {
      if (gone > seconds) return false;
      if (Stack().IsSceneActive("KxGamePopup_Story") && !Stack().m_IsBusy()) SkipStory();
      Step(frame_);
    }
    return true;
  }

  /// Plays on until the battle is over and its result about to leave: that result.
  const BattleResultData& PlayToEnd() {
    constexpr double longestTurn = 60;
    const BattleResultData& result = *Battle().m_sBattleResultData;
    const auto turns = [&] { return result.nMyUseTurnCount + result.nMonsterUseTurnCount; };
    for (double turnBegan = Clock::Time(); result.nRound == 0;) {
      const std::int32_t before = turns();
      Step(frame_);
      if (turns() != before) turnBegan = Clock::Time();
      if (Clock::Time() > turnBegan + longestTurn)
        throw std::runtime_error("the battle hangs in turn " + std::to_string(before));
    }
    return result;
  }

  /// The same, and on until the server's answer is applied: the result as it has come back.
  const BattleResultData& Finish() {
    PlayToEnd();
    if (!PlayUntil([] { return Battle().sBattleResultData->nStageIndex != 0; }, 5))
      throw std::runtime_error("the result is not answered");
    return *Battle().sBattleResultData;
  }

  /// Through the real pointer.
  void TapTile(const Hex& tile) {
    const std::optional<Vec2> point = TileTaps::PointOf(tile);
    if (!point) throw std::runtime_error("the tile " + tile.m_sMapPos.ToString() + " is covered");
    TapPoint(*point);
  }
  void TapPoint(Vec2 point) {
    while (Echo::IsAt(point)) Step();  // who means it looks first
    for (const bool isHeld : {false, true, false}) {
      Input::FeedPointer(point, isHeld);
      Step();
    }
  }
  void TapTile(std::int32_t column, std::int32_t row) { TapTile(*Ref<Hex>(Board().GetHex(column, row))); }

  static GameManager& Battle() { return *Ref<GameManager>(GameManager::GetInstance()); }
  static PlayerManager& Units() { return *PlayerManager::Instance; }
  static MapManager& Board() { return *MapManager::Instance; }

 private:
  void SkipStory() {
    Rest();
    if (Stack().IsSceneActive("KxGamePopup_Story")) Tap("KxGamePopup_Story/Skip");
    RunUntil([this] { return !Stack().IsSceneActive("KxGamePopup_Story"); }, 3);
  }

  float frame_ = 0.1f;
  bool isLoggedIn_ = false;
};
