/*
 * Fills in the calls through which the core reads and resets session state without knowing the
 * session's types. They are set during static initialisation, but touch the records only when
 * called.
 */
#include "core/Upward.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"

using NetworkModule::UserData;

// What the core asks of the session.

namespace {
const bool isSessionKnown = [] {
  UpwardCalls& calls = Upward();
  calls.DescribeCharacter = [] {
    const CharacterData& character = *UserData::sCharacterData;
    return Format("Name={0}, USN={1}, CSN={2}", character.Name, UserData::USN, UserData::CSN);
  };
  calls.SelectedStage = [] { return PreLocalStatus::g_SelectStageInfo.nStageIndex(); };
  calls.ChatRoom = [] {
    const NetworkChatManager* chat = NetworkChatManager::Instance();
    return chat ? chat->nRoomSrl : 0;
  };
  calls.ResetSessionState = [] {
    // Replaces everything in it, the loaded settings and marks included, so these have to be
    // loaded again afterwards.
    PreLocalStatus::g_SelectStageInfo = {};
    Selection::isScreenFadeStart = false;
  };
  calls.RefreshSelectedHero = Selection::RefreshSelectedHero;
  return true;
}();
}  // namespace
