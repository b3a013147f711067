#include "net/records/Banners.h"

void BannerData::fields(Wire& w) {
  w(nIndex)(nStartDate)(nEndDate)(nType)(nCondType)(nCondValue)(nMoveValue1)(nMoveValue2)(nPrioty)(sImage);
  w(sImageKo)(sImageJa)(sImageTw)(sImageCn)(sImageIn)(sUrl)(sUrlKo)(sUrlJa)(sUrlTw)(sUrlCn)(sUrlIn);
}

void NoticeData::fields(Wire& w) { w(nIndex)(nStartDate)(nEndDate)(sMessage); }
