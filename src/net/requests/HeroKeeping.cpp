/*
 * Sells heroes, moves them between the player's list and storage or training, and starts training.
 * Requests only send; the hero lists in UserData change when the matching answer arrives. Storage
 * and training moves share one sender and one way of applying the answer, differing in packet type
 * and in the list on the far side. Nearly all handlers stop at a refusal before they touch shared
 * data, and each reports through Answered, on which screens wait.
 */
#include "net/requests/HeroKeeping.h"

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Holdings.h"
#include "net/requests/Requests.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"
#include "net/wire/InPacket.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::SetLocalPush;

namespace Net {
namespace {
// Sends whole hero records keyed by serial number, not bare serials as for a sale. The place is
// the destination, so the same call serves both directions.
void SendHeroMove(PacketProtocol::ECLIENTINTER request, HeroPlace to, const std::vector<Ptr<HeroShowData>>& heroes) {
  HeroDatas moved;
  for (const Ptr<HeroShowData>& hero : heroes) moved.Datas.Set(hero->HSN, Make<HeroData>(*hero));
  Net::Send(request, to, moved);
}

void OnResponseSellHero(InPacket& iPacket) {
  // The flag runs opposite to the results elsewhere: 0 is the refusal here, and a message number
  // follows it. That number is both shown and passed on as the result, so screens see a failure.
  if (iPacket.Decode1() == 0) {
    const std::int32_t message = iPacket.Decode4();
    Dialogs::ShowMessage(message);
    return Net::Answered(PacketProtocol::IC_SellHero, message);
  }
  Net::Gain(iPacket);
  // The event is raised after the removal, and only for heroes that were in the list, so a serial
  // unknown here passes silently.
  for (const std::int32_t hsn : ReadNumbers(iPacket))
    if (UserData::dHeroDatas->Datas.Remove(hsn)) Raise(&UtilEventManager::hitCheckHero, hsn);
  Answered(PacketProtocol::IC_SellHero);
}

/// Between the player's own heroes and that other place.
void ApplyHeroMove(InPacket& iPacket, PacketProtocol::EINTERCLIENT answer, HeroPlace away, HeroDatas& there) {
  // ReadResult gives 0 for success; anything else returns before either list is changed.
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(answer, result);
  const auto to = static_cast<HeroPlace>(iPacket.Decode4());
  const Ptr<HeroDatas> moved = Read<HeroDatas>(iPacket);
  HeroDatas& owned = *UserData::dHeroDatas;
  // With away as Storage, an answer of to = Storage (1) deletes the hero from the owned list and
  // sets it in storage; to = Owned (0) does the reverse. The destination receives the record from
  // the packet, not the local copy, so changes made by the server arrive with the move.
  for (const auto& [hsn, hero] : moved->Datas) {
    (to == away ? owned : there).DeleteData(hsn);
    (to == away ? there : owned).SetData(hero, false);
  }
  // The destination goes along so that a listener can tell a hero put away from one brought back.
  Answered(answer, 0, {to});
}
void OnResponse_UseHeroStorage(InPacket& iPacket) {
  ApplyHeroMove(iPacket, PacketProtocol::IC_UseHeroStorage, HeroPlace::Storage, *UserData::dHeroStorageDatas);
}
void OnResponse_UseHeroTrainning(InPacket& iPacket) {
  ApplyHeroMove(iPacket, PacketProtocol::IC_UseHeroTrainning, HeroPlace::Training, *UserData::dHeroTrainningDatas);
}

void OnResponse_GetHeroTrainning(InPacket& iPacket) {
  const std::int32_t result = ReadResult(iPacket);
  // Replaces the list object itself instead of filling it, so a pointer kept from before goes on
  // showing the former list. On a refusal the present list stays.
  if (result == 0) UserData::dHeroTrainningDatas = Read<HeroDatas>(iPacket);
  Answered(PacketProtocol::IC_GetHeroTrainning, result);
}

void OnResponse_StartHeroTrainning(InPacket& iPacket) {
  constexpr std::int32_t trainingReminder = 500, trainingHasEnded = 21063;
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(PacketProtocol::IC_StartHeroTrainning, result);
  // The reminder depends on the player's option being above 0. Its delay comes from the
  // configuration and not from the packet, so it can be set before the rest is read.
  if (UserData::sOptionData->PushTrainingCenter > 0)
    SetLocalPush(trainingReminder, DataMain_Config::GetConfigInt("c_training_time"),
                 ResManagerMessage::GetMsg(trainingHasEnded));
  Spend(iPacket);
  // Lies between the things spent and the trained heroes in the packet; moving this read would
  // garble both it and the list after it.
  UserData::sCharacterData->HeroTrainnigCoolTime = iPacket.Decode4();
  const Ptr<HeroDatas> trained = Read<HeroDatas>(iPacket);
  UserData::dHeroTrainningDatas->SetDatas(*trained, false);
  // The book is brought up to date from the same records as the training list, so the two agree on
  // the trained heroes.
  UserData::dHeroBookDatas->UpdateHeroBookDatas(*trained);
  Answered(PacketProtocol::IC_StartHeroTrainning);
}

void InitPacket_HeroKeeping() {
  AddPacketHandlers({{PacketProtocol::IC_SellHero, OnResponseSellHero},
                     {PacketProtocol::IC_UseHeroStorage, OnResponse_UseHeroStorage},
                     {PacketProtocol::IC_GetHeroTrainning, OnResponse_GetHeroTrainning},
                     {PacketProtocol::IC_UseHeroTrainning, OnResponse_UseHeroTrainning},
                     {PacketProtocol::IC_StartHeroTrainning, OnResponse_StartHeroTrainning}});
}
const Family heroKeepingFamily(Family::Hero, InitPacket_HeroKeeping);
}  // namespace

// The heroes stay in the player's list until the answer names them. An empty selection isn't
// stopped here: it is sent as an empty list.
bool SendPacket_SellHero(const std::vector<Ptr<HeroShowData>>& heroes) {
  std::vector<std::int32_t> serials;
  for (const Ptr<HeroShowData>& hero : heroes) serials.push_back(hero->HSN);
  return Send(PacketProtocol::CI_SellHero, serials);
}
void SendPacket_UseHeroStorage(HeroPlace to, const std::vector<Ptr<HeroShowData>>& heroes) {
  SendHeroMove(PacketProtocol::CI_UseHeroStorage, to, heroes);
}
void SendPacket_GetHeroTrainning() { SendPacketInTurn(Request(PacketProtocol::CI_GetHeroTrainning)); }
void SendPacket_UseHeroTrainning(HeroPlace to, const std::vector<Ptr<HeroShowData>>& heroes) {
  SendHeroMove(PacketProtocol::CI_UseHeroTrainning, to, heroes);
}
void SendPacket_StartHeroTrainning() { Send(PacketProtocol::CI_StartHeroTrainning); }
}  // namespace Net
