/*
 * Links sliders and labels to floats: the float sets the slider once, then the slider sets the
 * float.
 */
#include "devtools/small/ValueSliders.h"

#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

void BindValueSliders(Component* owner, const std::vector<Ref<Object>>& rows, std::initializer_list<float*> values,
                      const std::function<void()>& changed) {
  // Surplus rows or values are left unbound.
  for (std::size_t i = 0; i < std::min(rows.size(), values.size()); ++i) {
    // The listener keeps this bare pointer, so the float must live as long as the owner.
    float* const value = values.begin()[i];
    const auto show = [value, text = Ref(rows[i]->Find<Text>("Value"))] { text->SetText(Format("{0:F2}", *value)); };
    Slider& slider = *rows[i]->Find<Slider>();
    // Set before the listener is added, so the starting value does not call `changed`.
    slider.SetValue(*value);
    show();
    slider.onChanged.Add(owner, [value, show, changed](float to) {
      *value = to;
      show();
      if (changed) changed();
    });
  }
}
