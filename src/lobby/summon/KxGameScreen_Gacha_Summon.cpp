/*
 * Runs the summon tab, from the list of summons on offer to the confirmed request. MakeGachaList
 * decides which summons are listed, repairs the selection and redraws what depends on it; a click
 * on a card changes Selection::m_selectGachaID and redraws the mileage and the buttons. The
 * buttons and OnButtonGacha share ManyDraws and HeldFor, so that the number and price shown match
 * those asked for. Nothing is paid here: the player confirms a question, and the request goes to
 * the server.
 */
#include "lobby/summon/KxGameScreen_Gacha.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/GameRules.h"
#include "core/JsonHelper.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_SummonRotation.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/SummonOdds.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "lobby/summon/SlotGachaCard.h"
#include "lobby/summon/Summons.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/HeroStats.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/requests/ShopList.h"
#include "net/requests/Summon.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear;
using UtilFunction::CheckMaxHeroInventory;
using UtilFunction::CheckMaxRuneInventory;
using UtilFunction::DestroyChild;
using UtilFunction::FindHeroSkelo;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Slider;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

namespace {
// Null when nothing is selected (a negative id) or when the table has no such row, so callers test
// the result before use.
DataMain_DrawStructure::Row SelectedSummon() {
  return Selection::m_selectGachaID < 0 ? nullptr
                                        : DataMain_DrawStructure::Instance()->GetResource(Selection::m_selectGachaID);
}

std::int32_t HeldFor(const stResData_DrawStructure& summon) {
  return InventoryDatas::GetAmountByItemID(summon.resource1);
}

/// What the button for ten buys.
std::int32_t ManyDraws(const stResData_DrawStructure& summon) {
  // Sold by tens, a summon offers the full number whatever is held. Otherwise the number follows
  // the purse: 17 tickets at 3 each give 17 / 3 = 5 draws. A row without a price gives 0, which
  // also avoids a division by zero.
  if (summon.is_tenth > 0) return Summons::tenDraws;
  return summon.count > 0 ? std::min(Summons::tenDraws, HeldFor(summon) / summon.count) : 0;
}

bool CostsOneOf(const stResData_DrawStructure& summon, std::initializer_list<_tagITEMID> items) {
  return std::ranges::find(items, static_cast<_tagITEMID>(summon.resource1)) != items.end();
}

// Type 0 is open from the start; other types wait for the stage that opens the menus.
bool IsSummonOpen(const stResData_DrawStructure& summon) {
  return summon.Type == 0 || UserData::sCharacterData->StageClear >= StageThatOpens(Unlock::Menus);
}

bool HasScrollMileage(std::int32_t summonID) {
  return summonID == Net::legendarySummon || summonID == Net::lightAndDarkSummon;
}

Sprite* IconOfItem(std::int32_t itemID) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  return item ? ResManager::GetResSprite(item->excelData.icon) : nullptr;
}

using Net::passScroll;

// Silver and gems lead to their shop and spirit stones to a page of the event notice, after a
// question. Anything else, such as tickets, gets a plain message with nowhere to go.
void TellShortfall(const stResData_DrawStructure& summon, const std::string& costName) {
  constexpr std::int32_t tooLittle = 20395, notEnough = 20767, spiritStonePage = 48;
  if (!CostsOneOf(summon, {_tagITEMID::SILVER, _tagITEMID::GEM, _tagITEMID::SPIRIT_STONE}))
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(notEnough, costName));
  const std::string question = ResManagerMessage::GetMsg(tooLittle, costName);
  if (!CostsOneOf(summon, {_tagITEMID::SPIRIT_STONE}))
    return Net::OfferShop(CostsOneOf(summon, {_tagITEMID::SILVER}) ? _tagSHOPTYPE::SILVER : _tagSHOPTYPE::GEM,
                          question);
  Dialogs::Confirm(question, [] { Screens::PopUp("KxGamePopup_EventNotice", Value::List{spiritStonePage, false}); });
}

/// If not, the player has been told. What crystals and spirit stones pay for is always taken in.
bool HasRoomFor(const stResData_DrawStructure& summon, std::int32_t count) {
  constexpr std::int32_t heroes = 0, runes = 1;
  if (CostsOneOf(summon, {_tagITEMID::GEM, _tagITEMID::SPIRIT_STONE})) return true;
  // The inventory checks return true when there is no room, hence the negation. Rewards that are
  // neither heroes nor runes pass without a check.
  if (summon.reward_item_type == heroes) return !CheckMaxHeroInventory(0, count, 1);
  return summon.reward_item_type != runes || !CheckMaxRuneInventory(0, count, 1);
}

/// A summon whose heroes change every week doesn't always bring all the stars that its row names.
std::pair<std::int32_t, std::int32_t> StarsOf(const stResData_DrawStructure& summon) {
  const std::vector<SummonOdds::Grade> grades = SummonOdds::Of(SummonOdds::RateType(summon.ID));
  // The row's own range is used when there are no odds to read or the summon has no rotation. The
  // test for empty must stay ahead of minmax, which may not be given an empty range.
  if (grades.empty() || DataMain_SummonRotation::Instance()->GetOrderCount(summon.ID) < 1)
    return {summon.star_min, summon.Star_max};
  const auto [least, most] = std::ranges::minmax(
      grades | std::views::transform([](const auto& grade) { return grade.row->excelData.summon_grade; }));
  return {least, most};
}

std::string SummonQuestion(const stResData_DrawStructure& summon, const std::string& costName, std::int32_t count,
                           std::int64_t price) {
  constexpr std::int32_t paidWith = 20551;
  const auto [least, most] = StarsOf(summon);
  // One grade is written alone and a range with both ends, so 3 and 5 become 3〜5.
  const std::string stars = least == most ? Format("{0}", least) : Format("{0}〜{1}", least, most);
  return ResManagerMessage::GetMsg(paidWith, costName, summon.name, count, price) + "\n" +
         ResManagerMessage::GetMsg(summon.NoticeText, stars);
}
}  // namespace

// --- The list

void KxGameScreen_Gacha::MakeGachaList() {
  // Leaves early on another tab, so the list has to be made again when the summon tab is entered.
  if (m_selectMenu != summonTab) return;
  m_GachaScrollList->SetVerticalPosition(1);
  // The old cards go first; otherwise a second call would add the new list below the old one.
  DestroyChild(m_GachaListContent);
  std::vector<std::int32_t> listed;
  // Adds a card and notes its id in listed. That gives the card's name its number, counted from 0,
  // and lets the selection be checked against what is really on show.
  const auto add = [&](const Object* cardTemplate, std::int32_t id) {
    SlotGachaCard& card = *HeroScreens::AddShown(m_GachaListContent, cardTemplate)->Get<SlotGachaCard>();
    card.object->SetName(Format("SlotGachaCard_{0:D3}", listed.size()));
    card.SetCardData(id);
    card.m_ClickHandler = [this](std::int32_t chosen) { OnButtonSlotGachaCard(chosen); };
    listed.push_back(id);
  };
  const auto& summons = DataMain_DrawStructure::Instance()->GetResEnumerator();
  // Pick-ups come first, on the big card, and need a running event besides being on sale.
  for (const auto& [id, row] : summons)
    if (row->excelData.OnSale != 0 && Summons::IsPickUp(row->excelData) && Summons::PickUpEvent(id))
      add(m_SlotGachaCardBig, id);
  HeroScreens::AddShown(m_GachaListContent, m_SlotGachaLine);
  for (const auto& [id, row] : summons) {
    const stResData_DrawStructure& summon = row->excelData;
    // An always_on of 1 lists the summon without conditions, and 0 lists it while the player holds
    // at least one of what it costs. Other values keep it out of this part of the list.
    if (summon.OnSale != 0 && (summon.always_on == 1 || (summon.always_on == 0 && HeldFor(summon) > 0)))
      add(m_SlotGachaCard, id);
  }
  // Its last ticket is gone, or its event over.
  if (std::ranges::find(listed, Selection::m_selectGachaID) == listed.end())
    Selection::m_selectGachaID = listed.empty() ? -1 : listed.front();
  // These three read the selected id, so they follow its repair above. Run earlier, they could
  // draw a summon that is no longer listed.
  MakeGachaMileage();
  MakeSpiritGachaPanel();
  UpdateGachaButton();
}

// The spirit panel isn't rebuilt here, since its heroes don't depend on the selection;
// UpdateGachaButton merely shows or hides it.
void KxGameScreen_Gacha::OnButtonSlotGachaCard(std::int32_t id) {
  Selection::m_selectGachaID = id;
  MakeGachaMileage();
  UpdateGachaButton();
}

// --- The selected summon

void KxGameScreen_Gacha::UpdateGachaButton() {
  if (m_selectMenu != summonTab) return;
  SetUI_ActiveSelf(m_PieceDescPanel, false);
  SetUI_ActiveSelf(m_GachaButtonPanel, true);
  const auto row = SelectedSummon();
  if (!row) return;
  ShowPresentation(row->excelData);
  // Without an item to pay with there is no icon or price to draw, so the purse and the offers
  // keep their last state. OnButtonGacha stops on the same condition.
  if (!DataItem_Item::Instance()->GetResource(row->excelData.resource1)) return;
  const bool isSpirit = CostsOneOf(row->excelData, {_tagITEMID::SPIRIT_STONE});
  SetUI_ActiveSelf(m_SpiritGachaPanel, isSpirit);
  SetUI_ActiveSelf(m_SpiritGachaInfoButton, isSpirit);
  ShowPurse(row->excelData);
  ShowOffers(row->excelData);
}

void KxGameScreen_Gacha::ShowPresentation(const stResData_DrawStructure& summon) {
  const bool isPickUp = Summons::IsPickUp(summon);
  for (Object* usual : {m_GachaBG.Get(), m_GachaEffect.Get(), m_HeroSkeloBase.Get()})
    SetUI_ActiveSelf(usual, !isPickUp);
  for (Object* featured : {m_GachaBG_Pickup.Get(), m_GachaEffect_Pickup.Get(), m_PickUpGachaPanel.Get()})
    SetUI_ActiveSelf(featured, isPickUp);
  // The featured hero is taken from index 1 of pick_up_hero. For a usual summon, or if the hero
  // isn't found, the method ends once the backgrounds are switched.
  const auto hero = isPickUp ? DataHero_HeroBase::Instance()->GetResource(summon.pick_up_hero[1]) : nullptr;
  if (!hero) return;
  FindHeroSkelo(m_PickUpGachaHeroSkeloBase, hero->excelData.id);
  SetUI_Text(m_PickUpGachaHeroNameText, hero->excelData.name);
  HeroDisplay::ShowImage(m_PickUpGachaGrade, HeroDisplay::Stars(hero->excelData.stargrade, false));
  if (const Ptr<GMEventData> event = Summons::PickUpEvent(summon.ID))
    SetUI_Text(m_PickUpGachaPeriodText, Summons::PeriodOf(*event));
}

/// Currencies stand in the menu above; tickets are shown here.
void KxGameScreen_Gacha::ShowPurse(const stResData_DrawStructure& summon) {
  constexpr std::int32_t amountHeld = 20426;
  const bool isScroll = Summons::IsPaidByPassScroll(summon.ID);
  const bool isCurrency =
      CostsOneOf(summon, {_tagITEMID::SILVER, _tagITEMID::GEM, _tagITEMID::FRIENDPOINT, _tagITEMID::HONORPOINT,
                          _tagITEMID::GUILDPOINT, _tagITEMID::SPIRIT_STONE});
  const std::int32_t ticket = isScroll ? passScroll : summon.resource1;
  // A summon that accepts the pass scroll shows the panel even if its single draw costs a
  // currency, and the amount is then that of the pass scroll.
  SetUI_ActiveSelf(m_TicketInfoPanel, isScroll || !isCurrency);
  SetUI_ImageEnabled(m_TicketIcon, IconOfItem(ticket));
  SetUI_Text(m_TicketAmount, ResManagerMessage::GetMsg(amountHeld, InventoryDatas::GetAmountByItemID(ticket)));
}

void KxGameScreen_Gacha::ShowOffers(const stResData_DrawStructure& summon) {
  constexpr std::int32_t once = 20006, drawTimes = 20769;
  const bool isScroll = Summons::IsPaidByPassScroll(summon.ID), isTenth = summon.is_tenth > 0;
  // Held in 64 bits, so that a high price times the number of draws can't overflow the comparison
  // or the total.
  const std::int64_t held = HeldFor(summon), price = summon.count;
  // Two draws are the least that the second button offers when a summon isn't sold by tens. At a
  // price of 3, holding 5 hides it, and holding 6 shows it with 2 draws for 6.
  const bool hasOne = held >= price, hasMany = held >= price * (isTenth ? Summons::tenDraws : 2);
  // Red dots are for tickets and the like. Silver, gems, honor points and guild points are left
  // out, though a pass scroll summon still gets one on its second button.
  const bool hasBadges =
      !CostsOneOf(summon, {_tagITEMID::SILVER, _tagITEMID::GEM, _tagITEMID::HONORPOINT, _tagITEMID::GUILDPOINT});

  // A summon sold by tens stays pressable even when the player can't pay, and the press then leads
  // to TellShortfall. For the others the button goes dead.
  SetUI_ButtonInteractable(m_GachaButton01, isTenth || hasOne);
  SetUI_ActiveSelf(m_GachaButtonIndicator01, hasBadges && hasOne);
  // The cover marks a summon that is still closed, and is laid over a button only if that button
  // would otherwise be usable.
  SetUI_ActiveSelf(ui_DisableGachaButton01, !IsSummonOpen(summon) && (isTenth || hasOne));
  SetUI_Text(m_CountText1, ResManagerMessage::GetMsg(once));
  SetUI_ImageEnabled(m_PriceIcon1, IconOfItem(summon.resource1));
  SetUI_TextNumber(m_PriceText1, price);

  SetUI_ActiveSelf(m_GachaButton10, isTenth || hasMany);
  SetUI_ActiveSelf(m_Gacha10Balloon, isTenth);
  SetUI_ActiveSelf(m_GachaButtonIndicator10, isScroll || (hasBadges && hasMany));
  SetUI_ActiveSelf(ui_DisableGachaButton10, !IsSummonOpen(summon) && (isTenth || hasMany));
  SetUI_Text(m_CountText10, ResManagerMessage::GetMsg(drawTimes, ManyDraws(summon)));
  SetUI_ImageEnabled(m_PriceIcon10, IconOfItem(isScroll ? passScroll : summon.resource1));
  // Sold by tens and paid by pass scroll, the whole lot costs one scroll. Otherwise it is the
  // single price times the draws on the button.
  SetUI_TextNumber(m_PriceText10, isTenth && isScroll ? 1 : price * ManyDraws(summon));
}

void KxGameScreen_Gacha::MakeSpiritGachaPanel() {
  if (m_selectMenu != summonTab) return;
  // Emptied first, so that a repeated call doesn't pile up cards.
  for (const Ref<Object>& holder : m_SpiritGachaHeroPanel) DestroyChild(holder);
  m_nSpiritGachaOrder = DataMain_SummonRotation::Instance()->GetOrderNumber(Summons::spiritSummon);
  for (const Ptr<HeroShowData>& hero : Summons::LineUp(SummonOdds::RateType(Summons::spiritSummon))) {
    // Five stars and more go to the first holder on big cards, the rest to the second on small
    // ones.
    const bool isBig = hero->StarGrade >= 5;
    SlotHeroCard* card = HeroScreens::AddCard(m_SpiritGachaHeroPanel[isBig ? 0 : 1],
                                              isBig ? m_SlotHeroCard_Big : m_SlotHeroCard_Sml, hero);
    card->slotClickHandler = HeroDisplay::OpenDetail;
  }
  SetUI_Text(m_SpiritGachaRemainText, "");
}

void KxGameScreen_Gacha::OnButtonGacha(std::int32_t count) {
  const auto row = SelectedSummon();
  auto cost = row ? DataItem_Item::Instance()->GetResource(row->excelData.resource1) : nullptr;
  if (!cost) return;
  const stResData_DrawStructure& summon = row->excelData;
  // A summon that looks closed gets a second test from CheckGame_StageClear, and the press ends
  // here only if that fails too.
  if (const std::int32_t gate = StageThatOpens(Unlock::Menus); !IsSummonOpen(summon) && !CheckGame_StageClear(gate, 1))
    return Trace("{0}::OnButtonGacha(), return CheckGame_StageClear nOpenStageIndex={1}", LogComponentName(this), gate);

  const bool isDravelPassScroll = count == Summons::tenDraws && Summons::IsPaidByPassScroll(summon.ID);
  if (isDravelPassScroll) {
    // Only the item named in the question changes; the number of draws stays at tenDraws.
    if (const auto scroll = DataItem_Item::Instance()->GetResource(passScroll)) cost = scroll;
  } else {
    // Raised to at least 1 so that the next test can catch an empty purse. With 2 tickets at a
    // price of 3, ManyDraws gives 0; as 1 draw it compares 2 with 3 and reports the shortfall,
    // where 0 draws would have cost nothing and passed.
    if (count == Summons::tenDraws) count = std::max(1, ManyDraws(summon));
    // The price is tested before the room, so a player who lacks both hears about the price.
    if (HeldFor(summon) < std::int64_t{summon.count} * count) return TellShortfall(summon, cost->excelData.name);
    if (!HasRoomFor(summon, count)) return;
  }
  const std::int64_t price = isDravelPassScroll ? 1 : std::int64_t{summon.count} * count;
  // The answer comes later, so the callback copies the id and the count instead of holding on to
  // the row or reading the selection, which may have changed by then.
  Dialogs::Confirm(
      SummonQuestion(summon, cost->excelData.name, count, price),
      [id = summon.ID, count, isDravelPassScroll] { Net::SendPacket_HeroGacha(id, count, isDravelPassScroll); });
}

void KxGameScreen_Gacha::OnButtonHelp() { Screens::PopUp("KxGamePopup_GachaInfo", Selection::m_selectGachaID); }
void KxGameScreen_Gacha::OnButtonSpiritGachaInfo() { Screens::PopUp("KxGamePopup_SpiritGachaInfo"); }

// --- Gifts for summoning often

void KxGameScreen_Gacha::MakeGachaMileage() {
  // Hidden first and shown again by ShowMileage, so the early returns and the summons without
  // mileage leave no old gauge behind.
  SetUI_ActiveSelf(m_GachaMileagePanel, false);
  const auto row = m_selectMenu == summonTab ? SelectedSummon() : nullptr;
  if (!row) return;
  const std::int32_t id = row->excelData.ID;
  const bool isGem = CostsOneOf(row->excelData, {_tagITEMID::GEM});
  SetUI_ActiveSelf(m_GachaMileageBG[0], isGem);
  SetUI_ActiveSelf(m_GachaMileageBG[1], !isGem);
  if (isGem) {
    // The step that the server tells may be that of the last cycle.
    const std::int32_t count = Summons::ReadGemMileage(0).count;
    // Walks the steps from 1 until there are no more, and stops at the first whose requirement
    // lies above the count. If all have been reached, the panel stays hidden.
    for (std::int32_t next = 1; const auto step = Summons::GemMileageStep(next); ++next) {
      if (step->excelData.require <= count) continue;
      const std::int32_t earlier = step->excelData.pre_quest_condition[1];
      const auto before = earlier > 0 ? DataQuest_Achievement::Instance()->GetResource(earlier) : nullptr;
      // The gauge starts at the requirement of the step before. With steps at 30 and 50 and a
      // count of 42, it shows 42 - 30 = 12 of 20, with 8 to go.
      const std::int32_t from = before ? before->excelData.require : 0;
      return ShowMileage(step->excelData.rewarditem, step->excelData.count, count - from,
                         step->excelData.require - from);
    }
  } else if (HasScrollMileage(id)) {
    const bool isLegendary = id == Net::legendarySummon;
    const std::int32_t every = DataMain_Config::GetConfigInt(isLegendary ? "c_summon_mileage_count_legendary_4_5"
                                                                         : "c_summon_mileage_count_lightdark_4_5");
    const std::int32_t gift = DataMain_Config::GetConfigInt(isLegendary ? "c_summon_mileage_reward_legendary_4_5"
                                                                        : "c_summon_mileage_reward_lightdark_4_5");
    const Ptr<HeroDrawData> drawn = UserData::dHeroDrawDatas->GetData(id);
    const std::int32_t draws = drawn ? std::max(0, drawn->nDrawCount) : 0;
    // The remainder restarts the gauge after each gift: at one gift every 10 draws, 23 draws show
    // 3 of 10, and 20 show 0 of 10. The test guards against a remainder by zero if the setting is
    // 0.
    ShowMileage(gift, 1, every > 0 ? draws % every : draws, every);
  }
}

void KxGameScreen_Gacha::ShowMileage(std::int32_t itemID, std::int32_t amount, std::int32_t progress,
                                     std::int32_t length) {
  constexpr std::int32_t untilTheGift = 21429;
  SetUI_ActiveSelf(m_GachaMileagePanel, true);
  m_GachaMileageRewardIcon->SetCardData(Make<ItemShowData>(itemID, amount), false);
  // A length of 0 gives an empty gauge instead of a division by zero.
  SetUI_Slider(m_GachaMileageGauge, length > 0 ? static_cast<float>(progress) / static_cast<float>(length) : 0);
  SetUI_Text(m_GachaMileageProgressText, ResManagerMessage::GetMsg(untilTheGift, length - progress));
}

void KxGameScreen_Gacha::OnButtonMileage() {
  constexpr std::int32_t divineScroll = 900013, lightAndDarkScroll = 900016;
  const auto row = SelectedSummon();
  if (!row) return;
  // Gem mileage has several steps and so its own popup; scroll mileage has a single gift, which is
  // previewed directly.
  if (CostsOneOf(row->excelData, {_tagITEMID::GEM})) return Screens::PopUp("KxGamePopup_GachaMileage");
  if (!HasScrollMileage(row->excelData.ID)) return;
  const std::int32_t ticket = row->excelData.ID == Net::legendarySummon ? divineScroll : lightAndDarkScroll;
  const auto paid = DataMain_DrawStructure::Instance()->GetResourceByResource1(ticket);
  // The preview needs the type of the summon that the scroll pays for, found by its cost; -1 is
  // passed when no summon takes it.
  Summons::PreviewReward(ticket, paid ? paid->excelData.Type : -1);
}
