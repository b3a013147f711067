/*
 * Builds one card for each location in a hero's data row and takes the player to the chosen place.
 * OnSet reads the payload and has the cards made; a click comes back as a card number, which picks
 * the route from listHeroTake. After the player confirms, Follow closes the open popups and either
 * jumps to a fixed screen or leaves a stage to GotoStage. GotoStage writes the global stage
 * selection that accompanies the screens it opens.
 */
#include "heroes/detail/KxGamePopup_HeroTake.h"

#include <cstdint>

#include "cards/rules/Shortcuts.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/Guild.h"
#include "net/records/HeroShowData.h"
#include "net/requests/Guild.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroTake);

using NetworkModule::UserData;
using UtilFunction::DestroyChild;

void KxGamePopup_HeroTake::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroTitle, slotTakeCard, UI_ScrollRect);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_HeroTake::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Ptr<HeroShowData> hero = HeroScreens::RecordOf<HeroShowData>(data, this);
  if (!hero || !hero->heroBaseData) return;
  _Set_HeroData(*hero->heroBaseData);
  heroTitle.Show(hero->heroBaseData->excelData);
}

void KxGamePopup_HeroTake::OnFrame() { HeroScreens::HoldAtTop(*this, UI_ScrollRect); }

void KxGamePopup_HeroTake::_Set_HeroData(const DataHero_HeroBaseRow& hero) {
  // Routes and cards are emptied together, because a card's number is also its index in
  // listHeroTake.
  listHeroTake.clear();
  DestroyChild(UI_ScrollRect->Content());
  for (std::int32_t i = 0; i < std::ssize(hero.listLocation_id); ++i) {
    // The two location lists run in parallel: entry i of one belongs to entry i of the other, and
    // at() throws if the second is shorter.
    listHeroTake.push_back(Make<SlotTakeCard::TakeShowData>(hero.listLocation_id[i], hero.listLocation_param.at(i)));
    Object* const card = HeroScreens::AddShown(UI_ScrollRect->Content(), slotTakeCard);
    card->SetName(Format("{0}_{1}", slotTakeCard->Name(), i));
    card->Get<SlotTakeCard>()->SetCardData(listHeroTake.back(), i, [this](std::int32_t n) { OnButton_GotoTake(n); });
  }
}

void KxGamePopup_HeroTake::OnButton_GotoTake(std::int32_t n) {
  constexpr std::int32_t goThere = 20562;
  if (n < 0 || n >= std::ssize(listHeroTake) || !listHeroTake[n]->buttonEnable) return;
  // The callback keeps its own Ptr to the route and doesn't capture this, so it depends neither on
  // the list staying as it is nor on the popup still being there.
  Dialogs::Confirm(ResManagerMessage::GetMsg(goThere, listHeroTake[n]->buttonText),
                   [route = listHeroTake[n]] { Follow(*route); });
}

void KxGamePopup_HeroTake::Follow(const SlotTakeCard::TakeShowData& route) {
  // Popups are closed before anything is opened, or the newly opened popup would be closed as
  // well.
  Screens::CloseAllPopUp();
  Screens::CheckSceneClose("KxGameScreen_HeroList");
  switch (route.location_id) {
    case SlotTakeCard::Route::Summon: return Net::MoveShortcut("KxGameScreen_Gacha", 0);
    case SlotTakeCard::Route::Mix: return Net::MoveShortcut("KxGameScreen_Gacha", 1);
    case SlotTakeCard::Route::Arena: return Net::MoveShortcut("KxGameScreen_Arena_DefenseLobby", 0);
    case SlotTakeCard::Route::Guild:
      // The lobby is opened here only if the request call returns false and the player has a guild
      // number above 0.
      if (!Net::SendPacket_MyGuildInfo(false) && UserData::sGuildData->GuildSN > 0)
        Screens::AddScreen("KxGameScreen_Guild_Lobby");
      return;
    // Takes Route::Stage and also ids that match no enumerator; the parameter is then read as a
    // stage id.
    default: return GotoStage(route.location_param);
  }
}

void KxGamePopup_HeroTake::GotoStage(std::int32_t stageID) {
  constexpr std::int32_t runeAreas = 20000, awakenAreas = 40000, specialAreas = 90000;
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageID);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) return;
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaIndex = area->excelData.area_index;
  // Rune and awakening dungeons only set a root index and go on to the start popup. Explore adds
  // its stage selection first, while rift and special dungeons leave through a shortcut and never
  // reach the code below.
  switch (area->eAreaModeType) {
    case AreaModeType::Explore:
      UserData::m_nExplore_Difficulty = stage->excelData.difficulty;
      selected.nStageIndex(0);
      Screens::AddScreen("KxGamePopup_Select_ExploreStage");
      break;
    case AreaModeType::RuneDungeon: selected.nAreaRootIndex = runeAreas; break;
    case AreaModeType::AwakenDungeon: selected.nAreaRootIndex = awakenAreas; break;
    case AreaModeType::RiftDungeon:
    case AreaModeType::SpecialDungeon:
      Screens::CheckSceneClose("KxGamePopup_HeroBook", true);
      Screens::CheckSceneClose("KxGameScreen_HeroList", true);
      if (area->eAreaModeType == AreaModeType::RiftDungeon)
        return Net::MoveShortcut("KxGameScreen_RiftDungeon", SlotTakeCard::riftAreas);
      Net::MoveShortcut("KxGameScreen_DungeonList", specialAreas);
      // Written again after the shortcut, so that this area stays selected whatever MoveShortcut
      // did to it.
      selected.nAreaIndex = area->excelData.area_index;
      return;
    default: break;
  }
  // For Explore this replaces the 0 that was in place while the stage selection was being added.
  selected.nStageIndex(stageID);
  selected.nRID = 0;
  Dialogs::ShowLoadWaiter("KxGamePopup_Start_Explore");
  Screens::AddScreen("KxGamePopup_Start_Explore");
}
