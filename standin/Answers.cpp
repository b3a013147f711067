#include "standin/Answers.h"

#include <cstdio>
#include <map>

namespace {
std::map<std::int32_t, Answer>& All() {
  static std::map<std::int32_t, Answer> answers;  // filled before main
  return answers;
}
}  // namespace

Answers::Answers(std::initializer_list<Entry> entries) {
  for (const Entry& entry : entries)
    if (!All().emplace(entry.request, entry.answer).second)
      std::fprintf(stderr, "error: two functions answer the request %d\n", entry.request);
}

Answer Answers::Find(std::int32_t request) {
  const auto found = All().find(request);
  return found == All().end() ? nullptr : found->second;
}

bool Answers::HasResultCode(std::int32_t request) { return request < PacketProtocol::CI_ChatLogin; }
