/*
 * Puts a level prefix before log lines, writes them to stderr if the switches allow, and hands
 * them to the receivers. A line written on the main thread reaches the receivers before the call
 * returns; one from another thread goes through App::OnMainThread. Stacks are taken as raw
 * addresses and turned into names only when a line needs them. The replacement of __cxa_throw
 * notes the frames of the latest throw in each thread, which CurrentException matches to the
 * exception in hand. The receiver list has no lock, so adding and removing belong on the main
 * thread.
 */
#include "engine/base/Log.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <memory>
#include <mutex>
#include <thread>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/objects/App.h"

namespace {
// Shared ownership lets the copy of the list in Deliver keep a receiver alive even if it removes
// itself while running.
struct Listener {
  int token;
  Log::Receiver receiver;
  bool running = false;
  bool removed = false;
};

struct Listeners {
  std::vector<std::shared_ptr<Listener>> all;
  int lastToken = 0;
};

/// Never destroyed: objects with static lifetime log in their destructors.
Listeners& TheListeners() {
  static auto* const listeners = new Listeners;
  return *listeners;
}

// Set during static initialisation, so it holds only if that runs on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

std::atomic<bool> areLinesPrinted = false, isMuted = false;

const char* NameOf(LogLevel level) {
  switch (level) {
    case LogLevel::Error: return "error: ";
    case LogLevel::Assert: return "assert: ";
    case LogLevel::Warning: return "warning: ";
    case LogLevel::Exception: return "exception: ";
    case LogLevel::Log: break;
  }
  return "";
}

/// What a receiver itself logs reaches all the others, but not the receiver again.
void Deliver(const std::string& line, const std::string& stack, LogLevel level) {
  // A copy, since a receiver may add or remove receivers while the loop runs; one added now misses
  // this line.
  const auto listeners = TheListeners().all;
  for (const auto& listener : listeners) {
    // The first flag stops a receiver that logs from calling itself without end; the second skips
    // one taken off the list earlier in this pass, which still stands in the copy.
    if (listener->running || listener->removed) continue;
    listener->running = true;
    try {
      listener->receiver(line, stack, level);
    } catch (...) {
      std::fputs("error: a receiver of the log threw an exception\n", stderr);
    }
    listener->running = false;
  }
}

void WriteWithStack(LogLevel level, std::string line, std::string stack) {
  std::string out = NameOf(level) + line + "\n";
  // The stack of a plain error goes to the receivers only.
  if (level == LogLevel::Exception || level == LogLevel::Assert) out += stack;
  if (!isMuted && (level != LogLevel::Log || areLinesPrinted))
    std::fwrite(out.data(), 1, out.size(), stderr);  // one call: lines of several threads don't mix

  if (std::this_thread::get_id() == mainThread)
    Deliver(line, stack, level);
  else
    App::OnMainThread([line = std::move(line), stack = std::move(stack), level] { Deliver(line, stack, level); });
}

struct Frames {
  std::array<void*, 32> at;
  int count = 0;
  void Take() { count = backtrace(at.data(), static_cast<int>(at.size())); }
};

/// Where the exception thrown last in this thread came from.
struct Throw {
  const void* exception = nullptr;
  Frames frames;
};
thread_local Throw lastThrow;

std::string Demangled(const char* symbol) {
  int status = 0;
  // The demangler allocates its result with malloc, hence free; if it fails, the symbol is
  // returned as it stands.
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 && name ? name.get() : symbol;
}

// Tells the keyword from names that merely contain it: "operator==" counts, "operatorName"
// doesn't.
bool IsOperator(std::string_view signature, std::size_t at) {
  constexpr std::string_view word = "operator";
  const auto isLetter = [&](std::size_t i) {
    return i < signature.size() && (std::isalnum(static_cast<unsigned char>(signature[i])) || signature[i] == '_');
  };
  return signature.substr(at, word.size()) == word && !isLetter(at + word.size()) && (at == 0 || !isLetter(at - 1));
}

/// "Class::Method" of a whole signature: what stands before the argument list, without return type and templates.
std::string ShortName(std::string_view signature) {
  // Of "Vec3 Quat::Angles() const" the blank after Vec3 empties the name and the parenthesis ends
  // it, which leaves "Quat::Angles".
  std::string name;
  int depth = 0;  // inside <>
  for (std::size_t i = 0; i < signature.size(); ++i) {
    const char c = signature[i];
    if (signature.substr(i).starts_with("(anonymous namespace)::")) {
      i += std::string_view("(anonymous namespace)::").size() - 1;
    } else if (depth == 0 && IsOperator(signature, i)) {
      // The search starts past "operator(" so that the call operator keeps its own pair:
      // "Foo::operator()(int)" gives "Foo::operator()".
      const std::size_t end = signature.find('(', i + std::string_view("operator(").size());
      name += signature.substr(i, end == std::string_view::npos ? end : end - i);
      break;
    } else if (c == '<') {
      ++depth;
    } else if (c == '>') {
      --depth;
    } else if (depth == 0 && c == '(') {
      break;
    } else if (depth == 0 && (c == ' ' || c == '*' || c == '&')) {
      name.clear();  // so far it was the return type
    } else if (depth == 0) {
      name += c;
    }
  }
  return name;
}

std::string NameAt(const void* returnAddress) {
  // A call that never returns may be the function's last byte: what follows belongs to another one.
  const void* const call = static_cast<const char*>(returnAddress) - 1;
  Dl_info info;
  return dladdr(call, &info) && info.dli_sname ? ShortName(Demangled(info.dli_sname)) : "";
}

/// Without the frames of the log itself. Functions without external linkage have no name here and are left out.
std::string NamesOf(const Frames& frames, int skip) {
  static std::mutex mutex;
  static auto* const known = new std::unordered_map<void*, std::string>;  // finding a name takes a while
  const std::lock_guard lock(mutex);
  std::string text;
  int names = 0;
  for (int i = 0; i < frames.count; ++i) {
    void* const address = frames.at[static_cast<std::size_t>(i)];
    const auto [at, isNew] = known->try_emplace(address);
    if (isNew) at->second = NameAt(address);
    const std::string& name = at->second;
    constexpr int deepestOwn = 6;
    // Own frames among the first six restart the list, so that it begins at the code that logged
    // or threw; the skipped names are counted from there.
    if (i < deepestOwn && (name.starts_with("Log::") || name == "__cxa_throw")) {
      text.clear();
      names = 0;
    } else if (!name.empty() && ++names > skip) {
      text += name + "\n";
    }
  }
  return text;
}
}  // namespace

/// Stands before the language's own function of this name, so that an exception's stack is known when it is caught.
extern "C" void __cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  lastThrow.exception = exception;
  // Only addresses are taken here: looking up names would make each throw slow.
  lastThrow.frames.Take();
  using Original = void (*)(void*, std::type_info*, void (*)(void*));
  // Finds the next definition in the library search order, the one this function hides; looked up
  // once.
  static const auto original = reinterpret_cast<Original>(dlsym(RTLD_NEXT, "__cxa_throw"));
  original(exception, type, destroy);
  std::abort();  // the original never returns
}

void Log::PrintLines(bool on) { areLinesPrinted = on; }
void Log::Mute(bool on) { isMuted = on; }

void Log::Write(LogLevel level, std::string_view line) {
  const bool isPlain = level == LogLevel::Log || level == LogLevel::Warning;
  WriteWithStack(level, std::string(line), isPlain ? std::string() : Stack());
}

void Log::CurrentException(std::string_view where) {
  const std::exception_ptr exception = std::current_exception();
  std::string what = "unknown exception";
  try {
    // Rethrowing gives access to the exception's type. It doesn't pass through __cxa_throw, so
    // lastThrow stays as it was.
    if (exception) std::rethrow_exception(exception);
  } catch (const std::exception& known) {
    what = known.what();
  } catch (...) {
  }
  const void* thrown = nullptr;
  static_assert(sizeof exception == sizeof thrown);
  // The pointer object holds just the address of the thrown object, the same one __cxa_throw was
  // given. If this thread has thrown something else since, or the exception came from another
  // thread, the addresses differ and the stack of the catch is used.
  std::memcpy(&thrown, static_cast<const void*>(&exception), sizeof thrown);
  WriteWithStack(LogLevel::Exception, std::string(where) + ": " + what,
                 thrown && thrown == lastThrow.exception ? NamesOf(lastThrow.frames, 0) : Stack());
}

int Log::AddReceiver(Receiver receiver) {
  Listeners& listeners = TheListeners();
  listeners.all.push_back(std::make_shared<Listener>(Listener{++listeners.lastToken, std::move(receiver)}));
  return listeners.lastToken;
}

void Log::RemoveReceiver(int token) {
  std::erase_if(TheListeners().all, [token](const std::shared_ptr<Listener>& listener) {
    if (listener->token == token) listener->removed = true;
    return listener->token == token;
  });
}

std::string Log::Stack(int skip) {
  Frames frames;
  frames.Take();
  return NamesOf(frames, skip);
}

std::string Log::FunctionName(const std::source_location& where) { return ShortName(where.function_name()); }
