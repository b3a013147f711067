#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// A picture to choose, in a grid of them.
class SlotImageCard : public Component {
 public:
  struct ImageShowData {
    std::int32_t slotSeqNo = -1, itemIndexNo = 0;
    bool ischeck = false;    // the one in use
    bool isdisable = false;  // locked
    std::string strIconName, strLockLevel;
    std::function<bool(const Ptr<ImageShowData>&)> slotClickHandler,
        slotCheckHandler;  // the latter: whether it is the chosen one
    Ref<SlotImageCard> slotCard;
  };

  /// None: an empty cell.
  void SetCardData(const Ptr<ImageShowData>& data);
  void SlotUpdate();
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Object> Card_Panel, cardCheck, cardSelect, lockPanel;
  Ref<Image> cardIcon;
  Ref<Text> lockText;
  Ptr<ImageShowData> imageShowData;
};
