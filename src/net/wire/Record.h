#pragma once

#include "net/wire/InPacket.h"
#include "net/wire/OutPacket.h"

/// What all records have. A record tells its fields in `void fields(Wire& w)`; copying one shares the records within.
/// One that others derive from has a virtual CloneImpl, so that a copy keeps what they add.
template <class Self>
struct Record {
  void DecodeData(InPacket& packet) { packet(Me()); }
  void EncodeData(OutPacket& packet) const { packet(const_cast<Self&>(Me())); }  // writing changes nothing
  Ptr<Self> Clone() const { return Wire::Copy(Me()); }

 protected:
  Self& Me() { return static_cast<Self&>(*this); }
  const Self& Me() const { return static_cast<const Self&>(*this); }
};

/// For fields that are arrays of records: all of them are there.
template <class T, std::size_t N>
std::array<Ptr<T>, N> NewRecords() {
  std::array<Ptr<T>, N> records;
  for (Ptr<T>& record : records) record = Make<T>();
  return records;
}

/// Records in the order of the server. `key` is the field that tells them apart, none for lists without one:
///
///   struct MailDatas : RecordList<MailDatas, MailData, &MailData::MailSN> {};
///
/// A container that differs declares its own GetData, SetData or fields, which then also serve the rest.
template <class Self, class T, auto key = nullptr>
struct RecordList : Record<Self> {
  std::vector<Ptr<T>> Datas;

  /// The first with the key, or none.
  template <class Key>
  Ptr<T> GetData(const Key& of) const {
    for (const Ptr<T>& record : Datas)
      if ((*record).*key == of) return record;
    return {};
  }
  /// Takes the place of the first with the same key, else comes last.
  void SetData(const Ptr<T>& record) {
    for (Ptr<T>& old : Datas) {
      if ((*old).*key != (*record).*key) continue;
      old = record;
      return;
    }
    Datas.push_back(record);
  }
  void SetDatas(const Self& other) {
    const std::vector<Ptr<T>> records = other.Datas;
    for (const Ptr<T>& record : records) this->Me().SetData(record);
  }
  template <class Key>
  void DeleteData(const Key& of) {
    for (std::size_t i = 0; i < Datas.size(); ++i) {
      if ((*Datas[i]).*key != of) continue;
      Datas.erase(Datas.begin() + static_cast<std::ptrdiff_t>(i));
      return;
    }
  }
  void fields(Wire& w) { w(Datas); }
};

namespace Records {
template <class T>
struct KeyOf {
  using type = std::int32_t;
};
template <class R, class K>
struct KeyOf<K R::*> {
  using type = K;
};
}  // namespace Records

/// Records by a key, which the server sends before each; walked in its order. Without a key field nothing is stored by
/// SetData.
template <class Self, class T, auto key = nullptr>
struct RecordMap : Record<Self> {
  using Key = typename Records::KeyOf<std::remove_const_t<decltype(key)>>::type;
  OrderedMap<Key, Ptr<T>> Datas;

  /// None when there is none.
  Ptr<T> GetData(const Key& of) const {
    const Ptr<T>* record = Datas.Find(of);
    return record ? *record : Ptr<T>();
  }
  void SetData(const Ptr<T>& record) { Datas.Set((*record).*key, record); }
  void SetDatas(const Self& other) {
    const auto records = other.Datas;
    for (const auto& [of, record] : records) this->Me().SetData(record);
  }
  void DeleteData(const Key& of) { Datas.Remove(of); }
  void fields(Wire& w) { w(Datas); }
};

namespace UtilFunction {
/// A copy that shares nothing, down to the last record within.
template <class T>
  requires requires(T& record, Wire& w) { record.fields(w); }
Ptr<T> FieldDeepClone(const Ptr<T>& record) {
  return Wire::DeepCopy(*record);
}
}  // namespace UtilFunction
