/*
 * Carries a press of the start button through to a request to the server, or to a practice raid
 * that needs none. OnClickStartGame inspects the team and gives it to the method of the mode,
 * which refuses, asks or starts, and returns true only when the battle is under way. A question
 * ends the attempt; a Yes usually calls OnClickStartGame again, so the checks run from the top and
 * must bear repeating. The warnings already given are remembered in PreLocalStatus, the broken-off
 * battle in sLastBattleData.
 */
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/HeroVoice.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataVoice_HeroVoice.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "modes/common/ModeScreens.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/start/StartRules.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/requests/Arena.h"
#include "net/requests/BattleStart.h"
#include "net/requests/BossRaid.h"
#include "net/requests/GuildDungeon.h"
#include "net/requests/GuildWar.h"
#include "net/requests/Mail.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/requests/Stage.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

/// A prize of the mini-game waits, or a new day has begun. The player is led there.
bool KxGamePopup_Start_Explore::HasOtherBusiness() {
  if (UserData::sCharacterData->sMinGameData->nMiniGameRewardID > 0) {
    Screens::PopUp("KxGamePopup_MiniGame_ElementalMatching");
    return true;
  }
  // A new day ends a running repetition, whereas a waiting prize leaves it on.
  if (!ModeScreens::LeavesForNewDay()) return false;
  StageRules::StopRepeating();
  return true;
}

// bSound is true for a fresh start, which also ends a running repetition. Confirmed questions and
// the repetition itself pass false, so that they can go on.
void KxGamePopup_Start_Explore::OnClickStartGame(bool bSound) {
  constexpr float betweenTaps = 0.2f;
  // The time is noted before the other checks, so a refused start counts as well, but a dropped
  // tap does not: after one at 10.00, a tap at 10.15 is ignored and one at 10.25 passes.
  if (UtilFunction::LogTime() - m_tLastStartPacketTime < betweenTaps) return;
  m_tLastStartPacketTime = UtilFunction::LogTime();
  if (bSound) {
    Sound::Play("FE_start");
    StageRules::StopRepeating();
  }
  // The methods below read area_ without a check, so the start must end here if it is null.
  if (HasOtherBusiness() || !area_) return;

  const Team team = InspectTeam();
  bool hasStarted = false;
  switch (m_eAreaMode) {
    case AreaModeType::Guild_PVP_Dungeon: hasStarted = StartGuildWar(team); break;
    case AreaModeType::GuildDungeon: hasStarted = StartGuildDungeon(team); break;
    case AreaModeType::PVPDungeon: hasStarted = StartArena(team); break;
    case AreaModeType::BossRaidDungeon: hasStarted = StartRaid(team); break;
    default: hasStarted = StartStage(team);
  }
  if (!hasStarted || team.voices.empty()) return;
  Sound::StopVoice();
  UtilFunction::PlayHeroIngameVoice(team.voices[Random::Range(0, static_cast<int>(team.voices.size()))]);
}

// Gathers facts and shows nothing, so the modes can weigh the fault against their own refusals.
KxGamePopup_Start_Explore::Team KxGamePopup_Start_Explore::InspectTeam() const {
  Team team;
  team.deck = DeckOfCards();
  team.hasEmptySlot = FindFreeCard() != nullptr;
  for (const Ref<SlotHeroCard>& card : listChoiceHero) {
    const Ptr<HeroShowData>& hero = card->heroShowData;
    if (!hero || hero->HSN < 1) continue;
    ++team.heroes;
    if (hero->CSN > 0 && StageRules::IsRepeating())
      team.fault = ResManagerMessage::GetMsg(StageMessage::helperInRepeat);
    const std::string voice = UtilFunction::GetHeroVoiceAudioID(hero->HeroID, HeroVoiceType::battle_start);
    if (!voice.empty()) team.voices.push_back(voice);
  }
  if (team.heroes == 0) team.fault = ResManagerMessage::GetMsg(StageMessage::emptyDeck);
  // FindCard goes in card order. If skills stand on cards 1 and 3, card 1 is named; if card 0 has
  // one, no advice is given.
  const SlotHeroCard* const leader =
      FindCard([this](const HeroShowData& hero) { return !StageRules::LeaderSkillsOf(hero, m_eAreaMode).empty(); });
  if (leader && listChoiceHero[0] != leader) team.betterLeader = leader->heroShowData->heroBaseData->excelData.name;
  return team;
}

bool KxGamePopup_Start_Explore::MayStart(const Team& team, const std::string& refusal) {
  // The warnings come only after every refusal is ruled out, so none is used up on a start that
  // can't happen.
  if (refusal.empty()) return CheckHeroSlot(team.hasEmptySlot, team.betterLeader);
  Dialogs::ShowMessage(refusal);
  return false;
}

/// Each warning is given once while the game runs.
bool KxGamePopup_Start_Explore::CheckHeroSlot(bool bEmptySlot, const std::string& betterLeader) {
  // The question may outlive the page, so the lambda holds a Ref and tests it before use.
  const auto start = [self = Ref(this)] {
    if (self) self->OnClickStartGame(false);
  };
  // Returns true if it has asked. The note is made before the dialog opens, so the restart after a
  // Yes passes this warning and comes to the next one. A No ends the repetition.
  const auto warns = [&start](bool applies, std::string& given, const std::string& text) {
    if (!applies || !given.empty()) return false;
    given = "1";
    Dialogs::Confirm(text, start, StageRules::StopRepeating);
    return true;
  };
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  // The || keeps it to one dialog at a time: with an empty slot and a better leader, the first
  // pass asks about the slot, the second about the leader.
  if (warns(bEmptySlot, selected.sEmptyHeroSlot, ResManagerMessage::GetMsg(StageMessage::emptySlotWarning)) ||
      warns(!betterLeader.empty(), selected.sLeaderSkillWarnning,
            ResManagerMessage::GetMsg(StageMessage::leaderWarning, betterLeader)))
    return false;

  // Asked last, for a Yes gives the old one up. Each start takes the place of a battle that was broken off. The same
  // stage begins that one again, but for a raid and the guild's dungeon, which count a further run, and the guild's
  // war, where all attacks are of one stage. A practice gives nothing up.
  const std::int32_t brokenOff = UserData::sLastBattleData->StageIndex;
  const bool beginsAnother = brokenOff != m_nStageIndex || m_eAreaMode == AreaModeType::BossRaidDungeon ||
                             m_eAreaMode == AreaModeType::GuildDungeon ||
                             m_eAreaMode == AreaModeType::Guild_PVP_Dungeon;
  const Ptr<GuildPVPSimpleUserData> heldInWar = GuildWar::TargetToResume();
  // Battles of the guild war are judged by TargetToResume alone, so their stage index is kept from
  // the general test.
  const bool canResume = heldInWar || (brokenOff != StageIndex::guildWar && StageRules::CanResume(brokenOff));
  const bool isPractice = m_eAreaMode == AreaModeType::BossRaidDungeon && m_bPracticeGame;
  if (canResume && beginsAnother && !isPractice) {
    const auto giveUp = [self = Ref(this), start, heldInWar] {
      if (heldInWar && self) return self->GiveUpInWar(*heldInWar);
      // The old battle is cleared before start runs the checks again, or they would find it and
      // ask once more.
      UserData::sLastBattleData->ClearData();
      start();
    };
    Dialogs::Confirm(ResManagerMessage::GetMsg("battle_given_up"), giveUp, StageRules::StopRepeating);
    return false;
  }
  return true;
}

/// Others may attack him then. This battle begins with the answer, which forgets the one before.
void KxGamePopup_Start_Explore::GiveUpInWar(const GuildPVPSimpleUserData& target) {
  // Set before the request goes out, so that the flag stands when the answer comes.
  startsWithoutOther_ = true;
  Net::SendPacketInTurn(
      Net::Request(PacketProtocol::CI_GuildPVP_CancelCrash, target.nCSN, target.nGuildSN, target.nGuildKey));
}

// --- The modes

bool KxGamePopup_Start_Explore::StartGuildWar(const Team& team) {
  constexpr std::int32_t deckOnTheWire = 70000;
  std::int32_t secondsLeft = 0;
  if (UtilFunction::GetGuildPVPStatus(*UserData::sMyGuildPVPGuildData, *UserData::sMyGuildPVPMatchData, secondsLeft) !=
      _tagGUILDPVPSTATUS::WAR) {
    Dialogs::ShowMessage(StageMessage::warIsOver, [] {
      Net::SendPacket_GuildPVP_SyncData(UserData::sMyGuildPVPUserData->nGuildSN,
                                        UserData::sMyGuildPVPUserData->nGuildWarKey);
    });
    return false;
  }
  const auto target = GuildWar::MembersOf(GuildWar::Enemies).GetData(UserData::sSelectGuildPVPUserData->nCSN);
  // A target that can be begun again needs no attack left. The same flag goes to the server with
  // the start.
  const bool isPaid = target && GuildWar::CanBeginAgain(*target);
  if (!MayStart(team, UserData::sMyGuildPVPUserData->nGuildPVPAttackCount < 1 && !isPaid
                          ? ResManagerMessage::GetMsg(StageMessage::noAttacksLeft)
                          : team.fault))
    return false;
  // The key is changed only after the checks have passed. team is const, but its deck is held by
  // pointer, so the record itself is altered.
  team.deck->nKey = deckOnTheWire;
  Net::SendPacket_GuildPVPStart(UserData::sSelectGuildPVPUserData->nCSN, *team.deck, m_nUseTowerIndex, isPaid);
  return true;
}

bool KxGamePopup_Start_Explore::StartGuildDungeon(const Team& team) {
  // For these dungeons prev_stage holds the weekday on which they are open. A closed dungeon
  // outweighs a fault of the team.
  const bool isItsDay = area_->excelData.prev_stage == StartRules::Weekday();
  if (!MayStart(team, isItsDay ? team.fault : ResManagerMessage::GetMsg(StageMessage::closed))) return false;
  Net::SendPacket_GuildStartDungeon(m_nStageIndex, *team.deck);
  return true;
}

bool KxGamePopup_Start_Explore::StartArena(const Team& team) {
  // The first obstacle in this order is the one shown: the closing time, the finished season, the
  // missing ticket. The team is looked at last.
  if (const std::int32_t seconds = UtilFunction::checkArenaRewardCalulate(); seconds > 0) {
    Dialogs::ShowMessage(ResManagerMessage::GetMsg(StageMessage::arenaCloses, UtilFunction::GetRemainTimeStr(seconds)));
  } else if (UtilFunction::checkArenaCalculate()) {
    Dialogs::ShowMessage(StageMessage::arenaSeasonOver, ModeScreens::ReturnToWorldMap);
  } else if (UserData::sTicketData->nArenaTicket < 1) {
    Net::OfferShop(_tagSHOPTYPE::SHOP, ResManagerMessage::GetMsg(StageMessage::noArenaTicket));
  } else if (MayStart(team, team.fault)) {
    const ArenaMatchUserData& rival = *UserData::sCurrentBattleMatchUserData;
    Net::SendPacket_ArenaStart(rival.nMatchSlot, rival.nDefenderCSN, m_nRID, *team.deck);
    return true;
  }
  return false;
}

bool KxGamePopup_Start_Explore::StartRaid(const Team& team) {
  const std::int32_t least = StartRules::LeastRaidHeroes();
  // The later reason wins. With two heroes where three are needed and no ticket left, the player
  // hears of the ticket; in practice tickets don't matter and he hears of the heroes.
  std::string refusal = team.heroes < least ? ResManagerMessage::GetMsg(StageMessage::tooFewHeroes, least) : team.fault;
  if (!m_bPracticeGame && UserData::myUserInfo->MyPoint_BossRaidTicket() <= 0)
    refusal = ResManagerMessage::GetMsg(StageMessage::noEntries);
  if (!MayStart(team, refusal)) return false;
  if (m_bPracticeGame)
    StartPractice(team.deck);
  else
    Net::SendPacket_BossRaidStart(m_nStageIndex, *team.deck);
  return true;
}

/// The server never hears of it.
void KxGamePopup_Start_Explore::StartPractice(const Ptr<DeckData>& deck) {
  // No answer will come to fill the records of the battle, so the stage, deck and helper are set
  // here before the loading screen opens.
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nStageIndex(m_nStageIndex);
  selected.nRID = 0;
  UserData::sCharacterData->mStageDeckData->SetData(deck);
  // New records: the list of friends keeps that of the last helper.
  selected.bUseFriend = false;
  selected.sFriendData = Make<FriendData>();
  selected.sFriendHeroData = Make<HeroData>();
  Net::BeginPractice();
  UserData::sLastBattleData->sLastDeckData = deck;
  GameUserData::UserPrefs::PreSetInt("UserPrefs_BossRaid_Dungeon", m_nStageIndex);
  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameLoadingTip");
}

bool KxGamePopup_Start_Explore::StartStage(const Team& team) {
  if (UtilFunction::CheckMaxRuneInventory(0, 1, 1)) {
    StageRules::StopRepeating();
    return false;
  }
  // MayStart isn't used here, because a refusal must also stop the repetition and may lead to the
  // mail list or back to the world map instead of a plain message.
  const StartRules::Refusal refusal = StartRules::OfStage(stage_, area_, m_nRID, team.fault);
  if (!refusal.text.empty()) {
    StageRules::StopRepeating();
    if (refusal.lacksAP)
      Net::SendMailList(1);  // its answer offers more
    else
      Dialogs::ShowMessage(refusal.text, refusal.endsSeason ? ModeScreens::ReturnToWorldMap : std::function<void()>());
    return false;
  }
  UserData::sLastBattleData->isContinueGame = false;
  // The request is sent only if no question was asked, and a start that could not be sent counts
  // as none.
  if (!CheckHeroSlot(team.hasEmptySlot, team.betterLeader) ||
      !Net::SendPacket_StartExploreStage(m_nStageIndex, m_nRID, *team.deck))
    return false;
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  // Counted down after the request has gone out, so an attempt that ended in a refusal or a
  // question costs no repetition.
  if (selected.CheckAutoRepeatWarStatus() == _tagREPEATWAR_STATUS_TYPE::AUTO)
    --selected.sRepeatWarSettingData.nRemainRepeatWarCount;
  return true;
}

// --- Practice and repetition

void KxGamePopup_Start_Explore::OnButton_Pratice() {
  if (ModeScreens::LeavesForNewDay() || !area_ || m_eAreaMode != AreaModeType::BossRaidDungeon) return;
  m_bPracticeGame = !m_bPracticeGame;
  PreLocalStatus::g_SelectStageInfo.bPracticeGame = m_bPracticeGame;
  DrawPractice();
  Dialogs::ShowToast(m_bPracticeGame ? StageMessage::practiceOn : StageMessage::practiceOff);
  // Practice has its own rules on who is barred from the raid, so the team is built anew. The flag
  // must be switched before, as IsBarred reads it.
  UpdateMyDeck();
}

void KxGamePopup_Start_Explore::OnButton_RepeatWar() {
  if (HasOtherBusiness()) return;
  // Any number but 0 is the stage to clear first. If its record or its difficulty is not found,
  // there is no toast, but the setting still doesn't open.
  if (const std::int32_t needed = StartRules::StageBeforeRepeating()) {
    const auto stage = DataStage_StageBase::Instance()->GetResource(needed);
    if (const auto level = stage ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty) : nullptr)
      Dialogs::ShowToast(StageMessage::clearFirst, stage->excelData.stagename, level->excelData.difficulty_name);
    return;
  }
  if (const std::int32_t refusal = area_ ? StartRules::RepeatRefusal(stage_, area_, m_nRID) : 0)
    return Dialogs::ShowToast(refusal);
  Screens::PopUp("KxGamePopup_AutoWarSetting", Value::List{m_nStageIndex, m_nRID}, {}, [self = Ref(this)] {
    // The player may have closed the setting without turning the repetition on, or the page may be
    // gone. false is passed, since true would stop the repetition just begun.
    if (self && StageRules::IsRepeating()) self->OnClickStartGame(false);
  });
}
