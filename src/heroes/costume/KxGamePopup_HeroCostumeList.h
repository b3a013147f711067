#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class HeroItemList;
class KxGamePopup_HeroCostume;
class Object;
struct HeroShowData;

/// Picks the hero whose looks come next. The payload is a list of the KxGamePopup_HeroCostume that asks.
class KxGamePopup_HeroCostumeList : public RvController {
 public:
  /// True leaves it out: it has no look but its own, or with `needsCostume` no costume.
  static bool IsSkipFilterData(const HeroShowData& hero, bool needsCostume);

  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroList();
  void CloseWith(const Ptr<HeroShowData>& hero);
  void OnButtonCheck();
  void OnButtonClose() { CloseWith(nullptr); }

  Ref<HeroItemList> heroItemList;
  Ref<Object> checkImg;
  Ref<KxGamePopup_HeroCostume> prevScene;
  bool IsCheckCostumeHero = true, isShowHeroList = false;
};
