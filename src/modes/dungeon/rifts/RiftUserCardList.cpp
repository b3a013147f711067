/*
 * Lists the players recorded for the selected rift. MakeUserList copies each record of
 * UserData::dRiftUserDungeonDatas into listHeroShow along with the click handler, and ShowCard
 * binds cards to those copies by index. A card draws itself from its copy and the hero, costume,
 * level and stage tables. It also reads UserData::SelectRiftDungeonData, which must be set before
 * a card with a known hero is drawn.
 */
#include "modes/dungeon/rifts/RiftUserCardList.h"

#include <algorithm>

#include "cards/stage/StageMessage.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(RiftUserCardRow);
REGISTER_COMPONENT(RiftUserCardList);
REGISTER_COMPONENT(RiftUserCard);

void RiftUserCard::Describe(Fields& f) {
  FIELDS(f, heroIcon, NameText, LevelText, EnterCountText, ClearText);
  CALLS(f, OnClickSlotCard);
}

void RiftUserCard::SetCardData(const Ptr<RiftUserCardShowData>& data) {
  itemShowData = data;
  UpdateCardData();
}

void RiftUserCard::UpdateCardData() {
  constexpr std::int32_t awakenedLook = 1;  // above it: a costume
  const auto hero =
      itemShowData ? DataHero_HeroBase::Instance()->GetResource(itemShowData->DefenderHeroIndex) : nullptr;
  // No data and a hero missing from the table are treated alike: the card is hidden and its
  // widgets keep their old contents.
  object->SetActive(hero != nullptr);
  if (!hero) return;
  const RiftUserCardShowData& user = *itemShowData;
  // Costume values 0 and 1 are not looked up and use the hero's own icon. So does a higher value
  // that has no row in the costume table.
  const auto costume = user.DefenderHeroCostume > awakenedLook
                           ? DataHero_Costume::Instance()->GetResource(user.DefenderHeroCostume)
                           : nullptr;
  UtilFunction::SetUI_ImageEnabled(
      heroIcon, ResManager::GetResSprite(costume ? costume->excelData.heroIcon : hero->excelData.heroIcon));
  UtilFunction::SetUI_Text(LevelText, Format("Lv.{0}", DataMain_PlayerLv::Instance()->GetPlayerExpLevel(user.EXP)));
  UtilFunction::SetUI_Text(NameText, user.Name);
  UtilFunction::SetUI_Text(EnterCountText, ResManagerMessage::GetMsg(StageMessage::userEntries, user.EnterCount));
  const auto area = DataStage_AreaBase::Instance()->GetResource(UserData::SelectRiftDungeonData->AreaIndex);
  const auto cleared = DataStage_StageBase::Instance()->GetResource(user.ClearStageIndex);
  // Shows the stage the player is at, which is the one after the last cleared, but no further than
  // start_stage_vol. With a limit of 10, a cleared stage 4 shows 5 and a cleared stage 10 shows
  // 10. Without a row for the cleared stage it shows 1.
  if (area)
    UtilFunction::SetUI_Text(
        ClearText, ResManagerMessage::GetMsg(
                       StageMessage::userStage,
                       cleared ? std::min(cleared->excelData.stage + 1, area->excelData.start_stage_vol) : 1));
}

void RiftUserCard::OnClickSlotCard() {
  if (itemShowData && itemShowData->slotClickHandler) itemShowData->slotClickHandler(*itemShowData);
}

// The handler is copied into each entry here, so callbackClickHandler has to be set before this
// call; a later change reaches the cards only when the list is made again.
void RiftUserCardList::MakeUserList() {
  listHeroShow.clear();
  for (const auto& [csn, user] : UserData::dRiftUserDungeonDatas->Datas)
    listHeroShow.push_back(Make<RiftUserCardShowData>(RiftUserCardShowData{*user, callbackClickHandler}));
  ShowRows(listHeroShow.size());
}

bool RiftUserCardList::ShowCard(Object* card, std::int32_t index) {
  return Bind<RiftUserCard>(card, listHeroShow, index);
}
