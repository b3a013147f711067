/*
 * Answers the two ways to get heroes: by summoning and by mixing others. HeroGacha takes the
 * payment, lets DrawHero pick and add the heroes one by one, and then counts the draws towards a
 * gift, by steps for gems and by a fixed interval for two of the scrolls. HeroMix matches the
 * heroes offered against a recipe and uses them up for a new one. Both check the request before
 * they take anything from the account.
 */
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/hero/MaterialHeroes.h"
#include "data/hero/SummonOdds.h"
#include "data/quest/DataQuest_Achievement.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/requests/Summon.h"
#include "standin/Answers.h"
#include "standin/world/Luck.h"
#include "standin/world/QuestLedger.h"

namespace SummonAnswers {
// An item of 0 means that there is no gift; HeroGacha tests for it.
struct Gift {
  std::int32_t item = 0, amount = 0;
};

bool IsFairy(std::int32_t heroID) { return UtilFunction::IsExceptionHero(heroID, true, true, true); }

/// Who can't fill a team yet is answered by somebody new who can fight, as the first lesson says, and as well as his
/// first heroes do.
void LeaveUselessOut(const Account& account, std::vector<SummonOdds::Grade>& grades) {
  constexpr int team = 6, firstStars = 3;
  // Every hero who isn't a fairy counts, also several of the same kind. From the sixth on, the
  // grades stay as they came.
  if (std::ranges::count_if(account.dHeroDatas->Datas, [](const auto& own) { return !IsFairy(own.second->HeroID); }) >=
      team)
    return;
  const auto isUseless = [&](const DataHero_HeroBase::Row& hero) {
    return IsFairy(hero->excelData.id) || std::ranges::any_of(account.dHeroDatas->Datas, [&](const auto& own) {
             return own.second->HeroID == hero->excelData.id;
           });
  };
  // The filter works on a copy, so the full grades are still there if nobody passes it.
  std::vector<SummonOdds::Grade> useful = grades;
  for (SummonOdds::Grade& grade : useful) std::erase_if(grade.heroes, isUseless);
  // Grades that have lost all their heroes go too, or their rates would still take part in the
  // draw.
  std::erase_if(useful, [](const SummonOdds::Grade& grade) {
    return grade.row->excelData.summon_grade < firstStars || grade.heroes.empty();
  });
  if (!useful.empty()) grades = useful;  // else he has all whom this summon brings
}

/// By the odds that the player is shown, once he has heroes for a whole team.
Ptr<HeroData> DrawHero(Account& account, std::vector<SummonOdds::Grade> grades, std::int32_t leastStars) {
  // The grades are passed by value because this narrows them for one draw. Each hero joins the
  // account at once, so within a call of ten the next draw already knows those before him.
  LeaveUselessOut(account, grades);
  std::erase_if(grades, [&](const auto& grade) { return grade.row->excelData.summon_grade < leastStars; });
  int weights = 0;
  for (const SummonOdds::Grade& grade : grades) weights += grade.row->excelData.Rate;
  // With rates of 700, 250 and 50, a draw of 720 passes the first grade, leaving 20, and falls
  // below zero in the second.
  int drawn = World::Luck().Range(0, weights);
  for (const SummonOdds::Grade& grade : grades) {
    // Once below zero the value stays there, so a grade without heroes hands its share to the next
    // one that has some. If none follows, the summon is refused.
    if ((drawn -= grade.row->excelData.Rate) >= 0 || grade.heroes.empty()) continue;
    const auto& hero =
        grade.heroes[static_cast<std::size_t>(World::Luck().Range(0, static_cast<int>(grade.heroes.size())))];
    // Looked up before AddHero, while the book still shows what the player knew. The mark is set
    // on a clone, so it is told once and not kept with the hero.
    const bool isNew = !account.dHeroBookDatas->Datas.Has(hero->excelData.id);
    const Ptr<HeroData> told = account.AddHero(hero->excelData.id, hero->excelData.stargrade)->Clone();
    told->isNewGet = isNew;
    return told;
  }
  throw Refusal(notPossible);
}

constexpr std::int32_t gemDraws = 890;  // a kind of quest
std::string GemDrawsKey() { return Net::GetQuestValueKey(gemDraws, 0, 0, 0, 0); }

/// Steps lie ten draws apart at least, so one request passes one at most.
Gift CountGemDraws(Account& account, std::int32_t draws) {
  const std::string key = GemDrawsKey();
  // Makes sure that the counter exists before it is dereferenced. The record's mere existence also
  // tells HeroGacha that the first call for gems is over.
  account.dOnceQuestValueDatas->AddData(key, 0);
  QuestValueData& counter = *account.dOnceQuestValueDatas->GetData(key);
  Gift gift;
  while (draws-- > 0) {
    // Draws are counted singly, because a step is found only at its exact number: ten draws from
    // 25 look at 26 to 35 and meet a step at 30.
    const auto step = DataQuest_Achievement::Instance()->GetResourceByRequire(gemDraws, ++counter.Count);
    if (!step) continue;
    gift = {step->excelData.rewarditem, step->excelData.count};
    counter.Flow = step->excelData.flow;
    // At the highest count the steps begin again from zero, and the draws still left count towards
    // the new round.
    if (counter.Count >= DataMain_Config::GetConfigInt("c_mileage_max_count")) counter.Count = counter.Flow = 0;
  }
  return gift;
}

Gift CountScrollDraws(Account& account, std::int32_t summonID, std::int32_t draws) {
  const std::string kind = summonID == Net::legendarySummon ? "legendary_4_5" : "lightdark_4_5";
  const std::int32_t every = DataMain_Config::GetConfigInt("c_summon_mileage_count_" + kind);
  account.dHeroDrawDatas->AddDrawCount(summonID, draws);
  // The count already includes these draws, so a remainder below draws means that a multiple was
  // reached: with every at 50, going from 48 to 53 leaves 3, less than 5, and brings the gift;
  // going from 40 to 45 doesn't. The test for every below 1 comes first and prevents a division by
  // zero.
  if (every < 1 || account.dHeroDrawDatas->GetData(summonID)->nDrawCount % every >= draws) return {};
  return {DataMain_Config::GetConfigInt("c_summon_mileage_reward_" + kind), 1};
}

void HeroGacha(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t summonID = request.Decode4(), draws = request.Decode4(), isByPassScroll = request.Decode4();
  const auto summon = DataMain_DrawStructure::Instance()->GetResource(summonID);
  const std::vector<SummonOdds::Grade> grades = SummonOdds::Of(SummonOdds::RateType(summonID));
  if (!summon || grades.empty() || draws < 1 || draws > 10) throw Refusal(notPossible);
  const std::int32_t cost = summon->excelData.resource1;
  // One pass scroll pays for the whole request, whatever the number of draws.
  const Ptr<InventoryData> spent =
      isByPassScroll ? account.Take(Net::passScroll, 1) : account.Take(cost, summon->excelData.count * draws);
  // This goes by what the summon costs, not by what was spent, so draws by pass scroll count
  // towards the same gifts.
  const bool isForGems = cost == static_cast<std::int32_t>(_tagITEMID::GEM);
  // A newcomer's first call of ten brings somebody special.
  const bool isFirstCall = isForGems && !account.dOnceQuestValueDatas->GetData(GemDrawsKey());
  constexpr std::int32_t specialStars = 4, ten = 10;
  const auto isSpecial = [](const auto& told) { return told.second->StarGrade >= specialStars; };
  HeroDatas heroes;
  while (heroes.Datas.Count() < draws) {
    // Only the tenth hero is forced, and only if the nine before him have fewer than four stars. A
    // first call of fewer draws gets no such help.
    const bool isDue = isFirstCall && heroes.Datas.Count() == ten - 1 && std::ranges::none_of(heroes.Datas, isSpecial);
    const Ptr<HeroData> hero = DrawHero(account, grades, isDue ? specialStars : 0);
    heroes.Datas.Set(hero->HSN, hero);
  }
  QuestLedger::Count(account, _tagQUESTCATEGORY::HERO_GACHA, 0, draws);
  Gift gift;
  if (isForGems)
    gift = CountGemDraws(account, draws);
  else if (summonID == Net::legendarySummon || summonID == Net::lightAndDarkSummon)
    gift = CountScrollDraws(account, summonID, draws);
  answer.Encode4(summonID);
  answer(heroes)(*spent);
  // The item is written even when it is 0, and the reward's own records follow only for a real
  // gift.
  answer.Encode4(gift.item);
  if (gift.item > 0) account.Reward(gift.item, gift.amount, answer);
}

void HeroMix(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t group = request.Decode4(), slot = request.Decode4();
  std::vector<std::int32_t> materials;
  request(materials);
  DataMain_HeroMix& recipes = *DataMain_HeroMix::Instance();
  const auto result = recipes.GetResource(group, slot);
  const auto made = result ? DataHero_HeroBase::Instance()->GetResource(result->excelData.mix_material) : nullptr;
  if (!made || materials.size() != DataMain_HeroMix::materials) throw Refusal(notPossible);
  // Heroes leave this list as they fill a place, so that none serves for two. The original list is
  // kept for the deletion and the answer.
  std::vector<std::int32_t> unused = materials;
  for (const DataMain_HeroMix::Row& place : recipes.MaterialsOf(group, slot)) {
    const auto fitting = std::ranges::find_if(unused, [&](std::int32_t hsn) {
      const Ptr<HeroData> hero = account.Hero(hsn);
      return hero->HeroID == place->excelData.mix_material && hero->GetPossibleHeroMix(place->excelData.mix_need_star);
    });
    // The value is copied, as std::erase takes it by reference and would otherwise compare with an
    // element that it is moving. It removes all equal entries, so a request that names hero 7
    // twice can fill only one place with him.
    if (fitting != unused.end())
      std::erase(unused, std::int32_t{*fitting});
    else
      throw Refusal(notPossible);
  }
  // By now every place is filled, so nothing is paid or deleted for a recipe that fails.
  const Ptr<InventoryData> fee = account.Take(_tagITEMID::SILVER, DataMain_HeroMix::Fee(slot));
  account.dHeroDatas->DeleteData(materials);
  QuestLedger::Count(account, _tagQUESTCATEGORY::HERO_MIX, made->excelData.stargrade);
  answer(*account.AddHero(made->excelData.id, made->excelData.stargrade));
  answer(*fee);
  answer(materials);
}

const Answers summons = {{PacketProtocol::CI_HeroGacha, HeroGacha}, {PacketProtocol::CI_HeroMix, HeroMix}};
}  // namespace SummonAnswers
