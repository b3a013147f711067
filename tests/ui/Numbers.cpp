/*
 * Checks two widgets that count a text towards a number: NumberAction with its wait, speed, sign,
 * commas and added words, and NumberText with its fixed number of steps. The tests step the
 * harness by chosen amounts and read the text in between, so the way there is checked as well as
 * the end.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/widgets/NumberAction.h"
#include "ui/widgets/NumberText.h"

TEST(NumberAction, WritesItsNumberWithSignsCommasAndWords) {
  struct Case {
    int from, to;
    bool sign, comma;
    const char *front, *end, *shown;
  };
  // The sign tells the direction of the count and goes before the number as it is: 100 to 40 shows
  // -40, and 0 to -5 shows --5. A front word appears only together with an end word, so "Lv "
  // alone leaves the plain 7.
  const Case cases[] = {
      {0, 1234, true, true, "", "", "+1,234"}, {100, 40, true, false, "", "", "-40"},
      {0, 1234, false, true, "", "", "1,234"}, {0, 1234, false, false, "", "", "1234"},
      {0, -5, true, false, "", "", "--5"},     {0, 7, false, false, "Lv ", " up", "Lv 7 up"},
      {0, 7, false, false, "Lv ", "", "7"},
  };
  Harness app;
  for (const Case& c : cases) {
    Object* root = app.Show("<Text with='NumberAction'/>");
    NumberAction* number = root->Find<NumberAction>();
    if (*c.front || *c.end) number->SetAddFrontEndString(c.front, c.end);
    number->SetAnimationText(c.from, c.to, 2, c.sign, c.comma, 0);
    // Speed 2 takes half a second, so the count is over by now.
    app.Run(0.6f);
    EXPECT_EQ(root->Find<Text>()->GetText(), c.shown);
    Object::DestroyNow(root);
  }
}

TEST(NumberAction, WaitsEachTimeAndRunsAtItsSpeed) {
  Harness app;
  Object* root = app.Show("<Text with='NumberAction'/>");
  NumberAction* number = root->Find<NumberAction>();
  const Text* text = root->Find<Text>();
  number->SetAddString("!", false);
  // With equal ends and no wait the text is written within the call and nothing keeps running.
  number->SetAnimationText(5, 5, 1, false, false, 0);
  EXPECT_EQ(text->GetText(), "5!");
  EXPECT_FALSE(number->IsRunning());
  // The second run shows that the wait applies anew and that the added "!" stays.
  for (int run = 0; run < 2; ++run) {
    number->SetAnimationText(0, 100, 1, false, false, 1);
    for (int i = 0; i < 3; ++i) app.Step(0.25f);
    EXPECT_EQ(text->GetText(), "0!") << "run " << run;
    // The wait of 1 s ends in the fourth step, which already counts to 25; the fifth brings 50 and
    // the seventh 100.
    for (int i = 0; i < 2; ++i) app.Step(0.25f);
    EXPECT_EQ(text->GetText(), "50!");
    for (int i = 0; i < 2; ++i) app.Step(0.25f);
    EXPECT_EQ(text->GetText(), "100!");
    EXPECT_FALSE(number->IsRunning());
  }
}

TEST(NumberText, CountsInTwentySteps) {
  Harness app;
  Object* root = app.Show("<Panel is='NumberText'><Text name='m_text'/></Panel>");
  NumberText* number = root->Find<NumberText>();
  const Text* text = root->Find<Text>();
  number->Init();
  EXPECT_EQ(text->GetText(), "0");
  // 2019 / 20 is 100 in whole numbers, so twenty steps reach 2,000 and one more brings the missing
  // 19.
  number->UpdateValue(2019, false);
  std::vector<std::string> seen;
  for (int i = 0; i < 21; ++i) {
    app.Step(0.04f);
    seen.push_back(text->GetText());
  }
  EXPECT_EQ(seen.front(), "100");
  EXPECT_EQ(seen[19], "2,000");
  EXPECT_EQ(seen[20], "2,019") << "the last jump brings what the steps left over";

  number->UpdateValue(100, false);
  Clock::SetTimeScale(0);
  app.Step();
  EXPECT_EQ(text->GetText(), "100") << "a game that stands still doesn't count";
  number->UpdateValue(7, false);
  EXPECT_EQ(text->GetText(), "7");
  Clock::SetTimeScale(1);
  // An inactive widget can't count over time either, so the value is written at once.
  root->SetActive(false);
  number->UpdateValue(9, false);
  EXPECT_EQ(text->GetText(), "9");
}
