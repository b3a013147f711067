#pragma once

#include <functional>

#include "community/friends/FriendListKind.h"
#include "engine/objects/Component.h"
#include "net/records/Friends.h"

class Button;
class Image;
class Text;

/// Another player, with the buttons that fit the list he stands in. What they do is up to the record's handler.
class SlotFriendCard : public Component {
 public:
  enum class _tagBtnClickType : std::int32_t { SlotCard, info, Income, Accept, Delete };
  struct SlotShowData;
  using SlotClickHandler = std::function<void(const Ptr<SlotShowData>&, _tagBtnClickType)>;

  /// A copy of as much of a player as the card shows.
  struct SlotShowData : FriendData {
    static constexpr auto stranger = static_cast<_tagFRIENDSTATUS>(3);

    explicit SlotShowData(const FriendData& other) { SetShowData(other); }
    explicit SlotShowData(const OtherUserData& other) { SetShowData(other); }
    void SetShowData(const FriendData& other);
    void SetShowData(const OtherUserData& other);

    std::int32_t FriendCount = 0;
    std::int32_t slotSeqNo = -1;
    Ref<SlotFriendCard> slotFriendCard;  // which shows it
    SlotClickHandler slotClickHandler;
  };

  struct SlotCardRow {
    Ref<Button> heroButton, buttonInfo, buttonAlliance, buttonAccept, buttonDelete;
    Ref<Text> heroName, guildName, lastTime, AcceptText, DeleteText;
    Ref<Image> heroIcon, heroElenemt, heroClass, guildImage;
    void Describe(Fields& f);
  };

  /// `ischeckshow`: the record knows this card while it is shown.
  void SetCardData(const Ptr<SlotShowData>& data, eFriendList listType, bool ischeckshow);
  void UpdateHeroData();
  void OnClickSlotCard() { Click(_tagBtnClickType::SlotCard); }
  void OnClickInfo() { Click(_tagBtnClickType::info); }
  void OnClickAlliance() { Click(_tagBtnClickType::Income); }
  void OnClickAccept() { Click(_tagBtnClickType::Accept); }
  void OnClickDelete() { Click(_tagBtnClickType::Delete); }

  void OnEnable() override { Link(this); }
  void OnDisable() override { Link(nullptr); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Click(_tagBtnClickType type);
  void Link(SlotFriendCard* card);
  void ShowHero();
  void ShowGuild();
  void ShowButtons();

  Ref<Object> slotPanel;
  SlotCardRow slotCard;
  Ptr<SlotShowData> slotShowData;
  bool isCheckShow = false;
  eFriendList cardType = eFriendList::FriendList;
};
