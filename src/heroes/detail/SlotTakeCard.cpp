/*
 * Turns a location id and its parameter into a card's text, picture and open or locked state, and
 * shows the result. The TakeShowData constructor settles all of this once, with DescribeStage
 * doing the lookups for stages. SetCardData then stores the record with its click handler and
 * redraws the card, and a click passes the record's number to that handler.
 */
#include "heroes/detail/SlotTakeCard.h"

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotTakeCard);

using NetworkModule::UserData;
using UtilFunction::IsStageCleared, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text;

SlotTakeCard::TakeShowData::TakeShowData(std::int32_t take_id, std::int32_t take_param)
    : location_id(static_cast<Route>(take_id)), location_param(take_param) {
  constexpr std::int32_t firstSummon = 20991, lastSummonKind = 7, mix = 21125, arena = 21126, guild = 21148;
  const auto offer = [this](std::int32_t name, bool isOpen) {
    buttonText = ResManagerMessage::GetMsg(name);
    buttonEnable = isOpen;
  };
  // An id without a case, or a summon kind above 7, leaves the text empty and the button disabled.
  switch (location_id) {
    case Route::Summon:
      // The kind is an offset from the first message: 3 gives 20994, and the last kind, 7, gives
      // 20998.
      if (take_param <= lastSummonKind) offer(firstSummon + take_param, true);
      break;
    case Route::Stage: DescribeStage(); break;
    case Route::Mix: offer(mix, true); break;
    case Route::Arena: offer(arena, IsStageCleared(take_param)); break;
    case Route::Guild: offer(guild, UserData::sGuildData->GuildSN >= 1); break;
  }
}

void SlotTakeCard::TakeShowData::DescribeStage() {
  // Set before the lookups, so it holds even if the stage or area row is missing and the method
  // returns early.
  buttonEnable = IsStageCleared(location_param);
  const auto stage = DataStage_StageBase::Instance()->GetResource(location_param);
  if (!stage) return;
  buttonText = stage->excelData.stagename;
  const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
  if (!area) return;

  const AreaModeType mode = area->eAreaModeType;
  // Only Explore stages look up a difficulty. Without one, the area name goes in front: area
  // "Cave" and stage "Gate" become "Cave Gate".
  const auto difficulty = mode == AreaModeType::Explore
                              ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty)
                              : nullptr;
  buttonText = difficulty ? ResManagerMessage::GetMsg(StageMessage::withAddition, buttonText,
                                                      difficulty->excelData.difficulty_name)
                          : Format("{0} {1}", area->excelData.areaname, buttonText);
  // In these two modes the stage's own clearance doesn't count: the stage named by prev_stage in
  // the shared rift row decides. If that row is missing, the earlier answer stays.
  if (mode == AreaModeType::RiftDungeon || mode == AreaModeType::SpecialDungeon)
    if (const auto rifts = DataStage_AreaBase::Instance()->GetResource(riftAreas))
      buttonEnable = IsStageCleared(rifts->excelData.prev_stage);
  // The picture is a variant of the area's background: "cave" loads "cave_navi". Without a name
  // the sprite stays unset.
  if (const std::string& picture = area->excelData.area_bg_img_prefab; !picture.empty())
    area_bg_img = ResManager::GetResSprite(picture + "_navi");
}

void SlotTakeCard::Describe(Fields& f) {
  FIELDS(f, cardButton, stageArrow, stageLock, stageText);
  OPTIONAL_FIELDS(f, stageImage);
  CALLS(f, OnClickSlotCard);
}

void SlotTakeCard::SetCardData(const Ptr<TakeShowData>& data, std::int32_t nSeqNo,
                               std::function<void(std::int32_t)> clickAction) {
  takeShowData = data;
  // An empty card drops its handler, so OnClickSlotCard never reads takeShowData while it is null.
  slotClickHandler = data ? std::move(clickAction) : nullptr;
  if (data) data->cardSeqNo = nSeqNo;
  UpdateCardData();
}

void SlotTakeCard::UpdateCardData() {
  SetUI_ActiveSelf(cardButton, takeShowData != nullptr);
  if (!takeShowData) return;
  SetUI_Text(stageText, takeShowData->buttonText);
  SetUI_ActiveSelf(stageArrow, takeShowData->buttonEnable);
  SetUI_ActiveSelf(stageLock, !takeShowData->buttonEnable);
  SetUI_ImageEnabled(stageImage, takeShowData->area_bg_img);
}

void SlotTakeCard::OnClickSlotCard() {
  if (slotClickHandler) slotClickHandler(takeShowData->cardSeqNo);
}
