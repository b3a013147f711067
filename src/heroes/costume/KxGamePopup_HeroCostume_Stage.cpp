/*
 * Shows the hero's figure on the looks screen, as a picture or a model, and covers each switch
 * with a curtain. Two slots take turns: curHeroShowIdx is the one in front, while the other
 * receives the next hero out of sight. A pick from the hero list passes through TakePickedHero and
 * LoadHeroShow, after which PlayCurtainByChangeHero swaps the slots and rebuilds the rest of the
 * screen.
 */
#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "core/log/Memory.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/rows/HeroRows.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/costume/KxGamePopup_HeroCostume.h"
#include "net/records/HeroShowData.h"
#include "net/wire/Packet.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"
#include "ui/stack/UISettingLogic.h"

using UtilFunction::ClearMemory, UtilFunction::FindHeroSkelo, UtilFunction::SetUIObject3d_ActiveSelfAndCleanup,
    UtilFunction::SetUI_ActiveSelf;

void KxGamePopup_HeroCostume::ShowLook(std::size_t slot, std::int32_t look) {
  if (!heroShowData->heroBaseData) return;
  const stResData_HeroBase& hero = heroShowData->heroBaseData->excelData;
  const auto costume = look > HeroLook::awakened ? DataHero_Costume::Instance()->GetResource(look) : nullptr;
  // A costume brings its own model. A costume number without a row falls back to the hero's plain
  // model.
  const std::string model = costume                      ? costume->excelData.heroPrefab
                            : look == HeroLook::awakened ? hero.AwakenPrefab
                                                         : hero.heroPrefab;
  UI_HeroObjectList[slot]->SetTemplate(model.empty() ? nullptr : ResManager::GetResPrefab(model));

  // The awakened look has no picture of its own here, so going from plain to awakened changes the
  // model and leaves the picture alone. The hero's id is part of the key because the illustration
  // passed below belongs to the hero.
  const std::pair art(hero.id, costume ? costume->excelData.heroSkelo : hero.heroSkelo);
  // The picture is loaded again only if hero or figure differ from what this slot last showed.
  // OnSet empties prevHeroSkelo to force a load.
  if (std::exchange(prevHeroSkelo[slot], art) != art)
    FindHeroSkelo(UI_HeroSkeloBaseList[slot], art.second, hero.Heroillust);
}

void KxGamePopup_HeroCostume::ShowFrontSlot() {
  for (std::size_t slot = 0; slot < prevHeroSkelo.size(); ++slot) {
    SetUI_ActiveSelf(UI_HeroSkeloBaseList[slot], slot == curHeroShowIdx);
    SetUIObject3d_ActiveSelfAndCleanup(UI_HeroObjectList[slot], slot == curHeroShowIdx);
  }
  ShowDisplayMode();
}

void KxGamePopup_HeroCostume::ShowDisplayMode() {
  const bool showsPicture = selectCostumeHeroShow == 1;
  SetUI_ActiveSelf(heroShowBtnList[0], !showsPicture);
  SetUI_ActiveSelf(heroShowBtnList[1], showsPicture);
  SetUI_ActiveSelf(UI_HeroSkeloPanel, showsPicture);
  SetUI_ActiveSelf(Hero3DobjectPanel, !showsPicture);
}

void KxGamePopup_HeroCostume::SwitchDisplay(std::int32_t mode) {
  // The mode is stored at once, but ShowDisplayMode applies it when the curtain routine gets
  // there. Choosing the current mode plays nothing.
  if (std::exchange(selectCostumeHeroShow, mode) != mode) Start(PlayCurtain());
}

// --- The curtain

void KxGamePopup_HeroCostume::CloseCurtain() {
  const float ratio = UISettingLogic::Instance()->GetScreenRatio();
  SetUI_ActiveSelf(Cover, true);
  SetUI_ActiveSelf(CurtainAnim, true);
  // A 4:3 screen, with a ratio of about 1.333, falls within these bounds and gets its own
  // animation.
  CurtainAnim->Play(ratio > 1.3f && ratio < 1.35f ? "UIFX_costume_curtain2" : "UIFX_costume_curtain");
  Sound::Play("COSTUME_curtain");
}

void KxGamePopup_HeroCostume::HideCurtain() {
  SetUI_ActiveSelf(CurtainAnim, false);
  SetUI_ActiveSelf(Cover, false);
}

Routine KxGamePopup_HeroCostume::PlayCurtain() {
  CloseCurtain();
  // The display changes 0.27 seconds into the animation, and the curtain goes 0.99 seconds after
  // the start. These times must fit the clip, or the change would be seen.
  co_await Seconds(0.27f);
  ShowDisplayMode();
  co_await Seconds(0.72f);
  HideCurtain();
}

// --- Another hero

void KxGamePopup_HeroCostume::OnButtonChangeHero() {
  // Clears an earlier pick, so that closing the list without a choice cannot apply it.
  changeHeroShowData = nullptr;
  // The callback holds a Ref and not a bare pointer, since the screen may be gone by the time it
  // runs.
  Screens::PopUp("KxGamePopup_HeroCostumeList", Value::List{this}, {}, [self = Ref(this)] {
    if (!self || !self->changeHeroShowData) return;
    if (self->changeHeroShowData->HeroID == self->heroShowData->HeroID)
      self->changeHeroShowData = nullptr;
    else
      self->Start(self->PlayCurtainByChangeHero());
  });
}

bool KxGamePopup_HeroCostume::TakePickedHero() {
  if (!changeHeroShowData) return false;
  // From here on the hero no longer comes from the hero's page, which lets SetMainHero take the
  // first owned copy.
  IsFromHeroInfo = false;
  // Read before the exchange below empties changeHeroShowData.
  const bool isOwned = changeHeroShowData->HSN > 0;
  heroShowData = std::exchange(changeHeroShowData, nullptr);
  LoadHeroShow();
  if (isOwned) HeroDisplay::SelectAndTell(heroShowData);
  return true;
}

void KxGamePopup_HeroCostume::LoadHeroShow() {
  // The copies are gathered in tempHeroItemList because the visible list still shows the hero
  // before until the curtain has closed.
  ListCopies(*tempHeroItemList);
  if (!tempHeroItemList->listHeroShow.empty())
    heroShowData = Make<HeroShowData>(tempHeroItemList->listHeroShow.front());
  // ^ 1 turns 0 into 1 and 1 into 0, which gives the slot at the back. ChoiceFor picks the same
  // look that MakeSlotData will select later, so figure and selected card agree.
  ShowLook(curHeroShowIdx ^ 1, HeroLook::ChoiceFor(*heroShowData).first);
}

Routine KxGamePopup_HeroCostume::PlayCurtainByChangeHero() {
  const bool isChanged = TakePickedHero();
  SetUI_ActiveSelf(Cover, true);  // the cards still belong to the hero before
  co_await Seconds(0.1f);
  CloseCurtain();
  co_await Seconds(0.27f);
  // The prepared slot comes to the front through the index alone; ShowFrontSlot then shows it and
  // shuts the other down.
  if (isChanged) curHeroShowIdx ^= 1;
  ShowFrontSlot();
  co_await Seconds(0.53f);
  if (isChanged) {
    // The same order as in OnSet. isItemUpdate is not needed: the figure already stands in the
    // front slot, AddLookCard draws the cards, and SetButton is called directly.
    MakeHeroList();
    SetMainHero();
    MakeSlotData();
    SetButton();
  }
  co_await Seconds(0.15f);
  HideCurtain();
  ClearMemory();
}
