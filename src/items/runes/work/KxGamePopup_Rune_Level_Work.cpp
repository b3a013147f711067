/*
 * Lets the player pair one option of a rune with one stone, shows the price, and opens the
 * confirmation for amplifying or converting. The left choice is an option card and the right one a
 * stone; changing the left clears the right, and each change of the right ends in ShowCost, which
 * also sets the button. DrawItem refreshes the rune first, then its options, then the stone lists,
 * because each step uses the one before. Changing tabs or the rune set filter drops both choices
 * and asks for a redraw.
 */
#include "items/runes/work/KxGamePopup_Rune_Level_Work.h"

#include <algorithm>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/Silver.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "items/runes/work/RunePresentation.h"
#include "items/runes/work/RuneWorkCards.h"
#include "items/runes/work/RuneWorkList.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Rune_Level_Work);
REGISTER_COMPONENT(KxGamePopup_Rune_Level_Work_Page);

void KxGamePopup_Rune_Level_Work_Page::OnEnable() {
  if (callback_OnEnable) callback_OnEnable();
}

void KxGamePopup_Rune_Level_Work_Page::Describe(Fields& f) { FIELDS(f, runeWorkList, tabCount); }

void KxGamePopup_Rune_Level_Work::OnCreate() {
  script_RuneLevel = object->FindUp<KxGamePopup_Rune_Level>();
  for (RuneItemOpCard* option : listRuneItemOpCard) {
    // The cards ask the page whether they are chosen, so the choice is held in one place.
    option->checkToggleHandler = [this](RuneItemOpCard* card) { return card == _toggleItemLeft.Get(); };
    option->checkClickHandler = [this](RuneItemOpCard* card) {
      // A tap on the chosen card takes the choice back; the answer tells the card its state after
      // the tap.
      Toggle_ItemLeft(card == _toggleItemLeft.Get() ? nullptr : card);
      return card == _toggleItemLeft.Get();
    };
  }
  listTabMenu.Bind(this);
  for (TabPageBase* page : listTabMenu.tabPage) BindPage(static_cast<Page*>(page));
  // The new state is ignored, so a tab being switched off clears the choices just as one being
  // switched on does.
  for (Toggle* tab : listTabMenu.tabButton) tab->onChanged.Add(this, [this](bool) { ClearSelectItem(); });
}

void KxGamePopup_Rune_Level_Work::BindPage(Page* page) {
  page->SetCallback_OnEnable([this] { FadeOutBlind(m_TweenAlpha); });
  // A stone is recognised by its data and not by its card, so the choice doesn't depend on which
  // card shows it.
  page->runeWorkList->checkToggleHandler = [this](RuneWorkCard* card) {
    return card->itemShowData == _toggleItemRight;
  };
  page->runeWorkList->checkClickHandler = [this](RuneWorkCard* card) {
    Toggle_ItemRight(card->itemShowData == _toggleItemRight ? nullptr : card->itemShowData);
    return _toggleItemRight != nullptr;
  };
}

void KxGamePopup_Rune_Level_Work::OnEnable() {
  if (callback_OnEnable) callback_OnEnable();
}

RuneWorkList& KxGamePopup_Rune_Level_Work::ShownList() const {
  // A negative selectMenu is taken as the first tab. The casts here and below require every page
  // of this menu to be a Page.
  const auto shown = static_cast<std::size_t>(std::max(listTabMenu.selectMenu, 0));
  return *static_cast<Page&>(*listTabMenu.tabPage[shown]).runeWorkList;
}

// --- Drawing

void KxGamePopup_Rune_Level_Work::DrawItem() {
  const Ptr<RuneData> found = script_RuneLevel ? script_RuneLevel->FindSlotRuneData() : nullptr;
  if (!found) return;
  script_RuneLevel->CheckRuneWork();
  if (!runeInfo.Show(found, RuneBlock::Options::Plain)) return OnButton_Close();
  // Taken from what runeInfo now shows, so the options, stones and price below work on the same
  // record as the display.
  rune_ = runeInfo.slotItemCard->itemShowData->sRuneData;
  MakeRuneOpList();
  MakeStoneLists();
}

/// Only one position of a rune can ever be converted.
void KxGamePopup_Rune_Level_Work::MakeRuneOpList() {
  constexpr std::int32_t anotherIsConverted = 21692;
  const std::int32_t converted = rune_->RuneConvertSlot;
  // Applies on the converting tab once a position has been converted. With position 2 converted,
  // the other cards get the message and card 2 gets 0; on the amplifying tab all of them get 0.
  const bool isRestricted = ShownList().runeWorkType == eRuneWorkType::Convert && converted > 0;
  std::int32_t position = 0;
  for (RuneItemOpCard* card : listRuneItemOpCard) {
    ++position;
    card->SetCardData(OptionAt(*rune_, position), position, converted);
    card->nMsgValue1 = isRestricted && position != converted ? anotherIsConverted : 0;
  }
  // A choice is dropped if its option has gone or has just become restricted. Being done before
  // MakeStoneLists, it keeps the stones from being listed for a position that no longer counts.
  if (_toggleItemLeft && (!_toggleItemLeft->itemShowData || _toggleItemLeft->nMsgValue1 > 0)) Toggle_ItemLeft(nullptr);
}

void KxGamePopup_Rune_Level_Work::MakeStoneLists() {
  // Both lists are filled, not only the visible one, because each tab shows its own total.
  for (TabPageBase* base : listTabMenu.tabPage) {
    const Page& page = static_cast<Page&>(*base);
    page.runeWorkList->ShowInvenList(rune_, ChosenPosition(), IsToggle_RuneSet);
    SetUI_Text(page.tabCount, std::to_string(page.runeWorkList->GetTotalItem()));
  }
  // The lists have been made anew, so the chosen stone is looked up again by its number. If it is
  // used up or no longer fits, the choice becomes empty. The call is made either way, so every
  // drawing refreshes the price.
  Toggle_ItemRight(_toggleItemRight ? ShownList().FindUsable(_toggleItemRight->ISN) : nullptr);
}

void KxGamePopup_Rune_Level_Work::ShowCost() {
  constexpr std::int32_t costOfAmplifying = 21671, costOfConverting = 21672;
  const bool amplifies = ShownList().runeWorkType == eRuneWorkType::Amplify;
  // Without a stone the price is 0, which IsPossible reads as not ready. It must be set before the
  // button is updated at the end.
  nRuneWorkCost = _toggleItemRight ? RuneWorkPrice(*rune_, _toggleItemRight->itemBaseData->excelData) : 0;
  SetUI_Text(uiCostText, ResManagerMessage::GetMsg(amplifies ? costOfAmplifying : costOfConverting));
  SetUI_TextNumber(uiTextPrice, nRuneWorkCost);
  SetUI_ActiveSelf(uiButton_Amplify, amplifies);
  SetUI_ActiveSelf(uiButton_Convert, !amplifies);
  SetUI_ButtonInteractable(amplifies ? uiButton_Amplify : uiButton_Convert, IsPossible());
}

// --- Choosing

std::int32_t KxGamePopup_Rune_Level_Work::ChosenPosition() const {
  return _toggleItemLeft ? _toggleItemLeft->nSeqRuneOP : 0;
}

// All option cards are marked for an update, since the old choice and the new one both look
// different now. The stone is cleared because it was picked for the previous position, so an
// option has to be chosen before its stone.
void KxGamePopup_Rune_Level_Work::Toggle_ItemLeft(RuneItemOpCard* card) {
  _toggleItemLeft = card;
  for (RuneItemOpCard* option : listRuneItemOpCard) option->IsUpdateSlot = true;
  ShownList().Check_RuneOptionID(ChosenPosition());
  Toggle_ItemRight(nullptr);
}

void KxGamePopup_Rune_Level_Work::Toggle_ItemRight(const Ptr<ItemShowData>& stone) {
  // The old stone is marked before it is replaced and the new one after, so both redraw their
  // state.
  if (_toggleItemRight) _toggleItemRight->isUpdateSlot = true;
  _toggleItemRight = stone;
  if (stone) stone->isUpdateSlot = true;
  ShowCost();
}

void KxGamePopup_Rune_Level_Work::ClearSelectItem() {
  Toggle_ItemLeft(nullptr);
  // Only asks for a redraw, which then lists the stones for no chosen position.
  isItemUpdate = true;
}

void KxGamePopup_Rune_Level_Work::OnToggle_RuneSet(bool isOn) {
  IsToggle_RuneSet = isOn;
  ClearSelectItem();
}

// --- Buttons

bool KxGamePopup_Rune_Level_Work::IsPossible() const {
  // Needs an option, a stone and a price; a price of 0 keeps the button off.
  return _toggleItemLeft && _toggleItemRight && nRuneWorkCost != 0;
}

void KxGamePopup_Rune_Level_Work::OpenConfirmation() {
  constexpr std::int32_t levelTooLow = 21681;
  if (!IsPossible()) return;
  // Level and silver are checked before asking whether the stone would gain anything, so the
  // player sees just the first obstacle.
  if (rune_->RuneLevel < lowestLevelForStones) return Dialogs::ShowToast(levelTooLow);
  if (!Silver::Check(nRuneWorkCost)) return;
  const eRuneWorkType work = ShownList().runeWorkType;
  // WhyNoGain gives the number of a message, or 0 when the stone is worth using.
  if (const std::int32_t why =
          WhyNoGain(_toggleItemRight->itemBaseData->excelData, work, *_toggleItemLeft->itemShowData))
    return Dialogs::ShowMessage(why);
  Screens::PopUp("KxGamePopup_Rune_SubOpUp", Value::List{work, script_RuneLevel, _toggleItemLeft, _toggleItemRight}, {},
                 [self = Ref(this)] {
                   // The page may be gone by the time the popup calls back, so the reference is
                   // tested first. The redraw picks up whatever the work has changed.
                   if (self) self->isItemUpdate = true;
                 });
}

void KxGamePopup_Rune_Level_Work::OnButton_Help() {
  constexpr std::int32_t title = 40625, text = 40626;
  Screens::PopUp("KxGamePopup_Desc", Value::List{ResManagerMessage::GetMsg(title), ResManagerMessage::GetMsg(text)});
}

void KxGamePopup_Rune_Level_Work::OnButton_Close() { script_RuneLevel->OnButton_Close(); }

void KxGamePopup_Rune_Level_Work::Describe(Fields& f) {
  FIELDS(f, listTabMenu, runeInfo, listRuneItemOpCard, uiTextPrice, uiCostText, uiButton_Amplify, uiButton_Convert,
         m_TweenAlpha);
  CALLS(f, OnButton_Amplify, OnButton_Convert, OnButton_Cancel, OnButton_Help, OnButton_Close, OnToggle_RuneSet);
}
