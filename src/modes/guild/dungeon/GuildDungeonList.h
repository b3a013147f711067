#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "modes/common/CardList.h"

class Image;
class Text;

/// A tab for a weekday's dungeon, or for the whole week.
class GuildDungeonCard : public Component {
 public:
  /// `nDifficulty`: the area of the dungeon.
  void SetCardData(std::int32_t nDifficulty, bool isChosen, std::function<void()> clicked);
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Image> picture;
  Ref<Text> nameText;
  Ref<Object> selectBG;
  std::function<void()> slotClickHandler;
};

/// The dungeons of the week as tabs, of which one is chosen. Day 0 is the whole week.
class GuildDungeonList : public CardList {
 public:
  /// `chosen` hears of each other day that the player taps.
  void Offer(bool showAll, std::int32_t day, std::function<void(std::int32_t day)> chosen);
  std::int32_t MakeItemList();
  bool ShowCard(Object* card, std::int32_t index) override;

 private:
  void CallbackClickItem(std::int32_t day);

  std::int32_t firstDay_ = 0, day_ = 0;
  std::function<void(std::int32_t)> slotClickHandler;
};
