/*
 * Lists the towers of one type as cards, and either lets the player choose one or raises the level
 * they share. OnSet takes the ShowTowerData, rebuilds the cards and makes a first selection; after
 * that, selected_ and nGuildTower_Level decide what ShowCardUpdate draws. Raising only sends a
 * request: the new level comes with the server's answer, which updates every card and redraws. The
 * chosen tower and the raised level are left in the ShowTowerData for the opener.
 */
#include "modes/guildwar/towers/KxGamePopup_GuildPVP_Tower.h"

#include <algorithm>

#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/guild/DataGuild_Guild_Tower_EnchantCost.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaText.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/guildwar/towers/SlotGuildTowerCard.h"
#include "modes/versus/Showing.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/requests/GuildWar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Tower);

void KxGamePopup_GuildPVP_Tower::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, cardTemplate, listPanel, maxLevelDisable, levelText, nextLevelText, costText, guildPointText, typeIcon,
         levelUpButton, confirmButton);
  CALLS(f, OnButtonLevelUp, OnButtonDeckOK, OnButtonClose);
}

void KxGamePopup_GuildPVP_Tower::OnButtonLevelUp() {
  constexpr std::int32_t slot = 1;  // also for the attack tower
  if (!parmTowerData || !selected_) return;
  const std::int32_t type = parmTowerData->nGuildTower_Type;
  // The two types have different times: a defence tower rises only in READY, an attack tower only
  // in WAR.
  if (type == GuildWar::DefenceTower && GuildWar::Status() != READY)
    return Dialogs::ShowMessage(WarText::onlyBeforeWar);
  if (type == GuildWar::AttackTower && GuildWar::Status() != WAR) return Dialogs::ShowMessage(WarText::onlyInWar);
  // None ends the press without a message; ShowCardUpdate turns the button off in that case too.
  const std::optional<std::int32_t> cost = Cost();
  if (!cost) return;
  // Points equal to the cost are enough: with 300 points and a cost of 300 the request goes out.
  if (UserData::myUserInfo->MyPoint_Guild() < *cost)
    return Dialogs::ShowMessage(
        ResManagerMessage::GetMsg(ArenaText::notEnough, ResManagerMessage::GetMsg(WarText::guildPoints)));
  const GuildPVPUserData& member = *parmTowerData->choiceGuildPVPUserData;
  // Neither the level nor the points change here. HandleEventManagerCheckPacketResponse takes over
  // the level when the answer arrives.
  Net::SendPacket_GuildPVPTowerLevelUp(member.nGuildSN, member.nGuildWarKey, type, slot);
}

void KxGamePopup_GuildPVP_Tower::OnButtonDeckOK() {
  // Written before the popup closes, so that the opener finds it. 0 stands for no choice, and
  // GuildPvpTowerList then keeps its tower.
  if (parmTowerData) parmTowerData->saveDeckHSN = selected_ ? selected_->slotShowData->towerHSN : 0;
  CloseThis();
}

void KxGamePopup_GuildPVP_Tower::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value::List given = Versus::Arguments(data, 3);
  parmTowerData = Versus::RecordOf<ShowTowerData>(this, data);
  isUpgradeMode = given[2].Flag();
  // MakeTowerData appends to the list and selects a card only while none is selected, so whatever
  // an earlier opening left must go first.
  selected_ = nullptr;
  listGuildTowerCard.clear();
  listPanel->DestroyChildren();
  SetUI_ActiveSelf(levelUpButton, isUpgradeMode);
  SetUI_ActiveSelf(confirmButton, !isUpgradeMode);
  if (!parmTowerData) return;
  // A level of 0 counts as 1, and the record itself is corrected, so the cards and the texts
  // agree.
  parmTowerData->nGuildTower_Level = std::max(parmTowerData->nGuildTower_Level, 1);
  const auto places = given[1].As<std::vector<stGuildPVPDeck>>();
  MakeTowerData(places ? *places : std::vector<stGuildPVPDeck>());
  ShowCardUpdate();
}

void KxGamePopup_GuildPVP_Tower::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_GuildPVP_Tower::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_GuildPVP_Tower::MakeTowerData(const std::vector<stGuildPVPDeck>& places) {
  for (const auto& [index, row] : DataGuild_Guild_Tower::Instance()->GetResEnumerator()) {
    const auto& tower = row->excelData;
    // A row gets a card only if it is of the asked type and names an illustration.
    if (tower.guildtower_type != parmTowerData->nGuildTower_Type || tower.guildtower_illust.empty()) continue;
    SlotGuildTowerCard* card = Versus::AddCard(listPanel, cardTemplate.Get());
    card->SetCardData(index, parmTowerData->nGuildTower_Level);
    // The card doesn't pass on clicks while it is disabled, so a barred tower can't become
    // selected_ this way.
    card->slotClickHandler = [this, card] {
      selected_ = card;
      ShowCardUpdate();
    };
    // When raising, placed towers aren't barred, because the level counts for the whole type.
    // SetButtonDisable uses an object that IsDisabled doesn't look at, so a card can still become
    // the selection that Cost needs.
    if (isUpgradeMode)
      card->SetButtonDisable();
    else
      card->SetCardDisable(std::ranges::any_of(places, [&tower](const stGuildPVPDeck& place) {
        return place.Unit() && place.Unit()->HeroID == tower.guildtower_heroid;
      }));
    // The first card that isn't barred is selected. If all are barred, selected_ stays none and
    // the confirm button can't be pressed.
    if (!selected_ && !card->IsDisabled()) selected_ = card;
    listGuildTowerCard.push_back(card);
  }
}

std::optional<std::int32_t> KxGamePopup_GuildPVP_Tower::Cost() const {
  // The next skill is looked up from the present one, so where heroSkillAfter exists,
  // heroSkillBefore does too and can be read below without a test.
  if (!selected_ || !selected_->slotShowData->heroSkillAfter) return {};
  // The price goes by the skill's own level before the rise: a skill of level 3 looks up row 3. A
  // level without a row gives none, just as the highest level does.
  const auto price = DataGuild_Guild_Tower_EnchantCost::Instance()->GetResource(
      selected_->slotShowData->heroSkillBefore->excelData.skill_lv);
  return price ? std::optional(price->excelData.guildtower_enchant_cost) : std::nullopt;
}

// Reads parmTowerData without a test, so callers must make sure that there is one.
void KxGamePopup_GuildPVP_Tower::ShowCardUpdate() {
  const std::int32_t level = parmTowerData->nGuildTower_Level;
  const std::optional<std::int32_t> cost = Cost();
  SetUI_Text(levelText, ResManagerMessage::GetMsg(WarText::level, level));
  SetUI_Text(nextLevelText, ResManagerMessage::GetMsg(WarText::levelAndName, std::int64_t{level} + 1, ""));
  SetUI_ImageEnabled(typeIcon, ResManager::GetResSprite(parmTowerData->nGuildTower_Type == GuildWar::DefenceTower
                                                            ? "guildwar_title_i_ally2"
                                                            : "guildwar_title_i_ally"));
  // When raising, no card is marked as chosen, although selected_ is set: the rise concerns them
  // all.
  for (SlotGuildTowerCard* card : listGuildTowerCard) card->SetChosen(!isUpgradeMode && card == selected_.Get());
  SetUI_TextNumber(costText, cost.value_or(0));
  SetUI_TextNumber(guildPointText, UserData::myUserInfo->MyPoint_Guild());
  // Active while a further level has a price, so it disappears as soon as Cost gives none.
  SetUI_ActiveSelf(maxLevelDisable, cost.has_value());
  SetUI_ButtonInteractable(levelUpButton, cost.has_value());
  SetUI_ButtonInteractable(confirmButton, selected_.Get() != nullptr);
}

void KxGamePopup_GuildPVP_Tower::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                       const Value::List& params) {
  // The answer carries the tower's type, its slot and the member's record, in that order.
  if (packet != PacketProtocol::IC_GuildPVP_Tower_LevelUp || params.size() < 3 || !parmTowerData) return;
  const std::int32_t type = params[0].Int(), slot = params[1].Int();
  const auto member = params[2].As<GuildPVPUserData>();
  // A reference into the shared record: assigning to it changes the level that ShowCardUpdate and
  // the opener see. If neither case below applies, the level stays as it was.
  std::int32_t& level = parmTowerData->nGuildTower_Level;
  if (type == GuildWar::AttackTower) level = member->nAttackTowerLevel;
  if (type == GuildWar::DefenceTower && (slot == 1 || slot == 2)) level = member->nTowerLevel1;
  parmTowerData->saveLevel = level;
  // This comes before the redraw because SetTowerLevel gives each card new skill rows, and Cost
  // reads those of the selected card. In the other order the old price would be shown.
  for (SlotGuildTowerCard* card : listGuildTowerCard) card->SetTowerLevel(level);
  ShowCardUpdate();
}
