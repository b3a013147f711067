/*
 * Answers lookups by name through one shared manager and gathers the longer-lived managers below
 * it. The static lookups take the instance, fetch the catalogue they need if its slot is still
 * empty, and pass the name on. The first IsLoadObject or LoadProgress starts Init_LoadResource,
 * which fills the empty slots in a fixed order over several frames and sets _isLoadObject at its
 * very end. Bundles can be reached through GetAssetBundle only once the slot of Parcelwright is
 * filled.
 */
#include "data/resources/ResManager.h"

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/UtilFunctionShell.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/resources/Parcelwright.h"
#include "data/resources/ResManagerDataText.h"
#include "data/resources/ResManagerObjectPath.h"
#include "data/resources/TextAssets.h"
#include "data/resources/UIScreenSprite.h"
#include "data/table/TableBase.h"
#include "engine/assets/Assets.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Font.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scenes.h"

REGISTER_COMPONENT(ResManager);

using UtilFunction::LogWarning;

namespace {
// Set by OnCreate, or earlier by an Instance() that finds the manager in a scene; reset only when
// that same manager is destroyed.
Ref<ResManager> s_manager;

// Hooks the bundle lookup into TextAssets during static initialisation, so that no start code has
// to call for it.
const bool filled = [] {
  TextAssets::FindBundle = ResManager::GetAssetBundle;
  return true;
}();

// The step tells how far a lookup came: "1" is no manager, "9" is a manager without the catalogue
// or, for sprites, without a hit.
void LogNoManager(const char* method, const char* step, const std::string& name) {
  LogWarning(Format("*** Error ResManager::{0}() #{1} -> null == ResManager, name={2}", method, step, name));
}
}  // namespace

Font* ResManager::GetResFont(const std::string& name) {
  // Reads s_manager and not Instance(), so a font asked for early causes neither a search of the
  // scenes nor an error.
  if (ResManagerObjectPath* catalogue = s_manager ? ResManagerObjectPath::Instance() : nullptr)
    return catalogue->GetResFont(name);
  return Assets::Has(name, typeid(Font)) ? Assets::Load<Font>(name).Get() : nullptr;
}

ResManager* ResManager::Instance() {
  // As long as there is no manager, each call searches the scenes again.
  if (!s_manager) s_manager = FindInScenes<ResManager>();
  const Scene* scene = s_manager ? nullptr : Scenes::Active();
  // Only a scene with "testmanager" in its name reports the lack here; elsewhere the caller has to
  // deal with null.
  if (scene && Contains(ToLower(scene->Name()), "testmanager"))
    UtilFunction::LogError("*** Error There needs to be one active ResManager in the scene.");
  return s_manager;
}

// --- Lookups

Sprite* ResManager::GetResSprite(const std::string& name) {
  if (name.empty()) return nullptr;
  ResManager* manager = Instance();
  if (!manager) {
    LogNoManager("GetResSprite", "1", name);
    return nullptr;
  }
  // A lookup may come before the loading has reached this slot. Once it is filled here,
  // Init_LoadResource skips the search for it and only counts the step.
  if (!manager->_resScreenSprite) manager->_resScreenSprite = UIScreenSprite::Instance();
  // The screen sprites go before the catalogue, so of two sprites with the same name theirs wins.
  if (manager->_resScreenSprite)
    if (Sprite* sprite = manager->_resScreenSprite->GetResSprite(name)) return sprite;
  if (!manager->_resObjectPath) manager->_resObjectPath = ResManagerObjectPath::Instance();
  if (manager->_resObjectPath)
    if (Sprite* sprite = manager->_resObjectPath->GetResSprite(name)) return sprite;
  LogNoManager("GetResSprite", "9", name);
  return nullptr;
}

Object* ResManager::GetResPrefab(const std::string& name) {
  if (name.empty()) return nullptr;
  ResManager* manager = Instance();
  if (!manager) {
    LogNoManager("GetResPrefab", "1", name);
    return nullptr;
  }
  if (!manager->_resObjectPath) manager->_resObjectPath = ResManagerObjectPath::Instance();
  // The catalogue's answer is passed on as it is, null included; the warning below is for a
  // missing catalogue only.
  if (manager->_resObjectPath) return manager->_resObjectPath->GetResPrefab(name);
  LogNoManager("GetResPrefab", "9", name);
  return nullptr;
}

AnimatorController* ResManager::GetResAnimator(const std::string& name) {
  if (name.empty()) return nullptr;
  ResManager* manager = Instance();
  if (!manager) {
    LogNoManager("GetResAnimator", "1", name);
    return nullptr;
  }
  if (!manager->_resObjectPath) manager->_resObjectPath = ResManagerObjectPath::Instance();
  if (manager->_resObjectPath) return manager->_resObjectPath->GetResAnimator(name);
  LogNoManager("GetResAnimator", "9", name);
  return nullptr;
}

Ref<TextAsset> ResManager::GetResStageText(const std::string& name) {
  if (name.empty()) return nullptr;
  // The manager is only required to exist; the text itself is found through TextAssets.
  if (!Instance()) {
    LogNoManager("GetResStageText", "1", name);
    return nullptr;
  }
  return ResManagerDataText::GetDataResStage(name);
}

Bundle* ResManager::GetAssetBundle(const std::string& name) {
  // Uses s_manager directly, so it never searches the scenes. Until the loading has filled the
  // slot the answer is null, even for a bundle that is already open.
  if (name.empty() || !s_manager || !s_manager->_resParcelwright) return nullptr;
  // Bundles are looked up by their names in lower case, so "ResText_jp" finds "restext_jp".
  const Ref<Bundle>* bundle = Parcelwright::Bundles().Find(ToLower(name));
  return bundle ? bundle->Get() : nullptr;
}

// --- The start

const ResManager::Family ResManager::families[] = {
    {&ResManager::_resAudioMain, "AudioMain"},
    {&ResManager::_resAudioBgmMusic01, "AudioMain_BgmMusic01"},
    {&ResManager::_resAudioEffectGame01, "AudioMain_EffectGame01"},
    {&ResManager::_resAudioEffectGame02, "AudioMain_EffectGame02"},
    {&ResManager::_resAudioEffectHero01, "AudioMain_EffectHero01"},
    {&ResManager::_resAudioEffectHero02, "AudioMain_EffectHero02"},
    {&ResManager::_resAudioHeroVoice01, "AudioMain_HeroVoice01"},
    {&ResManager::_resAudioHeroVoice02, "AudioMain_HeroVoice02"},
    {&ResManager::_resAudioVoice01_jp, "AudioMain_Voice01_jp"},
    {&ResManager::_resDataText, "ResManagerDataText"},
    {&ResManager::_resMessage, "ResManagerMessage"},
    {&ResManager::_resItemMini1, "ResManagerItemMini1"},
    {&ResManager::_resDataMain, "ResManagerDataMain"},
    {&ResManager::_resDataHero, "ResManagerDataHero"},
    {&ResManager::_resDataItem, "ResManagerDataItem"},
    {&ResManager::_resDataQuest, "ResManagerDataQuest"},
    {&ResManager::_resDataStage, "ResManagerDataStage"},
    {&ResManager::_resDataTheme, "ResManagerDataTheme"},
    {&ResManager::_resDataGameUI, "ResManagerDataGameUI"},
    {&ResManager::_resDataVFX, "ResManagerDataVFX"},
    {&ResManager::_resDataGuild, "ResManagerDataGuild"},
    {&ResManager::_resDataRaidBoss, "ResManagerDataRaidBoss"},
    {&ResManager::_resDataVoice, "ResManagerDataVoice"},
};

void ResManager::OnCreate() {
  UtilFunction::LogTrace(this);
  // A second manager removes itself and the first stays. The comparison with this lets through a
  // manager that Instance() registered before its OnCreate ran.
  if (s_manager && s_manager != this) return Object::Destroy(object);
  object->SetParent(nullptr);
  s_manager = this;
  _isLoadObject = false;
  object->KeepAcrossLoads();
}

void ResManager::OnEnable() { UtilFunction::LogTrace(this); }

void ResManager::OnDestroy() {
  // A surplus manager that OnCreate destroyed comes through here as well and must not unregister
  // the one in use.
  if (s_manager != this) return;
  s_manager.Reset();
  _isLoadObject = false;
  TableBase::ForgetAll();  // they came from bundles that close with this
}

void ResManager::Describe(Fields& f) {
  f.optional("UtilFunction", _resUtilFunction).optional("UtilEventManager", _resUtilEvent);
  f.optional("MessageData_StringSystem", _resStringSystem).optional("Parcelwright", _resParcelwright);
  f.optional("ResManagerObjectPath", _resObjectPath).optional("UIScreenSprite", _resScreenSprite);
  // The table that drives the loading also names the fields, so a new family needs no line here,
  // but nLoadTotal must grow by one.
  for (const Family& family : families) f.optional(family.name, this->*family.slot);
}

bool ResManager::IsLoadObject() {
  if (!isFindObjects) StartLoading();
  return _isLoadObject;
}

float ResManager::LoadProgress() {
  if (!isFindObjects) StartLoading();
  // Five steps before the families, 23 families and three steps after them make the 31 of
  // nLoadTotal. After the catalogue's step, for example, this is 5 / 31, about 0.16.
  return static_cast<float>(nLoadStep) / nLoadTotal;
}

void ResManager::EditorLoadObject() {
  _isLoadObject = false;
  StartLoading();
}

void ResManager::StartLoading() { Start(Init_LoadResource()); }

Routine ResManager::Init_LoadResource() {
  // Set before the first wait, because IsLoadObject and LoadProgress start another run whenever
  // they find it false.
  isFindObjects = true;
  Trace(" ---> DebugLoadTime, name={0}, Init_LoadResource() #00", object->Name());
  startedAt_ = steppedAt_ = UtilFunction::LogTime();
  Upward().ClearStagePrefab();
  nLoadStep = 0;

  // What is there takes no frame.
  if (!_resUtilFunction) co_await ResFindChildComponent(&ResManager::_resUtilFunction, {});
  EndStep("UtilFunction");
  if (!_resUtilEvent) co_await ResFindChildComponent(&ResManager::_resUtilEvent, {});
  // A failed search logs an error and leaves its slot null while the loading goes on, so a slot
  // has to be checked before use.
  if (_resUtilEvent) _resUtilEvent->SetEventSystem();
  EndStep("UtilEventManager");
  if (!_resStringSystem) co_await ResFindChildComponent(&ResManager::_resStringSystem, "MessageData_StringSystem");
  EndStep("MessageData_StringSystem");
  // Asks for an instance first, since a run without the download's scene has none and the search
  // would log an error. It comes before the families because GetAssetBundle gives null until this
  // slot is filled.
  if (!_resParcelwright && Parcelwright::Instance()) co_await ResFindChildComponent(&ResManager::_resParcelwright, {});
  TableBase::ForgetAll();  // from now on they are read from the bundles
  EndStep("Parcelwright");
  if (!_resObjectPath) co_await ResFindChildComponent(&ResManager::_resObjectPath, {});
  EndStep("ResManagerObjectPath");
  for (const Family& family : families) {
    // The voices are sought only where the region has a voice pack, but their step is counted
    // regardless, or the progress would end at 30 of 31.
    const bool isWanted = family.slot != &ResManager::_resAudioVoice01_jp || UtilFunction::IsRegion_VoicePack;
    if (!(this->*family.slot) && isWanted) co_await ResFindChildComponent(family.slot, family.name);
    EndStep(family.slot == &ResManager::_resDataVoice ? "" : family.name);
  }
  if (!_resScreenSprite) co_await ResFindChildComponent(&ResManager::_resScreenSprite, "UIScreenSprite");
  EndStep("");
  if (_resAudioMain) {
    const std::int32_t volume = PlayerPrefManager::Instance()->Setting_Sound();
    Sound::SetGlobalVolume(static_cast<float>(volume));
    UtilFunction::Log(Format("ResManager::Init_LoadResource() SetGlobalVolume={0}", volume));
  }
  // Counted without the main audio too, for the same total.
  EndStep("SetGlobalVolume");
  UtilFunction::ClearMemory();
  co_await EndOfFrame();
  EndStep("UnloadUnusedAssets");

  Trace(" ---> DebugLoadTime, name={0}, Init_LoadResource() #End LoadObject, EndTime={1}", object->Name(),
        UtilFunction::LogTime() - startedAt_);
  // The progress is already full here; IsLoadObject turns true only after one more frame.
  co_await EndOfFrame();
  _isLoadObject = true;
}

// Closes a step: the trace shows the number before the increment, so the first is 00. The time is
// taken only when debugging, the count in any case.
void ResManager::EndStep(std::string_view label) {
  if (UtilFunction::IsDebugTime) {
    const float now = UtilFunction::LogTime();
    Trace(" ---> DebugLoadTime, name={0}, Init_LoadResource() #{1:D2}, {2}{3}StepTime={4}", object->Name(), nLoadStep,
          label, label.empty() ? "" : ", ", now - steppedAt_);
    steppedAt_ = now;
  }
  ++nLoadStep;
}

/// Finds one manager and puts it below this one, or makes it from the template of that name. Those without a template
/// must be in a loaded scene.
template <class T>
Routine ResManager::ResFindChildComponent(Ref<T> ResManager::* slot, std::string prefabName) {
  constexpr bool isPlain = std::is_same_v<T, Object>;
  co_await EndOfFrame();
  Ref<T> found;
  // A plain object is sought by name under this one, a component with a name likewise. A component
  // without a name is sought among the active ones below and then in all loaded scenes.
  if constexpr (isPlain)
    found = object->Find(prefabName);
  else if (!prefabName.empty())
    found = object->Find<T>(prefabName);
  else if (!(found = object->Find<T>(Search::ActiveOnly)))
    found = FindInScenes<T>();

  // A copy is made only when nothing was found and there is a name. It takes the template's name,
  // by which a later search under this object can find it.
  if (Object* prefab = found || prefabName.empty() ? nullptr : GetResPrefab(prefabName)) {
    Object* made = Object::Copy(prefab, object);
    made->SetName(prefabName);
    if constexpr (isPlain)
      found = made;
    else
      found = made->GetOrAdd<T>();
    co_await EndOfFrame();
  }
  if (!found) {
    UtilFunction::LogError(
        Format("*** Error , name={0}, Init_LoadResource() ResFindChildComponent() null prefabName={1}", object->Name(),
               prefabName));
    // The slot stays null and the caller carries on with its next step.
    co_return;
  }
  Object* holder = nullptr;
  if constexpr (isPlain)
    holder = found;
  else
    holder = found->object;
  // The whole object that carries the component moves, not the component alone, so whatever else
  // it holds comes along.
  if (holder->Parent() != object) holder->SetParent(object);
  if (!holder->Active()) {
    holder->SetActive(true);
    co_await EndOfFrame();
  }
  // Written last, after the waits, so that a slot filled here holds a manager already below this
  // one and switched on.
  this->*slot = found;
}
