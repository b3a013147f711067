/*
 * Shows rewards page by page, turning the cards up on a timer, then opens the target's popup if
 * there is one, runs the callback and closes. OnSet stores the payload and draws the first page;
 * OnFrame drives both the reveal and the automatic close. Requests to leave meet in OnButtonClose,
 * which draws the next page while entries are left, then opens the target, then ends the scene.
 * isLeaving_ blocks taps and further requests once the end has begun, and m_bCheckDeltaTime pauses
 * automatic closing while details are open.
 */
#include "items/rewards/KxGamePopup_GetItems.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/ItemRows.h"
#include "engine/base/Clock.h"
#include "engine/base/Value.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/rewards/RewardParts.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUITween_ResetPlay;

REGISTER_COMPONENT(KxGamePopup_GetItems);

void KxGamePopup_GetItems::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_GetItems::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_GetItems::OnSet(const Value& data) {
  constexpr std::int32_t gotThings = 21239;
  constexpr float autoCloseSeconds = 4.5f;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  m_dInventoryDatas = arguments.Record<ListInventoryDatas>(0);
  SetUI_Text(m_TitleText, arguments.String(1, ResManagerMessage::GetMsg(gotThings)));
  m_CallbackHandler = arguments[2];
  m_sOpenTargetInventoryData = arguments.Item(3);
  // An unknown target is dropped before DrawPage, where a target would switch on automatic
  // closing.
  if (m_sOpenTargetInventoryData && !DataItem_Item::Instance()->GetResource(m_sOpenTargetInventoryData->ItemID))
    m_sOpenTargetInventoryData = nullptr;
  m_nCloseDelayTime2 = autoCloseSeconds;
  isLeaving_ = false;
  // FinishScene sets isLeaving_, which keeps OnButtonClose from reading the list that is not
  // there.
  if (!m_dInventoryDatas) return FinishScene();
  // ShowDataOf reads itemBaseData unchecked, so entries unknown to the item table must go first.
  std::erase_if(m_dInventoryDatas->Datas, [](const Ptr<InventoryData>& reward) {
    return !DataItem_Item::Instance()->GetResource(reward->ItemID);
  });
  DrawPage();
}

// --- A page

void KxGamePopup_GetItems::DrawPage() {
  constexpr std::size_t perRow = 6, few = 4;
  constexpr float slowStep = 0.2f, quickStep = 0.1f, afterLast = 0.5f;
  Sound::Play("POPUP_open_newmode");
  std::vector<Ptr<InventoryData>>& left = m_dInventoryDatas->Datas;
  onPage_ = std::min(left.size(), m_SlotItemCards.size());
  // Up to 6 cards stay in the upper row. Beyond that they are split, with the odd one on top: 7
  // gives 4 and 3, 12 gives 6 and 6.
  const std::size_t onTop = onPage_ <= perRow ? perRow : (onPage_ + 1) / 2;
  SetUI_ActiveSelf(m_BContent6, onPage_ > onTop);

  for (std::size_t i = 0; i < m_SlotItemCards.size(); ++i) {
    const ItemSlotMenu& slot = m_SlotItemCards[i];
    const Ptr<ItemShowData> shown = i < onPage_ ? ShowDataOf(*left[i]) : nullptr;
    slot.card->SetTooltip(shown && !shown->slotClickHandler);
    slot.card->SetCardData(shown, false);
    // Passing false also keeps Reveal from reading itemShowData, which unused slots do not have.
    Reveal(slot, false);
    SetUI_ActiveSelf(slot.SlotPanel, shown != nullptr);
    slot.SlotPanel->SetParent(i < onTop ? m_TContent6 : m_BContent6, Keep::LocalValues);
    // Putting each slot last in its row, in index order, keeps the cards in list order even if the
    // previous page was split differently.
    slot.SlotPanel->SetAsLastSibling();
  }
  // What is left now tells OnButtonClose whether another page follows.
  left.erase(left.begin(), left.begin() + static_cast<std::ptrdiff_t>(onPage_));

  revealed_ = 0;
  revealStep_ = onPage_ <= few ? slowStep : quickStep;
  // With 4 cards the last turns up at 0.8 s and the page may be left at 1.3 s; with 12 cards it is
  // 1.2 s and 1.7 s.
  m_nCloseDelayTime = revealStep_ * static_cast<float>(onPage_) + afterLast;
  m_nCloseDeltaTime = m_nDeltaTime = 0;
  m_bCheckDeltaTime = true;
  m_bAutoCloseMode = IsInRepeatBattle() || m_sOpenTargetInventoryData;
}

Ptr<ItemShowData> KxGamePopup_GetItems::ShowDataOf(const InventoryData& reward) {
  const auto shown = Make<ItemShowData>(reward.ItemID, reward.Amount);
  const stDataItem_Item& item = shown->itemBaseData->excelData;
  shown->ISN = reward.ISN;
  if (item.is_event_drop_item > 0) shown->nRewardType = static_cast<std::int32_t>(_tagINVENTREWARDTYPE::EVENT_REWARD);
  // Without a serial number there is no owned entry to open, so the card keeps its tooltip and
  // gets no handlers.
  if (shown->ISN < 1) return shown;

  if (IsRuneItem(*shown) || IsItemType(*shown, _tagITEMTYPE::AWAKEN_MATERIAL) ||
      IsItemType(*shown, _tagITEMTYPE::HERO_PIECE) || IsRuneStone(item))
    shown->slotClickHandler = [this](const Ptr<ItemShowData>& tapped) { OnClickCard(tapped); };
  if (IsRuneItem(*shown))
    shown->slotcheckSellItemHandler = [](const Ptr<ItemShowData>& rune) {
      // A rune counts as sold once its serial number is gone from the inventory.
      return !UserData::dInventoryDatas->GetData(rune->ISN);
    };
  return shown;
}

void KxGamePopup_GetItems::Reveal(const ItemSlotMenu& slot, bool isRevealed) const {
  enum Shine { None = 0, Rare = 2, SuperRare = 3, Rarest = 4 };
  const std::int32_t shine = isRevealed ? slot.card->itemShowData->itemBaseData->excelData.FX_color : None;
  SetUI_ActiveSelf(slot.card, isRevealed);
  SetUI_ActiveSelf(slot.RareFXEffect, shine == Rare);
  SetUI_ActiveSelf(slot.SRareFxEffect, shine == SuperRare);
  SetUI_ActiveSelf(slot.SSRareFxEffect, shine == Rarest);
  if (isRevealed) SetUITween_ResetPlay(slot.SlotPanel);
}

void KxGamePopup_GetItems::OnFrame() {
  constexpr float beforeTarget = 1.6f;
  m_nCloseDeltaTime += Clock::RealDeltaTime();
  // A loop, because one long frame can owe several cards: at a step of 0.1 s, 0.35 s turns up
  // three.
  while (revealed_ < onPage_ && m_nCloseDeltaTime >= revealStep_ * static_cast<float>(revealed_ + 1))
    Reveal(m_SlotItemCards[revealed_++], true);

  m_nDeltaTime = m_bCheckDeltaTime && m_bAutoCloseMode ? m_nDeltaTime + Clock::RealDeltaTime() : 0;
  // With a target, 12 cards close after 1.7 + 1.6 = 3.3 s. Without one it takes 4.5 s, or 3 s once
  // details have been looked at.
  if (m_nDeltaTime > (m_sOpenTargetInventoryData ? m_nCloseDelayTime + beforeTarget : m_nCloseDelayTime2))
    OnButtonClose();
}

// --- Details

void KxGamePopup_GetItems::OnClickCard(const Ptr<ItemShowData>& tapped) {
  constexpr float clickItemInfoDelayTime = 1;
  // Details stay shut while a target is waiting, during the first second of a page and in a repeat
  // battle.
  if (m_sOpenTargetInventoryData || isLeaving_ || m_nCloseDeltaTime < clickItemInfoDelayTime || IsInRepeatBattle())
    return;
  m_bCheckDeltaTime = false;
  // The popup may be gone by the time the details close, so the reference is tested first.
  const auto closed = [self = Ref(this)] {
    if (self) self->initCloseDelayTime2();
  };
  if (IsRuneItem(*tapped))
    OpenRewardRune(tapped->ISN, false, closed);
  else
    OpenRewardItem(tapped->ItemID, tapped->Amount, closed);
}

void KxGamePopup_GetItems::initCloseDelayTime2() {
  constexpr float afterDetails = 3;
  m_nDeltaTime = 0;
  m_bCheckDeltaTime = true;
  m_nCloseDelayTime2 = afterDetails;
}

void KxGamePopup_GetItems::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                 UtilEventManager::ListParams) {
  // Only answers to a sale can make the rune cards' sold check turn out differently here.
  if (packet != PacketProtocol::IC_ItemSell && packet != PacketProtocol::IC_ItemSellAll) return;
  for (const ItemSlotMenu& slot : m_SlotItemCards) slot.card->SlotUpdate();
}

// --- Leaving

void KxGamePopup_GetItems::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButtonClose();
}

void KxGamePopup_GetItems::OnButtonClose() {
  // Requests that come before the page's cards have had their time are dropped, not kept for
  // later.
  if (m_nCloseDeltaTime < m_nCloseDelayTime || isLeaving_) return;
  if (!m_dInventoryDatas->Datas.empty()) return DrawPage();
  m_bCheckDeltaTime = false;
  m_sOpenTargetInventoryData ? OpenTarget() : FinishScene();
}

void KxGamePopup_GetItems::OpenTarget() {
  // Taking the target out of the member means that a later close request goes to FinishScene and
  // does not open it twice.
  const auto target = Make<ItemShowData>(std::exchange(m_sOpenTargetInventoryData, nullptr));
  const auto finish = [self = Ref(this)] {
    if (self) self->FinishScene();
  };
  const bool isHero = IsItemType(*target, _tagITEMTYPE::HERO);
  const Ptr<HeroData> hero = isHero ? UserData::dHeroDatas->GetData(target->ISN) : nullptr;
  if (isHero && !hero) {
    // In a repeat battle the count runs on from where it stood, now towards m_nCloseDelayTime2,
    // for example from 3.3 to 4.5 s.
    m_bCheckDeltaTime = IsInRepeatBattle();  // the next request finishes it; in a series nobody taps
    return;
  }
  isLeaving_ = true;
  if (hero)
    Screens::PopUp("KxGamePopup_GetHeroEffect", hero->HeroID, {}, finish);
  else if (IsRuneItem(*target))
    OpenRewardRune(target->ISN, IsInRepeatBattle(), finish);
  else
    OpenRewardItem(target->ItemID, target->Amount, finish);
}

void KxGamePopup_GetItems::FinishScene() {
  isLeaving_ = true;
  // The callback is moved out before it runs, so a second call cannot run it again. The event
  // rewards are cleared only afterwards, while the callback can still read them.
  if (const Value finished = std::exchange(m_CallbackHandler, {}); finished.IsCallback()) {
    finished();
    UserData::lAddThrowEventRewardInventoryDatas->Datas.clear();
  }
  CloseThis();
}

void KxGamePopup_GetItems::ItemSlotMenu::Describe(Fields& f) {
  FIELDS(f, SlotPanel, RareFXEffect, SRareFxEffect, SSRareFxEffect);
  f("SlotItemCard", card);
}

void KxGamePopup_GetItems::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TitleText, m_TContent6, m_BContent6, m_SlotItemCards);
  CALLS(f, OnButtonClose);
}
