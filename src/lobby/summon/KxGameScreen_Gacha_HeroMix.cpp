/*
 * Shows the hero that the selected mix group leads to, and the state of the mixes that lead there.
 * Enabling the tab has the tree make its list, and the tree's onDrawn callback then runs
 * DrawResult, which fills in the hero, the mix buttons and the mode. The group is read from
 * Selection::m_SelectHeroMixGroup at each use, so a new choice takes effect at the next drawing.
 * Packet answers about hero locks refresh the buttons without drawing the hero again.
 */
#include "lobby/summon/KxGameScreen_Gacha_HeroMix.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroMixRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/mix/HeroMixTree.h"
#include "items/common/EventLog.h"
#include "net/records/HeroShowData.h"
#include "net/session/Selection.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_Gacha_HeroMix);

using UtilFunction::FindHeroSkelo;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

void KxGameScreen_Gacha_HeroMix::OnCreate() { skillMenu.BindToTooltips(false); }

void KxGameScreen_Gacha_HeroMix::OnEnable() {
  UtilEventManager::checkPacketResponse.Add(this, &KxGameScreen_Gacha_HeroMix::HandleEventManagerCheckPacketResponse);
  // Set before MakeList, so that a drawing finished inside that call already finds its callback.
  m_Tree->onDrawn = [this] { DrawResult(); };
  m_Tree->MakeList();
}

// Takes back the subscription made in OnEnable, and cuts off a hero's voice that would otherwise
// play on after the tab is left.
void KxGameScreen_Gacha_HeroMix::OnDisable() {
  UtilEventManager::checkPacketResponse.RemoveOf(this);
  Sound::StopVoice();
}

void KxGameScreen_Gacha_HeroMix::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                       std::int32_t nResult, const Value::List&) {
  LogHubAnswer(this, packet, nResult);
  // A lock can change which heroes are free to be used up, and so the red dots. nResult isn't
  // looked at: the buttons are counted afresh either way.
  if (packet == PacketProtocol::IC_HeroLock) UpdateIndicator();
}

void KxGameScreen_Gacha_HeroMix::DrawResult() {
  // Place 1 of a group holds the finished hero, in the same mix_material column. If the place or
  // its hero isn't found, the hero drawn earlier stays, while the buttons and the mode are still
  // brought up to date.
  const auto result = DataMain_HeroMix::Instance()->Place(Selection::m_SelectHeroMixGroup, 1);
  if (const auto hero = result ? DataHero_HeroBase::Instance()->GetResource(result->excelData.mix_material) : nullptr) {
    // Must be set before OnClickHeroSkelo, which takes the hero whose voice it plays from this
    // field.
    m_nMakeHeroIndex = hero->excelData.id;
    FindHeroSkelo(m_HeroSkeloBase, m_nMakeHeroIndex);
    OnClickHeroSkelo();
    FindHeroInfo(hero->excelData);
    skillMenu.Show(*HeroDisplay::FromTable(m_nMakeHeroIndex));
  }
  UpdateIndicator();
  ShowMode();
}

void KxGameScreen_Gacha_HeroMix::FindHeroInfo(const stResData_HeroBase& hero) {
  // Hero 1203, for example, has message 40000 + 1203 = 41203.
  constexpr std::int32_t firstMessage = 40000;  // plus the hero
  SetUI_Text(m_HeroName, hero.name);
  SetUI_Text(m_HeroMessage, ResManagerMessage::GetMsg(firstMessage + hero.id));
  HeroDisplay::ShowImage(m_HeroStar, HeroDisplay::Stars(hero.stargrade, false));
  HeroDisplay::ShowImage(m_HeroClass, HeroDisplay::ClassIcon(hero));
  HeroDisplay::ShowImage(m_HeroElement, HeroDisplay::ElementIcon(hero));
}

// Mixes count from 1 and the vectors from 0, hence the slot of i + 1. m_lRedDot has to be at least
// as long as m_lButtonHeroMix, since one index serves both.
void KxGameScreen_Gacha_HeroMix::UpdateIndicator() {
  const std::int32_t group = Selection::m_SelectHeroMixGroup;
  for (std::size_t i = 0; i < m_lButtonHeroMix.size(); ++i) {
    const auto slot = static_cast<std::int32_t>(i) + 1;
    SetUI_ActiveSelf(m_lButtonHeroMix[i], !DataMain_HeroMix::Instance()->MaterialsOf(group, slot).empty());
    // Owned and usable are counted apart. With three of four materials owned, the button is
    // covered; with four owned but one of them not usable, the cover goes and the red dot still
    // stays off.
    SetUI_ActiveSelf(m_lButtonHeroMix[i]->Find("Disable"),
                     HeroMixRules::CountOwned(group, slot) < DataMain_HeroMix::materials);
    SetUI_ActiveSelf(m_lRedDot[i], HeroMixRules::CountUsable(group, slot) == DataMain_HeroMix::materials);
  }
}

void KxGameScreen_Gacha_HeroMix::ShowMode() {
  constexpr std::int32_t aboutTheHero = 21378, toTheRecipe = 21379;
  SetUI_ActiveSelf(m_HeroInfo, isHeroInfoMode);
  for (const Ref<Object>& part : m_HeroHideList) SetUI_ActiveSelf(part, !isHeroInfoMode);
  // The label names the mode that a press leads to, not the one on show.
  SetUI_Text(m_HeroInfoBtnText, ResManagerMessage::GetMsg(isHeroInfoMode ? toTheRecipe : aboutTheHero));
}

void KxGameScreen_Gacha_HeroMix::OnButtonHeroMix(std::int32_t slotNum) {
  Screens::PopUp("KxGamePopup_HeroMix", Value::List{Selection::m_SelectHeroMixGroup, slotNum});
}

void KxGameScreen_Gacha_HeroMix::OnButtonHeroInfo() {
  // The mode is kept while the tab lives, so choosing another group leaves the player in the same
  // view.
  isHeroInfoMode = !isHeroInfoMode;
  Echo::PictureChanges();  // the same button now leads back
  ShowMode();
}

void KxGameScreen_Gacha_HeroMix::OnClickHeroSkelo() { HeroDisplay::PlayLobbyVoice(m_nMakeHeroIndex); }

void KxGameScreen_Gacha_HeroMix::Describe(Fields& f) {
  // m_nMakeHeroIndex isn't listed, as DrawResult works it out from the selected group.
  FIELDS(f, m_Tree, m_lButtonHeroMix, m_lRedDot, m_HeroSkeloBase, m_HeroInfo, m_HeroHideList, m_HeroInfoBtnText,
         m_HeroName, m_HeroMessage, m_HeroStar, m_HeroClass, m_HeroElement, skillMenu, isHeroInfoMode);
  CALLS(f, OnButtonHeroMix, OnButtonHeroInfo, OnClickHeroSkelo);
}
