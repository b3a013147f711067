/*
 * Lets the player pick a raid area and opens the ranking, rewards and quests that belong to raids.
 * Drawing is deferred: enabling the screen or receiving certain server answers only sets a flag,
 * and the next frame draws if it is set. Drawing updates the cards and then places the clouds by
 * their locks. A tapped card stores its area in the shared stage selection and, if that area is an
 * open raid, leads to the dungeon screen.
 */
#include "modes/raid/KxGameScreen_BossRaid_Area.h"

#include <utility>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/UtilEventManager.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/common/ModeScreens.h"
#include "modes/world/SelectAreaCard.h"
#include "net/requests/BossRaid.h"
#include "net/requests/LogAnswer.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_BossRaid_Area);

void KxGameScreen_BossRaid_Area::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, SelectAreaList, LockCloud_water, LockCloud_nature);
  CALLS(f, OnClickReject, OnClick_ButtonRank, OnClick_ButtonReward, OnClick_ButtonAchievement);
}

void KxGameScreen_BossRaid_Area::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_BossRaid_Area::HandleEventManagerCheckPacketResponse);
  ModeScreens::TellMenu(object->Name());
  isUpdate = true;
  StageRules::StopRepeating();
}

void KxGameScreen_BossRaid_Area::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                       std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // Just these three answers ask for a redraw. Several of them within one frame still lead to a
  // single one.
  if (packet == PacketProtocol::IC_ItemBuy || packet == PacketProtocol::IC_Purchase ||
      packet == PacketProtocol::IC_QuestReward)
    isUpdate = true;
}

void KxGameScreen_BossRaid_Area::OnFrame() {
  // The flag is cleared before drawing, so a request made during DrawUI survives until the next
  // frame.
  if (std::exchange(isUpdate, false)) DrawUI();
}

void KxGameScreen_BossRaid_Area::DrawUI() {
  for (const Ref<SelectAreaCard>& card : SelectAreaList) {
    // The handler is set again with each redraw, before the card updates itself.
    card->itemShowData.slotClickHandler = CallbackClickItem;
    card->UpdateCardData();
  }
  // The locks are read after the loop, when the cards are up to date. The order of the cards
  // matters: water is the first and nature the third, and at() throws if there are clouds but too
  // few cards.
  for (Object* const cloud : LockCloud_water)
    UtilFunction::SetUI_ActiveSelf(cloud, SelectAreaList.at(0)->itemShowData.bAreaLock);
  for (Object* const cloud : LockCloud_nature)
    UtilFunction::SetUI_ActiveSelf(cloud, SelectAreaList.at(2)->itemShowData.bAreaLock);
}

void KxGameScreen_BossRaid_Area::CallbackClickItem(const SelectAreaCardShowData& card) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(card.nAreaIndex);
  // An unknown area ends here before the check for a new day is made. If that check says the
  // player is leaving, the selection stays untouched.
  if (!area || ModeScreens::LeavesForNewDay()) return;
  // Stored even if the area turns out to be closed or of another type; only the screen change
  // depends on that.
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = card.nAreaIndex;
  if (UtilFunction::CheckGame_AreaOpen(area) && area->eAreaModeType == AreaModeType::BossRaidDungeon)
    Screens::AddScreen("KxGameScreen_BossRaid_Dungeon", Value::List{card.nAreaIndex});
}

void KxGameScreen_BossRaid_Area::OnClickReject() { Dialogs::ShowMessage(StageMessage::notOpenYet); }

// No boss is chosen on this screen, so 0 goes out where the dungeon screen sends its boss's
// element.
void KxGameScreen_BossRaid_Area::OnClick_ButtonRank() { Net::SendPacket_BossRaidRanking(0); }

void KxGameScreen_BossRaid_Area::OnClick_ButtonReward() {
  // Score 0 and element -1 are placeholders: the popup opens its first tab and gets the score from
  // RaidGrades.
  Screens::PopUp("KxGamePopup_BossRaid_Reward", Value::List{0, -1});
}

void KxGameScreen_BossRaid_Area::OnClick_ButtonAchievement() {
  // Both selections are set before the quest screen is added, so they are in place when it opens.
  Selection::m_bIsBossRaid = true;
  Selection::m_SelectQuestType = static_cast<std::int32_t>(_tagQUESTTYPE::ONCE_QUEST);
  Screens::AddScreen("KxGameScreen_Quest");
}
