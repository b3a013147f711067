/*
 * Runs Describe once, in the constructor, and keeps the names, types and raw member addresses it
 * lists, so the component or record must outlive this list.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Fields.h"

/// The described fields of a component or record, as a list to search and walk.
class FieldList : public Fields {
 public:
  struct Entry {
    std::string name;
    void* member;
    const FieldType* type;
    bool optional;
  };
  explicit FieldList(Component& component) { component.Describe(*this); }
  FieldList(void* record, const FieldType& type) { type.describe(record, *this); }

  std::vector<Entry>::const_iterator begin() const { return entries_.begin(); }
  std::vector<Entry>::const_iterator end() const { return entries_.end(); }
  // The first entry of a name wins, so a field that a base class describes first hides a later
  // one.
  const Entry* Find(std::string_view name) const {
    for (const Entry& entry : entries_)
      if (entry.name == name) return &entry;
    return nullptr;
  }

 protected:
  void Visit(const char* name, void* member, const FieldType& type) override {
    entries_.push_back({name, member, &type, IsOptional()});
  }

 private:
  std::vector<Entry> entries_;
};
