/*
 * Declares the plain guild screen, which keeps its own copies of the recommended guilds and a
 * draft of the guild to be created. Tabs choose a group of contents, and contents choose the
 * visible panel; both run through the two Change methods.
 */
#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "net/records/Guild.h"
#include "ui/stack/RvController.h"

class InputField;
class SlotFindGuildCard;
class SlotGuildMemberCard;
class SlotGuildScoreCard;
class Text;

/// The guild in plain lists: the player's own, a new one, or those to join, as its payload tells.
class KxGameScreen_Guild : public RvController {
 public:
  // ChangeTabType tests the range from MAIN_TAB to JOINTAB, so a new tab belongs between these two
  // or that test has to change.
  enum class eGuildTabType { MAIN_TAB, CREATE_TAB, JOINTAB };
  // NONE has no panel; it stands for nothing chosen, so that the next ChangeContent can't be taken
  // for a repeat.
  enum class eGuildContentType { NONE, GUILD_INFO, GUILD_MEMBER, CREATE_GUILD, RECOMMEND_GUILD };

  void ChangeTabType(eGuildTabType type);
  void ChangeContent(eGuildContentType type);
  void OnTabGuildInfo(bool isOn);
  void OnTabGuildMember(bool isOn);
  void OnTabGuildCreate(bool isOn);
  void OnTabRecommendGuild(bool isOn);
  void OnButtonLanguage();
  void OnButtonGuildJoinType();
  void OnButtonCreateGuild();

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void MakeGuildInfo();
  void MakeGuildMember();
  void MakeRecommendGuildList();
  void MakeGuildList(const GuildDatas& guilds);
  void CallbackHandlerLanguage(std::int32_t language);
  /// A guild that the player has asked stays in the list, though the session recommends it no longer.
  void HandleManagerCheckEventGuild(UtilEventManager::Packet, const Value::List&);

  Ref<Object> m_MainTab, m_CreateTab, m_JoinTab, m_GuildInfoPanel, m_GuildMemberPanel, m_CreateGuildPanel,
      m_GuildListPanel;
  Ref<Object> m_ScoreContent, m_MemberContent, m_GuildContent;
  Ref<SlotGuildScoreCard> m_sSlotGuildScoreCard;
  Ref<SlotGuildMemberCard> m_sSlotGuildMemberCard;
  Ref<SlotFindGuildCard> m_sSlotFindGuildCard;
  Ref<Text> m_GuildName, m_GuildExp, m_MasterName, m_MemberCount, m_Language, m_JoinType, m_TotalScore,
      m_CreateLanguage, m_CreateJoinType;
  Ref<InputField> m_GuildMessage, m_CreateName, m_CreateMessage;
  // Written by ChangeContent, and reset by ChangeTabType to force a refill.
  eGuildContentType m_SelectTab = eGuildContentType::NONE;
  // A draft, of which the language, join type and emblem are used.
  GuildData m_CreateGuildData;
  // The first is overwritten at each guild event; the second collects clones until the list is
  // opened anew.
  GuildDatas m_JoinRequestGuildDatas, m_RecommendGuildDatas;
};
