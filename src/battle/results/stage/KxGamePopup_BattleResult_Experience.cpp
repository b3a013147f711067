// What the heroes and the player have learnt.
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include <algorithm>

#include "battle/results/common/ResultRules.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageRules.h"
#include "core/Saturated.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/ServerEvents.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"
#include "ui/UiSetters.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
// Draws the experience won in the battle, for the team's heroes and for the player, and lets their
// bars run for one second. The battle's record holds the values from before, UserData those from
// after, and a gain is the difference. drawHero turns the record's units into slots with ReadSlot
// and passes those that have a card to DrawCard, which starts the routine for the bar. On the way
// ReadSlot gathers the two flags about highest levels, which are not reset here. drawUser does the
// player's part and needs nothing from drawHero.
constexpr double barSeconds = 1;

/// The hero of a slot that is not the player's. One that a friend has lent is not shown.
Ptr<HeroShowData> ShowDataOfGuest(const EndGameHeroUnitData& unit) {
  // Goes back blank for a lent hero whose friend is in the list, so that drawHero, which asks for
  // a HeroID above 0, hides the panel. If the friend is not in the list, the hero is shown from
  // the battle's record.
  const auto shown = Make<HeroShowData>();
  if (unit.nFriendCSN > 0 && UserData::dFriendDatas->GetData(unit.nFriendCSN)) return shown;
  shown->heroBaseData = DataHero_HeroBase::Instance()->GetResource(unit.nUnitIndex);
  shown->HSN = unit.nHSN;
  shown->HeroID = unit.nUnitIndex;
  shown->Level = unit.nUnitLevel;
  shown->StarGrade = unit.nUnitStarGrade;
  return shown;
}

void CountGain(Text* text, std::int32_t gain, const std::string& after = {}) {
  NumberAction* const counter = text->object->Get<NumberAction>();
  counter->SetAddString(after, false);
  counter->SetAnimationText(0, gain, 1, true, true, 0);
  SetUI_ActiveSelf(text, true);
}

// After a new level the start of a bar can lie below 0; the fill is then empty instead of having a
// negative width.
void SetWidth(Object* fill, float width) {
  if (fill) fill->SetSizeDelta({std::max(0.0f, width), fill->SizeDelta().y});
}
}  // namespace

void KxGamePopup_BattleResult::drawHero() {
  listResultDeck.clear();
  bool hasRisen = false, hasMoved = false;
  for (std::size_t slot = 0; slot < m_sBattleResultData->aMyHeroData->aUnitDatas.size(); ++slot) {
    // The reference holds only until the next emplace_back, so nothing may keep it beyond this
    // round.
    const ResultHeroDeck& hero = listResultDeck.emplace_back(ReadSlot(slot));
    hasRisen |= hero.isAddLevel;
    // With |= the right side runs even when hasMoved is already true; a || here would leave the
    // cards after the first moving one undrawn.
    hasMoved |= hero.slotCard && DrawCard(hero);
    if (slot < objHeroSlotPanelList.size())
      SetUI_ActiveSelf(objHeroSlotPanelList[slot], hero.slotCard && hero.showData->HeroID > 0);
  }
  if (hasRisen) Sound::Play("RESULT_lvlup_hero");
  if (hasMoved) Sound::Play("RESULT_progress");

  const StagePlace place = Place();
  if (!place) return;
  SetUI_ActiveSelf(objUserLevelPanel, !place.Is(AreaModeType::PVPDungeon));
  SetUI_ActiveSelf(objTowerModeButtons, place.IsTower() && !StageRules::IsHardTower(place.area) && !IsWon());
}

KxGamePopup_BattleResult::ResultHeroDeck KxGamePopup_BattleResult::ReadSlot(std::size_t slot) {
  ResultHeroDeck hero;
  const EndGameHeroUnitData& before = hero.heroDeckData = m_sBattleResultData->aMyHeroData->aUnitDatas[slot];
  if (slot < objHeroList.size()) hero.slotCard = objHeroList[slot];
  // Stays empty for a lent hero and for one that is not among the player's heroes. Both are then
  // drawn as guests, with no gain and no say in the flags below.
  if (before.nFriendCSN <= 0) hero.sHeroData = UserData::dHeroDatas->GetData(before.nHSN);
  hero.showData = hero.sHeroData ? Make<HeroShowData>(hero.sHeroData) : ShowDataOfGuest(before);
  if (!hero.sHeroData) return hero;

  // 1,500 after the battle and 1,200 before it give 300; a negative value from before counts as 0.
  hero.nAddExp = hero.sHeroData->Exp;
  Records::Add(hero.nAddExp, -std::max(0, before.nUnitExp));
  hero.isAddLevel = before.nUnitLevel < hero.sHeroData->Level;
  if (const auto grade = DataMain_Grade::Instance()->GetResource(hero.showData->StarGrade)) {
    const bool isAtMax = grade->excelData.MaxLv == hero.sHeroData->Level;
    // A hero that stood at its highest level before the battle has no new level and does not count
    // here. In the next line a single hero short of its highest level turns the flag false for
    // good.
    m_bMaxHeroLevelUp |= isAtMax && hero.isAddLevel;
    m_bAllMaxlHeroLevelUp &= isAtMax;
  }
  return hero;
}

bool KxGamePopup_BattleResult::DrawCard(const ResultHeroDeck& slot) {
  const float booster = Net::GetExpBoosterRatio();
  const bool isBoosted = booster > 1;
  // A gain of 150 with a booster of 1.5 would have been 100 without it, so the bonus is 50.
  const std::int32_t bonus = isBoosted ? slot.nAddExp - ToInt(static_cast<float>(slot.nAddExp) / booster) : 0;
  HeroShowData& hero = *slot.showData;
  hero.isEventIcon = UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::HERO_EXP) != nullptr;
  hero.bDrawExpGague = true;
  hero.bMaxLevelDrawLevel = false;
  slot.slotCard->SetCardData(slot.showData, false);
  slot.slotCard->UpdateHeroData();

  const SlotHeroCard::HeroCardRow& card = slot.slotCard->heroCard;
  CountGain(card.heroExpAddText, slot.nAddExp, isBoosted ? Format("<color=#ff6c00>(+{0:#,0})</color>", bonus) : "");
  SetUI_ActiveSelf(card.heroExpBoosterBG, isBoosted);
  SetUI_ActiveSelf(card.heroLevelUpFX, slot.isAddLevel);

  const auto progress = slot.nAddExp >= 0 && hero.HeroID > 0 ? HeroDisplay::ProgressOf(hero) : std::nullopt;
  // Past this line needed is at least 1, so share can divide by it.
  if (!progress || progress->isMax || progress->needed < 1) return false;
  // Where the bar stood with that much less experience. With 80 of 200 reached, a gain of 50 and a
  // bonus of 10 this gives 0.15 before the battle, 0.35 without the bonus and 0.4 now.
  const auto share = [&](std::int32_t less) {
    return (static_cast<float>(progress->gained) - static_cast<float>(less)) / static_cast<float>(progress->needed);
  };
  Start(OnFinished_UIFX_Hero_LevelUp_Slider(card.heroExpSlider, share(slot.nAddExp), share(bonus),
                                            isBoosted ? share(0) : 0));
  // With no gain the bonus is 0 as well, so the result is false and this card causes no sound.
  return slot.nAddExp != bonus;
}

Routine KxGamePopup_BattleResult::OnFinished_UIFX_Hero_LevelUp_Slider(Ref<Slider> sExpSlider, float before, float next,
                                                                      float boosted) {
  constexpr float rim = 3;
  const float width = sExpSlider->object->SizeDelta().x - rim;
  const Ref<Object> previous = sExpSlider->object->Find("FillPrev");
  const Ref<Object> boost = next < boosted ? sExpSlider->object->Find("FillBoost") : nullptr;
  SetUI_ActiveSelf(previous, true);
  SetUI_ActiveSelf(boost, true);
  SetWidth(previous, width * before);
  for (const double start = Clock::Time(); Clock::Time() < start + barSeconds;) {
    const auto part = static_cast<float>((Clock::Time() - start) / barSeconds);
    sExpSlider->SetValue(Lerp(before, next, part));
    SetWidth(boost, width * Lerp(before, boosted, part));
    co_await EndOfFrame();
  }
  // The loop ends without a step at the full time, so the end value is set here.
  sExpSlider->SetValue(next);
}

void KxGamePopup_BattleResult::drawUser() {
  const CharacterData& player = *UserData::sCharacterData;
  if (const Ptr<HeroData> leader = UserData::dHeroDatas->GetData(player.DefenderHero))
    UtilFunction::SetUI_ImageEnabled(_HeroIcon, ResManager::GetResSprite(leader->GetHeroIcon()));
  SetUI_Text(_UserNameText, player.Name);
  SetUI_ActiveSelf(_LevelUpFX, isPlayerLevelUp);
  if (!DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(player.PlayerExp)) return;

  const DataMain_PlayerLv::Progress progress = DataMain_PlayerLv::Instance()->GetProgress(player.PlayerExp);
  // Subtracted in 64 bits, so that the difference cannot overflow before it is brought back to 32.
  const std::int32_t gain = Saturated(std::int64_t{player.PlayerExp} - std::max(0, m_sBattleResultData->nPrevUserExp));
  const bool isMax = progress.needed < 1;
  SetUI_Text(_levelText, isMax ? "Max" : Format("Lv.{0}", progress.level));
  SetUI_Text(_NeedExpText, Format("{0:#,0}/{1:#,0}", progress.gained, progress.needed));
  SetUI_ActiveSelf(_NeedExpText, !isMax);
  _expSlider->SetValue(progress.Part());
  // After a new level the bar stays at its end value. With 30 of 100 reached and a gain of 50 it
  // would have to start at -0.2, which belongs to the level before.
  if (!isMax && !isPlayerLevelUp)
    Start(OnFinished_UIFX_LevelUp_Slider(
        _expSlider, progress.Part() - static_cast<float>(gain) / static_cast<float>(progress.needed), progress.Part()));
  SetUI_Text(_expAddText, "");
  if (gain > 0) CountGain(_expAddText, gain);
}

Routine KxGamePopup_BattleResult::OnFinished_UIFX_LevelUp_Slider(Ref<Slider> sExpSlider, float before, float next) {
  for (const double start = Clock::Time(); Clock::Time() < start + barSeconds;) {
    sExpSlider->SetValue(Lerp(before, next, static_cast<float>((Clock::Time() - start) / barSeconds)));
    co_await NextFrame();
  }
  sExpSlider->SetValue(next);
}
