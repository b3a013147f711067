/*
 * Turns the rows of an empowerment group into cards. OfGroup makes the PowerShowData, Fill clones
 * a pattern card for each of them, and SetCardData binds data to a card and draws the card and its
 * tooltip. The state lives in the shared data, not in the widgets: turns and cooldown are drawn as
 * soon as they are set, while a changed isCardDisable or OnEnable raises isUpdateSlot, and
 * OnLateFrame then redraws.
 */
#include "cards/stage/SlotPowerCard.h"

#include <set>

#include "cards/stage/StageMessage.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Empower.h"
#include "data/stage/DataStage_Empower_Group.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"

REGISTER_COMPONENT(SlotPowerCard);

// An index of 0 or less skips the lookup and leaves skillData null, which a card shows as an empty
// place.
PowerShowData::PowerShowData(std::int32_t index)
    : skillIndex(index), skillData(index > 0 ? DataStage_Empower::Instance()->GetResource(index) : nullptr) {}

void SlotPowerCard::SkillCardRow::Describe(Fields& f) {
  FIELDS(f, cardButton, cardIcon, cardName, cardLevel);
  f.optional("cardDesc", cardDesc).optional("sliderCooltime", sliderCooltime).optional("cardDisable", cardDisable);
  f.optional("bgRemainTurn", bgRemainTurn).optional("textRemainTurn", textRemainTurn);
}

void SlotPowerCard::Describe(Fields& f) {
  FIELDS(f, cardPanel, emptySlotBG, skillCard);
  f.optional("tooltipItem", tooltipItem);
  CALLS(f, OnClickSlotCard);
}

std::vector<Ptr<PowerShowData>> SlotPowerCard::OfGroup(std::int32_t group) {
  constexpr std::int32_t levels = 100;
  std::vector<Ptr<PowerShowData>> powers;
  for (const auto& [index, row] : DataStage_Empower_Group::Instance()->GetMultiKeyEnumerator(group))
    if (row->excelData.empower_index > 0) powers.push_back(Make<PowerShowData>(row->excelData.empower_index));
  // The level is the last two digits of the index: 1205 gives 5, and 1200 gives 0, which hides the
  // level.
  if (!powers.empty()) powers[0]->skillLevel = powers[0]->skillIndex % levels;
  return powers;
}

void SlotPowerCard::Fill(Object* panel, const SlotPowerCard& pattern, const std::vector<Ptr<PowerShowData>>& powers,
                         std::int32_t owner, std::int32_t floorKey) {
  // Old cards go first, so a second call replaces the list instead of lengthening it.
  panel->DestroyChildren();
  for (std::size_t i = 0; i < powers.size(); ++i) {
    Object* const card = UtilFunction::AddChild(panel, pattern.object);
    card->SetName(Format("slotPowerCard_{0}_{1}_{2}", i, owner, floorKey));
    // False keeps the data from pointing back to this card through slotCard.
    card->Get<SlotPowerCard>()->SetCardData(powers[i], false);
    card->SetActive(true);
  }
}

void SlotPowerCard::SetCardData(const Ptr<PowerShowData>& data, bool ischeckshow) {
  skillShowData = data;
  if (data && ischeckshow) data->slotCard = this;
  UpdateCardData();
  UpdateTooltip();
}

void SlotPowerCard::UpdateTooltip() {
  if (!tooltipItem) return;
  SetTooltip(!skillCard.cardDesc);
  const auto power = skillShowData ? skillShowData->skillData : nullptr;
  if (!power || power->excelData.name.empty()) return tooltipItem->Set_Text("");
  std::vector<Value> effects;
  std::set<std::int32_t> listed;
  for (const auto& action : power->listSystemEffect) {
    // SystemEffectValue1 is tried as the key first and SystemEffectID after it. An effect without
    // an image is skipped, and the set lets one that several actions share into the list once.
    auto effect = DataMain_SystemEffect::Instance()->GetResource(action.sSystemEffect->SystemEffectValue1);
    if (!effect) effect = DataMain_SystemEffect::Instance()->GetResource(action.sSystemEffect->SystemEffectID);
    if (effect && !effect->excelData.buff_efx_image.empty() && listed.insert(effect->excelData.index).second)
      effects.emplace_back(effect);
  }
  tooltipItem->Set_Text(
      ResManagerMessage::GetMsg(StageMessage::nameAndText, power->excelData.name, power->excelData.desc), nullptr,
      std::move(effects));
}

void SlotPowerCard::RequestUpdate() {
  // The flag gathers several requests in a frame into one redraw.
  if (skillShowData) skillShowData->isUpdateSlot = true;
}

void SlotPowerCard::OnLateFrame() {
  if (skillShowData && skillShowData->isUpdateSlot) UpdateCardData();
}

void SlotPowerCard::UpdateCardData() {
  // Cleared before the early return, or an empty card would be redrawn on each late frame.
  if (skillShowData) skillShowData->isUpdateSlot = false;
  const auto power = skillShowData ? skillShowData->skillData : nullptr;
  UtilFunction::SetUI_ActiveSelf(emptySlotBG, !power);
  UtilFunction::SetUI_ActiveSelf(cardPanel, power != nullptr);
  if (!power) return;
  UtilFunction::SetUI_ImageEnabled(skillCard.cardIcon, ResManager::GetResSprite(power->excelData.icon));
  UtilFunction::SetUI_ActiveSelf(skillCard.cardLevel, skillShowData->skillLevel > 0);
  UtilFunction::SetUI_Text(skillCard.cardLevel,
                           ResManagerMessage::GetMsg(StageMessage::levelAndName, skillShowData->skillLevel, ""));
  UtilFunction::SetUI_Text(skillCard.cardName, power->excelData.name);
  UtilFunction::SetUI_Text(skillCard.cardDesc, power->excelData.desc);
  // Writes the stored values back unchanged, to let the setters draw them and hide what is at 0.
  SliderCooltime(SliderCooltime());
  RemainTurn(RemainTurn());
  UtilFunction::SetUI_ActiveSelf(skillCard.cardDisable, isCardDisable());
}

void SlotPowerCard::SliderCooltime(float cooltime) {
  // Kept in the data, so that a later UpdateCardData draws the same value.
  if (skillShowData) skillShowData->cooltime = cooltime;
  UtilFunction::SetUI_Slider(skillCard.sliderCooltime, cooltime);
  UtilFunction::SetUI_ActiveSelf(skillCard.sliderCooltime, cooltime > 0);
}

void SlotPowerCard::RemainTurn(std::int32_t turns) {
  if (skillShowData) skillShowData->remainTurn = turns;
  UtilFunction::SetUI_Text(skillCard.textRemainTurn, std::to_string(turns));
  UtilFunction::SetUI_ActiveSelf(skillCard.bgRemainTurn, turns > 0);
}

void SlotPowerCard::isCardDisable(bool disable) {
  // The exchange returns the old state, so setting the same one again requests no redraw.
  if (skillShowData && std::exchange(skillShowData->iscarddisable, disable) != disable) RequestUpdate();
}

void SlotPowerCard::SetTooltip(bool isEnable) {
  if (tooltipItem) tooltipItem->SetEnabled(isEnable);
}

bool SlotPowerCard::IsShowTooltip() const { return tooltipItem && tooltipItem->IsShowToolTip(); }

void SlotPowerCard::OnClickSlotCard() {
  // Without data or a handler, or while disabled, a click does nothing, not even play the sound.
  if (!skillShowData || !slotClickHandler || isCardDisable()) return;
  Sound::Play("CLICK_skill");
  slotClickHandler(skillShowData);
}
