#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/resources/Parcelwright.h"

/// A bundle of the game, as the download sees it.
struct CheckBundle : VersionBundleData {
  bool isUpdateData = false;  // new or changed: it will really be downloaded
  bool isVoiceData = false;
  std::int32_t seqNum = 0;  // its place in the scene's list
};

/// What the download asks of the boot scene that it runs beside; that scene fills these. Where it is missing, as in
/// tests and when the download's scene is opened alone, nobody is asked and the download goes on.
struct IntroCalls {
  /// Asks the servers whether they are open. Without a server list the download goes on at once.
  std::function<void(std::function<void(std::int8_t status)> finished, std::function<void(const std::string&)> error)>
      CheckGameServer = [](const std::function<void(std::int8_t)>& finished,
                           const std::function<void(const std::string&)>&) { finished(0); };
  /// `call` gets the position of the chosen voice pack, -1 for none, and its region.
  using Choice = std::function<void(int position, const std::string& region)>;
  std::function<void(std::uint32_t newDownloadTotal, const std::vector<CheckBundle>& listDownloadVoice,
                     const std::string& strVoicePack, const Choice& call)>
      OpenPopup_BundlesNotice = [](std::uint32_t, const std::vector<CheckBundle>&, const std::string& region,
                                   const Choice& call) { call(-1, region); };
  std::function<void(const std::string& question, std::function<void()> callYes)> OpenPopup_MsgYesNo =
      [](const std::string&, const std::function<void()>&) {};
  std::function<void()> ClosePopup_MsgYesNo = [] {};  // any other notice stays
  /// From 0: of the opening; -1: of the intro; -9: the main one, with tips.
  std::function<void(std::int32_t number)> SoundMusicPlay = [](std::int32_t) {};
  std::function<int()> CountOpeningMusic = [] { return 0; };
};
IntroCalls& Intro();
