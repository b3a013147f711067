/*
 * Brings the player from any screen into the battle of a wished stage. The first Step turns the
 * wish into a queue of requests according to the mode of the stage's area, and later calls send
 * them one at a time, whenever neither the network nor the screens are busy. An entry reads the
 * player's data when it runs, so it can use what the answers before it brought. A fault ends the
 * work for good: Step then keeps returning false and Fault tells the reason.
 */
#include "boot/DirectBattle.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Json.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Rifts.h"
#include "net/records/Tower.h"
#include "net/requests/Arena.h"
#include "net/requests/BossRaid.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildDungeon.h"
#include "net/requests/GuildWar.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

namespace {
using Player = NetworkModule::UserData;

// Starts from a copy of the stage's own deck, so the saved deck stays as it is. The stage must
// exist, which Plan checks before it calls this.
DeckData DeckFor(const DirectBattle::Wish& wish) {
  DeckDatas& decks = *Player::sCharacterData->mStageDeckData;
  std::vector<std::int32_t> heroes = wish.deck;
  if (heroes.empty())
    for (const SelectDeckHeroData& slot : decks.GetData(DeckKey::story)->aSlotHero) heroes.push_back(slot.nSlotHSN);
  DeckData deck = *decks.GetDataByStageIndex(wish.stage);
  const auto slots = std::size_t(DataStage_StageBase::Instance()->GetResource(wish.stage)->excelData.deck_slotcount);
  // Clearing first keeps heroes of the stage's saved deck out of slots that the wish leaves
  // unfilled.
  deck.aSlotHero = {};
  // The smallest number counts: three heroes for a stage with five slots fill three, and seven
  // heroes fill five.
  for (std::size_t slot = 0; slot < std::min({slots, heroes.size(), deck.aSlotHero.size()}); ++slot)
    deck.aSlotHero[slot].nSlotHSN = heroes[slot];
  return deck;
}

/// The floor of a tower, or an open rift of that area.
std::int32_t RunOf(const Ptr<const DataStage_AreaBaseRow>& area, std::int32_t stage) {
  if (area->eAreaModeType == AreaModeType::TowerDungeon) {
    const auto floor =
        DataStage_Tower_Floor::Instance()->GetResourceByStage(area, Player::sTowerStageData->nTowerCurrentMonth, stage);
    return floor ? floor->excelData.floor : 0;
  }
  for (const Ptr<RiftDungeonData>& rift : Player::lRiftDungeonDatas->Datas)
    if (rift->AreaIndex == area->excelData.area_index) return rift->RID;
  // An area without a rift in the list, as with ordinary stages, gives 0.
  return 0;
}

void AttackOpponent(const DeckData& deck, std::int32_t slot) {
  const Ptr<ArenaMatchUserData>* opponent = Player::sArenaMatchUserDatas->Datas.Find(slot);
  if (!opponent) return;
  // The opponent is stored before the request, so that he is known by the time the answer comes.
  Player::sCurrentBattleMatchUserData = *opponent;
  Net::SendPacket_ArenaStart(slot, (*opponent)->nDefenderCSN, 0, deck);
}

// Sends no request: it fills in the selected stage and opens the screen directly.
void TryOutFirstHero(const DeckData& deck, std::int32_t stage) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nStageIndex(stage);
  if (const Ptr<HeroData> hero = Player::dHeroDatas->GetData(deck.aSlotHero[0].nSlotHSN))
    selected.nPreviewHeroID = hero->HeroID;
  RvSceneManager& screens = *RvSceneManager::Instance();
  // With no screen on the stack there is nothing to return to, so the loading screen is opened
  // instead of adding the battle on top.
  if (screens.GetScreenCount() == 0) return Screens::Screen("KxGameLoadingTip");
  screens.HideMenu();
  Screens::AddScreen(DirectBattle::screen);  // its exit leads back to what lies below
}

void JoinOpenGuild() {
  constexpr std::int32_t takesAnybody = 11;  // of the stand-in's
  // A serial number below 1 means no guild; a member sends nothing, and the queue simply goes on.
  if (Player::sGuildData->GuildSN < 1) Net::SendPacket_JoinGuild(takesAnybody);
}
}  // namespace

DirectBattle::Wish DirectBattle::Wish::From(const Json& json) {
  Wish wish{.stage = json["stage"].Int(), .isAutomatic = json["auto"].Flag()};
  // The seed stays empty unless a number is given, so a seed of 0 differs from none. Deck and
  // opponent are not read here and keep their defaults.
  if (json["seed"].GetKind() == Json::Kind::Number) wish.seed = static_cast<std::uint64_t>(json["seed"].Int64());
  return wish;
}

bool DirectBattle::Step() {
  RvSceneManager& screens = *RvSceneManager::Instance();
  if (!std::exchange(isPlanned_, true)) Plan();
  const bool isQuiet = !NetworkManager::m_clientSocket.IsAwaited() && !screens.m_IsBusy();
  if (!fault_.empty() || !isQuiet) return false;
  // This must be tested before the popups are closed below, or the refusal would be closed like a
  // greeting and never become a fault.
  if (screens.IsSceneActive("OpTypedPopup")) {
    fault_ = "the server does not let the stage " + std::to_string(wish_.stage) + " begin";
    return false;
  }
  // The story popup is left open, as it may belong to the start of the battle.
  if (screens.GetPopUpCount() > 0 && !screens.IsSceneActive("KxGamePopup_Story")) {
    screens.CloseAllPopUp();  // with which a guild greets its new member
    return false;
  }
  // An empty queue is not enough: the battle's scene must be active and its loading screen over.
  if (requests_.empty()) return screens.IsSceneActive(screen) && !PreLocalStatus::g_SelectStageInfo.bGameLoadingTip;
  if (NetworkManager::Instance()->GetSendingPacket()) return false;
  // The entry leaves the queue before it runs, and only one runs in each call, so the next waits
  // until things are quiet again.
  const std::function<void()> next = std::move(requests_.front());
  requests_.pop_front();
  next();
  return false;
}

void DirectBattle::Plan() {
  const std::int32_t index = wish_.stage;
  const auto stage = DataStage_StageBase::Instance()->GetResource(index);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) {
    fault_ = "there is no stage " + std::to_string(index);
    return;
  }
  // These settings are written even when the wish names none, so nothing is left over from an
  // earlier battle.
  Player::m_bSaveIngameAuto = wish_.isAutomatic;
  GameManager::nextSeed = wish_.seed;
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = stage->excelData.area;
  const DeckData deck = DeckFor(wish_);
  switch (area->eAreaModeType) {
    case AreaModeType::PVPDungeon:
      // The list of opponents is looked up when the second entry runs, after the match request has
      // been answered.
      requests_ = {[] { Net::SendPacket_ArenaMatchCreate(1); },
                   [deck, slot = wish_.opponent] { AttackOpponent(deck, slot); }};
      break;
    case AreaModeType::GuildDungeon:
      requests_ = {JoinOpenGuild, [=] { Net::SendPacket_GuildStartDungeon(index, deck); }};
      break;
    case AreaModeType::Guild_PVP_Dungeon: PlanGuildWar(); break;
    case AreaModeType::BossRaidDungeon: requests_ = {[=] { Net::SendPacket_BossRaidStart(index, deck); }}; break;
    case AreaModeType::TrainnigStage: requests_ = {[=] { TryOutFirstHero(deck, index); }}; break;
    // The captures are copies because the entry runs in a later call, when the locals of Plan are
    // gone.
    default: requests_ = {[=] { Net::SendPacket_StartExploreStage(index, RunOf(area, index), deck); }};
  }
}

void DirectBattle::PlanGuildWar() {
  constexpr std::int32_t firstTower = 1;
  const DeckData deck = DeckFor(wish_);
  const auto findWar = [] {
    if (Player::sMyGuildPVPGuildData->nGuildSN < 1) Net::SendPacket_GuildPVPMatching();
  };
  // Captures this to report a fault, so the object must stay in its place while the queue is in
  // use; a copy's queue would still write to the first object.
  const auto attack = [this, deck] {
    for (const Ptr<GuildPVPSimpleUserData>& member : Player::lOtherGuildPVPSimpleUserDatas->Datas)
      if (member->nAllTotalHPGauge > 0) return Net::SendPacket_GuildPVPStart(member->nCSN, deck, firstTower, false);
    fault_ = "the guild has nobody to attack";
  };
  // The war is entered twice: the first answer shows whether there is a war, and after a matching
  // the second fetches the opponents that attack goes through.
  requests_ = {JoinOpenGuild, Net::SendPacket_EnterGuildPVP, findWar, Net::SendPacket_EnterGuildPVP, attack};
}
