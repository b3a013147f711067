#pragma once

#include "battle/results/common/ResultRules.h"
#include "data/general/DataMain_Config.h"
#include "engine/widgets/Text.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Rifts.h"
#include "support/BattleHarness.h"
#include "support/GameHarness.h"

/// The whole game, with battles that begin at once and end as they are told.
class ResultGame : public GameHarness {
 public:
  using GameHarness::GameHarness;
  using UserData = NetworkModule::UserData;
  static constexpr const char* result = "KxGamePopup_BattleResult";
  enum class End { Won, Lost, GivenUp };

  void Enter(std::int32_t stage, bool isAutomatic = true) {
    // However few tries a day or a war allows.
    account.mMyGuildDungeonDatas->Datas.Clear();
    account.sCharacterData->EnterBossRaid = 0;
    account.sMyGuildPVPUserData->nGuildPVPAttackCount = 1;
    Stack().CloseAllPopUp();
    const Ref<GameManager> before = GameManager::GetInstance();
    DirectBattle start({.stage = stage, .isAutomatic = isAutomatic, .seed = 1});
    const auto stands = [&] {
      SkipWarPreparation();
      return (start.Step() && before != GameManager::GetInstance()) || !start.Fault().empty();
    };
    if (!Await(stands) || !start.Fault().empty()) throw std::runtime_error("no battle: " + start.Fault());
  }

  /// In long frames, past the stories that are told on the way.
  bool PlayUntil(const std::function<bool()>& holds, float seconds = 120) {
    constexpr float longFrame = 0.1f;
    for (float gone = 0; !holds(); gone += longFrame) {
      if (gone > seconds) return false;
      if (NetworkManager::m_clientSocket.IsAwaited()) server.Wait(1);
      if (Object* const skip = Top() == "KxGamePopup_Story" ? Reachable("KxGamePopup_Story/Skip") : nullptr) Tap(skip);
      Step(longFrame);
    }
    return true;
  }

  /// Each round ends so in its first turn.
  void Decide(End end) {
    const auto isOver = [end] {
      GameManager* const battle = GameManager::GetInstance();
      if (battle && battle->GetGamePlayerStatus() == GamePlayStutas::Play)
        battle->EndGame(end == End::Won ? _tagGAME_RESULT_TYPE::WIN : _tagGAME_RESULT_TYPE::LOSE, end == End::GivenUp);
      return battle && battle->m_sBattleResultData->nRound != 0;
    };
    if (!PlayUntil(isOver)) throw std::runtime_error("the battle does not end; on top is " + Top());
  }
  void Fight(std::int32_t stage, End end = End::Won) {
    Enter(stage);
    Decide(end);
  }
  bool Reaches(const std::string& screen, float seconds = 30) {
    return PlayUntil([&] { return Top() == screen && !Stack().m_IsBusy(); }, seconds);
  }

  /// Taps through whatever a result shows, until the element can be touched or the screen is on top.
  bool GoOnTo(std::string_view goal) {
    for (int taps = 0; taps < 40; ++taps) {
      if (Object* const level = Reachable("LvUpTourch")) Tap(level);
      if (Top() == goal || Reachable(goal)) return true;
      if (Object* const anywhere = Reachable(Top() + "/Continue"))
        Tap(anywhere);
      else if (Top() != result && Top() != "KxGamePlay02")
        Type(Key::Escape);
      PlayUntil([] { return false; }, 1);
    }
    Picture("stuck");
    return false;
  }

  /// What the result on top tells next.
  std::int32_t FindRift() {
    const auto rift = Make<RiftDungeonData>();
    rift->RID = 901;
    rift->AreaIndex = StagePlace(310101).area->excelData.area_index;
    rift->FinderCSN = Account::character;
    rift->RunoutTime = Account::Now() + 3600;
    account.lRiftDungeonDatas->SetData(rift);
    UserData::lRiftDungeonDatas->SetData(Make<RiftDungeonData>(*rift));
    *UserData::m_sFindRiftDungeonData = *rift;
    return rift->RID;
  }

  void Look(const std::string& picture, float afterSeconds = 2.2f) {
    PlayUntil([] { return false; }, afterSeconds);
    Picture(picture);
  }

  static std::string TextOf(std::string_view name) { return Ref<Object>(FindObject(name))->Get<Text>()->GetText(); }

 private:
  /// A guild war that has just been found takes no attacks yet.
  void SkipWarPreparation() {
    const std::int32_t found = account.sMyGuildPVPGuildData->tStartTime;
    const std::int32_t opens = found + DataMain_Config::GetConfigInt("c_guildwar_readytime") +
                               DataMain_Config::GetConfigInt("c_guildwar_calctime") + 1;
    if (found > 0 && Account::Now() < opens) Clock::SetUtc(opens);
  }
};
