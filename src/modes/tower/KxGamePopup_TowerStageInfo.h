#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"
#include "modes/common/EnemyAbilities.h"
#include "modes/common/PageTabs.h"
#include "modes/raid/BossRaidInfoSkillCard.h"
#include "modes/tower/SlotTowerStageClearDeckCard.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class ScrollView;
class SlotHeroCard;
class Text;
struct HeroShowData;
struct TowerStageClearDeckUserDatas;

/// An enemy to choose among those of a floor.
class TowerEnemyCard : public Component {
 public:
  void SetCardData(const Ptr<HeroShowData>& enemy, std::function<void()> tapped);
  void ShowChosen(bool isChosen);
  void OnClickSlotCard() { slotClickHandler(); }
  void Describe(Fields& f) override;

  Ptr<HeroShowData> heroCardData;

 private:
  Ref<SlotHeroCard> heroCard;
  Ref<Text> ModeName;
  Ref<Image> selectBG;
  std::function<void()> slotClickHandler = [] {};
};

/// The enemies of a floor with their values and skills, and in the normal tower the teams that others cleared it with.
/// Payload: [the enemy to show or none, the stage or 0 for the selected one, those teams, the page to begin with].
class KxGamePopup_TowerStageInfo : public RvController {
 public:
  /// In a hard tower it opens at once. In the normal one the teams are asked for first: whoever calls this listens for
  /// the answer, and then calls OpenWithClearDecks.
  static void Ask(const Ptr<HeroShowData>& enemy, std::int32_t stage);
  static void OpenWithClearDecks(const Ptr<HeroShowData>& enemy, std::int32_t stage);
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  enum Page { enemyPage, decksPage };

  void MakeEnemyList(const Ptr<HeroShowData>& wanted);
  void Choose(std::size_t place);
  void DrawPage(std::int32_t nPage);

  PageTabs listTabMenu;
  Ref<ScrollView> m_ScrollRect, m_PageSkillRect;
  Ref<TowerEnemyCard> towerEnemyCard;
  EnemyAbilities _page0;
  SkillRows skills;
  ClearDeckList clearDecks;

  std::vector<Ref<TowerEnemyCard>> cards_;
  Ptr<TowerStageClearDeckUserDatas> m_TowerStageClearDeckUserDatas;
  std::size_t m_nSelectTab = 0;  // the chosen enemy
  std::int32_t nCurStageIdx = 0;
};
