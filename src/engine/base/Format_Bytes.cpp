/*
 * Turns byte strings into Base64 text or zlib streams and back, and computes checksums over them.
 * No state is kept between calls: each takes a whole view and returns a new string or number. The
 * two decoding functions build their result in a local string and move it to the caller's only
 * after the last check, so false leaves that string as it was.
 */
#include <zlib.h>

#include <algorithm>
#include <array>

#include "engine/base/Format.h"

namespace {
constexpr char base64Letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

const Bytef* BytesOf(std::string_view text) { return reinterpret_cast<const Bytef*>(text.data()); }
}  // namespace

std::string ToBase64(std::string_view bytes) {
  std::string out;
  out.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t at = 0; at < bytes.size(); at += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - at);
    unsigned group = 0;
    for (std::size_t i = 0; i < 3; ++i)
      group = group << 8 | (i < count ? static_cast<unsigned char>(bytes[at + i]) : 0);
    // A short last group prints count + 1 letters and fills up with '='. "M" makes group 0x4D0000:
    // 19 is T, 16 is Q, so the text is "TQ==".
    for (std::size_t i = 0; i < 4; ++i) out += i <= count ? base64Letters[group >> (18 - 6 * i) & 63] : '=';
  }
  return out;
}

bool FromBase64(std::string_view text, std::string& bytes) {
  static constexpr auto values = [] {
    std::array<signed char, 256> table{};
    table.fill(-1);
    for (int i = 0; i < 64; ++i) table[static_cast<unsigned char>(base64Letters[i])] = static_cast<signed char>(i);
    return table;
  }();
  std::string out;
  out.reserve(text.size() / 4 * 3);
  unsigned group = 0;
  int letters = 0;
  int padding = 0;
  for (const char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    const int value = values[static_cast<unsigned char>(c)];
    // '=' may only be the third or fourth sign of a group. padding is not reset with the group, so
    // a letter in a later group is refused too.
    if (c == '=' ? letters < 2 : value < 0 || padding > 0) return false;
    padding += c == '=';
    group = group << 6 | static_cast<unsigned>(std::max(value, 0));
    if (++letters < 4) continue;
    for (int i = 0; i < 3 - padding; ++i) out += static_cast<char>(group >> (16 - 8 * i));
    letters = 0;  // behind a padded group nothing may follow
    group = 0;
  }
  if (letters != 0) return false;
  bytes = std::move(out);
  return true;
}

// The result for one piece can be passed as `start` for the next, which gives the checksum of both
// joined.
std::uint32_t Crc32(std::string_view bytes, std::uint32_t start) {
  return static_cast<std::uint32_t>(crc32_z(start, BytesOf(bytes), bytes.size()));
}

std::string Deflate(std::string_view bytes) {
  // The bound covers the worst case, so one call is enough. compress2 replaces size with the
  // length really used.
  uLongf size = compressBound(bytes.size());
  std::string packed(size, '\0');
  compress2(reinterpret_cast<Bytef*>(packed.data()), &size, BytesOf(bytes), bytes.size(), Z_DEFAULT_COMPRESSION);
  packed.resize(size);
  return packed;
}

bool Inflate(std::string_view packed, std::string& bytes, std::size_t limit) {
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return false;
  std::string out;
  std::string_view rest = packed;
  int state = Z_OK;
  while (state == Z_OK) {
    // zlib counts input in 32 bits, so long input goes in by pieces of at most 1 GiB. When input
    // runs out before the stream ends, inflate can make no progress, state leaves Z_OK and the
    // result is false.
    if (stream.avail_in == 0) {
      stream.next_in = const_cast<Bytef*>(BytesOf(rest));
      stream.avail_in = static_cast<uInt>(std::min<std::size_t>(rest.size(), 1u << 30));
      rest.remove_prefix(stream.avail_in);
    }
    const std::size_t filled = out.size();
    if (filled > limit) break;
    // One byte above the limit shows that there would be more.
    const std::size_t room = std::min(std::clamp<std::size_t>(filled, 4096, 1u << 26), limit + 1 - filled);
    out.resize(filled + room);
    stream.next_out = reinterpret_cast<Bytef*>(out.data() + filled);
    stream.avail_out = static_cast<uInt>(room);
    state = inflate(&stream, Z_NO_FLUSH);
    out.resize(filled + room - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END || out.size() > limit) return false;
  bytes = std::move(out);
  return true;
}
