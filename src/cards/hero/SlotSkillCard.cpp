/*
 * Draws one skill record onto a card and passes clicks to the owner's handler. SetCardData takes
 * the record and raises its isUpdateSlot flag; OnLateFrame finds the flag and calls
 * UpdateCardData, which clears it and fills the widgets. Flag, cooldown, turns, selection and
 * disabling live in the record and not in the card, so without a record the setters do nothing and
 * the getters return 0 or false. FindObjects has to run before the panel or the tooltip is used,
 * so SetCardData, OnEnable and SetTooltip call it first. The tooltip's text is built in
 * SetCardData, apart from the drawing.
 */
#include "cards/hero/SlotSkillCard.h"

#include <algorithm>

#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"

REGISTER_COMPONENT(SlotSkillCard);

using namespace UtilFunction;

// An ID of 0 or below skips the table and leaves skillData null. UpdateCardData shows such a
// record as an empty place, though the record itself exists.
SkillShowData::SkillShowData(std::int32_t SkillID, bool Lock)
    : SkillShowData(SkillID, Lock, SkillID > 0 ? DataHero_SkillBase::Instance()->GetResource(SkillID) : nullptr) {}
SkillShowData::SkillShowData(std::int32_t SkillID, bool Lock, Ptr<const DataHero_SkillBaseRow> SkillData)
    : skillIndex(SkillID), bLock(Lock), skillData(std::move(SkillData)) {}

void SlotSkillCard::FindObjects() {
  // SetCardData may come before OnEnable or after it; whichever is first does the search, and the
  // others return here.
  if (isFindObjects) return;
  isFindObjects = true;
  if (!cardPanel) cardPanel = FindChildByName(object, "Card_Panel");
  if (!cardPanel) cardPanel = object;
  // Binds the click only if the layout has bound none, so a layout that names OnClickSlotCard
  // itself does not get it twice for one press.
  if (Button* button = skillCard.cardButton; button && button->onClick.LayoutCount() == 0)
    button->onClick.Add(this, &SlotSkillCard::OnClickSlotCard);
  ShowEmpty(true);
  tooltipItem = FindChildByComponent<bl_ToolTipItem>(object);
  if (tooltipItem)
    tooltipItem->tooltipEventHandler = [self = Ref<SlotSkillCard>(this)](bool isShow) {
      // The tooltip item keeps this function, so it holds a Ref that can be tested instead of a
      // bare pointer to the card.
      if (self) self->OnTooltipEvent(isShow);
    };
}

void SlotSkillCard::OnEnable() {
  FindObjects();
  RequestUpdate();
}
void SlotSkillCard::OnLateFrame() {
  if (skillShowData && skillShowData->isUpdateSlot) UpdateCardData();
}

void SlotSkillCard::SetCardData(const Ptr<SkillShowData>& data, bool ischeckshow) {
  FindObjects();
  skillShowData = data;
  if (data) {
    RequestUpdate();
    // With false the record's slotCard stays as it was, so a second card can show the record
    // without taking it from the first.
    if (ischeckshow) data->slotCard = this;
  } else {
    // Without a record there is no flag to raise, so the empty place is drawn now.
    ShowEmpty(true);
  }
  // FindSkillBuff only appends, so the effects of the last skill have to go before UpdateTooltip
  // collects the new ones.
  listSkillBuff.clear();
  if (tooltipItem) UpdateTooltip();
}

// --- Drawing

void SlotSkillCard::ShowEmpty(bool isEmpty) {
  // A card without a panel of its own would hide itself, and with it the empty place.
  if (cardPanel.Get() != object) SetActiveObject(cardPanel.Get(), !isEmpty);
  SetActiveObject(emptySlotBG.Get(), isEmpty);
}

void SlotSkillCard::UpdateCardData() {
  // Cleared before the drawing, so that a request made meanwhile, by slotChoiceHandler for one, is
  // kept for the next OnLateFrame.
  if (skillShowData) skillShowData->isUpdateSlot = false;
  const bool isEmpty = !skillShowData || !skillShowData->skillData;
  ShowEmpty(isEmpty);
  if (isEmpty) return;
  SkillShowData& show = *skillShowData;
  const stResData_SkillBase& skill = show.skillData->excelData;
  const SkillCardRow& card = skillCard;

  SetUI_Text(card.cardLevel, Format("{0}/{1}", skill.skill_lv, skill.skill_maxlv));
  SetUI_ImageEnabled(card.cardIcon, ResManager::GetResSprite(skill.icon));
  // A leader skill gets the leader mark instead of the passive one: is_passive 1 with leaderskill
  // 1 turns on bgLeader and turns off cardPassive.
  SetActiveObject(card.cardPassive.Get(), skill.is_passive != 0 && skill.leaderskill < 1);
  SetActiveObject(card.bgLevel.Get(), isShowLevel);
  SetActiveObject(card.bgLeader.Get(), skill.leaderskill > 0);
  // With a handler set, its answer overwrites the stored selection at each draw. A value given to
  // isSelect lasts only without one.
  if (slotChoiceHandler) show._isselect = slotChoiceHandler(skillShowData);
  SetActiveObject(card.cardSelect.Get(), show._isselect);
  ShowCooltime();
  ShowRemainTurn();
  SetActiveObject(card.cardDisable.Get(), show._iscarddisable);
  SetActiveObject(card.cardLockPanel.Get(), show.bLock);
  // Rest waits until the cooldown is gone: state -1 with cooltime 0.2 shows the slider, and
  // cardRest only once cooltime is exactly 0.
  SetActiveObject(card.cardRest.Get(), show.cooltime == 0 && show.bossRaidSkillState == -1);
  SetActiveObject(card.cardHeadup.Get(), show.bossRaidSkillState == 1);
}

void SlotSkillCard::ShowCooltime() {
  SetUI_Slider(skillCard.sliderCooltime, skillShowData->cooltime);
  SetActiveObject(skillCard.sliderCooltime.Get(), skillShowData->cooltime > 0);
}
void SlotSkillCard::ShowRemainTurn() {
  if (!skillCard.bgRemainTurn) return;
  SetUI_Text(skillCard.textRemainTurn, std::to_string(skillShowData->remainTurn));
  SetActiveObject(skillCard.bgRemainTurn.Get(), skillShowData->remainTurn > 0);
}

void SlotSkillCard::RequestUpdate() {
  if (skillShowData) skillShowData->isUpdateSlot = true;
}

// --- States

float SlotSkillCard::SliderCooltime() const { return skillShowData ? skillShowData->cooltime : 0; }
// Touches the slider alone and raises no flag, so a cooldown that moves often does not redraw the
// whole card.
void SlotSkillCard::SliderCooltime(float cooltime) {
  if (!skillShowData) return;
  skillShowData->cooltime = cooltime;
  ShowCooltime();
}
std::int32_t SlotSkillCard::RemainTurn() const { return skillShowData ? skillShowData->remainTurn : 0; }
void SlotSkillCard::RemainTurn(std::int32_t turns) {
  if (!skillShowData) return;
  skillShowData->remainTurn = turns;
  ShowRemainTurn();
}
bool SlotSkillCard::isCardDisable() const { return skillShowData && skillShowData->_iscarddisable; }
void SlotSkillCard::isCardDisable(bool disable) {
  // Setting the same value again raises no flag, so a caller may repeat it without causing a
  // redraw.
  if (!skillShowData || skillShowData->_iscarddisable == disable) return;
  skillShowData->_iscarddisable = disable;
  RequestUpdate();
}
bool SlotSkillCard::isSelect() const { return skillShowData && skillShowData->_isselect; }
void SlotSkillCard::isSelect(bool select) {
  if (!skillShowData || skillShowData->_isselect == select) return;
  skillShowData->_isselect = select;
  RequestUpdate();
}
std::int32_t SlotSkillCard::BossRaidSkillState() const { return skillShowData ? skillShowData->bossRaidSkillState : 0; }
void SlotSkillCard::BossRaidSkillState(std::int32_t state) {
  // Raises no flag; the new state waits for a draw that something else asks for.
  if (skillShowData) skillShowData->bossRaidSkillState = state;
}

void SlotSkillCard::OnClickSlotCard() {
  if (!skillCard.cardButton || !skillShowData || !slotClickHandler || isCardDisable()) return;
  Sound::Play("CLICK_skill");
  // Called through a copy, because the handler may assign slotClickHandler anew, which would
  // destroy the function while it runs.
  const SlotClickHandler clicked = slotClickHandler;
  clicked(skillShowData);
}

// --- The tooltip

void SlotSkillCard::SetTooltip(bool isEnable) {
  FindObjects();
  if (tooltipItem) tooltipItem->SetEnabled(isEnable);
}
bool SlotSkillCard::IsShowTooltip() const { return tooltipItem && tooltipItem->IsShowToolTip(); }
void SlotSkillCard::OnTooltipEvent(bool) { RequestUpdate(); }
void SlotSkillCard::PointerUpdate_SlotSkill() {
  if (tooltipItem) RequestUpdate();
}

// Needs tooltipItem, which SetCardData tests before the call. Without a row the text stays empty
// and so replaces what the tooltip said about the skill before.
void SlotSkillCard::UpdateTooltip() {
  constexpr std::int32_t nameAndText = 20323, cooldown = 20324;
  std::string text;
  Sprite* icon = nullptr;
  if (const auto row = skillShowData ? skillShowData->skillData : nullptr) {
    const stResData_SkillBase& skill = row->excelData;
    const bool isPassive = skill.is_passive == 1, isAttack = skill.skill_type == 0 || skill.skill_type == 2,
               isHelp = skill.skill_type == 1 || skill.skill_type == 3;
    if (!skill.skillname.empty()) {
      std::string name = skill.skillname;
      // Types 0 and 2 count as attack, 1 and 3 as help. An active skill of type 2 gets bg_skill_a
      // and a name in #ff5050; a passive one, or another type, keeps the plain name and no icon.
      if (!isPassive && (isAttack || isHelp)) {
        icon = ResManager::GetResSprite(isAttack ? "bg_skill_a" : "bg_skill_d");
        name = Format("<color={0}>{1}</color>", isAttack ? "#ff5050" : "#64c8ff", name);
      }
      text = ResManagerMessage::GetMsg(nameAndText, name, skill.skilldesc);
    }
    if (skill.skill_cool > 0) text += "\n" + ResManagerMessage::GetMsg(cooldown, skill.skill_cool);
    FindSkillBuff(*row);
  }
  if (tooltipItem->Get_Text() != text)
    tooltipItem->Set_Text(text, icon, std::vector<Value>(listSkillBuff.begin(), listSkillBuff.end()));
}

void SlotSkillCard::FindSkillBuff(const DataHero_SkillBaseRow& skill) {
  DataMain_SystemEffect& effects = *DataMain_SystemEffect::Instance();
  for (const stCheckSystemEffect& check : skill.listSystemEffect) {
    const stSystemEffect& given = *check.sSystemEffect;
    DataMain_SystemEffect::Row effect;
    // For a passive skill SystemEffectValue1 is tried as the key first. If that finds no row, or
    // the skill is not passive, SystemEffectID decides.
    if (skill.excelData.is_passive > 0) effect = effects.GetResource(given.SystemEffectValue1);
    if (!effect) effect = effects.GetResource(given.SystemEffectID);
    if (!effect || effect->excelData.buff_efx_image.empty()) continue;
    // Checks that lead to the effects 5, 5 and 9 list 5 and 9, in the order they were first met.
    if (std::ranges::none_of(listSkillBuff,
                             [&](const auto& other) { return other->excelData.index == effect->excelData.index; }))
      listSkillBuff.push_back(effect);
  }
}

void SlotSkillCard::SkillCardRow::Describe(Fields& f) {
  FIELDS(f, cardButton, cardIcon);
  OPTIONAL_FIELDS(f, cardName, cardLevel, cardSelect, bgLevel, bgLeader, cardPassive, sliderCooltime, bgRemainTurn,
                  textRemainTurn, cardDisable, cardLockPanel, LockbgLeader, cardRest, cardHeadup, prefabPassive);
}
void SlotSkillCard::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, cardPanel, emptySlotBG);
  FIELDS(f, skillCard, isShowLevel);
  CALLS(f, OnClickSlotCard);
}
