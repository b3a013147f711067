#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class Image;
class SlotItemCard;
class Text;
struct MailData;

/// A mail: a player's message, a gift or friend points. Its layout decides which buttons it has.
class SlotMailCard : public Component {
 public:
  struct MailCardRow {
    Ref<Image> HeroIcon, heroElenemt, heroClass, MailTypeIcon;
    Ref<SlotItemCard> sSlotItemCard;
    Ref<Text> MailTitle, MailFrom, MailExpireTime, MailSendDate, MailContext;
    Ref<Button> ReplayButton, DeleteButton, TakeButton;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<MailData>& data);
  void UpdateData();
  void OnClickReplyButton();
  void OnClickDeleteButton();
  void OnClickUserInfoButton();
  void OnClickTakeButton();
  void Describe(Fields& f) override;

 private:
  void ShowContext();
  void ShowSenderHero();

  Ref<Object> m_MailPanel;
  MailCardRow m_MailCard;
  Ptr<MailData> m_MailData;
};

/// How long something in the mailbox still lasts, in its largest unit.
std::string MailRemainTimeText(std::int32_t expireTime);
