#pragma once

#include <string>
#include <vector>

#include "engine/objects/Scenes.h"
#include "net/EmptyAccount.h"
#include "support/Harness.h"
#include "support/Toasts.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvSceneManager.h"

/// A screen stack that opens nothing, for what only asks the player and goes on with the answer.
class AskedStack : public RvSceneManager {
 public:
  struct Asked {
    std::string scene;
    Value data;
    RvCallBackDelegate closed;
  };
  std::vector<Asked> asked;

  void Screen(const std::string& sceneName, Value data, RvCallBackDelegate, RvCallBackDelegate closed) override {
    asked.push_back({"screen " + sceneName, std::move(data), std::move(closed)});
  }
  void AddScreen(const std::string& sceneName, Value data, bool, RvCallBackDelegate,
                 RvCallBackDelegate closed) override {
    asked.push_back({"add " + sceneName, std::move(data), std::move(closed)});
  }
  void PopUp(const std::string& sceneName, Value data, RvCallBackDelegate, RvCallBackDelegate closed,
             RvController*) override {
    asked.push_back({sceneName, std::move(data), std::move(closed)});
  }
};

/// The client with an empty account and that stack.
class AskedScreens : public Harness {
 public:
  AskedScreens() {
    Scenes::Create("AskedScreens");
    stack = Object::Create("AskedStack")->Add<AskedStack>();
  }

  /// What was asked last, and nothing else since the last call: "KxGamePopup_GetItem", "question TEXT", "notice TEXT",
  /// "price TEXT: 500". Empty: nothing.
  std::string Take() {
    std::string all;
    last_ = {};
    for (const AskedStack::Asked& at : stack->asked) {
      all += (all.empty() ? "" : "; ") + Describe(at);
      last_ = at;
    }
    stack->asked.clear();
    return all;
  }
  void Yes() const {
    const auto dialog = DialogOf(last_.data);
    if (dialog && dialog->_yesHandler) dialog->_yesHandler(*dialog);
  }
  void Close() const {
    if (const RvCallBackDelegate closed = last_.closed) closed(nullptr);
  }
  const Value& Data() const { return last_.data; }
  Ref<AskedStack> stack;

 private:
  /// It comes alone, or first in a list.
  static Ptr<OpTypedPopupData> DialogOf(const Value& data) {
    return (data.IsList() ? data.Items()[0] : data).As<OpTypedPopupData>();
  }
  static std::string Describe(const AskedStack::Asked& asked) {
    if (asked.scene != "OpTypedPopup") return asked.scene;
    const auto dialog = DialogOf(asked.data);
    if (const auto* price = dynamic_cast<const OpTypedPopupPrice*>(dialog.get()))
      return "price " + price->_text1 + ": " + price->_text2;
    const auto& message = dynamic_cast<const OpTypedPopupMsg&>(*dialog);
    return (message._style == OpTypedPopupMsg::PopupStyle::OkCancel ? "notice " : "question ") + message._text;
  }
  EmptyAccount account_;
  AskedStack::Asked last_;
};
