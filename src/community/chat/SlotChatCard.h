#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "net/records/Chat.h"

class Image;
class Text;

/// A line of the chat with its sender. What a tap does is up to the record's handler.
class SlotChatCard : public Component {
 public:
  enum class _tagBtnClickType : std::int32_t { SlotCard, info };
  struct SlotShowData;
  using SlotClickHandler = std::function<void(const Ptr<SlotShowData>&, _tagBtnClickType)>;

  struct SlotShowData : UserChatData {
    explicit SlotShowData(const UserChatData& line) : UserChatData(line) {}
    std::int32_t slotSeqNo = -1;
    Ref<SlotChatCard> slotItemCard;  // which shows it
    SlotClickHandler slotClickHandler;
  };

  struct SlotCardRow {
    Ref<Text> cardName, cardMessage, ImagecardTitle, ImagecardMessage;
    Ref<Object> ImageCardMessagePanel;  // in place of the line, for a rift
    Ref<Image> heroElenemt, heroClass;
    void Describe(Fields& f);
  };

  /// `ischeckshow`: the record knows this card while it is shown.
  void SetCardData(const Ptr<SlotShowData>& data, bool ischeckshow);
  void UpdateHeroData();
  void OnClickSlotCard() { Click(_tagBtnClickType::SlotCard); }
  void OnClickInfo() { Click(_tagBtnClickType::info); }

  void OnEnable() override { Link(this); }
  void OnDisable() override { Link(nullptr); }
  void Describe(Fields& f) override;

 private:
  void Click(_tagBtnClickType type);
  void Link(SlotChatCard* card);
  void ShowRift(const std::string& text);
  void SetItemToolTip();

  Ref<Object> slotPanel;
  SlotCardRow slotCard;
  Ptr<SlotShowData> slotShowData;
  bool isCheckShow = false;
};

/// A line as the player gets to read it: what a blocked player typed is hidden.
struct ChatWording {
  explicit ChatWording(const UserChatData& line);
  std::string name, text;
};
