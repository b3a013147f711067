/*
 * Keeps the look of a tab in step with its toggle. The first frame finds the toggle and the label,
 * subscribes to changes and shows the present state once; from then on each change runs ShowState,
 * which reads the toggle anew instead of taking the value from the event.
 */
#include "ui/widgets/UiToggleTextColor.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UiToggleTextColor);

void UiToggleTextColor::OnFirstFrame() {
  if (!m_Toggle) m_Toggle = object->Get<Toggle>();
  if (!m_Toggle) return;
  m_Toggle->onChanged.Add(this, [this](bool) { ShowState(); });
  // A label that is already set wins over the search by name.
  if (!m_Label)
    m_Label = UtilFunction::FindChildByNameComponent<Text>(UtilFunction::FindChildByName(m_Toggle->object, "Button"),
                                                           "Label");
  // The event tells of changes only, so the state at the start needs its own call.
  ShowState();
}

void UiToggleTextColor::ShowState() {
  if (!m_Toggle) return;
  const bool isOn = m_Toggle->IsOn();
  if (m_Label) {
    m_Label->SetColor(isOn ? m_TabTextNormalColor : m_TabTextDiableColor);
    bool isShadowSet = false, isOutlineSet = false;  // the first of each; an outline is a kind of shadow
    for (ShadowEffect* effect : m_Toggle->object->FindAll<ShadowEffect>()) {
      const bool isOutline = dynamic_cast<OutlineEffect*>(effect) != nullptr;
      // The search for shadows yields outlines too, so each kind has its own flag. Of an outline
      // and two shadows, the outline and the first shadow are switched and the second shadow is
      // left as it was.
      if (std::exchange(isOutline ? isOutlineSet : isShadowSet, true)) continue;
      effect->SetEnabled(isOutline ? (isOn ? m_isTabTextNormalOutline : m_isTabTextDisableOutline)
                                   : (isOn ? m_isTabTextNormalShadow : m_isTabTextDisableShadow));
    }
  }
  UtilFunction::SetUI_ActiveSelf(m_TabDeco, isOn);
  if (m_TabIcon) m_TabIcon->SetColor(isOn ? m_TabIconNormalColor : m_TabIconDiableColor);
}

void UiToggleTextColor::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, m_Toggle, m_Label, m_TabIcon, m_TabDeco);
  FIELDS(f, m_TabTextNormalColor, m_TabTextDiableColor, m_TabIconNormalColor, m_TabIconDiableColor,
         m_isTabTextNormalShadow, m_isTabTextNormalOutline, m_isTabTextDisableShadow, m_isTabTextDisableOutline);
}
