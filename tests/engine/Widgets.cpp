/*
 * Drives toggles, a slider and an input field on a Stage by pointer and keys, and compares both
 * their state and what their handlers were told. Handlers write to a string in the order of the
 * calls. In the fixtures Told() hands that string out and empties it, so an expectation covers
 * what happened since the last one.
 */
#include "engine/widgets/Widgets.h"

#include <gtest/gtest.h>

#include "Stage.h"
#include "engine/device/Device.h"
#include "engine/layouts/LayoutFile.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"

// --- Toggles

namespace {
class ToggleTest : public testing::Test {
 protected:
  ToggleTest() {
    group = stage.canvas->Add<ToggleGroup>();
    for (int i = 0; i < 3; ++i) {
      tabs[i] = stage.Put<Image>("tab" + std::to_string(i), {float(i) * 100, 0, 90, 40})->object->Add<Toggle>();
      tabs[i]->SetGroup(group);
      // An entry holds the tab, its new state and the states of all three: "2+001 " means that tab
      // 2 went on and is now the only one. Tabs that aren't made yet are null and count as off.
      tabs[i]->onChanged.Add(tabs[i], [this, i](bool on) {
        told += std::to_string(i) + (on ? "+" : "-");
        for (const Toggle* tab : tabs) told += tab && tab->IsOn() ? '1' : '0';
        told += ' ';
      });
    }
  }
  std::string Told() { return std::exchange(told, {}); }
  std::string told;  // outlives the stage: widgets speak until their end
  Stage stage;
  ToggleGroup* group;
  Toggle* tabs[3] = {};
};
}  // namespace

TEST_F(ToggleTest, GroupTellsTheOthersFirst) {
  stage.Tap("tab0");
  EXPECT_EQ(Told(), "0+100 ");
  stage.Tap("tab2");
  // Tab 0 hears that it is off when tab 2 is already on, so no handler sees a moment with nobody
  // on.
  EXPECT_EQ(Told(), "0-001 2+001 ");
  stage.Tap("tab2");  // the last one on stays
  // The group refuses to lose its last one, so going on again is no change either, and nothing is
  // told.
  tabs[2]->SetOn(false);
  tabs[2]->SetOn(true);
  EXPECT_EQ(Told(), "");
  EXPECT_TRUE(tabs[2]->IsOn());

  // Screens start afresh so: nobody on, then the first one, which must tell its page.
  group->SetAllowsNone(true);
  for (Toggle* tab : tabs) tab->SetOn(false);
  group->SetAllowsNone(false);
  EXPECT_EQ(Told(), "2-000 ");
  tabs[2]->SetOn(true);
  EXPECT_EQ(Told(), "2+001 ");
}

// A hidden toggle can go on beside another, "1+110". When it is shown it joins the group again,
// stays on, and tab 0 has to go off.
TEST_F(ToggleTest, HiddenTogglesStandOutsideTheGroup) {
  tabs[0]->SetOn(true);
  tabs[1]->object->SetActive(false);
  tabs[1]->SetOn(true);
  EXPECT_EQ(Told(), "0+100 1+110 ");
  tabs[1]->object->SetActive(true);
  EXPECT_EQ(Told(), "0-010 ");
}

// --- Slider

TEST(SliderTest, ValueIsHeldAndFollowsThePointer) {
  Stage stage;
  Slider* slider = stage.Put<Image>("slider", {100, 100, 200, 20})->object->Add<Slider>();
  std::string told;
  slider->onChanged.Add(slider, [&](float value) { told += std::to_string(int(value)) + " "; });
  slider->SetMax(10);
  slider->SetValue(25);
  EXPECT_EQ(slider->Value(), 10);
  slider->SetMax(4);
  slider->SetMax(-3);  // below the minimum
  EXPECT_EQ(slider->Value(), 0);
  slider->SetMax(20);
  slider->SetValue(0);
  // Only real changes are told: 25 is held at 10, the new maximum presses it to 4, and a maximum
  // below the minimum leaves 0. Raising the maximum and setting 0 again say nothing.
  EXPECT_EQ(told, "10 4 0 ");
  told.clear();
  slider->SetWholeNumbers(true);
  // A tap in the middle of 200 pixels gives half of 20. Dragging 50 pixels on reaches 150 of 200,
  // which is 15, and far beyond the end the value stops at 20.
  stage.Tap("slider");
  EXPECT_EQ(told, "10 ");
  stage.Drag("slider", {50, 0});
  EXPECT_EQ(slider->Value(), 15);
  stage.Drag("slider", {500, 0});
  EXPECT_EQ(slider->Value(), 20);
}

TEST(SliderTest, AFilledFillKeepsItsPlaceInALayout) {
  Stage stage;
  const Ref<Object> layout = LayoutFile::Build(
      "<Bar name='Test' size='200,20' value='0.25' fill.color='#ffffff' fill.type='filled' fill.margin='2,2,2,2'/>",
      "Test");
  Object* bar = Object::Copy(layout, stage.canvas);
  Object* fill = bar->Find("Fill");
  ASSERT_TRUE(fill);
  EXPECT_EQ(fill->Get<Image>()->FillAmount(), 0.25f);
  // The margin of 2 on each side leaves 196 by 16 of 200 by 20. A filled image shows the value by
  // its fill amount, so the rectangle must stay the same at 0.25 and at 0.5.
  EXPECT_EQ(fill->Size(), Vec2(196, 16));
  bar->Get<Slider>()->SetValue(0.5f);
  EXPECT_EQ(fill->Get<Image>()->FillAmount(), 0.5f);
  EXPECT_EQ(fill->Size(), Vec2(196, 16));
  Object::DestroyNow(layout);
}

// --- Input field

namespace {
class InputFieldTest : public testing::Test {
 protected:
  InputFieldTest() {
    Object* at = stage.Put<Image>("field", {100, 100, 200, 40})->object;
    shown = stage.Put<Text>("shown", {110, 100, 180, 40}, at);
    shown->SetTakesTouches(false);
    shown->SetAlignment(TextAnchor::MiddleLeft);
    field = at->Add<InputField>();
    Connect(*field, "shown", shown);
    field->onChanged.Add(field, [this](const std::string& text) { told += "[" + text + "]"; });
    field->onEndEdit.Add(field, [this](const std::string& text) { told += "end:" + text; });
  }
  /// Binds a described reference as a layout would.
  static void Connect(Component& component, std::string_view name, Thing* target) {
    struct Finder : Fields {
      std::string_view name;
      Thing* target;
      void Visit(const char* visited, void* member, const FieldType& type) override {
        if (name == visited) type.set(member, target);
      }
    } finder;
    finder.name = name;
    finder.target = target;
    component.Describe(finder);
    component.OnFieldsSet();
  }
  std::string Told() { return std::exchange(told, {}); }
  std::string told;
  Stage stage;
  InputField* field;
  Text* shown;
};
}  // namespace

TEST_F(InputFieldTest, TypesWhereTheCaretStands) {
  stage.Type("lost");  // nobody listens yet
  stage.Tap("field");
  EXPECT_TRUE(Input::TextWanted());
  stage.Type("ab한");
  // Left steps over 한 as one letter, though it has three bytes, so c lands before it. Delete then
  // takes 한 behind the caret and Backspace takes c.
  stage.Type(Key::Left);
  stage.Type("c");
  EXPECT_EQ(field->GetText(), "abc한");
  stage.Type(Key::Delete);
  stage.Type(Key::Backspace);
  EXPECT_EQ(field->GetText(), "ab");
  EXPECT_EQ(shown->GetText(), "ab");
  stage.Type(Key::Backspace);
  stage.Type(Key::Backspace);
  stage.Type(Key::Backspace);  // nothing left
  Told();
  stage.Type("x");
  stage.Type(Key::Enter);
  EXPECT_EQ(Told(), "[x]end:x");
  EXPECT_FALSE(field->Focused());
  EXPECT_FALSE(Input::TextWanted());
  stage.Type("lost");
  EXPECT_EQ(field->GetText(), "x");
}

// In UTF-16 a and b take one unit each and the face takes two, so "a😀b" fills the limit of four.
// SetText is cut by the same limit.
TEST_F(InputFieldTest, LimitCountsUtf16AndKindsFilter) {
  field->SetLimit(4);
  stage.Tap("field");
  stage.Type("a😀b😀");  // the last one needs two units, one is left
  EXPECT_EQ(field->GetText(), "a😀b");
  field->SetText("<b>ABCDEF");
  EXPECT_EQ(field->GetText(), "<b>A");
  // What is typed must be seen as it is, so marks aren't read in the shown text.
  EXPECT_FALSE(shown->Marks());
  field->SetKind(InputField::Kind::LettersAndDigits);
  field->SetText("");
  stage.Type("한 a-1\n_Z");
  EXPECT_EQ(field->GetText(), "a1Z");
}

TEST_F(InputFieldTest, SyllableInWorkIsKeptWhenTheFocusGoes) {
  int sent = 0;
  Button* send = stage.Put<Image>("send", {400, 100, 80, 40})->object->Add<Button>();
  send->onClick.Add(send, [&] { sent = int(field->GetText().size()); });
  stage.Tap("field");
  stage.Type("안");
  Input::FeedComposing("녀");
  stage.Step();
  // A syllable in work is shown, but it is neither part of the field's text nor told to handlers
  // yet.
  EXPECT_EQ(field->GetText(), "안");
  EXPECT_EQ(shown->GetText(), "안녀");
  Input::FeedComposing("녕하");
  stage.Step();
  stage.Tap("send");
  EXPECT_EQ(field->GetText(), "안녕하");
  // The field lost the focus and took over the syllables before the button was clicked: three of
  // them with three bytes each are 9.
  EXPECT_EQ(sent, 9);
  EXPECT_EQ(Told(), "[안][안녕하]end:안녕하");
  EXPECT_EQ(Input::Composing(), "");  // or the next field would show it, too
  stage.Tap("field");
  for (const char* late : {"녕", "하"}) stage.Type(late);  // the input method gives it out once more, in pieces
  EXPECT_EQ(field->GetText(), "안녕하");
  // The late pieces were swallowed because they repeat what was kept. Once they are used up, the
  // same syllable counts as new input.
  stage.Type("녕");
  EXPECT_EQ(field->GetText(), "안녕하녕");
}

TEST_F(InputFieldTest, ALongTextStaysInsideBeforeItsFieldIsTouched) {
  field->SetText("longer than the field that it is shown in again");
  // Nothing was tapped and no frame has passed, so SetText itself must see to the mask.
  EXPECT_TRUE(field->object->Get<RectMask>());
}

TEST_F(InputFieldTest, HandlersMayCorrectTheirOwnField) {
  field->onChanged.Add(field, [this](const std::string& text) {
    if (text.find('!') != text.npos) field->SetText(text.substr(0, text.find('!')));
  });
  stage.Tap("field");
  stage.Type("no!");
  // The correction calls the handlers again from within the first call. It ends there, since the
  // second text has no "!" left.
  EXPECT_EQ(Told(), "[no!][no]");
  field->SetText("no");
  EXPECT_EQ(Told(), "");
}

TEST_F(InputFieldTest, SelectionAndClipboard) {
  stage.Tap("field");
  stage.Type("one two");
  Input::FeedKey(Key::Control, true);
  stage.Type(Key::A);
  stage.Type(Key::C);
  // Right drops the selection and leaves the caret at the end, so pasting appends instead of
  // replacing. Control stays down until it is released below.
  stage.Type(Key::Right);
  stage.Type(Key::V);
  EXPECT_EQ(field->GetText(), "one twoone two");
  stage.Type(Key::A);
  stage.Type(Key::X);
  Input::FeedKey(Key::Control, false);
  stage.Step();
  EXPECT_EQ(field->GetText(), "");
  EXPECT_EQ(Device::Clipboard(), "one twoone two");
}
