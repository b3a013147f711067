#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Component.h"

class Fields;
class Image;
class Text;

struct RaidEnemyShowData {
  std::int32_t slotSeqNo = 0;  // its slot, from 0
  std::int32_t nHeroID = 0, nDungeonElement = 0;
  bool isUpdateSlot = false;
  std::function<void(const Ptr<RaidEnemyShowData>&)> slotClickHandler;
  std::function<bool(const Ptr<RaidEnemyShowData>&)> slotChoiceHandler;  // whether it is the chosen one
};

/// A boss, or a part of one, to choose among those of a raid.
class BossRaidEnemyCard : public Component {
 public:
  using SlotShowData = RaidEnemyShowData;

  void SetCardData(const Ptr<RaidEnemyShowData>& data);  // none hides it
  void OnClickSlotCard();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateCardData();

  Ref<Text> ModeName;
  Ref<Image> selectBG, buttonImage;
  Ptr<RaidEnemyShowData> itemShowData;
};
