#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "platform/Constants.h"

/// What a request to the SDK's services may be told. Empty texts and values without one are left out; the item's title
/// always is.
struct VPParams {
  std::optional<std::int32_t> appId, start, size, depth;
  std::string appKey, appSecret, appVersion, udid, accessToken, checkToken, email, username, password, osVersion,
      extraInfo, deviceToken, inappId, receipt, productId, payId, externUserSrl, externNickname, externProfileImgUrl,
      externAccessToken, externAccessTokenSecret, memberId, memberIds, member_ids, message, nickname, profileImgUrl,
      phoneNumber, code, providerClientId, providerUserSrl, providerAccessToken, providerRefreshToken, ci, ciIssueDate,
      memberCi, offline, gender, token, packageList, imei, option1, option2, option3, option4, option5, captcha,
      feeling, accountSrl, version, storeId, tid, userPayload, signedData, data, gameAuth, referrer, deviceId, rewardId,
      snsUserSrl, itemTitle;
  std::optional<Constants::DeviceCd> deviceCd;
  std::optional<Constants::LocalCd> localCd;
  std::optional<Constants::SnsCd> snsCd;
  std::optional<Constants::Locale> locale;
  std::optional<bool> jailbreak, checkFirst, allow, use, appFriendOnly, vpFriendOnly, newFriend, ad, adNight, mobSvc,
      privacy, isForce, agreeMarketing, agreeMobileService, agreeVelto, agreePrivary, merge, adTermsAgree, adNightAgree,
      isReview, rewardOnly, block, useYn, deleteVp, deleteContact;
  std::optional<std::int64_t> score, chosenMemberId, districtSrl, countrySrl;
  std::optional<Constants::ServiceProvider> provider;
  std::optional<Constants::PlatformCd> platformCd;

  OrderedMap<std::string, std::string> ToDictionary() const;
};
