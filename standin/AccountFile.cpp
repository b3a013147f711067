// The account in a file: each member by its name and in its record's own field list, and a checksum over all. Members
// can be added at any time. But once the fields of a record change, older files are refused or misread, and every
// player loses his game: so give the file a new heading then, and read those with the old one in their old form.
#include <filesystem>
#include <map>
#include <utility>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Banners.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "net/wire/InPacket.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"
#include "standin/world/WorldCalendar.h"

namespace {
constexpr std::string_view accountHeading = "account 1\n";
using Bytes = std::vector<std::uint8_t>;

struct BytesOut : OutPacket {
  BytesOut() : OutPacket(PacketProtocol::CI_Init) { Reset(); }
};
}  // namespace

/// Takes each member apart or puts it together again. A member that the file doesn't have stays as it is.
class AccountParts {
 public:
  AccountParts() = default;
  /// Throws DecodeError.
  explicit AccountParts(std::string_view file) : isReading_(true) {
    std::uint32_t sum = 0;
    if (!file.starts_with(accountHeading) || file.size() < accountHeading.size() + sizeof sum)
      throw DecodeError("it is no account");
    std::memcpy(&sum, file.data() + accountHeading.size(), sizeof sum);
    file.remove_prefix(accountHeading.size() + sizeof sum);
    if (sum != Crc32(file)) throw DecodeError("its checksum is wrong");
    for (InPacket in(Bytes(file.begin(), file.end())); in.BytesAvalable() > 0;) {
      Bytes& bytes = parts_[in.DecodeStr()];
      bytes.resize(static_cast<std::size_t>(in.Count()));
      if (!bytes.empty()) in.DecodeBuffer(bytes.data(), static_cast<std::int32_t>(bytes.size()));
    }
  }

  template <class T>
  void operator()(const char* name, T& member) {
    if (!isReading_) {
      BytesOut out;
      Tell(out, member);
      parts_[name].assign(out.Written().begin(), out.Written().end());
    } else if (const auto found = parts_.find(name); found != parts_.end()) {
      InPacket in(found->second);
      Tell(in, member);
      if (in.BytesAvalable() > 0) throw DecodeError(Format("{0} is of another version", name));
    }
  }

  std::string File() const {
    BytesOut out;
    for (const auto& [name, bytes] : parts_) {
      out.EncodeStr(name);
      out.Encode4(bytes.size());
      if (!bytes.empty()) out.EncodeBuffer(bytes.data(), static_cast<std::uint32_t>(bytes.size()));
    }
    const std::string body(out.Written().begin(), out.Written().end());
    const std::uint32_t sum = Crc32(body);
    return std::string(accountHeading).append(reinterpret_cast<const char*>(&sum), sizeof sum) + body;
  }

 private:
  template <class T>
  static void Tell(Wire& w, T& value) {
    w(value);
  }
  template <class T>
  static void Tell(Wire& w, Account::Kept<T>& record) {
    w(*record);
  }
  static void Tell(Wire& w, bool& flag) {
    std::int32_t number = flag;
    w(number);
    flag = number != 0;
  }
  template <class T>
  static void Tell(Wire& w, std::set<T>& values) {
    std::vector<T> list(values.begin(), values.end());
    w(list);
    values = {list.begin(), list.end()};
  }

  bool isReading_ = false;
  std::map<std::string, Bytes> parts_;
};

// A test holds this list against Account.h. Not kept: file, newsUrl, sessionKey, pushes, timeAt, refusal, runesRise,
// hasOldReceipt, lBannerDatas, isBattleBrokenOff, lastResult, notices, hasBegun_, saved_, isUnsaved_.
void Account::Members(AccountParts& part) {
#define KEEP(member) part(#member, member)
  KEEP(isRegistered);
  KEEP(lastSerial_);
  KEEP(credited);
  KEEP(heroMessages);
  KEEP(chatRooms);
  KEEP(sCharacterData);
  KEEP(sOptionData);
  KEEP(sTicketData);
  KEEP(sIndicatorData);
  KEEP(lMailDatas);
  KEEP(lTutorialCompleteDatas);
  KEEP(dHeroDatas);
  KEEP(dHeroStorageDatas);
  KEEP(dHeroTrainningDatas);
  KEEP(dHeroBookDatas);
  KEEP(dHeroCollectionQuestDatas);
  KEEP(dHeroDrawDatas);
  KEEP(sMyHeroAccountStat);
  KEEP(dMyHeroCostumeListDatas);
  KEEP(dInventoryDatas);
  KEEP(dShopBuyDatas);
  KEEP(dGuildShopBuyDatas);
  KEEP(lSilverStoreDatas);
  KEEP(dStageClearGrades);
  KEEP(dStageClearAreaProgressDatas);
  KEEP(dSpecialDungeonTicketDatas);
  KEEP(dBestPlayTimeDatas);
  KEEP(sLastBattleData);
  KEEP(sTowerStageData);
  KEEP(hardTowerSeason);
  KEEP(lRiftDungeonDatas);
  KEEP(dRiftDungeonAlarmDatas);
  KEEP(dBossRaidDeckUseDatas);
  KEEP(dBossRaidDungeonDatas);
  KEEP(bestRaids);
  KEEP(sArenaData);
  KEEP(calendar);
  KEEP(calendar->lastVisits);
  KEEP(calendar->removed);
  KEEP(sArenaMatchUserDatas);
  KEEP(sArenaResultDatas);
  KEEP(sArenaResultNoticeDatas);
  KEEP(lMyGuildPVPUserDatas);
  KEEP(pastWars);
  KEEP(mGuardTowerDatas);
  KEEP(m_mArenaWeekRewardInventoryDatas);
  KEEP(m_mTowerStageRewardInventoryDatas);
  KEEP(sGuildData);
  KEEP(mMyGuildDungeonDatas);
  KEEP(sMyGuildPVPUserData);
  KEEP(sMyGuildPVPGuildData);
  KEEP(sMyGuildPVPMatchData);
  KEEP(sOtherGuildPVPGuildData);
  KEEP(lOtherGuildPVPUserDatas);
  KEEP(lGuildPVPBattleRecordDatas);
  KEEP(mMyGuildDonationShopDatas);
  KEEP(mGuildBuyDonationDatas);
  KEEP(mRecommendGuildData);
  KEEP(mJoinStatusGuildData);
  KEEP(mInviteStatusGuildData);
  KEEP(dOnceQuestDatas);
  KEEP(dDailyQuestDatas);
  KEEP(dWeeklyQuestDatas);
  KEEP(dOnceQuestValueDatas);
  KEEP(dDailyQuestValueDatas);
  KEEP(dWeeklyQuestValueDatas);
  KEEP(dChallengeMissionDatas);
  KEEP(lPromotionMissionData);
  KEEP(dRequestMissionDatas);
  KEEP(dFriendDatas);
  KEEP(dChatUserBlockDatas);
  KEEP(lGMEventDatas);
  KEEP(lNoticeDatas);
  KEEP(sCapsuleMachineData);
  KEEP(sEventGachaData);
  KEEP(sEventBingoData);
  KEEP(sEventMarbleData);
  KEEP(sEventDravelPassData);
  KEEP(sEventSnowData);
  KEEP(storyWins);
  KEEP(lEventTournamentDatas);
  KEEP(lEventTournamentCharDatas);
#undef KEEP
}

/// The game as it was before the last save stays beside it.
static std::string CopyOf(const std::string& file) { return file + ".last"; }

/// Gives a file a second name; where that can't be, a copy has it.
static void KeepAs(const std::string& name, const std::string& file) {
  if (!Files::Exists(file)) return;  // what has that name may be all there is
  std::error_code fault;
  std::filesystem::remove(name, fault);
  std::filesystem::create_hard_link(file, name, fault);
  if (!fault) return;
  if (const std::optional<std::string> bytes = Files::Read(file)) Files::WriteWhole(name, *bytes);  // or nothing of it
}

void Account::Save() {
  if (file.empty()) return;
  AccountParts parts;
  Members(parts);
  std::string bytes = parts.File();
  if (bytes == saved_) return;
  KeepAs(CopyOf(file), file);
  if (Files::WriteWhole(file, bytes)) {
    saved_ = std::move(bytes);
    isUnsaved_ = false;
    return;
  }
  Log::Warning("can't write " + file + ": what was played since the last time is not kept");
  if (!std::exchange(isUnsaved_, true)) notices.push_back("System_Storage_Fault");
}

/// What is wrong with the file; empty: this is the account it holds.
std::string Account::ReadFile(const std::string& from) {
  try {
    const std::optional<std::string> bytes = Files::Read(from);
    if (!bytes) return "it can't be read";
    AccountParts parts(*bytes);
    Account trial(true);  // this one stays untouched unless all can be read
    trial.Members(parts);
    Members(parts);
    saved_ = *bytes;
    return {};
  } catch (const DecodeError& fault) {
    return fault.what();
  }
}

bool Account::Load() {
  if (file.empty()) return false;
  const bool isGone = !Files::Exists(file);  // a copied folder may lack it
  const std::string found = isGone ? CopyOf(file) : file;
  if (!Files::Exists(found)) return false;
  const std::string fault = ReadFile(found);
  if (fault.empty() && isGone) {
    notices.push_back("System_Account_Restored");
    Log::Warning(Format("The saved game {0} is gone, and the copy before it is used", file));
    KeepAs(file, found);
  }
  if (fault.empty()) return true;
  std::string aside = file + ".damaged";
  for (int count = 2; Files::Exists(aside); ++count) aside = Format("{0}.damaged{1}", file, count);
  std::error_code stays;
  std::filesystem::rename(found, aside, stays);
  const bool isRestored = ReadFile(CopyOf(file)).empty();
  notices.push_back(isRestored ? "System_Account_Restored" : "System_Account_Lost");
  Log::Warning(Format("The saved game {0} is of no use, {1}: {2}, and {3}", found, fault,
                      stays ? "it is left alone, nothing is saved" : "it is now " + aside,
                      isRestored ? "the copy before it is used" : "a new game begins"));
  if (stays) {
    file.clear();
    notices.push_back("System_Storage_Fault");
  } else if (isRestored) {
    KeepAs(file, CopyOf(file));  // at once: the next save may fail
  }
  return isRestored;
}
