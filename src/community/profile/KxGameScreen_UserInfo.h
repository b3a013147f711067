/*
 * Declares the screen with two tabs, one for account figures and one for story replay. The
 * selected tab and area are kept in fields that the build methods read, so a handler sets the
 * field first and then redraws. The opening film has its own state, a routine handle and a flag,
 * which have to change together.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/objects/Routine.h"
#include "ui/stack/RvController.h"

class Animator;
class Image;
class ProfileProgress;
class Slider;
class SlotHeroCard;
class SlotStoryAreaCard;
class SlotStorySelectCard;
class Text;
class Toggle;

/// The player's own profile, and the story so far to be seen again.
class KxGameScreen_UserInfo : public RvController {
 public:
  void OnTab0() { OnTab(information); }
  void OnTab1() { OnTab(story); }
  void OnButtonMoreInfo();
  void OnSkipButton();

  void OnEnable() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  // The values are also the positions of the toggles in m_TabMenu.
  enum Tab : std::size_t { information, story };
  static constexpr std::int32_t firstStoryArea = 101;

  void OnTab(Tab tab);
  void ShowTab();
  void MakeList();

  void MakeStoryPanel();
  void AddAreaCard(std::int32_t AreaID, bool isLock);
  void MakeStorySelectList();
  void OnButtonStoryAreaCard(std::int32_t AreaID, Object* highlight);
  // Static because it needs nothing from the screen, so the cards can hold it without a captured
  // pointer.
  static void OnButtonStorySelectCard(std::int32_t StageID, bool isEnding);

  void Open_Openning();
  void PlayOpening(const std::string& music);
  Routine WaitEffectOpening();
  void EndOpening();

  std::vector<Ref<Toggle>> m_TabMenu;
  Ref<Object> m_UserInfoPanel, m_StoryPanel;
  Tab m_SelectTabMenu = information;

  Ref<SlotHeroCard> m_SlotHeroCard;
  Ref<ProfileProgress> m_Progress;
  Ref<Text> m_UserNameText, m_GuildNameText, m_HeroCollectValueText, m_HeroCountValueText, m_TotalLoginValueText,
      m_LikeValueText, m_SkillLvValueText, m_TowerValueText, m_ArenaValueText;
  Ref<Image> m_GuildEmblemImage;
  Ref<Slider> m_HeroCollectGauge;

  // m_sSelectAreaBG belongs to the card of the chosen area and is replaced whenever the area cards
  // are rebuilt.
  Ref<Object> m_StoryAreaPanel, m_StorySelectPanel, m_sSelectAreaBG;
  Ref<SlotStoryAreaCard> m_SlotStoryAreaCardPanel;
  Ref<SlotStorySelectCard> m_SlotStorySelectCardPanel;
  // Has a value from the start, so the scene list is filled before any area is clicked.
  std::int32_t m_SelectStoryAreaID = firstStoryArea;

  Ref<Animator> m_UIFX_Opening;
  Ref<Object> m_SkipButton;
  RoutineHandle m_OpenningRoutine;
  bool isOpeningShown = false;
};
