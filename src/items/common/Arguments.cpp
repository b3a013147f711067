/*
 * Turns a popup's payload into a list and reads it by place, with a fallback for what is missing
 * or of the wrong kind. The typed getters go through Fits, which alone decides whether an error is
 * logged.
 */
#include "items/common/Arguments.h"

#include "cards/item/ItemShowData.h"
#include "core/log/Log.h"
#include "engine/objects/Component.h"
#include "net/records/Inventory.h"

using UtilFunction::LogComponentName;
using UtilFunction::LogError;

Arguments::Arguments(const Component* popup, const Value& data)
    : popup_(popup), values_(data.IsList() ? data.Items() : Value::List(data.IsNone() ? 0 : 1, data)) {}

// A place past the end yields a shared static none, so the returned reference stays valid.
const Value& Arguments::operator[](std::size_t place) const {
  static const Value none;
  return place < values_.size() ? values_[place] : none;
}

// True also means that the place exists, as none is of no kind asked for; callers may then index
// values_ directly.
bool Arguments::Fits(std::size_t place, bool isOfKind) const {
  if (!isOfKind && !(*this)[place].IsNone()) LogError("*** Error " + LogComponentName(popup_) + "::OnSet()");
  return isOfKind;
}

std::int32_t Arguments::Int(std::size_t place, std::int32_t otherwise) const {
  return Fits(place, (*this)[place].IsNumber()) ? values_[place].Int() : otherwise;
}

bool Arguments::Flag(std::size_t place, bool otherwise) const {
  return Fits(place, (*this)[place].IsFlag()) ? values_[place].Flag() : otherwise;
}

std::string Arguments::String(std::size_t place, const std::string& otherwise) const {
  return Fits(place, (*this)[place].IsText()) ? values_[place].Text() : otherwise;
}

Ptr<InventoryData> Arguments::Item(std::size_t place) const {
  // Tried before Record so that a card's model is not logged as a wrong kind.
  if ((*this)[place].Is<ItemShowData>()) return values_[place].As<ItemShowData>();
  return Record<InventoryData>(place);
}
