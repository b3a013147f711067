/*
 * Shows the player's new level with the action points before and after it, then enables the tap
 * once the animation has had its time. OnSet starts WaitLevelUp, which does this in one routine.
 * The level is computed from the experience in UserData, so that has to be updated before the
 * popup opens.
 */
#include "modes/story/KxGamePopup_LevelUp.h"

#include "data/general/DataMain_PlayerLv.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_LevelUp);

void KxGamePopup_LevelUp::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, objLevelUp, LevelUp_Tourch, aniResultLevelUp, LevelUp_PlayerLv, LevelUp_Ap_After, LevelUp_Ap_Before);
  CALLS(f, OnCloseButton);
}

void KxGamePopup_LevelUp::OnSet(const Value& data) {
  RvController::OnSet(data);
  Start(WaitLevelUp());
}

Routine KxGamePopup_LevelUp::WaitLevelUp() {
  constexpr float shortest = 1, longest = 10;
  const auto actionPoints = [](std::int32_t level) {
    // A level without a row in the table shows 0 points, which also covers level - 1 below the
    // first row.
    const auto row = DataMain_PlayerLv::Instance()->GetResource(level);
    return std::to_string(row ? row->excelData.MaxAP : 0);
  };
  const std::int32_t level = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(UserData::sCharacterData->PlayerExp);
  UtilFunction::SetUI_Text(LevelUp_PlayerLv, std::to_string(level));
  UtilFunction::SetUI_Text(LevelUp_Ap_After, actionPoints(level));
  UtilFunction::SetUI_Text(LevelUp_Ap_Before, actionPoints(level - 1));
  UtilFunction::SetUI_ActiveSelf(objLevelUp, true);
  UtilFunction::SetUI_ActiveSelf(LevelUp_Tourch, false);
  Sound::Play("LVL_up_user");
  // The limits keep an odd clip length from skipping or blocking the popup: 0.4 s becomes 1, 3
  // stays 3 and 14 becomes 10.
  const float seconds = Clamp(aniResultLevelUp->StateLength(), shortest, longest);
  aniResultLevelUp->Play("UIFX_Event_Present_Rotate");
  co_await Seconds(seconds);
  UtilFunction::SetUI_ActiveSelf(LevelUp_Tourch, true);
}
