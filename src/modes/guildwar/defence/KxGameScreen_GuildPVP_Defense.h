#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/guildwar/defence/stGuildPVPDeck.h"
#include "net/session/Calendar.h"
#include "ui/stack/RvController.h"

class Button;
class HeroItemList;
class ItemData_StageItem;
class ModelView;
class SlotSkillCard;
class Text;
struct GuildPVPDeckData;
struct GuildPVPUserData;
struct HeroDatas;
struct HeroShowData;
struct ShowTowerData;

/// Places the heroes and towers that the other guild will meet. With a payload it only shows: a member's record, his
/// heroes, and the phase of the war.
///
/// A card that is tapped in a list waits ("pending") until a tile is tapped for it.
class KxGameScreen_GuildPVP_Defense : public RvController {
 public:
  void OnClick_ButtonDeckOK();
  void OnClickUpgradeTower();
  void OnButtonGameDesc();
  void OnTabHeroes(bool isOn);
  void OnTabTowers(bool isOn);

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  /// A tile on which a defender may stand.
  struct stMaskTile {
    std::int32_t nX = 0, nY = 0, slotnumber = 0;
  };

  std::vector<stGuildPVPDeck>& PlacesFor(const HeroShowData& unit);
  HeroItemList& ListOf(const HeroShowData& unit) const;
  GuildPVPDeckData PlacedDeck() const;
  static std::int64_t CountFilled(const std::vector<stGuildPVPDeck>& places);
  std::int32_t GetGuildDefenseTowerLevel() const;
  bool IsKindPlaced(std::int32_t heroID) const;
  void BindPart(std::vector<stGuildPVPDeck>& places, HeroItemList& list);
  void InitDrawHeroUI();
  /// `owned`: where units are looked for that the list doesn't show.
  void FillPart(std::vector<stGuildPVPDeck>& places, HeroItemList& list, std::span<const std::int32_t> units,
                std::span<const std::int32_t> tiles, const HeroDatas* owned);
  /// One level serves all towers of the defence.
  void ShowTowerLevel();
  void ShowUpdate();
  void ShowLeaderSkill();
  /// The list has taken the card into its choice or out of it already.
  void CalcChoiceCount(const Ptr<HeroShowData>& unit);
  void CallbackClickSlot(const Ptr<HeroShowData>& unit);
  void RemoveHeroChoice(const HeroShowData& unit);
  void Unchoose(const HeroShowData& unit);
  void OnTabValueChanged(HeroItemList& list, bool isOn);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List& params);
  void SaveGuildTower(const ShowTowerData& towers);

  void MakeStageMapData();
  void MakeRangeMap();
  Vec2 GetMapPoint(const stMaskTile& tile) const;
  Object* CreateMapRange(Object* parent, const Object* tileLook, const stMaskTile& tile);
  /// Whether the pending card may stand there.
  bool IsOffered(std::int32_t slotnumber) const;
  void ShowMapRange();
  void OnClickRangeMap(std::int32_t slotnumber);
  /// The pending card is chosen no longer.
  void ClearAddheroData();
  void ShowObjectDeck();
  void CreateDeckObject(const stGuildPVPDeck& place, float fScale);

  std::vector<stGuildPVPDeck> listChoiceHero, listChoiceTower;  // the first hero leads
  Ref<HeroItemList> selectHeroItemList, selectTowerItemList;
  Ref<SlotSkillCard> leaderSkillCard;
  Ref<Text> playerText, towerLevelText, towerSummary;
  Ref<Button> okButton, upgradeButton;
  Ref<Object> leaderSkillEmpty, hintText, uiStageMap, uiTargetPlayer, uiTargetEnemy, model_Panel;
  Ref<Object> tileTemplate, holeTemplate, defenderTemplate, attackerTemplate, highlightTemplate;
  Ref<ModelView> modelTemplate;
  Ref<ItemData_StageItem> gameStageItem;
  Ptr<GuildPVPUserData> choiceGuildPVPUserData;
  Ptr<HeroDatas> choiceHeroDatas;
  Ptr<HeroShowData> mapAddheroData;  // the pending card
  Ptr<GuildPVPDeckData> deckAtStart;
  _tagGUILDPVPSTATUS eGuildPVPStats = WAIT;
  bool isSelectHeroDeck = false;  // the player may change it
  bool isUpdate = false;
  OrderedMap<std::int32_t, stMaskTile> dicMapSlotNumber;
  std::int32_t nMapOffsetX = 0, nMapOffsetY = 0;  // the cell in the middle
};
