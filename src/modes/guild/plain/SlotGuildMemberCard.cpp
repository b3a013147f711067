/*
 * Fills a card for one guild member and opens the popup of actions on that member. SetCardData
 * keeps the member's record for the popup and turns the login date into a rough age.
 */
#include "modes/guild/plain/SlotGuildMemberCard.h"

#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildText.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/session/Calendar.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::GetRemainTime, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotGuildMemberCard);

void SlotGuildMemberCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, HeroIcon, Name, Position, LastLogin);
  CALLS(f, OnButtonOpenButtonPanel);
}

void SlotGuildMemberCard::SetCardData(const Ptr<GuildData>& guild, const Ptr<FriendData>& member) {
  m_FriendData = member;
  SetUI_ActiveSelf(m_Panel, member != nullptr);
  if (!member) return;
  // Without a sprite for the hero the image is left as it was.
  if (Sprite* icon = ResManager::GetResSprite(member->GetHeroIcon())) SetUI_ImageEnabled(HeroIcon, icon);
  SetUI_Text(Name, member->Name);
  SetUI_Text(Position, ResManagerMessage::GetMsg(member->FriendCSN == guild->GuildMasterCSN ? GuildText::master
                                                                                            : GuildText::guildMember));
  // The login lies in the past, so the time remaining until it is negative; the sign is turned to
  // get the seconds since.
  ShowLastLogin(-GetRemainTime(member->LoginDate));
}

void SlotGuildMemberCard::OnButtonOpenButtonPanel() { Screens::PopUp("KxGamePopup_GuildMemberFuction", m_FriendData); }

void SlotGuildMemberCard::ShowLastLogin(std::int64_t seconds) {
  constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour, mostDays = 30;
  // The largest unit that is exceeded wins, and the division drops the remainder: 90000 seconds
  // give 1 day, 7200 give 2 hours. The comparisons are strict, so exactly 3600 seconds still read
  // as 60 minutes, and exactly 30 days as 30 days; beyond that the text only names the limit.
  if (seconds > mostDays * day)
    SetUI_Text(LastLogin, ResManagerMessage::GetMsg(GuildText::longAgo, mostDays));
  else if (seconds > day)
    SetUI_Text(LastLogin, ResManagerMessage::GetMsg(GuildText::daysAgo, seconds / day));
  else if (seconds > hour)
    SetUI_Text(LastLogin, ResManagerMessage::GetMsg(GuildText::hoursAgo, seconds / hour));
  else if (seconds > minute)
    SetUI_Text(LastLogin, ResManagerMessage::GetMsg(GuildText::minutesAgo, seconds / minute));
}
