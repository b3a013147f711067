/*
 * Lists the rewards for reaching rounds in one weekday's dungeon, with a card for each quest of
 * its area. OnSet settles the day and draws it; later taps on the tabs come back to
 * MakeRewardList, which rebuilds the list from nothing.
 */
#include "modes/guild/dungeon/KxGamePopup_Guild_Dungeon_FirstReward.h"

#include "cards/stage/SlotTowerRewardCard.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/dungeon/GuildDungeonList.h"
#include "modes/versus/Showing.h"
#include "net/records/Quests.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Guild_Dungeon_FirstReward);

void KxGamePopup_Guild_Dungeon_FirstReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, dungeonList, m_ScrollRect, m_SlotRewardCard, topText);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_Dungeon_FirstReward::OnSet(const Value& data) {
  RvController::OnSet(data);
  std::int32_t day = Versus::NumberOf(this, data).value_or(GuildRules::Monday);
  // The tabs are offered without the whole week and end at Friday, so a weekend day would have no
  // tab to mark and becomes Monday.
  if (day == GuildRules::Sunday || day == GuildRules::Saturday) day = GuildRules::Monday;
  dungeonList->Offer(false, day, [this](std::int32_t chosen) { MakeRewardList(chosen); });
  MakeRewardList(day);
}

void KxGamePopup_Guild_Dungeon_FirstReward::MakeRewardList(std::int32_t day) {
  Object* content = m_ScrollRect->Content();
  // The old cards go before the area is looked up, so a day without an area leaves an empty list
  // and not another day's rewards.
  content->DestroyChildren();
  const auto area = DataStage_AreaBase::Instance()->GetResource(GuildRules::dungeonArea + day);
  if (!area) return;
  SetUI_Text(topText, Format("{0} ({1}) - <color=#ffe490>{2} {3}</color>", ResManagerMessage::GetMsg(GuildText::best),
                             area->excelData.areaname, GuildRules::BestRoundEver(area->excelData.prev_stage),
                             ResManagerMessage::GetMsg("hud_round")));
  for (const auto& row : GuildRules::DungeonQuests(area->excelData.area_index)) {
    const auto& quest = row->excelData;
    // A record of the quest marks it complete, not the best round; a round that was reached but
    // has no record yet still shows as open.
    const bool isComplete = UserData::dOnceQuestDatas->GetData(quest.index) != nullptr;
    const std::string round = Format("{0} {1}", ResManagerMessage::GetMsg("hud_round"), quest.require);
    Versus::AddCard(content, m_SlotRewardCard.Get())
        ->SetCardData(round, quest.rewarditem, quest.count, isComplete, 0, 0);
  }
  // The position is set once the new cards are in, as the scroll of the day before would not fit
  // them.
  m_ScrollRect->SetVerticalPosition(1);
}
