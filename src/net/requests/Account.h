#pragma once

#include <cstdint>
#include <string>

struct RiftDungeonAlarmDatas;

/// The account and its options, and what protects players from others.
namespace Net {
/// The platform's page, or a mail to the support where there is none.
void OpenCustomerCenter();

void SendPacket_Option();   // all of sOptionData
void SendPacket_BindSNS();  // the services that the player is signed in to belong to this account from now on
void SendPacket_RiftPushOption(const RiftDungeonAlarmDatas& mRiftDungeonAlarmDatas);
void SendPacket_ReportHackUser(std::int32_t nReportedCSN, const std::string& sComment);
void SendPacket_ChatUserBlock(std::int32_t nBlockCSN, std::int32_t nBlockState);  // 1: hides what the other writes
}  // namespace Net
