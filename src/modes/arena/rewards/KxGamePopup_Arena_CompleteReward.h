#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/versus/HeldPopup.h"

class InvenItemList;
class Text;

/// The things that a reward may turn out to be. The payload: the key of a grade of the arena, of a stage of the guild's
/// dungeon or of a grade of a raid; which of them it is, as a kind of item list; for raids their type.
class KxGamePopup_Arena_CompleteReward : public HeldPopup {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  /// False: the tables don't know the key.
  bool Prepare(std::int32_t key, std::int32_t raidType);
  void ShowTexts(const std::string& title, const std::string& description);

  Ref<InvenItemList> invenItemList;
  Ref<Text> m_TitleText, m_DescText;
};
