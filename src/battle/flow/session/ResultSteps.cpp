/*
 * Carries out the steps shared by the answers to battle results: turn away a repeated answer,
 * close the battle, read whether the server accepted, then store what was won. IsAccepted runs the
 * first three in that order, and a refusal goes through Leave to GoOutOfBattle, which puts another
 * screen in place of the battle. The other functions write to the session-wide records in UserData
 * or to the quest counters, and each can be called separately.
 */
#include "battle/flow/session/ResultSteps.h"

#include "battle/model/GameManager.h"
#include "core/DeviceInput.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "net/wire/InPacket.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/stack/RvSceneManager.h"

namespace {
void GoOutOfBattle(ResultSteps::WayOut way) {
  using enum ResultSteps::WayOut;
  RvSceneManager* const screens = RvSceneManager::Instance();
  if (!screens) return;
  // WorldMap goes to the same base screen as the two Home ways; its area screen is added on top in
  // the callback below.
  const char* const screen = way == GuildBehindWaiter ? "KxGameScreen_Guild_Lobby" : "KxGameScreen02";
  if (way == HomeBehindWaiter || way == GuildBehindWaiter) UILoadScene::Instance()->ShowWaiter(screen);
  // The new screen takes the place of the battle, which ends with that.
  screens->Screen(screen, {}, [way](RvController*) {
    if (way == WorldMap) RvSceneManager::Instance()->AddScreen("KxGameScreen_Area", {}, true);
  });
}
}  // namespace

void ResultSteps::Leave(std::int32_t message, WayOut way) {
  Dialogs::ShowMessage(message, [way] { GoOutOfBattle(way); });
}

void ResultSteps::LeaveUnplayable() {
  CloseBattle();
  Dialogs::ShowMessage(ResManagerMessage::GetMsg("battle_unplayable"), [] { GoOutOfBattle(WayOut::Home); });
}

void ResultSteps::CloseBattle() {
  // The time scale outlives the battle, so the screens that follow would otherwise run at its
  // speed.
  Clock::SetTimeScale(1);
  LastBattleData& battle = *NetworkModule::UserData::sLastBattleData;
  battle.StageIndex = battle.DungeonSN = 0;
  battle.isContinueGame = false;
}

bool ResultSteps::IsTakenAlready() {
  const bool isTaken = Ref<GameManager>(GameManager::GetInstance())->m_bResultTaken;
  if (isTaken) UtilFunction::LogWarning("*** Warning the result of this battle has been answered before");
  return isTaken;
}

bool ResultSteps::IsAccepted(InPacket& iPacket, WayOut otherwise) {
  // Tested before anything is closed or read, so a repeated answer changes no state and leaves the
  // packet untouched.
  if (IsTakenAlready()) return false;
  CloseBattle();
  // On success the packet stands just behind this byte, ready for the caller to read the rest. A
  // zero is followed by a four-byte message number.
  if (iPacket.Decode1() != 0) return true;
  const std::int32_t message = iPacket.Decode4();
  if (message == 0) throw DecodeError("a refusal without a reason");  // the result is sent again
  Leave(message, otherwise);
  return false;
}

void ResultSteps::Vibrate() {
  if (PlayerPrefManager::Instance()->Setting_Vibrate() == 1) UtilFunction::Vibrate();
}

void ResultSteps::TakeHeroes(const HeroDatas& heroes) { NetworkModule::UserData::dHeroDatas->SetDatas(heroes, true); }

void ResultSteps::CountLevels(const HeroDatas& deck) {
  for (const auto& [hsn, hero] : deck.Datas) Net::CountHeroLevel(*hero);
}

void ResultSteps::TakeItems(const ListInventoryDatas& items) {
  NetworkModule::UserData::dInventoryDatas->AddDatas(items);
}

void ResultSteps::TakeTickets(const TicketData& tickets) {
  using NetworkModule::UserData;
  *UserData::sTicketData = tickets;
  // The two counters in myUserInfo are copies of values in the ticket record and have to change
  // together with it.
  UserData::myUserInfo->MyPoint_AP(tickets.AP);
  UserData::myUserInfo->MyPoint_ArenaTicket(tickets.nArenaTicket);
}

void ResultSteps::RaiseQuest(_tagQUESTCATEGORY category, std::int32_t count) {
  Net::SetQuestValueData(category, 0, 0, 0, count, 0, false);
}

// The subtraction is done unsigned: a start of 2147483640 and an end of -2147483640 give 16, where
// a signed one would overflow.
std::int32_t ResultSteps::RecordTime(const BattleResultData& result) {
  // Ticks may wrap between the two.
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(result.nRecordEndTime) -
                                   static_cast<std::uint32_t>(result.nRecordStartTime));
}
