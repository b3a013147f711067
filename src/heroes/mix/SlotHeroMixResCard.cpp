/*
 * Shows one owned hero as a candidate material and decides what a tap on him does. SetCardData
 * stores his HSN, the place and the needed star grade, and UpdateCardData draws from them. The
 * record is looked up by HSN at each draw and tap, so a changed lock shows once UpdateCardData
 * runs again. A tap hands a usable hero to m_ClickHandler, shows a toast with the reason against
 * him, or offers to toggle his lock.
 */
#include "heroes/mix/SlotHeroMixResCard.h"

#include <algorithm>
#include <ranges>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/Account.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotHeroMixResCard);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

namespace {
/// The message that tells why he can't be given away; 0: only his lock is in the way.
std::int32_t WhyNoMaterial(const HeroData& hero) {
  constexpr std::int32_t leads = 20668, isOnMission = 21518, sleeps = 20667, isNotGrown = 20666, defendsArena = 20793,
                         defendsGuild = 22199, cannotServe = 20663;
  // The first match wins: a leader who is also on a mission gets the leader's message.
  if (HeroDisplay::IsLeader(hero.HSN)) return leads;
  if (hero.RequestMissionStatus > 0) return isOnMission;
  if (hero.Awaken < 1) return sleeps;
  if (!hero.isMaxLevel()) return isNotGrown;
  // An unlocked hero who got this far was refused for something not named here, so he gets the
  // general message. The defence decks below are therefore searched for locked heroes alone.
  if (hero.Lock < 1) return cannotServe;
  const auto arena = UserData::sCharacterData->mStageDeckData->GetData(DeckKey::arenaDefence);
  const auto isHis = [&hero](const auto& slot) { return slot.nSlotHSN == hero.HSN; };
  // The first four slots of the arena deck count; without a deck he can't be in it.
  if (arena && std::ranges::any_of(arena->aSlotHero | std::views::take(4), isHis)) return defendsArena;
  const auto war = UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warDefence);
  return war && std::ranges::count(war->aSlotHeroHSN, hero.HSN) > 0 ? defendsGuild : 0;
}
}  // namespace

Ptr<HeroData> SlotHeroMixResCard::Hero() const { return UserData::dHeroDatas->GetData(m_HSN); }

void SlotHeroMixResCard::SetCardData(std::int32_t hsn, std::int32_t place, std::int32_t needStarGrade) {
  m_HSN = hsn;
  m_HeroMixSlot = place;
  m_NeedStarGrade = needStarGrade;
  UpdateCardData();
}

void SlotHeroMixResCard::UpdateCardData() {
  constexpr std::int32_t canServe = 20662, cannotServe = 20663;
  const Ptr<HeroData> hero = Hero();
  // With no record for the HSN the card keeps what it showed before.
  if (!hero) return;
  const bool isPossibleHeroMix = hero->GetPossibleHeroMix(m_NeedStarGrade);
  const auto shown = Make<HeroShowData>(hero);
  shown->isPassDisable = true;
  shown->isYellowDot = isPossibleHeroMix && UtilFunction::IsValuable(*hero);
  SlotHeroCard& card = *m_HeroMixResCardRow.slotHeroCard;
  // The answer is copied into the handler, so the card stays enabled or disabled as of this draw
  // until UpdateCardData runs again, while OnButton asks the hero anew.
  card.checkDisableHandler = [isPossibleHeroMix](const Ptr<HeroShowData>&) { return !isPossibleHeroMix; };
  card.slotClickHandler = [this](const Ptr<HeroShowData>&) { OnButton(); };
  card.SetCardData(shown, false);
  SetUI_ActiveSelf(m_HeroMixResCardRow.possibleEffect, isPossibleHeroMix);
  SetUI_Text(m_HeroMixResCardRow.statusText, ResManagerMessage::GetMsg(isPossibleHeroMix ? canServe : cannotServe));
  // A locked hero has the same text as any other unusable one; the middle colour alone sets him
  // apart.
  m_HeroMixResCardRow.statusText->SetColor(Color::Bytes(isPossibleHeroMix ? 0x8ca0beff
                                                        : hero->Lock > 0  ? 0xffa365ff
                                                                          : 0xc85064ff));
}

void SlotHeroMixResCard::ShowChosen(bool isChosen) { SetUI_ActiveSelf(m_HeroMixResCardRow.selectImage, isChosen); }

void SlotHeroMixResCard::OnButton() {
  constexpr std::int32_t unlockHim = 21979;
  const Ptr<HeroData> hero = Hero();
  if (!hero) return;
  // The handler is called without a test, so the owner has to set it before a usable hero is
  // tapped.
  if (hero->GetPossibleHeroMix(m_NeedStarGrade)) return m_ClickHandler(hero, m_HeroMixSlot);
  if (const std::int32_t reason = WhyNoMaterial(*hero)) return Dialogs::ShowToast(reason);
  // The lambda holds the hero's record and not this card, so the answer may come after the list
  // was rebuilt.
  Dialogs::Confirm(ResManagerMessage::GetMsg(unlockHim), [hero] { HeroScreens::ToggleLock(Make<HeroShowData>(hero)); });
}

void SlotHeroMixResCard::OnButtonLongPress() {
  if (const Ptr<HeroData> hero = Hero()) HeroDisplay::OpenDetail(Make<HeroShowData>(hero));
}

void SlotHeroMixResCard::HeroMixResCardRow::Describe(Fields& f) {
  FIELDS(f, slotHeroCard, statusText, selectImage, possibleEffect);
}

void SlotHeroMixResCard::Describe(Fields& f) {
  FIELDS(f, m_HeroMixResCardRow);
  CALLS(f, OnButton, OnButtonLongPress);
}
