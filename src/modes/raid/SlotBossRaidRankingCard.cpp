/*
 * Fills one line of a raid's ranking from a RaidRankShowData. SetCardData draws what both kinds of
 * line share, namely the name, the background, the score, the grade and the heroes. It then
 * branches: the player's own line gets the date and length of the run, while another player's gets
 * a rank and a guild. The helpers keep no state between calls, so the same card can be filled
 * again with other data.
 */
#include "modes/raid/SlotBossRaidRankingCard.h"

#include <iterator>

#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageMessage.h"
#include "core/time/DateTime.h"
#include "core/time/ServerTime.h"
#include "data/guild/DataGuild_Guild_Emblem.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotBossRaidRankingCard);

void SlotBossRaidRankingCard::HeroSlot::Describe(Fields& f) { FIELDS(f, card, score); }

void SlotBossRaidRankingCard::Describe(Fields& f) {
  FIELDS(f, HeroSlotList, myInfoPanel, rankuserPanel, myPlayDate, myPlayTime, userName, guildName, rankText, bestScore,
         etcScore, guildEmblem, rankImage, listColorImage, bestScoreGrade);
}

void SlotBossRaidRankingCard::SetCardData(const Ptr<RaidRankShowData>& data) {
  const BossRaidRankingData& run = data->rankingData;
  UtilFunction::SetUI_Text(userName, run.Name);
  UtilFunction::SetUI_ImageEnabled(listColorImage,
                                   ResManager::GetResSprite(Format("bossraid_list_{0}", run.nDungeonElement)));
  UtilFunction::SetUI_TextNumber(bestScore, run.nDungeonBestScore);
  bestScoreGrade.ShowScore(run.nDungeonElement, run.nDungeonBestScore);
  ShowHeroes(run);
  // The two panels exclude each other. The own line returns early below, so its rank and guild
  // widgets are left untouched.
  UtilFunction::SetUI_ActiveSelf(myInfoPanel, data->isMyInfo);
  UtilFunction::SetUI_ActiveSelf(rankuserPanel, !data->isMyInfo);
  if (data->isMyInfo) return ShowRun(run);
  ShowRank(*data);
  ShowGuild(run);
}

void SlotBossRaidRankingCard::ShowRank(const RaidRankShowData& line) {
  constexpr std::int32_t medals = 3;
  // slotSeqNo counts from 0, so 0 becomes rank 1. A searched player gets the search sign whatever
  // the rank, ranks 1 to 3 get a medal, and rank 4 onwards has no sprite.
  const std::int32_t rank = line.slotSeqNo + 1;
  Sprite* const sign = line.isSearchUser ? ResManager::GetResSprite("bossraid_i_hero")
                       : rank <= medals  ? ResManager::GetResSprite(Format("i_ranking_{0}", rank))
                                         : nullptr;
  UtilFunction::SetUI_ImageSizeEnabled(rankImage, sign);
  // The number stands in wherever there is no sprite, so the line shows either a sign or a number.
  UtilFunction::SetUI_Text(rankText, sign ? "" : std::to_string(rank));
}

/// Against water and nature there are points that no hero has earned; a few are only lost in rounding.
void SlotBossRaidRankingCard::ShowHeroes(const BossRaidRankingData& run) {
  constexpr std::int64_t leastWorthTelling = 11;
  constexpr std::int32_t water = 1, nature = 3;
  // The loop runs over the card's slots, not the run's heroes: slots without a hero must be
  // hidden, or they would keep what an earlier line put there.
  for (std::int32_t i = 0; i < std::ssize(HeroSlotList); ++i) {
    const HeroSlot& slot = HeroSlotList[i];
    const std::int32_t heroID = i < run.heroScores.Count() ? run.heroScores.At(i).first : 0;
    UtilFunction::SetUI_ActiveSelf(slot.card->object->Parent(), heroID > 0);
    if (heroID <= 0) continue;
    // The card takes a HeroShowData, so one is made up from the ID alone, with fixed star grade
    // and awakening; the ranking's record gives just an ID and a score here.
    const auto hero = Make<HeroShowData>();
    hero->HeroID = heroID;
    hero->StarGrade = 0;
    hero->Awaken = 1;
    hero->slotSeqNo = i + 1;
    hero->eAreaModeType = AreaModeType::BossRaidDungeon;
    hero->FindBaseData();
    // The first hero leads and is the one given a skill and the TypeD look. The base data is
    // filled by the call above and may be missing, hence the test.
    if (i == 0 && hero->heroBaseData) hero->SkillID = hero->heroBaseData->listSkill;
    slot.card->ItemListType = eHeroList::HeroDeck;
    slot.card->heroDispType = i == 0 ? SlotDispType::TypeD : SlotDispType::TypeA;
    slot.card->SetCardData(hero, false);
    UtilFunction::SetUI_TextNumber(slot.score, run.heroScores.At(i).second);
  }
  // What remains after all heroes' points are taken off, including heroes for whom the card has no
  // slot. With a best score of 5000 and heroes at 3000 and 1989, the rest is 11 and is shown for
  // water or nature; at 1990 it would be 10 and stay hidden.
  std::int64_t rest = run.nDungeonBestScore;
  for (const auto& [heroID, score] : run.heroScores) rest -= score;
  UtilFunction::SetUI_ActiveSelf(
      etcScore, rest >= leastWorthTelling && (run.nDungeonElement == water || run.nDungeonElement == nature));
  UtilFunction::SetUI_Text(etcScore,
                           ResManagerMessage::GetMsg(StageMessage::otherScore, UtilFunction::GetNumberComma(rest)));
}

void SlotBossRaidRankingCard::ShowRun(const BossRaidRankingData& run) {
  const DateTime day = UtilFunction::GetConvertGmTimeSecondLocalDataTime(run.nPlayDate);
  const std::int32_t milliseconds = run.nPlayTime;
  UtilFunction::SetUI_Text(myPlayDate,
                           run.nPlayDate < 1 ? "-" : Format("{0}-{1:D2}-{2:D2}", day.Year(), day.Month(), day.Day()));
  // The time is split into minutes, seconds and hundredths, cut rather than rounded: 83456 ms
  // gives 1, 23 and 45. A time below 1 shows a dash, as does a date below 1.
  UtilFunction::SetUI_Text(
      myPlayTime, milliseconds < 1 ? "-"
                                   : ResManagerMessage::GetMsg(StageMessage::playTime, milliseconds / 60000,
                                                               milliseconds % 60000 / 1000, milliseconds % 1000 / 10));
}

void SlotBossRaidRankingCard::ShowGuild(const BossRaidRankingData& run) {
  const bool hasGuild = run.GuildSN > 0;
  UtilFunction::SetUI_Text(guildName, hasGuild ? run.GuildName : ResManagerMessage::GetMsg(StageMessage::noGuild));
  // No guild and an emblem type without a row both end as null, which hides the emblem. The
  // guild's name depends on GuildSN alone.
  const auto emblem = hasGuild ? DataGuild_Guild_Emblem::Instance()->GetResource(run.GuildEmblemType) : nullptr;
  UtilFunction::SetUI_ActiveSelf(guildEmblem, emblem != nullptr);
  if (emblem) UtilFunction::SetUI_ImageEnabled(guildEmblem, ResManager::GetResSprite(emblem->excelData.emblem_img));
}
