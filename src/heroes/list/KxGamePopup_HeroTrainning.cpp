/*
 * Lets the player put heroes into training, take them out and start a timed session that costs
 * action points. The panel stays hidden until the answer to the first request arrives;
 * MakeHeroList then shows it and fills both sides from the player's records. Later answers and
 * arriving heroes rebuild it the same way. While a session runs, isRunning blocks every change,
 * and OnFrame watches the clock and rebuilds once when that state flips. Owned heroes are chosen
 * in heroInventoryPanel, trainees in listChoiceTrainningHero.
 */
#include "heroes/list/KxGamePopup_HeroTrainning.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/HeroKeeping.h"
#include "net/requests/Mail.h"
#include "net/requests/Requests.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_HeroTrainning);

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeNumberStr,
    UtilFunction::GetRemainTimeStr, UtilFunction::GetUI_ActiveSelf, UtilFunction::LogTrace,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::isShuttingDown;

namespace {
constexpr std::int32_t noRoom = 20938, isTraining = 21057;

// The final second still counts as training, because the comparison includes equality.
bool IsTrainingRunning() { return GetNowGmTimeSecond() <= UserData::sCharacterData->HeroTrainnigCoolTime; }

std::int32_t LevelWith(const HeroData& hero, std::int32_t moreExp) {
  // Added in 64 bits and capped, as a large gain could overflow. 2147483000 + 1000 becomes
  // 2147483647. The level is capped too: 42 from the table for a hero with a maximum of 40 gives
  // 40.
  const std::int32_t exp = static_cast<std::int32_t>(
      std::min<std::int64_t>(std::int64_t(hero.Exp) + moreExp, std::numeric_limits<std::int32_t>::max()));
  return std::min(DataMain_HeroExp::Instance()->GetHeroLevelByExp(hero.StarGrade, exp), hero.GetMaxLevel());
}

void ShowSlotLabel(Text* label, bool isShown, const std::string& text) {
  // Switches the label's parent, so whatever surrounds the text disappears with it.
  SetUI_ActiveSelf(label->object->Parent(), isShown);
  label->SetText(text);
}
}  // namespace

void KxGamePopup_HeroTrainning::Slot::Describe(Fields& f) { FIELDS(f, card, nextLevel, openLevel, trainning); }

void KxGamePopup_HeroTrainning::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Panel, m_mRemainPanel, heroInventoryPanel, heroTrainningCardList, m_InventoryCount, m_StorageCount,
         m_InventoryAcquestCount, m_mRemainText, m_AddExpText, m_ApText, m_StartText, m_StartTrainnigButton,
         m_InventoryToStorageButton, m_StorageToInventoryButton, m_mHeroInventoryScroll);
  CALLS(f, OnButtonInventoryToStorage, OnButtonStorageToInventory, OnButtonStartTrainnig, OnButtonClose);
}

void KxGamePopup_HeroTrainning::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkHeroReached, &KxGamePopup_HeroTrainning::HandleEventManagerCheckHeroReached);
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroTrainning::HandleEventManagerCheckPacketResponse);
  // Hidden until the answer comes. OnFrame and the hero event do nothing meanwhile, so nothing is
  // drawn from records that are not there yet. The listeners are set up before the request is
  // sent.
  SetUI_ActiveSelf(m_Panel, false);
  Net::SendPacket_GetHeroTrainning();
}

void KxGamePopup_HeroTrainning::OnDestroy() {
  // Skipped while the program shuts down, when listeners may already be gone.
  if (!isShuttingDown()) Net::Raise(&UtilEventManager::hitCheckHero, 0, {0, 0, 1});
}

void KxGamePopup_HeroTrainning::OnFrame() {
  if (!GetUI_ActiveSelf(m_Panel)) return;
  HeroScreens::HoldAtTop(*this, m_mHeroInventoryScroll);
  // MakeHeroList updates isRunning, so the start or end of a session causes one rebuild and not
  // one per frame.
  if (isRunning != IsTrainingRunning()) MakeHeroList();
  if (isRunning)
    SetUI_Text(m_mRemainText, GetRemainTimeNumberStr(GetRemainTime(UserData::sCharacterData->HeroTrainnigCoolTime)));
}

void KxGamePopup_HeroTrainning::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  if (GetUI_ActiveSelf(m_Panel)) MakeHeroList();
}

void KxGamePopup_HeroTrainning::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                      std::int32_t nErrorCode, const Value::List&) {
  const bool isMine = packet == PacketProtocol::IC_GetHeroTrainning || packet == PacketProtocol::IC_UseHeroTrainning ||
                      packet == PacketProtocol::IC_StartHeroTrainning;
  if (!isMine || nErrorCode != 0) return;
  // Both choices are dropped, since the heroes in them may just have changed sides. A failed
  // answer keeps them.
  heroInventoryPanel->ClearHeroChoice();
  listChoiceTrainningHero.clear();
  MakeHeroList();
}

void KxGamePopup_HeroTrainning::MakeHeroList() {
  constexpr std::int32_t expGained = 21052, startTraining = 21054;
  LogTrace(this);
  SetUI_ActiveSelf(m_Panel, true);
  // Read once at the top, so that the cards, labels and buttons of one build agree on whether
  // training runs.
  isRunning = IsTrainingRunning();
  const auto level = DataMain_PlayerLv::Instance()->GetResource(UserData::sCharacterData->GetPlayerLevel());
  // Without a row for the player's level the earlier number of open slots stays in force.
  if (level) openSlot = level->excelData.TrainerSlot;

  HeroItemList& owned = *heroInventoryPanel;
  owned.callbackClickHandler = [this](const Ptr<HeroShowData>&) { ShowChoice(); };
  owned.IsSlotChoice(true);
  owned.SlotMaxCount(UserData::sCharacterData->HeroInventorySlotLimitCount);
  owned.maxChoiceCount = static_cast<std::int32_t>(heroTrainningCardList.size());
  owned.bCoolTime = isRunning;
  owned.MakeHeroList();
  HeroScreens::ShowCount(m_InventoryAcquestCount, owned.listHeroShow.size(), owned.SlotMaxCount());

  const auto& roster = UserData::dHeroTrainningDatas->Datas;
  // No more trainees are counted than there are cards. Cost and experience are multiplied by this
  // number: at 2 points a hero, 3 trainees cost 6.
  m_nTrainningHeroCount = std::min(roster.Count(), owned.maxChoiceCount);
  // Must be reset before the loop, because ShowSlot only ever turns it on.
  m_bMaxLevelHero = false;
  for (std::int32_t i = 0; const Slot& slot : heroTrainningCardList) {
    ShowSlot(slot, i, i < roster.Count() ? roster.At(i).second : nullptr, level ? &level->excelData : nullptr);
    ++i;
  }
  apCost = level ? level->excelData.TrainerAP * m_nTrainningHeroCount : 0;
  if (level)
    SetUI_Text(m_AddExpText,
               ResManagerMessage::GetMsg(expGained, std::int64_t(level->excelData.TrainerEXP) * m_nTrainningHeroCount));
  SetUI_Text(m_ApText, Format("{0}", apCost));
  SetUI_Text(m_StartText, ResManagerMessage::GetMsg(isRunning ? isTraining : startTraining));
  SetUI_ActiveSelf(m_mRemainPanel, isRunning);
  ShowChoice();
}

void KxGamePopup_HeroTrainning::ShowSlot(const Slot& slot, std::int32_t index, const Ptr<HeroData>& hero,
                                         const stResData_PlayerLv* trainer) {
  const auto shown = hero ? Make<HeroShowData>(hero) : nullptr;
  if (shown && isRunning) shown->Level = 0;  // it is told when the training has ended
  slot.card->SetCardData(shown, false);
  slot.card->slotClickHandler = [this](const Ptr<HeroShowData>& tapped) { CallbackClickStorageItem(tapped); };
  // Compared by HSN and not by pointer, as every rebuild makes new HeroShowData for the cards.
  slot.card->slotChoiceHandler = [this](const Ptr<HeroShowData>& asked) {
    return std::ranges::any_of(listChoiceTrainningHero,
                               [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == asked->HSN; });
  };
  // Judged by experience alone. One trainee at its maximum level is enough to change the question
  // asked at the start.
  m_bMaxLevelHero |= hero && LevelWith(*hero, 0) >= hero->GetMaxLevel();

  // The level after one more session. For a maximum of 40, reaching 39 shows "Lv.39" and reaching
  // 40 shows "Lv.40 MAX". The label is hidden while training runs.
  const std::int32_t next = hero && trainer ? LevelWith(*hero, trainer->TrainerEXP) : 0;
  ShowSlotLabel(slot.nextLevel, hero && trainer && !isRunning,
                Format(hero && next >= hero->GetMaxLevel() ? "Lv.{0} MAX" : "Lv.{0}", next));
  ShowSlotLabel(slot.trainning, hero && isRunning, ResManagerMessage::GetMsg(isTraining));
  // Slots are counted from 0 here and from 1 in the table. With 3 open slots, index 3 is the first
  // closed one and asks for slot 4. If no level is found, the label is shown without text.
  const std::int32_t opensAt =
      index >= openSlot ? DataMain_PlayerLv::Instance()->GetHeroTrainningOpenSlotLevel(index + 1) : 0;
  ShowSlotLabel(slot.openLevel, index >= openSlot, opensAt > 0 ? Format("Lv.{0}", opensAt) : "");
}

void KxGamePopup_HeroTrainning::ShowChoice() {
  const std::size_t chosen = heroInventoryPanel->listHeroChoice.size();
  // With 5 open slots, 2 trainees and 1 hero chosen, 2 more can be chosen.
  heroInventoryPanel->remainChoiceCount = openSlot - m_nTrainningHeroCount - static_cast<std::int32_t>(chosen);
  HeroScreens::ShowDots(m_InventoryCount, chosen);
  HeroScreens::ShowDots(m_StorageCount, listChoiceTrainningHero.size());
  SetUI_ButtonInteractable(m_InventoryToStorageButton, !isRunning && chosen > 0);
  SetUI_ButtonInteractable(m_StorageToInventoryButton, !isRunning && m_nTrainningHeroCount > 0);
  SetUI_ButtonInteractable(m_StartTrainnigButton, !isRunning && m_nTrainningHeroCount > 0);
}

void KxGamePopup_HeroTrainning::CallbackClickStorageItem(const Ptr<HeroShowData>& hero) {
  if (isRunning) return;
  // A tap on a chosen trainee takes it out of the choice; if nothing was taken out, it is added.
  if (std::erase_if(listChoiceTrainningHero,
                    [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hero->HSN; }) == 0)
    listChoiceTrainningHero.push_back(hero);
  ShowChoice();
  // Comes after ShowChoice, which set this button by the number of trainees; after a tap it
  // follows the choice instead.
  SetUI_ButtonInteractable(m_StorageToInventoryButton, !listChoiceTrainningHero.empty());
}

void KxGamePopup_HeroTrainning::OnButtonInventoryToStorage() {
  const std::vector<Ptr<HeroShowData>>& chosen = heroInventoryPanel->listHeroChoice;
  if (isRunning || chosen.empty()) return;
  // With 4 open slots and 3 trainees, choosing 2 is refused as a whole, since 3 + 2 is more than
  // 4.
  if (m_nTrainningHeroCount + std::ssize(chosen) > openSlot) return Dialogs::ShowMessage(noRoom);
  Net::SendPacket_UseHeroTrainning(Net::HeroPlace::Training, chosen);
}

void KxGamePopup_HeroTrainning::OnButtonStorageToInventory() {
  if (isRunning || m_nTrainningHeroCount < 1) return;
  // Counts all owned heroes, not just those the list shows. At 100 slots, 98 owned and 3 coming
  // back are refused.
  if (UserData::dHeroDatas->Datas.Count() + std::ssize(listChoiceTrainningHero) > heroInventoryPanel->SlotMaxCount())
    return Dialogs::ShowMessage(noRoom);
  Net::SendPacket_UseHeroTrainning(Net::HeroPlace::Owned, listChoiceTrainningHero);
}

void KxGamePopup_HeroTrainning::OnButtonStartTrainnig() {
  constexpr std::int32_t startWithWaste = 21058, start = 21062;
  if (isRunning || m_nTrainningHeroCount < 1) return;
  // apCost dates from the last MakeHeroList, which matches the trainees now on screen.
  if (UserData::sTicketData->AP < apCost) return Net::SendMailList(1);  // its answer offers action points
  const std::string duration = GetRemainTimeStr(DataMain_Config::GetConfigInt("c_training_time"));
  // The request leaves only after the player agrees. The question names the duration and differs
  // if a trainee can gain nothing more.
  Dialogs::Confirm(ResManagerMessage::GetMsg(m_bMaxLevelHero ? startWithWaste : start, duration),
                   Net::SendPacket_StartHeroTrainning);
}
