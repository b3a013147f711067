/*
 * Times the packing and unpacking of one large account, the scrambling of raw bytes and the
 * writing of strings. The account is built once per benchmark as packet bytes; decoding and
 * encoding both start from those bytes, so they work on the same records. Heroes come before items
 * in the packet, and every reader here has to keep that order.
 */
#include <benchmark/benchmark.h>

#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/wire/EncDec.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

namespace {
// All fields follow from the number: 7 gives item 8 in rune slot 2. The four options get the ids
// 41 to 44, which are the rows that DecodeAccount puts into its option table.
Ptr<RuneData> NewRune(std::int32_t isn) {
  const auto rune = Make<RuneData>();
  rune->ISN = isn;
  rune->ItemID = 1 + isn % 500;
  rune->RuneSlot = 1 + isn % 6;
  for (std::int32_t slot = 1; slot <= 4; ++slot) {
    const auto option = Make<RuneOptionData>();
    option->OptionSlot = slot;
    option->OptionID = 40 + slot;
    rune->dRuneOptionDatas->SetData(option);
  }
  return rune;
}

/// 1,000 heroes, 5,000 items and 3,000 runes: half of these worn, half among the items.
std::vector<std::uint8_t> Account() {
  HeroDatas heroes;
  InventoryDatas items;
  for (std::int32_t i = 0; i < 1000; ++i) {
    const auto hero = Make<HeroData>();
    hero->HSN = 1 + i;
    hero->HeroID = 1001 + i % 90;
    // The first 250 heroes wear six runes each, 1500 in all, numbered 0 to 1499 without a repeat:
    // hero 249 has 1494 to 1499.
    if (i < 250)
      for (std::int32_t slot = 0; slot < 6; ++slot) hero->dRuneDatas->SetData(NewRune(i * 6 + slot));
    heroes.Datas.Set(hero->HSN, hero);
  }
  for (std::int32_t i = 0; i < 6500; ++i) {
    const auto item = Make<InventoryData>();
    item->ISN = 10000 + i;
    item->ItemID = 1 + i;
    // The first 1500 of the 6500 entries carry a rune with the entry's own ISN, from 10000 up, so
    // these never meet the numbers of the worn ones.
    if (i < 1500) item->sRuneData = NewRune(item->ISN);
    items.SetData(item);
  }
  OutPacket out(PacketProtocol::CI_PostLogin);
  heroes.EncodeData(out);
  items.EncodeData(out);
  return {out.Written().begin(), out.Written().end()};
}

/// Rows for all that the account holds.
std::string Rows(const char* key, std::int32_t first, std::int32_t count) {
  std::string json = "[";
  // The braces of the JSON are passed in as arguments because Format reads braces in its pattern
  // as placeholders. With first 41 and count 4 the keys are 41 to 44; setIndex goes round from 0
  // to 11.
  for (std::int32_t i = 0; i < count; ++i)
    json += Format("{0}{1}\"{2}\":{3},\"setIndex\":{4}{5}", i ? "," : "", "{", key, first + i, i % 12, "}");
  return json + "]";
}

void DecodeAccount(benchmark::State& state) {
  const std::vector<std::uint8_t> bytes = Account();
  // The ranges must cover what Account makes: items 1 to 6500, with the runes' 1 to 500 among
  // them, heroes 1001 to 1090, and sets 0 to 11. If a range in Account changes, change it here
  // too.
  const TableFile items("DataItem_Item", Rows("index", 1, 6500)), heroes("DataHero_HeroBase", Rows("id", 1001, 90)),
      options("DataItem_Item_Upgrade_SubOp", Rows("index", 41, 4)),
      sets("DataItem_Item_SetData", Rows("set_index", 0, 12));
  for (auto _ : state) {  // what the old records cost to let go counts too
    InPacket packet(bytes);
    packet.Decode2();
    HeroDatas ownHeroes;
    InventoryDatas ownItems;
    ownHeroes.DecodeData(packet);
    ownItems.DecodeData(packet);
    // Bytes left over mean that decoding read less than encoding wrote, and then the time would be
    // that of a partial job.
    if (packet.BytesAvalable()) state.SkipWithError("bytes left");
  }
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(bytes.size()));
}
BENCHMARK(DecodeAccount)->Unit(benchmark::kMillisecond);

void EncodeAccount(benchmark::State& state) {
  const std::vector<std::uint8_t> bytes = Account();
  InPacket packet(bytes);
  packet.Decode2();
  HeroDatas heroes;
  InventoryDatas items;
  heroes.DecodeData(packet);
  items.DecodeData(packet);
  OutPacket out(PacketProtocol::CI_PostLogin);
  for (auto _ : state) {
    // One packet serves all rounds, so it has to be begun anew or each account would be added
    // behind the last.
    out.Init(PacketProtocol::CI_PostLogin);
    heroes.EncodeData(out);
    items.EncodeData(out);
  }
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(bytes.size()));
}
BENCHMARK(EncodeAccount)->Unit(benchmark::kMillisecond);

void Scramble(benchmark::State& state) {
  std::vector<std::uint8_t> bytes(1 << 20, 7);
  std::uint32_t key = 1;
  // The bytes are changed in place and the returned key goes into the next round, so each round
  // works on the result of the one before.
  for (auto _ : state) key = EncDec::Encrypt(bytes.data(), bytes.data(), static_cast<std::uint32_t>(bytes.size()), key);
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(bytes.size()));
}
BENCHMARK(Scramble);

void Descramble(benchmark::State& state) {
  std::vector<std::uint8_t> bytes(1 << 20, 7);
  std::uint32_t key = 1;
  for (auto _ : state) key = EncDec::Decrypt(bytes.data(), bytes.data(), static_cast<std::uint32_t>(bytes.size()), key);
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(bytes.size()));
}
BENCHMARK(Descramble);

void EncodeTexts(benchmark::State& state) {
  const std::string text = state.range(0) ? "가나다라마바사아자차카타파하" : "A name of a player and a guild";
  OutPacket out(PacketProtocol::CI_PostLogin);
  std::int64_t bytes = 0;
  for (auto _ : state) {
    out.Reset();
    for (int i = 0; i < 1000; ++i) out.EncodeStr(text);
    // The size is taken from the packet, not from the length of the text, so it is what was really
    // written that counts.
    bytes += out.Offset();
  }
  state.SetBytesProcessed(bytes);
}
BENCHMARK(EncodeTexts)->Arg(0)->Arg(1);
}  // namespace
