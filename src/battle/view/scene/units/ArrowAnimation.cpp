/*
 * Lines the arrows up m_Space apart at the start and then moves each by one unit a frame, letting
 * an arrow that has passed the last one's starting place begin again at 0.
 */
#include <vector>

#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

/// A row of arrows in the UI that creeps to the right, without end.
class ArrowAnimation : public Component {
 public:
  void OnCreate() override {
    for (std::size_t i = 0; i < m_Arrows.size(); ++i) {
      m_Width = static_cast<float>(i) * m_Space;
      SetX(*m_Arrows[i], m_Width);
    }
  }
  void OnFrame() override {
    for (const Ref<Image>& arrow : m_Arrows) {
      const float x = arrow->object->LocalPosition().x;
      // With three arrows 10 apart m_Width is 20, so an arrow goes on to 21 and then back to 0.
      SetX(*arrow, x > m_Width ? 0 : x + 1);
    }
  }
  void Describe(Fields& f) override { FIELDS(f, m_Space, m_Arrows); }

 private:
  static void SetX(Image& arrow, float x) {
    const Vec3 at = arrow.object->LocalPosition();
    arrow.object->SetLocalPosition({x, at.y, at.z});
  }
  float m_Space = 0, m_Width = 0;
  std::vector<Ref<Image>> m_Arrows;
};

REGISTER_COMPONENT(ArrowAnimation);
