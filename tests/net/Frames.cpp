/*
 * Feeds hand-made bytes into a RecvBuffer and checks what TakeFrame makes of them: an error,
 * nothing yet, or a packet. Buffer and key go together into each call, since the key moves on even
 * for a frame that is skipped. A key that fell behind would no longer fit the packets that follow.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <limits>

#include "net/wire/EncDec.h"
#include "net/wire/Frame.h"
#include "net/wire/OutPacket.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "net/wire/RecvBuffer.h"

namespace {
/// A header that claims so many bytes, and the bytes.
std::vector<std::uint8_t> Frame(std::int32_t claimed, std::size_t real) {
  std::vector<std::uint8_t> bytes(PreDefine::HEADERSIZE + real);
  std::memcpy(bytes.data() + 2, &claimed, sizeof claimed);
  return bytes;
}
void Add(RecvBuffer& buffer, const std::vector<std::uint8_t>& bytes) {
  // ASSERT_TRUE leaves just this helper when it fails; the test that called it goes on.
  ASSERT_TRUE(buffer.Add(bytes.data(), static_cast<std::int32_t>(bytes.size())));
}
}  // namespace

TEST(Frames, LengthsThatNoFrameHasEndTheConnection) {
  for (const std::int32_t length : {-1, std::numeric_limits<std::int32_t>::min(), PreDefine::BODY_MAXSIZE + 1,
                                    std::numeric_limits<std::int32_t>::max()}) {
    RecvBuffer buffer(PreDefine::RECVDATA_MAXSIZE);
    std::uint32_t key = 1;
    Add(buffer, Frame(length, 4));
    EXPECT_THROW(TakeFrame(buffer, key), DecodeError) << length;
  }
}

TEST(Frames, TooShortOnesAreSkippedAndTheKeysStayInStep) {
  RecvBuffer buffer(PreDefine::RECVDATA_MAXSIZE);
  std::uint32_t key = 77;
  Add(buffer, Frame(0, 0));
  Add(buffer, Frame(1, 1));
  // One call skips both frames, of lengths 0 and 1, and turns the key twice, as the two calls of
  // CrtRand below do.
  EXPECT_FALSE(TakeFrame(buffer, key));
  std::uint32_t expected = 77;
  EncDec::CrtRand(expected);
  EncDec::CrtRand(expected);
  EXPECT_EQ(key, expected);

  std::vector<std::vector<std::uint8_t>> chunks;
  OutPacket(PacketProtocol::CI_RuneEquip).Pack(chunks, PacketProtocol::PACKET_VER, key);
  std::vector<std::uint8_t> whole = chunks[0];
  const std::uint8_t last = whole.back();
  whole.pop_back();
  Add(buffer, whole);
  // One byte is still missing, so nothing comes out, and the buffer has to keep the rest until
  // that byte is added.
  EXPECT_FALSE(TakeFrame(buffer, key));
  Add(buffer, {last});
  std::optional<InPacket> frame = TakeFrame(buffer, key);
  ASSERT_TRUE(frame);
  for (int number = 0; number < 3; ++number) frame->Decode4();
  EXPECT_EQ(frame->Decode2(), PacketProtocol::IC_RuneEquip);
}
