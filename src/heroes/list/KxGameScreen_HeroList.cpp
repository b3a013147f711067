/*
 * Runs the hero list in three modes, where the mode decides which panels show, which heroes are
 * covered and what a tap does. Changes rarely rebuild the list at once: events and buttons set
 * isShowHeroList, and the next OnFrame builds it. The item list calls back for taps, covered
 * heroes and reloads, so these handlers are wired in OnCreate. A lock change goes to the server
 * first and reaches the hero only with its answer. Other screens get their hero and tab through
 * shared selection state, which is set before they open.
 */
#include "heroes/list/KxGameScreen_HeroList.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SavedFilter.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Shortcuts.h"
#include "core/IndicatorTypes.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/info/KxGameScreen_HeroInfo.h"
#include "heroes/list/HeroFilter.h"
#include "heroes/list/KxGamePopup_HeroSale.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Hero.h"
#include "net/requests/Mission.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UICommonLogic.h"
#include "net/session/UserData.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGameScreen_HeroList);
REGISTER_COMPONENT(KxGameHeroList);

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear, UtilFunction::FindChildByNameComponent, UtilFunction::IsStageCleared,
    UtilFunction::LogFormat, UtilFunction::LogTrace, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonLocked, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

void KxGameScreen_HeroList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, heroFilter, AcquestCount, SellCount, SellMoney, acquestButton, Right_Panel, Left_Panel,
         Sell_Panel, Lock_Panel, heroCardRune_BtnImage1, heroCardRune_BtnImage2, heroCardWidth, runeCardWidth);
  // These two rows may be absent, and ShowCardKind checks for that before it uses one. The fields
  // above are used without such a check.
  OPTIONAL_FIELDS(f, heroCardRune_ItemRow1, heroCardRune_ItemRow2);
  CALLS(f, OnClickSellButtonHandler, OnClickLockButtonHandler, OnClickSellCancelHandler, OnClickAcquestButtonHandler,
        OnStorageButton, OnBookButton, OnCollectionButton, OnRequestButton, OnTrainningButton, OnButton_GradeUp,
        OnButton_HeroCardRune, OnClickRuneSlot);
}

// --- Life

void KxGameScreen_HeroList::OnCreate() {
  RvController::OnCreate();
  heroFilter->Init(heroItemList);
  // A tap on the card itself opens the info screen at tab 0; OnClickRuneSlot takes the same path
  // with the rune tab.
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CheckClickHeroSlot(hero, 0); };
  heroItemList->callbackReload = [this] { CallbackReload(); };
  heroItemList->checkDisableHandler = [this](const Ptr<HeroShowData>& hero) { return CheckDisableHandler(hero); };
}

void KxGameScreen_HeroList::OnSet(const Value& data) {
  RvController::OnSet(data);
  // The type is asked first because the payload can be something other than a flag; such a payload
  // just makes no sound.
  if (data.IsFlag() && data.Flag()) Sound::Play("FE_hero_popup_slide");
  isShowHeroList = true;
}

void KxGameScreen_HeroList::OnEnable() {
  RvController::OnEnable();
  isShowHeroList = true;  // other screens may have changed heroes meanwhile
  // The choice is emptied before UpdateStatus, which counts and prices it. The mode is not reset
  // here, so a screen left in sale mode returns in sale mode with nobody chosen.
  heroItemList->ClearHeroChoice();
  ShowLocks();
  UpdateStatus();
  heroFilter->CloseFilter();
  Listen(UtilEventManager::checkHeroReached, &KxGameScreen_HeroList::HandleEventManagerCheckHeroReached);
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_HeroList::HandleEventManagerCheckPacketResponse);
  Listen(UtilEventManager::checkTutorial, &KxGameScreen_HeroList::HandleEventManagerCheckTutorial);
  HeroScreens::TellMenu(*this);
}

void KxGameScreen_HeroList::OnDisable() {
  RvController::OnDisable();
  // Goes through all owned heroes, not just the listed ones, so those hidden by a filter lose
  // their mark too. The indicator event comes afterwards so that its listeners find the marks
  // already cleared.
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas) hero->isNewItem = false;
  Net::Raise(&UtilEventManager::hitCheckIndicator,
             static_cast<std::int32_t>(IndicatorTypes::eIndicatorType::HeroCount));
}

void KxGameScreen_HeroList::OnFrame() {
  // The flag is cleared before the build, so a request made during the build is kept for the next
  // frame. However many events arrive between two frames, the list is built once.
  if (std::exchange(isShowHeroList, false)) MakeHeroList();
}

// --- The list

void KxGameScreen_HeroList::MakeHeroList() {
  LogTrace(this);
  const std::int32_t slots = UserData::sCharacterData->HeroInventorySlotLimitCount;
  // The row template, the card width and the slot count are set before the build, so that it works
  // with the current values.
  ShowCardKind();
  heroItemList->SlotMaxCount(slots);
  heroItemList->MakeHeroList();
  // More slots can be bought only below the configured maximum. If that were 300, a player with
  // 299 slots could still tap the button and one with 300 could not.
  SetUI_ButtonInteractable(acquestButton, slots < DataMain_Config::GetConfigInt("c_unit_slot_max"));
}

void KxGameScreen_HeroList::ShowCardKind() {
  SetUI_ActiveSelf(heroCardRune_BtnImage1, !isHeroCardRune);
  SetUI_ActiveSelf(heroCardRune_BtnImage2, isHeroCardRune);
  Object* const row = isHeroCardRune ? heroCardRune_ItemRow2 : heroCardRune_ItemRow1;
  // Without a row the button's picture has already changed, but the list keeps its former template
  // and width.
  if (!row) return;
  // Width and row belong together: a width that doesn't fit the row's cards would upset the
  // layout. The height needs no field because it is read from the row itself.
  heroItemList->rowItemWidth = isHeroCardRune ? runeCardWidth : heroCardWidth;
  heroItemList->tabScroll->SetRowTemplate(row, row->SizeDelta().y);
}

// Called by the item list. The count is that of the listed heroes, and the lock flags sit on the
// heroes themselves, so they must be set again for whoever is listed now.
void KxGameScreen_HeroList::CallbackReload() {
  HeroScreens::ShowCount(AcquestCount, heroItemList->listHeroShow.size(),
                         UserData::sCharacterData->HeroInventorySlotLimitCount);
  CalcSellCount();
  CalcLockCount();
}

void KxGameScreen_HeroList::StatusChoice(Mode mode) {
  // The exchange yields the former mode, so the choice is dropped only on a real change: from
  // Browse to Sale it is cleared, from Sale to Sale it stays.
  if (std::exchange(statusChoice, mode) != mode) heroItemList->ClearHeroChoice();
  heroItemList->IsSlotChoice(mode == Mode::Sale);
  heroItemList->maxChoiceCount = KxGamePopup_HeroSale::maxSellCount;
  UpdateStatus();
}

void KxGameScreen_HeroList::ShowLocks() {
  // The names are those of the button objects below this screen, so renaming one there means
  // renaming it here. Book and Collection share one unlock because both open through OpenBook.
  constexpr std::pair<const char*, Unlock> ways[] = {
      {"Book", Unlock::HeroBook}, {"Collection", Unlock::HeroBook}, {"Sell", Unlock::HeroFilter}};
  for (const auto& [name, part] : ways)
    SetUI_ButtonLocked(FindChildByNameComponent<Button>(object, name), !IsStageCleared(StageThatOpens(part)));
}

void KxGameScreen_HeroList::UpdateStatus() {
  SetUI_ActiveSelf(Sell_Panel, statusChoice == Mode::Sale);
  SetUI_ActiveSelf(Lock_Panel, statusChoice == Mode::Lock);
  SetUI_ActiveSelf(Right_Panel, statusChoice == Mode::Browse);
  SetUI_ActiveSelf(Left_Panel, statusChoice == Mode::Browse);
  CalcLockCount();
  CalcSellCount();
}

/// Locked heroes are covered in lock mode, but must take the tap that unlocks them.
void KxGameScreen_HeroList::CalcLockCount() {
  for (const Ptr<HeroShowData>& hero : heroItemList->listHeroShow) {
    // Set for every listed hero and in every mode, so that leaving lock mode takes the permission
    // away again.
    hero->isPassDisable = statusChoice == Mode::Lock;
    // Only these heroes can look different after a change of mode, see CheckDisableHandler, so
    // only their cards are redrawn. The |= keeps a redraw that was already asked for.
    hero->isUpdateSlot |= hero->Lock > 0 || hero->RequestMissionStatus > 0;
  }
}

void KxGameScreen_HeroList::CalcSellCount() {
  SetUI_Text(SellCount, Format("{0}/{1}", heroItemList->listHeroChoice.size(), KxGamePopup_HeroSale::maxSellCount));
  SetUI_TextNumber(SellMoney, HeroScreens::SalePrice(heroItemList->listHeroChoice));
}

/// Only while it points at another hero; a tutorial that points at a button leaves all cards as they are.
bool KxGameScreen_HeroList::IsPassedOverByTutorial(const HeroShowData& hero) const {
  const auto isTarget = [](const SlotHeroCard* card) {
    return TutorialDirector::Instance()->IsTutorialTarget(card->object->Name());
  };
  // With cards A and B and a tutorial that points at A, A gives false and B true. If it points at
  // a button, no card is a target and both give false. A hero who has no card at the moment is
  // never passed over.
  return hero.slotHeroCard && !isTarget(hero.slotHeroCard) &&
         std::ranges::any_of(object->FindAll<SlotHeroCard>(), isTarget);
}

bool KxGameScreen_HeroList::CheckDisableHandler(const Ptr<HeroShowData>& hero) const {
  // A running tutorial overrides the mode: locks and missions don't count until it is over.
  if (TutorialDirector::Instance()->IsShowTutorial()) return IsPassedOverByTutorial(*hero);
  if (statusChoice == Mode::Browse) return false;
  // A locked hero is covered in both sale and lock mode, one on a request mission only in sale
  // mode. With Lock 0 and RequestMissionStatus 1 he is covered for a sale but can still be locked.
  return hero->Lock > 0 || (statusChoice == Mode::Sale && hero->RequestMissionStatus > 0);
}

// --- Taps on heroes

void KxGameScreen_HeroList::CheckClickHeroSlot(const Ptr<HeroShowData>& heroData, std::int32_t nOpenTabNo) {
  if (!heroData) return;
  LogFormat("{0}::CallbackClickItem(), nOpenTabNo={1}, slotSeqNo={2}, HSN={3}",
            {object->Name(), nOpenTabNo, heroData->slotSeqNo, heroData->HSN});
  // Must stay ahead of the CheckDisableHandler test below: locked heroes count as disabled in this
  // mode, and behind that test they could never be unlocked.
  if (statusChoice == Mode::Lock) return TapToLock(*heroData);
  // Nothing in this class adds to listHeroChoice; the item list keeps it, and a tap only has to
  // refresh count and price.
  if (statusChoice == Mode::Sale) return CalcSellCount();
  if (heroData->HSN < 1 || !heroData->heroBaseData || CheckDisableHandler(heroData)) return;
  // The info screen is opened without arguments, so hero and tab have to be in place before it is
  // added.
  HeroDisplay::Select(heroData);
  Selection::selectHeroInfoTab = nOpenTabNo;
  Screens::AddScreen("KxGameScreen_HeroInfo");
}

void KxGameScreen_HeroList::OnClickRuneSlot(const Value& hero) {
  // A null hero is caught by the first check in CheckClickHeroSlot.
  CheckClickHeroSlot(hero.As<HeroShowData>(), KxGameScreen_HeroInfo::Rune);
}

void KxGameScreen_HeroList::TapToLock(const HeroShowData& hero) {
  constexpr std::int32_t isLeader = 21383;
  // Only unlocking the leader is refused; locking him goes through.
  if (hero.Lock > 0 && HeroDisplay::IsLeader(hero.HSN)) return Dialogs::ShowToast(isLeader);
  // Asks for the opposite state: Lock 0 sends 1, Lock 1 sends 0. The hero is left unchanged here,
  // and HandleEventManagerCheckPacketResponse writes the new value when the answer arrives.
  Net::SendPacket_HeroLock(hero.HSN, hero.Lock < 1 ? 1 : 0);
}

// --- Buttons

void KxGameScreen_HeroList::OnClickSellButtonHandler() {
  // One button does two steps. The first tap enters sale mode and, as the choice was just cleared,
  // runs on to the toast that asks for heroes. A later tap with heroes chosen opens the sale
  // popup.
  constexpr std::int32_t chooseHeroes = 20234;
  if (!SavedFilter::IsOpen(true)) return;
  if (statusChoice == Mode::Browse) {
    if (!KxGamePopup_HeroSale::CheckEnoughLeft(0)) return;
    StatusChoice(Mode::Sale);
  }
  const std::vector<Ptr<HeroShowData>>& chosen = heroItemList->listHeroChoice;
  if (chosen.empty()) return Dialogs::ShowToast(chooseHeroes);
  const Value heroes = Value::List(chosen.begin(), chosen.end());
  Screens::PopUp("KxGamePopup_HeroSale", Value::List{heroes, nullptr});
}

void KxGameScreen_HeroList::OnClickLockButtonHandler() {
  constexpr std::int32_t tapToLock = 21381;
  // Lock mode can be entered only from Browse, so a sale in progress isn't lost by this button.
  if (statusChoice != Mode::Browse) return;
  StatusChoice(Mode::Lock);
  Dialogs::ShowToast(tapToLock);
}

void KxGameScreen_HeroList::OnClickAcquestButtonHandler() { HeroScreens::OfferHeroSlots(); }

void KxGameScreen_HeroList::OnStorageButton() {
  // An empty storage looks the same as one that was not fetched yet, so both ask the server.
  if (UserData::dHeroStorageDatas->Datas.Empty()) return Net::SendPacket_GetHeroStorage();  // its answer opens it
  Screens::PopUp("KxGamePopup_HeroStorage");
}

void KxGameScreen_HeroList::OpenBook(std::int32_t tab) {
  // Guards both tabs, 0 for the book and 1 for the collection. The tab is stored before the screen
  // is added, as it isn't passed along.
  if (!CheckGame_StageClear(StageThatOpens(Unlock::HeroBook), 1)) return;
  Selection::selectHeroBookTab = tab;
  Screens::AddScreen("KxGamePopup_HeroBook");
}

void KxGameScreen_HeroList::OnRequestButton() {
  // The popup opens here only when the call returns false.
  if (!Net::SendPacket_CheckRequestAutoResetMissionRefresh()) Screens::PopUp("KxGamePopup_Request");
}

void KxGameScreen_HeroList::OnTrainningButton() { Screens::PopUp("KxGamePopup_HeroTrainning"); }

void KxGameScreen_HeroList::OnButton_GradeUp() {
  RvSceneManager* const stack = RvSceneManager::Instance();
  if (!stack) return;
  // Runs with the popup's result. No result means nothing was picked and nothing opens; otherwise
  // the result is handed on in a list of one. The callback captures nothing, so it doesn't depend
  // on this screen still being there.
  stack->PopUp("KxGamePopup_Hero_GradeSelect", Value::List(1), {}, [](RvController* popup) {
    if (popup && !popup->m_paramRetData.IsNone())
      Screens::AddScreen("KxGameScreen_Hero_Grade", Value::List{popup->m_paramRetData});
  });
}

void KxGameScreen_HeroList::OnButton_HeroCardRune() {
  isHeroCardRune = !isHeroCardRune;
  Echo::PictureChanges();  // the same button now leads back
  isShowHeroList = true;
}

// --- Events

void KxGameScreen_HeroList::HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List&) {
  // For a chosen hero a redraw of his card is enough, and the choice is left alone. Otherwise the
  // list is rebuilt for an id below 1, which names no single hero, or in sale mode. An unchosen
  // hero 57 in Browse changes nothing here.
  const auto chosen =
      std::ranges::find(heroItemList->listHeroChoice, id, [](const Ptr<HeroShowData>& hero) { return hero->HSN; });
  if (chosen != heroItemList->listHeroChoice.end())
    (*chosen)->isUpdateSlot = true;
  else
    isShowHeroList |= id < 1 || statusChoice == Mode::Sale;
}

void KxGameScreen_HeroList::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                  std::int32_t nErrorCode,
                                                                  const Value::List& listParams) {
  using namespace PacketProtocol;
  // Answers after which heroes, slots or a hero's availability may differ. A new request that
  // changes any of these belongs in this list, or the screen keeps showing the old state until
  // something else rebuilds it.
  constexpr EINTERCLIENT changingHeroes[] = {
      IC_LevelUpHero, IC_SellHero, IC_UpgradeHeroSlot, IC_UpgradeHeroStorageSlot, IC_GradeUpHeroes, IC_AwakenHero,
      IC_HeroSkillLevelUp, IC_UseHeroStorage, IC_UseHeroTrainning, IC_ChangeDefenderHero, IC_CostumeHero, IC_RuneEquip,
      IC_RuneUnEquip, IC_HeroRuneUpgrade, IC_RuneEquipAll, IC_HeroMix,
      // Who is away can't be sold, and who comes back has risen.
      IC_RequestMission_Start, IC_RequestMission_Cancel, IC_RequestMission_GetReward};
  // The error code isn't consulted, so a failed request also causes a rebuild.
  isShowHeroList |= std::ranges::find(changingHeroes, packet) != std::end(changingHeroes);
  if (packet != IC_HeroLock) return;
  // A failed or short answer leaves each Lock value as it was and only sets the display flags
  // again.
  if (nErrorCode != 0 || listParams.size() < 2) return CalcLockCount();
  // The parameters are the hero's HSN and his new lock value. He may be missing from the current
  // list, for instance through a filter, and then there is no card to redraw.
  if (const Ptr<HeroShowData> hero = heroItemList->FindListed(listParams[0].Int())) {
    hero->Lock = listParams[1].Int();
    hero->isUpdateSlot = true;
  }
  isShowHeroList |= statusChoice == Mode::Sale;  // he may have been chosen
}

void KxGameScreen_HeroList::HandleEventManagerCheckTutorial(const std::string& sceneName) {
  // Rebuilds at once instead of through the flag, and only for a tutorial on this screen, because
  // who is covered depends on the tutorial's target.
  if (sceneName == object->Name()) heroItemList->MakeHeroList();
}

// --- The screen without content

void KxGameHeroList::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnButtonX);
}

void KxGameHeroList::OnEnable() {
  RvController::OnEnable();
  // The count is raised inside the log call's arguments, so removing this line would also stop the
  // counting.
  LogFormat("UICommonLogic : VisitTrophySceneCount = {0}", {++UICommonLogic::Instance()._VisitTrophySceneCount});
}
