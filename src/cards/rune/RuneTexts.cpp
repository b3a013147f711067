/*
 * Builds the texts, the sprite and the card model for runes and their sets. The set texts look the
 * row up by its index and give an empty string if there is none.
 */
#include "cards/rune/RuneTexts.h"

#include "cards/item/ItemShowData.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "net/records/Runes.h"

std::string RuneSetEffectText(std::int32_t setIndex) {
  constexpr std::int32_t piecesAndEffect = 20181;
  const auto set = DataItem_Item_SetData::Instance()->GetResource(setIndex);
  return set ? ResManagerMessage::GetMsg(piecesAndEffect, set->excelData.set_piece_required, set->strRuneSetDesc) : "";
}

std::string RuneSetTooltip(std::int32_t setIndex) {
  constexpr std::int32_t nameAndEffect = 20322;
  const auto set = DataItem_Item_SetData::Instance()->GetResource(setIndex);
  return set ? ResManagerMessage::GetMsg(nameAndEffect, set->strRuneSetName, set->excelData.set_piece_required,
                                         set->strRuneSetDesc)
             : "";
}

Sprite* RuneSetSprite(std::int32_t setIndex) {
  return ResManager::GetResSprite(Format("i_rune_text_{0}_{1}", setIndex, 1));
}

Ptr<ItemShowData> RuneShowData(const Ptr<RuneData>& rune) {
  const auto shown = Make<ItemShowData>();
  shown->SetShowData(rune);
  return shown;
}

// The last space counts, so "Attack Speed +5%" gives "Attack Speed" and " +5%", with the space
// kept in the value. Without a space the last plus sign splits, and without either the whole text
// is the name.
std::pair<std::string, std::string> SplitOptionText(const std::string& text) {
  std::size_t split = text.rfind(' ');
  if (split == std::string::npos) split = text.rfind('+');
  if (split == std::string::npos) return {text, ""};
  return {text.substr(0, split), text.substr(split)};
}

// AmplifyValue has no unit of its own: 3 becomes "3%" if the option's text ends with a percent
// sign, else "3".
std::string AmplifyAmountText(const RuneOptionData& option) {
  return Format(option.EffectText().ends_with('%') ? "{0}%" : "{0}", option.AmplifyValue);
}
