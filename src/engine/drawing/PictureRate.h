#pragma once

#include "engine/objects/Component.h"

/// While one is shown, a window without a graphics card gets at most so many pictures a second; the frames run as often
/// as ever. For screens behind which the game is busy and on which little moves. Everywhere, fewer
/// pictures are enough while only small things breathe.
class PictureRate : public Component {
 public:
  /// Whether the frame that has just run is to be drawn.
  static bool IsPictureDue();
  /// The same for what lies behind a popup's shade, and breathes there.
  static bool IsPictureDueBehindShade();
  /// How much of the screen the picture that is being drawn changes, 0 to 1.
  static void NoteChange(float share);
  /// Whether the last picture is so young that a new one isn't worth it where all that moves only breathes.
  static bool IsTooSoonForBreath();

  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  int most = 30;
};
