/*
 * Shows the whole ladder of arena grades with a speech above it. OnSet settles which step is to be
 * marked and gives it to every card along with the card's own grade key. The cards find out for
 * themselves whether the step is theirs.
 */
#include "modes/arena/rewards/KxGamePopup_Arena_Grade.h"

#include <cstdint>

#include "cards/speech/StorySpeechCard.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "modes/arena/ArenaText.h"
#include "modes/arena/ranks/SlotArenaRankRewardCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Arena_Grade);

void KxGamePopup_Arena_Grade::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, speechCard, listItemRewardCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_Grade::OnSet(const Value& data) {
  constexpr std::int32_t firstGrade = 101, perGrade = 100;
  RvController::OnSet(data);
  speechCard->SetStorySpeech(ResManagerMessage::GetMsg(ArenaText::gradeSpeech));
  std::int32_t nRankGradeIndex = Versus::NumberOf(this, data).value_or(0);
  if (nRankGradeIndex == 0) nRankGradeIndex = UserData::sArenaData->_nArenaRankIndex;
  // The position gives the key: card 0 gets 101, card 1 gets 201, card 4 gets 501. The list must
  // therefore be in ascending order of grade.
  for (std::int32_t i = 0; i < std::ssize(listItemRewardCard); ++i)
    listItemRewardCard[i]->SetCardData(firstGrade + perGrade * i, nRankGradeIndex);
}
