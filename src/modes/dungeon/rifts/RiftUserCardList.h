/*
 * Declares the list of a rift's visitors, its card and its row. The list owns one entry per
 * visitor, and each card shares the entry it shows.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"
#include "modes/common/CardList.h"
#include "net/records/Rifts.h"

class Fields;
class Image;
class Object;
class Text;

// Extends a copy of the player's record with the handler, so what a card shows doesn't change with
// the session's record.
struct RiftUserCardShowData : RiftUserDungeonData {
  std::function<void(const RiftUserCardShowData&)> slotClickHandler;
};

/// A player who has been in the selected rift.
class RiftUserCard : public Component {
 public:
  void SetCardData(const Ptr<RiftUserCardShowData>& data);
  void UpdateCardData();
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Image> heroIcon;
  Ref<Text> NameText, LevelText, EnterCountText, ClearText;
  Ptr<RiftUserCardShowData> itemShowData;
};

class RiftUserCardList : public CardList {
 public:
  void MakeUserList();
  bool ShowCard(Object* card, std::int32_t index) override;

  std::vector<Ptr<RiftUserCardShowData>> listHeroShow;
  // Called with the entry of the clicked card; while it is empty, clicks do nothing.
  std::function<void(const RiftUserCardShowData&)> callbackClickHandler;
};

class RiftUserCardRow : public CardRow {};
