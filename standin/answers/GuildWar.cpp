#include "net/records/GuildWar.h"

#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/answers/GuildWar.h"

namespace {
using namespace PacketProtocol;

constexpr std::int32_t noOpponent = 22227, notInWar = 22215, noAttackLeft = 29001;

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
GuildPVPSimpleUserDatas Mine(const Account& account) {
  return Summary(account.sMyGuildPVPUserData->nCSN == 0
                     ? std::vector<Ptr<GuildPVPUserData>>{}
                     : std::vector<Ptr<GuildPVPUserData>>{account.sMyGuildPVPUserData});
}
GuildPVPSimpleUserDatas Others(const Account& account) { return Summary(account.lOtherGuildPVPUserDatas->Datas); }

Ptr<GuildPVPUserData> Fighter(const GuildPVPGuildData& guild, std::int32_t csn, const std::string& name) {
  const auto fighter = Make<GuildPVPUserData>();
  fighter->nSN = fighter->nCSN = csn;
  fighter->nGuildSN = guild.nGuildSN;
  fighter->nGuildWarKey = guild.nGuildWarKey;
  fighter->sUserName = name;
  fighter->sGuildName = guild.sGuildName;
  fighter->nGuildPVPAttackCount = DataMain_Config::GetConfigInt("c_guildwar_attackcount");
  fighter->nAllTotalHPGauge = fighter->nTowerHP1 = fighter->nTowerHP2 = 100;
  fighter->nAttackTowerLevel = fighter->nTowerLevel1 = fighter->nTowerLevel2 = 1;
  return fighter;
}

/// Everybody on the other side has the heroes that the player has.
void Arm(const Account& account, GuildPVPUserData& fighter) {
  constexpr std::int32_t defence = 70003;
  const Ptr<GuildPVPDeckData> deck = fighter.mGuildPVPDeckData->GetData(defence);
  deck->nCSN = fighter.nCSN;
  std::size_t slot = 0;
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) {
    if (slot == deck->aSlotHeroHSN.size()) break;
    const auto armed = Make<GuildPVPHeroData>();
    armed->nHSN = deck->aSlotHeroHSN[slot++] = hsn;
    armed->sHeroData = hero->Clone();
    armed->sHeroData->UserCSN = fighter.nCSN;
    armed->nRemainHP = 100;
    fighter.sHeroData->Datas.Set(hsn, armed);
    if (fighter.nLeaderHeroIndex == 0) fighter.nLeaderHeroIndex = hero->HeroID;
  }
}

/// The first guild there is accepts the war, which has been prepared already: both sides may attack at once.
void Begin(Account& account) {
  if (account.mRecommendGuildData->Datas.Count() == 0) throw Refusal(noOpponent);
  const GuildData& guild = *account.sGuildData;
  const GuildData& opponent = *(*account.mRecommendGuildData->Datas.begin()).second;
  GuildPVPGuildData &mine = *account.sMyGuildPVPGuildData, &other = *account.sOtherGuildPVPGuildData;
  mine = other = {};
  mine.nGuildSN = other.nOtherGuildSN = guild.GuildSN;
  other.nGuildSN = mine.nOtherGuildSN = opponent.GuildSN;
  mine.nGuildWarKey = other.nOtherGuildWarKey = account.NewSerial();
  other.nGuildWarKey = mine.nOtherGuildWarKey = account.NewSerial();
  mine.sGuildName = other.sOtherGuildName = guild.GuildName;
  other.sGuildName = mine.sOtherGuildName = opponent.GuildName;
  mine.tStartTime = other.tStartTime = Account::Now() - DataMain_Config::GetConfigInt("c_guildwar_readytime") -
                                       DataMain_Config::GetConfigInt("c_guildwar_calctime") - 1;

  const Ptr<GuildPVPDeckDatas> decks = account.sMyGuildPVPUserData->mGuildPVPDeckData;
  account.sMyGuildPVPUserData = Fighter(mine, Account::character, account.sCharacterData->Name);
  account.sMyGuildPVPUserData->mGuildPVPDeckData = decks;
  account.lOtherGuildPVPUserDatas->Datas.clear();
  for (const auto& [csn, member] : opponent.dMemberDatas->Datas) {
    const Ptr<GuildPVPUserData> fighter = Fighter(other, csn, member->Name);
    Arm(account, *fighter);
    account.lOtherGuildPVPUserDatas->Datas.push_back(fighter);
  }
  mine.nEnterUserCount = 1;
  other.nEnterUserCount = static_cast<std::int32_t>(account.lOtherGuildPVPUserDatas->Datas.size());
}

Ptr<GuildPVPUserData> Target(Account& account, std::int32_t csn) {
  if (csn == Account::character) return account.sMyGuildPVPUserData;
  const Ptr<GuildPVPUserData> target = account.lOtherGuildPVPUserDatas->GetData(csn);
  if (!target) throw Refusal(notInWar);
  return target;
}

// --- The war

void EnterGuildPVP(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t remaining = 0;
  const auto phase =
      UtilFunction::GetGuildPVPStatus(*account.sMyGuildPVPGuildData, *account.sMyGuildPVPMatchData, remaining);
  answer.Encode4(phase);
  answer (*account.sMyGuildPVPUserData) (*account.sMyGuildPVPGuildData)(*account.sMyGuildPVPMatchData);
  if (phase < READY || phase == WAR_CALCULATE_WAIT) {
    GuildPVPGuildDatas before;
    answer(before);
    answer.Encode4(1);  // the guild's rank
  }
  if (phase < READY) return;
  GuildPVPSimpleUserDatas mine = Mine(account), others = Others(account);
  answer(mine) (*account.sOtherGuildPVPGuildData)(others);
}

void Matching(Account& account, InPacket&, OutPacket& answer) {
  Begin(account);
  answer.Encode4(1);  // found
  answer.Encode4(account.sMyGuildPVPGuildData->nGuildSN);
  answer.Encode4(account.sMyGuildPVPGuildData->nGuildWarKey);
}

void CancelMatching(Account& account, InPacket&, OutPacket& answer) {
  account.sMyGuildPVPMatchData->tCreateTime = 0;
  account.sMyGuildPVPMatchData->nCancelTime = Account::Now();
  answer(*account.sMyGuildPVPMatchData);
}

void Auto(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  account.sGuildData->GuildPVPAuto = request.Decode4();
  answer.Encode4(account.sGuildData->GuildPVPAuto);
}

void SkipWar(InPacket& request) {
  request.Decode4();  // the guild and its war: there is only one
  request.Decode4();
}
void SyncData(Account& account, InPacket& request, OutPacket& answer) {
  SkipWar(request);
  GuildPVPSimpleUserDatas mine = Mine(account), others = Others(account);
  answer (*account.sMyGuildPVPUserData) (*account.sMyGuildPVPMatchData)(*account.sMyGuildPVPGuildData);
  answer (*account.sOtherGuildPVPGuildData)(mine)(others);
}
void ResultInfo(Account& account, InPacket& request, OutPacket& answer) {
  SkipWar(request);
  answer (*account.sMyGuildPVPGuildData)(*account.sOtherGuildPVPGuildData);
}
void BattleRecord(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(request.Decode4());
  SkipWar(request);
  answer(*account.lGuildPVPBattleRecordDatas);
}

// --- Attack

void DetailUserInfo(Account& account, InPacket& request, OutPacket& answer) {
  SkipWar(request);
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  answer(*target);
  answer.Encode4(request.Decode4());
  request.Decode4();  // a member of the player's guild
  HeroDatas heroes;
  for (const auto& [hsn, hero] : target->sHeroData->Datas) heroes.Datas.Set(hsn, hero->sHeroData);
  answer.Encode4(1);  // heroes follow
  GuildPVPUserResultDatas attacks;
  for (const Ptr<GuildPVPUserResultData>& attack : account.lGuildPVPBattleRecordDatas->Datas)
    if (attack->nOtherCSN == target->nCSN) attacks.Datas.push_back(attack);
  HeroAccountStat stat = *account.sMyHeroAccountStat;
  stat.nCSN = target->nCSN;
  HeroCostumeListDatas costumes = *account.dMyHeroCostumeListDatas;
  costumes.CSN = target->nCSN;
  answer(heroes)(attacks)(stat)(costumes);
}

void StartWarBattle(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  DeckData deck;
  deck.DecodeData(request);
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  const Ptr<GuildPVPDeckData> attack = me.mGuildPVPDeckData->GetData(deck.nKey);
  for (std::size_t slot = 0; slot < attack->aSlotHeroHSN.size(); ++slot)
    attack->aSlotHeroHSN[slot] = deck.aSlotHero[slot].nSlotHSN;
  attack->aSlotTowerID[0] = request.Decode4();
  const bool isResumed = request.Decode4() != 0;
  if (!isResumed && me.nGuildPVPAttackCount-- < 1) throw Refusal(noAttackLeft);
  target->nLastOtherAttakerCSN = Account::character;
  target->sLastOtherUserName = account.sCharacterData->Name;
  target->nLastOtherAttackerBattleTime = Account::Now();
  target->nLastOtherAttackerReTryCount += isResumed;
  answer(me)(*target);
}

void CancelCrash(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildPVPUserData> target = Target(account, request.Decode4());
  SkipWar(request);
  target->nLastOtherAttakerCSN = target->nLastOtherAttackerBattleTime = target->nLastOtherAttackerReTryCount = 0;
  target->sLastOtherUserName.clear();
  answer(*target);
}

// --- Defence

void Deck(Account& account, InPacket& request, OutPacket& answer) {
  const auto deck = Make<GuildPVPDeckData>();
  deck->DecodeData(request);
  for (const std::int32_t hsn : deck->aSlotHeroHSN)
    if (hsn > 0) account.Hero(hsn)->Lock = 1;
  account.sMyGuildPVPUserData->mGuildPVPDeckData->SetData(deck);
  answer(*deck);
}

void TowerLevelUp(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t attack = 1;
  SkipWar(request);
  const std::int32_t type = request.Decode4(), slot = request.Decode4();
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, 1000);
  GuildPVPUserData& me = *account.sMyGuildPVPUserData;
  ++(type == attack ? me.nAttackTowerLevel : slot <= 1 ? me.nTowerLevel1 : me.nTowerLevel2);
  answer.Encode4(type);
  answer.Encode4(slot);
  answer(me)(*cost);
}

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

GuildPVPSimpleUserDatas MyFighters(const Account& account) { return Mine(account); }
GuildPVPSimpleUserDatas OtherFighters(const Account& account) { return Others(account); }
