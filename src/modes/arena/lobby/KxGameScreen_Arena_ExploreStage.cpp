/*
 * Runs the screen where the player picks an opponent, compares both teams and goes into battle.
 * Clearing isFindObject3D makes the next OnFrame call UpdateArena, which refills the cards,
 * preselects an opponent through CheckAttackStage and then sees to the popups. The key kept in
 * checkAttackStage links the steps: a tap on a card changes it, and OnButton_Enter reads it.
 * SendPacket_Refresh asks for new opponents, and the event that reports them leads through
 * OnNewOpponents back into the same redraw.
 */
#include "modes/arena/lobby/KxGameScreen_Arena_ExploreStage.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "battle/model/InstantHero.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/quest/SlotQuestGaugeCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/arena/lobby/SelectArenaCard.h"
#include "modes/common/ModeScreens.h"
#include "modes/versus/GaugeWindow.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Decks.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/requests/Arena.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::DrawArenaRankImageSmall, UtilFunction::GetNowGmTimeSecond, UtilFunction::GetNumberComma,
    UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeStr, UtilFunction::GetWeeklyInitTime,
    UtilFunction::LogComponentName, UtilFunction::LogError, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber,
    UtilFunction::UnitHPGaugeRoutine;

REGISTER_COMPONENT(KxGameScreen_Arena_ExploreStage);

namespace {
/// Whether a grade is new and worth a word. The first that a device sees is not, and neither are the lowest.
bool TakePromotion(std::int32_t grade) {
  constexpr const char* key = "UserPrefs_ArenaLobby_ExploreStage";
  constexpr std::int32_t firstCelebrated = 203;
  const std::int32_t before = GameUserData::UserPrefs::PreGetInt(key);
  // The stored value is the highest grade seen so far, so falling back and climbing again to the
  // same grade is not announced twice.
  if (before >= grade) return false;
  // Stored before the decision below, so grades that earn no popup are remembered too. From 202 to
  // 203 gives true; from nothing stored to 205 gives false, but 205 is kept.
  GameUserData::UserPrefs::PreSetInt(key, grade);
  return grade >= firstCelebrated && before >= 1;
}
}  // namespace

void KxGameScreen_Arena_ExploreStage::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listArenaHero, slotDeckInfo_My, slotDeckInfo_Enemy, buttonEnter, RefreshPanel, m_QuestPanel,
         m_QuestRewardPanel, RefreshRemainTime, m_QuestGaugeText, m_RemainTimeText, m_QuestGauge, m_SlotQuestGaugeCard);
  CALLS(f, OnButton_Enter, OnButton_Refresh, OnButton_ArenaProfile, OnButtonGameDesc, OnButtonArenaStarReward);
}

void KxGameScreen_Arena_ExploreStage::SlotDeckInfo::Describe(Fields& f) {
  FIELDS(f, rank_gradeImage, rank_gradeRoman, rank_gradeText, userName, arenaPointText, teamAtkSlider, teamDefSlider,
         teamHpSlider, listHeroDeck);
}

void KxGameScreen_Arena_ExploreStage::OnButton_Enter() {
  const Ptr<ArenaMatchUserData> opponent = UserData::sArenaMatchUserDatas->GetData(checkAttackStage);
  // The disabled button is not enough to keep a beaten opponent out, because a second tap on his
  // card also ends up here. The missing opponent covers the time before a choice, when the key is
  // still -1.
  if (!opponent || opponent->isAlive < 1 || !ArenaRules::CheckWeekOpen() || !ArenaRules::CheckSeasonOpen()) return;
  if (UserData::sTicketData->nArenaTicket < 1)
    return Net::OfferShop(_tagSHOPTYPE::SHOP, ResManagerMessage::GetMsg(ArenaText::noArenaTicket));
  opponent->nMatchSlot = checkAttackStage;
  // The opponent is put into the session before the start screen opens, together with the slot he
  // was chosen from.
  UserData::sCurrentBattleMatchUserData = opponent;
  ModeScreens::OpenStart(StageIndex::arena, 0);
}

void KxGameScreen_Arena_ExploreStage::OnButton_Refresh() { SendPacket_Refresh(); }

void KxGameScreen_Arena_ExploreStage::OnNewOpponents(std::int32_t, const Value::List&) {
  Echo::PictureChanges();  // the same button now asks for crystals
  isFindObject3D = false;
}

void KxGameScreen_Arena_ExploreStage::OnButton_ArenaProfile() { Screens::PopUp("KxGamePopup_Arena_Profile"); }

void KxGameScreen_Arena_ExploreStage::OnButtonGameDesc() {
  ModeScreens::ShowHelp(ArenaText::opponentsTitle, ArenaText::opponentsRules);
}

void KxGameScreen_Arena_ExploreStage::OnButtonArenaStarReward() { Screens::PopUp("KxGamePopup_Arena_StarReward"); }

void KxGameScreen_Arena_ExploreStage::OnCreate() {
  RvController::OnCreate();
  // Each handler captures its own key by value, since the loop variable is gone by the time of a
  // tap. The cards persist while the screen is switched off and on, so wiring them once is enough.
  for (std::int32_t key = 1; key <= std::ssize(listArenaHero); ++key)
    CardOf(key).slotClickHandler = [this, key] { CallbackClickItem(key); };
}

void KxGameScreen_Arena_ExploreStage::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkResponseArenaMatchCreate, &KxGameScreen_Arena_ExploreStage::OnNewOpponents);
  Versus::Announce(this);
  isFindObject3D = false;
}

void KxGameScreen_Arena_ExploreStage::OnDisable() {
  RvController::OnDisable();
  for (SelectArenaCard* card : listArenaHero) card->ClearObject3D();
}

void KxGameScreen_Arena_ExploreStage::OnFrame() {
  if (!std::exchange(isFindObject3D, true)) UpdateArena();
  const std::int64_t wait = GetRemainTime(UserData::sArenaData->nRemainResetTime);
  SetUI_ActiveSelf(RefreshPanel, wait > 0);
  // 125 seconds left show as 02:05.
  if (wait > 0) SetUI_Text(RefreshRemainTime, Format("{0:00}:{1:00}", wait / 60 % 60, wait % 60));
}

// Keys start at 1 and the vector at 0, so key 1 is the first card. The key is not checked; callers
// must pass 1 up to the number of cards.
SelectArenaCard& KxGameScreen_Arena_ExploreStage::CardOf(std::int32_t key) const { return *listArenaHero[key - 1]; }

bool KxGameScreen_Arena_ExploreStage::IsRefreshFree() {
  // In spite of its name, nRemainResetTime is a point in time, not a duration, so it is compared
  // with the present moment.
  return GetNowGmTimeSecond() >= UserData::sArenaData->nRemainResetTime;
}

void KxGameScreen_Arena_ExploreStage::UpdateArena() {
  const auto grade = DrawArenaRankImageSmall(0, 0, nullptr, nullptr, nullptr);
  std::int32_t easiest = 0;
  for (std::int32_t key = 1; key <= std::ssize(listArenaHero); ++key) {
    SelectArenaCard& card = CardOf(key);
    card.SetCardData(UserData::sArenaMatchUserDatas->GetData(key),
                     grade ? std::optional(grade->excelData.win_honor_count) : std::nullopt);
    // Finds the living opponent with the fewest stars. The strict comparison leaves ties with the
    // lower key: stars of 3, 1, 1, 2 choose key 2. Testing for 0 first also keeps CardOf from
    // being called with key 0, which would reach in front of the vector.
    if (card.IsAlive() && (easiest == 0 || card.Stars() < CardOf(easiest).Stars())) easiest = key;
  }
  // With nobody alive the key is still 0 and becomes 1, so a card and its team are shown while the
  // enter button is disabled.
  CheckAttackStage(std::max(easiest, 1));
  DrawArenaStarReward();

  const ArenaData& arena = *UserData::sArenaData;
  const Ptr<DeckData> attack = ArenaRules::OwnDeck(DeckKey::arenaAttack);
  ShowPlayer(slotDeckInfo_My, UserData::sCharacterData->Name, arena.nArenaPoint, arena.nMasterGradeRatio);
  ShowDeckData(slotDeckInfo_My,
               ArenaRules::FirstHeroOf(*attack) > 0 ? *attack : *ArenaRules::OwnDeck(DeckKey::arenaDefence),
               *UserData::dHeroDatas);
  // A redraw may happen while the grade popup is open. Its callback already leads to
  // CheckMatchPopup, so nothing more is opened here.
  if (Screens::IsSceneActive("KxGamePopup_Arena_GradeUp")) return;
  // TakePromotion also stores the grade, so it must be asked once per redraw and only when the
  // popup can really be shown.
  if (grade && TakePromotion(grade->excelData.rank_index))
    Screens::PopUp("KxGamePopup_Arena_GradeUp", grade->excelData.rank_index, {}, CheckMatchPopup);
  else
    CheckMatchPopup();
}

void KxGameScreen_Arena_ExploreStage::CheckAttackStage(std::int32_t chosen) {
  checkAttackStage = chosen;
  for (std::int32_t key = 1; key <= std::ssize(listArenaHero); ++key) CardOf(key).IsCheckShow(key == chosen);
  // A beaten opponent can be selected and looked at, but not entered.
  SetUI_ButtonInteractable(buttonEnter, CardOf(chosen).IsAlive());
  const Ptr<ArenaMatchUserData> opponent = UserData::sArenaMatchUserDatas->GetData(chosen);
  if (!opponent) return;
  ShowPlayer(slotDeckInfo_Enemy, opponent->sUserName, opponent->nArenaPoint, opponent->nMasterGradeRatio);
  ShowDeckData(slotDeckInfo_Enemy, *opponent->sDeckList, *opponent->mHeroDatas);
}

void KxGameScreen_Arena_ExploreStage::CallbackClickItem(std::int32_t key) {
  // The first tap selects, and a tap on the card already selected enters.
  if (key == checkAttackStage)
    OnButton_Enter();
  else
    CheckAttackStage(key);
}

void KxGameScreen_Arena_ExploreStage::CheckMatchPopup() {
  const auto& opponents = UserData::sArenaMatchUserDatas->Datas;
  const bool anyStands = std::ranges::any_of(opponents, [](const auto& entry) { return entry.second->isAlive > 0; });
  // An empty set of opponents counts as nobody standing, so the question is asked then as well. It
  // is asked only while the refresh is free, so this path does not lead to a price.
  if (IsRefreshFree() && !anyStands)
    Dialogs::Confirm(ResManagerMessage::GetMsg(ArenaText::askRefresh), SendPacket_Refresh);
}

void KxGameScreen_Arena_ExploreStage::SendPacket_Refresh() {
  constexpr std::int32_t paid = 0, free = 1;
  if (!ArenaRules::CheckWeekOpen() || !ArenaRules::CheckSeasonOpen()) return;
  // The free case is sent at once; only the paid one goes on to the price dialog.
  if (IsRefreshFree()) return Net::SendPacket_ArenaMatchCreate(free);
  const std::int32_t cost = DataMain_Config::GetConfigInt("c_arena_enemy_reset_cost");
  const auto yes = [cost](OpTypedPopupData& dialog) {
    dialog.ClosePopup();
    // The balance is read when the player agrees, not when the dialog opens, as it may have
    // changed in between.
    if (UserData::myUserInfo->MyPoint_Cash() < cost) return Dialogs::ShowMessage(ArenaText::cannotAfford);
    Net::SendPacket_ArenaMatchCreate(paid);
  };
  Screens::PopUp("OpTypedPopup",
                 MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo,
                                               ResManagerMessage::GetMsg(ArenaText::askPaidRefresh),
                                               OpTypedPopup::SpriteType::Cash, Format("     {0:#,0}", cost), yes));
}

void KxGameScreen_Arena_ExploreStage::ShowPlayer(const SlotDeckInfo& panel, const std::string& name,
                                                 std::int32_t points, std::int32_t masterRatio) {
  SetUI_Text(panel.userName, name);
  SetUI_TextNumber(panel.arenaPointText, points);
  DrawArenaRankImageSmall(points, masterRatio, panel.rank_gradeImage, panel.rank_gradeRoman, panel.rank_gradeText);
}

void KxGameScreen_Arena_ExploreStage::ShowDeckData(const SlotDeckInfo& panel, const DeckData& deck,
                                                   const HeroDatas& heroes) {
  // Summed in 64 bits over the whole team before being scaled to the bars.
  std::int64_t attack = 0, defence = 0, health = 0;
  for (std::size_t slot = 0; slot < ArenaRules::deckSize; ++slot) {
    const Ptr<HeroData> hero = heroes.GetData(deck.aSlotHero[slot].nSlotHSN);
    const auto shown = hero ? Make<HeroShowData>(hero) : nullptr;
    SlotHeroCard& card = *panel.listHeroDeck[slot];
    card.slotClickHandler = HeroDisplay::OpenDetail;
    card.SetCardData(shown, false);
    // Comes after SetCardData on purpose: a place without a hero must be cleared, or it would go
    // on showing the previous opponent's hero. Such a place adds nothing to the totals.
    if (!shown || !shown->heroBaseData) continue;
    // The mode has to be set before SetInstantHero receives the hero, so that the stats are worked
    // out from data marked for the arena.
    shown->eAreaModeType = AreaModeType::PVPDungeon;
    InstantHero stats;
    stats.SetInstantHero(shown, false, nullptr, nullptr, nullptr);
    attack += stats.GetAtk();
    defence += stats.GetDef();
    health += stats.GetHP(false);
  }
  MoveBar(panel.teamAtkSlider, attack, "c_team_atk_max");
  MoveBar(panel.teamDefSlider, defence, "c_team_def_max");
  MoveBar(panel.teamHpSlider, health, "c_team_maxhp_max");
}

void KxGameScreen_Arena_ExploreStage::MoveBar(Slider* bar, std::int64_t total, const char* maximumKey) {
  constexpr float delay = 0.1f, duration = 0.3f;
  // The maximum is set first because the cap below reads it back: with a maximum of 1000, a total
  // of 1200 fills the bar to 1000.
  bar->SetMax(static_cast<float>(DataMain_Config::GetConfigInt(maximumKey)));
  // Switching quickly between opponents can start a new movement while the last is still running;
  // without this, both would drive the same bar.
  bar->StopAllRoutines();
  StartOn(bar, UnitHPGaugeRoutine(delay, duration, bar, std::min(static_cast<float>(total), bar->Max())));
}

void KxGameScreen_Arena_ExploreStage::DrawArenaStarReward() {
  const auto& rewards = DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator();
  SetUI_ActiveSelf(m_QuestPanel, !rewards.Empty());
  // Without rewards the panel stays hidden, and the rest, which relies on at least one entry, is
  // skipped.
  if (rewards.Empty())
    return LogError("*** Error " + LogComponentName(this) + "::DrawArenaStarReward(), Data not found");

  const std::int32_t stars = UserData::sArenaData->nArenaStar;
  std::vector<std::int32_t> steps;
  for (const auto& [index, reward] : rewards) steps.push_back(reward->excelData.require);
  const auto reached =
      static_cast<std::int32_t>(std::ranges::count_if(steps, [stars](std::int32_t step) { return stars >= step; }));
  // Rounds the number of reached steps down to a multiple of the window size, so the gauge moves
  // on by whole pages. If the size were 5, 7 reached steps would give 7 - 2 = 5, and the window
  // would start at the sixth step.
  const std::int32_t start = reached - reached % GaugeWindow::size;
  // The last argument is the requirement just before the window, or 0 on the first page, where no
  // earlier step exists.
  const GaugeWindow window(steps, start, start > 0 ? steps[start - 1] : 0);
  // The cards are made anew on each redraw, so the old ones have to go first or they would pile
  // up.
  m_QuestRewardPanel->DestroyChildren();
  for (std::int32_t i = window.first; i < window.end; ++i) {
    const auto& reward = rewards.At(i).second->excelData;
    SlotQuestGaugeCard* card = Versus::AddCard(m_QuestRewardPanel, m_SlotQuestGaugeCard.Get());
    card->SetCardDatabyItemID(reward.rewarditem, reward.count,
                              stars < reward.require ? _tagQUESTSTATUS::PROGRESS : _tagQUESTSTATUS::FINISH,
                              i + 1 < rewards.Count(), GetNumberComma(reward.require));
    window.Place(card->object, reward.require);
  }
  const std::int32_t most = DataQuest_Arena_Star_Reward::Instance()->m_MaxRequire;
  const std::int64_t left = GetRemainTime(GetWeeklyInitTime());
  // Without a usable maximum only the number of stars is shown, which avoids a text such as 7/0.
  SetUI_Text(m_QuestGaugeText, most < 1 ? std::to_string(stars) : Format("{0}/{1}", stars, most));
  SetUI_Text(m_RemainTimeText, left > 0 ? GetRemainTimeStr(static_cast<double>(left)) : "");
  window.Fill(m_QuestGauge, stars);
}
