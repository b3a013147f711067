/*
 * Lays out banners and notices for the wire and finds those whose time has come. A read sorts each
 * list, and the lookups then take the first record that fits and is shown now, so the sorting
 * decides which one wins. Server time is asked on each lookup, so answers change without a new
 * read.
 */
#include "net/records/Banners.h"

#include <algorithm>

#include "core/time/ServerTime.h"

namespace {
template <class T>
bool IsShown(const T& record) {
  // Both ends count: a record from 100 to 200 is shown at 100 and at 200, but not at 201.
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  return record.nStartDate <= now && now <= record.nEndDate;
}

template <class T, class Test>
Ptr<T> FindShown(const std::vector<Ptr<T>>& records, const Test& test) {
  // A record out of its time is passed over, so a later one with the same index can still be
  // found.
  for (const Ptr<T>& record : records)
    if (test(*record) && IsShown(*record)) return record;
  return {};
}
}  // namespace

void BannerData::fields(Wire& w) {
  w(nIndex)(nStartDate)(nEndDate)(nType)(nCondType)(nCondValue)(nMoveValue1)(nMoveValue2)(nPrioty)(sImage);
  w(sImageKo)(sImageJa)(sImageTw)(sImageCn)(sImageIn)(sUrl)(sUrlKo)(sUrlJa)(sUrlTw)(sUrlCn)(sUrlIn);
}

void NoticeData::fields(Wire& w) { w(nIndex)(nStartDate)(nEndDate)(sMessage); }

bool BannerData::isActiveBanner(_tagBANNERTYPE eType) const { return nType == eType && IsShown(*this); }

Ptr<BannerData> BannerDatas::GetData(std::int32_t nIndex) const {
  return FindShown(Datas, [&](const BannerData& banner) { return banner.nIndex == nIndex; });
}

std::int32_t BannerDatas::GetBannerCount(_tagBANNERTYPE eType) const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(Datas, [&](const auto& banner) { return banner->isActiveBanner(eType); }));
}

void BannerDatas::fields(Wire& w) {
  w(Datas);
  // Stable, so banners of equal priority keep the order in which they came: 1, 3, 3 becomes 3, 3,
  // 1.
  if (w.IsReading())
    std::ranges::stable_sort(Datas, std::greater(), [](const auto& banner) { return banner->nPrioty; });
}

Ptr<NoticeData> NoticeDatas::GetData(std::int32_t nIndex) const {
  return FindShown(Datas, [&](const NoticeData& notice) { return notice.nIndex == nIndex; });
}

// Any notice passes the test, so this is the one with the highest nIndex among those shown.
Ptr<NoticeData> NoticeDatas::GetNowData() const {
  return FindShown(Datas, [](const NoticeData&) { return true; });
}

void NoticeDatas::fields(Wire& w) {
  w(Datas);
  if (w.IsReading()) std::ranges::stable_sort(Datas, std::greater(), [](const auto& notice) { return notice->nIndex; });
}
