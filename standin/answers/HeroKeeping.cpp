// Heroes that leave the player's list: sold, stored, or sent to train.
#include "net/requests/HeroKeeping.h"

#include <algorithm>
#include <set>

#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_PlayerLv.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"

namespace {
using Net::HeroPlace;

void SellHeroes(Account& account, InPacket& request, OutPacket& answer) {
  std::vector<std::int32_t> serials;
  request(serials);
  std::int32_t price = 0;
  // The set drops repeated numbers, so a hero named twice is paid for once. One hero that is
  // locked, on a mission or the defender stops the whole sale, and since nothing is deleted until
  // the loop is over, none is lost.
  for (const std::int32_t hsn : std::set(serials.begin(), serials.end())) {
    const Ptr<HeroData> hero = account.Hero(hsn);
    if (hero->Lock > 0 || hero->RequestMissionStatus > 0 || hsn == account.sCharacterData->DefenderHero)
      throw Refusal(notPossible);
    // A grade without a row adds nothing to the price, yet the hero still goes.
    if (const auto grade = DataMain_Grade::Instance()->GetResource(hero->StarGrade)) price += grade->excelData.Price;
  }
  account.dHeroDatas->DeleteData(serials);
  answer(*account.Give(_tagITEMID::SILVER, price));
  answer(serials);
}

/// Between the player's own heroes and a place with so many slots.
void MoveHeroes(Account& account, HeroDatas& there, std::int32_t slotsThere, bool isOpen, InPacket& request,
                OutPacket& answer) {
  const std::int32_t direction = request.Decode4();
  HeroDatas named, moved;
  request(named);
  // Any direction but Owned sends heroes away, so `from` and `to` are chosen once here and the
  // rest works for both ways.
  const bool comesBack = static_cast<HeroPlace>(direction) == HeroPlace::Owned;
  HeroDatas &from = comesBack ? there : *account.dHeroDatas, &to = comesBack ? *account.dHeroDatas : there;
  const std::int32_t slots = comesBack ? account.sCharacterData->HeroInventorySlotLimitCount : slotsThere;
  // Room is checked for the whole group: with 48 of 50 slots taken, two heroes fit and three are
  // refused.
  if (!isOpen || to.Datas.Count() + named.Datas.Count() > slots) throw Refusal(notPossible);
  // Looks up and checks every hero before one is moved, so a refusal halfway leaves both places as
  // they were. What the client sent serves as a list of serial numbers; the hero that moves is the
  // account's own record.
  for (const auto& [hsn, asSent] : named.Datas) {
    const Ptr<HeroData>* hero = from.Datas.Find(hsn);
    if (!hero) throw Refusal(notPossible);
    const bool isNeeded = hsn == account.sCharacterData->DefenderHero || (*hero)->RequestMissionStatus > 0;
    // The defender and heroes on a mission can't be sent away. Coming back is not held up by this.
    if (!comesBack && isNeeded) throw Refusal(notPossible);
    moved.Datas.Set(hsn, *hero);
  }
  // Goes over `moved` and not over `from`, which loses entries inside the loop.
  for (const auto& [hsn, hero] : moved.Datas) {
    from.Datas.Remove(hsn);
    to.Datas.Set(hsn, hero);
  }
  answer.Encode4(direction);
  answer(moved);
}

void UseHeroStorage(Account& account, InPacket& request, OutPacket& answer) {
  // The storage counts as open at any time; its slot limit alone decides. While that limit is 0,
  // any hero sent there is refused.
  MoveHeroes(account, *account.dHeroStorageDatas, account.sCharacterData->HeroStorageSlotLimitCount, true, request,
             answer);
}

stResData_PlayerLv TrainerOf(const Account& account) {
  // The trainer's slots, price and experience go by the player's level, which is worked out from
  // his experience. Without a row a default one stands in.
  const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(account.sCharacterData->PlayerExp);
  return level ? level->excelData : stResData_PlayerLv();
}
// The stored time is the end of the training, and at that very second it is over.
bool IsTraining(const Account& account) { return Account::Now() < account.sCharacterData->HeroTrainnigCoolTime; }

void GetHeroTrainning(Account& account, InPacket&, OutPacket& answer) { answer(*account.dHeroTrainningDatas); }

void UseHeroTrainning(Account& account, InPacket& request, OutPacket& answer) {
  // While training runs, the place is shut in both directions. StartHeroTrainning relies on this,
  // since it gives the experience in advance.
  MoveHeroes(account, *account.dHeroTrainningDatas, TrainerOf(account).TrainerSlot, !IsTraining(account), request,
             answer);
}

/// The experience is given at once: nobody leaves before the end.
void StartHeroTrainning(Account& account, InPacket&, OutPacket& answer) {
  HeroDatas& roster = *account.dHeroTrainningDatas;
  if (IsTraining(account) || roster.Datas.Empty()) throw Refusal(notPossible);
  const stResData_PlayerLv trainer = TrainerOf(account);
  // The price is per hero: at 5 AP each, three heroes cost 15. It is taken before any of them
  // gains experience.
  answer(*account.Take(_tagITEMID::AP, trainer.TrainerAP * roster.Datas.Count()));
  for (const auto& [hsn, hero] : roster.Datas) {
    // Experience stops at the hero's maximum, and the level is worked out from the capped value,
    // then held to the maximum level. The hero book is updated last, so that it sees both.
    hero->Exp = std::min(hero->Exp + trainer.TrainerEXP, hero->GetMaxExp());
    hero->Level =
        std::min(DataMain_HeroExp::Instance()->GetHeroLevelByExp(hero->StarGrade, hero->Exp), hero->GetMaxLevel());
    account.dHeroBookDatas->UpdateHeroBookData(*hero);
  }
  // A reference into the character record. Once it is set, IsTraining holds, and neither a second
  // start nor a move gets through until then.
  std::int32_t& end = account.sCharacterData->HeroTrainnigCoolTime;
  end = Account::Now() + DataMain_Config::GetConfigInt("c_training_time");
  answer.Encode4(end);
  answer(roster);
}

const Answers heroKeeping = {{PacketProtocol::CI_SellHero, SellHeroes, Answers::Begins::Flag},
                             {PacketProtocol::CI_UseHeroStorage, UseHeroStorage},
                             {PacketProtocol::CI_GetHeroTrainning, GetHeroTrainning},
                             {PacketProtocol::CI_UseHeroTrainning, UseHeroTrainning},
                             {PacketProtocol::CI_StartHeroTrainning, StartHeroTrainning}};
}  // namespace
