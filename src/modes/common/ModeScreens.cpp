/*
 * Holds steps shared by the screens of several modes: changing screens and music, opening popups,
 * and filling item, hero and model widgets. The functions keep no state of their own. What a
 * following screen needs is written to PreLocalStatus or passed as a payload before that screen is
 * opened. ShowItem decides whether an item can be shown, and the reward cards and item rows rely
 * on it.
 */
#include "modes/common/ModeScreens.h"

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

void ModeScreens::TellMenu(const std::string& screenName) {
  if (UtilEventManager* const events = UtilEventManager::Instance()) events->hitCheckGameMenu(screenName);
}

void ModeScreens::PlayMusic(const std::string& music) {
  if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->Audio_PlayMusic(music, true);
}

bool ModeScreens::LeavesForNewDay() { return UtilFunction::CheckDailyDataUpdateGotoLobby(StageMessage::newDay); }

void ModeScreens::ReturnToWorldMap() {
  Dialogs::ShowLoadWaiter("KxGameScreen_Area");
  Screens::Screen("KxGameScreen_Area");
}

void ModeScreens::OpenStart(std::int32_t stage, std::int32_t nRID) {
  // The stage and its nRID go into the shared selection first, so that the popup finds them when
  // it opens.
  PreLocalStatus::g_SelectStageInfo.nStageIndex(stage);
  PreLocalStatus::g_SelectStageInfo.nRID = nRID;
  Screens::AddScreen("KxGamePopup_Start_Explore");
}

void ModeScreens::ShowHelp(std::int32_t title, std::int32_t text) {
  Screens::PopUp("KxGamePopup_Desc", Value::List{ResManagerMessage::GetMsg(title), ResManagerMessage::GetMsg(text)});
}

void ModeScreens::ShowHeroDetails(const Ptr<HeroShowData>& hero) {
  if (!hero || !hero->heroBaseData) return;
  // An HSN other than 0 opens the first form of the popup, 0 the second.
  Screens::PopUp(hero->HSN != 0 ? "KxGamePopup_HeroInfo_Detail01" : "KxGamePopup_HeroInfo_Detail02", Value::List{hero});
}

bool ModeScreens::ShowItem(SlotItemCard* card, std::int32_t itemID, std::int32_t amount) {
  const bool isKnown = card && itemID > 0 && DataItem_Item::Instance()->GetResource(itemID);
  // An unknown item clears the card's data as well as hiding it, so a reused card keeps nothing of
  // its former item.
  if (card) card->SetCardData(isKnown ? Make<ItemShowData>(itemID, amount) : nullptr, false);
  UtilFunction::SetUI_ActiveSelf(card, isKnown);
  return isKnown;
}

void ModeScreens::ShowRewards(const std::vector<Ref<SlotItemCard>>& cards, const DataStage_StageBaseRow& stage) {
  std::size_t next = 0;
  // The place advances only after an item was shown, so an unknown one leaves no gap. Three
  // rewards with an unknown second fill cards 0 and 1; the loop below hides the rest by showing
  // item 0. Rewards beyond the last card are dropped.
  for (const std::int32_t item : stage.lStageRewardID)
    if (next < cards.size() && ShowItem(cards[next], item)) ++next;
  while (next < cards.size()) ShowItem(cards[next++], 0);
}

void ModeScreens::AddItem(Object* row, const Object* cardTemplate, std::int32_t itemID, std::int32_t amount) {
  // Tested before the copy is made, or an unknown item would leave a hidden card in the row.
  if (!row || !cardTemplate || itemID <= 0 || !DataItem_Item::Instance()->GetResource(itemID)) return;
  Object* const card = UtilFunction::AddChild(row, cardTemplate);
  card->SetActive(true);
  ShowItem(card->Find<SlotItemCard>(), itemID, amount);
}

void ModeScreens::ShowInDeck(SlotHeroCard* card, const Ptr<HeroShowData>& hero) {
  card->ItemListType = HeroItemList::eHeroList::HeroDeck;
  card->heroDispType = SlotHeroCard::SlotDispType::TypeD;
  card->SetCardData(hero, false);
}

void ModeScreens::ShowModel(ModelView* view, Image* picture, const Ptr<HeroData>& hero) {
  // Without a hero or its base data both the kind and the model are null, which hides the picture
  // and empties the view.
  const auto kind = hero ? hero->heroBaseData : nullptr;
  Object* const model = kind ? hero->GetHeroPrefab() : nullptr;
  UtilFunction::SetUI_ActiveSelf(picture, kind && !model);
  if (kind && !model) UtilFunction::SetUI_ImageEnabled(picture, ResManager::GetResSprite(kind->excelData.Heroillust));
  // The same model stays as it is, so drawing the screen again doesn't restart its Idle motion.
  if (view->Template() == model) return;
  view->SetTemplate(model);
  if (Animator* const motion = view->Model() ? view->Model()->Find<Animator>() : nullptr) motion->Play("Idle");
}

void ModeScreens::UseRegionLogo(Image* image) {
  // Only a picture named bg_logo is exchanged, so a layout with another picture keeps it. If the
  // regional sprite can't be found, the old one stays.
  if (!image || UtilFunction::Region_Server() != "tw" || image->SpriteName() != "bg_logo") return;
  if (Sprite* const logo = ResManager::GetResSprite("bg_logo_tw")) image->SetSprite(logo);
}
