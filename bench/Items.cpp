/*
 * Fills the user's bag in memory and times the rune popup and the inventory screen on it: opening,
 * filtering and sorting. FullBag starts the client, loads the resource object and writes the
 * entries into UserData, which is static and therefore cleared before and after. Open copies a
 * layout, has its list made and steps one frame. Those steps pass a time of 0, so the frame's work
 * is done without the clock moving on.
 */
#include <benchmark/benchmark.h>

#include "bench/Client.h"
#include "cards/item/InvenItemList.h"
#include "data/item/DataItem_Item.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Canvas.h"
#include "items/runes/lists/InvenRuneList.h"
#include "net/session/UserData.h"

// The lists of a player with 3,000 runes and 5,000 other things. Each measures up to the end of the frame in which the
// cards show their new entries; painting that frame, which doesn't depend on the size of the list, is left out.

namespace {
struct FullBag : Client {
  FullBag() {
    Scenes::Create("Bench");
    Object::Copy(Assets::Load<Object>("ResManager"));
    NetworkModule::UserData::ClearUserKey();
    std::vector<std::int32_t> runes, things;
    for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
      if (row->excelData.Inven == 1) runes.push_back(id);
      if (row->excelData.Inven == 0) things.push_back(id);
    }
    // A stride of seven mixes the kinds: with 100 kinds the indices run 0, 7, 14 up to 98 and then
    // 5. Both vectors must hold something, as their sizes are divisors here.
    for (std::size_t i = 0; i < 3000; ++i) MakeRune(Add(runes[i * 7 % runes.size()]));
    for (std::size_t i = 0; i < 5000; ++i) Add(things[i % things.size()]);
    App::SkipDrawing(true);
  }
  ~FullBag() { NetworkModule::UserData::ClearUserKey(); }

  InventoryData& Add(std::int32_t itemID) {
    const auto entry = Make<InventoryData>();
    // The serial number is the key in the bag, so it must not repeat. Runes are added first and
    // get 1 to 3000, the other things 3001 to 8000.
    entry->ISN = ++serial;
    entry->ItemID = itemID;
    entry->Amount = 1;
    entry->FindBaseData();
    NetworkModule::UserData::dInventoryDatas->Datas.Set(entry->ISN, entry);
    return *entry;
  }
  static void MakeRune(InventoryData& entry) {
    RuneData& rune = *entry.sRuneData;
    rune.ISN = entry.ISN;
    rune.ItemID = entry.ItemID;
    // Levels 0 to 15, spread evenly over the runes.
    rune.RuneLevel = entry.ISN % 16;
    rune.FindBaseData();
    for (std::int32_t slot = 1; slot <= 4; ++slot) {
      const auto option = Make<RuneOptionData>();
      option->OptionSlot = slot;
      // The slots 1 to 4 get the options 5100, 5200, 5300 and 5400. Param stays within 0 to 96 and
      // differs between runes, which gives sorting something to compare: serial 50 in slot 2 has
      // 100 % 97 = 3.
      option->OptionID = 5000 + 100 * slot;
      option->Param = entry.ISN * slot % 97;
      option->FindBaseData();
      rune.dRuneOptionDatas->SetData(option);
    }
  }

  /// The list of a screen, made from its layout.
  template <class List>
  static List* Open(const char* layout) {
    List* list = Object::Copy(Assets::Load<Object>(layout))->Find<List>();
    list->MakeInvenList();
    App::Step(0);
    return list;
  }

  std::int32_t serial = 0;
};

template <class List>
void OpenList(benchmark::State& state, const char* layout) {
  // Not used by name, but it must live through the loop: it holds the running client and the
  // entries.
  const FullBag bag;
  for (auto _ : state) {
    List* list = FullBag::Open<List>(layout);
    state.PauseTiming();
    state.counters["entries"] = static_cast<double>(list->listHeroShow.size());
    // The list sits somewhere inside the copied layout, so the whole tree is destroyed from its
    // root. That and the step after it happen with the timer paused, and the next round starts
    // without the old screen.
    Object::DestroyNow(list->object->Root());
    App::Step(0);
    state.ResumeTiming();
  }
}
void OpenRunes(benchmark::State& state) { OpenList<InvenRuneList>(state, "KxGamePopup_HeroRune"); }
void OpenBag(benchmark::State& state) { OpenList<InvenItemList>(state, "KxGameScreen_InvenList"); }
BENCHMARK(OpenRunes)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenBag)->Unit(benchmark::kMillisecond);

/// Filters that keep every rune, which is the most work.
void FilterRunes(benchmark::State& state) {
  const FullBag bag;
  InvenRuneList* list = FullBag::Open<InvenRuneList>("KxGamePopup_HeroRune");
  std::int32_t round = 0;
  for (auto _ : state) {
    // The first sub-option alternates between 2 and 1, so no round repeats the filter before it.
    list->SelectFilter({.sortIndex = RuneFilter::FirstOption, .nSub1Option = 1 + ++round % 2, .nSub2Option = 3});
    App::Step(0);
  }
}
BENCHMARK(FilterRunes)->Unit(benchmark::kMillisecond);

void SortRunes(benchmark::State& state) {
  const FullBag bag;
  InvenRuneList* list = FullBag::Open<InvenRuneList>("KxGamePopup_HeroRune");
  std::int32_t round = 0;
  for (auto _ : state) {
    // Alternates between 1 and 0, so each call asks for another choice than the last.
    list->OnButtonDropDownList(++round % 2);
    App::Step(0);
  }
}
BENCHMARK(SortRunes)->Unit(benchmark::kMillisecond);
}  // namespace
