#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"

class Fields;
class Object;
class SlotItemCard;
class Text;
struct ItemShowData;
struct RuneData;

/// A line for one option of a rune.
struct RuneOptionRow {
  Ref<Object> rune_panel, rune_up, rune_refresh;  // the line; its marks: amplified, converted
  Ref<Text> rune_desc;
  void Describe(Fields& f);
};

/// All there is to say about one rune, as every popup tells it. The popup has it as a field, and a copy of the layout
/// under that field's name: <Copy of="RuneBlock" name="runeInfo"/>
struct RuneBlock {
  enum class Options { Plain, Marked };

  /// False: there is no such rune, and nothing has changed.
  bool Show(const Ptr<RuneData>& rune, Options options);
  /// A thing that is no rune, such as a stone. It has a row.
  void ShowThing(const Ptr<ItemShowData>& thing);
  void Describe(Fields& f);

  Ref<SlotItemCard> slotItemCard;
  Ref<Text> uiItemName, uiItemDesc, uiItemDescSub, uiItemGrade, uiItemSetOp_0;
  std::vector<RuneOptionRow> listRuneItems;
  Ref<Object> noOptionsNote, stoneNote;  // in place of the options

 private:
  void ShowOptions(const RuneData& rune, Options options);
};
