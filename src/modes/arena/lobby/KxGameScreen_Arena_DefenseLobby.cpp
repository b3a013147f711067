/*
 * Draws the arena's home screen, with the tower, the defending heroes and the player's standing,
 * and leads on to the other arena screens. Drawing is done in OnFrame and requested through two
 * flags: a false isFindObject3D rebuilds the models, a true isItemUpdate redraws the figures.
 * Events and popup callbacks set a flag instead of drawing, so several requests before a frame
 * cost one redraw. A number received in OnSet waits in m_nQuickRank for the same frame.
 */
#include "modes/arena/lobby/KxGameScreen_Arena_DefenseLobby.h"

#include <algorithm>
#include <utility>

#include "cards/rules/GameDataDisplay.h"
#include "core/UtilEventManager.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/arena/ranks/KxGameScreen_Arena_Rank.h"
#include "modes/common/ModeScreens.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Decks.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::DrawArenaRankImageSmall, UtilFunction::GetNowGmTimeAddHour,
    UtilFunction::GetResionSeasonInitOffSetTime, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_Arena_DefenseLobby);

void KxGameScreen_Arena_DefenseLobby::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, model_DefenseTower, listHeroDeck, gradeName, userName, arenaPoint, arenaRanking, towerLv,
         ui_ShopBalloonText, rank_gradeImage, rank_gradeRoman, ui_ResultNoticeDot, ui_ShopBalloonPanel);
  CALLS(f, OnButton_Enter, OnButton_Record, OnButton_Ranking, OnButton_Weekly, OnButton_Upgrade, OnButton_DefenseDeck,
        OnButton_Shop, OnButton_ArenaProfile, OnButtonGameDesc);
}

void KxGameScreen_Arena_DefenseLobby::DefenseCardRow::Describe(Fields& f) {
  FIELDS(f, heroDeckEmptyBg, heroShadow, model_DefenseDeck, heroDeckInfoButton);
}

void KxGameScreen_Arena_DefenseLobby::OnButton_Enter() {
  if (!ArenaRules::CheckWeekOpen() || !ArenaRules::CheckSeasonOpen()) return;
  // This selection is shared beyond the screen, so it is reset before the next screen is added and
  // no earlier area index is carried along.
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = 0;
  Screens::AddScreen("KxGameScreen_Arena_ExploreStage");
}

void KxGameScreen_Arena_DefenseLobby::OnButton_Record() { OpenRanks(KxGameScreen_Arena_Rank::Records); }

void KxGameScreen_Arena_DefenseLobby::OnButton_Ranking() { OpenRanks(KxGameScreen_Arena_Rank::Ranking); }

void KxGameScreen_Arena_DefenseLobby::OnButton_Weekly() { OpenRanks(KxGameScreen_Arena_Rank::WeeklyRewards); }

void KxGameScreen_Arena_DefenseLobby::OnButton_Upgrade() { OpenAndRebuild("KxGamePopup_Arena_Tower"); }

void KxGameScreen_Arena_DefenseLobby::OnButton_DefenseDeck() { OpenAndRebuild("KxGamePopup_Arena_DefenseDeck"); }

void KxGameScreen_Arena_DefenseLobby::OnButton_Shop() { Net::Open_ShopList(_tagSHOPTYPE::HONORPOINT); }

void KxGameScreen_Arena_DefenseLobby::OnButton_ArenaProfile() { Screens::PopUp("KxGamePopup_Arena_Profile"); }

void KxGameScreen_Arena_DefenseLobby::OnButtonGameDesc() {
  ModeScreens::ShowHelp(ArenaText::rulesTitle, ArenaText::rules);
}

void KxGameScreen_Arena_DefenseLobby::OnButton_HeroInfo(std::int32_t nHSN) {
  // Looked up at the time of the tap; if no hero is found under this HSN, nothing opens.
  if (const auto hero = UserData::dHeroDatas->GetData(nHSN))
    Screens::PopUp("KxGamePopup_HeroInfo_Detail01", Value::List{Make<HeroShowData>(hero)});
}

void KxGameScreen_Arena_DefenseLobby::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload without a number leaves a request that is still waiting untouched.
  m_nQuickRank = Versus::NumberOf(this, data).value_or(m_nQuickRank);
}

void KxGameScreen_Arena_DefenseLobby::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkResponseArenaLevelUpTower, &KxGameScreen_Arena_DefenseLobby::OnTowerRaised);
  Versus::Announce(this);
  // OnDisable has cleared the models, so both flags ask for a complete redraw whenever the screen
  // comes back.
  isFindObject3D = false;
  isItemUpdate = true;
}

void KxGameScreen_Arena_DefenseLobby::OnDisable() {
  RvController::OnDisable();
  model_DefenseTower->Clear();
  for (DefenseCardRow& row : listHeroDeck) row.model_DefenseDeck->Clear();
}

void KxGameScreen_Arena_DefenseLobby::OnFrame() {
  constexpr std::int32_t toRecords = 1;
  // std::exchange sets the flag before the work starts and returns its old value, so each request
  // is served once, and one raised during the drawing survives until the next frame.
  if (!std::exchange(isFindObject3D, true)) {
    model_DefenseTower->SetTemplate(ArenaRules::TowerModel());
    ShowObjectDeck();
  }
  // The number is used up whatever it is: 1 opens the records once, and any other value is
  // dropped.
  if (std::exchange(m_nQuickRank, 0) == toRecords) OnButton_Record();
  if (std::exchange(isItemUpdate, false)) ShowDataDefence();
}

void KxGameScreen_Arena_DefenseLobby::OpenRanks(std::int32_t tab) {
  if (ArenaRules::CheckSeasonOpen()) Screens::AddScreen("KxGameScreen_Arena_Rank", Value::List{tab});
}

// For popups whose outcome can change the models on this screen. The callback only clears the
// flag, and only if the screen still exists; OnFrame does the rebuilding.
void KxGameScreen_Arena_DefenseLobby::OpenAndRebuild(const std::string& popup) {
  Screens::PopUp(popup, {}, {}, [self = Ref(this)] {
    if (self) self->isFindObject3D = false;
  });
}

void KxGameScreen_Arena_DefenseLobby::ShowObjectDeck() {
  const Ptr<DeckData> deck = ArenaRules::OwnDeck(DeckKey::arenaDefence);
  // Stops at the shorter of the two lists, so a scene with fewer rows than the deck has places is
  // not overrun.
  for (std::size_t slot = 0; slot < std::min(listHeroDeck.size(), deck->aSlotHero.size()); ++slot) {
    const DefenseCardRow& row = listHeroDeck[slot];
    const std::int32_t hsn = deck->aSlotHero[slot].nSlotHSN;
    const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
    // A hero who is not found and one without a prefab end alike: the model is null and the row
    // shows as empty.
    Object* model = hero ? hero->GetHeroPrefab() : nullptr;
    row.model_DefenseDeck->SetTemplate(model);
    SetUI_ActiveSelf(row.heroDeckEmptyBg, model == nullptr);
    SetUI_ActiveSelf(row.heroShadow, model != nullptr);
    SetUI_ActiveSelf(row.heroDeckInfoButton, model != nullptr);
    // This method runs again on each rebuild. Without the removal the handlers would pile up, and
    // after three rebuilds one tap would open the details three times.
    row.heroDeckInfoButton->onClick.RemoveAll();
    row.heroDeckInfoButton->onClick.Add(this, [this, hsn] { OnButton_HeroInfo(hsn); });
  }
}

void KxGameScreen_Arena_DefenseLobby::ShowDataDefence() {
  DrawArenaRankImageSmall(0, 0, rank_gradeImage, rank_gradeRoman, gradeName);
  SetUI_Text(userName, UserData::sCharacterData->Name);
  SetUI_TextNumber(arenaPoint, UserData::sArenaData->nArenaPoint);
  SetUI_Text(arenaRanking, ArenaRules::RankingText(UserData::sArenaData->nRanking));
  SetUI_Text(towerLv, Format("Lv.{0}", UserData::mGuardTowerDatas->GetTotalLevel()));
  if (const std::int32_t defences = UserData::sArenaResultNoticeDatas->Datas.Count(); defences > 0) {
    // The count is stored before the dot below is drawn, so new defences light it in the same
    // pass. When there are none, the stored number is left alone, and a dot from earlier results
    // stays lit.
    GameUserData::UserPrefs::PreSetInt(ArenaRules::unseenDefencesKey, defences);
    // The weekly profile is handed over as a callback here, not called at once, so that the two
    // popups do not open together.
    Screens::CheckPopUp("KxGamePopup_Arena_ResultNotice", {}, {}, Check_ArenaLobby_ResultProfile);
  } else {
    Check_ArenaLobby_ResultProfile();
  }
  SetUI_ActiveSelf(ui_ResultNoticeDot, GameUserData::UserPrefs::PreGetInt(ArenaRules::unseenDefencesKey) > 0);
  ShowShopBallon();
}

void KxGameScreen_Arena_DefenseLobby::Check_ArenaLobby_ResultProfile() {
  constexpr const char* key = "UserPrefs_ArenaLobby_ResultProfile";
  const std::int32_t week = ArenaRules::WeekOfYear(GetNowGmTimeAddHour(0, GetResionSeasonInitOffSetTime()));
  // Tests for a different week, not a later one, so the drop from the last week of a year to the
  // first of the next counts as well. With 14 stored, week 14 returns here, while week 15 is
  // stored and opens the profile.
  if (GameUserData::UserPrefs::PreGetInt(key) == week) return;
  // Stored before the popup opens, so another redraw in the same week does not open it again.
  GameUserData::UserPrefs::PreSetInt(key, week);
  Screens::PopUp("KxGamePopup_Arena_Profile");
}

void KxGameScreen_Arena_DefenseLobby::ShowShopBallon() {
  constexpr std::int32_t bookwormOffer = 203;
  const auto offer = DataItem_shop::Instance()->GetResource(bookwormOffer);
  const auto bought = UserData::dShopBuyDatas->GetData(bookwormOffer);
  SetUI_Text(ui_ShopBalloonText,
             ResManagerMessage::GetMsg(ArenaText::shopOffer, ResManagerMessage::GetMsg(ArenaText::bookworm)));
  // No purchase record counts as 0 bought. With a limit of 5 the balloon shows at 4 bought and
  // disappears at 5; it also stays hidden if the shop data lacks the offer.
  SetUI_ActiveSelf(ui_ShopBalloonPanel,
                   offer && offer->excelData.periodlimit_piece > (bought ? bought->nBuyAmount : 0));
}
