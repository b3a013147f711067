/*
 * Times the loading of large design tables and the look-ups in them, next to a bare inflate and
 * parse as the lower mark. The rows are generated from the column descriptions of the row types,
 * deflated, and put in place as text assets under the table's name with _za behind it. The tables
 * are reached through Instance(), so a file has to be in place before the first look-up.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <simdjson.h>

#include "data/resources/MessageTable.h"
#include "data/resources/TextAssets.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"

// Tables of 20 MB, against inflating and parsing the same file without keeping anything.

namespace {
class Skills : public DesignTable<Skills, stResData_SkillBase, RowKey<&stResData_SkillBase::id>> {};
using Pair = stResData_DrawRate;
// The key is composed of two columns, each filled up to three digits: Type 1 and reward_group 2
// give 001_002.
class Rates : public DesignTable<Rates, Pair, TextKey<"{0:D3}_{1:D3}", &Pair::Type, &Pair::reward_group>> {};

constexpr std::size_t size = 20 << 20;

/// Rows with a value in every column.
std::string Rows(const RowType& type, const std::string& key, int keyBase) {
  std::string json = "[";
  // The size is checked between rows, so the text ends with a whole row and comes out slightly
  // above 20 MB.
  for (int row = 0; json.size() < size; ++row) {
    json += row ? ",{" : "{";
    for (const Column& column : type.columns) {
      // The address tells the first column from the others; it alone gets no comma in front.
      if (&column != type.columns.data()) json += ',';
      json += '"' + column.name + "\":";
      // The key column counts on from keyBase and never repeats, while the others go round from 0
      // to 999: with keyBase 1, row 1500 has the key 1501 and 500 elsewhere.
      const std::string number = std::to_string(column.name == key ? keyBase + row : row % 1000);
      if (column.kind == Column::Kind::Text)
        json += column.name == key ? '"' + number + '"' : "\"A text of some words, number " + number + '"';
      else
        json += column.kind == Column::Kind::Int ? number : number + ".25";
    }
    json += '}';
  }
  return json + "]";
}

const std::string& SkillFile() {
  // Made at the first call and kept for the whole run, since generating and deflating 20 MB is
  // slow. The callers ask for it outside their timed loops.
  static const std::string file = Deflate(Rows(RowTypeOf<stResData_SkillBase>(), "id", 1));
  return file;
}
const std::string& MessageFile() {
  static const std::string file = Deflate(Rows(RowTypeOf<stResData_StringTable>(), "StringKey", 10000));
  return file;
}

/// Every value is looked at, none is kept.
std::size_t Walk(simdjson::ondemand::document& document) {
  std::size_t sum = 0;
  for (simdjson::ondemand::object row : document.get_array())
    for (auto member : row) {
      std::int64_t number = 0;
      std::string_view text;
      auto value = member.value();
      // Whole numbers are tried first, then text. A real such as 5.25 fails both and adds nothing
      // to the sum.
      if (value.get_int64().get(number) == simdjson::SUCCESS)
        sum += static_cast<std::size_t>(number);
      else if (value.get_string().get(text) == simdjson::SUCCESS)
        sum += text.size();
    }
  return sum;
}

void InflateAndParse(benchmark::State& state, const std::string& file) {
  for (auto _ : state) {
    std::string text;
    Inflate(file, text);
    // simdjson may read some bytes past the end of the text, so the buffer needs spare capacity.
    // The length stays as it is, and iterate is told both.
    text.reserve(text.size() + simdjson::SIMDJSON_PADDING);
    simdjson::ondemand::parser parser;
    simdjson::ondemand::document document = parser.iterate(text.data(), text.size(), text.capacity());
    benchmark::DoNotOptimize(Walk(document));
  }
}
BENCHMARK_CAPTURE(InflateAndParse, Skills, SkillFile())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(InflateAndParse, Messages, MessageFile())->Unit(benchmark::kMillisecond);

template <class Table>
void Load(benchmark::State& state, const std::string& name, const std::string& file) {
  TextAssets::Replace(name + "_za", file);
  // Tables loaded earlier are dropped, so that Instance() below has to build from the file just
  // put in place.
  TableBase::ForgetAll();
  // Small blocks are counted in uordblks and large ones, which malloc maps on their own, in
  // hblkhd. Big tables may use both, so the sum is needed. A growth of 40 MB is reported as
  // kept/size 2.
  const std::size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
  if (Table::Instance()->GetCount() == 0) state.SkipWithError("no rows");
  const std::size_t after = mallinfo2().uordblks + mallinfo2().hblkhd;
  state.counters["kept/size"] = static_cast<double>(after - before) / static_cast<double>(size);
  // The memory was measured on the first load; the clock runs over repeated loads into the same
  // instance.
  for (auto _ : state) Table::Instance()->Init_Dictionary();
  TextAssets::Replace(name + "_za", "");
  TableBase::ForgetAll();
}
void LoadSkills(benchmark::State& state) { Load<Skills>(state, "Skills", SkillFile()); }
BENCHMARK(LoadSkills)->Unit(benchmark::kMillisecond);
void LoadMessages(benchmark::State& state) {
  Load<MessageData_StringTable>(state, "MessageData_StringTable", MessageFile());
}
BENCHMARK(LoadMessages)->Unit(benchmark::kMillisecond);

void LookUpByNumber(benchmark::State& state) {
  TextAssets::Replace("Skills_za", SkillFile());
  int id = 0;
  // The ids go round from 1 to 5000, as the keys of SkillFile begin at 1.
  for (auto _ : state) benchmark::DoNotOptimize(Skills::Instance()->GetResource(id++ % 5000 + 1));
}
BENCHMARK(LookUpByNumber);

void LookUpByComposedText(benchmark::State& state) {
  TextAssets::Replace("Rates_za", Deflate(R"([{"Type":1,"reward_group":2}])"));
  for (auto _ : state) benchmark::DoNotOptimize(Rates::Instance()->GetResource(1, 2));
}
BENCHMARK(LookUpByComposedText);

void LookUpByText(benchmark::State& state) {
  TextAssets::Replace("MessageData_StringTable_za", MessageFile());
  // The keys of MessageFile begin at 10000, so 12345 is that of row 2345, counted from 0.
  for (auto _ : state) benchmark::DoNotOptimize(MessageData_StringTable::Instance()->GetResource("12345"));
}
BENCHMARK(LookUpByText);
}  // namespace
