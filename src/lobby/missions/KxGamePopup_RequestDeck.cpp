/*
 * Lets the player fill a mission's party from the hero list and send it out, or shows a party
 * already sent and offers to call it back. OnSet takes the mission and InitDrawUI builds the
 * screen from its table row. Taps on the list and on the party's cards meet in CalcChoiceCount,
 * which keeps party_ in step with the list's own choice and then redraws the chance. OnFrame
 * refreshes the texts that depend on time. Sending a start or cancel request leaves the popup open
 * until the answer arrives.
 */
#include <algorithm>
#include <cmath>
#include <vector>
#include "data/quest/DataQuest_Request_List.h"
#include "lobby/missions/RequestRules.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "items/common/EventLog.h"
#include "lobby/missions/RequestRules.h"
#include "lobby/missions/SlotRequestCard.h"
#include "net/records/Decks.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/requests/Mission.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeNumberStr, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text;

/// A mission and its party: chosen here and sent out, or called back. Payload: the mission.
class KxGamePopup_RequestDeck : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_RequestDeck::HandleEventManagerCheckPacketResponse);
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_PlayMusic("bgm_ready");
  }
  void OnDisable() override {
    RvController::OnDisable();
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->Audio_BeforeMusic();
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    PayloadReader(this, data)(mission_);
    // Row() goes through sRequestBaseData unchecked, so a mission without it is dropped here. With
    // mission_ null nothing is drawn, OnFrame does nothing and the start button just closes the
    // popup.
    if (mission_ && !mission_->sRequestBaseData) mission_ = nullptr;
    if (mission_) InitDrawUI();
  }
  void OnFrame() override {
    if (mission_) CheckRequestType();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, selectheroItemList, listChoiceHero, listSlotEffect, NormalPanel, EmergencyPanel, StartTimePanel,
           RequestElenemt, RequestLevelText, RequestTitleText, RemainTimeText, BigReward, NormalReward, SpeciaRateText,
           DeckInfoText, StartText, StartTimeText, aniRequestDeck, statusPanel, bonusGroupPanel, bonusTypeText,
           bonusDescText, listBonusSlot, bonusHelp);
    CALLS(f, OnClickStartGame, OnClick_BonusSlot, OnButtonHeroDetailInfo, OnButtonGameDesc, OnButton_Close);
  }

 private:
  using enum _tagRequestMissionBonusType;
  using ShownHero = Ptr<HeroShowData>;
  // Text numbers for ResManagerMessage. firstElement and firstClass are bases to which an id is
  // added: element 3 reads text 103, class 2 reads text 112.
  enum Message {
    firstElement = 100,
    firstClass = 110,
    deckFull = 20625,
    complete = 21468,
    bonusClasses = 21471,
    bonusGroup = 21472,
    bonusHeroes = 21473,
    chance = 21474,
    startWithin = 21476,
    partyIsUnfit = 21477,
    askCancel = 21479,
    askCancelUrgent = 21480,
    sendOut = 21483,
    callBack = 21484,
    training = 21657,
    trainingText = 40100,
    helpTitle = 40619,
    helpText = 40620
  };

  // Needs a mission with its base data. Handlers that can run without one test mission_ before
  // they come here.
  const stDataQuest_Request_List& Row() const { return mission_->sRequestBaseData->excelData; }
  _tagRequestMissionBonusType Bonus() const { return _tagRequestMissionBonusType(Row().bonus_type); }
  bool IsIdle() const { return StateOfMission(*mission_) == RequestState::Idle; }
  // A positive emergency_time switches the panels, the countdown to nAutoResetTime and the wording
  // of the cancel question.
  bool IsUrgent() const { return Row().emergency_time > 0; }

  void InitDrawUI() {
    SetUI_ActiveSelf(NormalPanel, !IsUrgent());
    SetUI_ActiveSelf(EmergencyPanel, IsUrgent());
    SetUI_ActiveSelf(StartTimePanel, IsUrgent());
    UtilFunction::SetUI_ImageEnabled(RequestElenemt, ResManager::GetResSprite(Format("i_pro_{0}", Row().elemental)));
    SetUI_Text(RequestLevelText, Format("Lv.{0}", mission_->nRequestLv));
    SetUI_Text(RequestTitleText, Row().name);
    SetUI_Text(DeckInfoText, ResManagerMessage::GetMsg(Row().minimum_condition, RequestRules::ConditionLevel(*mission_),
                                                       Row().minimum_slotcount,
                                                       ResManagerMessage::GetMsg(firstElement + Row().elemental)));
    ShowMissionRewards(*mission_, BigReward, NormalReward);
    CheckRequestType();
    // The party is seated first: the list takes its limit from party_, and drawSlotEffect adds up
    // the heroes in it. Passing true sets the chance and the readiness without count-up, animation
    // or sound.
    MakeParty();
    MakeHeroList();
    drawSlotEffect(true);
    ShowBonus();
  }

  void CheckRequestType() {
    const RequestState state = StateOfMission(*mission_);
    SetUI_Text(StartText, ResManagerMessage::GetMsg(IsIdle()                         ? sendOut
                                                    : state == RequestState::Running ? callBack
                                                                                     : complete));
    // An idle mission shows the time given in its row; after the start, the time left until
    // nCompleteTime takes its place.
    SetUI_Text(RemainTimeText, IsIdle() ? SlotRequestCard::GetLastTimeStr(Row().time)
                                        : GetRemainTimeNumberStr(GetRemainTime(mission_->nCompleteTime)));
    if (IsUrgent())
      SetUI_Text(StartTimeText, ResManagerMessage::GetMsg(
                                    startWithin, GetRemainTimeNumberStr(GetRemainTime(mission_->nAutoResetTime))));
  }

  // --- The party

  void CustomHeroData(HeroShowData& hero) const { hero.nCardCustomValue = RequestRules::HeroValue(*mission_, hero); }
  // Serves the party's cards and the list alike. The label object is added only while cardCustom
  // has no children, so repeated refreshes of one card reuse it. A card without a hero reads 0%.
  static void UpdateCardCustomHandler(SlotHeroCard* slotHero) {
    Object* const label = slotHero->heroCard.cardCustom;
    if (!label) return;
    if (label->ChildCount() == 0) UtilFunction::AddChildPlaced(label, Assets::Load<Object>("RequestHeroValue"));
    label->SetActive(true);
    SetUI_Text(label->Find<Text>(),
               Format("{0}%", slotHero->heroShowData ? slotHero->heroShowData->nCardCustomValue : 0));
  }

  void MakeParty() {
    // At least one place, but no more than there are cards: a row asking for 0 gives 1, and one
    // asking for 7 with 5 cards gives 5. The lower bound also keeps party_.front() valid as long
    // as there is a card.
    party_.assign(std::min(std::size_t(std::max(Row().deck_slotcount, 1)), listChoiceHero.size()), nullptr);
    for (std::size_t slot = 0; slot < listChoiceHero.size(); ++slot) {
      SlotHeroCard& card = *listChoiceHero[slot];
      card.object->SetActive(slot < party_.size());
      card.slotClickHandler = [this](const ShownHero& hero) { CallbackClickSlotHero(hero); };
      // The first place is the leader's. Pointers are compared, so this holds for the object Seat
      // has put into party_, not for another object of the same hero.
      card.slotLeaderHandler = [this](const ShownHero& hero) { return hero == party_.front(); };
      card.updateCardCustomHandler = UpdateCardCustomHandler;
      if (slot < party_.size()) Seat(slot, UserData::dHeroDatas->GetData(mission_->aSlotHero[slot]));
    }
  }
  /// None: the place is empty.
  void Seat(std::size_t slot, const Ptr<HeroData>& hero) {
    // A new HeroShowData is made even when the hero comes from the list, so the area mode and
    // value set here belong to the party's own object. Elsewhere heroes must therefore be matched
    // by HSN, not by pointer.
    party_[slot] = hero ? Make<HeroShowData>(hero) : nullptr;
    if (hero) {
      party_[slot]->eAreaModeType = AreaModeType::RequestDeck;
      // Must come before SetCardData, because the card's label handler prints this value.
      CustomHeroData(*party_[slot]);
    }
    listChoiceHero[slot]->SetCardData(party_[slot], false);
  }
  /// Beyond the party when he isn't in it; 0 finds the first empty place.
  std::size_t SlotOf(std::int32_t hsn) const {
    // An empty place counts as HSN 0, which lets one search serve both uses. With heroes 7 and 9
    // in a party of three, SlotOf(9) is 1, SlotOf(0) is 2 and SlotOf(5) is 3, the party's size.
    return std::size_t(std::ranges::find(party_, hsn, [](const ShownHero& hero) { return hero ? hero->HSN : 0; }) -
                       party_.begin());
  }

  void MakeHeroList() {
    SetUI_ActiveSelf(statusPanel, !IsIdle());
    SetUI_ActiveSelf(selectheroItemList, IsIdle());
    // A mission already sent needs no list, so its handlers stay unset. For an idle one they are
    // all in place before MakeHeroList is called at the end.
    if (!IsIdle()) return;
    HeroItemList& list = *selectheroItemList;
    list.callbackClickHandler = [this](const ShownHero& hero) {
      UtilFunction::LogFormat("{0}::CallbackClickItem() slotSeqNo={1}", {object->Name(), hero->slotSeqNo});
      CalcChoiceCount(hero);
    };
    list.callbackReload = [this] { UtilFunction::LogFormat("{0}::CallbackReload()", {object->Name()}); };
    list.slotChoiceHandler = [this](const ShownHero& hero) {
      return hero && hero->HSN > 0 && SlotOf(hero->HSN) < party_.size();
    };
    // Goes by HeroID where the handler above goes by HSN, so it also answers yes for a different
    // hero who shares his HeroID with a party member.
    list.slotIncludeDeckHandle = [this](const ShownHero& hero) {
      return hero && std::ranges::any_of(
                         party_, [&](const ShownHero& member) { return member && member->HeroID == hero->HeroID; });
    };
    list.checkDisableHandler = [](const ShownHero&) { return false; };
    list.updateCardCustomHandler = UpdateCardCustomHandler;
    list.customHeroData = [this](HeroShowData& hero) { CustomHeroData(hero); };
    // One choice for each place, so the list's choice and the party reach their limits together.
    list.maxChoiceCount = std::int32_t(party_.size());
    list.IsSlotChoice(true);
    list.ClearHeroChoice();
    list.MakeHeroList();
  }

  void CallbackClickSlotHero(const ShownHero& hero) {
    UtilFunction::LogFormat("{0}::CallbackClickSlotHero() slotSeqNo={1}",
                            {object->Name(), hero ? std::to_string(hero->slotSeqNo) : "null"});
    if (!hero || !IsIdle()) return;
    // A tap on a party card can only take the hero out. He has to leave the list's choice first:
    // CalcChoiceCount would otherwise find him both chosen and seated, and change nothing.
    std::erase_if(selectheroItemList->listHeroChoice,
                  [&](const ShownHero& chosen) { return chosen->HSN == hero->HSN; });
    CalcChoiceCount(hero);
  }
  /// The tutorial asks for this hero to be chosen: a second tap must not undo that.
  static bool IsHeldByTutorial(const HeroShowData& hero) {
    // The match is on the card object the tutorial points at, reached through the hero's link to
    // his card. A hero without a card is not held.
    const TutorialDirector& tutorial = *TutorialDirector::Instance();
    return tutorial.IsShowTutorial() && hero.slotHeroCard && tutorial.CurrentTarget() == hero.slotHeroCard->object;
  }

  /// The list has changed its choice already.
  void CalcChoiceCount(ShownHero hero) {
    if (!hero || hero->HSN < 1 || !IsIdle()) return;
    // Compares the list's choice with the party and settles the difference. A chosen hero without
    // a place takes the first empty one; a seated hero no longer chosen gives his up, and the
    // others don't move. If 9 leaves a party of 7, 9 and 4, place 1 is empty and the next hero
    // chosen lands there.
    const bool isChosen = std::ranges::count(selectheroItemList->listHeroChoice, hero->HSN, &HeroShowData::HSN) > 0;
    const std::size_t slot = SlotOf(hero->HSN), empty = SlotOf(0), none = party_.size();
    if (isChosen && slot == none && empty != none) {
      Seat(empty, hero);
      // Searched again after seating: if no empty place is left, this hero has filled the party,
      // which has its own sound.
      Sound::Play(SlotOf(0) == none ? "QUEUE_slot_full" : "QUEUE_slot_add");
    } else if (!isChosen && slot != none) {
      if (IsHeldByTutorial(*hero))
        return Trace(" ---> DebugLoadTime, name={0}, TutorialSkip, slotHeroCard={1}", object->Name(),
                     hero->slotHeroCard->object->Name());
      Seat(slot, nullptr);
      Sound::Play("QUEUE_slot_remove");
    } else {
      // Either choice and party agree already, or there is no room. The toast is for a hero left
      // unchosen while the party is full. Nothing has changed, so the redraw below is skipped.
      if (!isChosen && empty == none) Dialogs::ShowToast(ResManagerMessage::GetMsg(deckFull));
      return;
    }
    // The list's choice and deck handlers read party_, so it is refreshed only after the party has
    // changed.
    selectheroItemList->updateHeroList();
    drawSlotEffect(false);
  }

  void drawSlotEffect(bool isInit) {
    constexpr std::int32_t certain = 100;
    std::int32_t total = 0, heroes = 0, fitting = 0;
    // One vector goes through all the checks of a pass, and a new, empty one starts the next pass.
    std::vector<std::int32_t> counted;
    for (const ShownHero& hero : party_) {
      if (!hero) continue;
      total += hero->nCardCustomValue;
      ++heroes;
      fitting += RequestRules::checkMinimumCondition(*mission_, *hero, counted);
    }
    // A mission already sent shows the rate stored with it if that is at least 1. Otherwise the
    // heroes' values are added and capped, so 45, 40 and 30 give 100, not 115.
    total = !IsIdle() && mission_->nGetBigRaewardRate >= 1 ? mission_->nGetBigRaewardRate : std::min(total, certain);
    const bool isReady = heroes >= 1 && fitting >= Row().minimum_slotcount;
    // The exchange stands first in the condition so that m_isRequestDeck is updated on the first
    // draw too, when only the effects are held back. OnClickStartGame relies on that flag.
    if (std::exchange(m_isRequestDeck, isReady) != isReady && !isInit) {
      aniRequestDeck->Play(isReady ? "UIFX_Request_deck_c" : "UIFX_Request_deck_d");
      if (isReady) Sound::Play("REQUEST_satisfy");
    }
    // The marker goes to the first empty place, and only while another hero could still raise the
    // chance. In a full party SlotOf(0) equals the party's size, so no place matches.
    for (std::size_t slot = 0; slot < listSlotEffect.size(); ++slot)
      SetUI_ActiveSelf(listSlotEffect[slot]->Find("Marker"),
                       IsIdle() && total < certain && slot < party_.size() && slot == SlotOf(0));
    const std::int32_t before = std::exchange(m_nTotalRate, total);
    // The running count-up has to stop first, or two routines would write SpeciaRateText in turn.
    // On the first draw start and end are equal, so the figure appears at once.
    coAniTextRoutine.Stop();
    coAniTextRoutine = Start(AniTextRoutine(isInit ? total : before, total));
  }
  // Counting from 40 to 80, the text reads 50 after 0.1 of the 0.4 seconds, with fractions cut
  // off. The loop ends without having shown the target, so the last line writes endValue itself.
  Routine AniTextRoutine(std::int32_t startValue, std::int32_t endValue) {
    constexpr float duration = 0.4f;
    for (float time = 0; time < duration && startValue != endValue; time += Clock::DeltaTime()) {
      SetUI_Text(SpeciaRateText,
                 ResManagerMessage::GetMsg(
                     chance, std::int32_t(std::lerp(float(startValue), float(endValue), time / duration))));
      co_await NextFrame();
    }
    SetUI_Text(SpeciaRateText, ResManagerMessage::GetMsg(chance, endValue));
  }

  // --- Who brings a bonus

  std::string BonusTitle() const {
    // Used for HEROBOOK only, as the number of the text that names the group; below 1 the name
    // stays blank.
    const std::int32_t group = Row().bonus_slot[1];
    switch (Bonus()) {
      case CLASS: return ResManagerMessage::GetMsg(bonusClasses);
      case HEROBOOK:
        return ResManagerMessage::GetMsg(bonusGroup, group < 1 ? std::string() : ResManagerMessage::GetMsg(group));
      case HERO: return ResManagerMessage::GetMsg(bonusHeroes);
      case HERO_EXP: return ResManagerMessage::GetMsg(training);
      default: return {};
    }
  }
  void ShowBonus() {
    // These three types show who brings the bonus in slots. HERO_EXP has a describing text
    // instead, and without slots the loop below is skipped and the panel hidden.
    const bool hasSlots = Bonus() == CLASS || Bonus() == HEROBOOK || Bonus() == HERO;
    SetUI_Text(bonusTypeText, BonusTitle());
    SetUI_Text(bonusDescText, Bonus() == HERO_EXP ? ResManagerMessage::GetMsg(trainingText) : "");
    SetUI_ActiveSelf(bonusHelp, Bonus() == HEROBOOK);
    SetUI_ActiveSelf(bonusGroupPanel, hasSlots);
    for (std::size_t slot = 0; hasSlots && slot < listBonusSlot.size(); ++slot) ShowBonusSlot(slot);
  }
  // 0 stands for no bonus in that slot. A negative button number cast to size_t becomes a huge
  // index and so gives 0 as well.
  std::int32_t BonusID(std::size_t slot) const {
    return slot < mission_->aBonusDeckID.size() ? mission_->aBonusDeckID[slot] : 0;
  }
  Sprite* BonusPicture(std::int32_t id) const {
    if (Bonus() == CLASS) return ResManager::GetResSprite(Format("i_class_{0}", id));
    const auto hero = DataHero_HeroBase::Instance()->GetResource(id);
    return hero ? ResManager::GetResSprite(hero->excelData.heroIcon) : nullptr;
  }
  void ShowBonusSlot(std::size_t slot) {
    const std::int32_t id = BonusID(slot);
    Sprite* const picture = id > 0 ? BonusPicture(id) : nullptr;
    // An id of 0 is an ordinary empty slot and is hidden without a word. A positive id with no
    // picture means data is missing, so it is logged before the slot is hidden.
    if (id > 0 && !picture)
      Log::Error(Format("*** Error {0}::OnSet(), nRequestIndex={1}, nBonusDeckType={2}, aBonusDeckID [{3}]{4}",
                        object->Name(), mission_->nRequestIndex, Row().bonus_type, std::int32_t(slot), id));
    SetUI_ActiveSelf(listBonusSlot[slot], picture != nullptr);
    if (!picture) return;
    listBonusSlot[slot]->Get<Button>()->SetEnabled(Bonus() != CLASS);  // only heroes have a page to open
    UtilFunction::SetUI_ImageEnabled(listBonusSlot[slot]->Find<Image>("slotImage"), picture);
    SetUI_Text(listBonusSlot[slot]->Find<Text>("slotText"),
               Bonus() == CLASS ? ResManagerMessage::GetMsg(firstClass + id) : "");
  }

  // --- Buttons and answers

  void OnClickStartGame() {
    UtilFunction::LogFormat("OnClickStartGame , name={0}, m_nStatusType={1}",
                            {object->Name(), mission_ ? StateOfMission(*mission_) : RequestState::None});
    // One button, three meanings: it closes a completed mission, asks before calling back a party
    // still out, and sends an idle one. The state is worked out afresh at the tap, as the mission
    // may have finished while the popup was open.
    if (!mission_ || StateOfMission(*mission_) == RequestState::Complete) return CloseThis();
    if (!IsIdle()) {
      const bool hasRunOut = IsUrgent() && GetRemainTime(mission_->nAutoResetTime) <= 0;
      return Dialogs::Confirm(ResManagerMessage::GetMsg(hasRunOut ? askCancelUrgent : askCancel),
                              [self = Ref<KxGamePopup_RequestDeck>(this)] {
                                // The answer may come after the popup has gone, hence the test of
                                // the Ref.
                                if (self) self->CallBack();
                              });
    }
    if (!m_isRequestDeck) return Dialogs::ShowToast(ResManagerMessage::GetMsg(partyIsUnfit));
    DeckData deck;
    // Places keep their positions: an empty one is sent as 0 and later heroes don't move up, so a
    // party of 7, nobody and 4 goes out as 7, 0, 4.
    for (std::size_t slot = 0; slot < party_.size(); ++slot)
      deck.aSlotHero[slot].nSlotHSN = party_[slot] ? party_[slot]->HSN : 0;
    Net::SendPacket_RequestMissionStart(mission_->nSlot, deck);
    Sound::Play("REQUEST_start");
  }
  /// The party may have come back while the question stood.
  void CallBack() {
    if (StateOfMission(*mission_) == RequestState::Complete) return CloseThis();
    Net::SendPacket_RequestMissionCancel(mission_->nSlot);
  }
  void OnClick_BonusSlot(std::int32_t nSeqNo) {
    UtilFunction::LogFormat("OnClick_BonusSlot , name={0}, nSeqNo={1}", {object->Name(), nSeqNo});
    if (!mission_ || (Bonus() != HEROBOOK && Bonus() != HERO)) return;
    const std::int32_t id = BonusID(std::size_t(nSeqNo));
    // Ids up to lastBookHeroID open the hero book page, higher ones the hero info page. An id
    // missing from the hero table opens nothing.
    if (id > 0 && DataHero_HeroBase::Instance()->GetResource(id))
      Screens::PopUp(id <= lastBookHeroID ? "KxGamePopup_HeroBook_Detail" : "KxGamePopup_HeroInfo_Detail02",
                     Value::List{HeroDisplay::FromTable(id)});
  }
  void OnButtonHeroDetailInfo() {
    if (mission_ && Bonus() == HEROBOOK) Screens::PopUp("KxGamePopup_HeroList", Value::List{1, Row().request_id});
  }
  void OnButtonGameDesc() {
    Screens::PopUp("KxGamePopup_Desc",
                   Value::List{ResManagerMessage::GetMsg(helpTitle), ResManagerMessage::GetMsg(helpText)});
  }
  void OnButton_Close() { CloseThis(); }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    LogHubAnswer(this, packet, nResult);
    // Either answer closes the popup, whatever nResult is; other packets leave it open.
    if (packet == PacketProtocol::IC_RequestMission_Start || packet == PacketProtocol::IC_RequestMission_Cancel)
      CloseThis();
  }

  Ref<HeroItemList> selectheroItemList;
  std::vector<Ref<SlotHeroCard>> listChoiceHero;
  std::vector<Ref<Object>> listSlotEffect, listBonusSlot;
  Ref<Object> NormalPanel, EmergencyPanel, StartTimePanel, statusPanel, bonusGroupPanel, bonusHelp;
  Ref<Image> RequestElenemt;
  Ref<Text> RequestLevelText, RequestTitleText, RemainTimeText, SpeciaRateText, DeckInfoText, StartText, StartTimeText,
      bonusTypeText, bonusDescText;
  Ref<SlotItemCard> BigReward, NormalReward;
  Ref<Animator> aniRequestDeck;
  Ptr<RequestMissionData> mission_;
  std::vector<ShownHero> party_;  // by slot, as many as the mission takes
  // The chance last drawn, from which the next count-up starts.
  std::int32_t m_nTotalRate = 0;
  bool m_isRequestDeck = false;  // the party meets the condition
  RoutineHandle coAniTextRoutine;
};
REGISTER_COMPONENT(KxGamePopup_RequestDeck);
