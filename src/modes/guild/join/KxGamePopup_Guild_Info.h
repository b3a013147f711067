/*
 * Declares the popup that shows one guild and offers to join it, keeping the record so that a
 * press acts on the guild that was drawn.
 */
#pragma once

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class GuildReportList;
class Image;
class Text;
struct GuildData;

/// A guild as others see it. The payload is its record.
class KxGamePopup_Guild_Info : public RvController {
 public:
  void OnClickJoin();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void DrawGuildInfo();
  // Judges by the session's player and invitations, so its answer can change while the popup is
  // open.
  static bool CanJoin(const GuildData& guild);
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&);

  Ref<Image> m_GuildMark;
  Ref<Text> m_GuildNameText, m_GuildLevelText, m_GuildIconLevelText, m_MasterNameText, m_GuildJoinText,
      m_GuildMemberText, m_GuildMessageText;
  Ref<Button> m_ButtonJoin;
  Ref<GuildReportList> guildReportList;
  // Null until OnSet finds a record in the payload.
  Ptr<GuildData> m_GuildData;
};
