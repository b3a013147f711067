/*
 * Prepares several promotions at once, with one row for each target and the heroes to be used up
 * for it. SetGradeSelectHero builds the rows, and the selected row, myListIndex, decides which
 * star grade the hero list offers. Taps and automatic filling both add heroes through
 * ChooseElement, after which UpdateGradeCount sums the price of the complete rows and
 * OnButtonGradeUp hands those rows to a popup. Events about heroes only set hasHeroChanged;
 * OnFrame then brings rows, list and price up to date in that order.
 */
#include "heroes/growth/KxGameScreen_Hero_Grade.h"

#include <algorithm>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Silver.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "net/records/HeroGradeShowData.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_Hero_Grade);

using NetworkModule::UserData;
using UtilFunction::LogComponentName, UtilFunction::LogWarning, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_TextNumber;

namespace {
// A target needs as many heroes as it has stars: a 3-star hero's row is complete with three.
bool IsRowComplete(const HeroGradeShowData& row) { return std::ssize(row.listChoiceHero) >= row.beforeData->StarGrade; }

// The row gets its own copy, so rows and list hold different records of one hero and have to be
// matched by identity, not by pointer. Room and grade are not checked here; callers do that first.
void ChooseElement(HeroGradeShowData& row, const Ptr<HeroShowData>& item) {
  item->isYellowDot = UtilFunction::IsValuable(*item);
  const auto copy = Make<HeroShowData>(item);
  copy->isYellowDot = item->isYellowDot;
  row.listChoiceHero.push_back(copy);
  item->isUpdateSlot = row.isUpdateSlot = true;
}

// Automatic filling takes only such heroes, so nothing the player has invested in is spent
// unasked. Tapping a hero by hand is not bound by this.
bool IsUntouchedHero(const HeroData& hero) {
  return hero.Level == 1 && hero.Awaken == 0 && hero.RequestMissionStatus == 0 && !UtilFunction::IsValuable(hero);
}

void TellNobodySpare() { Dialogs::ShowToast(ResManagerMessage::GetMsg("growth_nobody_spare")); }
}  // namespace

void KxGameScreen_Hero_Grade::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, leftGradeScroll, prefabGradeCard, heroItemList, ButtonGradeUp, GradePriceText, effectImage, fWaitAutoTime);
  CALLS(f, OnButtonAutoElement, OnButtonGradeUp);
}

void KxGameScreen_Hero_Grade::OnEnable() {
  RvController::OnEnable();
  FindObjects();
  Listen(UtilEventManager::checkHeroReached, &KxGameScreen_Hero_Grade::HandleEventManagerCheckHeroReached);
  if (myListIndex >= 0) leftGradeScroll->SetMoveIndexRow(myListIndex, true);
  hasHeroChanged = true;  // it may have while the screen was hidden
  HeroScreens::TellMenu(*this);
}

// The list calls back into the screen, so its answers follow the rows as they are at the time of
// the call.
void KxGameScreen_Hero_Grade::FindObjects() {
  SetUI_ActiveSelf(effectImage, false);
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& item) { CallbackClickItem(item); };
  heroItemList->checkDisableHandler = [this](const Ptr<HeroShowData>& item) { return CheckDisableHandler(item); };
  heroItemList->slotChoiceHandler = [this](const Ptr<HeroShowData>& item) { return ListSlotChoiceHandler(item); };
  heroItemList->checkIsSkipFilterData = [this](const Ptr<HeroShowData>& item) { return IsSkipFilterData(item); };
  heroItemList->isUseRequestMissionLock = true;
}

void KxGameScreen_Hero_Grade::OnSet(const Value& data) {
  RvController::OnSet(data);
  // RowFor reuses rows it finds, so without this the heroes chosen earlier for the same target
  // would come back.
  listHeroGradeData.clear();  // of an earlier visit
  const Value& first = HeroScreens::Argument(data, 0);
  if (first.IsList() || first.Is<HeroShowData>()) return SetGradeSelectHero(Growth::ListIn(data));
  // An argument of the wrong kind is logged, while none at all is normal; both fall back to the
  // selected hero.
  if (!first.IsNone()) HeroScreens::LogBadPayload(this);
  SetGradeSelectHero(Value::List{Selection::selectHero});
}

// --- Rows

void KxGameScreen_Hero_Grade::SetGradeSelectHero(const Value& selectHeroData) {
  std::vector<Ptr<Row>> rows;
  // The loop ends at the first argument that gives no record, so entries behind a gap are not
  // read.
  for (std::size_t i = 0;
       const auto hero = HeroScreens::RecordOf<HeroShowData>(HeroScreens::Argument(selectHeroData, i), this); ++i)
    rows.push_back(RowFor(hero));
  // The new rows are gathered apart because RowFor still searches the old ones. The assignment
  // then drops targets no longer selected, along with their chosen heroes.
  listHeroGradeData = std::move(rows);
  MakeGradeItemList();
}

// A hero who already has a row keeps it, so adding further targets does not lose what was chosen
// for the earlier ones.
Ptr<HeroGradeShowData> KxGameScreen_Hero_Grade::RowFor(const Ptr<HeroShowData>& target) {
  for (const Ptr<Row>& row : Rows())
    if (Growth::IsSameHero(target, row->beforeData)) return row;
  const auto row = Make<Row>();
  row->slotClickHandler = [this](Row& tapped) {
    SelectRow(tapped.slotSeqNo);
    return true;
  };
  row->slotClickAutoElement = [this](Row& tapped) {
    const bool isFilled = SlotClickAutoElement(tapped);
    // Only a row that gained nothing and still lacks heroes brings the message; a tap on a full
    // row stays silent.
    if (!isFilled && !IsRowComplete(tapped)) TellNobodySpare();
    return isFilled;
  };
  row->slotClickAddHero = [this] { SlotClickAddHero(); };
  row->SetInitData(target);
  return row;
}

// Gives null both outside the list and for the empty last entry, so callers can use it as the test
// for a real row and as the end of a walk.
Ptr<HeroGradeShowData> KxGameScreen_Hero_Grade::RowAt(std::int32_t index) const {
  return index >= 0 && index < std::ssize(listHeroGradeData) ? listHeroGradeData[index] : nullptr;
}

// Returns a separate vector without the empty entry. It shares ownership of the rows, so a loop
// over it stays valid even if the list is replaced meanwhile.
std::vector<Ptr<HeroGradeShowData>> KxGameScreen_Hero_Grade::Rows() const {
  std::vector<Ptr<Row>> rows = listHeroGradeData;
  std::erase_if(rows, [](const Ptr<Row>& row) { return !row; });
  return rows;
}

Growth::Heroes KxGameScreen_Hero_Grade::Targets() const {
  Growth::Heroes targets;
  for (const Ptr<Row>& row : Rows()) targets.push_back(row->beforeData);
  return targets;
}

void KxGameScreen_Hero_Grade::MakeGradeItemList() {
  for (std::int32_t place = 0; const Ptr<Row>& row : listHeroGradeData) {
    // slotSeqNo has to equal the row's index, since the row's click handlers pass it to SelectRow.
    row->slotSeqNo = place++;
    row->_isSelect = false;
    row->isUpdateSlot = true;
  }
  // An empty entry closes the list: three targets give places 0 to 2 and a scroll of four entries.
  // SetGradeSelectHero replaces the list before each call, so there is just one.
  listHeroGradeData.emplace_back();
  leftGradeScroll->Setup(static_cast<std::int32_t>(listHeroGradeData.size()));
  leftGradeScroll->InternalReload();
  UpdateGradeCount();
  // The -1 gets past the early return in SelectRow, selects the first row if there is one, and
  // forces the hero list to be rebuilt for the new targets.
  SelectRow(-1);
}

void KxGameScreen_Hero_Grade::SelectRow(std::int32_t index) {
  if (index == myListIndex && index >= 0) return;
  if (const Ptr<Row> before = RowAt(myListIndex)) {
    before->_isSelect = false;
    before->isUpdateSlot = true;
  }
  // An index without a row falls back to the first row, and to -1 when there are none.
  myListIndex = RowAt(index) ? index : RowAt(0) ? 0 : -1;
  const Ptr<Row> row = RowAt(myListIndex);
  if (row) {
    row->_isSelect = row->isUpdateSlot = true;
    leftGradeScroll->SetMoveIndexRow(myListIndex, true);
  }
  const std::int32_t starGrade = row ? row->beforeData->StarGrade : 0;
  // Going from one 3-star row to another keeps the listed heroes and only refreshes them. Another
  // grade, an empty list or a negative index needs a full rebuild.
  if (!heroItemList->listHeroShow.empty() && index >= 0 && starGrade == heroItemList->orderStarGrade)
    heroItemList->updateHeroList();
  else
    ListElements(starGrade);
}

void KxGameScreen_Hero_Grade::SlotClickAddHero() {
  RvSceneManager* const stack = RvSceneManager::Instance();
  if (!stack) return;
  // The popup may close after this screen is gone, so the callback holds a Ref and tests it. If no
  // list comes back, the rows stay as they are.
  stack->PopUp("KxGamePopup_Hero_GradeSelect", Value::List{this}, {}, [self = Ref(this)](RvController* popup) {
    if (self && popup && popup->m_paramRetData.IsList()) self->SetGradeSelectHero(popup->m_paramRetData);
  });
}

// --- The heroes to be used up

void KxGameScreen_Hero_Grade::ListElements(std::int32_t starGrade) {
  // The grade is set before the list is built; SelectRow compares it later, and OnFrame rebuilds
  // with it.
  heroItemList->orderStarGrade = starGrade;
  heroItemList->MakeHeroList();
  heroItemList->TutorialMoveScroll(0);
  for (const Ptr<HeroShowData>& hero : heroItemList->listHeroShow) {
    hero->isYellowDot = UtilFunction::IsValuable(*hero);
    hero->isUpdateSlot = true;
  }
}

// Targets are filtered as well, so a hero can't be used up for another while waiting for
// promotion. Entries with HSN 0 are not filtered.
bool KxGameScreen_Hero_Grade::IsSkipFilterData(const Ptr<HeroShowData>& item) const {
  if (!item || item->HSN == 0) return false;
  return Growth::TakesNoPartInPromotion(*item) || item->Lock == 1 || HeroDisplay::IsLeader(item->HSN) ||
         Growth::IsAmong(Targets(), item);
}

// Blocks heroes of another grade and those chosen for another row. One chosen for the current row
// stays open to taps, as that is how it is taken out again.
bool KxGameScreen_Hero_Grade::CheckDisableHandler(const Ptr<HeroShowData>& item) const {
  const Ptr<Row> row = RowAt(myListIndex);
  if (!item || item->HSN == 0 || !row) return false;
  return row->beforeData->StarGrade != item->StarGrade ||
         (ListSlotChoiceHandler(item) && !Growth::IsAmong(row->listChoiceHero, item));
}

bool KxGameScreen_Hero_Grade::ListSlotChoiceHandler(const Ptr<HeroShowData>& item) const {
  return std::ranges::any_of(listHeroGradeData,
                             [&](const Ptr<Row>& row) { return row && Growth::IsAmong(row->listChoiceHero, item); });
}

void KxGameScreen_Hero_Grade::CallbackClickItem(const Ptr<HeroShowData>& item) {
  if (!item || !item->heroBaseData) return;
  const Ptr<Row> row = RowAt(myListIndex);
  // Taking out comes before the test for a full row, otherwise a complete row could never give a
  // hero back.
  if (row && Growth::TakeOut(row->listChoiceHero, item)) {
    item->isUpdateSlot = row->isUpdateSlot = true;
  } else if (row && row->beforeData->StarGrade == item->StarGrade && !IsRowComplete(*row)) {
    ChooseElement(*row, item);
    CheckNextList(*row);
  } else {
    constexpr std::int32_t noMoreToChoose = 20388;
    if (row && IsRowComplete(*row)) Dialogs::ShowToast(noMoreToChoose);
    // Returns before the price update, since nothing was changed.
    return LogWarning(
        Format("*** Error {0}::CallbackClickItem(), myListIndex={1}", LogComponentName(this), myListIndex));
  }
  UpdateGradeCount();
}

// Rows hold copies, so the tapped hero is looked up by HSN to reach the list's own record, whose
// flags the toggle changes. A tap in a row that isn't selected only selects it; the next one takes
// the hero out.
void KxGameScreen_Hero_Grade::OnClickGradeItemHandler(std::int32_t itemRowSeqNo, const Ptr<HeroShowData>& item) {
  const Ptr<HeroShowData> listed = RowAt(itemRowSeqNo) && item ? heroItemList->FindListed(item->HSN) : nullptr;
  if (!listed) return;
  if (itemRowSeqNo == myListIndex)
    CallbackClickItem(listed);
  else
    SelectRow(itemRowSeqNo);
}

// Once the selected row is full, moves on to an incomplete one, first downwards and then upwards.
// With row 2 of 0 to 3 just filled, it tries 3, then 1, then 0. If all are full, the selection
// stays.
void KxGameScreen_Hero_Grade::CheckNextList(const Row& row) {
  if (row.slotSeqNo != myListIndex || !IsRowComplete(row)) return;
  for (const std::int32_t step : {1, -1})
    for (std::int32_t index = myListIndex + step; RowAt(index); index += step)
      if (!IsRowComplete(*RowAt(index))) return SelectRow(index);
}

// Returns true if at least one hero was added, even when the row is still short: a 4-star row with
// one chosen and two suitable heroes ends at three and counts as filled.
bool KxGameScreen_Hero_Grade::SlotClickAutoElement(Row& row) {
  const std::size_t before = row.listChoiceHero.size();
  for (const Ptr<HeroShowData>& hero : heroItemList->listHeroShow) {
    if (IsRowComplete(row)) break;
    if (hero->HSN > 0 && hero->StarGrade == row.beforeData->StarGrade && IsUntouchedHero(*hero) &&
        !ListSlotChoiceHandler(hero))
      ChooseElement(row, hero);
  }
  if (row.listChoiceHero.size() == before) return false;
  // The row must be selected first, because CheckNextList does nothing for a row that isn't.
  SelectRow(row.slotSeqNo);
  CheckNextList(row);
  UpdateGradeCount();
  return true;
}

Routine KxGameScreen_Hero_Grade::OnButtonAutoElement() {
  const ShownWhile effect(effectImage);
  bool isFilled = false;
  // The vector from Rows() lives as long as the loop, also across the wait inside it.
  for (const Ptr<Row>& row : Rows()) {
    if (!SlotClickAutoElement(*row)) continue;
    isFilled = true;
    // The hold belongs to the loop body, so it covers the pause and ends before the next row. Rows
    // that gained nothing cause no pause.
    const SceneHold hold(object->Name());
    co_await Seconds(fWaitAutoTime);
  }
  // With no rows at all, all_of is true and no message appears.
  if (!isFilled && !std::ranges::all_of(Rows(), [](const Ptr<Row>& row) { return IsRowComplete(*row); }))
    TellNobodySpare();
}

void KxGameScreen_Hero_Grade::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  // Only noted here, so several events before the next frame lead to one rebuild.
  hasHeroChanged = true;
}

/// A target with another grade begins without any chosen; who is gone or can't serve any more is taken out.
void KxGameScreen_Hero_Grade::FollowHeroes() {
  const auto isGone = [](const Ptr<HeroShowData>& hero) { return !UserData::dHeroDatas->GetData(hero->HSN); };
  // Targets that no longer exist go first, because the loop below reads the owned record of every
  // remaining one. The others keep their rows and chosen heroes through RowFor.
  if (std::ranges::any_of(Targets(), isGone)) {
    Growth::Heroes targets = Targets();
    std::erase_if(targets, isGone);
    SetGradeSelectHero(Value::List(targets.begin(), targets.end()));
  }
  for (const Ptr<Row>& row : Rows()) {
    const Ptr<HeroData> owned = UserData::dHeroDatas->GetData(row->beforeData->HSN);
    // A target that rose from 3 to 4 stars now needs four heroes of the new grade, so its earlier
    // choice can't be kept.
    if (owned->StarGrade != row->maxChoiceCount) row->SetInitData(Make<HeroShowData>(owned));
    std::erase_if(row->listChoiceHero, [&](const Ptr<HeroShowData>& hero) {
      return isGone(hero) || Growth::IsLockedNow(hero) || HeroDisplay::IsLeader(hero->HSN);
    });
    row->isUpdateSlot = true;
  }
}

void KxGameScreen_Hero_Grade::OnFrame() {
  // The flag is cleared before the work, so a change reported during it is handled in the next
  // frame instead of being lost.
  if (!std::exchange(hasHeroChanged, false)) return;
  FollowHeroes();
  ListElements(heroItemList->orderStarGrade);
  UpdateGradeCount();
}

// --- Price

void KxGameScreen_Hero_Grade::UpdateGradeCount() {
  // Only complete rows count: two complete ones at 1000 and 2000 beside an incomplete one give
  // 3000. A sum of 0 also stands for no complete row, which disables the button here and brings
  // the message in OnButtonGradeUp.
  m_nChoiceMoney = 0;
  for (const Ptr<Row>& row : Rows())
    if (IsRowComplete(*row)) m_nChoiceMoney += Growth::PromotionPrice(row->beforeData->StarGrade);
  SetUI_TextNumber(GradePriceText, m_nChoiceMoney);
  SetUI_ButtonInteractable(ButtonGradeUp, m_nChoiceMoney != 0, true);
}

void KxGameScreen_Hero_Grade::OnButtonGradeUp() {
  constexpr std::int32_t chooseFirst = 21192;
  // The sum is worked out afresh, so the silver check and the popup use the price of the rows as
  // they are now.
  UpdateGradeCount();
  if (m_nChoiceMoney == 0) return Dialogs::ShowMessage(chooseFirst);
  if (!Silver::Check(m_nChoiceMoney)) return;
  Value::List complete;
  for (const Ptr<Row>& row : Rows())
    if (IsRowComplete(*row)) complete.emplace_back(row);
  Screens::PopUp("KxGamePopup_Hero_GradeUp", Value::List{complete, m_nChoiceMoney});
}
