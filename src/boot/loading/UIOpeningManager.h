#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class ClipPlayer;

/// A film of its own over the screen, with dots that run while it loads. Made from its layout when missing.
class UIOpeningManager : public Component {
 public:
  static UIOpeningManager* Instance();
  static void Clear();  // uncalled

  void StartAni();
  void EndAni();  // uncalled
  void ShowLoading(bool show);
  bool IsFinished() const { return _IsFinished; }
  bool IsStarted() const { return _IsStarted; }  // uncalled

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> _camera, _aniPrefab, _loadingText, _aniObj;
  Ref<ClipPlayer> _ani;
  std::string _aniName = "IntroScreen";
  std::vector<Ref<Object>> _dotList;
  bool _IsFinished = false, _IsStarted = false;
  float _elapsed = 0, playedFor_ = 0;
  int _dotCount = 3;
};

/// Stands in scenes that show the opening; nothing asks it for anything.
class KX_Opening_Animation : public Component {
 public:
  void FindObjects() { isFindObjects = true; }
  void OnFirstFrame() override { FindObjects(); }
  void Describe(Fields& f) override;

 private:
  Ref<class Animator> uifx_Opening;
  bool isFindObjects = false;
};
