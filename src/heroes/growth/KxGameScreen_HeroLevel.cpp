/*
 * Feeds chosen heroes to the selected one and plays the rise in level. While the phase is
 * Choosing, each change of the choice runs CalcChoiceCount, which renews the price and the
 * preview. The button leads through Ask to Asking, the level-up event to Presenting, and
 * EndPresentation back to Choosing. The preview's level and gauge become the goal of the
 * animation, so they must stay untouched after the request is sent. A big success adds a second
 * rise, up to the level found in the user's data.
 */
#include "heroes/growth/KxGameScreen_HeroLevel.h"

#include <algorithm>
#include <utility>

#include "battle/model/InstantHero.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Silver.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Hero.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGameScreen_HeroLevel);

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear, UtilFunction::SetUITween_ResetPlay, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Slider, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

namespace {
float GaugeOf(const HeroData& hero) {
  const auto progress = HeroDisplay::ProgressOf(hero);
  return progress ? progress->Share() : 0;
}

// The present hero and its fed copy both pass through here, so the two columns are worked out in
// the same way and can be compared.
void ShowLevelStats(const Ptr<HeroShowData>& hero, Text* level, Text* health, Text* attack, Text* defence) {
  InstantHero stats;
  stats.SetInstantHero(hero, false, nullptr, nullptr, nullptr);
  SetUI_Text(level, Format("{0}", stats.GetLevel()));
  SetUI_Text(health, Format("{0}", stats.GetMaxHP(false)));
  SetUI_Text(attack, Format("{0}", stats.GetAtk()));
  SetUI_Text(defence, Format("{0}", stats.GetDef()));
}
}  // namespace

void KxGameScreen_HeroLevel::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, ChoiceMainHero, createChoiceHero, LevelHeroButton, MoneyBG, heroName, LevelPriceText,
         addExpText, CurrentLevel_Text, uiExpText, uiExpSlider);
  FIELDS(f, heroLevel_0, uiHP_0, uiAttack_0, uiDefense_0, heroLevel_1, uiHP_1, uiAttack_1, uiDefense_1);
  FIELDS(f, UIFX_LevelUp_gauge, UIFX_LevelUp_slot, UIFX_LevelUp_BigSuccess, UI_Content);
  CALLS(f, OnClickButtonLevelHandler, OnClickGacha);
}

void KxGameScreen_HeroLevel::OnEnable() {
  RvController::OnEnable();
  // FindObjects adds cards to the screen, so it may run only once, however often the screen is
  // enabled.
  if (!std::exchange(isFindObjects, true)) FindObjects();
  Listen(UtilEventManager::checkHeroReached, &KxGameScreen_HeroLevel::HandleEventManagerCheckHeroReached);
  Listen(UtilEventManager::checkHeroLevelUp, &KxGameScreen_HeroLevel::HandleEventManagerCheckHeroLevelUp);
  // A presentation that was cut off may have left effects on, the button hidden and the list
  // locked, so each enabling puts them back.
  SetUI_ActiveSelf(UIFX_LevelUp_gauge, false);
  SetUI_ActiveSelf(UIFX_LevelUp_slot, false);
  SetUI_ActiveSelf(UIFX_LevelUp_BigSuccess, false);
  SetUI_ActiveSelf(LevelHeroButton, true);
  heroItemList->EnableSlotClick(true);
  // The list is built in the next OnFrame, not here.
  isUpdate = true;
  HeroScreens::TellMenu(*this);
}

void KxGameScreen_HeroLevel::OnDisable() {
  // The phase is reset however the screen is left. A level-up event that comes after a return then
  // finds Choosing and starts no animation.
  if (std::exchange(phase, Phase::Choosing) == Phase::Presenting)
    Selection::RefreshSelectedHero(Selection::GetSelectHeroHSN());
  RvController::OnDisable();
}

void KxGameScreen_HeroLevel::OnFrame() {
  if (std::exchange(isUpdate, false)) MakeHeroList();
}

void KxGameScreen_HeroLevel::OnKeyBack() {
  // Only the presentation blocks the back key. The player may leave while the answer is still
  // awaited.
  if (!CheckSceneWaitKey() && phase != Phase::Presenting) RvController::OnKeyBack();
}

void KxGameScreen_HeroLevel::FindObjects() {
  maxChoiceCount = DataMain_Config::GetConfigInt("c_hero_levelup_feed_once_max");
  // The card already in the layout is the first, so a limit of 5 adds four more, named
  // SlotHeroSmall_1 to SlotHeroSmall_4.
  listChoiceHero = {createChoiceHero};
  for (std::int32_t i = 1; i < maxChoiceCount; ++i) {
    SlotHeroCard* const card = HeroScreens::AddCard(UI_Content, createChoiceHero->object, nullptr);
    card->object->SetName(Format("SlotHeroSmall_{0}", i));
    listChoiceHero.emplace_back(card);
  }
  for (SlotHeroCard* card : listChoiceHero)
    card->slotClickHandler = [this](const Ptr<HeroShowData>& hero) {
      Echo::PictureChanges();  // the next one moves up to the same card
      heroItemList->ListSlotClickHandler(hero);
    };

  heroItemList->isUseRequestMissionLock = true;
  heroItemList->maxChoiceCount = maxChoiceCount;
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>&) { CalcChoiceCount(); };
  heroItemList->callbackReload = [this] {
    if (IsOpenShow) CalcChoiceCount();
  };
  heroItemList->checkDisableHandler = CheckDisableHandler;
  heroItemList->IsMaxLevel = [this] { return IsMaxLevel(); };
}

void KxGameScreen_HeroLevel::MakeHeroList() {
  const Ptr<HeroShowData> target = Selection::selectHero;
  ChoiceMainHero->SetCardData(target, false);
  SetUI_Text(heroName, target && target->heroBaseData ? target->heroBaseData->excelData.name : "");
  heroItemList->IsSlotChoice(true);
  heroItemList->MakeHeroList();
  CalcChoiceCount();
}

// When the tutorial points at a hero card, every other hero is disabled. If it points at nothing,
// or at something that is not a hero card, no hero is.
bool KxGameScreen_HeroLevel::CheckDisableHandler(const Ptr<HeroShowData>& showData) {
  Object* const pointedAt = TutorialDirector::Instance()->CurrentTarget();
  const SlotHeroCard* const card = pointedAt ? pointedAt->Get<SlotHeroCard>() : nullptr;
  return card && !Growth::IsSameHero(showData, card->heroShowData);
}

// --- Preview

void KxGameScreen_HeroLevel::CalcChoiceCount() {
  constexpr std::int32_t gainedExp = 20065;
  if (phase != Phase::Choosing) return;  // the presentation goes by the preview that was sent
  const Ptr<HeroShowData> target = Selection::selectHero;
  const Growth::Heroes& chosen = heroItemList->listHeroChoice;
  // Marks the valuable heroes among the chosen, leaving out the experience fairies. A mark that is
  // already set stays.
  for (const Ptr<HeroShowData>& hero : Growth::WithoutFairies(chosen, SkillFairy::Exp))
    hero->isYellowDot |= UtilFunction::IsValuable(*hero);
  Growth::ShowOnCards(listChoiceHero, chosen);

  const Growth::Meal meal = target ? Growth::MealOf(*target, chosen) : Growth::Meal();
  m_nChoiceMoney = meal.silver;
  SetUI_TextNumber(LevelPriceText, m_nChoiceMoney);
  SetUI_Text(addExpText, ResManagerMessage::GetMsg(gainedExp, meal.exp));
  // Without a target the price and the gain have been drawn from an empty meal, and the preview is
  // left as it was.
  if (!target || !target->heroBaseData) return SetButtonInteractable(false);
  m_nMaxLevel = Growth::MaxLevelOf(target->StarGrade);
  // The silver is not part of this test. It is checked when the button is clicked.
  SetButtonInteractable(target->Level < m_nMaxLevel && !chosen.empty());
  ShowPreview(target, meal.exp);
}

void KxGameScreen_HeroLevel::ShowPreview(const Ptr<HeroShowData>& target, std::int32_t gain) {
  constexpr std::int32_t levelOfMax = 20580;
  ShowLevelStats(target, heroLevel_0, uiHP_0, uiAttack_0, uiDefense_0);
  SetUI_Text(CurrentLevel_Text, ResManagerMessage::GetMsg(levelOfMax, target->Level, m_nMaxLevel));

  // The gain goes to a copy, so the preview does not change the selected hero itself.
  const auto fed = Make<HeroShowData>(target);
  // The level is looked up from the total experience: 900 with a gain of 300 is looked up as 1200.
  // A hero at its top level takes no gain, and both columns show the same stats.
  if (target->Level < m_nMaxLevel) {
    fed->Exp += gain;
    fed->Level = DataMain_HeroExp::Instance()->GetHeroLevelByExp(fed->StarGrade, fed->Exp);
  }
  ShowLevelStats(fed, heroLevel_1, uiHP_1, uiAttack_1, uiDefense_1);
  // PlayRise later climbs to this level, and Ask reads the gauge set below as the place to stop.
  next_heroLevel = fed->Level;
  m_isMaxLevel = fed->Level >= m_nMaxLevel;
  if (m_isMaxLevel) {
    SetUI_Text(uiExpText, Format("Lv.{0} MAX", fed->Level));
    ShowGauge(1);
  } else if (const auto progress = HeroDisplay::ProgressOf(*fed)) {
    SetUI_Text(uiExpText, Format("{0}/{1}", progress->gained, progress->needed));
    ShowGauge(progress->Share());
  }
}

void KxGameScreen_HeroLevel::ShowGauge(float share) {
  SetUI_Slider(uiExpSlider, share);
  // An empty gauge hides its handle as well.
  SetUI_ActiveSelf(uiExpSlider->Handle(), share > 0);
}

void KxGameScreen_HeroLevel::SetButtonInteractable(bool isActive) {
  SetUI_ButtonInteractable(LevelHeroButton, isActive, true);
  MoneyBG->SetColor(Color::Bytes(isActive ? 0x4b1c1fff : 0x191c1fff));
}

// --- Request

void KxGameScreen_HeroLevel::OnClickButtonLevelHandler() {
  if (phase != Phase::Choosing || !Silver::Check(m_nChoiceMoney) || !NetworkManager::Instance()) return;
  // The copy ties the warnings and the request to the same heroes, even if the choice changes
  // while the questions are open. Experience fairies are left out of the warnings but are still
  // sent.
  const Growth::Heroes materials = heroItemList->listHeroChoice;
  HeroScreens::ConfirmEach(Growth::WarningsFor(Growth::WithoutFairies(materials, SkillFairy::Exp), true),
                           [self = Ref(this), materials] {
                             if (self) self->Start(self->Ask(materials));
                           });
}

Routine KxGameScreen_HeroLevel::Ask(Growth::Heroes materials) {
  // The selection is read again, since it may have changed or gone while the player was answering.
  const Ptr<HeroShowData> target = Selection::selectHero;
  if (!target) co_return;
  // The starting point is taken before sending, because the answer may change the hero it is read
  // from. The goal is the gauge the preview shows at this moment.
  before_heroLevel = target->Level;
  before_heroExpSlider = GaugeOf(*target);
  next_heroExpSlider = uiExpSlider->Value();
  // Set before sending: from here on CalcChoiceCount leaves the preview alone and another click on
  // the button does nothing.
  phase = Phase::Asking;
  heroItemList->EnableSlotClick(false);
  Net::SendPacket_LevelUpHero(target->HSN, materials, TutorialDirector::Instance()->IsShowTutorial() ? 1 : 0);

  co_await Until([] { return !NetworkManager::m_clientSocket.IsAwaited(); });
  // If the level-up event has arrived, the phase is already Presenting and EndPresentation will
  // unlock the list, so this routine must not touch it.
  if (phase != Phase::Asking) co_return;
  phase = Phase::Choosing;  // refused, lost or never sent
  heroItemList->EnableSlotClick(true);
}

void KxGameScreen_HeroLevel::OnClickGacha() {
  constexpr std::int32_t tutorialSummon = 2;
  if (phase != Phase::Choosing) return;
  if (!CheckGame_StageClear(StageThatOpens(Unlock::Summons), 1)) return;
  if (TutorialDirector::Instance()->IsShowTutorial()) {
    Selection::m_selectGachaTab = 0;
    Selection::m_selectGachaID = tutorialSummon;
  }
  Screens::AddScreen("KxGameScreen_Gacha");
}

void KxGameScreen_HeroLevel::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  if (phase != Phase::Choosing) return;
  // Heroes that have become locked must leave the choice before the list is rebuilt, as the
  // rebuild ends by working out the price and the preview from that choice.
  std::erase_if(heroItemList->listHeroChoice, Growth::IsLockedNow);
  MakeHeroList();
}

void KxGameScreen_HeroLevel::HandleEventManagerCheckHeroLevelUp(std::int32_t id, const Value::List& params) {
  if (phase == Phase::Presenting) return;
  if (phase == Phase::Choosing) return Net::Raise(&UtilEventManager::hitCheckHero, id);  // he has left and come back
  // Zero, or no parameter, means no big success. The value serves only as a yes or no, and the
  // second rise takes its goal from the user's data.
  bigSuccessExp = params.empty() ? 0 : params[0].Int();
  Start(UIFX_LevelUp());
}

// --- Presentation

Routine KxGameScreen_HeroLevel::UIFX_LevelUp() {
  // The phase changes before the first wait, so Ask sees it when its own wait ends and a second
  // event is dropped.
  phase = Phase::Presenting;
  heroItemList->EnableSlotClick(false);
  SetUI_ActiveSelf(LevelHeroButton, false);
  {
    // The inner block ends the hold before EndPresentation, which may close the screen.
    const SceneHold hold(object->Name());
    co_await PlayRise();
    if (std::exchange(bigSuccessExp, 0) != 0) {
      co_await PlayBigSuccess();
      // If the hero is not in the user's data there is no second goal, and the presentation ends
      // after the effect.
      if (AimAtGrantedLevel()) co_await PlayRise();
    }
  }
  EndPresentation();
}

Routine KxGameScreen_HeroLevel::PlayRise() {
  constexpr float secondsForAllLevels = 1, secondsForBegunLevel = 0.2f, secondsForRest = 0.3f;
  // Whatever levels the server tells: each takes a frame, and nothing closes meanwhile.
  const std::int32_t first = std::max(before_heroLevel, 1), last = std::min(next_heroLevel, m_nMaxLevel);
  // One second is shared by all the levels: from 10 to 14 each takes 0.25 seconds. The lower bound
  // of 1 prevents a division by zero when no level is gained.
  const float secondsPerLevel = secondsForAllLevels / static_cast<float>(std::max(last - first, 1));
  for (std::int32_t heroLevel_fx = first; heroLevel_fx < last; ++heroLevel_fx) {
    SetUI_Text(uiExpText, Format("Lv.{0}", heroLevel_fx));
    SetUI_ActiveSelf(UIFX_LevelUp_gauge, true);
    SetUITween_ResetPlay(UIFX_LevelUp_gauge);
    Sound::Play("LVL_progress_01");
    // The first level goes on from the gauge as it stood before the request and takes a fixed 0.2
    // seconds. The exchange leaves 0 behind, so the later levels start empty and take their share
    // of the second.
    const float from = std::exchange(before_heroExpSlider, 0);
    co_await MoveGauge(from, 1, from > 0 ? secondsForBegunLevel : secondsPerLevel);
    Sound::Play("LVL_progress_02");
  }
  SetUI_ActiveSelf(UIFX_LevelUp_gauge, false);
  SetUI_Text(uiExpText, Format(next_heroLevel == m_nMaxLevel ? "Lv.{0} MAX" : "Lv.{0}", next_heroLevel));
  // If no level was gained, the loop has not run and the old gauge is still stored, so the bar
  // moves directly, say from 0.3 to 0.7. After a gained level it starts from 0.
  co_await MoveGauge(before_heroExpSlider, next_heroExpSlider, secondsForRest);

  SetUI_ActiveSelf(UIFX_LevelUp_slot, true);
  Sound::Play("LVL_up");
  if (Selection::selectHero) Growth::PlayVoice(Selection::selectHero->HeroID);
  // The reset returns how long the effect plays, and it stays visible for that time.
  co_await Seconds(SetUITween_ResetPlay(UIFX_LevelUp_slot));
  SetUI_ActiveSelf(UIFX_LevelUp_slot, false);
}

Routine KxGameScreen_HeroLevel::MoveGauge(float from, float to, float seconds) {
  for (float elapsed = 0; elapsed < seconds; elapsed += Clock::DeltaTime()) {
    ShowGauge(from + (to - from) * elapsed / seconds);
    co_await NextFrame();
  }
  // Frames seldom add up to exactly the given time, so the end value is set on its own. With a
  // time of 0 the loop and its division are skipped and the gauge jumps to the end.
  ShowGauge(to);
}

Routine KxGameScreen_HeroLevel::PlayBigSuccess() {
  constexpr float secondsWithoutClip = 2;
  Sound::Play("LVL_up_success");
  SetUI_ActiveSelf(UIFX_LevelUp_BigSuccess, true);
  const bool plays = UIFX_LevelUp_BigSuccess->Play("UIFX_Hero_LevelUp");
  // If the animation cannot be played there is no length to wait for, and a fixed 2 seconds are
  // used.
  co_await Seconds(plays ? UIFX_LevelUp_BigSuccess->StateLength() : secondsWithoutClip);
  SetUI_ActiveSelf(UIFX_LevelUp_BigSuccess, false);
}

bool KxGameScreen_HeroLevel::AimAtGrantedLevel() {
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN());
  if (!hero) return false;
  // The level just shown becomes the start and the level in the user's data the goal: 12 on screen
  // and 15 in the data make a rise from 12 to 15.
  before_heroLevel = std::exchange(next_heroLevel, hero->Level);
  // Compared after the exchange above. With the same level the bar goes on from where the first
  // rise stopped, otherwise it starts from empty.
  before_heroExpSlider = before_heroLevel == next_heroLevel ? next_heroExpSlider : 0;
  next_heroExpSlider = GaugeOf(*hero);
  return true;
}

void KxGameScreen_HeroLevel::EndPresentation() {
  // Worked out first, because once the phase is Choosing again a new preview may overwrite both
  // values.
  const bool hasReachedTop = next_heroLevel >= m_nMaxLevel;
  phase = Phase::Choosing;
  SetUI_ActiveSelf(LevelHeroButton, true);
  heroItemList->ClearHeroChoice();
  heroItemList->EnableSlotClick(true);
  // Raised after the phase is Choosing again, since CalcChoiceCount refuses to renew the preview
  // in any other phase.
  Net::Raise(&UtilEventManager::hitCheckHero, Selection::GetSelectHeroHSN());
  if (hasReachedTop) CloseThis();
}
