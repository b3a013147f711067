#pragma once

#include <utility>

#include "platform/VPParams.h"

/// Fills VPParams in one expression: ParamBuilder(token).MemberId("12").Build(). Device and locale are always told.
/// All of it is uncalled but by its tests.
class ParamBuilder {
 public:
  explicit ParamBuilder(std::string accessToken = {}) { AccessToken(std::move(accessToken)); }
  ParamBuilder(std::string appId, std::string appKey, std::string appSecret) {
    AppId(std::move(appId)).AppKey(std::move(appKey)).AppSecret(std::move(appSecret));
  }

  ParamBuilder& AppId(std::string value) { return Set(appId_, std::move(value)); }
  ParamBuilder& AppKey(std::string value) { return Set(params_.appKey, std::move(value)); }
  ParamBuilder& AppSecret(std::string value) { return Set(params_.appSecret, std::move(value)); }
  ParamBuilder& AppVersion(std::string value) { return Set(params_.appVersion, std::move(value)); }
  ParamBuilder& Udid(std::string value) { return Set(params_.udid, std::move(value)); }
  ParamBuilder& AccessToken(std::string value) { return Set(params_.accessToken, std::move(value)); }
  ParamBuilder& Email(std::string value) { return Set(params_.email, std::move(value)); }
  ParamBuilder& Password(std::string value) { return Set(params_.password, std::move(value)); }
  ParamBuilder& OsVersion(std::string value) { return Set(params_.osVersion, std::move(value)); }
  ParamBuilder& DeviceCd(Constants::DeviceCd value) { return Set(params_.deviceCd, value); }
  ParamBuilder& Locale(Constants::Locale value) { return Set(params_.locale, value); }
  ParamBuilder& Jailbreak(bool value) { return Set(params_.jailbreak, value); }
  ParamBuilder& ExtraInfo(std::string value) { return Set(params_.extraInfo, std::move(value)); }
  ParamBuilder& DeviceToken(std::string value) { return Set(params_.deviceToken, std::move(value)); }
  ParamBuilder& InappId(std::string value) { return Set(params_.inappId, std::move(value)); }
  ParamBuilder& CheckFirst(bool value) { return Set(params_.checkFirst, value); }
  ParamBuilder& Receipt(std::string value) { return Set(params_.receipt, std::move(value)); }
  ParamBuilder& ProductId(std::string value) { return Set(params_.productId, std::move(value)); }
  ParamBuilder& PayId(std::string value) { return Set(params_.payId, std::move(value)); }
  ParamBuilder& ExternAccessToken(std::string value) { return Set(params_.externAccessToken, std::move(value)); }
  ParamBuilder& MemberId(std::string value) { return Set(params_.memberId, std::move(value)); }
  ParamBuilder& MemberIds(std::string value) { return Set(params_.memberIds, std::move(value)); }
  ParamBuilder& Member_Ids(std::string value) { return Set(params_.member_ids, std::move(value)); }
  ParamBuilder& Allow(bool value) { return Set(params_.allow, value); }
  ParamBuilder& Message(std::string value) { return Set(params_.message, std::move(value)); }
  ParamBuilder& Nickname(std::string value) { return Set(params_.nickname, std::move(value)); }
  ParamBuilder& ProfileImgUrl(std::string value) { return Set(params_.profileImgUrl, std::move(value)); }
  ParamBuilder& PhoneNumber(std::string value) { return Set(params_.phoneNumber, std::move(value)); }
  ParamBuilder& Code(std::string value) { return Set(params_.code, std::move(value)); }
  ParamBuilder& Use(bool value) { return Set(params_.use, value); }
  ParamBuilder& AppFriendOnly(bool value) { return Set(params_.appFriendOnly, value); }
  ParamBuilder& VPFriendOnly(bool value) { return Set(params_.vpFriendOnly, value); }
  ParamBuilder& Score(std::int64_t value) { return Set(params_.score, value); }
  ParamBuilder& Start(std::int32_t value) { return Set(params_.start, value); }
  ParamBuilder& Size(std::int32_t value) { return Set(params_.size, value); }
  ParamBuilder& NewFriend(bool value) { return Set(params_.newFriend, value); }
  ParamBuilder& Provider(Constants::ServiceProvider value) { return Set(params_.provider, value); }
  ParamBuilder& ProviderClientId(std::string value) { return Set(params_.providerClientId, std::move(value)); }
  ParamBuilder& ProviderUserSrl(std::string value) { return Set(params_.providerUserSrl, std::move(value)); }
  ParamBuilder& ProviderAccessToken(std::string value) { return Set(params_.providerAccessToken, std::move(value)); }
  ParamBuilder& ProviderRefershToken(std::string value) { return Set(params_.providerRefreshToken, std::move(value)); }
  ParamBuilder& Ci(std::string value) { return Set(params_.ci, std::move(value)); }
  ParamBuilder& CiIssueDate(std::string value) { return Set(params_.ciIssueDate, std::move(value)); }
  ParamBuilder& Ad(bool value) { return Set(params_.ad, value); }
  ParamBuilder& AdNight(bool value) { return Set(params_.adNight, value); }
  ParamBuilder& MemberCi(std::string value) { return Set(params_.memberCi, std::move(value)); }
  ParamBuilder& ChosenMemberId(std::int64_t value) { return Set(params_.chosenMemberId, value); }
  ParamBuilder& MobSvc(bool value) { return Set(params_.mobSvc, value); }
  ParamBuilder& Privacy(bool value) { return Set(params_.privacy, value); }
  ParamBuilder& Offline(std::string value) { return Set(params_.offline, std::move(value)); }
  ParamBuilder& IsForce(bool value) { return Set(params_.isForce, value); }
  ParamBuilder& Gender(std::string value) { return Set(params_.gender, std::move(value)); }
  ParamBuilder& DistrictSrl(std::int64_t value) { return Set(params_.districtSrl, value); }
  ParamBuilder& CountrySrl(std::int64_t value) { return Set(params_.countrySrl, value); }
  ParamBuilder& Depth(std::int32_t value) { return Set(params_.depth, value); }
  ParamBuilder& ItemTitle(std::string value) { return Set(params_.itemTitle, std::move(value)); }

  OrderedMap<std::string, std::string> Build() const;

 private:
  template <class To, class From>
  ParamBuilder& Set(To& field, From value) {
    field = std::move(value);
    return *this;
  }
  std::string appId_;  // a text here
  VPParams params_;
};
