#include "platform/VPParams.h"

#include "platform/Params.h"

namespace {
struct Words {
  const char *yes, *no;
};
constexpr Words yesNo{"Y", "N"}, trueFalse{"True", "False"}, oneZero{"1", "0"};

struct Put {
  OrderedMap<std::string, std::string>& map;
  void operator()(const char* key, const std::string& text) const {
    if (!text.empty()) map.Set(key, text);
  }
  void operator()(const char* key, std::optional<bool> flag, const Words& words) const {
    if (flag) map.Set(key, *flag ? words.yes : words.no);
  }
  template <class T>
  void operator()(const char* key, std::optional<T> value) const {
    if (!value) return;
    if constexpr (std::is_enum_v<T>)
      map.Set(key, NameOf(*value));
    else
      map.Set(key, std::to_string(*value));
  }
};
}  // namespace

OrderedMap<std::string, std::string> VPParams::ToDictionary() const {
  using namespace Constants::Params;
  OrderedMap<std::string, std::string> map;
  const Put put{map};
  put(APP_ID, appId);
  put(APP_KEY, appKey);
  put(APP_SECRET, appSecret);
  put(APP_VERSION, appVersion);
  put(UDID, udid);
  put(ACCESS_TOKEN, accessToken);
  put(CHECK_TOKEN, checkToken);
  put(EMAIL, email);
  put(USERNAME, username);
  put(PASSWORD, password);
  put(OS_VERSION, osVersion);
  put(DEVICE_CD, deviceCd);
  put(LOCAL_CD, localCd);
  put(SNS_CD, snsCd);
  put(LOCALE, locale);
  put(JAILBREAK_YN, jailbreak, yesNo);
  put(EXTRA_INFO, extraInfo);
  put(DEVICE_TOKEN, deviceToken);
  put(INAPP_ID, inappId);
  put(CHECK_FIRST_YN, checkFirst, yesNo);
  put(RECEIPT, receipt);
  put(PRODUCT_ID, productId);
  put(PAY_ID, payId);
  put(EXTERN_USER_SRL, externUserSrl);
  put(EXTERN_NICKNAME, externNickname);
  put(EXTERN_PROFILE_IMG_URL, externProfileImgUrl);
  put(EXTERN_ACCESS_TOKEN, externAccessToken);
  put(EXTERN_ACCESS_TOKEN_SECRET, externAccessTokenSecret);
  put(MEMBER_ID, memberId);
  put(MEMBERIDS, memberIds);
  put(MEMBER_IDS, member_ids);
  put(ALLOW, allow, trueFalse);
  put(MESSAGE, message);
  put(NICKNAME, nickname);
  put(PROFILE_IMG_URL, profileImgUrl);
  put(PHONE_NUMBER, phoneNumber);
  put(CODE, code);
  put(USE, use, trueFalse);
  put(APP_FRIEND_ONLY, appFriendOnly, oneZero);
  put(VP_FRIEND_ONLY, vpFriendOnly, yesNo);
  put(SCORE, score);
  put(START, start);
  put(SIZE, size);
  put(NEW_FRIEND, newFriend, yesNo);
  put(PROVIDER, provider);
  put(PROVIDER_CLIENT_ID, providerClientId);
  put(PROVIDER_USER_SRL, providerUserSrl);
  put(PROVIDER_ACCESS_TOKEN, providerAccessToken);
  put(PROVIDER_REFRESH_TOKEN, providerRefreshToken);
  put(CI, ci);
  put(CI_ISSUE_DATE, ciIssueDate);
  put(AD_YN, ad, yesNo);
  put(AD_NIGHT_YN, adNight, yesNo);
  put(MEMBER_CI, memberCi);
  put(CHOSEN_MEMBER_ID, chosenMemberId);
  put(MOB_SVC_YN, mobSvc, yesNo);
  put(PRIVACY_YN, privacy, yesNo);
  put(OFFLINE, offline);
  put(IS_FORCE, isForce, yesNo);
  put(GENDER, gender);
  put(DISTRICT_SRL, districtSrl);
  put(COUNTRY_SRL, countrySrl);
  put(DEPTH, depth);
  put(AGREE_MARKETING_YN, agreeMarketing, yesNo);
  put(AGREE_MOBILE_SERVICE_YN, agreeMobileService, yesNo);
  put(AGREE_VELTO_YN, agreeVelto, yesNo);
  put(AGREE_PRIVACY_YN, agreePrivary, yesNo);
  put(TOKEN, token);
  put(PACKAGE_LIST, packageList);
  put(IMEI, imei);
  put(OPTION1, option1);
  put(OPTION2, option2);
  put(OPTION3, option3);
  put(OPTION4, option4);
  put(OPTION5, option5);
  put(CAPTCHA, captcha);
  put(FEELING, feeling);
  put(ACCOUNT_SRL, accountSrl);
  put(MERGE_YN, merge, yesNo);
  put(VERSION, version);
  put(PLATFORM_CD, platformCd);
  put(AD_TERMS_AGREE_YN, adTermsAgree, yesNo);
  put(AD_NIGHT_AGREE_YN, adNightAgree, yesNo);
  put(STOREID, storeId);
  put(TID, tid);
  put(USERPAYLOAD, userPayload);
  put(SIGNEDDATA, signedData);
  put(DATA, data);
  put(GAMEAUTH, gameAuth);
  put(REFERRER, referrer);
  put(DEVICE_ID, deviceId);
  put(IS_REVIEW, isReview, trueFalse);
  put(REWARD_ONLY, rewardOnly, trueFalse);
  put(REWARD_ID, rewardId);
  put(SNS_USER_SRL, snsUserSrl);
  put(BLOCK, block, trueFalse);
  put(USE_YN, useYn, trueFalse);
  put(DELETE_VP, deleteVp, trueFalse);
  put(DELETE_CONTACT, deleteContact, trueFalse);
  return map;
}
