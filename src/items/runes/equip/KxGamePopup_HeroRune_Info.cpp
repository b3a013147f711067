/*
 * Shows the runes in a hero's slots and the sets they complete, and plays an effect when some were
 * added. SetShowData fills the slots and sets a flag; ShowHeroInfo, run by OnFrame or directly by
 * the owner, redraws and compares with what an earlier drawing remembered. listEffectRune holds
 * the objects to light up and is also the sign that an effect is waiting or playing, so EndEffect
 * has to empty it before another can start.
 */
#include "items/runes/equip/KxGamePopup_HeroRune_Info.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/HeroVoice.h"
#include "cards/rune/RuneTexts.h"
#include "core/log/Trace.h"
#include "data/general/DataVoice_HeroVoice.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/Runes.h"
#include "ui/Presentation.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/SceneHold.h"

using UtilFunction::GetHeroVoiceAudioID;
using UtilFunction::PlayHeroVoice;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUITween_ResetPlay;

REGISTER_COMPONENT(KxGamePopup_HeroRune_Info);

namespace {
/// False: there is none of it left.
bool StrikeOne(std::vector<std::int32_t>& list, std::int32_t value) {
  const auto found = std::ranges::find(list, value);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}
}  // namespace

void KxGamePopup_HeroRune_Info::FindObjects() {
  // Called by SlotData and SetShowData, whichever comes first. Once both lists are equally long it
  // does nothing, so the slot data stay the same objects.
  while (listButtonShowdata.size() < buttonEquipSlot.size()) {
    const auto shown = Make<ItemShowData>();
    // Taken before push_back, while the size is still this card's index. Afterwards the size is
    // the slot's number, counted from 1.
    SlotItemCard& card = *buttonEquipSlot[listButtonShowdata.size()].equipSlot;
    listButtonShowdata.push_back(shown);
    shown->slotSeqNo = static_cast<std::int32_t>(listButtonShowdata.size());
    shown->slotClickHandler = [this](const Ptr<ItemShowData>& tapped) {
      // Looked up at the tap, so the owner may set its handler after the slots are made.
      if (slotClickHandler) slotClickHandler(tapped->slotSeqNo);
    };
    card.SetCardData(shown, true);
    card.SetTooltip(false);
  }
}

Ptr<ItemShowData> KxGamePopup_HeroRune_Info::SlotData(std::int32_t slot) {
  FindObjects();
  return slot >= 1 && slot <= std::ssize(listButtonShowdata) ? listButtonShowdata[static_cast<std::size_t>(slot - 1)]
                                                             : nullptr;
}

void KxGamePopup_HeroRune_Info::SetShowData(const Ptr<HeroShowData>& heroData, bool isInitRuneEffect) {
  FindObjects();
  StopAllRoutines();
  // Puts out what was lit for the former data. A list left filled would keep the checks from
  // starting a new effect.
  EndEffect();
  heroShowData = heroData;
  for (const Ptr<ItemShowData>& slot : listButtonShowdata)
    slot->SetShowData(heroData ? heroData->dRuneDatas->GetData(slot->slotSeqNo) : Ptr<RuneData>());
  // Without a memory the next drawing just records what it finds, so a newly shown hero plays no
  // effect for runes already worn.
  if (isInitRuneEffect) beforeHeroRuneSet = beforeHeroRuneEquip = std::nullopt;
  IsItemUpdate = true;
}

void KxGamePopup_HeroRune_Info::OnFrame() {
  if (IsItemUpdate) ShowHeroInfo();
}

void KxGamePopup_HeroRune_Info::OnDisable() {
  if (heroStoryAudio) heroStoryAudio->Stop();
}

void KxGamePopup_HeroRune_Info::ShowHeroInfo() {
  IsItemUpdate = false;
  if (!heroShowData) return;
  std::vector<std::int32_t> serials;
  for (const Ptr<ItemShowData>& slot : listButtonShowdata) {
    slot->SlotUpdate();
    if (slot->ISN > 0) serials.push_back(slot->ISN);
  }
  // Sets go first: an effect started for them fills listEffectRune, which keeps
  // CheckRuneEquipEffect from starting its own.
  CheckRuneSetEffect(ShowSets());
  CheckRuneEquipEffect(serials);
}

std::vector<std::int32_t> KxGamePopup_HeroRune_Info::ShowSets() {
  const auto& complete = heroShowData->listRuneSet;
  std::vector<std::int32_t> shown;
  for (const ShowRuneSet& row : listSetOptions) {
    // The size of the result is also the index of the next set. With 2 complete sets and 3 rows,
    // rows 0 and 1 are filled and row 2 is hidden; sets beyond the last row are left out. Entry i
    // of the result stands in row i, which CheckRuneSetEffect relies on.
    SetUI_ActiveSelf(row.objSlotRuneSet, shown.size() < complete.size());
    if (shown.size() >= complete.size()) continue;
    const DataItem_Item_SetDataRow& set = *complete[shown.size()];
    shown.push_back(set.excelData.set_index);
    SetUI_ImageEnabled(row.imgSlotRuneSet, RuneSetSprite(shown.back()));
    SetUI_Text(row.textSlotRuneSet, set.strRuneSetName);
    if (bl_ToolTipItem* tooltip = row.imgSlotRuneSet->object->Get<bl_ToolTipItem>())
      tooltip->Set_Text(RuneSetTooltip(shown.back()));
  }
  SetUI_ActiveSelf(noSetText, shown.empty());
  return shown;
}

// --- Effects: one at a time, and that of a set goes before that of a rune

template <class Test>
void KxGamePopup_HeroRune_Info::AddSlotEffects(Test isOfEffect) {
  for (std::size_t i = 0; i < listButtonShowdata.size(); ++i)
    if (listButtonShowdata[i]->itemBaseData && isOfEffect(*listButtonShowdata[i]))
      listEffectRune.push_back(buttonEquipSlot[i].objUifxRune);
}

void KxGamePopup_HeroRune_Info::CheckRuneSetEffect(const std::vector<std::int32_t>& sets) {
  // Returns before the memory is replaced, so a set gained during an effect still counts as new at
  // a later drawing.
  if (!listEffectRune.empty()) return;
  std::optional<std::vector<std::int32_t>> before = std::exchange(beforeHeroRuneSet, sets);
  // Goes on just when the number of sets has grown; one set replaced by another plays nothing.
  if (!before || before->size() >= sets.size()) return;
  for (std::size_t row = 0; row < sets.size(); ++row) {
    // Striking one copy at a time tells repeats apart: with set 3 before and sets 3, 3 now, row 0
    // is known and row 1 is new.
    if (StrikeOne(*before, sets[row])) continue;
    listEffectRune.push_back(listSetOptions[row].objUifxRuneSet2);
    SetUI_ImageEnabled(imgUifxRuneSet1, listSetOptions[row].imgSlotRuneSet->GetSprite());
    AddSlotEffects([&](const ItemShowData& rune) { return rune.itemBaseData->excelData.setIndex == sets[row]; });
  }
  listEffectRune.push_back(objUifxRuneSet1);
  StartEffect(true);
}

void KxGamePopup_HeroRune_Info::CheckRuneEquipEffect(const std::vector<std::int32_t>& serials) {
  // Unlike that of the sets, this memory is replaced even while an effect plays, so runes added
  // meanwhile get none later.
  const std::optional<std::vector<std::int32_t>> before = std::exchange(beforeHeroRuneEquip, serials);
  if (!before || !listEffectRune.empty()) return;
  // A rune moved to another slot has its serial in the old list and stays quiet.
  AddSlotEffects([&](const ItemShowData& rune) { return std::ranges::count(*before, rune.ISN) == 0; });
  if (!listEffectRune.empty()) StartEffect(false);
}

void KxGamePopup_HeroRune_Info::StartEffect(bool isRuneSet) {
  Start(WaitEffectRuneUpgrade(isRuneSet));
  if (effectHandler) effectHandler(isRuneSet);
}

Routine KxGamePopup_HeroRune_Info::WaitEffectRuneUpgrade(bool isRuneSet) {
  Trace(" ---> DebugLoadTime, name={0}, WaitEffectRuneUpgrade() #start, Count={1}", object->Name(),
        listEffectRune.size());
  // Set up before the first wait, so the list is emptied even if the routine ends early.
  const AtEnd ended([this] { EndEffect(); });
  while (SceneHold::IsAnyTaken()) co_await NextFrame();
  // Nothing waits between the test above and this line, so no other routine can take a hold in
  // between. The worn and the preview panel thus play in turn.
  const SceneHold hold(object->Name());
  for (Object* effect : listEffectRune) {
    SetUI_ActiveSelf(effect, true);
    SetUITween_ResetPlay(effect);
  }
  const char* const sound = isRuneSet ? "RUNE_setrune_set" : "RUNE_set";
  Sound::Stop(sound);
  Sound::Play(sound);
  if (isRuneSet && bRuneSetVoiceEnable)
    heroStoryAudio = PlayHeroVoice(GetHeroVoiceAudioID(heroShowData->HeroID, HeroVoiceType::growth));
  co_await Seconds(1);
  Trace(" ---> DebugLoadTime, name={0}, WaitEffectRuneUpgrade() #end", object->Name());
}

void KxGamePopup_HeroRune_Info::EndEffect() {
  // The list is taken out first, so a second call finds nothing to do.
  for (Object* effect : std::exchange(listEffectRune, {})) SetUI_ActiveSelf(effect, false);
}

void KxGamePopup_HeroRune_Info::ShowEquipSlot::Describe(Fields& f) { FIELDS(f, equipSlot, objUifxRune); }

void KxGamePopup_HeroRune_Info::ShowRuneSet::Describe(Fields& f) {
  FIELDS(f, objSlotRuneSet, objUifxRuneSet2, imgSlotRuneSet);
  OPTIONAL_FIELDS(f, textSlotRuneSet);
}

void KxGamePopup_HeroRune_Info::Describe(Fields& f) {
  FIELDS(f, buttonEquipSlot, listSetOptions, objUifxRuneSet1, imgUifxRuneSet1, bRuneSetVoiceEnable);
  OPTIONAL_FIELDS(f, noSetText);
}
