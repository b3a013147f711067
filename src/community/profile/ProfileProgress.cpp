/*
 * Shows story and day dungeon progress from the data passed in, so the same component serves the
 * player's own screen and other profiles. Show sets the star total, the rate and the highest stage
 * of each area. ShowGuild is static and works on widgets of the caller.
 */
#include "community/profile/ProfileProgress.h"

#include <algorithm>

#include "community/profile/AccountFigures.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/records/StageProgress.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(ProfileProgress);

namespace {
/// One text for each key from the first on.
void ShowHighestStages(const std::vector<Ref<Text>>& texts, std::int32_t key,
                       const StageClearAreaProgressDatas& progress) {
  // The number of texts decides how many keys are read: three texts from key 1 show areas 1, 2 and
  // 3. A key without progress, or whose stage has no row, shows "-".
  for (Text* text : texts) {
    const auto reached = progress.GetData(key++);
    const auto stage = DataStage_StageBase::Instance()->GetResource(reached ? reached->nHighStageIndex : 0);
    SetUI_Text(text, stage ? stage->excelData.stagename : "-");
  }
}
}  // namespace

void ProfileProgress::Describe(Fields& f) {
  FIELDS(f, m_ExploreTotalStarText, m_ExploreRateValueText, m_ExploreRateValueSlider, m_ExploreValueText,
         m_DayDungeonNameText, m_DayDungeonValueText);
}

void ProfileProgress::Show(std::int32_t storyStars, const StageClearAreaProgressDatas& progress) {
  constexpr std::int32_t starsOfStage = 3, firstDifficulty = 1;
  DataStage_AreaBase* const areas = DataStage_AreaBase::Instance();
  // The very first fight earns stars, too, and is on no map.
  const float rate = std::min(
      AccountFigures::Share{storyStars, starsOfStage * areas->GetStageCount(AreaModeType::Explore)}.Rate(), 1.0f);
  UtilFunction::SetUI_TextNumber(m_ExploreTotalStarText, storyStars);
  // 45 stars on 100 stages are 45 of 300, a rate of 0.15, shown as "15.0%". Zero is written
  // without a decimal.
  SetUI_Text(m_ExploreRateValueText, rate > 0 ? Format("{0:#0.0}%", rate * 100) : "0%");
  UtilFunction::SetUI_Slider(m_ExploreRateValueSlider, rate);
  ShowHighestStages(m_ExploreValueText, firstDifficulty, progress);
  ShowHighestStages(m_DayDungeonValueText, firstDayDungeon, progress);
  // The index moves on even if an area has no row, so later names keep their place beside the
  // values.
  for (std::int32_t index = firstDayDungeon; Text * name : m_DayDungeonNameText)
    if (const auto area = areas->GetResource(index++)) SetUI_Text(name, area->excelData.areaname);
}

void ProfileProgress::ShowGuild(Text* name, Image* emblem, std::int32_t guildSN, const std::string& guildName,
                                std::int32_t emblemType) {
  constexpr std::int32_t noGuild = 20235;
  SetUI_Text(name, guildSN != 0 ? guildName : ResManagerMessage::GetMsg(noGuild));
  // Cleared first, so that a player without a guild does not keep the emblem shown before.
  UtilFunction::SetUI_ImageEnabled(emblem, nullptr);
  if (guildSN != 0) Versus::ShowEmblem(emblem, emblemType);
}
