/*
 * Answers what a hero is worth and what can be done with it: its rows and complete rune sets, its
 * highest level and experience, whether using it up deserves a warning, and which upgrades are
 * possible at the moment. FindBaseData supplies heroBaseData and listRuneSet and runs by itself
 * after reading; several checks answer no without heroBaseData. The upgrade checks compare the
 * hero with the player's heroes and inventory in UserData, change nothing, and stop at the first
 * proof.
 */
#include "net/records/Heroes.h"

#include <algorithm>

#include "core/Saturated.h"
#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/item/DataItem_Item_Upgrade_Cost.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {

bool IsFairy(const HeroData& hero) { return UtilFunction::IsExceptionHero(hero.HeroID, true, true, true); }
bool IsDefender(const HeroData& hero) { return hero.HSN == UserData::sCharacterData->DefenderHero; }

/// Whether the player may use up `other` for `hero`. Of the fairies only those of one kind will do.
bool IsMaterial(const HeroData& other, const HeroData& hero, SkillFairy suitable) {
  // The row is tested here because SkillFairyOf needs it in the next step.
  if (other.HSN == hero.HSN || other.Lock == 1 || IsDefender(other) || !other.heroBaseData) return false;
  const SkillFairy fairy = SkillFairyOf(other.heroBaseData);
  return fairy == SkillFairy::None || fairy == suitable;
}

bool HasHighRune(const HeroData& hero) {
  const std::int32_t high = DataMain_Config::GetConfigInt("c_meterial_use_popup_rune");
  return std::ranges::any_of(hero.dRuneDatas->Datas, [&](const auto& worn) {
    // A rune without an ISN or without its row is passed over.
    const RuneData& rune = *worn.second;
    return rune.ISN >= 1 && rune.itemBaseData && rune.itemBaseData->excelData.star >= high;
  });
}

bool HasHighSkill(const HeroData& hero) {
  const std::int32_t high = DataMain_Config::GetConfigInt("c_meterial_use_popup_skill");
  return std::ranges::any_of(hero.SkillID, [&](std::int32_t id) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    // Strictly above the limit, whereas runes and stars count from the limit on: at a limit of 5,
    // a rune of 5 stars counts but a skill of level 5 doesn't.
    return skill && skill->excelData.skill_lv > high;
  });
}

/// Whether some skill can still rise; those of the awakening only after it.
bool HasSkillToRaise(const HeroData& hero) {
  std::int32_t levels = 0;
  for (const std::int32_t id : hero.SkillID) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    // A skill that names itself as the next is at the end of its chain.
    if (!skill || skill->excelData.awakenskill > hero.Awaken || skill->excelData.nextskill == id) continue;
    levels += skill->excelData.skill_maxlv - skill->excelData.skill_lv;
    if (levels > 0) return true;
  }
  return false;
}
}  // namespace

void HeroData::FindBaseData() {
  heroBaseData = DataHero_HeroBase::Instance()->GetResource(HeroID);
  // The method may run again on the same hero, so the sets of the earlier runes have to go first.
  listRuneSet.clear();
  OrderedMap<std::int32_t, std::int32_t> pieces;  // by set
  for (const auto& [slot, rune] : dRuneDatas->Datas)
    if (rune->itemBaseData) ++pieces[rune->itemBaseData->excelData.setIndex];
  for (const auto& [set, count] : pieces) {
    const auto row = DataItem_Item_SetData::Instance()->GetResource(set);
    // Sets that ask for fewer than two pieces are passed over, which also keeps a zero out of the
    // division below.
    if (!row || row->excelData.set_piece_required < 2) continue;
    // The division drops incomplete sets: 5 runes of a set of 2 enter its row twice, 3 runes of a
    // set of 4 not at all.
    listRuneSet.insert(listRuneSet.end(), static_cast<std::size_t>(count / row->excelData.set_piece_required), row);
  }
}

void HeroData::fields(Wire& w) {
  w(UserCSN)(HSN)(HeroID)(StarGrade)(Exp)(Level)(Awaken)(Lock)(isNewGet)(HeroCostume)(RequestMissionStatus);
  w(SkillID)(dRuneDatas);
  // The rows aren't sent, so they are looked up once HeroID and the runes have arrived.
  if (w.IsReading()) FindBaseData();
}

std::int32_t HeroData::GetMaxLevel() const {
  const auto grade = StarGrade > 0 ? DataMain_Grade::Instance()->GetResource(StarGrade) : nullptr;
  return grade ? grade->excelData.MaxLv : 0;
}

bool HeroData::isMaxLevel() const {
  const auto grade = StarGrade > 0 ? DataMain_Grade::Instance()->GetResource(StarGrade) : nullptr;
  return grade && Level >= grade->excelData.MaxLv;
}

std::int32_t HeroData::GetMaxExp() const {
  // The row is that of the grade's highest level, not of the hero's present one. Within it
  // StarGrade is the index as it stands, so 3 stars read listGrade[3].
  const auto level = DataMain_HeroExp::Instance()->GetResource(GetMaxLevel());
  return level && StarGrade >= 0 && StarGrade < level->listGrade.size() ? level->listGrade[StarGrade].nExp : 0;
}

bool HeroData::isHighGradeHero(bool isCheckStarGrade, bool isCheckAwaken) const {
  // The two flags switch only the grade and the awakening; runes and skills count in either case.
  return (isCheckStarGrade && StarGrade >= DataMain_Config::GetConfigInt("c_meterial_use_popup_grade")) ||
         (isCheckAwaken && Awaken > 0) || HasHighRune(*this) || HasHighSkill(*this);
}

std::array<bool, 3> HeroData::isHighGradeHeroMessage(bool isCheckHeroGrade) const {
  // The three answers are independent, so several may be true at once. The awakening has no place
  // among them.
  return {isCheckHeroGrade && StarGrade >= DataMain_Config::GetConfigInt("c_meterial_use_popup_grade"),
          HasHighRune(*this), HasHighSkill(*this)};
}

std::int32_t HeroData::GetPossibleGradeUp() const {
  const auto grade = DataMain_Grade::Instance()->GetResource(StarGrade);
  // The hero must be at the highest level of its grade; without a row for the grade, 1000 stands
  // in for that level. From 6 stars on there is no further grade.
  if (Level < (grade ? grade->excelData.MaxLv : 1000) || StarGrade > 5) return 0;
  std::int32_t found = 0;  // as many as the hero has stars, each of as many stars
  // The count comes last in the condition, so it rises only for a hero that passed both tests: one
  // of 4 stars answers 1 at the fourth suitable hero.
  for (const auto& [hsn, other] : UserData::dHeroDatas->Datas)
    if (other->StarGrade == StarGrade && IsMaterial(*other, *this, SkillFairy::Evolve) && ++found >= StarGrade)
      return 1;
  return 0;
}

std::int32_t HeroData::GetPossibleSkillUp(bool /*bHeroList*/) const {
  if (IsFairy(*this) || !heroBaseData || !HasSkillToRaise(*this)) return 0;
  // Takes another hero with the same HeroID; IsMaterial leaves out this one by its HSN, and locked
  // ones and the defender too.
  return std::ranges::any_of(UserData::dHeroDatas->Datas, [this](const auto& owned) {
    return owned.second->HeroID == HeroID && IsMaterial(*owned.second, *this, SkillFairy::Skill);
  });
}

std::int32_t HeroData::GetPassibleAwaken() const {
  if (IsFairy(*this) || Awaken >= 1 || !heroBaseData) return 0;
  const stResData_HeroBase& base = heroBaseData->excelData;
  if (base.awaken <= 0 || base.awaken_id <= 0) return 0;
  const auto recipe = DataMain_Awaken::Instance()->GetResource(base.awaken_id);
  // Every material of the recipe must be there in full. A missing recipe means no, an empty list
  // of materials yes.
  return recipe && std::ranges::all_of(recipe->listMat, [](const stAwakenMat& needed) {
           return InventoryDatas::GetAmountByItemID(needed.material) >= needed.material_count;
         });
}

std::int32_t HeroData::GetPassibleEquipRune() const {
  if (IsFairy(*this)) return 0;
  return std::ranges::any_of(UserData::dInventoryDatas->Datas, [this](const auto& owned) {
    const std::int32_t slot = owned.second->sRuneData->RuneSlot;
    // One owned rune whose own slot is still free on this hero is enough.
    return slot >= 1 && slot <= 6 && !dRuneDatas->GetData(slot);
  });
}

std::int32_t HeroData::GetPassibleRuneUpgrade() const {
  const Ptr<InventoryData> silver = UserData::dInventoryDatas->GetDataByItemID(std::int32_t(_tagITEMID::SILVER));
  if (IsFairy(*this) || !silver) return 0;
  for (std::int32_t slot = 1; slot <= 6; ++slot) {
    const Ptr<RuneData> rune = dRuneDatas->GetData(slot);
    // Level 15 is the end, so 14 is the last level that can still rise.
    if (!rune || rune->RuneLevel > 14 || !rune->itemBaseData) continue;
    // The cost stands in the row of the level to be reached: a rune at 14 reads row 15. The sum is
    // made in 64 bits so that adding 1 can't overflow.
    const auto step = DataItem_Item_Upgrade_Cost::Instance()->GetResource(Saturated(std::int64_t{rune->RuneLevel} + 1));
    const std::int32_t star = rune->itemBaseData->excelData.star;
    // The costs begin with one star at index 0, so 6 stars read index 5. Silver for a single rune
    // is enough.
    if (step && star >= 1 && star <= step->listCost.size() && silver->Amount >= step->listCost[star - 1]) return 1;
  }
  return 0;
}

std::int32_t HeroData::GetPassibleSimpleRuneUpgrade() const {
  if (IsFairy(*this)) return 0;
  return std::ranges::any_of(dRuneDatas->Datas, [](const auto& worn) {
    // Unlike GetPassibleRuneUpgrade this asks neither for silver nor for a cost row.
    return worn.first >= 1 && worn.first <= 6 && worn.second->RuneLevel < 15;
  });
}

std::int32_t HeroData::GetPassibleExpUpgrade() const {
  // The test for 0 is needed beside isMaxLevel, which answers false when the grade has no row.
  if (IsFairy(*this) || GetMaxLevel() == 0 || isMaxLevel()) return 0;
  return std::ranges::any_of(UserData::dHeroDatas->Datas, [this](const auto& owned) {
    const HeroData& other = *owned.second;
    if (UtilFunction::IsExpHero(other.HeroID)) return true;  // also a locked one
    return other.StarGrade == 1 && other.HSN != HSN && other.Lock == 0 && !IsDefender(other);
  });
}

std::int32_t HeroData::GetUpgradeEvent(bool /*bHeroList*/) const {
  return GetPossibleGradeUp() > 0 || GetPossibleSkillUp() > 0 || GetPassibleAwaken() > 0;
}

bool HeroData::GetPossibleHeroMix(std::int32_t nNeedGrade) const {
  const auto needed = DataMain_Grade::Instance()->GetResource(nNeedGrade);
  // The level is measured against the grade asked for, not the hero's own: a hero with more stars
  // passes as soon as it reaches the highest level of the lower grade. It must also be awakened,
  // unlocked, not away on a mission, and have an HSN.
  return needed && StarGrade > 0 && HSN > 0 && Level >= needed->excelData.MaxLv && Awaken >= 1 && Lock <= 0 &&
         RequestMissionStatus <= 0 && StarGrade >= nNeedGrade;
}
