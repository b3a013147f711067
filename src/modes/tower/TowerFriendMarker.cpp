/*
 * Finds the guild members to show beside the tower and draws one of them on each marker.
 * Climbers() joins the tower records with the guild's member list, and the caller passes each
 * result to SetCardData. That must come before a tap, since the tap reads the member kept there.
 */
#include "modes/tower/TowerFriendMarker.h"

#include <algorithm>
#include <string>

#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Tower.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(TowerFriendMarker);

void TowerFriendMarker::Describe(Fields& f) {
  FIELDS(f, heroIcon, friendName, floorText);
  CALLS(f, OnClickFriendCard);
}

std::vector<TowerFriendMarker::Climber> TowerFriendMarker::Climbers() {
  const TowerStageData& own = *UserData::sTowerStageData;
  std::vector<Climber> climbers;
  for (const auto& [csn, tower] : UserData::dFriendTowerStageDatas->Datas) {
    const auto member = UserData::sGuildData->dMemberDatas->GetData(csn);
    // The month alone isn't enough: a record that resets earlier than the player's own belongs to
    // a season already past, and its floor would mislead.
    const bool isSameSeason =
        tower->nTowerCurrentMonth == own.nTowerCurrentMonth && tower->nNextResetTime >= own.nNextResetTime;
    if (member && member->Status == _tagFRIENDSTATUS::ACCEPTED && isSameSeason)
      climbers.push_back({member, tower->nTowerNormalFloor});
  }
  // MakeFriendTower fills its columns upwards and relies on this order.
  std::ranges::stable_sort(climbers, {}, &Climber::nTowerFloor);
  return climbers;
}

void TowerFriendMarker::SetCardData(const Climber& climber) {
  member_ = climber.member;
  UtilFunction::SetUI_ImageEnabled(heroIcon, ResManager::GetResSprite(member_->GetHeroIcon()));
  UtilFunction::SetUI_Text(friendName, member_->Name);
  UtilFunction::SetUI_Text(floorText, std::to_string(climber.nTowerFloor));
}

void TowerFriendMarker::OnClickFriendCard() { Net::SendPacket_OtherUserDetailInfo(member_->FriendCSN, member_->Name); }
