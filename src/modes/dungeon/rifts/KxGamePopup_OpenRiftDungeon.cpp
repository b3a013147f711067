/*
 * Shows a rift popup, leads the player on to the rift or to a friend request, and counts down to
 * the closing time. OnSet reads the payload and DrawUI fills the widgets, posting a chat notice if
 * the rift was just opened and is to be told. ButtonOffer chooses the button's text from the same
 * flags that OnClickRiftDungeon branches on, so the two have to change together. OnFrame refreshes
 * the countdown and, during repeated battles, closes the popup by itself.
 */
#include "modes/dungeon/rifts/KxGamePopup_OpenRiftDungeon.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/Helpers.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Rifts.h"
#include "net/requests/Friend.h"
#include "net/requests/Stage.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_OpenRiftDungeon);

void KxGamePopup_OpenRiftDungeon::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, MainTitleText, BottomEnterText, ItemDesc, TimeText, FinderName, DungeonName, DungeonDesc, HeroName,
         BtnText);
  FIELDS(f, TimeIcon, star, heroClass, heroElenemt, BtnLine, DungeonInfoPanel, heroSkillInfoPanel, heroSkeloBase,
         panelBuff, effectBuff, sSlotItemCard, skillList, MoveBtn);
  CALLS(f, OnClickRiftDungeon, FinishScene);
}

void KxGamePopup_OpenRiftDungeon::OnSet(const Value& data) {
  RvController::OnSet(data);
  // The values are read by position, so this chain has to keep the order of the payload.
  PayloadReader(
      this, data)(m_nAreaIndex)(m_nFinderCSN)(m_sFinderName)(m_nRID)(m_nTime)(m_bOpenRift)(m_bBroadCast)(m_bUseItem);
  // Needs m_bOpenRift from the payload, so it has to follow the reader. The clock is reset with
  // it, which gives every new payload its full time on screen.
  m_bAutoCloseMode = m_bOpenRift && StageRules::IsRepeating();
  m_nDeltaTime = 0;
  DrawUI();
}

void KxGamePopup_OpenRiftDungeon::DrawUI() {
  const auto area = DataStage_AreaBase::Instance()->GetResource(m_nAreaIndex);
  const auto stage = area ? DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage) : nullptr;
  // A guide is looked up only when area and stage exist, so the single test below vouches for all
  // three. Without them the popup closes before it plays a sound or writes to the chat.
  const auto guide = stage ? DataHero_HeroBase::Instance()->GetResource(area->excelData.rift_join_guide_id) : nullptr;
  if (!guide) return FinishScene();
  Sound::Play(m_nAreaIndex == AreaIndex::santa ? "POPUP_open_santa" : "Ancient_popup_select");
  // Kept for GoToRift, which passes it on as the selected stage.
  m_nStageIndex = area->excelData.start_stage;
  // Only a rift that was just opened is announced. A popup opened from such a notice has
  // m_bOpenRift false and so doesn't post it again.
  if (m_bOpenRift && m_bBroadCast) Announce(guide->excelData.id);

  UtilFunction::SetUI_Text(MainTitleText, ResManagerMessage::GetMsg(m_nFinderCSN != 0 ? StageMessage::riftFound
                                                                                      : StageMessage::guildRiftFound));
  UtilFunction::SetUI_Text(BottomEnterText, ResManagerMessage::GetMsg(m_nFinderCSN != 0 ? StageMessage::riftForFriends
                                                                                        : StageMessage::riftForGuild));
  // The name appears only for a rift that was told to the player and has a finder; a guild's rift,
  // with CSN 0, goes without.
  UtilFunction::SetUI_ActiveSelf(FinderName, m_nFinderCSN > 0 && !m_bOpenRift);
  UtilFunction::SetUI_Text(FinderName,
                           ResManagerMessage::GetMsg(StageMessage::foundBy, UtilFunction::PlainText(m_sFinderName)));
  const std::int32_t reward = stage->lStageRewardID[0];
  // ShowItem has to succeed before the item's row is read for its name; otherwise the line is left
  // blank.
  UtilFunction::SetUI_Text(
      ItemDesc, ModeScreens::ShowItem(sSlotItemCard, reward)
                    ? ResManagerMessage::GetMsg(StageMessage::riftYields,
                                                DataItem_Item::Instance()->GetResource(reward)->excelData.name)
                    : "");
  UtilFunction::FindHeroSkelo(heroSkeloBase, guide->excelData.id);

  const bool showsGuide = area->excelData.rift_hero_ui_on > 0;
  UtilFunction::SetUI_ActiveSelf(heroSkillInfoPanel, showsGuide);
  UtilFunction::SetUI_ActiveSelf(DungeonInfoPanel, !showsGuide);
  if (showsGuide) DrawGuide(*guide);
  UtilFunction::SetUI_Text(DungeonName, area->excelData.areaname);
  if (const auto dungeon = DataStage_Difficulty::Instance()->GetResource(m_nAreaIndex))
    UtilFunction::SetUI_Text(DungeonDesc, dungeon->excelData.difficulty_desc);
  // The order matters: the offer is set first, and DrawCountdown then replaces it if the time is
  // already up. The other way round, an expired rift would show a live button until the next
  // frame.
  EnableBtn(ButtonOffer(), false);
  DrawCountdown();
}

// A rift with a finder goes to the normal room, a guild's to the guild room. Without a chat
// manager nothing is sent.
void KxGamePopup_OpenRiftDungeon::Announce(std::int32_t guideID) const {
  if (NetworkChatManager* const chat = NetworkChatManager::Instance())
    chat->SendPacket_NoticeMessage(_tagChatType::RiftDungeon,
                                   m_nFinderCSN > 0 ? _tagChatRoomType::Normal : _tagChatRoomType::Guild, m_nAreaIndex,
                                   guideID, m_nTime, "");
}

void KxGamePopup_OpenRiftDungeon::DrawGuide(const DataHero_HeroBaseRow& guide) {
  UtilFunction::SetUI_Text(HeroName, guide.excelData.name);
  UtilFunction::SetUI_ImageSizeEnabled(star, HeroDisplay::Stars(guide.excelData.stargrade, false));
  UtilFunction::SetUI_ImageSizeEnabled(heroClass, HeroDisplay::ClassIcon(guide.excelData));
  UtilFunction::SetUI_ImageSizeEnabled(heroElenemt, HeroDisplay::ElementIcon(guide.excelData));
  Show_Skill(guide);
}

void KxGamePopup_OpenRiftDungeon::Show_Skill(const DataHero_HeroBaseRow& guide) {
  // The lines and the set of their pictures have to be cleared together. If the set kept its
  // entries, the effects of the next guide would be taken for shown and left out.
  panelBuff->DestroyChildren();
  m_mAddBuffEfx.clear();
  for (std::size_t i = 0; i < skillList.size(); ++i) {
    // Cards beyond the guide's skills get id 0 and are hidden: with five cards and three skills,
    // cards 3 and 4 disappear. Skills beyond the number of cards aren't shown.
    const std::int32_t id = i < guide.listSkill.size() ? guide.listSkill[i] : 0;
    const auto skill = id > 0 ? DataHero_SkillBase::Instance()->GetResource(id) : nullptr;
    skillList[i]->isShowLevel = false;
    skillList[i]->SetCardData(skill ? Make<SkillShowData>(id, false, skill) : nullptr, false);
    UtilFunction::SetUI_ActiveSelf(skillList[i], skill != nullptr);
    if (skill) ShowInfoBuff(*skill);
  }
}

void KxGamePopup_OpenRiftDungeon::ShowInfoBuff(const DataHero_SkillBaseRow& skill) {
  for (const auto& action : skill.listSystemEffect) {
    const auto row = DataMain_SystemEffect::Instance()->GetResource(action.sSystemEffect->SystemEffectID);
    // The insertion comes last, so only a usable picture is recorded. When two skills share a
    // picture, the first insertion succeeds and draws a line; the second fails and is skipped.
    if (!row || row->excelData.buff_efx_image.empty() || !m_mAddBuffEfx.insert(row->excelData.buff_efx_image).second)
      continue;
    const auto& effect = row->excelData;
    Object* const line = UtilFunction::AddChild(panelBuff, effectBuff);
    line->SetActive(true);
    UtilFunction::SetUI_ImageEnabled(line->Find("Icon")->Get<Image>(), ResManager::GetResSprite(effect.buff_efx_image));
    UtilFunction::SetUI_Text(line->Find<Text>(), effect.buff_efx_desc_ingame);
    line->Find<bl_ToolTipItem>()->Set_Text(
        ResManagerMessage::GetMsg(StageMessage::nameAndText, effect.buff_efx_desc_ingame, effect.buff_efx_desc));
  }
}

// The cases run from the general to the particular. A guild's rift can only be closed; one just
// opened offers the way there unless it closes by itself or wasn't announced. For a rift that was
// told, the button is live only if the finder is neither the player, nor a friend, nor someone
// already asked.
KxGamePopup_OpenRiftDungeon::Offer KxGamePopup_OpenRiftDungeon::ButtonOffer() const {
  if (m_nFinderCSN < 1) return {StageMessage::close, true};
  if (m_bOpenRift) return {m_bBroadCast && !m_bAutoCloseMode ? StageMessage::goToRift : StageMessage::close, true};
  const auto finder = UserData::dFriendDatas->GetData(m_nFinderCSN);
  if (m_nFinderCSN == UserData::CSN || (finder && finder->Status == _tagFRIENDSTATUS::ACCEPTED))
    return {StageMessage::inProgress, false};
  if (finder && finder->Status == _tagFRIENDSTATUS::WAIT) return {StageMessage::requestSent, false};
  return {StageMessage::addFriend, true};
}

// The offer governs the button, its line and the kind of clock picture, while ended only dims the
// clock and its text. A rift that is still running can therefore have a dead button beside a
// bright timer.
void KxGamePopup_OpenRiftDungeon::EnableBtn(Offer offer, bool ended) {
  constexpr Color grey = Color::Bytes(0x7d8494ff);
  UtilFunction::SetUI_ButtonInteractable(MoveBtn, offer.isEnabled);
  UtilFunction::SetUI_Text(BtnText, ResManagerMessage::GetMsg(offer.message));
  BtnText->SetColor(offer.isEnabled ? Colors::white : grey);
  UtilFunction::SetUI_ImageEnabled(BtnLine, ResManager::GetResSprite(offer.isEnabled ? "line_bt_d" : "line_bt_n"));
  UtilFunction::SetUI_ImageSizeEnabled(TimeIcon, ResManager::GetResSprite(offer.isEnabled ? "i_time_r" : "i_time"));
  TimeIcon->SetAlpha(ended ? 0.5f : 1);
  TimeText->SetColor(ended ? grey : Colors::white);
}

void KxGamePopup_OpenRiftDungeon::DrawCountdown() {
  const std::int64_t left = UtilFunction::GetRemainTime(m_nTime);
  UtilFunction::SetUI_Text(TimeText, UtilFunction::GetRemainTimeNumberStr(left));
  // Overrides whatever was offered, even a plain close. Nothing turns the button on again until a
  // new payload is drawn.
  if (left <= 0) EnableBtn({StageMessage::riftOver, false}, true);
}

void KxGamePopup_OpenRiftDungeon::OnFrame() {
  constexpr float shownFor = 3.5f;
  DrawCountdown();
  // Once the limit is passed this test holds on every later frame, so FinishScene is called only
  // once. With frames of 0.5 seconds, the seventh reaches 3.5, which isn't yet above the limit;
  // the eighth makes 4.0 and closes the popup.
  if (!m_bAutoCloseMode || m_nDeltaTime > shownFor) return;
  m_nDeltaTime += Clock::DeltaTime();
  if (m_nDeltaTime > shownFor) FinishScene();
}

void KxGamePopup_OpenRiftDungeon::OnClickRiftDungeon() {
  if (m_nFinderCSN > 0 && !m_bOpenRift) return OnClickFriend();
  if (m_nFinderCSN <= 0 || !m_bBroadCast || m_bAutoCloseMode) return FinishScene();
  // Asks the current rift records by RID instead of trusting the payload's time, so a rift that is
  // no longer listed counts as closed. The message then leaves this popup open.
  const auto rift = StageRules::RiftOf(m_nRID);
  if (rift && rift->RunoutTime >= UtilFunction::GetNowGmTimeSecond())
    GoToRift();
  else
    Dialogs::ShowMessage(StageMessage::closed);
}

/// The world map is to stand behind the list, which the server's answer opens. A battle has to be gone by then: no list
/// opens above one.
void KxGamePopup_OpenRiftDungeon::GoToRift() {
  // Stands before the selection is written and the popups are closed, so leaving here changes
  // neither.
  if (Screens::QuitsWithoutStack()) return;
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaRootIndex = AreaIndex::rift;
  selected.nAreaIndex = m_nAreaIndex;
  selected.nStageIndex(m_nStageIndex);
  selected.nRID = m_nRID;
  Screens::CloseAllPopUp();
  Dialogs::ShowLoadWaiter("KxGameScreen_DungeonList");
  // Captures nothing, because the popups have been closed by the time it runs.
  const auto askForList = [](RvController*) { Net::SendPacket_RiftList(); };
  RvSceneManager* const stack = RvSceneManager::Instance();
  m_bUseItem ? stack->AddScreen("KxGameScreen_Area", {}, false, askForList)
             : stack->Screen("KxGameScreen_Area", {}, askForList);
}

void KxGamePopup_OpenRiftDungeon::OnClickFriend() {
  if (m_nFinderCSN <= 0) return;
  const FriendDatas& friends = *UserData::dFriendDatas;
  // Friends and pending requests have separate limits, and reaching one is enough to refuse: with
  // a limit of 30, the 30th friend blocks a request and the 29th doesn't.
  if (friends.GetStatusCount(_tagFRIENDSTATUS::ACCEPTED) >= DataMain_Config::GetConfigInt("c_alliance_max"))
    return Dialogs::ShowMessage(StageMessage::friendsFull);
  if (friends.GetStatusCount(_tagFRIENDSTATUS::WAIT) >= DataMain_Config::GetConfigInt("c_alliancereq_max"))
    return Dialogs::ShowMessage(StageMessage::requestsFull);
  // The answer may come after the popup has gone. The finder is therefore copied and the request
  // sent in either case, while the popup is closed only if the handle still finds it.
  Dialogs::Confirm(ResManagerMessage::GetMsg(StageMessage::askFriend, UtilFunction::PlainText(m_sFinderName)),
                   [self = Ref(this), finder = m_nFinderCSN] {
                     Net::SendPacket_FriendInvite(finder);
                     if (self) self->FinishScene();
                   });
}
