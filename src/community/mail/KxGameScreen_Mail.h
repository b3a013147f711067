/*
 * Declares the mailbox, in which four tab handlers share OnTab and each redrawing passes through
 * MakeList. The chosen type, kept in m_SelectTabMenu, decides which cards are made and which
 * buttons are active.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "net/records/Mail.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class ScrollView;
class SlotMailCard;
class SlotMailInventoryCard;
class Text;
class Toggle;
class TweenAlpha;

/// The mailbox: gifts, friend points, messages, and the things that the bag doesn't list. The answer to
/// Net::SendMailList opens it, on the tab that was chosen last.
class KxGameScreen_Mail : public RvController {
 public:
  // The widgets of one tab. Show changes what they display, not the references, and so can be
  // const.
  struct tabMenu {
    Ref<Toggle> tabToggle;
    Ref<Object> tabEffect;
    Ref<Image> tabCountBG;
    Ref<Text> tabCountText;
    void Show(std::size_t count, bool isSelected) const;
    void Describe(Fields& f);
  };

  // Makes the given type the chosen one and rebuilds everything; calling it with the present type
  // serves as a refresh.
  void MakeList(_tagMAILTYPE MailType);
  void OnTabGift() { OnTab(_tagMAILTYPE::GIFT); }
  void OnTabFriendPoint() { OnTab(_tagMAILTYPE::FRIENDPOINT); }
  void OnTabMessage() { OnTab(_tagMAILTYPE::NORMAL); }
  void OnTabInventory() { OnTab(_tagMAILTYPE::INVENTORY); }
  void OnButtonWriteMail();
  void OnButtonTakeGiftAll();
  void OnButtonClose() { CloseThis(); }

  void OnEnable() override;
  void OnDisable() override;
  void OnHide() override;
  void OnFrame() override;
  void OnAnimEnded(const std::string& curSn, const std::string& openType) override;
  void Describe(Fields& f) override;

 private:
  void OnTab(_tagMAILTYPE type);
  void ShowTabs();
  // Returns how many cards were made; 0 brings up the empty picture and disables the button that
  // takes all.
  std::size_t MakeCards();
  void PlayCover();
  void HandleEventManagerCheckInvenUpdate(std::int32_t id, UtilEventManager::ListParams);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);

  Ref<Object> UI_Content, m_sEmptyImage;
  // Templates that MakeCards hands to AddCard, one of them for each card.
  Ref<SlotMailCard> m_sSlotCardMsg, m_sSlotCardGift;
  Ref<SlotMailInventoryCard> m_sSlotInventoryCard;
  Ref<Button> m_WriteMailButton, m_TakeGiftAllButton;
  std::vector<tabMenu> m_TabMenu;       // gifts, friend points, messages, things
  std::vector<Ref<Image>> m_Indicator;  // in the order of _tagMAILTYPE
  Ref<TweenAlpha> m_TweenAlpha;
  Ref<ScrollView> m_ScrollRect;
  _tagMAILTYPE m_SelectTabMenu = _tagMAILTYPE::GIFT;
  // While false, OnFrame holds the scroll position. OnEnable clears it; the end of the animation
  // or a rebuild after an update sets it.
  bool m_bAniEnd = false;
};
