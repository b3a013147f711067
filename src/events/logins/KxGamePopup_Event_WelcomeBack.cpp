/*
 * Shows the gifts for a returning player. Draw puts the configured limit into the description,
 * then hands the quests 60601 to 60603 to the reward cards.
 */
#include <vector>

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/QuestCards.h"
#include "events/logins/RewardDay.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

/// Three days of gifts for a player who had been away.
class KxGamePopup_Event_WelcomeBack : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lRewardCardRow, m_RewardDescText);
  }

 private:
  // The end is read from the character's own data, so it belongs to this player and not to a date
  // shared by everyone.
  std::int32_t EndTime() const override { return UserData::sCharacterData->WelcomBackEventExpireTime; }
  void Draw() override {
    constexpr std::int32_t afterDaysAway = 21252;
    SetUI_Text(m_RewardDescText,
               ResManagerMessage::GetMsg(afterDaysAway, DataMain_Config::GetConfigInt("c_returnreward_limit")));
    // The flag compares the count with each day's number: a count of 2 sets it for days 1 and 2,
    // but not for 3.
    EventQuests::ForCards(m_lRewardCardRow, EventQuests::Read({60601, 60603}, EventQuests::Kept::Once),
                          [](RewardDay& card, const EventQuest& day) { card.Show(day, 2, day.count >= day->flow); });
  }

  std::vector<Ref<RewardDay>> m_lRewardCardRow;
  Ref<Text> m_RewardDescText;
};
REGISTER_COMPONENT(KxGamePopup_Event_WelcomeBack);
