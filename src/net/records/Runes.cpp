/*
 * Ties runes and their options to their table rows and puts together the texts that players read
 * about them. Reading from the wire ends in FindBaseData, which sets the row pointers; the texts
 * and the grade depend on these, and code that sets an ID by hand must call it too. Grade, level
 * and prefix are combined anew at each call, so a changed level shows at once.
 */
#include "net/records/Runes.h"

#include <algorithm>

#include "core/log/Log.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Upgrade_Op.h"
#include "data/item/DataItem_Item_Upgrade_SubOp.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"

namespace {
// Both are the first of a run of messages, one per grade: grade 3 has its name in 20168 and its
// format in 20200.
constexpr std::int32_t gradeNames = 20165, gradeFormats = 20197;  // of grade 0; the others follow

/// The text in the looks of a grade.
std::string InGrade(std::int32_t grade, const std::string& text) {
  // An empty text stays empty, so that a missing name doesn't turn into a format around nothing.
  return text.empty() ? text : ResManagerMessage::GetMsg(gradeFormats + grade, text);
}

/// The server and the tables should agree on what the rune does.
void CheckMainOption(const RuneData& rune) {
  // Stays 0 if the option has no row or the level is outside its list. A mismatch is logged and
  // the server's value kept.
  std::int32_t expected = 0;
  const auto option =
      rune.RuneMainOptionID > 0 ? DataItem_Item_Upgrade_Op::Instance()->GetResource(rune.RuneMainOptionID) : nullptr;
  if (option && rune.RuneLevel >= 0 && rune.RuneLevel < option->listLevel.size())
    expected = option->listLevel[rune.RuneLevel];
  if (!option || expected != rune.RuneMainOptionParam)
    UtilFunction::LogWarning(
        Format("*** Error RuneData::FindBaseData() ItemID={0}, RuneMainOptionID={1}, RuneMainOptionParam={2}, "
               "optionValue={3}",
               rune.ItemID, rune.RuneMainOptionID, rune.RuneMainOptionParam, expected));
  if (rune.runeSystemEffect().empty())
    UtilFunction::LogWarning(Format("*** Error RuneData::FindBaseData() ItemID={0}, RuneMainEffectID={1}", rune.ItemID,
                                    rune.RuneMainEffectID));
}
}  // namespace

std::string RuneOptionData::EffectStrID() const {
  // The ID of the effect serves as the message key as well; without a row it is empty, and
  // EffectText then gives no text.
  return itemSubOpData ? itemSubOpData->excelData.sub_option_system_efx : std::string();
}

std::string RuneOptionData::EffectText() const {
  const std::string message = EffectStrID();
  return message.empty() ? message : ResManagerMessage::GetMsg(message, Param, Param2);
}

void RuneOptionData::FindBaseData() {
  // An ID of 0 or less clears the row, so that an emptied slot doesn't keep the text of its former
  // option.
  itemSubOpData = OptionID > 0 ? DataItem_Item_Upgrade_SubOp::Instance()->GetResource(OptionID) : nullptr;
}

void RuneOptionData::fields(Wire& w) {
  w(OptionSlot)(OptionID)(Param)(Param2)(AmplifyValue);
  if (w.IsReading()) FindBaseData();
}

std::int32_t RuneData::runeGrade() const {
  // Every three levels raise the grade: level 7 gives 2 and level 12 gives 4. Level 15 would give
  // 5, hence the clamp. An item of rarity 3 at level 7 has grade 3.
  const std::int32_t ofLevel = std::clamp(RuneLevel / 3, 0, 4);
  return itemBaseData ? std::max(ofLevel, itemBaseData->excelData.rarity) : ofLevel;
}

std::string RuneData::runeSystemEffect() const {
  const auto effect = RuneMainEffectID > 0 ? DataMain_SystemEffect::Instance()->GetResource(RuneMainEffectID) : nullptr;
  // Needs the item's row as well as the effect's, so a rune of an unknown item has no effect text.
  return effect && itemBaseData ? effect->excelData.system_effect : std::string();
}

std::string RuneData::runeMainEffectText() const {
  const std::string effect = runeSystemEffect();
  return effect.empty() ? effect : ResManagerMessage::GetMsg(effect, RuneMainOptionParam);
}

std::string RuneData::runePrefixEffectText() const {
  // Level 0 shows no number. The blank after it parts it from the prefix or, without one, from the
  // item's name.
  std::string text = RuneLevel > 0 ? Format("+{0} ", RuneLevel) : "";
  if (const auto& prefix = sRuneSubOptionData->itemSubOpData) {
    text += ResManagerMessage::GetMsg(prefix->excelData.prefix_name_index);
    // Japanese is written without blanks between words, so the name follows the prefix directly.
    if (NetworkModule::UserData::sOptionData->Language != OptionData::Japanese) text += ' ';
  }
  return text;
}

std::string RuneData::runeGradeText() const {
  const std::int32_t grade = runeGrade();
  return InGrade(grade, ResManagerMessage::GetMsg(gradeNames + grade));
}

std::string RuneData::runeItemNameText() const {
  return InGrade(runeGrade(), itemBaseData ? itemBaseData->excelData.name : "");
}

std::string RuneData::runeNameText() const {
  // Level and prefix are put inside the format of the grade, so that the whole name has the same
  // look.
  return InGrade(runeGrade(), runePrefixEffectText() + (itemBaseData ? itemBaseData->excelData.name : ""));
}

void RuneData::FindBaseData() {
  itemBaseData = DataItem_Item::Instance()->GetResource(ItemID);
  // The check comes after the row was found, since runeSystemEffect is empty without it and would
  // raise a false warning.
  if (itemBaseData && UtilFunction::IsDebugLog) CheckMainOption(*this);
}

void RuneData::fields(Wire& w) {
  w(ISN)(ItemID)(RuneSlot)(RuneLevel)(RuneRarity)(RuneMainEffectID)(RuneMainOptionID)(RuneMainOptionParam);
  // The options find their own rows while they are read; FindBaseData below cares for the item
  // alone.
  w(RuneMainOptionParam2)(RuneLock)(RuneConvertSlot)(sRuneSubOptionData)(dRuneOptionDatas);
  if (w.IsReading()) FindBaseData();
}

std::int32_t RuneUpgradeMileageDatas::GetBonusMileage(std::int32_t key) const {
  const Ptr<RuneUpgradeMileageData> rune = GetData(key);
  // A rune without a record counts as 0.
  return rune ? rune->Mileage : 0;
}

void RuneUpgradeMileageData::fields(Wire& w) { w(ISN)(Mileage); }
