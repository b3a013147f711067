#pragma once

#include "engine/objects/Component.h"

class Text;

/// The heroes of one turn of the spirit summon.
class SlotSpiritGachaInfoCard : public Component {
 public:
  /// `nNum`: 0 is the turn that runs, 1 the next, 2 the one after it.
  void SetCardData(std::int32_t nID, std::int32_t nOrder, std::int32_t nNum);
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_TitleText, m_RemainText;
  Ref<Object> m_RemainPanel, m_Content, m_SlotHeroCard;
};
