#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "ui/stack/RvSceneManager.h"

class DropDownList;
class Image;
class InputField;
class UITextSizeAuto;

// Small things for the developers' own scenes.

class TestButtonController : public Component {
 public:
  void SwitchHover(bool flag);
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> image;
  Color idleColor, hoverColor;
};

class TestStyledComboBox : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<DropDownList> comboBox;
};

class Test_UITextSizeAuto : public Component {
 public:
  void OnInputButton();
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<UITextSizeAuto> testUITextSize;
  Ref<InputField> inputField;
};

/// A catalogue of templates in groups, found by their keys in any letter case. The first of a key counts.
class TestPrefabScript : public Component {
 public:
  struct Entry {
    std::string keyname;
    void Describe(Fields& f);
  };
  struct Group {
    std::string groupName;
    std::vector<Entry> listData;
    void Describe(Fields& f);
  };
  void Init_Dictionary(bool isLoadDebug);
  void Describe(Fields& f) override;

  Ref<Object> TestUIRect, TestWorld;
  std::string strPathPrefab = "content/test_prefab/";
  std::vector<Group> ListPathPrefab;
  std::map<std::string, Entry> DicPathPrefab;
};

class TestScriptCRC : public Component {
 public:
  struct Trouble {
    std::shared_ptr<Trouble> t1, t2, t3;
  };
  Trouble ttt;
};

enum class DemoPopupType { OK, YES_NO };
struct DemoPopupData {
  std::string Title;
  DemoPopupType Type = DemoPopupType::OK;
};

/// A screen stack with the menu "DemoMenu".
class DemoSceneManager : public RvSceneManager {
 protected:
  void OnFirstSceneLoad() override;
};

namespace EditorBoard {
void SetText(const std::string& str);  // uncalled; the system's clipboard
std::string GetText();                 // uncalled
}  // namespace EditorBoard

// They only mark objects, or carry a reference for who looks at the scene.
class TestC : public Component {};
class TestCompression : public Component {};
class TestToolMono : public Component {};
class TestCanvasScript : public Component {
 public:
  void Describe(Fields& f) override;
  Ref<Object> targetRect;
};
class ReimportSkinnedMeshBones : public Component {
 public:
  void Describe(Fields& f) override;
  Ref<Object> originFBX;
};
