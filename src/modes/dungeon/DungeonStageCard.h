/*
 * Holds what a floor card is given and what it remembers: the list fills one record per floor, and
 * the card keeps it together with the row and the lock state derived from it.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "data/stage/StageTypes.h"
#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class SlotHeroCard;
class Text;
struct DataStage_StageBaseRow;
struct HeroShowData;
struct RiftDungeonData;

struct DungeonStageShowData {
  std::int32_t nStageIndex = 0;
  Ptr<HeroShowData> sHeroShowData;  // the leader of its monsters
  // One rift is shared by all floors of a list; null where the dungeon has none.
  Ptr<RiftDungeonData> sRiftDungeonData;
  std::function<void(const Ptr<DungeonStageShowData>&)> slotClickHandler;
  // m_bSelect lights NextStageEffect; m_bLastStage hides NextLine, as no floor follows.
  bool m_bSelect = false, m_bLastStage = false;
};

/// A floor of a dungeon. It locks itself when its rift or its special dungeon closes.
class DungeonStageCard : public Component {
 public:
  using SlotShowData = DungeonStageShowData;
  struct SlotCardRow {
    Ref<Text> StageNameText;
    Ref<Image> lockImg, lockicon, NextStageEffect, NextLine;
    Ref<Button> StartBtn;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<DungeonStageShowData>& data);
  void UpdateHeroData();
  void OnClickStart();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool IsLocked() const;

  SlotCardRow slotCard;
  Ref<SlotHeroCard> sSlotHeroCard;
  Ptr<DungeonStageShowData> slotShowData;
  Ptr<const DataStage_StageBaseRow> stage_;
  AreaModeType m_eAreaModeType = AreaModeType::Explore;
  // As last painted; OnFrame compares it with the rules.
  bool m_bLock = false;
};
