/*
 * Shows three towers before an attack: the player's own at his attack level, and the two of the
 * chosen opponent's defence with the health they have left. OnLateFrame redraws them when
 * isItemUpdate is set or when the start popup holds another tower than the one drawn. The buttons
 * open the tower popup with a ShowTowerData, and SaveGuildTower later takes the choice from it,
 * stores it in the start popup and sets the flag for the next draw.
 */
#include "modes/guildwar/towers/GuildPvpTowerList.h"

#include <algorithm>
#include <utility>

#include "cards/hero/SlotHeroCard.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(GuildPvpTowerList);

void GuildPvpTowerList::Describe(Fields& f) {
  FIELDS(f, slotHero_TowerAttack, slotHero_TowerEnemy1, slotHero_TowerEnemy2);
  CALLS(f, OnButton_GuildPvpTower, OnButton_GuildPvpTowerUpgrade);
}

void GuildPvpTowerList::OnButton_GuildPvpTower() { OpenTowers(false); }

void GuildPvpTowerList::OnButton_GuildPvpTowerUpgrade() { OpenTowers(true); }

void GuildPvpTowerList::OnLateFrame() {
  // The exchange stands first so that the flag is cleared on each call. With the tests swapped, a
  // changed tower would skip it and cause a second redraw a frame later.
  if (!std::exchange(isItemUpdate, false) && shownTower_ == UsedTower()) return;
  const GuildPVPUserData& target = *UserData::sSelectGuildPVPUserData;
  const Ptr<GuildPVPDeckData> deck = target.mGuildPVPDeckData->GetData(DeckKey::warDefence);
  constexpr std::int32_t unhurt = 100;
  // shownTower_ takes the number drawn here, so the test above holds until the start popup has
  // another one.
  ShowTower(*slotHero_TowerAttack, shownTower_ = UsedTower(), AttackLevel(), unhurt);
  // Both towers take nTowerLevel1, since defence towers share one level; only the health is their
  // own.
  ShowTower(*slotHero_TowerEnemy1, deck->aSlotTowerID[0], target.nTowerLevel1, target.nTowerHP1);
  ShowTower(*slotHero_TowerEnemy2, deck->aSlotTowerID[1], target.nTowerLevel1, target.nTowerHP2);
}

KxGamePopup_Start_Explore* GuildPvpTowerList::StartPopup() const { return object->FindUp<KxGamePopup_Start_Explore>(); }

// Without a start popup above this object the number is 0, for which TowerAsHero gives none.
std::int32_t GuildPvpTowerList::UsedTower() const { return StartPopup() ? StartPopup()->m_nUseTowerIndex : 0; }

// A stored level of 0 counts as 1.
std::int32_t GuildPvpTowerList::AttackLevel() { return std::max(UserData::sMyGuildPVPUserData->nAttackTowerLevel, 1); }

void GuildPvpTowerList::ShowTower(SlotHeroCard& card, std::int32_t tower, std::int32_t level,
                                  std::int32_t percentLeft) {
  const Ptr<HeroShowData> shown = TowerAsHero(tower, level);
  if (shown) {
    shown->guildPvpHeroData = Make<GuildPVPHeroData>();
    shown->guildPvpHeroData->nRemainHP = percentLeft;
    shown->isPassDisable = true;
  }
  card.slotClickHandler = OnClickEnemyHeroHandler;
  card.SetCardData(shown, false);
}

void GuildPvpTowerList::OnClickEnemyHeroHandler(const Ptr<HeroShowData>& tower) {
  Screens::PopUp("KxGamePopup_Guild_TowerInfo", Value::List{tower});
}

void GuildPvpTowerList::OpenTowers(bool isUpgradeMode) {
  // The popup and the callback hold the same record: the popup writes the choice into it, and the
  // callback reads it there.
  const auto towers = Make<ShowTowerData>(
      ShowTowerData{UserData::sMyGuildPVPUserData, UsedTower(), GuildWar::AttackTower, 0, AttackLevel()});
  Screens::PopUp("KxGamePopup_GuildPVP_Tower", Value::List{towers, {}, isUpgradeMode}, {}, [self = Ref(this), towers] {
    if (self) self->SaveGuildTower(*towers);
  });
}

void GuildPvpTowerList::SaveGuildTower(const ShowTowerData& towers) {
  // saveDeckHSN is 0 when nothing was chosen, and the tower in use then stays. The redraw is asked
  // for anyway, because the level may have risen while the number is unchanged.
  if (towers.saveDeckHSN >= 1 && StartPopup()) StartPopup()->m_nUseTowerIndex = towers.saveDeckHSN;
  isItemUpdate = true;
}
