/*
 * Turns the comma-separated delay texts of a row into lists of seconds and its plain numbers into
 * enums, and picks the caster's voice by the server's region. The enum casts check nothing, so a
 * number without an enumerator is kept as it is.
 */
#include "data/general/DataVFX_VFX.h"

#include "core/settings/Region.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"

namespace {
std::vector<float> ReadSeconds(std::string_view text, std::int32_t row) {
  std::vector<float> seconds;
  if (text.empty()) return seconds;
  for (const std::string_view part : Split(text, ',')) {
    // A part that is no number is logged and left out, so the later ones move up: "0.1,x,0.3"
    // gives 0.1 at place 0 and 0.3 at place 1.
    float value = 0;
    if (ParseFloat(Trim(part), value))
      seconds.push_back(value);
    else
      Log::Warning(Format("*** Warning DataVFX_VFX VFX_id={0}, no number of seconds: {1}", row, text));
  }
  return seconds;
}
}  // namespace

void DataVFX_VFXRow::Init_Editor_LoadRow() {
  lVFX_Tg_delay = ReadSeconds(excelData.VFX_tg_delay, excelData.VFX_id);
  lVFX_Tg_motion_delay = ReadSeconds(excelData.VFX_tg_motion_delay, excelData.VFX_id);
  eSkillAttackType = static_cast<SkillVFXType>(excelData.VFX_type);
  eSkillEffectMyNodeType = static_cast<SkillEffectNodeType>(excelData.VFX_my_node);
  eSkillEffectTargetType = static_cast<SkillEffectTargetType>(excelData.VFX_tg_type);
  eSkillEffectTargetNodeType = static_cast<SkillEffectNodeType>(excelData.VFX_tg_node);
}

std::string DataVFX_VFX::GetVFXMyVoice(std::int32_t nKeyNo) {
  const Row row = GetResource(nKeyNo);
  if (!row) return {};
  const std::string region = UtilFunction::Region_Server();
  // Without a Japanese sound, "jp" and "tw" fall through to the common voice below.
  if ((region == "jp" || region == "tw") && Sound::Has(row->excelData.VFX_my_voice_jp))
    return row->excelData.VFX_my_voice_jp;
  return region.empty() ? std::string() : row->excelData.VFX_my_voice;
}
