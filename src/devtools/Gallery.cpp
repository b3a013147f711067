/*
 * Fills three gallery pages from fixed samples, most of which stand in constant tables. The
 * widgets page finds its children by name or type in OnSet and gives them sample values. The
 * skills page copies a card template for each row of its table and hands the card the data that
 * the row describes. The notices page makes a button for each row of another table, and both the
 * buttons and the page's payload end in Open, which runs the row with that name. OnSet has to run
 * before OnShow, since it fills the lists and keeps the payload that OnShow uses.
 */
#include "devtools/Gallery.h"

#include "cards/UITouchEffect.h"
#include "cards/hero/SlotSkillCard.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/overlays/OpTypedToast.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UISceneAnimWaiter.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/widgets/NumberAction.h"
#include "ui/widgets/NumberText.h"
#include "ui/widgets/UITextSizeAuto.h"
#include "ui/widgets/UITextSlideShow.h"

REGISTER_COMPONENT(GalleryWidgets);
REGISTER_COMPONENT(GallerySkills);
REGISTER_COMPONENT(GalleryNotices);

// --- Widgets

namespace {
// The items go in first, then the panel is rebuilt from them, and the choice comes last. The
// indexes count from the start of Items, so 1 is Fire and 2 is Water only while the list comes in
// empty. A caption put in before them moves the pictures and the disabled mark to other rows.
void Fill(DropDownList& list) {
  for (const char* caption : {"All heroes", "Fire", "Water", "Earth", "Light", "Dark"})
    list.Items.push_back(Make<DropDownListItem>(caption, caption));
  list.Items[1]->SetImage(Assets::Load<Sprite>("icon_fire"));
  list.Items[2]->SetImage(Assets::Load<Sprite>("icon_water"));
  list.Items[2]->SetIsDisabled(true);
  list.RebuildPanel();
  list.SetItemsToDisplay(4);
  // Chooses Fire, the row next to the disabled Water.
  list.SetItemIndex(1);
}
}  // namespace

void GalleryWidgets::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Results of Find are used unchecked here and below, so the layout must have these children,
  // each with the component asked for.
  object->Find("Down")->Get<Ringscroll>()->Setup(100000);
  object->Find("Right")->Get<Ringscroll>()->Setup(500);
  for (DropDownList* list : object->FindAll<DropDownList>()) Fill(*list);
  object->Find<NumberAction>()->SetAnimationText(0, 12500, 2, true, true, 0);
  object->Find<NumberText>()->UpdateValue(98765, false);
  object->Find<UITextSizeAuto>()->SetTextSize("As wide as its text");
  object->Find<UITextSlideShow>()->Init("The servers will rest from 14:00 on. Please finish your battles in time!");
}

void GalleryWidgets::OnShow() {
  RvController::OnShow();
  object->Find("Open")->Get<DropDownList>()->ToggleDropdownPanel(false);
}

// --- Skills

namespace {
// A row of the skills table. The defaults let a plain row give just a name and a skill: change
// then does nothing and the level shows. A skill of 0 means a card without data.
struct SkillState {
  const char* name;
  std::int32_t skill;
  void (*change)(SkillShowData&) = [](SkillShowData&) {};
  bool isShowLevel = true;
};
// The order here is the order of the cards on the page. The lambdas capture nothing, so they turn
// into plain function pointers and the table can be constexpr. "Without level" has to write out an
// empty change, because isShowLevel comes after it in the struct.
constexpr SkillState skillStates[] = {
    {"Attack", 100110},
    {"Help", 100120},
    {"Passive", 100240},
    {"Leader", 100140},
    {"Chosen", 100110, [](SkillShowData& skill) { skill._isselect = true; }},
    {"Three turns left", 100120, [](SkillShowData& skill) { skill.cooltime = 1, skill.remainTurn = 3; }},
    {"Nearly ready", 100120, [](SkillShowData& skill) { skill.cooltime = 0.4f; }},
    {"Disabled", 100110, [](SkillShowData& skill) { skill._iscarddisable = true; }},
    {"Locked", 100240, [](SkillShowData& skill) { skill.bLock = true; }},
    {"Locked leader", 100140, [](SkillShowData& skill) { skill.bLock = true; }},
    {"The boss rests", 100110, [](SkillShowData& skill) { skill.bossRaidSkillState = -1; }},
    {"The boss aims", 100110, [](SkillShowData& skill) { skill.bossRaidSkillState = 1; }},
    {"Without level", 100120, [](SkillShowData&) {}, false},
    {"Empty", 0},
};
}  // namespace

// Appends one card per row and doesn't clear Cards, so it counts on running once for a page.
void GallerySkills::OnSet(const Value& data) {
  RvController::OnSet(data);
  for (const SkillState& state : skillStates) {
    Object* const place = UtilFunction::AddChild(Cards, CardTemplate);
    UtilFunction::SetUI_Text(UtilFunction::FindChildByNameComponent<Text>(place, "Caption"), state.name);
    auto* const card = place->Find<SlotSkillCard>();
    // Set before SetCardData, so that the card already knows it when its data comes.
    card->isShowLevel = state.isShowLevel;
    // The row "Empty" has skill 0: skill becomes null, change is skipped, and the card gets null
    // for its data.
    const auto skill = state.skill > 0 ? Make<SkillShowData>(state.skill, false) : nullptr;
    if (skill) state.change(*skill);
    card->SetCardData(skill, true);
  }
}

void GallerySkills::Describe(Fields& f) {
  RvController::Describe(f);
  // The class assigns neither field itself and OnSet uses both unchecked, so they must be filled
  // through this list before it runs.
  FIELDS(f, Cards, CardTemplate);
}

// --- Notices

namespace {
using Msg = OpTypedPopupMsg;
using Price = OpTypedPopupPrice;
using Detailed = OpTypedPopupDataC;

// The payload is mostly one dialog made by MakeDialog. The row "Locked" passes a list instead,
// with the dialog and the number 3.0.
void Dialog(const Value& data) { RvSceneManager::Instance()->PopUp("OpTypedPopup", data); }
void TypedToast(const Value& data) { RvSceneManager::Instance()->PopUp("OpTypedToast", data); }
// The answer handler of the samples. It only closes the dialog it gets, so no answer here sells,
// buys or leaves anything.
void Close(OpTypedPopupData& dialog) { dialog.ClosePopup(); }

// The name is both the caption of the button and the key for Open, so it must be unique: Open runs
// each row that matches. The functions take no arguments and capture nothing, which keeps the
// table constexpr. "Loading" asks for the current state and passes its opposite, so its button
// works as a switch.
constexpr struct {
  const char* name;
  void (*open)();
} notices[] = {
    {"Toast", [] { UIToastMsg::Instance()->ShowToolTip("You don't have enough silver.", 3); }},
    {"LongToast",
     [] {
       UIToastMsg::Instance()->ShowToolTip(
           "The mission is complete. A second notice takes the place of the first, and a long one breaks into lines "
           "instead of leaving the screen.",
           3);
     }},
    {"OperatorNotice",
     [] {
       // The doubled backslash puts a backslash and an n into the text, not a line break like the
       // one in the dialogs' texts.
       UIGMMsg::Instance()->ShowToolTip("The servers will rest from 14:00 on.\\nPlease finish your battles in time.", 5,
                                        185);
     }},
    {"TypedToast", [] { TypedToast(MakeToast<OpTypedToastMsg>("The mission is complete.")); }},
    {"PictureToast",
     [] { TypedToast(MakeToast<OpTypedToastImageMsg>("A gift waits for you.", [](OpTypedToastData&) {})); }},

    {"Message", [] { Dialog(MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "You don't have enough silver.")); }},
    {"Question",
     [] {
       Dialog(MakeDialog<Msg>(Msg::PopupStyle::YesNoCancel, "There are valuable things among them.\nReally sell them?",
                              Close));
     }},
    {"Trophy",
     [] {
       Dialog(MakeDialog<Msg>(Msg::PopupStyle::YesNoCancel, "A rare costume is yours!\nWear it now?", Close,
                              OpTypedPopup::EffectType::Trophy));
     }},
    {"Price",
     [] {
       Dialog(MakeDialog<Price>(
           Price::PopupStyle::YesNo,
           "Extend the hero slots by <color=#ffe47f>5</color>?\n[ heroes owned <color=#ffe47f>48</color>/50 ]",
           Price::Icon::Cash, "1,200", Close));
     }},
    {"PriceOk",
     [] {
       Dialog(MakeDialog<Price>(Price::PopupStyle::OkCancel, "Refresh the shop?", Price::Icon::Money, "50,000", Close));
     }},
    {"Detailed",
     [] {
       Dialog(MakeDialog<Detailed>(Detailed::PopupStyle::YesNoCancel, "Leave the guild",
                                   "You can join another guild after one day.", 0, "Your contribution is lost.",
                                   Close));
     }},
    {"Gift",
     [] {
       Dialog(MakeDialog<Detailed>(Detailed::PopupStyle::ImageOkCancel, "A gift", "", 1, "Crystals for your patience",
                                   Close));
     }},
    {"Success", [] { Dialog(MakeDialog<OpTypedPopupResult>(3, Close)); }},
    {"Failure", [] { Dialog(MakeDialog<OpTypedPopupResult>(0, Close)); }},
    {"Locked",
     [] { Dialog(Value::List{MakeDialog<Msg>(Msg::PopupStyle::OkCancel, "The connection was lost."), 3.0f}); }},

    {"Waiter", [] { UIWaiter::Instance()->ShowWaiter(true, "Gallery", "Loading"); }},
    {"SceneWaiter", [] { UISceneAnimWaiter::Instance()->ShowSceneAnimWaiter(true, "Gallery"); }},
    {"LoadScene", [] { UILoadScene::Instance()->ShowWaiter("Gallery", "To the front"); }},
    {"Loading", [] { UILoading::Instance()->ShowLoading(!UILoading::Instance()->IsShowingLoading()); }},
    {"Sleep", [] { UITouchEffect::Instance()->SetBlackScreen(true, false); }},
};
}  // namespace

// Static, as Open is, so the names can be listed and opened without a page. They come in the order
// of the table, which is also the order of the buttons.
std::vector<std::string> GalleryNotices::Names() {
  std::vector<std::string> names;
  for (const auto& notice : notices) names.emplace_back(notice.name);
  return names;
}

// Compares text, since name is a std::string, and goes through the whole table. A name that no row
// has opens nothing and reports nothing.
void GalleryNotices::Open(const std::string& name) {
  for (const auto& notice : notices)
    if (name == notice.name) notice.open();
}

void GalleryNotices::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload that isn't text leaves an empty name. No row has one, so OnShow then opens nothing.
  first_ = data.IsText() ? data.Text() : std::string();
  for (const std::string& name : Names()) {
    Object* const choice = UtilFunction::AddChild(Choices, ChoiceTemplate);
    // Each copy is switched on here, so the template itself can stay switched off in the layout.
    choice->SetActive(true);
    auto* const button = choice->Get<Button>();
    UtilFunction::SetUI_ButtonText(button, name);
    // Captures a copy of the name, because the vector from Names() is gone after the loop and a
    // reference would dangle. Open is static, so the lambda needs no page; this only goes to Add.
    button->onClick.Add(this, [name] { Open(name); });
  }
}

void GalleryNotices::OnShow() {
  RvController::OnShow();
  // first_ isn't cleared, so the notice opens again each time the page is shown.
  Open(first_);
}

void GalleryNotices::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, Choices, ChoiceTemplate);
}
