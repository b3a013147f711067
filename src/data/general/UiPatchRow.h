#pragma once

#include <cstdint>
#include <string>

/// A change that the design data makes to an object of a screen, so that it needs no new build.
struct UiPatchRow {
  enum class ePatchType : std::int32_t {
    SetActive = 0,
    Position = 1,
    Text = 2,
    TextLocal = 3,
    LocalPosition = 11,
    LocalScale = 12,
    FontSize = 21,
    FontMinSize = 22,
    FontMaxSize = 23,
    FontBestFit = 24,
    UIPosition = 31,
    UIPivot = 32,
    UIAnchorMin = 33,
    UIAnchorMax = 34,
    ImageSource = 41,
    ImageNativeSize = 42,
    GraphicColor = 51
  };
  std::string obejctPath;  // below the controller's object, "a/b/c"
  float delay = 0;         // seconds until the object is looked up
  float interval = 0;      // between two applications; 0: every frame
  float duration = 0;      // 0: as long as the screen stays open, below 0: never
  std::int32_t nPatchType = 0;
  std::string param;
};
