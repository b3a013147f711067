/*
 * Declares the popup that draws one player's record, page by page. OnSet receives the payload, and
 * m_OtherUserDetailData is the state that the record pages share. Those drawing methods
 * dereference it directly, so it has to be set before any of them runs. Each graded page ends in
 * SetTrophyImage, which puts the page's grade into m_lTrophy.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "community/profile/RecordGrades.h"
#include "core/UtilEventManager.h"
#include "ui/stack/RvController.h"

class ArenaSeasonBox;
class Button;
class GradientEffect;
class Image;
class Particles;
class ProfileProgress;
class ScrollView;
class Slider;
class SlotBestRecordCard;
class SlotHeroCard;
class Text;
class Toggle;
struct HeroData;
struct HeroShowData;
struct OtherUserDetailData;

/// Any player's public profile. The answer to SendPacket_OtherUserDetailInfo opens it, with its record as the payload.
class KxGamePopup_UserInfo : public RvController {
 public:
  void OnTabValueChanged();
  void OnClickFriend();
  void OnClickReportUser();
  void OnClickChatBlockUser();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  // The values are positions in m_lTrophy. Position 2 is left out, so arenaTrophy is 3 and
  // collectionTrophy is 5; the list needs at least six entries, because SetTrophyImage reads it
  // with at().
  enum Trophy : std::size_t { awakenTrophy, runeTrophy, arenaTrophy = 3, raidTrophy, collectionTrophy };

  void FindObjects();
  void DrawContent();
  void DrawUserInfo();
  void DrawHeader();
  void DrawHero();
  void ShowFriendInvite();
  bool IsOwnProfile() const;
  bool IsBlocked() const;
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);
  /// Without the marks that only its owner cares for. None: an empty place.
  static Ptr<HeroShowData> AsVisitorSees(const Ptr<HeroData>& hero);

  // --- The records (KxGamePopup_UserInfo_Records.cpp)
  void DrawAwakenDungeon();
  void DrawRuneDungeon();
  // Returns the grade so that the caller can fold it into the worst of its page. An area without a
  // row adds no card and counts as NORMAL.
  _tagRECORDGRADE AddDungeonCard(ScrollView* page, const SlotBestRecordCard* cardTemplate, std::int32_t areaIndex,
                                 RecordGrades::Thresholds stages, const std::string& background);
  void DrawGuildRaid();
  void DrawArena();
  void DrawArenaDeck();
  void DrawCollection();
  void DrawBonusStats();
  void SetTrophyImage(Trophy trophy, _tagRECORDGRADE eGrade);

  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<Object>> tabPage;
  std::vector<Ref<Image>> m_lTrophy;

  Ref<GradientEffect> m_UserInfoBG;
  Ref<Image> m_UserInfoEffect, m_UserInfoGlowBG, m_GuildEmblemImage, m_ArenaGradeIcon, m_EmptyButtonBG;
  Ref<Particles> m_EffectParticle;
  Ref<Object> m_HeroSkeloBase;
  Ref<Text> m_UserNameText, m_GuildNameText, m_ArenaGradeText, m_ArenaPointText, m_TowerRecordText;
  Ref<ProfileProgress> m_Progress;
  Ref<Button> m_ButtonFriendInvite, m_ButtonReportUser, m_ButtonChatBlockUser;

  Ref<ScrollView> m_BestHeroScrollRect, m_AwakenDungeonScrollRect, m_GuildRaidScrollRect, m_RuneDungeonScrollRect;
  Ref<SlotHeroCard> m_BestSlotHeroCard, m_SlotHeroCard;
  Ref<SlotBestRecordCard> m_SlotBestRecordCard_s, m_SlotBestRecordCard;  // without and with a deck
  Ref<Text> m_ArenaTowerLevelText;
  Ref<Object> m_ArenaDeckList;
  Ref<ArenaSeasonBox> m_ArenaBestRecord, m_ArenaLastRecord, m_ArenaThisRecord;
  // DrawCollection reads sliders and texts with at(), one for each bar of
  // RecordGrades::stepsOfBar, so both lists need at least four entries in that order.
  std::vector<Ref<Slider>> m_CollectionCompleteSlider;
  std::vector<Ref<Text>> m_CollectionCompleteText, m_CollectionBonusStatText;
  // Runs in step with m_CollectionBonusStatText: the same position is the same bonus, five in all.
  std::vector<Ref<Button>> m_CollectionBonusStatButton;

  Ptr<OtherUserDetailData> m_OtherUserDetailData;
  bool isFindObjects = false;
};
