/*
 * Fills the record pages of the popup from m_OtherUserDetailData and gives each graded page its
 * trophy. The dungeon and raid pages go through a fixed table or range of areas, add a card for
 * each area found and keep the lowest grade on the way. The arena page takes its trophy from the
 * season shown as the best, and the collection page from the sum of all finished steps. Pages made
 * of cards destroy the old ones first, so drawing again does not double them.
 */
#include <algorithm>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "community/profile/ArenaSeasonBox.h"
#include "community/profile/KxGamePopup_UserInfo.h"
#include "community/profile/ProfileProgress.h"
#include "community/profile/SlotBestRecordCard.h"
#include "data/general/DataMain_CollectionQuest.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/records/Friends.h"
#include "ui/UiSetters.h"

namespace {
std::string AddYellowColor(const std::string& text) { return Format("<color=#ffe480>{0}</color>", text); }
}  // namespace

void KxGamePopup_UserInfo::SetTrophyImage(Trophy trophy, _tagRECORDGRADE eGrade) {
  // The order has to follow _tagRECORDGRADE, since the grade itself is the index: NORMAL is 0 and
  // GOLD is 3.
  constexpr const char* sprites[] = {"userinfo_i_non", "userinfo_i_bronze", "userinfo_i_silver", "userinfo_i_gold"};
  UtilFunction::SetUI_ImageEnabled(m_lTrophy.at(trophy),
                                   ResManager::GetResSprite(sprites[static_cast<std::size_t>(eGrade)]));
}

// --- Dungeons: the trophy of a page is as good as its worst record

_tagRECORDGRADE KxGamePopup_UserInfo::AddDungeonCard(ScrollView* page, const SlotBestRecordCard* cardTemplate,
                                                     std::int32_t areaIndex, RecordGrades::Thresholds stages,
                                                     const std::string& background) {
  constexpr std::int32_t towerFloor = 91030;
  const auto area = DataStage_AreaBase::Instance()->GetResource(areaIndex);
  // NORMAL is the lowest grade, so one missing area is enough to bring the trophy of the whole
  // page down to it.
  if (!area) return _tagRECORDGRADE::NORMAL;
  const auto progress = m_OtherUserDetailData->mStageClearAreaProgressDatas->GetData(areaIndex);
  // Without progress in this area the lookup uses index 0. If that gives no stage, the card still
  // appears, with "-" for the name, no time, and 0 as the stage to be graded.
  const auto stage =
      DataStage_StageBase::Instance()->GetResource(progress ? progress->nNotUsedFriendHighStageIndex : 0);
  const auto best = stage ? m_OtherUserDetailData->sBestPlayTimeDatas->GetData(stage->excelData.Index) : nullptr;
  // The stage number is graded, not its index. With awakenStages at 7, 8 and 10, stage 9 is
  // SILVER, and 0 is NORMAL.
  const _tagRECORDGRADE grade = stages.GradeOf(stage ? stage->excelData.stage : 0);
  const std::string record = Format("<color=#FFE682>{0}</color> {1}",
                                    stage ? stage->excelData.stagename : ResManagerMessage::GetMsg(towerFloor, "-"),
                                    best ? RecordGrades::GetBestPlayTime(best->nBestPlayTime) : "--:--:--");

  SlotBestRecordCard* const card = Versus::AddCard(page->Content(), cardTemplate);
  card->SetCardData(grade, area->excelData.areaname, record, background);
  // SetDeckData stops at the number of hero slots that the card has, so it can be called for
  // either template.
  if (best) card->SetDeckData(best->aSlotHeroID);
  return grade;
}

void KxGamePopup_UserInfo::DrawAwakenDungeon() {
  m_AwakenDungeonScrollRect->Content()->DestroyChildren();
  // Starts at the highest grade so that std::min can only lower it; the enum's order makes this
  // work. Five GOLD cards and one SILVER give a SILVER trophy.
  _tagRECORDGRADE worst = _tagRECORDGRADE::GOLD;
  // Day 0 is area 40001 with background 1, and day 5 is area 40006 with background 6.
  for (std::int32_t day = 0; day < ProfileProgress::dayDungeons; ++day)
    worst = std::min(
        worst, AddDungeonCard(m_AwakenDungeonScrollRect, m_SlotBestRecordCard_s, ProfileProgress::firstDayDungeon + day,
                              RecordGrades::awakenStages, Format("userinfo_bg_awake_dungeon_{0}", day + 1)));
  SetTrophyImage(awakenTrophy, worst);
}

void KxGamePopup_UserInfo::DrawRuneDungeon() {
  constexpr std::pair<std::int32_t, const char*> dungeons[] = {{20001, "userinfo_rune_fafnir"},
                                                               {20002, "userinfo_rune_aggelos"}};
  m_RuneDungeonScrollRect->Content()->DestroyChildren();
  _tagRECORDGRADE worst = _tagRECORDGRADE::GOLD;
  // These cards use the template with a deck, unlike those of the awaken page.
  for (const auto& [area, background] : dungeons)
    worst = std::min(worst, AddDungeonCard(m_RuneDungeonScrollRect, m_SlotBestRecordCard, area,
                                           RecordGrades::runeStages, background));
  SetTrophyImage(runeTrophy, worst);
}

void KxGamePopup_UserInfo::DrawGuildRaid() {
  // The order here is the order of the cards. The number in a picture's name does not follow the
  // area: 80001 takes picture 5.
  constexpr std::pair<std::int32_t, const char*> raids[] = {{80001, "userinfo_bg_raid_5"},
                                                            {80002, "userinfo_bg_raid_2"},
                                                            {80003, "userinfo_bg_raid_1"},
                                                            {80004, "userinfo_bg_raid_3"},
                                                            {80005, "userinfo_bg_raid_4"}};
  Object* const page = m_GuildRaidScrollRect->Content();
  page->DestroyChildren();
  _tagRECORDGRADE worst = _tagRECORDGRADE::GOLD;
  for (const auto& [index, background] : raids) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(index);
    // The area of a raid tells its weekday as `prev_stage`.
    const auto record = area ? m_OtherUserDetailData->dGuildDungeonDatas->GetData(area->excelData.prev_stage) : nullptr;
    // No area or no record counts as round 0, which raidRounds grades as NORMAL. Round 22 would be
    // SILVER, as it lies between 21 and 24.
    const std::int32_t round = record ? record->nAllSeasonBestRound : 0;
    const _tagRECORDGRADE grade = RecordGrades::raidRounds.GradeOf(round);
    worst = std::min(worst, grade);
    // Comes after the grade has been folded into worst, so a raid without an area row shows no
    // card but still holds the trophy at NORMAL, as in AddDungeonCard.
    if (!area) continue;
    Versus::AddCard<SlotBestRecordCard>(page, m_SlotBestRecordCard_s)
        ->SetCardData(grade, area->excelData.areaname,
                      Format("<color=#FFE682>{0}</color>", ResManagerMessage::GetMsg("profile_rounds", round)),
                      background);
  }
  SetTrophyImage(raidTrophy, worst);
}

// --- Arena

void KxGamePopup_UserInfo::DrawArena() {
  const ArenaData& arena = *m_OtherUserDetailData->sArenaData;
  UtilFunction::SetUI_Text(m_ArenaTowerLevelText,
                           Format("Lv.{0}", m_OtherUserDetailData->sGuardTowerDatas->GetTotalLevel()));
  DrawArenaDeck();
  // Show fills the box and also returns the grade of what it shows, which the trophy below needs.
  const auto showLastSeason = [&](ArenaSeasonBox* box) {
    return box->Show(arena.nPrevArenaPoint, arena.nPrevMasterGradeRatio, arena.nPrevArenaRanking);
  };
  showLastSeason(m_ArenaLastRecord);
  m_ArenaThisRecord->Show(arena.nArenaPoint, arena.nMasterGradeRatio, arena.nRanking);
  // When last season beat the stored best, its points, ratio and rank are shown as the best
  // instead. A best of 1400 with 1600 last season puts 1600 in both boxes and grades the trophy by
  // it; on a tie the stored best stays.
  SetTrophyImage(arenaTrophy, arena.nBestArenaPoint < arena.nPrevArenaPoint
                                  ? showLastSeason(m_ArenaBestRecord)
                                  : m_ArenaBestRecord->Show(arena.nBestArenaPoint, arena.nBestMasterGradeRatio,
                                                            arena.nBestArenaRanking));
}

void KxGamePopup_UserInfo::DrawArenaDeck() {
  // Always four cards, so aSlotHero must hold at least four slots, filled or not.
  constexpr std::size_t defenders = 4;
  const auto& slots = m_OtherUserDetailData->sArenaDeckData->aSlotHero;
  m_ArenaDeckList->DestroyChildren();
  for (std::size_t slot = 0; slot < defenders; ++slot) {
    // AsVisitorSees must return an object for an empty slot too, because the mode is written into
    // it at once.
    const Ptr<HeroShowData> hero = AsVisitorSees(m_OtherUserDetailData->mArenaDeckHeros->GetData(slots[slot].nSlotHSN));
    hero->eAreaModeType = AreaModeType::PVPDungeon;
    auto* const card = Versus::AddCard<SlotHeroCard>(m_ArenaDeckList, m_SlotHeroCard);
    card->ItemListType = eHeroList::HeroDeck;
    card->heroDispType = SlotDispType::TypeD;
    card->slotClickHandler = HeroDisplay::OpenDetail;
    // The leader is whoever stands in the first slot, captured by value so that the handler does
    // not depend on the record later. The test against 0 keeps a hero without an HSN from being
    // marked when that slot is empty.
    card->slotLeaderHandler = [leader = slots.front().nSlotHSN](const Ptr<HeroShowData>& shown) {
      return shown && leader != 0 && shown->HSN == leader;
    };
    card->SetCardData(hero, false);
  }
}

// --- Collections

void KxGamePopup_UserInfo::DrawCollection() {
  constexpr std::int32_t partOfWhole = 20492;
  const auto done = RecordGrades::CountCollectionSteps(*m_OtherUserDetailData->sHeroCollectionQuestDatas);
  const std::int32_t collections = DataMain_CollectionQuest::Instance()->GetResEnumerator().Count();
  std::int32_t total = 0;
  for (std::size_t bar = 0; bar < done.size(); ++bar) {
    Slider& gauge = *m_CollectionCompleteSlider.at(bar);
    // A bar is full when every collection has all the steps that belong to it. With 50 collections
    // the four bars end at 50, 50, 100 and 100.
    gauge.SetMax(static_cast<float>(collections * RecordGrades::stepsOfBar[bar]));
    gauge.SetValue(static_cast<float>(done[bar]));
    // The numbers are read back from the gauge, so the text and the bar agree.
    UtilFunction::SetUI_Text(m_CollectionCompleteText.at(bar),
                             AddYellowColor(ResManagerMessage::GetMsg(partOfWhole, gauge.Value(), gauge.Max())));
    total += done[bar];
  }
  DrawBonusStats();
  // The trophy looks at the sum of all bars, up to six steps for each collection, and not at the
  // worst bar as the dungeon pages do with their cards.
  SetTrophyImage(collectionTrophy, RecordGrades::CollectionThresholds().GradeOf(total));
}

void KxGamePopup_UserInfo::DrawBonusStats() {
  struct Bonus {
    std::int32_t nStat;
    const char *keyZero, *keyNormal;
  };
  const HeroAccountStat& stat = *m_OtherUserDetailData->sHeroAccountStat;
  // The order has to match the texts and buttons set up in the popup, because line is the only
  // link between them.
  const Bonus bonuses[] = {{stat.nAccountHP, "H_maxhp_up_add", "22380"},
                           {stat.nAccountAtk, "H_atk_up_add", "22378"},
                           {stat.nAccountDef, "H_def_up_add", "22379"},
                           {stat.nAccountSpeed, "H_spd_up_add", "22381"},
                           {stat.nAccountCriticalDamage, "H_cri_dmg_up_add", "22382"}};
  for (std::size_t line = 0; const Bonus& bonus : bonuses) {
    // The message key for zero is used for exactly 0; other values take the normal key with the
    // value filled in.
    UtilFunction::SetUI_Text(
        m_CollectionBonusStatText.at(line),
        ResManagerMessage::GetMsg(bonus.nStat == 0 ? bonus.keyZero : bonus.keyNormal, bonus.nStat));
    // The button reacts only to a bonus above 0. It is the last use of line in the loop, which is
    // why the step to the next one happens here.
    UtilFunction::SetUI_ButtonInteractable(m_CollectionBonusStatButton.at(line++), bonus.nStat > 0);
  }
}
