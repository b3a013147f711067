/*
 * Shows a list of heroes from which the player picks the next one for the looks screen. OnSet
 * keeps the screen that asked in prevScene, and OnFrame builds the list whenever isShowHeroList is
 * raised. A pick travels back through changeHeroShowData of prevScene, which is written just
 * before this popup closes.
 */
#include "heroes/costume/KxGamePopup_HeroCostumeList.h"

#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/rows/HeroRows.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/costume/KxGamePopup_HeroCostume.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(KxGamePopup_HeroCostumeList);

using UtilFunction::LogTrace, UtilFunction::SetUI_ActiveSelf;

void KxGamePopup_HeroCostumeList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, checkImg);
  CALLS(f, OnButtonCheck, OnButtonClose);
}

bool KxGamePopup_HeroCostumeList::IsSkipFilterData(const HeroShowData& hero, bool needsCostume) {
  // A record without base data cannot be judged and is not left out.
  if (!hero.heroBaseData) return false;
  const stResData_HeroBase& base = hero.heroBaseData->excelData;
  // Left out are heroes with book 0, materials, and those whose awakened model is missing or the
  // same as the plain one.
  if (base.book == 0 || HeroDisplay::IsMaterial(hero) || base.AwakenPrefab.empty() ||
      base.AwakenPrefab == base.heroPrefab)
    return true;
  const auto costume = DataHero_Costume::Instance()->GetResourceByHeroId(hero.HeroID);
  return needsCostume && !(costume && costume->excelData.costume_book != 0);
}

void KxGamePopup_HeroCostumeList::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value& opener = HeroScreens::Argument(data, 0);
  if (opener.IsThing() && opener.IsNone()) return CloseThis();  // the player has left the looks meanwhile
  prevScene = opener.To<KxGamePopup_HeroCostume>();
  // An empty payload is accepted silently; one that holds something other than the looks screen is
  // logged. Either way the list works, but a pick then has no receiver.
  if (!prevScene && !data.IsNone()) HeroScreens::LogBadPayload(this);
  // Each opening starts with the costume filter on, and the list is built on the next frame.
  IsCheckCostumeHero = isShowHeroList = true;
}

void KxGamePopup_HeroCostumeList::OnFrame() {
  if (std::exchange(isShowHeroList, false)) MakeHeroList();
}

void KxGamePopup_HeroCostumeList::MakeHeroList() {
  LogTrace(this);
  SetUI_ActiveSelf(checkImg, IsCheckCostumeHero);
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CloseWith(hero); };
  heroItemList->slotIncludeDeckHandle = [this](const Ptr<HeroShowData>& hero) {
    return IsSkipFilterData(*hero, IsCheckCostumeHero);
  };
  heroItemList->MakeHeroList();
  heroItemList->tabScroll->SetMoveIndexRow(0, false);
}

// The hero is stored before closing, because the callback given in
// KxGamePopup_HeroCostume::OnButtonChangeHero reads it afterwards. The close button passes null,
// which leaves the looks screen as it was.
void KxGamePopup_HeroCostumeList::CloseWith(const Ptr<HeroShowData>& hero) {
  if (prevScene) prevScene->changeHeroShowData = hero;
  CloseThis();
}

void KxGamePopup_HeroCostumeList::OnButtonCheck() {
  IsCheckCostumeHero = !IsCheckCostumeHero;
  // The tick and the list are both refreshed by MakeHeroList on the next frame, where the filter
  // reads the new setting.
  isShowHeroList = true;
}
