#pragma once

#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Image;
class Text;

/// What a tower does at each of its levels. The payload is the tower as a hero card shows it.
class KxGamePopup_Guild_TowerInfo : public RvController {
 public:
  struct LevelRow {
    Ref<Text> ItemDesc, ItemLv;
    Ref<Image> Desc_bg;
    void Describe(Fields& f);
  };

  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  static void ShowLevel(const LevelRow& row, const std::string& description, bool isReached);

  std::vector<LevelRow> levelRows;
  Ref<Text> nameText, levelText;
  Ref<Image> towerImage;
};
