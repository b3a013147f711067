/*
 * Announces a round with a banner added to the main canvas and plays the curtain that comes before
 * it. CreateRoundBG covers the picture with one image, uncovers it with another and ends in
 * CreateRound, which chooses the banner by the area's mode and then informs the two tooltips. The
 * remaining methods hide and show the object, fade a dark backdrop and exchange the mood prefab.
 * The battle's managers are looked up anew in each call.
 */
#include "battle/view/hud/rounds/UIObjectManager.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/rounds/MissionManager.h"
#include "battle/view/hud/rounds/UIFX_ingame_round.h"
#include "battle/view/hud/tips/InGameTutorialTipManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/KX_Test_FlotFallow.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIObjectManager);

namespace {
void SetCaption(UIFX_ingame_round& banner, const std::string& name) {
  // One name serves both lookups: "battle" asks for the sprite "battle" and for the message
  // "hud_battle".
  UtilFunction::SetUI_ImageSizeEnabled(banner.RoundImg, ResManager::GetResSprite(name));
  UtilFunction::SetUI_Text(banner.RoundText, ResManagerMessage::GetMsg("hud_" + name));
}

void SetRoundNumber(Image* image, std::int32_t round) {
  // Round 3 asks for the sprite "round_no3", so each number that can occur needs a picture of its
  // own.
  UtilFunction::SetUI_ImageEnabled(image, ResManager::GetResSprite(Format("round_no{0}", round)));
}

void DrawThrough(Canvas* canvas, Camera* camera) {
  if (!canvas || !camera) return;
  canvas->SetCamera(camera);
  canvas->SetMode(Canvas::Mode::ThroughCamera);
}
}  // namespace

void UIObjectManager::Describe(Fields& f) {
  FIELDS(f, sIngameRound, sIngameRoundGuild, m_sRightChangeRoundBG, m_sLeftChangeRoundBG, m_sHighlightBlackBG);
  FIELDS(f, sCanvasMain, sCanvasText, sMoodPanel);
  // Either tooltip may be unset, which is why CreateRound tests both before it sends.
  OPTIONAL_FIELDS(f, m_SkillTowerHardToolTip, m_GuildRewardToolTip);
}

void UIObjectManager::OnCreate() { instance = this; }

void UIObjectManager::OnFirstFrame() {
  const InGameManager* scene = InGameManager::Instance();
  // Without a scene the canvases keep the mode they have, and nothing here tries again later.
  if (!scene) return;
  DrawThrough(sCanvasMain, scene->gameCameraUI);
  DrawThrough(sCanvasText, scene->gameCameraTextUI);
}

void UIObjectManager::SetObjectActive(bool bActive) {
  object->SetActive(bActive);
  UtilFunction::SetActiveObject(TurnManager::GetInstance(), bActive);
  // Hiding also puts away the tip's panel and marker. Showing does not bring them back; that is
  // left to the next tip that opens.
  if (InGameTutorialTipManager* const tips = bActive ? nullptr : InGameTutorialTipManager::GetInstance()) {
    tips->EnableTutorialToolTipPanel(false);
    tips->EnableEffectPanel(false);
  }
}

// --- Banners

void UIObjectManager::CreateRound(std::int32_t nCurRound, std::int32_t nLastRound) {
  const GameManager* game = GameManager::GetInstance();
  // Both prefabs must be set, even though one call uses only one of them. In the excluded mode the
  // tooltips are not told either.
  if (!sIngameRound || !sIngameRoundGuild || !game || game->m_eAreaModeType == AreaModeType::TrainnigStage) return;
  if (game->m_eAreaModeType == AreaModeType::GuildDungeon)
    CreateGuildRound(nCurRound);
  else
    CreateStageRound(nCurRound, nLastRound);
  if (m_SkillTowerHardToolTip) m_SkillTowerHardToolTip->Send("SetTowerFloor");
  if (m_GuildRewardToolTip) m_GuildRewardToolTip->Send("SetDungeonFloor");
}

UIFX_ingame_round* UIObjectManager::ShowBanner(const Object* source) {
  Sound::Play("Round_efx");
  return UtilFunction::AddChild(sCanvasMain->object, source)->Get<UIFX_ingame_round>();
}

void UIObjectManager::CreateGuildRound(std::int32_t nCurRound) {
  const GameManager& game = *GameManager::GetInstance();
  UIFX_ingame_round* banner = ShowBanner(sIngameRoundGuild);
  SetCaption(*banner, "round");
  // The banner reads these two numbers in its first frame, so they are set right after it is made.
  banner->nPrevRound = game.m_nPrevRoundStage;
  banner->nEndRound = nCurRound;

  MissionManager* mission = MissionManager::GetInstance();
  if (!mission) return;
  const TurnManager* turns = TurnManager::GetInstance();
  // With a maximum of 10 and 7 rounds used, 3 are left; with 12 used the difference is -2 and is
  // raised to 1. A configured repeat of 5 then shows as 3 in the first case and 1 in the second.
  const std::int32_t jumpsLeft = std::max(1, game.GetMaxJumpRound() - (turns ? turns->m_nUsedRoundTurn : 0));
  mission->UpdateRound(nCurRound);
  mission->UpdateJumpRound(std::min(DataMain_Config::GetConfigInt("c_guild_dungeon_jumping_round_repeat"), jumpsLeft));
}

void UIObjectManager::CreateStageRound(std::int32_t nCurRound, std::int32_t nLastRound) {
  constexpr Vec2 standByShift{110, 0};
  const GameManager& game = *GameManager::GetInstance();
  UIFX_ingame_round* banner = ShowBanner(sIngameRound);
  // There are three outcomes: a numbered round, the standby caption while the ready status is
  // None, and the battle caption for any other status.
  const bool countsRounds = !game.NeedArrangement();
  // The parts are switched both ways, so the result does not depend on how the prefab was saved.
  for (const Image* part : {banner->CurrentRoundImage, banner->no_slashImg, banner->MaxRoundImg})
    UtilFunction::SetActiveObject(part, countsRounds);
  if (countsRounds) {
    SetCaption(*banner, "round");
    SetRoundNumber(banner->CurrentRoundImage, nCurRound);
    SetRoundNumber(banner->MaxRoundImg, nLastRound);
  } else if (game.GetGameReadyStatus() == GameReadyStatus::None) {
    SetCaption(*banner, "text_automatic_standby");
    // The shift is relative, but it cannot add up, because each banner is a fresh copy of the
    // prefab.
    banner->RoundImg->object->SetAnchoredPosition(banner->RoundImg->object->AnchoredPosition() + standByShift);
  } else {
    SetCaption(*banner, "battle");
  }
}

// The delay is used twice: as the time until the first image is taken away, and as the length of
// the second one's move. With a delay of 1 the picture is closed after 0.5 seconds, stays so until
// 1, is open at 2, and the banner follows at 2.1. A delay below 0.5 would cut the closing short.
Routine UIObjectManager::CreateRoundBG(float nDelay) {
  constexpr float closing = 0.5f, closedScale = 3, afterOpening = 0.1f;
  constexpr Vec2 closedAt{5, 5};
  if (const InGameCameraControl* camera = InGameCameraControl::GetInstance(); camera && camera->sKX_Test_FlotFallow)
    camera->sKX_Test_FlotFallow->SetZoomPostion(true, false);
  if (PlayerManager* units = PlayerManager::GetInstance()) units->ChangeAllUnitChildLayer(Colors::white);
  Sound::Play("Round_change_efx");

  const Vec2 size = sCanvasMain->Size();
  const Ref<Object> closes = m_sRightChangeRoundBG->object, opens = m_sLeftChangeRoundBG->object;
  closes->SetActive(true);
  closes->SetAnchoredPosition(size);
  // On a canvas of 1280 by 720 the image starts at (1280, 720), moves by (-1275, -715) and so
  // comes to rest at (5, 5).
  Start(UtilFunction::MoveRoutine(0, closing, closes, closedAt.x - size.x, closedAt.y - size.y, size.x, size.y));
  Start(UtilFunction::ScaleRoutine(0, closing, closedScale, closes));
  co_await Seconds(nDelay);

  // No wait stands between hiding this image and showing the other, so no frame falls between them
  // with the picture uncovered.
  closes->SetActive(false);
  closes->SetLocalScale(1);  // at its full size it would jump into the picture the next time
  opens->SetAnchoredPosition({});
  opens->SetActive(true);
  Start(UtilFunction::MoveRoutine(0, nDelay, opens, -size.x, -size.y));
  co_await Seconds(nDelay + afterOpening);

  opens->SetActive(false);
  // The round is read only now, so the banner names the one that is current after the curtain, not
  // the one at its start.
  if (const GameManager* game = GameManager::GetInstance())
    CreateRound(game->m_nCurrentRoundStage, game->m_nLastRoundStage);
}

// --- Backgrounds

bool UIObjectManager::SetHighlightBG(bool bEnable) {
  constexpr float seconds = 0.2f;
  // Without a backdrop the flag is left untouched. Asking twice for the same state starts no
  // second fade.
  if (m_sHighlightBlackBG && std::exchange(m_bHighlightBlackEnable, bEnable) != bEnable) {
    // An unfinished fade the other way would work against the new one. Both run on the backdrop
    // itself, so this stop does not reach the curtain, which runs on this component.
    m_sHighlightBlackBG->StopAllRoutines();
    m_sHighlightBlackBG->Start(bEnable ? UtilFunction::FadeInRoutine(0, seconds, m_sHighlightBlackBG)
                                       : UtilFunction::FadeOutRoutine(0, seconds, m_sHighlightBlackBG));
  }
  return true;
}

void UIObjectManager::DrawMoodBG() {
  if (!sMoodPanel) return;
  // The old mood goes before the new one is looked up, so a map without a theme or a mood prefab
  // ends up with none.
  Object::Destroy(std::exchange(m_sPrevMoodObject, {}).Get());
  const InGameManager* scene = InGameManager::Instance();
  const ItemData_StageItem* map = scene && scene->gameMapStage ? scene->gameMapStage->gameStageItem.Get() : nullptr;
  if (!map || !map->tableMapTheme || map->tableMapTheme->excelData.map_mood_prefab.empty()) return;
  if (const Object* mood = ResManager::GetResPrefab(map->tableMapTheme->excelData.map_mood_prefab))
    m_sPrevMoodObject = UtilFunction::AddChild(sMoodPanel, mood);
}
