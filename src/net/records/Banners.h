#pragma once

#include "net/wire/Record.h"

enum class _tagBANNERTYPE : std::int32_t { NONE, MAIN, LINK };

struct BannerData : Record<BannerData> {
  std::int32_t nIndex = 0, nStartDate = 0;
  std::int32_t nEndDate = 0;  // the last second shown
  _tagBANNERTYPE nType{};
  std::int32_t nCondType = 0, nCondValue = 0, nMoveValue1 = 0, nMoveValue2 = 0;
  std::int32_t nPrioty = 0;  // higher comes first
  std::string sImage, sImageKo, sImageJa, sImageTw, sImageCn, sImageIn, sUrl, sUrlKo, sUrlJa, sUrlTw, sUrlCn, sUrlIn;

  bool isActiveBanner(_tagBANNERTYPE eType) const;  // of that kind and shown now

  void fields(Wire& w);
};

/// The most important first. Only those shown now are found.
struct BannerDatas : RecordList<BannerDatas, BannerData, &BannerData::nIndex> {
  Ptr<BannerData> GetData(std::int32_t nIndex) const;
  std::int32_t GetBannerCount(_tagBANNERTYPE eType) const;

  void fields(Wire& w);
};

struct NoticeData : Record<NoticeData> {
  std::int32_t nIndex = 0, nStartDate = 0;
  std::int32_t nEndDate = 0;  // the last second shown
  std::string sMessage;

  void fields(Wire& w);
};

/// The latest first. Only those shown now are found.
struct NoticeDatas : RecordList<NoticeDatas, NoticeData, &NoticeData::nIndex> {
  Ptr<NoticeData> GetData(std::int32_t nIndex) const;  // uncalled
  Ptr<NoticeData> GetNowData() const;

  void fields(Wire& w);
};
