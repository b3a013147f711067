#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
struct HeroShowData;
struct DataHero_HeroBaseRow;

/// What the popups about a player's hero and about a hero of the book share. Both work on a copy of the HeroShowData
/// in their payload: it alone, or a list of it and whether the player may ask where to get it.
class HeroDetailPopup : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual void ShowHeroInfo() = 0;  // the hero has its row

  void OnButtonStory();
  void OnButtonHeroTake();
  /// Whether the ways to get the hero are offered.
  static bool MayGoFor(const DataHero_HeroBaseRow& hero);
  void OnButtonHeroTalk();
  void OnClickHeroSkelo();
  void OnButtonClose() { CloseThis(); }

  HeroTitle heroTitle;
  HeroAbility heroAbility;
  HeroSkillMenu skillMenu;
  HeroModelStage heroPos2;
  Ref<Button> ButtonHeroTake;
  Ptr<HeroShowData> heroShowData;
  bool isHeroTake = false, isItemUpdate = false;
};
