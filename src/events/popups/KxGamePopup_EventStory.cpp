/*
 * Lists the chapters of an event's story as cards, each locked until the draws have come far
 * enough. The popup takes two parallel lists from its payload and makes one card for each story,
 * with its position as the index. The card works out its number, its lock and its message from
 * that index, and opens the story popup when it is clicked unlocked.
 */
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "net/records/MiniGames.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

/// A chapter of an event's story, to be seen again once the draws have reached its turn.
class SlotStoryCard : public Component {
 public:
  struct CardRow {
    Ref<Object> Lock;
    Ref<Text> TitleText, NumText;
    Ref<Image> BG;
    void Describe(Fields& f) { FIELDS(f, Lock, TitleText, NumText, BG); }
  };
  void SetCardData(std::int32_t idx, std::int32_t storyIdx, std::int32_t storyLength, const std::string& sBGName) {
    constexpr std::int32_t chapter = 21567, lastChapter = 21568;
    m_sSlotIndex = idx;
    m_sStoryIndex = storyIdx;
    // Chapter idx opens when nFlow reaches idx + 1: the first needs 1, the third, with idx 2,
    // needs 3. The lock is worked out here only, so a change of nFlow shows when the cards are
    // next filled.
    isLock = UserData::sEventGachaData->nFlow < idx + 1;
    SetUI_Text(m_CardRow.TitleText, ResManagerMessage::GetMsg(storyIdx));
    // The last chapter has a text of its own without a number. Of four chapters, idx 0 to 2 are
    // numbered 1 to 3 and idx 3 gets that text; a single chapter counts as the last.
    SetUI_Text(m_CardRow.NumText, idx < storyLength - 1 ? ResManagerMessage::GetMsg(chapter, idx + 1)
                                                        : ResManagerMessage::GetMsg(lastChapter));
    SetUI_ImageEnabled(m_CardRow.BG, ResManager::GetResSprite(sBGName));
    SetUI_ActiveSelf(m_CardRow.Lock, isLock);
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_CardRow);
    CALLS(f, OnClickSlot);
  }

 private:
  void OnClickSlot() {
    constexpr std::int32_t notBegun = 21569, afterTurn = 21570;
    // The first chapter has none before it to name. For the others the index equals the number of
    // the chapter before: the card with idx 2, numbered 3, names 2.
    if (isLock)
      return Dialogs::ShowMessage(m_sSlotIndex == 0 ? ResManagerMessage::GetMsg(notBegun)
                                                    : ResManagerMessage::GetMsg(afterTurn, m_sSlotIndex));
    Screens::PopUp("KxGamePopup_Story", Value::List{m_sStoryIndex, false, nullptr, 0});
  }

  CardRow m_CardRow;
  std::int32_t m_sSlotIndex = 0, m_sStoryIndex = 0;
  // Locked until filled, so a click on a card without data cannot open a story.
  bool isLock = true;
};
REGISTER_COMPONENT(SlotStoryCard);

/// Payload: the list of the chapters' stories, and that of their pictures.
class KxGamePopup_EventStory : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Cleared before the payload is checked, so one without both lists leaves the popup empty
    // instead of showing old chapters.
    m_ScrollRect->Content()->DestroyChildren();
    if (data.IsList() && data.Items().size() >= 2) MakeList(data.Items()[0].Items(), data.Items()[1].Items());
  }
  void OnFrame() override {
    if (!IsAnimEnded) m_ScrollRect->SetVerticalPosition(1);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_ScrollRect, m_SlotStoryCard);
    CALLS(f, OnButtonClose);
  }

 private:
  void MakeList(const Value::List& storyIndexList, const Value::List& pictures) {
    // The stories decide how many cards there are. Pictures are matched by position; if that list
    // is shorter, the remaining cards get an empty name instead of a read past its end.
    for (std::size_t i = 0; i < storyIndexList.size(); ++i)
      PageParts::AddCard<SlotStoryCard>(m_ScrollRect->Content(), m_SlotStoryCard)
          ->SetCardData(static_cast<std::int32_t>(i), storyIndexList[i].Int(),
                        static_cast<std::int32_t>(storyIndexList.size()),
                        i < pictures.size() ? pictures[i].Text() : "");
  }
  void OnButtonClose() { CloseThis(); }

  Ref<ScrollView> m_ScrollRect;
  Ref<Object> m_SlotStoryCard;
};
REGISTER_COMPONENT(KxGamePopup_EventStory);
