/*
 * Works out which looks a hero has to offer and draws the card for one of them. The HeroLook
 * functions join three sources: the costume table, the player's inventory and the shop table. A
 * SlotHeroCostumeShowData gathers the rows and texts for one look when it is made, and the card
 * draws from that record. Whether a look is selected, worn or locked is not stored in the card but
 * asked through handlers at each redraw. Setting IsUpdateSlot requests such a redraw for the next
 * frame.
 */
#include "heroes/costume/SlotHeroCostumeCard.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_Costume_Option.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/ShopList.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotHeroCostumeCard);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

// A costume is owned through its item: what counts is the amount of baseitem in the inventory, not
// the costume's own number. An unknown costume counts as not held.
bool HeroLook::IsHeld(std::int32_t costume) {
  const auto row = DataHero_Costume::Instance()->GetResource(costume);
  return row && InventoryDatas::GetAmountByItemID(row->excelData.baseitem) > 0;
}

// Returns the first shop row that is on sale, has the costume type and sells the costume's
// baseitem, or null if there is none. It walks through the shop table on each call.
Ptr<const DataItem_shopRow> HeroLook::OfferOf(std::int32_t costume) {
  const auto worn = DataHero_Costume::Instance()->GetResource(costume);
  if (!worn) return nullptr;
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator())
    if (const auto& offer = row->excelData; offer.onsale != 0 &&
                                            offer.Type == static_cast<std::int32_t>(_tagSHOPTYPE::COSTUME) &&
                                            offer.ItemIndex == worn->excelData.baseitem)
      return row;
  return nullptr;
}

HeroLook::Choice HeroLook::ChoiceFor(const HeroData& hero) {
  std::vector<const stResData_Costume*> costumes;
  // Ids up to awakened stand for the hero's own looks, and costumes with costume_book 0 are not
  // offered.
  for (const auto& [id, row] : DataHero_Costume::Instance()->GetResEnumerator())
    if (id > awakened && row->excelData.basehero == hero.HeroID && row->excelData.costume_book != 0)
      costumes.push_back(&row->excelData);
  // The highest costume_sort comes first; equal values keep the order of the table.
  std::ranges::stable_sort(costumes, std::greater(), &stResData_Costume::costume_sort);

  Choice choice{.looks = {plain, awakened}};
  // Held costumes are all listed, but of the others just the first, which also becomes the
  // proposed look. With sort values 40 (held), 30, 20 (both not held) and 10 (held), the cards are
  // plain, awakened, 40, 30 and 10, and 30 is selected. The card has to be added before
  // choice.first is set, as the first line tests for none.
  for (const stResData_Costume* costume : costumes) {
    const bool isHeld = IsHeld(costume->id);
    if (isHeld || choice.first == none) choice.looks.push_back(costume->id);
    if (!isHeld && choice.first == none) choice.first = costume->id;
  }
  // With no costume left to get, the worn look is proposed, provided it has a card. Otherwise the
  // choice stays none.
  if (choice.first == none && std::ranges::count(choice.looks, hero.HeroCostume) > 0) choice.first = hero.HeroCostume;
  return choice;
}

// --- The record

SlotHeroCostumeCard::SlotHeroCostumeShowData::SlotHeroCostumeShowData(std::int32_t costumeID, std::int32_t heroID,
                                                                      std::int32_t heroCostume)
    : costumeID(costumeID), heroID(heroID), heroCostume(heroCostume) {
  FindBaseData();
}

void SlotHeroCostumeCard::SlotHeroCostumeShowData::FindBaseData() {
  constexpr std::int32_t firstGrade = 21399, gradeCount = 3, ownLook = 800000;
  // For the hero's own looks the costume and shop rows stay null, which the card relies on to hide
  // options and price.
  const bool isCostume = costumeID > HeroLook::awakened;
  costumeData = isCostume ? DataHero_Costume::Instance()->GetResource(costumeID) : nullptr;
  shopData = isCostume ? HeroLook::OfferOf(costumeID) : nullptr;
  heroBaseData = DataHero_HeroBase::Instance()->GetResource(heroID);
  costumeName = costumeGrade = "";
  if (heroBaseData && !isCostume) {
    costumeName = heroBaseData->excelData.name;
    costumeGrade = ResManagerMessage::GetMsg(ownLook);
  }
  if (!costumeData) return;
  costumeName = costumeData->excelData.costume_name;
  // Grades 1, 2 and 3 give the messages 21399, 21400 and 21401. Any other grade leaves the text
  // empty.
  if (const std::int32_t grade = costumeData->excelData.costume_grade; grade >= 1 && grade <= gradeCount)
    costumeGrade = ResManagerMessage::GetMsg(firstGrade + grade - 1);
  // Reading the new mark also clears it in the inventory, so a record made later for the same
  // costume no longer carries it. This makes building a record a step with a side effect.
  if (const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(costumeData->excelData.baseitem))
    isNew = std::exchange(held->isNewItem, false);
}

// --- The card

void SlotHeroCostumeCard::Describe(Fields& f) {
  FIELDS(f, costumeName, costumeGrade, DescText, PriceText, OptionTexts, heroImage, selectImage, newImage, EffectPanel,
         PricePanel, rootPanel, disable, markerList);
  CALLS(f, OnClickSlotCard);
}

void SlotHeroCostumeCard::SetCardData(const Ptr<SlotHeroCostumeShowData>& data) {
  slotShowData = data;
  IsUpdateSlot = true;
}

void SlotHeroCostumeCard::OnFrame() {
  // Costs nothing while no redraw is asked for. UpdateCardData clears the request.
  if (!IsUpdateSlot) return;
  if (slotShowData && Selection::selectHero) slotShowData->heroCostume = Selection::selectHero->HeroCostume;
  UpdateCardData();
}

void SlotHeroCostumeCard::OnClickSlotCard() {
  if (slotClickHandler) slotClickHandler(slotShowData);
}

std::string SlotHeroCostumeCard::GetHeroIcon() const {
  if (!slotShowData || !slotShowData->heroBaseData) return {};
  const auto& costume = slotShowData->costumeData;
  // A costume without an icon, and both of the hero's own looks, use the hero's icon.
  return costume && !costume->excelData.heroIcon.empty() ? costume->excelData.heroIcon
                                                         : slotShowData->heroBaseData->excelData.heroIcon;
}

// Turns the effect name of a costume option into the number of its message, or 0 for a name not in
// the table. The numbers match those in KxGamePopup_HeroCostume::SetOptionPanel.
std::int32_t SlotHeroCostumeCard::GetOptionStringKey(std::string_view key) {
  constexpr std::pair<std::string_view, std::int32_t> names[] = {
      {"H_maxhp_up_add", 20055}, {"H_atk_up_add", 20057},     {"H_def_up_add", 20058}, {"H_spd_up_add", 20056},
      {"H_cri_up_add", 20059},   {"H_cri_dmg_up_add", 20060}, {"H_acc_up_add", 20061}, {"H_res_up_add", 20062},
      {"State_vampire", 20149},  {"State_revenge", 20148}};
  for (const auto& [effect, message] : names)
    if (effect == key) return message;
  return 0;
}

std::string SlotHeroCostumeCard::AddYellowColor(const std::string& text) {
  return Format("<color=#ffe480>{0}</color>", text);
}

void SlotHeroCostumeCard::UpdateCardData() {
  IsUpdateSlot = false;
  // Without the hero's row there is nothing to draw, so the whole card is hidden, and the handlers
  // are not asked.
  const bool isShown = slotShowData && slotShowData->heroBaseData;
  SetUI_ActiveSelf(rootPanel, isShown);
  if (!isShown) return;
  // A handler that is not set counts as a no: the card is then not selected, not worn and not
  // locked.
  const auto ask = [this](const SlotHeroCostumeCardClickHandler& handler) { return handler && handler(slotShowData); };
  const bool isCostume = slotShowData->costumeID > HeroLook::awakened, isDisabled = ask(slotDisableHandler);
  SetUI_Text(costumeName, slotShowData->costumeName);
  SetUI_Text(costumeGrade, isCostume ? "" : Format("<color=#d2e6ff>{0}</color>", slotShowData->costumeGrade));
  SetUI_ImageEnabled(heroImage, ResManager::GetResSprite(GetHeroIcon()));
  SetUI_ActiveSelf(EffectPanel, isCostume);
  SetUI_ActiveSelf(newImage, slotShowData->isNew);
  SetUI_ActiveSelf(disable, isDisabled);
  SetUI_ActiveSelf(selectImage, ask(slotChoiceHandler));
  ShowOptions();
  ShowState(ask(slotSetHandler), isDisabled);
}

void SlotHeroCostumeCard::ShowOptions() {
  const auto& costume = slotShowData->costumeData;
  for (std::size_t k = 0; k < OptionTexts.size(); ++k) {
    // The card may have more text lines than the costume has options. Lines past the end, and
    // entries of 0 or without a row, are hidden.
    const std::int32_t index = costume && k < costume->lOptionID.size() ? costume->lOptionID[k] : 0;
    const auto option = index > 0 ? DataHero_Costume_Option::Instance()->GetResource(index) : nullptr;
    SetUI_ActiveSelf(OptionTexts[k], option != nullptr);
    if (!option) continue;
    SetUI_Text(OptionTexts[k],
               ResManagerMessage::GetMsg(GetOptionStringKey(option->excelData.costume_option_system_efx)) +
                   AddYellowColor(Format(" + {0}", option->excelData.costume_option_lv[0])));
  }
}

void SlotHeroCostumeCard::ShowState(bool isWorn, bool isDisabled) {
  constexpr std::int32_t worn = 21418, plainLook = 21799, awakenedLook = 21800, owned = 20491;
  const SlotHeroCostumeShowData& look = *slotShowData;
  // The first match wins, so a worn look says so whichever it is. A locked awakened look keeps its
  // own caption; 0, meaning no caption, is left for a costume that is not held.
  const std::int32_t state = isWorn                                 ? worn
                             : look.costumeID == HeroLook::plain    ? plainLook
                             : look.costumeID == HeroLook::awakened ? awakenedLook
                             : isDisabled                           ? 0
                                                                    : owned;
  SetUI_ActiveSelf(DescText, state != 0);
  if (state != 0)
    SetUI_Text(DescText,
               Format("<color=#{0}>{1}</color>", isWorn ? "ffe682" : "8ca0be", ResManagerMessage::GetMsg(state)));

  const bool isSold = look.shopData && look.costumeData && look.shopData->excelData.price > 0;
  // Caption and price exclude each other: the price appears just where there is no caption and the
  // shop asks more than 0.
  SetUI_ActiveSelf(PricePanel, state == 0 && isSold);
  if (isSold) SetUI_TextNumber(PriceText, look.shopData->excelData.price);
  // Markers count from 1, so an effect_marker of 2 shows the second entry and 0 shows none. If the
  // look is not sold, the comparison is skipped and all of them are hidden.
  for (std::int32_t marker = 1; Object * shown : markerList)
    SetUI_ActiveSelf(shown, isSold && look.shopData->excelData.effect_marker == marker++);
}
