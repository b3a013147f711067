#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class RvController;
struct UiPatchRow;

/// A callback taking the scene's controller; one without arguments.
using RvCallBackDelegate = std::function<void(RvController*)>;
using NoParamCallback = std::function<void()>;

enum class Bgm { NONE = 0, SAME = 1, PLAY = 2, CUSTOM = 3 };

/// Base of every screen, popup and menu. The root object of a scene bears the name of the controller's class.
///
/// How a screen lives:
///   opened      OnCreate (once) → OnEnable → OnLoaded → OnSet(payload) → motion → OnAnimEnded → OnFocus(true) → OnShow
///   covered     by a screen above it: OnFocus(false) → motion → OnDisable. A popup above only takes the focus
///   uncovered   OnEnable → motion → OnAnimEnded → OnFocus(true), and no OnSet
///   closed      OnFocus(false) → OnHide → motion → OnDisable; then it is destroyed, unless its layout has IsCache="1"
///   asked for   while it stands: what lies above closes, and it closes and opens, as the same object; a battle goes on
/// So OnCreate finds and wires the parts. OnEnable draws all that may have changed meanwhile, another day included.
/// OnSet takes the payload, beginning from the defaults: the widgets may be old. OnDisable ends all routines, wherever
/// they are: what one has covered, shown or held is let go by a guard within it (ui/RoutineGuards.h).
///
/// An override calls the base operation: it keeps the flags, the back-key time, the tooltip and the patch rows right.
/// An own OnKeyBack begins with CheckSceneWaitKey() and returns when it is true. A popup with a result sets
/// m_paramRetData and closes itself.
class RvController : public Component {
 public:
  // --- Hooks of the screen stack
  virtual void OnSet(const Value& data);
  virtual void OnShow();
  virtual void OnHide();
  virtual void OnFocus(bool isFocus);
  virtual void OnKeyBack();
  virtual void OnLoaded(const std::string& curSn, const std::string& openType);
  virtual void OnAnimEnded(const std::string& curSn, const std::string& openType);
  virtual void OnTutorialEnter();
  virtual void OnStartWithoutSceneManager() {}  // opened alone, for testing one screen
  virtual void OnEnableFS() {}                  // once per activation, never before the first frame

  // --- Hooks of the engine
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  /// One-shot callbacks of the opener, for the next activation and deactivation by the stack.
  RvCallBackDelegate OnActive, OnDeactive;
  Bgm BgmType = Bgm::NONE;
  std::string BgmName;
  bool IsCache = false;    // kept, inactive, after it closes
  bool IsMessage = false;  // a popup that tells something: a further one waits until it is closed
  std::string CurrentBgm;
  bool IsStarted = false;
  bool IsOpenShow = false;
  bool IsAnimEnded = false;
  bool IsOpenFocus = false;
  bool IsCheckTutorial = false;
  Value m_paramRetData;  // the opener's OnDeactive callback reads it

  /// True when this screen must ignore the back key and similar input now.
  bool CheckSceneWaitKey();

  RvController* ParentController() const { return _parentController; }
  void SetParentController(RvController* pc);
  void AddChildController(RvController* cc);
  std::vector<Ref<RvController>>& GetChildControllerList() { return _listChildController; }

  void StartUIPatch();
  void StopUIPatch();

  /// Listens to an event while the screen is shown; ends by itself when it is hidden or destroyed. Call it in OnEnable:
  ///   Listen(UtilEventManager::checkInvenUpdate, &KxGamePopup_Bag::OnInventory);
  template <class Class, class... Args>
  void Listen(Event<Args...>& event, void (Class::*handler)(Args...)) {
    const auto token = event.Add(static_cast<Class*>(this), handler);
    listening_.push_back([&event, token] { event.Remove(token); });
  }

 protected:
  /// Closes this scene through the queue.
  void CloseThis(bool imme = false);

 private:
  void TryPatch();
  Routine ApplyPatchCo(std::shared_ptr<const UiPatchRow> row);
  std::string FlagsText() const;
  Ref<RvController> _parentController;
  std::vector<Ref<RvController>> _listChildController;
  std::vector<RoutineHandle> coList;
  std::vector<std::function<void()>> listening_;
  bool bPatched = false;
};
