#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "ui/stack/RvController.h"

class Animator;
class Fields;
class Image;
class ModelView;
class Object;
class Text;

/// How far one skill has risen.
struct GetSkillUpData {
  std::int32_t skillID = 0;  // of the level reached
  std::int32_t skillPrevLevel = 0, skillNextLevel = 0;
};

/// Shows each level that a hero's skills have gained, then all of it together. The payload is a list: the hero's id,
/// its awakening, and two lists with the skill's id before and after each step.
class KxGamePopup_HeroSkillUpResult : public RvController {
 public:
  struct SummaryRow {
    Ref<Object> row, skillArrow;
    Ref<Image> skillIcon;
    Ref<Text> skillText, skillPrevLevel, skillNextLevel, skillDesc;
    void Describe(Fields& f);
  };

  void OnSet(const Value& data) override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  Routine InitDrawUI();
  void ShowStep(std::int32_t prevID, std::int32_t nextID);
  void ShowSummary();
  void OnButtonClose() { CloseThis(); }

  Ref<ModelView> heroPos0_object;
  Ref<Object> skillUpPanel, skillUpLootPanel, reusltPanel;
  Ref<Text> skillNameText, skillDescText, skillPrevLevelText, skillNextLevelText;
  Ref<Image> skillPrevLevelImage, skillNextLevelImage;
  Ref<Animator> reusltAni;
  std::vector<SummaryRow> summaryRows;
  std::int32_t m_nHeroIndex = 0;
  std::vector<std::int32_t> m_lPrevLevelList, m_lNextLevelList;
  std::map<std::int32_t, GetSkillUpData> m_mGetSkillList;  // by the id of the skill's first level
  RoutineHandle showing;
};
