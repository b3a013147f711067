/*
 * Fills a card for one attack in layouts that show both names or only one. SetCardData sets the
 * highlight, shading, names, result and damage, and asks NameText how each name is to look. The
 * own player is found by name for the highlight, but by CSN for the name's colour.
 */
#include "modes/guildwar/records/GuildBattleRecordCard.h"

#include "core/Helpers.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/GuildWar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::PlainText, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(GuildBattleRecordCard);

void GuildBattleRecordCard::Describe(Fields& f) {
  FIELDS(f, MyBGPanel, result_win, result_lose, result_draw, reportDamagedPecent);
  // Either name may be missing from a layout, and the code below tests these references to tell
  // which kind it has.
  OPTIONAL_FIELDS(f, BGPanel, reportAttackerName, reportOtherUserName);
}

void GuildBattleRecordCard::SetCardData(const GuildPVPUserResultData& attack, std::int32_t slotSeqNo) {
  const std::string& ownName = UserData::sCharacterData->Name;
  // With an attacker's name in the layout, the card is marked when the own player attacked.
  // Without one, it is marked when he was the one attacked.
  SetUI_ActiveSelf(MyBGPanel, (reportAttackerName ? attack.sAttackerName : attack.sOtherUserName) == ownName);
  // Odd places are shaded: 0 is plain, 1 shaded, 2 plain.
  SetUI_ActiveSelf(BGPanel, slotSeqNo % 2 != 0);
  SetUI_Text(reportAttackerName, NameText(attack.nAttackerCSN, attack.nAttackerGuildSN, attack.sAttackerName));
  SetUI_Text(reportOtherUserName, NameText(attack.nOtherCSN, attack.nOtherGuildSN, attack.sOtherUserName));
  SetUI_ActiveSelf(result_win, attack.eResult == _tagGAME_RESULT_TYPE::WIN);
  SetUI_ActiveSelf(result_lose, attack.eResult == _tagGAME_RESULT_TYPE::LOSE);
  SetUI_ActiveSelf(result_draw, attack.eResult == _tagGAME_RESULT_TYPE::DRAW);
  SetUI_Text(reportDamagedPecent, Format("{0}%", attack.nGetDamagedPecent));
}

std::string GuildBattleRecordCard::NameText(std::int32_t csn, std::int32_t guildSN, const std::string& name) const {
  // A single name needs no side to tell it apart, so it stays uncoloured.
  if (!reportAttackerName || !reportOtherUserName) return PlainText(name);
  // The own player is tested first, because he belongs to the allied guild too and would otherwise
  // look like any ally. Whoever is in neither group counts as an enemy.
  return ResManagerMessage::GetMsg(csn == UserData::sCharacterData->CSN                      ? WarText::ownName
                                   : guildSN == GuildWar::GuildOf(GuildWar::Allies).nGuildSN ? WarText::allyName
                                                                                             : WarText::enemyName,
                                   PlainText(name));
}
