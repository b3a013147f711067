/*
 * Declares the hero page as a screen that keeps no hero of its own: it reads the selection each
 * time it draws. Handlers and events mostly change the selection or raise isItemUpdate, and
 * OnFrame turns that into drawing. Other code can open or close the list and turn to a tab.
 */
#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class HeroItemList;
class Image;
class Object;
struct HeroData;
struct HeroShowData;

/// The page of the selected hero: its picture and buttons, four tabs, and a list from which to turn to another.
class KxGameScreen_HeroInfo : public RvController {
 public:
  // The values index listTabMenu.tabButton and are compared with its selectMenu, so their order
  // must be that of the tabs in the layout.
  enum Tab : std::int32_t { Ability, Skill, Awaken, Rune };

  bool GetHeroListPanel() const;
  void OnButton_ListOpen();
  void OnButton_ListClose();
  void SetAwakenTab();  // turns to Selection::selectHeroInfoTab at once

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnTutorialEnter() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroList();
  void FindHeroSkelo();
  void ShowTabs(const HeroShowData& hero);
  void ShowButtons(const HeroShowData& hero);
  void ShowIndicators();
  void ShowList(bool isOpen);
  void MarkSelectedInList();
  Object* SelectedPage() const;
  bool IsLockRefused(const HeroData& hero) const;
  void HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&);
  void CallbackClickItem(const Ptr<HeroShowData>& heroData);

  void OnButton_HeroDrag(std::int32_t moveX);
  void OnButton_HeroLeader();
  void OnButton_HeroLock();
  void OnButtonHeroTalk();
  void OnButton_Info();
  void OnButton_HeroStory();
  void OnButton_HeroSummon();
  void OnButtonHeroCostume();
  void OnClickHeroSkelo();
  void OnButton_Chat();

  TabMenu listTabMenu;
  Ref<Button> buttonHeroStory, buttonHeroLock, buttonHeroLeader, buttonHeroSummon, buttonHeroCostume;
  Ref<Object> UI_ArrowImage, UI_HeroListPanel, UI_HeroButtons, UI_HeroSkeloPanel, heroSkeloBase;
  Ref<Object> UI_GradeIndicator, UI_SkillUpIndicator, UI_AwakenIndicator;
  Ref<Image> heroCardRune_BtnImage1, heroCardRune_BtnImage2;
  Ref<HeroItemList> heroItemList;
  // The first starts true, so the tab shown at the start is checked for a tutorial without being
  // tapped. Both are requests that OnFrame takes and clears.
  bool isTabCheckTutorial = true, isItemUpdate = false;
};
