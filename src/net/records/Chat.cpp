#include "net/records/Chat.h"

void UserChatData::fields(Wire& w) {
  w(nChatSN)(nRoomSri)(nSenderCSN)(nSenderUSN)(sSenderName).Byte(eChatType).Byte(eChatRoomType)(sDesc)(nParam1);
  w(nParam2)(nParam3)(nDate)(sStringParam);
}

void ChatUserBlockData::fields(Wire& w) { w(nBlockCSN)(nBlockState); }
