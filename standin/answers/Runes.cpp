#include "data/item/DataItem_Item.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"

namespace {
using namespace PacketProtocol;

constexpr std::int32_t highestLevel = 15;

Ptr<InventoryData> ThingOf(const Account& account, std::int32_t isn) {
  const Ptr<InventoryData>* thing = account.dInventoryDatas->Datas.Find(isn);
  if (!thing || (*thing)->sRuneData->ISN == 0) throw Refusal(notPossible);
  return *thing;
}
Ptr<RuneData> RuneOf(const HeroData& hero, std::int32_t slot) {
  const Ptr<RuneData>* rune = hero.dRuneDatas->Datas.Find(slot);
  if (!rune) throw Refusal(notPossible);
  return *rune;
}

// --- Worn

Ptr<InventoryData> TakeOff(Account& account, HeroData& hero, std::int32_t slot) {
  const auto thing = Make<InventoryData>();
  thing->sRuneData = RuneOf(hero, slot);
  thing->ISN = thing->sRuneData->ISN;
  thing->ItemID = thing->sRuneData->ItemID;
  thing->Amount = 1;
  hero.dRuneDatas->Datas.Remove(slot);
  account.dInventoryDatas->Datas.Set(thing->ISN, thing);
  return thing;
}
Ptr<InventoryData> PutOn(Account& account, HeroData& hero, std::int32_t isn) {
  const Ptr<InventoryData> thing = ThingOf(account, isn);
  if (hero.dRuneDatas->Datas.Has(thing->sRuneData->RuneSlot)) throw Refusal(notPossible);
  hero.dRuneDatas->Datas.Set(thing->sRuneData->RuneSlot, thing->sRuneData);
  account.dInventoryDatas->Datas.Remove(isn);
  return thing;
}

void RuneEquip(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const Ptr<InventoryData> thing = PutOn(account, *hero, request.Decode4());
  request.Decode4();  // what it is
  request.Decode1();  // in the tutorial
  request.Decode1();  // for an advanced player
  answer (*thing)(*hero);
  answer.Encode4(0);
}
void RuneUnEquip(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t isn = request.Decode4();
  request.Decode4();  // what it is
  std::int32_t slot = 0;
  for (const auto& [place, rune] : hero->dRuneDatas->Datas)
    if (rune->ISN == isn) slot = place;
  answer (*account.Take(_tagITEMID::SILVER, 1000)) (*TakeOff(account, *hero, slot))(*hero);
}
void RuneEquipAll(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  request.Decode1();  // for an advanced player
  InventoryDatas taken, worn;
  for (std::int32_t slot = 1; slot <= 6; ++slot) {
    const std::int32_t isn = request.Decode4();
    const Ptr<RuneData>* now = hero->dRuneDatas->Datas.Find(slot);
    if (isn == 0 || (now && (*now)->ISN == isn)) continue;
    if (now) {
      const Ptr<InventoryData> thing = TakeOff(account, *hero, slot);
      taken.Datas.Set(thing->ISN, thing);
    }
    worn.Datas.Set(isn, PutOn(account, *hero, isn));
  }
  answer (*hero) (*account.Take(_tagITEMID::SILVER, 1000 * taken.Datas.Count()))(taken)(worn);
}

// --- Improved. From some level on every other attempt fails, for its price all the same

/// True: the rune has risen.
bool Upgrade(Account& account, RuneData& rune, Ptr<InventoryData>& price) {
  constexpr std::int32_t safe = 9;
  if (rune.RuneLevel >= highestLevel) throw Refusal(notPossible);
  price = account.Take(_tagITEMID::SILVER, 100 * (rune.RuneLevel + 1));
  if (rune.RuneLevel >= safe && ++account.riskyUpgrades % 2 == 1) return false;
  ++rune.RuneLevel;
  return true;
}
void HeroRuneUpgrade(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  Ptr<InventoryData> price;
  answer.Encode4(Upgrade(account, *RuneOf(*hero, slot), price));
  answer.Encode4(slot);
  answer (*price)(*hero);
}
void InventoryRuneUpgrade(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  Ptr<InventoryData> price;
  answer.Encode4(Upgrade(account, *thing->sRuneData, price));
  answer (*price)(*thing);
}

void HeroRuneLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  RuneOf(*hero, slot)->RuneLock ^= 1;
  answer(*hero);
  answer.Encode4(slot);
}
void InventoryRuneLock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  thing->sRuneData->RuneLock ^= 1;
  answer(*thing);
}

/// Writes what it took. A converted option becomes that of the scroll.
void ChangeOption(Account& account, RuneData& rune, InPacket& request, OutPacket& answer, bool isConverted) {
  const std::int32_t scroll = request.Decode4(), slot = request.Decode4();
  const Ptr<RuneOptionData>* option = rune.dRuneOptionDatas->Datas.Find(slot);
  const auto row = DataItem_Item::Instance()->GetResource(scroll);
  if (!option || !row) throw Refusal(notPossible);
  answer (*account.Take(_tagITEMID::SILVER, 1000))(*account.Take(scroll, 1));
  if (isConverted) {
    rune.RuneConvertSlot = slot;
    (*option)->OptionID = row->excelData.system_efx_param[1];
    (*option)->AmplifyValue = 0;
  } else {
    (*option)->AmplifyValue += row->excelData.system_efx_param[2];
  }
}
void ChangeThing(Account& account, InPacket& request, OutPacket& answer, bool isConverted) {
  const Ptr<InventoryData> thing = ThingOf(account, request.Decode4());
  ChangeOption(account, *thing->sRuneData, request, answer, isConverted);
  answer(*thing);
}
void ChangeWorn(Account& account, InPacket& request, OutPacket& answer, bool isConverted) {
  const Ptr<HeroData> hero = account.Hero(request.Decode4());
  const std::int32_t slot = request.Decode4();
  answer.Encode4(slot);
  ChangeOption(account, *RuneOf(*hero, slot), request, answer, isConverted);
  answer(*hero);
}
void InventoryRuneAmplify(Account& account, InPacket& request, OutPacket& answer) {
  ChangeThing(account, request, answer, false);
}
void InventoryRuneConvert(Account& account, InPacket& request, OutPacket& answer) {
  ChangeThing(account, request, answer, true);
}
void HeroRuneAmplify(Account& account, InPacket& request, OutPacket& answer) {
  ChangeWorn(account, request, answer, false);
}
void HeroRuneConvert(Account& account, InPacket& request, OutPacket& answer) {
  ChangeWorn(account, request, answer, true);
}

const Answers runes = {{CI_RuneEquip, RuneEquip},
                       {CI_RuneUnEquip, RuneUnEquip},
                       {CI_RuneEquipAll, RuneEquipAll},
                       {CI_HeroRuneUpgrade, HeroRuneUpgrade},
                       {CI_InventoryRuneUpgrade, InventoryRuneUpgrade},
                       {CI_HeroRuneLock, HeroRuneLock},
                       {CI_InventoryRuneLock, InventoryRuneLock},
                       {CI_InventoryRuneAmplify, InventoryRuneAmplify},
                       {CI_InventoryRuneConvert, InventoryRuneConvert},
                       {CI_HeroRuneAmplify, HeroRuneAmplify},
                       {CI_HeroRuneConvert, HeroRuneConvert}};
}  // namespace
