/*
 * Wraps a dialog's callbacks so that the first answer closes the popup and then acts, and later
 * ones do nothing. Confirm() shares one flag between yes and no, so only one of them can act.
 */
#include "ui/overlays/Confirm.h"

#include <memory>
#include <utility>

#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"

namespace {
std::function<void()> ClosingAnswer(std::function<void()> then, std::shared_ptr<bool> isAnswered) {
  return [then = std::move(then), isAnswered = std::move(isAnswered)] {
    // Marked before the popup closes, so that an answer arriving during the closing is dropped
    // too.
    if (std::exchange(*isAnswered, true)) return;
    const auto act = then;  // closing may let go of the dialog's callbacks
    OpTypedPopupData::ClosePopup();
    if (act) act();
  };
}
}  // namespace

std::function<void(OpTypedPopupData&)> Dialogs::CloseThenOnce(std::function<void()> then) {
  // The flag begins as false, since make_shared<bool>() zeroes its value.
  return [answer = ClosingAnswer(std::move(then), std::make_shared<bool>())](OpTypedPopupData&) { answer(); };
}

void Dialogs::Confirm(const std::string& text, std::function<void()> yes, std::function<void()> no) {
  const auto isAnswered = std::make_shared<bool>();
  AskYesNo(text, ClosingAnswer(std::move(yes), isAnswered), ClosingAnswer(std::move(no), isAnswered));
}
