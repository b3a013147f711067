/*
 * Shows one guild war as a row of member cards, one side at a time, with the phase, a countdown
 * and the two guild banners around it. Every frame asks for the status again, and a change goes
 * through ChangeStatus, which redraws phase, banners, cards and score board. Three kinds of reply
 * packet lead to the same redraw. MakeGuildData fills the cards and sets nCountGuildCard and
 * focusIdx, which ChangeScrollSize then needs for the layout. A tap on a card ends in a request
 * for that member's details, or in the question about an interrupted attack.
 */
#include "modes/guildwar/lobby/KxGameScreen_GuildPVP_Lobby.h"

#include <algorithm>
#include <array>
#include <utility>

#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_War_MapTheme.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "engine/device/Sound.h"
#include "engine/drawing/FrameParts.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildWar.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/OutPacket.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;
using UtilFunction::GetRemainTimeNumberStr, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonImage,
    UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_GuildPVP_Lobby);

namespace {
/// That of the enemy's place, from 1.
void ChooseLandscape(std::int32_t place) {
  // A place without a theme entry selects index 0, so the theme of an earlier target does not stay
  // behind in the shared stage info.
  const auto theme = DataGuild_Guild_War_MapTheme::Instance()->GetResource(place);
  PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex = theme ? theme->excelData.guildwar_maptheme_index : 0;
}
}  // namespace

void KxGameScreen_GuildPVP_Lobby::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, banners, listWorldPos, listWarWount, cardTemplate, cardScroll, waitTimePanel, centerBG1, centerBG2,
         centerBG3, attacksPanel, allyBG, enemyBG, defenseButton, reportButton);
  FIELDS(f, autoButton, autoEffect, resultPanel, resultEffectPanel, sideButton, waitTimeText, statusText,
         allKillRewardText, damagePercentText, damagePointText, breakPointText, guildPointText, sideAnimator,
         pointResultAnimator, tapText);
  CALLS(f, OnClick_ButtonSlotType, OnClick_ButtonDefense, OnClick_ButtonReport, OnClick_ButtonGuildInfo,
        OnButtonGameDesc, OnClickAuto, OnClick_ButtonStart, OnClick_ScoreBar, OnClick_ButtonResult);
}

void KxGameScreen_GuildPVP_Lobby::GuildBanner::Describe(Fields& f) {
  FIELDS(f, guildName, enterCount, totalText, toolTipText, emblem, emblemEffect, scoreBar, barEffect, toolTip);
}

void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonSlotType() {
  constexpr float shown = 1;
  // Before the war the phase opens with the allies and there is nothing to switch to; from WAR on
  // worldWarSlotType is Enemies and the switch works in both directions.
  if (worldWarSlotType == GuildWar::Allies) return;
  MakeGuildData(currentWarSlotType == GuildWar::Allies ? GuildWar::Enemies : GuildWar::Allies);
  SetUI_ActiveSelf(sideAnimator, true);
  // MakeGuildData has already moved currentWarSlotType to the new side, so the animation is picked
  // for the side now on view, not the one just left.
  sideAnimator->Play(currentWarSlotType == GuildWar::Enemies ? "UIFX_GuildPvPLobby_E" : "UIFX_GuildPvPLobby_A");
  // Drops the hiding still pending from an earlier tap. With taps at 0 and 0.6 seconds, the first
  // timer would otherwise hide the second animation at 1.0, after 0.4 seconds instead of a full
  // one.
  CancelLater("side");
  CallLater("side", shown, [this] { SetUI_ActiveSelf(sideAnimator, false); });
}

void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonDefense() { GuildWar::OpenOwnDefence(); }

void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonReport() {
  // The guild and war keys are those of the player's own guild whichever side is on view; the side
  // goes along as a separate argument.
  const GuildPVPGuildData& guild = GuildWar::GuildOf(GuildWar::Allies);
  if (!Net::SendPacket_GuildPVPBattleRecord(currentWarSlotType, guild.nGuildSN, guild.nGuildWarKey, false))
    Screens::PopUp("KxGamePopup_GuildPVP_BattleReport", Value::List{currentWarSlotType});
}

void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonGuildInfo(std::int32_t side) {
  Net::SendPacket_GuildInfo(GuildWar::GuildOf(side).nGuildSN, GuildRules::ShowInfo);
}

void KxGameScreen_GuildPVP_Lobby::OnButtonGameDesc() { ModeScreens::ShowHelp(WarText::rulesTitle, WarText::rules); }

void KxGameScreen_GuildPVP_Lobby::OnClickAuto() { GuildWar::ToggleAutoMatching(); }

void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonStart() {
  Sound::Play("CLICK_dungeon");
  ModeScreens::OpenStart(StageIndex::guildWar, 0);
}

void KxGameScreen_GuildPVP_Lobby::OnSet(const Value& data) {
  RvController::OnSet(data);
  CheckInterruptedAttack();
}

void KxGameScreen_GuildPVP_Lobby::OnCreate() {
  RvController::OnCreate();
  // Cards are added in the order of listWorldPos, so one index means the same slot in
  // listWorldPos, in listSelectWorldCard and in the member list. MakeGuildData, RecommendTarget
  // and ChangeScrollSize rely on that.
  for (Object* place : listWorldPos) {
    SelectGuildPVPCard* card = Versus::AddCard(place, cardTemplate.Get());
    card->slotClickHandler = [this](const auto& member) { CallbackClickItem(member); };
    listSelectWorldCard.push_back(card);
  }
  UtilEventManager::checkPacketResponse.Add(this, &KxGameScreen_GuildPVP_Lobby::HandleEventManagerCheckPacketResponse);
}

void KxGameScreen_GuildPVP_Lobby::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGameScreen_GuildPVP_Lobby::HandleManagerCheckEventGuild);
  Versus::Announce(this);
  // Makes the next OnFrame lay out the row even if the width of the view has not changed.
  isUpdate = true;
  // Before the first frame this is skipped, since the first ChangeStatus shows the score board
  // itself.
  if (isFindObjects) ShowScoreBoard();  // what showed it may have been cut short
}

void KxGameScreen_GuildPVP_Lobby::OnFrame() {
  // The exchange returns false just once, so the first frame passes isFirst as true and later
  // frames pass false.
  ShowTimer(!std::exchange(isFindObjects, true));
  // The exchange stands first so that the flag is cleared whatever the width says.
  // ChangeScrollSize stores the width it used, so a resized view causes one new layout and not one
  // per frame.
  if (std::exchange(isUpdate, false) || scrollCanvasWidth != cardScroll->object->Size().x) ChangeScrollSize();
}

void KxGameScreen_GuildPVP_Lobby::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                        const Value::List&) {
  constexpr std::array redrawn = {PacketProtocol::IC_GuildPVP_SyncData, PacketProtocol::IC_EnterGuildPVP,
                                  PacketProtocol::IC_GuildPVP_CancelCrash};
  // Replies that arrive before the first frame can be ignored, because that frame draws everything
  // from the current records.
  if (!isFindObjects || std::ranges::count(redrawn, packet) == 0) return;
  ChangeStatus(GuildWar::Status(), false);
  // ChangeStatus leaves the cards alone while the status stays the same, yet the reply may have
  // changed the members, so they are filled again here. The row goes back to the side the phase
  // opens with.
  MakeGuildData(worldWarSlotType);
}

void KxGameScreen_GuildPVP_Lobby::HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&) {
  if (packet == PacketProtocol::IC_GuildPVP_Auto) ShowAuto();
}

void KxGameScreen_GuildPVP_Lobby::ShowTimer(bool isFirst) {
  std::int32_t left = 0;
  const _tagGUILDPVPSTATUS status = GuildWar::Status(&left);
  // The isFirst test is needed because the field starts as WAIT: a lobby opened during WAIT would
  // see no difference and never be drawn.
  if (isFirst || status != eGuildPVPStatus) ChangeStatus(status, isFirst);
  SetUI_Text(waitTimeText, GetRemainTimeNumberStr(left));
}

void KxGameScreen_GuildPVP_Lobby::ChangeStatus(_tagGUILDPVPSTATUS status, bool isFirst) {
  // The new status is stored before anything is drawn, as ShowPhase, MakeGuildData and
  // ShowScoreBoard read the field and not the parameter.
  const bool isChanged = std::exchange(eGuildPVPStatus, status) != status;
  ShowPhase();
  // The toast is for a player who watches the war begin; one who enters a war already under way
  // has isFirst set and does not get it.
  if (isChanged && !isFirst && status == WAR) Dialogs::ShowToast(WarText::warBegins);
  // These two changes of phase ask the server for the war again. When the reply reaches the packet
  // handler the status is normally unchanged, so isChanged is false and no further request
  // follows.
  if (isChanged && !isFirst && (status == WAR || status == WAR_CALCULATE_WAIT))
    Net::SendPacketInTurn(Net::Request(PacketProtocol::CI_EnterGuildPVP));
  for (const std::int32_t side : {GuildWar::Allies, GuildWar::Enemies}) {
    const GuildPVPGuildData& guild = GuildWar::GuildOf(side);
    SetUI_Text(banners[side].guildName, guild.sGuildName);
    SetUI_TextNumber(banners[side].enterCount, guild.nEnterUserCount);
    Versus::ShowEmblem(banners[side].emblem, guild.nGuildEmblemType);
    Versus::ShowEmblem(banners[side].emblemEffect, guild.nGuildEmblemType);
  }
  // The assignment also sets the side that the sideways button and later replies go by. It is
  // skipped while the status stays the same, so a plain refresh does not reset it here.
  if (isChanged || isFirst) MakeGuildData(worldWarSlotType = status >= WAR ? GuildWar::Enemies : GuildWar::Allies);
  // Comes after MakeGuildData, which may leave a text in crushText_ for the popup routine that the
  // score board starts.
  ShowScoreBoard();
}

void KxGameScreen_GuildPVP_Lobby::ShowPhase() {
  // In the order of the statuses from READY on, because the lookup below uses status - READY:
  // READY takes entry 0. A status added among them needs its text at the same position.
  constexpr std::int32_t texts[] = {WarText::phaseReady, WarText::phaseSetting, WarText::phaseWar,
                                    WarText::phaseCounting, WarText::phaseOver};
  const _tagGUILDPVPSTATUS status = eGuildPVPStatus;
  SetUI_ActiveSelf(waitTimePanel, status >= READY);
  SetUI_ActiveSelf(reportButton, status >= WAR);
  SetUI_ActiveSelf(centerBG1, status == READY || status == WAR_SETTING);
  SetUI_ActiveSelf(centerBG2, status == WAR);
  SetUI_ActiveSelf(centerBG3, status > WAR);
  // The test keeps statuses below READY away from the array, where their index would be negative.
  SetUI_Text(statusText, status >= READY ? ResManagerMessage::GetMsg(texts[status - READY]) : "");
  SetUI_ActiveSelf(attacksPanel, status == WAR);
  for (std::int32_t i = 0; i < std::ssize(listWarWount); ++i) {
    // Two counts work on the same marks. With a configured count of 3 and an nGuildPVPAttackCount
    // of 1, three marks are shown and the first has its child switched on.
    SetUI_ActiveSelf(listWarWount[i], i < DataMain_Config::GetConfigInt("c_guildwar_attackcount"));
    SetUI_ActiveSelf(listWarWount[i]->Child(0), i < UserData::sMyGuildPVPUserData->nGuildPVPAttackCount);
  }
}

void KxGameScreen_GuildPVP_Lobby::MakeGuildData(std::int32_t side) {
  const auto& members = GuildWar::MembersOf(side).Datas;
  const bool showsEnemies = side == GuildWar::Enemies;
  currentWarSlotType = side;
  // Limited by both lists: 12 members on 30 cards give 12, and 40 members on 30 cards give 30, so
  // neither is indexed past its end.
  nCountGuildCard = static_cast<std::int32_t>(std::min(members.size(), listSelectWorldCard.size()));
  for (std::int32_t i = 0; i < std::ssize(listSelectWorldCard); ++i) {
    using Shown = SelectGuildPVPCard::SelectGuildWorldShowData;
    // Places count from 1, so member 0 stands at place 1. Cards beyond the count get null and hide
    // themselves, which clears what a longer side left there.
    listSelectWorldCard[i]->SetCardData(i < nCountGuildCard ? Make<Shown>(Shown{*members[i], side, i + 1, false})
                                                            : nullptr);
  }
  focusIdx = -1;
  // Must follow the loop, since the mark is written into the data that the cards have just
  // received. Without it focusIdx stays -1 and the row begins at its start.
  if (eGuildPVPStatus == WAR && showsEnemies) RecommendTarget();

  SetUI_ActiveSelf(defenseButton, worldWarSlotType == GuildWar::Allies && eGuildPVPStatus != WAR_SETTING);
  SetUI_ActiveSelf(sideButton, worldWarSlotType != GuildWar::Allies);
  // Text and picture name the side that a tap leads to, not the one on view.
  SetUI_ButtonText(sideButton, ResManagerMessage::GetMsg(showsEnemies ? WarText::showAllies : WarText::showEnemies));
  SetUI_ButtonImage(sideButton, ResManager::GetResSprite(showsEnemies ? "bt_guildwar_ally" : "bt_guildwar_enemy"));
  SetUI_ActiveSelf(allyBG, !showsEnemies);
  SetUI_ActiveSelf(enemyBG, showsEnemies);
  ChangeScrollSize();
  ShowAllKillReward();
  ShowAuto();
}

void KxGameScreen_GuildPVP_Lobby::RecommendTarget() {
  const auto me = GuildWar::MembersOf(GuildWar::Allies).GetData(UserData::sCharacterData->CSN);
  // Without an own entry or own power there is nothing to compare the enemies with, so no card is
  // marked or brought to the middle.
  if (!me || me->nTotalPower < 1) return;
  const GuildWar::Recommendation target =
      GuildWar::RecommendTarget(GuildWar::MembersOf(GuildWar::Enemies), nCountGuildCard, me->nTotalPower);
  // The index is kept even when the target is not marked: the row then still moves to it, but its
  // card carries no recommendation.
  focusIdx = target.index;
  if (target.isMarked) listSelectWorldCard[focusIdx]->SetRecommendSlot();
}

void KxGameScreen_GuildPVP_Lobby::ChangeScrollSize() {
  constexpr float inset = 60, margin = 100;
  const float view = scrollCanvasWidth = cardScroll->object->Size().x;
  // An empty side would give index -1, so the first place stands in for the last one. There must
  // be at least one place.
  const Object* last = listWorldPos[std::max(nCountGuildCard - 1, 0)];
  const float first = listWorldPos[0]->AnchoredPosition().x,
              taken = last->AnchoredPosition().x + last->Size().x - first;
  // With a view of 1000 and a row 740 wide, 60 + 740 + 100 = 900 fits: the row is centred from 130
  // and the content is 1000 long. A row of 1540 needs 1700, so it starts at 60 and scrolls.
  const bool isAllInView = inset + taken + margin <= view;
  const float start = isAllInView ? (view - taken) / 2 : inset, length = isAllInView ? view : inset + taken + margin;
  // Moves by the difference from the present start, so a repeated call with the same sizes moves
  // nothing. The focus is measured after this, at its new position.
  for (Object* place : listWorldPos) place->SetAnchoredPosition(place->AnchoredPosition() + Vec2(start - first, 0));
  const Object* focus = focusIdx >= 0 ? listWorldPos[focusIdx].Get() : nullptr;
  const float middle = focus ? focus->AnchoredPosition().x + focus->Size().x / 2 : 0;
  Object* content = cardScroll->Content();
  content->SetWidth(length);
  // In a view of 1000 with content of 1700, a focus centred at 830 gives 830 - 500 = 330, so the
  // content moves to -330. The clamp keeps it between 0 and 700; without a focus it gives 0. The
  // length is never below the view, so the bounds stay in order.
  content->SetAnchoredPosition({-std::clamp(middle - view / 2, 0.0f, length - view), content->AnchoredPosition().y});
}

void KxGameScreen_GuildPVP_Lobby::ShowAuto() {
  SetUI_ActiveSelf(autoEffect, UserData::sGuildData->GuildPVPAuto >= 1);
  SetUI_ActiveSelf(autoButton, GuildRules::HasAuthority());
}

void KxGameScreen_GuildPVP_Lobby::CallbackClickItem(const SelectGuildPVPCard::SelectGuildWorldShowData& member) {
  if (member.nCSN == 0) return;
  if (eGuildPVPStatus < READY) return Dialogs::ShowMessage(WarText::noWar);
  const GuildPVPGuildData& own = GuildWar::GuildOf(GuildWar::Allies);
  // The own side needs no landscape and no check for a held attack, so it is answered before both.
  if (member.warSlotType == GuildWar::Allies)
    return Net::SendPacket_GuildPVPDetailUserInfo(own.nGuildSN, own.nGuildWarKey, member.nCSN, eGuildPVPStatus, true);
  // His own attack holds this one: there he goes on, or gives up, before he can begin another.
  if (const auto held = GuildWar::TargetToResume(); held && held->nCSN == member.nCSN) return CheckInterruptedAttack();
  ChooseLandscape(member.warSlotNumber);
  Net::SendPacket_GuildPVPDetailUserInfo(member.nGuildSN, member.nGuildKey, member.nCSN, eGuildPVPStatus, false);
}

void KxGameScreen_GuildPVP_Lobby::CheckInterruptedAttack() {
  const Ptr<GuildPVPSimpleUserData> target = GuildWar::TargetToResume();
  if (!target) return;
  constexpr std::int32_t resumed = 1;
  const auto& enemies = GuildWar::MembersOf(GuildWar::Enemies).Datas;
  // The search compares pointers, so the target has to be the very object in the enemy list. Found
  // at index 4, it gives place 5.
  ChooseLandscape(static_cast<std::int32_t>(std::ranges::find(enemies, target) - enemies.begin()) + 1);
  const LastBattleData& battle = *UserData::sLastBattleData;
  // Both packets are built before the dialog opens, and the lambdas hold them, since this method
  // has returned long before the player answers.
  const auto resume = Make<OutPacket>(
      Net::Request(PacketProtocol::CI_Guild_PVP_Start, target->nCSN, *battle.sLastDeckData, battle.DungeonSN, resumed));
  const auto giveUp = Make<OutPacket>(
      Net::Request(PacketProtocol::CI_GuildPVP_CancelCrash, target->nCSN, target->nGuildSN, target->nGuildKey));
  // The back key only puts it off: the war asks again.
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel,
                                                             ResManagerMessage::GetMsg(WarText::resume),
                                                             Dialogs::CloseThenOnce([resume] { Settle(*resume); }),
                                                             Dialogs::CloseThenOnce([giveUp] { Settle(*giveUp); }),
                                                             Dialogs::CloseThenOnce([] {})));
}

void KxGameScreen_GuildPVP_Lobby::Settle(const OutPacket& request) {
  // When the send fails the record of the battle is kept, so the choice is not lost and can be
  // offered again.
  if (Net::SendPacket(request)) UserData::sLastBattleData->ClearData();
}
