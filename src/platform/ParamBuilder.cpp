#include "platform/ParamBuilder.h"

#include "platform/Params.h"

OrderedMap<std::string, std::string> ParamBuilder::Build() const {
  VPParams params = params_;
  if (!params.deviceCd) params.deviceCd = Constants::DeviceCd::IPHONE;
  if (!params.locale) params.locale = Constants::Locale::KR;
  OrderedMap<std::string, std::string> map;
  if (!appId_.empty()) map.Set(Constants::Params::APP_ID, appId_);
  for (const auto& [key, text] : params.ToDictionary()) map.Set(key, text);
  return map;
}
