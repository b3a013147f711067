/*
 * Shows the hero the player has chosen, or a button to choose one, along with a daily quest and
 * five others. The button opens a selection screen with the heroes from Candidates and a callback,
 * which sends the chosen HSN to the server. Nothing here stores the choice: Draw takes it from
 * EventHeroSN in the character's record, so the page changes once that is set and Draw runs again.
 */
#include <algorithm>
#include <vector>

#include "cards/hero/SlotHeroCard.h"
#include "cards/quest/SlotQuestEventCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/QuestCards.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/events/EventReward.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// The player picks an untrained hero, and is rewarded as that one grows.
class KxGamePopup_Event_NewYear : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_HeroNameText, m_SelectHeroButton, m_SelectHeroCard, m_DailyQuestCard, m_lOnceQuestCard);
    CALLS(f, OnButtonSelectHero);
  }

 private:
  static constexpr std::int32_t chooseHero = 21017, choiceIsFinal = 21073;

  void Draw() override {
    using EventQuests::Kept;
    // This is null unless EventHeroSN leads to a hero in the player's collection. The card and the
    // button are switched by the same test, so one of them shows and the other doesn't.
    const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(UserData::sCharacterData->EventHeroSN);
    const auto row = hero ? DataHero_HeroBase::Instance()->GetResource(hero->HeroID) : nullptr;
    // The name comes from the table row, so a hero without a row also gets the text that asks for
    // a choice.
    SetUI_Text(m_HeroNameText, row ? row->excelData.name : ResManagerMessage::GetMsg(chooseHero));
    SetUI_ActiveSelf(m_SelectHeroCard, hero != nullptr);
    SetUI_ActiveSelf(m_SelectHeroButton, !hero);
    if (hero) m_SelectHeroCard->SetCardData(Make<HeroShowData>(hero), false);
    if (const EventQuest daily = EventQuests::Read(79570, Kept::Daily)) m_DailyQuestCard->SetCardData(daily.View());
    EventQuests::ForCards(m_lOnceQuestCard, EventQuests::Read({79571, 79575}, Kept::Once),
                          [](SlotQuestEventCard& card, const EventQuest& quest) { card.SetCardData(quest.View()); });
  }

  // A hero has to be at level 1 with 3 or 4 stars, so one at level 2 is left out, as are those
  // that IsExceptionHero picks out.
  static Value::List Candidates() {
    std::vector<Ptr<HeroData>> heroes;
    for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
      if (hero->Level == 1 && (hero->StarGrade == 3 || hero->StarGrade == 4) &&
          !UtilFunction::IsExceptionHero(hero->HeroID, true, true, true))
        heroes.push_back(hero);
    // Stars are negated to put 4 before 3, as -4 sorts before -3. False sorts before true, so
    // heroes without a table row come first, with 0 for the fields the row would give. HSN is
    // compared last and settles the order between two copies of the same hero.
    std::ranges::sort(heroes, {}, [](const Ptr<HeroData>& hero) {
      const auto row = DataHero_HeroBase::Instance()->GetResource(hero->HeroID);
      return std::tuple(row != nullptr, -hero->StarGrade, row ? row->excelData.elenemt : 0,
                        row ? row->excelData.classtype : 0, hero->HeroID, hero->HSN);
    });
    return {heroes.begin(), heroes.end()};
  }
  // This is static and uses no member of the page, so it doesn't depend on the page that opened
  // the selection. The selection screen is closed before the request is sent.
  static void CallbackHandlerSelectHero(const Value& nHSN) {
    Screens::CheckSceneClose("KxGamePopup_SelectHero");
    Net::SendPacket_EventSelectHero(nHSN.Int());
  }
  void OnButtonSelectHero() {
    Screens::PopUp("KxGamePopup_SelectHero",
                   Value::List{ResManagerMessage::GetMsg(chooseHero), ResManagerMessage::GetMsg(choiceIsFinal),
                               Candidates(), Value::Callback(CallbackHandlerSelectHero)});
  }

  Ref<Text> m_HeroNameText;
  Ref<Button> m_SelectHeroButton;
  Ref<SlotHeroCard> m_SelectHeroCard;
  Ref<SlotQuestEventCard> m_DailyQuestCard;
  std::vector<Ref<SlotQuestEventCard>> m_lOnceQuestCard;
};
REGISTER_COMPONENT(KxGamePopup_Event_NewYear);
