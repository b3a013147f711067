/*
 * Times small helpers one by one: formatting, lower case, name order, JSON, inflating and storing
 * a preference. Inputs are prepared before the timed loop, and DoNotOptimize keeps results that
 * nobody reads from being dropped by the compiler. SetPreference alone touches the disk and moves
 * the home folder while it runs.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"

namespace {
void FormatNumbers(benchmark::State& state) {
  int number = 0;
  for (auto _ : state) benchmark::DoNotOptimize(Format("{0:#,0} / {1:D3}", ++number, 7));
}
BENCHMARK(FormatNumbers);

void FormatReal(benchmark::State& state) {
  float number = 0;
  for (auto _ : state) benchmark::DoNotOptimize(Format("{0:F1}", number += 0.7f));
}
BENCHMARK(FormatReal);

void LowerCase(benchmark::State& state) {
  const std::string text = state.range(0) ? "Été 가나다 NAME_of_a_Bundle" : "Name_of_a_Bundle/With/Path";
  for (auto _ : state) benchmark::DoNotOptimize(ToLower(text));
}
BENCHMARK(LowerCase)->Arg(0)->Arg(1);

void SortNames(benchmark::State& state) {
  const std::string a = "가나다라 1", b = "가나다라 2";
  for (auto _ : state) benchmark::DoNotOptimize(CompareNames(a, b));
}
BENCHMARK(SortNames);

/// Grows with the number of records.
void ParseJson(benchmark::State& state) {
  // The list is written to text once, and only the reading of that text is timed. The rate is in
  // bytes of text, so sizes from 8 to 4096 records can be compared.
  Json list = Json::NewList();
  for (int i = 0; i < state.range(0); ++i)
    list.Add(Json().Set("id", i).Set("name", "item").Set("rate", 0.25).Set("tags", Json().Add("a").Add(true)));
  const std::string text = list.Write();
  for (auto _ : state) {
    Json read;
    Json::Parse(text, read);
    benchmark::DoNotOptimize(read);
  }
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(text.size()));
}
BENCHMARK(ParseJson)->Range(8, 4096);

void Unpack(benchmark::State& state) {
  std::string text;
  // Multiples of 7 run together as digits, 0714212835 and so on, which gives text that is neither
  // constant nor random. The rate counts these unpacked bytes, not the packed ones.
  for (int i = 0; i < 100'000; ++i) text += std::to_string(i * 7);
  const std::string packed = Deflate(text);
  for (auto _ : state) {
    std::string back;
    Inflate(packed, back);
    benchmark::DoNotOptimize(back);
  }
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(text.size()));
}
BENCHMARK(Unpack);

/// One small change beside so many bytes of other settings: the cost must not grow with them.
void SetPreference(benchmark::State& state) {
  std::string folder = std::filesystem::temp_directory_path().string() + "/bench-XXXXXX";
  // mkdtemp writes the real name over the six X's in place, so folder afterwards names the
  // directory that remove_all has to delete.
  Files::SetHome(mkdtemp(folder.data()));
  Prefs::SetText("other", std::string(static_cast<std::size_t>(state.range(0)), 'x'));
  int number = 0;
  // The number changes each round, so no round stores a value that is already there.
  for (auto _ : state) Prefs::SetInt("small", ++number);
  std::filesystem::remove_all(folder);
  Files::SetHome("");
}
BENCHMARK(SetPreference)->Range(1, 1 << 20);
}  // namespace
