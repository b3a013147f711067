#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

enum class HeroVoiceType : std::int32_t {
  none = 0,
  battle_death = 1,
  battle_skill = 2,
  battle_start = 3,
  battle_win = 4,
  growth = 5,
  lobby01 = 6,
  lobby02 = 7,
  lobby03 = 8,
};

/// On which occasions a hero speaks, in the Japanese and in the Korean voices.
class DataVoice_HeroVoice
    : public DesignTable<DataVoice_HeroVoice, stDataVoice_HeroVoice, RowKey<&stDataVoice_HeroVoice::id>> {
 public:
  using HeroVoiceType = ::HeroVoiceType;

  bool UseHeroVoice(std::int32_t nKeyNo, HeroVoiceType heroVoiceType);
  /// "voice_1001_battle_skill_jp"; empty when the hero keeps silent or there is no such sound.
  std::string GetHeroVoiceAudioID(std::int32_t nHeroID, HeroVoiceType heroVoiceType);
};
