/*
 * Draws the three pages of the book: heroes, groups and quests. Each DrawItem prepares its list
 * component and the figures beside it come from that list. The hero page recounts whenever its
 * list reports a reload, the group page counts once after building, and the quest page turns the
 * steps of its quests into progress bars and adds the account-wide stat bonuses.
 */
#include "heroes/book/HeroBookPages.h"

#include <algorithm>
#include <cstdint>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "heroes/book/HeroBookCards.h"
#include "heroes/book/HeroBookList.h"
#include "heroes/book/HeroBookQuestList.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_HeroBook_ListHero);
REGISTER_COMPONENT(KxGamePopup_HeroBook_ListBook);
REGISTER_COMPONENT(KxGamePopup_HeroBook_QuestList);

using NetworkModule::UserData;
using UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_Text;

void KxGamePopup_HeroBook_ListHero::Describe(Fields& f) { FIELDS(f, heroItemList, bookCountText); }

void KxGamePopup_HeroBook_ListHero::DrawItem() {
  heroItemList->callbackClickHandler = HeroBookCards::CallbackClickItem;
  heroItemList->checkDisableHandler = HeroBookCards::CheckDisableHandler;
  // The count hangs on the list's reload callback, so it follows what the list holds at that time.
  // This and the card handlers are set before MakeHeroList so that they are in place when the list
  // is built.
  heroItemList->callbackReload = [this] { CalcChoiceCount(); };
  heroItemList->IsSlotChoice(false);
  heroItemList->MakeHeroList();
}

void KxGamePopup_HeroBook_ListHero::CalcChoiceCount() {
  const auto owned = std::ranges::count_if(
      heroItemList->listHeroShow, [](const Ptr<HeroShowData>& hero) { return HeroDisplay::IsInBook(hero->HeroID); });
  HeroBookCards::ShowFound(bookCountText, static_cast<std::int32_t>(owned), heroItemList->GetTotalItem());
}

// --- Groups

void KxGamePopup_HeroBook_ListBook::Describe(Fields& f) { FIELDS(f, heroItemList, bookCountText); }

void KxGamePopup_HeroBook_ListBook::DrawItem() {
  heroItemList->MakeItemList();
  HeroBookCards::ShowFound(bookCountText, heroItemList->GetFoundCount(), heroItemList->GetHeroCount());
}

// --- Quests

void KxGamePopup_HeroBook_QuestList::Describe(Fields& f) { FIELDS(f, heroItemList, completeSlider, bonusStatButton); }

void KxGamePopup_HeroBook_QuestList::OnCreate() {
  UtilEventManager::checkPacketResponse.Add(this,
                                            [this](UtilEventManager::Packet packet, std::int32_t, const Value::List&) {
                                              // The flag is only ever raised here, with |=, so an
                                              // unrelated packet cannot cancel an update that is
                                              // still pending. The page base raises the same flag
                                              // when the page is enabled.
                                              isItemUpdate |= packet == PacketProtocol::IC_HeroCollectionReward;
                                            });
}

void KxGamePopup_HeroBook_QuestList::DrawItem() {
  heroItemList->MakeItemList();
  // ShowProgress walks listShowBookQuest, so the list must have been rebuilt by now or the bars
  // would count the old quests.
  ShowProgress();
  ShowBonus();
}

void KxGamePopup_HeroBook_QuestList::ShowProgress() {
  constexpr std::int32_t partOfWhole = 20492;
  // Maps the six steps to four bars: steps 2 and 3 share bar 2, steps 4 and 5 share bar 3. With 10
  // quests, bars 0 and 1 have a maximum of 10, bars 2 and 3 one of 20.
  constexpr std::size_t barOfStep[HeroBookQuestList::stepCount] = {0, 1, 2, 2, 3, 3};
  for (std::size_t bar = 0; bar < completeSlider.size(); ++bar) {
    std::int32_t rewarded = 0, all = 0;
    for (const auto& quest : heroItemList->listShowBookQuest)
      for (std::int32_t step = 0; step < HeroBookQuestList::stepCount; ++step) {
        all += barOfStep[step] == bar;
        // The reward state is asked step by step, since a quest's nCompleteCount is just a sum and
        // cannot tell which bar a rewarded step belongs to.
        rewarded += barOfStep[step] == bar && HeroBookQuestList::IsRewarded(quest->CollectionID, step);
      }
    completeSlider[bar]->SetMax(static_cast<float>(all));
    completeSlider[bar]->SetValue(static_cast<float>(rewarded));
    SetUI_Text(completeSlider[bar]->object->Find<Text>(), ResManagerMessage::GetMsg(partOfWhole, rewarded, all));
  }
}

void KxGamePopup_HeroBook_QuestList::ShowBonus() {
  const HeroAccountStat& bonus = *UserData::sMyHeroAccountStat;
  const struct {
    std::int32_t amount;
    const char* keyZero;
    std::int32_t keyNormal;
  } stats[] = {{bonus.nAccountHP, "H_maxhp_up_add", 22380},
               {bonus.nAccountAtk, "H_atk_up_add", 22378},
               {bonus.nAccountDef, "H_def_up_add", 22379},
               {bonus.nAccountSpeed, "H_spd_up_add", 22381},
               {bonus.nAccountCriticalDamage, "H_cri_dmg_up_add", 22382}};
  // Stops at the shorter of the two, so a layout with fewer buttons than stats stays in range and
  // surplus buttons are left as they are. The order of stats decides which button shows which.
  for (std::size_t i = 0; i < std::min(bonusStatButton.size(), std::size(stats)); ++i) {
    const auto& [amount, keyZero, keyNormal] = stats[i];
    // A bonus of 0 takes its text from the string key and any other amount from the numeric one.
    SetUI_ButtonText(bonusStatButton[i], amount == 0 ? ResManagerMessage::GetMsg(keyZero, 0)
                                                     : ResManagerMessage::GetMsg(keyNormal, amount));
    SetUI_ButtonInteractable(bonusStatButton[i], amount > 0);
  }
}
