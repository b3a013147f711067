/*
 * Lays out the summoned heroes as cards, announces the rare ones in chat and offers to summon
 * again. OnSet takes the number of heroes as m_GachaCount; ShowOffer, called at the end of
 * DrawList, may lower it to what the player can pay, and the checks and the request behind the
 * button then use that lowered count. Summoning again and closing both pass through ShowMileage,
 * so a pending reward is shown once, whichever comes first.
 */
#include "heroes/arrival/KxGameScreen_GetHeroList.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/Chat.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/requests/ShopList.h"
#include "net/requests/Summon.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/GameUI_Notice.h"

REGISTER_COMPONENT(KxGameScreen_GetHeroList);

using UtilFunction::CheckMaxHeroInventory, UtilFunction::CheckMaxRuneInventory, UtilFunction::DestroyChild,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

namespace {
constexpr std::int32_t passScroll = 900050;  // pays for ten draws of the first summon
constexpr std::int32_t drawsAtOnce = 10;
}  // namespace

void KxGameScreen_GetHeroList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, UI_ContentUp, UI_ContentMid, UI_ContentDown, m_SlotCard, m_GachaButton, m_ExitButton, UI_PriceImage,
         UI_PriceText, UI_CountText);
  CALLS(f, OnGachaButton, OnCloseButton);
}

void KxGameScreen_GetHeroList::OnSet(const Value& data) {
  RvController::OnSet(data);
  result = SummonResult(data, this);
  m_GachaCount = result.heroes->Datas.Count();
  isSceneClose = false;
  m_CheckTime = Clock::Time() + 1;
  DrawList();
}

void KxGameScreen_GetHeroList::OnEnable() {
  RvController::OnEnable();
  // OnFrame turns the button on again once m_CheckTime, set in OnSet, has passed.
  m_ExitButton->SetEnabled(false);
  HeroScreens::TellMenu(*this);
}

void KxGameScreen_GetHeroList::OnDisable() {
  RvController::OnDisable();
  Sound::StopAll();
}

void KxGameScreen_GetHeroList::OnFrame() {
  if (!isSceneClose && Clock::Time() >= m_CheckTime) m_ExitButton->SetEnabled(true);
}

void KxGameScreen_GetHeroList::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnCloseButton();
}

// --- The heroes

void KxGameScreen_GetHeroList::DrawList() {
  constexpr std::int32_t mostInOneRow = 5;
  Sound::Play("SUMMON_result_final");
  if (GameUI_Notice* notice = GameUI_Notice::Existing()) notice->EnableBlackBG(false);
  // The screen can be given a new result while the old cards still stand, so all three rows are
  // emptied.
  for (const Ref<Object>& row : {UI_ContentUp, UI_ContentMid, UI_ContentDown}) DestroyChild(row);
  const std::int32_t count = result.heroes->Datas.Count();
  for (std::int32_t place = 0; const auto& [hsn, hero] : result.heroes->Datas) {
    if (!hero || !DataHero_HeroBase::Instance()->GetResource(hero->HeroID)) continue;
    // Up to five heroes share the middle row. More are split, with the odd one below: 10 gives 5
    // and 5, 7 gives 3 above and 4 below.
    AddHero(*hero, count <= mostInOneRow ? UI_ContentMid : place++ < count / 2 ? UI_ContentUp : UI_ContentDown);
    TellChat(*hero);
  }
  ShowOffer();
}

void KxGameScreen_GetHeroList::AddHero(const HeroData& hero, Object* row) const {
  const bool isHumbleSummon = result.m_GachaID == 2 || result.m_GachaID == 4;  // three stars are luck there
  // The table supplies the basics; the stars and skill of the hero really drawn are then written
  // over them.
  const auto shown = HeroDisplay::FromTable(hero.HeroID);
  shown->StarGrade = hero.StarGrade;
  shown->SkillID = hero.SkillID;
  shown->isNewItem = hero.isNewGet > 0;
  // A three-star hero gets the effect from summons 2 and 4, since 3 > 2; elsewhere it takes four
  // stars.
  shown->isRareFX = hero.StarGrade > (isHumbleSummon ? 2 : 3);
  SlotHeroCard* const card = HeroScreens::AddCard(row, m_SlotCard, shown);
  card->heroDispType = SlotDispType::TypeF;
  card->slotClickHandler = HeroDisplay::OpenDetail;
}

void KxGameScreen_GetHeroList::TellChat(const HeroData& hero) const {
  NetworkChatManager* const chat = NetworkChatManager::Instance();
  const std::int32_t worthTelling = DataMain_Config::GetConfigInt("c_chat_char_draw");
  // A setting below 1 turns the announcements off. At 5, a five-star hero is told and a four-star
  // one isn't.
  if (!chat || worthTelling < 1 || hero.StarGrade < worthTelling) return;
  for (const auto room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::HeroGacha, room, hero.HeroID, result.m_GachaID, hero.HSN, "");
}

// --- Once more

bool KxGameScreen_GetHeroList::CanUseScroll(const stResData_DrawStructure& summon) const {
  // Reads m_GachaCount, so changing the count changes this answer: ten draws of summon 1 qualify,
  // nine don't.
  return summon.ID == 1 && m_GachaCount == drawsAtOnce && InventoryDatas::GetAmountByItemID(passScroll) > 0;
}

void KxGameScreen_GetHeroList::ShowOffer() {
  constexpr std::int32_t drawTimes = 20769;
  // A mix leaves the id at -1, and there is nothing to repeat.
  SetUI_ActiveSelf(m_GachaButton, result.m_GachaID >= 0);
  const auto row = result.m_GachaID >= 0 ? DataMain_DrawStructure::Instance()->GetResource(result.m_GachaID) : nullptr;
  const auto cost = row ? DataItem_Item::Instance()->GetResource(row->excelData.resource1) : nullptr;
  if (!cost) return;
  const stResData_DrawStructure& summon = row->excelData;
  const auto scroll = CanUseScroll(summon) ? DataItem_Item::Instance()->GetResource(passScroll) : nullptr;
  SetUI_ImageEnabled(UI_PriceImage, ResManager::GetResSprite((scroll ? scroll : cost)->excelData.icon));

  const bool isAlwaysAsMany = summon.is_tenth >= 1;
  // Summons marked is_tenth keep their count. For the others the count falls to what is
  // affordable: holding 250 at 30 each pays for 8, so ten draws become 8. The test for a price of
  // at least 1 also prevents a division by zero.
  if (!isAlwaysAsMany && summon.count >= 1)
    m_GachaCount = std::min(m_GachaCount, InventoryDatas::GetAmountByItemID(summon.resource1) / summon.count);
  // An is_tenth summon stays clickable without enough money; CheckCost then points to the shop.
  SetUI_ButtonInteractable(m_GachaButton, isAlwaysAsMany || m_GachaCount > 0);
  const std::int32_t offered = std::max(m_GachaCount, 1);  // who can't pay sees what one costs
  SetUI_Text(UI_CountText,
             ResManagerMessage::GetMsg(drawTimes, isAlwaysAsMany ? offered : std::min(offered, drawsAtOnce)));
  // One scroll covers the whole set of draws, so the price is 1. Otherwise 8 draws at 30 cost 240,
  // multiplied in 64 bits so that large prices don't overflow.
  SetUI_TextNumber(UI_PriceText, isAlwaysAsMany && scroll ? 1 : std::int64_t(summon.count) * offered);
}

/// If it is too much, the player is shown the way to the shop.
bool KxGameScreen_GetHeroList::CheckCost(const stResData_DrawStructure& summon) const {
  constexpr std::int32_t tooLittle = 20395;
  // Having exactly enough passes. The product is formed in 64 bits here too.
  if (InventoryDatas::GetAmountByItemID(summon.resource1) >= std::int64_t(summon.count) * m_GachaCount) return true;
  // Only silver leads to the silver shop; a lack of anything else leads to the one for gems.
  const _tagSHOPTYPE shop =
      summon.resource1 == static_cast<std::int32_t>(_tagITEMID::SILVER) ? _tagSHOPTYPE::SILVER : _tagSHOPTYPE::GEM;
  if (const auto cost = DataItem_Item::Instance()->GetResource(summon.resource1))
    Net::OfferShop(shop, ResManagerMessage::GetMsg(tooLittle, cost->excelData.name));
  return false;
}

/// What crystals and spirit stones have paid for is always taken in.
bool KxGameScreen_GetHeroList::HasRoom(const stResData_DrawStructure& summon) const {
  constexpr std::int32_t bringsHeroes = 0, bringsRunes = 1;
  const auto cost = static_cast<_tagITEMID>(summon.resource1);
  if (cost == _tagITEMID::GEM || cost == _tagITEMID::SPIRIT_STONE) return true;
  if (summon.reward_item_type == bringsHeroes) return !CheckMaxHeroInventory(0, m_GachaCount, 1);
  // Rewards that are neither heroes nor runes need no room.
  return summon.reward_item_type != bringsRunes || !CheckMaxRuneInventory(0, m_GachaCount, 1);
}

void KxGameScreen_GetHeroList::OnGachaButton() {
  const auto row = DataMain_DrawStructure::Instance()->GetResource(result.m_GachaID);
  if (!row || isSceneClose) return;
  const std::int32_t isDravelPassScroll = CanUseScroll(row->excelData) ? 1 : 0;
  // A scroll replaces the payment check but not the one for room. Cost is tested first, so a
  // player who can't pay gets the shop offer before room is looked at.
  if ((!isDravelPassScroll && !CheckCost(row->excelData)) || !HasRoom(row->excelData)) return;
  // The values are copied because the request may only go out after the reward has been shown.
  ShowMileage([summon = result.m_GachaID, draws = m_GachaCount, isDravelPassScroll] {
    Net::SendPacket_HeroGacha(summon, draws, isDravelPassScroll);
  });
}

/// Once, if there is one.
void KxGameScreen_GetHeroList::ShowMileage(std::function<void()> then) {
  constexpr std::int32_t mileageReward = 21330;
  // Taking the reward out of the result is what makes it appear once; a later call finds nothing
  // and goes straight to the follow-up, if one was given.
  const Ptr<InventoryData> reward = std::exchange(result.m_sMileageInventoryData, nullptr);
  if (reward && reward->ItemID > 0) return Net::ShowReward(Net::ShowDataOf(reward, mileageReward), {}, std::move(then));
  if (then) then();
}

void KxGameScreen_GetHeroList::OnCloseButton() {
  // The flag also stops OnGachaButton, so no summon can start once closing has begun.
  if (std::exchange(isSceneClose, true)) return;
  CloseThis();
  ShowMileage({});
}
