/*
 * Shows the hero held in Selection::selectHero and lets the player turn to another by list or by
 * drag. Nearly all drawing hangs on isItemUpdate: enabling the page and the event about changed
 * heroes raise it, and the next OnFrame redraws picture, tabs, buttons, indicators and, if the
 * list is open, its mark. The list is a single-choice HeroItemList whose taps change the shared
 * selection rather than the page. The tab pages draw themselves; this class decides which tabs are
 * offered and when the tutorial is checked.
 */
#include "heroes/info/KxGameScreen_HeroInfo.h"

#include <cstdint>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/GameRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/rows/HeroRows.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroDraggable.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/costume/KxGamePopup_HeroCostume.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/TabPageBase.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/ScreenMenu.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGameScreen_HeroInfo);

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear, UtilFunction::GetUI_ActiveSelf, UtilFunction::IsInArenaDefence,
    UtilFunction::IsInGuildWarDefence, UtilFunction::IsStageCleared, UtilFunction::LogComponentName,
    UtilFunction::LogFormat, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonImage,
    UtilFunction::SetUI_ButtonInteractable;

namespace {
bool IsOpen(Unlock part) { return IsStageCleared(StageThatOpens(part)); }
}  // namespace

void KxGameScreen_HeroInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, buttonHeroStory, buttonHeroLock, buttonHeroLeader, buttonHeroSummon, buttonHeroCostume,
         UI_ArrowImage, UI_HeroListPanel, UI_HeroButtons, UI_HeroSkeloPanel, heroSkeloBase, UI_GradeIndicator,
         UI_SkillUpIndicator, UI_AwakenIndicator, heroCardRune_BtnImage1, heroCardRune_BtnImage2, heroItemList);
  CALLS(f, OnButton_ListOpen, OnButton_ListClose, OnButton_HeroDrag, OnButton_HeroLeader, OnButton_HeroLock,
        OnButtonHeroTalk, OnButton_Info, OnButton_HeroStory, OnButton_HeroSummon, OnButtonHeroCostume, OnClickHeroSkelo,
        OnButton_Chat);
}

void KxGameScreen_HeroInfo::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
  // A change of tabs can report one toggle going on and another going off. With |= the off leaves
  // the flag alone, so it can't undo what the on has asked for.
  for (Toggle* tab : listTabMenu.tabButton) tab->onChanged.Add(this, [this](bool isOn) { isTabCheckTutorial |= isOn; });
}

void KxGameScreen_HeroInfo::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkHeroReached, &KxGameScreen_HeroInfo::HandleEventManagerCheckHeroReached);
  ShowList(false);
  SetUI_ActiveSelf(UI_HeroSkeloPanel, true);
  isItemUpdate = true;
  // This early switch depends on the stage alone; ShowTabs later also looks at the hero and may
  // hide the tab altogether.
  listTabMenu.tabButton[Rune]->SetEnabled(IsOpen(Unlock::HeroRunes));
  MakeHeroList();
  HeroScreens::TellMenu(*this);
  // Just tabs after the first need turning to here: -1 means that nothing was asked for, and a
  // request for 0 is left where it is.
  if (Selection::selectHeroInfoTab > 0) SetAwakenTab();
}

void KxGameScreen_HeroInfo::SetAwakenTab() {
  // The request is taken and -1 put in its place, so it is obeyed once and a later visit isn't
  // sent to the same tab again. A number outside the row of tabs is used up too, with no other
  // effect.
  const std::int32_t wanted = std::exchange(Selection::selectHeroInfoTab, -1);
  if (wanted < 0 || wanted >= std::ssize(listTabMenu.tabButton)) return;
  // The wanted tab goes on before the others go off, so the row isn't left without a chosen one.
  // With wanted = 2, the first pass shows all toggles and puts on 2; the second puts off 0, 1 and
  // 3. Tabs that the hero doesn't have are hidden again by ShowTabs at the next redraw.
  for (std::int32_t tab = 0; Toggle * toggle : listTabMenu.tabButton) {
    SetUI_ActiveSelf(toggle, true);
    if (tab++ == wanted) toggle->SetOn(true);
  }
  for (std::int32_t tab = 0; Toggle * toggle : listTabMenu.tabButton) toggle->SetOn(tab++ == wanted);
}

void KxGameScreen_HeroInfo::OnFrame() {
  // The flag is lowered before the drawing, so a change reported meanwhile leads to one more
  // redraw instead of being lost.
  if (std::exchange(isItemUpdate, false)) {
    FindHeroSkelo();
    ShowIndicators();
    if (GetHeroListPanel()) MarkSelectedInList();
  }
  // The order of the tests matters: while the opening animation runs, the flag isn't touched and
  // the check stays due. The tutorial is then told the screen and page by their object names,
  // joined as "screen/page".
  if (IsAnimEnded && std::exchange(isTabCheckTutorial, false) && SelectedPage())
    TutorialDirector::Instance()->CheckTutorial(Format("{0}/{1}", object->Name(), SelectedPage()->Name()), this);
}

Object* KxGameScreen_HeroInfo::SelectedPage() const {
  const std::int32_t tab = listTabMenu.selectMenu;
  // Null while no page belongs to the selected tab, which callers must test for.
  return tab >= 0 && tab < std::ssize(listTabMenu.tabPage) ? listTabMenu.tabPage[tab]->object : nullptr;
}

/// The rows of rune sets that the tutorial has lifted above its shade must be drawn there.
void KxGameScreen_HeroInfo::OnTutorialEnter() {
  RvController::OnTutorialEnter();
  if (TutorialDirector::Instance()->IsShowTutorial() && listTabMenu.selectMenu == Rune &&
      object->Find("Canvas_Tutorial"))
    listTabMenu.UpdatePages();
}

void KxGameScreen_HeroInfo::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  // The list is rebuilt at once, but the page waits for OnFrame, so a burst of these events
  // redraws the page once.
  heroItemList->MakeHeroList();
  isItemUpdate = true;
}

// --- The hero

void KxGameScreen_HeroInfo::FindHeroSkelo() {
  const Ptr<HeroShowData>& hero = Selection::selectHero;
  // Without a hero, or without its table row, the picture is requested with empty names, and
  // title, tabs and buttons keep their last state. ShowTabs and ShowButtons are thus reached with
  // a hero, and ShowButtons relies on its heroBaseData.
  if (!hero || !hero->heroBaseData) return UtilFunction::FindHeroSkelo(heroSkeloBase, "", "");
  if (ScreenMenu* menu = ScreenMenu::Current()) menu->SetMenuName(hero->heroBaseData->excelData.name);
  UtilFunction::FindHeroSkelo(heroSkeloBase, hero->GetHeroSkelo(), hero->heroBaseData->excelData.Heroillust);
  // This belongs to every redraw, not just to a change of hero: a lock or level that changes also
  // cuts off a voice that is playing.
  Sound::StopVoice();
  ShowTabs(*hero);
  ShowButtons(*hero);
}

void KxGameScreen_HeroInfo::ShowTabs(const HeroShowData& hero) {
  // A tab that is on while it is being withdrawn first hands over to Ability, which is offered to
  // every hero. Hiding it alone would leave its page selected with no visible tab. If Rune is on
  // and the next hero is no fighter, Ability goes on, Rune goes off, and then Rune is hidden.
  const auto offer = [this](Tab tab, bool isOffered) {
    Toggle* const toggle = listTabMenu.tabButton[tab];
    if (!isOffered && toggle->IsOn()) {
      listTabMenu.tabButton[Ability]->SetOn(true);
      toggle->SetOn(false);
    }
    SetUI_ActiveSelf(toggle, isOffered);
  };
  offer(Rune, HeroAbility::IsFighter(hero) && IsOpen(Unlock::HeroRunes));
  offer(Awaken, HeroAbility::IsFighter(hero));
}

void KxGameScreen_HeroInfo::ShowButtons(const HeroShowData& hero) {
  const stResData_HeroBase& base = hero.heroBaseData->excelData;
  const bool isLeader = HeroDisplay::IsLeader(hero.HSN);
  // Leading takes an element and a class of at least 1, and the stage that opens it. The present
  // leader's button stays visible but can't be pressed, and bears the other picture.
  SetUI_ActiveSelf(buttonHeroLeader, base.elenemt >= 1 && base.classtype >= 1 && IsOpen(Unlock::Leader));
  SetUI_ButtonInteractable(buttonHeroLeader, !isLeader, false);
  SetUI_ButtonImage(buttonHeroLeader, ResManager::GetResSprite(isLeader ? "i_hero_leader" : "i_hero_leader2"));
  SetUI_ButtonImage(buttonHeroLock, ResManager::GetResSprite(hero.Lock == 1 ? "i_hero_lock" : "i_hero_unlock"));
  // The table writes a missing story either as an empty text or as "0".
  SetUI_ActiveSelf(buttonHeroStory, !base.story.empty() && base.story != "0");
  // A costume is offered just where the awakened model exists and differs from the ordinary one.
  SetUI_ActiveSelf(buttonHeroCostume, !base.AwakenPrefab.empty() && base.AwakenPrefab != base.heroPrefab);
  SetUI_ActiveSelf(buttonHeroSummon, HeroDisplay::MixGroupOf(hero.HeroID).has_value());
}

void KxGameScreen_HeroInfo::ShowIndicators() {
  const Ptr<HeroShowData>& hero = Selection::selectHero;
  SetUI_ActiveSelf(UI_GradeIndicator, hero && hero->GetPossibleGradeUp() > 0);
  SetUI_ActiveSelf(UI_SkillUpIndicator, hero && hero->GetPossibleSkillUp(false) > 0);
  SetUI_ActiveSelf(UI_AwakenIndicator, hero && hero->GetPassibleAwaken() > 0);
}

// --- The list at the side

void KxGameScreen_HeroInfo::MakeHeroList() {
  // The handler and the choice mode are set before the list is built, so its cards are made with
  // both in force.
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CallbackClickItem(hero); };
  heroItemList->IsSlotChoice(true);
  heroItemList->maxChoiceCount = 1;
  heroItemList->MakeHeroList();
}

bool KxGameScreen_HeroInfo::GetHeroListPanel() const { return GetUI_ActiveSelf(UI_HeroListPanel); }

void KxGameScreen_HeroInfo::ShowList(bool isOpen) {
  // The panel's active state is the sole record of whether the list is open; GetHeroListPanel
  // reads it back, so no separate flag can disagree with it.
  SetUI_ActiveSelf(UI_HeroListPanel, isOpen);
  SetUI_ActiveSelf(UI_HeroButtons, !isOpen);  // the list would cover them by half
  SetUI_ActiveSelf(heroCardRune_BtnImage1, !isOpen);
  SetUI_ActiveSelf(heroCardRune_BtnImage2, isOpen);
  // A scale of -1 in x mirrors the arrow, so one picture serves both directions.
  UI_ArrowImage->SetLocalScale({isOpen ? 1.0f : -1.0f, 1, 1});
}

void KxGameScreen_HeroInfo::MarkSelectedInList() {
  // Old choices go first, which keeps the list within its one choice. A selected hero that the
  // list doesn't contain leaves it with none. The found record gets isUpdateSlot so that its card
  // draws the mark.
  heroItemList->ClearHeroChoice();
  const Ptr<HeroShowData> listed = heroItemList->FindListed(Selection::GetSelectHeroHSN());
  if (!listed) return;
  listed->isUpdateSlot = true;
  heroItemList->listHeroChoice.push_back(listed);
  heroItemList->TutorialMoveScroll(listed->slotSeqNo);
}

void KxGameScreen_HeroInfo::OnButton_ListOpen() {
  Echo::PictureChanges();  // the same button leads back
  if (GetHeroListPanel()) return OnButton_ListClose();
  Screens::CloseAllPopUp();
  ShowList(true);
  heroItemList->SortReload();  // only now has it a size
  MarkSelectedInList();
}

void KxGameScreen_HeroInfo::OnButton_ListClose() { ShowList(false); }

void KxGameScreen_HeroInfo::CallbackClickItem(const Ptr<HeroShowData>& heroData) {
  // A tap on the hero already shown doesn't select it again, which spares the listeners an event.
  // The range popup is closed in either case.
  if (heroData && heroData->HSN != Selection::m_SelectHeroHSN()) HeroDisplay::SelectAndTell(heroData);
  Screens::CheckSceneClose("KxGamePopup_Skill_RangeMap");
}

void KxGameScreen_HeroInfo::OnButton_HeroDrag(std::int32_t moveX) {
  // Steps of 1 or more go to one side; 0 and negative ones go to the other.
  HeroDraggable::SelectNeighbour(*heroItemList, moveX >= 1);
}

// --- Buttons

void KxGameScreen_HeroInfo::OnButton_HeroLeader() {
  if (IsOpen(Unlock::Leader)) HeroScreens::AskToLead(Selection::selectHero);
}

/// Also tells the player why.
bool KxGameScreen_HeroInfo::IsLockRefused(const HeroData& hero) const {
  constexpr std::int32_t isLeader = 21383, defendsArena = 20793, defendsGuild = 22199, belongsToEvent = 21111;
  // An event hero is held just while its event runs and it lacks the highest star grade; from that
  // grade on it is treated like the rest.
  const bool isEventHero = hero.HSN == UserData::sCharacterData->EventHeroSN && hero.StarGrade < highestStarGrade &&
                           Net::isEventCondition(_tagEVENT_TYPE::EVENT_NEWYEAR, false);
  // The first reason that fits is the one told: a locked leader who also defends the arena gets
  // the leader's message. The first three apply to locked heroes, so they stop unlocking but not
  // locking; the event reason stops both. 0 stands for no objection.
  const std::int32_t reason = hero.Lock > 0 && HeroDisplay::IsLeader(hero.HSN) ? isLeader
                              : hero.Lock > 0 && IsInArenaDefence(hero.HSN)    ? defendsArena
                              : hero.Lock > 0 && IsInGuildWarDefence(hero.HSN) ? defendsGuild
                              : isEventHero                                    ? belongsToEvent
                                                                               : 0;
  if (reason != 0) Dialogs::ShowToast(reason);
  return reason != 0;
}

void KxGameScreen_HeroInfo::OnButton_HeroLock() {
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN());
  // IsLockRefused must come last, because it shows a toast: it is reached only with a known hero
  // and a cleared stage.
  if (!hero || !CheckGame_StageClear(StageThatOpens(Unlock::Leader), 1) || IsLockRefused(*hero)) return;
  HeroScreens::ToggleLock(Selection::selectHero);
}

void KxGameScreen_HeroInfo::OnButtonHeroTalk() { HeroDisplay::OpenStatistics(Selection::selectHero); }
void KxGameScreen_HeroInfo::OnButton_Info() { HeroDisplay::OpenDetail(Selection::selectHero); }

void KxGameScreen_HeroInfo::OnButton_HeroStory() {
  if (const Ptr<HeroShowData>& hero = Selection::selectHero; hero && hero->heroBaseData)
    Screens::PopUp("KxGamePopup_HeroBook_Story", HeroDisplay::FromTable(hero->HeroID));
}

void KxGameScreen_HeroInfo::OnButton_HeroSummon() {
  constexpr std::int32_t mixTab = 1;
  const auto group = Selection::selectHero ? HeroDisplay::MixGroupOf(Selection::selectHero->HeroID) : std::nullopt;
  if (!group) return;
  // Tab and group are placed in Selection before the screen is added, so that they are there when
  // it opens.
  Selection::m_selectGachaTab = mixTab;
  Selection::m_SelectHeroMixGroup = *group;
  Screens::AddScreen("KxGameScreen_Gacha");
}

void KxGameScreen_HeroInfo::OnButtonHeroCostume() { KxGamePopup_HeroCostume::Open(Selection::selectHero, true); }

void KxGameScreen_HeroInfo::OnClickHeroSkelo() {
  if (const Ptr<HeroShowData>& hero = Selection::selectHero; hero && hero->heroBaseData)
    HeroDisplay::PlayLobbyVoice(hero->HeroID);
}

void KxGameScreen_HeroInfo::OnButton_Chat() { LogFormat("{0}::OnButton_Chat()", {LogComponentName(this)}); }
