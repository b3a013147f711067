/*
 * Fills the card of one opponent. SetCardData keeps the record, writes the name, points and tower
 * level, then leaves the rewards and the 3D model to two private helpers. Those read the kept
 * record through IsAlive and Stars, so it has to be stored before they run. A click goes to the
 * handler that the owner has set, and the effect for the chosen card is switched separately by
 * IsCheckShow.
 */
#include "modes/arena/lobby/SelectArenaCard.h"

#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "net/records/Arena.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

using UtilFunction::FindChildByComponent, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SelectArenaCard);

void SelectArenaCard::Describe(Fields& f) {
  FIELDS(f, model_DefenseDeck, UIFX_arena_bt_1, heroPanel, buttonDisable, rivalIcon, rewardItemParent, rewardPoint,
         rewardCache, rewardStar, match_panel, match_expert, match_hard, match_normal, userName);
  FIELDS(f, pointText, towerLvText, rewardPointText, rewardCacheText, rewardStarText);
  CALLS(f, OnClickSlotCard);
}

void SelectArenaCard::SetCardData(const Ptr<ArenaMatchUserData>& opponent, std::optional<std::int32_t> honour) {
  sArenaMatchUserData = opponent;
  SetUI_ActiveSelf(heroPanel, opponent != nullptr);
  // An empty place gets neither heroPanel nor buttonDisable; an opponent whose isAlive is 0 gets
  // both.
  SetUI_ActiveSelf(buttonDisable, opponent && !IsAlive());
  // Comes before the early return, so that a card that turns empty doesn't keep the model of its
  // former opponent.
  ClearObject3D();
  if (!opponent) return;
  SetUI_Text(userName, Format("Lv.{0} {1}", DataMain_PlayerLv::Instance()->GetPlayerExpLevel(opponent->nPlayerExp),
                              opponent->sUserName));
  SetUI_TextNumber(pointText, opponent->nArenaPoint);
  SetUI_TextNumber(towerLvText, opponent->mGuardTowerData->GetTotalLevel());
  SetUI_ActiveSelf(rivalIcon, opponent->nIsNPC != 0);
  // Crystals need both a honour value and a positive nIsNPC. With honour 30 and _NPC_Reward_Count
  // 5, an NPC gives (30, 5), a player (30, 0), and an opponent without honour (0, 0).
  ShowRewards(honour.value_or(0), honour && opponent->nIsNPC > 0 ? opponent->_NPC_Reward_Count : 0);
  ShowModel();
}

bool SelectArenaCard::IsAlive() const { return sArenaMatchUserData && sArenaMatchUserData->isAlive > 0; }

std::int32_t SelectArenaCard::Stars() const { return sArenaMatchUserData ? sArenaMatchUserData->nRewardArenaStar : 0; }

void SelectArenaCard::IsCheckShow(bool isChosen) {
  SetUI_ActiveSelf(UIFX_arena_bt_1, isChosen);
  // Set after the object is switched on, and again on each call with true, even if the card was
  // chosen already.
  if (isChosen) UIFX_arena_bt_1->SetTrigger("UIFX_arena_bt_enemy");
}

void SelectArenaCard::ClearObject3D() { model_DefenseDeck->Clear(); }

void SelectArenaCard::OnClickSlotCard() {
  // An empty place ignores the click. The handler is tested too, because calling an empty
  // std::function throws.
  if (sArenaMatchUserData && slotClickHandler) slotClickHandler();
}

void SelectArenaCard::ShowRewards(std::int32_t honour, std::int32_t crystals) {
  const std::int32_t stars = Stars();
  // The higher grade is tested first and shuts out the next. If the two settings were 3 and 2,
  // then 3 stars would be expert, 2 hard and 1 normal.
  const bool isExpert = stars >= DataMain_Config::GetConfigInt("c_arena_star_point_01"),
             isHard = !isExpert && stars >= DataMain_Config::GetConfigInt("c_arena_star_point_02");
  // An opponent who is no longer alive hides the whole reward block, whatever the amounts; the
  // single rewards below go by their own amounts alone.
  SetUI_ActiveSelf(rewardItemParent, IsAlive() && (honour > 0 || crystals > 0 || stars > 0));
  SetUI_ActiveSelf(rewardPoint, honour > 0);
  SetUI_ActiveSelf(rewardCache, crystals > 0);
  SetUI_ActiveSelf(rewardStar, stars > 0);
  SetUI_TextNumber(rewardPointText, honour);
  SetUI_TextNumber(rewardCacheText, crystals);
  SetUI_TextNumber(rewardStarText, stars);
  SetUI_ActiveSelf(match_panel, stars > 0);
  SetUI_ActiveSelf(match_expert, isExpert);
  SetUI_ActiveSelf(match_hard, isHard);
  SetUI_ActiveSelf(match_normal, !isExpert && !isHard);
}

void SelectArenaCard::ShowModel() {
  // Reads the record without a null check, so it may run only after SetCardData has ruled out an
  // empty place.
  const Ptr<HeroData> hero =
      sArenaMatchUserData->mHeroDatas->GetData(ArenaRules::FirstHeroOf(*sArenaMatchUserData->sDeckList));
  model_DefenseDeck->SetTemplate(hero ? hero->GetHeroPrefab() : nullptr);
  // Looked up after SetTemplate, since the animator belongs to the model made from that template.
  // A model without one simply skips the groggy pose.
  Animator* motion = FindChildByComponent<Animator>(model_DefenseDeck->Model());
  if (motion) motion->SetBool("boolGroggy", !IsAlive());
}
