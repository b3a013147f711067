/*
 * Runs the screen on which heroes and towers are set on the tiles of a guild war defence, or on
 * which a member's line-up is only looked at. OnSet settles whose record is shown and whether it
 * may be changed, fills the places from the saved deck and has the map built. A tap in a list
 * arrives in CalcChoiceCount, which keeps a chosen card in mapAddheroData until a tile is tapped
 * for it. Changes set isUpdate, and OnFrame redraws from the places. PlacedDeck turns the places
 * back into saved form, for sending and for noticing unsaved changes.
 */
#include "modes/guildwar/defence/KxGameScreen_GuildPVP_Defense.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "battle/model/ItemData_StageItem.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "core/Helpers.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaText.h"
#include "modes/common/ModeScreens.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "modes/versus/LeaderSkill.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/GuildWar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::PlainText, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGameScreen_GuildPVP_Defense);

namespace {
bool IsChosenIn(const HeroItemList& list, std::int32_t hsn) {
  return std::ranges::any_of(list.listHeroChoice,
                             [hsn](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hsn; });
}

/// Their cards have no room for it.
std::string SummaryOf(const HeroItemList& towers) {
  std::string summary;
  for (const Ptr<HeroShowData>& tower : towers.listHeroShow)
    summary += Format("<b>{0}</b>\n{1}\n\n", tower->heroBaseData->excelData.name, tower->strSkillDesc);
  return summary;
}

/// A place that lacks its unit or its tile is saved as empty.
void WritePlaces(const std::vector<stGuildPVPDeck>& places, std::span<std::int32_t> units,
                 std::span<std::int32_t> tiles) {
  // Runs over the saved slots, so a slot without a place is zeroed too, and tiles must be as long
  // as units. A place with HSN 12 but tile 0 is written as 0 and 0.
  for (std::size_t i = 0; i < units.size(); ++i) {
    const bool isFilled = i < places.size() && places[i].IsFilled();
    units[i] = isFilled ? places[i].slotHeroHSN : 0;
    tiles[i] = isFilled ? places[i].slotHeroPos : 0;
  }
}
}  // namespace

void KxGameScreen_GuildPVP_Defense::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listChoiceHero, listChoiceTower, selectHeroItemList, selectTowerItemList, leaderSkillCard, playerText,
         towerLevelText, okButton, upgradeButton, leaderSkillEmpty, hintText, uiStageMap, uiTargetPlayer,
         uiTargetEnemy);
  FIELDS(f, model_Panel, tileTemplate, holeTemplate, defenderTemplate, attackerTemplate, highlightTemplate,
         modelTemplate, gameStageItem, towerSummary);
  CALLS(f, OnClick_ButtonDeckOK, OnClickUpgradeTower, OnButtonGameDesc, OnTabHeroes, OnTabTowers);
}

void KxGameScreen_GuildPVP_Defense::OnClick_ButtonDeckOK() {
  // Towers alone aren't enough: at least one hero needs both an HSN and a tile before the deck is
  // sent.
  if (CountFilled(listChoiceHero) == 0) return Dialogs::ShowToast(ArenaText::deckFull);
  Net::SendPacket_GuildPVPDeck(PlacedDeck());
}

void KxGameScreen_GuildPVP_Defense::OnKeyBack() {
  if (CheckSceneWaitKey()) return;
  const auto places = [](const GuildPVPDeckData& deck) {
    return std::tie(deck.aSlotHeroHSN, deck.aSlotHeroPos, deck.aSlotTowerID, deck.aSlotTowerPos);
  };
  // The tuples hold references, and the deck from PlacedDeck lives only until this condition is
  // evaluated, so the comparison has to stay in one expression. deckAtStart came from PlacedDeck
  // too, so a saved unit that wasn't found is empty on both sides and raises no question.
  if (!isSelectHeroDeck || places(PlacedDeck()) == places(*deckAtStart)) return RvController::OnKeyBack();
  Dialogs::Confirm(ResManagerMessage::GetMsg("war_leave_unsaved"), [self = Ref(this)] {
    if (self) self->CloseThis();
  });
}

GuildPVPDeckData KxGameScreen_GuildPVP_Defense::PlacedDeck() const {
  // Works on a copy, so whatever the four arrays don't cover is kept and placing a card doesn't
  // change the stored record.
  GuildPVPDeckData deck = *choiceGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warDefence);
  WritePlaces(listChoiceHero, deck.aSlotHeroHSN, deck.aSlotHeroPos);
  WritePlaces(listChoiceTower, deck.aSlotTowerID, deck.aSlotTowerPos);
  return deck;
}

void KxGameScreen_GuildPVP_Defense::OnClickUpgradeTower() {
  if (!isSelectHeroDeck) return;
  if (UserData::sGuildData->GuildSN < 1)
    return Dialogs::ShowToast(ResManagerMessage::GetMsg(WarText::needsGuild), 2 * Clock::TimeScale());
  // The popup and the callback share this object: SaveGuildTower reads saveLevel and saveDeckHSN
  // from it.
  const auto towers = Make<ShowTowerData>(
      ShowTowerData{choiceGuildPVPUserData, 0, GuildWar::DefenceTower, 1, GetGuildDefenseTowerLevel()});
  Screens::PopUp("KxGamePopup_GuildPVP_Tower",
                 Value::List{towers, Make<std::vector<stGuildPVPDeck>>(listChoiceTower), true}, {},
                 [self = Ref(this), towers] {
                   if (self) self->SaveGuildTower(*towers);
                 });
}

void KxGameScreen_GuildPVP_Defense::OnButtonGameDesc() {
  ModeScreens::ShowHelp(WarText::defenceRulesTitle, WarText::defenceRules);
}

void KxGameScreen_GuildPVP_Defense::OnTabHeroes(bool isOn) { OnTabValueChanged(*selectHeroItemList, isOn); }

void KxGameScreen_GuildPVP_Defense::OnTabTowers(bool isOn) {
  OnTabValueChanged(*selectTowerItemList, isOn);
  SetUI_ActiveSelf(towerSummary, isOn);
}

void KxGameScreen_GuildPVP_Defense::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value::List given = Versus::Arguments(data, 3);
  mapAddheroData = nullptr;
  // A record in the payload brings its heroes and phase along. Without one the screen works on the
  // player's own record.
  choiceGuildPVPUserData = Versus::RecordOf<GuildPVPUserData>(this, data);
  const bool isOwn = !choiceGuildPVPUserData;
  if (isOwn) choiceGuildPVPUserData = UserData::sMyGuildPVPUserData;
  choiceHeroDatas = isOwn                      ? UserData::dHeroDatas.Get()
                    : given[1].Is<HeroDatas>() ? given[1].As<HeroDatas>()
                                               : Make<HeroDatas>();
  eGuildPVPStats = isOwn ? GuildWar::Status() : given[2].Enum(WAIT);
  // Relies on the order of the enum: own places can be changed only in phases before WAR_SETTING.
  isSelectHeroDeck = isOwn && eGuildPVPStats < WAR_SETTING;
  InitDrawHeroUI();
  MakeStageMapData();
}

void KxGameScreen_GuildPVP_Defense::OnCreate() {
  RvController::OnCreate();
  BindPart(listChoiceHero, *selectHeroItemList);
  BindPart(listChoiceTower, *selectTowerItemList);
  // Goes by HeroID, so a second card of a placed hero counts as placed too. Both hooks read the
  // places when they are called, so a new OnSet needs no new binding.
  selectHeroItemList->slotIncludeDeckHandle = [this](const Ptr<HeroShowData>& hero) {
    return IsKindPlaced(hero->HeroID);
  };
  selectHeroItemList->checkDisableHandler = [this](const Ptr<HeroShowData>& hero) {
    return IsBarredByTutorial(hero) || (!isSelectHeroDeck && !IsKindPlaced(hero->HeroID));
  };
}

void KxGameScreen_GuildPVP_Defense::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_GuildPVP_Defense::HandleEventManagerCheckPacketResponse);
  Versus::Announce(this);
  isUpdate = true;
}

void KxGameScreen_GuildPVP_Defense::OnFrame() {
  // The record is tested first, so a request made before it is there isn't used up. Several
  // changes before the next frame cost one redraw.
  if (!choiceGuildPVPUserData || !std::exchange(isUpdate, false)) return;
  ShowUpdate();
  ShowObjectDeck();
}

// Must split heroes from towers by the same test as ListOf, or a unit would be chosen in one list
// and placed among the other's units.
std::vector<stGuildPVPDeck>& KxGameScreen_GuildPVP_Defense::PlacesFor(const HeroShowData& unit) {
  return unit.typeHeroTower > 0 ? listChoiceTower : listChoiceHero;
}

HeroItemList& KxGameScreen_GuildPVP_Defense::ListOf(const HeroShowData& unit) const {
  return unit.typeHeroTower > 0 ? *selectTowerItemList : *selectHeroItemList;
}

std::int64_t KxGameScreen_GuildPVP_Defense::CountFilled(const std::vector<stGuildPVPDeck>& places) {
  return std::ranges::count_if(places, &stGuildPVPDeck::IsFilled);
}

std::int32_t KxGameScreen_GuildPVP_Defense::GetGuildDefenseTowerLevel() const {
  return std::max(choiceGuildPVPUserData->nTowerLevel1, 1);
}

bool KxGameScreen_GuildPVP_Defense::IsKindPlaced(std::int32_t heroID) const {
  return std::ranges::any_of(
      listChoiceHero, [heroID](const stGuildPVPDeck& place) { return place.Unit() && place.Unit()->HeroID == heroID; });
}

// Meant to run once for each list: every run adds a model per place to model_Panel, which
// CreateDeckObject then reuses by changing its template.
void KxGameScreen_GuildPVP_Defense::BindPart(std::vector<stGuildPVPDeck>& places, HeroItemList& list) {
  for (stGuildPVPDeck& place : places) {
    place.modelSlot = Versus::AddCard(model_Panel, modelTemplate.Get());
    place.deckHeroCard->slotClickHandler = [this](const Ptr<HeroShowData>& unit) { CallbackClickSlot(unit); };
  }
  list.eAreaModeType = AreaModeType::Guild_PVP_Dungeon;
  // A pending card takes up one of these choices although it has no place yet; CalcChoiceCount
  // allows for that.
  list.maxChoiceCount = static_cast<std::int32_t>(places.size());
  list.callbackClickHandler = [this](const Ptr<HeroShowData>& unit) {
    if (isSelectHeroDeck && unit) CalcChoiceCount(unit);
  };
  list.slotChoiceHandler = [&list](const Ptr<HeroShowData>& unit) { return IsChosenIn(list, unit->HSN); };
}

void KxGameScreen_GuildPVP_Defense::InitDrawHeroUI() {
  // The deck that can still change is shown while editing and in READY and WAR_SETTING, the fixed
  // one in the other phases.
  const bool showsPlaced = isSelectHeroDeck || eGuildPVPStats == READY || eGuildPVPStats == WAR_SETTING;
  const Ptr<GuildPVPDeckData> deck =
      choiceGuildPVPUserData->mGuildPVPDeckData->GetData(showsPlaced ? DeckKey::warDefence : DeckKey::fixedWarDefence);
  selectHeroItemList->listMakeHeroDatas = choiceHeroDatas->Datas;
  FillPart(listChoiceHero, *selectHeroItemList, deck->aSlotHeroHSN, deck->aSlotHeroPos, choiceHeroDatas.get());
  FillPart(listChoiceTower, *selectTowerItemList, deck->aSlotTowerID, deck->aSlotTowerPos, nullptr);
  // Taken once both parts are filled. The reply to a sent deck comes through here again, so a deck
  // just saved no longer counts as unsaved.
  deckAtStart = Make<GuildPVPDeckData>(PlacedDeck());
  ShowTowerLevel();
  SetUI_Text(towerSummary, SummaryOf(*selectTowerItemList));

  const CharacterData& me = *UserData::sCharacterData;
  const GuildPVPUserData& member = *choiceGuildPVPUserData;
  // While editing, name and level come from the live character; otherwise, even for the player's
  // own defence, they come from the war record.
  SetUI_Text(playerText,
             isSelectHeroDeck
                 ? ResManagerMessage::GetMsg(WarText::levelAndName,
                                             DataMain_PlayerLv::Instance()->GetPlayerExpLevel(me.PlayerExp),
                                             "<color=#ffe480>" + PlainText(me.Name) + "</color>")
                 : ResManagerMessage::GetMsg(WarText::levelAndName,
                                             DataMain_PlayerLv::Instance()->GetPlayerExpLevel(member.nMainExp),
                                             PlainText(member.sUserName)));
}

void KxGameScreen_GuildPVP_Defense::FillPart(std::vector<stGuildPVPDeck>& places, HeroItemList& list,
                                             std::span<const std::int32_t> units, std::span<const std::int32_t> tiles,
                                             const HeroDatas* owned) {
  list.IsSlotChoice(isSelectHeroDeck);
  list.MakeHeroList();
  list.ClearHeroChoice();
  for (std::size_t i = 0; i < std::min(places.size(), units.size()); ++i) {
    Ptr<HeroShowData> unit = units[i] > 0 ? list.FindListed(units[i]) : nullptr;
    // A hero that the list doesn't show still gets a record from owned; towers have no such
    // fallback. A unit found in neither way leaves its tile number with HSN 0, which IsFilled
    // treats as empty.
    if (!unit && owned && owned->GetData(units[i])) unit = Make<HeroShowData>(owned->GetData(units[i]));
    places[i].SetDeckCard(tiles[i], unit);
    if (unit) list.listHeroChoice.push_back(unit);
  }
  list.updateHeroList();
}

void KxGameScreen_GuildPVP_Defense::ShowTowerLevel() {
  // FillPart puts the listed records themselves on the tower places, so a new level reaches the
  // placed towers as well, and their cards only have to be told to redraw.
  for (const Ptr<HeroShowData>& tower : selectTowerItemList->listHeroShow) {
    tower->Level = GetGuildDefenseTowerLevel();
    tower->FindBaseData();
  }
  for (const stGuildPVPDeck& place : listChoiceTower) place.deckHeroCard->IsUpdateSlot = true;
  selectTowerItemList->updateHeroList();
  isUpdate = true;
}

void KxGameScreen_GuildPVP_Defense::ShowUpdate() {
  const auto& towers = selectTowerItemList->listHeroShow;
  const std::int32_t level = GetGuildDefenseTowerLevel();
  const SlotGuildTowerShowData first(towers.empty() ? 0 : towers[0]->HSN, level);
  // The first tower speaks for all, since they share the level. One that yields neither skill
  // doesn't count as highest, so its level is still shown as a number.
  const bool isHighest = first.heroSkillBefore && !first.heroSkillAfter;
  SetUI_Text(towerLevelText, ResManagerMessage::GetMsg(WarText::towerLevel, isHighest ? "Max" : std::to_string(level)));
  SetUI_ButtonInteractable(upgradeButton, isSelectHeroDeck && !isHighest);
  SetUI_ButtonInteractable(okButton, isSelectHeroDeck && CountFilled(listChoiceHero) > 0);
  SetUI_ActiveSelf(hintText, isSelectHeroDeck);
  ShowLeaderSkill();
}

void KxGameScreen_GuildPVP_Defense::ShowLeaderSkill() {
  // The first place leads, not the first hero that is left: when it is emptied the others don't
  // move up, and the next hero placed takes it and leads.
  const auto skill = FindLeaderSkillIn(AreaModeType::Guild_PVP_Dungeon, listChoiceHero[0].Unit().get());
  SetUI_ActiveSelf(leaderSkillCard, skill != nullptr);
  SetUI_ActiveSelf(leaderSkillEmpty, !skill);
  if (skill) leaderSkillCard->SetCardData(Make<SkillShowData>(skill->excelData.id, false), false);
}

void KxGameScreen_GuildPVP_Defense::CalcChoiceCount(const Ptr<HeroShowData>& unit) {
  // Remembered because ClearAddheroData empties it: a waiting card loses its choice on the next
  // tap, even on a tap on itself.
  const Ptr<HeroShowData> waiting = mapAddheroData;
  ClearAddheroData();
  if (unit->HSN >= 1 && IsChosenIn(ListOf(*unit), unit->HSN)) {
    mapAddheroData = unit;
    return ShowMapRange();
  }
  // The list was full with the one that waited for its tile: now there is room.
  const auto isIt = [&unit](const stGuildPVPDeck& place) { return place.CompareHSN(unit->HSN); };
  // Say there are five places, four are filled and A waits: a tap on B is refused at five chosen.
  // A has just been dropped, so the tap is repeated with four chosen and B can become pending. It
  // can't repeat endlessly, since nothing waits on the second call.
  if (waiting && waiting->HSN != unit->HSN && std::ranges::none_of(PlacesFor(*unit), isIt))
    return ListOf(*unit).ListSlotClickHandler(unit);
  RemoveHeroChoice(*unit);
  // If the unit was just taken off its place, one place is free and no message comes. All are
  // still filled only when the tap was on a card that has no place.
  if (const auto& places = PlacesFor(*unit); CountFilled(places) == std::ssize(places))
    Dialogs::ShowToast(ArenaText::deckFull);
}

void KxGameScreen_GuildPVP_Defense::CallbackClickSlot(const Ptr<HeroShowData>& unit) {
  if (!isSelectHeroDeck) return;
  ClearAddheroData();
  RemoveHeroChoice(*unit);
}

void KxGameScreen_GuildPVP_Defense::RemoveHeroChoice(const HeroShowData& unit) {
  Unchoose(unit);
  std::vector<stGuildPVPDeck>& places = PlacesFor(unit);
  const auto place =
      std::ranges::find_if(places, [&unit](const stGuildPVPDeck& each) { return each.CompareHSN(unit.HSN); });
  // A unit that only waited for its tile has no place, so it is unchosen without a sound.
  if (place == places.end()) return;
  place->SetDeckCard(0, nullptr);
  Sound::Play("QUEUE_slot_remove");
  isUpdate = true;
}

void KxGameScreen_GuildPVP_Defense::Unchoose(const HeroShowData& unit) {
  HeroItemList& list = ListOf(unit);
  // The HSN is copied, since erasing may release the record that unit refers to.
  std::erase_if(list.listHeroChoice, [hsn = unit.HSN](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hsn; });
  list.updateHeroList();
}

void KxGameScreen_GuildPVP_Defense::OnTabValueChanged(HeroItemList& list, bool isOn) {
  SetUI_ActiveSelf(&list, isOn);
  // A pending card is dropped as soon as a tab is switched on, so none waits for a tile while its
  // list is hidden.
  if (isOn) ClearAddheroData();
}

void KxGameScreen_GuildPVP_Defense::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                          const Value::List& params) {
  if (packet == PacketProtocol::IC_GuildPVP_Tower_LevelUp && params.size() >= 3 &&
      params[0].Int() == GuildWar::DefenceTower)
    ShowTowerLevel();
  if (packet != PacketProtocol::IC_GuildPVP_DeckData) return;
  // The reply redraws only a screen that can be edited and whose record has no entries in
  // sHeroData; otherwise it closes the screen.
  if (!isSelectHeroDeck || !choiceGuildPVPUserData->sHeroData->Datas.Empty()) return CloseThis();
  mapAddheroData = nullptr;
  InitDrawHeroUI();
  MakeStageMapData();
}

void KxGameScreen_GuildPVP_Defense::SaveGuildTower(const ShowTowerData& towers) {
  // Stored before ShowTowerLevel, which reads it from the record. A saveLevel of 0 leaves the
  // level as it is.
  if (towers.saveLevel > 0) choiceGuildPVPUserData->nTowerLevel1 = towers.saveLevel;
  ShowTowerLevel();
  if (const auto chosen = towers.saveDeckHSN > 0 ? selectTowerItemList->FindListed(towers.saveDeckHSN) : nullptr)
    selectTowerItemList->ListSlotClickHandler(chosen);
}
