/*
 * Turns mangled type names into readable ones for the message of EmptyRef; text that can't be
 * demangled comes back as it was given.
 */
#include "engine/base/Thing.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string ReadableType(const char* type) {
  int status = 0;
  // The demangled name is allocated with malloc, hence std::free.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type, nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : type;
}

EmptyRef::EmptyRef(const char* type) : std::runtime_error("used an empty reference to " + ReadableType(type)) {}

void ThrowEmptyRef(const char* type) { throw EmptyRef(type); }
