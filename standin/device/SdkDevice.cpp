/*
 * Plays a phone's SDK inside the program. Script fills the desktop's method table with lambdas,
 * which read their arguments by place through At and change the device's fields. What the caller
 * waits for goes back as text through SendToObject, mostly by way of Reply, which delivers,
 * refuses, withholds or cuts up an answer as TakeAnswer found it scripted. A payment stays in
 * `unfinished` from Purchase until finishPurchase. KeepIn ties these to a file and has to follow
 * Reset, which forgets the file's name.
 */
#include "standin/device/SdkDevice.h"
#include "standin/device/ListPrices.h"

#include <algorithm>
#include <string>

#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/DesktopServices.h"
#include "platform/Constants.h"

using namespace Constants::Callbacks;

namespace {
constexpr const char* marketFail = R"({"response_code":400,"result_msg":"MARKET_FAIL"})";

/// The value at that place, or the default when none of that kind stands there.
template <class T = std::string>
T At(const SdkValues& values, std::size_t place) {
  // get_if converts nothing: an int32_t asked for as int64_t counts as missing and reads as 0. T
  // has to be the very type that the caller put in.
  const T* value = place < values.size() ? std::get_if<T>(&values[place]) : nullptr;
  return value ? *value : T{};
}

std::string Answered(Json value) {
  Json answer = Json::NewRecord();
  answer.Set("value", std::move(value)).Set("response_code", 0);
  return answer.Write();
}

// Setting this runs Instance(), whose constructor fills the method table. Without it the table
// would wait for somebody's first call of Instance().
const bool inPlace = (SdkDevice::Instance(), true);
}  // namespace

SdkDevice& SdkDevice::Instance() {
  static SdkDevice device;
  return device;
}

// Held answers are dropped unsent. The file on disk stays as it is, but payments are kept in
// memory alone until the next KeepIn.
void SdkDevice::Reset() {
  properties = {};
  records.clear();
  pages.clear();
  pushAllowed = localPushAllowed = true;
  publisherPolicy = adTerms = adNight = false;
  unfinished.clear();
  country = "KR";
  currency.clear();
  prices.clear();
  permissions.clear();
  next_.clear();
  held_.clear();
  members_.clear();
  pushGroup_.clear();
  file_.clear();
  lastPayment_ = 0;
  Script();
}

// Adds the file's entries to `unfinished` but overwrites lastPayment_. A file that isn't there yet
// is no fault; one that can't be parsed is logged, and the device goes on.
void SdkDevice::KeepIn(const std::string& file) {
  file_ = file;
  Json kept;
  std::string fault;
  if (Files::Exists(file) && !Json::Parse(Files::Read(file).value_or(""), kept, &fault))
    Log::Warning(Format("what is paid and not finished can't be read from {0}: {1}", file, fault));
  lastPayment_ = kept["last_payment"].Int64();
  for (const auto& [payID, receipt] : kept["unfinished"].Members()) unfinished[payID] = receipt;
}

// True without a file, so that Purchase may go on in memory.
bool SdkDevice::Keep() const {
  Json open = Json::NewRecord(), kept = Json::NewRecord();
  for (const auto& [payID, receipt] : unfinished) open.Set(payID, receipt);
  return file_.empty() ||
         Files::WriteWhole(file_, kept.Set("last_payment", lastPayment_).Set("unfinished", open).Write());
}

// --- How it answers

void SdkDevice::Next(const std::string& method, Answer answer, int times) { next_[method] = {answer, times}; }

// Uses up one scripted answer, so a method has to ask just once per call. After Next("purchase",
// Answer::Refused, 2) two calls are refused, the second erases the entry, and the third succeeds.
SdkDevice::Answer SdkDevice::TakeAnswer(std::string_view method) {
  const auto scripted = next_.find(method);
  if (scripted == next_.end()) return Answer::Success;
  const Answer answer = scripted->second.first;
  if (--scripted->second.second <= 0) next_.erase(scripted);
  return answer;
}

void SdkDevice::Release() {
  // The list is emptied before the first answer goes out. What is held as a result lands in the
  // new list and waits for the next Release, instead of growing the vector that is being walked.
  for (const std::function<void()>& answer : std::exchange(held_, {})) answer();
}

void SdkDevice::Tell(std::string_view callback, const std::string& parameter) {
  Reply(Answer::Success, "main", callback, parameter);
}

void SdkDevice::Reply(Answer answer, const std::string& key, std::string_view callback, const std::string& parameter) {
  // A message reads key|callback|text. The callback is copied into a string because a held answer
  // may go out after the view's characters are gone.
  const auto send = [key, callback = std::string(callback)](const std::string& text) {
    SendToObject(Constants::VELTOPLUS_OBJECT, "OnEvent", key + "|" + callback + "|" + text);
  };
  switch (answer) {
    case Answer::Success: return send(parameter);
    // A failure is a normal message to another callback: the name with "Fail" added, and a fixed
    // text in place of `parameter`.
    case Answer::Refused:
      return Reply(Answer::Success, key, std::string(callback) + "Fail", Constants::RESPONSE_LOGIC_FAIL);
    case Answer::Cancelled:
      return Reply(Answer::Success, key, std::string(callback) + "Fail", Constants::RESPONSE_USER_CANCEL);
    case Answer::Silent: return;
    case Answer::Held: held_.push_back([send, parameter] { send(parameter); }); return;
    case Answer::InParts:
    case Answer::CutOff: return SendInParts(key, callback, parameter, answer == Answer::InParts);
  }
}

void SdkDevice::SendInParts(const std::string& key, std::string_view callback, const std::string& parameter,
                            bool whole) {
  std::vector<std::string> parts;
  // A part is a third of the text plus one byte: 10 bytes go as 4, 4 and 2. At least two parts
  // come out, empty ones if need be, so that CutOff still has one to send after dropping the last.
  for (std::size_t from = 0; from < parameter.size() || parts.size() < 2;) {
    std::size_t end = std::min(from + parameter.size() / 3 + 1, parameter.size());
    while (end < parameter.size() && (parameter[end] & 0xC0) == 0x80) ++end;  // characters stay whole
    parts.push_back(parameter.substr(from, end - from));
    from = end;
  }
  // Counted before the last part is dropped: with CutOff the receiver is told of 3 parts and gets
  // 1 and 2.
  const std::string count = std::to_string(parts.size());
  if (!whole) parts.pop_back();
  for (std::size_t i = 0; i < parts.size(); ++i)
    SendToObject(Constants::VELTOPLUS_OBJECT, "OnEvent2",
                 key + "|" + std::string(callback) + "|" + std::to_string(i + 1) + "|" + count + "|" + parts[i]);
}

// --- What it can do

void SdkDevice::Script() {
  auto& methods = Desktop().sdk.methods;
  methods.clear();
  const auto does = [&](const char* method, std::function<void(const SdkValues&)> work) {
    methods[method] = [work = std::move(work)](const SdkValues& values) {
      work(values);
      return SdkValue();
    };
  };
  /// Answers to the key that stands at `place`.
  const auto answers = [&](const char* method, const char* callback,
                           std::function<std::string(const SdkValues&)> work) {
    // Refused and Cancelled skip the work and leave the device unchanged. With the other answers
    // it is done at once, even if the caller hears late or never: a Silent setPushGroup still sets
    // the group.
    does(method, [=, this](const SdkValues& values) {
      const Answer answer = TakeAnswer(method);
      const bool isDone = answer != Answer::Refused && answer != Answer::Cancelled;
      Reply(answer, At(values, 0), callback, isDone ? work(values) : std::string());
    });
  };
  const auto tells = [&](const char* method, std::function<SdkValue()> value) {
    methods[method] = [value = std::move(value)](const SdkValues&) { return value(); };
  };

  does("initialize", [](const SdkValues&) {});
  does("setProperties", [this](const SdkValues& values) { Json::Parse(At(values, 0), properties); });

  // The three names share the account "GUEST:" and so one member id, but each has its own entry in
  // the script.
  for (const char* guest : {"loginByGamePlayIdGuest", "loginByGamePlayIdGuest_Game", "loginByGlobalGuest"})
    does(guest, [this, guest](const SdkValues& values) { LogIn(guest, At(values, 0), "GUEST:"); });
  methods["loginByGamePlayIdGuestCache"] = [this](const SdkValues& values) -> SdkValue {
    // Looked up before LogIn, which adds the account: the first call returns an empty string
    // though it logs in, a later one the member id.
    const bool isKnown = members_.contains("GUEST:");
    LogIn("loginByGamePlayIdGuestCache", At(values, 0), "GUEST:");
    return isKnown ? std::to_string(members_["GUEST:"]) : std::string();
  };
  // The account's key is "provider:account". ConflictCheck has to build it the same way to find
  // the member.
  does("LoginByProviderSNS", [this](const SdkValues& values) {
    LogIn("LoginByProviderSNS", At(values, 0), At(values, 1) + ":" + At(values, 2));
  });
  answers("logoutWithGooglePlay", onLogin, [](const SdkValues&) { return Constants::RESPONSE_SUCCESS; });
  does("LogoutByProviderSNS", [](const SdkValues&) {});
  answers("ConflictCheck", onConflict, [this](const SdkValues& values) {
    Json value = Json::NewRecord();
    return Answered(value.Set("conflict", members_.contains(At(values, 1) + ":" + At(values, 2))));
  });
  answers("checkOldMember", onGetMember, [](const SdkValues&) { return Constants::RESPONSE_SUCCESS; });
  does("checkInspection", [](const SdkValues&) {});

  methods["purchase"] = [this](const SdkValues& values) { return Purchase(values); };
  does("finishPurchase", [this](const SdkValues& values) {
    if (unfinished.erase(At(values, 1)) > 0) Keep();
  });
  does("retryUnfinishedPurchase", [this](const SdkValues& values) {
    // With payments open, the end is told twice: to "main" here, then to the key that asked. With
    // none open only the second comes, so the asker still gets an answer. The script affects the
    // second alone.
    TellUnfinished();
    Reply(TakeAnswer("retryUnfinishedPurchase"), At(values, 0), onRetryUnfinishedPurchaseEnd,
          Constants::RESPONSE_SUCCESS);
  });
  does("getPriceLocalization", [this](const SdkValues& values) { GetPrices(At<std::vector<std::string>>(values, 0)); });
  does("registerpromotion", [](const SdkValues&) {});
  does("unregisterpromotion", [](const SdkValues&) {});

  answers("checkPublisherPolicy", onCheckPublisherPolicy, [this](const SdkValues&) {
    Json value = Json::NewRecord();
    return Answered(value.Set("agree", publisherPolicy));
  });
  does("setPublisherPolicy", [this](const SdkValues& values) { publisherPolicy = At<bool>(values, 0); });
  for (const char* method : {"setAdvertisePolicy", "setAdvertisePolicyLocal"})
    does(method, [this](const SdkValues& values) { adTerms = At<bool>(values, 0), adNight = At<bool>(values, 1); });
  tells("isAdvertiseTerm", [this] { return adTerms; });
  tells("isAdvertiseNightTerm", [this] { return adNight; });

  tells("isPushAllow", [this] { return pushAllowed; });
  tells("isLocalPushAllow", [this] { return localPushAllowed; });
  does("setPushAllow", [this](const SdkValues& values) { pushAllowed = At<bool>(values, 0); });
  does("setLocalPushAllow", [this](const SdkValues& values) { localPushAllowed = At<bool>(values, 0); });
  // Reads pushGroup_ when called, so setPushGroup, which stores first, answers with the new group.
  const auto group = [this] {
    Json value = Json::NewRecord();
    return Answered(value.Set("push_group", pushGroup_));
  };
  answers("getPushGroup", onPushGroup, [group](const SdkValues&) { return group(); });
  answers("setPushGroup", onPushGroup, [this, group](const SdkValues& values) {
    pushGroup_ = At(values, 2);
    return group();
  });
  does("registerAlarm", [](const SdkValues& values) {
    Services().notifications->Schedule(At<std::int32_t>(values, 0), At<std::int64_t>(values, 1), At(values, 2));
  });
  does("cancelAlarm", [](const SdkValues& values) { Services().notifications->Cancel(At<std::int32_t>(values, 0)); });

  const auto opens = [this](std::string page) {
    pages.push_back(std::move(page));
    Tell(onViewClose, Constants::RESPONSE_SUCCESS);
  };
  methods["openCustomerCenter"] = [this, opens](const SdkValues& values) -> SdkValue {
    // Anything but Success, even Silent or Held, opens no page: the caller gets false and no
    // onViewClose.
    if (TakeAnswer("openCustomerCenter") != Answer::Success) return false;
    opens("customer centre " + At(values, 0));
    return true;
  };
  does("openTermsAndPolicy", [opens](const SdkValues&) { opens("terms and policy"); });
  does("request", [this](const SdkValues& values) { Request(values); });
  does("logTrackingEvent", [this](const SdkValues& values) { records.emplace_back(At(values, 0), At(values, 1)); });
  does("sendelk", [this](const SdkValues& values) { records.emplace_back(At(values, 0), At(values, 1)); });
  does("sendDownloadLog", [this](const SdkValues& values) { records.emplace_back("download", At(values, 4)); });
  tells("getAdvertisingID", [] { return std::string("00000000-sample-advertising-id"); });
  tells("checkNetworkStatus", [] { return std::int32_t(1); });
  methods["hasPermission"] = [this](const SdkValues& values) { return permissions.contains(At(values, 0)); };
  answers("grantPermissions", onGrantPermissions, [this](const SdkValues& values) {
    const std::string names = At(values, 1);
    for (std::size_t from = 0; from < names.size();) {
      // At the last name find returns npos, which min turns into the end of the text. "a:b" grants
      // "a" and "b"; an empty text grants nothing.
      const std::size_t end = std::min(names.find(':', from), names.size());
      permissions.insert(names.substr(from, end - from));
      from = end + 1;
    }
    return Constants::RESPONSE_SUCCESS;
  });
}

void SdkDevice::LogIn(std::string_view method, const std::string& key, const std::string& account) {
  const Answer answer = TakeAnswer(method);
  // The size is read before the insertion: the first account gets 9000000001, the second
  // 9000000002. A known account keeps its number, as try_emplace doesn't overwrite.
  const std::int64_t id = members_.try_emplace(account, 9'000'000'001 + std::int64_t(members_.size())).first->second;
  Json member = Json::NewRecord(), value = Json::NewRecord();
  member.Set("member_id", id).Set("reg_nation", country);
  value.Set("member", member).Set("access_token", "sample-access-token-" + std::to_string(id));
  Reply(answer, key, onLogin, Answered(value));
  // A Silent or Held login counts as done, so the open payments are told even then.
  if (answer != Answer::Refused && answer != Answer::Cancelled &&
      properties[Constants::Properties::USE_RETRY_UNFINISHED_PURCHASE_ONLOGIN].Flag())
    TellUnfinished();
}

void SdkDevice::TellUnfinished() {
  // With nothing open, not even a start and an end are told.
  if (unfinished.empty()) return;
  Tell(onUnfinishPurchaseCount, std::to_string(unfinished.size()));
  Tell(onRetryUnfinishedPurchaseStart, "");
  for (const auto& [payId, receipt] : unfinished) Tell(onRetryPurchase, Answered(receipt));
  Tell(onRetryUnfinishedPurchaseEnd, "");
}

/// "purchase"(product), (product, first), (product, payload) or (product, first, payload, ci, date of the ci)
SdkValue SdkDevice::Purchase(const SdkValues& values) {
  // Returns true however it ends; the outcome comes by callback, under "main", as the arguments
  // hold no key.
  const Answer answer = TakeAnswer("purchase");
  if (answer == Answer::Refused) {
    Tell(onPurchaseFail, marketFail);
  } else if (answer == Answer::Cancelled) {
    Tell(onPurchaseFail, Constants::RESPONSE_USER_CANCEL);
  } else {
    // Seconds of the clock, or one more than the last number if that is greater. Two payments in
    // second 500 get 500 and 501; if the clock is then set back to 400, the next gets 502.
    lastPayment_ = std::max(lastPayment_ + 1,
                            static_cast<std::int64_t>(Clock::UtcSeconds()));  // no number comes twice, on any device
    const std::string number = std::to_string(lastPayment_);
    Json receipt = Json::NewRecord();
    receipt.Set("pay_id", "PAY" + number).Set("purchase_id", "PURCHASE" + number).Set("order_id", "ORDER" + number);
    receipt.Set("transaction_id", "TRANSACTION" + number).Set("purchase_token", "sample-purchase-token-" + number);
    receipt.Set("store_product_id", At(values, 0)).Set("store_product_type", "consumable");
    receipt.Set("developer_payload", "sample-developer-payload-" + number);
    // Of two arguments the second is taken, and one that isn't a string reads as empty. Otherwise
    // it is the third, which is empty too when only the product was given.
    receipt.Set("user_payload", At(values, values.size() == 2 ? 1 : 2)).Set("is_already_purchased", false);
    receipt.Set("purchased_time", Clock::UtcMilliseconds() / 1000);
    // Stored and written before any answer goes out. A purchase that is Silent, Held or CutOff is
    // therefore paid, and can be told again until finishPurchase removes it.
    unfinished["PAY" + number] = receipt;
    if (!Keep()) {  // it would be forgotten: nothing is paid
      unfinished.erase("PAY" + number);
      Tell(onPurchaseFail, marketFail);
      return true;
    }
    Reply(answer, "main", onPurchase, Answered(receipt));
  }
  return true;
}

void SdkDevice::GetPrices(const std::vector<std::string>& products) {
  struct Money {
    const char *region, *code;
    std::int64_t won;  // what the products are listed in
  };
  constexpr Money currencies[] = {{"jp", "JPY", 10}, {"tw", "TWD", 40}, {"kr", "KRW", 1}};
  // A currency that was set wins over the region and takes the listed numbers at a rate of 1. A
  // region that isn't in the table gets KRW.
  Money money{"", currency.empty() ? "KRW" : currency.c_str(), 1};
  for (const Money& one : currencies)
    if (currency.empty() && UtilFunction::Region_Server() == one.region) money = one;
  Json price = Json::NewRecord(), value = Json::NewRecord();
  for (const std::string& product : products) {
    const auto own = prices.find(product);
    const std::int64_t listed = listPriceOf ? listPriceOf(product) : 0;
    // Text in millionths. The division comes first and drops the remainder, which leaves whole
    // units: 1100 listed is 27 TWD, sent as "27000000". A price from `prices` is in millionths
    // already. Without a price list a product counts as 1200.
    price.Set(product, std::to_string(own != prices.end() ? own->second
                                                          : (listed > 0 ? listed : 1'200) / money.won * 1'000'000));
  }
  value.Set("price_currency_code", money.code).Set("price", price);
  Reply(TakeAnswer("getPriceLocalization"), "main", onPriceLocalization, Answered(value));
}

/// "request"(path, parameters, method, with the access token, extra information, key)
void SdkDevice::Request(const SdkValues& values) {
  const std::string path = At(values, 0);
  const bool isKnown = path == "/geoip/country/code/info";
  Json answer = Json::NewRecord();
  answer.Set("value", country).Set("response_code", 0).Set("path", path);
  // An unknown path is refused without asking the script, so an answer set by Next waits for a
  // call with the known path.
  Reply(isKnown ? TakeAnswer("request") : Answer::Refused, At(values, 5), onRequest, answer.Write());
}
