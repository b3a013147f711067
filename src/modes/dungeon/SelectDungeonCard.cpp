/*
 * Draws one dungeon card from a shared SelectDungeonCardShowData and keeps its timer running.
 * SetCardData stores the data and redraws; after that OnFrame either redraws the whole card, when
 * isUpdateSlot asks for it, or just the timer. The timer also watches whether a rift or special
 * dungeon is open: FollowOpening greys the card and, if it is the checked one, tells the owner
 * through redrawStartButtonHandler. m_eAreaMode is set by UpdateCardData and decides what the
 * timer shows, so a full draw has to come first.
 */
#include "modes/dungeon/SelectDungeonCard.h"

#include <utility>

#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(SelectDungeonCard);

namespace {
// Yields an empty string once no time is left, and DrawTimer takes empty text as the sign to hide
// the panel.
std::string CountdownText(std::int32_t end) {
  return UtilFunction::GetRemainTime(end) > 0 ? UtilFunction::GetRemainTimeNumberStr(UtilFunction::GetRemainTime(end))
                                              : "";
}
}  // namespace

void SelectDungeonCard::SelectDungeonCardRow::Describe(Fields& f) {
  FIELDS(f, SelectButton, ModeName, remainTime, FinderName, selectBG, ElementIcon, eventPanel, ClosePanel, GuildIcon,
         SpecialDungeonIcon, GrayMaterial);
}

void SelectDungeonCard::Describe(Fields& f) {
  FIELDS(f, selectStageCard);
  CALLS(f, OnClickSlotCard);
}

// Null data is allowed and hides the card, as does a number of 0 or one without rows in both
// tables.
void SelectDungeonCard::SetCardData(const Ptr<SelectDungeonCardShowData>& data) {
  itemShowData = data;
  UpdateCardData();
}

void SelectDungeonCard::UpdateCardData() {
  const auto dungeon = itemShowData && itemShowData->nDifficulty > 0
                           ? DataStage_Difficulty::Instance()->GetResource(itemShowData->nDifficulty)
                           : nullptr;
  // Both tables share one key. A null dungeon skips this lookup, so an area that is found implies
  // a dungeon as well, and the code below tests the area alone.
  const auto area = dungeon ? DataStage_AreaBase::Instance()->GetResource(itemShowData->nDifficulty) : nullptr;
  object->SetActive(area != nullptr);
  if (!area) return;
  itemShowData->isUpdateSlot = false;
  m_eAreaMode = area->eAreaModeType;
  const SelectDungeonCardRow& card = selectStageCard;
  const auto& rift = itemShowData->sRiftDungeonData;
  UtilFunction::SetUI_ButtonImage(card.SelectButton,
                                  ResManager::GetResSprite(dungeon->excelData.difficulty_img_prefab));
  UtilFunction::SetUI_Text(card.ModeName, dungeon->excelData.difficulty_name);
  UtilFunction::SetUI_Text(card.FinderName, rift ? rift->FinderName : "");
  UtilFunction::SetUI_ActiveSelf(card.GuildIcon, rift && rift->GuildSN > 0);
  UtilFunction::SetUI_ActiveSelf(card.SpecialDungeonIcon, m_eAreaMode == AreaModeType::SpecialDungeon);
  UtilFunction::SetUI_ActiveSelf(card.selectBG, itemShowData->bCheck);
  DrawElement(*area);
  // The state is stored before DrawTimer so that new data doesn't count as a change of opening.
  // Otherwise a card going from an open rift to a closed one would call the redraw handler for a
  // mere change of content.
  PrevShowEventPanel =
      rift ? !StageRules::HasRunOut(rift) : StageRules::IsSpecialDungeonOpen(itemShowData->nDifficulty);
  // Clears the grey of the previous data. DrawTimer closes the card again for rifts and special
  // dungeons; other modes never reach FollowOpening and rely on this reset.
  SetCloseCard(false);
  DrawTimer();
}

/// The sixth spring is that of no element.
void SelectDungeonCard::DrawElement(const DataStage_AreaBaseRow& area) {
  // Only the last digit of the index counts: 13 % 10 is 3, so the icon is looked up, while 16 % 10
  // is 6 and the icon stays hidden.
  const bool hasElement = m_eAreaMode == AreaModeType::AwakenDungeon && area.excelData.area_index % 10 != 6;
  const auto leader = hasElement ? StageEnemies::LeaderOf(area.excelData.start_stage)->heroBaseData : nullptr;
  UtilFunction::SetUI_ActiveSelf(selectStageCard.ElementIcon, leader != nullptr);
  if (leader)
    UtilFunction::SetUI_ImageEnabled(selectStageCard.ElementIcon,
                                     ResManager::GetResSprite(Format("i_dungeon_{0}", leader->excelData.elenemt)));
}

void SelectDungeonCard::OnFrame() {
  if (!itemShowData) return;
  if (itemShowData->isUpdateSlot)
    UpdateCardData();
  else
    DrawTimer();
}

// Text left empty hides the panel. That covers a mode without a timer, a rift card without its
// record, and an awakening card in the stats popup or without a running event.
void SelectDungeonCard::DrawTimer() {
  std::string text;
  if (const auto& rift = itemShowData->sRiftDungeonData; rift && m_eAreaMode == AreaModeType::RiftDungeon) {
    text = CountdownText(rift->RunoutTime);
    FollowOpening(!text.empty());
  } else if (m_eAreaMode == AreaModeType::AwakenDungeon && !itemShowData->bStatsPopup) {
    if (const auto doubled = UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::AWAKENDUNGEON_2X))
      text = CountdownText(doubled->nEndDate);
  } else if (m_eAreaMode == AreaModeType::SpecialDungeon) {
    text = OpeningTimeText();
  }
  UtilFunction::SetUI_ActiveSelf(selectStageCard.eventPanel, !text.empty());
  UtilFunction::SetUI_Text(selectStageCard.remainTime, text);
}

void SelectDungeonCard::FollowOpening(bool isOpen) {
  SetCloseCard(!isOpen);
  // The exchange stores the new state and compares the old one, so the handler runs once for each
  // flip: true to false calls it, and the next frame's false to false doesn't. The state is stored
  // for an unchecked card too, so its flip isn't reported later when it gets checked.
  if (std::exchange(PrevShowEventPanel, isOpen) != isOpen && itemShowData->bCheck &&
      itemShowData->redrawStartButtonHandler)
    itemShowData->redrawStartButtonHandler();
}

std::string SelectDungeonCard::OpeningTimeText() {
  const auto event = StageRules::OpeningOf(itemShowData->nDifficulty);
  const bool isOpen = event && event->isActive();
  // Comes before the null test so that a dungeon without an opening event is closed as well.
  FollowOpening(isOpen);
  if (!event) return {};
  const DateTimeDatas windows = event->lOpenDateTimes();
  for (const auto& window : windows.Datas) {
    const std::int64_t untilStart = UtilFunction::GetRemainTime(window->sStartTime),
                       untilEnd = UtilFunction::GetRemainTime(window->sEndTime);
    // Windows that are over are skipped, and the first one left decides the text. With ends at -50
    // and 600 seconds from now, the second is used: an open dungeon shows 600 seconds to its end,
    // a closed one the time to its start.
    if (untilEnd < 0) continue;
    if (isOpen)
      return Format("<color=#ffe480>{0} {1}</color>", ResManagerMessage::GetMsg(StageMessage::endsIn),
                    UtilFunction::GetRemainTimeStr24(static_cast<double>(untilEnd)));
    return untilStart > 0 ? Format("<color=#6eaaff>{0} {1}</color>", ResManagerMessage::GetMsg(StageMessage::opensIn),
                                   UtilFunction::GetRemainTimeStr24(static_cast<double>(untilStart)))
                          : "";
  }
  return {};
}

void SelectDungeonCard::SetCloseCard(bool isClose) {
  // DrawTimer leads here on every frame, so the panel's own state serves as memory and the
  // material is touched only on a change.
  if (selectStageCard.ClosePanel->Active() == isClose) return;
  UtilFunction::SetUI_ActiveSelf(selectStageCard.ClosePanel, isClose);
  selectStageCard.SelectButton->TargetGraphic()->SetMaterial(isClose ? selectStageCard.GrayMaterial.Get() : nullptr);
}

void SelectDungeonCard::OnClickSlotCard() {
  // The local pointer still names the clicked data if the handler gives this card other data while
  // it runs.
  if (const auto data = itemShowData; data && data->slotClickHandler) data->slotClickHandler(data);
}
