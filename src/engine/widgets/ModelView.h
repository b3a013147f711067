#pragma once

#include "engine/widgets/Graphic.h"

/// Shows a copy of an object template inside the UI. Without a template it shows nothing.
class ModelView : public Graphic {
 public:
  Object* Template() const { return template_; }
  void SetTemplate(Object* objectTemplate);  // the same one again changes nothing
  void Clear() { SetTemplate(nullptr); }
  void Show();
  void Hide(bool releaseCopy = true);  // the template is remembered
  Vec3 TargetOffset() const { return offset_; }
  void SetTargetOffset(Vec3 offset);
  /// The copy that is drawn, to play a motion on; null before the first showing.
  Object* Model() const { return model_; }

  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void OnFieldsSet() override;
  ~ModelView() override;
  void Describe(Fields& f) override;

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  friend class SceneRenderer;
  void MakeModel();
  Ref<Object> template_, model_;
  Vec3 offset_;
  struct ModelTarget* target_ = nullptr;
};
