/*
 * Shows a hero's name and chance beside an element icon, whose sprite name is built from the
 * number: 3 loads "i_pro_3".
 */
#include "lobby/summon/SlotGachaRateInfoCard.h"

#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotGachaRateInfoCard);

using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

void SlotGachaRateInfoCard::SetCardData(std::int32_t elenemt, const std::string& name, float rate) {
  SetUI_ImageEnabled(Element, ResManager::GetResSprite(Format("i_pro_{0}", elenemt)));
  SetUI_Text(NameText, name);
  // The rate must already be in percent, as nothing is scaled here; 0.125 reads "0.1250%".
  SetUI_Text(RateText, Format("{0:0.0000}%", rate));
}

void SlotGachaRateInfoCard::Describe(Fields& f) { FIELDS(f, Element, NameText, RateText); }
