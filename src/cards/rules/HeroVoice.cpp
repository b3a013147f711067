/*
 * Finds the audio id of a hero's line or of a text and hands it to Sound::PlayVoice, whose flag is
 * true for voices in battle and false for the others.
 */
#include "cards/rules/HeroVoice.h"

#include <vector>

#include "data/general/DataVoice_StringBasedVoice.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"

std::string UtilFunction::GetHeroVoiceAudioID(std::int32_t nHeroID, HeroVoiceType heroVoiceType,
                                              const std::string& defaultAudioID) {
  const std::string id = DataVoice_HeroVoice::Instance()->GetHeroVoiceAudioID(nHeroID, heroVoiceType);
  return id.empty() ? defaultAudioID : id;
}

std::string UtilFunction::GetHeroVoiceAudioID_RandomLobby(std::int32_t nHeroID) {
  std::vector<std::string> lines;
  // Types without an id are dropped before the draw, so silence comes up only when all three are
  // missing. With two ids left the index must be 0 or 1, which needs Range to leave out its upper
  // bound.
  for (const HeroVoiceType type : {HeroVoiceType::lobby01, HeroVoiceType::lobby02, HeroVoiceType::lobby03})
    if (std::string id = GetHeroVoiceAudioID(nHeroID, type); !id.empty()) lines.push_back(std::move(id));
  return lines.empty() ? std::string()
                       : lines[static_cast<std::size_t>(Random::Range(0, static_cast<int>(lines.size())))];
}

SoundObject* UtilFunction::PlayHeroVoice(const std::string& audioID, SoundObject*) {
  return Sound::PlayVoice(audioID, false);
}
SoundObject* UtilFunction::PlayHeroIngameVoice(const std::string& audioID) { return Sound::PlayVoice(audioID, true); }
SoundObject* UtilFunction::PlayStringBasedHeroVoice(const std::string& stringKey) {
  return PlayHeroVoice(DataVoice_StringBasedVoice::Instance()->GetAudioID(stringKey));
}
