#pragma once

#include "ui/lists/InfinityBaseItem.h"

class Text;

/// A row of the gallery's long list: it tells its number.
class GalleryLine : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> Label;
};
