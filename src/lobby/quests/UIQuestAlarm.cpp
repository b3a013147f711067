/*
 * Looks for newly completed quests and announces them as short-lived cards. An endless routine
 * asks GetAlarmData for a row that is neither announced nor has to wait, records it through
 * SaveAsAnnounced, and then adds a card, which removes itself. Ordinary quests are remembered by
 * index in one of three lists, challenges by the count last announced, so a further step is news
 * again. These records live in PreLocalStatus and are written to the preferences with each
 * announcement.
 */
#include <optional>

#include <algorithm>
#include <vector>
#include "engine/motion/Animator.h"

#include "core/JsonHelper.h"
#include "core/settings/UserPrefs.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Overlay.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;

namespace {
/// How far an open challenge has come.
struct ChallengeWay {
  std::int32_t count = 0, require = 0;
};
// Empty when the mission or its counter is missing, or the mission is already completed. The count
// is capped at the goal: 14 of 10 becomes 10, so progress beyond the goal never looks like a new
// rise to isSaveQuestIndex.
std::optional<ChallengeWay> WayOf(const DataQuest_AchievementRow& row) {
  const auto mission = UserData::dChallengeMissionDatas->GetDataByQuestIndex(row.excelData.index);
  const auto counter = UserData::dOnceQuestValueDatas->GetData(row.valueKey);
  if (!mission || !counter || mission->nCompleteDate != 0) return {};
  return ChallengeWay{std::min(counter->Count, mission->nRequire), mission->nRequire};
}
bool IsChallengeRow(const DataQuest_AchievementRow& row) {
  return _tagQUESTTYPE(row.excelData.type) == _tagQUESTTYPE::CHALLENGE_MISSION;
}
}  // namespace

/// One announcement: slides in, stays a while and removes itself.
class SlotQuestAlarmCard : public Component {
 public:
  void SetCardData(const DataQuest_AchievementRow& row) {
    constexpr std::int32_t seasonPass = 72, passTitle = 21703, challengeProgress = 21798;
    const auto way = IsChallengeRow(row) ? WayOf(row) : std::nullopt;
    // The pass look wins over the challenge look. A challenge that has reached its goal falls to
    // the last branch and gets the plain title of its type, without a change of images.
    if (row.excelData.event_check == seasonPass)
      Wear("dpass", ResManagerMessage::GetMsg(passTitle));
    else if (way && way->count != way->require)
      Wear("cm", ResManagerMessage::GetMsg(challengeProgress, way->count, way->require));
    else
      UtilFunction::SetUI_Text(m_TitleText, Net::GetQuestTitle(row.excelData.type));
    UtilFunction::SetUI_Text(m_DescText, way ? row.GetChallengeMissionName(way->require) : row.excelData.name);
    Sound::Play("QUEST_achieve");
    Start(Leave());
  }
  void Describe(Fields& f) override { FIELDS(f, m_PanelBG, m_CheckMark, m_TitleText, m_DescText); }

 private:
  void Wear(const char* look, const std::string& title) {
    UtilFunction::SetUI_ImageEnabled(m_PanelBG, ResManager::GetResSprite(Format("bg_quest_complete_{0}", look)));
    UtilFunction::SetUI_ImageEnabled(m_CheckMark, ResManager::GetResSprite(Format("quest_complete_check_{0}", look)));
    UtilFunction::SetUI_Text(m_TitleText, title);
  }
  Routine Leave() {
    // The clip's length decides how long the card lives, and with it how long it takes up one of
    // the places that DrawSlotCard counts.
    co_await Seconds(object->Get<ClipPlayer>()->Length());
    Object::Destroy(object);
  }

  Ref<Image> m_PanelBG, m_CheckMark;
  Ref<Text> m_TitleText, m_DescText;
};
REGISTER_COMPONENT(SlotQuestAlarmCard);

/// Announces fulfilled quests above all screens, each once in its period, and each rise of a challenge.
class UIQuestAlarm : public Overlay<UIQuestAlarm> {
 public:
  void OnCreate() override { Claim(); }
  void OnEnable() override { Start(DrawSlotCard()); }
  void Describe(Fields& f) override { FIELDS(f, m_ListPanel, m_SlotQuestAlarmCard); }

 private:
  struct Registry {
    // A reference into the shared status: pushing an index here changes the list that
    // isSaveQuestIndex searches, with no copying back.
    std::vector<std::int32_t>& quests;
    const GameUserData::Setting::CharacterKey& key;
  };
  static Registry RegistryOf(std::int32_t type) {
    namespace Keys = GameUserData::Setting;
    auto& saved = PreLocalStatus::g_SelectStageInfo;
    switch (_tagQUESTTYPE(type)) {
      // Daily and guild quests have lists of their own; all other types share the last one.
      // Reading and saving both come through here, so a type can't be looked up in one list and
      // stored in another.
      case _tagQUESTTYPE::DAILY_QUEST: return {saved.lDailyQuestAlarmIndex, Keys::UserPrefs_DailyQuestAlarmIndex};
      case _tagQUESTTYPE::GUILD_QUEST: return {saved.lWeeklyQuestAlarmIndex, Keys::UserPrefs_WeeklyQuestAlarmIndex};
      default: return {saved.lOnceQuestAlarmIndex, Keys::UserPrefs_OnceQuestAlarmIndex};
    }
  }

  static bool isSaveQuestIndex(const DataQuest_AchievementRow& row) {
    if (!IsChallengeRow(row)) return std::ranges::count(RegistryOf(row.excelData.type).quests, row.excelData.index) > 0;
    // For a challenge, true means there is nothing new to tell. Told 3 and now 4 gives false, so
    // it is announced; told 4 and now 4 gives true. One never told counts as 0, so a challenge
    // without progress stays silent, as does one that WayOf finds closed.
    const auto way = WayOf(row);
    const QuestKeyCount* told = PreLocalStatus::g_SelectStageInfo.dChallengeMissionAlarm.Find(row.excelData.index);
    return !way || (told ? told->count : 0) >= way->count;
  }
  /// All wait while somebody speaks, in a lesson, in a story or as a new hero; in a battle the counts on a challenge's
  /// way also for the result.
  static bool isNeedWaiting(const DataQuest_AchievementRow& row) {
    constexpr const char* speaking[] = {"KxGamePopup_Story", "KxGamePopup_GetHeroEffect", "KxGameScreen_GetHero"};
    constexpr const char* results[] = {"KxGamePopup_BattleResult", "KxGamePopup_Guild_Dungeon_BattleResult",
                                       "KxGamePopup_GuildPVP_Result", "KxGamePopup_BossRaid_BattleResult"};
    const RvSceneManager* const stack = RvSceneManager::Instance();
    // Without a scene manager no scene counts as up, so only the tutorial can then make an
    // announcement wait.
    const auto isUp = [stack](const char* scene) { return stack && stack->IsSceneInAnyStack(scene); };
    if (TutorialDirector::Instance()->IsShowTutorial() || std::ranges::any_of(speaking, isUp)) return true;
    const auto way = IsChallengeRow(row) ? WayOf(row) : std::nullopt;
    // Only partial progress is held back in battle: 4 of 10 waits until one of the result scenes
    // is up, while 10 of 10 may appear at once.
    return way && way->count < way->require && isUp("KxGamePlay02") && std::ranges::none_of(results, isUp);
  }
  static DataQuest_Achievement::Row GetAlarmData() {
    // Takes the first row that qualifies. One that has to wait is passed over, so it doesn't hold
    // up those behind it; an index without a table row is ignored.
    for (const auto& [index, quest] : Net::dCompleteQuestDatas.Datas) {
      const auto row = DataQuest_Achievement::Instance()->GetResource(index);
      if (row && !isSaveQuestIndex(*row) && !isNeedWaiting(*row)) return row;
    }
    return nullptr;
  }
  static void SaveAsAnnounced(const DataQuest_AchievementRow& row) {
    const std::int32_t index = row.excelData.index;
    if (!IsChallengeRow(row)) {
      const Registry registry = RegistryOf(row.excelData.type);
      registry.quests.push_back(index);
      UtilFunction::SaveJsonListInt(registry.key, registry.quests);
    } else if (const auto way = WayOf(row)) {
      auto& told = PreLocalStatus::g_SelectStageInfo.dChallengeMissionAlarm;
      // Stores the count being announced, so the next rise is measured from here.
      told.Set(index, {index, way->count});
      std::vector<QuestKeyCount> all;
      // The map's keys can be dropped because each value carries its quest index itself. The whole
      // list is written anew each time.
      for (const auto& [quest, count] : told) all.push_back(count);
      UtilFunction::SaveJsonList(GameUserData::Setting::UserPrefs_ChallengeMissionAlarmIndex, all);
    }
  }

  Routine DrawSlotCard() {
    constexpr std::int32_t mostCards = 3, firstStage = 100100;
    constexpr float delay = 1.2f;
    for (;;) {
      // With three cards up nothing is fetched or recorded, so further quests stay pending until a
      // card has left.
      if (m_ListPanel->ChildCount() < mostCards && GetAlarmData()) {
        // The first announcement waits 1.5 + 1.2 = 2.7 seconds, later ones 1.2. The extra delay is
        // used up once for this object and doesn't return when it is enabled again.
        co_await Seconds(std::exchange(nFirstDelay, 0) + delay);
        if (const auto row = GetAlarmData()) {  // asked anew: another player may have logged in meanwhile
          // Saving comes before the card, so the next round doesn't find the same row again. Below
          // firstStage the quest is still recorded but gets no card; otherwise early quests would
          // all surface once that stage is cleared.
          SaveAsAnnounced(*row);
          if (UserData::sCharacterData->StageClear >= firstStage)
            UtilFunction::AddChild(m_ListPanel, m_SlotQuestAlarmCard)->Get<SlotQuestAlarmCard>()->SetCardData(*row);
        }
      }
      // Also runs after a card, so two announcements lie at least 1 + 1.2 = 2.2 seconds apart.
      co_await Seconds(1);
    }
  }

  Ref<Object> m_ListPanel, m_SlotQuestAlarmCard;
  float nFirstDelay = 1.5f;
};
REGISTER_COMPONENT(UIQuestAlarm);
