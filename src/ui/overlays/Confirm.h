#pragma once

#include <functional>
#include <string>

struct OpTypedPopupData;

namespace Dialogs {
/// For a button of the common dialog: closes it, then acts. Only once, for a dialog can be tapped while it closes.
std::function<void(OpTypedPopupData&)> CloseThenOnce(std::function<void()> then);
/// Like AskYesNo, but it closes with either answer, and takes only the first.
void Confirm(const std::string& text, std::function<void()> yes, std::function<void()> no = {});
}  // namespace Dialogs
