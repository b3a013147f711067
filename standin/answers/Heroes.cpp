#include <algorithm>

#include "data/hero/DataHero_SkillBase.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;

/// Takes away the heroes that the request names.
std::vector<std::int32_t> UseUp(Account& account, InPacket& request) {
  std::vector<std::int32_t> serials;
  request(serials);
  for (const std::int32_t hsn : serials) {
    account.Hero(hsn);
    account.dHeroDatas->DeleteData(hsn);
  }
  return serials;
}

void LevelUpHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  std::vector<std::int32_t> used = UseUp(account, request);
  request.Decode1();  // in the tutorial
  const auto levels = static_cast<std::int32_t>(used.size());
  hero->Level = std::min(hero->Level + levels, std::max(hero->Level, hero->GetMaxLevel()));
  answer (*hero) (*account.Take(_tagITEMID::SILVER, 100 * levels))(used);
  answer.Encode4(0);  // no big success
}

void HeroSkillLevelUp(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  std::vector<std::int32_t> used = UseUp(account, request), before, after;
  auto left = used.size();
  for (std::int32_t& id : hero->SkillID) {
    const auto level = [&id] {
      const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
      return skill ? skill->excelData.skill_lv : 0;
    };
    before.push_back(level());
    for (; left > 0; --left) {
      const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
      if (!skill || skill->excelData.nextskill == id || skill->excelData.nextskill == 0) break;
      id = skill->excelData.nextskill;
    }
    after.push_back(level());
  }
  answer (*hero) (*account.Take(_tagITEMID::SILVER, 1000))(used)(before)(after);
}

void HeroLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  hero->Lock = request.Decode4();
  answer.Encode4(hero->HSN);
  answer.Encode4(hero->Lock);
}

void ChangeDefenderHero(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t defender = request.Decode4(), lobby = request.Decode4();
  if (defender > 0) account.sCharacterData->DefenderHero = account.Hero(defender)->HSN;
  answer.Encode4(defender);
  answer.Encode4(lobby);
}

void AwakenHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  request.Decode4();  // whether it is the leader
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::SILVER, 5000);
  InventoryDatas costs;
  costs.Datas.Set(cost->ISN, cost);
  hero->Awaken = 1;
  hero->HeroCostume = std::max(hero->HeroCostume, 1);
  answer.Encode4(hero->HSN);
  answer(costs);
}

void CostumeHero(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  hero->HeroCostume = request.Decode4();
  request.Decode4();  // whether it is the leader
  answer.Encode4(hero->HSN);
  answer.Encode4(hero->HeroCostume);
}

void Enlarge(Account& account, std::int32_t& limit, OutPacket& answer) {
  const Ptr<InventoryData> cost = account.Take(_tagITEMID::GEM, 10);
  limit += 5;
  answer.Encode4(limit);
  answer(*cost);
}
void UpgradeHeroSlot(Account& account, InPacket&, OutPacket& answer) {
  Enlarge(account, account.sCharacterData->HeroInventorySlotLimitCount, answer);
}
void UpgradeHeroStorageSlot(Account& account, InPacket&, OutPacket& answer) {
  Enlarge(account, account.sCharacterData->HeroStorageSlotLimitCount, answer);
}

void GetHeroStorage(Account& account, InPacket&, OutPacket& answer) { answer(*account.dHeroStorageDatas); }

/// Whoever is asked about has the heroes that the player has.
void HeroDataInfo(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t owner = request.Decode4();
  HeroData hero = *account.Hero(request.Decode4());
  hero.UserCSN = owner;
  HeroAccountStat stat = *account.sMyHeroAccountStat;
  stat.nCSN = owner;
  const Ptr<HeroCostumeDatas> costumes = account.dMyHeroCostumeListDatas->GetData(hero.HeroID);
  answer(hero)(stat)(costumes ? *costumes : *Make<HeroCostumeDatas>());
}

const Answers heroes = {{CI_LevelUpHero, LevelUpHero},
                        {CI_HeroSkillLevelUp, HeroSkillLevelUp},
                        {CI_HeroLock, HeroLock},
                        {CI_ChangeDefenderHero, ChangeDefenderHero},
                        {CI_AwakenHero, AwakenHero},
                        {CI_CostumeHero, CostumeHero},
                        {CI_UpgradeHeroSlot, UpgradeHeroSlot},
                        {CI_UpgradeHeroStorageSlot, UpgradeHeroStorageSlot},
                        {CI_GetHeroStorage, GetHeroStorage},
                        {CI_HeroDataInfo, HeroDataInfo}};
}  // namespace
