#pragma once

#include <string>
#include <vector>

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// A condition or an action of the tutorials, by a name of their director.
struct stMethodData {
  std::string method;
  std::int32_t nValue = 0;
  std::string sValue;
};

/// One frame of a tutorial: what it shows and points at.
struct DataQuest_TutorialRow : TableRow<stDataQuest_Tutorial> {
  std::int32_t tm_frame = 0;  // its place in the tutorial, from 0 on
  // The parsed columns of the same meaning, which are emptied
  std::vector<stMethodData> listBeforeMethod;
  Ptr<const stMethodData> shortcutData;
  std::vector<std::int32_t> listSaveData;  // of the first frame: the tutorials that count as done when this one ends
  void Init_Editor_LoadRow();
};

/// Tutorials of the menus. The rows of one tutorial are its frames, in the order of the file, all in one scene.
///
/// tm_save, on any of them, names the tutorials to save as done ("12,13"); "x" is none, empty the tutorial itself.
class DataQuest_Tutorial : public TableBase {
 public:
  using groupData = DataQuest_TutorialRow;
  using stMethodData = ::stMethodData;
  using Frames = std::vector<Ptr<const groupData>>;  // never empty

  static DataQuest_Tutorial* Instance();
  /// The frames of a tutorial, or none.
  Ptr<const Frames> GetResource(std::int32_t id);
  const OrderedMap<std::int32_t, Ptr<const Frames>>& GetResEnumerator() {
    Load();
    return DicResource;
  }

 private:
  DataQuest_Tutorial() : TableBase(typeid(DataQuest_Tutorial), RowTypeOf<stDataQuest_Tutorial>(), OnLanguage::Reload) {}
  void Clear() override;
  void* NewRow() override;
  void KeepRow(int position) override;
  void OnLoaded() override { Init_Dictionary_LoadAfter(); }
  void Init_Dictionary_LoadAfter();

  OrderedMap<std::int32_t, Ptr<const Frames>> DicResource;
  OrderedMap<std::int32_t, std::vector<Ptr<groupData>>> loading_;
  Ptr<groupData> next_;
};
