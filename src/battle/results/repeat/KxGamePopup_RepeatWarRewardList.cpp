/*
 * Lists what a series of repeated battles has earned, says why it ended or that it still runs, and
 * may offer a shortcut. OnSet reads the payload and draws it. The reason kept in eRewardType
 * decides the text, the shortcut and the meaning of m_nParam: a stage for the hero reasons, an
 * area for an opened rift. An answer to a sale draws the cards again, so that sold runes can no
 * longer be opened.
 */
#include "battle/results/repeat/KxGamePopup_RepeatWarRewardList.h"

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/DeviceInput.h"
#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/requests/LogAnswer.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_RepeatWarRewardList);

namespace {
// True for whatever can't be opened: an entry with no ISN, an item that is no rune, or a rune no
// longer in the inventory. For a listed rune only the last can hold, so AddCard can also use it as
// the card's test for a sold item.
bool OnCheckSellItemInfo(const Ptr<ItemShowData>& rune) {
  return rune->ISN < 1 || !IsRuneItem(*rune) || !UserData::dInventoryDatas->GetData(rune->ISN);
}
}  // namespace

void KxGamePopup_RepeatWarRewardList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_SlotItemCard, m_ListScroll, m_CurrentRepeatCountText, m_DescText, m_QuickText, m_EmptyText,
         m_QuickButton);
  CALLS(f, OnButtonClose, OnClickQuick);
}

void KxGamePopup_RepeatWarRewardList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse,
         &KxGamePopup_RepeatWarRewardList::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_RepeatWarRewardList::OnSet(const Value& data) {
  RvController::OnSet(data);
  std::int32_t reason = 0;
  PayloadReader(this,
                data)(lInventoryDatas)(nRepeatCount)(nRepeatWinCount)(nRepeatLoseCount)(reason)(m_nParam)(m_nParam2);
  eRewardType = _tagREPEATWAR_STOP_TYPE{reason};
  // A missing list becomes an empty one, so DrawContent can go through it untested and shows the
  // text for no rewards.
  if (!lInventoryDatas) lInventoryDatas = Make<RepeatWarListInventoryDatas>();
  DrawContent(false);
}

void KxGamePopup_RepeatWarRewardList::OnFrame() {
  // Holds the list at one position in every frame until the opening animation has ended; after
  // that the player can scroll it.
  if (!IsAnimEnded) m_ListScroll->SetVerticalPosition(1);
}

void KxGamePopup_RepeatWarRewardList::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                            std::int32_t nResult,
                                                                            UtilEventManager::ListParams) {
  Net::LogAnswer(this, packet, nResult);
  // The list is tested because listening begins in OnEnable, not in OnSet. The result isn't looked
  // at: each card checks the inventory for itself.
  if (packet == PacketProtocol::IC_ItemSell && lInventoryDatas) DrawContent(true);
}

void KxGamePopup_RepeatWarRewardList::DrawContent(bool bReDraw) {
  using enum _tagREPEATWAR_STOP_TYPE;
  const StagePlace place(PreLocalStatus::g_SelectStageInfo.nStageIndex());
  SetUI_Text(m_CurrentRepeatCountText, place.IsTower()
                                           ? ResManagerMessage::GetMsg(ResultMessage::floorsClimbed)
                                           : ResManagerMessage::GetMsg(ResultMessage::battlesFought, nRepeatCount));
  // Relies on the order of the enum: a reason placed outside NONE to CLOSE_DUNGEON would show no
  // text and count as a series still running.
  const bool hasReason = eRewardType > NONE && eRewardType <= CLOSE_DUNGEON;
  SetUI_Text(m_DescText, ReasonText(place));
  SetUI_ActiveSelf(m_DescText, hasReason);
  // These must be the same reasons that OnClickQuick handles, or the button would do nothing.
  SetUI_ActiveSelf(m_QuickButton,
                   eRewardType == MAX_HERO_ONE || eRewardType == ALL_MAX_HERO || eRewardType == OPEN_RIFT);
  SetUI_Text(m_QuickText,
             ResManagerMessage::GetMsg(eRewardType == OPEN_RIFT ? ResultMessage::goToRift : ResultMessage::changeTeam));

  // True while the series goes on, either with no reason to stop or when the player is just
  // looking. The popup for a rune gets it too.
  m_bAutoState = !hasReason || eRewardType == CONFIRM_REWARD;
  const AutoWarSettingData& series = ResultRules::Series();
  // Redrawing after a sale must not vibrate again. The unconditional flag, which the settings
  // popup sets for towers, works without the player's option.
  if (!bReDraw && !m_bAutoState && (series.nEndRepeatWarAlarm > 0 || series.bUnconditionalEndRepeatWarAlarm))
    UtilFunction::Vibrate();

  m_ListScroll->Content()->DestroyChildren();
  for (const Ptr<InventoryData>& reward : lInventoryDatas->Datas) AddCard(*reward);
  // Counts cards instead of rewards, because AddCard skips items it has no data for.
  SetUI_ActiveSelf(m_EmptyText, m_ListScroll->Content()->ChildCount() == 0);
}

std::string KxGamePopup_RepeatWarRewardList::ReasonText(const StagePlace& place) const {
  using enum _tagREPEATWAR_STOP_TYPE;
  namespace Message = ResultMessage;
  const auto text = [](std::int32_t message, const auto&... values) {
    return ResManagerMessage::GetMsg(message, values...);
  };
  switch (eRewardType) {
    case LOSE: return text(Message::stoppedByDefeat);
    case MAX_HERO_ONE: return text(Message::stoppedByOneHero);
    case ALL_MAX_HERO: return text(Message::stoppedByAllHeroes);
    case COUNT_ZERO:
      // Passes the wins and the sum of all battles: 7 wins and 3 defeats give 7 and 10.
      if (!place.IsTower()) return text(Message::stoppedByCount, nRepeatWinCount, nRepeatWinCount + nRepeatLoseCount);
      return place.Floor() ? text(Message::stoppedAtFloor, place.Floor()->excelData.floor) : "";
    case SHOTAGE_AP: return text(Message::stoppedByAP);
    case USER_STOP: return text(place && !place.IsTower() ? Message::stoppedByPlayer : Message::climbStopped);
    case CONFIRM_REWARD: return text(Message::stillRunning);
    case OPEN_RIFT: {
      const auto rift = DataStage_AreaBase::Instance()->GetResource(m_nParam);
      return rift ? text(Message::stoppedByRift, rift->excelData.areaname) : "";
    }
    case SHORTAGE_TICKET: return text(Message::noEntriesToRepeat);
    case GET_HERO_PIECE: return text(Message::stoppedByPieces);
    case CLOSE_DUNGEON: return text(Message::stoppedByClosing);
    default: return {};
  }
}

void KxGamePopup_RepeatWarRewardList::AddCard(const InventoryData& reward) {
  const auto shown = Make<ItemShowData>(reward.ItemID, reward.Amount);
  if (!shown->itemBaseData) return;
  // Has to be set before the tests below, which treat an ISN under 1 as nothing to open.
  shown->ISN = reward.ISN;
  const bool isRune = shown->ISN > 0 && IsRuneItem(*shown);
  if (isRune) shown->slotcheckSellItemHandler = OnCheckSellItemInfo;
  // A rune already sold still gets its card, but no click. The handler keeps a pointer to this
  // popup, so the card must not outlive it.
  if (!OnCheckSellItemInfo(shown))
    shown->slotClickHandler = [this](const Ptr<ItemShowData>& rune) { OnClickRuneInfo(rune); };

  Object* const copy = UtilFunction::AddChild(m_ListScroll->Content(), m_SlotItemCard->object);
  copy->SetActive(true);
  SlotItemCard* const card = copy->GetOrAdd<SlotItemCard>();
  card->SetCardData(shown, false);
  // Runes open their own popup on a click, so only other items get the tooltip.
  card->SetTooltip(!isRune);
}

void KxGamePopup_RepeatWarRewardList::OnClickRuneInfo(const Ptr<ItemShowData>& rune) const {
  // Tested again at the click, since the rune may have left the inventory after its card was
  // drawn.
  if (!OnCheckSellItemInfo(rune)) Screens::PopUp("KxGamePopup_GetRewardRuneItem", Value::List{rune->ISN, m_bAutoState});
}

// --- The shortcut

void KxGamePopup_RepeatWarRewardList::OnClickQuick() {
  using enum _tagREPEATWAR_STOP_TYPE;
  if (eRewardType == MAX_HERO_ONE || eRewardType == ALL_MAX_HERO) GoToStage();
  if (eRewardType == OPEN_RIFT) GoToRift();
}

void KxGamePopup_RepeatWarRewardList::GoToStage() const {
  const StagePlace place(m_nParam);
  // An unknown stage, or one whose area can't be repeated, leaves the list open.
  if (!place || !UtilFunction::checkRepeatWarMode(place.area)) return;
  if (place.IsTower()) return ResultScreens::LeaveForTower();
  // Rift and special dungeons go back with the selected nRID; other stages get 0.
  const bool keepsRun = place.Is(AreaModeType::RiftDungeon) || place.Is(AreaModeType::SpecialDungeon);
  ResultScreens::LeaveForStart(m_nParam, place.area, keepsRun ? PreLocalStatus::g_SelectStageInfo.nRID : 0);
}

void KxGamePopup_RepeatWarRewardList::GoToRift() const {
  // The rift may have closed while this list was open, so it is checked at the click.
  if (!ResultRules::IsRiftOpen(m_nParam2)) return Dialogs::ShowMessage(StageMessage::closed);
  if (Screens::QuitsWithoutStack()) return;
  const auto area = DataStage_AreaBase::Instance()->GetResource(m_nParam);
  Screens::CloseAllPopUp();
  Dialogs::ShowLoadWaiter("KxGameScreen_DungeonList");
  // The area and the rift are copied into the callback because this popup is closed before the new
  // screen opens. An area that isn't found gives index 0 and stage 0.
  RvSceneManager::Instance()->Screen("KxGameScreen_Area", {}, [area, rift = m_nParam2](RvController*) {
    PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
    selected.nAreaRootIndex = AreaIndex::rift;
    selected.nAreaIndex = area ? area->excelData.area_index : 0;
    selected.nStageIndex(area ? area->excelData.start_stage : 0);
    selected.nRID = rift;
    Net::SendPacket_RiftList();  // its answer opens the list
  });
}
