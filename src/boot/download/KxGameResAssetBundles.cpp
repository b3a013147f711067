/*
 * Brings the asset bundles up to date at the start while an opening film may play. Callbacks drive
 * the chain: server check, version list, comparison with the stored table, a notice if needed,
 * then one bundle after another. Each finished bundle that is listed goes into the stored table at
 * once, so a broken-off download doesn't start from nothing. OnFrame draws the progress and raises
 * IsDownloadFinish when both downloads and film are over. A failed check or download opens the
 * upgrade popup and ends the chain there.
 */
#include "boot/download/KxGameResAssetBundles.h"

#include <algorithm>
#include <cmath>

#include "boot/download/KxGameServer_Info.h"
#include "boot/title/KxGameIntro.h"
#include "core/log/ErrorReport.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/GameConfig.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserPrefs.h"
#include "core/settings/UserVersion.h"
#include "data/resources/DownloadProgress.h"
#include "data/resources/MessageData_StringSystem.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/device/DeviceServices.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameResAssetBundles);

using namespace UtilFunction;
using GameUserData::UserPrefs::PreGetString;

bool KxGameResAssetBundles::IsGameAssetBundle = false;
// The flag of the whole step. The instance's own _isDownloadFinish turns true earlier, when the
// bundles are done but the film may still run.
bool KxGameResAssetBundles::IsDownloadFinish = false;

namespace {
constexpr const char* voicePackKey = "Setting_VoicePack_0";

/// Tells the advertisers of a player who has never signed in here.
void SendToAttribution(const char* event, const char* status) {
  if (PlayerPrefManager::Instance()->Setting_LastLoginUSN() == 0)
    Services().attribution->Send(event, {{"Status", status}});
}
}  // namespace

// A static inside the function is built on the first call, so it is ready whatever the order in
// which other files set up their statics.
IntroCalls& Intro() {
  static IntroCalls calls;
  return calls;
}

void KxGameResAssetBundles::BundleDef::Describe(Fields& f) { FIELDS(f, bundleName); }

void KxGameResAssetBundles::Describe(Fields& f) {
  FIELDS(f, LoadingIndicator, NowDataLoading_Text, Indicator_Panel, Indicator_Bar1, Indicator_Bar2, Indicator_Text,
         Indicator_Percent, Indicator_Time, uifx_Opening, skipOpeningButton, m_JapanesePanel, bundleList);
  CALLS(f, OnSkipOpeningButton, OnButton_ChangeSound);
}

void KxGameResAssetBundles::OnFirstFrame() {
  SetUI_Slider(Indicator_Bar1, 0);
  SetUI_Slider(Indicator_Bar2, 0);
  for (Text* text : {Indicator_Text.Get(), Indicator_Percent.Get(), Indicator_Time.Get()}) {
    SetUI_Text(text, "");
    SetUI_ActiveSelf(text, false);
  }
  for (Object* hidden : {LoadingIndicator.Get(), NowDataLoading_Text.Get(), Indicator_Panel.Get()})
    SetUI_ActiveSelf(hidden, false);
  SetUI_ActiveSelf(Indicator_Bar1, false);
  SetUI_ActiveSelf(Indicator_Bar2, false);
  HideOpening();
  if (m_JapanesePanel)
    SetUI_ButtonText(m_JapanesePanel->Find<Button>(),
                     MessageData_StringSystem::GetSystemMsg("System_Intro_Sound_Change"));
  KxGameIntro::Indicator_StepText("System_Client_Status_Text_4", "");

  Parcelwright& bundles = *Ref<Parcelwright>(Parcelwright::Instance());
  if (IsDebugTime && !DebugBundleBase.empty()) bundles.SetBundlesBaseUrlWeb(DebugBundleBase);
  Trace(" ---> DebugLoadTime, name={0}, ServerType={1}, BundlesBasePathType={2}, BundlesBaseUrlVersions={3}, url={4}",
        object->Name(), ServerType(), bundles.BundlesBasePathType(), bundles.BundlesBaseUrlVersions(),
        bundles.BundlesBaseUrlWeb());
  // IsDownloadFinish is static and would otherwise still be true from an earlier instance.
  _isDownloadFinish = IsDownloadFinish = false;
  fDownload_StartTime = 0;
  const Ref<KxGameResAssetBundles> self(this);
  Intro().CheckGameServer(
      [self](std::int8_t status) {
        // Any status leads on to the version list; only a failed check stops here.
        retServerStatus = status;
        self->StartVersion();
      },
      [self](const std::string& error) {
        LogError(Format("*** Error {0}::CheckGameServer(), error={1}", self->object->Name(), error));
        KxGameServer_Info::OpenPopup_Upgrade("CheckServer");
      });
}

// --- Comparison

void KxGameResAssetBundles::StartVersion() {
  const std::string folder = Parcelwright::Instance()->BundlesBaseUrlVersions();
  // A mismatch is only logged, and the download goes on with this folder.
  if (!folder.starts_with(UserVersion::bundleVersion))
    LogWarning(Format("*** Warning, Parcelwright::StartVersion() #1, BundlesBaseUrlVersions={0}, bundleVersion={1}",
                      folder, UserVersion::bundleVersion));
  resultVersion.clear();
  SetUI_Slider(Indicator_Bar1, 0);
  SetUI_Slider(Indicator_Bar2, 0);
  KxGameIntro::Indicator_StepText("System_Client_Status_Text_6", "");
  SetUI_ActiveSelf(LoadingIndicator, true);
  const Ref<KxGameResAssetBundles> self(this);
  Parcelwright::DownloadVersions(
      [self](const std::string& text) {
        // The raw text is kept because EndDownload stores it once all bundles have arrived.
        self->resultVersion = text;
        self->CheckBundles();
      },
      [self, folder](const std::string& error) {
        LogError(
            Format("*** Error KxGameResAssetBundles::StartVersion(), Ver={0}, can't download versions., "
                   "downStartNo={1}, Error -> {2}",
                   folder, self->downStartNo, error));
        // A text beginning with "Download" reaches the popup unchanged; any other error is
        // replaced by the name of the list.
        KxGameServer_Info::OpenPopup_Upgrade(error.starts_with("Download") ? error : "Versions.txt");
      });
}

void KxGameResAssetBundles::CheckBundles() {
  Parcelwright& bundles = *Parcelwright::Instance();
  // Counters and lists start from nothing, so a repeated comparison can't add the same sizes
  // twice.
  IsRegion_VoicePack = isDownloadVoicePack = false;
  downStartNo = newDownloadCount = 0;
  newDownloadTotal = nOldDownloadValue2 = 0;
  bundles.dicNewDownload.Clear();
  listDownloadBundle.clear();
  listDownloadVoice.clear();
  beforeVersionData.Clear();
  _Setting_VoicePack = PreGetString(voicePackKey);
  // In the other modes both lists stay empty, and StartDownload finds nothing to load.
  if (bundles.StatusResBundleType == Parcelwright::WebDown) {
    // The order matters: the table has to be read before names can be struck from it, and both
    // must be done before CheckBundleAt compares against it.
    ReadStoredVersions();
    ForgetOldNames();
    for (std::size_t i = 0; i < bundleList.size(); ++i)
      CheckBundleAt(static_cast<std::int32_t>(i), bundleList[i].bundleName);
  }
  // The notice is needed for bytes to fetch or for a voice pack to choose; without either the
  // chain goes straight on.
  if (newDownloadTotal == 0 && listDownloadVoice.empty()) return StartDownload();
  Intro().OpenPopup_BundlesNotice(newDownloadTotal, listDownloadVoice, _Setting_VoicePack,
                                  [self = Ref<KxGameResAssetBundles>(this)](int position, const std::string& region) {
                                    const std::vector<CheckBundle>& voices = self->listDownloadVoice;
                                    if (!voices.empty()) {
                                      // A position outside the list, such as -1, adds no voice
                                      // pack. The region is kept all the same, and the download
                                      // starts in either case.
                                      if (position >= 0 && position < static_cast<int>(voices.size()))
                                        self->AddDownload(voices[static_cast<std::size_t>(position)]);
                                      self->_Setting_VoicePack = region;
                                    }
                                    self->StartDownload();
                                  });
}

void KxGameResAssetBundles::CheckBundleAt(std::int32_t seqNum, const std::string& name) {
  const VersionBundleData* listed = Parcelwright::BundleVersionData()->Find(name);
  // The scene may list a name that the server's version list doesn't have; such a bundle is left
  // out.
  if (!listed) {
    Trace("*** Warning BundleVersion #1, name={0}, StartDownloadBundle() Skip BundleName={1}", object->Name(), name);
    return;
  }
  const std::string region = Region_Server();
  CheckBundle bundle{*listed};
  bundle.seqNum = seqNum;
  bundle.isVoiceData = name.starts_with("audiovoice01_");
  // Texts come in one bundle per region: for the region "kr", restext_kr stays and restext_en is
  // left out. A plain "restext" has no underscore and passes.
  if (name.starts_with("restext_") && !name.ends_with(region)) return;
  if (bundle.isVoiceData && region == "kr") return;
  const VersionBundleData* stored = beforeVersionData.Find(name);
  // A bundle is due when it is new or when its size or checksum differs. A changed version number
  // alone doesn't count.
  bundle.isUpdateData = !stored || stored->size != listed->size || stored->crc != listed->crc;
  // With the voice pack "jp" stored, audiovoice01_jp is added directly and other voice bundles are
  // dropped. With none stored, each voice bundle goes to the list that the notice offers.
  if (!bundle.isVoiceData || (!_Setting_VoicePack.empty() && name.ends_with(_Setting_VoicePack)))
    AddDownload(bundle);
  else if (_Setting_VoicePack.empty())
    listDownloadVoice.push_back(bundle);
}

void KxGameResAssetBundles::AddDownload(const CheckBundle& bundle) {
  isDownloadVoicePack = isDownloadVoicePack || bundle.isVoiceData;
  // Only changed bundles count towards the total, because the size texts and the overall bar
  // measure what has to be fetched.
  if (bundle.isUpdateData) {
    newDownloadTotal += bundle.size;
    ++newDownloadCount;
    Parcelwright::Instance()->dicNewDownload.Set(bundle.seqNum, bundle.bundleName);
  }
  // Unchanged bundles join the list too, so DownloadBundle goes through them as well.
  listDownloadBundle.push_back(bundle);
}

/// A table that can't be read counts as none: everything is compared anew.
void KxGameResAssetBundles::ReadStoredVersions() {
  const std::string stored = PlayerPrefManager::Instance()->Setting_BundlesDownloadVersionData();
  Json table;
  std::string fault;
  if (!stored.empty() && !Json::Parse(stored, table, &fault))
    LogWarning("*** Warning KxGameResAssetBundles::ReadStoredVersions() " + fault);
  // Keys and values are parallel lists, paired by position. With 5 keys and 4 values the first 4
  // pairs are read and the last key is ignored.
  for (int i = 0; i < std::min(table["keys"].Count(), table["values"].Count()); ++i) {
    const Json& value = table["values"][i];
    // Read as 64 bits first, since an unsigned 32-bit checksum can exceed the signed 32-bit range.
    const auto number = [&](const char* member) { return static_cast<std::uint32_t>(value[member].Int64()); };
    const std::string& name = table["keys"][i].Text();
    beforeVersionData.Set(name, {name, number("version"), number("crc"), number("size")});
  }
  const std::string last = PlayerPrefManager::Instance()->Setting_BundlesBeforeVersions();
  // Without entries from the table, the version list saved by the last completed download takes
  // its place.
  if (beforeVersionData.Empty() && !last.empty()) Parcelwright::ReadBundleVersion(last, beforeVersionData, nullptr);
}

void KxGameResAssetBundles::StoreVersions() const {
  // Written as the two parallel lists that ReadStoredVersions expects; both are filled in the same
  // pass so that their positions agree.
  Json keys = Json::NewList(), values = Json::NewList(), table;
  for (const auto& [name, bundle] : beforeVersionData) {
    Json value;
    value.Set("bundleName", name).Set("version", bundle.version).Set("crc", bundle.crc).Set("size", bundle.size);
    keys.Add(name);
    values.Add(std::move(value));
  }
  PlayerPrefManager::Instance()->Setting_BundlesDownloadVersionData =
      table.Set("keys", keys).Set("values", values).Write();
}

/// Bundles of these names changed without a new version once: they are always downloaded anew.
void KxGameResAssetBundles::ForgetOldNames() {
  // A table of up to six entries is left alone, so these names are then compared like the others.
  if (beforeVersionData.Count() < 7) return;
  bool isChanged = false;
  for (const char* name : {"subscenes", "resaudiomusic", "resaudiosound", "restext"}) {
    // Table and cache are cleared together: an entry left in the table could make CheckBundleAt
    // take the dropped bundle for current.
    if (!beforeVersionData.Remove(name)) continue;
    BundleCache::Drop(name);
    isChanged = true;
  }
  if (isChanged) StoreVersions();
}

// --- Download

void KxGameResAssetBundles::StartDownload() {
  // The film is for a player who has neither completed nor started a download. The start count
  // must therefore be read here, before it is raised further down.
  if (PlayerPrefManager::Instance()->Setting_BundlesBeforeVersions().empty() &&
      PlayerPrefManager::Instance()->Setting_DownloadStartCount() < 1)
    _openningRoutine = Start(WaitEffectOpening(_introSound));
  const bool isOpening = _openningRoutine.Running();
  // Old copies go before the loading begins, so that an outdated bundle isn't taken from the
  // cache.
  for (const CheckBundle& bundle : listDownloadBundle)
    if (bundle.isUpdateData) BundleCache::Drop(bundle.bundleName);

  const bool isNew = newDownloadCount > 0;
  if (listDownloadBundle.empty()) {
    SetUI_ActiveSelf(Indicator_Panel, false);
    if (isOpening) {
      SetUI_ActiveSelf(skipOpeningButton, true);
      // This path returns before the regular count below, so the count is raised here to keep the
      // film from playing at the next start.
      if (PlayerPrefManager::Instance()->Setting_DownloadStartCount() < 1)
        PlayerPrefManager::Instance()->Setting_DownloadStartCount = 1;
    }
    _isDownloadFinish = true;
    return;
  }
  SetUI_ActiveSelf(NowDataLoading_Text, false);
  SetUI_ActiveSelf(Indicator_Panel, isNew);  // without a download it would be an empty frame
  SetUI_ActiveSelf(Indicator_Bar2, isNew);
  SetUI_ActiveSelf(Indicator_Text, isNew);
  SetUI_ActiveSelf(Indicator_Percent, isNew);
  ShowSize(0);
  // The film chooses its own music, so this call is left out while it runs.
  if (isNew && !isOpening) Intro().SoundMusicPlay(-9);

  PlayerPrefManager::Instance()->Setting_DownloadStartCount =
      PlayerPrefManager::Instance()->Setting_DownloadStartCount() + 1;
  sLoadingDeltaTime.clear();
  fDownload_StartTime = LogTime();
  // The mark from which later reports measure: if the count goes from 4 to 6 during the download,
  // they give 2.
  pauseCount_ = nPauseCount;
  RecordLoadingStep({.step = 991,
                     .isDownload = true,
                     .fileName = "download_start",
                     .fileSize = newDownloadTotal,
                     .fullDownload = newDownloadCount,
                     .pauseCount = pauseCount_});
  SendToAttribution("af_ResourceDownload_Start", "Start");
  DownloadBundle(0);
}

// Loads the bundle at this position; its finished callback calls the method again with the next
// one. So bundles load one at a time in list order, and a position equal to the list's size ends
// the chain.
void KxGameResAssetBundles::DownloadBundle(std::int32_t position) {
  KxGameIntro::Indicator_StepText("System_Client_Status_Text_7", Format("-{0}", position));
  if (position >= static_cast<std::int32_t>(listDownloadBundle.size())) return EndDownload();
  // ShowProgress and ShowTimeLeft use this to find the bundle that the current progress belongs
  // to.
  downStartNo = position;
  const std::string name = listDownloadBundle[static_cast<std::size_t>(position)].bundleName;
  const Ref<KxGameResAssetBundles> self(this);
  Parcelwright::DownloadBundleTry(
      {.sourceName = name,
       .seqNum = position,
       .finished =
           [self, name, position](Bundle*) {
             // Stored before the next bundle begins, so an interruption later on doesn't lose this
             // one.
             if (const VersionBundleData* listed = Parcelwright::BundleVersionData()->Find(name)) {
               self->beforeVersionData.Set(name, *listed);
               self->StoreVersions();
             }
             self->DownloadBundle(position + 1);
           },
       .error = [self, position](const std::string& error) { self->FailDownload(position, error); },
       .actionProgress =
           [self](const std::shared_ptr<Parcelwright::DownloadProgress>& progress) {
             // ShowProgress takes the fraction from this object, ShowTimeLeft the time at which
             // the bundle began.
             self->currentProgress = progress;
           }});
}

void KxGameResAssetBundles::FailDownload(std::int32_t position, const std::string& error) {
  // The popup gets a text that begins with "Download" in any case: "timeout" becomes "Download_1
  // timeout".
  const std::string reason = error.starts_with("Download") ? error : "Download_1 " + error;
  // The step carries the failed position as a negative number: position 3 gives -903.
  RecordLoadingStep({.step = -position - 900,
                     .isDownload = true,
                     .fileName = "download_error",
                     .pauseCount = nPauseCount - pauseCount_,
                     .error = error});
  // Neither finish flag is set on this path, so whatever waits for IsDownloadFinish goes on
  // waiting.
  currentProgress.reset();
  KxGameServer_Info::OpenPopup_Upgrade(reason);
}

void KxGameResAssetBundles::EndDownload() {
  currentProgress.reset();
  SetUI_ActiveSelf(LoadingIndicator, false);
  // From now on the film may be skipped, as no download is left behind it.
  if (_openningRoutine.Running()) SetUI_ActiveSelf(skipOpeningButton, true);
  RecordLoadingStep({.step = 992,
                     .seconds = LogTime() - fDownload_StartTime,
                     .isDownload = true,
                     .fileName = "download_finish",
                     .fileSize = newDownloadTotal,
                     .fullDownload = newDownloadCount,
                     .pauseCount = nPauseCount - pauseCount_});
  SendToAttribution("af_ResourceDownload_Finish", "Finish");
  // Saved only after the last bundle. Once it holds text it also keeps the film from starting
  // again, and ReadStoredVersions falls back on it when the table is empty.
  PlayerPrefManager::Instance()->Setting_BundlesBeforeVersions = resultVersion;
  PlayerPrefManager::Instance()->Setting_DownloadFinishCount =
      PlayerPrefManager::Instance()->Setting_DownloadFinishCount() + 1;
  _isDownloadFinish = true;
}

void KxGameResAssetBundles::OnFrame() {
  if (GetUI_ActiveSelf(LoadingIndicator)) ShowProgress();
  // Film and download may end in either order, so both are polled here. The static flag then keeps
  // the lines below from running a second time.
  if (IsDownloadFinish || !_isDownloadFinish || _openningRoutine.Running()) return;
  IsDownloadFinish = true;
  PlayerPrefManager::Instance()->Setting_DownloadBuildCount = UserVersion::buildCount;
  // The choice of voice pack is saved only at this point; a run that breaks off earlier leaves the
  // stored one as it was.
  GameUserData::UserPrefs::PreSetString(voicePackKey, _Setting_VoicePack);
  IsRegion_VoicePack = isDownloadVoicePack;
}

// --- Progress

void KxGameResAssetBundles::ShowProgress() {
  // This fraction covers the current bundle and feeds the first bar. The second bar shows the
  // share of the whole download.
  const float progress = currentProgress ? currentProgress->GetProgress() : 0;
  if (GetUI_ActiveSelf(Indicator_Bar1)) SetUI_Slider(Indicator_Bar1, progress);
  const auto position = static_cast<std::size_t>(downStartNo);
  // Unchanged bundles are not part of the total, so they move neither the size nor the second bar.
  if (progress <= 0 || position >= listDownloadBundle.size() || !listDownloadBundle[position].isUpdateData) return;

  // In the order of loading: a voice pack chosen in the notice comes last, wherever the scene lists it.
  std::uint64_t done = 0, remaining = 0;
  // With changed bundles of 100, 200 and 300 bytes and the second one half loaded, done is 100,
  // remaining is 300 and current is 100. So 200 of 600 bytes are shown, a third of the bar.
  for (std::size_t i = 0; i < listDownloadBundle.size(); ++i)
    if (listDownloadBundle[i].isUpdateData && i != position)
      (i < position ? done : remaining) += listDownloadBundle[i].size;
  const std::uint32_t size = listDownloadBundle[position].size;
  // Rounded up, so the first fraction of a byte shows as 1, and capped so that rounding can't
  // exceed the bundle's size.
  const auto current = std::min(size, static_cast<std::uint32_t>(std::ceil(static_cast<double>(size) * progress)));
  const auto shown = static_cast<std::uint32_t>(done + current);
  // A sum that shrinks is logged, but the smaller value is still shown and becomes the new mark.
  if (shown < nOldDownloadValue2)
    LogWarning(Format("*** Warning KxGameResAssetBundles::ShowProgress() {0} < {1}", shown, nOldDownloadValue2));
  nOldDownloadValue2 = shown;
  const float fraction = ShowSize(shown);
  if (GetUI_ActiveSelf(Indicator_Time)) ShowTimeLeft(static_cast<float>(current), static_cast<float>(remaining));
  if (!GetUI_ActiveSelf(Indicator_Bar2)) return;
  SetUI_Slider(Indicator_Bar2, fraction);
  // Once all changed bytes are in, the panel and its texts go, even if unchanged bundles still
  // follow in the list.
  if (fraction < 1) return;
  SetUI_ActiveSelf(Indicator_Panel, false);
  SetUI_ActiveSelf(Indicator_Text, false);
  SetUI_ActiveSelf(Indicator_Percent, false);
}

float KxGameResAssetBundles::ShowSize(std::uint32_t shown) {
  // At least 1, so that with nothing to download the fraction is 0 / 1 and not a division by zero.
  const std::uint32_t total = std::max(newDownloadTotal, 1u);
  const float fraction = std::min(static_cast<float>(shown) / static_cast<float>(total), 1.0f);
  SetUI_Text(Indicator_Text,
             MessageData_StringSystem::GetSystemMsg(
                 "System_Download_Size_Text_2", {GetMemorySize(shown, true), GetMemorySize(newDownloadTotal, true)}));
  SetUI_Text(Indicator_Percent,
             MessageData_StringSystem::GetSystemMsg("System_Download_Size_Text_1", {fraction * 100}));
  return fraction;
}

void KxGameResAssetBundles::ShowTimeLeft(float current, float remaining) {
  // The remaining bytes leave out the current bundle, so the estimate disappears during the last
  // changed one.
  if (remaining < 100) return SetUI_ActiveSelf(Indicator_Time, false);
  const float now = LogTime(), seconds = now - currentProgress->beginLogTime;
  // An estimate needs more than 100 bytes and at least 3 seconds of this bundle. After each one
  // shown, 3 more seconds must pass, which keeps the text steady.
  if (now <= fIndicatorTime || current <= 100 || seconds < 3) return;
  const auto size = static_cast<float>(listDownloadBundle[static_cast<std::size_t>(downStartNo)].size);
  // The speed of the current bundle stands for the rest. With 200 of 1000 bytes after 10 seconds
  // and 1200 bytes in later bundles, (800 + 1200) / 200 * 10 gives 100 seconds, shown as 1 and 40.
  const auto left = static_cast<std::int32_t>(std::round((std::round(size - current) + remaining) / current * seconds));
  if (left < 1) return;
  fIndicatorTime = now + 3;
  const auto text = [](const char* key, const std::vector<FormatArg>& values) {
    return MessageData_StringSystem::GetSystemMsg(key, values);
  };
  // Above 15 minutes and below 30 seconds the text gets only the limit itself. Exactly 900 seconds
  // still counts as 15 and 0.
  SetUI_Text(Indicator_Time, left > 15 * 60 ? text("System_Download_Status_Text_1", {15})
                             : left < 30    ? text("System_Download_Status_Text_3", {30})
                                            : text("System_Download_Status_Text_2", {left / 60, left % 60}));
}

// --- Opening

bool KxGameResAssetBundles::IsOpeningFinished() const { return uifx_Opening->StateTag() == "Finish"; }

// Called before any film starts, when it ends and when it is skipped, so it has to work on parts
// that are hidden already.
void KxGameResAssetBundles::HideOpening() {
  Intro().ClosePopup_MsgYesNo();  // about the film's music
  SetUI_ActiveSelf(skipOpeningButton, false);
  SetUI_ActiveSelf(m_JapanesePanel, false);
  SetUI_ActiveSelf(uifx_Opening, false);
}

// Plays the film beside the download. OnFrame watches this routine through _openningRoutine and
// holds back IsDownloadFinish until it has ended or been stopped.
Routine KxGameResAssetBundles::WaitEffectOpening(std::int32_t soundOpening) {
  SetUI_ActiveSelf(uifx_Opening, true);
  const bool hasVoices = isDownloadVoicePack || IsRegion_VoicePack;
  // With voices a negative number becomes 0. The result is remembered, because
  // OnButton_ChangeSound works out the other choice from it.
  if (hasVoices) _introSound = soundOpening = std::max(soundOpening, 0);
  if (Intro().CountOpeningMusic() > 1) SetUI_ActiveSelf(m_JapanesePanel, hasVoices);
  Intro().SoundMusicPlay(soundOpening);
  if (!uifx_Opening) {
    Trace("*** Warning , name={0}, WaitEffectOpening() #2", object->Name());
    // Without the film's animator the music gets a fixed 30 seconds instead.
    co_await Seconds(30);
  } else {
    uifx_Opening->SetTrigger("Start");
    float fAniTime = 0;
    // The first check comes a frame after the trigger. The limit of 180 seconds keeps a film that
    // doesn't reach "Finish" from holding up the start for good.
    for (co_await EndOfFrame(); !IsOpeningFinished() && fAniTime < 180; co_await EndOfFrame())
      fAniTime += Clock::DeltaTime();
    if (!IsOpeningFinished()) uifx_Opening->SetTrigger("Skip");
    Trace(" ---> DebugLoadTime, name={0}, WaitEffectOpening() #1, fAniTime={1}", object->Name(), fAniTime);
  }
  SendToAttribution("af_Prologue", "Complete");
  Intro().SoundMusicPlay(-9);
  HideOpening();
}

void KxGameResAssetBundles::OnSkipOpeningButton() {
  if (uifx_Opening && !IsOpeningFinished()) uifx_Opening->SetTrigger("Skip");
  // A stopped routine doesn't reach its own last lines, so the music call and HideOpening are
  // repeated here. Stopping it also lets OnFrame finish the step.
  _openningRoutine.Stop();
  SendToAttribution("af_Prologue", "Skip");
  Intro().SoundMusicPlay(-9);
  HideOpening();
}

void KxGameResAssetBundles::OnButton_ChangeSound() {
  std::int32_t number = std::max(_introSound, 0);
  // Switches between 0 and 1; with fewer than two pieces of music the number stays as it is.
  if (Intro().CountOpeningMusic() >= 2) number = (number + 1) % 2;
  const std::string music = MessageData_StringSystem::GetSystemMsg(Format("System_Intro_Sound_s{0:D2}", number));
  Intro().OpenPopup_MsgYesNo(MessageData_StringSystem::GetSystemMsg("System_Intro_Sound_Msg", {music}),
                             [self = Ref<KxGameResAssetBundles>(this), number] {
                               // The answer can come after the film has ended or the panel has
                               // been hidden; starting the film again then would hold up the
                               // finished step.
                               if (!GetUI_ActiveInHierarchy(self->m_JapanesePanel) || !self->_openningRoutine.Running())
                                 return;
                               // The old run is stopped before the new one replaces it, or two
                               // routines would drive the same film. The new run starts it again
                               // with the chosen music.
                               self->_openningRoutine.Stop();
                               self->_openningRoutine = self->Start(self->WaitEffectOpening(number));
                             });
}
