/*
 * Answers the requests around signing in: finding the account, creating the character, starting
 * the session, changing the device and resigning. PreLogin tells whether there is an account,
 * brings seasons and the bag up to date and sends the first records; NewCharacter registers an
 * account that isn't yet. PostLogin then turns the day, lets the simulated world move on and sends
 * the rest of the account. In both logins the order of calls matters, because a record is written
 * as it stands at that moment and the fields have no names to find them by.
 */
#include "data/quest/DataQuest_Achievement.h"
#include "data/stage/StageTypes.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Banners.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/answers/Shop.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/Days.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Luck.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Offers.h"
#include "standin/world/Phrases.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"

namespace {
// The code with which ChangeDevice refuses, whether the number or the password is wrong.
constexpr std::int32_t noSuchAccount = 50037;

/// Older accounts kept all runes as common ones, whatever options they had gained.
void RateRunes(Account& account) {
  // The rarity is simply the number of options, so a rune with 3 options gets 3. Running it again
  // changes nothing, which lets PreLogin call it each time.
  const auto rate = [](RuneData& rune) { rune.RuneRarity = rune.dRuneOptionDatas->Datas.Count(); };
  for (const auto& [isn, thing] : account.dInventoryDatas->Datas) rate(*thing->sRuneData);
  // Runes that heroes wear aren't in the bag, so the three places where heroes are kept are walked
  // as well.
  for (const HeroDatas* place : {&*account.dHeroDatas, &*account.dHeroStorageDatas, &*account.dHeroTrainningDatas})
    for (const auto& [hsn, hero] : place->Datas)
      for (const auto& [slot, rune] : hero->dRuneDatas->Datas) rate(*rune);
}

/// Of the seven jewels, those that their event hasn't counted in its present run: they are of an earlier one.
void ForgetOldJewels(Account& account) {
  constexpr std::int32_t firstQuest = 80390, lastQuest = 80396;
  for (std::int32_t index = firstQuest; index <= lastQuest; ++index) {
    const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
    // A quest without a row gives a null counter and, on the next line, jewel 0, so it is passed
    // over.
    const Ptr<QuestValueData> found = quest ? account.dOnceQuestValueDatas->GetData(quest->valueKey) : nullptr;
    // The quest's first value is the jewel's item id. With a missing counter or a count of 0 the
    // whole held amount is taken; from a count of 1 on the jewels stay.
    if (const std::int32_t jewel = quest ? quest->excelData.value[0] : 0; jewel > 0 && (!found || found->Count < 1))
      account.Take(jewel, account.Amount(jewel));
  }
}

/// What has run out. The last day of some is paid with the first login behind it.
void TakeOldThings(Account& account) {
  // Walks a copy, because Remove changes the bag's own map during the loop.
  const auto held = account.dInventoryDatas->Datas;
  // An ExpireTime of 0 means no end. The limit is the player's daily reset and not the present
  // time: with a reset at 1000, a thing that ended at 900 goes and one that ended at 1100 stays
  // for now.
  for (const auto& [isn, thing] : held)
    if (thing->ExpireTime > 0 && thing->ExpireTime < account.sCharacterData->DailyInitGMTime)
      account.dInventoryDatas->Datas.Remove(isn);
}

template <class T>
void TurnRound(std::vector<T>& list) {
  std::ranges::reverse(list);
}
template <class Key, class T>
void TurnRound(OrderedMap<Key, T>& map) {
  // Moves the entries out, leaves the map empty and sets them again from last to first, so a, b, c
  // becomes c, b, a. This relies on the map keeping the order in which keys were set.
  const auto before = std::exchange(map, {});
  for (int i = before.Count(); i-- > 0;) map.Set(before.At(i).first, before.At(i).second);
}
void TurnListsRound(Account& account) {
  // Calls TurnRound for each list in turn, and the type of its Datas picks the overload. A list
  // added below must therefore hold a vector or an OrderedMap. Turning twice gives the first order
  // back.
  const auto turn = [](const auto&... lists) { (TurnRound(lists->Datas), ...); };
  turn(account.dHeroDatas, account.dHeroStorageDatas, account.dHeroBookDatas, account.dHeroCollectionQuestDatas,
       account.dHeroDrawDatas, account.dInventoryDatas, account.lMailDatas, account.dFriendDatas,
       account.sGuildData->dMemberDatas, account.dChatUserBlockDatas);
  turn(account.dStageClearGrades, account.dStageClearAreaProgressDatas, account.dSpecialDungeonTicketDatas,
       account.dBestPlayTimeDatas, account.lRiftDungeonDatas, account.dRiftDungeonAlarmDatas, account.mGuardTowerDatas,
       account.lTutorialCompleteDatas);
  turn(account.dOnceQuestDatas, account.dDailyQuestDatas, account.dWeeklyQuestDatas, account.dOnceQuestValueDatas,
       account.dDailyQuestValueDatas, account.dWeeklyQuestValueDatas, account.dChallengeMissionDatas,
       account.dRequestMissionDatas, account.lPromotionMissionData);
  turn(account.dShopBuyDatas, account.dGuildShopBuyDatas, account.lBannerDatas, account.lNoticeDatas,
       account.lEventTournamentDatas, account.lEventTournamentCharDatas);
  turn(account.sArenaMatchUserDatas, account.sArenaResultDatas, account.sArenaResultNoticeDatas,
       account.lMyGuildPVPUserDatas, account.lOtherGuildPVPUserDatas, account.mMyGuildDungeonDatas,
       account.mMyGuildDonationShopDatas, account.mGuildBuyDonationDatas, account.mRecommendGuildData,
       account.dBossRaidDungeonDatas);
}

/// Whose account it is: whoever asks has the one there is. A new one has no records yet.
void PreLogin(Account& account, InPacket& request, OutPacket& answer) {
  // Unused fields still have to be decoded, in this order and with these types, as each read moves
  // the request on to the next field.
  request.DecodeStr();  // region
  request.Decode4();    // platform
  request.Decode4();    // version
  request.Decode4();    // login type
  request.DecodeStr();  // user id
  request.DecodeStr();  // device
  request.DecodeStr();  // device of the last login
  request.DecodeStr();  // steps of the start
  const bool hasAgreed = request.Decode4() == 1;
  // Read only after consent; otherwise the stored setting stays.
  if (hasAgreed) account.sOptionData->PushNight = request.Decode4();
  // A number of 0 tells that there is no account. The answer then ends here, without records.
  answer.Encode4(account.isRegistered ? Account::number : 0);
  if (!account.isRegistered) return;
  // The calls from here to TakeOldThings change what the records below contain, so they must stay
  // ahead of the first record written.
  EventCalendar::Update(account);  // a new season takes things out of the bag
  ForgetOldJewels(account);
  World::AdvanceArena(account);
  World::PayArenaWeek(account);
  ModeWorld::TurnTowerSeason(account);
  ModeWorld::ForgetFloorOfLastSeason(account);
  ModeWorld::PayHardSeason(account);
  RateRunes(account);
  if (Habits::listOrder) TurnListsRound(account);
  if (Habits::oldThings) TakeOldThings(account);
  answer(*account.sOptionData);
  answer(*account.dHeroBookDatas);
  answer(*account.dHeroCollectionQuestDatas);
  answer(*account.sMyHeroAccountStat);
  answer(*account.dInventoryDatas);
  answer(*account.dStageClearGrades);
  answer(*account.dHeroDrawDatas);
  answer(*account.dMyHeroCostumeListDatas);
}

void NewCharacter(Account& account, InPacket& request, OutPacket&) {
  request.Decode4();                                         // platform
  request.Decode4();                                         // login type
  // Five texts are skipped to reach the options, which DecodeData reads straight into the account.
  for (int text = 0; text < 5; ++text) request.DecodeStr();  // account, user, device, its model and system
  account.sOptionData->DecodeData(request);
  account.sCharacterData->Name = World::InPlayersLanguage(account, account.sCharacterData->Name);
  // From now on PreLogin sends the account's number and records instead of 0.
  account.isRegistered = true;
}

/// All but that of the summons, whose first call goes by it.
void ListIdleCounters(Account& account) {
  constexpr std::int32_t summons = 890;
  // The result of CounterOf is dropped; the call is made for its effect on the account. PostLogin
  // does this before it sends the quest values.
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (row->excelData.category != summons) QuestLedger::CounterOf(account, *row);
}

/// Who signs in by a service belongs to it from then on.
void BindService(CharacterData& player, std::int32_t loginType, const std::string& user) {
  constexpr std::int32_t facebook = 2;
  // The order is that of the login types from 2 on: 2 is Facebook, 3 Game Center, 4 Google Play
  // and 5 Apple.
  std::string* const ids[] = {&player.FacebookID, &player.GameCenterID, &player.GooglePlayID, &player.AppleID};
  const std::int32_t service = loginType - facebook;  // a guest has none
  // Login type 1 gives -1 and 6 gives 4, and both fall outside the four ids, so nothing is stored.
  if (service >= 0 && service < std::ssize(ids)) *ids[service] = user;
}

/// Everything the session begins with, in one pass.
void PostLogin(Account& account, InPacket& request, OutPacket& answer) {
  for (int number = 0; number < 2; ++number) request.Decode4();  // platform, version
  const std::int32_t loginType = request.Decode4();
  BindService(*account.sCharacterData, loginType, request.DecodeStr());
  request.DecodeStr();  // device
  // The lower bound of 1 keeps 0 from being a session key.
  account.sessionKey = World::Luck().Range(1, 0x7FFFFFFF);
  account.hasOldReceipt = false;
  // Has to be noted here, since the last battle may be cleared further down once it has been told.
  account.isBattleBrokenOff = account.sLastBattleData->StageIndex > 0;
  ModeWorld::TurnTowerSeason(account);
  ModeWorld::OpenRifts(account);
  World::FollowPlayersLanguage(account);
  World::LetFriendsAnswer(account);
  QuestLedger::CreditWins(account);
  EventCalendar::ClosePagesForNewcomers(account);

  if (Habits::idleCounters) ListIdleCounters(account);

  answer.EncodeStr("");  // a server of its own for this session: none
  answer.Encode4(0);
  answer.Encode4(Account::number);
  answer.Encode4(Account::character);
  // Turns the day before the quest, ticket and shop records are written, so they show the new day.
  // The three flags go out as 1 or 0: a new day within the same week and without a row reward is
  // 1, 0, 0.
  const Days::Turned turned = Days::Turn(account);
  for (const bool flag : {turned.isNewDay, turned.isNewWeek, turned.hasRewardOfRow}) answer.Encode4(flag ? 1 : 0);
  if (account.calendar->arenaWeekEnd == 0) World::AdvanceArena(account);  // else it would tell what isn't given yet
  World::OpenDungeonsOfWeek(account);
  // Defenders are locked only if a defence has been recorded.
  if (account.calendar->lastDefence > 0) World::LockDefenders(account);
  World::AdvanceWar(account);
  World::AdvanceGuilds(account);
  // The last of the world's steps before the records; the rifts are written further down by
  // RiftsFor.
  LetLeadersOpenRift(account);
  answer(*account.sCharacterData);
  answer(*account.sTicketData);
  answer(*account.sGuildData);
  answer(*account.mMyGuildDungeonDatas);
  answer(*account.dHeroDatas);
  answer(*account.dStageClearAreaProgressDatas);
  answer(*account.dFriendDatas);
  answer(*account.dOnceQuestDatas);
  answer(*account.dDailyQuestDatas);
  answer(*account.dWeeklyQuestDatas);
  answer(*account.dOnceQuestValueDatas);
  answer(*account.dDailyQuestValueDatas);
  answer(*account.dWeeklyQuestValueDatas);
  answer(*account.dChallengeMissionDatas);
  answer(*account.sLastBattleData);
  // The battle was written just above, so this login still hears of it. Unless lostFights is set,
  // an arena fight is then cleared, and a guild war fight too if its attack can't begin again.
  // Battles on other stages stay recorded.
  if (LastBattleData& battle = *account.sLastBattleData;
      !Habits::lostFights && (battle.StageIndex == StageIndex::arena ||
                              (battle.StageIndex == StageIndex::guildWar && !World::CanBeginAttackAgain(account))))
    battle.ClearData();  // it is only told
  ModeWorld::RiftsFor(account).EncodeData(answer);
  answer(*account.lTutorialCompleteDatas);
  answer(*account.dSpecialDungeonTicketDatas);
  answer(*account.dRequestMissionDatas);
  answer(*account.dRiftDungeonAlarmDatas);
  answer(*account.dChatUserBlockDatas);
  answer(*EventCalendar::Listed(account));
  answer(*account.lBannerDatas);
  answer(*account.lNoticeDatas);
  answer(*account.sArenaData);
  answer(*account.mGuardTowerDatas);
  answer(*account.m_mArenaWeekRewardInventoryDatas);
  answer(*account.sMyGuildPVPUserData->mGuildPVPDeckData);
  // Must run before the two shop records, or they would tell the old limits.
  Offers::RenewLimits(account);
  answer(*account.dShopBuyDatas);
  answer(*account.dGuildShopBuyDatas);
  answer(*account.lSilverStoreDatas);
  answer(*account.sCapsuleMachineData);
  answer(*account.sEventGachaData);
  answer(*account.sEventBingoData);
  answer(*account.sEventMarbleData);
  answer(*account.sEventDravelPassData);
  answer(*account.sEventSnowData);
  answer(*account.lEventTournamentDatas);
  answer(*account.lEventTournamentCharDatas);
  answer(*account.lPromotionMissionData);
  // Keeps the place of the four bytes written next, so the time can be found again inside the
  // answer. Nothing may be written between these two lines.
  account.timeAt = answer.Offset();
  answer.Encode4(Account::Now());
  answer(*account.dBestPlayTimeDatas);
  answer(*account.sMyGuildPVPUserData);
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sMyGuildPVPMatchData);
  answer(*account.sTowerStageData);
  ModeWorld::TellHardSeason(account, answer);
  // On a new day the rewards are kept past this answer, and MailList forgets them when the mail is
  // first listed.
  if (!turned.isNewDay) ModeWorld::ForgetToldRewards(account);  // else other popups come before theirs
  answer(*account.dBossRaidDeckUseDatas);
  answer(account.CountNews());
}

void ChangeDevice(Account& account, InPacket& request, OutPacket&) {
  const std::int32_t number = request.Decode4();
  const std::string password = request.DecodeStr();
  request.Decode4();    // platform
  request.DecodeStr();  // device
  // Number and password must both fit. A match changes nothing and leaves the answer empty.
  if (number != Account::number || password != account.sCharacterData->Password) throw Refusal(noSuchAccount);
}

void Resign(Account& account, InPacket&, OutPacket&) { account.Resign(); }

// Reads two texts and says yes whatever they are; the account isn't used.
void CheckTestDevice(Account&, InPacket& request, OutPacket& answer) {
  request.DecodeStr();  // device
  request.DecodeStr();  // its name
  answer.Encode4(1);    // may enter
}

// Pairs the request codes with the handlers above, which can't be reached from outside this file
// in another way.
const Answers login = {
    {PacketProtocol::CI_PreLogin, PreLogin},   {PacketProtocol::CI_NewCharacter, NewCharacter},
    {PacketProtocol::CI_PostLogin, PostLogin}, {PacketProtocol::CI_ChangeDevice, ChangeDevice},
    {PacketProtocol::CI_Resign, Resign},       {PacketProtocol::CI_CheckTestDevice, CheckTestDevice}};
}  // namespace
