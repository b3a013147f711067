#pragma once

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class SlotItemCard;
class Text;
struct InventoryData;
struct MailData;

/// A source of action points: a gift in the mailbox, or a thing in the bag.
class SlotAPCard : public Component {
 public:
  /// The mail counts when both are there.
  struct SlotShowData {
    SlotShowData();  // two empty records
    SlotShowData(Ptr<MailData> mail, Ptr<InventoryData> item);
    Ptr<MailData> m_MailData;
    Ptr<InventoryData> m_InventoryData;
  };
  struct MailCardRow {
    Ref<SlotItemCard> sSlotItemCard;
    Ref<Text> MailExpireTime;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<SlotShowData>& data);  // none: an empty place
  void OnClickTakeButton();
  void OnUseItem();
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<Object> m_MailPanel;
  MailCardRow m_MailCard;
  Ptr<SlotShowData> slotShowData;
};
