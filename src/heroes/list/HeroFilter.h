#pragma once

#include <vector>

#include "cards/hero/HeroFilterButtons.h"
#include "cards/hero/HeroOrder.h"
#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Fields;
class HeroItemList;
class Image;
class Object;
class Toggle;

/// The filter above the player's heroes: one element, class and grade at a time, applied at once. Elements are always
/// there; the rest folds out.
class HeroFilter : public Component {
 public:
  void Init(HeroItemList* list);
  void InitForce();  // uncalled; with whichever list is shown
  void CloseFilter() { SetFilterUI(false); }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void SetFilterUI(bool isOpen);
  void ShowHeroItem();
  void ApplyFilter();
  void CheckOutOfContentsArea(Vec2 screenPoint);
  void OnClickBG() { CloseFilter(); }
  void OnClickMoreBtn() { SetFilterUI(!m_bOpenFilter); }
  void OnClickedSelectSort();
  void OnClickedSort();

  Ref<Object> rtContentsArea, goContentsBG, goMoreBtnSelectImage, goGroupStar, goGroupClass, goGroupSort;
  std::vector<Ref<Toggle>> m_Toggle_Sort;
  Ref<Image> orderArrow;
  HeroFilterButtons buttons;
  Ref<HeroItemList> pHeroItemList;
  HeroListFilter choiceFilter;
  bool m_bOpenFilter = false, isFindObjects = false;
};
