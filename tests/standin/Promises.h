#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <map>
#include <set>
#include <vector>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Values.h"
#include "net/requests/Requests.h"
#include "standin/Answers.h"
#include "standin/world/GuildWorld.h"
#include "support/ServerHarness.h"

/// What the promises of the screens are held against.
namespace PromiseTests {
using namespace PacketProtocol;

// Cast to plain numbers because Things is keyed by them. conquestPoints doesn't come from the
// enum; it is the key under which Held files the guild's conquest points.
constexpr std::int32_t silver = static_cast<std::int32_t>(_tagITEMID::SILVER),
                       actionPoints = static_cast<std::int32_t>(_tagITEMID::AP),
                       crystals = static_cast<std::int32_t>(_tagITEMID::GEM),
                       honour = static_cast<std::int32_t>(_tagITEMID::HONORPOINT),
                       experience = static_cast<std::int32_t>(_tagITEMID::PLAYEREXP),
                       guildPoints = static_cast<std::int32_t>(_tagITEMID::GUILDPOINT),
                       guildExp = static_cast<std::int32_t>(_tagITEMID::GUILDEXP), conquestPoints = 5;

using Things = std::map<std::int32_t, std::int64_t>;  // by item; a hero has his number below 0
using OneOf = std::set<std::int32_t>;                 // the same; nobody tells which will come, nor how many

// An item with the hero effect is keyed by the negated second parameter: 12 there gives -12, which
// is also what Held counts for a hero whose HeroID is 12. An item without a resource keeps its own
// number.
inline std::int32_t KeyOf(std::int32_t itemID) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  return item && item->excelData.system_efx == "Cash_hero" ? -item->excelData.system_efx_param[1] : itemID;
}
// Ignores numbers and amounts of 0 or less, so no entry of 0 gets in by this way; Expect compares
// whole maps, where such an entry would count as a difference. Repeated items add up: 30 and then
// 20 make 50.
inline void Add(Things& things, std::int32_t itemID, std::int32_t amount) {
  if (itemID > 0 && amount > 0) things[KeyOf(itemID)] += amount;
}

inline Things Held(const Account& account) {
  Things things;
  for (const auto& [serial, entry] : account.dInventoryDatas->Datas) {
    const auto item = DataItem_Item::Instance()->GetResource(entry->ItemID);
    const bool isRune = item && item->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE);
    // The item's type and the entry's rune data must agree, whichever of the two says rune.
    EXPECT_EQ(isRune, entry->sRuneData->ISN != 0) << entry->ItemID << " is half a rune";
    things[entry->ItemID] += entry->Amount;
  }
  // Heroes have no amount, so each one owned counts 1; two of the same HeroID make 2.
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) ++things[-hero->HeroID];
  using enum _tagITEMID;
  // These are counted through the account, on top of whatever the inventory loop found under the
  // same number.
  for (const _tagITEMID counter : {AP, ARENA_TICKET, PLAYEREXP, GUILDEXP, GUILD_DUNGEON_SCORE})
    things[static_cast<std::int32_t>(counter)] += account.Amount(counter);
  things[conquestPoints] += account.sGuildData->GuildConquestPoint;
  return things;
}

inline std::int64_t AmountOf(std::int32_t item, const Things& things) {
  const auto found = things.find(item);
  return found == things.end() ? 0 : found->second;
}

/// What has come since; what is gone was the price.
inline Things Gained(const Things& before, const Account& account) {
  Things gained;
  // Compares net amounts: if a deed costs 30 of something and brings 50 of it, 20 is gained. What
  // shrank or stayed equal gets no entry.
  for (const auto& [item, amount] : Held(account))
    if (const std::int64_t more = amount - AmountOf(item, before); more > 0) gained[item] = more;
  return gained;
}

// Goes through KeyOf so that a hero in the drop table can be found among the gains.
inline OneOf DropsOf(std::int32_t group) {
  OneOf drops;
  for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(group))
    drops.insert(KeyOf(drop->excelData.reward_itemidx));
  return drops;
}

/// What the server answers, without a line in between.
template <class... Fields>
InPacket AnswerTo(Account& account, ECLIENTINTER request, const Fields&... fields) {
  // The request is written and read back as a real packet, so its encoding is tested along with
  // the handler. Decode2 takes off what stands in front of the fields, here and on the answer. The
  // request must be one that Answers knows.
  const OutPacket asked = Net::Request(request, fields...);
  OutPacket answer(request);
  InPacket read({asked.Written().begin(), asked.Written().end()});
  read.Decode2();
  Answers::Find(request)->answer(account, read, answer);
  InPacket told({answer.Written().begin(), answer.Written().end()});
  told.Decode2();
  return told;
}

/// False: it was refused.
template <class... Fields>
bool Ask(Account& account, ECLIENTINTER request, const Fields&... fields) {
  // Only a Refusal counts as a no; any other exception passes through to the test.
  try {
    AnswerTo(account, request, fields...);
    return true;
  } catch (const Refusal&) {
    return false;
  }
}

struct Promises : testing::Test {
  Promises() {
    account.Give(experience, 50'000'000);  // a level more would bring action points
    account.sTicketData->AP = 1000;
    won->eResult = _tagGAME_RESULT_TYPE::WIN;
  }
  /// `deed` must be granted, and bring just that, with something out of each of `draws`.
  void Expect(const std::string& name, const Things& promised, const std::function<bool()>& deed,
              const std::vector<OneOf>& draws = {}) {
    SCOPED_TRACE(name);
    const Things before = Held(account);
    // A refused deed ends the check here without a failure and without counting as kept. TearDown
    // then fails the test if no deed at all was granted.
    if (!deed()) return;
    ++kept;
    Things gained = Gained(before, account);
    // Drawn means more than promised: with 100 silver promised and 150 gained, silver was drawn;
    // with just 100 it was not.
    const auto isDrawn = [&](std::int32_t item) { return AmountOf(item, gained) > AmountOf(item, promised); };
    OneOf drawn;
    // All draws are looked at before gained is changed, because isDrawn reads it and two draws may
    // share an item. An empty draw fails, as nothing can come out of it.
    for (const OneOf& draw : draws) {
      EXPECT_TRUE(std::ranges::any_of(draw, isDrawn)) << "nothing of " << testing::PrintToString(draw);
      std::ranges::copy_if(draw, std::inserter(drawn, drawn.end()), isDrawn);
    }
    // Sets drawn items back to the promised amount, so that only the rest is compared. In the
    // example 150 becomes 100; an item that wasn't promised is erased, as an entry of 0 would
    // break the equality.
    for (const std::int32_t item : drawn)
      if ((gained[item] = AmountOf(item, promised)) == 0) gained.erase(item);
    EXPECT_EQ(gained, promised);
  }
  /// What enemies carry comes too: it is told at the start.
  void ExpectOfStage(const std::string& name, std::int32_t stage, std::int32_t run, Things promised,
                     const std::vector<OneOf>& draws = {}) {
    // Filled up before each stage, so that earlier runs don't use up the action points. The start
    // comes before Expect takes its first picture, so its price stays out of the comparison.
    account.sTicketData->AP = 1000;
    EXPECT_TRUE(Ask(account, CI_StartExploreStage, stage, run, DeckData())) << name;
    Add(promised, crystals, account.sLastBattleData->RewardCrystal);
    Add(promised, actionPoints, account.sLastBattleData->RewardAP);
    // The result has to name the stage and run just started. won is shared by all calls of a test,
    // so both are set each time.
    won->nStageIndex = stage;
    won->nRID = run;
    Expect(name, promised, [&] { return Ask(account, CI_ExploreStageResult, *won, ValueDatas(), 0, 0, 0, ""); }, draws);
  }
  /// One by one: heroes don't come with the others.
  bool TakeMails() {
    // Works on a copy of the list, since taking a gift may change the account's own. Stops at the
    // first refusal; without mails the answer is true.
    const auto mails = account.lMailDatas->Datas;
    return std::ranges::all_of(mails, [this](const auto& mail) { return Ask(account, CI_MailTakeGift, mail->MailSN); });
  }
  void JoinGuild() {
    World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
    Ask(account, CI_MyGuildInfo);  // the day's attendance
  }
  void TearDown() override { EXPECT_GT(kept, 0) << "nothing was tried"; }

  /// Things that last some days are there or not.
  static void Forget(Account& account) {
    // Collects the serials first, because removing entries while walking through them would upset
    // the loop.
    std::vector<std::int32_t> timed;
    for (const auto& [serial, entry] : account.dInventoryDatas->Datas)
      if (entry->ExpireTime > 0) timed.push_back(serial);
    for (const std::int32_t serial : timed) account.dInventoryDatas->Datas.Remove(serial);
  }
  // Caps an item of the timed kind at 1: a promise of 7 becomes 1, while 7 of another kind stay 7.
  static void AddPromised(Things& things, std::int32_t itemID, std::int32_t amount) {
    const auto item = DataItem_Item::Instance()->GetResource(itemID);
    constexpr std::int32_t timed = 2;
    Add(things, itemID, item && item->excelData.limitType == timed ? std::min(amount, 1) : amount);
  }

  ServerHarness app;
  // Refers into app, so app has to be declared before it.
  Account& account = app.account;
  const Ptr<BattleResultData> won = Make<BattleResultData>();
  int kept = 0;
};
}  // namespace PromiseTests
