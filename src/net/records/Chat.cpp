/*
 * Makes the name and message that the player reads out of a chat record. Reading a record ends in
 * FindBaseData, which goes by the kind of line: ShowLine frames what was typed, Notice builds a
 * sentence from the parameters and the game's tables, and other kinds show their text as it is.
 * What comes from a player passes through PlayersText first. Own number and friends are looked up
 * in UserData at that moment, so a line already made doesn't follow a later change there.
 */
#include "net/records/Chat.h"

#include <algorithm>

#include "core/Helpers.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/records/Friends.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagChatType;

namespace {
constexpr auto Message = [](std::int32_t id, const auto&... arguments) {
  return ResManagerMessage::GetMsg(id, arguments...);
};

// Empty: there is no such thing.
std::string NameOfHero(std::int32_t id) {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(id);
  return hero ? hero->excelData.name : "";
}
std::string NameOfItem(std::int32_t id) {
  const auto item = DataItem_Item::Instance()->GetResource(id);
  return item ? item->excelData.name : "";
}
std::string NameOfArea(std::int32_t id) {
  const auto area = id > 0 ? DataStage_AreaBase::Instance()->GetResource(id) : nullptr;
  return area ? area->excelData.areaname : "";
}

/// What somebody typed is one line, though nothing holds his client to that.
std::string PlayersText(const std::string& text) {
  constexpr std::size_t longest = 200;  // letters; a line of the chat takes 80
  // Counts UTF-16 units, not bytes, so letters beyond ASCII don't shorten the line; an emoji
  // outside the basic plane takes two.
  std::u16string line = ToUtf16(text).substr(0, longest);
  // Control characters and the Unicode line and paragraph separators become spaces instead of
  // vanishing, so words on two lines don't run together.
  std::ranges::replace_if(
      line, [](char16_t c) { return c < u' ' || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029; }, u' ');
  return UtilFunction::PlainText(ToUtf8(line));
}

/// The summon that a hero came from; `otherwise` when there is none of that number.
std::string NameOfSummon(std::int32_t id, const std::string& otherwise) {
  // Numbers of 0 or less skip the table and go straight to `otherwise`.
  const auto summon = id > 0 ? DataMain_DrawStructure::Instance()->GetResource(id) : nullptr;
  return summon ? summon->excelData.name : otherwise;
}

/// Where a rare item was found.
std::string NameOfSource(std::int32_t code) {
  switch (code) {
    case 1002: return Message(20698);
    case 2008: return Message(90058);
    case 2010: return Message(90054);
    case 2012: return Message(90066);
    default: return {};
  }
}
}  // namespace

void UserChatData::fields(Wire& w) {
  w(nChatSN)(nRoomSri)(nSenderCSN)(nSenderUSN)(sSenderName).Byte(eChatType).Byte(eChatRoomType)(sDesc)(nParam1);
  w(nParam2)(nParam3)(nDate)(sStringParam);
  // Has to come last, since it uses the fields read above.
  if (w.IsReading()) FindBaseData();
}

void UserChatData::FindBaseData() {
  const bool isByPlayer = nSenderCSN != 0;  // whatever kind of line his client says it is
  const std::string name = isByPlayer ? PlayersText(sSenderName) : sSenderName;
  const std::string text = isByPlayer ? PlayersText(sDesc) : sDesc;
  _strChatName = name;
  // ShowLine sets nothing for a room that is neither Normal nor Guild; without this, a second call
  // could leave the message of the first.
  _strChatMessage.clear();
  switch (eChatType) {
    case UserMessage: return ShowLine(name, text);
    case HeroGrade:
    case HeroAwake:
    case HeroGacha:
    case RuneGrade:
    case RiftDungeon:
    case Guild_Exile:
    case Guild_Accept:
    case Guild_Authority:
    case HeroFirstAwake:
    case FirstClear:
    case ItemGet:
    case HeroPieceCraft:
      _strChatName = Message(20457, name);
      _strChatMessage = Notice(text);
      return;
    // Kinds without a case end here, and so does a number that the enum doesn't name.
    default: _strChatMessage = text;
  }
}

/// What somebody has typed: the colours tell whether it was the player, a friend, another or the server.
void UserChatData::ShowLine(const std::string& name, const std::string& text) {
  const auto show = [&](std::int32_t nameId, std::int32_t textId) {
    // An empty name stays empty instead of becoming a frame around nothing.
    if (!name.empty()) _strChatName = Message(nameId, name);
    _strChatMessage = Message(textId, text);
  };
  const bool isMine = nSenderCSN == UserData::CSN;
  if (eChatRoomType == _tagChatRoomType::Guild) {
    // A guild line without a name has its own message, whoever sent it. In this room friends are
    // not told from other members.
    if (name.empty())
      _strChatMessage = Message(20451, text);
    else
      isMine ? show(21214, 21215) : show(20449, 20450);
    return;
  }
  if (eChatRoomType != _tagChatRoomType::Normal) return;
  // Comes before the test of isMine, which a sender of 0 would pass while UserData::CSN is 0 as
  // well. A numbered line without a name gets message 20445 as its name and 20446 around its text;
  // one with number 0 gets 20442.
  if (nSenderCSN == 0) {
    if (nChatSN != 0 && name.empty()) _strChatName = Message(20445);
    _strChatMessage = Message(nChatSN == 0 ? 20442 : 20446, text);
    return;
  }
  if (isMine) return show(21214, 21215);
  const Ptr<FriendData> sender = UserData::dFriendDatas->GetData(nSenderCSN);
  // Being in the list is not enough: an entry with another status than ACCEPTED is shown like a
  // stranger.
  sender && sender->Status == _tagFRIENDSTATUS::ACCEPTED ? show(21216, 21217) : show(20447, 20448);
}

/// What the client of the sender, or the server, has to tell. What isn't known here leaves the text as it was sent.
std::string UserChatData::Notice(const std::string& text) const {
  const auto about = [&](std::int32_t id, const std::string& name, const auto& detail) {
    // An empty name means that the tables don't know the id, so the sent text stands in.
    return name.empty() ? text : Message(id, name, detail);
  };
  switch (eChatType) {
    case HeroGrade: return nParam2 < 1 ? text : about(20458, NameOfHero(nParam1), nParam2);
    case HeroAwake: return about(20459, NameOfHero(nParam1), nParam2);
    case HeroFirstAwake: return about(21329, NameOfHero(nParam1), nParam2);
    case HeroGacha:
      // -1 fails the lookup by its sign and shows message 20780; an unknown 37 shows as "37".
      return about(20461, NameOfHero(nParam1),
                   NameOfSummon(nParam2, nParam2 == -1 ? Message(20780) : std::to_string(nParam2)));
    case HeroPieceCraft: return about(20461, NameOfHero(nParam1), NameOfSummon(nParam2, Message(21729)));
    case RuneGrade: return about(20460, NameOfItem(nParam1), nParam2);
    case RiftDungeon: {
      const std::string area = NameOfArea(nParam1);
      // The type arrives as a byte and may be any number. The comparison relies on Normal and
      // Guild being the lowest two.
      if (area.empty() || eChatRoomType > _tagChatRoomType::Guild) return text;
      return Message(eChatRoomType == _tagChatRoomType::Normal ? 20631 : 22107, area);
    }
    case Guild_Exile: return Message(nParam1 == 0 ? 20453 : 20454);
    case Guild_Accept: return Message(20452);
    case Guild_Authority: {
      constexpr std::int32_t ids[] = {20456, 20455, 21218};
      // The range is tested before indexing, as nParam1 comes from the wire: 2 gives message
      // 21218, while 3 or -1 leaves the text.
      return nParam1 >= 0 && nParam1 < 3 ? Message(ids[nParam1]) : text;
    }
    case FirstClear: return nParam1 == 0 ? Message(21985) : nParam1 == 1 ? Message(21986) : text;
    case ItemGet: return Message(21987, NameOfSource(nParam1), NameOfItem(nParam2), nParam3);
    default: return text;
  }
}

void UserChatDatas::AddDatas(const Ptr<UserChatDatas>& sAddChatDatas) {
  // Copied first, because the list may be given itself: inserting a vector's own range into it
  // would use iterators that the growth invalidates. The argument must not be null.
  const std::vector<Ptr<UserChatData>> more = sAddChatDatas->Datas;
  Datas.insert(Datas.end(), more.begin(), more.end());
}

void ChatUserBlockData::fields(Wire& w) { w(nBlockCSN)(nBlockState); }
