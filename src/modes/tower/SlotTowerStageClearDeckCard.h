#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

class Fields;
class Object;
class SlotHeroCard;
class SlotSkillCard;
class Text;
struct TowerStageClearDeckUserData;
struct TowerStageClearDeckUserDatas;

/// The team with which another player has cleared a floor.
class SlotTowerStageClearDeckCard : public Component {
 public:
  /// It keeps a copy. `stage`: whose turn limit is told; 0: none.
  void SetCardData(const Ptr<TowerStageClearDeckUserData>& deck, std::int32_t stage);
  void OnClickResultBtn();
  void Describe(Fields& f) override;

 private:
  void UpdateUI(std::int32_t stage);

  Ref<SlotSkillCard> LeaderSlotSkillCard;
  Ref<Text> RemainTimeText, DebugUserCSN;
  std::vector<Ref<SlotHeroCard>> listSlotHeroCard;
  Ref<Object> ResultButton;
  Ptr<TowerStageClearDeckUserData> sDeckData;
};

/// Those teams one below the other, the latest first.
struct ClearDeckList {
  void Show(const Ptr<TowerStageClearDeckUserDatas>& decks, std::int32_t stage) const;  // none: an empty list
  void Describe(Fields& f);

  Ref<SlotTowerStageClearDeckCard> m_SlotTowerStageClearDeckCardCard;
  Ref<Object> m_ListPanel;
  Ref<Text> EmptyText;
};

/// The list by itself. Payload: the decks.
class KxGamePopup_TowerStageClearDeck : public RvController {
 public:
  void OnButtonClose() {
    if (!Screens::QuitsWithoutStack()) CloseThis();
  }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  ClearDeckList clearDecks;
};
