/*
 * Declares a popup that sets a card list of a rift's visitors beside a few texts, a hero image and
 * two reward panels.
 */
#pragma once

#include <cstdint>
#include <string>

#include "net/requests/Reward.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class Object;
class RiftUserCardList;
class SlotItemCard;
class Text;

/// Who has been in the rift of UserData::SelectRiftDungeonData, and what its finder gets for it.
class KxGamePopup_RiftDungeonUserList : public RvController {
 public:
  void OnButton_HeroInfo();
  void OnButton_Close() { CloseThis(); }

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  // Bundles the widgets of one reward panel, so that firstReward and joinReward share the same
  // Show and Describe.
  struct Reward {
    Ref<Object> panel;
    Ref<SlotItemCard> card;
    Ref<Text> desc;
    void Show(std::int32_t itemID, std::int32_t amount, const std::string& text) const;
    void Describe(Fields& f);
  };

  void DrawInfo();

  Ref<Text> DungeonName, FinderName, RewardText, TotalUserCount, EmptyText;
  Ref<Image> HeroIcon;
  Ref<RiftUserCardList> m_RiftUserCardList;
  Reward firstReward, joinReward;
};
