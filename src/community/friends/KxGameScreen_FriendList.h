/*
 * Declares a page that is drawn in two depths: DrawItem leads to EnableObjects for the whole page,
 * and session updates lead to ShowSlotInfo for its contents.
 */
#pragma once

#include "core/UtilEventManager.h"
#include "ui/lists/TabPageBase.h"

class Button;
class FriendItemList;
class Image;
class InputField;
class Text;

/// A page of friends, requests or strangers; its list tells which. It follows the session while it is shown.
class KxGameScreen_FriendList : public TabPageBase {
 public:
  void EnableObjects();
  void ShowSlotInfo();
  void OnClickButtonAllHandler();
  void OnClickButtonDeleteHandler();
  void OnClickButtonRecommandHandler();
  void OnClickButtonFindHandler();

  void OnEnable() override;
  void OnDisable() override;
  void DrawItem() override { EnableObjects(); }
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckFriendUpdate(std::int32_t id, UtilEventManager::ListParams);

  // Its itemListType decides which of the buttons and panels below are active and which request
  // the delete button makes.
  Ref<FriendItemList> friendItemList;
  Ref<Text> uiFrind_Count, descText;
  Ref<Button> uiFrind_ButtonAll, uiFrind_ButtonDelete, uiFrind_ButtonRecommand;
  Ref<Object> uiFrind_FindPanel, EmptyImage;
  Ref<InputField> uiFrind_InputField;
  Ref<Image> SendFriendPointAllBtnIndicator;
  // Given by Add in OnEnable and needed by Remove in OnDisable, so the two have to stay paired.
  decltype(UtilEventManager::checkFriendUpdate)::Token listening_ = 0;
};
