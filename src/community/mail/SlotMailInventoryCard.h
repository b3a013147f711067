#pragma once

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class SlotItemCard;
class Text;
struct InventoryData;

/// A thing that the bag doesn't list. It is used from the mailbox, or works by itself until its time is over.
class SlotMailInventoryCard : public Component {
 public:
  struct MailInventoryCardRow {
    Ref<Text> MailTitle, MailContext, RemainTimeText;
    Ref<Button> UseButton;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<InventoryData>& data);
  void UpdateData();
  void OnClickUseButton();
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_MailPanel;
  MailInventoryCardRow m_MailCard;
  Ptr<InventoryData> m_InventoryData;
  Ref<SlotItemCard> sItemCard;
};
