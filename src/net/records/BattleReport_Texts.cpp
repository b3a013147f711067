/*
 * Turns the sums and effect counts of a battle into tab-indented text. The four reports of a whole
 * battle frame their units the same way: a title with the time, a block per unit in the order of
 * the map, and a closing double rule. The blocks come from the methods of the single unit, which
 * join a head line with a line for each value found. Tables of labels decide which kinds of value
 * a block shows and in what order.
 */
#include <span>

#include "core/time/ServerTime.h"
#include "engine/base/Format.h"
#include "net/records/BattleReport.h"

// Battle reports as texts for developers.

using enum _tagBattleReportType;

namespace {
struct Label {
  _tagBattleReportType key;
  const char* text;
};
constexpr Label attacks[] = {
    {Attack_Normal, "Attack_Normal"}, {Attack_Critical, "Attack_Critical"}, {Attack_Dot, "Attack_Dot"}};
constexpr Label raidAttacks[] = {{Attack_Normal_RaidBoss, "Attack_Normal_RaidBoss"},
                                 {Attack_Critical_RaidBoss, "Attack_Critical_RaidBoss"},
                                 {Attack_Dot_RaidBoss, "Attack_Dot_RaidBoss"}};
constexpr Label heals[] = {{Heal_Normal, "Heal_Normal"}, {Heal_Dot, "Heal_Dot"}, {Heal_Vampire, "Heal_Vampire"}};
// Calls the normal hit on a raid boss "Attack_RaidBoss", where raidAttacks says
// "Attack_Normal_RaidBoss"; whoever searches the texts has to look for both. Buff and Debuff have
// no label, so GetBattleReport leaves them out.
constexpr Label all[] = {{Attack_Normal, "Attack_Normal"},
                         {Attack_Critical, "Attack_Critical"},
                         {Attack_Dot, "Attack_Dot"},
                         {Attack_Normal_RaidBoss, "Attack_RaidBoss"},
                         {Attack_Critical_RaidBoss, "Attack_Critical_RaidBoss"},
                         {Attack_Dot_RaidBoss, "Attack_Dot_RaidBoss"},
                         {Heal_Normal, "Heal_Normal"},
                         {Heal_Dot, "Heal_Dot"},
                         {Heal_Vampire, "Heal_Vampire"}};

// A negative depth counts as 0. Cast to std::size_t without the max, -1 would ask for a string of
// enormous length and throw.
std::string Tabs(std::int32_t nTab) { return std::string(static_cast<std::size_t>(std::max(0, nTab)), '\t'); }
std::string Rule(std::int32_t nTab, std::size_t length, char stroke) {
  return Tabs(nTab) + std::string(length, stroke) + '\n';
}
std::string DoubleRule(std::int32_t nTab) { return Rule(nTab, 44, '='); }
std::string SingleRule(std::int32_t nTab) { return Rule(nTab, 41, '-'); }

std::string Head(const HeroReportData& report, std::int32_t nTab) {
  return Tabs(nTab) + Format("[Hero Report Serial] : {0} {1}\n", report.m_nHRSN, report.m_heroName);
}
/// One line for each value that is there.
std::string Lines(const HeroReportData& report, std::span<const Label> labels, std::int32_t nTab) {
  std::string text;
  // The order is that of the labels, not of the map. Find tells a missing value from a stored 0:
  // the first gets no line, the second does.
  for (const Label& label : labels)
    if (const std::int32_t* value = report.m_battleReportDatas.Find(static_cast<std::int32_t>(label.key)))
      text += Tabs(nTab) + Format("{0} : {1}\n", label.text, *value);
  return text;
}
std::string Lines(const OrderedMap<std::string, std::int32_t>& effects, const char* total, std::int32_t nTab) {
  std::string text;
  std::int32_t sum = 0;
  // Counts of 2 and 3 give their two lines and then a total of 5.
  for (const auto& [effect, count] : effects) {
    text += Tabs(nTab) + Format("{0} : {1}\n", effect, count);
    sum += count;
  }
  // No effects give no text at all, so a total of 0 is not printed for an empty map.
  return text.empty() ? text : text + Tabs(nTab) + Format("{0} : {1}\n", total, sum);
}

std::string Title(const char* title, std::int32_t nTab) {
  // The time is that of writing the text, not that of the battle.
  return Tabs(nTab) + Format("<<<< {0} Report >>>> {1:HH:mm:ss}\n", title, DateTime(UtilFunction::GetNowTimeSecond())) +
         DoubleRule(nTab);
}
}  // namespace

std::string HeroReportData::GetAttackReport(std::int32_t nTab) const {
  return Head(*this, nTab) + Lines(*this, attacks, nTab);
}
std::string HeroReportData::GetHealReport(std::int32_t nTab) const {
  return Head(*this, nTab) + Lines(*this, heals, nTab);
}
std::string HeroReportData::GetEffectReport(std::int32_t nTab) const {
  return Head(*this, nTab) + Lines(m_buffEffectDatas, "totalBuffCount", nTab) +
         Lines(m_debuffEffectDatas, "totalDebuffCount", nTab);
}
std::string HeroReportData::GetAttackReportRaidBoss(std::int32_t nTab) const {
  const std::string lines = Lines(*this, raidAttacks, nTab);
  // A player's unit without a hit on the boss still shows its rule and head, so that the team is
  // complete; an enemy without one is left out.
  if (lines.empty() && !bPlayerTeam()) return {};
  return SingleRule(nTab) + Head(*this, nTab) + lines;
}
// Stands alone, without indentation, and uses its own head line instead of Head.
std::string HeroReportData::GetBattleReport() const {
  return Format("[Hero Serial] : {0} {1}\n", m_nHRSN, m_heroName) + Lines(*this, all, 0);
}

std::string BattleReportData::GetReport_Attack(std::int32_t nTab) const {
  std::string text = Title("Attack", nTab);
  for (const auto& [hrsn, report] : m_heroReportDatas)
    text += SingleRule(nTab) + Tabs(nTab) + report->GetAttackReport(nTab + 1);
  return text + DoubleRule(nTab);
}
std::string BattleReportData::GetReport_Heal(std::int32_t nTab) const {
  std::string text = Title("Heal", nTab);
  // Keeps the player's team by its range of keys: unit 1234 is 10001234 there and passes, while
  // the same number among the enemies is 20001234 and doesn't. The lower bound also drops key 0,
  // which GetHeroReportSN gives for no unit and which IsPlayerTeam would let through.
  for (const auto& [hrsn, report] : m_heroReportDatas)
    if (hrsn >= PLAYER_TEAM_NUM && hrsn < ENEMY_TEAM_NUM)
      text += SingleRule(nTab) + Tabs(nTab) + report->GetHealReport(nTab + 1);
  return text + DoubleRule(nTab);
}
std::string BattleReportData::GetReport_Effect(std::int32_t nTab) const {
  std::string text = Title("Effect", nTab);
  for (const auto& [hrsn, report] : m_heroReportDatas)
    if (hrsn >= PLAYER_TEAM_NUM && hrsn < ENEMY_TEAM_NUM)
      text += SingleRule(nTab) + Tabs(nTab) + report->GetEffectReport(nTab + 1);
  return text + DoubleRule(nTab);
}
std::string BattleReportData::GetReport_Attack_RaidBoss(std::int32_t nTab) const {
  std::string text = Title("Attack RaidBoss", nTab);
  // No test of the team here: GetAttackReportRaidBoss itself decides which units have something to
  // show.
  for (const auto& [hrsn, report] : m_heroReportDatas) text += Tabs(nTab) + report->GetAttackReportRaidBoss(nTab + 1);
  return text + DoubleRule(nTab);
}
