/*
 * Fills one card of a hero's comment list and lets the player like or report that message.
 * SetCardData copies the record into slotShowData and writes the texts, then ShowAppraisal picks
 * buttons, icon and colours from whose message it is and from what PreLocalStatus remembers of it.
 * Both buttons go through Appraise, which asks first and sends the packet once the player
 * confirms. ShowAppraisal runs from SetCardData alone, so a new state shows when the card is
 * filled again.
 */
#include "heroes/stats/SlotUseHeroCommentCard.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>

#include "cards/hero/HeroDisplay.h"
#include "core/time/ServerTime.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/requests/HeroStats.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"

REGISTER_COMPONENT(SlotUseHeroCommentCard);

using NetworkModule::UserData;
using UtilFunction::GetLastTimeStr, UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_ImageSizeEnabled,
    UtilFunction::SetUI_Text;

void SlotUseHeroCommentCard::Describe(Fields& f) {
  FIELDS(f, LikeCount, Name, Desc, Time, LikeIcon, MessageTypeImg, BG, SecondBG, LikeButton, AccusationButton);
  CALLS(f, OnClickLike, OnClickBad);
}

void SlotUseHeroCommentCard::SetCardData(const HeroStatsMessageData& data) {
  slotShowData = data;
  SetUI_Text(Name, Format("Lv.{0} {1}", data.nAccountLevel, data.sName));
  SetUI_Text(Desc, data.sContents);
  SetUI_Text(LikeCount, std::to_string(data.nLikeCount));
  // The age is worked out in 64 bits and clamped before it is narrowed. A message written at 1005
  // when the clock says 1000 gives -5 and is shown as 0 seconds old.
  SetUI_Text(Time,
             GetLastTimeStr(static_cast<std::int32_t>(std::clamp<std::int64_t>(
                 std::int64_t(GetNowGmTimeSecond()) - data.tWriteTime, 0, std::numeric_limits<std::int32_t>::max()))));
  HeroDisplay::ShowImage(MessageTypeImg, data.eMessageType == _tagHeroStatsMessageType::BEST
                                             ? ResManager::GetResSprite("i_list_label_best")
                                         : data.eMessageType == _tagHeroStatsMessageType::ADMIN_CHOICE
                                             ? ResManager::GetResSprite("i_list_label_hot")
                                             : nullptr);
  ShowAppraisal();
}

// The three flags exclude one another: own comes before liked, and liked before reported. A
// message that was both liked and reported therefore counts as liked, and both buttons go away.
void SlotUseHeroCommentCard::ShowAppraisal() {
  const PreLocalStatus::SelectStageInfo& done = PreLocalStatus::g_SelectStageInfo;
  const bool isOwn = slotShowData.nCSN == UserData::CSN;
  const bool isLiked = !isOwn && done.checkUseHeroMessageLike(slotShowData.nSN);
  const bool isReported = !isOwn && !isLiked && done.checkUseHeroMessageAccusation(slotShowData.nSN);
  SetUI_ActiveSelf(LikeButton, !isOwn && !isLiked);
  SetUI_ActiveSelf(AccusationButton, !isOwn && !isLiked && !isReported);
  // After a report the like button stays visible but cannot be pressed, while the report button is
  // hidden.
  SetUI_ButtonInteractable(LikeButton, !isReported);
  SetUI_ImageSizeEnabled(LikeIcon, ResManager::GetResSprite(isOwn     ? "i_list_label_good01"
                                                            : isLiked ? "i_list_label_good02"
                                                                      : "i_bt_good"));
  SetUI_ImageEnabled(BG, ResManager::GetResSprite(isOwn ? "bg_story_mine" : "bg_story"));
  // Alpha is written in both cases, so a card refilled with another message loses the fading of
  // the last one.
  LikeIcon->SetAlpha(isReported ? 0.5f : 1);
  LikeCount->SetAlpha(isReported ? 0.5f : 1);
  if (!isOwn) return;
  Name->SetColor(Color::Bytes(0x82b4ffff));
  SecondBG->SetColor(Color::Bytes(0x33273dff));
}

void SlotUseHeroCommentCard::Appraise(std::int32_t question, std::int32_t appraisal) const {
  // The callback holds copies of the serial and hero numbers, not the card. The answer thus
  // belongs to the message that was asked about, even if the card has been refilled by then.
  Dialogs::Confirm(ResManagerMessage::GetMsg(question),
                   [serial = slotShowData.nSN, hero = slotShowData.nHeroID, appraisal] {
                     Net::SendPacket_HeroStatsMessageLike(serial, hero, appraisal);
                   });
}

void SlotUseHeroCommentCard::OnClickLike() {
  constexpr std::int32_t likeIt = 20744;
  Appraise(likeIt, Net::likeMessage);
}

void SlotUseHeroCommentCard::OnClickBad() {
  constexpr std::int32_t reportIt = 20747;
  Appraise(reportIt, Net::reportMessage);
}
