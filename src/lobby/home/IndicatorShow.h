#pragma once

#include <cstdint>
#include <vector>

#include "engine/Component.h"

/// Marks on buttons and tabs where something waits for the player. A layout lists them:
///
///   <With is="IndicatorShow" listIndicatorPoint.0.indicatorType="14" listIndicatorPoint.0.rectPoint="Badge"/>
///
/// Code that changes what a mark tells raises hitCheckIndicator with its type; those concerned look again in the next
/// frame in which they are shown.
class IndicatorShow : public Component {
 public:
  enum class eIndicatorType : std::int32_t {
    None = 0,
    MailCount = 1,
    FriendCount = 2,
    RiftCount = 3,
    HeroCount = 11,
    InvenCount = 12,
    AllQuestCount = 13,
    Home_MailCount = 14,
    Home_Gacha = 15,
    LevelEventCount = 16,
    Home_Event = 17,
    EventPage_GoodLock = 18,
    EventPage_HappyTime = 19,
    OptionCount = 20,
    EventPage_GradeUp6 = 21,
    EventPage_Awakening = 22,
    EventPage_RunArthur = 23,
    EventPage_Silver = 24,
    EventPage_Arena = 25,
    EventPage_RuneChristmas = 26,
    GuildQuestCount = 27,
    EventPage_CapsuleMachine = 28,
    EventPage_Tower = 29,
    GuildCount = 30,
    EventPage_SantaGift = 31,
    EventPage_EventGacha = 32,
    EventPage_GuildSubjugation = 33,
    EventPage_NewYear = 34,
    EventPage_HappyNewYear = 35,
    EventPage_RuneBonus = 36,
    EventPage_ValentineDay = 37,
    EventPage_FairyReward = 38,
    EventPage_GetHeroPiece = 39,
    EventPage_WhiteDay = 40,
    EventPage_Bingo = 41,
    SilverStore = 42,
    ChatRequestFriend = 43,
    EventPage_HeroMixMaster = 44,
    RuneCount = 45,
    EventPage_Marble = 46,
    EventPage_SecretShop = 47,
    EventPage_SummerShop = 48,
    EventPage_GradeUp6_2 = 49,
    EventPage_Chuseok = 50,
    Request_Mission = 51,
    EventPage_Jewel = 52,
    EventPage_EventGacha_Story = 53,
    Hero_CollectionQuest = 54,
    EventPage_Snow = 55,
    EventPage_DravelPass = 56,
    EventPage_Tournament = 57,
    EventPage_TournamentShop = 58,
    ChallengeMission = 59,
  };
  struct stIndicatorPoint {
    eIndicatorType indicatorType{};
    Ref<Object> rectPoint;
    Ref<Object> SubRectPoint, ThirdRectPoint;  // of RiftCount: the special dungeon, a rift that calls
    void Describe(Fields& f);
  };
  std::vector<stIndicatorPoint> listIndicatorPoint;
  bool isRealTimeUpdate = false;  // looks again every so many seconds too
  float m_RealTimeUpdateCheckTime = 3;

  void HandleEventManagerCheckIndicator(std::int32_t nResult, const Value::List& params);
  void ShowData();

  /// Whether a step of the hero book's collections waits to be rewarded.
  static bool CheckShow_Hero_CollectionQuest();

  void OnEnable() override { isItemUpdate = true; }
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool isItemUpdate = false;
  float m_deltaTime = 0;
};

/// What the marks say, without any widget.
namespace Badges {
using Type = IndicatorShow::eIndicatorType;
/// Types that no mark can have leave it as it is.
enum class Light { Off, On, Unchanged };
Light Of(Type type);

struct RiftLights {
  bool isAnyOpen = false, isSpecialOpen = false, calls = false;
};
RiftLights OfRifts();
}  // namespace Badges
