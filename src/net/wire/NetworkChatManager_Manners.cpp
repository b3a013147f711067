// What keeps the chat civil, and what the player still has to see.
#include "core/JsonHelper.h"
#include "core/UtilEventManager.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Forbiddenmsg.h"
#include "data/resources/ResManagerMessage.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/overlays/Dialogs.h"

/// A text with a forbidden word goes out in small letters.
std::string NetworkChatManager::WithoutForbiddenWords(std::string text) {
  DataMain_Forbiddenmsg& words = *DataMain_Forbiddenmsg::Instance();
  // Each round puts the whole text in small letters, masks one word and searches again until none
  // is found. With "foo" forbidden, "Hi FOO" becomes "hi ****"; a text without such a word keeps
  // its capitals.
  for (std::string word; !(word = words.GetForbiddenid(text)).empty();) text = Replace(ToLower(text), word, "****");
  return text;
}

/// So many lines within so many seconds, and the player has to pause.
void NetworkChatManager::LimitRepeats() {
  PreLocalStatus::SelectStageInfo& state = PreLocalStatus::g_SelectStageInfo;
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond(),
                     limit = DataMain_Config::GetConfigInt("c_chat_repeat_limit_count");
  // A count of 0 marks the start of a new series, whose time is taken from its first line.
  if (state.nSendChatMessageCount == 0) state.nSendLastChatMessageTime = now;
  ++state.nSendChatMessageCount;
  // The test for 0 must come first, as it guards the remainder from a division by zero. With a
  // limit of 5 within 10 seconds and a start at 100, a fifth line at 108 blocks and one at 110
  // doesn't.
  if (limit == 0 || state.nSendChatMessageCount % limit != 0 || state.nSendLastChatMessageTime < 1 ||
      now >= state.nSendLastChatMessageTime + DataMain_Config::GetConfigInt("c_chat_repeat_limit_time"))
    return;
  constexpr std::int32_t isBlocked = 22344;
  state.nSendChatBlockCoolTime = now + DataMain_Config::GetConfigInt("c_chat_input_prohibition_time");
  // The next line starts a new series with its own time.
  state.nSendChatMessageCount = 0;
  if (const std::int64_t left = UtilFunction::GetRemainTime(state.nSendChatBlockCoolTime); left > 0)
    Dialogs::ShowMessage(ResManagerMessage::GetMsg(isBlocked, UtilFunction::GetRemainTimeNumberStr(left)));
  UtilFunction::SaveLocalValue(GameUserData::Setting::UserPrefs_ChatBlockTime,
                               Format("{0}", state.nSendChatBlockCoolTime));
}

void NetworkChatManager::NoteFriendRequest() {
  constexpr std::int32_t friendBadge = 43;
  // Set before the event, so whoever handles it already finds the request noted.
  PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 1;
  if (UtilEventManager* events = UtilEventManager::Instance()) events->hitCheckIndicator(friendBadge);
}
