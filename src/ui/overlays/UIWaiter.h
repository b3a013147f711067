#pragma once

#include "engine/widgets/Pointer.h"
#include "ui/overlays/Overlay.h"

class ClipPlayer;
class Image;
class Text;

/// Takes all touches while the client waits for the game server. Unseen at first: only a longer wait shows a spinner.
/// Shows and hides are not counted; what nobody hides goes by itself.
///
/// A button with tag="EndsSeries" is heard all the same: it keeps the next request of a series from leaving.
class UIWaiter : public Overlay<UIWaiter>, public FiltersHits {
 public:
  /// The description names who waits, for the log.
  void ShowWaiter(bool showOrNot, const std::string& snDesc, const std::string& showText = {});
  bool IsShowingWaiter() const;
  bool IsHit(Vec2 screenPoint) const override;

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine DrawLoading();
  Routine WaitDisable();
  void SetAlpha(float spinner, float background);
  Ref<Object> _screen;
  Ref<ClipPlayer> _ani;
  Ref<Text> _text;
  Ref<Image> _AniImage, _BGImage;
  std::string _sceneDesc;
  mutable bool isLookingBelow_ = false;
  float max_delayTime = 10.5f, _lastTime = 0;
  RoutineHandle coDrawLoading, coWaitDisable;
};
