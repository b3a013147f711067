/*
 * Announces a promotion with the picture and name of the new grade. OnSet looks up the payload's
 * number in the reward table, and without a row it logs the number and closes.
 */
#include "modes/arena/rewards/KxGamePopup_Arena_GradeUp.h"

#include <cstdint>

#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaText.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Arena_GradeUp);

void KxGamePopup_Arena_GradeUp::Describe(Fields& f) {
  HeldPopup::Describe(f);
  FIELDS(f, m_GradeImg, m_GradeName, m_GradeText1);
}

void KxGamePopup_Arena_GradeUp::OnSet(const Value& data) {
  HeldPopup::OnSet(data);
  // A payload without a number becomes 0 and takes the same path through the lookup as a wrong
  // one.
  const std::int32_t index = Versus::NumberOf(this, data).value_or(0);
  const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetResource(index);
  if (!grade) {
    Versus::LogBadPayload(this, Format(", nRank_Reward={0}", index));
    return CloseThis();
  }
  SetUI_ImageEnabled(m_GradeImg, ResManager::GetResSprite(grade->excelData.rank_image_large));
  SetUI_Text(m_GradeName, grade->excelData.rank_text);
  SetUI_Text(m_GradeText1, ResManagerMessage::GetMsg(ArenaText::promoted, grade->excelData.rank_text));
  // Played last, so a popup that closes for want of a grade stays silent.
  Sound::Play("ARENA_reward");
}
