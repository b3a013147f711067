#pragma once

#include "engine/base/Math.h"

class Object;

/// The rectangle of a UI element as it is stored; Object tells it in all its other forms.
struct UiRect {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vec2 anchored;  // of the pivot, from the anchors' reference point
  Vec2 sizeDelta{100, 100};
  float z = 0;
  Rect lastArea{0, 0, -1, -1};  // told to OnRectChanged last

  Vec2 size{100, 100};     // now; kept up to date by every write here and above
  Vec2 ownSize{100, 100};  // what the element wants: the last size that no group and no fitter gave it
  struct Progress {
    bool telling = false;  // its OnRectChanged hooks run
    bool queued = false;   // waits to be laid out
    bool awaited = false;  // some of its children may not know their size yet
    Progress() = default;
    Progress(const Progress&) {}  // is nothing that a copied element takes over
    Progress& operator=(const Progress&) { return *this; }
  } now;

  Rect Area() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
};

enum class Axis { Horizontal, Vertical };

/// What the layout does with rectangles, beyond what everybody may do.
struct Placement {
  static UiRect* RectOf(const Object* object);  // null: no UI element
  /// Counted from the left or upper edge of the parent.
  static void PlaceInGroup(Object* object, Axis axis, float start, float size);
  /// About the pivot, whatever the anchors.
  static void FitTo(Object* object, Axis axis, float size);
  /// Whether one of the two calls above is resizing this very element: it is laid out next, so it needs no mark.
  static bool IsBeingPlaced(const Object* object);
  /// Runs OnRectChanged on all active elements from here down that have not heard of their size yet.
  static void TellSizes(Object* object);
  struct Work;
};
