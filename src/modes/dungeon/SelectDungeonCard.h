#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/stage/StageTypes.h"
#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Material;
class Object;
class Text;
struct DataStage_AreaBaseRow;
struct RiftDungeonData;

struct SelectDungeonCardShowData {
  std::int32_t nDifficulty = 0;  // the dungeon: the key of its rows in the tables of areas and of difficulties
  bool bCheck = false, isUpdateSlot = false;
  bool bStatsPopup = false;  // no timer of events there
  std::function<void(const Ptr<SelectDungeonCardShowData>&)> slotClickHandler;
  std::function<void()> redrawStartButtonHandler;  // the chosen rift or special dungeon has opened or closed
  Ptr<RiftDungeonData> sRiftDungeonData;
};

/// A dungeon, or a level of difficulty. It counts down to the end of a rift or an event, and greys out when closed.
class SelectDungeonCard : public Component {
 public:
  struct SelectDungeonCardRow {
    Ref<Button> SelectButton;
    Ref<Text> ModeName, remainTime, FinderName;
    Ref<Image> selectBG, ElementIcon;
    Ref<Object> eventPanel, ClosePanel, GuildIcon, SpecialDungeonIcon;
    Ref<Material> GrayMaterial;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<SelectDungeonCardShowData>& data);
  void UpdateCardData();
  void SetCloseCard(bool isClose);
  void OnClickSlotCard();

  Ptr<SelectDungeonCardShowData> itemShowData;

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawElement(const DataStage_AreaBaseRow& area);
  void DrawTimer();
  std::string OpeningTimeText();
  void FollowOpening(bool isOpen);

  SelectDungeonCardRow selectStageCard;
  AreaModeType m_eAreaMode = AreaModeType::Explore;
  bool PrevShowEventPanel = false;  // the rift or special dungeon was open
};
