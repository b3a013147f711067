/*
 * Shows one member of a guild war with his line-up, the attacks on record and the points for
 * defeating him, and leads on to an attack or to a defence screen. The member is read from
 * UserData::sSelectGuildPVPUserData, which has to be set before the popup opens and is read again
 * by the buttons. The payload adds only the phase and the member's heroes. DrawItem fills the
 * popup and picks the button, while ShowLineUp turns the deck into cards.
 */
#include "modes/guildwar/lobby/KxGamePopup_GuildPVP_Attack.h"

#include <cstdint>
#include <string>

#include "cards/hero/SlotHeroCard.h"
#include "core/Helpers.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/guildwar/lobby/SlotGuildPVPRecordCard.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::PlainText, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Attack);

void KxGamePopup_GuildPVP_Attack::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listOtherHeroCard, m_SlotGuildPVPRecordCard, m_ItemList, m_EmptyMessage, m_RewardPanel, m_AttackBtn,
         m_DeckBtn, m_MyDeckBtn, m_NameText, m_GetScoreText);
  CALLS(f, OnButtonAttack, OnButtonDeck, OnButtonMyDeck, OnButtonCancel);
}

void KxGamePopup_GuildPVP_Attack::OnButtonAttack() {
  // An empty text means that the attack is allowed. Otherwise the popup stays open behind the
  // message.
  const std::string refusal = GuildWar::RefusalOfAttack(*UserData::sSelectGuildPVPUserData);
  if (!refusal.empty()) return Dialogs::ShowMessage(refusal);
  CloseThis();
  ModeScreens::OpenStart(StageIndex::guildWar, 0);
}

void KxGamePopup_GuildPVP_Attack::OnButtonDeck() {
  CloseThis();
  // The order is the one that the defence screen's OnSet reads: record, heroes, phase. Since a
  // record is given, that screen only shows the line-up.
  Screens::AddScreen("KxGameScreen_GuildPVP_Defense",
                     Value::List{UserData::sSelectGuildPVPUserData.Get(), m_mHeroBestDatas, eGuildPVPStats});
}

void KxGamePopup_GuildPVP_Attack::OnButtonMyDeck() {
  CloseThis();
  GuildWar::OpenOwnDefence();
}

void KxGamePopup_GuildPVP_Attack::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value::List given = Versus::Arguments(data, 2);
  eGuildPVPStats = given[0].Enum(WAIT);
  m_mHeroBestDatas = given[1].Is<HeroDatas>() ? given[1].As<HeroDatas>() : Make<HeroDatas>();
  DrawItem(*UserData::sSelectGuildPVPUserData);
}

void KxGamePopup_GuildPVP_Attack::DrawItem(const GuildPVPUserData& member) {
  // The test for a positive nCSN keeps a blank record from passing as the player's own.
  const bool isMe = member.nCSN > 0 && member.nCSN == UserData::sCharacterData->CSN,
             isEnemy = member.nGuildSN != UserData::sCharacterData->GuildSN;
  const bool mayPlace = isMe && eGuildPVPStats == READY;
  const std::int32_t points = GuildWar::PointsForDefeating(member);
  SetUI_Text(m_NameText, ResManagerMessage::GetMsg(isMe ? WarText::ownPlayer : WarText::otherPlayer,
                                                   DataMain_PlayerLv::Instance()->GetPlayerExpLevel(member.nMainExp),
                                                   PlainText(member.sUserName)));
  // Picks the deck by the same phases as the defence screen does when it only shows, so both
  // present the same line-up.
  ShowLineUp(member, *member.mGuildPVPDeckData->GetData(eGuildPVPStats == READY || eGuildPVPStats == WAR_SETTING
                                                            ? DeckKey::warDefence
                                                            : DeckKey::fixedWarDefence));
  m_ItemList->DestroyChildren();
  for (const auto& attack : UserData::lGuildPVPUserResultDatas->Datas)
    Versus::AddCard(m_ItemList, m_SlotGuildPVPRecordCard.Get())->SetCardData(*attack);
  // Counted after the cards have been added, so the message appears only when there was no attack
  // to list.
  SetUI_ActiveSelf(m_EmptyMessage, m_ItemList->ChildCount() == 0);
  SetUI_TextNumber(m_GetScoreText, points);
  SetUI_ActiveSelf(m_RewardPanel, points > 0);
  // Just one of the three buttons shows: attack for another guild's member, the own defence for
  // the player himself in READY, and the view of the deck for the rest of the guild or in other
  // phases.
  SetUI_ActiveSelf(m_AttackBtn, isEnemy);
  SetUI_ActiveSelf(m_MyDeckBtn, !isEnemy && mayPlace);
  SetUI_ActiveSelf(m_DeckBtn, !isEnemy && !mayPlace);
}

void KxGamePopup_GuildPVP_Attack::ShowLineUp(const GuildPVPUserData& member, const GuildPVPDeckData& deck) {
  // Runs on through both loops: heroes take the first cards and towers the ones after them. With
  // five hero slots, the first tower gets card 5, so listOtherHeroCard must have a card for each
  // slot of both kinds.
  std::size_t card = 0;
  for (const std::int32_t hsn : deck.aSlotHeroHSN) {
    const auto state = member.sHeroData->GetData(hsn);
    // A hero without a state, or whose state has no HSN, gets an empty card, but the card still
    // counts, so the later ones keep their position.
    ShowUnit(*listOtherHeroCard[card++], state && state->nHSN > 0 ? Make<HeroShowData>(state->sHeroData) : nullptr,
             state);
  }
  for (std::size_t slot = 0; slot < deck.aSlotTowerID.size(); ++slot) {
    const auto tower = TowerAsHero(deck.aSlotTowerID[slot], member.nTowerLevel1);
    // Towers have no entry in sHeroData, so a state is made up for them from the HP in the
    // member's record; the first slot takes nTowerHP1, a later one nTowerHP2.
    const auto state = Make<GuildPVPHeroData>();
    state->nRemainHP = slot == 0 ? member.nTowerHP1 : member.nTowerHP2;
    if (tower) state->sHeroData->HeroID = tower->HeroID;
    ShowUnit(*listOtherHeroCard[card++], tower, state);
  }
}

void KxGamePopup_GuildPVP_Attack::ShowUnit(SlotHeroCard& card, const Ptr<HeroShowData>& unit,
                                           const Ptr<GuildPVPHeroData>& state) {
  if (unit) {
    // Set before SetCardData, so the card already finds the mode and the state on the unit when it
    // gets it.
    unit->eAreaModeType = AreaModeType::Guild_PVP_Dungeon;
    unit->guildPvpHeroData = state;
    unit->isPassDisable = true;
  }
  card.slotClickHandler = OnClickHeroHandler;
  card.SetCardData(unit, false);
}

void KxGamePopup_GuildPVP_Attack::OnClickHeroHandler(const Ptr<HeroShowData>& unit) {
  if (unit->heroBaseData)
    Screens::PopUp(unit->typeHeroTower > 0 ? "KxGamePopup_Guild_TowerInfo" : "KxGamePopup_HeroInfo_Detail01",
                   Value::List{unit});
}
