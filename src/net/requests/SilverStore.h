#pragma once

#include <cstdint>

/// The merchant who sells single things for silver. What he offers stands in UserData::lSilverStoreDatas.
namespace Net {
void SendPacket_SilverStoreList(std::int32_t isReset);  // 1: new offers at once, for a price
void SendPacket_SilverStoreBuy(std::int32_t nID);       // of a SilverStoreData
void SendPacket_SilverStoreOpenSlot();                  // the next one
}  // namespace Net
