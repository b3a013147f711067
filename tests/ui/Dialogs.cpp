/*
 * Opens typed popups and toasts and checks what they show, what their buttons run and when they
 * close. The cases in DialogCases pair a dialog's data with the buttons and answers expected of
 * it, and the first test opens each of them once per button and once more for the back key.
 * Callbacks leave their letters in pressed, which is shared and so has to be cleared before each
 * answer. The app rests after a tap or key before the stack is asked whether the popup is gone.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "support/ScreenHarness.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/overlays/OpTypedToast.h"

namespace {
using Msg = OpTypedPopupMsg;
using Price = OpTypedPopupPrice;
using Detailed = OpTypedPopupDataC;
using Result = OpTypedPopupResult;
using Effect = OpTypedPopup::EffectType;

// Collects the letters of the callbacks in the order they run, so one that ran twice would show as
// "yy".
std::string pressed;
// Makes a callback that writes its letter and then closes the popup through its data. The lambda
// keeps only the pointer what, so the text must outlive the dialog, as a string literal does.
OpTypedPopup::Callback Note(const char* what, bool closes = true) {
  return [what, closes](OpTypedPopupData& data) {
    pressed += what;
    if (closes) data.ClosePopup();
  };
}

// shown and answers are split at spaces and matched by position, so both need the same number of
// words: with "Yes No" and "y -", Yes runs the first callback and No just closes.
struct DialogCase {
  const char* name;
  Ptr<OpTypedPopupData> data;
  const char* shown;    // of the buttons Yes, No, Ok, Cancel
  const char* answers;  // what each of them runs, "-" only closes
  // A single answer in the same notation, for the back key.
  const char* backKey;
};
// The buttons depend on the kind of data as well as on the style: OkCancel shows only Ok for a
// Msg, but Ok and Cancel for a Price. The back key has its own rule too: in Question it runs the
// no callback, in QuestionWon, which was given a third one, the cancel callback.
std::vector<DialogCase> DialogCases() {
  const auto yes = Note("y"), no = Note("n"), cancel = Note("c");
  return {
      {"Notice", MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "You don't have enough silver."), "Ok", "-", "-"},
      {"NoticeThen", MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "The connection was lost.\nTry again?", yes), "Ok", "y",
       "-"},
      {"Question",
       MakeDialog<Msg>(Msg::PopupStyle::YesNoCancel, "There are valuable things among them.\nReally sell them?", yes,
                       no),
       "Yes No", "y n", "n"},
      {"QuestionWon",
       MakeDialog<Msg>(Msg::PopupStyle::YesNoCancel, "A rare costume is yours!\nWear it now?", yes, no, cancel,
                       Effect::Trophy),
       "Yes No", "y n", "c"},
      {"Price",
       MakeDialog<Price>(
           Price::PopupStyle::YesNo,
           "Extend the hero slots by <color=#ffe47f>5</color>?\n[ heroes owned <color=#ffe47f>48</color>/50 ]",
           Price::Icon::Cash, "     1,200", yes),
       "Yes No", "y -", "-"},
      {"PriceOk",
       MakeDialog<Price>(Price::PopupStyle::OkCancel, "Refresh the shop?", Price::Icon::Money, "50,000", yes, no),
       "Ok Cancel", "- n", "-"},
      {"Detailed",
       MakeDialog<Detailed>(Detailed::PopupStyle::YesNoCancel, "Leave the guild",
                            "You can join another guild after one day.", 0, "Your contribution is lost.", yes, no),
       "Yes No Cancel", "y n n", "-"},
      {"DetailedImage",
       MakeDialog<Detailed>(Detailed::PopupStyle::ImageOkCancel, "A gift", "unseen", 1, "Crystals for your patience",
                            yes),
       "Ok Cancel", "- -", "-"},
  };
}
}  // namespace

TEST(Dialogs, RunWhatTheirButtonsSay) {
  ScreenHarness app;
  for (const DialogCase& at : DialogCases()) {
    const std::vector<std::string_view> shown = Split(at.shown, ' '), answers = Split(at.answers, ' ');
    // Goes one past the last button, and that extra round is the back key: two buttons make three
    // rounds, i = 0, 1 and 2.
    for (std::size_t i = 0; i <= shown.size(); ++i) {
      SCOPED_TRACE(std::string(at.name) + (i < shown.size() ? ", " + std::string(shown[i]) : ", back key"));
      OpTypedPopup& dialog = app.Popup<OpTypedPopup>(at.data);
      // What the dialog shows is the same in each round, so it is pictured and compared only in
      // the first.
      if (i == 0) {
        app.Picture(at.name == std::string_view("Question") ? "OpTypedPopup" : std::string("Dialog_") + at.name);
        std::string visible;
        // Buttons are looked up in this fixed order, so shown has to name them in the same order
        // to match.
        for (const char* button : {"Yes", "No", "Ok", "Cancel"})
          if (Object* found = dialog.object->Find(button, Search::ActiveOnly))
            visible += (visible.empty() ? "" : " ") + found->Name();
        EXPECT_EQ(visible, at.shown);
      }
      pressed.clear();
      if (i < shown.size())
        app.Tap(dialog.object->Find(shown[i], Search::ActiveOnly));
      else
        app.Type(Key::Escape);
      app.Rest();
      EXPECT_EQ(pressed, i < shown.size()                      ? (answers[i] == "-" ? "" : answers[i])
                         : std::string_view(at.backKey) == "-" ? ""
                                                               : at.backKey);
      EXPECT_FALSE(app.Stack().IsSceneActive("OpTypedPopup"));
    }
  }
}

TEST(Dialogs, ShowResults) {
  ScreenHarness app;
  // No stars means failure and three mean success. Just one of the two pictures may be active, and
  // a tap on it runs the callback.
  for (const int stars : {0, 3}) {
    OpTypedPopup& dialog = app.Popup<OpTypedPopup>(MakeDialog<Result>(stars, Note("y")));
    app.Picture(stars ? "Dialog_Success" : "Dialog_Failure");
    Object* picture = dialog.object->Find(stars ? "Success" : "Failure", Search::ActiveOnly);
    ASSERT_TRUE(picture);
    EXPECT_FALSE(dialog.object->Find(stars ? "Failure" : "Success", Search::ActiveOnly));
    pressed.clear();
    app.Tap(picture);
    app.Rest();
    EXPECT_EQ(pressed, "y");
  }
}

TEST(Dialogs, HoldTheBackKeyBackAsLongAsTold) {
  ScreenHarness app;
  // The 3 passed beside the dialog is how long the back key is refused. A key pressed at once
  // leaves the popup open, while Ok closes it even then.
  const Value question = Value::List{MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "The connection was lost."), 3.0f};
  app.Popup<OpTypedPopup>(question);
  app.Picture("Dialog_Locked");
  app.Type(Key::Escape);
  app.Rest();
  EXPECT_TRUE(app.Stack().IsSceneActive("OpTypedPopup"));
  app.Tap("Ok");
  app.Rest();
  EXPECT_FALSE(app.Stack().IsSceneActive("OpTypedPopup")) << "its buttons work at once";
  // Opening it again with the same value starts the lock afresh; after the 3 have run out, the
  // back key closes the popup.
  app.Popup<OpTypedPopup>(question);
  app.Run(3);
  app.Type(Key::Escape);
  app.Rest();
  EXPECT_FALSE(app.Stack().IsSceneActive("OpTypedPopup"));
  OpTypedPopup& next = app.Popup<OpTypedPopup>(MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "Next"));
  EXPECT_FALSE(next.object->Find("_LockObj", Search::ActiveOnly)) << "a lock is for one opening";
}

TEST(Dialogs, KeepAPriceIconBesideItsText) {
  ScreenHarness app;
  const auto priceOf = [](const char* question) {
    return MakeDialog<Price>(Price::PopupStyle::YesNo, question, Price::Icon::Money, "5");
  };
  OpTypedPopup& dialog = app.Popup<OpTypedPopup>(priceOf(""));
  auto* control = dialog.object->Find<OpTypedPopupControl>(Search::ActiveOnly);
  // Gives the control an icon made here, 40 wide, which the control then has to place by itself.
  control->_TextIcon = Object::Create("Icon", control->object)->Add<Image>();
  Object* icon = control->_TextIcon->object;
  icon->SetSizeDelta({40, 40});
  const Text* question = control->_TextList[0];
  for (const char* text : {"Buy?", "Buy all of these wonderful things?"}) {
    // Changes the text while the dialog stays open, so the icon must move with each new width.
    dialog.OnSet(priceOf(text));
    app.Run(0.1f);
    // Half the preferred width to the left of its centre is where the text starts, and the icon's
    // right edge is 20 from its own centre. The gap has to be 60 for short and long text alike: a
    // text 200 wide at x 0 starts at -100, so the icon belongs at -180.
    const float left = question->object->AnchoredPosition().x - question->PreferredWidth() / 2;
    EXPECT_NEAR(left - (icon->AnchoredPosition().x + 20), 60, 0.01f) << text;
  }
}

TEST(Toasts, CloseByThemselvesOrByATap) {
  ScreenHarness app;
  app.Popup<OpTypedToast>(MakeToast<OpTypedToastMsg>("The mission is complete."));
  app.Picture("OpTypedToast");
  // Nobody touches this toast, so it must have closed by itself by the end of the run.
  app.Run(5);
  app.Rest();
  EXPECT_FALSE(app.Stack().IsSceneActive("OpTypedToast"));

  bool tapped = false;
  app.Popup<OpTypedToast>(
      MakeToast<OpTypedToastImageMsg>("A gift waits for you.", [&](OpTypedToastData&) { tapped = true; }));
  app.Picture("Toast_TypedImage");
  app.Tap("ImageMessage");
  app.Rest();
  EXPECT_TRUE(tapped);
  EXPECT_FALSE(app.Stack().IsSceneActive("OpTypedToast"));
}
