/*
 * Builds the floor cards of the dungeon in g_SelectStageInfo and scrolls to the selected one.
 * MakeStageList lets ChooseStage settle the floor, writes it back to the shared selection, makes a
 * record for each floor that has a row, and then starts the glide in SetListPosition. The rows
 * call ShowCard to bind a record to a card.
 */
#include "modes/dungeon/DungeonStageList.h"

#include <algorithm>

#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "modes/dungeon/DungeonStageCard.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "net/session/PreLocalStatus.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(DungeonStageItemRow);
REGISTER_COMPONENT(DungeonStageList);

std::int32_t DungeonStageList::ChooseStage(const DataStage_AreaBaseRow& dungeon, const Ptr<RiftDungeonData>& rift,
                                           std::int32_t selected) {
  // Both ends are inclusive: a start_stage of 101 with 10 floors gives 101 to 110.
  const std::int32_t first = dungeon.excelData.start_stage, last = first + dungeon.excelData.start_stage_vol - 1;
  const bool isShut = !rift && dungeon.eAreaModeType == AreaModeType::SpecialDungeon &&
                      !StageRules::IsSpecialDungeonOpen(dungeon.excelData.area_index);
  // Nothing can be entered here, so the first floor is shown whatever was selected.
  if (isShut || StageRules::HasRunOut(rift)) return first;
  // A floor left over from another dungeon lies outside the range and is dropped.
  if (selected >= first && selected <= last) return selected;
  // Counting down makes the first hit the deepest open floor; indices without a row are passed
  // over.
  for (std::int32_t index = last; index >= first; --index)
    if (const auto stage = DataStage_StageBase::Instance()->GetResource(index);
        stage && StageRules::IsOpenAfter(stage->excelData.prev_stage))
      return index;
  return last;
}

void DungeonStageList::MakeStageList(const Ptr<RiftDungeonData>& rift) {
  const std::size_t oldCount = listHeroShow.size();
  listHeroShow.clear();
  // A glide still running from the last call would pull the new list towards its old target.
  StopAllRoutines();
  _openItem = 0;
  const auto dungeon = PreLocalStatus::g_SelectStageInfo.nAreaIndex > 0
                           ? DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex)
                           : nullptr;
  m_nSelectStage = dungeon ? ChooseStage(*dungeon, rift, PreLocalStatus::g_SelectStageInfo.nStageIndex()) : 0;
  // The screen reads the floor from here when it draws, so the choice, or 0 without a dungeon, has
  // to be stored.
  PreLocalStatus::g_SelectStageInfo.nStageIndex(m_nSelectStage);
  for (std::int32_t i = 0; dungeon && i < dungeon->excelData.start_stage_vol; ++i) {
    const std::int32_t stage = dungeon->excelData.start_stage + i;
    if (!DataStage_StageBase::Instance()->GetResource(stage)) continue;
    listHeroShow.push_back(Make<DungeonStageShowData>(
        DungeonStageShowData{stage, Make<HeroShowData>(StageEnemies::LeaderOf(stage)), rift, callbackClickHandler,
                             stage == m_nSelectStage, i + 1 == dungeon->excelData.start_stage_vol}));
    // Counts cards, not indices: with floors from 101 and 103 selected it ends at 3, or at 2 if
    // 102 has no row.
    if (stage <= m_nSelectStage) ++_openItem;
  }
  // A shorter list could otherwise start scrolled past its end.
  if (listHeroShow.size() < oldCount) tabScroll->object->Get<ScrollView>()->Content()->SetAnchoredPosition({});
  ShowRows(listHeroShow.size());
  Start(SetListPosition());
}

/// Glides until the selected floor is in the middle.
Routine DungeonStageList::SetListPosition() {
  constexpr float duration = 0.3f;
  // Sizes are read only after the frame in which the rows were made.
  co_await EndOfFrame();
  const Ref<Object> content = tabScroll->object->Get<ScrollView>()->Content();
  const float view = tabScroll->object->Size().y, room = std::max(0.0f, content->Size().y - view);
  const Vec2 start = content->AnchoredPosition();
  // With 5 cards of 100 and a view of 400 the target is 500 - 200 = 300; the clamp keeps it within
  // the content, so a room of 250 gives 250.
  const Vec2 target{start.x, Clamp(static_cast<float>(_openItem) * tabScroll->ItemSize() - view / 2, 0, room)};
  for (float time = 0; room > 0 && start != target && time < duration; time += Clock::DeltaTime()) {
    content->SetAnchoredPosition(Lerp(start, target, time / duration));
    co_await NextFrame();
  }
  // The last step of the loop stops short of the target, and the loop is skipped when nothing can
  // scroll.
  content->SetAnchoredPosition(target);
}

bool DungeonStageList::ShowCard(Object* card, std::int32_t index) {
  return Bind<DungeonStageCard>(card, listHeroShow, index);
}
