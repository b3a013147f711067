/*
 * Fills the pages of the rune tab with one row for each set, showing how much of it the player
 * holds and whether something is new. The rows are made once, at the first event a page gets; each
 * "ShowRuneSetList" from the tab then counts the inventory afresh. ListsRunes() tells a page of
 * runes from one of stones. A tap on a row opens the list of its set beside the tab, or the
 * equipment popup for the row of all runes.
 */
#include "items/runes/tab/RuneSetPages.h"

#include <map>

#include "cards/item/ItemKinds.h"
#include "cards/rune/RuneTexts.h"
#include "core/Saturated.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "items/runes/lists/RuneChoice.h"
#include "items/runes/tab/KxGameScreen_HeroInfo_Rune.h"
#include "net/records/Inventory.h"
#include "net/session/Held.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::AddChild;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(InvenRuneSetRow);
REGISTER_COMPONENT(KxGameScreen_HeroInfo_RuneSetPage);
REGISTER_COMPONENT(KxGameScreen_HeroInfo_RuneWorkPage);

// --- A row

void InvenRuneSetRow::SetData(std::int32_t nSetIndex, const std::string& strName) {
  runeSetIndex_ = nSetIndex;
  // Index 0 is the row of all runes; it belongs to no set and has a picture of its own.
  SetUI_ImageEnabled(cardIconSet, nSetIndex > 0 ? RuneSetSprite(nSetIndex) : ResManager::GetResSprite("i_p_rune"));
  SetUI_Text(cardName, strName);
}

void InvenRuneSetRow::SetCount(std::int64_t nCount, std::int32_t newCount) {
  SetUI_ActiveSelf(bgText, nCount > 0);
  SetUI_Text(cardCount, nCount > 0 ? std::to_string(nCount) : "");
  SetUI_ActiveSelf(cardNew, newCount > 0);
}

void InvenRuneSetRow::OnLateFrame() {
  // Asked on each frame, as a lesson can start or move on while the rows stand. It goes by the
  // object's name, which AddRow gives.
  SetUI_ButtonInteractable(cardButton, TutorialDirector::Instance()->IsTutorialTarget(object->Name()));
}

void InvenRuneSetRow::Describe(Fields& f) { FIELDS(f, cardButton, cardIconSet, cardName, cardCount, bgText, cardNew); }

// --- A page

void RuneSetListPage::FindObjects() {
  constexpr std::int32_t allRunes = 20190;
  // Runs at every event, so rows that exist must end it, or each refresh would add them all again.
  if (!listRuneSetData.empty()) return;
  if (ListsRunes()) AddRow(0, "0", ResManagerMessage::GetMsg(allRunes));
  // The name of the row's object is built from set_name_index, while taps and counts go by
  // set_index.
  for (const auto& [index, set] : DataItem_Item_SetData::Instance()->GetResEnumerator())
    AddRow(set->excelData.set_index, set->excelData.set_name_index, set->strRuneSetName);
}

/// Tutorials find a row by its name.
void RuneSetListPage::AddRow(std::int32_t setIndex, const std::string& key, const std::string& name) {
  InvenRuneSetRow* row = AddChild(UI_Content, prefabRuneCard)->Get<InvenRuneSetRow>();
  row->object->SetName(Format("{0}_{1}", prefabRuneCard->Name(), key));
  row->SetData(setIndex, name);
  row->cardButton->onClick.Add(this, [this, setIndex] { OnButton_RuneSetData(setIndex); });
  listRuneSetData.emplace_back(row);
}

std::int32_t RuneSetListPage::SetPage_Event(const std::string& enentType, std::int32_t) {
  // Comes before the test, so any event makes the rows, even one that counts nothing and returns
  // 0.
  FindObjects();
  if (enentType != "ShowRuneSetList") return 0;
  struct Held {
    std::int64_t amount = 0;
    std::int32_t news = 0;
  };
  std::map<std::int32_t, Held> bySet;
  for (const auto& [isn, entry] : UserData::dInventoryDatas->Datas) {
    const bool isCounted = ListsRunes() ? IsRuneItem(*entry) && entry->Amount > 0 : IsWorkStone(*entry);
    // Entries without a set are left out, so nothing is ever added under 0 and the row of all
    // runes shows no count.
    if (!isCounted || entry->itemBaseData->excelData.setIndex < 1) continue;
    Held& held = bySet[entry->itemBaseData->excelData.setIndex];
    // Amounts add up, but isNewItem is added once for each entry: stacks of 20 and 5 stones, the
    // first one new, give 25 and 1.
    held.amount = Saturated(std::int64_t{held.amount} + entry->Amount);
    held.news += entry->isNewItem;
  }
  std::int64_t total = 0;
  for (InvenRuneSetRow* row : listRuneSetData) {
    // A set of which nothing is held is created here with zeros, which clears an old count from
    // its row.
    const Held& held = bySet[row->runeSetIndex()];
    row->SetCount(held.amount, held.news);
    // Only sets that have a row enter the total, and so the text and the returned number.
    total += held.amount;
  }
  SetUI_Text(runeCount,
             Format(ListsRunes() ? "{0}/{1}" : "{0}", total, DataMain_Config::GetConfigInt("c_rune_slot_max")));
  return static_cast<std::int32_t>(total);
}

void RuneSetListPage::OnButton_RuneSetData(std::int32_t setIndex) {
  // The page has to lie below the rune tab, since the row of all runes calls it directly.
  KxGameScreen_HeroInfo_Rune* tab = object->FindUp<KxGameScreen_HeroInfo_Rune>();
  Log(Format("{0}::OnButton_RuneSetData(), setIndex={1}", LogComponentName(this), setIndex));
  // The list could not show this row: its OnSet closes at once for a set below 1.
  if (setIndex == 0) return tab->OnButton_HeroRune();
  // KxGamePopup_Rune_ItemList::OnSet reads these by position: the set, the tab, the kind of list.
  ShowBeside("KxGamePopup_Rune_ItemList", Value::List{setIndex, tab, listed_});
}

void RuneSetListPage::Describe(Fields& f) { FIELDS(f, runeCount, UI_Content, prefabRuneCard); }
