#pragma once

#include <initializer_list>
#include <type_traits>
#include <utility>

#include "data/table/MultiKeyDictionary.h"
#include "data/table/TableBase.h"
#include "engine/base/Value.h"

/// How to declare a table
/// ======================
/// The records (one per kind of row, named st…) stand in data/rows/. A table without rules of its own is one line in a
/// header named after it:
///
///   class DataMain_Grade : public DesignTable<DataMain_Grade, stResData_Grade, RowKey<&stResData_Grade::Grade>> {};
///
/// and is used like this; the file is read at the first use:
///
///   const auto grade = DataMain_Grade::Instance()->GetResource(hero.nGrade);   // a Ptr; none: no such row
///   if (grade) price = grade->excelData.Price;                                 // excelData is the record
///   for (const auto& [key, row] : DataMain_Grade::Instance()->GetResEnumerator()) …   // in the order of the file
///
/// Keys:
///   RowKey<&R::id>                                    a whole number or a text
///   TextKey<"{0:D3}_{1:D3}", &R::Type, &R::Order>     GetResource(type, order) or GetResource("003_012")
///   RowKey<&R::mode, &R::index>                       two levels: GetResource(mode, index), GetResEnumerator(mode)
/// A member of the row (below), also a function, serves as well as one of the record.
///
/// Derived fields and texts: derive a row and name it in place of the record. Its Init_Editor_LoadRow runs once the
/// record is filled. Tables whose rows resolve texts say so when they follow a change of the language:
///
///   struct DataHero_PhaseRow : TableRow<stResData_Phase> {
///     std::vector<std::int32_t> listSkill;
///     void Init_Editor_LoadRow() { ReadText(excelData.name); … }               // ReadText: see ResManagerMessage.h
///   };
///   class DataHero_Phase : public DesignTable<DataHero_Phase, DataHero_PhaseRow,
///   RowKey<&stResData_Phase::phase_index>,
///                                             TableBase::OnLanguage::Reload> { … };
///
/// Other rooms keep a row as Ptr<const DataHero_PhaseRow> and need only its forward declaration.
///
/// Rules of the table itself are overrides: Accept (rows to leave out), OnClear, OnRow, OnDuplicate, OnLoaded (second
/// indexes, counters). A GetResource of its own hides the inherited one; finders call Load() first.
///
/// Numbered columns are arrays by the column's own number: `excelData.skill[1]` is skill1. Enumerations of columns are
/// `enum class X : std::int32_t`, so that unknown numbers survive the cast.
///
/// The rows are written in content/tables/ (see content/README.md). Tests put a file in place with
/// tests/support/TableFile.h.
template <class Record>
struct TableRow {
  Record excelData;
};

namespace TableKeys {
template <class Row>
struct RowOf {
  using type = TableRow<Row>;
};
template <class Row>
  requires requires { &Row::excelData; }
struct RowOf<Row> {
  using type = Row;
};

/// A column of the record, or a field or function of the row.
template <auto member, class Row>
decltype(auto) Read(const Row& row) {
  if constexpr (std::is_invocable_v<decltype(member), const Row&>)
    return std::invoke(member, row);
  else
    return std::invoke(member, row.excelData);
}
template <class T>
using Stored = std::conditional_t<std::is_convertible_v<T, std::string_view>, std::string, std::int32_t>;

/// A number or a text of a composite key or a log line.
struct Part {
  template <class N>
    requires(std::is_integral_v<N> || std::is_enum_v<N>)
  Part(N n) : number(static_cast<std::int32_t>(n)) {}
  Part(std::string_view t) : text(t), isText(true) {}
  Part(const std::string& t) : Part(std::string_view(t)) {}
  Part(const char* t) : Part(std::string_view(t)) {}
  std::int32_t number = 0;
  std::string_view text;
  bool isText = false;
};
/// "{0:D3}_{1:D3}" of the parts. Keys of up to 15 characters cost no allocation.
std::string Compose(std::string_view format, std::initializer_list<Part> parts);

template <std::size_t N>
struct Format {
  constexpr Format(const char (&text)[N]) { std::copy_n(text, N, characters); }
  constexpr operator std::string_view() const { return {characters, N - 1}; }
  char characters[N];
};
template <class T>
decltype(auto) AsKey(const T& key) {  // enumerations count as their numbers
  if constexpr (std::is_enum_v<T>)
    return static_cast<std::int32_t>(key);
  else if constexpr (std::is_integral_v<T>)
    return static_cast<std::int32_t>(key);
  else
    return std::string_view(key);
}
}  // namespace TableKeys

/// One column, or two levels.
template <auto... members>
struct RowKey;

template <auto member>
struct RowKey<member> {
  template <class Row>
  using Value = TableKeys::Stored<decltype(TableKeys::Read<member>(std::declval<const Row&>()))>;
  template <class Row>
  using Index = OrderedMap<Value<Row>, Ptr<const Row>>;
  template <class Row>
  static bool Add(Index<Row>& index, const Ptr<const Row>& row) {
    return index.Add(Value<Row>(TableKeys::Read<member>(*row)), row);
  }
  template <class Row>
  static std::string Print(const Row& row) {
    return TableKeys::Compose("{0}", {TableKeys::Read<member>(row)});
  }
  template <class Index, class K>
  static auto* Find(const Index& index, const K& key) {
    return index.Find(TableKeys::AsKey(key));
  }
  template <class K>
  static std::string PrintWanted(const K& key) {
    return TableKeys::Compose("{0}", {key});
  }
};

template <auto first, auto second>
struct RowKey<first, second> {
  template <class Row, auto member>
  using Value = TableKeys::Stored<decltype(TableKeys::Read<member>(std::declval<const Row&>()))>;
  template <class Row>
  using Index = MultiKeyDictionary<Value<Row, first>, Value<Row, second>, Ptr<const Row>>;
  template <class Row>
  static bool Add(Index<Row>& index, const Ptr<const Row>& row) {
    return index[Value<Row, first>(TableKeys::Read<first>(*row))].Add(Value<Row, second>(TableKeys::Read<second>(*row)),
                                                                      row);
  }
  template <class Row>
  static std::string Print(const Row& row) {
    return TableKeys::Compose("{0} subIndex ={1}", {TableKeys::Read<first>(row), TableKeys::Read<second>(row)});
  }
  template <class Index, class K1, class K2>
  static auto* Find(const Index& index, const K1& key1, const K2& key2) {
    return index.Find(TableKeys::AsKey(key1), TableKeys::AsKey(key2));
  }
  template <class K1, class K2>
  static std::string PrintWanted(const K1& key1, const K2&) {
    return TableKeys::Compose("{0}", {key1});
  }
};

/// Several columns written into one text.
template <TableKeys::Format format, auto... members>
struct TextKey {
  template <class Row>
  using Index = OrderedMap<std::string, Ptr<const Row>>;
  template <class Row>
  static std::string Print(const Row& row) {
    return TableKeys::Compose(format, {TableKeys::Read<members>(row)...});
  }
  template <class Row>
  static bool Add(Index<Row>& index, const Ptr<const Row>& row) {
    return index.Add(Print(*row), row);
  }
  template <class... Keys>
  static std::string PrintWanted(const Keys&... keys) {
    if constexpr (sizeof...(Keys) == sizeof...(members) &&
                  !(std::is_convertible_v<const Keys&, std::string_view> && ...))
      return TableKeys::Compose(format, {keys...});
    else
      return std::string(keys...);  // written already
  }
  template <class Index, class... Keys>
  static auto* Find(const Index& index, const Keys&... keys) {
    return index.Find(PrintWanted(keys...));
  }
};

template <class Table, class RecordOrRow, class TableKey,
          TableBase::OnLanguage onLanguage = TableBase::OnLanguage::Keep>
class DesignTable : public TableBase {
 public:
  using groupData = typename TableKeys::RowOf<RecordOrRow>::type;
  using Record = decltype(groupData::excelData);
  using Row = Ptr<const groupData>;  // shared: stays valid after the table is read again
  using Index = typename TableKey::template Index<groupData>;

  /// There is one of each, always.
  static Table* Instance() {
    static Table* const table = new Table;
    return table;
  }
  /// The row of a key, or none.
  template <class... Keys>
  Row GetResource(const Keys&... keys) {
    Load();
    if (const Row* row = TableKey::Find(DicResource, keys...)) return *row;
    if (LogsMisses()) LogMiss(TableKey::PrintWanted(keys...), DicResource.Count());
    return {};
  }
  int GetCount() {
    Load();
    return DicResource.Count();
  }
  /// Pairs of key and row in the order of the file. With two levels: of one first key, or all first keys.
  template <class... First>
  const auto& GetResEnumerator(const First&... first) {
    Load();
    if constexpr (sizeof...(First) == 0)
      return DicResource;
    else
      return DicResource.GetResEnumerator(TableKeys::AsKey(first)...);
  }

 protected:
  DesignTable() : TableBase(typeid(Table), RowTypeOf<Record>(), onLanguage) {}

  virtual void OnClear() {}                                 // before the first row
  virtual bool Accept(groupData& /*row*/) { return true; }  // false leaves it out; its key isn't taken yet
  virtual void OnRow(const Row& /*row*/) {}                 // one more is in the table
  virtual void OnDuplicate(const Row& /*row*/) {}           // one was dropped, for the first of its key stays

  Index DicResource;

 private:
  void Clear() final {
    DicResource.Clear();
    OnClear();
  }
  void* NewRow() final {
    next_ = Make<groupData>();
    return &next_->excelData;
  }
  void KeepRow(int position) final {
    const Ptr<groupData> row = std::move(next_);
    if (!Accept(*row)) return;
    if constexpr (requires { row->Init_Editor_LoadRow(); }) row->Init_Editor_LoadRow();
    const Row kept(row);
    if (TableKey::template Add<groupData>(DicResource, kept)) {
      OnRow(kept);
    } else {
      LogDuplicate(position, TableKey::Print(*kept));
      OnDuplicate(kept);
    }
  }
  Ptr<groupData> next_;
};
