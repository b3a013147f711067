/*
 * Answers what the player may do in the guild war and what it is worth, from the session's records
 * and the configured values. Status and TakesPart feed the checks on attacking; the hold on a
 * target decides between a new attack, one that can be resumed and a refusal. The scores and the
 * recommended target are computed afresh at each call, and nothing is cached here.
 */
#include "modes/guildwar/GuildWarRules.h"

#include <cmath>
#include <tuple>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_War_Grade.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Math.h"
#include "modes/guild/GuildRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/requests/GuildWar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetGuildPVPStatus, UtilFunction::GetNowGmTimeSecond;

_tagGUILDPVPSTATUS GuildWar::Status(std::int32_t* remaining) {
  // GetGuildPVPStatus fills this by reference, so it is needed even when the caller doesn't want
  // the time.
  std::int32_t left = 0;
  const _tagGUILDPVPSTATUS status =
      GetGuildPVPStatus(*UserData::sMyGuildPVPGuildData, *UserData::sMyGuildPVPMatchData, left);
  if (remaining) *remaining = left;
  return status;
}

bool GuildWar::TakesPart() {
  // The player's record carries the key of the war it belongs to; one that differs from the
  // guild's key means he isn't in this war.
  return UserData::sMyGuildPVPUserData->nGuildWarKey == UserData::sMyGuildPVPGuildData->nGuildWarKey;
}

GuildPVPGuildData& GuildWar::GuildOf(std::int32_t side) {
  // Any side but Allies counts as Enemies, here and in MembersOf.
  return side == Allies ? *UserData::sMyGuildPVPGuildData : *UserData::sOtherGuildPVPGuildData;
}

const GuildPVPSimpleUserDatas& GuildWar::MembersOf(std::int32_t side) {
  return side == Allies ? *UserData::lMyGuildPVPSimpleUserDatas : *UserData::lOtherGuildPVPSimpleUserDatas;
}

void GuildWar::OpenOwnDefence() {
  // The stage is selected before the screen is added, so that the screen finds the selection in
  // place.
  PreLocalStatus::g_SelectStageInfo.nStageIndex(StageIndex::guildWar);
  PreLocalStatus::g_SelectStageInfo.nRID = 0;
  Screens::AddScreen("KxGameScreen_GuildPVP_Defense");
}

void GuildWar::ToggleAutoMatching() {
  constexpr std::int64_t pause = 10;
  const std::int32_t last = UserData::m_SendGuildPVPAutoUpdateTime;
  if (!GuildRules::HasAuthority()) return Dialogs::ShowToast(WarText::managersOnly);
  // A time below 1 means that nothing was sent yet, so there is no wait. After a change at second
  // 1000, tries are refused up to 1009 and pass from 1010.
  if (last >= 1 && GetNowGmTimeSecond() < last + pause) return Dialogs::ShowToast(WarText::tooSoon);
  Net::SendPacket_GuildPVPAuto(UserData::sGuildData->GuildSN, UserData::sGuildData->GuildPVPAuto != 1 ? 1 : 0);
}

namespace {
/// By whichever of its two records.
template <class Member>
bool IsHeld(const Member& target) {
  // Despite its name, the field is compared as the moment when the hold ends, not when the battle
  // began.
  return GetNowGmTimeSecond() < target.nLastOtherAttackerBattleTime;
}
// The hold must still run, be the player's own and have retries left. The limit is inclusive: with
// a configured 2, counts up to 2 pass and 3 doesn't.
template <class Member>
bool IsHeldForMe(const Member& target) {
  return IsHeld(target) && target.nLastOtherAttakerCSN == UserData::sCharacterData->CSN &&
         target.nLastOtherAttackerReTryCount <= DataMain_Config::GetConfigInt("c_guildwar_retry_count");
}
}  // namespace

std::string GuildWar::RefusalOfAttack(const GuildPVPUserData& target) {
  const auto text = [](auto message) { return ResManagerMessage::GetMsg(message); };
  if (Status() != WAR) return text(WarText::onlyInWar);
  if (!TakesPart()) return text(WarText::notTakingPart);
  if (target.nAllTotalHPGauge < 1) return text(WarText::targetDefeated);
  // Comes before the count of attacks is looked at, so a player with none left can still resume
  // the attack he has begun.
  if (IsHeldForMe(target)) return "";
  // A hold of the player's own that failed the test above can only have used up its retries.
  if (IsHeld(target) && target.nLastOtherAttakerCSN == UserData::sCharacterData->CSN) return text("war_target_spent");
  if (IsHeld(target)) return text(WarText::targetHeld);
  // Only a new attack on a free target costs one, so the count is checked last.
  return UserData::sMyGuildPVPUserData->nGuildPVPAttackCount <= 0 ? text(WarText::noAttacksLeft) : "";
}

bool GuildWar::CanBeginAgain(const GuildPVPSimpleUserData& target) { return IsHeldForMe(target); }

Ptr<GuildPVPSimpleUserData> GuildWar::TargetToResume() {
  const LastBattleData& battle = *UserData::sLastBattleData;
  // The last battle may have been of another kind, or the war may be over; its parameter is read
  // as an enemy's key only after both are ruled out.
  if (battle.StageIndex != StageIndex::guildWar || Status() != WAR) return nullptr;
  const Ptr<GuildPVPSimpleUserData> target = MembersOf(Enemies).GetData(battle.nParam1);
  return target && CanBeginAgain(*target) ? target : nullptr;
}

std::int32_t GuildWar::PointsForDefeating(const GuildPVPUserData& target) {
  if (target.nAllTotalHPGauge < 1) return 0;
  const auto elimination = static_cast<float>(DataMain_Config::GetConfigValue("c_guildwar_reward_person_elimination"));
  const auto most = static_cast<float>(DataMain_Config::GetConfigValue("c_guildwar_reward_person_max"));
  // The gauge is a percentage of the full defence. With 50 for elimination, at most 200 for
  // damage, a gauge of 35 and a grade ratio of 110, damage is 70 and the result 55 + 77 = 132.
  // Each part is made whole by itself before adding. Without a grade the ratio is 100.
  const auto damage = static_cast<float>(ToInt(most * static_cast<float>(target.nAllTotalHPGauge) / 100));
  const auto grade = DataGuild_Guild_War_Grade::Instance()->GetResourceByGuildPower(target.nTotalPower);
  const float percent = grade ? static_cast<float>(grade->excelData.guildwar_grade_reward_ratio) : 100;
  return ToInt(elimination * percent / 100) + ToInt(damage * percent / 100);
}

GuildWar::Recommendation GuildWar::RecommendTarget(const GuildPVPSimpleUserDatas& enemies, std::int32_t count,
                                                   std::int32_t ownPower) {
  // One more than the allowed range, so that the strict comparison below still admits a distance
  // equal to it: with a range of 100, 100 passes and 101 doesn't. The 64-bit type keeps the sum
  // and the differences from overflowing.
  std::int64_t nearest = std::int64_t{DataMain_Config::GetConfigInt("c_guildwar_recommendtarget_rangepoint")} + 1;
  std::int32_t best = -1, weaker = -1, last = -1;
  // The caller must keep count within the size of the list, which isn't tested here.
  for (std::int32_t i = 0; i < count; ++i) {
    const GuildPVPSimpleUserData& enemy = *enemies.Datas[i];
    if (enemy.nAllTotalHPGauge < 1) continue;
    last = i;
    if (weaker < 0 && enemy.nTotalPower <= ownPower) weaker = i;
    // Equal distances keep the earlier enemy. With own power 1000, range 100 and enemies of 1300,
    // 700 and 1080, the third is chosen; without him the second, as the first who is no stronger;
    // with 1300 alone, he is returned unmarked.
    if (const std::int64_t distance = std::abs(std::int64_t{enemy.nTotalPower} - ownPower); distance < nearest)
      std::tie(nearest, best) = std::pair(distance, i);
  }
  if (best >= 0 || weaker >= 0) return {best >= 0 ? best : weaker, true};
  // Reached when all who stand are stronger and out of range, or when none stands and last is
  // still -1.
  return {last, false};
}

GuildWar::Score GuildWar::ScoreOf(std::int32_t side) {
  const GuildPVPGuildData& guild = GuildOf(side);
  // A guild earns by the losses of the other side, so the members counted are the opponents'.
  const GuildPVPSimpleUserDatas& opponents = MembersOf(side == Allies ? Enemies : Allies);
  Score score;
  score.elimination =
      std::int64_t{opponents.GetKillCount()} * DataMain_Config::GetConfigInt("c_guildwar_reward_person_elimination");
  // Ten members who entered, with two attacks each and 17 made, leave 3.
  score.attacksLeft = std::int64_t{guild.nEnterUserCount} * DataMain_Config::GetConfigInt("c_guildwar_attackcount") -
                      guild.nTotalAttackCount;
  // Unused attacks are worth something only once no opponent is left to spend them on.
  if (opponents.CheckAllKill() && score.attacksLeft >= 1)
    score.allKillBonus = score.attacksLeft * DataMain_Config::GetConfigInt("c_guildwar_attackpoint_endbonus1");
  score.fullScore = (DataMain_Config::GetConfigInt("c_guildwar_attackpoint_elimination") +
                     DataMain_Config::GetConfigInt("c_guildwar_reward_person_max")) *
                    std::ssize(opponents.Datas);
  // With a full score of 300 and a bonus of 15, a score of 300 gives 315, but 299 stays 299.
  score.total = guild.nTotalGetScore + (guild.nTotalGetScore == score.fullScore ? score.allKillBonus : 0);
  return score;
}
