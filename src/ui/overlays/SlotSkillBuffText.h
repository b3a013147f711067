#pragma once

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct DataMain_SystemEffectRow;

/// Explains one status effect, beside the tooltip of a skill. It is as high as its text needs.
class SlotSkillBuffText : public Component {
 public:
  void SetCardData(const Value& sSystemEffectBase);  // a row of the table of effects
  void UpdateCardData();
  void ShowLayout();
  void Describe(Fields& f) override;

 private:
  Ptr<const DataMain_SystemEffectRow> sSkillBuffBase;
  Ref<Image> ui_BuffImage;
  Ref<Text> ui_BuffName, ui_BuffDesc;
};
