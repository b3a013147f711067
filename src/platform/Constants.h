/*
 * Fixes the vocabulary for talking to the platform's SDK: numbers as enumerations, texts as
 * character constants. VP_NAMED_ENUM makes an enumeration together with a NameOf that hands the
 * member list, as text, to MemberName; it is undefined again after its last use. The other
 * enumerations write their numbers out and have no NameOf. The ready-made answers repeat numbers
 * and names of ResponseCode by hand, so a change there has to be made in both places.
 */
#pragma once

#include <cstdint>
#include <string>

// Names and numbers that the game shares with the platform's SDK. Its requests take members of some enumerations by
// their names: these have a NameOf.
namespace Constants {
inline constexpr const char* VELTOPLUS_OBJECT = "VeltoPlus";  // the object that gets the SDK's answers

/// The `value`th name of a list like "A, B, C"; the number when there is none.
std::string MemberName(const char* names, std::int32_t value);
/// An enumeration from 0 on whose members travel by name.
#define VP_NAMED_ENUM(Type, ...)   \
  enum class Type { __VA_ARGS__ }; \
  inline std::string NameOf(Type value) { return MemberName(#__VA_ARGS__, static_cast<std::int32_t>(value)); }

// The numbers start at 3, so a value-initialized TargetServer is neither member.
enum class TargetServer { GLIMO_QA = 3, GLIMO_LIVE = 4 };
enum class LogLevel { DEBUG = 0, ERROR = 1 };
// The position is the number and the list is the name: NameOf(DeviceCd::ANDROID) passes 2, steps
// over two names and returns ANDROID. A member with a number of its own, say WEB = 5, would break
// this, since the number would no longer be the position and the text would include the "= 5".
VP_NAMED_ENUM(DeviceCd, IPHONE, IPAD, ANDROID, WEB, WP, WINDOWS, WINPC)
VP_NAMED_ENUM(PlatformCd, IPHONE, IPAD, ANDROID, WEB, WP, WINDOWS)
VP_NAMED_ENUM(LocalCd, KOR, JPN, CHN, GLOBAL)
VP_NAMED_ENUM(Locale, KR, EN, JP)
VP_NAMED_ENUM(SnsCd, TWT, FB, GOOGLE, WEIBO, KAIXIN, VELTO, RENREN, CONTACT, KAKAO, SHARE, GOLFZON, DAUM, NAVER,
              CASHSLIDE, ITEMBAY, BAND, MOBIRIX, GMARKET, BEATMUSIC, OKCASHBACK, TMONEY)
VP_NAMED_ENUM(ServiceProvider, facebook, google, naver, kakao, veltoplus, bbm, gamecenter)
enum class PlatformCode { NONE = -1, KAKAO = 0, T_GAME_CENTER = 1, DAUM = 2, NAVER = 3, BAND = 4 };
// NONE is -1 and lies outside the views, which count from 0; test for it before using the value as
// an index.
enum class ViewKind {
  NONE = -1,
  DASHBOARD_LEADERBOARD_ACHIEVEMENT = 0,
  PROMOTION_BANNER = 1,
  INSPECTION_BANNER = 2,
  CUSTOMER_CENTER = 3,
  FRIEND_BLOCK = 4,
  PROFILE_CHANGE = 5
};
// The ready-made answers further down carry the same numbers. There are gaps, such as 700 and 800,
// so a switch over a number from outside needs a default.
enum class ResponseCode {
  SUCCESS = 0,
  TIMEOUT = 100,
  HTTP_STATUS_FAIL = 200,
  LOGIC_FAIL = 300,
  MARKET_FAIL = 400,
  USER_CANCEL = 500,
  UNKNOWN = 600,
  PERMISSION_REQUIRED = 900
};
// The reverse of a bool: true cast to a number is 1, which is N. Choose the member by a condition,
// not by a cast.
enum class YN { Y = 0, N = 1 };
enum class Gender { F = 0, M = 1 };
enum class ProfileType { nickname = 0, gender = 1, image = 2, area = 3 };
enum class Push { gcm = 0, apns = 1, wns = 2 };
enum class HttpMethod { POST = 0, GET = 1 };
// One bit each, so several fit in one number: 1 + 8 = 9 is VP_GOOGLE with VP_KAKAO. An enum class
// has no | of its own, so cast the members to numbers to join them. The bits don't follow
// ServiceProvider: facebook is 0 there, and 1 shifted by 0 is VP_GOOGLE.
enum class SupportService { VP_GOOGLE = 1, VP_FACEBOOK = 2, VP_NAVER = 4, VP_KAKAO = 8, VP_BAND = 16 };
// Bits too: VP_ANDROID with VP_IOS is 1 + 2 = 3. They aren't the positions of PlatformCd, where
// ANDROID is 2.
enum class SupportPlatform { VP_ANDROID = 1, VP_IOS = 2, VP_WSA = 4, VP_WINDOWS = 8, VP_WEB = 16 };
// A numbering of its own beside ResponseCode: 200 is API_ERR_REQ_WRONG here and HTTP_STATUS_FAIL
// there, 500 is API_ERR_DOWN_SVC here and USER_CANCEL there. Know which of the two a number
// belongs to before casting it. The cast accepts unlisted numbers as well, 117 for one.
enum class ErrorCode {
  API_OK = 0,
  API_ERR_AUTH_APP = 100,
  API_ERR_AUTH_SSN_NOT_AVAILABLE = 109,
  API_ERR_AUTH_MEMBER = 110,
  API_ERR_AUTH_ADULT = 111,
  API_ERR_AUTH_NEED_PASSWORD = 112,
  API_ERR_AUTH_NOT_ADULT = 113,
  API_ERR_AUTH_REGISTER_REQUIRE = 114,
  API_ERR_AUTH_EXCEED_SSN_LIMIT = 115,
  API_ERR_AUTH_ACCOUNT_MERGE_REQUIRE = 116,
  API_ERR_AUTH_SSN_PROVIDER_FAULT = 118,
  API_ERR_AUTH_SSN_PREVENTION = 119,
  API_ERR_AUTH_ACCESS_TOKEN = 120,
  API_ERR_REQUEST_VALIDATION = 121,
  API_ERR_GAME_MERGE_SUSPEND = 123,
  API_ERR_REGISTER_DUP_ACCOUNT = 140,
  API_ERR_REGISTER_DUP_EMAIL = 141,
  API_ERR_REQ_CASH_ACCOUNT_ALREADY_EXISTS = 151,
  API_ERR_REQ_CASH_NOT_EXISTS = 152,
  API_ERR_REQ_CASH_ONLY_CASH_AVALIABLE = 153,
  API_ERR_EXEC_CASH_CHANGE_FAILED = 154,
  API_ERR_REQ_CASH_NOT_ONLY_CASH_AVALIABLE = 155,
  API_ERR_EXEC_CASH_CANCEL_FAILED = 156,
  API_ERR_REQ_CASH_SHORTAGE = 157,
  API_ERR_REQ_CASH_NOT_EXIST_ACHIEVEMENT = 159,
  API_ERR_REQ_CASH_ACCOUNT_NOT_EXIST = 160,
  API_ERR_REQ_CASH_ALEADY_GIVEN_FOR_ACHIEVEMENT = 161,
  API_ERR_REQ_CASH_NOT_EXIST_ACHIEVEMENT_GIFT = 162,
  API_ERR_EXEC_CASH_ACHIEVEMENT_FAILED = 163,
  API_ERR_REQ_CASH_PRICE_LESS_THAN_ZERO = 164,
  API_ERR_EXEC_CASH_QUEST_FAILED = 165,
  API_ERR_REQ_DUP_QUEST = 181,
  API_ERR_REQ_DISABLED_QUEST = 182,
  API_ERR_REQ_DISABLED_TYPE_QUEST = 183,
  API_ERR_REQ_NOT_EXIST_QUEST = 184,
  API_ERR_REQ_WRONG = 200,
  API_ERR_REQ_DUP_EMAIL = 201,
  API_ERR_REQ_DUP_NICKNAME = 202,
  API_ERR_REQ_SNS_REGISTER = 203,
  API_ERR_REQ_SNS_MAPPING_FRIENDS = 204,
  API_ERR_REQ_ALREADY_FRIEND = 205,
  API_ERR_REQ_INVALID_NICKNAME = 206,
  API_ERR_REQ_SNS_DUP_POST = 208,
  API_ERR_REQ_DUP_ACHIEVEMENT = 211,
  API_ERR_REQ_DISABLED_ACHIEVEMENT = 212,
  API_ERR_REQ_NON_LOCK_ACHIEVEMENT = 213,
  API_ERR_PARTNER = 250,
  API_ERR_PARTNER_AUTHORITY = 251,
  API_ERR_INVALID_RECEIPT = 260,
  API_ERR_DUP_RECEIPT = 261,
  API_ERR_APPLE_SERVER = 262,
  API_ERR_APPLE_SOCKET = 263,
  API_ERR_ZERO_REMAINED = 264,
  API_ERR_MOBILE_SERVER = 2000,
  API_ERR_NOT_EXIST_PRODUCT = 2001,
  API_ERR_ALREADY_HAVE_PRODUCT = 2002,
  API_ERR_MOBILE_GAMEAUTH = 2003,
  API_ERR_MOBILE_PAY = 2004,
  API_ERR_MOBILE_BUY = 2005,
  API_ERR_TRANSACTION_NOT_EXIST = 2006,
  API_ERR_TRANSACTION_EXPIRED = 2007,
  API_ERR_NOT_EXIST_MEMBER_PAY_INFO = 3000,
  API_ERR_EXCEED_PAY_AMOUNT_APP = 3001,
  API_ERR_EXCEED_PAY_AMOUNT_PG = 3002,
  API_ERR_EXCEED_PAY_AMOUNT_MEMBER = 3003,
  // The list isn't sorted: 300 follows 3003, and 10100 comes after 11136. Compare with single
  // members instead of relying on their order.
  API_ERR_EXEC = 300,
  API_ERR_REQ_PATH = 400,
  API_ERR_DOWN_SVC = 500,
  API_ERR_SLEEP_ACCOUNT = 11124,
  API_ERR_UNREGISTER_ACCOUNT = 11125,
  API_ERR_SUSPENDED_ACCOUNT = 11126,
  API_ERR_EXTRA_PASSWORD_ACCOUNT = 11127,
  API_ERR_FRAUD_CHILD_ACCOUNT = 11132,
  API_ERR_FRAUD_ACCOUNT = 11133,
  API_ERR_BLOCK_GAME_ACCOUNT = 11136,
  API_ERR_REQ_RESTRICTED_EMAIL = 12102,
  API_ERR_REQ_ILLEGAL_EMAIL = 10100,
  API_ERR_REQ_ILLEGAL_EMAIL_MIN = 10101,
  API_ERR_REQ_ILLEGAL_EMAIL_MAX = 10102,
  API_ERR_WRONG_PASSWORD_COUNT_EXCEEDED = 11114,
  API_ERR_RESTRICTED_ABUSE_ACCOUNT = 11116,
  API_ERR_REQ_ILLEGAL_PASSWORD = 10120,
  API_ERR_REQ_ILLEGAL_PASSWORD_MIN = 10121,
  API_ERR_REQ_ILLEGAL_PASSWORD_MAX = 10122,
  API_ERR_REQ_ILLEGAL_PASSWORD_NSEQUENCE = 10123,
  API_ERR_REQ_ILLEGAL_PASSWORD_NREPEAT = 10124,
  API_ERR_REQ_ILLEGAL_NICKNAME = 10140,
  API_ERR_REQ_ILLEGAL_NICKNAME_MIN = 10141,
  API_ERR_REQ_ILLEGAL_NICKNAME_MAX = 10142,
  API_ERR_REQ_ILLEGAL_NICKNAME_NNUM = 10143,
  API_ERR_REQ_ILLEGAL_NICKNAME_NNUMREPEAT = 10144,
  API_ERR_REQ_ILLEGAL_NICKNAME_NCONSONANT_VOWEL = 10145,
  API_ERR_NICKNAME_CHANGE_EXCEEDED = 12106,
  API_ERR_PAY_USER_CANCEL = 20000,
  API_ERR_PAY_GOOGLE_ITEM_UNAVAILABLE = 20001,
  API_ERR_PAY_GOOGLE_NOT_SUPPORTED = 20010,
  API_ERR_PAY_GOOGLE_DEVELOPER = 20011,
  API_ERR_PAY_GOOGLE_ITEM_NOT_OWNED = 20012,
  // The same number as API_ERR_PAY_GOOGLE_ITEM_NOT_OWNED: the two compare equal, and a switch with
  // a case for each doesn't compile.
  API_ERR_PAY_GOOGLE_ERROR = 20012,
  API_ERR_PAY_VERIFY = 20013,
  API_ERR_PAY_VPSVR_INTERNAL_ERROR = 20014,
  API_ERR_PAY_LIMIT_EXCEED = 20015,
  API_ERR_PAY_GOOGLEITEM_ALREADY_OWNED = 20020,
  API_ERR_PAY_GOOGLE_UNKNOWN = 20021,
  API_ERR_PAY_NEED_VERIFY = 20022,
  API_ERR_PAY_NOT_FIRST = 20023,
  API_ERR_NEED_PERSON_CERT = 20024,
  API_ERR_PAY_TSTORE_ERROR = 20030,
  // Shares 20030 with API_ERR_PAY_TSTORE_ERROR, so the code alone can't tell the two apart.
  API_ERR_PAY_ONESTORE_ERROR = 20030,
  API_ERR_CAMPAIGN = 21000,
  API_ERR_CONDITION = 21001,
  // Last in the list but not the largest number, so it is no upper bound.
  API_ERR_UNKNOWN = 999
};

namespace Android {
// Plain choices, not bits as in the iOS list: 2 is SENSOR_LANDSCAPE here and PORTRAITUPSIDEDOWN
// there, so the numbers can't be passed from one to the other.
enum class ScreenOrientation { LANDSCAPE = 0, PORTRAIT = 1, SENSOR_LANDSCAPE = 2 };
enum class Market {
  GOOGLEPLAY = 0,
  TSTORE_deprecate = 1,
  OLLEHMARKET_deprecate = 2,
  OZSTORE_deprecate = 3,
  NSTORE_deprecate = 4,
  ONESTORE = 5
};
// The line breaks do no harm: when the arguments become text, each run of white space turns into
// one blank, which MemberName steps over with the comma. RECORD_AUDIO, after eight others, is 8.
// This NameOf belongs to Android; an unqualified call finds it through the type of its argument.
VP_NAMED_ENUM(Permission, READ_CALENDAR, WRITE_CALENDAR, CAMERA, READ_CONTACTS, WRITE_CONTACTS, GET_ACCOUNTS,
              ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION, RECORD_AUDIO, READ_PHONE_STATE, CALL_PHONE, READ_CALL_LOG,
              WRITE_CALL_LOG, ADD_VOICEMAIL, USE_SIP, PROCESS_OUTGOING_CALLS, BODY_SENSORS, SEND_SMS, RECEIVE_SMS,
              READ_SMS, RECEIVE_WAP_PUSH, RECEIVE_MMS, READ_EXTERNAL_STORAGE, WRITE_EXTERNAL_STORAGE)
}  // namespace Android

namespace iOS {
// One bit for each orientation: both landscapes are 4 + 8 = 12, and ALL is 1 + 2 + 4 + 8 = 15. A
// further bit would have to be added to ALL too.
enum class SupportedScreenOrientation {
  PORTRAIT = 1,
  PORTRAITUPSIDEDOWN = 2,
  LANDSCAPELEFT = 4,
  LANDSCAPERIGHT = 8,
  ALL = 15
};
enum class PurchaseVersion { V2 = 2, V3 = 3 };
}  // namespace iOS
#undef VP_NAMED_ENUM

/// Answers that need no more than a code.
inline constexpr const char* RESPONSE_SUCCESS = R"({"response_code":0})";
// Number and text are those of the member in ResponseCode. The success answer has no result_msg,
// so a reader should look at response_code first.
inline constexpr const char* RESPONSE_LOGIC_FAIL = R"({"response_code":300,"result_msg":"LOGIC_FAIL"})";
inline constexpr const char* RESPONSE_TIMEOUT = R"({"response_code":100,"result_msg":"TIMEOUT"})";
inline constexpr const char* RESPONSE_HTTP_FAIL = R"({"response_code":200,"result_msg":"HTTP_STATUS_FAIL"})";
inline constexpr const char* RESPONSE_USER_CANCEL = R"({"response_code":500,"result_msg":"USER_CANCEL"})";
inline constexpr const char* RESPONSE_PERMISSION_REQUIRED =
    R"({"response_code":900,"result_msg":"PERMISSION_REQUIRED"})";

/// How the SDK names its answers.
namespace Callbacks {
// Many names come in pairs, the failure being the same name with Fail behind it. Compare whole
// texts: onLogin is also how onLoginFail starts. These are arrays, so == with a const char*
// compares addresses; make one side a std::string or std::string_view.
inline constexpr char onLogin[] = "onLogin";
inline constexpr char onLoginFail[] = "onLoginFail";
inline constexpr char onLogout[] = "onLogout";
inline constexpr char onLogoutFail[] = "onLogoutFail";
inline constexpr char onPurchase[] = "onPurchase";
inline constexpr char onPurchaseFail[] = "onPurchaseFail";
inline constexpr char onRestoreCompletedPurchases[] = "onRestoreCompletedPurchases";
inline constexpr char onRestoreCompletedPurchasesFail[] = "onRestoreCompletedPurchasesFail";
// Not a short form of onRestoreCompletedPurchases: each is a name of its own, with its own Fail.
inline constexpr char onRestoreCompleted[] = "onRestoreCompleted";
inline constexpr char onRestoreCompletedFail[] = "onRestoreCompletedFail";
inline constexpr char onRequest[] = "onRequest";
inline constexpr char onRequestFail[] = "onRequestFail";
inline constexpr char onCheckPublisherPolicy[] = "onCheckPublisherPolicy";
inline constexpr char onCheckPublisherPolicyFail[] = "onCheckPublisherPolicyFail";
inline constexpr char onGrantPermissions[] = "onGrantPermissions";
inline constexpr char onGrantPermissionsFail[] = "onGrantPermissionsFail";
inline constexpr char onGetMember[] = "onGetMember";
inline constexpr char onGetMemberFail[] = "onGetMemberFail";
inline constexpr char onPriceLocalization[] = "onPriceLocalization";
inline constexpr char onPriceLocalizationFail[] = "onPriceLocalizationFail";
inline constexpr char onPushGroup[] = "onPushGroup";
inline constexpr char onPushGroupFail[] = "onPushGroupFail";
inline constexpr char onConflict[] = "onConflict";
inline constexpr char onConflictFail[] = "onConflictFail";
// This pair ends in Close and Error, so a test for Fail at the end misses onViewError.
inline constexpr char onViewClose[] = "onViewClose";
inline constexpr char onViewError[] = "onViewError";
inline constexpr char onRetryPurchase[] = "onRetryPurchase";
inline constexpr char onRetryUnfinishedPurchaseStart[] = "onRetryUnfinishedPurchaseStart";
inline constexpr char onRetryUnfinishedPurchaseEnd[] = "onRetryUnfinishedPurchaseEnd";
inline constexpr char onUnfinishedPurchaseItemCount[] = "onUnfinishedPurchaseItemCount";
inline constexpr char onReceiveNotification[] = "onReceiveNotification";
inline constexpr char onUnfinishPurchaseCount[] = "onUnfinishPurchaseCount";
inline constexpr char onPromotion[] = "onPromotion";
inline constexpr char onPromotionFail[] = "onPromotionFail";
inline constexpr char onForceClose[] = "onForceClose";
inline constexpr char onInspection[] = "onInspection";
}  // namespace Callbacks

/// What the SDK can be told when it starts.
namespace Properties {
// The text is the key, and it can differ from the constant's name in more than case, so use the
// constant rather than spelling the key from its name.
inline constexpr char APP_ID[] = "app_id";
inline constexpr char APP_KEY[] = "app_key";
inline constexpr char APP_SECRET[] = "app_secret";
inline constexpr char DISPLAY_SDK_VERSION[] = "display_sdk_version";
inline constexpr char REQUEST_TIMEOUT[] = "request_timeout";
inline constexpr char REQUIRE_AGE_VERIFICATION[] = "require_age_verification";
inline constexpr char ENABLE_CAMERA_GALLERY_PROFILE[] = "enable_camera_gallery_profile";
// The key has no "allow" in it, unlike the constant.
inline constexpr char ALLOW_OLD_POLICY[] = "old_policy";
inline constexpr char SHARE_UDID[] = "share_udid";
inline constexpr char DSA[] = "is_dsa";
inline constexpr char USE_ANALYTICS[] = "use_analytics";
inline constexpr char LOG_LEVEL[] = "log_level";
inline constexpr char TARGET_SERVER[] = "target_server";
inline constexpr char USE_RETRY_UNFINISHED_PURCHASE_ONLOGIN[] = "use_retry_unfinished_purchase_onlogin";
inline constexpr char EXTRA_SESSION_INFO[] = "extra_session_info";
inline constexpr char EXTERNAL_PLATFORM_SESSION_ID[] = "external_platform_session_id";
inline constexpr char EXTERNAL_PLATFORM_CODE[] = "external_platform_code";
inline constexpr char EXTERNAL_ACCESS_TOKEN[] = "external_access_token";
inline constexpr char EXTERNAL_NICKNAME[] = "external_nickname";
inline constexpr char EXTERNAL_PROFILE_IMG_URL[] = "external_profile_img_url";
inline constexpr char ANDROID_SCREEN_ORIENTATION[] = "android_screen_orientation";
inline constexpr char ANDROID_CSBOARD_ORIENTATION[] = "android_csboard_orientation";
inline constexpr char ANDROID_TARGET_COUNTRY[] = "android_target_country";
inline constexpr char ANDROID_TARGET_MARKET[] = "android_target_market";
inline constexpr char ANDROID_TSTORE_APPLICATION_ID[] = "android_tstore_application_id";
inline constexpr char ANDROID_ONESTORE_APPLICATION_ID[] = "android_onestore_application_id";
inline constexpr char ANDROID_ONESTORE_LICENSE_KEY[] = "android_onestore_license_key";
inline constexpr char ANDROID_DISABLE_REFERRER_RECEIVER_CHECK[] = "android_disable_referrer_receiver_check";
// No android_ in front of this key, unlike those of the constants above that start with ANDROID.
inline constexpr char ANDROID_USE_IMEI[] = "use_imei";
inline constexpr char IOS_SUPPORTED_ORIENTATIONS[] = "ios_supported_orientations";
inline constexpr char IOS_CSBOARD_ORIENTATION[] = "ios_csboard_orientation";
inline constexpr char IOS_USE_VP_IN_APP_PURCHASE[] = "ios_use_vp_in_app_purchase";
inline constexpr char IOS_IN_APP_PURCHASE_VERSION[] = "ios_in_app_purchase_version";
inline constexpr char IOS_USE_NEW_PURCHASE[] = "ios_use_new_purchase";
inline constexpr char WINDOWS_STORE_APP_VERSION[] = "windows_store_app_version";
}  // namespace Properties
}  // namespace Constants
