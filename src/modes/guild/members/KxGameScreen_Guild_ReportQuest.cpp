/*
 * Shows the guild's weekly missions as cards, sorted by what the player can do with them.
 * GuildMissions builds a fresh QuestData for each mission from the table, the weekly counters and
 * the rewards taken; DrawItem replaces all cards with these. Nothing is kept between two drawings,
 * so setting isItemUpdate is enough to bring the page up to date.
 */
#include "modes/guild/members/KxGameScreen_Guild_ReportQuest.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "cards/quest/QuestClearRatePanel.h"
#include "cards/quest/SlotQuestCard.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGameScreen_Guild_ReportQuest);

namespace {

// Picks the missions that are revealed, of the guild type and within the player's level, and works
// out the state of each. The result is ordered by QuestIndex, whatever the order of the table.
std::vector<Ptr<QuestData>> GuildMissions() {
  const std::int32_t level = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(UserData::sCharacterData->PlayerExp);
  std::vector<Ptr<QuestData>> missions;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const auto& quest = row->excelData;
    if (quest.reveal == 0 || static_cast<_tagQUESTTYPE>(quest.type) != _tagQUESTTYPE::GUILD_QUEST ||
        quest.lv_limit > level)
      continue;
    const auto progress = Net::CounterOf(*UserData::dWeeklyQuestValueDatas, row->valueKey);
    const bool isTaken = UserData::dWeeklyQuestDatas->GetData(index) != nullptr;
    // The precondition matters only for missions not yet taken; a taken one stays listed in any
    // case.
    if (!isTaken && !Net::FinishPreCondition(index)) continue;
    const auto mission = Make<QuestData>();
    mission->QuestIndex = index;
    mission->QuestType = quest.type;
    mission->Category = quest.category;
    mission->Count = progress->Count;
    mission->Flow = isTaken ? progress->Flow : quest.flow;
    // Being taken outranks the counter. With require at 5, a count of 3 gives PROGRESS and 5 gives
    // CLEAR, but once the mission is in dWeeklyQuestDatas it is FINISH at any count.
    mission->eStatus = isTaken                            ? _tagQUESTSTATUS::FINISH
                       : progress->Count >= quest.require ? _tagQUESTSTATUS::CLEAR
                                                          : _tagQUESTSTATUS::PROGRESS;
    missions.push_back(mission);
  }
  std::ranges::sort(missions, {}, [](const Ptr<QuestData>& mission) { return mission->QuestIndex; });
  return missions;
}
}  // namespace

void KxGameScreen_Guild_ReportQuest::Describe(Fields& f) {
  FIELDS(f, m_QuestContent, emptyPanel, m_SlotQuestCard, m_QuestClearRatePanel);
}

void KxGameScreen_Guild_ReportQuest::DrawItem() {
  const std::vector<Ptr<QuestData>> missions = GuildMissions();
  m_QuestContent->DestroyChildren();
  // One pass per status puts the missions ready to claim first, then the unfinished, then the
  // taken; within each group the order by index remains.
  for (const _tagQUESTSTATUS status : {_tagQUESTSTATUS::CLEAR, _tagQUESTSTATUS::PROGRESS, _tagQUESTSTATUS::FINISH})
    for (std::size_t i = 0; i < missions.size(); ++i) {
      if (missions[i]->eStatus != status || CountsOtherQuests(_tagQUESTCATEGORY(missions[i]->Category))) continue;
      SlotQuestCard* card = Versus::AddCard(m_QuestContent, m_SlotQuestCard.Get());
      // The number is the mission's place in the sorted list, not among the cards: if only the
      // third is CLEAR, the first card's name ends in _003.
      card->object->SetName(Format("{0}_{1:D3}", card->object->Name(), i + 1));
      card->SetCardData(missions[i], false);
    }
  // Judged by the cards and not by the missions, since the category test above can leave out every
  // one of them.
  SetUI_ActiveSelf(emptyPanel, m_QuestContent->ChildCount() == 0);
  m_QuestClearRatePanel->SetData(_tagQUESTTYPE::GUILD_QUEST);
}

void KxGameScreen_Guild_ReportQuest::OnCreate() {
  // A reward that has been taken must not be offered again.
  UtilEventManager::checkPacketResponse.Add(this,
                                            [this](UtilEventManager::Packet packet, std::int32_t, const Value::List&) {
                                              // Combined with |= so that another packet arriving
                                              // before the redraw does not cancel it.
                                              isItemUpdate |= packet == PacketProtocol::IC_QuestReward;
                                            });
}
