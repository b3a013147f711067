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
  /// How much of the screen a picture has changed, 0 to 1.
  static void NoteChange(float share);

  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  int most = 30;
};
