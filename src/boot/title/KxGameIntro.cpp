/*
 * Runs the boot scene: it prepares the screen and the outside services, settles the region, then
 * loads the game until the next scene takes over. OnFirstFrame does the set-up and picks the
 * region path; StartLoading launches updateLoad, which awaits the bundles, the tables and the
 * manager scene strictly in turn. The download scene talks back through the hooks of Intro(),
 * which OnCreate fills and OnDestroy resets. checkIntroTime is the shared deadline that holds back
 * both the loading and the tips.
 */
#include "boot/title/KxGameIntro.h"

#include <cmath>

#include "boot/download/KxGameResAssetBundles.h"
#include "boot/loading/GameLoadingUI.h"
#include "boot/title/ForceLandscape.h"
#include "core/UtilFunctionShell.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/Deployment.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserVersion.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/motion/Tween.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "platform/PropertyBuilder.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"
#include "ui/UiSetters.h"
#include "ui/stack/Restart.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(KxGameIntro);

using namespace UtilFunction;

namespace {
Ref<KxGameIntro> instance;

/// What the server list and the download ask of the boot scene. Without one nobody is asked.
const bool filled = [] {
  // These hooks are set during static initialisation, before any scene exists. They look up the
  // instance at call time, so they need no refilling when the boot scene is created again.
  KxGameServer_Info::OpenPopup_Upgrade = [](const std::string& reason) {
    if (instance) instance->OpenPopup_Upgrade(reason);
  };
  KxGameServer_Info::OpenPopup_CheckServer = [](std::int8_t status, const DateTime& from, const DateTime& to,
                                                const KxGameServer_Info::GameServerFinisehdDelegate& finished,
                                                const KxGameServer_Info::GameServerDataStatus& data) {
    return instance ? instance->OpenPopup_CheckServer(status, from, to, finished, data) : status;
  };
  return true;
}();

// Call it only from inside a catch block: the bare throw raises the current exception again to get
// at its text, and with none active it would terminate the program.
void LogFault(const char* method) {
  try {
    throw;
  } catch (const std::exception& e) {
    LogError(Format("*** Error KxGameIntro::{0}(), Error=#0 Exception={1}", method, e.what()));
  }
}
}  // namespace

KxGameIntro* KxGameIntro::Instance() { return instance; }

void KxGameIntro::tabMenu::Describe(Fields& f) { FIELDS(f, tabButton, regionServer); }

void KxGameIntro::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, _canvas);
  FIELDS(f, _gameloadingUI, _logo_panel, _logo_kr, _logo_tw);
  OPTIONAL_FIELDS(f, forceLandscape, _memText);
  FIELDS(f, popupNoticeFrame, popupRegionServer, listTabMenuRegionServer, listTabMenuVoicePack, audioSource_bgmIntro);
  OPTIONAL_FIELDS(f, audioClip_efxIntro, audioClip_bgmIntro, audioClip_bgmMain, audioClip_listIntro);
  FIELDS(f, tooltip_Panel, tooltip_Text, StepText, VersionText, buildCount, tooltip_MaxTime, tooltip_MaxCount,
         waitTime_AniLoading);
}

// --- Life

void KxGameIntro::OnCreate() {
  Trace(" ---> DebugLoadTime, name={0}, Awake() #1", object->Name());
  instance = this;
  const Ref<KxGameIntro> self(this);
  // From here the download reaches this component. The hooks hold a Ref to it, so OnDestroy has to
  // put the defaults back.
  Intro().CheckGameServer = [](auto finished, auto error) {
    // The server list is looked up at each call rather than kept. Without one the status is
    // reported as 0 and the download goes on.
    KxGameServer_Info* const server = FindInScenes<KxGameServer_Info>();
    server ? server->CheckGameServer(finished, error) : finished(0);
  };
  Intro().OpenPopup_BundlesNotice = [self](std::uint32_t size, const std::vector<CheckBundle>& voices,
                                           const std::string& voicePack, const IntroCalls::Choice& call) {
    self->OpenPopup_BundlesNotice(size, voices, voicePack, call);
  };
  Intro().OpenPopup_MsgYesNo = [self](const std::string& question, std::function<void()> callYes) {
    self->OpenPopup_MsgYesNo(question, std::move(callYes));
  };
  Intro().ClosePopup_MsgYesNo = [self] {
    if (self && self->isNoticeQuestion_) SetUI_ActiveSelf(self->popupNoticeFrame, false);
  };
  Intro().SoundMusicPlay = [self](std::int32_t number) { self->SoundMusicPlay(number); };
  Intro().CountOpeningMusic = [self] { return static_cast<int>(self->audioClip_listIntro.size()); };

  if (IsDebugMemory) LogSceneMemory(0);
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  const float volume = settings.Setting_SoundBGM();
  Sound::SetCategoryVolume("AudioEffectGame01", settings.Setting_SoundEFX());
  if (audioSource_bgmIntro) {
    // The curve makes low settings quieter than a straight line would: 0.5 becomes about 0.33,
    // while 0 and 1 stay as they are. A volume of 0 also keeps SoundMusicPlay from starting any
    // music.
    audioSource_bgmIntro->SetVolume(std::pow(volume, 1.6f));
    if (audioClip_efxIntro) Start(PlayIntroEffect());
  }
  settings.Setting_GameRunCount = settings.Setting_GameRunCount() + 1;
  Trace(" ---> DebugLoadTime, name={0}, Awake() #2, Setting_SoundBGM={1}, Setting_GameRunCount={2}", object->Name(),
        volume, settings.Setting_GameRunCount());
}

Routine KxGameIntro::PlayIntroEffect() {
  co_await Seconds(1.66f);
  audioSource_bgmIntro->PlayOnce(audioClip_efxIntro);
}

void KxGameIntro::OnEnable() { Trace(" ---> DebugLoadTime, name={0}, OnEnable()", object->Name()); }
void KxGameIntro::OnDisable() { Trace(" ---> DebugLoadTime, name={0}, OnDisable()", object->Name()); }

void KxGameIntro::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
  Device::SetNeverSleep(true);
  Input::SetMultiTouch(false);
  UISettingLogic::Instance()->Init();
  retServerStatus = 0;
  Indicator_StepText("System_Client_Status_Text_1");
  ShowLoading();
  // A text key in endsWith diverts the start: its message goes to EndWith, and neither the region
  // check nor the country request is begun.
  if (!endsWith.empty()) return EndWith(MessageData_StringSystem::GetSystemMsg(endsWith));
  checkIntroTime = LogTime() + waitTime_AniLoading;
  // A country code that is already known needs no request; otherwise the start continues in
  // ResponceCountryCode when the answer is there.
  if (!Region_CountryCode().empty())
    Start(Check_RegionServer());
  else
    CheckCountryCode([self = Ref<KxGameIntro>(this)](const std::string& code) { self->ResponceCountryCode(code); });
}

void KxGameIntro::OnFrame() { ShowLoading(); }

void KxGameIntro::OnLateFrame() {
  if (!isFindObjects) FindObjects();
}

void KxGameIntro::OnDestroy() {
  memRoutine.Stop();
  tooltipRoutine.Stop();
  // If a newer component has already taken over the instance, the hooks are its own by now and
  // must not be wiped by the old one's end.
  if (instance == this) {
    instance.Reset();
    Intro() = {};
  }
  StopAllRoutines();
}

void KxGameIntro::FindObjects() {
  // Set at the start so that the set-up, including the services and their handlers, runs once per
  // component, whether OnFirstFrame or OnLateFrame gets here first.
  isFindObjects = true;
  if (!_canvas) _canvas = object->Find<Canvas>();
  if (_gameloadingUI)
    for (const Ref<Object>& logo : {_logo_panel, _logo_kr, _logo_tw}) SetUI_ActiveSelf(logo, false);
  // A system text serves as the switch here: the region choice is offered only outside "kr" and
  // only where that text is exactly "1".
  if (UserVersion_jp::regionServer != "kr" &&
      MessageData_StringSystem::GetSystemMsg("System_Server_Select_onoff") == "1")
    isRegion_SelectServer = true;
  SetUI_ActiveSelf(_memText, IsDebugTime);
  if (IsDebugTime && _memText) memRoutine = Start(showTotalMemory(_memText));
  for (const Ref<Object>& hidden : {popupNoticeFrame, popupRegionServer, tooltip_Panel})
    SetUI_ActiveSelf(hidden, false);
  SetUI_Text(VersionText, "v" + UserVersion_jp::bundleVersion);
  if (popupNoticeFrame) BindNotice();
  StartServices();
}

// --- Outside services. The game starts without any of them.

void KxGameIntro::StartServices() {
  InitGlimo();
  InitInstallAttribution();
  InitFacebook();
  InitPlayGames();
}

void KxGameIntro::InitGlimo() {
  // Each service has its own try block, so one that throws is logged and the next ones are still
  // started.
  try {
    VPUtils::Log("VP::Init");
    VPPlugController::Instance()->Initialize(
        PropertyBuilder::OfSettings().ShareUdid(false).UseRetryUnfinishedPurchaseOnLogin(true).ToJSON());
  } catch (...) {
    LogFault("InitGlimo");
  }
  // Outside the try block, so the push handlers are added even when the initialisation above has
  // failed.
  Services().push->onToken.Add(this, &KxGameIntro::OnTokenReceived);
  Services().push->onMessage.Add(this, &KxGameIntro::OnMessageReceived);
}

void KxGameIntro::InitInstallAttribution() {
  try {
    Services().attribution->Start(DeploymentValue("Attribution", "DeveloperKey"), UserVersion::bundleIdentifier,
                                  object->Name());
  } catch (...) {
    LogFault("InitInstallAttribution");
  }
}

void KxGameIntro::InitFacebook() {
  try {
    // The end of the attempt doesn't mean that it worked, so ActivateApp waits for Initialised()
    // to say so.
    Services().social->Initialise([] {
      if (Services().social->Initialised()) Services().social->ActivateApp();
    });
  } catch (...) {
    LogFault("InitFacebook");
  }
}

void KxGameIntro::InitPlayGames() {
  try {
    Services().games->Activate();
  } catch (...) {
    LogFault("InitPlayGames");
  }
}

// Nothing is done with these while the game starts.
void KxGameIntro::OnTokenReceived(const std::string& /*token*/) {}
void KxGameIntro::OnMessageReceived(const std::string& /*message*/) {}

void KxGameIntro::GrantPermissions() {
  const std::string name = object->Name();
  // Builds one callback per outcome. Each carries its own copy of the name and doesn't touch this
  // component, so it can still log after the scene has gone; the answer is masked first.
  const auto log = [name](const char* outcome) {
    return [name, outcome](const std::string& answer) {
      Log(Format(" ---> DebugLoadTime, name={0}, Glimo GrantPermissions {1}:{2}", name, outcome,
                 VPUtils::Masked(answer)));
    };
  };
  VPPlugController::Instance()->GrantPermissions({Constants::Android::Permission::GET_ACCOUNTS},
                                                 {log("Success"), log("Fail")});
}

// --- Loading

bool KxGameIntro::IsHeld() const { return LogTime() <= checkIntroTime; }

void KxGameIntro::StartLoading() {
  ShowBuildCount();
  lastRoutine = Start(updateLoad());
}

// The steps depend on their order: the server is set before the download begins, the bundles are
// finished before scenes are loaded from them, and the tables come before the manager scene.
Routine KxGameIntro::updateLoad() {
  Indicator_StepText("System_Client_Status_Text_2", "-1");
  // Starts the hold anew for the logo: with a waitTime_AniLoading of 3 set at second 10, IsHeld
  // stays true up to and including second 13.
  checkIntroTime = LogTime() + waitTime_AniLoading;
  DrawGameloading();
  co_await Until([this] { return !IsHeld(); });
  Indicator_StepText("System_Client_Status_Text_2", "-2");
  // The frame is allowed to end so that the new step text can be drawn before the next piece of
  // work.
  co_await EndOfFrame();
  SetInitServer();
  Indicator_StepText("System_Client_Status_Text_2", "-3");
  co_await EndOfFrame();
  co_await Seconds(0.5f);

  if (forceLandscape && forceLandscape->Enabled()) {
    // The routine runs on the other component, so its flag is polled instead of awaiting it
    // directly. The flag rises even when the turn fails, and a component that disappears ends the
    // wait too; otherwise the start would hang here.
    forceLandscape->Start(forceLandscape->ForceAndFixLandscape({}));
    co_await Until([this] { return !forceLandscape || forceLandscape->isLandscape; });
  }
  App::SetVSyncCount(0);
  UISettingLogic& screen = *UISettingLogic::Instance();
  screen.ApplyFrameRate();
  screen.ApplyGraphicQuaility();
  screen.ApplyShaderLOD(false);
  Trace(
      " ---> DebugLoadTime, name={0}, updateLoad() #2, Setting_GraphicQuality={1}, Setting_FrameRate={2}, "
      "targetFrameRate={3}",
      object->Name(), PlayerPrefManager::Instance()->Setting_GraphicQuality(),
      PlayerPrefManager::Instance()->Setting_FrameRate(), App::TargetFrameRate());
  co_await Until([this] { return !IsHeld(); });

  co_await LoadAssetBundles();
  co_await LoadTables();
  // IsHeld reads checkIntroTime afresh, so a deadline moved on in the meantime is respected, and
  // one that has passed lets the loading through.
  co_await Until([this] { return !IsHeld(); });
  co_await LoadManager();
}

Routine KxGameIntro::LoadAssetBundles() {
  const float start = LogTime();
  // The flags must be down before the download scene is loaded. With IsDownloadFinish still true,
  // the last wait of this routine would pass at once and the tables would be read too early.
  IsRegion_VoicePack = IsRegion_AssetBundle = false;
  KxGameResAssetBundles::IsGameAssetBundle = true;
  KxGameResAssetBundles::IsDownloadFinish = false;  // of the run before a restart
  Indicator_StepText("System_Client_Status_Text_3");
  co_await EndOfFrame();
  SceneLoad load = Scenes::Load("KxGameResAssetBundles", LoadMode::Additive, true);
  // The wait is for AsyncProgress and not for a finished load, because the scene goes live only
  // with the Activate() call that follows.
  co_await Until([load] { return load.Progress() >= AsyncProgress; });
  co_await EndOfFrame();
  load.Activate();
  co_await EndOfFrame();
  co_await Until([] { return Parcelwright::Instance() != nullptr; });
  co_await EndOfFrame();
  Trace(" ---> DebugLoadTime, name={0}, updateLoad() #3-4, Load KxGameResAssetBundles, EndTime={1}", object->Name(),
        LogTime() - start);
  // There is no time limit: this lasts as long as the download, including any question to the
  // player that it waits for.
  co_await Until([] { return KxGameResAssetBundles::IsDownloadFinish; });
  IsRegion_AssetBundle = true;
}

Routine KxGameIntro::LoadTables() {
  const float start = LogTime();
  Indicator_StepText("System_Client_Status_Text_8");
  co_await EndOfFrame();
  SceneLoad load = LoadSceneAsync_AssetBundle("KxGameLoadTable", LoadMode::Additive, true);
  co_await Until([load] { return load.Progress() >= AsyncProgress; });
  load.Activate();
  co_await EndOfFrame();

  Indicator_StepText("System_Client_Status_Text_9", "-0");
  // The condition also stores the manager it finds, so resManager is set once this wait is over.
  co_await Until([this] { return (resManager = ResManager::Instance()) != nullptr; });
  // A manager that disappears ends this wait as well, rather than blocking it for good.
  co_await Until([this] { return !resManager || resManager->IsLoadObject(); });
  co_await EndOfFrame();

  // One table in each frame, so that the bar keeps moving. Asked for nothing, a table only loads.
  using Load = void (*)();
  static constexpr Load tables[] = {
      [] {},
      [] { MessageData_StringTable::Instance()->GetResource(""); },
      [] { MessageData_StringSkill::Instance()->GetResource(""); },
      [] { MessageData_StringStory::Instance()->GetResource(""); },
      [] { DataQuest_Achievement::Instance()->GetCount(); },
      [] { DataItem_Item::Instance()->GetCount(); },
      [] {},  // the step has kept its number
      [] { DataHero_HeroBase::Instance()->GetCount(); },
      [] { DataHero_SkillBase::Instance()->GetCount(); },
      [] { DataStage_StageBase::Instance()->GetCount(); },
      [] {},
  };
  constexpr int stages = 9;  // tells nothing: the last step has its code
  // The code appears after its table has loaded. Eleven steps share ten codes: i = 0 shows -1 and
  // i = 8 shows -9, i = 9 leaves -9 standing, and i = 10 shows -10.
  for (int i = 0, code = 1; i < static_cast<int>(std::size(tables)); ++i) {
    tables[i]();
    if (i != stages) Indicator_StepText("System_Client_Status_Text_9", Format("-{0}", code++));
    co_await EndOfFrame();
  }
  Trace(" ---> DebugLoadTime, name={0}, updateLoad() #5, tables, EndTime={1}", object->Name(), LogTime() - start);
}

/// The end of this scene: the screen stack's takes its place.
Routine KxGameIntro::LoadManager() {
  Indicator_StepText("System_Client_Status_Text_10");
  co_await EndOfFrame();
  SceneLoad load = LoadSceneAsync_AssetBundle("KxGameManager", LoadMode::Single, true);
  co_await Until([load] { return load.Progress() >= AsyncProgress; });
  co_await EndOfFrame();
  // The memory is cleared through the shell, not by a routine of this component, since OnDestroy
  // stops those when the new scene replaces this one.
  load.Activate();
  // From here on nothing of this scene may live long enough to free its memory.
  UtilFunctionShell::Instance()->CallLater("KxGameIntro", 0.1f, [] { ClearMemory(); });
  co_await EndOfFrame();
  object->SetActive(false);
}

void KxGameIntro::DrawGameloading() {
  if (!_gameloadingUI) return;
  // Both the region and a logo for it are needed; without the picture the other logo is shown, so
  // the panel is not left empty.
  const bool isTaiwan = Region_Server() == "tw" && _logo_tw;
  SetUI_ActiveSelf(_logo_kr, !isTaiwan);
  SetUI_ActiveSelf(_logo_tw, isTaiwan);
  SetUI_ActiveSelf(_logo_panel, true);
  if (CanvasGroup* group = _logo_panel ? _logo_panel->Get<CanvasGroup>() : nullptr) {
    // Starts fully transparent, so that the tween has something to fade in from.
    group->SetAlpha(0);
    TweenAlpha::Begin(_logo_panel, 1, 1);
  }
  Object* bottomPanel = isTaiwan ? _gameloadingUI->object->Find("BottomPanel") : nullptr;
  if (!bottomPanel) return;
  // From here on the step texts go to the widgets of this panel, because Indicator_StepText writes
  // to whatever StepText refers to at the time.
  StepText = bottomPanel->Find<Text>("StepText");
  VersionText = bottomPanel->Find<Text>("VersionText");
  buildCount = bottomPanel->Find<Text>("buildCount");
}

// --- What the player sees and hears meanwhile

void KxGameIntro::ShowLoading() {
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void KxGameIntro::Indicator_StepText(const std::string& stepString, const std::string& subString) {
  Trace(" ---> DebugLoadTime , name=KxGameIntro, Indicator_StepText(), stepString={0}, subString={1}", stepString,
        subString);
  // Only keys that begin with "System_" are looked up; other text is shown as it stands. The
  // suffix is added after the lookup, so "-1" never becomes part of the key.
  const bool isMessage = stepString.starts_with("System_");
  const std::string text = isMessage ? MessageData_StringSystem::GetSystemMsg(stepString) : stepString;
  if (instance) SetUI_Text(instance->StepText, text + subString);
}

void KxGameIntro::SoundMusicPlay(std::int32_t soundOpening) {
  Trace(" ---> DebugLoadTime , name=KxGameIntro, SoundMusicPlay(), soundOpening={0}", soundOpening);
  if (audioSource_bgmIntro && audioSource_bgmIntro->Volume() > 0) {
    Ref<SoundClip> music;
    // With three opening clips, 2 plays the last of them, 3 and -1 play the intro music, and -9
    // the main one. An empty entry falls back to the main music too, and with no clip at all
    // whatever is playing goes on.
    if (soundOpening >= 0 && soundOpening < static_cast<std::int32_t>(audioClip_listIntro.size()))
      music = audioClip_listIntro[static_cast<std::size_t>(soundOpening)];
    else if (soundOpening >= -1)
      music = audioClip_bgmIntro;
    if (!music) music = audioClip_bgmMain;
    if (music) {
      audioSource_bgmIntro->clip = music;
      audioSource_bgmIntro->Play();
    }
  }
  // Any negative number brings the tips, even when the sound is off. The Running() test keeps a
  // second call from starting a second routine on the same list.
  if (soundOpening < 0 && !tooltipRoutine.Running() && tooltip_Text) tooltipRoutine = Start(DrawTooltips());
}

Routine KxGameIntro::DrawTooltips() {
  listTooltip.clear();
  SetUI_ActiveSelf(tooltip_Panel, false);
  // The tips come half a second after the hold has ended, so they don't cover the opening picture.
  co_await Until([this] { return LogTime() > checkIntroTime + 0.5f; });
  for (std::int32_t i = 1; i <= tooltip_MaxCount; ++i) {
    const std::string key = Format("System_Tooltip_{0}", i);
    // Gaps in the numbering are allowed: a missing key is logged and left out, and if none exists
    // the panel stays hidden.
    if (MessageData_StringSystem::Instance()->GetResource(key))
      listTooltip.push_back(MessageData_StringSystem::GetSystemMsg(key));
    else
      LogWarning("*** Warning KxGameIntro::DrawTooltips(), there is no " + key);
  }
  if (listTooltip.empty()) co_return;

  SetUI_ActiveSelf(tooltip_Panel, true);
  const int count = static_cast<int>(listTooltip.size());
  // Starts at a random tip and wraps around: with three tips and a start at 2, the order is 2, 0,
  // 1, 2. The loop has no end of its own; it runs until OnDestroy stops the routine.
  for (tooltip_current = Random::Range(0, count);; tooltip_current = (tooltip_current + 1) % count) {
    SetUI_Text(tooltip_Text, listTooltip[static_cast<std::size_t>(tooltip_current)]);
    // Adds up frame times until they pass tooltip_MaxTime. Waiting for a frame inside the loop is
    // what hands control back to the game between tips.
    for (tooltipTime = 0; tooltipTime <= tooltip_MaxTime; tooltipTime += Clock::DeltaTime()) co_await NextFrame();
  }
}
