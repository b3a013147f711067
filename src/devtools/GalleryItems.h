#pragma once

#include "ui/stack/RvController.h"

/// The cards of things in all their forms and sizes.
///
///   client --alone GalleryItems
class GalleryItems : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> Cards, Small, Large, Rewards, Prizes, Info, Gift;
};
