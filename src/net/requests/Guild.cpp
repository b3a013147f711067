/*
 * Sends the requests about the player's guild and carries out the answers that change membership,
 * ranks and settings. A successful answer is read into UserData::sGuildData or the lists of
 * requested and inviting guilds; then the badges are set and the pages, the guild's chat room or a
 * single player are told. How old the guild is depends on a time and a flag: refused requests and
 * changes of guild set m_SendMyGuildUpdateFlag, and the next SendPacket_MyGuildInfo or
 * SendPacket_UpdateGuildInfo then asks again. The helpers in namespace Net also serve the guild's
 * dungeon.
 */
#include "net/requests/Guild.h"

#include <algorithm>
#include <array>
#include <utility>

#include "core/Helpers.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/Inventory.h"
#include "net/requests/BattleStart.h"
#include "net/requests/GuildShared.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

// --- Requests

void Net::SendPacket_CreateGuild(const std::string& sGuildName, const std::string& sGuildMessage,
                                 std::int32_t nLanguage, std::int32_t nJoinType, std::int32_t nEmblemType) {
  // The number of a text. It is looked up on this device and sent along as the new guild's first
  // notice.
  constexpr std::int32_t firstNotice = 22082;
  Send(CI_CreateGuild, sGuildName, sGuildMessage, nLanguage, nJoinType, nEmblemType,
       ResManagerMessage::GetMsg(firstNotice));
}
void Net::SendPacket_JoinGuild(std::int32_t nGuildSN) { Send(CI_JoinGuild, nGuildSN); }
void Net::SendPacket_AcceptJoinGuild(std::int32_t nGuildSN, std::int32_t nAcceptCSN) {
  Send(CI_AcceptJoinGuild, nGuildSN, nAcceptCSN);
}
void Net::SendPacket_InviteGuild(std::int32_t nFriendSN, const std::string& sFriendName) {
  Send(CI_InviteGuild, nFriendSN, sFriendName);
}
void Net::SendPacket_AcceptInviteGuild(std::int32_t nGuildSN) { Send(CI_AcceptInviteGuild, nGuildSN); }
void Net::SendPacket_ExileGuild(std::int32_t nGuildSN, std::int32_t nExileCSN) {
  Send(CI_ExileGuild, nGuildSN, nExileCSN);
}
void Net::SendPacket_ChangeGuildInfo(std::int32_t nGuildSN, const std::string& sGuildMessage, std::int32_t nJoinType,
                                     std::int32_t nEmblemType, const std::string& sGuildNotice) {
  Send(CI_ChangeGuildInfo, nGuildSN, sGuildMessage, nJoinType, nEmblemType, sGuildNotice);
}
void Net::SendPacket_GuildBreak(std::int32_t nGuildSN) { Send(CI_GuildBreak, nGuildSN); }
void Net::SendPacket_GuildAuthority(std::int32_t nGuildSN, std::int32_t nAuthority, std::int32_t nFriendSN) {
  Send(CI_GuildAuthority, nGuildSN, nAuthority, nFriendSN);
}
void Net::SendPacket_GuildJoinAllCancel(std::int32_t nGuildSN, std::int32_t nStatus) {
  Send(CI_GuildJoinAllCancel, nGuildSN, nStatus);
}

namespace {
// Set by SendPacket_MyGuildInfo and cleared by TakeWayToGuild, which tells an answer the player
// waits for from one that RefreshMyGuild asked for quietly.
bool leadsToGuild = false;  // the player waits for it

// Fresh needs both a recent request and a flag that isn't set. With an interval of 60 seconds, a
// guild asked for 10 seconds ago is fresh, but not once something has set the flag.
bool IsGuildFresh() {
  const auto interval = DataMain_Config::GetConfigInt("c_guild_page_update_time");
  return IsRecent(UserData::m_SendMyGuildUpdateTime, interval) && !UserData::m_SendMyGuildUpdateFlag;
}
/// A request that could not leave leaves the guild as old as it is.
void GuildAsked(bool hasLeft) {
  // Stamping a failed request would make IsGuildFresh hold back the next try.
  if (!hasLeft) return;
  UserData::m_SendMyGuildUpdateFlag = false;
  UserData::m_SendMyGuildUpdateTime = UtilFunction::GetNowGmTimeSecond();
}
}  // namespace

bool Net::SendPacket_MyGuildInfo(bool bIgnoreTime) {
  if (!bIgnoreTime && IsGuildFresh()) return false;
  // Set before sending, so the wish is in place by the time the answer comes. A call that finds
  // the guild fresh returns earlier and leaves it alone.
  leadsToGuild = true;
  GuildAsked(Send(CI_MyGuildInfo));
  return true;
}
// Doesn't touch leadsToGuild, the time or the flag, so it neither opens a page by itself nor
// delays the next regular request.
void Net::RefreshMyGuild() { SendPacketInTurn(Request(CI_MyGuildInfo)); }
// Reads and clears in one step: the first call after a request gives true, a second one false, so
// one wish leads to the guild once.
bool Net::TakeWayToGuild() { return std::exchange(leadsToGuild, false); }
bool Net::SendPacket_UpdateGuildInfo(std::int32_t nSelectTab) {
  // Shares its time and flag with SendPacket_MyGuildInfo, so a request through either of them
  // holds back the other.
  if (IsGuildFresh()) return false;
  GuildAsked(Send(CI_GuildUpdateData, nSelectTab));
  return true;
}

// --- What the answers share

namespace {
constexpr std::int32_t notRequested = 22005;  // whoever was to be accepted has gone elsewhere
}  // namespace

bool Net::Check_SendPacket_GuildSync(std::int32_t nErrorCode) {
  // 22005, for one, is in the list and gives true; 22004 isn't and gives false. ShowMemberRefusal
  // chooses by this between asking at once and asking later.
  constexpr std::array codes = {21900, 21901, 22000, 22001, 22002, 22003, notRequested, 22006, 22070, 22092, 22094};
  return std::ranges::find(codes, nErrorCode) != codes.end();
}

// For answers about joining, founding or breaking up a guild. A refusal marks the known guild as
// out of date, so the next page that needs it asks again.
std::int32_t Net::ReadGuildResult(InPacket& iPacket) {
  const std::int32_t result = ReadResult(iPacket);
  if (result != 0) UserData::m_SendMyGuildUpdateFlag = true;
  return result;
}

void Net::ShowMemberRefusal(std::int32_t result) {
  // An ordinary refusal shows its message and sets the flag. A code that proves the guild out of
  // date gets a callback instead, which closes the popups and asks again; passing true there skips
  // the check for freshness, so the flag isn't needed.
  if (!Check_SendPacket_GuildSync(result)) {
    UserData::m_SendMyGuildUpdateFlag = true;
    return Dialogs::ShowMessage(result);
  }
  Dialogs::ShowMessage(result, [] {
    Screens::CloseAllPopUp();
    SendPacket_MyGuildInfo(true);
  });
}
// Reads the result itself rather than through ReadResult, since ShowMemberRefusal shows the
// message. On a result other than 0 the caller must stop, for the fields of a success don't
// follow.
std::int32_t Net::ReadMemberResult(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  if (result != 0) ShowMemberRefusal(result);
  return result;
}

void Net::GuildEvent(EINTERCLIENT answer, const Value::List& listParams) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckEventGuild(answer, listParams);
}

void Net::CountJoinRequests() {
  const Ptr<FriendData> me = UserData::sGuildData->GetGuildMemberData(UserData::sCharacterData->CSN);
  // Requests count for a manager or higher. With three players asking, a manager's badge gets 3
  // and an ordinary member's 0, as does that of a player who isn't in the list.
  const bool mayDecide = me && me->Authority >= _tagGUILDAUTHORITY::MANAGER;
  UserData::sIndicatorData->nGuildRequestJoinCount =
      mayDecide ? UserData::sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::INVITED) : 0;
}

// Guild 42 talks in room 100042. Sending to the room and removing a member from it both go through
// here, so they agree on the number.
std::int32_t Net::ChatRoomOf(std::int32_t guildSN) { return guildSN + 100000; }
void Net::TellGuild(std::int32_t guildSN, _tagChatType what, const std::string& name, std::int32_t csn,
                    std::int32_t param) {
  if (NetworkChatManager* chat = NetworkChatManager::Instance())
    chat->SendPacket_JoinMessage(ChatRoomOf(guildSN), what, name, csn, param);
}
// An empty name and 0 mean that no single member is concerned; the guild as a whole has changed.
void Net::TellGuildOfChange(std::int32_t guildSN) { TellGuild(guildSN, _tagChatType::Guild_Update_Data, "", 0); }
void Net::TellPlayer(const std::string& name, std::int32_t param, std::int32_t guildSN) {
  if (NetworkChatManager* chat = NetworkChatManager::Instance())
    chat->SendPacket_UserGuildUpdateMessage(name, _tagChatType::Guild_Update_Data, "", 0, param, guildSN);
}
// Call it after the new guild has been taken and before anything is said in its room, because
// messages still waiting are lost with the connection.
void Net::ReconnectChat() {
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->Disconnect();
}

void Net::BeginGuildBattle(std::int32_t stage, std::int32_t dungeonSN) {
  SelectBattle(stage, dungeonSN);
  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameLoadingTip");
}

// --- Answers

namespace {
// Uses the guild the player is in now, so it must not be called after LeaveGuild. TellGuildOfMe
// takes the number from its caller for that reason.
void TellGuildOfMember(_tagChatType what, const FriendData& member, std::int32_t param) {
  TellGuild(UserData::sGuildData->GuildSN, what, member.Name, member.FriendCSN, param);
}
void TellGuildOfMe(std::int32_t guildSN, _tagChatType what) {
  TellGuild(guildSN, what, UserData::sCharacterData->Name, UserData::sCharacterData->CSN);
}

/// Players have named the guild.
void ShowGuildToast(std::int32_t message, const GuildData& guild) {
  Dialogs::ShowToast(message, UtilFunction::PlainText(guild.GuildName));
}

void TakeGuild(InPacket& iPacket) {
  UserData::sGuildData->DecodeData(iPacket);
  // The character's number must follow the guild's: OnResponseExileGuild decides by it whether the
  // player belongs to a guild.
  UserData::sCharacterData->GuildSN = UserData::sGuildData->GuildSN;
}

void OnResponseCreateGuild(InPacket& iPacket) {
  constexpr std::int32_t founded = 22016;
  // Whoever waits for the answer is also told of a refusal, with its code.
  if (const std::int32_t result = ReadGuildResult(iPacket)) return Answered(IC_CreateGuild, result);
  TakeGuild(iPacket);
  ShowGuildToast(founded, *UserData::sGuildData);
  ReconnectChat();
  // The price is taken from the inventory on this device if the player is the master of the guild
  // just read.
  if (UserData::sGuildData->GuildMasterCSN == UserData::sCharacterData->CSN) {
    InventoryData cost;
    cost.ItemID = static_cast<std::int32_t>(_tagITEMID::SILVER);
    cost.Amount = DataMain_Config::GetConfigInt("c_guild_create_cost");
    // The silver is found by its ItemID, and its ISN then names the entry that UseData shall
    // reduce. If the player has no such entry, nothing is taken.
    if (const Ptr<InventoryData> silver = UserData::dInventoryDatas->GetDataByItemID(cost.ItemID)) {
      cost.ISN = silver->ISN;
      UserData::dInventoryDatas->UseData(cost);
    }
    UserData::sIndicatorData->nGuildInvateCount = 0;
  }
  Answered(IC_CreateGuild);
}

/// The player belongs to the guild that has just been read, and is shown it.
void EnterGuild() {
  // Without the flag the call below could find the guild fresh and return without asking, since it
  // doesn't ignore the time.
  UserData::m_SendMyGuildUpdateFlag = true;
  SendPacket_MyGuildInfo(false);
  UserData::sIndicatorData->nGuildInvateCount = 0;
}
constexpr std::int32_t joined = 22088;

void OnResponseJoinGuild(InPacket& iPacket) {
  constexpr std::int32_t requested = 22028, joinedAtOnce = 2;
  if (ReadGuildResult(iPacket) != 0) return;
  // This number decides what follows in the packet: after a 2 comes the player's new guild,
  // otherwise the guild that now has the request.
  if (iPacket.Decode4() == joinedAtOnce) {
    TakeGuild(iPacket);
    ReconnectChat();
    TellGuildOfMe(UserData::sGuildData->GuildSN, _tagChatType::Guild_Accept);
    ShowGuildToast(joined, *UserData::sGuildData);
    Screens::CloseAllPopUp();
    return EnterGuild();
  }
  const Ptr<GuildData> guild = Read<GuildData>(iPacket);
  // The guild moves from the recommendations to those the player has asked, where ForgetGuild
  // looks for it if the request is taken back.
  UserData::mJoinStatusGuildData->SetData(guild);
  UserData::mRecommendGuildData->DeleteData(guild->GuildSN);
  ShowGuildToast(requested, *guild);
  TellGuildOfChange(guild->GuildSN);
  GuildEvent(IC_JoinGuild);
}

void OnResponseAcceptJoinGuild(InPacket& iPacket) {
  constexpr std::int32_t accepted = 22086;
  GuildData& guild = *UserData::sGuildData;
  const std::int32_t result = iPacket.Decode4();
  // This refusal carries the number of the player who is gone, who is removed at once. The code
  // then runs on into the next check, since 22005 isn't 0 either, and the message leads to a new
  // request for the guild.
  if (result == notRequested) {
    guild.dMemberDatas->DeleteData(iPacket.Decode4());
    GuildEvent(IC_AcceptJoinGuild);
  }
  if (result != 0) return ShowMemberRefusal(result);
  const std::int32_t csn = iPacket.Decode4();
  guild.DecodeData(iPacket);
  // Looked up after decoding, so name and number come from the list in the answer. A player
  // missing there is announced to nobody.
  if (const Ptr<FriendData> member = guild.GetGuildMemberData(csn)) {
    TellGuildOfMember(_tagChatType::Guild_Accept, *member, 0);
    TellPlayer(member->Name, 1, guild.GuildSN);
  }
  Dialogs::ShowToast(accepted);
  GuildEvent(IC_AcceptJoinGuild);
  // Counted last, from the new list, in which the accepted player is no longer waiting.
  CountJoinRequests();
}

void OnResponseInviteGuild(InPacket& iPacket) {
  constexpr std::int32_t invited = 22085;
  if (ReadMemberResult(iPacket) != 0) return;
  const Ptr<FriendData> guest = Read<FriendData>(iPacket);
  // Guests are kept in the same list as the members and told apart by their Status.
  UserData::sGuildData->dMemberDatas->SetData(guest);
  Dialogs::ShowToast(invited);
  GuildEvent(IC_InviteGuild);
  TellGuildOfChange(UserData::sGuildData->GuildSN);
  TellPlayer(guest->Name);
}

void OnResponseAcceptInviteGuild(InPacket& iPacket) {
  if (ReadGuildResult(iPacket) != 0) return;
  // From here on the steps are those of a request that was accepted at once: take the guild,
  // reconnect, announce, then ask for the rest.
  TakeGuild(iPacket);
  ReconnectChat();  // first: it drops what waits
  TellGuildOfMe(UserData::sGuildData->GuildSN, _tagChatType::Guild_Accept);
  ShowGuildToast(joined, *UserData::sGuildData);
  Screens::CloseAllPopUp();
  EnterGuild();
}

// --- Leaving

constexpr std::int32_t withdrawn = 20224, declined = 20223;

void LeaveGuild() {
  Screens::CloseAllPopUp();
  // A new record takes the old one's place, so a reference to the old guild must not be used after
  // this call. Whatever is needed of it, such as its name or number, has to be read before.
  UserData::sGuildData = Make<GuildData>();
  UserData::sMyGuildPVPGuildData = Make<GuildPVPGuildData>();  // its war is the player's no longer
  UserData::mGuildBuyDonationDatas->Datas.clear();             // or the next guild's would be asked for later
  UserData::sCharacterData->GuildSN = 0;
  UserData::sIndicatorData->nGuildRequestJoinCount = 0;
  // Keeps what was known of the old guild from passing as fresh when the player next looks for
  // one.
  UserData::m_SendMyGuildUpdateFlag = true;
  if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->ClearGuildChatList();
  Screens::Screen("KxGameScreen02");
}

void ExiledMyself(InPacket& iPacket, std::int32_t guildSN) {
  constexpr std::int32_t expelled = 22087;
  // Shown before LeaveGuild, while the record still has the guild's name.
  ShowGuildToast(expelled, *UserData::sGuildData);
  UserData::sCharacterData->GuildCoolTime = iPacket.Decode4();
  LeaveGuild();
  TellGuildOfMe(guildSN, _tagChatType::Guild_Exile);
}

void TellOfExile(const FriendData& member, std::int32_t guildSN) {
  constexpr std::int32_t memberExpelled = 22084;
  // The status tells what has ended: a membership, a request or an invitation. A membership is
  // announced with the member's name, the others as a plain change. With any other status nobody
  // is told, the player included.
  switch (member.Status) {
    case _tagFRIENDSTATUS::ACCEPTED:
      Dialogs::ShowToast(memberExpelled);
      TellGuild(guildSN, _tagChatType::Guild_Exile, member.Name, member.FriendCSN, 1);
      break;
    case _tagFRIENDSTATUS::WAIT:
    case _tagFRIENDSTATUS::INVITED:
      Dialogs::ShowToast(member.Status == _tagFRIENDSTATUS::WAIT ? withdrawn : declined);
      TellGuildOfChange(guildSN);
      break;
    default: return;
  }
  TellPlayer(member.Name);
}

void ExiledMember(InPacket& iPacket, std::int32_t csn, std::int32_t guildSN) {
  GuildData& guild = *UserData::sGuildData;
  // Must come before DecodeData, which overwrites the list with the one from the answer; the name
  // and status are needed for the messages.
  if (const Ptr<FriendData> member = guild.GetGuildMemberData(csn)) TellOfExile(*member, guildSN);
  guild.DecodeData(iPacket);
  const Ptr<FriendData> me = guild.GetGuildMemberData(UserData::sCharacterData->CSN);
  // An ordinary member's count isn't touched, as such a member doesn't decide on requests.
  if (me && me->Authority > _tagGUILDAUTHORITY::NORMAL) CountJoinRequests();
}

/// The player asked to join, or was invited.
void ForgetGuild(std::int32_t guildSN) {
  // Deletes the guild from one list and returns whether it was there. The two lists differ in the
  // toast: a request of the player's own was withdrawn, an invitation declined.
  const auto forget = [guildSN](GuildDatas& guilds, std::int32_t message) {
    if (!guilds.GetData(guildSN)) return false;
    Dialogs::ShowToast(message);
    guilds.DeleteData(guildSN);
    TellGuildOfChange(guildSN);
    return true;
  };
  forget(*UserData::mJoinStatusGuildData, withdrawn);
  GuildDatas& invitations = *UserData::mInviteStatusGuildData;
  // The badge takes what is left: of three invitations, declining one gives 2. If the guild wasn't
  // among them, the badge stays as it is.
  if (forget(invitations, declined)) UserData::sIndicatorData->nGuildInvateCount = invitations.Datas.Count();
}

void OnResponseExileGuild(InPacket& iPacket) {
  if (ReadMemberResult(iPacket) != 0) return;
  const std::int32_t csn = iPacket.Decode4(), guildSN = iPacket.Decode4();
  const CharacterData& me = *UserData::sCharacterData;
  // The number alone isn't enough: a player without a guild who takes back a request is also named
  // by it, and belongs in ForgetGuild. This way returns early, since LeaveGuild has already closed
  // the popups and changed the screen.
  if (me.GuildSN != 0 && csn == me.CSN) return ExiledMyself(iPacket, guildSN);
  if (me.GuildSN != 0)
    ExiledMember(iPacket, csn, guildSN);
  else
    ForgetGuild(guildSN);
  GuildEvent(IC_ExileGuild);
  if (NetworkChatManager* chat = NetworkChatManager::Instance())
    chat->SendPacket_DeleteGuildMember(csn, ChatRoomOf(me.GuildSN));
}

void OnResponseGuildBreak(InPacket& iPacket) {
  constexpr std::int32_t brokenUp = 22089;
  if (ReadGuildResult(iPacket) != 0) return;
  LeaveGuild();
  Dialogs::ShowToast(brokenUp);
  ReconnectChat();
}

// --- Managing

void OnResponseChangeGuildInfo(InPacket& iPacket) {
  constexpr std::int32_t saved = 20254;
  if (ReadMemberResult(iPacket) != 0) return;
  const Ptr<GuildData> now = Read<GuildData>(iPacket);
  // The fields are copied one by one into the known guild, which keeps its members and whatever
  // else the answer isn't used for.
  GuildData& guild = *UserData::sGuildData;
  guild.Message = now->Message;
  guild.JoinType = now->JoinType;
  guild.Language = now->Language;
  guild.sGuildNotice = now->sGuildNotice;
  guild.EmblemType = now->EmblemType;
  Dialogs::ShowToast(saved);
  Answered(IC_ChangeGuildInfo);
  GuildEvent(IC_ChangeGuildInfo);
  TellGuildOfChange(UserData::sCharacterData->GuildSN);
}

void OnResponseGuildAuthority(InPacket& iPacket) {
  constexpr std::int32_t changed = 22090;
  if (ReadMemberResult(iPacket) != 0) return;
  // The member's number stands before the guild in the packet. The rank sent to the chat is read
  // after decoding, so it is the new one.
  const std::int32_t csn = iPacket.Decode4();
  UserData::sGuildData->DecodeData(iPacket);
  Dialogs::ShowToast(changed);
  GuildEvent(IC_GuildAuthority);
  if (const Ptr<FriendData> member = UserData::sGuildData->GetGuildMemberData(csn))
    TellGuild(UserData::sCharacterData->GuildSN, _tagChatType::Guild_Authority, member->Name, member->FriendCSN,
              static_cast<std::int32_t>(member->Authority));
  // The change may concern the player's own rank, and with it whether requests are counted at all.
  CountJoinRequests();
}

void OnResponseGuildJoinAllCancel(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // Replaces the members alone; the rest of the guild stays as it was.
  UserData::sGuildData->dMemberDatas->DecodeData(iPacket);
  GuildEvent(IC_ExileGuild);  // which the lists of members wait for
  CountJoinRequests();
}

void InitPacket_Guild() {
  // A wish from before must not open the guild when the handlers are set up anew.
  leadsToGuild = false;
  AddPacketHandlers({{IC_CreateGuild, OnResponseCreateGuild},
                     {IC_JoinGuild, OnResponseJoinGuild},
                     {IC_AcceptJoinGuild, OnResponseAcceptJoinGuild},
                     {IC_InviteGuild, OnResponseInviteGuild},
                     {IC_AcceptInviteGuild, OnResponseAcceptInviteGuild},
                     {IC_ExileGuild, OnResponseExileGuild},
                     {IC_ChangeGuildInfo, OnResponseChangeGuildInfo},
                     {IC_GuildBreak, OnResponseGuildBreak},
                     {IC_GuildAuthority, OnResponseGuildAuthority},
                     {IC_GuildJoinAllCancel, OnResponseGuildJoinAllCancel}});
}
const Family guildFamily(Family::Guild, InitPacket_Guild);
}  // namespace
