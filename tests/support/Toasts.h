#pragma once

#include <string>

#include "engine/widgets/Text.h"
#include "ui/overlays/NoticeLine.h"

/// What the toast says, which is then hidden; empty when none shows.
inline std::string TakeToast() {
  UIToastMsg* toast = UIToastMsg::Existing();
  if (!toast || !toast->IsShowingToolTip()) return {};
  const std::string text = toast->object->Find<Text>()->GetText();
  toast->HideTooltip();
  return text;
}
