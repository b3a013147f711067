/*
 * Fills a popup with the title of an area and the reward at its end, and holds it open for at
 * least a second. OnSet reads the payload, checks it and passes on to DrawArea and DrawItem;
 * DrawItem draws a plain item first and lets DrawHero replace parts of it if the reward is a hero.
 * The pictures come from the reward's existing card, so that card has to be up to date before they
 * are read. OnFrame counts the time that OnButtonClose tests.
 */
#include "modes/world/KxGamePopup_FirstStageReward.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/general/DataMain_Private.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

using UtilFunction::SetUI_ImageSizeEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_FirstStageReward);

void KxGamePopup_FirstStageReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, First_UIFX_FinalRewardF, heroSkeloBase, hero_SubPanel, First_AreaText, First_ItemName, First_ItemText,
         hero_ElementText, hero_ClassText, First_ItemImage, First_ItemGrade, hero_ElementImage, hero_ClassImage);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_FirstStageReward::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Set back before reading, so that a short payload leaves defaults and not the values of the
  // last opening.
  std::int32_t areaIndex = 0;
  sFirstItemCard = nullptr;
  m_nDeltaTime = 0;
  PayloadReader(this, data)(areaIndex)(sFirstItemCard);
  const auto area = DataStage_AreaBase::Instance()->GetResource(
      areaIndex != 0 ? areaIndex : PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  // The draw methods dereference all of these without asking again, so a payload that lacks one
  // closes the popup before anything is drawn.
  if (!area || !sFirstItemCard || !sFirstItemCard->itemShowData || !sFirstItemCard->itemShowData->itemBaseData)
    return FinishScene();
  DrawArea(area->excelData);
  DrawItem();
}

void KxGamePopup_FirstStageReward::DrawArea(const stResData_Area& area) {
  // Area IDs count from 1 and their messages lie in a row, so area 3 uses firstArea + 2. An ID
  // outside the story areas has no such message and shows as "Area." with its number.
  const bool hasLabel = area.ui_area_id >= 1 && area.ui_area_id <= AreaIndex::storyAreas;
  const std::string label = hasLabel ? ResManagerMessage::GetMsg(StageMessage::firstArea + area.ui_area_id - 1)
                                     : Format("Area.{0}", area.ui_area_id);
  SetUI_Text(First_AreaText,
             Format("<color=#6EAAFF>{0} {1}</color> {2}", label,
                    ResManagerMessage::GetMsg(StageMessage::firstLevel + area.difficulty - 1), area.areaname));
}

void KxGamePopup_FirstStageReward::DrawItem() {
  sFirstItemCard->UpdateCardData();  // its pictures are taken over
  const ItemShowData& reward = *sFirstItemCard->itemShowData;
  const stDataItem_Item& item = reward.itemBaseData->excelData;
  SetUI_Text(First_ItemName, reward.Amount > 1 ? Format("{0} x{1}", item.name, reward.Amount) : item.name);
  SetUI_Text(First_ItemText, item.desc);
  UtilFunction::SetUI_ImageEnabled(First_ItemImage, sFirstItemCard->itemCard.cardIcon->GetSprite());
  // The grade and the hero parts are cleared for every reward. DrawHero brings them back, and as
  // it may return early, nothing of a hero shown before can remain.
  SetUI_ImageSizeEnabled(First_ItemGrade, nullptr);
  UtilFunction::SetUI_ActiveSelf(hero_SubPanel, false);
  UtilFunction::SetUI_ActiveSelf(heroSkeloBase, false);
  if (IsItemType(reward, _tagITEMTYPE::HERO)) DrawHero(item);
  UtilFunction::SetUI_ActiveSelf(First_UIFX_FinalRewardF, true);
}

void KxGamePopup_FirstStageReward::DrawHero(const stDataItem_Item& item) {
  constexpr std::int32_t firstFairyItem = 988000, fairyItems = 1000;
  // For a hero item, the second effect parameter holds the key of the hero's row. Without such a
  // row the popup stays as DrawItem left it.
  const std::int32_t heroID = item.system_efx_param[1];
  const auto row = DataHero_HeroBase::Instance()->GetResource(heroID);
  if (!row) return;
  const stResData_HeroBase& hero = row->excelData;
  // The item's icon gives way only if an illustration or a skeleton can be loaded; otherwise it
  // stays as the picture of the hero.
  if (ResManager::GetResSprite(hero.Heroillust) || ResManager::GetResPrefab(hero.heroSkelo)) {
    UtilFunction::SetUI_ImageEnabled(First_ItemImage, nullptr);
    UtilFunction::SetUI_ActiveSelf(heroSkeloBase, true);
    UtilFunction::FindHeroSkelo(heroSkeloBase, hero.heroSkelo, hero.Heroillust);
  }
  // Items 988000 to 988999 keep their item description. For other heroes the first line of speech
  // takes its place, if there is one.
  const bool isFairy = item.index >= firstFairyItem && item.index < firstFairyItem + fairyItems;
  if (const auto talk = isFairy ? nullptr : DataMain_Private::Instance()->GetResource(heroID);
      talk && !talk->listSpeech.empty())
    SetUI_Text(First_ItemText, talk->listSpeech.front());

  // Undoes the clearing in DrawItem: for heroes the grade image shows the star picture of the
  // reward's card.
  SetUI_ImageSizeEnabled(First_ItemGrade, sFirstItemCard->itemCard.cardStar->GetSprite());
  UtilFunction::SetUI_ActiveSelf(hero_SubPanel, true);
  UtilFunction::SetUI_ImageEnabled(hero_ElementImage, ResManager::GetResSprite(Format("i_pro_{0}", hero.elenemt)));
  UtilFunction::SetUI_ImageEnabled(hero_ClassImage, HeroDisplay::ClassIcon(hero));
  SetUI_Text(hero_ElementText, HeroDisplay::ElementName(hero));
  SetUI_Text(hero_ClassText, HeroDisplay::ClassName(hero));
}

void KxGamePopup_FirstStageReward::OnFrame() { m_nDeltaTime += Clock::RealDeltaTime(); }

void KxGamePopup_FirstStageReward::OnButtonClose() {
  constexpr float lockSeconds = 1;
  // A tap before the second is over is dropped, not remembered, so the player has to tap again.
  if (m_nDeltaTime >= lockSeconds) FinishScene();
}
