#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "net/session/Calendar.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

/// How requests and their answers are written
/// ==========================================
/// Each family has a header with its requests, which screens include, and a source with its answers, which nobody
/// calls. A request is one line, its fields in their order:
///
///   void Net::SendPacket_HeroLock(std::int32_t nTargetHSN, std::int32_t isLock) {
///     Send(PacketProtocol::CI_HeroLock, nTargetHSN, isLock);
///   }
///
/// An answer changes the session first and then tells whoever is there to see it:
///
///   void OnResponse_HeroLock(InPacket& iPacket) {
///     if (const std::int32_t result = ReadResult(iPacket)) return Answered(IC_HeroLock, result);
///     const std::int32_t hsn = iPacket.Decode4(), lock = iPacket.Decode4();
///     if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn)) hero->Lock = lock;
///     AddQuestValueData(…);                                 // net/requests/QuestCount.h
///     Answered(IC_HeroLock, result, {hsn, lock});
///   }
///   void InitPacket_Hero() { AddPacketHandlers({{IC_HeroLock, OnResponse_HeroLock}, …}); }
///   const Family heroFamily(Family::Hero, InitPacket_Hero);
///
/// - Handlers are plain functions: they hold no screen, and run also when the one that asked is gone. What a screen
///   alone asks for is applied here as well; the screen only listens to checkPacketResponse. What an answer opens, such
///   as a ranking or the next screen, is opened here by its name: ui/stack/Screens.h.
/// - Read everything in order, also what isn't needed. Single values with Decode…, records and lists of numbers with
///   `iPacket(record)` or Read<T>(iPacket).
/// - A grant that is an item or heroes: net/requests/Reward.h.
/// - What is kept between request and answer is a variable of the source; InitPacket_… empties it, for it runs with
///   each restart.
/// - Never log what a packet holds.
///
/// The other half is the stand-in server's answer, in standin/answers/ (see standin/Answers.h), and the cases that send
/// the request to it, in tests/standin/requests/ (see RequestCases.h there).
namespace Net {
// --- Asking

/// Numbers and enumerations take four bytes, std::uint8_t one; a list of numbers has its count before it.
template <class Field>
void Append(OutPacket& oPacket, const Field& field) {
  static_assert(!std::is_same_v<Field, bool>, "say whether it takes one byte or four");
  if constexpr (std::is_same_v<Field, std::uint8_t>)
    oPacket.Encode1(field);
  else if constexpr (std::is_integral_v<Field> || std::is_enum_v<Field>)
    oPacket.Encode4(field);
  else if constexpr (std::is_convertible_v<const Field&, std::string_view>)
    oPacket.EncodeStr(field);
  else
    oPacket(const_cast<Field&>(field));  // writing changes nothing
}
template <class... Fields>
OutPacket Request(PacketProtocol::ECLIENTINTER request, const Fields&... fields) {
  OutPacket oPacket(request);
  (Append(oPacket, fields), ...);
  return oPacket;
}
/// False when the request was dropped or could not leave. What must not be dropped goes with SendPacketInTurn.
template <class... Fields>
bool Send(PacketProtocol::ECLIENTINTER request, const Fields&... fields) {
  return SendPacket(Request(request, fields...));
}

/// For what need not be asked often: whether the last time is no longer ago than that.
bool IsRecent(std::int32_t lastTime, std::int32_t seconds);
/// Keeps in `lastTime` when it has left. False: asked too recently.
template <class... Fields>
bool SendEvery(std::int32_t seconds, std::int32_t& lastTime, PacketProtocol::ECLIENTINTER request,
               const Fields&... fields) {
  if (IsRecent(lastTime, seconds)) return false;
  if (Send(request, fields...)) lastTime = UtilFunction::GetNowGmTimeSecond();
  return true;
}

// --- Reading answers

/// The result code that most answers begin with. Not 0: refused, nothing else is to be read, and the player is told.
std::int32_t ReadResult(InPacket& iPacket, std::function<void()> closed = {});  // in a message; `closed`: it is closed
std::int32_t ReadResultToast(InPacket& iPacket);                                // in passing

template <class T>
Ptr<T> Read(InPacket& iPacket) {
  Ptr<T> record = Make<T>();
  iPacket(*record);
  return record;
}
std::vector<std::int32_t> ReadNumbers(InPacket& iPacket);  // their count first

struct PacketHandler {
  PacketProtocol::EINTERCLIENT packetType;
  void (*handler)(InPacket& iPacket);
};
void AddPacketHandlers(std::initializer_list<PacketHandler> handlers);

// --- Telling: nothing happens where nobody can see it

/// Screens learn that the answer was applied.
void Answered(PacketProtocol::EINTERCLIENT answer, std::int32_t result = 0, const Value::List& listParams = {});
/// Another event of the hub: Raise(&UtilEventManager::hitCheckHero, hsn).
void Raise(void (UtilEventManager::*event)(std::int32_t, UtilEventManager::ListParams), std::int32_t id = 0,
           const Value::List& listParams = {});
}  // namespace Net
