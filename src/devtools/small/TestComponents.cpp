/*
 * Implements small components that work apart from each other: a hover colour, a filled combo box,
 * a text size field, a catalogue of keys and a menu loader. Most get their partners through
 * described fields and begin their work in OnFirstFrame or on a call by name. The last lines wrap
 * the clipboard and describe the plain reference holders.
 */
#include "devtools/small/TestComponents.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "ui/lists/DropDownList.h"
#include "ui/widgets/UITextSizeAuto.h"

REGISTER_COMPONENT(TestButtonController);
REGISTER_COMPONENT(TestStyledComboBox);
REGISTER_COMPONENT(Test_UITextSizeAuto);
REGISTER_COMPONENT(TestPrefabScript);
REGISTER_COMPONENT(TestScriptCRC);
REGISTER_COMPONENT(DemoSceneManager);
REGISTER_COMPONENT(TestC);
REGISTER_COMPONENT(TestCompression);
REGISTER_COMPONENT(TestToolMono);
REGISTER_COMPONENT(TestCanvasScript);
REGISTER_COMPONENT(ReimportSkinnedMeshBones);

void TestButtonController::OnFirstFrame() {
  // An image that is already set is kept; otherwise the one on the same object is taken. There may
  // be none, which SwitchHover checks for.
  if (!image) image = object->Get<Image>();
}

void TestButtonController::SwitchHover(bool flag) {
  // While the component is disabled the image keeps the colour it had last.
  if (Enabled() && image) image->SetColor(flag ? hoverColor : idleColor);
}

void TestButtonController::Describe(Fields& f) {
  FIELDS(f, idleColor, hoverColor);
  OPTIONAL_FIELDS(f, image);
  CALLS(f, SwitchHover);
}

void TestStyledComboBox::OnFirstFrame() {
  for (const char* caption : {"Test1", "Test2"}) comboBox->Items.push_back(Make<DropDownListItem>(caption));
  // The items are added to the list directly, so the panel is rebuilt once after the last of them.
  comboBox->RebuildPanel();
}

void TestStyledComboBox::Describe(Fields& f) { FIELDS(f, comboBox); }

void Test_UITextSizeAuto::OnFirstFrame() {
  // Starts the input with the present text, so that OnInputButton sends back an edited version of
  // it.
  if (testUITextSize && inputField) inputField->SetText(testUITextSize->GetText());
}

void Test_UITextSizeAuto::OnInputButton() {
  if (testUITextSize && inputField) testUITextSize->SetTextSize(inputField->GetText());
}

void Test_UITextSizeAuto::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, testUITextSize, inputField);
  CALLS(f, OnInputButton);
}

// Builds the dictionary anew from the groups, so calling it again is fine. It holds copies of the
// entries: after a change to ListPathPrefab it must be called again.
void TestPrefabScript::Init_Dictionary(bool isLoadDebug) {
  DicPathPrefab.clear();
  for (std::size_t n1 = 0; n1 < ListPathPrefab.size(); ++n1) {
    const Group& group = ListPathPrefab[n1];
    for (std::size_t n2 = 0; n2 < group.listData.size(); ++n2) {
      if (const Entry& entry = group.listData[n2]; !entry.keyname.empty())
        DicPathPrefab.emplace(ToLower(entry.keyname), entry);
      else if (isLoadDebug)
        Log::Warning(
            Format("*** ResManagerObjectPath::Init_Dictionary() #3 null ListResPrefab n1={0}, n2={1}, GroupName={2}",
                   n1, n2, group.groupName));
    }
  }
}

void TestPrefabScript::Entry::Describe(Fields& f) { FIELDS(f, keyname); }
void TestPrefabScript::Group::Describe(Fields& f) { FIELDS(f, groupName, listData); }
void TestPrefabScript::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, TestUIRect, TestWorld, strPathPrefab, ListPathPrefab);
  CALLS(f, Init_Dictionary);
}

void DemoSceneManager::OnFirstSceneLoad() {
  // The base class does its own part of the first load before the menu is put on.
  RvSceneManager::OnFirstSceneLoad();
  LoadMenu("DemoMenu");
}

void EditorBoard::SetText(const std::string& str) { Device::SetClipboard(str); }
std::string EditorBoard::GetText() { return Device::Clipboard(); }

void TestCanvasScript::Describe(Fields& f) { OPTIONAL_FIELDS(f, targetRect); }
void ReimportSkinnedMeshBones::Describe(Fields& f) { OPTIONAL_FIELDS(f, originFBX); }
