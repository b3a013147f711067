/*
 * Presents one gained item, after a separate popup if it is a new hero, and runs the caller's
 * callback at the end. OnSet takes the payload and draws the item, opens the hero popup first, or
 * ends at once if the item has no base data. OnFrame keeps two clocks: one holds back a close that
 * comes too early, the other closes the popup by itself. Closing goes through OnButtonClose, which
 * may open a details popup before FinishScene.
 */
#include "items/rewards/KxGamePopup_GetRune.h"

#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/ItemEffect.h"
#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma;
using UtilFunction::IsExceptionHero;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUITween_ResetPlay;

REGISTER_COMPONENT(KxGamePopup_GetRune);

void KxGamePopup_GetRune::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  m_PopupShowData = arguments.Record<PopupShowData>(0);
  m_CallbackHandler = arguments[3];
  m_nCloseDeltaTime = m_nDeltaTime = 0;
  // Arms OnButtonClose for this showing. Auto-close stays off until DrawItem, so time spent in the
  // hero popup does not count towards it.
  m_bCheckDeltaTime = true;
  m_bAutoCloseMode = false;
  SetUI_ActiveSelf(UIFX_Result_reward, false);

  const Ptr<InventoryData> reward = m_PopupShowData ? m_PopupShowData->sInventoryData : nullptr;
  // A missing record becomes item 0. Without base data the popup ends here, before the lines below
  // read the payload.
  shown_ = Make<ItemShowData>(reward ? reward->ItemID : 0, 0);
  if (!shown_->itemBaseData) return FinishScene();
  m_PopupShowData->nLongEffect = m_PopupShowData->nFirstItem = 0;
  if (!IsNewHero()) return DrawItem();
  // Drawing waits until the hero popup has closed. The reference is tested because this popup may
  // be gone by then.
  Screens::PopUp("KxGamePopup_GetHeroEffect", m_PopupShowData->sHeroData->HeroID, {}, [self = Ref(this)] {
    if (self) self->m_PopupShowData->bSkipHeroReward ? self->FinishScene() : self->DrawItem();
  });
}

bool KxGamePopup_GetRune::IsNewHero() const {
  const Ptr<HeroData>& hero = m_PopupShowData->sHeroData;
  return IsItemType(*shown_, _tagITEMTYPE::HERO) && hero && hero->HeroID > 0 &&
         !IsExceptionHero(hero->HeroID, true, true, true);
}

void KxGamePopup_GetRune::DrawItem() {
  const stDataItem_Item& item = shown_->itemBaseData->excelData;
  const InventoryData& reward = *m_PopupShowData->sInventoryData;
  SetUI_ActiveSelf(UIFX_Result_reward, true);
  m_sAni->Play("UIFX_Result_reward_short");
  SetUITween_ResetPlay(UIFX_Result_reward);
  Sound::Play("REWARD_item");
  SetUI_Text(m_RuneName, item.name);
  SetUI_Text(m_Title, m_PopupShowData->sGetMessage);
  m_SlotItemCard->SetCardData(shown_, false);

  const bool isCounted = !IsRuneItem(*shown_) && !IsItemType(*shown_, _tagITEMTYPE::HERO);
  SetUI_ActiveSelf(m_ItemAmount, isCounted);
  SetUI_Text(m_ItemAmount, isCounted ? GetNumberComma(reward.Amount) : "");
  // The optional parts are hidden first, so nothing of an earlier item stays up when none of the
  // cases below applies.
  heldAmounts.Hide();
  SetUI_ActiveSelf(m_AccountStatPanel, false);
  if (IsItemType(*shown_, _tagITEMTYPE::AWAKEN_MATERIAL))
    heldAmounts.ShowMaterials(item.index, "{0:#,0}");
  else if (IsItemType(*shown_, _tagITEMTYPE::HERO_PIECE))
    heldAmounts.ShowPieces(UserData::dInventoryDatas->GetData(reward.ISN), item.system_efx_param[2]);
  else if (item.system_efx == "Account_Stats")
    ShowAccountStat(item, reward.Amount);

  m_bAutoCloseMode = IsRuneItem(*shown_) || IsRuneStone(item) || IsInRepeatBattle() || m_PopupShowData->isAutoClose;
}

void KxGamePopup_GetRune::ShowAccountStat(const stDataItem_Item& item, std::int32_t gain) {
  SetUI_Text(m_ItemAmount, Format("+{0}", gain));
  const HeroAccountStat& stats = *UserData::sMyHeroAccountStat;
  std::int64_t stat = 0;  // with the gain
  switch (static_cast<_tagSYSTEMEFFECT>(item.system_efx_param[1])) {
    case _tagSYSTEMEFFECT::H_maxhp_up_add: stat = stats.nAccountHP; break;
    case _tagSYSTEMEFFECT::H_atk_up_add: stat = stats.nAccountAtk; break;
    case _tagSYSTEMEFFECT::H_def_up_add: stat = stats.nAccountDef; break;
    case _tagSYSTEMEFFECT::H_spd_up_add: stat = stats.nAccountSpeed; break;
    case _tagSYSTEMEFFECT::H_cri_dmg_up_add: stat = stats.nAccountCriticalDamage; break;
    // For other effects the panel stays hidden, as DrawItem left it, and just the gain is shown.
    default: return;
  }
  SetUI_ActiveSelf(m_AccountStatPanel, true);
  // The account figure already holds the gain, so the earlier one is found by subtraction: with
  // 150 now and a gain of 20, the panel reads +130 and +150.
  SetUI_Text(m_AccountPrevStat, Format("+{0}", stat - gain));
  SetUI_Text(m_AccountNextStat, Format("+{0}", stat));
}

void KxGamePopup_GetRune::OnFrame() {
  constexpr float autoCloseSeconds = 2.5f;
  m_nCloseDeltaTime += Clock::RealDeltaTime();
  // Falls back to 0 while auto-close is off or once a close has been accepted.
  m_nDeltaTime = m_bCheckDeltaTime && m_bAutoCloseMode ? m_nDeltaTime + Clock::RealDeltaTime() : 0;
  // If the close delay is longer than this time, OnButtonClose refuses and is tried again on the
  // next frame.
  if (m_nDeltaTime > autoCloseSeconds) OnButtonClose();
}

void KxGamePopup_GetRune::OnDisable() {
  RvController::OnDisable();
  SetUI_ActiveSelf(UIFX_Result_reward, false);
}

void KxGamePopup_GetRune::OnButtonClose() {
  // The delay is tested first, so a tap that comes too early leaves the flag set and a later one
  // still works. Taking the flag lets a single close through: a tap together with the timer cannot
  // open the details twice.
  if (m_nCloseDeltaTime < m_nCloseDelayTime || !std::exchange(m_bCheckDeltaTime, false)) return;
  const InventoryData& reward = *m_PopupShowData->sInventoryData;
  if (IsRuneItem(*shown_)) return OpenRewardRune(reward.ISN, IsInRepeatBattle(), Finisher());
  if (IsRuneStone(shown_->itemBaseData->excelData)) return OpenRewardItem(reward.ItemID, reward.Amount, Finisher());
  FinishScene();
}

std::function<void()> KxGamePopup_GetRune::Finisher() {
  return [self = Ref(this)] {
    if (self) self->FinishScene();
  };
}

void KxGamePopup_GetRune::FinishScene() {
  m_bCheckDeltaTime = false;
  // The callback is taken out before it runs, so it cannot run a second time, and one that is set
  // anew during the call is kept. It runs before the popup closes.
  std::exchange(m_CallbackHandler, {})();
  CloseThis();
}

void KxGamePopup_GetRune::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, UIFX_Result_reward, m_sAni, m_RuneName, m_Title, m_SlotItemCard, m_ItemAmount, heldAmounts,
         m_AccountStatPanel, m_AccountPrevStat, m_AccountNextStat, m_nCloseDelayTime);
  CALLS(f, OnButtonClose);
}
