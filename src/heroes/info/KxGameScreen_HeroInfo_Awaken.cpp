/*
 * Shows what awakening would bring the selected hero and what it costs, and carries it out.
 * ShowInfoSkill settles whether the hero can still awaken and stores the price in dataAwakenMat,
 * on which the list of materials and the button both depend. The button notes the present stats in
 * dataBeforeAwaken and sends the request. When the answer comes, the response handler asks for a
 * redraw and opens the result with the new hero beside the old stats.
 */
#include "heroes/info/KxGameScreen_HeroInfo_Awaken.h"

#include <cstdint>

#include "battle/model/InstantHero.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/Shortcuts.h"
#include "cards/rules/Silver.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Awaken.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Hero.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_HeroInfo_Awaken);

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear, UtilFunction::DestroyChild, UtilFunction::LogTrace,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

void KxGameScreen_HeroInfo_Awaken::Describe(Fields& f) {
  FIELDS(f, UpPanel_before, UpPanel_after, Awaken_Panel, awakenSkill, Awaken_ListItem, prefab_SlotItem, uiIndicator,
         textAfter, awakenSkillName, sliverCostText, slotSkillCard, heroPos0, heroPos1, heroPos2, Awaken_Button);
  CALLS(f, OnButton_Awaken, OnButton_AwakenDungeon, OnAwakenResourceClick);
}

void KxGameScreen_HeroInfo_Awaken::OnEnable() {
  HeroTabPage::OnEnable();
  // The base class listens for changes of heroes and inventory; answers from the server are
  // followed here in addition, and OnDisable must undo both.
  UtilEventManager::checkPacketResponse.Add(this, &KxGameScreen_HeroInfo_Awaken::HandleEventManagerCheckPacketResponse);
}

void KxGameScreen_HeroInfo_Awaken::OnDisable() {
  HeroTabPage::OnDisable();
  UtilEventManager::checkPacketResponse.RemoveOf(this);
  for (const HeroModelStage* stage : {&heroPos0, &heroPos1, &heroPos2}) stage->SetShown(false);
}

void KxGameScreen_HeroInfo_Awaken::ShowInfoSkill() {
  constexpr std::int32_t hasAwakened = 20383, cannotAwaken = 20384;
  LogTrace(this);
  const Ptr<HeroShowData> hero = Selection::selectHero;
  // 0 stands for a hero that has no awakening, and also for no hero or no table row. With a
  // highest of 1, an Awaken of 0 shows the panel with the price, and an Awaken of 1 the one for
  // afterwards, whose text then tells that it is done.
  const std::int32_t highest = hero && hero->heroBaseData ? hero->heroBaseData->excelData.awaken : 0;
  const bool canAwaken = hero && hero->Awaken < highest;
  SetUI_ActiveSelf(UpPanel_before, canAwaken);
  SetUI_ActiveSelf(Awaken_Panel, canAwaken);
  SetUI_ActiveSelf(UpPanel_after, !canAwaken);
  SetUI_Text(textAfter, ResManagerMessage::GetMsg(highest != 0 ? hasAwakened : cannotAwaken));
  // Null means that there is nothing to pay for; ShowMaterials and OnButton_Awaken both stop at
  // it, so a former hero's price can't linger.
  dataAwakenMat =
      canAwaken ? DataMain_Awaken::Instance()->GetResource(hero->heroBaseData->excelData.awaken_id) : nullptr;
  // Has to come after dataAwakenMat is set. It is false without a price, which is also what keeps
  // the indicator below from touching a missing hero.
  const bool hasAll = ShowMaterials();
  SetUI_ButtonInteractable(Awaken_Button, hasAll, true);
  SetUI_ActiveSelf(uiIndicator, hasAll && hero->GetPassibleAwaken() > 0);
  if (!hero || !hero->heroBaseData) return heroPos2.Clear();
  ShowAwakenSkill(*hero, highest != 0);
  ShowModels(*hero, canAwaken, highest >= 1);
}

void KxGameScreen_HeroInfo_Awaken::ShowAwakenSkill(const HeroShowData& hero, bool hasAwakening) {
  constexpr std::int32_t newSkill = 21806, noNewSkill = 20070;
  Ptr<const DataHero_SkillBaseRow> gained;
  // The first skill marked as gained by awakening is taken and later ones are passed over. A hero
  // without an awakening gets none, even if a skill of its is marked.
  for (const std::int32_t id : hero.SkillID)
    if (const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
        hasAwakening && !gained && skill && skill->excelData.awakenskill > 0)
      gained = skill;
  SetUI_ActiveSelf(awakenSkill, gained != nullptr);
  if (gained) slotSkillCard->SetCardData(Make<SkillShowData>(gained->excelData.id, false, gained), false);
  SetUI_Text(awakenSkillName, gained && !gained->excelData.skillname.empty()
                                  ? ResManagerMessage::GetMsg(newSkill, gained->excelData.skillname)
                                  : ResManagerMessage::GetMsg(noNewSkill));
}

void KxGameScreen_HeroInfo_Awaken::ShowModels(const HeroShowData& hero, bool canAwaken, bool hasAwakening) const {
  const auto show = [&](const HeroModelStage& stage, bool isAwakenedModel, bool hasAwakenedStars) {
    stage.Show(hero.heroBaseData->excelData, isAwakenedModel);
    stage.ShowStars(hero.StarGrade, hasAwakenedStars);
  };
  // A hero with nothing left to gain stands alone at heroPos2: in awakened form if it has an
  // awakening, in ordinary form if not. Otherwise two stand side by side, heroPos0 as it is now
  // and heroPos1 as it would become, with the same StarGrade but awakened stars.
  if (!canAwaken) return show(heroPos2, hasAwakening, hero.Awaken >= 1);
  show(heroPos0, false, false);
  show(heroPos1, true, true);
}

bool KxGameScreen_HeroInfo_Awaken::ShowMaterials() {
  constexpr std::int32_t enough = 20385, tooFew = 20386;
  // The old cells go even when there is no price; otherwise materials of the former hero would
  // stay, and each redraw would add to them.
  DestroyChild(Awaken_ListItem);
  if (!dataAwakenMat) return false;
  bool hasAll = true;
  for (const stAwakenMat& needed : dataAwakenMat->listMat) {
    // With 3 in hand and 5 needed, the cell is drawn inactive with the text for too few, and
    // hasAll turns false for good. The loop still goes on, so that every material is listed.
    const std::int32_t have = InventoryDatas::GetAmountByItemID(needed.material);
    const auto item = Make<ItemShowData>(DataItem_Item::Instance()->GetResource(needed.material));
    item->isInactive = have < needed.material_count;
    hasAll &= !item->isInactive;
    Object* const cell = HeroScreens::AddShown(Awaken_ListItem, prefab_SlotItem);
    cell->Find<SlotItemCard>()->SetCardData(item, false);
    SetUI_Text(cell->Find<Text>("countText"),
               ResManagerMessage::GetMsg(item->isInactive ? tooFew : enough, have, needed.material_count));
  }
  SetUI_TextNumber(sliverCostText, dataAwakenMat->awaken_silvercost);
  return hasAll;
}

void KxGameScreen_HeroInfo_Awaken::OnButton_Awaken() {
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN());
  // The price is the one found when the tab was last drawn, so the button does nothing before
  // that.
  if (!hero || !dataAwakenMat || hero->Awaken >= 1) return;
  // Silver is tested at the tap alone: the button's look depends on the materials.
  if (!Silver::Check(dataAwakenMat->awaken_silvercost)) return;
  // Without a network manager there is nobody to answer, so the hero is changed here and the event
  // raised directly.
  if (!NetworkManager::Instance()) {
    hero->Awaken = 1;
    return Net::Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  }
  // The stats are worked out before the request goes out, since afterwards the record may already
  // hold the awakened hero and there would be nothing to compare with.
  InstantHero stats;
  stats.SetInstantHero(Selection::selectHero, false, nullptr, nullptr, nullptr);
  dataBeforeAwaken =
      Make<GetBeforeAwakenData>(GetBeforeAwakenData{stats.GetBasicHP(), stats.GetBasicAtk(), stats.GetBasicDef()});
  Net::SendPacket_HeroAwaken(hero->HSN, HeroDisplay::IsLeader(hero->HSN) ? 1 : 0);
}

void KxGameScreen_HeroInfo_Awaken::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                         std::int32_t result,
                                                                         const Value::List& listParams) {
  if (result != 0) return;
  // Stands before the test of the packet's kind, so each successful answer leads to a redraw,
  // whatever it was about.
  isItemUpdate = true;
  if (packet != PacketProtocol::IC_AwakenHero || listParams.empty()) return;
  // The hero is looked up anew by the number in the answer, not taken from the selection, which
  // may have moved on while the request was under way.
  if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(listParams[0].Int()))
    Screens::PopUp("KxGamePopup_HeroInfo_AwakenResult", Value::List{Make<HeroShowData>(hero), dataBeforeAwaken});
}

void KxGameScreen_HeroInfo_Awaken::OnButton_AwakenDungeon() {
  constexpr std::int32_t awakenDungeons = 40000;
  const auto area = DataStage_AreaBase::Instance()->GetResource(awakenDungeons);
  // An area that isn't in the table counts as having no stage before it, and 0 is passed on.
  if (!CheckGame_StageClear(area ? area->excelData.prev_stage : 0, 1)) return;
  // This page is closed before the move, and so isn't left beneath the list of dungeons. The area
  // number looked up above also tells that list where to go.
  Screens::CheckSceneClose("KxGameScreen_HeroInfo");
  Net::MoveShortcut("KxGameScreen_DungeonList", awakenDungeons);
}

void KxGameScreen_HeroInfo_Awaken::OnAwakenResourceClick() { Screens::PopUp("KxGamePopup_AwakenResourceList"); }
