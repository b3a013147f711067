/*
 * Lets the player browse raid rankings by element and by kind, and search for a player by name.
 * Two rows of tabs hold the whole selection, and DrawPage reads both and passes them to the page,
 * which takes its lines from the session. A search goes to the server, and its result is drawn
 * once the answer arrives as an event. Search results are dropped when the popup is disabled.
 */
#include "modes/raid/KxGamePopup_BossRaid_Ranking.h"

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InputField.h"
#include "modes/common/ModeScreens.h"
#include "modes/raid/BossRaidRankingList.h"
#include "modes/raid/RaidGrades.h"
#include "net/records/BossRaid.h"
#include "net/requests/BossRaid.h"
#include "net/requests/LogAnswer.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"

REGISTER_COMPONENT(KxGamePopup_BossRaid_Ranking);

void KxGamePopup_BossRaid_Ranking::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_UpTabMenu, page, ui_InputField, ui_SearchPanel);
  CALLS(f, OnButtonFind, OnButtonRefresh, OnButtonClose);
}

void KxGamePopup_BossRaid_Ranking::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this, [this](std::int32_t) { DrawPage(); });
  m_UpTabMenu.Bind(this, [this](std::int32_t) { DrawPage(); });
}

void KxGamePopup_BossRaid_Ranking::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_BossRaid_Ranking::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_BossRaid_Ranking::OnDisable() {
  RvController::OnDisable();
  // Source returns null for element 6, which ends the loop. Only the search results are cleared,
  // so the next opening doesn't start with an old search, while the world and own rankings stay in
  // the session.
  for (std::int32_t element = 1; auto* const found = BossRaidRankingList::Source(element, RaidRankingMode::Found);
       ++element)
    found->Datas.Clear();
}

void KxGamePopup_BossRaid_Ranking::OnSet(const Value& data) {
  RvController::OnSet(data);
  std::int32_t element = 0;
  PayloadReader(this, data)(element);
  RaidGrades::NameTabs(listTabMenu);
  // Elements count from 1 and tabs from 0, so element 3 selects tab 2. An element that has no tab
  // falls back to the first.
  if (element <= 0 || !listTabMenu.Select(element - 1)) listTabMenu.SelectFirst();
  m_UpTabMenu.SelectFirst();
  DrawPage();
}

void KxGamePopup_BossRaid_Ranking::DrawPage() {
  // The tab's index is used as the mode, so the upper tabs must stand in the order of
  // RaidRankingMode.
  const auto mode = static_cast<RaidRankingMode>(m_UpTabMenu.GetCurTabFocus());
  UtilFunction::SetUI_ActiveSelf(ui_SearchPanel, mode == RaidRankingMode::Found);
  page->UpdateBossRaidRank(Element(), mode);
}

void KxGamePopup_BossRaid_Ranking::OnButtonFind() {
  // With no name there is nothing to ask the server, so the page is just drawn again from what the
  // session holds.
  if (ui_InputField->GetText().empty())
    OnButtonRefresh();
  else
    Net::SendPacket_FindBossRaidRankUser(ui_InputField->GetText(), Element());
}

void KxGamePopup_BossRaid_Ranking::OnButtonRefresh() {
  ui_InputField->SetText("");
  DrawPage();
}

void KxGamePopup_BossRaid_Ranking::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                         std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // This doesn't look at nResult: after a failed search, too, the page shows what the session
  // holds, or its empty panel.
  if (packet == PacketProtocol::IC_BossRaid_FindRankUser) page->UpdateBossRaidRank(Element(), RaidRankingMode::Found);
}
