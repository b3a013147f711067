#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct GuildData;

/// A line of a list of guilds: a guild with what can be done about it, or a heading.
class SlotGuildCard : public Component {
 public:
  enum class eFriendList {
    RecommendStatus,
    JoinStatus,
    WorldRanking,
    NoticeDesc,
    InviteStatus,
    DungeunRanking,
    PvpRanking
  };
  enum class _tagBtnClickType { SlotCard, info, Join, WaitCancel, InviteOk, InviteCancel, DungeunRank };
  struct SlotShowData {
    Ptr<GuildData> guildData;  // a copy; none in a line of text
    eFriendList slotListType = eFriendList::NoticeDesc;
    std::string strNotice1, strNotice2;  // a heading, or else a remark
    std::int32_t nRanking = 0;
  };
  using SlotClickHandler = std::function<void(const SlotShowData&, _tagBtnClickType)>;

  void SetCardData(const SlotShowData& data, SlotClickHandler handler);
  void OnClickSlotCard();
  void OnClickInfo();
  void OnClickJoin();
  void OnClickWaitCancel();
  void OnClickInviteOk();
  void OnClickInviteCancel();
  void OnClickDungeunRank();
  void Describe(Fields& f) override;

 private:
  void Click(_tagBtnClickType what);
  void UpdateHeroData();
  void ShowNotice();
  void ShowJoinButtons(const GuildData& guild);

  Ref<Object> slotPanel, slotNotice, slotRank, JoinPanel, WaitPanel, InvitePanel, GuildInfoPanel;
  Ref<Object> buttonJoin0, buttonJoin1, buttonJoinWait, buttonDungeunRank;
  Ref<Image> guildMarkImage, rankingImage;
  Ref<Text> guildName, guildLevel, rankingText, noticeText1, noticeText2, guildScoreName, guildScoreText,
      guildMemberCountText;
  SlotShowData slotShowData;
  SlotClickHandler slotClickHandler;
};
