/*
 * Holds the records of the chat: lines, lists of lines, and the senders a player has blocked. A
 * line carries its raw fields together with the two texts derived from them, which FindBaseData
 * makes.
 */
#pragma once

#include "net/wire/Record.h"

// Numbered by position up to HeroPieceCraft, which is 15. The numbers are sent, so a name put in
// between would shift the meaning of those after it.
enum class _tagChatType : std::uint8_t {
  UserMessage,
  HeroGrade,
  HeroAwake,
  HeroGacha,
  RuneGrade,
  RiftDungeon,
  UserTalk,
  Guild_Exile,
  Guild_Accept,
  Guild_Authority,
  Guild_Update_Data,
  FREIND,
  HeroFirstAwake,
  FirstClear,
  ItemGet,
  HeroPieceCraft,
  GM_Message = 99
};
enum class _tagChatRoomType : std::uint8_t { Normal, Guild, UserTalk };

struct UserChatData : Record<UserChatData> {
  std::int32_t nChatSN = 0;     // counts up within its room; 0: not numbered
  // Guild 42 has room 100042.
  std::int32_t nRoomSri = 0;    // a guild's room: its GuildSN + 100000
  std::int32_t nSenderCSN = 0;  // 0: the server or this client
  std::int32_t nSenderUSN = 0;
  std::string sSenderName;
  _tagChatType eChatType{};
  _tagChatRoomType eChatRoomType{};
  std::string sDesc;
  // Their meaning depends on eChatType: HeroGrade has the hero and the grade in the first two,
  // ItemGet the source and the item.
  std::int32_t nParam1 = 0, nParam2 = 0, nParam3 = 0, nDate = 0;
  std::string sStringParam;

  // Not sent; after changing a field, call FindBaseData to renew them.
  std::string _strChatName, _strChatMessage;  // as the player reads them

  void FindBaseData();

  void fields(Wire& w);

 private:
  void ShowLine(const std::string& name, const std::string& text);
  std::string Notice(const std::string& text) const;
};

struct UserChatDatas : RecordList<UserChatDatas, UserChatData> {
  void AddDatas(const Ptr<UserChatDatas>& sAddChatDatas);
  std::int32_t GetBoardLastSN() const { return Datas.empty() ? 0 : Datas.back()->nChatSN; }  // uncalled
};

struct ChatUserBlockData : Record<ChatUserBlockData> {
  std::int32_t nBlockCSN = 0;
  std::int32_t nBlockState = 0;  // above 0: hidden

  void fields(Wire& w);
};

struct ChatUserBlockDatas : RecordMap<ChatUserBlockDatas, ChatUserBlockData, &ChatUserBlockData::nBlockCSN> {};
