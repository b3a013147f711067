/*
 * Runs the summon screen and its tabs for summoning, mixing and hero pieces. OnEnable sets up the
 * tabs once, applies a tab requested through Selection and subscribes to the event hub;
 * OnTabValueChanged then switches pages and starts the work of the chosen tab. Hub events rebuild
 * the summon list and refresh the indicators, while OnFrame takes care of the delayed tutorial
 * check and the spirit rotation. OnDisable ends the subscriptions.
 */
#include "lobby/summon/KxGameScreen_Gacha.h"

#include "cards/hero/SlotHeroCard.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroMixRules.h"
#include "core/JsonHelper.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_SummonRotation.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "items/common/EventLog.h"
#include "lobby/summon/SlotGachaCard.h"
#include "lobby/summon/Summons.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Inventory.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGameScreen_Gacha);

using NetworkModule::UserData;
using UtilFunction::FindHeroSkelo;
using UtilFunction::GetRemainTimeStr;
using UtilFunction::GetUI_ActiveInHierarchy;
using UtilFunction::SaveLocalValue;
using UtilFunction::SetTitleLanguage;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

// Runs once, on the first OnEnable, before a requested tab is applied and before the hub handlers
// are added.
void KxGameScreen_Gacha::FindObjects() {
  constexpr std::int32_t keeperOfTheCircle = 8807;
  isFindObjects = true;
  for (Object* hidden : {ui_DisableGachaButton01.Get(), ui_DisableGachaButton10.Get(), m_GachaMileagePanel.Get(),
                         m_SpiritGachaPanel.Get(), m_PickUpGachaPanel.Get()})
    SetUI_ActiveSelf(hidden, false);
  for (std::int32_t tab = 0; const tabMenu& menu : m_TabMenu) {
    // The page is first matched to the button's present state; the listener below takes care of
    // later changes. It captures tab by value, because the counter moves on and is gone after the
    // loop.
    OnTabValueChanged(tab, menu.tabButton->IsOn());
    menu.tabButton->onChanged.Add(this, [this, tab](bool isOn) { OnTabValueChanged(tab, isOn); });
    ++tab;
  }
  FindHeroSkelo(m_HeroSkeloBase, keeperOfTheCircle);
  SetTitleLanguage(m_PickUpGachaPanel, UserData::sOptionData->Language, "PickUpImage");
}

void KxGameScreen_Gacha::OnEnable() {
  RvController::OnEnable();
  if (!isFindObjects) FindObjects();
  // Only an index within m_TabMenu is accepted. The request is reset to -1 at once, so the next
  // opening doesn't jump to the same tab again.
  if (const std::int32_t wanted = Selection::m_selectGachaTab; wanted >= 0 && wanted < std::ssize(m_TabMenu)) {
    Selection::m_selectGachaTab = -1;
    m_TabMenu[static_cast<std::size_t>(wanted)].tabButton->SetOn(true);
    // All pages are set explicitly, so the outcome doesn't depend on SetOn reporting a change, for
    // instance when the wanted button was already on.
    for (std::int32_t tab = 0; tab < std::ssize(m_TabMenu); ++tab) OnTabValueChanged(tab, tab == wanted);
  }
  UtilEventManager::checkPacketResponse.Add(this, &KxGameScreen_Gacha::HandleEventManagerCheckPacketResponse);
  UtilEventManager::checkGachaUpdate.Add(this, &KxGameScreen_Gacha::HandleEventManagerCheckGachaUpdate);
  // Comes after both subscriptions, so that an event raised by this call finds the screen
  // listening.
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGacha(0);
  HeroScreens::TellMenu(*this);
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_PlayMusic("bgm_summon_efx", true);
}

void KxGameScreen_Gacha::OnDisable() {
  RvController::OnDisable();
  StopAllRoutines();
  // Counterpart to the subscriptions in OnEnable. Left in place, the handlers could still run
  // while the screen is disabled.
  UtilEventManager::checkPacketResponse.RemoveOf(this);
  UtilEventManager::checkGachaUpdate.RemoveOf(this);
}

void KxGameScreen_Gacha::OnFrame() {
  // OnTabValueChanged only sets the flag; the check waits here until the opening animation has
  // ended and then runs once per tab change. Its key joins the names of the screen and the page
  // with a slash.
  if (isTabCheckTutorial && IsAnimEnded) {
    isTabCheckTutorial = false;
    const std::string& page = m_TabMenu[static_cast<std::size_t>(m_selectMenu)].tabPage->Name();
    TutorialDirector::Instance()->CheckTutorial(Format("{0}/{1}", object->Name(), page), this);
  }
  // Everything below concerns the spirit panel alone, so it is skipped while that panel is hidden.
  if (!GetUI_ActiveInHierarchy(m_SpiritGachaPanel)) return;
  // Compares the current turn with the one kept in m_nSpiritGachaOrder, so a rotation that moves
  // on while the panel is open is noticed without reopening the screen.
  if (DataMain_SummonRotation::Instance()->GetOrderNumber(Summons::spiritSummon) != m_nSpiritGachaOrder)
    MakeSpiritGachaPanel();
  SetUI_Text(m_SpiritGachaRemainText, GetRemainTimeStr(DataMain_SummonRotation::GetRemainTime()));
}

void KxGameScreen_Gacha::OnTutorialEnter() {
  RvController::OnTutorialEnter();
  // Only the cards below the tutorial canvas are flagged; without that canvas nothing happens.
  if (Object* canvas = object->Find("Canvas_Tutorial"))
    for (SlotGachaCard* card : canvas->FindAll<SlotGachaCard>()) card->IsUpdateSlot = true;
}

// --- Tabs

void KxGameScreen_Gacha::OnTabValueChanged(std::int32_t tab, bool isOn) {
  SetUI_ActiveSelf(m_TabMenu[static_cast<std::size_t>(tab)].tabPage, isOn);
  // A tab that goes off only has its page hidden. The shared state below belongs to the tab that
  // comes on.
  if (!isOn) return;
  isTabCheckTutorial = true;
  m_selectMenu = tab;
  // Whichever tab comes on starts from the same state, with the background shown and the shared
  // panels hidden. This must come before the tab's own step: EnterPieceTab shows m_BlackBG and
  // m_PieceDescPanel again, and they would otherwise be hidden straight away.
  SetUI_ActiveSelf(m_GachaBG, true);
  for (Object* hidden : {m_GachaBG_Pickup.Get(), m_BlackBG.Get(), m_GachaButtonPanel.Get(), m_PieceDescPanel.Get(),
                         m_GachaMileagePanel.Get(), m_Gacha10Balloon.Get()})
    SetUI_ActiveSelf(hidden, false);
  if (tab == summonTab) MakeGachaList();
  // m_HeroSkeloBase isn't part of the reset above: the mix tab hides it here and EnterPieceTab
  // brings it back.
  if (tab == mixTab) SetUI_ActiveSelf(m_HeroSkeloBase, false);
  if (tab == pieceTab) EnterPieceTab();
}

void KxGameScreen_Gacha::EnterPieceTab() {
  for (Object* shown : {m_BlackBG.Get(), m_HeroSkeloBase.Get(), m_PieceDescPanel.Get()}) SetUI_ActiveSelf(shown, true);
  // A reference into the local status, so the assignment inside to_string below changes that
  // status and supplies the text to save in one go. From then on UpdateIndicator keeps the balloon
  // hidden.
  std::int32_t& wasHere = PreLocalStatus::g_SelectStageInfo.nGetHeroPieceIndicate;
  if (wasHere < 1) SaveLocalValue(GameUserData::Setting::UserPrefs_GetHeroPieceIndicate, std::to_string(wasHere = 1));
  SetUI_ActiveSelf(m_HeroPieceBallon, false);
}

void KxGameScreen_Gacha::UpdateIndicator() {
  // The indicator stays for as long as pieces are available, whereas the balloon also needs a
  // player who hasn't opened the piece tab yet.
  const bool hasPieces = UserData::dInventoryDatas->GetPossibleHeroPieceCount() > 0;
  SetUI_ActiveSelf(m_HeroPieceIndicator, hasPieces);
  SetUI_ActiveSelf(m_HeroPieceBallon, hasPieces && PreLocalStatus::g_SelectStageInfo.nGetHeroPieceIndicate < 1);
  SetUI_ActiveSelf(m_GachaIndicator, UserData::dInventoryDatas->GetPossibleGachaCount() > 0);
  SetUI_ActiveSelf(m_HeroMixIndicator, HeroMixRules::CheckPossibleMix());
}

// The event's arguments are ignored, because both calls work everything out afresh.
void KxGameScreen_Gacha::HandleEventManagerCheckGachaUpdate(std::int32_t, const Value::List&) {
  MakeGachaList();
  UpdateIndicator();
}

void KxGameScreen_Gacha::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                               std::int32_t nResult, const Value::List&) {
  LogHubAnswer(this, packet, nResult);
  // The indicators are refreshed only after mixing, using an item or locking a hero. The result
  // code plays no part, since UpdateIndicator reads the current records again either way.
  if (packet == PacketProtocol::IC_HeroMix || packet == PacketProtocol::IC_ItemUse ||
      packet == PacketProtocol::IC_HeroLock)
    UpdateIndicator();
}

void KxGameScreen_Gacha::tabMenu::Describe(Fields& f) { FIELDS(f, tabButton, tabPage); }

void KxGameScreen_Gacha::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TabMenu, m_GachaBG, m_GachaEffect, m_HeroSkeloBase, m_BlackBG, m_PieceDescPanel, m_GachaBG_Pickup,
         m_GachaEffect_Pickup, m_PickUpGachaPanel, m_PickUpGachaHeroSkeloBase, m_PickUpGachaHeroNameText,
         m_PickUpGachaPeriodText, m_PickUpGachaGrade);
  FIELDS(f, m_GachaScrollList, m_GachaListContent, m_SlotGachaCardBig, m_SlotGachaCard, m_SlotGachaLine);
  FIELDS(f, m_GachaButtonPanel, ui_DisableGachaButton01, ui_DisableGachaButton10, m_Gacha10Balloon,
         m_GachaButtonIndicator01, m_GachaButtonIndicator10, m_TicketInfoPanel, m_GachaButton01, m_GachaButton10,
         m_CountText1, m_CountText10, m_PriceText1, m_PriceText10, m_TicketAmount, m_PriceIcon1, m_PriceIcon10,
         m_TicketIcon);
  FIELDS(f, m_GachaMileagePanel, m_GachaMileageBG, m_GachaMileageGauge, m_GachaMileageProgressText,
         m_GachaMileageRewardIcon);
  FIELDS(f, m_SpiritGachaPanel, m_SpiritGachaInfoButton, m_SlotHeroCard_Big, m_SlotHeroCard_Sml, m_SpiritGachaHeroPanel,
         m_SpiritGachaRemainText, m_GachaIndicator, m_HeroMixIndicator, m_HeroPieceIndicator, m_HeroPieceBallon);
  CALLS(f, OnButtonGacha, OnButtonHelp, OnButtonSpiritGachaInfo, OnButtonMileage);
}
