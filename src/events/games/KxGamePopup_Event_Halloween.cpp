/*
 * Shows a prize box whose turns open story chapters, with a shortcut to the dungeon of the event.
 * Draw chooses between the start and the draw button by nFlow in the session, and sets the
 * dungeon's pictures by CheckShortCutButton. OnButtonStart only sends a request; the answer
 * arrives through the listener that OnEnable adds, and there the chapter opens and the page is
 * drawn anew. The page keeps no progress itself.
 */
#include <algorithm>
#include <array>

#include "cards/rules/GameRules.h"
#include "cards/rules/Shortcuts.h"
#include "cards/stage/StageRules.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "events/games/PrizeBoxPage.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/requests/events/EventReward.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText;

/// A box of prizes whose every turn opens a chapter of a story. Its tickets are found in the event's dungeon.
class KxGamePopup_Event_Halloween : public PrizeBoxPage {
 public:
  KxGamePopup_Event_Halloween() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_EVENTGACHA_STORY; }
  void OnEnable() override {
    PrizeBoxPage::OnEnable();
    ListenToAnswers();
  }
  void Describe(Fields& f) override {
    PrizeBoxPage::Describe(f);
    FIELDS(f, m_GachaStartButton, m_GachaButton, m_ShortCutRedDot, m_DungeonImg, m_DungeonBalloonImg);
    CALLS(f, OnButtonStart, OnButtonRewardInfo, OnButtonStory, OnButtonShortCut);
  }

 private:
  static constexpr std::int32_t m_nEventAreaIndex = AreaIndex::newYear, m_nDescStringNum = 21632;
  static constexpr std::array m_aStoryIndex = {6511100, 6511200, 6511300, 6511400, 6511500, 6511600};
  // Six pictures for the six chapters of m_aStoryIndex, passed along with them in OnButtonStory;
  // the last two repeat the third and the second. A new chapter needs an entry in both lists.
  static constexpr std::array m_sStoryBGName = {"event_story_neil1", "event_story_neil2", "event_story_neil3",
                                                "event_story_neil4", "event_story_neil3", "event_story_neil2"};

  void Draw() override {
    const bool hasBegun = UserData::sEventGachaData->nFlow != 0;
    SetUI_ActiveSelf(m_GachaStartButton, !hasBegun);
    SetUI_ActiveSelf(m_GachaButton, hasBegun);
    PrizeBoxPage::Draw();
    // One answer drives three objects: the balloon and the red dot appear while the dungeon can be
    // entered, the plain picture otherwise.
    const bool offersNothing = CheckShortCutButton();
    SetUI_ActiveSelf(m_DungeonImg, offersNothing);
    SetUI_ActiveSelf(m_DungeonBalloonImg, !offersNothing);
    SetUI_ActiveSelf(m_ShortCutRedDot, !offersNothing);
  }
  void DrawManyButton() override {
    // Needs at least two draws, as a single one has its own button. With 7 left the text gets 7;
    // with none left it gets mostDraws, on a button that can't be pressed.
    SetUI_ButtonInteractable(m_GachaButton10, m_nRemainGachaCount > 1);
    SetUI_ButtonText(m_GachaButton10,
                     ResManagerMessage::GetMsg(drawTimes, m_nRemainGachaCount > 0 ? m_nRemainGachaCount : mostDraws));
  }

  static StageRules::AreaRow Area(std::int32_t index) { return DataStage_AreaBase::Instance()->GetResource(index); }
  /// True: the dungeon is closed to the player, or today's entries are used up.
  static bool CheckShortCutButton() {
    // Two areas count here: the rift area, whose prev_stage decides whether dungeons are open to
    // the player at all, and the event's own area, which holds the limit of entries.
    const auto dungeons = Area(AreaIndex::rift), area = Area(m_nEventAreaIndex);
    if (!dungeons || !StageRules::IsOpenAfter(dungeons->excelData.prev_stage) || !area) return true;
    // The area must also have an active DUNGEON_OPEN event, matched by its first value.
    const Ptr<GMEventData> open =
        UserData::lGMEventDatas->GetActiveDataByValue1(_tagGMEVENT_TYPE::DUNGEON_OPEN, m_nEventAreaIndex);
    if (!open) return true;
    // A limit below 1 means that entries aren't limited, so the ticket needn't be looked at.
    if (area->excelData.rift_enter_count < 1) return false;
    const auto ticket = UserData::dSpecialDungeonTicketDatas->GetData(m_nEventAreaIndex);
    // When the reset check answers true, the stored count no longer matters and the dungeon is on
    // offer. Otherwise, with a limit of 3, two entries leave it on offer and the third uses it up.
    return !UtilFunction::CheckResetCalculateSpecialDungeonTicket(ticket, open) &&
           ticket->nEnterCount >= area->excelData.rift_enter_count;
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t) override {
    if (packet != PacketProtocol::IC_EventGachaNext) return;
    // nFlow counts chapters from 1, the list from 0. The max keeps an nFlow of 0 from turning into
    // a huge unsigned index. 6 opens the last chapter; 7 is past the list and opens none, but the
    // page is still redrawn.
    const auto chapter = static_cast<std::size_t>(std::max(UserData::sEventGachaData->nFlow, 1) - 1);
    if (chapter < m_aStoryIndex.size())
      Screens::PopUp("KxGamePopup_Story", Value::List{m_aStoryIndex[chapter], false, nullptr, 0});
    MakeList();
  }

  void OnButtonStart() { Net::SendPacket_EventGachaNext(m_GMEventType); }
  void OnButtonRewardInfo() { Screens::PopUp("KxGamePopup_LuckyMachineInfo", Value::List{m_nDescStringNum}); }
  void OnButtonStory() {
    Screens::PopUp("KxGamePopup_EventStory", Value::List{Value::List(m_aStoryIndex.begin(), m_aStoryIndex.end()),
                                                         Value::List(m_sStoryBGName.begin(), m_sStoryBGName.end())});
  }
  void OnButtonShortCut() {
    const auto dungeons = Area(AreaIndex::rift);
    // Checked before the event popup is closed, so a player who can't enter stays on this page.
    if (!dungeons || !UtilFunction::CheckGame_AreaOpen(dungeons)) return;
    Screens::CheckSceneClose("KxGamePopup_Event");
    Net::MoveShortcut("KxGameScreen_DungeonList", m_nEventAreaIndex);
  }

  Ref<Object> m_GachaStartButton, m_GachaButton, m_ShortCutRedDot, m_DungeonImg, m_DungeonBalloonImg;
};
REGISTER_COMPONENT(KxGamePopup_Event_Halloween);
