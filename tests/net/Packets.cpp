/*
 * Checks the wire layer by exact bytes: packets are written field by field, packed into encrypted
 * frames and read back in the same order, and the receive buffer is tested by itself. A frame has
 * 18 bytes of header (two mixed from version and key, four of body length, then USN, CSN and
 * session key) and an encrypted body that starts with the two-byte packet number. The header takes
 * its account numbers from the AccountKeys statics, so these must be set before packing.
 */
#include <gmock/gmock.h>

#include "core/settings/AccountKeys.h"
#include "engine/base/Math.h"
#include "net/wire/EncDec.h"
#include "net/wire/InPacket.h"
#include "net/wire/OutPacket.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "net/wire/RecvBuffer.h"

using testing::ElementsAre;
using testing::ElementsAreArray;
using Bytes = std::vector<std::uint8_t>;

namespace {
/// Of the whole frame, pieces joined.
Bytes Packed(const OutPacket& packet, std::uint32_t key, std::vector<std::size_t>* pieces = nullptr) {
  std::vector<Bytes> chunks;
  packet.Pack(chunks, PacketProtocol::PACKET_VER, key);
  Bytes frame;
  for (const Bytes& chunk : chunks) {
    frame.insert(frame.end(), chunk.begin(), chunk.end());
    if (pieces) pieces->push_back(chunk.size());
  }
  return frame;
}

// Sets the statics that Pack writes into the header and zeroes them at the end of the scope, so
// that no other test inherits them.
struct LoggedIn {
  LoggedIn(std::int32_t usn, std::int32_t csn, std::int32_t key) {
    AccountKeys::USN = usn;
    AccountKeys::CSN = csn;
    AccountKeys::SessionKey = key;
  }
  ~LoggedIn() { AccountKeys::USN = AccountKeys::CSN = AccountKeys::SessionKey = 0; }
};
}  // namespace

// The bytes are worked out by hand: pairs of bits exchanged, then mixed with the low byte of the key, which steps on by
// 214013 k + 2531011 after each. Of the first body 58 02: 58 -> A4, with CD: 69; 02 -> 01, with the next key's 5C: 5D.
TEST(Packets, FramesMatchBytesWorkedOutByHand) {
  {
    const LoggedIn account(1, 2, 3);
    // Without fields the body is still the 2 bytes of the packet number. The upper half of the key
    // is 0 here, which leaves 2A 00 at the front; below, it gives 0x1234 ^ 0x002A = 0x121E, sent
    // as 1E 12.
    const OutPacket empty(PacketProtocol::CI_RuneEquip);
    EXPECT_THAT(Packed(empty, 0x0000ABCD),
                ElementsAre(0x2A, 0, 2, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 0x69, 0x5D));
  }
  const LoggedIn account(0x01020304, 0x11121314, 0x7FFFFFFF);
  OutPacket packet(PacketProtocol::CI_RuneEquip);
  packet.Encode4(-2);
  packet.EncodeStr("A가😀");
  packet.Encode1(255);
  packet.Encode2(-3);
  packet.Encode8(std::int64_t{1} << 40);
  packet.EncodeFloat(1.5f);
  // Values are little-endian. The text carries a two-byte count of UTF-16 units, 4 here, since the
  // last letter takes two (D83D DE00).
  const Bytes body = {0x58, 0x02, 0xFE, 0xFF, 0xFF, 0xFF, 0x04, 0x00, 0x41, 0x00, 0x00, 0xAC, 0x3D, 0xD8, 0x00, 0xDE,
                      0xFF, 0xFD, 0xFF, 0x00, 0x00, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x00, 0xC0, 0x3F};
  EXPECT_THAT(packet.Written(), ElementsAreArray(body));
  const Bytes frame = {0x1E, 0x12, 0x1F, 0x00, 0x00, 0x00, 0x04, 0x03, 0x02, 0x01, 0x14, 0x13, 0x12,
                       0x11, 0xFF, 0xFF, 0xFF, 0x7F, 0xDC, 0x5A, 0x4F, 0x52, 0x43, 0x70, 0x1E, 0x81,
                       0xC2, 0x03, 0xBA, 0xC9, 0x3A, 0x53, 0x9E, 0x04, 0xF7, 0x55, 0x3D, 0x7D, 0x4C,
                       0xDF, 0x26, 0x51, 0xD2, 0x53, 0xCA, 0x65, 0x94, 0xC7, 0x91};
  EXPECT_EQ(Packed(packet, 0x12345678), frame);

  InPacket answer(frame);
  answer.unPack(0x12345678);
  // unPack leaves the position behind version and length, so the account numbers come first.
  EXPECT_EQ(answer.Position(), 6);
  EXPECT_EQ(answer.Decode4(), 0x01020304);
  EXPECT_EQ(answer.Decode4(), 0x11121314);
  EXPECT_EQ(answer.Decode4(), 0x7FFFFFFF);
  EXPECT_EQ(answer.Decode2(), PacketProtocol::IC_RuneEquip);
  EXPECT_EQ(answer.Decode4(), -2);
  EXPECT_EQ(answer.DecodeStr(), "A가😀");
  EXPECT_EQ(answer.Decode1(), 255);
  EXPECT_EQ(answer.Decode2(), -3);
  EXPECT_EQ(answer.Decode8(), std::int64_t{1} << 40);
  EXPECT_EQ(answer.DecodeSingle(), 1.5f);
  EXPECT_EQ(answer.BytesAvalable(), 0);
}

TEST(Packets, LongFramesAreSentInPiecesOfOneStream) {
  // The header counts towards the 1460 bytes of a piece: 1442 + 18 fills one exactly, 1443 spills
  // one byte, and 5000 + 18 = 3 * 1460 + 638.
  for (const std::uint32_t length : {1442u, 1443u, 5000u}) {
    OutPacket packet(PacketProtocol::CI_PostLogin);
    while (packet.Offset() < length) packet.Encode1(0);
    std::vector<std::size_t> pieces;
    const Bytes frame = Packed(packet, 0x12345678, &pieces);
    EXPECT_EQ(frame.size(), length + 18);
    if (length == 1442) EXPECT_THAT(pieces, ElementsAre(1460));
    if (length == 1443) EXPECT_THAT(pieces, ElementsAre(1460, 1));
    if (length == 5000) EXPECT_THAT(pieces, ElementsAre(1460, 1460, 1460, 638));
    // The body is zeros behind its number, so this byte shows the key itself. It is the first of
    // the second piece, where a key begun anew would give 0x78.
    if (length > 1442) EXPECT_EQ(frame[18 + 1442], 0x52);  // the low byte of the key after 1442 steps
  }
}

TEST(Packets, KeysStepOnceForEachFrame) {
  std::uint32_t key = 0;
  EXPECT_EQ(EncDec::CrtRand(key), 0u);
  EXPECT_EQ(key, 2531011u);
  EXPECT_EQ(EncDec::Encrypt(nullptr, nullptr, 0, 77), 77u);
}

TEST(Packets, PatchesAndJoinsWhatIsWritten) {
  OutPacket first(PacketProtocol::CI_Option), second(PacketProtocol::CI_Coupon);
  first.Encode4(0);
  second.Encode1(9);
  // Offsets count from the packet number: 2 is the first byte of the value, 0 is the number
  // itself. Six bytes are written by now, and two at offset 5 would reach past them.
  first.EncodeAt4(0x01020304, 2);
  first.EncodeAt1(7, 0);
  EXPECT_THROW(first.EncodeAt2(1, 5), std::out_of_range);
  EXPECT_THAT((first + second).Written(), ElementsAre(7, 0, 4, 3, 2, 1, 14, 0, 9));
  first.EncodeVector3({1, -2.5f, 0.126f});
  // Joining has appended to first itself, packet number included, so it was 9 bytes long before
  // the vector.
  InPacket back(Bytes(first.Written().begin() + 9, first.Written().end()));
  const Vec3 vector = back.DecodeVector3();
  EXPECT_EQ(vector.y, -2.5f);
  EXPECT_EQ(vector.z, 0.13f);
}

TEST(Packets, TextsAreCutAtWhatTheirCountCanTell) {
  OutPacket packet(PacketProtocol::CI_Coupon);
  packet.Reset();
  packet.EncodeStr(std::string(65534, 'x') + "😀y");  // the letter of two units would be halved
  InPacket back(Bytes(packet.Written().begin(), packet.Written().end()));
  EXPECT_EQ(back.DecodeStr(), std::string(65534, 'x'));
  EXPECT_EQ(back.BytesAvalable(), 0);
}

TEST(Packets, ReadsZerosBehindTheEndButNoHalfValues) {
  InPacket packet({1, 0, 0, 0, 2, 0});
  EXPECT_EQ(packet.Decode4(), 1);
  // With two bytes left for four, the read fails without moving, so the next one still gets the 2.
  EXPECT_THROW(packet.Decode4(), DecodeError);
  EXPECT_EQ(packet.Decode2(), 2);
  EXPECT_EQ(packet.Decode8(), 0);
  EXPECT_EQ(packet.DecodeStr(), "");
  EXPECT_EQ(packet.Position(), 6);
  EXPECT_THROW(packet.DecodeSingle(), DecodeError);
  std::uint8_t buffer[4];
  EXPECT_THROW(packet.DecodeBuffer(buffer, 1), DecodeError);
  EXPECT_THROW(packet.DecodeBuffer(buffer, -1), DecodeError);
  InPacket text({0xFF, 0xFF, 'a', 0});  // 65,535 units announced
  EXPECT_THROW(text.DecodeStr(), DecodeError);
}

TEST(Packets, FramesShorterThanTheirHeaderSaysAreRefused) {
  for (const std::uint8_t top : {0x00, 0x7F, 0xFF}) {
    Bytes frame(20);
    frame[2] = 3;
    // The highest byte of the length: it makes 3 where two body bytes are present, then a huge
    // number, then one that is negative when signed.
    frame[5] = top;
    EXPECT_THROW(InPacket(frame).unPack(1), DecodeError) << int(top);
  }
  EXPECT_THROW(InPacket({1, 2, 3}).unPack(1), DecodeError);
}

TEST(RecvBuffer, KeepsUnreadBytesAndRefusesWhatHasNoRoom) {
  RecvBuffer buffer(8);
  const Bytes in = {1, 2, 3, 4, 5, 6};
  Bytes out(4);
  ASSERT_TRUE(buffer.Add(in.data(), 6));
  ASSERT_TRUE(buffer.ReadBytes(out.data(), 4));
  ASSERT_TRUE(buffer.Add(in.data(), 6));  // only fits once the unread two have moved to the front
  EXPECT_EQ(buffer.BytesAvalable(), 8);
  EXPECT_FALSE(buffer.Add(in.data(), 1));
  ASSERT_TRUE(buffer.ReadBytes(out.data(), 4));
  EXPECT_THAT(out, ElementsAre(5, 6, 1, 2));
  // A refused read takes nothing; the four bytes are still there for the next.
  EXPECT_FALSE(buffer.ReadBytes(out.data(), 5));
  ASSERT_TRUE(buffer.ReadBytes(out.data(), 4));
  ASSERT_TRUE(buffer.Add(in.data(), 1));
  EXPECT_EQ(buffer.Position(), 0);
}
