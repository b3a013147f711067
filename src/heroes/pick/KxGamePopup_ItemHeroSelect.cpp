/*
 * Lets the player spend one ticket on a hero of his choice. OnSet turns the ticket into offers,
 * CountScores gives them their scores and order, and MakeList makes a card for each offer that the
 * toggle lets through. It relies on the order, total and top scores of CountScores, which must run
 * first. CallbackClickItem sets the selected card, from which the info panel, the detail button
 * and OK all derive the hero. The request goes out only after a confirmation.
 */
#include "heroes/pick/KxGamePopup_ItemHeroSelect.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <set>

#include "cards/hero/HeroDisplay.h"
#include "cards/rules/GameRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/pick/SlotSelectHeroCard.h"
#include "net/records/HeroShowData.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_ItemHeroSelect);

using NetworkModule::UserData;
using UtilFunction::CheckMaxHeroInventory, UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text;

void KxGamePopup_ItemHeroSelect::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_SlotSelectCard, m_HeroPanel, m_ItemName, m_ItemDesc, m_HeroOwnedText, introduction,
         m_Toggle);
  CALLS(f, OnToggle, OnButtonOK, OnButtonInfo, OnButtonCancel);
}

void KxGamePopup_ItemHeroSelect::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_sInventoryData = HeroScreens::RecordOf<InventoryData>(data, this);
  // Emptied before the ticket is looked up, so a payload without a known ticket shows no offers
  // from the last one.
  m_lItemHeroSelectDatas.clear();
  if (const auto ticket =
          m_sInventoryData ? DataItem_Item::Instance()->GetResource(m_sInventoryData->ItemID) : nullptr) {
    SetUI_Text(m_ItemName, ticket->excelData.name);
    SetUI_Text(m_ItemDesc, ticket->excelData.desc);
    for (const HeroTicket::Offer& offer : HeroTicket::OffersOf(m_sInventoryData->ItemID))
      m_lItemHeroSelectDatas.push_back({offer});
  }
  // Scores are optional: with an empty set the total is 0, and each card shows 0 percent in the
  // ordinary colour.
  const auto scores = HeroScreens::Argument(data, 1).As<HeroSelectScoreDatas>();
  CountScores(scores ? *scores : HeroSelectScoreDatas());
  MakeList();
}

void KxGamePopup_ItemHeroSelect::OnFrame() { HeroScreens::HoldAtTop(*this, m_ScrollRect); }

void KxGamePopup_ItemHeroSelect::CountScores(const HeroSelectScoreDatas& scores) {
  constexpr std::size_t topRanks = 3;
  for (ItemHeroSelectData& offer : m_lItemHeroSelectDatas)
    if (const auto score = scores.GetData(offer.hero->excelData.id)) offer.nScore = score->Count;
  // Stable, so offers with equal scores keep the order of the ticket's drops.
  std::ranges::stable_sort(m_lItemHeroSelectDatas, std::greater(), &ItemHeroSelectData::nScore);

  // The set keeps each count once, so ties share a rank: counts of 9, 9, 7, 5 and 2 give the top
  // scores 9, 7 and 5, and four heroes get the top colour.
  std::set<std::int32_t, std::greater<>> counts;
  m_nTotalHeroSelectScore = 0;
  for (const auto& [heroID, score] : scores.Datas) {
    // Heroes that this ticket doesn't offer are added too, so the percentages on the cards may
    // come to less than 100.
    m_nTotalHeroSelectScore += score->Count;
    counts.insert(score->Count);
  }
  m_nTopRankScore.assign(counts.begin(), counts.end());
  m_nTopRankScore.resize(std::min(counts.size(), topRanks));
}

void KxGamePopup_ItemHeroSelect::MakeList() {
  DestroyChild(m_ScrollRect->Content());
  m_dSlotCards.Clear();
  // Reset with the old cards, before CallbackClickItem below compares the first new card with it.
  selected = nullptr;
  for (const ItemHeroSelectData& offer : m_lItemHeroSelectDatas) {
    if (m_Toggle->IsOn() && UserData::dHeroDatas->GetDataByHeroID(offer.hero->excelData.id)) continue;
    SlotSelectHeroCard* const card =
        HeroScreens::AddShown(m_ScrollRect->Content(), m_SlotSelectCard)->Get<SlotSelectHeroCard>();
    // The total is tested because it is the divisor below: a score of 3 in a total of 12 gives 25
    // percent, and a total of 0 is never divided by.
    const bool isChosenByAny = offer.nScore >= 1 && m_nTotalHeroSelectScore >= 1;
    card->SetPercentColor(isChosenByAny && std::ranges::count(m_nTopRankScore, offer.nScore) > 0 ? "6ee14a" : "b0d2ff");
    card->SetCardData(
        offer.nItemID,
        isChosenByAny ? static_cast<float>(offer.nScore) / static_cast<float>(m_nTotalHeroSelectScore) * 100 : 0,
        offer.nSelectID);
    card->m_ClickHandler = [this](std::int32_t nSelectID) { CallbackClickItem(nSelectID); };
    m_dSlotCards.Set(offer.nSelectID, card);
  }
  // If the toggle hides all offers because their heroes are owned, nothing is selected, and
  // MakeHeroInfo hides the panel.
  if (m_dSlotCards.Empty()) return MakeHeroInfo();
  CallbackClickItem(m_dSlotCards.At(0).first);
}

void KxGamePopup_ItemHeroSelect::CallbackClickItem(std::int32_t nSelectID) {
  const Ref<SlotSelectHeroCard>* tapped = m_dSlotCards.Find(nSelectID);
  // An unknown id or a second tap on the selected card changes nothing, which spares a redraw of
  // the panel.
  if (!tapped || tapped->Get() == selected.Get()) return;
  selected = *tapped;
  for (const auto& [id, card] : m_dSlotCards) card->SetSelect(id == nSelectID);
  MakeHeroInfo();
}

Ptr<HeroShowData> KxGamePopup_ItemHeroSelect::SelectedHero() const {
  const auto reward = selected ? DataItem_Item::Instance()->GetResource(selected->m_ItemID) : nullptr;
  // A hero is read only from a reward whose effect is Cash_hero. For any other the result is null:
  // the panel is hidden and OK ends without a request.
  if (!reward || reward->excelData.system_efx != "Cash_hero") return nullptr;
  return HeroDisplay::FromTable(reward->excelData.system_efx_param[1]);
}

void KxGamePopup_ItemHeroSelect::MakeHeroInfo() {
  const Ptr<HeroShowData> hero = SelectedHero();
  SetUI_ActiveSelf(m_HeroPanel, hero != nullptr);
  if (!hero) return;
  introduction.Show(*hero);
  SetUI_ActiveSelf(m_HeroOwnedText, UserData::dHeroDatas->GetDataByHeroID(hero->HeroID) != nullptr);
}

void KxGamePopup_ItemHeroSelect::OnButtonOK() {
  constexpr std::int32_t chooseFirst = 21295, chooseIt = 22415;
  // A true result from CheckMaxHeroInventory ends the tap here, before the choice is looked at or
  // a question asked.
  if (!m_sInventoryData || CheckMaxHeroInventory(m_sInventoryData->ItemID, 1, 1)) return;
  if (!selected) return Dialogs::ShowMessage(chooseFirst);
  const Ptr<HeroShowData> hero = SelectedHero();
  if (!hero) return;
  // Ticket, choice and popup name are copied when OK is tapped. The request therefore names the
  // hero that the question named, even if the selection changes before the answer, and the lambda
  // doesn't need this popup to exist still.
  Dialogs::Confirm(
      ResManagerMessage::GetMsg(chooseIt, hero->heroBaseData->excelData.name),
      [ticket = HeroTicket::OneOf(*m_sInventoryData), choice = selected->m_SelectID, name = object->Name()] {
        Net::SendPacket_ItemSelect(ticket, choice);
        Screens::CheckSceneClose(name);
      });
}

void KxGamePopup_ItemHeroSelect::OnButtonInfo() { HeroDisplay::OpenDetail(SelectedHero()); }
