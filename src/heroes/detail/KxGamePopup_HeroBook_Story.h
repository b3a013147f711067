/*
 * Declares a popup that draws itself when its payload arrives and afterwards works from the hero's
 * table row alone, not from the record it was given.
 */
#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class Object;
class ScrollView;
class Text;
struct DataHero_HeroBaseRow;
struct stResData_HeroBase;

/// Who a hero is, and what it says. The payload is its HeroShowData.
class KxGamePopup_HeroBook_Story : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowHeroInfo();
  // Puts story and speeches into uiStoryDesc as one message.
  void DrawHeroDesc(const stResData_HeroBase& hero);
  void OnClickHeroSkelo();
  void OnButtonHistory();
  void OnButtonClose() { CloseThis(); }

  HeroTitle heroTitle;
  Ref<Object> heroSkeloBase, uiBGGradient;
  Ref<Text> uiStoryDesc;
  Ref<ScrollView> uiStoryScroll;
  Ref<Button> m_StoryButton;
  // Null until a payload names a known hero, and again after one that does not.
  Ptr<const DataHero_HeroBaseRow> heroBase;
};
