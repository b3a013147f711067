#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class Image;
class ModelView;
class Object;
class SlotSkillCard;
class Text;
struct DataHero_SkillBaseRow;
struct HeroData;
struct HeroShowData;
struct stResData_HeroBase;

// The parts that pages and popups about one hero are put together from. Each is a field of its screen, and binds to the
// copied layout that bears the field's name.

/// Layout "HeroTitle".
struct HeroTitle {
  Ref<Text> heroName, heroLevel;
  Ref<Image> heroElenemt, heroClass;

  void Show(const stResData_HeroBase& hero, const std::string& level = {}) const;
  static std::string LevelOfMax(const HeroData& hero,
                                std::int32_t& nHeroMaxLevel);  // which a grade without a row leaves as it is
  void Describe(Fields& f);
};

/// Layout "HeroAbility": element, class, movement and the eight stats.
struct HeroAbility {
  struct Style {
    bool groupsThousands = false;
    bool hidesStatsOfMaterial = false;  // "---" for those that aren't meant to fight
    bool tellsMoveRange = true;
    bool usesUnitData = true;  // an enemy's corrections
  };
  Ref<Image> uiElenemtImage, uiClassImage, uiMoveImage;
  Ref<Text> uiElenemt, uiClass, uiMoveType, uiMoveRange;
  Ref<Text> uiHP, uiSpeed, uiAttack, uiDefense, uiCriticalRate, uiAccuracy, uiCriticalDamage, uiResistance;

  void Show(const Ptr<HeroShowData>& hero, Style style) const;
  /// The total, with what it has beyond the hero's own.
  static std::string AbilityValue(std::int32_t basicValue, std::int32_t maxValue, bool groupsThousands = false);
  static bool IsFighter(const HeroData& hero);  // has a class and stars, and is no fairy
  void Describe(Fields& f);
};

/// The cards of a hero's skills, of which one may be selected.
struct HeroSkillMenu {
  std::vector<Ref<SlotSkillCard>> listSkillMenu;
  std::int32_t selectSkillMenu = -1;

  /// Cards are marked while their tooltip shows.
  void BindToTooltips(bool showsLevels);
  /// Cards have no tooltip, and the selected one is marked.
  void BindToSelection(bool showsLevels, const std::function<void(std::int32_t slot)>& tapped);
  /// A hero that nobody owns has the skills of its row.
  void Show(const HeroData& hero) const;
  bool Select(std::int32_t slot);  // false: it was selected already
  Ptr<const DataHero_SkillBaseRow> SkillAt(std::int32_t slot) const;
  Ptr<const DataHero_SkillBaseRow> Selected() const { return SkillAt(selectSkillMenu); }
  std::int32_t FirstFilled() const;  // -1: none
  void Describe(Fields& f);
};

/// Layout "HeroSkillInfo": what a skill does and what its levels add.
struct HeroSkillInfo {
  Ref<Text> uiSkillLevel, uiSkillName, uiSkillDesc, uiLevelupSkillDesc1, uiLevelupSkillDesc2;
  Ref<Object> uiLevelupSkillDescLine1, panelBuff, effectBuff;

  void Show(const Ptr<const DataHero_SkillBaseRow>& skill) const;  // none: all empty
  void ShowInfoBuff(const DataHero_SkillBaseRow& skill) const;
  void Describe(Fields& f);
};

/// Layout "HeroModelStage": a hero's token in front of a glow, with its stars.
struct HeroModelStage {
  Ref<ModelView> heroPos2_object;
  Ref<Image> heroPos2_bg0, heroPos2_bg1, heroPos2_icon, heroStar;

  /// The awakened model if it is asked for and there is one; `worn` goes before both.
  void Show(const stResData_HeroBase& hero, bool isAwakened, Object* worn = nullptr) const;
  void ShowStars(std::int32_t starGrade, bool isAwakened) const;
  void Clear() const;
  void SetShown(bool isShown) const;  // hidden, it lets go of its copy of the model
  static Object* ModelOf(const stResData_HeroBase& hero, bool isAwakened);
  void Describe(Fields& f);
};
