#pragma once

#include <cstdint>

class Object;
enum class _tagEVENT_TYPE : std::int32_t;

/// Which popup draws which type of page, and how a page gets into it.
namespace PageHosts {
bool IsDrawnInEventPopup(_tagEVENT_TYPE type);
bool IsDrawnInNotice(_tagEVENT_TYPE type);
/// Empties the content and puts the page into it, still hidden. Null: the type has no layout.
Object* Place(Object* content, _tagEVENT_TYPE type);
}  // namespace PageHosts
