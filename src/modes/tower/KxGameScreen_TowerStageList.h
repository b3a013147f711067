#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "cards/stage/TowerRules.h"
#include "engine/base/Math.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class Object;
class SlotHeroCard;
class SlotItemCard;
class SlotPowerCard;
class Text;
class TowerFriendMarker;
class TowerStageList;
struct HeroShowData;
struct TowerFloorShowData;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The tower that the player has chosen last: its floors, and what waits on the selected one.
class KxGameScreen_TowerStageList : public RvController {
 public:
  std::int32_t SelectTowerMode() const { return built_.mode; }  // uncalled
  void SelectTowerMode(std::int32_t mode);
  /// After a reward was claimed.
  void UpdateTowerInfo();

  void OnClick_ButtonStart();
  void OnClick_ButtonReward();
  void OnClick_ButtonMode();
  void OnClick_TowerHardRank();
  void OnClick_DungeonInfo() { OnClickEnemyHeroHandler(nullptr); }
  void OnButtonGameDesc();
  void OnClick_TestButton();  // for developers: builds the list anew

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  /// What the list shows; it is built anew when any of it changes.
  struct Standing {
    std::int32_t mode = -1, month = 0, reset = 0, normalFloor = 0, hardFloor = 0;
    bool operator==(const Standing&) const = default;
  };

  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  bool IsHard() const { return built_.mode != TowerRules::normal; }
  Ptr<TowerFloorShowData> Selected() const;
  std::string ChoiceKey() const;
  TowerRules::HardSeason Season() const;
  std::int32_t RankingFlag() const;
  void DrawCountdown();
  void OfferNextSeason();
  void DrawTowerFllorInfo();
  void DrawEnemies(const TowerFloorShowData& floor);
  void CheckFirstRewardItem();
  void MakeFriendTower();
  void OnScrollChange(Vec2 position);
  void OnClickEnemyHeroHandler(const Ptr<HeroShowData>& enemy);
  void OpenHardRewards();

  Ref<TowerStageList> m_TowerStageList;
  Ref<Text> TowerNameText, TowerFloorText, TimeStatus, TimeText, ButtonStartText;
  Ref<Button> ButtonStart, TowerModeButton, RankButton, ClearDeckButton;
  Ref<Object> ButtonStartMask, EnemyPanel, firstItemPanel, firstItemComplete, firstRewardNotice, PowerContent,
      FloorInfoPanel, FriendTowerPanel;
  Ref<Object> normalView, hardView;       // the backgrounds
  std::vector<Ref<Object>> movingPanels;  // what passes by in them
  Ref<SlotItemCard> rewardItemCard, firstRewardItemCard;
  Ref<SlotHeroCard> enemyCard;
  Ref<SlotPowerCard> powerCard;
  Ref<TowerFriendMarker> friendCard;
  float bgTowerModeSpeed = -2560;

  Standing built_;
  Ptr<HeroShowData> selectEnemyData;  // while the decks are asked for
  std::int32_t endedSeason_ = 0;      // whose successor was offered: the end of a month, or the mode of a half
  bool showStartTime = false;         // the season runs
  bool isItemUpdate = false;
};
