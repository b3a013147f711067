/*
 * Fills and shows one shared frame for the notices of the start. An opener calls ClearNotice,
 * which resets flags, labels and visibility, then wires its buttons through OnNoticeButton and
 * writes its lines with ShowNoticeText. The frame then appears through
 * checkIntroTime_OpenPopupNotice, which waits for the intro's pictures; OpenPopup_MsgYesNo shows
 * it at once instead. isNoticeLast_ records whether OK ends the game, and AnswerNotice relies on
 * it. BindNotice has to run before the openers, since it finds the widgets they write to.
 */
#include <algorithm>

#include "boot/loading/GameLoadingUI.h"
#include "boot/title/KxGameIntro.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserVersion.h"
#include "core/time/ServerTime.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/Parcelwright.h"
#include "engine/device/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"

using namespace UtilFunction;

// The one frame in which the start says and asks everything but the region.

namespace {
std::string Message(std::string_view key, const std::vector<FormatArg>& args = {}) {
  return MessageData_StringSystem::GetSystemMsg(key, args);
}
/// The message, or what to say without the table.
std::string MessageOr(const char* key, const char* otherwise) {
  const std::string text = Message(key);
  // A text equal to its key counts as not found, just like an empty one.
  return text.empty() || text == key ? otherwise : text;
}
std::string SizeText(std::uint64_t bytes) {
  return Format("[{0}]", GetMemorySize(static_cast<std::int64_t>(bytes), true));
}
}  // namespace

void KxGameIntro::BindNotice() {
  Object& frame = *popupNoticeFrame;
  popupTitleText = frame.Find<Text>("TitleText");
  popupTextContent1 = frame.Find<Text>("TextContent1");
  popupTextContent2 = frame.Find<Text>("TextContent2");
  popupTextContent3 = frame.Find<Text>("TextContent3");
  popupVoicePanel = frame.Find("VoicePanel");
  popupYesButton = frame.Find<Button>("YesButton");
  popupNoButton = frame.Find<Button>("NoButton");
  popupOkButton = frame.Find<Button>("OkButton");
  popupStoreButton = frame.Find<Button>("StoreButton");
  // The debug button is sought beside the frame, in its parent, and only if the scene hasn't set
  // it. When it is found there, hiding the frame doesn't hide it, so the handlers in
  // OpenPopup_CheckServer switch it off separately.
  if (!popupDebugButton && frame.Parent()) popupDebugButton = frame.Parent()->Find<Button>("DebugButton");

  ClearNotice({});
  // ClearNotice has just hidden the debug button, so it can be shown only after that call. It has
  // no handler until OpenPopup_CheckServer wires it.
  if (IsDebugTime && popupDebugButton) {
    SetUI_ActiveSelf(popupDebugButton, true);
    popupDebugButton->onClick.RemoveAll();
  }
}

/// Ready for the next notice, which has only these buttons. The choice of a region may have changed the language.
void KxGameIntro::ClearNotice(const std::vector<Button*>& buttons) {
  // An opener whose OK ends the game must set isNoticeLast_ after this call, or it is lost here.
  isNoticeLast_ = isNoticeQuestion_ = false;
  SetUI_Text(popupTitleText, Message("System_Popup_Text_1"));
  SetUI_ButtonText(popupOkButton, Message("System_Popup_Text_2"));
  SetUI_ButtonText(popupYesButton, Message("System_Popup_Text_2"));
  SetUI_ButtonText(popupNoButton, Message("System_Popup_Text_3"));
  SetUI_ButtonText(popupStoreButton, Message("System_Popup_Text_4", {UserVersion_jp::bundleVersion}));
  // The first line isn't hidden because each opener writes it. The other two stay away until
  // ShowNoticeText turns them on.
  SetUI_ActiveSelf(popupTextContent2, false);
  SetUI_ActiveSelf(popupTextContent3, false);
  SetUI_ActiveSelf(popupVoicePanel, false);
  // Only the visibility changes. Old click handlers stay on the buttons until OnNoticeButton
  // replaces them, so an opener has to wire each button it lists.
  for (Button* button :
       {popupYesButton.Get(), popupNoButton.Get(), popupOkButton.Get(), popupStoreButton.Get(), popupDebugButton.Get()})
    SetUI_ActiveSelf(button, std::ranges::find(buttons, button) != buttons.end());
}

// Any number other than 1 or 2 lands on the third line.
void KxGameIntro::ShowNoticeText(int number, const std::string& text) {
  Text* const shown = number == 1   ? popupTextContent1.Get()
                      : number == 2 ? popupTextContent2.Get()
                                    : popupTextContent3.Get();
  SetUI_Text(shown, text);
  SetUI_ActiveSelf(shown, true);
}

/// In place of what the notice before had wired to it.
void KxGameIntro::OnNoticeButton(Button* button, std::function<void()> call) {
  if (!button) return;
  button->onClick.RemoveAll();
  button->onClick.Add(this, std::move(call));
}

/// No notice breaks into the pictures of the intro.
Routine KxGameIntro::checkIntroTime_OpenPopupNotice() {
  // The opener has already returned while this waits, and AnswerNotice finds nothing to answer
  // until the frame is active. If another notice is opened during the wait, both routines show the
  // same frame with the later contents.
  co_await Until([this] { return !IsHeld(); });
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();
  SetUI_ActiveSelf(popupNoticeFrame, true);
}

void KxGameIntro::EndWith(const std::string& message) {
  ClearNotice({popupOkButton});
  isNoticeLast_ = true;
  OnNoticeButton(popupOkButton, [this] { OnButton_Exit(); });
  ShowNoticeText(1, message);
  Start(checkIntroTime_OpenPopupNotice());
}

// The front of checkVersion picks both text and button: with "CheckServer" or "Download" the
// network is blamed and OK just quits, with anything else OK goes by way of the store's page.
void KxGameIntro::OpenPopup_Upgrade(const std::string& checkVersion) {
  SetUI_ActiveSelf(popupNoticeFrame, false);
  ClearNotice({popupOkButton});
  isNoticeLast_ = true;
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();
  const bool isDelay = checkVersion.starts_with("CheckServer") || checkVersion.starts_with("Download");
  std::string text = isDelay
                         ? MessageOr("System_Network_Delay", "Network connection is unstable.\nPlease try again later.")
                         : MessageOr("System_Update_Game", "Please download the newest version from the store.");
  // Replaces the text alone; what OK does still follows isDelay.
  if (checkVersion.starts_with(Parcelwright::storageFault))
    text = MessageOr("System_Storage_Fault", "The data can't be saved.\nThe storage is full or can't be written to.");
  // Only the first word is shown, so "Download 404" adds "[Download]". Without a space find gives
  // npos, and substr then keeps the whole string.
  if (!checkVersion.empty()) text = Format("{0} [{1}]", text, checkVersion.substr(0, checkVersion.find(' ')));
  OnNoticeButton(popupOkButton, [this, isDelay] { isDelay ? OnButton_Exit() : OnUpgradeButton_OK(); });
  ShowNoticeText(1, text);
  Start(checkIntroTime_OpenPopupNotice());
}

// Status 0 lets OK go on through finished, a status above 0 makes OK end the game. The status
// given may be changed on the way: a build above the allowed range turns it into 2, a maintenance
// that is still ahead turns 1 into 0.
std::int8_t KxGameIntro::OpenPopup_CheckServer(std::int8_t serverStatus, const DateTime& checktimeFrom,
                                               const DateTime& checktimeTo, GameServerFinisehdDelegate finished,
                                               const KxGameServer_Info::GameServerDataStatus& dataStatus) {
  const std::int32_t build = UserVersion_jp::buildCount;
  const std::vector<FormatArg> times = {checktimeFrom, checktimeTo};
  SetUI_ActiveSelf(popupNoticeFrame, false);
  ClearNotice({popupOkButton});
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();

  std::string message1, message2;
  // A range whose maximum lies below its minimum is ignored. With 10 to 20 allowed, build 21 is
  // treated as under maintenance. The shared retServerStatus is set too, because that is what this
  // method returns at the end.
  if (dataStatus.minVersion <= dataStatus.maxVersion && dataStatus.maxVersion < build) {
    serverStatus = retServerStatus = 2;
    message1 = Message("System_maintenance", times);
    message2 = Message("System_maintenance_time", times);
  }
  if (serverStatus == 1) {
    message1 = Message("System_maintenance", times);
    message2 = Message("System_maintenance_time", times);
    Indicator_StepText("System_Client_Status_Text_5", "-5");
    const std::int64_t now = GetNetworkTime().seconds;
    Indicator_StepText("System_Client_Status_Text_5", "-6");
    // Past the window there is nothing to tell. The frame was hidden above and no routine has been
    // started to show it, so the caller simply goes on. The last second of the window still counts
    // as maintenance.
    if (now > checktimeTo.seconds) return 0;
    if (now < checktimeFrom.seconds) {
      // An advance notice needs a noticeTime of at least 1 and a beginning no further off than
      // that. With noticeTime 3600, a maintenance 1800 seconds away is announced and one 7200
      // seconds away is not.
      if (dataStatus.noticeTime < 1 || checktimeFrom.seconds - now > dataStatus.noticeTime) return 0;
      message1 = Message("System_maintenance_notice", times);
      // From here on it is only information, so OK must go on instead of quitting. message2 keeps
      // the times set above.
      serverStatus = 0;
    }
  } else if (serverStatus == 9 && !dataStatus.noticeString.empty()) {
    // For status 9 noticeString is the key of a message; above 9 it is the text itself, with the
    // two times as its arguments {0} and {1}.
    message1 = Message(dataStatus.noticeString, times);
  } else if (serverStatus > 9) {
    message1 = Format(dataStatus.noticeString, std::span<const FormatArg>(times));
  }
  // Catches what no branch has worded, such as status 3, or status 9 without a noticeString.
  // Status 3 with the string "x" reads "Please try again later. [3, x]".
  if (message1.empty()) message1 = Format("Please try again later. [{0}, {1}]", serverStatus, dataStatus.noticeString);
  LogWarning(
      Format("*** Warning KxGameServer_Info::OpenPopup_CheckServer(), serverStatus={0}, strMsg1={1}, strMsg2={2}, "
             "checktimeFrom={3}, checktimeTo={4}",
             serverStatus, message1, message2, checktimeFrom, checktimeTo));

  // The store is offered only to a build below the minimum, and not with an advance notice, whose
  // status is 0 by now. A build above the maximum can't get here with this button either, as it is
  // then above the minimum too.
  const bool isStoreButton =
      build < dataStatus.minVersion && !dataStatus.checkVersion.empty() && popupStoreButton && serverStatus > 0;
  isNoticeLast_ = isStoreButton || serverStatus > 0;
  if (isStoreButton) {
    // ClearNotice labelled the button with the running version; here it has to name the one to
    // get.
    SetUI_ButtonText(popupStoreButton, Message("System_Popup_Text_4", {dataStatus.checkVersion}));
    SetUI_ActiveSelf(popupStoreButton, true);
    OnNoticeButton(popupStoreButton, [this] { OnUpgradeButton_OK(); });
  }
  // Status and isLast are copied into the handler, since the next ClearNotice resets
  // isNoticeLast_. The frame is hidden before finished is called, so that a notice opened from
  // there isn't closed again.
  OnNoticeButton(popupOkButton, [this, serverStatus, finished, isLast = isNoticeLast_] {
    SetUI_ActiveSelf(popupNoticeFrame, false);
    SetUI_ActiveSelf(popupDebugButton, false);
    Trace("{0}::OpenPopup_CheckServer() OkButton, serverStatus={1}", object->Name(), serverStatus);
    isLast ? OnButton_Exit() : finished(serverStatus);
  });
  if (!isStoreButton && popupDebugButton) {  // testers pass; the login asks the server who they are
    SetUI_ActiveSelf(popupDebugButton, true);
    OnNoticeButton(popupDebugButton, [this, serverStatus, finished] {
      SetUI_ActiveSelf(popupNoticeFrame, false);
      SetUI_ActiveSelf(popupDebugButton, false);
      Trace("{0}::OpenPopup_CheckServer() DebugButton, serverStatus={1}", object->Name(), serverStatus);
      Device::SetClipboard(Format("v{0}_b{1}_{2}", UserVersion_jp::bundleVersion, strBuildCount(), Device::Id()));
      finished(serverStatus);
    });
  }
  ShowNoticeText(1, message1);
  if (!message2.empty()) ShowNoticeText(2, message2);
  Start(checkIntroTime_OpenPopupNotice());
  Indicator_StepText("System_Client_Status_Text_5", "-8");
  // This is the shared status, not the local one, which an advance notice has set to 0. A 0 here
  // tells the caller to go on without waiting for a button.
  return retServerStatus;
}

// The call gets the chosen voice's position in listDownloadVoice and its region, or -1 and an
// empty region when no tab is selected.
void KxGameIntro::OpenPopup_BundlesNotice(std::uint32_t newDownloadTotal,
                                          const std::vector<CheckBundle>& listDownloadVoice,
                                          const std::string& strVoicePack, IntroCalls::Choice call) {
  ClearNotice({popupOkButton});
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();
  selectTab_VoicePack = nullptr;
  OnNoticeButton(popupOkButton, [this, call = std::move(call)] {
    SetUI_ActiveSelf(popupNoticeFrame, false);
    // The selection is read at the click, so toggles changed while the notice stands still count.
    const tabMenu* chosen = selectTab_VoicePack;
    const int position = chosen ? chosen->tabFindNo : -1;
    const std::string region = chosen ? chosen->regionServer : "";
    Trace("{0}::OpenPopup_BundlesNotice() OkButton, tabFindNo={1}, regionServer={2}", object->Name(), position, region);
    call(position, region);
  });
  // With no voices listed or no panel, DrawVoicePacks isn't run, the panel stays hidden and no tab
  // is selected.
  const bool isVoiceUpdate = !listDownloadVoice.empty() && popupVoicePanel &&
                             DrawVoicePacks(newDownloadTotal, listDownloadVoice, strVoicePack);
  std::vector<Text*> sizes;  // each beside its choice
  for (std::size_t i = 0; popupVoicePanel && i < listTabMenuVoicePack.size(); ++i)
    sizes.push_back(popupVoicePanel->Find<Text>(Format("ToggleSize{0}", i)));
  // all_of starts with the first entry itself, so a missing first text ends the test before
  // front() is dereferenced. The texts are compared, not the bytes: sizes that read alike count as
  // equal.
  const auto isLikeFirst = [&](const Text* size) { return size && size->GetText() == sizes.front()->GetText(); };
  if (!isVoiceUpdate || std::ranges::all_of(sizes, isLikeFirst)) {  // then it is told once
    if (newDownloadTotal > 0) ShowNoticeText(2, SizeText(newDownloadTotal));
    for (Text* size : sizes) SetUI_ActiveSelf(size, false);
  }
  ShowNoticeText(1, Message(newDownloadTotal > 0 ? "System_Download_File_1" : "System_Download_File_3"));
  if (isVoiceUpdate || newDownloadTotal > 0) ShowNoticeText(3, Message("System_Download_File_2"));
  Start(checkIntroTime_OpenPopupNotice());
}

/// True when one of the voices would be downloaded.
bool KxGameIntro::DrawVoicePacks(std::uint32_t newDownloadTotal, const std::vector<CheckBundle>& listDownloadVoice,
                                 const std::string& strVoicePack) {
  SetUI_ActiveSelf(popupVoicePanel, true);
  bool isVoiceUpdate = false;
  tabMenu* chosen = nullptr;
  for (std::size_t i = 0; i < listTabMenuVoicePack.size(); ++i) {
    tabMenu& tab = listTabMenuVoicePack[i];
    const auto found = std::ranges::find_if(listDownloadVoice, [&](const CheckBundle& bundle) {
      return bundle.bundleName.ends_with("_" + tab.regionServer);
    });
    const bool isFound = found != listDownloadVoice.end();
    // This position is what the call of OpenPopup_BundlesNotice receives. A tab without a matching
    // bundle can still be chosen and then reports -1 with its region.
    tab.tabFindNo = isFound ? static_cast<std::int32_t>(found - listDownloadVoice.begin()) : -1;
    if (tab.tabButton) {
      // The notice may be drawn more than once, and without this the handlers would pile up.
      tab.tabButton->onChanged.RemoveAll();
      tab.tabButton->onChanged.Add(
          this, [this, i](bool isOn) { OnTabValueChanged_VoicePack(listTabMenuVoicePack[i], isOn); });
    }
    // While other content is to be downloaded, the first tab stands for that content without a
    // voice. With 50 MB of content and a 30 MB voice due on the second tab, the first shows 50 and
    // the second 80. With no content the first tab is a voice like the rest.
    const bool isContentOnly = i == 0 && newDownloadTotal > 0;
    const std::uint32_t extra = !isContentOnly && isFound && found->isUpdateData ? found->size : 0;
    // Added in 64 bits, because two 32-bit sizes can exceed the range: 3,000,000,000 +
    // 2,000,000,000 would wrap.
    const std::uint64_t size = std::uint64_t(newDownloadTotal) + extra;
    SetUI_Text(popupVoicePanel->Find<Text>(Format("ToggleLabel{0}", i)),
               Message(isContentOnly ? "System_VoicePack_download" : "System_VoicePack_" + tab.regionServer));
    Text* sizeText = popupVoicePanel->Find<Text>(Format("ToggleSize{0}", i));
    SetUI_ActiveSelf(sizeText, size > 0);
    if (size > 0) SetUI_Text(sizeText, SizeText(size));
    isVoiceUpdate = isVoiceUpdate || extra > 0;
    if (tab.regionServer == strVoicePack) chosen = &tab;
  }
  // A stored voice that matches no tab falls back to the last one.
  if (!chosen && !listTabMenuVoicePack.empty()) chosen = &listTabMenuVoicePack.back();
  // Set directly, not left to SetOn, because the toggle's handler does nothing while isFindObjects
  // is false. The pointer goes into listTabMenuVoicePack, which therefore must not be resized
  // while the notice stands.
  selectTab_VoicePack = chosen;
  if (chosen && chosen->tabButton) chosen->tabButton->SetOn(true);
  return isVoiceUpdate;
}

void KxGameIntro::OnTabValueChanged_VoicePack(tabMenu& tab, bool isOn) {
  // The toggle that goes off reports too; acting on it could overwrite the new selection with the
  // old tab.
  if (!isFindObjects || !isOn) return;
  selectTab_VoicePack = &tab;
  Trace("{0}::OnTabValueChanged_VoicePack(), tabFindNo={1}, regionServer={2}", object->Name(), tab.tabFindNo,
        tab.regionServer);
}

void KxGameIntro::OpenPopup_MsgYesNo(const std::string& strMsg1, std::function<void()> callYes) {
  ClearNotice({popupYesButton, popupNoButton});
  isNoticeQuestion_ = true;
  if (_gameloadingUI) _gameloadingUI->ShowHiddenUIobj();
  ShowNoticeText(1, strMsg1);
  SetUI_ActiveSelf(popupNoticeFrame, true);
  OnNoticeButton(popupYesButton, [this, callYes = std::move(callYes)] {
    Trace("{0}::OpenPopup_MsgYesNo() YesButton", object->Name());
    // Hidden before callYes, which may open a notice in this same frame.
    SetUI_ActiveSelf(popupNoticeFrame, false);
    callYes();
  });
  OnNoticeButton(popupNoButton, [this] {
    Trace("{0}::OpenPopup_MsgYesNo() NoButton", object->Name());
    SetUI_ActiveSelf(popupNoticeFrame, false);
  });
}

/// A desktop window may never be paused and resumed: the game ends at once, whether the store's page opened or not.
void KxGameIntro::OnUpgradeButton_OK() {
  const std::string link = Region_UpgradeUrl();
  Trace("{0}::OnUpgradeButton_OK(), isShuttingDown={1}, UpgradeUrl={2}", object->Name(), isShuttingDown(), link);
  SetUI_ActiveSelf(popupNoticeFrame, false);
  // The warning is only for a page that was tried and refused; an empty link or a shutdown in
  // progress skips both.
  if (!link.empty() && !isShuttingDown() && !Device::OpenBrowser(link))
    LogWarning("*** Warning KxGameIntro::OnUpgradeButton_OK(), not a store's address: " + link);
  AppQuit();
}

void KxGameIntro::OnButton_Exit() {
  Trace("{0}::OnButton_Exit(), isShuttingDown={1}", object->Name(), isShuttingDown());
  SetUI_ActiveSelf(popupNoticeFrame, false);
  AppQuit();
}

// An empty answer means that no notice was showing or that a button has been pressed. A notice
// that ends the game is left unpressed and its first line returned.
std::string KxGameIntro::AnswerNotice() {
  if (!GetUI_ActiveInHierarchy(popupNoticeFrame)) return {};
  if (isNoticeLast_) return popupTextContent1 ? popupTextContent1->GetText() : "the start has ended";
  // A yes-no question shows no OK button, so it is answered with No, which only closes the frame.
  Button* const answer = GetUI_ActiveSelf(popupOkButton) ? popupOkButton : popupNoButton;
  if (answer) answer->onClick();
  return {};
}
