#pragma once

#include <functional>

#include "data/stage/StageTypes.h"
#include "net/records/Heroes.h"

class SlotHeroCard;
struct DataHero_SkillBaseRow;
struct GuildPVPHeroData;
struct HeroAccountStat;
struct HeroUnitData;
enum class SkillFairy : std::int32_t;  // data/hero/MaterialHeroes.h

/// A hero as the cards, lists and popups show it: a copy of the hero's record with the state of its display. Without a
/// HeroID it is an empty place.
///
///   const auto show = Make<HeroShowData>(UserData::dHeroDatas->GetData(hsn));
///   const auto another = Make<HeroShowData>(show);  // on its own; Clone shares skills, runes and all else
struct HeroShowData : HeroData {
  using CustomHeroData = std::function<void(HeroShowData&)>;

  HeroShowData();
  explicit HeroShowData(const Ptr<HeroData>& newData);
  explicit HeroShowData(const Ptr<HeroShowData>& newData);

  std::int32_t slotSeqNo = -1;      // the place in the list or deck that shows it
  Ref<SlotHeroCard> slotHeroCard;   // which shows it
  bool isUpdateSlot = true;         // the card has to be drawn again
  bool isFindBaseData = false;      // its rows were found
  std::int32_t CSN = 0;             // the owner of a friend's hero
  Ptr<HeroUnitData> sHeroUnitData;  // of a stage's enemy: its stats are corrected
  bool bDrawExpGague = false;       // also without experience
  bool bMaxLevelDrawLevel = true;   // "Max40" in place of "MAX"
  AreaModeType eAreaModeType = AreaModeType::AwakenDungeon;
  bool isRedDot = false, isYellowDot = false, isEventIcon = false;
  std::int32_t markerValue = 0;  // of a costume: 1 hot, 2 new, 3 event
  bool isRareFX = false;
  bool isPassDisable = false;  // can be clicked although it is covered as disabled
  SkillFairy nSkillFairy{};
  std::int32_t typeHeroTower = 0;                       // above 0: a tower of the guild war
  Ptr<GuildPVPHeroData> guildPvpHeroData;               // its state in the guild war
  Ptr<const DataHero_SkillBaseRow> heroSkillLevelBase;  // the first skill, as far as the hero's level takes it
  std::string strSkillDesc;                             // in place of that skill's own text
  std::int32_t nCardCustomValue = 0;                    // of whoever shows it
  bool isBossRaidEnemy = false;
  CustomHeroData customHeroData;  // runs after each FindBaseData
  Ptr<HeroAccountStat> sHeroAccountStat;

  /// Takes over the hero, not its marks as new or risen.
  void SetShowData(const Ptr<HeroData>& newData);
  /// Also most of the display, but not badges, texts and callbacks.
  void SetShowData(const Ptr<HeroShowData>& newData);

  Ptr<HeroShowData> Clone() const { return Make<HeroShowData>(*this); }
  Ptr<HeroData> CloneImpl() const override { return Clone(); }
  void FindBaseData() override;
  void fields(Wire& w) override;
};
