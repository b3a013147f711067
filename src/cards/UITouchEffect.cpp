/*
 * Answers a press of the pointer with a particle effect and a sound, and hands calls about the
 * power-saving screen on to the component that holds it. Copies of one template circulate: taken
 * from the queue of idle ones or newly made, placed, played by a routine, then queued again. Those
 * in play stand in a second list, so that an early stop can put them to rest as well. While static
 * objects are set up, two functions are also hooked into Upward, through which the sleep screen
 * can be asked about and ended.
 */
#include "cards/UITouchEffect.h"

#include "cards/UISleepBlack.h"
#include "core/Upward.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(UITouchEffect);

void UITouchEffect::OnCreate() {
  if (!Claim()) return;
  canvasObject = Canvas::Above(object);
  UtilFunction::SetUI_ActiveSelf(_particle, false);
}

void UITouchEffect::OnFrame() {
  if (!_particle || !Input::PointerDown()) return;
  // While the scene manager reports a wait, touches show nothing; with no manager at all they
  // still do.
  RvSceneManager* stack = RvSceneManager::Instance();
  if (!stack || !stack->IsWaitSceneCoroutine()) ShowTouch();
}

void UITouchEffect::ShowTouch() {
  Particles* copy = _particle ? TakeCopy() : nullptr;
  if (!copy) return;
  // A copy that can't be placed goes back to the front, so the next touch tries it first.
  if (!PlaceAtPointer(copy->object)) return effectQueue.push_front(copy);
  copy->object->SetActive(true);
  playing_.push_back(copy);
  Start(Play(copy));
  PlaySound();
}

Particles* UITouchEffect::TakeCopy() {
  // Copies destroyed in the meantime are dropped here. A new one is made only when no idle one is
  // left, so the pool grows no larger than needed.
  while (!effectQueue.empty()) {
    const Ref<Particles> idle = effectQueue.front();
    effectQueue.pop_front();
    if (idle) return idle;
  }
  Object* made = UtilFunction::AddChildPlaced(_particle->object->Parent(), _particle->object);
  made->SetName(_particle->object->Name() + "_" + std::to_string(nCount++));
  return made->Get<Particles>();
}

bool UITouchEffect::PlaceAtPointer(Object* copy) const {
  const Camera* camera = Camera::Main();
  const bool isOverScreen = canvasObject && canvasObject->GetMode() == Canvas::Mode::OverScreen;
  // Without a camera a place can only be worked out for a canvas drawn over the screen.
  if (!camera && !isOverScreen) return false;
  const Vec2 pointer = Input::PointerPosition();
  const Vec3 at = canvasObject ? UtilFunction::CalculatePositionFromMouseToRectTransform(canvasObject, camera, pointer)
                               : camera->ScreenToWorld(pointer);
  copy->SetPosition({at.x, at.y, 10});
  return true;
}

Routine UITouchEffect::Play(Ref<Particles> copy) {
  // The wait comes before the first test, so a copy just switched on gets a frame before it is
  // asked whether it is alive.
  do co_await EndOfFrame();
  while (copy && copy->Alive());
  std::erase(playing_, copy);
  if (!copy) co_return;
  copy->object->SetActive(false);
  effectQueue.push_back(copy);
}

void UITouchEffect::PlaySound() const {
  // A battle is silent to touches: its own sounds answer them.
  const RvSceneManager* stack = RvSceneManager::Instance();
  if (!touchSoundFile.empty() && stack && stack->GetTopSceneName() != "KxGamePlay02") Sound::Play(touchSoundFile);
}

void UITouchEffect::HideTouch() {
  // The routines stop first: a Play still running would queue its copy a second time.
  StopAllRoutines();
  for (const Ref<Particles>& copy : std::exchange(playing_, {}))
    if (copy) {
      copy->object->SetActive(false);
      effectQueue.push_back(copy);
    }
  UtilFunction::SetUI_ActiveSelf(_particle, false);
}

void UITouchEffect::OnDisable() { HideTouch(); }

void UITouchEffect::Set_SleepMode() {
  if (uiSleepBlack) uiSleepBlack->Set_SleepMode();
}
bool UITouchEffect::IsShowingWaiter() const { return uiSleepBlack && uiSleepBlack->IsShowingWaiter(); }
void UITouchEffect::SetBlackScreen(bool isBack, bool isDirect) {
  if (uiSleepBlack) uiSleepBlack->SetBlackScreen(isBack, isDirect);
}

void UITouchEffect::Describe(Fields& f) {
  FIELDS(f, _particle, touchSoundFile);
  OPTIONAL_FIELDS(f, uiSleepBlack);
}

// The bool exists only to make its initializer run once. Both lambdas look for the overlay when
// they are called; without one the screen counts as not showing.
static const bool isSleepScreenKnown = [] {
  Upward().IsSleepScreenShowing = [] {
    return UITouchEffect::Existing() && UITouchEffect::Existing()->IsShowingWaiter();
  };
  Upward().EndSleepScreen = [] {
    if (UITouchEffect* touches = UITouchEffect::Existing()) touches->SetBlackScreen(false, false);
  };
  return true;
}();
