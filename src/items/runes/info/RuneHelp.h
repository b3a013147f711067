#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Toggle;

/// What the sets of runes give, and how runes work. Its layout does it all.
class KxGamePopup_RuneInfo_Ability : public RvController {
 public:
  void OnCreate() override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 private:
  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<Object>> tabPage;
};

/// What the rune packs of the shop are.
class KxGamePopup_RunePackDesc : public RvController {
 public:
  void OnCreate() override;
  void Describe(Fields& f) override;

  void OnButtonRuneSet();
  void OnButtonRuneProb();
  void OnButtonClose() { CloseThis(); }

 private:
  Ref<Object> m_RuneProbButton;
};
