#pragma once

#include <cstdint>
#include <initializer_list>

#include "net/wire/InPacket.h"
#include "net/wire/OutPacket.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"

/// What the game server and the chat server answer: one function for each request, registered by the packet's number.
/// Each family of requests has its file in standin/answers/, which nothing needs to include:
///
///   #include "standin/Answers.h"
///   #include "net/records/Heroes.h"
///
///   namespace {
///   void HeroLock(Account& account, InPacket& request, OutPacket& answer) {
///     const Ptr<HeroData> hero = account.dHeroDatas->GetData(request.Decode4());
///     if (!hero) throw Refusal(20100);             // the client shows this message
///     hero->Lock = request.Decode4();
///     answer.Encode4(hero->HSN);
///     answer.Encode4(hero->Lock);
///   }
///
///   const Answers heroes = {{PacketProtocol::CI_HeroLock, HeroLock},
///                           {PacketProtocol::CI_SellHero, SellHero}};
///   }  // namespace
///
/// - `request` stands behind its number. Read all of it, also what you don't need: what is left over is reported as a
///   fault, and so are requests without a function, and exceptions other than Refusal.
/// - `answer` stands behind its number and what it begins with, mostly the result code 0; see Begins. `answer.Reset()`
///   answers nothing.
/// - `account` is the one player there is. What it lacks for your family, add to Account, and to the list in
/// AccountFile.cpp. Nothing else keeps anything.
/// - What has a price: account.Take(_tagITEMID::SILVER, 500), which refuses by itself when there is too little.
/// - The client runs in the same process: never touch NetworkModule::UserData, nor what works on it (UseData,
///   GetAmountByItemID, SetData of heroes, AddQuestValueData …). Change `Datas` and use Account's helpers.
/// - Tables are there as everywhere: DataHero_HeroBase::Instance()->GetResource(id).
/// - What is sent unasked goes into account.pushes, behind the answer.
/// - The effect counts (the hero is stronger, the silver is gone), not the rules behind it.
using Answer = void (*)(Account& account, InPacket& request, OutPacket& answer);

class Answers {
 public:
  /// A refusal then begins with the message's number, or with the byte 0 and that number. With Nothing the function
  /// writes also how it begins; where it can refuse, it asks account.TakeRefusal(). So do all from ChatLogin on.
  enum class Begins : std::uint8_t { Result, Flag, Nothing };
  struct Entry {
    PacketProtocol::ECLIENTINTER request;
    Answer answer;
    Begins begins = Begins::Result;
  };
  Answers(std::initializer_list<Entry> entries);
  /// Null when nobody answers it.
  static const Entry* Find(std::int32_t request);
};

inline constexpr std::int32_t notPossible = 29001;  // the refusal that has no reason of its own
