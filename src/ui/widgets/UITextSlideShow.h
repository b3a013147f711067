#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// Moves a line that is longer than its window to the left until its end shows, again and again. The text stands in the
/// window and has its pivot on its own left edge.
class UITextSlideShow : public Component {
 public:
  void Init(const std::string& text);
  void PlaySlideShow();
  void StopSlideShow() { sliding_.Stop(); }
  void ShowObjectInfo() const;  // uncalled
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine Slide();
  Ref<Image> m_mask;
  Ref<Text> m_text;
  float m_preDelay = 2, m_postDelay = 2, m_speed = 15, m_maskLength = 100, m_textLength = 60;
  Vec3 m_textBeginPos;
  bool m_reserveSlide = false;
  RoutineHandle sliding_;
};
