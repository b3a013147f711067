/*
 * Runs the screen on which the player looks through one hero's looks, puts one on, buys one or
 * tries it in battle. heroShowData holds the copy of the hero on display and nCostume the selected
 * look; cards, button, figure and bonus panel are drawn from these two. A change of copy goes
 * through MakeSlotData, which rebuilds the cards and picks a look. Redrawing is mostly put off:
 * handlers raise isItemUpdate, and the next OnFrame refreshes figure, button and cards together.
 * Server answers come in through HandleEventManagerCheckPacketResponse, which brings the held
 * records up to date before it asks for a redraw.
 */
#include "heroes/costume/KxGamePopup_HeroCostume.h"

#include <cstdint>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/CostumeStats.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/info/KxGameScreen_HeroInfo.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Shop.h"
#include "net/requests/Hero.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroCostume);

using NetworkModule::UserData;
using UtilFunction::DestroyChild, UtilFunction::GetHeroCostumeStat, UtilFunction::GetUI_ActiveSelf,
    UtilFunction::GetUI_ToggleIndex, UtilFunction::LogTrace, UtilFunction::SetUIObject3d_ActiveSelfAndCleanup,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber,
    UtilFunction::SetUI_ToggleIndex;

void KxGamePopup_HeroCostume::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, tempHeroItemList, singleSlotHeroCard, sSlotHeroCostumeCard, m_CostumeListContent,
         BtnPricePanel, OptionPanel, OptionBottomImage, HelpBalloon, Cover, m_CostumeListScroll, SetBtnText,
         BtnPriceText, EmptyText, SetBtnImg, OptionList, CurtainAnim, UI_HeroSkeloPanel, Hero3DobjectPanel,
         heroShowBtnList, UI_HeroSkeloBaseList, tabPage, UI_HeroObjectList, tabButton);
  CALLS(f, OnButtonSet, OnButtonPreview, OnButtonEffectBottom, OnButtonHelp, OnTabButton, OnButtonHeroIllust,
        OnButtonHero3D, OnButtonChangeHero);
}

// Both statics are set before the screen is added, because OnEnable reads them to choose the tab
// and the display mode. They outlive the screen, so opening it without this method brings back the
// last tab and mode.
void KxGamePopup_HeroCostume::Open(const Ptr<HeroShowData>& hero, bool isFromHeroInfo) {
  selectCostumeHeroShow = 1;
  selectCostumeTab = 0;
  Screens::AddScreen("KxGamePopup_HeroCostume", Value::List{hero, isFromHeroInfo, true});
}

// --- Life

void KxGamePopup_HeroCostume::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload that is a list names the hero itself; with any other payload the hero comes from the
  // current selection.
  const Ptr<HeroShowData> given =
      data.IsList() ? HeroScreens::RecordOf<HeroShowData>(data, this) : Selection::selectHero;
  const Value& flag = HeroScreens::Argument(data, 1);
  IsFromHeroInfo = flag.IsFlag() && flag.Flag();
  // A hero handed over from elsewhere is copied as it is, since the player may not own it. From
  // the hero's page, or without a list, the record is built afresh from the player's own data
  // under the same HSN. With no hero at all an empty record results, so heroShowData is set in
  // each case.
  if (given && data.IsList() && !IsFromHeroInfo)
    heroShowData = Make<HeroShowData>(given);
  else
    heroShowData = Make<HeroShowData>(given ? UserData::dHeroDatas->GetData(given->HSN) : Ptr<HeroData>());
  changeHeroShowData = nullptr;
  IsOpenOptionPanel = true;
  // Forgetting the figures makes ShowLook load the picture again, even for the same hero.
  prevHeroSkelo = {};
  // The order matters: SetMainHero takes its hero from the list filled here, and MakeSlotData
  // builds the cards for the hero that SetMainHero settled on.
  MakeHeroList();
  SetMainHero();
  MakeSlotData();
  isItemUpdate = true;
}

void KxGamePopup_HeroCostume::OnEnable() {
  RvController::OnEnable();
  // Balloon and curtain are put away by timed routines. Hiding them here lets the screen begin
  // without one left over from an earlier showing.
  SetUI_ActiveSelf(HelpBalloon, false);
  HideCurtain();
  ShowFrontSlot();
  // The toggle and the page are set separately, so that both agree with the remembered tab.
  if (selectCostumeTab >= 0) {
    SetUI_ToggleIndex(tabButton, selectCostumeTab);
    DrawPage(selectCostumeTab);
  }
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroCostume::HandleEventManagerCheckPacketResponse);
  HeroScreens::TellMenu(*this);
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->ShowMenu();
}

void KxGamePopup_HeroCostume::OnDisable() {
  RvController::OnDisable();
  // Both model views are shut down, the hidden one too; ShowFrontSlot in OnEnable turns the front
  // one on again.
  for (ModelView* view : UI_HeroObjectList) SetUIObject3d_ActiveSelfAndCleanup(view, false);
}

void KxGamePopup_HeroCostume::OnFrame() {
  // The flag is cleared as it is read, so several changes within one frame cost a single redraw.
  if (std::exchange(isItemUpdate, false) && heroShowData) ShowHeroInfo();
  HeroScreens::HoldAtTop(*this, m_CostumeListScroll);
}

void KxGamePopup_HeroCostume::ShowHeroInfo() {
  ShowLook(curHeroShowIdx, nCostume);
  SetButton();
  MakeList();
}

// --- The player's copies of the hero

void KxGamePopup_HeroCostume::ListCopies(HeroItemList& list) {
  list.checkIsSkipFilterData = [this](const Ptr<HeroShowData>& hero) { return hero->HeroID != heroShowData->HeroID; };
  list.SlotMaxCount(UserData::sCharacterData->HeroInventorySlotLimitCount);
  list.MakeHeroList();
}

void KxGamePopup_HeroCostume::MakeHeroList() {
  LogTrace(this);
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CallbackClickHero(hero); };
  heroItemList->slotChoiceHandler = [this](const Ptr<HeroShowData>& hero) {
    // Records with HSN 0 are not owned and could all match each other, so they are not marked as
    // chosen.
    return hero->HSN != 0 && hero->HSN == heroShowData->HSN;
  };
  ListCopies(*heroItemList);
  heroItemList->tabScroll->SetMoveIndexRow(0, true);
}

// Unless the screen came from the hero's page, the first listed copy replaces the hero that was
// passed in. For example, a hero opened with HSN 0 turns into the player's own copy if there is
// one. With an empty list the passed hero stays, and its card is hidden because its HSN is below
// 1.
void KxGamePopup_HeroCostume::SetMainHero() {
  if (!IsFromHeroInfo && !heroItemList->listHeroShow.empty()) {
    heroShowData = Make<HeroShowData>(heroItemList->listHeroShow.front());
    HeroDisplay::Select(heroShowData);
  }
  SetUI_ActiveSelf(singleSlotHeroCard, heroShowData->HSN >= 1);
  singleSlotHeroCard->SetCardData(heroShowData, false);
}

void KxGamePopup_HeroCostume::CallbackClickHero(const Ptr<HeroShowData>& hero) {
  // Leaves out entries that are no owned hero, and the copy already on display, whose selected
  // look would otherwise be reset by MakeSlotData.
  if (hero->HSN < 1 || !hero->heroBaseData || hero->HSN == heroShowData->HSN) return;
  heroShowData = Make<HeroShowData>(hero);
  HeroDisplay::SelectAndTell(hero);
  singleSlotHeroCard->SetCardData(heroShowData, false);
  // heroShowData has to be replaced before this, as slotChoiceHandler compares against it.
  // MakeHeroList would also move the scroll back to the first row.
  heroItemList->updateHeroList();
  MakeSlotData();
  isItemUpdate = true;
}

// --- The looks

void KxGamePopup_HeroCostume::MakeSlotData() {
  DestroyChild(m_CostumeListContent);
  listCostumeCard.clear();
  const HeroLook::Choice choice = HeroLook::ChoiceFor(*heroShowData);
  nCostume = choice.first;
  for (const std::int32_t look : choice.looks) AddLookCard(look);
  SetOptionPanel();
}

// The card knows nothing of this screen; it asks the handlers set here. They capture the look by
// value but read nCostume and heroShowData at the time of the call, so a redraw is enough to move
// the selection or the worn mark to another card.
void KxGamePopup_HeroCostume::AddLookCard(std::int32_t look) {
  SlotHeroCostumeCard* const card =
      HeroScreens::AddShown(m_CostumeListContent, sSlotHeroCostumeCard)->Get<SlotHeroCostumeCard>();
  card->object->SetName(Format("Look_{0}", look));
  card->slotClickHandler = [this, look](const Look&) {
    // The new look is stored in any case, but a redraw is asked for only if it differs. The |=
    // keeps a redraw that is already waiting.
    isItemUpdate |= std::exchange(nCostume, look) != look;
    return true;
  };
  card->slotChoiceHandler = [this, look](const Look&) { return look == nCostume; };
  card->slotSetHandler = [this, look](const Look&) {
    // A hero that is not owned wears nothing, whatever its HeroCostume says.
    return heroShowData->HSN > 0 && heroShowData->HeroCostume == look;
  };
  card->slotDisableHandler = [this, look](const Look&) {
    // The plain look is open to each hero, the awakened one from awakening on, and a costume once
    // its item is held.
    return look == HeroLook::awakened ? heroShowData->Awaken == 0 : look != HeroLook::plain && !HeroLook::IsHeld(look);
  };
  card->SetCardData(
      Make<SlotHeroCostumeCard::SlotHeroCostumeShowData>(look, heroShowData->HeroID, heroShowData->HeroCostume));
  // Draws the card at once instead of on its next frame; this also clears the request that
  // SetCardData has just made.
  card->UpdateCardData();
  listCostumeCard.push_back(card);
}

void KxGamePopup_HeroCostume::MakeList() {
  // This just marks the cards. Each one redraws itself in its own OnFrame.
  for (SlotHeroCostumeCard* card : listCostumeCard) card->IsUpdateSlot = true;
}

// --- What all costumes of the hero add

void KxGamePopup_HeroCostume::SetOptionPanel() {
  const HeroCostumeStat sum = GetHeroCostumeStat(UserData::dMyHeroCostumeListDatas->GetData(heroShowData->HeroID));
  // The order of this table is the order of the lines on the panel. The message numbers are the
  // ones SlotHeroCostumeCard::GetOptionStringKey uses, so a new stat needs an entry in both
  // places.
  const std::pair<std::int32_t, std::int32_t> stats[] = {
      {20055, sum.nCostumeHP},       {20057, sum.nCostumeAtk},          {20058, sum.nCostumeDef},
      {20056, sum.nCostumeSpeed},    {20059, sum.nCostumeCriticalRate}, {20060, sum.nCostumeCriticalDamage},
      {20061, sum.nCostumeAccuracy}, {20062, sum.nCostumeResistance},   {20149, sum.nCostumeVampire},
      {20148, sum.nCostumeRevenge}};
  optionListOnCnt = 0;
  for (const auto& [name, amount] : stats) {
    if (amount < 1 || optionListOnCnt == OptionList.size()) continue;
    Text* const line = OptionList[optionListOnCnt++];
    line->SetText(ResManagerMessage::GetMsg(name));
    SetUI_Text(line->object->Find<Text>("ValueText"), Format("+{0}", amount));
  }
  SetOptionPanelUI();
}

// Lays the panel out from IsOpenOptionPanel and optionListOnCnt without summing anew, so folding
// it needs nothing else. Lines from optionListOnCnt on may still hold old text and are therefore
// hidden.
void KxGamePopup_HeroCostume::SetOptionPanelUI() {
  constexpr std::int32_t noneHeld = 21791, noneMade = 21801;
  constexpr float closedHeight = 62, emptyHeight = 177, frameHeight = 75, lineHeight = 24;
  constexpr std::size_t ownLooks = 2;
  for (std::size_t i = 0; i < OptionList.size(); ++i)
    SetUI_ActiveSelf(OptionList[i], IsOpenOptionPanel && i < optionListOnCnt);
  SetUI_ActiveSelf(EmptyText, IsOpenOptionPanel && optionListOnCnt == 0);
  // The plain and the awakened card are there for each hero. A third card means that costumes
  // exist and none adds anything yet; with just two there is no costume to get.
  SetUI_Text(EmptyText, ResManagerMessage::GetMsg(listCostumeCard.size() > ownLooks ? noneHeld : noneMade));
  // Three lines make 75 + 24 * 3 = 147. The empty panel is taller, at 177, and the folded one is
  // 62.
  OptionPanel->SetHeight(!IsOpenOptionPanel     ? closedHeight
                         : optionListOnCnt == 0 ? emptyHeight
                                                : frameHeight + lineHeight * static_cast<float>(optionListOnCnt));
  OptionBottomImage->SetLocalAngles({0, 0, IsOpenOptionPanel ? 180.0f : 0.0f});
}

void KxGamePopup_HeroCostume::OnButtonEffectBottom() {
  IsOpenOptionPanel = !IsOpenOptionPanel;
  SetOptionPanelUI();
}

// --- The button

void KxGamePopup_HeroCostume::SetButton() {
  constexpr std::int32_t worn = 21418, wear = 21402, buy = 21403, awakenFirst = 21404, notOnSale = 20597;
  const auto show = [this](Action action, std::int32_t caption, const char* look) {
    SetBtnType = action;
    SetUI_Text(SetBtnText, ResManagerMessage::GetMsg(caption));
    // If the picture is missing, the button keeps the one it has.
    if (Sprite* sprite = ResManager::GetResSprite(look)) SetBtnImg->SetSprite(sprite);
    SetUI_ActiveSelf(BtnPricePanel, action == Action::TYPE_SHOP);
    SetUI_ActiveSelf(SetBtnText, action != Action::TYPE_SHOP);
  };
  // The tests go from the most special case to the most general. The worn look comes first, since
  // it needs no action even if another test would match too.
  if (nCostume == heroShowData->HeroCostume || nCostume == HeroLook::none)
    return show(Action::TYPE_SETTING, worn, "bt_n");
  if (nCostume == HeroLook::awakened && heroShowData->Awaken != 1) return show(Action::TYPE_AWAKE, awakenFirst, "bt_d");
  // An awakened look that gets this far is unlocked, so both of the hero's own looks can be worn
  // without looking for an item.
  if (nCostume <= HeroLook::awakened || HeroLook::IsHeld(nCostume)) return show(Action::TYPE_SET, wear, "bt_r");
  const auto offer = HeroLook::OfferOf(nCostume);
  if (!offer) return show(Action::TYPE_CANNOT_SHOP, notOnSale, "bt_d");
  show(Action::TYPE_SHOP, buy, "bt_d");
  SetUI_TextNumber(BtnPriceText, offer->excelData.price);
}

void KxGamePopup_HeroCostume::OnButtonSet() {
  constexpr std::int32_t heroNeeded = 21794, notOnSale = 21804;
  const std::int32_t hsn = heroShowData->HSN;
  // Wearing and awakening act on an owned copy. Buying does not, so a costume can be bought for a
  // hero the player does not have.
  if (hsn < 1 && (SetBtnType == Action::TYPE_SET || SetBtnType == Action::TYPE_AWAKE))
    return Dialogs::ShowToast(heroNeeded);
  switch (SetBtnType) {
    case Action::TYPE_SET: return Net::SendPacket_HeroCostume(hsn, nCostume, HeroDisplay::IsLeader(hsn) ? 1 : 0);
    case Action::TYPE_AWAKE: return GoToAwakening();
    case Action::TYPE_CANNOT_SHOP: return Dialogs::ShowToast(notOnSale);
    case Action::TYPE_SETTING: return;
    case Action::TYPE_SHOP: break;
  }
  const auto product = Make<ShopData>();
  if (const auto offer = HeroLook::OfferOf(nCostume)) product->ShopID = offer->excelData.ID;
  product->FindBaseData();
  Screens::PopUp("KxGamePopup_ItemBuyCostume", product);
}

void KxGamePopup_HeroCostume::GoToAwakening() {
  constexpr const char* heroPage = "KxGameScreen_HeroInfo";
  RvSceneManager* const stack = RvSceneManager::Instance();
  if (!stack) return;
  Selection::selectHeroInfoTab = KxGameScreen_HeroInfo::Awaken;
  // This is asked before CloseThis, while the stack still has the state the answer is about.
  const bool leadsBackThere = stack->IsSceneInAnyStack(heroPage);
  CloseThis();
  if (leadsBackThere) return;
  Screens::CloseAllPopUp();
  // With no hero page underneath, the hero list is put there first and the page on top of it.
  Screens::Screen("KxGameScreen_HeroList", false);
  Dialogs::ShowLoadWaiter(heroPage);
  Screens::AddScreen(heroPage);
}

void KxGamePopup_HeroCostume::OnButtonPreview() {
  constexpr std::int32_t previewStage = 999999999;
  RvSceneManager* const stack = RvSceneManager::Instance();
  if (!stack || nCostume < 0) return;
  if (SoundObject* music = Sound::Music()) music->Pause();
  stack->HideMenu();
  stack->CloseAllPopUp();
  // The battle screen gets no payload; hero and look are handed over in g_SelectStageInfo, so they
  // have to be written before the screen is added.
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nStageIndex(previewStage);
  selected.nPreviewHeroID = heroShowData->HeroID;
  selected.nPreviewHeroCostume = nCostume;
  Dialogs::ShowLoadWaiter("KxGamePlay02");
  Screens::AddScreen("KxGamePlay02");
}

// --- Answers

void KxGamePopup_HeroCostume::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                    std::int32_t result,
                                                                    const Value::List& listParams) {
  if (!heroShowData) return;
  if (packet == PacketProtocol::IC_CostumeHero) OnWorn(listParams);
  // A purchase tells what was bought in the place of the result.
  if (packet == PacketProtocol::IC_ItemBuy && DataItem_shop::Instance()->GetResource(result)) {
    // The cards are not rebuilt, so the bought look stays selected. Their handlers ask
    // HeroLook::IsHeld anew at the next redraw, and the bonus is summed again because one more
    // costume counts.
    isItemUpdate = true;
    SetOptionPanel();
  }
}

// The same hero is held in several records: the global selection, the entry in the list and
// heroShowData. Each is brought up to date, so that choosing this copy again later does not bring
// back the former look.
void KxGamePopup_HeroCostume::OnWorn(const Value::List& listParams) {
  constexpr std::int32_t saved = 20254;
  Dialogs::ShowToast(saved);
  // Without a second parameter that is a hero record, the toast is all that happens.
  const Ptr<HeroShowData> dressed = listParams.size() >= 2 ? listParams[1].As<HeroShowData>() : nullptr;
  if (!dressed) return;
  Sound::Play("COSTUME_efx");
  if (Selection::GetSelectHeroHSN() == dressed->HSN && Selection::selectHero)
    Selection::selectHero->HeroCostume = dressed->HeroCostume;
  if (const Ptr<HeroShowData> listed = heroItemList->FindListed(dressed->HSN))
    listed->SetShowData(Ptr<HeroData>(dressed));
  // The player may have gone on to another copy before the answer came. The stored records are
  // right by now, and the display belongs to that other copy.
  if (dressed->HSN != heroShowData->HSN) return;
  heroShowData = dressed;
  singleSlotHeroCard->SetCardData(heroShowData, false);
  // This follows the replacement of heroShowData, from which the cards' slotSetHandler and
  // SetButton read the worn look.
  MakeList();
  SetButton();
}

// --- Tabs and help

void KxGamePopup_HeroCostume::DrawPage(std::int32_t tab) {
  for (std::int32_t index = 0; Object * page : tabPage) SetUI_ActiveSelf(page, index++ == tab);
}

void KxGamePopup_HeroCostume::OnTabButton(std::int32_t index) {
  // Acts just for the toggle that is now on; a call from one that is not on changes neither page
  // nor remembered tab.
  if (GetUI_ToggleIndex(tabButton) == index) DrawPage(selectCostumeTab = index);
}

void KxGamePopup_HeroCostume::OnButtonHelp() {
  // Pressing again while the balloon is up does nothing, so a second timer cannot cut the first
  // showing short.
  if (!GetUI_ActiveSelf(HelpBalloon)) Start(HelpBalloonTimer());
}

Routine KxGamePopup_HeroCostume::HelpBalloonTimer() {
  SetUI_ActiveSelf(HelpBalloon, true);
  co_await Seconds(2);
  SetUI_ActiveSelf(HelpBalloon, false);
}
