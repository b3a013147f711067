#pragma once

#include "engine/objects/Component.h"

/// Hides a panel while its object is far above or below what the main camera sees.
class FastScrollView : public Component {
 public:
  void OnCreate() override { OnFrame(); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
};
