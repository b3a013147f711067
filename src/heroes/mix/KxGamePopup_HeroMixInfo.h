#pragma once

#include "ui/stack/RvController.h"

class HeroMixTree;

/// The recipes, only to be looked at. Payload: the group to begin with.
class KxGamePopup_HeroMixInfo : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnButtonClose();
  void Describe(Fields& f) override;

 private:
  Ref<HeroMixTree> m_Tree;
};
