/*
 * Switches the cameras of a new scene to clearing depth only, remembers their former modes and
 * reports the root to RvApplication; the auto-destroying kind then frees the name and destroys the
 * root.
 */
#include "ui/stack/RvRoot.h"

#include "core/log/Log.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/stack/RvApplication.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(RvRoot);
REGISTER_COMPONENT(RvRootAutoDestroy);

void RvRoot::OnCreate() {
  if (PreventLoadCallBack || !RvSceneManager::Instance()) return;
  if (m_Cameras.empty())
    for (Camera* camera : object->FindAll<Camera>()) m_Cameras.push_back(camera);
  for (const Ref<Camera>& camera : m_Cameras) {
    if (!camera) continue;
    AllCameraClearFlags.emplace_back(camera, camera->ClearMode());
    camera->SetClearMode(Camera::Clear::Depth);
  }
  RvApplication::OnLoaded(object);
}

Camera::Clear RvRoot::ClearFlagsOf(const Camera* camera) const {
  for (const auto& [known, mode] : AllCameraClearFlags)
    if (known == camera) return mode;
  // A camera that was not recorded at creation answers with its present mode.
  return camera->ClearMode();
}

void RvRoot::Describe(Fields& f) {
  FIELDS(f, PreventLoadCallBack);
  OPTIONAL_FIELDS(f, m_Cameras);
}

void RvRootAutoDestroy::OnCreate() {
  UtilFunction::LogTrace(this);
  RvRoot::OnCreate();
  // Must follow the report above, which is what the name is released from.
  if (RvSceneManager::Instance()) RvApplication::OnUnloaded(object);
  Object::Destroy(object);
}
