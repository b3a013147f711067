/*
 * Keeps the scene references of the arena's home screen together with the small state that its
 * handlers leave for OnFrame to act on.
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
class ModelView;
class Text;

/// The home of the arena: how the player stands, and who defends him. The payload 1 goes on to the records.
class KxGameScreen_Arena_DefenseLobby : public RvController {
 public:
  // One row belongs to the deck place with the same index. It shows either the empty background or
  // the shadow and the info button.
  struct DefenseCardRow {
    Ref<Object> heroDeckEmptyBg, heroShadow;
    Ref<ModelView> model_DefenseDeck;
    Ref<Button> heroDeckInfoButton;
    void Describe(Fields& f);
  };

  void OnButton_Enter();
  void OnButton_Record();
  void OnButton_Ranking();
  void OnButton_Weekly();
  void OnButton_Upgrade();
  void OnButton_DefenseDeck();
  void OnButton_Shop();
  void OnButton_ArenaProfile();
  void OnButtonGameDesc();
  void OnButton_HeroInfo(std::int32_t nHSN);

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  static void OpenRanks(std::int32_t tab);
  void OpenAndRebuild(const std::string& popup);
  // Asks for the figures only, among them the tower level; the tower model is rebuilt through the
  // callback in OpenAndRebuild.
  void OnTowerRaised(std::int32_t, const Value::List&) { isItemUpdate = true; }
  void ShowObjectDeck();
  void ShowDataDefence();
  /// The profile opens by itself once a week.
  static void Check_ArenaLobby_ResultProfile();
  void ShowShopBallon();

  Ref<ModelView> model_DefenseTower;
  std::vector<DefenseCardRow> listHeroDeck;
  Ref<Text> gradeName, userName, arenaPoint, arenaRanking, towerLv, ui_ShopBalloonText;
  Ref<Image> rank_gradeImage, rank_gradeRoman;
  Ref<Object> ui_ResultNoticeDot, ui_ShopBalloonPanel;
  // The two flags work in opposite directions: true requests the figures, false requests the
  // models. Both start as requests, so the first frame draws everything.
  bool isItemUpdate = true, isFindObject3D = false;
  // 0 means that no request is waiting.
  std::int32_t m_nQuickRank = 0;
};
