#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// Per screen (sceneIndex): menu title and icon, which top-bar items and buttons the screen shows, its background and
/// guard names.
struct stDataGameUI_SceneMenu {
  std::string sceneIndex;
  std::string menu_name;
  std::string menu_icon;
  bool menu_enable = false;
  bool menu_lobby = false;
  bool menu_scene = false;
  bool menu_back = false;
  bool menu_topexp = false;
  bool menu_topap = false;
  bool menu_topgold = false;
  bool menu_topruby = false;
  bool menu_topfriendPoint = false;
  bool menu_tophonorPoint = false;
  bool menu_topchat = false;
  std::string menu_screenbg;
  bool menu_tophome = false;
  bool menu_toparenaticket = false;
  bool menu_topguildPoint = false;
  bool menu_topSpiritStone = false;
  bool menu_topBossRaidAP = false;
  bool menu_topCostumeCoin = false;
  std::string screen_guard_name;

  void columns(Columns& c);
};

/// One change applied to an element of a screen after it opens.
struct stDataGameUI_UIPatch {
  std::string controllerName;
  std::int32_t index = 0;
  std::string obejctPath;
  float delay = 0;
  float interval = 0;
  float duration = 0;
  std::int32_t nPatchType = 0;
  std::string param;

  void columns(Columns& c);
};

/// One tuning value by key, one column per region.
struct stResData_Config {
  std::string IndexKey;
  double config_kr = 0;
  double config_jp = 0;
  double config_tw = 0;

  void columns(Columns& c);
};

/// One star grade: level range, growth factors, prices.
struct stResData_Grade {
  std::int32_t Grade = 0;
  std::int32_t StartLv = 0;
  std::int32_t MaxLv = 0;
  float stat_grow_factor = 0;
  std::int32_t Price = 0;
  std::int32_t removePrice = 0;
  std::int32_t Skillup_Price = 0;
  float MaxLv_div_by_StartLv = 0;
  std::int32_t Star_grade_ref_status = 0;
  float MaxLv_div_by_StartLv_Enemy = 0;
  std::int32_t Star_grade_ref_status_Enemy = 0;
  std::int32_t Unawaken_star_grade_factor = 0;
  std::int32_t Awaken_star_grade_factor = 0;
  std::int32_t Price_Hero_Promotion = 0;

  void columns(Columns& c);
};

/// Awakening recipe: up to four materials with counts and a silver cost.
struct stResData_Awaken {
  std::int32_t awakenid = 0;
  Numbered<std::int32_t, 1, 4> material;        // material_1 … material_4
  Numbered<std::int32_t, 1, 4> material_count;  // material_1_count … material_4_count
  std::int32_t awaken_silver = 0;

  void columns(Columns& c);
};

/// One player level: cumulative experience, AP cap, trainer values, open slots.
struct stResData_PlayerLv {
  std::int32_t Level = 0;
  std::int32_t Exp = 0;
  std::int32_t MaxAP = 0;
  std::int32_t TrainerSlot = 0;
  std::int32_t TrainerAP = 0;
  std::int32_t TrainerEXP = 0;
  std::int32_t OpenSlot = 0;

  void columns(Columns& c);
};

/// One hero level: needed and cumulative experience for star grades 0 to 6.
struct stResData_HeroExp {
  std::int32_t Level = 0;
  Numbered<std::int32_t, 0, 6> Grade_need;  // Grade_0_need … Grade_6_need
  Numbered<std::int32_t, 0, 6> Grade;       // Grade_0 … Grade_6

  void columns(Columns& c);
};

/// One hero level: experience given as material and its cost, for star grades 0 to 6.
struct stResData_HeroGainExp {
  std::int32_t Level = 0;
  Numbered<std::int32_t, 0, 6> Grade;       // Grade_0 … Grade_6
  Numbered<std::int32_t, 0, 6> Cost_Grade;  // Cost_Grade_0 … Cost_Grade_6

  void columns(Columns& c);
};

/// One story dialogue line: link, type, backgrounds, image, left and right speaker with script.
struct stResData_Story {
  std::int32_t index = 0;
  std::int32_t link = 0;
  std::int32_t type = 0;
  std::string bg;
  std::string bg_ingame;
  std::string image;
  std::int32_t L_hero = 0;
  std::int32_t L_Script = 0;
  std::int32_t R_hero = 0;
  std::int32_t R_Script = 0;
  std::int32_t no_slide_on_off = 0;

  void columns(Columns& c);
};

/// Three private speech message ids of one id.
struct stResData_Private {
  std::int32_t id = 0;
  Numbered<std::int32_t, 0, 2> speech;  // speech0 … speech2

  void columns(Columns& c);
};

/// One status effect by name: kind, texts, icons, sound and visual effect, display switches.
struct stResData_SystemEffect {
  std::string system_effect;
  std::int32_t index = 0;
  std::int32_t param_type = 0;
  std::int32_t buff_base_index = 0;
  std::string buff_efx_desc;
  std::string buff_efx_desc_ingame;
  std::int32_t buff_efx_type = 0;
  std::int32_t buff_repeat = 0;
  std::int32_t buff_efx_image_show = 0;
  std::string buff_efx_image;
  std::string buff_sfx;
  std::string buff_vfx;
  std::int32_t buff_vfx_location = 0;
  std::int32_t buff_vfx_show_type = 0;
  std::int32_t buff_string_show_type = 0;
  std::int32_t system_effect_report = 0;
  std::int32_t hero_guide_type = 0;

  void columns(Columns& c);
};

/// One level: monster experience and silver rewards, arena rewards, enemy stat additions.
struct stResData_HeroRewardExp {
  std::int32_t Level = 0;
  std::int32_t Monster_Reward_Exp = 0;
  std::int32_t Monster_Reward_Silver = 0;
  std::int32_t Arena_Monster_Reward_Exp = 0;
  std::int32_t Arena_Monster_Reward_Silver = 0;
  std::int32_t enemy_addstat_speed = 0;
  std::int32_t enemy_addstat_crirate = 0;
  std::int32_t enemy_addstat_cridmg = 0;
  std::int32_t enemy_addstat_res = 0;
  std::int32_t enemy_addstat_acc = 0;

  void columns(Columns& c);
};

/// One random-table entry used by the battle: judgement rolls, random damage, resistance.
struct stResData_RT {
  std::int32_t Index = 0;
  std::int32_t Judge_Critical = 0;
  std::int32_t Judge_Glancing = 0;
  std::int32_t Judge_Smashing = 0;
  std::int32_t Random_Damage = 0;
  Numbered<std::int32_t, 1, 3> Judge_Skill_sub_act;  // Judge_Skill_sub_act1 … Judge_Skill_sub_act3
  std::int32_t Judge_AI = 0;
  std::int32_t Extra_1 = 0;
  Numbered<std::int32_t, 1, 3> Skill_resistance;  // Skill_resistance_1 … Skill_resistance_3

  void columns(Columns& c);
};

/// One random-table entry of the throwing event.
struct stResData_Event_Throw_RT {
  std::int32_t Index = 0;
  std::int32_t normal_damage = 0;
  std::int32_t power_damage = 0;
  std::int32_t critical_judgement = 0;

  void columns(Columns& c);
};

/// One summon menu entry: sale switch, kind, name, cost, images per region, star range, pick-up heroes, tenth-draw
/// options.
struct stResData_DrawStructure {
  std::int32_t ID = 0;
  std::int32_t OnSale = 0;
  std::int32_t Type = 0;
  std::int32_t itemType = 0;
  std::string name;
  std::int32_t resource1 = 0;
  std::int32_t count = 0;
  std::string img_KR;
  std::string img_JP;
  std::string img_GL;
  std::string img_TW;
  std::string img_CN;
  std::int32_t reward_item_type = 0;
  std::int32_t star_min = 0;
  std::int32_t Star_max = 0;
  std::int32_t always_on = 0;
  std::int32_t NoticeText = 0;
  Numbered<std::int32_t, 1, 2> pick_up_hero;  // pick_up_hero_1, pick_up_hero_2
  std::int32_t is_tenth = 0;
  std::int32_t tenth_Type = 0;
  std::int32_t tenth_NoticeText = 0;

  void columns(Columns& c);
};

/// One step of a summon rotation.
struct stResData_SummonRotation {
  std::int32_t ID = 0;
  std::int32_t Order = 0;
  std::int32_t Type = 0;

  void columns(Columns& c);
};

/// One material slot of a hero mix recipe.
struct stResData_HeroMix {
  std::int32_t mix_group = 0;
  std::int32_t slot_number = 0;
  std::int32_t mix_material = 0;
  std::int32_t mix_need_star = 0;

  void columns(Columns& c);
};

/// One hero of the hero book: book row, group, hero.
struct stResData_Collection {
  std::int32_t CollectionID = 0;
  std::int32_t CollectionRow = 0;
  std::int32_t CollectionGroupName = 0;
  std::int32_t CollectionHeroID = 0;

  void columns(Columns& c);
};

/// One book collection quest: group, up to three heroes, six condition steps with effects and rewards.
struct stResData_CollectionQuest {
  std::int32_t CollectionID = 0;
  std::int32_t CollectionGroupID = 0;
  std::string CollectionGroupName;
  Numbered<std::int32_t, 0, 2> CollectionHeroID;      // CollectionHeroID_00 … CollectionHeroID_02
  Numbered<std::int32_t, 0, 5> ConditionalValue;      // ConditionalValue_00 … ConditionalValue_05
  Numbered<std::int32_t, 0, 5> SkillSystemEfxItemID;  // SkillSystemEfxItemID_00 … SkillSystemEfxItemID_05
  Numbered<std::int32_t, 0, 5> SkillSystemValue;      // SkillSystemValue_00 … SkillSystemValue_05
  Numbered<std::int32_t, 0, 5> RewardItemID;          // RewardItemID_00 … RewardItemID_05
  Numbered<std::int32_t, 0, 5> RewardItemValue;       // RewardItemValue_00 … RewardItemValue_05

  void columns(Columns& c);
};

/// One forbidden word for names.
struct stResData_Forbiddenid {
  std::string Forbiddenid;

  void columns(Columns& c);
};

/// One forbidden word for messages.
struct stResData_Forbiddenmsg {
  std::string Forbiddenid;

  void columns(Columns& c);
};

/// One loading-screen tip of a mode: hero, weight, speech and skill texts.
struct stResData_Loading {
  std::int32_t mode = 0;
  std::int32_t index = 0;
  std::int32_t HeroIndex = 0;
  std::int32_t Probability = 0;
  std::string LoadingSpeech;
  std::string LoadingSkill;

  void columns(Columns& c);
};

/// One event buff: title and description message ids, icon.
struct stResData_EventBuff {
  std::int32_t Index = 0;
  std::int32_t Title = 0;
  std::int32_t Title_desc = 0;
  std::string Icon;

  void columns(Columns& c);
};

/// One jackpot item for chat notices: item id and count.
struct stResData_Chat_JackpotNoti {
  std::int32_t jackpot_item_id = 0;
  std::int32_t jackpot_item_count = 0;

  void columns(Columns& c);
};

/// One hero's voice switches per situation, for the Japanese and the Korean voice set.
struct stDataVoice_HeroVoice {
  std::int32_t id = 0;
  std::int32_t battle_death_jp = 0;
  std::int32_t battle_skill_jp = 0;
  std::int32_t battle_start_jp = 0;
  std::int32_t battle_win_jp = 0;
  std::int32_t growth_jp = 0;
  Numbered<std::int32_t, 1, 3> lobby_jp;  // lobby01_jp … lobby03_jp
  std::int32_t battle_death_kr = 0;
  std::int32_t battle_skill_kr = 0;
  std::int32_t battle_start_kr = 0;
  std::int32_t battle_win_kr = 0;
  std::int32_t growth_kr = 0;
  Numbered<std::int32_t, 1, 3> lobby_kr;  // lobby01_kr … lobby03_kr

  void columns(Columns& c);
};

/// Voice clip names of one text key, Japanese and Korean.
struct stDataVoice_StringBasedVoice {
  std::string StringKey;
  std::string Voice_jp;
  std::string Voice_kr;

  void columns(Columns& c);
};

/// One visual-effect set of a skill: caster, bullet and target effects with nodes, delays, angles and sounds.
struct stResData_VFX {
  std::int32_t VFX_id = 0;
  std::int32_t VFX_type = 0;
  std::string VFX_my;
  std::int32_t VFX_my_node = 0;
  std::int32_t VFX_second_attack = 0;
  float VFX_my_delay = 0;
  std::string VFX_bullet;
  std::string VFX_tg;
  std::int32_t VFX_tg_type = 0;
  std::int32_t VFX_hex_rotation = 0;
  std::int32_t VFX_tg_node = 0;
  std::string VFX_tg_delay;
  float VFX_tg_delay_distance = 0;
  std::string VFX_tg_motion_delay;
  float VFX_tg_text_delay = 0;
  float VFX_turnend_delay = 0;
  std::int32_t VFX_my_angle_x = 0;
  std::int32_t VFX_my_angle_y = 0;
  std::int32_t VFX_my_angle_z = 0;
  std::int32_t VFX_tg_angle_x = 0;
  std::int32_t VFX_tg_angle_y = 0;
  std::int32_t VFX_tg_angle_z = 0;
  std::string VFX_my_sound_cast;
  std::string VFX_my_sound;
  std::string VFX_my_voice;
  std::string VFX_my_voice_jp;
  std::string VFX_tg_sound;
  float VFX_tg_sound_delay = 0;

  void columns(Columns& c);
};
