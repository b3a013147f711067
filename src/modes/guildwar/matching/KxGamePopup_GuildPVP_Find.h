/*
 * Declares the popup that is open between wars, with its list of past wars and its search button.
 * Slots passed to the click handlers are indices into the last wars and go through LastWar, which
 * may return null. Painting is split between DrawItem for server data and ShowStatus for the
 * status and countdown.
 */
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
class Text;
struct GuildPVPGuildData;

/// Between wars: how the guild stands, its last wars, and the search for the next.
class KxGamePopup_GuildPVP_Find : public RvController {
 public:
  // One row of the list. DrawItem shows either RecordPanel or EmptyMessagePanel, never both.
  struct GuildPVPRecordMenu {
    Ref<Object> RecordPanel, EmptyMessagePanel;
    Ref<Image> GuildIconImg, ResultIcon;
    Ref<Text> GuildNameText;
    void Describe(Fields& f);
  };

  void OnClickMatching();
  void OnClickAuto();
  void OnClick_ButtonDefense();
  void OnClick_ButtonGuildInfo(std::int32_t slot);
  void OnClick_ButtonResult(std::int32_t slot);
  void OnButtonGameDesc();
  void OnClickClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override { ShowStatus(); }
  void Describe(Fields& f) override;

 private:
  static Ptr<GuildPVPGuildData> LastWar(std::int32_t slot);
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&);
  void DrawItem();
  void ShowStatus();

  // Its length decides how many of the last wars can show.
  std::vector<GuildPVPRecordMenu> listGuildPVPRecordMenu;
  Ref<Object> m_RankPanel, m_RankEmptyMessage, m_MatchPanel, m_AutoHint, autoEffect;
  Ref<Text> m_RankText, m_ScoreText, m_RemainTimeText, m_StatusText;
  Ref<Button> m_FindBtnPanel;
};
