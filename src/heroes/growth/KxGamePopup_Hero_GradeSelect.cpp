/*
 * Lets the player choose up to ten heroes for promotion. OnSet starts from the targets of the
 * calling screen, or from none, and connects the list's handlers to this popup. Clicks reach
 * CallbackClickItem, which edits m_sSelectHeroData, and the handlers and the counter read the
 * choice from there. OnOkButton returns it in m_paramRetData, which OnSet has emptied, so
 * cancelling returns nothing.
 */
#include "heroes/growth/KxGamePopup_Hero_GradeSelect.h"

#include "cards/hero/HeroItemList.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "heroes/growth/KxGameScreen_Hero_Grade.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_Hero_GradeSelect);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

void KxGamePopup_Hero_GradeSelect::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, SelectText, emptyPanel);
  CALLS(f, OnOkButton, OnCancelButton);
}

void KxGamePopup_Hero_GradeSelect::OnSet(const Value& data) {
  RvController::OnSet(data);
  // The handlers, the filter and the limit are set before MakeHeroList builds the list.
  FindObjects();
  m_paramRetData = {};
  gameScreen_HeroGrade = HeroScreens::Argument(data, 0).To<KxGameScreen_Hero_Grade>();
  m_sSelectHeroData = gameScreen_HeroGrade ? gameScreen_HeroGrade->Targets() : Growth::Heroes();
  heroItemList->MakeHeroList();
  const bool isEmpty = heroItemList->listHeroShow.empty();
  SetUI_ActiveSelf(emptyPanel, isEmpty);
  if (!isEmpty) heroItemList->tabScroll->SetMoveIndexRow(0, true);
  UpdateHeroCount();
}

void KxGamePopup_Hero_GradeSelect::FindObjects() {
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& item) { CallbackClickItem(item); };
  heroItemList->checkDisableHandler = [this](const Ptr<HeroShowData>& item) {
    return gameScreen_HeroGrade && gameScreen_HeroGrade->ListSlotChoiceHandler(item);
  };
  heroItemList->slotChoiceHandler = [this](const Ptr<HeroShowData>& item) {
    return Growth::IsAmong(m_sSelectHeroData, item);
  };
  heroItemList->checkIsSkipFilterData = IsSkipFilterData;
  heroItemList->maxChoiceCount = maxSellCount;
}

void KxGamePopup_Hero_GradeSelect::UpdateHeroCount() {
  constexpr std::int32_t chosenOfMost = 21191;
  SetUI_Text(SelectText, ResManagerMessage::GetMsg(chosenOfMost, m_sSelectHeroData.size(), maxSellCount));
}

// True leaves the hero out. With a top level of 30 for its stars, a hero at 29 is left out and one
// at 30 stays. Null items and those with serial number 0 are kept, and the test for null comes
// before any access.
bool KxGamePopup_Hero_GradeSelect::IsSkipFilterData(const Ptr<HeroShowData>& item) {
  if (!item || item->HSN == 0) return false;
  return Growth::TakesNoPartInPromotion(*item) || item->Level < Growth::MaxLevelOf(item->StarGrade);
}

void KxGamePopup_Hero_GradeSelect::CallbackClickItem(const Ptr<HeroShowData>& item) {
  constexpr std::int32_t noMoreToChoose = 20388;
  if (!item || !item->heroBaseData) return;
  // A click on a chosen hero takes it out, so the limit matters only for additions: with ten
  // chosen, one can still be removed, but an eleventh brings the message.
  if (!Growth::TakeOut(m_sSelectHeroData, item)) {
    if (std::ssize(m_sSelectHeroData) >= maxSellCount) return Dialogs::ShowMessage(noMoreToChoose);
    // The choice holds a new record, not the list's own, so a hero cannot be found in it by
    // comparing pointers.
    m_sSelectHeroData.push_back(Make<HeroShowData>(item));
  }
  item->isUpdateSlot = true;
  UpdateHeroCount();
}

void KxGamePopup_Hero_GradeSelect::OnOkButton() {
  constexpr std::int32_t chooseFirst = 21192;
  if (m_sSelectHeroData.empty()) return Dialogs::ShowMessage(chooseFirst);
  m_paramRetData = Value::List(m_sSelectHeroData.begin(), m_sSelectHeroData.end());
  CloseThis();
}
