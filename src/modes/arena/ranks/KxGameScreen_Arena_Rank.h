/*
 * A screen whose pages are reached by tab number, both for the help button and for passing on new
 * lists.
 */
#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class KxGameScreen_Arena_Rank_ItemList;

/// The records and rankings of the arena. The payload is the tab.
class KxGameScreen_Arena_Rank : public RvController {
 public:
  // The order gives the numbers, from Records 0 to WeeklyRewards 3, so moving an entry changes
  // which tab a payload means.
  enum Tab : std::int32_t { Records, Ranking, World, WeeklyRewards };

  void OnButtonHelp();

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  KxGameScreen_Arena_Rank_ItemList* Page(std::int32_t tab) const;
  void ShowUnseenDefences();
  void OnNewLists(std::int32_t, const Value::List&);

  TabMenu listTabMenu;
  Ref<Object> ui_ResultNoticeDot;
};
