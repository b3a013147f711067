/*
 * Gathers single rows into tutorials, each a list of frames. For each row NewRow hands out a
 * record to fill, then KeepRow parses its methods and adds it to the group of its tm_index in
 * loading_. After the last row, Init_Dictionary_LoadAfter settles what each tutorial saves and
 * puts the finished lists into DicResource, where GetResource finds them. Cells that can't be
 * parsed are logged and left out, and the load goes on.
 */
#include "data/quest/DataQuest_Tutorial.h"

#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Json.h"

namespace {
stMethodData MethodOf(const Json& json) {
  return {json["method"].TextOr(""), json["nValue"].Int(), json["sValue"].TextOr("")};
}

void WarnOfMethod(const std::string& text, const std::string& fault) {
  UtilFunction::LogWarning(
      Format("*** Error DataQuest_Tutorial::Init_Editor_LoadRow() #1 beforeMethod={0}, Exception={1}", text, fault));
}

/// A list of methods, one alone, several without the brackets, or {"list": […]}.
std::vector<stMethodData> MethodsOf(const std::string& text) {
  if (text.empty()) return {};
  Json json;
  std::string fault;
  // Two objects with a comma between them fail as they stand and parse once in brackets. The fault
  // that is logged comes from the first try.
  if (!Json::Parse(text, json, &fault) && !Json::Parse("[" + text + "]", json)) {
    WarnOfMethod(text, fault);
    return {};
  }
  const Json& list = json["list"].IsList() ? json["list"] : json;
  if (!list.IsList()) return {MethodOf(list)};
  std::vector<stMethodData> methods;
  for (const Json& method : list.Items()) methods.push_back(MethodOf(method));
  return methods;
}

// Takes a single method, with no second try in brackets. Null means an empty column or an
// unreadable one.
Ptr<const stMethodData> MethodIn(const std::string& text) {
  if (text.empty()) return {};
  Json json;
  std::string fault;
  if (Json::Parse(text, json, &fault)) return Make<const stMethodData>(MethodOf(json));
  WarnOfMethod(text, fault);
  return {};
}

/// Texts may stand in the table as they are; message keys begin with a digit.
void ReadNumberedText(std::string& column) {
  if (!column.empty() && column[0] >= '0' && column[0] <= '9') ReadText(column);
}

// For tutorial 7, an empty text gives 7, "x" gives nothing, and "12/13,14" gives 12, 13 and 14.
std::vector<std::int32_t> SavesOf(const std::string& text, std::int32_t tutorial) {
  if (text.empty()) return {tutorial};
  std::vector<std::int32_t> saves;
  if (text == "x") return saves;
  const std::string pieces = Replace(text, "/", ",");
  for (const std::string_view piece : Split(pieces, ',')) {
    std::int32_t id = 0;
    if (ParseInt(piece, id))
      saves.push_back(id);
    else
      UtilFunction::LogWarning(
          Format("*** Error DataQuest_Tutorial::Init_Dictionary() #2, tm_save={0}, tm_index={1}, str_split={2}", text,
                 tutorial, piece));
  }
  return saves;
}
}  // namespace

void DataQuest_TutorialRow::Init_Editor_LoadRow() {
  ReadNumberedText(excelData.text_Description);
  ReadNumberedText(excelData.text_NameID);
  // The exchange empties the column, so afterwards only the parsed form holds the methods.
  listBeforeMethod = MethodsOf(std::exchange(excelData.beforeMethod, {}));
  shortcutData = MethodIn(std::exchange(excelData.scene_Shortcut, {}));
}

DataQuest_Tutorial* DataQuest_Tutorial::Instance() {
  static auto* const table = new DataQuest_Tutorial;
  return table;
}

Ptr<const DataQuest_Tutorial::Frames> DataQuest_Tutorial::GetResource(std::int32_t id) {
  Load();
  if (const auto* frames = DicResource.Find(id)) return *frames;
  if (LogsMisses()) LogMiss(std::to_string(id), DicResource.Count());
  return {};
}

void DataQuest_Tutorial::Clear() {
  DicResource.Clear();
  loading_.Clear();
}

void* DataQuest_Tutorial::NewRow() {
  next_ = Make<groupData>();
  // The caller fills this record in place. KeepRow moves next_ away, so it needs a NewRow before
  // each call.
  return &next_->excelData;
}

void DataQuest_Tutorial::KeepRow(int position) {
  const Ptr<groupData> row = std::move(next_);
  row->Init_Editor_LoadRow();
  auto& frames = loading_[row->excelData.tm_index];
  // The first frame fixes the scene of a tutorial; a row with the same tm_index but another scene
  // counts as a duplicate and is dropped.
  if (!frames.empty() && frames[0]->excelData.sceneName != row->excelData.sceneName) {
    LogDuplicate(position, std::to_string(row->excelData.tm_index));
    return;
  }
  // The number is the place in the list: the third row kept gets 2, and dropped rows use up none.
  row->tm_frame = static_cast<std::int32_t>(frames.size());
  frames.push_back(row);
}

void DataQuest_Tutorial::Init_Dictionary_LoadAfter() {
  for (auto& [id, frames] : loading_) {
    std::string save;
    for (const Ptr<groupData>& frame : frames) {
      const std::string own = std::exchange(frame->excelData.tm_save, {});
      // The first save text that isn't empty holds for the whole tutorial. With "", "5" and "6" it
      // is "5", and "6" only brings a warning.
      if (save.empty()) save = own;
      if (!own.empty() && own != save)
        UtilFunction::LogWarning(
            Format("*** Error DataQuest_Tutorial::Init_Dictionary() #1, tm_save={0}, tm_index={1}, tm_frame={2}", own,
                   id, frame->tm_frame));
    }
    // Only the first frame carries the saves. It exists, because KeepRow adds a frame to each
    // group it starts.
    frames[0]->listSaveData = SavesOf(save, id);
    DicResource.Add(id, Make<const Frames>(frames.begin(), frames.end()));
  }
  loading_.Clear();
}
