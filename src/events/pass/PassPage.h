#pragma once

#include "core/UtilEventManager.h"
#include "ui/lists/TabPageBase.h"

class Button;
class Text;
struct EventQuest;

/// A tab's page of the season pass: drawn when it is shown, and after the answers that concern it.
class PassPage : public TabPageBase {
 public:
  void OnEnable() override;
  void OnDisable() override;

 protected:
  /// A quest that is no card, but a reward with a button.
  struct SingleReward {
    Ref<Text> AmountText;
    Ref<Button> ReceiveButton;
    Ref<Object> RedDot;
    void Show(const EventQuest& quest) const;
    void Describe(Fields& f);
  };
  virtual void MakeList() = 0;
  virtual bool Concerns(UtilEventManager::Packet packet) const;  // a quest's reward
};
