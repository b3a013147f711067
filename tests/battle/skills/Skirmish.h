/*
 * Provides the fixture on which the battle tests stand: a board, units with round numbers, and
 * tables written by the test itself. Tune, Roll and Skill turn their arguments into JSON rows and
 * hand them to Table, which keeps the resulting file alive for the length of the test. Hero and
 * Enemy put units into the manager's list, Give and Passive equip them, and Attack runs the rules
 * for one blow. What the rules would have shown to the player lands in Seen, where Said looks it
 * up.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "data/resources/ResManagerMessage.h"
#include "support/Harness.h"
#include "support/TableFile.h"

/// Bare units on a flat board, with loaded dice. No frame runs and no routine starts: only the rules act.
/// Units have 1000 attack, 400 defence, 10000 health and 100 speed. The effects are those of the game's own table.
class Skirmish : public testing::Test {
 protected:
  // Stands in for the screen: it draws nothing and notes texts and effect names in the order in
  // which they come. Tips carry no delay, so they are noted with 0.
  struct Seen : BattleView {
    struct Text {
      float delay;
      std::string text;
    };
    std::vector<Text> texts;
    std::vector<std::string> visuals;
    void drawIngameText(float delay, Vec3, const std::string& text, IngameTextType, const std::string&) override {
      texts.push_back({delay, text});
    }
    void DrawIngameTip(const std::string& text, Color) override { texts.push_back({0, text}); }
    void ShowBuffEffect(PlayerBase&, const std::string& effect, SkillEffectNodeType, float) override {
      visuals.push_back(effect);
    }
  };

  // The tables and the view are in place before the first battle object is created. The managers
  // hang below one root, so destroying that root ends the battle.
  Skirmish() {
    Tune({});
    Roll({});
    seen.Install();
    Object* root = Object::Create("Battle");
    battle = root->Add<GameManager>();
    units = Object::Create("Units", root)->Add<PlayerManager>();
    units->object->SetActive(false);
    map = Object::Create("Board", root)->Add<MapManager>();
    map->m_nMapSizeX = map->m_nMapSizeY = 8;
    map->CreateMap({});
    // The map is created from empty data, so each tile is made walkable and switched on by hand.
    for (Hex* tile : map->Tiles()) {
      tile->m_nPassable = eHexMoveType::WALK;
      tile->object->SetActive(true);
    }
  }

  // Writes the whole config table anew, so values from an earlier call are forgotten. `insert`
  // leaves keys that are already there, and so the caller's value wins over the default below.
  void Tune(std::map<std::string, double> values) {
    values.insert({{"c_dmg_reduction_factor_a", 1000},
                   {"c_dmg_reduction_factor_b", 1000},
                   {"c_dmg_reduction_factor_c", 2},
                   {"c_dmg_factor_min", 1},
                   {"c_dmg_factor_max", 1},
                   {"c_dmg_factor_smashing_hit", 1.3},
                   {"c_dmg_factor_glancing_hit", 0.7},
                   {"c_dmg_extra_limit", 300},
                   {"c_dmg_reduction_limit", 80},
                   {"c_State_provoke_dmg_down", 30},
                   {"c_hero_stat_factor_hp", 10}});
    std::string rows;
    for (const auto& [key, value] : values)
      rows += Format(R"(,{{"IndexKey":"{0}","config_kr":{1},"config_jp":{1},"config_tw":{1}}})", key, value);
    // Each row was written with a comma in front; substr(1) drops the first one.
    Table("DataMain_Config", rows.substr(1));
  }

  /// Every unit rolls these; 50 where nothing is told.
  void Roll(std::map<std::string, int> rolls) {
    std::string columns, rows;
    for (const char* column : {"Judge_Critical", "Judge_Glancing", "Judge_Smashing", "Random_Damage",
                               "Judge_Skill_sub_act1", "Judge_Skill_sub_act2", "Judge_Skill_sub_act3", "Judge_AI",
                               "Extra_1", "Skill_resistance_1", "Skill_resistance_2", "Skill_resistance_3"})
      columns += Format(R"(,"{0}":{1})", column, rolls.try_emplace(column, 50).first->second);
    // The 40 rows are alike, so it makes no difference which of them a unit draws its dice from.
    for (int index = 1; index <= 40; ++index) rows += Format(R"(,{{"Index":{0}{1}}})", index, columns);
    Table("DataMain_RT", rows.substr(1));
  }

  // Takes JSON objects parted by commas, without the outer brackets. An earlier file of the same
  // name is destroyed before its successor is made, so the two never overlap.
  void Table(const std::string& name, const std::string& rows) {
    tables_[name].reset();
    tables_[name].emplace(name, "[" + rows + "]");
  }

  /// A skill of these columns, which are written `name=value`. Its number.
  int Skill(const std::string& columns) {
    const int id = ++lastSkill_;
    skills_ += Format(R"(,{{"id":{0},"nextskill":{0})", id);
    for (const std::string_view column : Split(columns, ' ')) {
      const auto sides = Split(column, '=');
      if (sides.size() != 2) continue;
      std::int32_t number = 0;
      skills_ += Format(ParseInt(sides[1], number) ? R"(,"{0}":{1})" : R"(,"{0}":"{1}")", sides[0], sides[1]);
    }
    skills_ += "}";
    Table("DataHero_SkillBase", skills_.substr(1));
    return id;
  }
  /// One that deals exactly the attack.
  int Blow(const std::string& more = {}) {
    return Skill("main_damage_type=1 main_act_stat1_id=1 main_act_stat1_dmg_mul=100 distance=1 " + more);
  }
  static void Teach(PlayerBase& unit, int skill) {
    unit.m_lSkillData.emplace_back(skill, 0, "", 0, false);
    unit.m_nSelectSkillID = skill;
  }

  // Without arguments heroes are put on hex 0,0 and enemies beside it on 1,0. Two heroes made that
  // way share a hex; pass a column and row where places matter.
  PlayerBase& Hero(int column = 0, int row = 0) { return Unit(true, column, row); }
  PlayerBase& Enemy(int column = 1, int row = 0) { return Unit(false, column, row); }
  PlayerBase& Unit(bool isPlayers, int column, int row) {
    PlayerBase& unit = *Object::Create("Unit", battle->object)->Add<PlayerBase>();
    InstantHero& stats = Stats(unit);
    unit.m_bPlayerTeam = stats.m_bPlayerTeam = isPlayers;
    // The slot is the length of the list before the unit joins it, so the first unit has slot 0
    // and m_nHSN 1. After ClearBoard the count starts again.
    unit.m_nInitSlot = static_cast<int>(units->m_lPlayers.size());
    unit.m_nHSN = unit.m_nInitSlot + 1;
    unit.SetCurHex(map->GetHex(column, row), true);
    // The basic and the current value are both set, because the getters work with the two of them.
    stats.m_nBasicAtk = stats.m_nAtk = 1000;
    stats.m_nBasicDef = stats.m_nDef = 400;
    stats.m_nBasicHP = stats.m_nInitHP = stats.m_nCurHP = 10000;
    stats.m_nBasicTurnSpeed = stats.m_nTurnSpeed = 100;
    stats.m_nCriticalDamage = 150;
    units->m_lPlayers.push_back(&unit);
    return unit;
  }

  static InstantHero& Stats(const PlayerBase& unit) { return *unit.m_sInstantHero; }
  static int Health(const PlayerBase& unit) { return Stats(unit).m_nCurHP; }
  // The turns come before the second and third value here, but last in AddBuff. Mind the order
  // when passing more than a value and turns.
  static bool Give(PlayerBase& unit, const char* key, float value = 1, int turns = 2, float value2 = 0,
                   float value3 = 0) {
    return Stats(unit).m_SystemEffects.AddBuff(Stats(unit), key, value, value2, value3, turns, false, 0);
  }
  static CSystemEffectConditionPassive Passive(int amount, SystemEffectConditionType condition = {}, int value = 0) {
    CSystemEffectConditionPassive passive;
    passive.m_nStatUpParam = amount;
    passive.m_eConditionType = condition;
    passive.m_nConditionValue1 = value;
    return passive;
  }
  /// A passive that casts an effect.
  static CSystemEffectConditionPassive Caster(const char* key, SystemEffectTargetType target, int value, int turns) {
    auto passive = Passive(DataMain_SystemEffect::Instance()->GetResourceIndex(key));
    passive.m_eBuffTarget = target;
    passive.m_nStatUpParam2 = value;
    passive.m_nStatUpDuration = turns;
    return passive;
  }
  /// "State_stun:2 H_atk_up_mul:3"
  static std::string Effects(const PlayerBase& unit) {
    std::string all;
    for (const auto& effect : Stats(unit).m_SystemEffects.GetSystemEffectList())
      all += Format("{0}{1}:{2}", all.empty() ? "" : " ", effect->m_sEffectID, effect->m_nRemainTurn);
    return all;
  }
  /// When that message or number was to be shown, if it was.
  std::optional<float> Said(const std::string& text) const {
    for (const Seen::Text& shown : seen.texts)
      if (shown.text == text) return shown.delay;
    return {};
  }
  std::optional<float> Said(int message) const { return Said(ResManagerMessage::GetMsg(message)); }

  struct Outcome {
    bool attackerDied = false, isAnswered = false;
    float textDelay = 0;
  };
  /// In the attacker's turn; the first target is the defender.
  Outcome Attack(PlayerBase& attacker, int skill, UnitList targets) {
    attacker.m_nSelectSkillID = skill;
    units->m_sCurrentPlayer = units->m_sAttackPlayer = &attacker;
    units->m_sDefenderPlayer = targets.front();
    map->m_lAttackTargetUnits = std::move(targets);
    Outcome outcome;
    outcome.attackerDied = units->SkillDamageAndBuffAnimation(outcome.isAnswered, outcome.textDelay);
    return outcome;
  }
  // Only empties the lists. The units' objects stay below the battle, and the tables and dice stay
  // as they were told.
  void ClearBoard() {
    units->m_lPlayers.clear();
    seen.texts.clear();
    seen.visuals.clear();
  }

  // Members are built in this order and destroyed in reverse, so the harness is there before the
  // others and outlives them, the table files included.
  Harness app;
  Seen seen;
  GameManager* battle;
  PlayerManager* units;
  MapManager* map;

 private:
  std::map<std::string, std::optional<TableFile>> tables_;
  std::string skills_;
  int lastSkill_ = 1000;
};
