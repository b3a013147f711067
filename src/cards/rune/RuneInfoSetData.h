#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// Some sets of runes with what they give. The layout names them: listRuneInfo.0.set_index="3". Lines without a number
/// take the sets in the table's order.
class RuneInfoSetData : public Component {
 public:
  struct setRuneInfo {
    std::int32_t set_index = 0;
    std::int32_t rune_desc_msgNo = 20181;  // takes the number of pieces and the effect; 0: the effect alone
    Ref<Object> rune_Panel;
    Ref<Image> rune_image;
    Ref<Text> rune_name, rune_desc;
    void Describe(Fields& f);
  };

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  std::vector<setRuneInfo> listRuneInfo;
};
