#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "net/session/Calendar.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class ModelView;
class Slider;
class Text;
struct FriendData;
struct GuildData;

/// The home of the player's guild, and the way to all that it offers.
class KxGameScreen_Guild_Lobby : public RvController {
 public:
  /// Where a member's hero stands in the hall.
  struct DefenseCardRow {
    Ref<ModelView> model_DefenseDeck;
    Ref<Object> heroDeckEmptyButton, heroDeckShadow;
    Ref<Button> heroDeckUserButton;
    Ref<Text> heroDeckName;
    void Describe(Fields& f);
  };
  struct GuildRankMenu {
    Ref<Object> RankPanel;
    Ref<Image> HeroImg;
    Ref<Text> NameText, ScoreText;
    void Describe(Fields& f);
  };

  void OnButton_Enter();
  void OnButton_GuildPVP_Enter();
  void OnButton_Member();
  void OnButton_Ranking();
  void OnButton_GuildFind();
  void OnButton_Mission();
  void OnButton_Rift();
  void OnClick_RiftNoticePanel();
  void OnButton_Shop();
  void OnButton_Reward();
  void OnButton_Option();
  void OnButton_Notice();
  void OnButton_Donate();
  /// It doesn't ask, so no button leads here: players break up their guild in the list of authorities.
  void OnButton_Break();
  void OnButtonGameDesc();
  void OnButton_UserInfo(std::int32_t csn);

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  static bool IsRiftOpen();
  static bool CanBuyGuildRift();
  static void RequestGuildMasterShopInfo();
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List&);
  void DrawItem();
  /// The master stands in the middle, around him those who have given most.
  void ShowHall();
  void ShowMember(DefenseCardRow& row, const Ptr<FriendData>& member);
  void ShowRanks();
  void ShowLevel(const GuildData& guild);
  void ShowRift();
  void ShowDungeon();
  void ChangeGuildStatus(_tagGUILDPVPSTATUS status);

  std::vector<DefenseCardRow> listHeroDeck;
  std::vector<GuildRankMenu> listGuildRank;
  Ref<ModelView> model_Donate;
  Ref<Image> guildMark, warIcon;
  Ref<Text> guildName, levelText, expText, conquestText, memberText, attendanceText, noticeText, myScoreText, riftText,
      dungeonText, warText;
  Ref<Slider> expBar;
  Ref<Button> riftButton;
  Ref<Object> noticeButton, optionButton, findButton, donateBadge, requestBadge, riftPanel, riftOpenIcon, riftBuyIcon;
  Ref<Object> dungeonPanel, dungeonBadge, warPanel, warEffect, warBadge, warLocked;
  bool isItemUpdate = true, isFindObject3D = false;
  std::int32_t tGuildEnterUpdateTime = 0;  // when the dungeon's panel is drawn again
  _tagGUILDPVPSTATUS m_PrevGuildPVPStatus = WAR_CALCULATE_WAIT;
};
