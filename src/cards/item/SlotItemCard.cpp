/*
 * Draws one item from its ItemShowData and handles the tap on it. SetCardData and SlotUpdate only
 * raise a flag; OnLateFrame finds it, or the one in the data, and runs UpdateCardData, so many
 * changes in a frame cost one drawing. The Show methods share itemShowData and the widgets in
 * itemCard, and some read what others have put there, so their order matters. With isCheckShow the
 * data also points back to the card, which lets a changed mark ask for a redraw.
 */
#include "cards/item/SlotItemCard.h"

#include "cards/shop/ItemToolTip.h"
#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/HeroTypes.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/TutorialDirector.h"
#include "ui/widgets/UIAlphaButton.h"

REGISTER_COMPONENT(SlotItemCard);

using namespace UtilFunction;
using NetworkModule::UserData;

namespace {
bool Is(const stDataItem_Item& item, _tagITEMTYPE type) { return item.type == std::int32_t(type); }
bool IsHeroTicket(const stDataItem_Item& item) { return item.system_efx == "Cash_hero"; }
/// Anything from a lowest grade on.
bool IsRandomFrom(const stDataItem_Item& item) {
  return item.system_efx == "Cash_random_get" && item.system_efx_param[2] > 0;
}

std::string GradeRange(std::int32_t lowest, std::int32_t highest) {
  // The names of the grades are consecutive messages, so the base plus the grade finds one: grade
  // 3 is 20167, or 22464 in Japanese.
  const std::int32_t names = UserData::sOptionData->Language == OptionData::Japanese ? 22461 : 20164;  // of grade 0
  const std::string best = ResManagerMessage::GetMsg(names + highest);
  // Lowest 2 and highest 5 print both names with the tilde between them; 0 and 5, or 5 and 5,
  // print only the name of grade 5.
  if (lowest < 1 || highest <= lowest) return best;
  return ResManagerMessage::GetMsg(names + lowest) + " " + ResManagerMessage::GetMsg("System_tilde") + " " + best;
}
}  // namespace

// Null without data or without a row, which callers have to test. The pointer leads into the row
// held by the data, so don't keep it after the data changes.
const stDataItem_Item* SlotItemCard::Item() const {
  return itemShowData && itemShowData->itemBaseData ? &itemShowData->itemBaseData->excelData : nullptr;
}

// --- Life

void SlotItemCard::FindObjects() {
  // The search runs once. SetCardData, SetCardScale and SetTooltip call this too, because they may
  // be used before OnEnable.
  if (isFindObjects) return;
  isFindObjects = true;
  if (!cardPanel) cardPanel = FindChildByName(object, "Card_Panel");
  // With this fallback cardPanel is set from here on; SetCardScale, ShowSign and PlaceCount use it
  // without a test.
  if (!cardPanel) cardPanel = object;
  if (!itemCard.bgSlot) itemCard.bgSlot = FindChildByNameComponent<Image>(cardPanel, "bgSlotImage");
  if (!itemCard.topSlot) itemCard.topSlot = FindChildByNameComponent<Image>(cardPanel, "slotTopImage");
  // A button that the layout has already wired is left alone, or one tap would run both handlers.
  if (Button* button = itemCard.cardButton; button && button->onClick.LayoutCount() == 0)
    button->onClick.Add(this, &SlotItemCard::OnClickSlotCard);
  if (cardPanel.Get() != object) SetActiveObject(cardPanel.Get(), false);  // until it is drawn
  tooltipItem = FindChildByComponent<bl_ToolTipItem>(object);
  if (!tooltipItem) return;
  // The state given by the layout is the first permission to show a tooltip; SetTooltip replaces
  // it later.
  initTooltipEnable = tooltipItem->Enabled();
  // The handler keeps a Ref and tests it, so an event that arrives after the card is gone does
  // nothing.
  tooltipItem->tooltipEventHandler = [self = Ref<SlotItemCard>(this)](bool) {
    if (self) self->SlotUpdate();
  };
}

// Sets or clears the data's pointer to this card. Clearing happens only if the pointer still names
// this card: another card may have taken over the same data, and its link must survive.
void SlotItemCard::LinkBack(bool isShown) {
  if (!isCheckShow || !itemShowData) return;
  if (isShown)
    itemShowData->slotCard = this;
  else if (itemShowData->slotCard == this)
    itemShowData->slotCard = nullptr;
}

void SlotItemCard::OnEnable() {
  FindObjects();
  LinkBack(true);
}
void SlotItemCard::OnDisable() { LinkBack(false); }
void SlotItemCard::OnLateFrame() {
  // The data's own flag is needed for cards shown without a link back, as Mark can't reach those
  // through slotCard.
  if (IsUpdateSlot || (itemShowData && itemShowData->isUpdateSlot)) UpdateCardData();
}

void SlotItemCard::SetCardData(const Ptr<ItemShowData>& data, bool ischeckshow) {
  FindObjects();
  // Has to come before the two assignments: it needs the old data and the old isCheckShow, or the
  // old data would go on pointing to a card that shows something else.
  LinkBack(false);
  itemShowData = data;
  isCheckShow = ischeckshow;
  LinkBack(true);
  if (tooltipItem) UpdateTooltip();
  SlotUpdate();
}

void SlotItemCard::SetCardScale(float fScale) {
  FindObjects();
  cardPanel->SetLocalScale(fScale);
}

// --- Drawing

void SlotItemCard::UpdateCardData() {
  // Both flags are cleared before drawing, so a redraw requested by a handler during the drawing
  // is kept for a later frame.
  IsUpdateSlot = false;
  if (itemShowData) itemShowData->isUpdateSlot = false;
  SetActiveObject(cardPanel.Get(), itemShowData != nullptr);
  // The Show methods below use itemShowData without a test and depend on this return.
  if (!itemShowData) return;
  // When several cards share the data, the one drawn last becomes its slotCard.
  LinkBack(true);
  // SetTooltip also clears initTooltipEnable, so this runs once, and the tooltip stays off after
  // the tutorial until SetTooltip(true).
  if (tooltipItem && initTooltipEnable && TutorialDirector::Instance()->IsShowTutorial()) SetTooltip(false);
  ShowMarks();
  ShowFrame();
  ShowIconAndCount();
  ShowSign();
  ShowRarity();
  ShowPieces();
  // Comes after ShowIconAndCount, whose text it measures, and after ShowPieces, which decides
  // whether the gauge is there.
  PlaceCount();
  ShowCovers();
}

void SlotItemCard::ShowMarks() {
  const stDataItem_Item* item = Item();
  const ItemShowData& show = *itemShowData;
  SetUI_Text(itemCard.cardName, item ? item->name : "");
  SetActiveObject(itemCard.cardCheck.Get(), show.isCheck());
  SetActiveObject(itemCard.cardSelect.Get(), show.isSelect());
  SetActiveObject(itemCard.cardChange.Get(), show.isChange());
  SetActiveObject(itemCard.cardNew.Get(), show.isNewItem);
  SetActiveObject(itemCard.EventIcon.Get(), show.nRewardType == std::int32_t(_tagINVENTREWARDTYPE::EVENT_REWARD));
  const bool isLocked = item && Is(*item, _tagITEMTYPE::RUNE) && show.sRuneData && show.sRuneData->RuneLock > 0;
  SetActiveObject(itemCard.LockIcon.Get(), isLocked && GetUI_ActiveSelf(itemCard.bgSlot.Get()));
  SetUI_ImageEnabled(itemCard.cardStar,
                     item && item->star > 0 ? ResManager::GetResSprite(Format("i_star{0}", item->star)) : nullptr);
  SetUI_ImageSizeEnabled(itemCard.AddIcon, item ? ResManager::GetResSprite(item->add_icon) : nullptr);
}

void SlotItemCard::ShowFrame() {
  const stDataItem_Item* item = Item();
  Sprite *slot = nullptr, *top = nullptr;
  Object* effect = nullptr;
  if (item) {
    const bool isRune = Is(*item, _tagITEMTYPE::RUNE) && itemShowData->sRuneData;
    const std::int32_t colour = isRune ? itemShowData->sRuneData->RuneRarity : item->FX_color;
    // Colour 4 takes "slot_item4", "slot_item4_top" and the red effect; colour 3 has a top and the
    // purple one; 2 and below have no top and the blue one.
    slot = ResManager::GetResSprite(Format("slot_item{0}", colour));
    if (colour > 2) top = ResManager::GetResSprite(Format("slot_item{0}_top", colour));
    effect = colour > 3 ? itemCard.shopEffect_red : colour == 3 ? itemCard.shopEffect_purple : itemCard.shopEffect_blue;
  }
  // Visiting all three puts out the effect of the item shown before. The test of the Ref keeps an
  // absent effect from matching the null of an empty card.
  for (const auto& each : {itemCard.shopEffect_blue, itemCard.shopEffect_purple, itemCard.shopEffect_red})
    SetActiveObject(each.Get(), each && each.Get() == effect);
  // Without the background both images still get their sprites but are fully transparent.
  const Color color = Color().WithAlpha(isShowBG ? 1 : 0);
  for (const auto& [image, sprite] :
       {std::pair{itemCard.bgSlot, slot ? slot : ResManager::GetResSprite("slot_inventory")},
        {itemCard.topSlot, top}}) {
    if (!image) continue;
    SetUI_ImageEnabled(image, sprite);
    image->SetColor(color);
  }
}

void SlotItemCard::ShowIconAndCount() {
  const stDataItem_Item* item = Item();
  const ItemShowData& show = *itemShowData;
  std::string icon = item ? item->icon : "", count;
  if (item && item->setIndex > 0 && show.sRuneData) {
    const RuneData& rune = *show.sRuneData;
    // Level 6 reads "+6". At level 0 the amount takes its place, but only from 2 up, so a single
    // plain rune has no count.
    if (rune.RuneLevel > 0)
      count = Format("+{0}", rune.RuneLevel);
    else if (show.Amount > 1)
      count = GetNumberComma(show.Amount);
    // "rune_1_1" is followed by the pictures of the higher grades.
    const std::int32_t grade = rune.runeGrade();
    // Grade 2 turns "rune_1_1" into "rune_1_3", since '1' + 2 is '3'. Only one character is
    // replaced, hence the test for '_' just before it, and it stays a digit up to grade 8.
    if (grade > item->rarity && icon.size() > 1 && icon[icon.size() - 2] == '_')
      icon.back() = static_cast<char>('1' + grade);
  } else if (show.Amount > 0) {
    count = GetNumberComma(show.Amount);
    // With 12 pieces held and 50 needed the count reads "12/50".
    if (show.isDrawPieceGauge) count += "/" + GetNumberComma(item ? item->system_efx_param[2] : 0);
  }
  SetUI_Text(itemCard.cardCount, count);
  SetActiveObject(itemCard.bgRuneLevel.Get(), !count.empty());
  SetUI_ImageEnabled(itemCard.cardIcon, ResManager::GetResSprite(icon));
}

/// The place that a rune fits, or the kind of a stone for runes; and as it goes by them, the size of the icon.
void SlotItemCard::ShowSign() {
  const stDataItem_Item* item = Item();
  if (!item) return SetUI_ImageEnabled(itemCard.cardRuneEquip, nullptr);
  constexpr float largeCard = 100;
  float iconScale = Is(*item, _tagITEMTYPE::HERO_PIECE) || Is(*item, _tagITEMTYPE::HERO) ? 0.98f : 0.9f;
  // Later choices override earlier ones: a rune on a card at most 100 wide shrinks to 0.7, and a
  // sign that is no equipment slot brings the icon down to 0.5 below.
  if (Is(*item, _tagITEMTYPE::RUNE) && cardPanel->Size().x <= largeCard) iconScale = 0.7f;
  if (Image* sign = itemCard.cardRuneEquip) {
    std::string name;
    if (item->equipSlot > 0)
      name = Format("i_rune_{0}", item->equipSlot);
    else if (IsRuneStone(*item) && item->system_efx_param[1] > 0)
      name = Format(item->system_efx == "Cash_rune_amplify" ? "i_rune_amplify_{0}" : "i_rune_convert_{0}",
                    item->system_efx_param[2]);
    SetUI_ImageEnabled(sign, ResManager::GetResSprite(name));
    sign->object->SetLocalScale(Is(*item, _tagITEMTYPE::RUNE) ? 0.9f : 1);
    // Asks for the sprite after it was set, so the icon shrinks only if there really is a sign
    // picture around it.
    if (sign->GetSprite() && item->equipSlot < 1) iconScale = 0.5f;
    Button* button = itemCard.cardButton;
    // When the sign is also the button's graphic, the area that takes taps has to follow the new
    // picture.
    if (button && button->TargetGraphic() == sign)
      if (UIAlphaButton* hit = sign->object->Get<UIAlphaButton>()) hit->SetAlphaImage(sign);
  }
  if (itemCard.cardIcon) itemCard.cardIcon->object->SetLocalScale(iconScale);
}

/// What a random thing or an unnamed stone may turn out to be.
void SlotItemCard::ShowRarity() {
  const stDataItem_Item* item = Item();
  ItemShowData& show = *itemShowData;
  const bool isRandom = item && IsRandomFrom(*item);
  if (isRandom) {
    // This writes to the data, not only to the screen: a lowest grade of 3 leaves the range 3 to 5
    // there.
    show.nMinRariry = item->system_efx_param[2];
    show.nMaxRarity = 5;
  }
  Text* text = itemCard.cardRarity;
  // A stone without an option of its own relies on a range that was put into the data beforehand,
  // as RewardItemList does; with a highest grade of 0 nothing is shown.
  const bool isTold = isRandom || (item && IsRuneStone(*item) && item->system_efx_param[1] == 0);
  const bool isShown = text && isTold && show.nMaxRarity > 0;
  SetActiveObject(text, isShown);
  if (!isShown) return;
  text->SetText(GradeRange(show.nMinRariry, show.nMaxRarity));
  const float top = UserData::sOptionData->Language == OptionData::English ? 1.5f : -3;  // others have higher letters
  text->object->SetOffsetMax({text->object->OffsetMax().x, top});
}

void SlotItemCard::ShowPieces() {
  const stDataItem_Item* item = Item();
  const bool isPiece = item && Is(*item, _tagITEMTYPE::HERO_PIECE);
  std::int32_t heroID = 0;
  if (item && IsHeroTicket(*item)) heroID = item->system_efx_param[1];
  // A ticket holds the hero's id itself. A piece holds the id of the whole item, and that item's
  // row holds the hero's id, so it takes one more lookup.
  if (isPiece)
    if (const auto whole = DataItem_Item::Instance()->GetResource(item->system_efx_param[1]))
      heroID = whole->excelData.system_efx_param[1];
  // Called for 0 as well, which clears the class and element signs left by the previous item.
  ShowHero(heroID);
  SetActiveObject(itemCard.heroRim.Get(), heroID > 0);  // a portrait covers the slot

  const bool isGauge = isPiece && itemShowData->isDrawPieceGauge;
  SetActiveObject(itemCard.piecePanel.Get(), isGauge);
  if (!isGauge) return;
  const std::int32_t held = itemShowData->Amount, needed = item->system_efx_param[2];
  if (Slider* slider = itemCard.pieceSlider) {
    slider->SetMax(static_cast<float>(needed));
    slider->SetValue(static_cast<float>(held));
  }
  // With 20 needed it lights at 20 and not at 19. The first test keeps it dark when nothing is
  // held, even if the row needs 0.
  SetActiveObject(itemCard.pieceIndicator.Get(), held > 0 && held >= needed);
}

/// At the foot, or above the stars that stand there, and no wider than the card. A gauge is all the ground it needs.
void SlotItemCard::PlaceCount() {
  Object* const plate = itemCard.bgRuneLevel;
  if (!plate) return;
  constexpr float atFoot = 3, aboveStars = 16;
  const bool hasStars = Item() && Item()->star > 0, isOnGauge = GetUI_ActiveSelf(itemCard.piecePanel.Get());
  plate->SetAnchoredPosition({plate->AnchoredPosition().x, hasStars || isOnGauge ? aboveStars : atFoot});
  if (Image* const ground = plate->Get<Image>()) ground->SetEnabled(!isOnGauge);

  constexpr float sides = 10;  // what the card's rim and the plate take
  const float room = cardPanel->Size().x - sides, width = itemCard.cardCount ? itemCard.cardCount->PreferredWidth() : 0;
  // A card 90 wide leaves room for 80: a count 100 wide is scaled to 0.8, one 60 wide stays at 1.
  // The test of room prevents a zero or negative scale.
  plate->SetLocalScale(room > 0 && width > room ? room / width : 1);
}

void SlotItemCard::ShowHero(std::int32_t heroID) {
  const auto hero = heroID > 0 ? DataHero_HeroBase::Instance()->GetResource(heroID) : nullptr;
  const bool isShown = hero && hero->excelData.elenemt != std::int32_t(eHeroElement::ALL);
  const auto sign = [=](const char* name, std::int32_t number) {
    return isShown ? ResManager::GetResSprite(Format(name, number)) : nullptr;
  };
  // The arguments are evaluated before the lambda runs, so hero has to be guarded here too.
  SetUI_ImageEnabled(itemCard.cardClass, sign("i_c_{0}", isShown ? hero->excelData.classtype : 0));
  SetUI_ImageEnabled(itemCard.cardelement, sign("i_a_{0}", isShown ? hero->excelData.elenemt : 0));
}

void SlotItemCard::ShowCovers() {
  const ItemShowData& show = *itemShowData;
  // An empty std::function throws when called, so it is tested first.
  SetActiveObject(itemCard.sellItem_BG_Panel.Get(),
                  show.slotcheckSellItemHandler && show.slotcheckSellItemHandler(itemShowData));
  SetActiveObject(itemCard.DisableBG.Get(), CheckDisableHandler());
  SetActiveObject(itemCard.DisableLock.Get(), show.isDisableLock);
  SetActiveObject(itemCard.InactiveBG.Get(), show.isInactive);
}

bool SlotItemCard::CheckDisableHandler() const {
  // During a tutorial the card's own handler isn't asked: cards under "HeroScroll" are covered
  // except the tutorial's target, and cards elsewhere are not covered.
  if (TutorialDirector::Instance()->IsShowTutorial())
    return object->FindUp("HeroScroll") && !TutorialDirector::Instance()->IsTutorialTarget(object->Name());
  return checkDisableHandler && checkDisableHandler(itemShowData);
}

// --- The tooltip

void SlotItemCard::SetTooltip(bool isEnable) {
  FindObjects();
  if (!tooltipItem) return;
  initTooltipEnable = isEnable;
  AllowTooltip(isEnable);
}

// Needs tooltipItem, which both callers have tested. For a hero ticket the tooltip is off and the
// tap flag is set instead; without a row the flag is set too, so the tap tests the row again.
void SlotItemCard::AllowTooltip(bool isEnable) {
  const stDataItem_Item* item = Item();
  tooltipItem->SetEnabled(isEnable && !(item && IsHeroTicket(*item)));
  tooltipDirectGetHeroItem = isEnable && (!item || IsHeroTicket(*item));
}

void SlotItemCard::UpdateTooltip() {
  // If not allowed or without a row, the text is emptied, so a reused card doesn't keep the words
  // of its last item.
  const bool isTold = initTooltipEnable && Item();
  if (isTold) AllowTooltip(true);
  const std::string text = isTold ? TooltipText() : "";
  if (tooltipItem->Get_Text() != text) tooltipItem->Set_Text(text);
}

std::string SlotItemCard::TooltipText() const {
  const Ptr<RuneData> rune = Is(*Item(), _tagITEMTYPE::RUNE) ? itemShowData->sRuneData : nullptr;
  // Rune data made for a mere preview has no id, so it takes that of the row before its name is
  // asked for. This changes the rune held by the data, although the method is const.
  if (rune && rune->ItemID < 1) {
    rune->ItemID = Item()->index;
    rune->FindBaseData();
  }
  return ItemToolTipText(*itemShowData->itemBaseData, rune ? rune->runeItemNameText() : "");
}

// --- The tap

void SlotItemCard::OnClickSlotCard() {
  const Ptr<ItemShowData> tapped = itemShowData;  // the handler may give the card other data
  if (!itemCard.cardButton || !tapped) return;
  // Goes by the cover as last drawn, not by asking the handler again.
  if (GetUI_ActiveSelf(itemCard.DisableBG.Get()) && !tapped->isPassDisable) return;

  if (tapped->isNewItem) {
    tapped->isNewItem = false;
    SetActiveObject(itemCard.cardNew.Get(), false);
    // The data may be a copy, so the player's own entry has to lose the mark as well, or the next
    // copy of it would be new again. There may be no such entry, as with a preview.
    if (const Ptr<InventoryData> held = UserData::dInventoryDatas->GetData(tapped->ISN)) {
      held->isNewItem = false;
      if (!held->itemBaseData || !Is(held->itemBaseData->excelData, _tagITEMTYPE::RUNE))
        Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::InvenCount);
    }
  }
  // Read before the handler runs, because new data given to the card there would change the flag.
  const bool isTicket = tooltipDirectGetHeroItem;
  // The handler is copied first, so it stays alive even if it replaces the one in the data while
  // running.
  if (const ItemShowData::ItemClickHandler clicked = tapped->slotClickHandler) clicked(tapped);
  if (isTicket && tapped->itemBaseData) ShowHeroOfTicket(tapped->itemBaseData->excelData);
}

void SlotItemCard::ShowHeroOfTicket(const stDataItem_Item& ticket) const {
  constexpr std::int32_t notInBook = 2;
  // No popup may interrupt a tutorial or a repeated battle that hasn't stopped.
  if (TutorialDirector::Instance()->IsShowTutorial() ||
      PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus() != _tagREPEATWAR_STATUS_TYPE::STOP)
    return;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(ticket.system_efx_param[1]);
  if (!hero || hero->excelData.book == notInBook) return;
  const auto show = Make<HeroShowData>();
  show->HeroID = ticket.system_efx_param[1];
  show->heroBaseData = hero;
  Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{show});
}

void SlotItemCard::ItemCardRow::Describe(Fields& f) {
  FIELDS(f, cardButton, cardIcon);
  // A layout may leave these out, which is why the drawing code tests the ones it uses directly.
  OPTIONAL_FIELDS(f, bgSlot, topSlot, cardCount, cardName, cardRarity, cardChange, cardSelect, cardCheck, cardRuneEquip,
                  bgRuneLevel, cardStar, cardNew, cardelement, cardClass, heroRim, piecePanel, pieceIndicator,
                  pieceSlider, DisableBG, DisableLock, InactiveBG, LockIcon, AddIcon, EventIcon, shopEffect_blue,
                  shopEffect_purple, shopEffect_red, sellItem_BG_Panel);
}
void SlotItemCard::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, cardPanel);
  FIELDS(f, itemCard, isShowBG);
  CALLS(f, OnClickSlotCard);
}
