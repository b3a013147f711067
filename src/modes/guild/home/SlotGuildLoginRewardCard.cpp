/*
 * Turns one attendance band into a card: a title with its threshold, one reward for the member,
 * two for the guild, and a background that alternates from band to band.
 */
#include "modes/guild/home/SlotGuildLoginRewardCard.h"

#include "cards/item/SlotItemCard.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/GuildRows.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildText.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotGuildLoginRewardCard);

void SlotGuildLoginRewardCard::Describe(Fields& f) {
  FIELDS(f, title, memberReward, guildReward1, guildReward2, background, separator);
}

void SlotGuildLoginRewardCard::SetCardData(const stDataGuild_Guild_Attendance& band) {
  // The colours are written as bytes over 255 because the components run from 0 to 1.
  constexpr Color odd{35 / 255.f, 45 / 255.f, 64 / 255.f, 1}, even{48 / 255.f, 63 / 255.f, 92 / 255.f, 1};
  // A band without a minimum is named by its maximum. A band of 0 to 9 passes 9 to the "up to"
  // text, one of 10 to 19 passes 10 to the "from" text.
  SetUI_Text(title, band.attendance_user_min != 0
                        ? ResManagerMessage::GetMsg(GuildText::attendanceFrom, band.attendance_user_min)
                        : ResManagerMessage::GetMsg(GuildText::attendanceUpTo, band.attendance_user_max));
  ModeScreens::ShowItem(memberReward, band.private_reward_item_1, band.private_reward_count_1);
  ModeScreens::ShowItem(guildReward1, band.guild_reward_item[1], band.guild_reward_count[1]);
  ModeScreens::ShowItem(guildReward2, band.guild_reward_item[2], band.guild_reward_count[2]);
  background->SetColor(band.attendance_index % 2 != 0 ? odd : even);
  // The band with index 1 goes without a separator.
  SetUI_ActiveSelf(separator, band.attendance_index != 1);
}
