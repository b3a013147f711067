/*
 * Lists the attacks of the war, one card each, in the order they are held. MakeItemList copies the
 * list of pointers, and ShowCard indexes that copy, so it must be made again to show new attacks.
 */
#include "modes/guildwar/records/GuildBattleRecordList.h"

#include "engine/objects/Object.h"
#include "modes/guildwar/records/GuildBattleRecordCard.h"
#include "net/records/GuildWar.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(GuildBattleRecordList);

std::int32_t GuildBattleRecordList::MakeItemList() {
  listShowData = UserData::lGuildPVPBattleRecordDatas->Datas;
  return ShowRows(listShowData.size());
}

bool GuildBattleRecordList::ShowCard(Object* card, std::int32_t index) {
  card->Get<GuildBattleRecordCard>()->SetCardData(*listShowData[index], index);
  return true;
}
