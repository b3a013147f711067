/*
 * Writes each message to stderr at once and then hands it, with its call stack, to the receivers.
 * Receivers run on the main thread: a message from another thread is queued there through
 * App::OnMainThread. For that reason the list of receivers has no lock, and adding and removing
 * belong on the main thread too. Stack turns raw frames into short names by way of Demangled and
 * ShortName.
 */
#include "engine/Log.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <memory>
#include <thread>
#include <vector>

#include "engine/App.h"

namespace {
struct Listener {
  int token;
  Log::Receiver receiver;
  bool running = false;
  bool removed = false;
};

struct Listeners {
  // Shared, so that an entry removed during Deliver lives on in the copy that is being walked.
  std::vector<std::shared_ptr<Listener>> all;
  int lastToken = 0;
};

/// Never destroyed: objects with static lifetime log in their destructors.
Listeners& TheListeners() {
  static auto* const listeners = new Listeners;
  return *listeners;
}

const std::thread::id mainThread = std::this_thread::get_id();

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
  // A copy, because a receiver may add or remove receivers while it runs; one added now is not in
  // this round.
  const auto listeners = TheListeners().all;
  for (const auto& listener : listeners) {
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
  if (level == LogLevel::Exception || level == LogLevel::Assert) out += stack;
  std::fwrite(out.data(), 1, out.size(), stderr);  // one call: lines of several threads don't mix

  if (std::this_thread::get_id() == mainThread)
    Deliver(line, stack, level);
  else
    App::OnMainThread([line = std::move(line), stack = std::move(stack), level] { Deliver(line, stack, level); });
}

std::string Demangled(const char* symbol) {
  int status = 0;
  // __cxa_demangle allocates with malloc, hence free; a name it can't read is returned unchanged.
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 && name ? name.get() : symbol;
}

/// "Class::Method" of a whole signature: what stands before the argument list, without return type and templates.
std::string ShortName(std::string_view signature) {
  // For "void Box<int>::Add(int)" the space drops "void", "<int>" is skipped and the bracket ends
  // the name, which leaves "Box::Add".
  std::string name;
  int depth = 0;  // inside <>
  for (std::size_t i = 0; i < signature.size(); ++i) {
    const char c = signature[i];
    if (signature.substr(i).starts_with("(anonymous namespace)::")) {
      i += std::string_view("(anonymous namespace)::").size() - 1;
    } else if (signature.substr(i).starts_with("operator")) {
      // Searches from behind the operator's first sign, so "operator()(int)" ends at its second
      // opening bracket and gives "operator()".
      const std::size_t end = signature.find('(', i + 9);
      if (depth == 0) name += signature.substr(i, end == std::string_view::npos ? end : end - i);
      if (depth == 0) break;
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
}  // namespace

void Log::Write(LogLevel level, std::string_view line) {
  // Off the main thread the list isn't touched and a listener is assumed. A stack is taken only
  // where someone may read it.
  const bool listened = std::this_thread::get_id() != mainThread || !TheListeners().all.empty();
  const bool shown = level == LogLevel::Exception || level == LogLevel::Assert;
  WriteWithStack(level, std::string(line), listened || shown ? Stack(2) : std::string());
}

void Log::CurrentException(std::string_view where) {
  std::string what = "unknown exception";
  try {
    // A bare throw with no current exception would end the program.
    if (std::current_exception()) throw;
  } catch (const std::exception& exception) {
    what = exception.what();
  } catch (...) {
  }
  WriteWithStack(LogLevel::Exception, std::string(where) + ": " + what, Stack(2));
}

int Log::AddReceiver(Receiver receiver) {
  Listeners& listeners = TheListeners();
  listeners.all.push_back(std::make_shared<Listener>(Listener{++listeners.lastToken, std::move(receiver)}));
  return listeners.lastToken;
}

void Log::RemoveReceiver(int token) {
  std::erase_if(TheListeners().all, [token](const std::shared_ptr<Listener>& listener) {
    // Reaches a Deliver under way: its copy still holds the entry but skips it from now on.
    if (listener->token == token) listener->removed = true;
    return listener->token == token;
  });
}

std::string Log::Stack(int skip) {
  std::array<void*, 32> frames;
  const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
  std::string text;
  for (int i = skip; i < count; ++i) {
    Dl_info info;
    // Frames without a symbol name are left out, so the text can have fewer lines than the stack
    // has frames.
    if (!dladdr(frames[i], &info) || !info.dli_sname) continue;
    text += ShortName(Demangled(info.dli_sname));
    text += '\n';
  }
  return text;
}

std::string Log::FunctionName(const std::source_location& where) { return ShortName(where.function_name()); }
