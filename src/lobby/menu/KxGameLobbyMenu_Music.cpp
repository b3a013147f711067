/*
 * Turns the name of a screen into a music track and keeps one piece of music playing across
 * screens. Audio_PlayMusic resolves the name through TrackOf, looks for an object to attach the
 * sound to, and replaces the current music only when the track differs or has stopped. It compares
 * with the track name that RvSceneManager remembers, and its return value tells the caller which
 * track belongs to the screen even with the sound off.
 */
#include <algorithm>
#include <string_view>

#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

namespace {
/// The music of a screen; empty: it has none, and what plays goes on.
std::string TrackOf(const std::string& screen) {
  static constexpr std::pair<std::string_view, const char*> tracks[] = {
      {"KxGameScreen_HeroList", "bgm_hero"},
      {"KxGameScreen_Gacha", "bgm_summon"},
      {"KxGameScreen_AncientDungeon", "bgm_ancient_lobby"},
      {"KxGameScreen_TowerStageList", "bgm_ancient_lobby"},
      {"KxGameScreen_Arena_DefenseLobby", "bgm_arena_lobby"},
      {"KxGameScreen_Arena_ExploreStage", "bgm_arena_bridge"},
      {"KxGameScreen_Guild_Lobby", "bgm_guild_lobby"},
      {"KxGameScreen_Guild_Dungeon", "bgm_guild_lobby"},
      {"KxGameScreen_BossRaid_Area", "bgm_conquistador_worldmap"},
      {"KxGameScreen_BossRaid_Dungeon", "bgm_conquistador_worldmap"},
  };
  if (screen.starts_with("bgm")) return screen;
  if (screen == "KxGameScreen02") {
    const auto theme = DataMain_Config::GetConfigInt("c_lobby_background");
    // A theme of 3 gives bgm_fe_03, one of 12 gives bgm_fe_12.
    return theme < 1 ? "bgm_fe" : Format("bgm_fe_{0:D2}", theme);
  }
  // The skip counts for one visit: reading it sets it back to 0, also when the sound is off.
  if (screen == "KxGameScreen_Area")
    return std::exchange(PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip, 0) != 0 ? "" : "bgm_worldmap";
  const auto found = std::ranges::find(tracks, screen, &std::pair<std::string_view, const char*>::first);
  return found == std::end(tracks) ? "" : found->second;
}
}  // namespace

std::string KxGameLobbyMenu::Audio_PlayMusic(const std::string& screenName, Object* cameraTrans) {
  const RvSceneManager* stack = RvSceneManager::Instance();
  const std::string before = stack ? stack->BeforeBgmName() : "";
  const std::string track = screenName.empty() ? before : TrackOf(screenName);
  if (PlayerPrefManager::Instance()->Setting_Sound() <= 0) return track;  // for when it is turned up
  // An active camera from the caller comes first, then the object of the audio listener, then
  // solidCamera. With none of them the result is empty and the music stays as it was.
  Object* anchor = cameraTrans && cameraTrans->ActiveInHierarchy() ? cameraTrans : nullptr;
  if (!anchor)
    if (const AudioListener* listener = FindInScenes<AudioListener>()) anchor = listener->object;
  if (!anchor) anchor = solidCamera;
  if (!anchor) return {};

  const SoundObject* playing = Sound::Music();
  if (track.empty() || (track == before && playing && playing->IsPlaying())) return track;
  OldMusicTrans = anchor;
  // The old music has to go first: Audio_Destroy acts on objAudioMusic and would otherwise remove
  // the new one.
  Audio_Destroy();
  objAudioMusic = Sound::PlayMusic(track, anchor);
  return track;
}

void KxGameLobbyMenu::Audio_Destroy() {
  // During shutdown nothing is destroyed here; the references are dropped either way.
  if (!UtilFunction::isShuttingDown()) {
    if (objAudioMusic) Object::Destroy(objAudioMusic->object);
    Object::Destroy(objAudioLoopMaxSize);
  }
  objAudioMusic = nullptr;
  objAudioLoopMaxSize = nullptr;
}
