/*
 * Draws a column of recipe cards and, for the selected group, its tree of heroes and material
 * panels. The selection lives in Selection, not in the tree, so it outlasts this object and is
 * shared. MakeList builds the cards, settles a default and goes on to MakeContent; a tap on
 * another card runs MakeContent alone.
 */
#include "heroes/mix/HeroMixTree.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/HeroMixRules.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/objects/Fields.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/mix/SlotHeroMixCard.h"
#include "net/records/HeroShowData.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(HeroMixTree);

using UtilFunction::DestroyChild;
using UtilFunction::SetUI_ActiveSelf;

void HeroMixTree::MakeList() {
  m_ListContent->SetAnchoredPosition({m_ListContent->AnchoredPosition().x, 0});
  DestroyChild(m_ListContent);
  for (const std::int32_t group : DataMain_HeroMix::Instance()->Groups()) {
    // Zero stands for no selection, so only the first group is taken: with groups 3 and 5 the
    // selection becomes 3 and stays so.
    if (Selection::m_SelectHeroMixGroup == 0) Selection::m_SelectHeroMixGroup = group;
    SlotHeroMixCard& card = *HeroScreens::AddShown(m_ListContent, m_SlotHeroMixCard)->Get<SlotHeroMixCard>();
    card.SetCardData(group);
    card.m_ClickHandler = [this](std::int32_t chosen) { OnButtonSlotCard(chosen); };
  }
  MakeContent();
}

void HeroMixTree::OnButtonSlotCard(std::int32_t nMixID) {
  // A tap on the group that is already selected draws nothing anew.
  if (std::exchange(Selection::m_SelectHeroMixGroup, nMixID) != nMixID) MakeContent();
}

void HeroMixTree::MakeContent() {
  DataMain_HeroMix& recipes = *DataMain_HeroMix::Instance();
  const std::int32_t group = Selection::m_SelectHeroMixGroup;
  for (std::int32_t place = 0; const Ref<SlotHeroCard>& card : m_lSlotHeroCards) {
    // Places count from 1, so the number is raised before use. This happens ahead of the continue
    // below, so a hidden card doesn't shift the places after it.
    const auto row = recipes.Place(group, ++place);
    const bool isKnown = row && DataHero_HeroBase::Instance()->GetResource(row->excelData.mix_material);
    SetUI_ActiveSelf(card, isKnown);
    if (!isKnown) continue;
    const Ptr<HeroShowData> hero = HeroDisplay::FromTable(row->excelData.mix_material);
    hero->isPassDisable = true;
    // Place 1 keeps its plain table look. The later ones show the stars they need and are covered
    // while the player doesn't own that hero.
    if (place > 1) {
      hero->Awaken = 1;
      hero->StarGrade = row->excelData.mix_need_star;
      card->checkDisableHandler = [](const Ptr<HeroShowData>& shown) {
        return shown && !HeroMixRules::Owns(shown->HeroID);
      };
    }
    card->slotClickHandler = HeroDisplay::OpenDetail;
    card->SetCardData(hero, false);
  }
  for (std::int32_t slot = 0; const Ref<Object>& panel : m_lResourcePanel)
    SetUI_ActiveSelf(panel, !recipes.MaterialsOf(group, ++slot).empty());
  if (onDrawn) onDrawn();
}

void HeroMixTree::Describe(Fields& f) {
  FIELDS(f, m_ListContent, m_SlotHeroMixCard, m_lSlotHeroCards, m_lResourcePanel);
}
