#pragma once

#include "net/Record.h"

enum class _tagBANNERTYPE : std::int32_t { NONE, MAIN, LINK };

struct BannerData : Record<BannerData> {
  std::int32_t nIndex = 0, nStartDate = 0;
  std::int32_t nEndDate = 0;  // the last second shown
  std::int32_t nType = 0;     // a _tagBANNERTYPE
  std::int32_t nCondType = 0, nCondValue = 0, nMoveValue1 = 0, nMoveValue2 = 0;
  std::int32_t nPrioty = 0;  // higher comes first
  std::string sImage, sImageKo, sImageJa, sImageTw, sImageCn, sImageIn, sUrl, sUrlKo, sUrlJa, sUrlTw, sUrlCn, sUrlIn;

  void fields(Wire& w);
};

struct BannerDatas : RecordList<BannerDatas, BannerData, &BannerData::nIndex> {};

struct NoticeData : Record<NoticeData> {
  std::int32_t nIndex = 0, nStartDate = 0;
  std::int32_t nEndDate = 0;  // the last second shown
  std::string sMessage;

  void fields(Wire& w);
};

struct NoticeDatas : RecordList<NoticeDatas, NoticeData, &NoticeData::nIndex> {};
