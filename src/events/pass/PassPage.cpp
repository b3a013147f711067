/*
 * Keeps a season pass tab current while it is shown: it draws on enabling, then hears the server's
 * answers, logs them and redraws if Concerns says so. OnDisable has to take the listener off, as
 * the next OnEnable adds another.
 */
#include "events/pass/PassPage.h"

#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/EventQuest.h"
#include "events/pass/SeasonPass.h"
#include "items/common/EventLog.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/TabPageBase.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText,
    UtilFunction::SetUI_TextNumber;

void PassPage::OnEnable() {
  UtilEventManager::checkPacketResponse.Add(
      this, [this](UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams) {
        LogHubAnswer(this, packet, nResult);
        if (Concerns(packet)) MakeList();
      });
  MakeList();
}

void PassPage::OnDisable() { UtilEventManager::checkPacketResponse.RemoveOf(this); }
bool PassPage::Concerns(UtilEventManager::Packet packet) const { return packet == PacketProtocol::IC_QuestReward; }

void PassPage::SingleReward::Describe(Fields& f) { FIELDS(f, AmountText, ReceiveButton, RedDot); }

void PassPage::SingleReward::Show(const EventQuest& quest) const {
  constexpr std::int32_t receive = 20122, received = 20396;
  SetUI_TextNumber(AmountText, quest->count);
  // At the top level nothing is claimable, so a quest still waiting there has a dead button and no
  // dot, yet keeps the receive text, which follows IsClaimed alone.
  SetUI_ButtonInteractable(ReceiveButton, SeasonPass::IsClaimable(quest));
  SetUI_ActiveSelf(RedDot, SeasonPass::IsClaimable(quest));
  SetUI_ButtonText(ReceiveButton, ResManagerMessage::GetMsg(quest.IsClaimed() ? received : receive));
}
