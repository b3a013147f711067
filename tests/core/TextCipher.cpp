/*
 * Checks that enciphered texts come back unchanged for the accepted key lengths, that failures
 * yield no value instead of an exception, and that an NTP answer is read field by field from its
 * raw bytes.
 */
#include <gtest/gtest.h>

#include "core/AES.h"
#include "core/time/NTPClient.h"

TEST(AES, TextsComeBackWhateverTheyHold) {
  const std::string key16(16, 'k'), key32(32, 'k');
  for (const auto& [key, start] : {std::pair{key16, key16}, {key32, key16}, {key16, key32}, {key32, key32}})
    for (const char* text : {"", "secret@example", "비밀번호"}) {
      const AES cipher(key, start);
      const std::optional<std::string> enciphered = cipher.Encrypt(text);
      ASSERT_TRUE(enciphered);
      EXPECT_EQ(cipher.Decrypt(*enciphered), text);
    }
  // Padding fills a whole block of 16 bytes even for an empty text, which makes 24 characters of
  // Base64.
  EXPECT_EQ(AES(key16, key16).Encrypt("")->size(), 24u);  // one block
  EXPECT_EQ(AES(key16, key16).Decrypt(*AES(key16, key16).Encrypt("\xEF\xBB\xBF\xEF\xBB\xBFx")), "x");
}

TEST(AES, AFailureIsNoText) {
  const AES none(std::string(20, 'k'), std::string(16, 'k'));
  EXPECT_FALSE(none.isKeyCheck);
  EXPECT_FALSE(none.Encrypt("text"));
  EXPECT_FALSE(none.Decrypt("text"));
  const AES cipher(std::string(16, 'k'), std::string(16, 'k'));
  for (const char* damaged : {"no Base64!", "YWJj", ""}) EXPECT_FALSE(cipher.Decrypt(damaged)) << damaged;
}

TEST(NTPClient, ReadsTheFieldsOfAnAnswer) {
  Morvel::NTPClient client("localhost");
  // 0x24 holds version 4 and mode 4, a server's answer; 0x23 below has mode 3, a client's. The
  // poll interval is 2^6 = 64 seconds. 0xEC is a signed -20, and 2^-20 seconds are about 0.00095
  // milliseconds.
  client.NTPData = {0x24, 16, 6, 0xEC};
  EXPECT_TRUE(client.IsResponseValid());
  EXPECT_EQ(client.VersionNumber(), 4);
  EXPECT_EQ(client.Stratum(), Morvel::_Stratum::Reserved);
  EXPECT_EQ(client.ReferenceID(), "");
  EXPECT_EQ(client.PollInterval(), 64u);
  EXPECT_NEAR(client.Precision(), 0.00095, 0.00001);
  for (const std::uint64_t moment : {3'900'000'000'001u, 3'900'000'000'499u, 3'900'000'000'999u}) {
    client.SetDate(Morvel::NTPClient::offOriginateTimestamp, moment);
    EXPECT_EQ(client.GetMilliSeconds(Morvel::NTPClient::offOriginateTimestamp), moment);
  }
  client.NTPData[0] = 0x23;
  EXPECT_FALSE(client.IsResponseValid());
}
