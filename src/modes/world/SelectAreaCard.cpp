/*
 * Draws one area's card on the map and answers taps on it. UpdateCardData picks the row to show,
 * stores its lock in itemShowData and hands the row to the Draw methods, which read that lock
 * instead of working it out again. ShowNewAreaEffect and OnClickSlotCard rely on what the last
 * UpdateCardData left behind, so it has to run before them and again after progress changes. The
 * helpers at the top judge a row by cleared stages, saved preferences and config alone and keep no
 * state.
 */
#include "modes/world/SelectAreaCard.h"

#include <algorithm>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(SelectAreaCard);

namespace {
bool AreRaidsClosed(const StageRules::AreaRow& area) {
  return area->eAreaModeType == AreaModeType::BossRaidDungeon && DataMain_Config::GetConfigInt("c_lock_raidboss") == 1;
}

// Any one of three reasons locks the card: the stage before it is not done, the raid has a first
// stage but a stage count below 1, or raids are closed by config.
bool IsAreaLocked(const StageRules::AreaRow& area) {
  const bool isEmptyRaid = area->eAreaModeType == AreaModeType::BossRaidDungeon && area->excelData.start_stage > 0 &&
                           area->excelData.start_stage_vol < 1;
  return !StageRules::IsOpenAfter(area->excelData.prev_stage) || isEmptyRaid || AreRaidsClosed(area);
}

// One cleared stage from a mode's list is enough to end "never played". The tower, PVP and raid
// modes go by a saved preference instead, where 0 means never started. A story area without a
// first stage does not count as unplayed, and neither does a mode that is not listed.
bool IsNeverPlayed(const StageRules::AreaRow& area) {
  const auto noneCleared = [](std::initializer_list<std::int32_t> stages) {
    return std::ranges::none_of(stages, UtilFunction::IsStageCleared);
  };
  const auto neverStarted = [](const char* key) { return GameUserData::UserPrefs::PreGetInt(key) == 0; };
  switch (area->eAreaModeType) {
    case AreaModeType::Explore: return area->excelData.start_stage > 0 && noneCleared({area->excelData.start_stage});
    case AreaModeType::RuneDungeon: return noneCleared({200101, 200201});
    case AreaModeType::RiftDungeon: return noneCleared({300401, 300501, 360101, 370101, 900101, 900201});
    case AreaModeType::AwakenDungeon: return noneCleared({400101, 400201, 400301, 400401, 400501, 400601});
    case AreaModeType::TowerDungeon: return neverStarted("UserPrefs_Arena_TowerDungeon");
    case AreaModeType::PVPDungeon: return neverStarted("UserPrefs_Arena_PVPDungeon");
    case AreaModeType::BossRaidDungeon: return neverStarted("UserPrefs_BossRaid_Dungeon");
    default: return false;
  }
}

/// Up to its seventh stage, or its last one if it has fewer.
bool IsStoryUnfinished(const StageRules::AreaRow& area) {
  constexpr std::int32_t stages = 7;
  if (area->eAreaModeType != AreaModeType::Explore || area->excelData.start_stage <= 0) return false;
  // Only the first stage and one later stage are looked at, not those between. With start_stage
  // 101 and 10 stages the clamp gives 7, so stage 107 decides; with 5 stages it is 105. A count of
  // 0 is raised to 1, which checks 101 itself.
  return IsNeverPlayed(area) ||
         !UtilFunction::IsStageCleared(area->excelData.start_stage +
                                       std::clamp(area->excelData.start_stage_vol, 1, stages) - 1);
}
}  // namespace

void SelectAreaCardShowData::Describe(Fields& f) { FIELDS(f, nAreaIndex); }

void SelectAreaCard::SelectAreaCardRow::Describe(Fields& f) {
  FIELDS(f, AreaName, AreaNumber, InfoImg, lockImg, lockIcon, eventIcon, newAreaImage, newImage, InfoPanel, EffectPanel,
         Indicate, uifx_world_navi, StarImg);
}

void SelectAreaCard::Describe(Fields& f) {
  FIELDS(f, itemShowData, selectAreaCard, newNaviEffect);
  CALLS(f, OnClickSlotCard);
}

// A story card of any level is swapped for the level 1 row with the same ui_area_id, so name, lock
// and labels agree whichever level the index belongs to. An index of 0 or less gives null, which
// hides the card.
SelectAreaCard::AreaRow SelectAreaCard::ShownArea() const {
  const AreaRow area =
      itemShowData.nAreaIndex > 0 ? DataStage_AreaBase::Instance()->GetResource(itemShowData.nAreaIndex) : nullptr;
  return area && area->eAreaModeType == AreaModeType::Explore
             ? DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(1, area->excelData.ui_area_id))
             : area;
}

void SelectAreaCard::UpdateCardData() {
  const AreaRow area = ShownArea();
  // This must come before the Draw calls, since DrawLock and DrawLabels read bAreaLock. The null
  // test comes first because IsAreaLocked reads the row.
  itemShowData.bAreaLock = !area || IsAreaLocked(area);
  // DrawLock sets a message for some locks only, so without this a card drawn again could keep the
  // text of its former area.
  itemShowData.strAreaLockMsg.clear();
  isNewAreaNavi = false;
  object->SetActive(area != nullptr);
  if (!area) return;
  DrawName(area);
  DrawLock(area);
  DrawLabels(area);
  DrawStars(area);
}

void SelectAreaCard::DrawName(const AreaRow& area) {
  // A raid is named after its first stage; if that stage has no row, the area's own name is used.
  const auto raid = area->eAreaModeType == AreaModeType::BossRaidDungeon
                        ? DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage)
                        : nullptr;
  UtilFunction::SetUI_Text(selectAreaCard.AreaName, raid ? raid->excelData.stagename : area->excelData.areaname);
  if (area->eAreaModeType == AreaModeType::Explore)
    UtilFunction::SetUI_Text(selectAreaCard.AreaNumber, std::to_string(area->excelData.ui_area_id));
}

void SelectAreaCard::DrawLock(const AreaRow& area) {
  constexpr Color lockedName = Color::Bytes(0xa0b4e1ff);
  const bool isLocked = itemShowData.bAreaLock;
  // Closed raids come first, so their message wins even when the stage before is also missing. A
  // raid locked only for having no stages gets no text here; OnClickSlotCard supplies one.
  if (AreRaidsClosed(area))
    itemShowData.strAreaLockMsg = ResManagerMessage::GetMsg(StageMessage::notOpenYet);
  else if (!StageRules::IsOpenAfter(area->excelData.prev_stage))
    itemShowData.strAreaLockMsg = StageRules::LockMessage(area);
  const SelectAreaCardRow& card = selectAreaCard;
  UtilFunction::SetUI_ActiveSelf(card.lockImg, isLocked);
  UtilFunction::SetUI_ActiveSelf(card.lockIcon, isLocked);
  UtilFunction::SetUI_ActiveSelf(card.EffectPanel, !isLocked);
  UtilFunction::SetUI_ActiveSelf(card.InfoImg, !isLocked);
  card.AreaName->SetColor(isLocked ? lockedName : Colors::white);
}

void SelectAreaCard::DrawLabels(const AreaRow& area) {
  const bool isOpen = !itemShowData.bAreaLock, leadsOn = isOpen && IsStoryUnfinished(area);
  const bool isDoubled = area->eAreaModeType == AreaModeType::AwakenDungeon &&
                         UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::AWAKENDUNGEON_2X);
  UtilFunction::SetUI_ActiveSelf(selectAreaCard.eventIcon, isOpen && isDoubled);
  UtilFunction::SetUI_ActiveSelf(selectAreaCard.newImage, isOpen && IsNeverPlayed(area));
  UtilFunction::SetUI_ActiveSelf(selectAreaCard.newAreaImage, leadsOn);
  const auto& due = PreLocalStatus::g_SelectStageInfo;
  // Narrower than the newAreaImage label: the label shows on every open, unfinished story area,
  // while the navi also waits until no all-clear or mode opening is pending.
  isNewAreaNavi =
      leadsOn && due.Open_Clear_All_Stage_AreaId <= 0 && due.Open_Area_Mode <= 0;  // their effects come first
}

void SelectAreaCard::DrawStars(const AreaRow& area) {
  const bool isStory = area->eAreaModeType == AreaModeType::Explore;
  std::int32_t waitingRewards = 0, level = 0;
  // The first image stands for level 1, the second for level 2, and so on. The level is raised
  // inside the first call, so the reward count below it uses the same level. Outside the story the
  // stars are switched off and the sum stays 0, which hides Indicate too.
  for (const Ref<Image>& star : selectAreaCard.StarImg) {
    UtilFunction::SetUI_ActiveSelf(star, isStory && GetModeAllClear(++level));
    if (isStory) waitingRewards += Net::GetStageQuestClearCount(AreaIndex::Story(level, area->excelData.ui_area_id));
  }
  UtilFunction::SetUI_ActiveSelf(selectAreaCard.Indicate, waitingRewards > 0);
}

// Starts from the card's own row, not ShownArea, as only ui_area_id is needed to find the asked
// level. With start_stage 101 and 10 stages it checks 101 to 110 and stops at the first that lacks
// a star.
bool SelectAreaCard::GetModeAllClear(std::int32_t nGrade) const {
  const AreaRow own = DataStage_AreaBase::Instance()->GetResource(itemShowData.nAreaIndex);
  if (!own || own->eAreaModeType != AreaModeType::Explore) return false;
  const AreaRow area = DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(nGrade, own->excelData.ui_area_id));
  for (std::int32_t i = 0; area && i < area->excelData.start_stage_vol; ++i)
    if (StageRules::StarCount(area->excelData.start_stage + i) < StageRules::starsOfStage) return false;
  return true;
}

// The caller can hold back newNaviEffect, but uifx_world_navi follows isNewAreaNavi alone.
void SelectAreaCard::ShowNewAreaEffect(bool isShowEffect) {
  UtilFunction::SetUI_ActiveSelf(newNaviEffect, isShowEffect && isNewAreaNavi);
  UtilFunction::SetUI_ActiveSelf(selectAreaCard.uifx_world_navi, isNewAreaNavi);
}

void SelectAreaCard::OnClickSlotCard() {
  const Object* const wanted = TutorialDirector::Instance()->CurrentTarget();
  if (!itemShowData.slotClickHandler) return;
  // While the tutorial points at something, a tap counts only if that target lies below this
  // card's object; other taps are traced and dropped.
  if (wanted && !wanted->IsBelow(object))
    return Trace(" ---> DebugLoadTime, name={0}, TutorialSkip, slotHeroCard={1}", object->Name(), wanted->Name());
  // The handler is called for open cards only; a locked one goes on to explain itself.
  if (!itemShowData.bAreaLock) return itemShowData.slotClickHandler(itemShowData);
  const AreaRow area = ShownArea();
  // The text from DrawLock comes first. The raid branch covers the raid without stages, which is
  // locked but has no text.
  if (!itemShowData.strAreaLockMsg.empty())
    Dialogs::ShowMessage(itemShowData.strAreaLockMsg);
  else if (area && area->eAreaModeType == AreaModeType::BossRaidDungeon)
    Dialogs::ShowMessage(StageMessage::notOpenYet);
}
