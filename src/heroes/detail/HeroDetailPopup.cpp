/*
 * Keeps the hero record of the popup and decides when it is drawn. OnSet and OnEnable draw nothing
 * themselves: they raise isItemUpdate, and the next OnFrame calls the derived class's
 * ShowHeroInfo. Several changes before that frame therefore cost one redraw. The button handlers
 * pass the same record on to other popups or to HeroDisplay.
 */
#include "heroes/detail/HeroDetailPopup.h"

#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "ui/stack/Screens.h"

void HeroDetailPopup::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroTitle, heroAbility, skillMenu, heroPos2, ButtonHeroTake);
  CALLS(f, OnButtonStory, OnButtonHeroTake, OnButtonHeroTalk, OnClickHeroSkelo, OnButtonClose);
}

void HeroDetailPopup::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Ptr<HeroShowData> given = HeroScreens::RecordOf<HeroShowData>(data, this);
  heroShowData = given ? Make<HeroShowData>(given) : Make<HeroShowData>();
  const Value& flag = HeroScreens::Argument(data, 1);
  // Anything but a flag that is set counts as no.
  isHeroTake = flag.IsFlag() && flag.Flag();
  isItemUpdate = true;
}

void HeroDetailPopup::OnEnable() {
  RvController::OnEnable();
  isItemUpdate = true;
}

void HeroDetailPopup::OnDisable() {
  RvController::OnDisable();
  // OnEnable needs no matching call, since the redraw it requests shows the model again through
  // ShowHeroInfo.
  heroPos2.SetShown(false);
}

void HeroDetailPopup::OnFrame() {
  // The request is cleared before the record is checked, so one raised while the hero has no row
  // is dropped, not kept for later.
  if (std::exchange(isItemUpdate, false) && heroShowData && heroShowData->heroBaseData) ShowHeroInfo();
}

void HeroDetailPopup::OnButtonStory() { Screens::PopUp("KxGamePopup_HeroBook_Story", heroShowData); }
/// Not over a battle: the way there closes all popups, also the result that leads out of it.
bool HeroDetailPopup::MayGoFor(const DataHero_HeroBaseRow& hero) {
  return !hero.listLocation_id.empty() && !Screens::IsSceneActive("KxGamePlay02");
}

void HeroDetailPopup::OnButtonHeroTake() { Screens::PopUp("KxGamePopup_HeroTake", heroShowData); }

void HeroDetailPopup::OnButtonHeroTalk() {
  if (heroShowData && heroShowData->heroBaseData) HeroDisplay::OpenStatistics(heroShowData);
}

void HeroDetailPopup::OnClickHeroSkelo() {
  if (heroShowData && heroShowData->heroBaseData) HeroDisplay::PlayLobbyVoice(heroShowData->HeroID);
}
