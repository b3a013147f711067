/*
 * Draws a copy of an object template into a picture and shows that picture as one quad in the UI.
 * MakeModel creates the copy when the view is enabled or gets a template, SceneRenderer knows the
 * view while it is enabled, and BuildMesh sizes the target and uses its picture. The view owns
 * both the copy and the target.
 */
#include "engine/widgets/ModelView.h"

#include "engine/drawing/ModelTarget.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"

REGISTER_COMPONENT(ModelView);

ModelView::~ModelView() { delete target_; }

void ModelView::SetTemplate(Object* objectTemplate) {
  if (template_.Get() == objectTemplate) return;
  template_ = objectTemplate;
  Object::Destroy(model_);
  // Must be empty before MakeModel, which does nothing while a model is set.
  model_ = nullptr;
  if (ActiveAndEnabled()) MakeModel();
  SetDirty();
}

void ModelView::MakeModel() {
  static bool isMaking = false;  // a model has no views that show models: one could show what it stands in, for ever
  if (model_ || !template_ || isMaking) return;
  isMaking = true;
  // Far from everything else, and a root of its own: the view's scale and the scene's end don't reach it.
  Object* model = Object::Copy(template_);
  model->SetPosition({0, -10000, 0});
  model->SetLayer(ModelTarget::layer, true);
  model->KeepAcrossLoads();
  // Activated while isMaking is still set, so views inside the copy that are enabled by this make
  // no models of their own.
  model->SetActive(true);
  isMaking = false;
  model_ = model;
  if (target_) target_->Forget();
}

void ModelView::Show() {
  object->SetActive(true);
  SetEnabled(true);
}

void ModelView::Hide(bool releaseCopy) {
  if (releaseCopy) {
    // Without the release the copy stays and is only switched off by OnDisable; after it, the next
    // OnEnable makes a new one from the remembered template.
    Object::Destroy(model_);
    model_ = nullptr;
  }
  object->SetActive(false);
}

void ModelView::SetTargetOffset(Vec3 offset) { offset_ = offset; }

void ModelView::OnEnable() {
  Graphic::OnEnable();
  SceneRenderer::Add(this);
  if (model_)
    model_->SetActive(true);
  else
    MakeModel();
}

void ModelView::OnDisable() {
  Graphic::OnDisable();
  SceneRenderer::Remove(this);
  if (model_) model_->SetActive(false);
}

// The copy is a root that outlives scene loads, so nothing above it would take it along.
void ModelView::OnDestroy() { Object::Destroy(model_); }

void ModelView::OnFieldsSet() {
  Graphic::OnFieldsSet();
  if (ActiveAndEnabled()) MakeModel();
}

void ModelView::Describe(Fields& f) {
  Graphic::Describe(f);
  f.optional("template", template_)("offset", offset_);
}

void ModelView::BuildMesh(UiMesh& mesh) {
  if (!model_) return;
  if (!target_) target_ = new ModelTarget;
  const Canvas* canvas = Canvas::Above(object);
  const Rect area = object->Area();
  const float scale = canvas ? canvas->ScaleFactor() : 1;
  // Sized in screen pixels and rounded up: 50.3 units at scale 1.5 are 75.45, so 76 pixels.
  target_->SetSize(CeilToInt(area.width * scale), CeilToInt(area.height * scale));
  mesh.Use(target_->picture);
  mesh.Quad(area, {0, 0, 1, 1}, GetColor());
}
