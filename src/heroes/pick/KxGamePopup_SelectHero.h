#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/pick/HeroCardsPopup.h"

class Button;
class Fields;
class Text;
struct InventoryData;

/// Heroes to pick one from, or only to look at. The payload is a list: the title, the description, a list of HeroData,
/// and a callback that gets the picked HSN and closes the popup; without one, a tap opens the hero's details.
class KxGamePopup_SelectHero : public HeroCardsPopup {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void DrawContent(const Value& heroes);
  void OnButtonOK();

  Ref<Text> m_TitleText, m_DescText;
  Ref<Button> m_OkButton, m_CancelButton;
  Value m_CallbackHandler;
};

/// The heroes that a ticket can bring; the picked one is taken. The payload is the ticket's InventoryData.
class KxGamePopup_GetSelectHero : public HeroCardsPopup {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void OnButtonOK();

  Ptr<InventoryData> m_sInventoryData;
};
