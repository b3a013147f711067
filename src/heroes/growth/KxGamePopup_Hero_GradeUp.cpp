/*
 * Asks before heroes are promoted, sends the request and presents each hero with its new star.
 * AfterGradeUp is reached in two ways: from a successful answer to the request, or straight from
 * OnSet when the payload brings the former stars or level. m_sSelectHeroData holds the heroes to
 * promote and m_sElementHeroData the ones sent along as material. Once hasRisen is set, further
 * requests and answers are ignored, and the back key closes the popup as OnAfterButton does.
 */
#include "heroes/growth/KxGamePopup_Hero_GradeUp.h"

#include <algorithm>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "heroes/growth/KxGameScreen_Hero_Grade.h"
#include "net/records/Chat.h"
#include "net/records/HeroGradeShowData.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/HeroGrade.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_Hero_GradeUp);

using NetworkModule::UserData;
using UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

namespace {
std::vector<std::int32_t> SerialNumbersOf(const Growth::Heroes& heroes) {
  std::vector<std::int32_t> serials;
  for (const Ptr<HeroShowData>& hero : heroes) serials.push_back(hero->HSN);
  return serials;
}

// The stars before the promotion decide: with a threshold of 4, a rise from 4 to 5 is told and one
// from 3 to 4 is not. A threshold of 0 or less turns the notice off.
void TellChatOfNewStar(const HeroData& hero, std::int32_t starsBefore) {
  const std::int32_t threshold = DataMain_Config::GetConfigInt("c_chat_char_up");
  NetworkChatManager* const chat = NetworkChatManager::Instance();
  if (!chat || threshold <= 0 || starsBefore < threshold) return;
  for (const auto room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::HeroGrade, room, hero.HeroID, hero.StarGrade, hero.HSN, "");
}
}  // namespace

void KxGamePopup_Hero_GradeUp::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, slotHeroCard, BeforePanel, AfterPanel, AfterEffectPanel, listHeroContent, UIFX_Hero_GradeUp, SellMoney,
         uifx_TextHeroName, uifx_TextBefore, uifx_TextAfter, NoticeText, heroPos2, fWaitGradeUpTime);
  CALLS(f, OnOkButton, OnCancelButton, OnAfterButton, OnButtonSkip);
}

void KxGamePopup_Hero_GradeUp::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Hero_GradeUp::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_Hero_GradeUp::OnDisable() {
  RvController::OnDisable();
  heroPos2.SetShown(false);
}

void KxGamePopup_Hero_GradeUp::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value& rows = Growth::ListIn(data);
  m_sSelectHeroData.clear();
  m_sElementHeroData.clear();
  // The rows end at the first index that yields no record. A row without a target is passed over
  // together with its materials, so that none are sent for a hero that is not promoted.
  for (std::size_t i = 0;
       const auto row = HeroScreens::RecordOf<HeroGradeShowData>(HeroScreens::Argument(rows, i), this); ++i) {
    if (!row->beforeData) continue;
    m_sSelectHeroData.push_back(row->beforeData);
    m_sElementHeroData.insert(m_sElementHeroData.end(), row->listChoiceHero.begin(), row->listChoiceHero.end());
  }
  const Value &stars = HeroScreens::Argument(data, 2), &level = HeroScreens::Argument(data, 3);
  m_nBeforeStarGrade = stars.IsNumber() ? stars.Int() : 0;
  m_nBeforeLevel = level.IsNumber() ? level.Int() : 0;
  hasRisen = false;
  SetUI_ActiveSelf(BeforePanel, true);
  SetUI_ActiveSelf(AfterPanel, false);
  SetUI_ActiveSelf(AfterEffectPanel, false);
  MakeHeroItem();
  // Either number is enough to show that the promotion has already happened. Without both, the
  // popup waits for the player's confirmation.
  if (stars.IsNumber() || level.IsNumber()) Start(AfterGradeUp());
}

void KxGamePopup_Hero_GradeUp::MakeHeroItem() {
  std::int32_t price = 0;
  // Each slot gets a card, with a null hero in the spare ones, after its old content is destroyed
  // so that cards do not pile up. The price is the sum over the heroes shown here, and the price
  // in the payload is not used.
  for (std::size_t i = 0; i < listHeroContent.size(); ++i) {
    const auto hero = i < m_sSelectHeroData.size() ? Make<HeroShowData>(m_sSelectHeroData[i]) : nullptr;
    if (hero) price += Growth::PromotionPrice(hero->StarGrade);
    DestroyChild(listHeroContent[i]);
    HeroScreens::AddCard(listHeroContent[i], slotHeroCard, hero)->slotClickHandler = HeroDisplay::OpenDetail;
  }
  SetUI_TextNumber(SellMoney, price);
}

void KxGamePopup_Hero_GradeUp::OnOkButton() {
  constexpr std::int32_t askPromotion = 20923;
  // Warnings about the materials come first and the general question last, so there is at least
  // one question even when nothing needs a warning.
  std::vector<std::string> questions = Growth::WarningsFor(m_sElementHeroData, false);
  questions.push_back(ResManagerMessage::GetMsg(askPromotion));
  // The popup may be gone by the time the last question is answered, so the reference is tested
  // before use.
  HeroScreens::ConfirmEach(questions, [self = Ref(this)] {
    if (self) self->SendPacket_HeroGradeUp();
  });
}

void KxGamePopup_Hero_GradeUp::SendPacket_HeroGradeUp() {
  if (hasRisen || m_sSelectHeroData.empty()) return;
  Net::SendPacket_GradeUpHeroes(SerialNumbersOf(m_sSelectHeroData), SerialNumbersOf(m_sElementHeroData));
}

void KxGamePopup_Hero_GradeUp::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                     std::int32_t nResult, const Value::List&) {
  // This hears the answers to other packets too. Only a successful promotion counts, and only the
  // first one for this payload.
  if (packet != PacketProtocol::IC_GradeUpHeroes || nResult != 0 || hasRisen) return;
  // The targets must be replaced before AfterGradeUp, which reads the new stars from them. A hero
  // missing from the user's data keeps its old record.
  for (Ptr<HeroShowData>& target : m_sSelectHeroData)
    if (const Ptr<HeroData> risen = UserData::dHeroDatas->GetData(target->HSN)) target = Make<HeroShowData>(risen);
  Start(AfterGradeUp());
}

Routine KxGamePopup_Hero_GradeUp::AfterGradeUp() {
  // Set before the first wait, so that another answer arriving during the presentation cannot
  // start a second one.
  hasRisen = true;
  isSkipLevelUp = false;
  SetUI_ActiveSelf(BeforePanel, false);
  SetUI_ActiveSelf(AfterPanel, true);
  // This and the next object live until the routine ends, so the back key stays blocked and the
  // panel stays up across all the heroes.
  const SetWhile presenting(isPresenting);
  const ShownWhile effects(AfterEffectPanel);
  // The loop runs over a copy because it waits between heroes, and OnSet could change the member
  // meanwhile.
  for (const Ptr<HeroShowData>& hero : Growth::Heroes(m_sSelectHeroData)) {
    // Unless the payload gave them, the former stars are one less than now but at least 1: 5 gives
    // 4, and 1 gives 1.
    const std::int32_t starsBefore = m_nBeforeStarGrade > 0 ? m_nBeforeStarGrade : std::max(1, hero->StarGrade - 1);
    // Skipping does not cut short the hero on show; it passes over the ones that follow. Their
    // chat notices are still sent.
    if (!isSkipLevelUp && hero->heroBaseData) {
      const SceneHold hold(object->Name());
      const ShownWhile effect(UIFX_Hero_GradeUp);
      co_await Seconds(ShowRisen(*hero, starsBefore));
    }
    TellChatOfNewStar(*hero, starsBefore);
  }
}

float KxGamePopup_Hero_GradeUp::ShowRisen(const HeroShowData& hero, std::int32_t starsBefore) {
  constexpr std::int32_t levelWord = 20016, reachesHigher = 21194, starsForGreatSound = 4;
  const std::int32_t maxBefore = Growth::MaxLevelOf(starsBefore);
  SetUI_Text(uifx_TextHeroName, hero.heroBaseData->excelData.name);
  // If the former level is not known, the hero is taken to have been at its top level, which reads
  // as 30/30. A given level of 25 reads as 25/30.
  SetUI_Text(uifx_TextBefore, Format("{0} {1}/{2}", ResManagerMessage::GetMsg(levelWord),
                                     m_nBeforeLevel > 0 ? m_nBeforeLevel : maxBefore, maxBefore));
  SetUI_Text(uifx_TextAfter, Format("{0}/{1}", hero.Level, Growth::MaxLevelOf(hero.StarGrade)));
  SetUI_Text(NoticeText, ResManagerMessage::GetMsg(reachesHigher));
  heroPos2.Show(hero.heroBaseData->excelData, hero.Awaken > 0);
  heroPos2.ShowStars(hero.StarGrade, hero.Awaken > 0);

  // The animation is numbered one below the new stars, so a hero now at 5 plays
  // UIFX_Hero_GradeUp4. The sound goes by the former stars: 3 takes the first one, 4 the second.
  if (UIFX_Hero_GradeUp) UIFX_Hero_GradeUp->Play(Format("UIFX_Hero_GradeUp{0}", hero.StarGrade - 1));
  Sound::Play(starsBefore < starsForGreatSound ? "GRD_up_02_04" : "GRD_up_05_06");
  const SoundObject* const voice = Growth::PlayVoice(hero.HeroID);
  // The voice may finish, with a second to spare: a clip of 3.5 seconds makes the wait 4.5 instead
  // of the default 2. Without a voice the configured time holds.
  return std::max(fWaitGradeUpTime, voice ? voice->ClipLength() + 1 : 0);
}

void KxGamePopup_Hero_GradeUp::OnAfterButton() {
  CloseThis();
  Screens::CheckSceneClose("KxGameScreen_Hero_Grade");
}

void KxGamePopup_Hero_GradeUp::OnKeyBack() {
  if (CheckSceneWaitKey() || isPresenting) return;
  hasRisen ? OnAfterButton() : OnCancelButton();
}
