/*
 * Decides whether a hero speaks on an occasion and builds the name of the sound. Both public
 * methods go through OccasionOf, which combines the row's switches with the voice set of the
 * region. UseHeroVoice asks only for the switch, while GetHeroVoiceAudioID also wants the sound to
 * exist, so the first can be true where the second is empty.
 */
#include "data/general/DataVoice_HeroVoice.h"

#include <array>

#include "core/settings/Region.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"

namespace {
struct Occasion {
  const char* name;
  std::int32_t jp, kr;
};

// The order must follow HeroVoiceType from battle_death on, because OccasionOf uses the enum value
// less 1 as the index: battle_skill is 2 and stands at place 1.
std::array<Occasion, 8> OccasionsOf(const stDataVoice_HeroVoice& row) {
  return {{{"battle_death", row.battle_death_jp, row.battle_death_kr},
           {"battle_skill", row.battle_skill_jp, row.battle_skill_kr},
           {"battle_start", row.battle_start_jp, row.battle_start_kr},
           {"battle_win", row.battle_win_jp, row.battle_win_kr},
           {"growth", row.growth_jp, row.growth_kr},
           {"lobby01", row.lobby_jp[1], row.lobby_kr[1]},
           {"lobby02", row.lobby_jp[2], row.lobby_kr[2]},
           {"lobby03", row.lobby_jp[3], row.lobby_kr[3]}}};
}

/// The Japanese voices serve Taiwan too.
std::string VoiceSet() {
  const std::string region = UtilFunction::Region_Server();
  return region == "tw" ? "jp" : region;
}

/// "battle_skill" when the hero speaks then, else empty.
std::string OccasionOf(const DataVoice_HeroVoice::Row& row, HeroVoiceType type, const std::string& voices) {
  // For none this wraps round to a huge unsigned number, which the range check below keeps from
  // being used as an index.
  const std::size_t place = static_cast<std::size_t>(type) - 1;
  if (!row || type < HeroVoiceType::battle_death || type > HeroVoiceType::lobby03) return {};
  const Occasion occasion = OccasionsOf(row->excelData)[place];
  // Regions other than "jp", "tw" and "kr" get 0 here and stay silent.
  const std::int32_t isOn = voices == "jp" ? occasion.jp : voices == "kr" ? occasion.kr : 0;
  return isOn == 1 ? occasion.name : "";
}
}  // namespace

bool DataVoice_HeroVoice::UseHeroVoice(std::int32_t nKeyNo, HeroVoiceType heroVoiceType) {
  return !OccasionOf(GetResource(nKeyNo), heroVoiceType, VoiceSet()).empty();
}

std::string DataVoice_HeroVoice::GetHeroVoiceAudioID(std::int32_t nHeroID, HeroVoiceType heroVoiceType) {
  const std::string voices = VoiceSet(), occasion = OccasionOf(GetResource(nHeroID), heroVoiceType, voices);
  if (occasion.empty()) return {};
  const std::string id = Format("voice_{0}_{1}_{2}", nHeroID, occasion, voices);
  return Sound::Has(id) ? id : "";
}
