/*
 * Turns records into XML and back by walking their FieldType descriptions: a list becomes "item"
 * elements, a record one child for each named member, and other kinds plain text. The header's
 * templates call Write and Read, which catch what the two recursive walks throw, log it and return
 * an empty text or false. The replacement of letters by marks stands apart from this.
 */
#include "net/session/UserBase_XmlData.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/base/Format.h"
#include "engine/objects/FieldList.h"

REGISTER_COMPONENT(UserBase_Excel);

namespace {
// The order counts. Writing replaces "&" first, or it would also hit the "&" of the other marks.
// Reading goes backwards: the text "&lt;" is written as "&amplt;", and undoing "&" first would
// turn that into "&lt;" and then into "<".
constexpr std::pair<const char*, const char*> marks[] = {
    {"&", "&amp"}, {"\"", "&quot;"}, {"'", "&apos;"}, {"<", "&lt;"}, {">", "&gt;"}};

void WriteTo(pugi::xml_node node, void* value, const FieldType& type) {
  if (type.kind == FieldKind::List) {
    for (std::size_t i = 0; i < type.count(value); ++i)
      WriteTo(node.append_child("item"), type.at(value, i), *type.item);
  } else if (type.kind == FieldKind::Record) {
    for (const FieldList::Entry& field : FieldList(value, type))
      WriteTo(node.append_child(std::string(field.name).c_str()), field.member, *field.type);
  } else {
    node.text().set(FieldToText(type, value).c_str());
  }
}

void ReadFrom(const pugi::xml_node& node, void* value, const FieldType& type) {
  if (type.kind == FieldKind::List) {
    const auto items = node.children("item");
    // Sized before the first item is read, since at() hands out places inside the list.
    type.resize(value, static_cast<std::size_t>(std::distance(items.begin(), items.end())));
    std::size_t i = 0;
    for (const pugi::xml_node& item : items) ReadFrom(item, type.at(value, i++), *type.item);
  } else if (type.kind == FieldKind::Record) {
    // A member without an element keeps the value it had, and elements that no member names are
    // passed over.
    for (const FieldList::Entry& field : FieldList(value, type))
      if (const pugi::xml_node child = node.child(std::string(field.name).c_str()))
        ReadFrom(child, field.member, *field.type);
  } else if (!SetFieldFromText(type, value, node.text().get())) {
    throw std::runtime_error(Format("\"{0}\" doesn't fit {1}", node.text().get(), node.name()));
  }
}
}  // namespace

std::string UserBase_XmlData::Write(const void* record, const FieldType& type, bool hasMark, const char* method) {
  try {
    pugi::xml_document document;
    WriteTo(document.append_child("Object"), const_cast<void*>(record), type);  // the descriptions read and write
    std::ostringstream text;
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    // pugixml is told to leave out its declaration because it is written here, behind the byte
    // order mark, which has to come first.
    return (hasMark ? "\xEF\xBB\xBF" : "") + std::string("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n") + text.str();
  } catch (const std::exception& fault) {
    UtilFunction::LogError(Format("*** Error {0} -> {1}", method, fault.what()));
    return {};
  }
}

// After false the record may be partly filled, which is why DeserializeObject then returns a new
// one.
bool UserBase_XmlData::Read(const std::string& xml, void* record, const FieldType& type) {
  std::string fault;
  try {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    if (result) {
      ReadFrom(document.document_element(), record, type);
      return true;
    }
    fault = result.description();
  } catch (const std::exception& wrong) {
    fault = wrong.what();
  }
  UtilFunction::LogError("*** Error DeserializeObject -> XmlString=\n" + xml + "\n Err->" + fault);
  return false;
}

std::string UserBase_XmlData::XmlWrite_String_Replace(std::string msg) {
  for (const auto& [letter, mark] : marks) msg = Replace(msg, letter, mark);
  return msg;
}
std::string UserBase_XmlData::XmlRead_String_Replace(std::string msg) {
  for (auto mark = std::rbegin(marks); mark != std::rend(marks); ++mark) msg = Replace(msg, mark->second, mark->first);
  return msg;
}
