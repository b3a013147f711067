/*
 * Draws one line of the chat on a card and passes taps on to the line's record. SetCardData stores
 * the record, links it to the card and draws it; a rift's line takes the picture panel in place of
 * the plain text. ChatWording decides what may be read and works without a card, so the ticker
 * uses it too.
 */
#include "community/chat/SlotChatCard.h"

#include "cards/hero/HeroDisplay.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"

REGISTER_COMPONENT(SlotChatCard);

namespace {
/// A guild's lines may be old: they tell their age.
std::string WithAgeOfLine(const UserChatData& line, const std::string& text) {
  constexpr std::int32_t withAge = 22122;
  if (line.eChatRoomType != _tagChatRoomType::Guild || line.nDate <= 0) return text;
  const auto ahead = static_cast<std::int32_t>(UtilFunction::GetRemainTime(line.nDate));
  // Values at or above the limit leave the text bare: with a limit of -60, -30 stays plain and
  // -100 gets the age added.
  if (ahead >= DataMain_Config::GetConfigInt("c_guild_chat_timelog_limit")) return text;
  return ResManagerMessage::GetMsg(withAge, text, UtilFunction::GetLastTimeStr(ahead));
}
}  // namespace

ChatWording::ChatWording(const UserChatData& line) : name(line._strChatName), text(line._strChatMessage) {
  constexpr std::int32_t hiddenText = 21967, hiddenName = 21978;
  const Ptr<ChatUserBlockData> block = NetworkModule::UserData::dChatUserBlockDatas->GetData(line.nSenderCSN);
  // Only what a player typed is hidden. Other kinds of line keep their wording even if the sender
  // is blocked, and a block record with state 0 hides nothing.
  if (line.eChatType != _tagChatType::UserMessage || !block || block->nBlockState <= 0) return;
  name = ResManagerMessage::GetMsg(hiddenName);
  text = ResManagerMessage::GetMsg(hiddenText);
}

void SlotChatCard::SetCardData(const Ptr<SlotShowData>& data, bool ischeckshow) {
  slotShowData = data;
  isCheckShow = ischeckshow;
  // Link reads both fields set above, so it has to come after them.
  Link(this);
  UpdateHeroData();
}

// Takes null to undo the link, as when the card is disabled. Without a record, or if the card was
// set up without the check, nothing happens.
void SlotChatCard::Link(SlotChatCard* card) {
  if (isCheckShow && slotShowData) slotShowData->slotItemCard = card;
}

void SlotChatCard::UpdateHeroData() {
  using namespace UtilFunction;
  SetUI_ActiveSelf(slotPanel, slotShowData != nullptr);
  // A card without a record is just hidden; everything below reads the record.
  if (!slotShowData) return;
  const ChatWording wording(*slotShowData);
  const std::string text = WithAgeOfLine(*slotShowData, wording.text);
  const bool isRift = slotShowData->eChatType == _tagChatType::RiftDungeon;
  SetUI_Text(slotCard.cardName, wording.name);
  SetUI_Text(slotCard.cardMessage, text);
  SetUI_ActiveSelf(slotCard.cardMessage, !isRift);
  SetUI_ActiveSelf(slotCard.ImageCardMessagePanel, isRift);
  if (isRift) ShowRift(text);
  SetItemToolTip();
}

void SlotChatCard::ShowRift(const std::string& text) {
  using namespace UtilFunction;
  // For a rift, the first number names the area and the second the hero. The title falls back from
  // the hero's name to the area's, then to nothing.
  const auto area = DataStage_AreaBase::Instance()->GetResource(slotShowData->nParam1);
  const bool showsHero = area && area->excelData.rift_hero_ui_on > 0;
  const auto hero = showsHero ? DataHero_HeroBase::Instance()->GetResource(slotShowData->nParam2) : nullptr;
  SetUI_Text(slotCard.ImagecardTitle, hero ? hero->excelData.name : area ? area->excelData.areaname : "");
  SetUI_Text(slotCard.ImagecardMessage, text);
  SetUI_ActiveSelf(slotCard.heroClass, hero != nullptr);
  SetUI_ActiveSelf(slotCard.heroElenemt, hero != nullptr);
  if (!hero) return;
  SetUI_ImageEnabled(slotCard.heroClass, HeroDisplay::ClassIcon(hero->excelData));
  SetUI_ImageEnabled(slotCard.heroElenemt, HeroDisplay::ElementIcon(hero->excelData));
}

/// A tooltip opens when the pointer goes down, so its text has to be there before the tap.
void SlotChatCard::SetItemToolTip() {
  constexpr std::int32_t nameAndText = 20323;
  auto* const tip = UtilFunction::FindChildByComponent<bl_ToolTipItem>(object);
  const bool isFind = slotShowData->eChatType == _tagChatType::ItemGet && slotShowData->nParam1 >= 1;
  const auto item = isFind ? DataItem_Item::Instance()->GetResource(slotShowData->nParam2) : nullptr;
  // The empty text matters: a card that showed an item before would otherwise keep that item's
  // tooltip.
  if (tip)
    tip->Set_Text(item ? ResManagerMessage::GetMsg(nameAndText, item->excelData.name, item->excelData.desc) : "");
}

void SlotChatCard::Click(_tagBtnClickType type) {
  // The local pointer holds on to the tapped record, even if the handler gives this card another
  // one.
  const Ptr<SlotShowData> shown = slotShowData;
  if (shown && shown->slotClickHandler) shown->slotClickHandler(shown, type);
}

void SlotChatCard::SlotCardRow::Describe(Fields& f) {
  FIELDS(f, cardName, cardMessage, ImagecardTitle, ImagecardMessage, ImageCardMessagePanel, heroElenemt, heroClass);
}

void SlotChatCard::Describe(Fields& f) {
  FIELDS(f, slotPanel, slotCard);
  CALLS(f, OnClickSlotCard, OnClickInfo);
}
