/*
 * Fills one page of the friends' screen according to the itemListType of its list. A full drawing
 * goes through EnableObjects, which picks the buttons and panels for that kind and then calls
 * ShowSlotInfo for the cards, the counts and the button states. Session updates call ShowSlotInfo
 * alone. The button handlers send requests and change nothing on the page themselves.
 */
#include "community/friends/KxGameScreen_FriendList.h"

#include "community/friends/FriendItemList.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGameScreen_FriendList);

using NetworkModule::UserData;

/// It is drawn in its next frame: until then the tabs may still choose another page.
void KxGameScreen_FriendList::OnEnable() {
  Versus::UseRegionalLogo(EmptyImage);
  isItemUpdate = true;
  listening_ =
      UtilEventManager::checkFriendUpdate.Add(this, &KxGameScreen_FriendList::HandleEventManagerCheckFriendUpdate);
}

// The token comes from the last OnEnable. Without this step a hidden page would go on rebuilding
// its list at each update.
void KxGameScreen_FriendList::OnDisable() { UtilEventManager::checkFriendUpdate.Remove(listening_); }

void KxGameScreen_FriendList::HandleEventManagerCheckFriendUpdate(std::int32_t id, UtilEventManager::ListParams) {
  UtilFunction::LogFormat("CheckFriendUpdate. , name={0}, ID is: {1}", {object->Name(), id});
  // The kind of list is the same as before, so the contents are enough. EnableObjects would also
  // ask for recommendations again at each update for as long as there are none.
  ShowSlotInfo();
}

void KxGameScreen_FriendList::EnableObjects() {
  using namespace UtilFunction;
  using enum eFriendList;
  constexpr std::int32_t requestLimit = 21151;
  const eFriendList kind = friendItemList->itemListType;
  SetUI_ActiveSelf(uiFrind_ButtonAll, kind == FriendList);
  SetUI_ActiveSelf(uiFrind_ButtonDelete, kind == FriendReceive || kind == FriendSend);
  SetUI_ActiveSelf(uiFrind_ButtonRecommand, kind == FriendFind);
  SetUI_ActiveSelf(uiFrind_FindPanel, kind == FriendFind);
  SetUI_ActiveSelf(descText, kind == FriendFind);
  SetUI_Text(descText, ResManagerMessage::GetMsg(requestLimit, DataMain_Config::GetConfigInt("c_alliancereq_max")));
  // Strangers are asked for only when the session holds none, so coming back to the page keeps the
  // earlier ones. The page is drawn below without waiting for the answer.
  if (kind == FriendFind && UserData::dRecommendFriends->Datas.Count() == 0) Net::SendPacket_RecommendFriend();
  ShowSlotInfo();
}

void KxGameScreen_FriendList::ShowSlotInfo() {
  using namespace UtilFunction;
  // The list has to be made first, as GetTotalItem merely gives the size of what it holds.
  friendItemList->MakeItemList();
  const bool isEmpty = friendItemList->GetTotalItem() == 0;
  SetUI_ActiveSelf(EmptyImage, isEmpty);
  SetUI_ButtonInteractable(uiFrind_ButtonDelete, !isEmpty);
  const bool canSend = UserData::dFriendDatas->GetSendFriendPointCount() > 0;
  SetUI_ButtonInteractable(uiFrind_ButtonAll, canSend);
  SetUI_ActiveSelf(SendFriendPointAllBtnIndicator, canSend);
  // With 12 accepted friends and a limit of 50 this reads "12/50", the 12 in its own colour.
  // Invitations that are still open don't count.
  SetUI_Text(uiFrind_Count, Format("<color=#ffe682>{0}</color>/{1}",
                                   UserData::dFriendDatas->GetStatusCount(_tagFRIENDSTATUS::ACCEPTED),
                                   DataMain_Config::GetConfigInt("c_alliance_max")));
}

void KxGameScreen_FriendList::OnClickButtonAllHandler() {
  UtilFunction::Log(UtilFunction::LogComponentName(this) + "::OnClickButtonAllHandler()");
  // The count is taken again at the click, so nothing is sent if the points have gone since the
  // button was last drawn.
  if (UserData::dFriendDatas->GetSendFriendPointCount() > 0) Net::SendPacket_FriendIncomeAll();
}

void KxGameScreen_FriendList::OnClickButtonDeleteHandler() {
  constexpr std::int32_t declineAll = 20227, withdrawAll = 20228;
  // The request is handed to the dialog as a function, not sent here. For the other two kinds of
  // list the click is only logged.
  if (friendItemList->itemListType == eFriendList::FriendReceive)
    Dialogs::Confirm(ResManagerMessage::GetMsg(declineAll), Net::SendPacket_AllCancelReceve);
  else if (friendItemList->itemListType == eFriendList::FriendSend)
    Dialogs::Confirm(ResManagerMessage::GetMsg(withdrawAll), Net::SendPacket_AllCancelSend);
  UtilFunction::Log(UtilFunction::LogComponentName(this) + "::OnClickButtonDeleteHandler()");
}

void KxGameScreen_FriendList::OnClickButtonRecommandHandler() {
  UtilFunction::Log(UtilFunction::LogComponentName(this) + "::OnClickButtonRecommandHandler()");
  // Unlike EnableObjects, this asks even when the session already holds recommendations.
  Net::SendPacket_RecommendFriend();
}

void KxGameScreen_FriendList::OnClickButtonFindHandler() {
  UtilFunction::Log(UtilFunction::LogComponentName(this) + "::OnClickButtonFindHandler()");
  if (const std::string& name = uiFrind_InputField->GetText(); !name.empty()) Net::SendPacket_FindFriend(name);
}

void KxGameScreen_FriendList::Describe(Fields& f) {
  FIELDS(f, friendItemList, uiFrind_Count, descText, uiFrind_ButtonAll, uiFrind_ButtonDelete, uiFrind_ButtonRecommand,
         uiFrind_FindPanel, EmptyImage, uiFrind_InputField, SendFriendPointAllBtnIndicator);
  CALLS(f, OnClickButtonAllHandler, OnClickButtonDeleteHandler, OnClickButtonRecommandHandler,
        OnClickButtonFindHandler);
}
