#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

class Text;

/// Writes a product's price in money into a text, as soon as the store has told it. It goes on waiting when the text
/// was hidden in between.
class StorePriceText : public Component {
 public:
  static void Show(Text* text, std::int32_t shopID);
  /// Something else in place of the price, which a late answer of the store doesn't write over.
  static void Replace(Text* text, const std::string& other);

  void OnFrame() override;

 private:
  std::string awaitedProduct_;
};
