/*
 * Shows one raid with its boss, the player's best score and grade, and colours and effects that
 * suit the boss's element. The payload brings the raid's index; InitDraw finds its area and first
 * stage, writes them into the shared stage selection and draws from the stage. Drawing also
 * settles the boss's element, which the ranking and reward buttons pass on. The start button
 * relies on the stage stored in the shared selection, so InitDraw has to succeed before it is
 * pressed.
 */
#include "modes/raid/KxGameScreen_BossRaid_Dungeon.h"

#include <iterator>

#include "cards/rules/GameDataDisplay.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/HeroShowData.h"
#include "net/requests/BossRaid.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_BossRaid_Dungeon);

namespace {}  // namespace

void KxGameScreen_BossRaid_Dungeon::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, StageText, DungeonBossName, DungeonBossDesc, DungeonBestScore, DungeonScoreGrade, DungeonTopImage,
         DungeonBestScoreBG, BossImage, BossBGEffectList);
  CALLS(f, OnClick_ButtonStart, OnClick_ButtonRanking, OnClick_ButtonReward, OnClick_ButtonDungeonDetail);
}

void KxGameScreen_BossRaid_Dungeon::OnEnable() {
  RvController::OnEnable();
  ModeScreens::TellMenu(object->Name());
  // Drawn on each enabling too, so the best score is read anew when the screen comes back.
  InitDraw();
}

void KxGameScreen_BossRaid_Dungeon::OnSet(const Value& data) {
  RvController::OnSet(data);
  PayloadReader(this, data)(nCurrentRaidIdx);
  // The element of the raid shown before must not linger: if the area or its stage isn't found, it
  // stays -1.
  nCurBossElement = -1;
  InitDraw();
}

void KxGameScreen_BossRaid_Dungeon::InitDraw() {
  // An index of 0 or less isn't looked up at all, and without an area both the shared selection
  // and the screen stay as they are.
  const auto area = nCurrentRaidIdx > 0 ? DataStage_AreaBase::Instance()->GetResource(nCurrentRaidIdx) : nullptr;
  if (!area) return;
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaRootIndex = AreaIndex::raid;
  selected.nAreaIndex = nCurrentRaidIdx;
  // OnClick_ButtonStart starts whatever stage is stored here.
  selected.nStageIndex(area->excelData.start_stage);
  if (const auto stage = DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage))
    DrawDungeonInfo(*stage);
}

void KxGameScreen_BossRaid_Dungeon::DrawDungeonInfo(const DataStage_StageBaseRow& stage) {
  const Ptr<HeroShowData> boss = StageEnemies::BossOf(stage);
  // Without a boss, the stage's own number serves as the element. This has to come before the
  // score, the grade and DrawElement, which all depend on it.
  nCurBossElement = boss ? boss->heroBaseData->excelData.elenemt : stage.excelData.stage;
  UtilFunction::SetUI_Text(StageText, stage.excelData.stagename);
  UtilFunction::SetUI_Text(DungeonBossName, boss ? boss->heroBaseData->excelData.name : "");
  UtilFunction::FindHeroSkelo(BossImage, boss ? boss->HeroID : 0);
  // If the raid has no row here, the description keeps its former text.
  if (const auto raid = DataStage_Difficulty::Instance()->GetResource(nCurrentRaidIdx))
    UtilFunction::SetUI_Text(DungeonBossDesc, raid->excelData.difficulty_desc);
  const std::int32_t score = RaidGrades::BestScore(nCurBossElement);
  UtilFunction::SetUI_TextNumber(DungeonBestScore, score);
  DungeonScoreGrade.ShowScore(nCurBossElement, score);
  DrawElement();
}

void KxGameScreen_BossRaid_Dungeon::DrawElement() {
  struct Looks {
    std::uint32_t score, name;
    const char* motion;
  };
  // Ordered by element from 1. The numbers are colours for the score's background and for the
  // boss's name.
  constexpr Looks elements[] = {{0x537df1c1, 0xdae2ffff, "UIFX_Bossraid_blue"},
                                {0xc3483ec1, 0xfff1d9ff, "UIFX_Bossraid_red"},
                                {0x4c6c60ff, 0xdbfeffff, "UIFX_Bossraid_green"}};
  Sprite* const top = ResManager::GetResSprite(Format("bossraid_top_{0}", nCurBossElement));
  // An element without a picture of its own gets that of element 1.
  UtilFunction::SetUI_ImageEnabled(DungeonTopImage, top ? top : ResManager::GetResSprite("bossraid_top_1"));
  const std::int32_t place = nCurBossElement - 1;
  // At most one effect is left on: element 2 gives place 1 and so the second effect. For element
  // -1 the place is -2, and all effects go off.
  for (std::int32_t i = 0; i < std::ssize(BossBGEffectList); ++i)
    UtilFunction::SetUI_ActiveSelf(BossBGEffectList[i], i == place);
  // Checked after the effects are switched, so those are right for other elements as well. The
  // colours then stay as they were, and no motion is played.
  if (place < 0 || place >= std::ssize(elements)) return;
  DungeonBestScoreBG->SetColor(Color::Bytes(elements[place].score));
  DungeonBossName->SetColor(Color::Bytes(elements[place].name));
  // The effect was switched on above, before its motion starts. at() throws if the list has fewer
  // effects than the element needs.
  if (Animator* const motion = BossBGEffectList.at(place)->Get<Animator>()) motion->Play(elements[place].motion);
}

// The grade is the index, and some neighbours share a picture: 3 and 4 both give
// "bossraid_ranking_c". Grade 11 gives "bossraid_ranking_ss", while 12 or -1 falls back to entry
// 0, "bossraid_ranking_f".
const char* KxGameScreen_BossRaid_Dungeon::GetGradeImageName(std::int32_t grade) {
  constexpr const char* names[] = {"bossraid_ranking_f",  "bossraid_ranking_f", "bossraid_ranking_d",
                                   "bossraid_ranking_c",  "bossraid_ranking_c", "bossraid_ranking_b",
                                   "bossraid_ranking_b1", "bossraid_ranking_a", "bossraid_ranking_a1",
                                   "bossraid_ranking_s",  "bossraid_ranking_s", "bossraid_ranking_ss"};
  return names[grade >= 0 && grade < std::ssize(names) ? grade : 0];
}

void KxGameScreen_BossRaid_Dungeon::OnClick_ButtonStart() {
  Sound::Play("CLICK_dungeon");
  ModeScreens::OpenStart(PreLocalStatus::g_SelectStageInfo.nStageIndex(), 0);
}

// Sends the element found by the last drawing.
void KxGameScreen_BossRaid_Dungeon::OnClick_ButtonRanking() { Net::SendPacket_BossRaidRanking(nCurBossElement); }

void KxGameScreen_BossRaid_Dungeon::OnClick_ButtonReward() {
  // The popup reads the score first and the element second, and it opens the tab of that element.
  Screens::PopUp("KxGamePopup_BossRaid_Reward", Value::List{RaidGrades::BestScore(nCurBossElement), nCurBossElement});
}

void KxGameScreen_BossRaid_Dungeon::OnClick_ButtonDungeonDetail() {
  // The empty first value means that no boss is wanted, so the popup opens on its rules page. The
  // stage is the one that InitDraw selects for this raid.
  if (const auto area = DataStage_AreaBase::Instance()->GetResource(nCurrentRaidIdx))
    Screens::PopUp("KxGamePopup_Bossraid_Dungeon_Info", Value::List{Value(), area->excelData.start_stage});
}
