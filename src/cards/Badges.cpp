// What lights each mark.
#include <algorithm>

#include "cards/IndicatorShow.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/HeroMixRules.h"
#include "data/general/DataMain_CollectionQuest.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/Unlocks.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventDots.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"

using NetworkModule::UserData;
using namespace UtilFunction;
using Type = IndicatorShow::eIndicatorType;
using Quest = _tagQUESTTYPE;

namespace {
// Adds up the clear counts of the types given. A type listed twice would count twice.
std::int32_t WaitingRewards(std::initializer_list<Quest> types) {
  std::int32_t count = 0;
  for (const Quest type : types) count += Net::GetQuestClearCount(static_cast<std::int32_t>(type));
  return count;
}

bool CountQuests(std::initializer_list<Quest> types) {
  NetworkManager::GetQuestCount();
  // The assignment inside the comparison leaves the sum in the shared indicator data.
  // AllQuestCount and GuildQuestCount both come through here with different lists, so the one
  // asked last decides what QuestCount holds.
  return (UserData::sIndicatorData->QuestCount = WaitingRewards(types)) > 0;
}

bool HasNewHeroes() {
  // A reference, so the recount is written back to the shared data. Only a positive count is
  // checked against the heroes: 3 with one hero still flagged as new becomes 1. Once it is 0, the
  // heroes aren't walked again until other code raises it.
  std::int32_t& count = UserData::sIndicatorData->addHeroCount;
  if (count > 0)
    count = static_cast<std::int32_t>(
        std::ranges::count_if(UserData::dHeroDatas->Datas, [](const auto& entry) { return entry.second->isNewItem; }));
  return count > 0;
}

// Gives each page its own check; a type without a case stays unlit. The two gacha pages share one
// function, as do the four shop pages, and there the event type passed tells them apart.
bool WaitsOnPage(Type page) {
  using enum _tagGMEVENT_TYPE;
  switch (page) {
    case Type::EventPage_GoodLock: return Net::CheckEvent_GoodLock();
    case Type::EventPage_HappyTime: return Net::CheckEvent_HappyTime();
    case Type::EventPage_Awakening: return Net::CheckEvent_Awakening();
    case Type::EventPage_RunArthur: return Net::CheckEvent_RunArthur();
    case Type::EventPage_Silver: return Net::CheckEvent_Silver();
    case Type::EventPage_Arena: return Net::CheckEvent_Arena();
    case Type::EventPage_RuneChristmas: return Net::CheckEvent_RuneChristmas();
    case Type::EventPage_CapsuleMachine: return Net::CheckEvent_CapsuleMachine();
    case Type::EventPage_Tower: return Net::CheckEvent_Tower();
    case Type::EventPage_SantaGift: return Net::CheckEvent_SantaGift();
    case Type::EventPage_EventGacha: return Net::CheckEvent_EventGacha(EVENTPAGE_EVENTGACHA);
    case Type::EventPage_EventGacha_Story: return Net::CheckEvent_EventGacha(EVENTPAGE_EVENTGACHA_STORY);
    case Type::EventPage_GuildSubjugation: return Net::CheckEvent_GuildSubjugation();
    case Type::EventPage_NewYear: return Net::CheckEvent_NewYear();
    case Type::EventPage_HappyNewYear: return Net::CheckEvent_HappyNewYear();
    case Type::EventPage_RuneBonus: return Net::CheckEvent_RuneBonus();
    case Type::EventPage_ValentineDay: return Net::CheckEvent_Shop(EVENTPAGE_VALENTINEDAY);
    case Type::EventPage_WhiteDay: return Net::CheckEvent_Shop(EVENTPAGE_WHITEDAY);
    case Type::EventPage_SummerShop: return Net::CheckEvent_Shop(EVENTPAGE_SUMMER_SHOP);
    case Type::EventPage_TournamentShop: return Net::CheckEvent_Shop(EVENTPAGE_TOURNAMENT_SHOP);
    case Type::EventPage_Tournament: return Net::CheckEvent_Tournament();
    case Type::EventPage_FairyReward: return Net::CheckEvent_FairyReward();
    case Type::EventPage_GetHeroPiece: return Net::CheckEvent_GetHeroPiece();
    case Type::EventPage_Bingo: return Net::CheckEvent_Bingo();
    case Type::EventPage_Marble: return Net::CheckEvent_Marble();
    case Type::EventPage_Snow: return Net::CheckEvent_Snow();
    case Type::EventPage_HeroMixMaster: return Net::CheckEvent_HeroMixMaster();
    case Type::EventPage_SecretShop: return Net::CheckEvent_SecretShop();
    case Type::EventPage_GradeUp6_2: return Net::CheckEvent_GradeUp6_2();
    case Type::EventPage_Chuseok: return Net::CheckEvent_Chuseok();
    case Type::EventPage_Jewel: return Net::CheckEvent_Jewel();
    case Type::EventPage_DravelPass: return Net::CheckEvent_DravelPass();
    default: return false;
  }
}

/// What the button of the events stands for; the season pass and the harvest festival have their own.
bool WaitsInEvents() {
  // A page added to WaitsOnPage lights the common button only when it is listed here too. The
  // search ends at the first page that waits, so the order affects just how many checks run.
  static constexpr Type pages[] = {Type::EventPage_GoodLock,
                                   Type::EventPage_HappyTime,
                                   Type::EventPage_GradeUp6_2,
                                   Type::EventPage_Awakening,
                                   Type::EventPage_RunArthur,
                                   Type::EventPage_Silver,
                                   Type::EventPage_Arena,
                                   Type::EventPage_RuneChristmas,
                                   Type::EventPage_CapsuleMachine,
                                   Type::EventPage_Tower,
                                   Type::EventPage_SantaGift,
                                   Type::EventPage_EventGacha,
                                   Type::EventPage_EventGacha_Story,
                                   Type::EventPage_GuildSubjugation,
                                   Type::EventPage_NewYear,
                                   Type::EventPage_HappyNewYear,
                                   Type::EventPage_RuneBonus,
                                   Type::EventPage_ValentineDay,
                                   Type::EventPage_WhiteDay,
                                   Type::EventPage_SummerShop,
                                   Type::EventPage_TournamentShop,
                                   Type::EventPage_Tournament,
                                   Type::EventPage_FairyReward,
                                   Type::EventPage_GetHeroPiece,
                                   Type::EventPage_Bingo,
                                   Type::EventPage_Marble,
                                   Type::EventPage_Snow,
                                   Type::EventPage_HeroMixMaster,
                                   Type::EventPage_SecretShop,
                                   Type::EventPage_Jewel};
  return std::ranges::any_of(pages, WaitsOnPage);
}

std::int32_t AttacksLeftInWar() {
  std::int32_t remaining = 0;
  const GuildPVPGuildData& guild = *UserData::sMyGuildPVPGuildData;
  const GuildPVPUserData& me = *UserData::sMyGuildPVPUserData;
  const bool isWar = GetGuildPVPStatus(guild, *UserData::sMyGuildPVPMatchData, remaining) == WAR;
  // Attacks count only during WAR and only if the player's record carries the same war key as the
  // guild's. A record with another key gives 0, whatever attack count it holds.
  return isWar && me.nGuildWarKey == guild.nGuildWarKey ? me.nGuildPVPAttackCount : 0;
}

bool WaitsInGuild() {
  // The two numbers are added because either is enough: no rewards and 2 attacks left still light
  // the mark. This comes before the test for membership, so it applies to a player without a guild
  // as well.
  if (WaitingRewards({Quest::GUILD_QUEST, Quest::GUILDDUNGEON_QUEST}) + AttacksLeftInWar() > 0) return true;
  const IndicatorData& counts = *UserData::sIndicatorData;
  // A serial number below 1 means no guild. Then invitations alone decide, and the guild's own
  // data below isn't read.
  if (UserData::sCharacterData->GuildSN < 1) return counts.nGuildInvateCount > 0;
  if (counts.nGuildRequestJoinCount != 0) return counts.nGuildRequestJoinCount > 0;
  // Reached only with no join requests. An attendance time of 0 lights the mark, and so does a
  // daily reset time that already lies in the past.
  if (counts.nGuildAttendanceTime == 0 || UserData::sGuildData->DailyInitGMTime < GetNowGmTimeSecond()) return true;
  const std::int32_t area = GetGuildDungeonArea(0);
  // The records are keyed by the area number less 80000, so area 80003 is looked up as 3. A
  // missing record counts like one without entries: the dungeon still waits. An area of 0 or below
  // skips the lookup and leaves the mark off.
  const auto visited = area > 0 ? UserData::mMyGuildDungeonDatas->GetData(area - 80000) : nullptr;
  return area > 0 && (!visited || visited->nEnterCount < 1);
}

bool HasNewGoods() {
  // Both must hold: the reset date has been reached, and the stage that opens the store has been
  // cleared.
  return GetRemainTime(UserData::lSilverStoreDatas->ResetDate) <= 0 &&
         IsStageCleared(StageThatOpens(Unlock::SilverStore));
}

bool WaitsInMissions() {
  return UserData::dRequestMissionDatas->CheckRequestMissionEvent() && IsStageCleared(StageThatOpens(Unlock::Missions));
}

bool IsLit(Type type) {
  const IndicatorData& counts = *UserData::sIndicatorData;
  switch (type) {
    case Type::MailCount: return counts.MailCount > 0;
    case Type::FriendCount: return UserData::dFriendDatas->GetSendFriendPointCount() > 0 || counts.FriendCount > 0;
    // HasNewHeroes goes first and refreshes the hero count on the way; the walk through the
    // collections is needed only when it finds none.
    case Type::HeroCount: return HasNewHeroes() || IndicatorShow::CheckShow_Hero_CollectionQuest();
    case Type::InvenCount: return counts.addInvenCount > 0;
    case Type::AllQuestCount:
      // CountQuests stands on the left so that QuestCount is refreshed even if the mark ends up
      // off. A single new challenge mission turns this mark off, while the ChallengeMission mark
      // below lights for it.
      return CountQuests({Quest::DAILY_QUEST, Quest::GUIDE_QUEST_1, Quest::GUIDE_QUEST_2, Quest::GUIDE_QUEST_3,
                          Quest::GUIDE_QUEST_4, Quest::GUIDE_QUEST_5, Quest::GUIDE_QUEST_6, Quest::GUIDE_QUEST_7,
                          Quest::ONCE_QUEST, Quest::GUILD_QUEST, Quest::CHALLENGE_MISSION}) &&
             counts.nAddChallengeMissionCount < 1;
    // Stands for mail and bag together, which is why IndicatorShow refreshes it on an event of
    // either type.
    case Type::Home_MailCount: return counts.MailCount >= 1 || counts.addInvenCount > 0;
    case Type::Home_Gacha:
      return UserData::dInventoryDatas->GetPossibleHeroPieceCount() > 0 ||
             UserData::dInventoryDatas->GetPossibleGachaCount() > 0 || HeroMixRules::CheckPossibleMix();
    case Type::LevelEventCount: return WaitingRewards({Quest::PLAYER_LEVEL}) > 0;
    case Type::Home_Event: return WaitsInEvents();
    case Type::GuildQuestCount: return CountQuests({Quest::GUILD_QUEST});
    case Type::GuildCount: return WaitsInGuild();
    case Type::SilverStore: return HasNewGoods();
    case Type::ChatRequestFriend: return PreLocalStatus::g_SelectStageInfo.nRequestChatFriend > 0;
    case Type::OptionCount: return Net::Check_OptionQuest();
    case Type::RuneCount: return counts.nAddRuneCount > 0 && IsStageCleared(StageThatOpens(Unlock::RuneEquipment));
    case Type::Request_Mission: return WaitsInMissions();
    case Type::Hero_CollectionQuest: return IndicatorShow::CheckShow_Hero_CollectionQuest();
    case Type::ChallengeMission: return counts.nAddChallengeMissionCount > 0;
    // Whatever has no case above is tried as an event page, and WaitsOnPage answers false for
    // types it doesn't know either.
    default: return WaitsOnPage(type);
  }
}
}  // namespace

Badges::Light Badges::Of(Type type) {
  // The ranges rest on the order of the enumerators, so a type inserted or moved there can fall in
  // or out of them. A type outside gives Unchanged even if IsLit has a case for it, and ShowData
  // then leaves its object alone, whereas Off would hide it.
  const bool isKnown = (type >= Type::MailCount && type <= Type::FriendCount) ||
                       (type >= Type::HeroCount && type <= Type::ChallengeMission && type != Type::EventPage_GradeUp6);
  if (!isKnown) return Light::Unchanged;
  return IsLit(type) ? Light::On : Light::Off;
}

Badges::RiftLights Badges::OfRifts() {
  constexpr std::int32_t specialDungeon = 30000;
  const auto area = DataStage_AreaBase::Instance()->GetResource(specialDungeon);
  RiftLights lights;
  // The area comes first because the next condition reads its row; without that row the special
  // dungeon counts as closed.
  lights.isSpecialOpen =
      area && IsStageCleared(area->excelData.prev_stage) && UserData::lGMEventDatas->GetSpecialDungeonDataAndTicket();
  // Must follow the line above, whose result it uses: an open special dungeon is enough, even with
  // no rift event.
  lights.isAnyOpen = UserData::lRiftDungeonDatas->GetEventCount() > 0 || lights.isSpecialOpen;
  // A rift calls while its end lies ahead and its alarm is on; an area without an alarm record
  // counts as on. With the time at 1000 and an end at 1200, no record gives true and PushOn 0
  // gives false.
  lights.calls = std::ranges::any_of(UserData::lRiftDungeonDatas->Datas, [](const Ptr<RiftDungeonData>& rift) {
    const auto alarm = UserData::dRiftDungeonAlarmDatas->GetData(rift->AreaIndex);
    return rift->RunoutTime > GetNowGmTimeSecond() && (!alarm || alarm->PushOn == 1);
  });
  return lights;
}

bool IndicatorShow::CheckShow_Hero_CollectionQuest() {
  const auto& book = UserData::dHeroBookDatas->Datas;
  // An empty book or an uncleared stage answers at once, before the table of collections is
  // walked.
  if (book.Empty() || !IsStageCleared(StageThatOpens(Unlock::HeroBook))) return false;
  for (const auto& [id, row] : DataMain_CollectionQuest::Instance()->GetResEnumerator()) {
    // The sums start again for each collection and cover only its listed heroes that the book
    // knows; the others add nothing.
    std::int64_t owned = 0, awakened = 0, levels = 0, skills = 0;
    for (const std::int32_t hero : row->listHeroID) {
      const Ptr<HeroBookData>* const known = book.Find(hero);
      if (!known) continue;
      ++owned;
      awakened += (*known)->Awaken > 0;
      // A negative level counts as 0, so it can't lower what the other heroes add. The same goes
      // for the skills below.
      levels += std::max(0, (*known)->HighLevel);
      skills += std::max(0, (*known)->SkillUpCount);
    }
    // Indexed by step, in the order that IsReached and aComplete use. Six steps share four sums: 2
    // and 3 both look at levels, 4 and 5 both at skills. Two heroes with levels 3 and 5 give 8 for
    // step 2 as well as for step 3.
    const std::int64_t reached[] = {owned, awakened, levels, levels, skills, skills};
    const auto record = UserData::dHeroCollectionQuestDatas->GetData(id);
    for (int step = 0; step < 6; ++step) {
      // Without a record nothing has been rewarded yet, so each step reached still waits. The
      // first such step ends the whole search.
      const bool isRewarded = record && record->aComplete[static_cast<std::size_t>(step)] > 0;
      if (!isRewarded && row->IsReached(step, reached[step])) return true;
    }
  }
  return false;
}
