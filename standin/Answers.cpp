/*
 * Collects the functions that Answers objects register, in one map built on first use, so that the
 * order of static constructors doesn't matter.
 */
#include "standin/Answers.h"

#include <cstdio>
#include <map>

namespace {
std::map<std::int32_t, Answers::Entry>& All() {
  static std::map<std::int32_t, Answers::Entry> answers;  // filled before main
  return answers;
}
}  // namespace

Answers::Answers(std::initializer_list<Entry> entries) {
  for (Entry entry : entries) {
    if (entry.request >= PacketProtocol::CI_ChatLogin) entry.begins = Begins::Nothing;
    // emplace keeps the first function; a second one is only reported.
    if (!All().emplace(entry.request, entry).second)
      std::fprintf(stderr, "error: two functions answer the request %d\n", entry.request);
  }
}

const Answers::Entry* Answers::Find(std::int32_t request) {
  const auto found = All().find(request);
  return found == All().end() ? nullptr : &found->second;
}
