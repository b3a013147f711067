/*
 * Draws a row of day tabs and reports the day that is tapped. Offer stores the first day, the
 * chosen day and the callback, then has MakeItemList build the rows, which ShowCard fills. A tap
 * leads through the card's handler to CallbackClickItem, which redraws the tabs before it tells
 * the owner.
 */
#include "modes/guild/dungeon/GuildDungeonList.h"

#include <utility>

#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(GuildDungeonCard);
REGISTER_COMPONENT(GuildDungeonList);

void GuildDungeonCard::Describe(Fields& f) {
  FIELDS(f, picture, nameText, selectBG);
  CALLS(f, OnClickSlotCard);
}

void GuildDungeonCard::SetCardData(std::int32_t nDifficulty, bool isChosen, std::function<void()> clicked) {
  const auto row = DataStage_Difficulty::Instance()->GetResource(nDifficulty);
  SetUI_ImageEnabled(picture, row ? ResManager::GetResSprite(row->excelData.difficulty_img_prefab) : nullptr);
  SetUI_Text(nameText, row ? row->excelData.difficulty_name : "");
  SetUI_ActiveSelf(selectBG, isChosen);
  slotClickHandler = std::move(clicked);
}

// The call runs on a copy: it can lead to MakeItemList, whose SetCardData overwrites
// slotClickHandler, and a function must not be replaced while it runs.
void GuildDungeonCard::OnClickSlotCard() { std::function<void()>{slotClickHandler}(); }  // which gives the card another

void GuildDungeonList::Offer(bool showAll, std::int32_t day, std::function<void(std::int32_t day)> chosen) {
  firstDay_ = showAll ? 0 : GuildRules::Monday;
  day_ = day;
  slotClickHandler = std::move(chosen);
  if (day - firstDay_ < MakeItemList()) tabScroll->SetMoveIndexRow(day - firstDay_, true);
}

std::int32_t GuildDungeonList::MakeItemList() {
  // The + 1 counts Friday itself.
  return ShowRows(
      DataStage_AreaBase::Instance()->GetResource(GuildRules::dungeonArea) ? GuildRules::Friday + 1 - firstDay_ : 0);
}

bool GuildDungeonList::ShowCard(Object* card, std::int32_t index) {
  const std::int32_t day = firstDay_ + index;
  card->Get<GuildDungeonCard>()->SetCardData(GuildRules::dungeonArea + day, day == day_,
                                             [this, day] { CallbackClickItem(day); });
  return true;
}

void GuildDungeonList::CallbackClickItem(std::int32_t day) {
  // The new day is stored before the comparison with the old one, so a tap on the chosen tab ends
  // here, and otherwise the redraw already marks the new tab.
  if (std::exchange(day_, day) == day) return;
  MakeItemList();
  slotClickHandler(day);
}
