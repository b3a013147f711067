/*
 * Manages a card's data, life and input, while UpdateHeroData does the drawing. A new or changed
 * hero only marks the card, and OnLateFrame draws it once however many marks came in during the
 * frame. FindObjects has to run before the widgets are used, so each way in checks isFindObjects
 * first. A tap goes through RefusesTap before a handler hears of it.
 */
#include "cards/hero/SlotHeroCard.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Decks.h"
#include "net/records/Heroes.h"
#include "net/requests/Hero.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(SlotHeroCard);

using NetworkModule::UserData;
using UtilFunction::GetUI_ActiveSelf, UtilFunction::IsDeckHero, UtilFunction::SetUI_ActiveSelf;

namespace {
constexpr std::int32_t isOnMission = 21518;

/// A team takes one hero of each kind.
bool IsKindInDeck(const SlotHeroCard& card) {
  // The list above the card decides, by its own isKindInDeck if it has one. A card outside any
  // list never counts as a repeated kind.
  const HeroItemList* const list = card.object->FindUp<HeroItemList>();
  if (!list) return false;
  return list->isKindInDeck ? list->isKindInDeck(card.heroShowData)
                            : list->ListSlotIncludeDeckHandler(card.heroShowData);
}
}  // namespace

void SlotHeroCard::HeroCardRow::Describe(Fields& f) {
  // A new widget of HeroCardRow has to be named here to be filled from a layout. Only prefabSkelo
  // is left out, as ShowArt makes it.
  OPTIONAL_FIELDS(f, heroButton, heroName, heroLv, heroExpAddText, heroFriendName, heroSkillDesc, heroIcon, heroRim,
                  heroElenemt, heroClass, heroSummon, heroStar, heroLeaderSkill, heroLeader, heroSkeloBase, heroSelect,
                  heroCheck, heroAlarm, heroLock, heroIncludeDeckIcon, redDot, yellowDot, eventIcon, markerImage,
                  heroDisableBG, heroDisableLock, heroDeadBG, heroUnknownBG, heroRequestMissionDisableBG, heroExpSlider,
                  heroDamageSlider, heroLevelUpFX, heroExpBoosterBG, cardNew, RareFX, SRareFX, SSRareFX, cardCustom);
}

void SlotHeroCard::Describe(Fields& f) {
  FIELDS(f, isLongPress, isLongPress_SendPacket_HeroInfo, isUseRequestMissionLock, heroDispType, ItemListType,
         heroCard);
  OPTIONAL_FIELDS(f, heroPanel, emptySlotBG);
  CALLS(f, OnClickSlotHero, OnLongPressSlotHero);
}

void SlotHeroCard::FindObjects() {
  isFindObjects = true;
  if (!heroPanel) heroPanel = object->Find("Hero_Panel");
  // A layout may have bound the click itself. Adding the handler then as well would run it twice
  // for one tap.
  if (Button* button = heroCard.heroButton; button && button->onClick.LayoutCount() == 0)
    button->onClick.Add(this, &SlotHeroCard::OnClickSlotHero);
  SetUI_ActiveSelf(heroCard.heroFriendName, false);
  SetUI_ActiveSelf(heroCard.heroExpAddText, false);
  // The card looks empty until the first drawing decides between the two.
  SetUI_ActiveSelf(heroPanel, false);
  SetUI_ActiveSelf(emptySlotBG, true);
}

void SlotHeroCard::OnEnable() {
  if (!isFindObjects) FindObjects();
  // Changes that came while the card was disabled went unheard, so it is drawn anew.
  IsUpdateSlot = true;
  OnRectChanged();
  UtilEventManager::checkHeroReached.Add(this, &SlotHeroCard::OnHeroChanged);
}

void SlotHeroCard::OnDisable() {
  UtilEventManager::checkHeroReached.RemoveOf(this);
  dotRoutine.Stop();
}

/// A face of a fixed size is scaled to the card, so that cards can have any size.
void SlotHeroCard::OnRectChanged() {
  // With differing anchors the face stretches along with the card and must not be scaled on top of
  // that.
  if (!heroPanel || !object->IsUi() || heroPanel->AnchorMin() != heroPanel->AnchorMax()) return;
  const Vec2 card = object->Size(), face = heroPanel->Size();
  // The smaller ratio keeps the whole face inside: a face of 160 by 200 on a card of 80 by 80 gets
  // min(0.5, 0.4) = 0.4.
  if (face.x > 0 && face.y > 0) heroPanel->SetLocalScale(std::min(card.x / face.x, card.y / face.y));
}

void SlotHeroCard::OnLateFrame() {
  // The hero's own mark lets code that knows only the record ask for a drawing. UpdateHeroData
  // clears both marks.
  if (IsUpdateSlot || (heroShowData && heroShowData->isUpdateSlot && heroShowData->HeroID > 0)) UpdateHeroData();
}

void SlotHeroCard::SetCardData(const Ptr<HeroShowData>& data, bool ischeckshow) {
  // Data may arrive before the card was ever enabled.
  if (!isFindObjects) FindObjects();
  heroShowData = data;
  if (data && ischeckshow) data->slotHeroCard = this;
  IsUpdateSlot = true;
}

void SlotHeroCard::OnHeroChanged(std::int32_t hsn, const Value::List&) {
  if (hsn < 1 || !heroShowData || heroShowData->HSN != hsn) return;
  // Other players' heroes, towers and a ticket's offers have numbers of their own, which may be the same.
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
  // The record is refreshed only if HeroID and owner agree too. The card is marked in either case.
  if (hero && hero->HeroID == heroShowData->HeroID && !HeroDisplay::IsAnothers(*heroShowData))
    heroShowData->SetShowData(hero);
  IsUpdateSlot = true;
}

bool SlotHeroCard::IsHeldOutOfStorage() const {
  return ItemListType == eHeroList::HeroStorageMyList && heroShowData && IsDeckHero(heroShowData, false) > 0;
}

/// Also tells the player why, where there is something to tell.
bool SlotHeroCard::RefusesTap() const {
  // An empty card refuses nothing, so that emptySlotClickHandler gets its tap.
  if (!heroShowData) return false;
  if (isUseRequestMissionLock && heroShowData->RequestMissionStatus > 0) {
    Dialogs::ShowToast(isOnMission);
    return true;
  }
  if (IsHeldOutOfStorage()) {
    ShowDeckHeroToastMsg(IsDeckHero(heroShowData, isUseRequestMissionLock));
    return true;
  }
  // This goes by what was last drawn: the cover that ShowCovers or ShowGuildWar has put on also
  // blocks the tap. With isPassDisable the tap goes through in spite of it.
  if (heroShowData->HeroID < 1 || heroShowData->isPassDisable || !GetUI_ActiveSelf(heroCard.heroDisableBG))
    return false;
  // Only the toast depends on the list and the tutorial. The tap is refused without one as well.
  if (ItemListType == eHeroList::HeroDeck && !TutorialDirector::Instance()->IsShowTutorial()) {
    // The first reason that fits is told. In a guild war the hero itself is looked up before its
    // copies, which have another message.
    if (IsKindInDeck(*this))
      Dialogs::ShowToast(StageMessage::sameHero);
    else if (heroShowData->eAreaModeType != AreaModeType::Guild_PVP_Dungeon)
      ShowDeckHeroToastMsg(IsDeckHero(heroShowData, false));
    else if (UtilFunction::IsInGuildWarDefence(heroShowData->HSN))
      ShowDeckHeroToastMsg(DeckKey::warDefence);
    else if (UtilFunction::IsKindInGuildWarDefence(heroShowData->HeroID))  // no copy of a defender can attack
      Dialogs::ShowToast(ResManagerMessage::GetMsg("hero_copy_defends"));
  }
  // In the book even a covered hero can be tapped.
  return ItemListType != eHeroList::HeroBook;
}

void SlotHeroCard::OnClickSlotHero() {
  if (RefusesTap()) return;
  // The handler may change what the card's marks depend on, such as the choice.
  IsUpdateSlot = true;
  // Copies: the owner may give the card another hero and other handlers meanwhile.
  if (heroCard.heroButton && heroShowData && slotClickHandler)
    HeroClickHandler{slotClickHandler}(Ptr<HeroShowData>(heroShowData));
  else if (emptySlotClickHandler)
    SlotHeroCardHandler{emptySlotClickHandler}(this);
}

void SlotHeroCard::ShowDeckHeroToastMsg(std::int32_t nError) {
  constexpr std::int32_t tooWeakForRaid = 4;
  constexpr std::pair<std::int32_t, std::int32_t> messages[] = {{1, 21383},
                                                                {2, isOnMission},
                                                                {3, 93608},
                                                                {tooWeakForRaid, 93643},
                                                                {DeckKey::arenaDefence, 20793},
                                                                {DeckKey::warDefence, 22199}};
  // A reason that isn't in the table, such as 0, shows nothing. Only the raid message has a value
  // filled in, which comes from the raid's settings.
  for (const auto& [reason, message] : messages) {
    if (reason != nError) continue;
    const std::string text =
        reason == tooWeakForRaid
            ? ResManagerMessage::GetMsg(
                  message, ToInt(DataRaid_RaidBoss_Config::Instance()->GetResource("hero_select_condition", 0)))
            : ResManagerMessage::GetMsg(message);
    // The duration follows the time scale: 2 at normal speed, 4 at double speed.
    Dialogs::ShowToast(text, 2 * Clock::TimeScale());
  }
}

void SlotHeroCard::OnLongPressSlotHero() {
  // Base data is required here, so an unknown hero opens nothing.
  if (!isLongPress || !heroShowData || !heroShowData->heroBaseData || ItemListType == eHeroList::HeroBook) return;
  if (IsHeldOutOfStorage() || TutorialDirector::Instance()->IsShowTutorial()) return;
  const HeroShowData& hero = *heroShowData;
  // Towers come first, whoever owns them. Another player's hero is requested by UserCSN and HSN
  // only if the layout asks for that; otherwise the details open from the record at hand.
  if (hero.typeHeroTower > 0)
    Screens::PopUp("KxGamePopup_Guild_TowerInfo", Value::List{heroShowData});
  else if (hero.HSN > 0 && HeroDisplay::IsAnothers(hero) && isLongPress_SendPacket_HeroInfo)
    Net::SendPacket_HeroInfo(hero.UserCSN, hero.HSN);
  else
    HeroDisplay::OpenDetail(heroShowData);
}
