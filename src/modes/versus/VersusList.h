#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "ui/lists/BaseItemList.h"
#include "ui/lists/InfinityBaseItem.h"

class Ringscroll;

/// A long list of cards of one kind, of which only those in view exist. The cards are the rows of its view:
///
///   <Panel name="SlotGuildCard" is="SlotGuildCard" with="VersusListRow" …>
class VersusList : public BaseItemList {
 public:
  std::int32_t GetTotalItem() override { return _totalItem; }
  /// Gives the card of a row the entry of that index.
  virtual void ShowCard(Object* card, std::int32_t index) = 0;

  std::function<void()> callbackReload;  // after each new build

  void OnCreate() override;
  void Describe(Fields& f) override;

 protected:
  /// The entries are new. Their count.
  std::int32_t Reload(std::size_t count);

  Ref<Object> emptyPanel;
  bool isMakeLists = false;
};

/// Makes a card a row of the VersusList above it.
class VersusListRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
};
