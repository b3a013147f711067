#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct OptionData;
struct RiftDungeonAlarmDatas;

/// The account and its options, and what protects players from others.
namespace Net {
/// The platform's page, or a mail to the support where there is none.
void OpenCustomerCenter();

// --- The player's changes (Account_Changes.cpp)
void SendPacket_ChangeName(const std::string& sName);
void SendPacket_ChangePassword(const std::string& sPassword);  // for bringing the account to another device
void SendPacket_ChangeLanguage(std::int32_t nLanguage);
/// For another language or font. Who refuses the restart gets all screens made anew.
void AskRestartForLanguage();
void SendPacket_ChangeGlimoID();  // its answer opens the customer centre
void SendPacket_Coupon(const std::string& sCode);
void SendPacket_GetBuyCrystal();  // its answer shows which crystals were bought
void SendPacket_Resign();         // deletes the account
void Logout();
void SignOutOfServices();  // of all that the device offers for signing in

// --- Kept by the server
/// Changes the options here and there: `change` works on sOptionData, and a refusal takes it back. False: it could not
/// leave, and nothing has changed.
bool ChangeOptions(const std::function<void(OptionData&)>& change);
bool SendPacket_Option();   // all of sOptionData; false: it could not leave
void SendPacket_BindSNS();  // the services that the player is signed in to belong to this account from now on
void SendPacket_RiftPushOption(const RiftDungeonAlarmDatas& mRiftDungeonAlarmDatas);
void SendPacket_ReportHackUser(std::int32_t nReportedCSN, const std::string& sComment);
void SendPacket_ChatUserBlock(std::int32_t nBlockCSN, std::int32_t nBlockState);  // 1: hides what the other writes
}  // namespace Net
