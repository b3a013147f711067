/*
 * Shared steps for paying out a finished battle: giving items, drawing from drop groups, training
 * heroes, keeping their places and closing the battle. The functions hold no state of their own
 * and work on the account, while things and heroes won go into lists that the caller passes in.
 * EndBattle belongs at the end, since it clears the battle record from which a caller may still
 * have to pay.
 */
#include "standin/answers/results/Spoils.h"

#include <algorithm>

#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/HeroBook.h"
#include "net/records/ServerEvents.h"
#include "standin/world/Luck.h"

// The packet is just a buffer for encoding the result. Its bytes replace those of the previous
// battle in lastResult.
void Spoils::EndBattle(Account& account, const BattleResultData& result) {
  account.sLastBattleData->ClearData();
  OutPacket told(PacketProtocol::CI_Init);
  result.EncodeData(told);
  account.lastResult.assign(told.Written().begin(), told.Written().end());
}

/// With the books of training that run, and the event for experience: each adds what it has above 100 percent.
static std::int32_t BoostedExp(const Account& account, std::int32_t exp) {
  // Boosts add up instead of multiplying: a book of 150 and an event of 200 make 100 + 50 + 100 =
  // 250 percent. The sum is kept in 64 bits, and the final experience is capped at the largest
  // 32-bit number.
  std::int64_t percent = 100;
  for (const auto& [serial, held] : account.dInventoryDatas->Datas) {
    const auto item =
        held->ExpireTime > Account::Now() ? DataItem_Item::Instance()->GetResource(held->ItemID) : nullptr;
    if (item && item->excelData.system_efx == "Exp_boost") percent += item->excelData.system_efx_param[1] - 100;
  }
  if (const auto event = account.lGMEventDatas->GetData(_tagGMEVENT_TYPE::HERO_EXP)) percent += event->nValue1 - 100;
  return static_cast<std::int32_t>(std::min<std::int64_t>(exp * percent / 100, INT32_MAX));
}

Ptr<HeroDatas> Spoils::Train(Account& account, const BattleResultData& result, std::int32_t exp) {
  exp = BoostedExp(account, exp);
  const auto deck = Make<HeroDatas>();
  for (const EndGameHeroUnitData& slot : result.aMyHeroData->aUnitDatas) {
    // Heroes lent by friends, and those the account does not have, are left out.
    const Ptr<HeroData> hero = slot.nFriendCSN == 0 ? account.dHeroDatas->GetData(slot.nHSN) : nullptr;
    // A hero that the deck does not accept a second time is not trained twice.
    if (!hero || !deck->Datas.Add(hero->HSN, hero)) continue;
    const auto grade = DataMain_Grade::Instance()->GetResource(hero->StarGrade);
    const auto top = grade ? DataMain_HeroExp::Instance()->GetResource(grade->excelData.MaxLv) : nullptr;
    // A hero at the top level gains nothing but is already in the deck, so the answer still shows
    // it.
    if (!top || hero->Level >= grade->excelData.MaxLv) continue;
    // Experience stops at the total for the top level: with 950 of 1000, a gain of 80 adds 50. The
    // inner maximum keeps the clamp's upper bound from falling below 0.
    hero->Exp += std::clamp(exp, 0, std::max(0, top->listGrade[hero->StarGrade].nExp - hero->Exp));
    hero->Level = std::clamp(DataMain_HeroExp::Instance()->GetHeroLevelByExp(hero->StarGrade, hero->Exp), hero->Level,
                             grade->excelData.MaxLv);
    account.dHeroBookDatas->UpdateHeroBookData(*hero);
  }
  return deck;
}

void Spoils::Give(Account& account, _tagITEMID item, std::int32_t amount, ListInventoryDatas& things) {
  if (amount > 0) things.Datas.push_back(account.Give(item, amount));
}

void Spoils::Draw(Account& account, std::int32_t group, ListInventoryDatas& things, HeroDatas& heroes) {
  const auto rows = DataItem_Itemdrop::Instance()->GetResources(group);
  int chances = 0;
  for (const auto& row : rows) chances += row->excelData.probability;
  // Walks down the chances until the number turns negative: with 50, 30 and 20, a draw of 65
  // becomes 15, then -15, and the second row is given.
  int drawn = World::Luck().Range(0, chances);
  for (const auto& row : rows)
    if ((drawn -= row->excelData.probability) < 0)
      return account.Give(row->excelData.reward_itemidx, row->excelData.itemcount, things, heroes);
}

void Spoils::KeepPlaces(Account& account, std::int32_t stage, const std::string& slotOrder) {
  DeckDatas& decks = *account.sCharacterData->mStageDeckData;
  const Ptr<DeckData> deck = decks.GetDataByStageIndex(stage);
  deck->SetSlotOrders(slotOrder);
  decks.SetDataByStageIndex(stage, *deck);
}

void Spoils::SkipNumbers(InPacket& request, int count) {
  while (count-- > 0) request.Decode4();
}
