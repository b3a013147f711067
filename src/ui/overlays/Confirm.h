#pragma once

#include <functional>
#include <string>

namespace Dialogs {
/// Like AskYesNo, but it closes with either answer.
void Confirm(const std::string& text, std::function<void()> yes, std::function<void()> no = {});
}  // namespace Dialogs
