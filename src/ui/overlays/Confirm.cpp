#include "ui/overlays/Confirm.h"

#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"

void Dialogs::Confirm(const std::string& text, std::function<void()> yes, std::function<void()> no) {
  const auto closing = [](std::function<void()> answer) {
    return [answer = std::move(answer)] {
      OpTypedPopupData::ClosePopup();
      if (answer) answer();
    };
  };
  Dialogs::AskYesNo(text, closing(std::move(yes)), closing(std::move(no)));
}
