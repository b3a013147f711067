/*
 * Puts a skill and the gains of its levels into words. The three public functions run WithChanges,
 * which follows nextskill from the first level, has ChangeOf compare each row with the one before
 * it, and passes the words to a callback that decides which to keep. The comparisons return an
 * empty text when they have nothing to say, which is the sign to try the next one. Message numbers
 * are tied to the kind of change, so a new kind needs both a number and a place in the order.
 */
#include "cards/rules/SkillText.h"

#include <algorithm>
#include <set>

#include "core/log/Log.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/resources/ResManagerMessage.h"

// The texts of level-ups are found by comparing a level with the one before: the first difference that has words
// counts.

namespace {
using Level = DataHero_SkillBaseRow;

std::string Message(std::int32_t id, std::int32_t value) { return ResManagerMessage::GetMsg(id, value); }

/// How much the first status effect has grown that both levels have in the same place and `growth` sees a change in.
/// The effect is that of `now`.
struct Growth {
  // Doubles as the sign for `effect`: that is null exactly when this is 0. The pointer leads into
  // the list of `now` and lives no longer than that row.
  std::int32_t by = 0;  // 0: no change
  const stCheckSystemEffect* effect = nullptr;
};
template <class Measure>
Growth FirstGrowth(const Level& now, const Level& before, const Measure& growth) {
  // With lists of different length the places no longer match, so nothing is compared.
  if (now.listSystemEffect.size() != before.listSystemEffect.size()) return {};
  for (std::size_t i = 0; i < now.listSystemEffect.size(); ++i) {
    const stCheckSystemEffect &effect = now.listSystemEffect[i], &old = before.listSystemEffect[i];
    // Another effect in the same place is skipped, not measured: the difference of two unlike
    // effects would mean nothing.
    if (effect.sSystemEffect->SystemEffectID != old.sSystemEffect->SystemEffectID) continue;
    if (const std::int32_t by = growth(effect, old)) return {by, &effect};
  }
  return {};
}

std::string Cooldown(const Level& now, const Level& before) {
  // Turned round against the other comparisons, because less is better here: from 12 down to 10
  // gives 2. A longer cooldown is also told, as a negative number.
  const std::int32_t sooner = before.excelData.skill_cool - now.excelData.skill_cool;
  return sooner ? Message(20366, sooner) : "";
}
std::string Duration(const Level& now, const Level& before) {
  const Growth longer = FirstGrowth(
      now, before, [](const auto& effect, const auto& old) { return effect.sub_act_duration - old.sub_act_duration; });
  return longer.by ? Message(20367, longer.by) : "";
}
std::string Chance(const Level& now, const Level& before) {
  const Growth better = FirstGrowth(
      now, before, [](const auto& effect, const auto& old) { return effect.sub_act_prob - old.sub_act_prob; });
  return better.by ? Message(20368, better.by) : "";
}
std::string Strength(const Level& now, const Level& before) {
  constexpr std::int32_t attack = 0, heal = 3;
  const std::int32_t type = now.excelData.skill_type,
                     more = now.excelData.skill_lv_up_dmg_mul - before.excelData.skill_lv_up_dmg_mul;
  // A changed type makes the two multipliers incomparable. Types other than attack and heal stay
  // without words, so the search goes on to the later comparisons.
  if (type != before.excelData.skill_type || !more) return {};
  return type == attack ? Message(20369, more) : type == heal ? Message(20370, more) : "";
}
std::string Shield(const Level& now, const Level& before) {
  const Growth more = FirstGrowth(now, before, [](const auto& effect, const auto& old) {
    const stSystemEffect &shield = *effect.sSystemEffect, &was = *old.sSystemEffect;
    // The 0 sends FirstGrowth on to the next effect, so a shield is found behind others too.
    if (shield.SystemEffectID != "State_hp_shield") return 0;
    const std::int32_t first = shield.SystemEffectValue1 - was.SystemEffectValue1,
                       second = shield.SystemEffectValue2 - was.SystemEffectValue2;
    // The first of the three values that differs counts: from 10, 5, 0 to 10, 8, 0 gives 3.
    return first ? first : second ? second : shield.SystemEffectValue3 - was.SystemEffectValue3;
  });
  return more.by ? Message(20371, more.by) : "";
}
std::string Range(const Level& now, const Level& before) {
  return now.excelData.range_code != before.excelData.range_code ? ResManagerMessage::GetMsg(20505) : "";
}
std::string Push(const Level& now, const Level& before) {
  const std::int32_t move = now.excelData.pos_function;
  if (move == before.excelData.pos_function) return {};
  constexpr std::int32_t drawsNear = 6;  // the number behind those of the other moves is the title of the main quest
  // Move 2 takes its name from message 20524. Move 6 would land on 20528, so its text is fetched
  // by key.
  return ResManagerMessage::GetMsg(20506, move == drawsNear ? ResManagerMessage::GetMsg("skill_draws_near")
                                                            : ResManagerMessage::GetMsg(20522 + move));
}
std::string DamageType(const Level& now, const Level& before) {
  return now.excelData.main_damage_type != before.excelData.main_damage_type ? ResManagerMessage::GetMsg(20507) : "";
}

/// What the hero gains before the hit.
template <int n>
std::string Preparation(const Level& now, const Level& before) {
  // The row is looked up only when the parameter has changed; an unchanged one or an unknown
  // effect leaves the text empty.
  const std::int32_t more = now.excelData.pre_act_system_efx_param1[n] - before.excelData.pre_act_system_efx_param1[n];
  const auto effect =
      more ? DataMain_SystemEffect::Instance()->GetResource(now.excelData.pre_act_system_efx[n]) : nullptr;
  if (!effect) return {};
  switch (effect->excelData.index) {
    case 104: return Message(20508, more);
    case 105: return Message(20509, more);
    case 106: return Message(20510, more);
    case 206: return Message(20511, more);
    case 207: return Message(20512, more);
    default: return Message(20522, more);
  }
}

std::int32_t MessageOfEffect(std::int32_t index, std::int32_t more) {
  // Compared with the growth, not with the value reached: for index 401 a growth of 79 gives 20516
  // and one of 80 gives 20517.
  constexpr std::int32_t whole = 80;  // from which on the change does it all at once
  if (index >= 100 && index <= 107) return 20513;
  switch (index) {
    case 204:
    case 205: return 20371;
    case 206: return 20511;
    case 253: return 20514;
    case 351: return 20515;
    case 401: return more < whole ? 20516 : 20517;
    case 404:
    case 409: return 20370;
    case 407: return more < whole ? 20518 : 20519;
    case 408: return more < whole ? 20520 : 20521;
    default: return 20522;
  }
}
std::string Effect(const Level& now, const Level& before) {
  // Looks at the first value alone. Growth in the second or third value of a shield has been told
  // by Shield earlier.
  const Growth more = FirstGrowth(now, before, [](const auto& effect, const auto& old) {
    return effect.sSystemEffect->SystemEffectValue1 - old.sSystemEffect->SystemEffectValue1;
  });
  const auto row =
      more.by ? DataMain_SystemEffect::Instance()->GetResource(more.effect->sSystemEffect->SystemEffectID) : nullptr;
  // An index without a message of its own still gets the general 20522, so the text stays empty
  // only without growth or without a row.
  return row ? Message(MessageOfEffect(row->excelData.index, more.by), more.by) : "";
}

/// The share of a stat that makes the damage.
template <int n>
std::string DamageShare(const Level& now, const Level& before) {
  const std::int32_t more = now.excelData.main_act_stat_dmg_mul[n] - before.excelData.main_act_stat_dmg_mul[n];
  return more ? Message(20370, more) : "";
}

/// Empty: there are no words for it.
std::string ChangeOf(const Level& now, const Level& before) {
  // Words written in the table for this level replace any comparison.
  if (!now.excelData.skill_lv_up_spec_text.empty()) return now.excelData.skill_lv_up_spec_text;
  // The order is the priority: a level that cuts the cooldown by 2 and also raises the chance
  // tells only of the cooldown. All entries need the same signature, or the braces no longer form
  // one list of function pointers.
  for (const auto change : {Cooldown, Duration, Chance, Strength, Shield, Range, Push, DamageType, Preparation<1>,
                            Preparation<2>, Effect, DamageShare<2>, DamageShare<1>})
    if (std::string text = change(now, before); !text.empty()) return text;
  return {};
}

// Step 1 stands for a broken chain of levels, step 2 for a level whose change has no words.
void Warn(int step, std::int32_t skillNum) {
  UtilFunction::LogWarning(Format("*** Warning UtilFunction::ShowInfo_SkillDesc() #{0}, skillNum={1}", step, skillNum));
}

// For callers that choose by the level's number in `tell` instead of by its position in the chain.
bool EveryLevel(int /*position*/) { return true; }

/// Walks a skill from its first level on and lets `tell` add what each further one changes. Faults of the table show in
/// the text.
template <class IsShown, class Tell>
std::string WithChanges(std::string text, std::int32_t skillId, const IsShown& isShown, const Tell& tell) {
  std::set<std::int32_t> seen;
  DataHero_SkillBase::Row before;
  // The first level's id ends in 0, so any level leads back to it: 12347 / 10 * 10 is 12340.
  std::int32_t skillNum = skillId / 10 * 10;
  for (int position = 0;; ++position) {
    // Without this check two levels that name each other would keep the loop running for ever.
    if (!seen.insert(skillNum).second) {  // levels that name each other
      Warn(1, skillNum);
      break;
    }
    const DataHero_SkillBase::Row level = DataHero_SkillBase::Instance()->GetResource(skillNum);
    if (!level) {
      Warn(1, skillNum);
      text += Format("\n<color=red>Error Table DataHero_SkillBase skillNum={0}, nSkillCount={1}</color>", skillNum,
                     position);
      break;
    }
    // The first level has none before it, and `before` is still null there; this test keeps it
    // from being dereferenced.
    if (position > 0 && isShown(position)) {
      const std::int32_t number = level->excelData.skill_lv;
      if (const std::string change = ChangeOf(*level, *before); change.empty()) {
        Warn(2, skillNum);
        text += Format("\n<color=red>Lv.{0} Error Desc skillNum {1}</color>", number, skillNum);
      } else {
        tell(text, number, change);
      }
    }
    // The last level names itself. The test comes after the telling, so the last level's change is
    // included.
    if (level->excelData.nextskill == skillNum) break;
    skillNum = level->excelData.nextskill;
    before = level;
  }
  // Removes the line break that ends a description when no change has been added after it.
  if (text.ends_with('\n')) text.pop_back();
  return text;
}
}  // namespace

std::string UtilFunction::ShowInfo_SkillDesc(const DataHero_SkillBase::Row& skillData, bool bSkillDesc,
                                             bool bLevelupSkillDesc5, bool bLevelupSkillDesc10) {
  if (!skillData) {
    LogWarning("*** Warning UtilFunction::ShowInfo_SkillDesc() skillData is null");
    return {};
  }
  const stResData_SkillBase& current = skillData->excelData;
  std::string text;
  if (bSkillDesc) {
    text = current.skilldesc + "\n";
    if (current.skill_cool > 0) text += Message(20324, current.skill_cool) + "\n";
  }

  // Positions count from 0 at the first level, for which this isn't asked. 1 to 4 depend on
  // bLevelupSkillDesc5, 5 to 9 on bLevelupSkillDesc10, and from 10 on the changes are always
  // shown.
  const auto isShown = [=](int position) {
    return position < 5 ? bLevelupSkillDesc5 : position < 10 ? bLevelupSkillDesc10 : true;
  };
  return WithChanges(text, current.id, isShown, [&](std::string& lines, std::int32_t level, const std::string& change) {
    // The description already ends in a line break, so this one makes an empty line before the
    // first change; between changes it is a plain break.
    if (!lines.empty()) lines += "\n";
    // Levels above the current one get message 20381, those already reached get 20380.
    lines += ResManagerMessage::GetMsg(level > current.skill_lv ? 20381 : 20380, level, change);
  });
}

std::string UtilFunction::GetSkillUpDesc(std::int32_t bLevel, std::int32_t aLevel, std::int32_t skillId) {
  return WithChanges("", skillId, EveryLevel, [=](std::string& lines, std::int32_t level, const std::string& change) {
    // bLevel is left out and aLevel included: from 3 to 5 tells the changes of levels 4 and 5, and
    // from 5 to 5 tells nothing. The walk still covers the whole chain, so table errors at other
    // levels appear as well.
    if (level > bLevel && level <= aLevel) lines += (lines.empty() ? "" : "\n") + change;
  });
}

std::string UtilFunction::GetSimpleSkillUpDesc(std::int32_t targetLevel, std::int32_t skillId) {
  return WithChanges("", skillId, EveryLevel, [=](std::string& lines, std::int32_t level, const std::string& change) {
    // Replaces the text instead of adding to it, so an error noted at an earlier level disappears,
    // while one at a later level is still appended. The first level of the chain is never told and
    // leaves the text empty.
    if (level == targetLevel) lines = change;
  });
}
