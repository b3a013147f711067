#pragma once

#include <cstdint>
#include <string>

#include "data/general/DataVoice_HeroVoice.h"

class SoundObject;

/// What heroes say. An empty id is silence, and so is a voice that wasn't downloaded.
namespace UtilFunction {
std::string GetHeroVoiceAudioID(std::int32_t nHeroID, HeroVoiceType heroVoiceType,
                                const std::string& defaultAudioID = {});
std::string GetHeroVoiceAudioID_RandomLobby(std::int32_t nHeroID);
/// A voice out of battle cuts off the last such one; those in battle overlap.
SoundObject* PlayHeroVoice(const std::string& audioID, SoundObject* playing = nullptr);
SoundObject* PlayHeroIngameVoice(const std::string& audioID);
/// The voice of a text, by the text's key.
SoundObject* PlayStringBasedHeroVoice(const std::string& stringKey);
}  // namespace UtilFunction
