#pragma once

#include "net/records/Runes.h"
#include "net/wire/Record.h"

class Object;
struct DataHero_HeroBaseRow;
struct DataItem_Item_SetDataRow;

struct HeroData : Record<HeroData> {
  std::int32_t UserCSN = 0, HSN = 0, HeroID = 0, StarGrade = 1, Exp = 0, Level = 0, Awaken = 0;
  std::int32_t Lock = 0;  // 1: locked
  std::int32_t isNewGet = 0;
  std::int32_t HeroCostume = 0;                   // 0 plain, 1 awakened, else a costume
  std::int32_t RequestMissionStatus = 0;          // above 0: away on a request mission
  std::array<std::int32_t, 4> SkillID{};          // 0: none
  Ptr<RuneDatas> dRuneDatas = Make<RuneDatas>();  // by slot, 1 to 6

  Ptr<const DataHero_HeroBaseRow> heroBaseData;
  std::vector<Ptr<const DataItem_Item_SetDataRow>> listRuneSet;  // complete sets of runes, one twice when worn twice
  bool isNewItem = false, isLevelUp = false;                     // marked when it is stored

  virtual ~HeroData() = default;
  virtual Ptr<HeroData> CloneImpl() const { return Make<HeroData>(*this); }
  /// Finds its rows: to be called after HeroID or the runes were set by hand.
  virtual void FindBaseData();

  std::int32_t GetMaxLevel() const;  // 0: its star grade doesn't exist
  bool isMaxLevel() const;
  std::int32_t GetMaxExp() const;

  // Whether the player may regret to use it up.
  bool isHighGradeHero(bool isCheckStarGrade, bool isCheckAwaken) const;
  /// Why: its grade, its runes, its skills.
  std::array<bool, 3> isHighGradeHeroMessage(bool isCheckHeroGrade) const;

  // What the player can do for it right now, with what the player has. 1: yes.
  std::int32_t GetPossibleGradeUp() const;
  std::int32_t GetPossibleSkillUp(bool bHeroList = false) const;
  std::int32_t GetPassibleAwaken() const;
  std::int32_t GetPassibleEquipRune() const;
  std::int32_t GetPassibleRuneUpgrade() const;
  std::int32_t GetPassibleSimpleRuneUpgrade() const;
  std::int32_t GetPassibleExpUpgrade() const;
  std::int32_t GetUpgradeEvent(bool bHeroList = false) const;  // a grade, a skill or the awakening
  /// Whether it can go into a mix that asks for this star grade.
  bool GetPossibleHeroMix(std::int32_t nNeedGrade) const;

  // Its looks in what it wears.
  Object* GetHeroPrefab() const;  // a template, or none
  std::string GetHeroIcon() const;
  std::string GetHeroSkelo() const;

  virtual void fields(Wire& w);
};

struct HeroDatas : RecordMap<HeroDatas, HeroData, &HeroData::HSN> {
  /// The first of that kind, or none.
  Ptr<HeroData> GetDataByHeroID(std::int32_t heroID) const;
  Ptr<HeroDatas> GetDatasByHeroID(std::int32_t heroID) const;
  /// The first, or none.
  Ptr<HeroData> GetBeginData() const;

  /// Stores a hero that an answer brought, and tells badges, quests, offers and the hero book. `isNewItem`: the hero
  /// may be new to the player, which it isn't when it only moves.
  void SetData(const Ptr<HeroData>& sData, bool isNewItem);
  void SetDatas(const HeroDatas& dDatas, bool isNewItem);
  void DeleteData(std::int32_t key) { Datas.Remove(key); }
  void DeleteData(const std::vector<std::int32_t>& lHSN) {
    for (const std::int32_t hsn : lHSN) Datas.Remove(hsn);
  }
};
