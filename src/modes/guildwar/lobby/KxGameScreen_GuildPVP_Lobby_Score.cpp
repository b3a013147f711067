/*
 * Turns the points of both guilds into totals, bars and tooltips, and plays out the player's last
 * attack. ShowScoreBoard takes that attack from the shared stage info and either starts ShowResult
 * from the earlier total or draws the current one at once. It also writes both totals to
 * nGetScore, which ShowResult reads after its waits as the values to grow to. The crush popup
 * travels separately: ShowAllKillReward leaves its text in crushText_, and CheckCrushPopup takes
 * it after a delay.
 */
#include "modes/guildwar/lobby/KxGameScreen_GuildPVP_Lobby.h"

#include <algorithm>
#include <utility>

#include "core/JsonHelper.h"
#include "core/Saturated.h"
#include "core/settings/UserPrefs.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/GuildWar.h"
#include "net/wire/OutPacket.h"
#include "ui/Presentation.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

using UtilFunction::SaveLocalValue, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber, UtilFunction::UnitHPGaugeRoutine;

namespace {
/// Each bar has half of a margin on top of its points, so that neither ever vanishes.
float ShareOfBar(std::int64_t points, std::int64_t pointsOfBoth) {
  // For 300 against 700 points the margin is 200, so the bars stand at 400/1200 and 800/1200, a
  // third and two thirds. At 0 against 0 the margin is 100 and both stand at one half.
  const std::int64_t margin = std::max<std::int64_t>(100, ToInt(static_cast<float>(pointsOfBoth) * 0.2f));
  return static_cast<float>(points + margin / 2) / static_cast<float>(std::max<std::int64_t>(margin + pointsOfBoth, 1));
}

void CountUp(NumberAction& number, std::int32_t from, std::int32_t to, float delay) {
  constexpr float speed = 0.65f;
  // A stopped clock has a scale of 0, which the division below could not take, so 1 is used. At
  // scale 2 the speed passed on is 0.325 and a delay of 0.5 becomes 1.
  const float timeScale = Clock::TimeScale() > 0 ? Clock::TimeScale() : 1;
  number.SetAnimationText(from, to, speed / timeScale, false, true, delay * timeScale);
}

/// True once in each war.
bool TakeCrushNotice() {
  const GuildPVPGuildData &own = GuildWar::GuildOf(GuildWar::Allies), &other = GuildWar::GuildOf(GuildWar::Enemies);
  // Both records must name each other, so a half-updated pair does not count as a match.
  const bool isMatched =
      own.nOtherGuildSN >= 1 && other.nOtherGuildSN == own.nGuildSN && other.nOtherGuildWarKey == own.nGuildWarKey;
  // The exchange runs only for a matched pair, so an unmatched one does not use up the notice.
  // With 7 stored and a war key of 8 it returns 7 and the notice is due; the next call gets 8 back
  // and returns false.
  if (!isMatched ||
      std::exchange(PreLocalStatus::g_SelectStageInfo.nLastGuildPVPCrushPopupKey, own.nGuildWarKey) == own.nGuildWarKey)
    return false;
  SaveLocalValue(GameUserData::Setting::UserPrefs_LastGuildPVPCrushPopupKey, std::to_string(own.nGuildWarKey));
  return true;
}
}  // namespace

void KxGameScreen_GuildPVP_Lobby::OnClick_ScoreBar() {
  for (const GuildBanner& banner : banners) banner.toolTip->SetActive(!banner.toolTip->Active());
}

// Ends the wait in ShowResult. A tap before the hint appears changes nothing, as the flag is still
// false then.
void KxGameScreen_GuildPVP_Lobby::OnClick_ButtonResult() { isValidTryTouch = false; }

void KxGameScreen_GuildPVP_Lobby::ShowScoreBoard() {
  const std::int64_t own = ShowBreakdown(GuildWar::Allies), other = ShowBreakdown(GuildWar::Enemies);
  // Taking the result out leaves an empty one behind, so the same attack is not played again at
  // the next refresh.
  const LastGuildPVPAttackResultData attack =
      std::exchange(PreLocalStatus::g_SelectStageInfo.sLastGuildPVPAttackResultData, {});
  if (eGuildPVPStatus >= WAR && attack.nGetDamagedPecent >= 1) {
    const GuildPVPGuildData& guild = GuildWar::GuildOf(GuildWar::Allies);  // the bonus comes with its last attack
    const std::int64_t before = std::int64_t{guild.nTotalGetScore} - attack.nGetDamagedScore - attack.nGetBreakScore;
    // A total of 5000 with 300 for damage and 200 for the break gives 4500 as the earlier score. A
    // negative result means the total cannot contain this attack yet, and the score stored by the
    // previous call serves instead.
    nMyGetScore = before < 0 ? guild.nGetScore : static_cast<std::int32_t>(before);
    ShowBars(nMyGetScore, other);
    // Equal values make neither side lead, which puts out the effects until the bars have their
    // new points.
    ShowLead(0, 0);
    Start(ShowResult(attack));
  } else if (!isShowingAttack_) {
    constexpr float crushDelay = 1;
    ShowBars(own, other);
    ShowLead(own, other);
    Start(CheckCrushPopup(crushDelay));
  } else {  // only the player's own points wait for his tap
    SetUI_TextNumber(banners[GuildWar::Enemies].totalText, other);
  }
  // Has to follow the use of nGetScore above, which still needs the old value. A refresh during
  // the display raises the value that ShowResult will count to.
  GuildWar::GuildOf(GuildWar::Allies).nGetScore = static_cast<std::int32_t>(own);
  GuildWar::GuildOf(GuildWar::Enemies).nGetScore = static_cast<std::int32_t>(other);
}

std::int64_t KxGameScreen_GuildPVP_Lobby::ShowBreakdown(std::int32_t side) {
  const GuildWar::Score score = GuildWar::ScoreOf(side);
  // The base points are what remains of the total: 1000 with a bonus of 200 and 100 for
  // eliminations shows 700, 100 and 200.
  SetUI_Text(banners[side].toolTipText,
             ResManagerMessage::GetMsg(WarText::basePoints, score.total - score.allKillBonus - score.elimination) +
                 "\n" + ResManagerMessage::GetMsg(WarText::eliminationPoints, score.elimination) + "\n" +
                 ResManagerMessage::GetMsg(WarText::bonusPoints, score.allKillBonus) + "\n\n" +
                 ResManagerMessage::GetMsg(WarText::totalPoints, score.total));
  return score.total;
}

void KxGameScreen_GuildPVP_Lobby::ShowBars(std::int64_t own, std::int64_t other) {
  for (const std::int32_t side : {GuildWar::Allies, GuildWar::Enemies}) {
    const std::int64_t points = side == GuildWar::Allies ? own : other;
    banners[side].scoreBar->SetValue(ShareOfBar(points, own + other));
    SetUI_TextNumber(banners[side].totalText, points);
  }
}

void KxGameScreen_GuildPVP_Lobby::ShowLead(std::int64_t own, std::int64_t other) {
  for (const std::int32_t side : {GuildWar::Allies, GuildWar::Enemies}) {
    // Strict on both sides, so a tie lights neither banner.
    const bool leads = side == GuildWar::Allies ? own > other : other > own;
    SetUI_ActiveSelf(banners[side].barEffect, leads);
    SetUI_ActiveSelf(banners[side].emblemEffect, leads);
  }
}

void KxGameScreen_GuildPVP_Lobby::ShowAllKillReward() {
  const bool showsEnemies = currentWarSlotType == GuildWar::Enemies;
  // The bonus belongs to the side that wiped out the members on view, hence the opposite one.
  const std::int32_t victor = showsEnemies ? GuildWar::Allies : GuildWar::Enemies;
  const GuildWar::Score score = GuildWar::ScoreOf(victor);
  const bool isWipedOut = GuildWar::MembersOf(currentWarSlotType).CheckAllKill();
  SetUI_ActiveSelf(allKillRewardText, isWipedOut);
  // While the victor's total is below fullScore, the text object stays on with the wording it
  // already has.
  if (!isWipedOut || GuildWar::GuildOf(victor).nTotalGetScore < score.fullScore) return;
  const std::string text = score.attacksLeft >= 1
                               ? ResManagerMessage::GetMsg(showsEnemies ? WarText::ownBonus : WarText::theirBonus,
                                                           score.attacksLeft, score.allKillBonus)
                               : "";
  SetUI_ActiveSelf(allKillRewardText, !text.empty());
  SetUI_Text(allKillRewardText, text);
  // TakeCrushNotice uses up the notice, so it is asked last and not while the allies are on view.
  // An empty text still fills the optional, so the popup comes even with no attacks left.
  if (showsEnemies && TakeCrushNotice()) crushText_ = text;
}

Routine KxGameScreen_GuildPVP_Lobby::CheckCrushPopup(float delay) {
  co_await Seconds(delay);
  // Several of these routines can be waiting at once; the first to wake empties the field and the
  // others find nothing. The wait also covers the packet handler, which fills the cards after the
  // score board.
  const std::optional<std::string> text = std::exchange(crushText_, {});
  if (text && eGuildPVPStatus >= WAR) Screens::PopUp("KxGamePopup_GuildPVP_Crush", Value::List{*text});
}

/// The points of the player's last attack cover the lobby until he taps; then the bars grow by them. Who leaves sooner
/// finds the lobby open and the bars grown.
Routine KxGameScreen_GuildPVP_Lobby::ShowResult(LastGuildPVPAttackResultData attack) {
  {
    constexpr float delay = 0.7f, held = 2, countingDelay = 0.5f, closing = 1;
    // As long as this holds, ShowScoreBoard leaves the own total and the bars alone. The block
    // ends before the bars grow, which releases the flag and hides the panel.
    const SetWhile showing(isShowingAttack_);
    co_await Seconds(delay);
    const ShownWhile panel(resultPanel);
    pointResultAnimator->Play("UIFX_GuildPvPScore");
    SetUI_Text(damagePercentText, ResManagerMessage::GetMsg(WarText::damage, attack.nGetDamagedPecent));
    SetUI_TextNumber(damagePointText, attack.nGetDamagedScore);
    SetUI_TextNumber(breakPointText, attack.nGetBreakScore);
    // Added in 64 bits and then limited, so two large scores cannot overflow the 32-bit counter.
    CountUp(*guildPointText, 0, Saturated(std::int64_t{attack.nGetDamagedScore} + attack.nGetBreakScore),
            countingDelay);
    Sound::Play("RESULT_guild_pvp_score");
    co_await Seconds(held);
    {
      const SetWhile takesTap(isValidTryTouch);
      const ShownWhile hint(tapText);
      co_await Until([this] { return !isValidTryTouch; });
    }
    pointResultAnimator->Play("UIFX_GuildPvPScore2");
    co_await Seconds(closing);
  }
  constexpr float delay = 0.1f, growing = 1.5f, sparkling = 3;
  const ShownWhile effect(resultEffectPanel);
  // Read after the tap and not at the start, so points that arrived during the wait are included.
  const std::int32_t own = GuildWar::GuildOf(GuildWar::Allies).nGetScore,
                     other = GuildWar::GuildOf(GuildWar::Enemies).nGetScore;
  // Counts from the total before the attack, which ShowScoreBoard put into nMyGetScore.
  CountUp(*banners[GuildWar::Allies].totalText->object->GetOrAdd<NumberAction>(), nMyGetScore, own, delay);
  for (const std::int32_t side : {GuildWar::Allies, GuildWar::Enemies})
    Start(UnitHPGaugeRoutine(delay, growing * Clock::TimeScale(), banners[side].scoreBar,
                             ShareOfBar(side == GuildWar::Allies ? own : other, std::int64_t{own} + other)));
  ShowLead(own, other);
  // Holds the popup back for about as long as the bars grow, so it does not cover them.
  Start(CheckCrushPopup(growing));
  co_await Seconds(sparkling);
}
