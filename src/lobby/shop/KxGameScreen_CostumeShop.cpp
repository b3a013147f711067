/*
 * Lists the heroes that have another look to wear and opens the costume popup for the one that is
 * clicked. SetFilter only notes that the list is out of date; OnFrame builds it, handing the list
 * IsSkipFilterData to decide who is left out. Both the payload call and the check button go
 * through SetFilter, so the mark and the list agree.
 */
#include "cards/hero/HeroItemList.h"
#include "core/IndicatorTypes.h"
#include "core/log/Trace.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/MaterialHeroes.h"
#include "engine/objects/Fields.h"
#include "heroes/costume/KxGamePopup_HeroCostume.h"
#include "modes/versus/Showing.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;

/// The heroes that can wear costumes. Each leads to its own.
class KxGameScreen_CostumeShop : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    SetFilter(true);
  }
  void OnEnable() override {
    RvController::OnEnable();
    Versus::Announce(this);
  }
  void OnDisable() override {
    RvController::OnDisable();
    // Every hero loses its mark, also those the filter hid. The indicator is told afterwards, so
    // that it doesn't count marks that are about to go.
    for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas) hero->isNewItem = false;
    Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::HeroCount);
  }
  void OnFrame() override {
    // The flag is lowered before the list is built, so several changes within one frame cost a
    // single build.
    if (std::exchange(isShowHeroList, false)) MakeHeroList();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, heroItemList, checkImg);
    CALLS(f, OnButton_Check);
  }

 private:
  void SetFilter(bool isOn) {
    IsCheckCostumeHero = isOn;
    UtilFunction::SetUI_ActiveSelf(checkImg, isOn);
    isShowHeroList = true;
  }
  void MakeHeroList() {
    Trace(" ---> DebugLoadTime, name={0}, MakeHeroList()", object->Name());
    // The handlers are set before the build, so that it can already use them.
    heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CallbackClickItem(hero); };
    heroItemList->checkDisableHandler = [](const Ptr<HeroShowData>&) { return false; };
    heroItemList->slotIncludeDeckHandle = [this](const Ptr<HeroShowData>& hero) { return IsSkipFilterData(hero); };
    heroItemList->MakeHeroList();
    heroItemList->TutorialMoveScroll(0);
  }
  bool IsSkipFilterData(const Ptr<HeroShowData>& hero) const {
    // Slots without a hero or without base data aren't skipped; returning here also keeps the
    // lines below from reading a null row.
    if (!hero || hero->HeroID == 0 || !hero->heroBaseData) return false;
    const stResData_HeroBase& base = hero->heroBaseData->excelData;
    if (base.book == 0 || UtilFunction::IsExceptionHero(hero->HeroID, true, true, true)) return true;
    // A hero whose awakened prefab is missing or equals the usual one has no second look, and is
    // left out whatever the check says.
    if (base.AwakenPrefab.empty() || base.AwakenPrefab == base.heroPrefab) return true;
    const auto costume = DataHero_Costume::Instance()->GetResourceByHeroId(hero->HeroID);
    // With the check off, everyone who got this far is listed. With it on, a hero also needs a
    // costume row whose costume_book isn't 0.
    return IsCheckCostumeHero && !(costume && costume->excelData.costume_book != 0);
  }
  void CallbackClickItem(const Ptr<HeroShowData>& hero) const {
    // A click on an incomplete slot is only logged, since the popup is opened for a hero with base
    // data.
    if (!hero || !hero->heroBaseData)
      return UtilFunction::LogFormat("{0}::CallbackClickItem(), {1}",
                                     {object->Name(), hero ? "null heroBaseData" : "null heroData"});
    UtilFunction::LogFormat("{0}::CallbackClickItem(), slotSeqNo={1}, HSN={2}",
                            {object->Name(), hero->slotSeqNo, hero->HSN});
    KxGamePopup_HeroCostume::Open(hero, false);
  }
  void OnButton_Check() { SetFilter(!IsCheckCostumeHero); }

  Ref<HeroItemList> heroItemList;
  Ref<Object> checkImg;
  bool isShowHeroList = false, IsCheckCostumeHero = true;
};
REGISTER_COMPONENT(KxGameScreen_CostumeShop);
