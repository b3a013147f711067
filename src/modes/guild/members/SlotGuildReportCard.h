#pragma once

#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/records/Friends.h"

class Button;
class Image;
class Text;

/// A line of a list of players in or around a guild, with what may be done about them; or a heading.
class SlotGuildReportCard : public Component {
 public:
  enum class eFriendList {
    GuildMemberList,
    GuildDungeonRank,
    GuildRank,
    GuildReceive,
    GuildFind,
    GuildWait,
    NoticeDesc,
    GuildAuthority,
    GuildInfo
  };
  enum class _tagBtnClickType { SlotCard, info, Accept, Delete, InviteGuild, NoticeRefresh };
  struct SlotShowData {
    Ptr<FriendData> friendData;  // a copy; none in a line of text
    eFriendList slotListType = eFriendList::NoticeDesc;
    std::string strNotice1, strNotice2;  // a heading, or else a remark
    bool isButtonRefresh = false;
  };
  using SlotClickHandler = std::function<void(const SlotShowData&, _tagBtnClickType)>;

  void SetCardData(const SlotShowData& data, SlotClickHandler handler);
  void OnClickSlotCard();
  void OnClickInfo();
  void OnClickAccept();
  void OnClickDelete();
  void OnClickInviteGuild();
  void OnClickNoticeRefresh();
  void OnClickAuthority(_tagGUILDAUTHORITY authority);
  void OnClickGuildBreak();
  void Describe(Fields& f) override;

 private:
  void UpdateHeroData();
  void ShowNotice();
  void ShowPlayer(const FriendData& player, eFriendList kind);
  void ShowButtons(const FriendData& player, eFriendList kind);

  Ref<Object> slotPanel, slotNotice, JoinarenaPanel, noticeRefresh, buttonInfo, buttonAccept, buttonInviteGuild;
  Ref<Object> buttonGuildBreak, buttonGuildAuthority0, buttonGuildAuthority1, buttonGuildAuthority2, arenaPanel;
  Ref<Button> buttonDelete;
  Ref<Image> heroIcon, guildAuthority, guildCheckImage;
  Ref<Text> heroName, heroLv, guildDesc, JoinArenaPoint, lastTime, noticeText1, noticeText2, arenaPoint, arenaRank;
  SlotShowData slotShowData;
  SlotClickHandler slotClickHandler;
};
