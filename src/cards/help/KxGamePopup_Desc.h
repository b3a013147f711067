#pragma once

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class ScrollView;
class Text;

/// A long text of help. Payload, a list: its title and the text.
class KxGamePopup_Desc : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose() { CloseThis(); }

 private:
  Ref<ScrollView> m_ScrollRect;
  Ref<Text> m_TitleText, m_DescText;
};
