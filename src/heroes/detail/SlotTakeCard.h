/*
 * Declares a location card and the record behind it, which works out its own text and availability
 * when it is constructed.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Fields;
class Image;
class Object;
class Sprite;
class Text;

/// A place where a hero can be had, and whether the player can go there now.
class SlotTakeCard : public Component {
 public:
  // The numbers must match the location ids in the hero data, because the constructor casts those
  // ids straight to this type.
  enum class Route : std::int32_t { Summon = 1, Stage = 2, Mix = 3, Arena = 4, Guild = 5 };
  // Shared by the availability check for rift and special dungeons and by the rift shortcut.
  static constexpr std::int32_t riftAreas = 30000;

  struct TakeShowData {
    TakeShowData(std::int32_t take_id, std::int32_t take_param);

    Route location_id;
    std::int32_t location_param;
    std::string buttonText;
    bool buttonEnable = false;
    Ref<Sprite> area_bg_img;
    // Stays -1 until SetCardData assigns the card's number.
    std::int32_t cardSeqNo = -1;

   private:
    void DescribeStage();
  };

  void SetCardData(const Ptr<TakeShowData>& data, std::int32_t nSeqNo, std::function<void(std::int32_t)> clickAction);
  void UpdateCardData();
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Object> cardButton, stageArrow, stageLock;
  Ref<Text> stageText;
  Ref<Image> stageImage;
  Ptr<TakeShowData> takeShowData;
  std::function<void(std::int32_t)> slotClickHandler;
};
