/*
 * Draws a card from its heroShowData. UpdateHeroData settles the marks, chooses between the empty
 * place and the face, and then runs the Show methods one after the other. VariantShown decides
 * from the card's type and list which parts may appear, and the hero's data and the owner's
 * handlers decide whether they do. The order matters: ShowGuildWar comes after ShowMarks and
 * ShowLeader because it overrules the cover and the lock they have set.
 */
#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/SkillText.h"
#include "core/Saturated.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/rows/HeroRows.h"
#include "data/stage/StageTypes.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/GuildWarMembers.h"
#include "ui/UiSetters.h"
#include "ui/overlays/UISceneAnimWaiter.h"

using UtilFunction::AddChildPlaced, UtilFunction::GetLeaderSkillMode, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_FixedScale, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_ImageSizeEnabled,
    UtilFunction::SetUI_Slider, UtilFunction::SetUI_Text, UtilFunction::ShowInfo_SkillDesc;

// A flag only permits a part. Where identity is set the hero has base data, and ShowIdentity
// relies on that.
struct SlotHeroCard::Variant {
  bool identity = false, level = false, isNew = false, badges = false, leader = false, lock = false,
       leaderSkill = false;
};

namespace {
// At level 60 of 60 the text is "MAX", or "Max60" if the hero asks for the number, and at 60 of 80
// it is "Lv.60". Heroes above lastBookHeroID keep the plain form even at their highest level.
// Without a level or stars there is no text.
std::string CardLevelText(const HeroShowData& hero) {
  if (hero.Level < 1 || hero.StarGrade < 1) return {};
  if (hero.HeroID > lastBookHeroID || hero.GetMaxLevel() != hero.Level) return Format("Lv.{0}", hero.Level);
  return hero.bMaxLevelDrawLevel ? Format("Max{0}", hero.Level) : "MAX";
}

/// The first slot of a recipe is what it makes.
bool IsUsedInMix(std::int32_t heroID) {
  // This walks the recipes until one fits, so callers should test cheaper conditions first.
  return std::ranges::any_of(DataMain_HeroMix::Instance()->GetResEnumerator(), [=](const auto& entry) {
    return entry.second->excelData.mix_material == heroID && entry.second->excelData.slot_number >= 2;
  });
}

// The first skill in the order of SkillID wins. It must be a leader skill, the hero must be
// awakened far enough for it, and it must apply in the hero's area mode. The result is null if
// none does.
Ptr<const DataHero_SkillBaseRow> LeaderSkillThatCounts(const HeroShowData& hero) {
  for (const std::int32_t id : hero.SkillID) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    if (skill && skill->excelData.leaderskill >= 1 && hero.Awaken >= skill->excelData.awakenskill &&
        GetLeaderSkillMode(skill, hero.eAreaModeType))
      return skill;
  }
  return nullptr;
}
}  // namespace

// Needs a heroShowData, so UpdateHeroData calls it only after the test for an empty place.
SlotHeroCard::Variant SlotHeroCard::VariantShown() const {
  if (!heroShowData->heroBaseData) return {};
  switch (heroDispType) {
    case SlotDispType::TypeA: return {.identity = true};
    case SlotDispType::TypeB:
      return {.identity = true, .level = true, .isNew = true, .badges = true, .leader = true, .lock = true};
    case SlotDispType::TypeC: return {.identity = true, .level = true, .isNew = true, .leader = true, .lock = true};
    case SlotDispType::TypeD: return {.identity = true, .level = true, .leaderSkill = true};
    case SlotDispType::TypeE: return {.identity = true, .level = true, .leader = true};
    case SlotDispType::TypeF: return {.identity = true, .isNew = true};
    default: break;
  }
  // Cards without a type of their own go by the list they are in. In the lobby, for instance, they
  // show no level.
  const bool isGradeList = ItemListType == eHeroList::HeroGrade;
  return {.identity = true,
          .level = ItemListType != eHeroList::HeroLobby,
          .leader = isGradeList,
          .lock = isGradeList,
          .leaderSkill = ItemListType == eHeroList::HeroDeck};
}

void SlotHeroCard::UpdateHeroData() {
  if (!isFindObjects) FindObjects();
  // Both marks are cleared before anything is drawn, so a handler that marks the card during the
  // drawing gets another one instead of losing its mark.
  IsUpdateSlot = false;
  if (heroShowData) {
    // VariantShown and the methods after it depend on the base data, so it is looked up first.
    if (!heroShowData->isFindBaseData) heroShowData->FindBaseData();
    heroShowData->isUpdateSlot = false;
  }
  if (updateCardCustomHandler) updateCardCustomHandler(this);
  // A long press that leads nowhere must not swallow the tap.
  if (LongPress* hold = object->Get<LongPress>()) hold->SetEnabled(isLongPress && ItemListType != eHeroList::HeroBook);

  // Tested only after the custom handler, which gets the card itself and can give it other data.
  const bool isEmpty = !heroShowData || heroShowData->HeroID == 0;
  SetUI_ActiveSelf(heroPanel, !isEmpty);
  SetUI_ActiveSelf(emptySlotBG, isEmpty);
  if (isEmpty) return;

  const Variant shown = VariantShown();
  ShowIdentity(shown);
  ShowOrnaments();
  ShowMarks(shown);
  ShowArt();
  ShowExp();
  ShowLeader(shown);
  ShowGuildWar();
  ShowSkillDesc();
}

void SlotHeroCard::ShowIdentity(const Variant& shown) {
  const HeroShowData& hero = *heroShowData;
  // A raid boss keeps its name, icon and rim but gets the large element icon, and shows no class,
  // stars or level.
  const bool isRaidBoss = hero.isBossRaidEnemy && hero.eAreaModeType == AreaModeType::BossRaidDungeon;
  const bool isUsual = shown.identity && !isRaidBoss;
  // These stay null for a part that has no picture on this card.
  Sprite *element = nullptr, *heroClass = nullptr;
  if (shown.identity) {
    const stResData_HeroBase& base = hero.heroBaseData->excelData;
    SetUI_Text(heroCard.heroName, base.name);
    if (heroCard.heroIcon) SetUI_ImageEnabled(heroCard.heroIcon, ResManager::GetResSprite(hero.GetHeroIcon()));
    if (heroCard.heroRim) SetUI_ImageEnabled(heroCard.heroRim, HeroDisplay::Rim(base));
    element = isRaidBoss ? HeroDisplay::LargeElementIcon(base) : HeroDisplay::ElementIcon(base);
    if (isUsual) heroClass = HeroDisplay::ClassIcon(base);
  }
  SetUI_ActiveSelf(heroCard.heroName, shown.identity);
  SetUI_ActiveSelf(heroCard.heroIcon, shown.identity);
  HeroDisplay::ShowImage(heroCard.heroElenemt, element);
  HeroDisplay::ShowImage(heroCard.heroClass, heroClass);
  HeroDisplay::ShowImage(heroCard.heroStar, isUsual ? HeroDisplay::Stars(hero.StarGrade, hero.Awaken >= 1) : nullptr);
  if (isUsual && shown.level) SetUI_Text(heroCard.heroLv, CardLevelText(hero));
  SetUI_ActiveSelf(heroCard.heroLv, isUsual && shown.level);

  const bool mayBeUsedUp = ItemListType == eHeroList::HeroList || ItemListType == eHeroList::HeroLevel ||
                           ItemListType == eHeroList::HeroGrade || ItemListType == eHeroList::HeroSkill;
  // The search through the recipes stands last, so it runs only for cards with badges in one of
  // these four lists.
  SetUI_ActiveSelf(heroCard.heroSummon, shown.badges && mayBeUsedUp && IsUsedInMix(hero.HeroID));
  SetUI_ActiveSelf(heroCard.cardNew, shown.isNew && hero.isNewItem);
}

void SlotHeroCard::ShowOrnaments() {
  constexpr const char* markers[] = {"costume_hot", "costume_new", "costume_event"};
  const HeroShowData& hero = *heroShowData;
  SetUI_ActiveSelf(heroCard.eventIcon, hero.isEventIcon);
  // Values count from 1: 1 picks costume_hot and 3 costume_event, while 0 or 4 leaves the card
  // without a marker.
  const bool hasMarker = hero.markerValue >= 1 && hero.markerValue <= std::ssize(markers);
  HeroDisplay::ShowImage(heroCard.markerImage,
                         hasMarker ? ResManager::GetResSprite(markers[hero.markerValue - 1]) : nullptr);

  // A layout must have all three effects, or none is used. The grade comes from the base data, not
  // from the hero's present stars, and at most one effect is on: 3, 4, or 5 and above.
  const bool shines = hero.isRareFX && hero.heroBaseData && heroCard.RareFX && heroCard.SRareFX && heroCard.SSRareFX;
  const std::int32_t stars = shines ? hero.heroBaseData->excelData.stargrade : 0;
  SetUI_ActiveSelf(heroCard.RareFX, stars == 3);
  SetUI_ActiveSelf(heroCard.SRareFX, stars == 4);
  SetUI_ActiveSelf(heroCard.SSRareFX, stars >= 5);
  SetUI_ActiveSelf(heroCard.heroUnknownBG, hero.heroBaseData && hero.heroBaseData->excelData.book == unknownInBook);
  SetUI_ActiveSelf(heroCard.heroRequestMissionDisableBG, false);
}

// The states exclude each other in a fixed order: a disabled hero is neither chosen nor alarmed,
// and a chosen one isn't marked as being in the deck. A handler whose answer can't count isn't
// called, so handlers must not rely on being asked.
void SlotHeroCard::ShowMarks(const Variant& shown) {
  HeroShowData& hero = *heroShowData;
  const auto ask = [this](const CheckHeroHandler& handler) { return handler && handler(heroShowData); };
  const bool isDisabled = ask(checkDisableHandler);
  const bool isChosen = !isDisabled && ask(slotChoiceHandler), isAlarmed = !isDisabled && ask(slotAlarmHandler);
  const bool isInDeck = !isChosen && ask(slotIncludeDeckHandler);

  // The yellow dot is stored in the hero's record, so IsValuable isn't asked again at each
  // drawing. It goes once the hero is disabled or in a deck.
  if (ItemListType == eHeroList::HeroGrade && isChosen && !hero.isYellowDot)
    hero.isYellowDot = UtilFunction::IsValuable(hero);
  if (isDisabled || isInDeck) hero.isYellowDot = false;
  // Each drawing ends the wait of the one before, so that only one routine handles the dots.
  dotRoutine.Stop();
  SetUI_ActiveSelf(heroCard.redDot, shown.badges && hero.isRedDot);
  SetUI_ActiveSelf(heroCard.yellowDot, shown.badges && hero.isYellowDot);
  if (shown.badges && (hero.isRedDot || hero.isYellowDot)) dotRoutine = Start(KeepBadgeSize());

  SetUI_ActiveSelf(heroCard.heroCheck, isChosen);
  SetUI_ActiveSelf(heroCard.heroAlarm, isAlarmed);
  SetUI_ActiveSelf(heroCard.heroSelect, isChosen || isAlarmed);
  SetUI_ActiveSelf(heroCard.heroIncludeDeckIcon, isInDeck);
  ShowCovers(isDisabled || isInDeck);
}

/// Badges have one size on cards of all sizes. It can be told only when no screen is growing any more.
Routine SlotHeroCard::KeepBadgeSize() {
  while (UISceneAnimWaiter::Existing() && UISceneAnimWaiter::Existing()->IsShowingWaiter()) co_await EndOfFrame();
  for (const Image* dot : {heroCard.redDot.Get(), heroCard.yellowDot.Get()})
    if (dot) SetUI_FixedScale(dot->object, 1);
  // The card may have got another hero or none during the wait, so the dot is decided again from
  // the present record.
  SetUI_ActiveSelf(heroCard.yellowDot, heroShowData && heroShowData->isYellowDot);
}

void SlotHeroCard::ShowCovers(bool isCovered) {
  // A layout without this cover gets no lock from here either.
  if (!heroCard.heroDisableBG) return;
  const HeroShowData& hero = *heroShowData;
  const bool isHeld = IsHeldOutOfStorage();
  // Such a hero shows the lock without the cover, and RefusesTap lets its taps through. One held
  // out of storage shows both.
  const bool isLockMode = ItemListType == eHeroList::HeroList && hero.isPassDisable && hero.RequestMissionStatus == 0;
  SetUI_ActiveSelf(heroCard.heroDisableLock, isLockMode || isHeld);
  SetUI_ActiveSelf(heroCard.heroDisableBG,
                   isCovered || isHeld || (isUseRequestMissionLock && hero.RequestMissionStatus > 0));
}

// A figure is preferred, and the flat illustration stands in when there is none or it can't be
// loaded.
void SlotHeroCard::ShowArt() {
  Image* const image = heroCard.heroSkeloBase;
  if (!image) return;
  const auto& row = heroShowData->heroBaseData;
  const bool hasArt = row && !(row->excelData.heroSkelo.empty() && row->excelData.Heroillust.empty());
  const std::string figure = hasArt ? heroShowData->GetHeroSkelo() : "";
  Ref<Object>& shown = heroCard.prefabSkelo;
  // A figure of the same name stays, so drawing again doesn't load it anew. The reference is
  // emptied before the old figure goes, so it can't be left pointing to it if no new one follows.
  if (shown && shown->Name() != figure) Object::Destroy(std::exchange(shown, nullptr).Get());
  if (const Object* made = shown || figure.empty() ? nullptr : ResManager::GetResPrefab(figure)) {
    image->object->SetSizeDelta({});
    shown = AddChildPlaced(image->object, made);
    // The name is what the comparison above recognises the figure by at the next drawing.
    shown->SetName(figure);
  }
  // hasArt also guards the row, which is null for a hero without base data.
  SetUI_ImageSizeEnabled(image, hasArt && !shown ? ResManager::GetResSprite(row->excelData.Heroillust) : nullptr);
}

void SlotHeroCard::ShowExp() {
  Slider* const gauge = heroCard.heroExpSlider;
  const bool isShown = gauge && (heroShowData->Exp > 0 || heroShowData->bDrawExpGague);
  SetUI_ActiveSelf(gauge, isShown);
  // Also covers a layout without a gauge, which the lines below would dereference.
  if (!isShown) return;
  if (const auto progress = HeroDisplay::ProgressOf(*heroShowData)) gauge->SetValue(progress->Share());
  // At 0 the handle would still stand out at the start of the gauge.
  SetUI_ActiveSelf(gauge->Handle(), gauge->Value() > 0);
}

void SlotHeroCard::ShowLeader(const Variant& shown) {
  const bool isDeck = ItemListType == eHeroList::HeroDeck;
  // Another player's hero may have the same HSN as one's own leader, so the owner is tested too.
  const bool isLeader =
      shown.leader && !isDeck && HeroDisplay::IsLeader(heroShowData->HSN) && !HeroDisplay::IsAnothers(*heroShowData);
  SetUI_ActiveSelf(heroCard.heroLeader, isLeader);
  // The lock gives way to the leader mark, and neither is shown in a deck.
  SetUI_ActiveSelf(heroCard.heroLock, shown.lock && !isDeck && heroShowData->Lock == 1 && !isLeader);

  const auto skill = shown.leaderSkill && heroCard.heroLeaderSkill ? LeaderSkillThatCounts(*heroShowData) : nullptr;
  if (skill) SetUI_ImageEnabled(heroCard.heroLeaderSkill, ResManager::GetResSprite(skill->excelData.icon));
  // Without a handler a skill that was found is always shown. The handler is asked only if there
  // is one to show.
  SetUI_ActiveSelf(heroCard.heroLeaderSkill, skill && (!slotLeaderHandler || slotLeaderHandler(heroShowData)));
}

void SlotHeroCard::ShowGuildWar() {
  constexpr std::int32_t unhurt = 100;
  const Ptr<GuildPVPHeroData>& state = heroShowData->guildPvpHeroData;
  const bool isDead = state && state->nRemainHP < 1;
  SetUI_ActiveSelf(heroCard.heroDeadBG, isDead);
  if (isDead) {
    // The cover also makes RefusesTap turn down taps on a dead hero, unless isPassDisable is set.
    SetUI_ActiveSelf(heroCard.heroDisableBG, true);
    SetUI_ActiveSelf(heroCard.heroLock, true);
  }
  // The remaining health counts out of 100, so 70 left shows a damage of 30. A dead hero has the
  // cover instead of the gauge, and one without a state counts as unhurt.
  const std::int32_t damage = state && !isDead ? Saturated(std::int64_t{unhurt} - state->nRemainHP) : 0;
  SetUI_Slider(heroCard.heroDamageSlider, static_cast<float>(damage));
  SetUI_ActiveSelf(heroCard.heroDamageSlider, damage > 0);
}

void SlotHeroCard::ShowSkillDesc() {
  if (!heroCard.heroSkillDesc) return;
  const HeroShowData& hero = *heroShowData;
  // The hero's own text goes before that of its skill. With neither, the empty text clears what an
  // earlier hero left on the card.
  const bool usesSkill = hero.strSkillDesc.empty() && hero.heroSkillLevelBase;
  heroCard.heroSkillDesc->SetText(usesSkill ? ShowInfo_SkillDesc(hero.heroSkillLevelBase, true, false, false)
                                            : hero.strSkillDesc);
}
