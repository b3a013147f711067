#pragma once

#include <cstdint>
#include <vector>

#include "data/stage/StageTypes.h"
#include "ui/stack/RvController.h"

class Fields;
class SelectDungeonCard;
class Text;

/// A popup with a card for each difficulty of one mode. The payload is a callback for its button.
class DifficultyChoice : public RvController {
 public:
  void OnClickChange();

  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 protected:
  explicit DifficultyChoice(AreaModeType mode) : mode_(mode) {}
  virtual void CallbackClickItem(std::int32_t nDifficulty) = 0;
  void DrawUI();
  void TellChange() const { m_sChangeClickHandler(); }

 private:
  const AreaModeType mode_;
  std::vector<Ref<SelectDungeonCard>> SelectStageList;
  Ref<Text> sModeDesc;
  Value m_sChangeClickHandler;
};

/// The story's level of difficulty.
class KxGamePopup_Select_ExploreMode : public DifficultyChoice {
 public:
  KxGamePopup_Select_ExploreMode() : DifficultyChoice(AreaModeType::Explore) {}
  void OnKeyBack() override;

 private:
  void CallbackClickItem(std::int32_t nDifficulty) override;
};

/// A short way to one of the rune dungeons.
class KxGamePopup_Select_Dungeon : public DifficultyChoice {
 public:
  KxGamePopup_Select_Dungeon() : DifficultyChoice(AreaModeType::RuneDungeon) {}
  void OnClickExit();

  void OnEnable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  void CallbackClickItem(std::int32_t nDifficulty) override;
};
