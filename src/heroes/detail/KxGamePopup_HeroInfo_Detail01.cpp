/*
 * Shows a hero that a player owns, with runes, skills and stats, and lets the owner lock it or
 * make it the leader. The base class calls ShowHeroInfo on the frame after a change. When
 * checkHeroReached names this hero, its record is first made anew from UserData. For another
 * player's hero the record from the payload stays, the leader and lock buttons are hidden, and
 * their handlers do nothing.
 */
#include "heroes/detail/KxGamePopup_HeroInfo_Detail01.h"

#include <cstdint>

#include "cards/hero/HeroDisplay.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ModelView.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/common/HeroSheet.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroInfo_Detail01);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonImage, UtilFunction::SetUI_ButtonInteractable;

namespace {
constexpr const char* wornRunePopup = "KxGamePopup_Rune_SlotDetail";
}

void KxGamePopup_HeroInfo_Detail01::Describe(Fields& f) {
  HeroDetailPopup::Describe(f);
  FIELDS(f, buttonHeroLock, buttonHeroLeader, buttonEquipSlot);
  CALLS(f, OnButton_EquipSlot, OnButton_HeroLeader, OnButton_HeroLock, OnCancelButton);
}

void KxGamePopup_HeroInfo_Detail01::OnCreate() {
  RvController::OnCreate();
  skillMenu.BindToTooltips(true);
}

void KxGamePopup_HeroInfo_Detail01::OnEnable() {
  HeroDetailPopup::OnEnable();
  Listen(UtilEventManager::checkHeroReached, &KxGamePopup_HeroInfo_Detail01::HandleEventManagerCheckHeroReached);
}

void KxGamePopup_HeroInfo_Detail01::OnDisable() {
  HeroDetailPopup::OnDisable();
  // Both popups are screens of their own and would otherwise stay open without the hero they
  // belong to.
  Screens::CheckSceneClose("KxGamePopup_Skill_RangeMap", true);
  Screens::CheckSceneClose(wornRunePopup, true);
}

bool KxGamePopup_HeroInfo_Detail01::IsAnothers() const {
  return heroShowData && HeroDisplay::IsAnothers(*heroShowData);
}

void KxGamePopup_HeroInfo_Detail01::HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List&) {
  // Another player's hero is left out, as its HSN must not bring in a hero from this player's own
  // data. If the hero is no longer in dHeroDatas, the last record stays on show.
  if (heroShowData && id == heroShowData->HSN && !IsAnothers())
    if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(id)) heroShowData = Make<HeroShowData>(hero);
  // Raised whichever hero the event names, because the buttons also depend on who leads now.
  isItemUpdate = true;
}

void KxGamePopup_HeroInfo_Detail01::ShowHeroInfo() {
  constexpr float unitsOfOffset = 100;
  const HeroShowData& hero = *heroShowData;
  const stResData_HeroBase& base = hero.heroBaseData->excelData;
  _ShowButton();
  heroPos2.Show(base, hero.Awaken >= 1, hero.GetHeroPrefab());
  heroPos2.ShowStars(hero.StarGrade, hero.Awaken >= 1);
  Vec3 offset = heroPos2.heroPos2_object->TargetOffset();
  // The table gives the shift in hundredths: 25 becomes 0.25, and -50 becomes -0.5. Only x is
  // replaced; the other parts of the offset are kept.
  offset.x = static_cast<float>(base.ui_3dx) / unitsOfOffset;
  heroPos2.heroPos2_object->SetTargetOffset(offset);
  _Show_Rune();
  skillMenu.Show(hero);
  heroTitle.Show(base, HeroTitle::LevelOfMax(hero, nHeroMaxLevel));
  heroAbility.Show(heroShowData, {.tellsMoveRange = false, .usesUnitData = false});
}

// Gives three cases. The leader shows its badge on a button that cannot be clicked, and no lock.
// Another hero at hand shows both buttons. A hero that is not at hand shows neither. Needs a
// record with its row, which OnFrame has checked.
void KxGamePopup_HeroInfo_Detail01::_ShowButton() {
  // A hero in training or storage can be neither made the leader nor locked.
  const bool isAtHand = !IsAnothers() && UserData::dHeroDatas->GetData(heroShowData->HSN),
             isLeader = isAtHand && HeroDisplay::IsLeader(heroShowData->HSN);
  buttonHeroLeader->SetEnabled(!isLeader);
  SetUI_ButtonImage(buttonHeroLeader, ResManager::GetResSprite(isLeader ? "i_hero_leader" : "i_hero_leader2"));
  SetUI_ActiveSelf(buttonHeroLeader, isAtHand);
  SetUI_ActiveSelf(buttonHeroLock, isAtHand && !isLeader);
  SetUI_ButtonImage(buttonHeroLock,
                    ResManager::GetResSprite(heroShowData->Lock == 1 ? "i_hero_lock" : "i_hero_unlock"));
  // Both must agree: the sender of the payload has to allow the question, and there has to be a
  // place to go to.
  SetUI_ButtonInteractable(ButtonHeroTake, isHeroTake && MayGoFor(*heroShowData->heroBaseData));
}

void KxGamePopup_HeroInfo_Detail01::_Show_Rune() {
  // Slots count from 1, in the order of the cards, and the same number serves as key of the rune.
  for (std::int32_t slot = 1; SlotItemCard * card : buttonEquipSlot) {
    const auto shown = Make<ItemShowData>();
    shown->SetShowData(heroShowData->dRuneDatas->GetData(slot));
    shown->slotSeqNo = slot;
    card->SetCardData(shown, false);
    card->SetTooltip(false);
    // This runs on every redraw. Without the removal, handlers would pile up and one click would
    // open the popup several times.
    card->itemCard.cardButton->onClick.RemoveAll();
    // The slot is captured by value, so each card keeps its own number while the loop counts on.
    card->itemCard.cardButton->onClick.Add(this, [this, slot] { OnButton_EquipSlot(slot); });
    ++slot;
  }
}

void KxGamePopup_HeroInfo_Detail01::OnButton_EquipSlot(std::int32_t nEquipSlotIndex) {
  RvSceneManager* const stack = RvSceneManager::Instance();
  // Slots start at 1 but the list at 0: with six cards, 1 to 6 pass and become 0 to 5, while 0 and
  // 7 are ignored.
  if (!stack || nEquipSlotIndex < 1 || nEquipSlotIndex > std::ssize(buttonEquipSlot)) return;
  stack->CheckPopUp(wornRunePopup, Value::List{buttonEquipSlot[nEquipSlotIndex - 1]},
                    [stack](RvController*) { stack->ShieldOff(wornRunePopup); });
}

void KxGamePopup_HeroInfo_Detail01::OnButton_HeroLeader() {
  if (!IsAnothers()) HeroScreens::AskToLead(heroShowData);
}

void KxGamePopup_HeroInfo_Detail01::OnButton_HeroLock() {
  if (!IsAnothers()) HeroScreens::ToggleLock(heroShowData);
}
