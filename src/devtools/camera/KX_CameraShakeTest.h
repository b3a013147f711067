#pragma once

#include <vector>
#include "engine/objects/Component.h"
#include "ui/effects/KX_CameraShakeInstance.h"

class Text;

/// An editor for the camera's shakes. Shift and Control shake too.
class KX_CameraShakeTest : public Component {
 public:
  void OnButtonKeep();  // starts a lasting shake, or lets the kept one go
  void OnButtonFadeOut();
  void OnButtonFadeIn();
  void OnButtonShake();
  void OnButtonReload();
  void OnModValues(bool isOn) { modValues = isOn; }
  void OnShowList(bool isOn) { showList = isOn; }
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowKept();
  void ShowList();

  Vec3 posInf{1, 1, 0}, rotInf{1, 1, 1};
  float magn = 1, rough = 10, fadeIn = 0, fadeOut = 0.5f;
  bool modValues = false, showList = false;
  Ptr<KX_CameraShaker::KX_CameraShakeInstance> shake;
  float Magnitude = 1, Roughness = 10, FadeOutTime = 0.5f;  // of the Shift key's shake
  bool UstInstance = true;                                  // Control shakes

  std::vector<Ref<Object>> sliderRows;  // of the ten values above, in their order
  Ref<Object> keptPanel, listPanel;
  Ref<Text> keepText, listText;
};
