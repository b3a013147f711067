/*
 * Asks the server to raise heroes by a star and applies what comes back. The request changes no
 * local data; the answer handler does, reading the packet strictly front to back: result, things
 * spent, raised heroes, serials of the heroes used up, promotion missions. Quest counts and hero
 * events follow once the raised heroes are stored, and the waiting screens are answered last, when
 * the shared user data is up to date.
 */
#include "net/requests/HeroGrade.h"

#include "engine/device/DeviceServices.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Popups.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace Net {
namespace {
// Expects the hero as it is after the raise, since StarGrade is taken as the grade just reached.
void CountNewStar(const HeroData& hero) {
  constexpr std::int32_t allStars = 6;
  constexpr auto byStars = _tagQUESTCATEGORY::HERO_GRADEUP_STARGRADE;
  CountQuest(byStars, hero.StarGrade);
  const Ptr<QuestValueData> withAllStars =
      UserData::dOnceQuestValueDatas->GetData(GetQuestValueKey(static_cast<std::int32_t>(byStars), 0, allStars, 0, 0));
  // A missing record or a count other than 1 sends nothing, so a second hero that brings the count
  // to 2 isn't reported.
  if (hero.StarGrade == allStars && withAllStars && withAllStars->Count == 1)
    Services().attribution->Send("af_First6starHero", {{"Status", "Complete"}});
  // A value below 1 means that no hero is chosen, and so can't match a serial number.
  const std::int32_t chosen = UserData::sCharacterData->EventHeroSN;
  if (chosen >= 1 && chosen == hero.HSN && UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR))
    SetQuestValueData(_tagQUESTCATEGORY::SELECTHERO_GRADEUP, 0, 0, 0, hero.StarGrade, 0, false);
}

void OnResponseGradeUpHeroes(InPacket& iPacket) {
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(PacketProtocol::IC_GradeUpHeroes, result);
  Spend(iPacket);
  const Ptr<HeroDatas> raised = GainHeroes(iPacket);
  CountQuest(_tagQUESTCATEGORY::HERO_GRADEUP_TOTAL, 0, raised->Datas.Count());
  for (const auto& [hsn, hero] : raised->Datas) {
    Raise(&UtilEventManager::hitCheckHero, hsn);
    CountNewStar(*hero);
  }
  // The serials follow the raised heroes in the packet, so this read can't move above GainHeroes.
  UserData::dHeroDatas->DeleteData(ReadNumbers(iPacket));
  TakePromotionMissions(iPacket);
  Answered(PacketProtocol::IC_GradeUpHeroes);
}

void InitPacket_HeroGrade() { AddPacketHandlers({{PacketProtocol::IC_GradeUpHeroes, OnResponseGradeUpHeroes}}); }
const Family heroGradeFamily(Family::Hero, InitPacket_HeroGrade);
}  // namespace

bool SendPacket_GradeUpHeroes(const std::vector<std::int32_t>& targets, const std::vector<std::int32_t>& elements) {
  return Send(PacketProtocol::CI_GradeUpHeroes, targets, elements);
}

void TakePromotionMissions(InPacket& iPacket) {
  const Ptr<PromotionMissionDatas> missions = Read<PromotionMissionDatas>(iPacket);
  UserData::lPromotionMissionData->SetDatas(*missions);
  constexpr std::int32_t lastLogin = 5;
  constexpr bool showsNext = true;
  for (const Ptr<PromotionMissionData>& mission : missions->Datas) {
    // An expiry equal to the present second still passes, as does a LoginCount of 5; 6 is skipped.
    // Skipped missions stay stored, only their popup is left out.
    if (mission->LoginCount > lastLogin || mission->ExpireTime < UtilFunction::GetNowGmTimeSecond()) continue;
    const auto popup = Make<PopupData>();
    popup->sPopupName = "KxGamePopup_PromotionMission";
    popup->parms = Value::List{mission, showsNext};
    PopupQueues::m_lAfterLoginPopupDatas->SetData(popup);
  }
}
}  // namespace Net
