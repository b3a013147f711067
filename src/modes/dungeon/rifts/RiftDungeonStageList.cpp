/*
 * Shows the open rifts as cards with a running countdown. MakeHeroList wraps each record of
 * UserData::lRiftDungeonDatas in a SlotShowData, and ShowCard binds a card to the entry at its
 * index. The card keeps that entry, so OnFrame and OnClickStart work from it without going back to
 * the list.
 */
#include "modes/dungeon/rifts/RiftDungeonStageList.h"

#include "core/time/ServerTime.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Rifts.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(RiftDungeonStageItemRow);
REGISTER_COMPONENT(RiftDungeonStageList);
REGISTER_COMPONENT(RiftDungeonStageCard);

void RiftDungeonStageCard::Describe(Fields& f) {
  FIELDS(f, StageNameText, FinderNameText, RemainText);
  CALLS(f, OnClickStart);
}

void RiftDungeonStageCard::SetCardData(const Ptr<SlotShowData>& data) {
  slotShowData = data;
  // A card without data is hidden, and OnFrame and OnClickStart then do nothing.
  object->SetActive(data != nullptr);
  if (!data) return;
  const auto area = DataStage_AreaBase::Instance()->GetResource(data->m_sRiftDungeonData->AreaIndex);
  // An unknown area blanks the name, so that a reused card doesn't keep the one it showed before.
  UtilFunction::SetUI_Text(StageNameText, area ? area->excelData.areaname : "");
  UtilFunction::SetUI_Text(FinderNameText, data->m_sRiftDungeonData->FinderName);
}

void RiftDungeonStageCard::OnFrame() {
  if (!slotShowData) return;
  // Worked out anew on each frame from the rift's end time, so no counter has to be kept in step.
  const std::int64_t left = UtilFunction::GetRemainTime(slotShowData->m_sRiftDungeonData->RunoutTime);
  UtilFunction::SetUI_Text(RemainText, UtilFunction::GetRemainTimeNumberStr(left));
}

void RiftDungeonStageCard::OnClickStart() {
  // The local copy keeps the entry, and the handler inside it, alive even if the handler gives
  // this card other data.
  if (const auto data = slotShowData; data && data->slotClickHandler) data->slotClickHandler(data);
}

void RiftDungeonStageList::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, EmptyText);
}

void RiftDungeonStageList::MakeHeroList() {
  listHeroShow.clear();
  for (const auto& rift : UserData::lRiftDungeonDatas->Datas) {
    listHeroShow.push_back(Make<RiftDungeonStageCard::SlotShowData>());
    listHeroShow.back()->m_sRiftDungeonData = rift;
  }
  UtilFunction::SetUI_ActiveSelf(EmptyText, listHeroShow.empty());
  // Comes last, because ShowCard reads listHeroShow by index.
  ShowRows(listHeroShow.size());
}

bool RiftDungeonStageList::ShowCard(Object* card, std::int32_t index) {
  return Bind<RiftDungeonStageCard>(card, listHeroShow, index);
}
