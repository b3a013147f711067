/*
 * A graphic that adds nothing to the UI mesh itself and holds a template with the model that
 * belongs to it.
 */
#include "engine/ModelView.h"

#include "engine/Fields.h"
#include "engine/Object.h"

REGISTER_COMPONENT(ModelView);

void ModelView::SetTemplate(Object* objectTemplate) {
  // The same template again keeps the model; another one destroys it and marks the view dirty.
  if (template_.Get() == objectTemplate) return;
  template_ = objectTemplate;
  Object::Destroy(model_);
  model_ = nullptr;
  SetDirty();
}
void ModelView::Show() { object->SetActive(true); }
void ModelView::Hide(bool releaseCopy) {
  if (releaseCopy) Clear();
  object->SetActive(false);
}
void ModelView::SetTargetOffset(Vec3 offset) { offset_ = offset; }
void ModelView::OnEnable() { Graphic::OnEnable(); }
void ModelView::OnDisable() { Graphic::OnDisable(); }
void ModelView::OnDestroy() {}
void ModelView::Describe(Fields& f) {
  Graphic::Describe(f);
  f("template", template_);
}
void ModelView::BuildMesh(UiMesh&) {}
