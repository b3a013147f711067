/*
 * Fills the blocks of a hero's sheet: title, stats, skill cards, skill description and model. The
 * stats come from an InstantHero, which also supplies the hook that HeroOrder holds for battle
 * stats. For the skills, a screen binds the cards once, Show gives them their data, Select moves
 * the mark, and the row from Selected or SkillAt is what HeroSkillInfo::Show takes. The model
 * stage shows a model or, failing that, the hero's icon.
 */
#include "heroes/common/HeroSheet.h"

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <utility>

#include "battle/model/InstantHero.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroOrder.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/rules/SkillText.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/HeroTypes.h"
#include "data/hero/SkillTypes.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"

using UtilFunction::DestroyChild, UtilFunction::SetUIObject3d_ActiveSelfAndCleanup, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_ImageSizeEnabled, UtilFunction::SetUI_Text,
    UtilFunction::ShowInfo_SkillDesc;

namespace {
InstantHero StatBlockOf(const Ptr<HeroShowData>& hero, const HeroUnitData* unit) {
  InstantHero stats;
  // The stats are built anew at each call. A null unit leaves out the corrections of a battle
  // unit, which is how BattleStatOf calls it.
  stats.SetInstantHero(hero, false, nullptr, nullptr, unit);
  return stats;
}

std::int32_t BattleStatOf(const Ptr<HeroShowData>& hero, HeroSortKey key) {
  const InstantHero stats = StatBlockOf(hero, nullptr);
  switch (key) {
    case HeroSortKey::Health: return stats.GetHP(false);
    case HeroSortKey::Attack: return stats.GetAtk();
    case HeroSortKey::Defence: return stats.GetDef();
    // Keys other than the three above are answered with the turn speed.
    default: return stats.GetTurnSpeed();
  }
}
// This variable exists for its initialiser, which puts BattleStatOf into HeroOrder during static
// initialisation. Removing it as unused would drop that assignment.
[[maybe_unused]] const bool listsKnowStats = (HeroOrder::battleStat = BattleStatOf, true);

Object* TemplateNamed(const std::string& name) { return name.empty() ? nullptr : ResManager::GetResPrefab(name); }
}  // namespace

// --- Title

void HeroTitle::Describe(Fields& f) { OPTIONAL_FIELDS(f, heroName, heroLevel, heroElenemt, heroClass); }

void HeroTitle::Show(const stResData_HeroBase& hero, const std::string& level) const {
  SetUI_Text(heroName, hero.name);
  SetUI_Text(heroLevel, level);
  SetUI_ImageEnabled(heroClass, HeroDisplay::ClassIcon(hero));
  SetUI_ImageEnabled(heroElenemt, HeroDisplay::ElementIcon(hero));
}

std::string HeroTitle::LevelOfMax(const HeroData& hero, std::int32_t& nHeroMaxLevel) {
  constexpr std::int32_t levelOfMax = 20580;
  // The text uses nHeroMaxLevel even when no maximum is found, so the caller must have initialised
  // it: with 40 from before, level 10 is still shown against 40.
  if (const std::int32_t most = hero.GetMaxLevel(); most > 0) nHeroMaxLevel = most;
  return ResManagerMessage::GetMsg(levelOfMax, hero.Level, nHeroMaxLevel);
}

// --- Abilities

void HeroAbility::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, uiElenemtImage, uiClassImage, uiMoveImage, uiElenemt, uiClass, uiMoveType, uiMoveRange, uiHP,
                  uiSpeed, uiAttack, uiDefense, uiCriticalRate, uiAccuracy, uiCriticalDamage, uiResistance);
}

std::string HeroAbility::AbilityValue(std::int32_t basicValue, std::int32_t maxValue, bool groupsThousands) {
  constexpr std::int32_t raised = 20389, lowered = 20390;
  // The difference is taken in 64 bits so that it can't overflow.
  const std::int64_t bonus = std::int64_t(maxValue) - basicValue;
  const char* const plain = groupsThousands ? "{0:#,0}" : "{0}";
  const std::string total = Format(plain, maxValue);
  if (bonus == 0) return total;
  // With grouping, 1000 raised to 1200 gives the total "1,200" and the bonus "200". When lowered
  // to 900, the message gets -100 itself, sign included.
  return bonus > 0 ? ResManagerMessage::GetMsg(raised, total, Format(plain, bonus))
                   : ResManagerMessage::GetMsg(lowered, total, bonus);
}

bool HeroAbility::IsFighter(const HeroData& hero) {
  return hero.heroBaseData && hero.heroBaseData->excelData.classtype != 0 &&
         hero.heroBaseData->excelData.stargrade != 0 && !HeroDisplay::IsMaterial(hero);
}

void HeroAbility::Show(const Ptr<HeroShowData>& hero, Style style) const {
  constexpr std::int32_t walks = 20036, flies = 20037;
  // Without a row the widgets keep their earlier content. The hero itself must not be null.
  if (!hero->heroBaseData) return;
  const stResData_HeroBase& base = hero->heroBaseData->excelData;
  SetUI_ImageEnabled(uiElenemtImage, HeroDisplay::LargeElementIcon(base));
  SetUI_Text(uiElenemt, HeroDisplay::ElementName(base));
  SetUI_ImageEnabled(uiClassImage, HeroDisplay::ClassIcon(base));
  SetUI_Text(uiClass, HeroDisplay::ClassName(base));
  const bool isFlying = hero->heroBaseData->heroMoveType == eHeroMoveType::FLY;
  const std::string movement = ResManagerMessage::GetMsg(isFlying ? flies : walks);
  SetUI_ImageEnabled(uiMoveImage, ResManager::GetResSprite(isFlying ? "i_ability_14" : "i_ability_13"));
  SetUI_Text(uiMoveType, movement);

  const InstantHero stats = StatBlockOf(hero, style.usesUnitData ? hero->sHeroUnitData.get() : nullptr);
  const bool hasStats = !style.hidesStatsOfMaterial || IsFighter(*hero);
  const auto value = [&](std::int32_t basic, std::int32_t total) {
    return hasStats ? AbilityValue(basic, total, style.groupsThousands) : "---";
  };
  // Where the stats are hidden, percentages read "0%" and not the "---" of the other values.
  const auto percent = [&](std::int32_t amount) { return Format("{0}%", hasStats ? amount : 0); };
  // The move range bypasses the hiding, so a material still shows it. A style that doesn't tell
  // the range repeats the word for walking or flying here.
  SetUI_Text(uiMoveRange,
             style.tellsMoveRange ? AbilityValue(stats.GetBasicMoveRange(), stats.GetMoveRange()) : movement);
  SetUI_Text(uiHP, value(stats.GetBasicHP(), stats.GetMaxHP(false)));
  SetUI_Text(uiSpeed, value(stats.GetBasicTurnSpeed(), stats.GetTurnSpeed()));
  SetUI_Text(uiAttack, value(stats.GetBasicAtk(), stats.GetAtk()));
  SetUI_Text(uiDefense, value(stats.GetBasicDef(), stats.GetDef()));
  SetUI_Text(uiCriticalRate, percent(stats.GetCriticalRate()));
  SetUI_Text(uiAccuracy, percent(stats.GetAccuracy()));
  SetUI_Text(uiCriticalDamage, percent(stats.GetCriticalDamage()));
  SetUI_Text(uiResistance, percent(stats.GetResistance()));
}

// --- Skill cards

void HeroSkillMenu::Describe(Fields& f) { FIELDS(f, listSkillMenu); }

void HeroSkillMenu::BindToTooltips(bool showsLevels) {
  for (SlotSkillCard* card : listSkillMenu) {
    card->slotChoiceHandler = [card](const Ptr<SkillShowData>&) { return card->IsShowTooltip(); };
    // Taking bgLevel out of the card as well as hiding it keeps the card from reaching it through
    // that field later. Binding again with showsLevels set doesn't bring it back.
    if (!showsLevels) SetUI_ActiveSelf(std::exchange(card->skillCard.bgLevel, nullptr), false);
  }
}

void HeroSkillMenu::BindToSelection(bool showsLevels, const std::function<void(std::int32_t)>& tapped) {
  // Only the handling of the levels is wanted from this call; the choice handler that it sets is
  // replaced below.
  BindToTooltips(showsLevels);
  for (std::int32_t slot = 0; SlotSkillCard * card : listSkillMenu) {
    card->SetTooltip(false);
    // The handler reads selectSkillMenu each time it is asked, so Select needs no new binding. It
    // holds this menu's address, so the menu must not move or go away while the cards can still
    // ask.
    card->slotChoiceHandler = [this, slot](const Ptr<SkillShowData>& skill) {
      return skill && slot == selectSkillMenu;
    };
    card->slotClickHandler = [tapped, slot](const Ptr<SkillShowData>& skill) {
      // Taps on an empty card are dropped. Others are only reported, and the callback has to call
      // Select if the mark is to move.
      if (skill) tapped(slot);
    };
    ++slot;
  }
}

void HeroSkillMenu::Show(const HeroData& hero) const {
  for (std::size_t slot = 0; slot < listSkillMenu.size(); ++slot) {
    // A slot beyond the hero's skills gets -1, which, unlike 0, doesn't fall back to the row's
    // skill. An owned hero, whose HSN isn't 0, keeps its 0 as well.
    std::int32_t id = slot < hero.SkillID.size() ? hero.SkillID[slot] : -1;
    if (id == 0 && hero.HSN == 0 && hero.heroBaseData) id = hero.heroBaseData->listSkill[slot];
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    listSkillMenu[slot]->SetCardData(
        skill ? Make<SkillShowData>(id, hero.Awaken < skill->excelData.awakenskill, skill) : nullptr, false);
  }
}

bool HeroSkillMenu::Select(std::int32_t slot) {
  // The new slot is stored and compared with the old one in one step, so choosing the same slot
  // again causes no redraw.
  if (std::exchange(selectSkillMenu, slot) == slot) return false;
  // All filled cards are flagged, because both the card that loses the mark and the one that gets
  // it have to change.
  for (SlotSkillCard* card : listSkillMenu)
    if (card->skillShowData) card->skillShowData->isUpdateSlot = true;
  return true;
}

Ptr<const DataHero_SkillBaseRow> HeroSkillMenu::SkillAt(std::int32_t slot) const {
  // The initial selection of -1 ends here, so Selected gives null until something is chosen.
  if (slot < 0 || slot >= std::ssize(listSkillMenu) || !listSkillMenu[slot]->skillShowData) return nullptr;
  return listSkillMenu[slot]->skillShowData->skillData;
}

std::int32_t HeroSkillMenu::FirstFilled() const {
  for (std::int32_t slot = 0; slot < std::ssize(listSkillMenu); ++slot)
    if (SkillAt(slot)) return slot;
  return -1;
}

// --- One skill

void HeroSkillInfo::Describe(Fields& f) {
  FIELDS(f, uiSkillLevel, uiSkillName, uiSkillDesc, uiLevelupSkillDesc1, uiLevelupSkillDesc2, uiLevelupSkillDescLine1,
         panelBuff, effectBuff);
}

void HeroSkillInfo::Show(const Ptr<const DataHero_SkillBaseRow>& skill) const {
  SetUI_Text(uiSkillLevel, skill ? Format("Lv.{0}", skill->excelData.skill_lv) : "");
  SetUI_Text(uiSkillName, skill ? skill->excelData.skillname : "");
  SetUI_Text(uiSkillDesc, skill ? ShowInfo_SkillDesc(skill, true, false, false) : "");
  SetUI_Text(uiLevelupSkillDesc1, skill ? ShowInfo_SkillDesc(skill, false, true, false) : "");
  SetUI_Text(uiLevelupSkillDesc2, skill ? ShowInfo_SkillDesc(skill, false, false, true) : "");
  // The line depends on the text just set, so this has to follow the call that fills
  // uiLevelupSkillDesc1.
  SetUI_ActiveSelf(uiLevelupSkillDescLine1, !uiLevelupSkillDesc1->GetText().empty());
  // The old icons go first, even for no skill, or those of the previous skill would stay beside
  // the new ones.
  DestroyChild(panelBuff);
  if (skill) ShowInfoBuff(*skill);
}

void HeroSkillInfo::ShowInfoBuff(const DataHero_SkillBaseRow& skill) const {
  constexpr std::int32_t nameAndText = 20323;
  // Effects are told apart by their image: two that share one give a single icon, with the tooltip
  // of the first.
  std::set<std::string> shown;
  for (const stCheckSystemEffect& check : skill.listSystemEffect) {
    // A passive skill names the effect that it gives by its number.
    auto effect = skill.excelData.is_passive >= 1
                      ? DataMain_SystemEffect::Instance()->GetResource(check.sSystemEffect->SystemEffectValue1)
                      : nullptr;
    // This serves skills that aren't passive, and passive ones whose value leads to no row.
    if (!effect) effect = DataMain_SystemEffect::Instance()->GetResource(check.sSystemEffect->SystemEffectID);
    // The insertion both tests and records the image. Effects without an image are dropped before
    // it.
    if (!effect || effect->excelData.buff_efx_image.empty() || !shown.insert(effect->excelData.buff_efx_image).second)
      continue;
    Object* const icon = HeroScreens::AddShown(panelBuff, effectBuff);
    SetUI_ImageSizeEnabled(icon->Get<Image>(), ResManager::GetResSprite(effect->excelData.buff_efx_image));
    if (bl_ToolTipItem* tooltip = icon->Get<bl_ToolTipItem>())
      tooltip->Set_Text(ResManagerMessage::GetMsg(nameAndText, effect->excelData.buff_efx_desc_ingame,
                                                  effect->excelData.buff_efx_desc));
  }
}

// --- Model

void HeroModelStage::Describe(Fields& f) {
  FIELDS(f, heroPos2_object, heroPos2_bg0, heroPos2_bg1, heroPos2_icon, heroStar);
}

Object* HeroModelStage::ModelOf(const stResData_HeroBase& hero, bool isAwakened) {
  // If the awakened model has no name or isn't found, the ordinary one is used; null comes back
  // when that is missing too.
  Object* const awakened = isAwakened ? TemplateNamed(hero.AwakenPrefab) : nullptr;
  return awakened ? awakened : TemplateNamed(hero.heroPrefab);
}

void HeroModelStage::Show(const stResData_HeroBase& hero, bool isAwakened, Object* worn) const {
  // This looks at the hero's own awakened model even when a worn one is shown, so the background
  // follows the awakening and not the costume.
  const bool hasAwakenedModel = isAwakened && TemplateNamed(hero.AwakenPrefab);
  Object* const model = worn ? worn : ModelOf(hero, isAwakened);
  SetUI_ActiveSelf(heroPos2_bg1, hasAwakenedModel);
  SetUI_ActiveSelf(heroPos2_bg0, model && !hasAwakenedModel);
  // The icon stands in when there is no model at all, and the model's parent object is then
  // switched off.
  SetUI_ActiveSelf(heroPos2_icon, !model);
  if (!model) SetUI_ImageEnabled(heroPos2_icon, ResManager::GetResSprite(hero.heroIcon));
  SetUI_ActiveSelf(heroPos2_object->object->Parent(), model != nullptr);
  heroPos2_object->SetTemplate(model);
  // An earlier SetShown(false) is undone here, once the new template is in place.
  SetShown(true);
}

void HeroModelStage::ShowStars(std::int32_t starGrade, bool isAwakened) const {
  SetUI_ImageSizeEnabled(heroStar, HeroDisplay::Stars(starGrade, isAwakened));
}

// Only the model view is emptied; the backgrounds, icon and stars stay. A later Show sets all of
// these but the stars, which need ShowStars.
void HeroModelStage::Clear() const { heroPos2_object->Clear(); }
void HeroModelStage::SetShown(bool isShown) const { SetUIObject3d_ActiveSelfAndCleanup(heroPos2_object, isShown); }
