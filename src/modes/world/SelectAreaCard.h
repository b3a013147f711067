#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Component.h"

class Fields;
class Image;
class Object;
class Text;

struct SelectAreaCardShowData {
  std::int32_t nAreaIndex = 0;
  bool bAreaLock = true;
  std::string strAreaLockMsg;  // what a tap on the locked card tells
  std::function<void(const SelectAreaCardShowData&)> slotClickHandler;
  void Describe(Fields& f);
};

/// A place on a map: an area of the story, or the way to a mode. It works out its own lock and labels; an area of the
/// story takes them from its easiest level.
class SelectAreaCard : public Component {
 public:
  struct SelectAreaCardRow {
    Ref<Text> AreaName, AreaNumber;
    Ref<Image> InfoImg, lockImg, lockIcon, eventIcon, newAreaImage, newImage;
    Ref<Object> InfoPanel, EffectPanel, Indicate, uifx_world_navi;
    std::vector<Ref<Image>> StarImg;  // one for each level
    void Describe(Fields& f);
  };

  void UpdateCardData();
  bool GetModeAllClear(std::int32_t nGrade) const;
  void ShowNewAreaEffect(bool isShowEffect);
  void OnClickSlotCard();

  SelectAreaCardShowData itemShowData;
  SelectAreaCardRow selectAreaCard;

  void Describe(Fields& f) override;

 private:
  using AreaRow = Ptr<const DataStage_AreaBaseRow>;
  AreaRow ShownArea() const;
  void DrawName(const AreaRow& area);
  void DrawLock(const AreaRow& area);
  void DrawLabels(const AreaRow& area);
  void DrawStars(const AreaRow& area);

  Ref<Object> newNaviEffect;
  bool isNewAreaNavi = false;  // this is where the story goes on
};
