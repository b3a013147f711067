// One answer for everything that can be used: behind what was used up comes what that kind of thing brings.
#include <algorithm>
#include <utility>

#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/ItemEffect.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/HeroGradeShowData.h"
#include "net/records/Inventory.h"
#include "net/records/Popups.h"
#include "net/records/RewardShowData.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Goods.h"
#include "net/requests/HeroGrade.h"
#include "net/requests/Holdings.h"
#include "net/requests/Item.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

namespace {
constexpr std::int32_t riftIsOpen = 20925, gotThings = 21239, rewardsTitle = 20671, keptInBag = 21241;
}  // namespace

// A thing without a table row sends nothing and says nothing. A rift ticket is stopped here with a
// message while the player already has at least one rift of their own.
void Net::SendPacket_ItemUse(const InventoryData& sInventoryData) {
  const auto item = DataItem_Item::Instance()->GetResource(sInventoryData.ItemID);
  if (!item) return;
  if (item->excelData.system_efx == "Cash_rift_open" && UserData::lRiftDungeonDatas->GetMyEventCount() >= 1)
    return Dialogs::ShowMessage(riftIsOpen);
  Send(CI_ItemUse, sInventoryData);
}
// A choice goes out under the same packet number as a plain use, with one more number behind the
// thing. Its answer therefore comes to OnResponse_ItemUse as well.
void Net::SendPacket_ItemSelect(const InventoryData& sInventoryData, std::int32_t nSelectID) {
  Send(CI_ItemUse, sInventoryData, nSelectID);
}
void Net::SendPacket_ItemUseRuneSelect(const InventoryData& sInventoryData, std::int32_t nRuneType) {
  Send(CI_ItemUse, sInventoryData, nRuneType);
}
void Net::SendPacket_ItemUseChangeName(const InventoryData& sInventoryData, const std::string& sNewName) {
  Send(CI_ItemUse, sInventoryData, sNewName);
}

namespace {
void ShowThing(const Ptr<InventoryData>& thing, std::function<void()> closed = {}) {
  ShowReward(ShowDataOf(thing), {}, std::move(closed));
}
Ptr<ListInventoryDatas> GainThings(InPacket& iPacket) {
  const Ptr<ListInventoryDatas> things = Read<ListInventoryDatas>(iPacket);
  // The things are in the bag before the caller gets the list to show, so closing or skipping a
  // popup loses nothing.
  UserData::dInventoryDatas->AddDatas(*things);
  return things;
}
void TellBag() { Dialogs::ShowToast(keptInBag); }

// --- Boxes

void OnResponseItemUseCashResource(InPacket& iPacket) {
  // What was used up lies before what was gained, and the two are initialised in this order.
  const Ptr<InventoryData> used = Spend(iPacket), gained = Gain(iPacket);
  // The popup gets a deep copy, because the boost case below changes the ItemID. Doing that on the
  // gained record itself would change more than the picture.
  const Ptr<InventoryData> shown = UtilFunction::FieldDeepClone(gained);
  // A boost is shown as the thing that stands for its strength.
  if (used->itemBaseData && gained->itemBaseData && gained->itemBaseData->excelData.system_efx == "Exp_boost") {
    shown->ItemID = used->itemBaseData->excelData.system_efx_param[2];
    // The row still belongs to the old ItemID after the line above, so it must be looked up again.
    shown->FindBaseData();
  }
  ShowThing(shown);
}

void OnResponseItemUseCashPackage(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<ListInventoryDatas> gained = GainThings(iPacket);
  // Asked before AddTickets is given the list, so only the things from the packet decide whether
  // the bag is mentioned.
  const bool isForBag =
      std::ranges::any_of(gained->Datas, [](const Ptr<InventoryData>& thing) { return !IsSkipFilterData(*thing); });
  // The heroes follow the things in the packet, so GainHeroes can only run after GainThings.
  AddTickets(*gained, *GainHeroes(iPacket));
  std::ranges::sort(gained->Datas, {}, [](const Ptr<InventoryData>& thing) { return thing->ItemID; });
  // The toast waits in the callback, and the flag is captured by value since this handler may have
  // returned by then.
  ShowRewards(gained, gotThings, [isForBag] {
    if (isForBag) TellBag();
  });
}

void OnResponseItemUseCashSelect(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<InventoryData> chosen = Read<InventoryData>(iPacket);
  // The chosen record is in the packet even when heroes were chosen. Only one with a valid ISN
  // belongs in the bag.
  if (chosen->ISN > 0) UserData::dInventoryDatas->AddData(chosen, true);
  // Heroes are read whatever was chosen, and they win: if there is at least one, the thing is not
  // shown. If neither came, nothing is shown.
  const Ptr<HeroDatas> heroes = GainHeroes(iPacket);
  if (heroes->GetBeginData())
    ShowHeroes(*heroes);
  else if (chosen->ISN > 0)
    ShowThing(chosen);
}

void OnResponseItemUseCashHero(InPacket& iPacket) {
  Spend(iPacket);
  ShowHeroes(*GainHeroes(iPacket));
}

void OnResponseItemUseRandomGet(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<ListInventoryDatas> gained = GainThings(iPacket);
  AddTickets(*gained, *GainHeroes(iPacket));
  // The size is taken after AddTickets has had the list. Several entries open the list popup,
  // exactly one is shown as drawn, and an empty list shows nothing.
  if (gained->Datas.size() > 1)
    ShowRewards(gained, rewardsTitle);
  else if (!gained->Datas.empty())
    ShowDrawn(gained->Datas[0]);
}
void OnResponseItemUseExclusiveRandomGet(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<ListInventoryDatas> gained = GainThings(iPacket);
  // Differs from the plain random box in the 0 given here and in showing a single thing as a
  // normal reward, not as a draw.
  AddTickets(*gained, *GainHeroes(iPacket), 0);  // shown without a number
  if (gained->Datas.size() > 1)
    ShowRewards(gained, rewardsTitle);
  else if (!gained->Datas.empty())
    ShowThing(gained->Datas[0]);
}

/// Chosen by their kind; they are shown in no order, as if drawn.
void ShowShuffled(const Ptr<ListInventoryDatas>& things) {
  // Every thing gets its random number before the sort. Drawing numbers inside the comparison
  // would give the sort contradictory answers, which it does not allow.
  for (const Ptr<InventoryData>& thing : things->Datas) thing->nSortValue = Random::Range(0, 100);
  std::ranges::sort(things->Datas, {}, [](const Ptr<InventoryData>& thing) { return thing->nSortValue; });
  ShowRewards(things, gotThings);
}
void OnResponseItemUseRuneSelect(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<InventoryDatas> runes = Read<InventoryDatas>(iPacket);
  // The runes come as a map keyed by ISN. They go into the bag in that form and are then copied to
  // a list, since a map cannot be put in another order.
  UserData::dInventoryDatas->AddDatas(*runes);
  const auto shown = Make<ListInventoryDatas>();
  for (const auto& [isn, rune] : runes->Datas) shown->Datas.push_back(rune);
  ShowShuffled(shown);
}
void OnResponseItemUseRuneGemSelect(InPacket& iPacket) {
  Spend(iPacket);
  ShowShuffled(GainThings(iPacket));
}

// --- Pieces

/// Strong heroes are told of in the chat.
void TellChatOfUse(const HeroData& hero) {
  NetworkChatManager* chat = NetworkChatManager::Instance();
  // Nothing is posted without a chat, without a valid hero or below five stars: a hero of 4 stars
  // stays silent, one of 5 is told of.
  if (!chat || hero.HeroID <= 0 || hero.StarGrade < 5) return;
  if (UtilFunction::IsExceptionHero(hero.HeroID, true, true, true)) return;
  // The same notice goes out twice, once to each room.
  for (const auto room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::HeroPieceCraft, room, hero.HeroID, 0, hero.HSN, "");
}

void ShowCrafted(const Ptr<InventoryData>& thing) {
  const auto& row = thing->itemBaseData;
  // A thing without a row counts as having no effect, so it is shown without the toast about the
  // bag.
  const _tagSYSTEMEFFECT effect = row ? ItemEffectOf(row->excelData.system_efx) : _tagSYSTEMEFFECT::none;
  const bool isTicket =
      effect == _tagSYSTEMEFFECT::Cash_exist_select_hero || effect == _tagSYSTEMEFFECT::Cash_exist_random_hero;
  // The empty std::function is written out because both sides of the choice need a common type,
  // and a bare function name has none with an empty pair of braces.
  ShowThing(thing, isTicket ? TellBag : std::function<void()>());
}

void OnResponseItemUseCraftItem(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<InventoryData> crafted = Read<InventoryData>(iPacket);
  // A crafted thing ends the handler here: no heroes are read, no craft quest counts and
  // hitCheckGacha is not raised. Below this point the piece has made heroes.
  if (crafted->ISN >= 1) {
    UserData::dInventoryDatas->AddData(crafted, true);
    return ShowCrafted(crafted);
  }
  const Ptr<HeroDatas> heroes = GainHeroes(iPacket);
  // Only the first hero counts for the quests and the chat, even if more are shown.
  if (const Ptr<HeroData> hero = heroes->GetBeginData()) {
    CountQuest(HERO_PIECE_CRAFT);
    if (hero->heroBaseData) CountQuest(HERO_PIECE_CRAFT_ELEMENT, hero->heroBaseData->excelData.elenemt);
    const Ptr<InventoryData> ticket = ShowHeroes(*heroes);
    // The chat hears of the hero only if ShowHeroes returned a ticket whose type is HERO.
    if (ticket && ticket->itemBaseData->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::HERO))
      TellChatOfUse(*hero);
  }
  // Raised even when no hero came with the answer.
  Raise(&UtilEventManager::hitCheckGacha);
}

// --- Tickets

void OnResponseItemUseRiftOpen(InPacket& iPacket) {
  Spend(iPacket);
  TakeOpenedRift(Read<RiftDungeonData>(iPacket));
}

void OnResponseItemUseChangeName(InPacket& iPacket) {
  Spend(iPacket);
  // The name is taken from the answer and not from what was sent, so the record holds what the
  // server wrote back.
  UserData::sCharacterData->Name = iPacket.DecodeStr();
  constexpr std::int32_t saved = 20254;
  Dialogs::ShowToast(saved);
  // Screens that wait for a change of name hear of it under its own packet number.
  // OnResponse_ItemUse then reports IC_ItemUse too, so two answers go out.
  Answered(IC_ChangeName, 0, {0});
  CountQuest(CHANGE_NAME);
}

void CountPromotion(const HeroData& hero, std::int32_t starsBefore) {
  CountQuest(HERO_GRADEUP_TOTAL);
  CountQuest(HERO_GRADEUP_STARGRADE, hero.StarGrade);
  const std::int32_t chosen = UserData::sCharacterData->EventHeroSN;
  // The steps below count only for the hero chosen for the event, and only while that event runs.
  // The two quests above count for every promotion.
  if (chosen <= 0 || chosen != hero.HSN) return;
  if (!UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR)) return;
  constexpr std::int32_t mostStars = 6;  // a server may tell absurd ones
  // The grade before is reported too: a rise from 3 to 5 sets 3, 4 and 5. An unknown hero has 0
  // before and starts at 1, and a told grade of 900 ends at 6.
  for (std::int32_t stars = std::max(starsBefore, 1); stars <= std::min(hero.StarGrade, mostStars); ++stars)
    SetQuestValueData(SELECTHERO_GRADEUP, 0, 0, 0, stars, 0, false);
}

void OnResponseItemUseHeroGradeUp(InPacket& iPacket) {
  Spend(iPacket);
  const Ptr<HeroData> hero = Read<HeroData>(iPacket);
  // The old values must be fetched before SetData puts the new hero in place, as the quests and
  // the popup need both. A hero not held before counts as 0 stars and level 0.
  const Ptr<HeroData> before = UserData::dHeroDatas->GetData(hero->HSN);
  const std::int32_t starsBefore = before ? before->StarGrade : 0, levelBefore = before ? before->Level : 0;
  UserData::dHeroDatas->SetData(hero, true);
  CountPromotion(*hero, starsBefore);
  // Reads on in the same packet, so it has to stay behind the hero.
  TakePromotionMissions(iPacket);
  const auto risen = Make<HeroGradeShowData>();
  risen->SetInitData(Make<HeroShowData>(hero));
  constexpr std::int32_t price = 0;
  Screens::PopUp("KxGamePopup_Hero_GradeUp", Value::List{Value::List{risen}, price, starsBefore, levelBefore});
}

// The effect comes from the packet, not from the item's row. Effects that share a case have
// answers of the same layout. A new effect needs its case here, or the rest of its packet stays
// unread and the used thing is not taken off.
void ReadEffect(_tagSYSTEMEFFECT effect, InPacket& iPacket) {
  using enum _tagSYSTEMEFFECT;
  switch (effect) {
    case Cash_resource: return OnResponseItemUseCashResource(iPacket);
    case Cash_package: return OnResponseItemUseCashPackage(iPacket);
    case Cash_select:
    case Cash_select_hero:
    case Cash_exist_select_hero: return OnResponseItemUseCashSelect(iPacket);
    case Cash_hero: return OnResponseItemUseCashHero(iPacket);
    case Cash_exist_random_hero:
    case Cash_random_get: return OnResponseItemUseRandomGet(iPacket);
    case Cash_exclusion_random_get: return OnResponseItemUseExclusiveRandomGet(iPacket);
    case Cash_craft: return OnResponseItemUseCraftItem(iPacket);
    case Cash_rift_open: return OnResponseItemUseRiftOpen(iPacket);
    case Cash_name_change: return OnResponseItemUseChangeName(iPacket);
    case Cash_straight_promotion: return OnResponseItemUseHeroGradeUp(iPacket);
    case Cash_rune_set_select: return OnResponseItemUseRuneSelect(iPacket);
    case Cash_Amplify_set_select:
    case Cash_Convert_set_select: return OnResponseItemUseRuneGemSelect(iPacket);
    default: return;  // nothing more has come
  }
}

void OnResponse_ItemUse(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  // On failure nothing more is read, and the screens get their answer from the message's callback
  // instead of at once.
  if (result != 0) return Dialogs::ShowMessage(result, [result] { Answered(IC_ItemUse, result); });
  ReadEffect(static_cast<_tagSYSTEMEFFECT>(iPacket.Decode4()), iPacket);
  // The bag has been brought up to date by ReadEffect, so listeners that look at it now see the
  // new state. This also runs for effects without a case.
  Raise(&UtilEventManager::hitCheckInven);
  Answered(IC_ItemUse);
}

void InitPacket_ItemUse() { AddPacketHandlers({{IC_ItemUse, OnResponse_ItemUse}}); }
const Family itemUseFamily(Family::Item, InitPacket_ItemUse);
}  // namespace
