/*
 * Answers the guild war requests from the war state held in the account: the player's own war
 * record, the two guild records, the match and the fighters of both sides. The table near the end
 * ties each request to a handler, which reads its arguments in the order of the packet, changes
 * that state where needed and writes the reply. Several handlers call World::AdvanceWar first, so
 * that what they send is up to date. An attack begins in StartWarBattle, which marks the target as
 * held for a time, and CancelCrash can give it up; both go through GiveUpAttack.
 */
#include "net/records/GuildWar.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Tower_EnchantCost.h"
#include "data/stage/StageTypes.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/answers/GuildWar.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"

namespace {
using namespace PacketProtocol;

// Codes that a Refusal carries when a request is turned down.
constexpr std::int32_t notInWar = 22215, noAttackLeft = 22220, targetHeld = 22222, towerAtTop = 29001;

// Builds new rows in the order of the list, so a later change to a fighter doesn't reach a summary
// that is already made. Two fields change their names on the way: nGuildWarKey becomes nGuildKey,
// and nAreaSlotNumber becomes nAreaNumber.
GuildPVPSimpleUserDatas Summary(const std::vector<Ptr<GuildPVPUserData>>& members) {
  GuildPVPSimpleUserDatas summary;
  for (const Ptr<GuildPVPUserData>& member : members) {
    const auto row = Make<GuildPVPSimpleUserData>();
    row->nSN = member->nSN;
    row->nCSN = member->nCSN;
    row->nGuildSN = member->nGuildSN;
    row->nGuildKey = member->nGuildWarKey;
    row->nMainExp = member->nMainExp;
    row->sUserName = member->sUserName;
    row->sGuildName = member->sGuildName;
    row->nGuildPVPAttackCount = member->nGuildPVPAttackCount;
    row->nAreaNumber = member->nAreaSlotNumber;
    row->nTotalPower = member->nTotalPower;
    row->nLeaderHeroIndex = member->nLeaderHeroIndex;
    row->nAllTotalHPGauge = member->nAllTotalHPGauge;
    row->nLastOtherAttackerBattleTime = member->nLastOtherAttackerBattleTime;
    row->nLastOtherAttakerCSN = member->nLastOtherAttakerCSN;
    row->sLastOtherUserName = member->sLastOtherUserName;
    row->nLastOtherAttackerReTryCount = member->nLastOtherAttackerReTryCount;
    summary.Datas.push_back(row);
  }
  return summary;
}
GuildPVPSimpleUserDatas Mine(const Account& account) { return Summary(World::OwnFighters(account)); }
GuildPVPSimpleUserDatas Others(const Account& account) { return Summary(account.lOtherGuildPVPUserDatas->Datas); }

// Looks in three places in turn: the player's own record, the guild mates, then the other guild.
// Handlers write through the returned pointer to change the fighter in the war itself. A number
// found nowhere ends in a refusal, so callers don't test for null.
Ptr<GuildPVPUserData> Target(Account& account, std::int32_t csn) {
  if (csn == Account::character) return account.sMyGuildPVPUserData;
  if (const Ptr<GuildPVPUserData> mate = account.lMyGuildPVPUserDatas->GetData(csn)) return mate;
  const Ptr<GuildPVPUserData> target = account.lOtherGuildPVPUserDatas->GetData(csn);
  if (!target) throw Refusal(notInWar);
  return target;
}

// --- The war

_tagGUILDPVPSTATUS ToldPhase(const Account& account) {
  constexpr std::int32_t counted = 30;  // seconds before the last phase ends
  std::int32_t left = 0;
  const _tagGUILDPVPSTATUS phase =
      UtilFunction::GetGuildPVPStatus(*account.sMyGuildPVPGuildData, *account.sMyGuildPVPMatchData, left);
  // With Habits::warResult on, the waiting phase is told as WAR_CALCULATE until its last 30
  // seconds. With 31 seconds left the client hears WAR_CALCULATE, with 30 it hears
  // WAR_CALCULATE_WAIT. Other phases pass through unchanged.
  return Habits::warResult && phase == WAR_CALCULATE_WAIT && left > counted ? WAR_CALCULATE : phase;
}
void EnterGuildPVP(Account& account, InPacket&, OutPacket& answer) {
  World::SeekWar(account);
  const _tagGUILDPVPSTATUS phase = ToldPhase(account);
  // Tests the phase as told, not the real one, so a war that is still told as WAR_CALCULATE isn't
  // noted yet.
  if (phase == WAR_CALCULATE_WAIT) account.calendar->toldWar = account.sMyGuildPVPGuildData->nGuildWarKey;
  answer.Encode4(phase);
  answer(*account.sMyGuildPVPUserData);
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sMyGuildPVPMatchData);
  // The shape of the reply hangs on the phase told. Below READY it ends after the past wars and
  // the rank; in WAR_CALCULATE_WAIT it has these and then both sides; in the other phases it has
  // both sides alone.
  if (phase < READY || phase == WAR_CALCULATE_WAIT) {
    GuildPVPGuildDatas before;
    // pastWars keeps two guild records per war, side by side. Steps of two pick the first of each
    // pair: of four records, those at 0 and 2.
    for (std::size_t i = 0; i < account.pastWars->Datas.size(); i += 2)
      before.Datas.push_back(account.pastWars->Datas[i]);
    // Turns round the local list alone; the pairs in pastWars must keep their order for
    // ResultInfo.
    if (Habits::pastWars) std::ranges::reverse(before.Datas);
    answer(before);
    answer.Encode4(World::WarRank(account, *account.sGuildData));
  }
  if (phase < READY) return;
  GuildPVPSimpleUserDatas mine = Mine(account), others = Others(account);
  answer(mine) (*account.sOtherGuildPVPGuildData)(others);
}

void Matching(Account& account, InPacket&, OutPacket& answer) {
  World::AdvanceWar(account);
  World::BeginWar(account);
  // Written after BeginWar, so that the guild number and the war key are those which that call
  // leaves in the record.
  answer.Encode4(1);  // found
  answer.Encode4(account.sMyGuildPVPGuildData->nGuildSN);
  answer.Encode4(account.sMyGuildPVPGuildData->nGuildWarKey);
}

void CancelMatching(Account& account, InPacket&, OutPacket& answer) {
  // Cancelling touches the match alone: its creation time goes back to 0 and the moment of
  // cancelling is stamped. The guild records stay as they are.
  account.sMyGuildPVPMatchData->tCreateTime = 0;
  account.sMyGuildPVPMatchData->nCancelTime = Account::Now();
  answer(*account.sMyGuildPVPMatchData);
}

void Auto(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  account.sGuildData->GuildPVPAuto = request.Decode4();
  answer.Encode4(account.sGuildData->GuildPVPAuto);
}

// The two numbers have no use here but must still be read, because whatever follows is found by
// its position in the packet.
void SkipWar(InPacket& request) {
  request.Decode4();  // the guild and its war: there is only one
  request.Decode4();
}
void SyncData(Account& account, InPacket& request, OutPacket& answer) {
  SkipWar(request);
  World::AdvanceWar(account);
  GuildPVPSimpleUserDatas mine = Mine(account), others = Others(account);
  // The match goes before the player's guild here, while EnterGuildPVP sends the guild first. The
  // two replies can't share one writing routine as they stand.
  answer(*account.sMyGuildPVPUserData);
  answer(*account.sMyGuildPVPMatchData);
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sOtherGuildPVPGuildData);
  answer(mine)(others);
}
void ResultInfo(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  const std::int32_t key = request.Decode4();
  const auto& past = account.pastWars->Datas;
  // The key is compared with the first record of each pair, and both are sent. The bound i + 1
  // keeps past[i + 1] inside the list even if its length were odd. A key that matches no past war
  // falls through to the war at hand.
  for (std::size_t i = 0; i + 1 < past.size(); i += 2)
    if (past[i]->nGuildWarKey == key) {
      answer(*past[i]);
      answer(*past[i + 1]);
      return;
    }
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sOtherGuildPVPGuildData);
}
void BattleRecord(Account& account, InPacket& request, OutPacket& answer) {
  // The first number goes back unread. It has to be taken before SkipWar, since the guild and the
  // war come after it in the packet.
  answer.Encode4(request.Decode4());
  SkipWar(request);
  World::AdvanceWar(account);
  answer(*account.lGuildPVPBattleRecordDatas);
}

// --- Attack

void DetailUserInfo(Account& account, InPacket& request, OutPacket& answer) {
  SkipWar(request);
  World::AdvanceWar(account);
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  answer(*target);
  answer.Encode4(request.Decode4());
  request.Decode4();  // a member of the player's guild
  HeroDatas heroes;
  // The war wraps each hero in a record of its own; the reply wants the plain hero inside, under
  // the same serial number.
  for (const auto& [hsn, hero] : target->sHeroData->Datas) heroes.Datas.Set(hsn, hero->sHeroData);
  answer.Encode4(1);  // heroes follow
  GuildPVPUserResultDatas attacks;
  // From the whole battle record, keeps the attacks whose nOtherCSN is this target.
  for (const Ptr<GuildPVPUserResultData>& attack : account.lGuildPVPBattleRecordDatas->Datas)
    if (attack->nOtherCSN == target->nCSN) attacks.Datas.push_back(attack);
  // Both are copies of the player's own records with the owner's number replaced, so whichever
  // fighter is looked at appears with the player's stats and costumes. The account's records keep
  // their number.
  HeroAccountStat stat = *account.sMyHeroAccountStat;
  stat.nCSN = target->nCSN;
  HeroCostumeListDatas costumes = *account.dMyHeroCostumeListDatas;
  costumes.CSN = target->nCSN;
  answer(heroes)(attacks)(stat)(costumes);
}

constexpr std::int32_t heldSeconds = 600;  // nobody else can attack the target for so long

/// For the next attack, and for the login after one that was interrupted.
void RememberAttack(Account& account, const GuildPVPUserData& target, const DeckData& deck) {
  LastBattleData& battle = *account.sLastBattleData;
  battle.StageIndex = StageIndex::guildWar;
  // The tower is read from the stored attack deck, not from a parameter. StartWarBattle must
  // therefore have put it there before it calls this.
  battle.DungeonSN = account.sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack)->aSlotTowerID[0];
  battle.nParam1 = target.nCSN;
  // The battle and the stage decks get a clone each, so that neither hangs on the caller's local
  // deck or on the other.
  battle.sLastDeckData = deck.Clone();
  account.sCharacterData->mStageDeckData->SetData(deck.Clone());
}

/// Whom the player's interrupted attack holds is free.
void GiveUpAttack(Account& account, GuildPVPUserData& target) {
  // Does nothing when somebody else was the last attacker, so that another fighter's hold stays.
  // Otherwise the remembered battle and the hold are cleared first, and SettleLostAttacks runs on
  // the state without them. The attacker's name and number remain; a time of 0 is what frees the
  // target.
  if (target.nLastOtherAttakerCSN != Account::character) return;
  account.sLastBattleData->ClearData();
  target.nLastOtherAttackerBattleTime = 0;
  World::SettleLostAttacks(account);
}

void StartWarBattle(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  DeckData deck;
  deck.DecodeData(request);
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  const Ptr<GuildPVPDeckData> attack = me.mGuildPVPDeckData->GetData(DeckKey::warAttack);
  // The stored attack deck takes the hero from the same slot of the deck sent. The loop goes by
  // the size of the war deck, so aSlotHero must have at least as many slots.
  for (std::size_t slot = 0; slot < attack->aSlotHeroHSN.size(); ++slot)
    attack->aSlotHeroHSN[slot] = deck.aSlotHero[slot].nSlotHSN;
  attack->aSlotTowerID[0] = request.Decode4();
  const bool isResumed = request.Decode4() != 0;
  // Checked when Habits::warTargets is on. A target attacked at second 1000 is held until 1600: a
  // new attack at 1599 is refused, one at 1600 goes ahead. A resumed attack skips this, or the
  // player's own hold would shut him out.
  if (Habits::warTargets && !isResumed && Account::Now() < target->nLastOtherAttackerBattleTime)
    throw Refusal(targetHeld);
  // A resumed attack needs none left, since the count was dealt with when it first began.
  if (!isResumed && me.nGuildPVPAttackCount < 1) throw Refusal(noAttackLeft);
  if (!isResumed) {
    // With Habits::warAttacks on, the count is left alone at this point, though the check above
    // still needs at least 1.
    if (!Habits::warAttacks) --me.nGuildPVPAttackCount;
    // Closes an attack that the player left open on this same target. It has to come before
    // RememberAttack and the new hold, because it clears the remembered battle and the hold time.
    GiveUpAttack(account, *target);
  }
  RememberAttack(account, *target, deck);
  target->nLastOtherAttakerCSN = Account::character;
  target->sLastOtherUserName = account.sCharacterData->Name;
  // Runs for resumed attacks too, so resuming holds the target for another full 600 seconds.
  target->nLastOtherAttackerBattleTime = Account::Now() + heldSeconds;
  // The bool adds 1 when the attack is resumed and 0 when it is new, so the field counts returns,
  // not first starts.
  target->nLastOtherAttackerReTryCount += isResumed;
  answer(me)(*target);
}

void CancelCrash(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  SkipWar(request);
  // The hold is lifted before AdvanceWar, so that the war moves on with this attack already given
  // up.
  GiveUpAttack(account, *target);
  World::AdvanceWar(account);
  answer(*target);
}

// --- Defence

void Deck(Account& account, InPacket& request, OutPacket& answer) {
  const _tagGUILDPVPSTATUS phase = World::WarPhase(account);
  if (phase > READY) throw Refusal(notInWar);  // the defence that stands is fixed
  const auto deck = Make<GuildPVPDeckData>();
  deck->DecodeData(request);
  // A slot with 0 or less is empty. The lock keeps a placed hero from being sold or used up as
  // material. Heroes of the deck that is replaced keep theirs until the player unlocks them.
  for (const std::int32_t hsn : deck->aSlotHeroHSN)
    if (hsn > 0) account.Hero(hsn)->Lock = 1;
  account.sMyGuildPVPUserData->mGuildPVPDeckData->SetData(deck);
  // Comes after SetData, so that the player is armed when the new deck is already in his record.
  if (phase == READY) World::ArmPlayer(account);
  answer(*deck);
}

void TowerLevelUp(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t attack = 1;
  SkipWar(request);
  const std::int32_t type = request.Decode4(), slot = request.Decode4();
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  // A reference, so the new level lands in the field chosen here. A type other than 1 means the
  // towers of the defence.
  std::int32_t& level = type == attack ? me.nAttackTowerLevel : me.nTowerLevel1;
  // A level of 0 counts as 1: it pays the price of row 1 and goes straight to 2. A level without a
  // row is the top.
  const auto price = DataGuild_Guild_Tower_EnchantCost::Instance()->GetResource(std::max(level, 1));
  if (!price) throw Refusal(towerAtTop);
  // Paid before the level is written, so if Take throws, the tower stays as it was.
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::GUILDPOINT, price->excelData.guildtower_enchant_cost);
  level = std::max(level, 1) + 1;
  me.nTowerLevel2 = me.nTowerLevel1;  // the towers of a defence rise together
  answer.Encode4(type);
  answer.Encode4(slot);
  answer(me)(*cost);
}

// The handlers sit in an unnamed namespace, so this table is the way to them. A new handler needs
// a row here.
const Answers war = {{CI_EnterGuildPVP, EnterGuildPVP},
                     {CI_GuildPVP_Matching, Matching},
                     {CI_GuildPVP_Cancel_Matching, CancelMatching},
                     {CI_GuildPVP_Detail_UserInfo, DetailUserInfo},
                     {CI_Guild_PVP_Start, StartWarBattle},
                     {CI_GuildPVP_DeckData, Deck},
                     {CI_GuildPVP_Tower_LevelUp, TowerLevelUp},
                     {CI_GuildPVP_CancelCrash, CancelCrash},
                     {CI_GuildPVP_SyncData, SyncData, Answers::Begins::Nothing},
                     {CI_GuildPVP_ResultInfo, ResultInfo, Answers::Begins::Nothing},
                     {CI_GuildPVP_BattleRecord, BattleRecord, Answers::Begins::Nothing},
                     {CI_GuildPVP_Auto, Auto}};
}  // namespace

// Lets other answers use the two summaries, which the unnamed namespace hides. The rows are built
// anew at each call.
GuildPVPSimpleUserDatas MyFighters(const Account& account) { return Mine(account); }
GuildPVPSimpleUserDatas OtherFighters(const Account& account) { return Others(account); }
