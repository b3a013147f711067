/*
 * Runs the guild war as a simulation that catches up with the clock. BeginWar picks an opponent,
 * fills both sides and resets the count of attacks; AdvanceWar then works out how many attacks of
 * the others are due by now, makes the missing ones and ends the war when its fighting time is
 * over. Every attack goes through RecordAttack, which lowers the target's gauge and credits the
 * attacker's guild. EndWar leaves the guild points in the account's calendar until PayWar mails
 * them, and SeekWar holds the next war back until the last one has been told.
 */
#include "standin/world/WarWorld.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/stage/StageTypes.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Players.h"
#include "standin/world/WorldCalendar.h"

using UtilFunction::GetGuildPVPStatus;

namespace {
constexpr std::int32_t attackTower = 1, unhurt = 100;

// The result replaces a guild's whole war record, so whatever is still needed from the last war
// must be read before it is assigned. The new serial serves as both nSN and war key, and ties
// fighters and attack records to this war.
GuildPVPGuildData Enlist(Account& account, const GuildData& guild, std::int32_t fighters) {
  GuildPVPGuildData war;
  war.nGuildSN = guild.GuildSN;
  war.nSN = war.nGuildWarKey = account.NewSerial();
  war.sGuildName = guild.GuildName;
  war.sGuildMasterName = guild.GuildMasterName;
  war.nGuildEmblemType = guild.EmblemType;
  war.nGuildPVPScore = guild.GuildPVPScore;
  war.nGuildPVPRanking = World::WarRank(account, guild);
  war.nEnterUserCount = fighters;
  war.tStartTime = Account::Now();
  return war;
}
// Works in one direction, so BeginWar calls it twice. Both guilds must be enlisted by then,
// because the war key copied here is made in Enlist.
void Oppose(GuildPVPGuildData& guild, const GuildPVPGuildData& other) {
  std::tie(guild.nOtherGuildSN, guild.nOtherGuildWarKey, guild.sOtherGuildName, guild.nOtherUserGuildEmblemType) =
      std::tie(other.nGuildSN, other.nGuildWarKey, other.sGuildName, other.nGuildEmblemType);
}

Ptr<GuildPVPUserData> Fighter(const Account& account, const GuildPVPGuildData& guild, std::int32_t csn) {
  const Ptr<FriendData> player = World::Describe(account, csn, _tagFRIENDSTATUS::ACCEPTED);
  const auto fighter = Make<GuildPVPUserData>();
  fighter->nSN = fighter->nCSN = csn;
  fighter->nGuildSN = guild.nGuildSN;
  fighter->nGuildWarKey = guild.nGuildWarKey;
  fighter->sGuildName = guild.sGuildName;
  fighter->sUserName = player->Name;
  fighter->nMainExp = player->PlayerExp;
  fighter->nGuildPVPAttackCount = DataMain_Config::GetConfigInt("c_guildwar_attackcount");
  // These gauges are percentages, not hit points: 100 is a full defence and 0 a fallen one.
  fighter->nAllTotalHPGauge = fighter->nTowerHP1 = fighter->nTowerHP2 = unhurt;
  fighter->nAttackTowerLevel = fighter->nTowerLevel1 = fighter->nTowerLevel2 = 1;
  return fighter;
}

// Puts the heroes into the slots in the order of the team, which must not be larger than
// aSlotHeroHSN. The towers are the first ones of the defence type in the table, as many as the
// deck has room for.
GuildPVPDeckData DefaultDefence(std::int32_t csn, const std::vector<Ptr<HeroData>>& team) {
  constexpr std::int32_t defenceTower = 2;
  GuildPVPDeckData deck;
  deck.nCSN = csn;
  deck.nKey = DeckKey::warDefence;
  for (std::size_t slot = 0; slot < team.size(); ++slot) deck.aSlotHeroHSN[slot] = team[slot]->HSN;
  std::size_t towers = 0;
  for (const auto& [index, tower] : DataGuild_Guild_Tower::Instance()->GetResEnumerator())
    if (tower->excelData.guildtower_type == defenceTower && towers < deck.aSlotTowerID.size())
      deck.aSlotTowerID[towers++] = index;
  return deck;
}

// Needs a deck under DeckKey::warDefence to be there already, since it is cloned below. An empty
// team is allowed and gives leader 0 and power 0.
void Arm(GuildPVPUserData& fighter, const std::vector<Ptr<HeroData>>& team) {
  fighter.sHeroData->Datas.Clear();
  fighter.nLeaderHeroIndex = team.empty() ? 0 : team[0]->HeroID;
  std::int32_t power = 0;
  for (const Ptr<HeroData>& hero : team) {
    // The fighter gets a clone, so the war has a hero record apart from the one in the team.
    fighter.sHeroData->SetData(Make<GuildPVPHeroData>(GuildPVPHeroData{{}, hero->HSN, hero->Clone(), unhurt}));
    power += World::StrengthOf(*hero);
  }
  // Divides by four even when the team is smaller: three heroes of strength 400 give 300, not 400.
  fighter.nTotalPower = power / 4;
  const auto fixed = fighter.mGuildPVPDeckData->GetData(DeckKey::warDefence)->Clone();
  fixed->nKey = DeckKey::fixedWarDefence;
  fighter.mGuildPVPDeckData->SetData(fixed);
}

void Muster(const Account& account, const GuildData& guild, const GuildPVPGuildData& war, std::int32_t count,
            GuildPVPUserDatas& fighters) {
  fighters.Datas.clear();
  for (const auto& [csn, member] : guild.dMemberDatas->Datas) {
    // The player is left out because he has a record of his own, and the callers' count allows for
    // him. With too few accepted members, the side simply stays smaller than the count.
    if (csn == Account::character || member->Status != _tagFRIENDSTATUS::ACCEPTED ||
        std::ssize(fighters.Datas) >= count)
      continue;
    const Ptr<GuildPVPUserData> fighter = Fighter(account, war, csn);
    // The last argument runs from -9 to 4, and nine of its 14 values are below zero. It follows
    // from the csn, not from the war.
    const std::vector<Ptr<HeroData>> team = World::TeamOf(account, csn, World::Pick(csn, 0, 14) - 9);
    // The deck must be stored before Arm, which reads it back to make the fixed copy.
    fighter->mGuildPVPDeckData->SetData(Make<GuildPVPDeckData>(DefaultDefence(csn, team)));
    Arm(*fighter, team);
    fighters.Datas.push_back(fighter);
  }
}

/// What an attack takes from a defence: more from a weaker one. A level of its towers counts like two of each hero.
std::int32_t Harm(const GuildPVPUserData& attacker, const GuildPVPUserData& target, std::int32_t usual) {
  // With a power of 50 and towers of level 6, the guard is 50 + 2 * 5 = 60. An attacker of power
  // 90 whose usual harm is 40 then takes 40 * 90 / 60 = 60 percent. The lower limit of 1 below
  // avoids a division by zero for a defence without heroes.
  const std::int32_t guard = target.nTotalPower + 2 * (target.nTowerLevel1 - 1);
  return usual * attacker.nTotalPower / std::max(guard, 1);
}

/// The sides take turns. Nobody attacks a defence that has fallen or is held.
void LetOtherAttack(Account& account, std::int32_t number, std::int32_t when) {
  // Even numbers are attacks of the player's guild, odd ones those of the opponent. The player can
  // be a target here but not an attacker, as OwnFighters adds him and lMyGuildPVPUserDatas does
  // not hold him.
  const bool isOurs = number % 2 == 0;
  const auto& attackers = (isOurs ? account.lMyGuildPVPUserDatas : account.lOtherGuildPVPUserDatas)->Datas;
  std::vector<Ptr<GuildPVPUserData>> targets =
      isOurs ? account.lOtherGuildPVPUserDatas->Datas : World::OwnFighters(account);
  // The vector is a copy, so erasing leaves the war's lists as they are, while its pointers still
  // lead to the real fighters. Each target that remains has a gauge of at least 1, which the
  // division in wound relies on.
  std::erase_if(targets, [](const auto& target) {
    return target->nAllTotalHPGauge < 1 || Account::Now() < target->nLastOtherAttackerBattleTime;
  });
  // The turn is used up all the same, since AdvanceWar counts it whether or not an attack came of
  // it.
  if (attackers.empty() || targets.empty()) return;
  const std::int32_t war = account.sMyGuildPVPGuildData->nGuildWarKey;
  // Halving the number gives each side its own sequence: attacks 0, 2 and 4 are made by our
  // fighters 0, 1 and 2, and after the last one it starts again with the first.
  GuildPVPUserData &attacker = *attackers[number / 2 % attackers.size()],
                   &target = *targets[World::Pick(war, number, static_cast<std::int32_t>(targets.size()))];
  // With two opponents there are eight turns, and the even four all fall to a single companion of
  // the player, who may run out of attacks before that.
  if (attacker.nGuildPVPAttackCount < 1) return;  // the only one beside the player
  // The gauge before the attack has to be taken here, because RecordAttack overwrites it. The
  // usual harm lies between 10 and 59.
  const std::int32_t before = target.nAllTotalHPGauge,
                     left = std::max(before - Harm(attacker, target, 10 + World::Pick(number, war, 50)), 0);
  --attacker.nGuildPVPAttackCount;
  World::RecordAttack(account, attacker, target, left)->tBattleTime = when;
  // Scales with the gauge and rounds up: when it drops from 60 to 25, a health of 50 becomes 1309
  // / 60 = 21. So nothing that was alive reaches 0 while the defence stands, and everything does
  // when it falls.
  const auto wound = [before, left](std::int32_t& health) { health = (health * left + before - 1) / before; };
  for (const auto& [hsn, hero] : target.sHeroData->Datas) wound(hero->nRemainHP);
  wound(target.nTowerHP1);
  wound(target.nTowerHP2);
}

/// With the bonus for attacks that a guild no longer needed.
std::int32_t FinalScore(const GuildPVPGuildData& guild, const std::vector<Ptr<GuildPVPUserData>>& opponents) {
  // An empty list of opponents counts as fallen too, because all_of holds for it.
  const bool haveFallen = std::ranges::all_of(opponents, [](const auto& one) { return one->nAllTotalHPGauge < 1; });
  // With five fighters, two attacks each and seven made, three are spare. The player's unused
  // attacks are among them.
  const std::int32_t spare =
      guild.nEnterUserCount * DataMain_Config::GetConfigInt("c_guildwar_attackcount") - guild.nTotalAttackCount;
  return guild.nTotalGetScore +
         (haveFallen ? std::max(spare, 0) * DataMain_Config::GetConfigInt("c_guildwar_attackpoint_endbonus1") : 0);
}

/// Whether the guild looks for wars without the player. It takes as many members as his own search.
bool SeeksWars(const Account& account) {
  const GuildData& guild = *account.sGuildData;
  return guild.GuildPVPAuto >= 1 &&
         guild.dMemberDatas->Datas.Count() >= DataMain_Config::GetConfigInt("c_guildwar_matchstartunit_countmin");
}

// Must run once for each war, since it adds the end bonus to the scores and pays out. The
// END_REWARD set here makes later calls of AdvanceWar return before they get this far.
void EndWar(Account& account) {
  constexpr std::int32_t stake = 20;
  constexpr std::size_t keptWars = 3;
  GuildPVPGuildData &mine = *account.sMyGuildPVPGuildData, &theirs = *account.sOtherGuildPVPGuildData;
  // Both final scores are worked out before either is stored, as FinalScore starts from
  // nTotalGetScore. The lead is 1, 0 or -1, so the guilds gain 20 and lose 20, or stay as they
  // were after a draw.
  const std::int32_t ours = FinalScore(mine, account.lOtherGuildPVPUserDatas->Datas),
                     others = FinalScore(theirs, World::OwnFighters(account)), lead = (ours > others) - (ours < others);
  for (const auto& [guild, sign] : {std::pair{&mine, lead}, {&theirs, -lead}}) {
    guild->eGuildPVPResult = sign > 0   ? _tagGAME_RESULT_TYPE::WIN
                             : sign < 0 ? _tagGAME_RESULT_TYPE::LOSE
                                        : _tagGAME_RESULT_TYPE::DRAW;
    guild->nGetGuildPVPScore = sign * stake;
    guild->eRewardStatus = _tagGUILDPVPREWARDSTATUS::END_REWARD;
  }
  std::tie(mine.nTotalGetScore, theirs.nTotalGetScore) = std::tie(ours, others);
  // Moves the score in the guilds' lasting records, which WarRank compares; the war records are
  // replaced by the next war.
  for (const Ptr<GuildData>& guild : World::AllGuilds(account))
    for (const GuildPVPGuildData* war : {&mine, &theirs})
      if (guild->GuildSN == war->nGuildSN) guild->GuildPVPScore += war->nGetGuildPVPScore;
  // A draw is paid like a defeat, here and for the player's own points below.
  account.sGuildData->GuildConquestPoint +=
      DataMain_Config::GetConfigInt(lead > 0 ? "c_guildwar_reward_guild_win1" : "c_guildwar_reward_guild_lose1");
  // Added and not assigned, so points that have not been mailed yet are kept.
  account.calendar->warReward +=
      DataMain_Config::GetConfigInt(lead > 0 ? "c_guildwar_reward_guild_win2" : "c_guildwar_reward_guild_lose2");
  auto& past = account.pastWars->Datas;
  // Each war takes two neighbouring entries, ours first, with the latest war in front. Three wars
  // make six entries, so a fourth pushes out the oldest pair. Clones are needed because BeginWar
  // writes over both records.
  past.insert(past.begin(), {mine.Clone(), theirs.Clone()});
  past.resize(std::min(past.size(), 2 * keptWars));
}
}  // namespace

_tagGUILDPVPSTATUS World::WarPhase(const Account& account) {
  std::int32_t remaining = 0;
  return GetGuildPVPStatus(*account.sMyGuildPVPGuildData, *account.sMyGuildPVPMatchData, remaining);
}

void World::BeginWar(Account& account) {
  constexpr std::int32_t noOpponent = 22227;
  const GuildData& guild = *account.sGuildData;
  std::vector<Ptr<GuildData>> others = AllGuilds(account);
  // The last opponent is read from the war record, which is still the old one at this point.
  // Refusing below happens before anything has been changed.
  std::erase_if(others, [&](const Ptr<GuildData>& other) {
    return other->GuildSN == guild.GuildSN || other->GuildSN == account.sMyGuildPVPGuildData->nOtherGuildSN;
  });
  if (others.empty()) throw Refusal(noOpponent);
  // Among guilds that are equally near, the first wins: for a guild of 12, sizes 9, 14 and 10 give
  // 14. The reference stays valid because `others` keeps holding the guild.
  const GuildData& opponent = *std::ranges::min(others, {}, [&](const Ptr<GuildData>& other) {
    return std::abs(other->GuildMemberCount - guild.GuildMemberCount);
  });

  GuildPVPGuildData &mine = *account.sMyGuildPVPGuildData, &theirs = *account.sOtherGuildPVPGuildData;
  // The smaller guild sets the size of both sides: 12 against 9 makes nine each, which on our side
  // is up to eight members and the player.
  const std::int32_t fighters = std::max(std::min(guild.GuildMemberCount, opponent.GuildMemberCount), 1);
  mine = Enlist(account, guild, fighters);
  theirs = Enlist(account, opponent, fighters);
  Oppose(mine, theirs);
  Oppose(theirs, mine);
  Muster(account, guild, mine, fighters - 1, *account.lMyGuildPVPUserDatas);
  Muster(account, opponent, theirs, fighters, *account.lOtherGuildPVPUserDatas);
  // A copy of the old record, because the next line overwrites it while the player's decks and
  // tower levels have to outlast the war. Levels of 0, as in a record without any war, are raised
  // to 1.
  const GuildPVPUserData before = *account.sMyGuildPVPUserData;
  GuildPVPUserData& me = *account.sMyGuildPVPUserData = *Fighter(account, mine, Account::character);
  std::tie(me.mGuildPVPDeckData, me.nAttackTowerLevel, me.nTowerLevel1) =
      std::tuple(before.mGuildPVPDeckData, std::max(before.nAttackTowerLevel, 1), std::max(before.nTowerLevel1, 1));
  me.nTowerLevel2 = me.nTowerLevel1;
  // Comes after the decks have been put back, because it reads the defence from them.
  ArmPlayer(account);
  // Puts the first attack tower of the table into the first slot, if the slot is empty and
  // Habits::warTower is off. Once it is filled, carried is no longer 0 and the later towers are
  // passed over.
  for (const auto& [index, tower] : DataGuild_Guild_Tower::Instance()->GetResEnumerator())
    if (std::int32_t& carried = me.mGuildPVPDeckData->GetData(DeckKey::warAttack)->aSlotTowerID[0];
        !Habits::warTower && carried == 0 && tower->excelData.guildtower_type == attackTower)
      carried = index;
  account.lGuildPVPBattleRecordDatas->Datas.clear();
  account.calendar->warAttacks = 0;
}

void World::ArmPlayer(Account& account) {
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  std::vector<Ptr<HeroData>> team;
  // This is the deck itself and not a copy, so filling it below also changes what the player has
  // placed. Slots whose hero he does not have are skipped, and a single hero left is enough to
  // keep his own defence.
  const Ptr<GuildPVPDeckData> placed = me.mGuildPVPDeckData->GetData(DeckKey::warDefence);
  for (const std::int32_t hsn : placed->aSlotHeroHSN)
    if (const auto hero = account.dHeroDatas->GetData(hsn)) team.push_back(hero);
  if (team.empty()) {
    team = BestHeroes(account);
    *placed = DefaultDefence(Account::character, team);
  }
  Arm(me, team);
}

void World::SettleLostAttacks(Account& account, bool isOver) {
  const LastBattleData& last = *account.sLastBattleData;
  const auto mayGoOn = [&last](const GuildPVPUserData& target) {  // however long it takes
    return last.StageIndex == StageIndex::guildWar && last.nParam1 == target.nCSN;
  };
  // Looks at targets that the player holds. Before the war's end, one is settled when its time has
  // run out and the last battle was not against it.
  for (const Ptr<GuildPVPUserData>& target : account.lOtherGuildPVPUserDatas->Datas)
    if (target->nLastOtherAttakerCSN == Account::character &&
        (isOver || (Account::Now() >= target->nLastOtherAttackerBattleTime && !mayGoOn(*target)))) {
      // Passing the present gauge as what is left makes the damage and both scores 0, yet the
      // attack counts for the guild. The result is set by hand, as RecordAttack would call a
      // target at 0 a win.
      RecordAttack(account, *account.sMyGuildPVPUserData, *target, target->nAllTotalHPGauge)->eResult =
          _tagGAME_RESULT_TYPE::LOSE;
      if (Habits::warAttacks) --account.sMyGuildPVPUserData->nGuildPVPAttackCount;
      // Releases the target, so that the next call does not record the same attack again.
      target->nLastOtherAttakerCSN = target->nLastOtherAttackerBattleTime = target->nLastOtherAttackerReTryCount = 0;
      target->sLastOtherUserName.clear();
    }
}

void World::AdvanceWar(Account& account) {
  const GuildPVPGuildData& war = *account.sMyGuildPVPGuildData;
  // Fighting starts after the ready and calculation times and stops before the two closing ones.
  // With 1000 in all, 100 and 20 before and 30 and 50 after, it begins at 120 and lasts 800.
  const std::int32_t begin =
      DataMain_Config::GetConfigInt("c_guildwar_readytime") + DataMain_Config::GetConfigInt("c_guildwar_calctime");
  const std::int32_t length = std::max(DataMain_Config::GetConfigInt("c_guildwar_alltime") -
                                           DataMain_Config::GetConfigInt("c_guildwar_endcalctime") -
                                           DataMain_Config::GetConfigInt("c_guildwar_endwaittime") - begin,
                                       1);
  if (war.tStartTime < 1 || war.eRewardStatus == _tagGUILDPVPREWARDSTATUS::END_REWARD) return;
  // Who has come further since it began is shown so, as elsewhere.
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  for (const auto* const side : {&account.lMyGuildPVPUserDatas, &account.lOtherGuildPVPUserDatas})
    for (const Ptr<GuildPVPUserData>& fighter : (*side)->Datas) fighter->nMainExp = ExpOf(account, fighter->nCSN);
  std::tie(me.nMainExp, me.sUserName, account.sMyGuildPVPGuildData->nGuildEmblemType) =
      std::tie(account.sCharacterData->PlayerExp, account.sCharacterData->Name, account.sGuildData->EmblemType);
  // The others make two attacks each, and leave the player something to do.
  const std::int64_t fought = std::clamp(Account::Now() - war.tStartTime - begin, 0, length);
  // Comes before the others' attacks, so that a target released here can be chosen again, and
  // before EndWar, which counts the attacks made. At the end of the fighting even a running attack
  // is lost.
  SettleLostAttacks(account, fought == length);
  // Five opponents make 20 attacks for both sides together, of which five are due after a quarter
  // of the time. Without opponents nothing is due, and the division by `all` in the loop is not
  // reached.
  const std::int64_t all = 2 * std::ssize(account.lOtherGuildPVPUserDatas->Datas) * 2, due = all * fought / length;
  // Counts in the calendar itself, so each turn is taken once however often this is called, and a
  // long absence is made up for in one go. Of 20 attacks in a length of 800, the first is dated 40
  // after the fighting begins and the last at its end.
  for (std::int32_t& made = account.calendar->warAttacks; war.nEnterUserCount > 0 && made < due; ++made)
    LetOtherAttack(account, made, static_cast<std::int32_t>(war.tStartTime + begin + (made + 1) * length / all));
  // The player's own was recorded before those that were made while he fought.
  std::ranges::stable_sort(account.lGuildPVPBattleRecordDatas->Datas, {}, &GuildPVPUserResultData::tBattleTime);
  if (fought == length) EndWar(account);
}

bool World::CanBeginAttackAgain(const Account& account) {
  // There is no target when the last battle's nParam1 is not the csn of an opponent, hence the
  // check below.
  const Ptr<GuildPVPUserData> target = account.lOtherGuildPVPUserDatas->GetData(account.sLastBattleData->nParam1);
  return WarPhase(account) == WAR && target && target->nLastOtherAttakerCSN == Account::character &&
         target->nLastOtherAttackerReTryCount <= DataMain_Config::GetConfigInt("c_guildwar_retry_count") &&
         Account::Now() < target->nLastOtherAttackerBattleTime;
}

void World::SeekWar(Account& account) {
  // Brings the running war up to date first, as it may end just now and the phase below depends on
  // it.
  AdvanceWar(account);
  const Ptr<FriendData> me = account.sGuildData->dMemberDatas->GetData(Account::character);
  if (me && me->Authority == _tagGUILDAUTHORITY::NORMAL) account.sGuildData->GuildPVPAuto = 1;
  // BeginWar overwrites the finished war, so the next one waits until the points are mailed or the
  // player has watched the result.
  const bool isToldOfTheLast =
      account.calendar->warReward == 0 || account.calendar->toldWar == account.sMyGuildPVPGuildData->nGuildWarKey;
  if (isToldOfTheLast && account.sCharacterData->GuildSN > 0 && SeeksWars(account) && WarPhase(account) == WAIT)
    BeginWar(account);
}

void World::PayWar(Account& account) {
  // Takes the points and clears them in one step, so a second call mails nothing.
  const std::int32_t reward = std::exchange(account.calendar->warReward, 0);
  if (reward > 0)
    EventCalendar::MailGift(account, static_cast<std::int32_t>(_tagITEMID::GUILDPOINT), reward,
                            "For your guild's war.");
  GuildPVPGuildData &mine = *account.sMyGuildPVPGuildData, &theirs = *account.sOtherGuildPVPGuildData;
  // Its last minute shows it with those before, which nothing else does where the next one is found at once.
  if (reward > 0 && mine.eRewardStatus == _tagGUILDPVPREWARDSTATUS::END_REWARD &&
      WarPhase(account) != WAR_CALCULATE_WAIT && SeeksWars(account))
    mine.tStartTime = theirs.tStartTime = Account::Now() - DataMain_Config::GetConfigInt("c_guildwar_alltime") +
                                          DataMain_Config::GetConfigInt("c_guildwar_endwaittime");
}

// Returns a new list with the player last, if he has a war record. The fighters in it are the
// shared ones, so changes to them count for the war.
std::vector<Ptr<GuildPVPUserData>> World::OwnFighters(const Account& account) {
  std::vector<Ptr<GuildPVPUserData>> fighters = account.lMyGuildPVPUserDatas->Datas;
  if (account.sMyGuildPVPUserData->nCSN != 0) fighters.push_back(account.sMyGuildPVPUserData);
  return fighters;
}

// Equal scores share a rank: 50, 50 and 40 give 1, 1 and 3.
std::int32_t World::WarRank(const Account& account, const GuildData& guild) {
  return 1 + static_cast<std::int32_t>(std::ranges::count_if(AllGuilds(account), [&](const Ptr<GuildData>& other) {
           return other->GuildPVPScore > guild.GuildPVPScore;
         }));
}

// Lowers the target's gauge itself. The record returned is already in the war's list, so callers
// can still correct its time or result.
Ptr<GuildPVPUserResultData> World::RecordAttack(Account& account, const GuildPVPUserData& attacker,
                                                GuildPVPUserData& target, std::int32_t left) {
  const std::int32_t most = DataMain_Config::GetConfigInt("c_guildwar_reward_person_max"),
                     before = std::exchange(target.nAllTotalHPGauge, left);
  const auto attack = Make<GuildPVPUserResultData>();
  attack->nSN = account.NewSerial();
  attack->tBattleTime = Account::Now();
  attack->eResult = left < 1 ? _tagGAME_RESULT_TYPE::WIN : _tagGAME_RESULT_TYPE::LOSE;
  std::tie(attack->nAttackerCSN, attack->nAttackerGuildSN, attack->nAttackerWarKey, attack->nAttackerMainExp,
           attack->sAttackerName) =
      std::tie(attacker.nCSN, attacker.nGuildSN, attacker.nGuildWarKey, attacker.nMainExp, attacker.sUserName);
  std::tie(attack->nOtherCSN, attack->nOtherGuildSN, attack->nOtherGuildWarKey, attack->nOtherMainExp,
           attack->sOtherUserName) =
      std::tie(target.nCSN, target.nGuildSN, target.nGuildWarKey, target.nMainExp, target.sUserName);
  std::tie(attack->sAttackerGuildName, attack->sOtherGuildName) = std::tie(attacker.sGuildName, target.sGuildName);
  attack->nGetDamagedPecent = before - left;
  // If the whole is worth 33, a drop from 100 to 55 gives 33 - 18 = 15 and one from 55 to 0 gives
  // 18, together 33. Rounding each share by itself would give 14 and 18.
  attack->nGetDamagedScore = most * before / 100 - most * left / 100;  // so that they add up to the whole
  // A defence that was already at 0 does not give the bonus a second time.
  attack->nGetBreakScore =
      left < 1 && before > 0 ? DataMain_Config::GetConfigInt("c_guildwar_attackpoint_elimination") : 0;
  GuildPVPGuildData& guild = attacker.nGuildSN == account.sMyGuildPVPGuildData->nGuildSN
                                 ? *account.sMyGuildPVPGuildData
                                 : *account.sOtherGuildPVPGuildData;
  guild.nTotalGetScore += attack->nGetDamagedScore + attack->nGetBreakScore;
  ++guild.nTotalAttackCount;
  account.lGuildPVPBattleRecordDatas->Datas.push_back(attack);
  return attack;
}
