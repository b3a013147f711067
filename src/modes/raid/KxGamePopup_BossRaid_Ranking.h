#pragma once

#include <cstdint>

#include "modes/common/PageTabs.h"
#include "ui/stack/RvController.h"

class Fields;
class InputField;
class KxGamePopup_BossRaid_RankingPage;
class Object;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The rankings that the server has just sent, by element: of the world, the player's own, and players found by name.
/// Payload: the element to show; 0 or none: the first.
class KxGamePopup_BossRaid_Ranking : public RvController {
 public:
  void OnButtonFind();
  void OnButtonRefresh();
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  std::int32_t Element() const { return listTabMenu.GetCurTabFocus() + 1; }
  void DrawPage();

  PageTabs listTabMenu, m_UpTabMenu;  // by element, and by RaidRankingMode
  Ref<KxGamePopup_BossRaid_RankingPage> page;
  Ref<InputField> ui_InputField;
  Ref<Object> ui_SearchPanel;
};
