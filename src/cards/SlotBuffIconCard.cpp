/*
 * Shows how many event bonuses run, whether one of them is new and how long the player's booster
 * lasts. SetData decides what is visible and has to be called again when the bonuses change;
 * OnFrame only keeps the time text current. A press hides the mark and opens the list of bonuses,
 * unless repeated battles are showing a result.
 */
#include "cards/SlotBuffIconCard.h"

#include <algorithm>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_EventBuff.h"
#include "data/item/DataItem_Item.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotBuffIconCard);

namespace {
std::int64_t BoosterSecondsLeft() {
  constexpr std::int32_t booster = 900600;
  if (!DataItem_Item::Instance()->GetResource(booster)) return 0;
  const auto owned = NetworkModule::UserData::dInventoryDatas->GetDataByItemID(booster);
  // 0 covers a booster not owned as well as one that has run out. An ExpireTime of 5000 at 1400
  // gives 3600.
  return owned ? std::max<std::int64_t>(0, std::int64_t{owned->ExpireTime} - UtilFunction::GetNowGmTimeSecond()) : 0;
}

bool HasUnseenBonus() {
  const Ptr<GMEventDatas> events = NetworkModule::UserData::lGMEventDatas;
  return std::ranges::any_of(events->Datas, [&](const Ptr<GMEventData>& event) {
    const auto bonus = events->GetBuffEventData(event);
    // A bonus is new while its index is missing from lGMEventIndicator. Events without a buff base
    // don't count.
    return bonus && bonus->sBuffBase &&
           !std::ranges::count(PreLocalStatus::g_SelectStageInfo.lGMEventIndicator, bonus->nIndex);
  });
}
}  // namespace

void SlotBuffIconCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_Icon);
  OPTIONAL_FIELDS(f, m_Effect, m_RemainTimePanel, m_RemainTimeText, m_BuffCountText, m_Indicator);
  CALLS(f, OnButton);
}

void SlotBuffIconCard::SetData(bool isShowRemainTime) {
  constexpr Color dimmed = Color::Bytes(0x808080ff);
  const std::int32_t count = GMEventDatas::GetEventBuffCount();
  m_Panel->SetActive(true);
  m_Icon->SetColor(count > 0 ? Colors::white : dimmed);
  UtilFunction::SetActiveObject(m_Effect, count > 0);
  UtilFunction::SetUI_TextNumber(m_BuffCountText, count);
  UtilFunction::SetActiveObject(m_RemainTimePanel, isShowRemainTime && BoosterSecondsLeft() > 0);
  EnableIndicater(HasUnseenBonus());
}

void SlotBuffIconCard::EnableIndicater(bool isShown) { UtilFunction::SetActiveObject(m_Indicator, isShown); }

void SlotBuffIconCard::OnFrame() {
  if (!UtilFunction::GetUI_ActiveInHierarchy(m_RemainTimeText)) return;
  const std::int64_t left = BoosterSecondsLeft();
  // Hours aren't cut at a day: 93784 seconds read 26:03:04.
  m_RemainTimeText->SetText(Format("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60));
}

void SlotBuffIconCard::OnButton() {
  constexpr std::int32_t notWhileRepeating = 21953;
  const bool isRepeating =
      PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus() != _tagREPEATWAR_STATUS_TYPE::STOP;
  // Returns before the mark is hidden, so a new bonus stays marked after a refused press.
  if (isRepeating && Screens::IsSceneActive("KxGamePopup_BattleResult"))
    return Dialogs::ShowToast(ResManagerMessage::GetMsg(notWhileRepeating), 2 * Clock::TimeScale());
  // Hides it for the moment only; the next SetData decides anew from the list of seen bonuses.
  EnableIndicater(false);
  Screens::PopUp("KxGamePopup_BuffEvent");
}
