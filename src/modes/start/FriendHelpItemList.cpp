/*
 * Keeps the list of heroes on loan, sorts it, handles the choice among them and draws it in
 * scrolling rows. MakeHeroList wraps the stored offers in records, SortReload orders and numbers
 * them, and _Reload sizes the scroller, whose rows then read listHeroShow by position. A click
 * comes back from the record to CallbackClickItem, which asks the popup above before it changes
 * the choice. Cards are redrawn through the records' isUpdateSlot flag.
 */
#include "modes/start/FriendHelpItemList.h"

#include <array>
#include <iterator>

#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/start/SlotHelpfriendHeroCard.h"
#include "net/records/Friends.h"
#include "net/records/HeroShowData.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(FriendHelpItemRow);
REGISTER_COMPONENT(FriendHelpItemList);

void FriendHelpItemList::Describe(Fields& f) {
  FIELDS(f, tabScroll, rowCount);
  CALLS(f, OnClickFriendBtn);
}

void FriendHelpItemList::OnEnable() {
  sGamePopup_Start_Explore = object->FindUp<KxGamePopup_Start_Explore>();
  // _Reload stops early while the object is inactive, so a list made in that time is laid out
  // here.
  if (isMakeLists) _Reload();  // now that the view has its size
}

void FriendHelpItemList::MakeHeroList() {
  sGamePopup_Start_Explore = object->FindUp<KxGamePopup_Start_Explore>();
  listHeroShow.clear();
  listHeroChoice.clear();
  // Must be set before SortReload, which does nothing without it.
  isMakeLists = true;
  for (const auto& offer : UserData::lRequestFriendHeroDatas->Datas) {
    const auto helper = Make<HelperShowData>(*offer);
    // The handler holds a bare pointer to this list, so a record must not be clicked after the
    // list is gone.
    helper->slotClickHandler = [this](const Helper& clicked) { CallbackClickItem(clicked); };
    helper->sHeroShowData->RequestMissionStatus = 0;
    // The popup's deck decides what is ticked, so a rebuilt list agrees with a helper already in
    // the team.
    helper->isCheck = sGamePopup_Start_Explore && sGamePopup_Start_Explore->FindDeckFriendHero(helper->sHeroShowData);
    if (helper->isCheck) listHeroChoice.push_back(helper);
    listHeroShow.push_back(helper);
  }
  SortReload();
}

bool FriendHelpItemList::ComesBefore(const Helper& a, const Helper& b) {
  const HeroShowData &one = *a->sHeroShowData, &other = *b->sHeroShowData;
  // Heroes without base data go last and count as equal to each other; past this line both
  // pointers can be used.
  if (!one.heroBaseData || !other.heroBaseData) return one.heroBaseData != nullptr;
  // The lower nUse comes first, ahead of any strength.
  if (a->nUse != b->nUse) return a->nUse < b->nUse;
  const auto strength = [](const HelperShowData& helper) {
    const HeroShowData& hero = *helper.sHeroShowData;
    // Arrays compare from the first element on, so a later value matters only when all before it
    // are equal: level 60 with 1 star beats level 59 with 6.
    return std::array{hero.Level,
                      hero.StarGrade,
                      hero.Awaken,
                      helper.nPlayerExp,
                      hero.heroBaseData->excelData.classtype,
                      hero.heroBaseData->excelData.elenemt};
  };
  if (strength(*a) != strength(*b)) return strength(*a) > strength(*b);
  return CompareNames(one.heroBaseData->excelData.name, other.heroBaseData->excelData.name) > 0;
}

void FriendHelpItemList::SortReload() {
  if (!isMakeLists) return;
  std::ranges::stable_sort(listHeroShow, ComesBefore);
  std::int32_t place = 0;
  for (const Helper& helper : listHeroShow) {
    helper->sHeroShowData->eAreaModeType = eAreaModeType;
    // Numbered after the sort, so slotSeqNo equals the index in listHeroShow.
    helper->sHeroShowData->slotSeqNo = place++;
  }
  _Reload();
}

void FriendHelpItemList::_Reload() {
  constexpr std::int32_t leastPlaces = 4;
  // The total is stored before the activity test, so it is right even when the layout has to wait
  // for OnEnable.
  _totalItem = static_cast<std::int32_t>(listHeroShow.size());
  if (!object->ActiveInHierarchy()) return;
  const std::int32_t perRow = std::max(rowCount, 1);
  // Rounds up to whole rows: at 6 per row, 13 helpers need (13 + 5) / 6 = 3. An empty list counts
  // as 4 places and still gets one row.
  tabScroll->Setup((std::max(_totalItem, leastPlaces) + perRow - 1) / perRow);
  tabScroll->InternalReload();
  if (callbackReload) callbackReload();
}

void FriendHelpItemList::updateHeroList() {
  for (const Helper& helper : listHeroShow) helper->isUpdateSlot = true;
}

void FriendHelpItemList::Unpick(std::int32_t lender) {
  // Works on the records as it removes them: the flags are shared with listHeroShow, so the card
  // there loses its tick too.
  std::erase_if(listHeroChoice, [lender](const Helper& helper) {
    if (helper->nFriendCSN != lender) return false;
    helper->isCheck = false;
    helper->isUpdateSlot = true;
    return true;
  });
}

void FriendHelpItemList::CallbackClickItem(const Helper& clicked) {
  if (clicked->isCheck) {
    Unpick(clicked->nFriendCSN);
  } else {
    // A refusal leaves the earlier choice standing and callbackClickHandler uncalled. Accepted,
    // the old choice is emptied first, so one helper at most is ticked.
    if (sGamePopup_Start_Explore && !sGamePopup_Start_Explore->checkAddFriendHero(clicked->sHeroShowData)) return;
    while (!listHeroChoice.empty()) Unpick(listHeroChoice[0]->nFriendCSN);
    clicked->isCheck = clicked->isUpdateSlot = true;
    listHeroChoice.push_back(clicked);
  }
  if (callbackClickHandler) callbackClickHandler(clicked);
}

void FriendHelpItemList::OnClickFriendBtn() { Net::SendPacket_FriendHeroList(); }

void FriendHelpItemRow::Describe(Fields& f) { FIELDS(f, slotItemCard, slotScale); }

void FriendHelpItemRow::FindObjects() {
  object->DestroyChildren();
  listHeroItem.clear();
  for (std::int32_t place = 0; place < scriptGameHeroList->rowCount; ++place) {
    listHeroItem.push_back(ModeScreens::AddCard(object, slotItemCard));
    listHeroItem.back()->object->SetLocalScale(slotScale);
  }
}

void FriendHelpItemRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  if (!scriptGameHeroList) scriptGameHeroList = object->FindUp<FriendHelpItemList>();
  if (!scriptGameHeroList) return;
  const FriendHelpItemList& list = *scriptGameHeroList;
  // Cards are built anew only when their number differs from the row's length; otherwise a
  // recycled row refills those it has.
  if (std::ssize(listHeroItem) != list.rowCount) FindObjects();
  // Row 2 of 6 cards starts at place 12 and ends at 17.
  std::int32_t place = _index * list.rowCount;
  for (const Ref<SlotHelpfriendHeroCard>& card : listHeroItem) {
    card->object->SetName(Format("HeroItem_{0:D3}", place));
    card->object->SetActive(place < list.GetTotalItem());
    card->sSlotHeroCard->slotIncludeDeckHandler = list.slotIncludeDeckHandle;
    card->sSlotHeroCard->slotChoiceHandler = list.slotChoiceHandler;
    // Places past the last helper get null but stay active up to GetTotalItem, so a row is filled
    // up with empty cards.
    card->SetCardData(place < std::ssize(list.listHeroShow) ? list.listHeroShow[place] : nullptr);
    ++place;
  }
}
