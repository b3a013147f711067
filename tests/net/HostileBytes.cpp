/*
 * Gives damaged bytes to the decoders and checks that they either read them or throw DecodeError,
 * and that a false count costs little memory. The first test changes an example body with Mutate
 * and hands it to a record's codec; the second reads the allocator before and after one decode.
 * The random numbers start from a fixed seed unless another is given, so a run can be repeated.
 */
#include <gtest/gtest.h>
#include <sanitizer/allocator_interface.h>

#include <cstdlib>
#include <random>

#include "net/AllRecords.h"
#include "net/Layouts.h"
#include "net/records/Inventory.h"
#include "net/records/Values.h"
#include "net/wire/InPacket.h"
#include "net/wire/Record.h"

using Bytes = std::vector<std::uint8_t>;

namespace {
std::size_t Allocated() {
#if __has_feature(address_sanitizer)
  return __sanitizer_get_current_allocated_bytes();
#else
  // Without the address sanitizer both readings are 0, so the memory limits hold by themselves and
  // just the throw is tested.
  return 0;
#endif
}

/// A few bytes changed, a number made extreme, an end cut off or added, or a piece told twice.
void Mutate(Bytes& bytes, std::mt19937& random) {
  // For an empty body this gives 0 instead of dividing by zero.
  const auto below = [&](std::size_t end) { return end ? random() % end : 0; };
  for (int changes = 1 + static_cast<int>(below(4)); changes > 0; --changes) {
    const std::size_t at = below(bytes.size());
    switch (below(6)) {
      case 0:
        if (!bytes.empty()) bytes[at] = static_cast<std::uint8_t>(random());
        break;
      case 1:
      case 2: {
        static constexpr std::uint32_t extremes[] = {0, 1, 0x7FFFFFFF, 0x80000000, 0xFFFFFFFF, 0x100, 0xFFFF};
        const std::uint32_t number = extremes[below(std::size(extremes))];
        for (std::size_t i = 0; i < 4 && at + i < bytes.size(); ++i)
          bytes[at + i] = static_cast<std::uint8_t>(number >> (8 * i));
        break;
      }
      case 3: bytes.resize(at); break;
      case 4: bytes.resize(bytes.size() + below(64), static_cast<std::uint8_t>(random())); break;
      case 5: {
        // This has to be a copy, since insert may not take a range from the vector it grows.
        const Bytes piece(bytes.begin() + static_cast<std::ptrdiff_t>(at), bytes.end());
        if (bytes.size() < 100'000) bytes.insert(bytes.end(), piece.begin(), piece.end());
        break;
      }
    }
  }
}
}  // namespace

// FUZZ_ROUNDS=1000000 runs it long, FUZZ_SEED begins elsewhere.
TEST(HostileBytes, DecodersSurviveThem) {
  const char* rounds = std::getenv("FUZZ_ROUNDS");
  const char* seed = std::getenv("FUZZ_SEED");
  std::mt19937 random(seed ? static_cast<unsigned>(std::atoi(seed)) : 1u);
  const Layouts layouts;
  std::vector<Bytes> examples;
  for (const Codec& codec : AllRecords()) examples.push_back(layouts.Example(codec.name));
  int refused = 0;
  for (int round = rounds ? std::atoi(rounds) : 20'000; round > 0; --round) {
    const std::size_t which = random() % examples.size();
    // Now and then the bytes of another record.
    Bytes body = examples[random() % 8 ? which : random() % examples.size()];
    Mutate(body, random);
    InPacket packet(body);
    // An exception of another type isn't caught here and fails the test.
    try {
      AllRecords()[which].recode(packet);
    } catch (const DecodeError&) {
      ++refused;
    }
  }
  EXPECT_GT(refused, 0);
}

TEST(HostileBytes, FalseCountsTakeNoMemory) {
  Bytes body(1 << 20);  // as many entries as bytes, all of zeros
  // Lowest byte first, the first four bytes now say 0x0F0000, or 983040, which is less than the
  // 1048576 bytes of the body, so the size alone doesn't disprove it. With 0x7F in the fourth byte
  // the number is far beyond the size, and the limit drops to twice the body.
  body[2] = 0x0F;
  const auto grown = [&]<class T>(T datas) {
    const std::size_t before = Allocated();
    InPacket packet(body);
    EXPECT_THROW(datas.DecodeData(packet), DecodeError);
    return Allocated() - before;
  };
  EXPECT_LT(grown(ListInventoryDatas()), 40 * body.size());
  EXPECT_LT(grown(ListValueDatas()), 40 * body.size());
  body[3] = 0x7F;
  EXPECT_LT(grown(ListValueDatas()), 2 * body.size());
}
