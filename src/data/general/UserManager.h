#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"
#include "engine/objects/Component.h"

/// How far the loading of a player's data over the web is. Made when missing.
class UserManager : public Component {
 public:
  static UserManager* Instance();  // uncalled

  enum class enumLoadStep : std::int32_t {
    LoadData_Start,
    LoadData_Step1,
    LoadData_End,
    SaveData_Start,
    SaveData_Step1
  };
  enum class enumRequestType : std::int32_t {
    Account,
    UserInfo,
    StatusData,
    MailBoxData,
    OfflineData,
    SupportTime,
    LogData
  };
  struct stLoadRequest_Base {
    enumLoadStep nLoad_Step = enumLoadStep::LoadData_Start;
    std::int32_t requestType = -1;
    std::function<Json()> funcSaveUserData;
  };
  bool IsStartLoading = false, IsWebLoading = false;
  std::int32_t stepWebLoading = 0;
  std::vector<stLoadRequest_Base> listLoadRequest;

  void Start_LoadData();  // uncalled
  /// Of the text's own bytes, or of UTF-16.
  static std::string Base64Encoding(std::string_view text, bool asUtf16 = false);  // uncalled
  static std::string Base64Decoding(std::string_view text, bool asUtf16 = false);  // uncalled

  void OnCreate() override;
  void OnDestroy() override;

 private:
  std::int64_t saveGamePlayTime = 0;  // UTC seconds of its making
};
