/*
 * Compares three weeks of the player's arena results, each on its own card. OnSet copies the
 * figures out of the shared UserData::sArenaData into one ArenaShowData per week, settles which
 * week counts as the best, and hands each record to the card that its profileType points to. The
 * season texts are filled last.
 */
#include "modes/arena/reports/KxGamePopup_Arena_Profile.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/reports/SlotArenaProfileCard.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Arena_Profile);

void KxGamePopup_Arena_Profile::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, rank_timeResetTime, rank_timeWeekly, listItemRewardCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_Profile::OnButtonClose() {
  if (RvSceneManager* stack = RvSceneManager::Instance(); stack && !stack->IsWaitSceneCoroutine()) CloseThis();
}

void KxGamePopup_Arena_Profile::OnSet(const Value& data) {
  using Card = SlotArenaProfileCard;
  RvController::OnSet(data);
  const ArenaData& a = *UserData::sArenaData;
  // These lists are matched to the fields of ArenaShowData by position, so a new or moved field
  // there must be followed in all three.
  const Card::ArenaShowData now{Card::ThisWeek,     a.nArenaPoint,          a.nRanking,          a.nAttackSuccessCount,
                                a.nAttackFailCount, a.nDefenseSuccessCount, a.nDefenseFailCount, a.nMasterGradeRatio};
  const Card::ArenaShowData last{
      Card::LastWeek,         a.nPrevArenaPoint,          a.nPrevArenaRanking,     a.nPrevAttackSuccessCount,
      a.nPrevAttackFailCount, a.nPrevDefenseSuccessCount, a.nPrevDefenseFailCount, a.nPrevMasterGradeRatio};
  Card::ArenaShowData best{Card::Best,
                           a.nBestArenaPoint,
                           a.nBestArenaRanking,
                           a.nBestAttackSuccessCount,
                           a.nBestAttackFailCount,
                           a.nBestDefenseSuccessCount,
                           a.nBestDefenseFailCount,
                           a.nBestMasterGradeRatio};
  // The stored best may be behind last week. With 1200 stored and 1350 last week, the best card
  // takes over all of last week's figures, not only the points.
  if (best.arenaPoint < last.arenaPoint) best = last;
  // The copy may have brought LastWeek along; without this the best card would stay unfilled.
  best.profileType = Card::Best;
  for (const Card::ArenaShowData& week : {best, last, now}) listItemRewardCard[week.profileType]->SetCardData(week);
  ArenaRules::ShowSeason(rank_timeResetTime, rank_timeWeekly);
}
