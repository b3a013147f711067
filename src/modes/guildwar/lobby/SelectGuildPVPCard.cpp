/*
 * Draws one guild member as a card in the war row. SetCardData and SetRecommendSlot just change
 * the data and raise IsUpdateSlot; OnLateFrame then draws once, however many changes the frame
 * brought. A card without data is hidden and passes no clicks on, while a filled one hands its
 * data to slotClickHandler.
 */
#include "modes/guildwar/lobby/SelectGuildPVPCard.h"

#include <utility>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/guild/DataGuild_Guild_War_Grade.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Slider, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SelectGuildPVPCard);

namespace {
struct WarCardLook {
  Color name;
  const char* plate;
};
// Brings channels from 0 to 255 into the range 0 to 1, so 255 becomes 1 and 116 about 0.45; the
// colour is opaque.
constexpr Color OfBytes(float red, float green, float blue) { return {red / 255, green / 255, blue / 255, 1}; }
constexpr WarCardLook deadLook{OfBytes(65, 65, 65), "war_slot_name_dead"},
    enemyLook{OfBytes(245, 74, 106), "war_slot_name_enemy"}, ownLook{OfBytes(239, 220, 167), "war_slot_name_me"},
    allyLook{OfBytes(116, 172, 255), "war_slot_name_ally"};

/// Grades go by hundreds.
const char* FrameOfPower(std::int32_t power) {
  constexpr const char* frames[] = {"war_slot_bronze", "war_slot_silver", "war_slot_gold", "war_slot_crystal",
                                    "war_slot_master"};
  const auto grade = DataGuild_Guild_War_Grade::Instance()->GetResourceByGuildPower(power);
  // An index of 300 gives 3 and so the third frame, gold. A missing grade, an index below 100 or
  // one of 600 and more falls back to the first frame, bronze.
  const std::int32_t metal = grade ? grade->excelData.guildwar_grade_index / 100 : 0;
  return frames[metal >= 1 && metal <= std::ssize(frames) ? metal - 1 : 0];
}
}  // namespace

void SelectGuildPVPCard::Describe(Fields& f) {
  FIELDS(f, warSlotImg, warSlotDead, warSlotLock, slotMeImg, recommendText, slotLevelImg, heroIcon, hpGaugeImage,
         warSlotName, heroName, heroLv, powerSlider, hpSlider);
  CALLS(f, OnClickSlotCard);
}

void SelectGuildPVPCard::SetCardData(const Ptr<SelectGuildWorldShowData>& showData) {
  slotShowData = showData;
  IsUpdateSlot = true;
}

// Needs a card that already has data, as it writes into it. A later SetCardData replaces that data
// and the mark with it.
void SelectGuildPVPCard::SetRecommendSlot() { slotShowData->isWarSlotRecoomend = IsUpdateSlot = true; }

void SelectGuildPVPCard::OnClickSlotCard() {
  if (slotShowData && slotClickHandler) slotClickHandler(*slotShowData);
}

void SelectGuildPVPCard::OnLateFrame() {
  if (std::exchange(IsUpdateSlot, false)) UpdateCardData();
}

void SelectGuildPVPCard::UpdateCardData() {
  constexpr float fullPower = 132, fullHealth = 100;
  SetUI_ActiveSelf(warSlotImg, slotShowData != nullptr);
  // The rest keeps its old content, which does not show while warSlotImg is off.
  if (!slotShowData) return;
  const SelectGuildWorldShowData& member = *slotShowData;
  // A gauge below 1 counts as dead. The player's own card is looked for on the allied side only.
  const bool isDead = member.nAllTotalHPGauge < 1, isEnemy = member.warSlotType != GuildWar::Allies,
             isMe = !isEnemy && member.nCSN == UserData::sCharacterData->CSN;
  // The order decides: death outranks the side, so a dead enemy and the player's own dead card
  // look the same.
  const WarCardLook& look = isDead ? deadLook : isEnemy ? enemyLook : isMe ? ownLook : allyLook;
  const auto leader = DataHero_HeroBase::Instance()->GetResource(member.nLeaderHeroIndex);
  SetUI_Text(heroLv, Format("Lv.{0}", DataMain_PlayerLv::Instance()->GetPlayerExpLevel(member.nMainExp)));
  SetUI_Text(heroName, ResManagerMessage::GetMsg(WarText::placeAndName, member.warSlotNumber, member.sUserName));
  heroName->SetColor(look.name);
  SetUI_ImageEnabled(warSlotName, ResManager::GetResSprite(look.plate));
  SetUI_ImageEnabled(heroIcon, leader ? ResManager::GetResSprite(leader->excelData.heroIcon) : nullptr);
  SetUI_ImageEnabled(slotLevelImg, ResManager::GetResSprite(FrameOfPower(member.nTotalPower)));
  // White has to be set explicitly, because the card is reused and may still carry the grey of a
  // dead member.
  for (Image* image : {heroIcon.Get(), slotLevelImg.Get()}) image->SetColor(isDead ? deadLook.name : Colors::white);
  // Both sliders take a fraction: a power of 66 gives 0.5 of 132, and a gauge of 45 gives 0.45.
  SetUI_Slider(powerSlider, static_cast<float>(member.nTotalPower) / fullPower);
  SetUI_Slider(hpSlider, static_cast<float>(member.nAllTotalHPGauge) / fullHealth);
  SetUI_ImageEnabled(hpGaugeImage, ResManager::GetResSprite(isEnemy ? "war_gage_slot_enemy" : "war_gage_slot_ally"));
  SetUI_ActiveSelf(warSlotDead, isDead);
  // Compared at the moment of drawing, so the lock shows the state as of the last redraw.
  SetUI_ActiveSelf(warSlotLock, GetNowGmTimeSecond() < member.nLastOtherAttackerBattleTime);
  SetUI_ActiveSelf(slotMeImg, isMe);
  SetUI_ActiveSelf(recommendText, member.isWarSlotRecoomend);
}
