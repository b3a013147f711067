#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/info/HeroTabPage.h"

class Button;
class Fields;
class Object;
class SlotSkillCard;
class Text;
struct DataMain_AwakenRow;
struct HeroShowData;
struct Packet;

/// A hero's own stats before it awakened, for the popup that shows the outcome.
struct GetBeforeAwakenData {
  std::int32_t HP = 0, ATK = 0, DEF = 0;
};

/// What awakening makes of the selected hero, and what it takes.
class KxGameScreen_HeroInfo_Awaken : public HeroTabPage {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void DrawItem() override { ShowInfoSkill(); }
  void Describe(Fields& f) override;

 private:
  void ShowInfoSkill();
  void ShowAwakenSkill(const HeroShowData& hero, bool hasAwakening);
  void ShowModels(const HeroShowData& hero, bool canAwaken, bool hasAwakening) const;
  bool ShowMaterials();  // whether the player has them all
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t result,
                                             const Value::List& listParams);
  void OnButton_Awaken();
  void OnButton_AwakenDungeon();
  void OnAwakenResourceClick();

  Ref<Object> UpPanel_before, UpPanel_after, Awaken_Panel, awakenSkill, Awaken_ListItem, prefab_SlotItem, uiIndicator;
  Ref<Text> textAfter, awakenSkillName, sliverCostText;
  Ref<SlotSkillCard> slotSkillCard;
  HeroModelStage heroPos0, heroPos1, heroPos2;  // before, after, alone
  Ref<Button> Awaken_Button;
  Ptr<const DataMain_AwakenRow> dataAwakenMat;
  Ptr<GetBeforeAwakenData> dataBeforeAwaken = Make<GetBeforeAwakenData>();
};
