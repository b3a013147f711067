/*
 * Asks for confirmation before a stone is used on a rune option, sends the request and shows the
 * option as it stands afterwards. OnSet unpacks the payload and fills both sides, OnButton_Enchant
 * sends, and the answer starts a routine that plays the effect and then fills the after side
 * again. Neither the rune nor the option is kept between these steps. Only the option's position
 * and the level popup are, and FindOption looks the option up through them each time, so the text
 * after the answer comes from the record as it is then.
 */
#include "items/runes/work/KxGamePopup_Rune_SubOpUp.h"

#include <algorithm>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/common/EventLog.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "items/runes/work/RunePresentation.h"
#include "items/runes/work/RuneWorkCards.h"
#include "net/records/Runes.h"
#include "net/requests/Rune.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/stack/SceneHold.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Rune_SubOpUp);

namespace {
constexpr std::int32_t optionPlusAmount = 21684;

/// Without what amplifying has added.
std::string PlainOptionText(RuneOptionData option) {
  // Param includes what amplifying has added, so that part is taken off again. It is held between
  // 0 and Param: 120 with 20 amplified gives 100, and 20 with 50 amplified gives 0, not -30. The
  // option is a copy, so the record keeps its values.
  option.Param -= std::clamp(option.AmplifyValue, 0, std::max(option.Param, 0));
  return option.EffectText();
}

std::string OptionLineText(const RuneOptionData& option) {
  return option.AmplifyValue < 1
             ? option.EffectText()
             : ResManagerMessage::GetMsg(optionPlusAmount, PlainOptionText(option), AmplifyAmountText(option));
}
}  // namespace

void KxGamePopup_Rune_SubOpUp::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Rune_SubOpUp::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_Rune_SubOpUp::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  runeWorkType = static_cast<eRuneWorkType>(arguments.Int(0));
  script_RuneLevel = arguments.Part<KxGamePopup_Rune_Level>(1);
  const RuneItemOpCard* card = arguments.Part<RuneItemOpCard>(2);
  // Without a card the position is -1, for which OptionAt finds nothing, and the popup closes
  // below.
  leftSubOpSlot = card ? card->nSeqRuneOP : -1;
  toggleItemRight = arguments.Record<ItemShowData>(3);

  const Ptr<RuneOptionData> option = FindOption();
  // This panel is more than display: OnButton_Enchant sends only while it is active.
  SetUI_ActiveSelf(before_button_panel, option && toggleItemRight);
  SetUI_ActiveSelf(after_button_panel, false);
  SetUI_ActiveSelf(after_UIFX_Rune_option, false);
  // Leaves before the texts are made, because ItemDescAfter reads the stone without a check and
  // the option is dereferenced.
  if (!option || !toggleItemRight) return CloseThis();
  InitItem();
  slotItemCard->SetCardData(RuneShowData(FindSlotRuneData()), false);
  SetUI_Text(before_itemOp_0, OptionLineText(*option));
  SetUI_Text(after_itemOp_0, ItemDescAfter(*option));
}

Ptr<RuneData> KxGamePopup_Rune_SubOpUp::FindSlotRuneData() const {
  return script_RuneLevel ? script_RuneLevel->FindSlotRuneData() : nullptr;
}

Ptr<RuneOptionData> KxGamePopup_Rune_SubOpUp::FindOption() const {
  const Ptr<RuneData> rune = FindSlotRuneData();
  return rune ? OptionAt(*rune, leftSubOpSlot) : nullptr;
}

void KxGamePopup_Rune_SubOpUp::InitItem() {
  struct Captions {
    std::int32_t title, before, after;
  };
  constexpr Captions amplify{21673, 21677, 21678}, convert{21674, 21679, 21680};
  const Captions& captions = runeWorkType == eRuneWorkType::Amplify ? amplify : convert;
  SetUI_Text(title_Text, ResManagerMessage::GetMsg(captions.title));
  SetUI_Text(before_Text, ResManagerMessage::GetMsg(captions.before));
  SetUI_Text(after_Text, ResManagerMessage::GetMsg(captions.after));
}

// Converting replaces the option, so the stone's range stands alone. Amplifying keeps the option,
// so its plain text comes first and the range takes the place of the added amount.
std::string KxGamePopup_Rune_SubOpUp::ItemDescAfter(const RuneOptionData& option) const {
  std::string range = StoneRangeText(toggleItemRight->itemBaseData->excelData);
  if (runeWorkType != eRuneWorkType::Amplify) return range;
  // Keeps what follows the last plus, since the message is given the amount apart from the
  // option's text: "Attack +3" becomes "3". A text without a plus, or with its only one at the
  // very start, stays whole.
  if (const std::size_t plus = range.rfind('+'); plus != std::string::npos && plus > 0) range.erase(0, plus + 1);
  return ResManagerMessage::GetMsg(optionPlusAmount, PlainOptionText(option), range);
}

void KxGamePopup_Rune_SubOpUp::OnButton_Enchant() {
  const Ptr<RuneData> rune = FindSlotRuneData();
  if (!rune || !before_button_panel->Active()) return;
  const bool amplifies = runeWorkType == eRuneWorkType::Amplify;
  const std::int32_t stone = toggleItemRight->ItemID;
  // A rune on a hero is addressed by the hero and the index of its slot, one in the inventory by
  // its own ISN. The option goes out as its position, counted from 1.
  if (script_RuneLevel->enchantType == KxGamePopup_Rune_Level::eEnchantType::ItemHero)
    (amplifies ? Net::SendPacket_HeroRuneAmplify : Net::SendPacket_HeroRuneConvert)(
        Selection::GetSelectHeroHSN(), script_RuneLevel->enchantIndex, stone, leftSubOpSlot);
  else
    (amplifies ? Net::SendPacket_InventoryRuneAmplify : Net::SendPacket_InventoryRuneConvert)(rune->ISN, stone,
                                                                                              leftSubOpSlot);
}

void KxGamePopup_Rune_SubOpUp::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                     std::int32_t nResult,
                                                                     UtilEventManager::ListParams) {
  if (!IsRuneWorkAnswer(packet)) return;
  LogHubAnswer(this, packet, nResult);
  Start(WaitResultRuneUpgrade());
}

Routine KxGamePopup_Rune_SubOpUp::WaitResultRuneUpgrade() {
  constexpr float soundComesFirst = 0.2f;
  // Hidden before the wait, which also stops OnButton_Enchant from sending again while the result
  // is presented.
  SetUI_ActiveSelf(before_button_panel, false);
  while (SceneHold::IsAnyTaken()) co_await EndOfFrame();
  {
    // Taken once nobody else holds the scene, and given up at the end of this block, before the
    // after panel appears.
    const SceneHold hold(object->Name());
    Sound::Play("RUNE_powerup_success");
    co_await Seconds(soundComesFirst);
    // The sound is empty here because the success sound has already started, 0.2 seconds ahead of
    // the animation.
    co_await PresentRunePower(uifx_Rine_powerup, true, "");
  }
  SetUI_ActiveSelf(after_button_panel, true);
  AfterResultRuneUpgrade();
}

void KxGamePopup_Rune_SubOpUp::AfterResultRuneUpgrade() {
  // Looked up again after the answer. The after line showed the range that the stone could give;
  // now it gets the option's own value.
  const Ptr<RuneOptionData> option = FindOption();
  if (!option) return CloseThis();
  script_RuneLevel->ReportRuneUpgrade();
  SetUI_Text(after_itemOp_0, OptionLineText(*option));
  Sound::Play("RUNE_option");
  SetUI_ActiveSelf(after_UIFX_Rune_option, true);
}

void KxGamePopup_Rune_SubOpUp::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, slotItemCard, title_Text, before_Text, after_Text, before_itemOp_0, after_itemOp_0, before_button_panel,
         after_button_panel, after_UIFX_Rune_option, uifx_Rine_powerup);
  CALLS(f, OnButton_Enchant, OnButton_Close);
}
