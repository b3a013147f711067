/*
 * Hands out the values of a payload one after another, each to a variable whose type decides what
 * fits. The readers share Next, which steps on only past a fitting value, so the calls must follow
 * the order of the values.
 */
#include "ui/stack/PayloadReader.h"

#include "core/log/Log.h"

PayloadReader::PayloadReader(const Component* screen, const Value& data) : screen_(screen) {
  if (data.IsList())
    values_ = data.Items();
  else if (!data.IsNone())
    values_.push_back(data);
}

const Value* PayloadReader::Next(bool (*fits)(const Value&)) {
  // Running out of values is no error: the variable keeps what it had.
  if (next_ >= values_.size()) return nullptr;
  if (fits(values_[next_])) return &values_[next_++];
  UtilFunction::LogError("*** Error " + UtilFunction::LogComponentName(screen_) + "::OnSet()");
  // Jumping to the end keeps later variables from being filled out of shifted places.
  next_ = values_.size();
  return nullptr;
}

PayloadReader& PayloadReader::operator()(std::int32_t& number) {
  if (const Value* value = Next([](const Value& v) { return v.IsNumber(); })) number = value->Int();
  return *this;
}

PayloadReader& PayloadReader::operator()(bool& flag) {
  if (const Value* value = Next([](const Value& v) { return v.IsFlag(); })) flag = value->Flag();
  return *this;
}

PayloadReader& PayloadReader::operator()(std::string& text) {
  if (const Value* value = Next([](const Value& v) { return v.IsText(); })) text = value->Text();
  return *this;
}

PayloadReader& PayloadReader::operator()(Value& callback) {
  if (const Value* value = Next([](const Value& v) { return v.IsNone() || v.IsCallback(); })) callback = *value;
  return *this;
}
