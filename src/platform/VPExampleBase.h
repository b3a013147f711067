#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/objects/Component.h"
#include "platform/VPEventHandler.h"

class InputField;
class Text;

/// A developer's page that tries each call to the platform's SDK and shows its answer. The layout's buttons name what
/// they do, with a parameter behind a blank where it takes one: click="Run('SetPushAllow true')".
class VPExampleBase : public Component {
 public:
  /// A purchase that the SDK tells of again.
  struct Purchased {
    std::string purchase_id, user_payload, purchase_token, transaction_id, developer_payload, pay_id,
        store_product_type, store_product_id, order_id;
    bool is_already_purchased = false;
    std::int32_t purchased_time = 0;
    void Describe(Fields& f);
  };
  struct Verify {
    Purchased value;
    std::int32_t response_code = 0;
    void Describe(Fields& f);
  };

  void OnCreate() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

  void Run(const std::string& handler);
  /// What was typed goes to the action that asked for it.
  void input_ok();
  void input_cancel();
  void Open();  // the window with the last message
  void Exit();

  std::string message = "null";

 protected:
  using Handler = std::function<void(const std::string& parameter)>;
  std::map<std::string, Handler, std::less<>> handlers;
  /// Writes both answers to the trace log, and those with a text to the page.
  VPEventHandler Shown(std::string success, std::string successText, std::string fail, std::string failText);

 private:
  void Init();
  void AddLogins();
  void AddPurchases();
  void AddOthers();
  void ShowPanel(Object* panel);
  void OnRetryPurchase(const std::string& msg);

  Ref<Object> MainPanel, MemberShipPanel, PurchasePanel, ETCPanel, InputPanel, MessageWindow;
  Ref<InputField> InputParameter;
  Ref<Text> LogResult, MessageText;
  std::string func_name;  // waits for the typed text
};

// The same page for other platforms: they neither start the SDK nor listen to it.

class VPIOSExample final : public VPExampleBase {
 public:
  void OnFirstFrame() override {}
};

class VPWSAExample final : public VPExampleBase {
 public:
  void OnFirstFrame() override;  // adds the ranking of friends in another application
};

class VPAndroidExample final : public VPExampleBase {
 public:
  void OnFirstFrame() override;  // adds the question for permissions
};

class VPWindowsExample final : public VPExampleBase {
 public:
  void OnFirstFrame() override;  // only traces
};
