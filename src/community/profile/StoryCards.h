#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"

class Image;
class Text;

/// Stands for the opening film where an area or a stage is asked for.
inline constexpr std::int32_t m_OpeningID = 100;

/// An area whose story can be seen again, or the opening.
class SlotStoryAreaCard : public Component {
 public:
  void SetCardData(std::int32_t id, bool isLock);
  void OnButton();
  void Describe(Fields& f) override;

  std::function<void(std::int32_t AreaID, Object* highlight)> m_ClickHandler;
  Ref<Object> m_SelectCardBG;  // its owner shows it

 private:
  Ref<Object> m_CardPanel, m_LockPanel, AreaIcon;
  Ref<Text> AreaNumText, AreaNameText, AreaNameText_D;
  std::int32_t m_AreaID = 0;
};

/// The scene before or after a stage, with those who speak in it.
class SlotStorySelectCard : public Component {
 public:
  /// In the order in which they appear.
  static std::vector<std::int32_t> SpeakersOf(std::int32_t scene);

  void SetCardData(std::int32_t StageID, bool isEnding, bool isLock);
  void OnButtonStory();
  void Describe(Fields& f) override;

  std::function<void(std::int32_t StageID, bool isEnding)> m_ClickHandler;

 private:
  void ShowSpeakers(std::int32_t scene);

  Ref<Object> m_CardPanel, m_HeroPanel, m_LockPanel;
  Ref<Image> m_HeroIcon;
  Ref<Text> m_TitleText, m_TitleText_D;
  std::int32_t m_StageID = 0;
  bool m_isEnding = false;
};
