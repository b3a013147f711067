/*
 * Times a frame of a Ringscroll with few and with very many rows, first with plain text rows, then
 * with rows of real item cards. LongList builds canvas, view and list in code from one row
 * template, and Ringscroll calls Reload on a row to bind it to an index. The text rows make their
 * label from the index; the bag rows read a static vector that Bag fills. Bag also runs the client
 * that the cards need, so it has to exist before the list and outlast it.
 */
#include <benchmark/benchmark.h>

#include "bench/Client.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "ui/lists/InfinityBaseItem.h"
#include "ui/lists/Ringscroll.h"

// A long list must scroll as smoothly as a short one: a frame of scrolling with 100 rows and with 100,000.

namespace {
class BenchRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override {
    InfinityBaseItem::Reload(infinity, _index);
    object->Find<Text>()->SetText("Row " + std::to_string(_index));
  }
};
REGISTER_COMPONENT(BenchRow);

Object* Element(const char* name, Object* parent, Vec2 size) {
  Object* element = Object::Create(name, parent);
  element->MakeUi();
  element->SetSizeDelta(size);
  return element;
}

/// Hands the view what a layout would.
class Binding : public Fields {
 public:
  Binding(Object* row, Object* content) : row_(row), content_(content) {}
  // Describe passes each field's name and address here. The names are compared as text, and a
  // field with another name keeps its value.
  void Visit(const char* name, void* member, const FieldType& type) override {
    if (std::string_view(name) == "rowTemplate") type.set(member, row_);
    if (std::string_view(name) == "content") type.set(member, content_);
  }

 private:
  Object *row_, *content_;
};

Object* TextRow() {
  Object* row = Element("Row", nullptr, {600, 60});
  row->Add<Image>();
  row->Add<BenchRow>();
  for (int i = 0; i < 8; ++i) Element("Cell", row, {50, 50})->Add<Image>();
  Element("Label", row, {200, 50})->Add<Text>();
  return row;
}

class LongList {
 public:
  // The default argument is evaluated at each call, so every list gets a fresh row. The list takes
  // the row over: it becomes a child of the canvas and is destroyed with it.
  explicit LongList(std::int64_t rows, Object* row = TextRow()) {
    App::SkipDrawing(true);
    canvas->Add<Canvas>();
    row->SetParent(canvas);
    Object* frame = Element("View", canvas, {600, 500});
    // Inactive until the row and the content are bound; otherwise the components could start with
    // these fields still empty. Setup follows once the frame is active again.
    frame->SetActive(false);
    view = frame->Add<ScrollView>();
    Object* content = Element("Content", frame, {600, 0});
    view->SetContent(content);
    Ringscroll* list = frame->Add<Ringscroll>();
    Binding binding(row, content);
    list->Describe(binding);
    frame->SetActive(true);
    list->Setup(static_cast<std::int32_t>(rows));
    App::Step(1 / 60.0f);
  }
  ~LongList() {
    Object::DestroyNow(canvas);
    App::Step(0);
  }
  Object* const canvas = Element("Canvas", nullptr, {800, 600});
  ScrollView* view = nullptr;
};

/// By a third of a row each frame, as a finger does.
void ScrollsByHand(benchmark::State& state) {
  LongList list(state.range(0));
  Object* content = list.view->Content();
  // The view is 500 high, so this is the offset at which the last row reaches its lower edge. The
  // loop goes back to 0 before it would pass that point.
  const float end = content->Size().y - 500;
  float at = 0;
  for (auto _ : state) {
    at = at + 33 < end ? at + 33 : 0;
    content->SetAnchoredPosition({0, at});
    App::Step(1 / 60.0f);
  }
}

/// From one end to the other: every row is bound anew.
void Jumps(benchmark::State& state) {
  LongList list(state.range(0));
  bool isAtEnd = false;
  for (auto _ : state) {
    // The flag flips inside the condition, so the first round goes to 0, the far end, and the next
    // back to 1, the start.
    list.view->SetVerticalPosition((isAtEnd = !isAtEnd) ? 0 : 1);
    App::Step(1 / 60.0f);
  }
}

// --- A bag: eight cards of things in a row

class BenchBagRow : public InfinityBaseItem {
 public:
  static constexpr std::int32_t inRow = 8;
  // Static because the rows are copies made by the list, and this way all of them reach the same
  // entries without being handed anything.
  static inline std::vector<Ptr<ItemShowData>> items;
  void Reload(Ringscroll* infinity, std::int32_t _index) override {
    InfinityBaseItem::Reload(infinity, _index);
    // Row 2 shows the entries 16 to 23. The last of 1000 rows needs entry 7999, so the vector must
    // hold at least 8000.
    for (std::int32_t i = 0; i < inRow; ++i)
      object->Child(i)->Get<SlotItemCard>()->SetCardData(items[_index * inRow + i], true);
  }
};
REGISTER_COMPONENT(BenchBagRow);

struct Bag : Client {
  Bag() {
    Scenes::Create("Bench");
    Object::Copy(Assets::Load<Object>("ResManager"));  // pictures by name
    // The inner loop advances i and always finishes its pass through the table, so the vector ends
    // with 8000 entries or somewhat more: a table of 3000 items would give 9000.
    for (std::int32_t i = 0; i < 1000 * BenchBagRow::inRow;)
      for (const auto& [id, item] : DataItem_Item::Instance()->GetResEnumerator())
        BenchBagRow::items.push_back(Make<ItemShowData>(id, ++i));
  }
  // Runs before the base class stops the client, so the entries don't outlive it in the static
  // vector.
  ~Bag() { BenchBagRow::items.clear(); }
  static Object* Row() {
    Object* row = Element("Row", nullptr, {720, 60});
    row->Add<BenchBagRow>();
    for (int i = 0; i < BenchBagRow::inRow; ++i) Object::Copy(Assets::Load<Object>("SlotItemCard"), row);
    return row;
  }
};

/// Each frame another row comes into view.
void BagScrolls(benchmark::State& state) {
  const Bag bag;
  // Declared after the bag and thus destroyed before it, while the client is still running. Row
  // loads its cards through that client too.
  LongList list(1000, Bag::Row());
  float at = 0;
  for (auto _ : state) {
    // Goes back to the top after 500 steps.
    at = at < 50000 ? at + 100 : 0;
    list.view->Content()->SetAnchoredPosition({0, at});
    App::Step(1 / 60.0f);
  }
}
// The same list without movement, to show how much of BagScrolls is due to scrolling.
void BagRests(benchmark::State& state) {
  const Bag bag;
  const LongList list(1000, Bag::Row());
  for (auto _ : state) App::Step(1 / 60.0f);
}
}  // namespace

BENCHMARK(ScrollsByHand)->Arg(100)->Arg(100000);
BENCHMARK(Jumps)->Arg(100)->Arg(100000);
BENCHMARK(BagScrolls)->Unit(benchmark::kMicrosecond);
BENCHMARK(BagRests)->Unit(benchmark::kMicrosecond);
