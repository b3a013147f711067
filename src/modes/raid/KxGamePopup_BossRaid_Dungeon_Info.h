#pragma once

#include <cstdint>
#include <vector>

#include "modes/common/EnemyAbilities.h"
#include "modes/common/PageTabs.h"
#include "ui/stack/RvController.h"

class BossRaidEnemyCard;
class BossRaidInfoSkillPanelCard;
class Fields;
class ScrollView;
class Text;
struct HeroShowData;
struct RaidEnemyShowData;

/// The rules of a raid, and the values and phases of its bosses. Payload: [the boss to show or none, the stage or 0 for
/// the selected one]. Its scene is called "KxGamePopup_Bossraid_Dungeon_Info".
class KxGamePopup_BossRaid_Dungeon_Info : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  enum Page { rulesPage, abilitiesPage };

  void MakeEnemyList(const Ptr<HeroShowData>& wanted);
  void CallbackClickItem(const Ptr<RaidEnemyShowData>& enemy);
  void DrawPage(std::int32_t nPage);
  void DrawRules();
  void MakePhaseSkillUI(std::int32_t slot);

  PageTabs listTabMenu;
  std::vector<Ref<BossRaidEnemyCard>> EnemyCardList;
  Ref<Text> uiDescTitleText, uiBasicRuleText, uiInfoText;
  EnemyAbilities _page1;
  Ref<ScrollView> m_PageSkillRect, m_PageInfoRect;
  Ref<BossRaidInfoSkillPanelCard> skillPanelCard;

  Ptr<RaidEnemyShowData> m_ChoiceShowData;  // none: the stage has no bosses
  std::int32_t nCurStageIdx = 0, nCurEnemyElement = 0;
};
