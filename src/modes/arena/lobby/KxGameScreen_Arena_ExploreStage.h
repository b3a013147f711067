/*
 * Keeps the opponent cards, two team panels of the same build and the key of the chosen opponent,
 * from which the methods redraw the arena's selection screen.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class SelectArenaCard;
class Slider;
class SlotHeroCard;
class SlotQuestGaugeCard;
class Text;
struct DeckData;
struct HeroDatas;

/// The four opponents of the arena, the chosen one's team beside the player's, and the stars of the week.
class KxGameScreen_Arena_ExploreStage : public RvController {
 public:
  // Both sides share this type, so ShowPlayer and ShowDeckData can fill either panel. listHeroDeck
  // needs at least ArenaRules::deckSize cards, because ShowDeckData indexes it without a check.
  struct SlotDeckInfo {
    Ref<Image> rank_gradeImage, rank_gradeRoman;
    Ref<Text> rank_gradeText, userName, arenaPointText;
    Ref<Slider> teamAtkSlider, teamDefSlider, teamHpSlider;
    std::vector<Ref<SlotHeroCard>> listHeroDeck;
    void Describe(Fields& f);
  };

  void OnButton_Enter();
  void OnButton_Refresh();
  void OnButton_ArenaProfile();
  void OnButtonGameDesc();
  void OnButtonArenaStarReward();
  // Only reads the choice; the private overload of the same name takes a key, changes the choice
  // and redraws.
  std::int32_t CheckAttackStage() const { return checkAttackStage; }  // uncalled

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  /// Opponents have the keys 1 to 4.
  SelectArenaCard& CardOf(std::int32_t key) const;
  static bool IsRefreshFree();
  void OnNewOpponents(std::int32_t, const Value::List&);
  void UpdateArena();
  void CheckAttackStage(std::int32_t chosen);
  void CallbackClickItem(std::int32_t key);
  // Being static, it can be passed on as a popup callback without holding on to the screen.
  static void CheckMatchPopup();
  static void SendPacket_Refresh();
  static void ShowPlayer(const SlotDeckInfo& panel, const std::string& name, std::int32_t points,
                         std::int32_t masterRatio);
  void ShowDeckData(const SlotDeckInfo& panel, const DeckData& deck, const HeroDatas& heroes);
  void MoveBar(Slider* bar, std::int64_t total, const char* maximumKey);
  void DrawArenaStarReward();

  std::vector<Ref<SelectArenaCard>> listArenaHero;
  SlotDeckInfo slotDeckInfo_My, slotDeckInfo_Enemy;
  Ref<Button> buttonEnter;
  Ref<Object> RefreshPanel, m_QuestPanel, m_QuestRewardPanel;
  Ref<Text> RefreshRemainTime, m_QuestGaugeText, m_RemainTimeText;
  Ref<Slider> m_QuestGauge;
  Ref<SlotQuestGaugeCard> m_SlotQuestGaugeCard;
  // Starts outside the range of keys, so no tap can pass for a second tap on the chosen card
  // before UpdateArena has made a choice.
  std::int32_t checkAttackStage = -1;  // the key of the chosen opponent
  // False asks OnFrame for a full UpdateArena, which covers the texts and star rewards as well as
  // the models.
  bool isFindObject3D = false;
};
