/*
 * Holds the one view that the rules report to, or a shared mute one.
 */
#include "battle/model/BattleView.h"

namespace {
BattleView* installedView = nullptr;
}

// A view that another has already replaced must not remove its successor.
BattleView::~BattleView() {
  if (installedView == this) installedView = nullptr;
}

void BattleView::Install() { installedView = this; }

BattleView& View() {
  static BattleView blind;
  return installedView ? *installedView : blind;
}
