#pragma once

#include <utility>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/objects/Component.h"

/// On the root of every scene that the screen stack opens: reports the scene once all of it has been created. A layout
/// without one gets it when it is loaded; a layout tells its own to name its cameras or to stay unreported.
class RvRoot : public Component {
 public:
  const std::vector<Ref<Camera>>& cameras() const { return m_Cameras; }
  /// How that camera cleared the picture when the scene was created.
  Camera::Clear ClearFlagsOf(const Camera* camera) const;

  bool ComesLast() const override { return true; }
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  bool PreventLoadCallBack = false;
  std::vector<Ref<Camera>> m_Cameras;  // none told: all of the scene
  std::vector<std::pair<Ref<Camera>, Camera::Clear>> AllCameraClearFlags;
};

/// Of the empty scene: reports it, frees its name and goes.
class RvRootAutoDestroy : public RvRoot {
 public:
  void OnCreate() override;
};
