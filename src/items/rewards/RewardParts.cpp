/*
 * Shared parts of the reward popups: a test for a battle series that runs by itself, a timer built
 * on that test, a display of held amounts and two openers of detail popups. The timer needs Begin
 * before IsDue is polled. HeldAmounts needs Hide before a new item, since its two Show methods
 * turn on their own panel without turning the other off.
 */
#include "items/rewards/RewardParts.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/records/RewardShowData.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

bool IsInRepeatBattle() {
  using enum _tagREPEATWAR_STATUS_TYPE;
  const _tagREPEATWAR_STATUS_TYPE status = PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus();
  return (status == AUTO || status == STOP_BEFORE_REWARD) && Screens::IsSceneActive("KxGamePopup_BattleResult");
}

void RepeatBattleTimer::Begin() {
  // Decided once, here: a series that starts or stops later does not change the timer until the
  // next Begin.
  m_bAutoCloseMode = IsInRepeatBattle() && !Screens::IsSceneActive("KxGamePopup_RepeatWarRewardList");
  m_nDeltaTime = 0;
}

bool RepeatBattleTimer::IsDue() {
  constexpr float seconds = 2;
  m_nDeltaTime += Clock::RealDeltaTime();
  // Clearing the flag is what makes the answer true once. After that, or if Begin left it off, the
  // time runs on without effect.
  return m_nDeltaTime > seconds && std::exchange(m_bAutoCloseMode, false);
}

void HeldAmounts::Hide() const {
  SetUI_ActiveSelf(m_AwakenPanel, false);
  SetUI_ActiveSelf(m_TotalAmoutPanel, false);
}

void HeldAmounts::ShowMaterials(std::int32_t itemID, const char* format) const {
  constexpr std::int32_t firstMaterial = 600000, nextSize = 10;
  SetUI_ActiveSelf(m_AwakenPanel, true);
  // The last digit picks the material and its sizes lie 10 apart: item 600023 gives 600003, 600013
  // and 600023.
  std::int32_t id = firstMaterial + itemID % nextSize;
  for (std::size_t size = 0; size < std::min(m_AwakenImage.size(), m_AwakenText.size()); ++size, id += nextSize) {
    const auto item = DataItem_Item::Instance()->GetResource(id);
    SetUI_ImageEnabled(m_AwakenImage[size], item ? ResManager::GetResSprite(item->excelData.icon) : nullptr);
    SetUI_Text(m_AwakenText[size], Format(format, InventoryDatas::GetAmountByItemID(id)));
  }
}

void HeldAmounts::ShowPieces(const Ptr<InventoryData>& held, std::int32_t needed) const {
  constexpr std::int32_t partOfWhole = 20492;
  SetUI_ActiveSelf(m_TotalAmoutPanel, true);
  // Without an inventory record the player counts as holding 0.
  SetUI_Text(m_TotalAmount, ResManagerMessage::GetMsg(partOfWhole, held ? held->Amount : 0, needed));
}

void HeldAmounts::Describe(Fields& f) {
  FIELDS(f, m_AwakenPanel, m_TotalAmoutPanel, m_AwakenImage, m_AwakenText, m_TotalAmount);
}

void OpenRewardRune(std::int32_t isn, bool isInfoOnly, std::function<void()> closed) {
  Screens::PopUp("KxGamePopup_GetRewardRuneItem", Value::List{isn, isInfoOnly}, {}, std::move(closed));
}

void OpenRewardItem(std::int32_t itemID, std::int32_t amount, std::function<void()> closed) {
  const auto shown = Make<RewardShowData>();
  // A fresh record carries the amount, so the caller needs no inventory entry for it.
  shown->sInventoryData = Make<ItemShowData>(itemID, amount);
  Screens::PopUp("KxGamePopup_GetItem", Value::List{shown}, {}, std::move(closed));
}
