/*
 * Shows the outcome of a war from two guild records in the payload. OnSet fills both panels, their
 * scores and the rating line, then passes the own guild's result to ShowOutcome, which picks
 * rewards, animation and sound. The reward amounts come from the configuration, not from the
 * records.
 */
#include "modes/guildwar/matching/KxGamePopup_GuildPVP_End.h"

#include <cmath>

#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guildwar/WarText.h"
#include "modes/versus/Showing.h"
#include "net/records/GuildWar.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_End);

void KxGamePopup_GuildPVP_End::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, myGuild, otherGuild, ladderText, resultAnimator, PersonRewardGuild, GuildRewardConquest);
  CALLS(f, OnClickClose);
}

void KxGamePopup_GuildPVP_End::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value::List given = Versus::Arguments(data, 2);
  const auto own = Versus::RecordOf<GuildPVPGuildData>(this, given[0]),
             other = Versus::RecordOf<GuildPVPGuildData>(this, given[1]);
  // Without both records nothing is filled in and no outcome plays, but the popup itself stays
  // open.
  if (!own || !other) return;
  myGuild.Show(*own);
  otherGuild.Show(*other);
  SetUI_TextNumber(myGuild.figure, own->nTotalGetScore);
  SetUI_TextNumber(otherGuild.figure, other->nTotalGetScore);
  const std::int64_t change = own->nGetGuildPVPScore;
  // The record's rating is taken as the one before the war, so the change is added here. With 1200
  // and -30 the text is ratingFell with 1170 and 30; a change of 0 counts as a rise. The sum is
  // made in 64 bits so that it cannot overflow.
  SetUI_Text(ladderText, ResManagerMessage::GetMsg(change < 0 ? WarText::ratingFell : WarText::ratingRose,
                                                   std::int64_t{own->nGuildPVPScore} + change, std::abs(change)));
  ShowOutcome(own->eGuildPVPResult);
}

void KxGamePopup_GuildPVP_End::ShowOutcome(_tagGAME_RESULT_TYPE result) {
  // A draw is known but not won, so it shows the same reward amounts and plays the same sound as a
  // loss; only its animation differs. For any other result both amounts are 0 and neither
  // animation nor sound starts.
  const bool hasWon = result == _tagGAME_RESULT_TYPE::WIN,
             isKnown = hasWon || result == _tagGAME_RESULT_TYPE::DRAW || result == _tagGAME_RESULT_TYPE::LOSE;
  ModeScreens::ShowItem(
      PersonRewardGuild, GuildRules::GuildPoint,
      isKnown ? DataMain_Config::GetConfigInt(hasWon ? "c_guildwar_reward_guild_win2" : "c_guildwar_reward_guild_lose2")
              : 0);
  ModeScreens::ShowItem(
      GuildRewardConquest, GuildRules::ConquestPoint,
      isKnown ? DataMain_Config::GetConfigInt(hasWon ? "c_guildwar_reward_guild_win1" : "c_guildwar_reward_guild_lose1")
              : 0);
  if (!isKnown) return;
  resultAnimator->Play(hasWon                                 ? "UIFX_Guildwar_total_result_win"
                       : result == _tagGAME_RESULT_TYPE::DRAW ? "UIFX_Guildwar_total_result_draw"
                                                              : "UIFX_Guildwar_total_result_lose");
  Sound::Play(hasWon ? "GUILD_result_win" : "ARENA_result_report");
}
