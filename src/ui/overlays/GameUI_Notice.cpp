/*
 * Keeps the single root of the overlays and fills it with copies of their layouts. Instance()
 * returns the known root, finds one in the scenes or makes one; OnCreate then registers it and has
 * FindObjects make the overlays of the table that the layout doesn't hold yet. OverlayList::Make
 * asks for the root again to choose a parent layer, so the root has to be registered by then.
 */
#include "ui/overlays/GameUI_Notice.h"

#include <algorithm>

#include "core/log/Log.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Overlay.h"

REGISTER_COMPONENT(GameUI_Notice);

namespace {
enum class Layer { Notice, FullView };
struct Place {
  const char* overlay;
  Layer layer;
};
/// Those that are made at the start, lowest first on each layer. Several belong to rooms above this one: they are known
/// by their layouts.
constexpr Place atStart[] = {{"UIChatMsg", Layer::Notice},           {"bl_ToolTip", Layer::Notice},
                             {"UIToastMsg", Layer::Notice},          {"UIGMMsg", Layer::Notice},
                             {"UISceneAnimWaiter", Layer::FullView}, {"UILoadScene", Layer::FullView},
                             {"UIWaiter", Layer::FullView},          {"UITutorial", Layer::Notice},
                             {"UIQuestAlarm", Layer::Notice},        {"UITouchEffect", Layer::Notice}};

// A name outside the table goes to the full view layer, as the waiters do.
Layer LayerOf(const std::string& name) {
  const auto place = std::ranges::find(atStart, name, [](const Place& at) { return std::string(at.overlay); });
  return place == std::end(atStart) ? Layer::FullView : place->layer;
}
}  // namespace

void OverlayList::Bind() { GameUI_Notice::Instance(); }

Object* OverlayList::Make(const std::string& name) {
  const Ref<Object> source = UtilFunction::isShuttingDown() ? nullptr : Assets::Load<Object>(name);
  if (!source) return nullptr;
  const GameUI_Notice* notice = GameUI_Notice::Instance();
  Object* layer = !notice ? nullptr : LayerOf(name) == Layer::Notice ? notice->screenNotice : notice->screenFullView;
  // Without a root the layer is null, and the copy is made without a parent.
  Object* made = Object::Copy(source, layer);
  UtilFunction::ChangeTextFont(made);
  return made;
}

GameUI_Notice* GameUI_Notice::Instance() {
  if (!s_manager) s_manager = FindInScenes<GameUI_Notice>(Search::All);
  // During shutdown a root that exists is still handed out, but no new one is made.
  if (s_manager || UtilFunction::isShuttingDown()) return s_manager;
  const Ref<Object> source = Assets::Load<Object>("GameUI_Notice");
  // Without a layout an empty object has to do. GetOrAdd then adds the component that a layout may
  // already carry.
  Object* made = source ? Object::Copy(source) : Object::Create("GameUI_Notice");
  UtilFunction::ChangeTextFont(made);
  s_manager = made->GetOrAdd<GameUI_Notice>();
  return s_manager;
}

void GameUI_Notice::OnCreate() {
  // A second root takes its whole object away and leaves the registered one as it is.
  if (s_manager && s_manager != this) return Object::Destroy(object);
  s_manager = this;  // before the overlays ask for it
  if (!object->Parent()) object->KeepAcrossLoads();
  FindObjects();
}

void GameUI_Notice::FindObjects() {
  if (std::exchange(isFindObjects, true)) return;
  if (!canvasNotice) canvasNotice = object->Find<Canvas>();
  if (!screenNotice && canvasNotice) screenNotice = canvasNotice->object->Find("ScreenNotice");
  // Goes in table order, since that decides what lies on top within a layer. An overlay without an
  // asset is skipped, and so is one already found beneath the root, which would otherwise stand
  // there twice.
  for (const Place& place : atStart)
    if (Assets::Has(place.overlay, typeid(Object)) && !object->Find(place.overlay)) OverlayList::Make(place.overlay);
}

// The covers are plain switches without a count: the last call decides, however many asked for the
// cover before.
void GameUI_Notice::EnableBlackBG(bool isEnable) { UtilFunction::SetUI_ActiveSelf(screenBlackBG, isEnable); }
void GameUI_Notice::EnableTutorialBlackBG(bool isEnable) {
  UtilFunction::SetUI_ActiveSelf(screenBlackTutorialBG, isEnable);
}
void GameUI_Notice::EnableEmptyBG(bool isEnable) { UtilFunction::SetUI_ActiveSelf(screenEmptyBG, isEnable); }

void GameUI_Notice::Describe(Fields& f) {
  FIELDS(f, canvasNotice, screenNotice, screenFullView, screenBlackBG, screenBlackTutorialBG, screenEmptyBG);
}
