#pragma once

#include <cstdint>

#include "engine/objects/Component.h"
#include "ui/lists/Ringscroll.h"

/// A panel with a Ringscroll. It rebuilds its data, then tells the view how many rows there are:
///   _totalItem = MakeItemList();
///   tabScroll->Setup(_totalItem);
class BaseItemList : public Component {
 public:
  Ref<Ringscroll> tabScroll;
  virtual std::int32_t GetTotalItem() = 0;  // how many are to be shown
  virtual std::int32_t MakeItemList() = 0;  // builds the data; their count

 protected:
  std::int32_t _totalItem = 50;
};
