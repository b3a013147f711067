#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/Value.h"
#include "net/session/Held.h"

/// A popup that waits to be shown.
struct PopupData {
  std::string sPopupName;
  Value parms;
  bool isShow = false;           // it was shown
  std::int32_t nExpireTime = 0;  // server time, 0: never
};

/// A queue of popups. Entries stay in it after they were shown.
struct PopupDatas {
  std::vector<Ptr<PopupData>> Datas;

  void SetData(const Ptr<PopupData>& popup) { Datas.push_back(popup); }
  /// The first not shown yet, which then counts as shown, or none.
  Ptr<PopupData> GetNextData();
  /// Any, shown or not; none more often than "c_home_popup_show_cooltime" (seconds) allows for all queues together.
  Ptr<PopupData> GetRandomData();

  /// The moment after which GetRandomData gives one again, and its next value: the end of the current slot, counted
  /// from midnight of the server.
  static DateTime m_sShowPopupTime;
  static void SetEventPopupNextTime();
};

/// Empty after each login: what is shown after it, at home, on the world map, of the guild, for rewards of the hero
/// book.
struct PopupQueues {
  static inline NetworkModule::PerLogin<PopupDatas> m_lAfterLoginPopupDatas, m_lHomePopupDatas, m_lWorldMapPopupDatas,
      m_lGuildPopupDatas, m_lCollectionRewardPopupDatas;
};
