// The hero who stands in the lobby, what it says, and the choice among the player's heroes.
#include <algorithm>

#include "cards/hero/HeroItemList.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroVoice.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Private.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "lobby/home/KxGameScreen02.h"
#include "lobby/home/LobbyHero.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Hero.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/UISettingLogic.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
// Null when there is no stack, when the stack has no menu, or when the menu's object lacks this
// component. Callers have to test the result.
KxGameLobbyMenu* Menu() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->GetMenu() ? stack->GetMenu()->Get<KxGameLobbyMenu>() : nullptr;
}
}  // namespace

// --- The figure

void KxGameScreen02::Load_LobbyHero() {
  // Load has already checked and repaired the choice. FindHeroSkelo and MakeHeroList read these
  // two members, so they have to be filled before either runs.
  const LobbyHero::Choice choice = LobbyHero::Load();
  m_LobbyHeroIndex = choice.hero;
  m_LobbyHeroCostume = choice.costume;
}

void KxGameScreen02::FindHeroSkelo() {
  constexpr std::int32_t standIn = 9201;
  storyHeroBase = nullptr;
  if (!UI_HeroSkeloBase) return;
  DataHero_HeroBase& heroes = *DataHero_HeroBase::Instance();
  storyHeroBase = m_LobbyHeroIndex > 0 ? heroes.GetResource(m_LobbyHeroIndex) : nullptr;
  const bool isDressed = storyHeroBase && LobbyHero::Wears(m_LobbyHeroIndex, m_LobbyHeroCostume);
  if (!storyHeroBase) storyHeroBase = heroes.GetResource(standIn);
  if (!isDressed && m_LobbyHeroCostume != 0) LobbyHero::SaveCostume(m_LobbyHeroCostume = 0);
  if (!storyHeroBase) return;

  SetUI_Text(ui_HeroName, storyHeroBase->excelData.name);
  // A costume replaces the skeleton alone; the illustration is taken from the hero's row in either
  // case.
  const auto costume = isDressed ? DataHero_Costume::Instance()->GetResource(m_LobbyHeroCostume) : nullptr;
  UtilFunction::FindHeroSkelo(UI_HeroSkeloBase,
                              costume ? costume->excelData.heroSkelo : storyHeroBase->excelData.heroSkelo,
                              storyHeroBase->excelData.Heroillust);
}

// --- What it says

void KxGameScreen02::Change_StoryText() {
  // Chooses the words but leaves the speech blank on screen. ShowLayout_StoryText measures
  // heroStorySpeech later, sizes the box and fills the text in.
  const stStoryUI& ui = ui_StoryData;
  if (!ui.ui_StoryPanel || !ui.ui_StoryRect || !ui.ui_StorySpeech || !storyHeroBase) return;
  const std::int32_t hero = storyHeroBase->excelData.id;
  const auto words = DataMain_Private::Instance()->GetResource(hero);
  std::string speech, voice;
  if (words && !words->listSpeech.empty()) {
    const std::vector<std::string>& lines = words->listSpeech;
    // The stored speech ends in two line breaks, which must go before it can be compared with a
    // line of the table. "Hi\n\n" gives position 1, plus 1 is 2, so "Hi" remains. For an empty
    // string npos + 1 wraps to 0 and the result is empty.
    const std::string before = heroStorySpeech.substr(0, heroStorySpeech.find_last_not_of('\n') + 1);
    // With two or more lines a repeat is drawn again, up to three draws. If all three hit the old
    // line it stays, and without a voice, because continue skips the choice of one.
    for (int draw = 0; draw < 3; ++draw) {
      const int index = Random::Range(0, static_cast<int>(lines.size()));
      speech = lines[static_cast<std::size_t>(index)];
      if (lines.size() >= 2 && speech == before) continue;
      using enum HeroVoiceType;
      // The first speech is silent, as there is nothing before it. Later ones take the voice by
      // index: 0 gives lobby01, 1 gives lobby02, and index 2 or above gives lobby03.
      if (!before.empty()) voice = GetHeroVoiceAudioID(hero, index == 0 ? lobby01 : index == 1 ? lobby02 : lobby03);
      break;
    }
  } else {
    speech = ResManagerMessage::GetMsg(80000);
  }

  // Nothing to say: the box shrinks to zero and both backgrounds go. The cleared heroStorySpeech
  // makes ShowLayout_StoryText return early, so the box isn't opened again.
  if (speech.empty()) {
    heroStorySpeech.clear();
    SetUI_Text(ui.ui_StoryName, "");
    SetUI_Text(ui.ui_StorySpeech, "");
    SetUI_ActiveSelf(ui.ui_StoryBgImageUp, false);
    SetUI_ActiveSelf(ui.ui_StoryBgImageDn, false);
    ui.ui_StoryRect->SetSizeDelta({});
    if (ui.ui_StoryContentLayoutElement) ui.ui_StoryContentLayoutElement->Set(0, 0);
    return;
  }
  heroStorySpeech = speech + "\n\n";
  if (ui.ui_StoryContentLayoutElement)
    ui.ui_StoryContentLayoutElement->object->SetLocalPosition({5, CheckExploreShoatcut() ? -15.0f : -20.0f, 0});
  SetUI_Text(ui.ui_StoryName, storyHeroBase->excelData.name);
  SetUI_Text(ui.ui_StorySpeech, "");
  PlayHeroVoice(voice);
  nShowLayoutStory = 0;
}

// Works in two passes: the box is first given its greatest size and the text is measured within
// that limit, then the box is fitted to the result.
void KxGameScreen02::ShowLayout_StoryText() {
  const stStoryUI& ui = ui_StoryData;
  if (!ui.ui_StoryPanel || !ui.ui_StoryRect || !ui.ui_StorySpeech || heroStorySpeech.empty()) return;
  const float ratio = UISettingLogic::Instance()->GetScreenRatio();
  const bool pointsUp = ratio > 1.6f;
  SetUI_ActiveSelf(ui.ui_StoryBgImageUp, pointsUp);
  SetUI_ActiveSelf(ui.ui_StoryBgImageDn, !pointsUp);
  // The tests run from the widest screen down, so their order matters: 2.1 takes the 2_1 position,
  // 2.0 takes 1_9, 1.78 takes the plain upper one and 1.5 the lower one.
  ui.ui_StoryPanel->SetAnchoredPosition(ratio > 2.01f   ? ui._panelAnchorPosUp2_1
                                        : ratio >= 1.9f ? ui._panelAnchorPosUp1_9
                                        : pointsUp      ? ui._panelAnchorPosUp
                                                        : ui._panelAnchorPosDn);
  LayoutGroup* const panel = ui.ui_StoryPanel->Get<LayoutGroup>();
  const auto layPanel = [panel] {
    if (!panel) return;
    panel->LayHorizontally();
    panel->LayVertically();
  };
  layPanel();

  const Padding padding = ui.ui_StoryContentLayoutGroup ? ui.ui_StoryContentLayoutGroup->GetPadding() : Padding{};
  const auto spaceWidth = static_cast<float>(padding.left + padding.right),
             spaceHeight = static_cast<float>(padding.top + padding.bottom);
  SetUI_Text(ui.ui_StorySpeech, "");
  CalcPanelSize(ui._panelMaxWidth, ui._panelMaxHeight, spaceWidth, spaceHeight);
  SetUI_Text(ui.ui_StorySpeech, heroStorySpeech);
  // Replaces the size that CalcPanelSize has just given the text, before the canvas is updated.
  if (ui.ui_StoryTextLayoutElement) ui.ui_StoryTextLayoutElement->Set(-1, -1);
  Canvas::UpdateAll();

  // Texts are measured in pixels.
  const Canvas* canvas = Canvas::Above(ui.ui_StorySpeech->object);
  // Brings pixels back to the units of the layout: at a factor of 2, 400 pixels become 200.
  // Without a canvas, or with a factor of 0, the scale is 1, which also avoids a division by zero.
  const float scale = canvas && canvas->ScaleFactor() > 0 ? 1 / canvas->ScaleFactor() : 1;
  const Vec2 most{ui._panelMaxWidth - spaceWidth, ui._panelMaxHeight - spaceHeight};
  const float speechWidth = scale * ui.ui_StorySpeech->MeasureWidth(heroStorySpeech, most),
              speechHeight = scale * ui.ui_StorySpeech->MeasureHeight(heroStorySpeech, most);
  const float nameWidth = ui.ui_StoryName
                              ? scale * (ui.ui_StoryName->MeasureWidth(ui.ui_StoryName->GetText(), {most.x, 30}) +
                                         static_cast<float>(ui.ui_HomeBt_Width) + 10)
                              : 0;
  // The minimum applies inside the padding and the maximum outside it. A speech of 120, a name of
  // 180, a minimum of 150 and a padding of 40 give 180 + 40 = 220, cut to _panelMaxWidth if that
  // is less.
  const float width = std::max({speechWidth, nameWidth, ui._panelMinWidth}),
              height = std::max(speechHeight, ui._panelMinHeight);
  CalcPanelSize(std::min(spaceWidth + width, ui._panelMaxWidth), std::min(spaceHeight + height, ui._panelMaxHeight),
                spaceWidth, spaceHeight);
  // Needed again because the sizes have changed since the first run.
  layPanel();
}

// Width and height include the padding; the text gets what is left, so 220 with 40 of padding
// leaves 180. The caller must have checked ui_StoryRect.
void KxGameScreen02::CalcPanelSize(float width, float height, float spaceWidth, float spaceHeight) {
  const stStoryUI& ui = ui_StoryData;
  ui.ui_StoryRect->SetSizeDelta({width, height});
  if (ui.ui_StoryContentLayoutElement) ui.ui_StoryContentLayoutElement->Set(width, height);
  if (ui.ui_StoryTextLayoutElement) ui.ui_StoryTextLayoutElement->Set(width - spaceWidth, height - spaceHeight);
}

// --- The choice

void KxGameScreen02::OnClick_Home_Charactor() {
  Log("::OnButton_Home_Charactor()");
  // A second press while the list is open must not run the opening again. The foot panel hidden
  // below comes back in OnButton_ListClose.
  if (GetUI_ActiveSelf(UI_HeroListPanel)) return;
  OnButton_ListOpen();
  SetUI_ActiveSelf(ui_FootPanel, false);
}

void KxGameScreen02::OnButton_ListOpen() {
  Echo::PictureChanges();
  // Built at the first opening and kept after that; OnToggle_Costume is what rebuilds it.
  if (!isMakeHeroList) MakeHeroList();
  SetUI_ActiveSelf(UI_HeroListPanel, true);
  if (KxGameLobbyMenu* menu = Menu()) menu->HideBanner();
}

void KxGameScreen02::OnButton_ListClose() {
  Echo::PictureChanges();
  SetUI_ActiveSelf(UI_HeroListPanel, false);
  SetUI_ActiveSelf(ui_FootPanel, true);
  if (KxGameLobbyMenu* menu = Menu()) menu->ShowBanner();
}

void KxGameScreen02::OnToggle_Costume() {
  if (!heroItemList || !m_ToggleCostume) return;
  const std::int32_t mode = m_ToggleCostume->IsOn() ? 1 : 0;
  if (heroItemList->nCustomListValue1 == mode) return;
  heroItemList->nCustomListValue1 = mode;
  MakeHeroList();
}

void KxGameScreen02::MakeHeroList() {
  if (!heroItemList) return;
  Trace(" ---> DebugLoadTime, name={0}, MakeHeroList() #1", object->Name());
  isMakeHeroList = true;
  // The handler tests its reference to the screen, so a click that arrives after the screen is
  // gone does nothing.
  heroItemList->callbackClickHandler = [self = Ref(this)](const Ptr<HeroShowData>& hero) {
    if (self) self->CallbackClickItem(hero);
  };
  heroItemList->maxChoiceCount = 1;
  heroItemList->IsSlotChoice(true);
  heroItemList->MakeHeroList();
  // The old choice must go before the current hero is marked, as the list allows one choice. If no
  // card matches both hero and costume, none is marked.
  heroItemList->ClearHeroChoice();
  const auto shown = std::ranges::find_if(heroItemList->listHeroShow, [this](const Ptr<HeroShowData>& hero) {
    return hero->HeroID == m_LobbyHeroIndex && hero->nCardCustomValue == m_LobbyHeroCostume;
  });
  if (shown != heroItemList->listHeroShow.end()) heroItemList->listHeroChoice.push_back(*shown);
  Trace(" ---> DebugLoadTime, name={0}, MakeHeroList() #9", object->Name());
}

void KxGameScreen02::CallbackClickItem(const Ptr<HeroShowData>& hero) {
  Log("::CallbackClickItem() slotSeqNo=" + (hero ? std::to_string(hero->slotSeqNo) : "null"));
  if (hero) {
    // A hero the player doesn't own gives null, and since that is tested first, the flag stays
    // unset and a later click on an owned hero still sends the packet. The choice is saved in both
    // cases.
    const Ptr<HeroData> owned = UserData::dHeroDatas->GetDataByHeroID(hero->HeroID);  // the cards come from the book
    // One choice is enough for the quests, and the servers need no more: this device keeps who stands here.
    if (owned && !std::exchange(isSendQuestPacket, true))
      Net::SendPacket_ChangeDefenderHero(UserData::sCharacterData->DefenderHero, owned->HSN);
    Save_LobbyHero(hero->HeroID, hero->nCardCustomValue);
  }
  Screens::CheckSceneClose("KxGamePopup_Skill_RangeMap");
}

void KxGameScreen02::Save_LobbyHero(std::int32_t hero, std::int32_t costume) {
  // Both comparisons come before the members are overwritten. The same hero with costume 12
  // instead of 0 writes the costume alone, then redraws the figure and changes the speech; the
  // same card again does nothing.
  const bool isOther = hero != m_LobbyHeroIndex, isDressedOtherwise = costume != m_LobbyHeroCostume;
  if (isOther) LobbyHero::SaveHero(m_LobbyHeroIndex = hero);
  if (isDressedOtherwise) LobbyHero::SaveCostume(m_LobbyHeroCostume = costume);
  if (!isOther && !isDressedOtherwise) return;
  FindHeroSkelo();
  Change_StoryText();
}

void KxGameScreen02::Save_LobbyHeroCostume(std::int32_t costume) {
  // Saved without a comparison and without a new speech. FindHeroSkelo then sets a costume that
  // doesn't fit the hero back to 0.
  LobbyHero::SaveCostume(m_LobbyHeroCostume = costume);
  FindHeroSkelo();
}
