/*
 * Runs the outer friends' screen: its tabs, the cover that fades over a tab change, and the two
 * dots for waiting invitations and friend points. Showing the screen asks for the friend list and
 * draws the dots at once from the session's present data. When checkFriendUpdate is raised,
 * ShowDots counts again.
 */
#include "community/friends/KxGameScreen_Friend.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "modes/versus/Showing.h"
#include "net/records/Friends.h"
#include "net/requests/Friend.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/motions/UIBlind.h"

REGISTER_COMPONENT(KxGameScreen_Friend);

void KxGameScreen_Friend::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
  Versus::OnTabChosen(listTabMenu, this, [this] {
    m_uiBlind->SetBlind();
    m_uiBlind->FadeOutBlind();
  });
}

void KxGameScreen_Friend::OnEnable() {
  constexpr std::int32_t freshSeconds = 5;
  RvController::OnEnable();
  Listen(UtilEventManager::checkFriendUpdate, &KxGameScreen_Friend::HandleEventManagerCheckFriendUpdate);
  // std::exchange puts -1 back, so a requested tab is used for one opening. With 0 or less the
  // toggles stay as they are.
  if (Selection::selectFriendTab > 0)
    UtilFunction::SetUI_ToggleIndex(listTabMenu.tabButton, std::exchange(Selection::selectFriendTab, -1));
  Net::SendPacket_FriendList(freshSeconds);
  ShowDots();
  Versus::Announce(this);
}

void KxGameScreen_Friend::ShowDots() {
  const FriendDatas& friends = *NetworkModule::UserData::dFriendDatas;
  UtilFunction::SetUI_ActiveSelf(InvateIndicator, friends.GetStatusCount(_tagFRIENDSTATUS::INVITED) > 0);
  UtilFunction::SetUI_ActiveSelf(SendFriendPointIndicator, friends.GetSendFriendPointCount() > 0);
}

void KxGameScreen_Friend::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, InvateIndicator, SendFriendPointIndicator, m_uiBlind);
}
