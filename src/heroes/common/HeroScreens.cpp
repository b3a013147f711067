/*
 * Gives the hero screens shared helpers that read payloads, fill small widgets and ask before
 * something is bought or changed. Slot purchases pass through OfferSlots, which checks the limit,
 * asks, and checks the silver before the request goes out. AskToLead and ToggleLock look the hero
 * up in UserData by its HSN. With a NetworkManager they send a request; without one they change
 * the local records and raise hitCheckHero themselves.
 */
#include "heroes/common/HeroScreens.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/Silver.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Hero.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::AddChild, UtilFunction::LogComponentName, UtilFunction::LogError, UtilFunction::LogFormat,
    UtilFunction::Region_Server, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace HeroScreens {
const Value& Argument(const Value& data, std::size_t index) {
  // It is static because a reference to it is returned. An index past the end gives it too, so
  // callers need not check the length.
  static const Value none;
  if (!data.IsList()) return index == 0 ? data : none;
  return index < data.Items().size() ? data.Items()[index] : none;
}

void LogBadPayload(const Component* screen) { LogError(Format("*** Error {0}::OnSet()", LogComponentName(screen))); }

Object* AddShown(Object* parent, const Object* objectTemplate) {
  // The copy is switched on explicitly, so the template itself can stay hidden in the layout.
  Object* const made = AddChild(parent, objectTemplate);
  SetUI_ActiveSelf(made, true);
  return made;
}

SlotHeroCard* AddCard(Object* parent, const Object* cardTemplate, const Ptr<HeroShowData>& hero) {
  SlotHeroCard* const card = AddShown(parent, cardTemplate)->GetOrAdd<SlotHeroCard>();
  card->SetCardData(hero, false);
  return card;
}

void HoldAtTop(const RvController& screen, ScrollView* scroll) {
  // After the opening animation this does nothing, so it can't undo the player's own scrolling.
  if (screen.IsAnimEnded || !scroll) return;
  // The layout has to be up to date before the position is set, because the position is relative
  // to the content's height.
  Canvas::UpdateAll();
  scroll->SetVerticalPosition(1);
}

void ShowDots(const std::vector<Ref<Toggle>>& dots, std::size_t lit) {
  // With lit = 3 the dots 0, 1 and 2 are on and the rest off; a number above the count of dots
  // lights them all.
  for (std::size_t i = 0; i < dots.size(); ++i) dots[i]->SetOn(i < lit);
}

void ShowCount(Text* text, std::size_t heroes, std::int32_t slots) {
  SetUI_Text(text, Format("<color=#ffe47f>{0}</color>/{1}", heroes, slots));
}

void ShowRegionalLogo(Image* logo) {
  // Only the standard logo is exchanged, so a logo with another sprite stays, as does the standard
  // one when no regional sprite is found.
  if (!logo || logo->SpriteName() != "bg_logo" || Region_Server() != "tw") return;
  if (Sprite* regional = ResManager::GetResSprite("bg_logo_tw")) logo->SetSprite(regional);
}

void TellMenu(const Component& screen) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGameMenu(screen.object->Name());
}

namespace {
void OfferSlots(const std::string& question, std::int64_t slotsThen, const char* maxKey, std::int64_t cost,
                void (*buy)()) {
  constexpr std::int32_t noMoreSlots = 20087;
  // slotsThen is the number after the purchase, so reaching the maximum exactly is allowed: with a
  // maximum of 100, 95 + 5 passes and 96 + 5 is turned down.
  if (slotsThen > DataMain_Config::GetConfigInt(maxKey)) return Dialogs::ShowMessage(noMoreSlots);
  // The silver is checked when the player agrees, not when the question opens. The lambda copies
  // what it needs, because this function has returned by then.
  const auto yes = Dialogs::CloseThenOnce([=] {
    if (Silver::Check(cost)) buy();
  });
  Screens::PopUp("OpTypedPopup",
                 MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo, question,
                                               OpTypedPopupPrice::Icon::Money, Format("{0:#,0}", cost), yes));
}

constexpr std::int32_t addSlotsQuestion = 20064;
}  // namespace

void ConfirmEach(std::vector<std::string> questions, std::function<void()> yes) {
  if (questions.empty()) return yes();
  const std::string first = questions.front();
  questions.erase(questions.begin());
  // Each yes asks the remaining questions, and the empty list at the end runs the action. After A
  // and B are both agreed to, yes runs once; an answer that doesn't confirm leaves the chain
  // there. Both values are copied because the dialog outlives this call.
  Dialogs::Confirm(first, [questions, yes] { ConfirmEach(questions, yes); });
}

void OfferHeroSlots() {
  const std::int64_t slots = UserData::sCharacterData->HeroInventorySlotLimitCount,
                     step = DataMain_Config::GetConfigInt("c_unit_slot_extend_no");
  // The price rises with the slots already added: with a start of 50, 60 slots and a price of 100,
  // the next step costs 1,000. Fewer slots than the start would give a negative cost, which is
  // held at 0 below.
  const std::int64_t cost = (slots - DataMain_Config::GetConfigInt("c_unit_slot_start")) *
                            DataMain_Config::GetConfigInt("c_unit_slot_extend_price");
  OfferSlots(ResManagerMessage::GetMsg(addSlotsQuestion, step, UserData::dHeroDatas->Datas.Count(), slots),
             slots + step, "c_unit_slot_max", std::max<std::int64_t>(cost, 0), Net::SendPacket_UpgradeHeroSlot);
}

void OfferStorageSlots() {
  constexpr std::int32_t openStorage = 20941;
  const std::int64_t slots = UserData::sCharacterData->HeroStorageSlotLimitCount,
                     step = DataMain_Config::GetConfigInt("c_unit_storage_slot_extend_no");
  // A limit of 0 means that the storage has not been opened yet, which has its own question and
  // price. Later steps have one fixed price, and both cases send the same request.
  OfferSlots(
      slots == 0 ? ResManagerMessage::GetMsg(openStorage)
                 : ResManagerMessage::GetMsg(addSlotsQuestion, step, UserData::dHeroStorageDatas->Datas.Count(), slots),
      slots + step, "c_unit_storage_slot_max",
      DataMain_Config::GetConfigInt(slots == 0 ? "c_unit_storage_open_price" : "c_unit_storage_slot_extend_price"),
      Net::SendPacket_UpgradeHeroStorageSlot);
}

void AskToLead(const Ptr<HeroShowData>& hero) {
  constexpr std::int32_t makeLeader = 20382;
  // The row is needed for the name in the question, and a hero that already leads is not asked
  // about.
  if (!hero || !hero->heroBaseData || !UserData::dHeroDatas->GetData(hero->HSN) || HeroDisplay::IsLeader(hero->HSN))
    return;
  Dialogs::Confirm(ResManagerMessage::GetMsg(makeLeader, hero->heroBaseData->excelData.name), [hsn = hero->HSN] {
    if (NetworkManager::Instance()) return Net::SendPacket_ChangeDefenderHero(hsn, 0);
    // The former leader's number is kept so that listeners hear about both heroes, the one that
    // lost the lead and the one that got it. The new leader is locked as well.
    const std::int32_t before = std::exchange(UserData::sCharacterData->DefenderHero, hsn);
    UserData::dHeroDatas->GetData(hsn)->Lock = 1;
    Net::Raise(&UtilEventManager::hitCheckHero, before);
    Net::Raise(&UtilEventManager::hitCheckHero, hsn);
  });
}

void ToggleLock(const Ptr<HeroShowData>& hero) {
  const Ptr<HeroData> owned = hero ? UserData::dHeroDatas->GetData(hero->HSN) : nullptr;
  // The owned record decides, not the one passed in. A leader that is still unlocked may be locked
  // here.
  if (!owned || (HeroDisplay::IsLeader(owned->HSN) && owned->Lock == 1)) return;
  const std::int32_t lock = owned->Lock < 1 ? 1 : 0;
  LogFormat("OnButton_HeroLock(), isLock={0}", {lock});
  if (NetworkManager::Instance()) return Net::SendPacket_HeroLock(owned->HSN, lock);
  owned->Lock = lock;
  Net::Raise(&UtilEventManager::hitCheckHero, owned->HSN);
}

std::int32_t SalePrice(const std::vector<Ptr<HeroShowData>>& heroes) {
  std::int32_t price = 0;
  // A grade without a row adds nothing to the sum. The entries themselves must not be null.
  for (const Ptr<HeroShowData>& hero : heroes)
    if (const auto grade = DataMain_Grade::Instance()->GetResource(hero->StarGrade)) price += grade->excelData.Price;
  return price;
}
}  // namespace HeroScreens
