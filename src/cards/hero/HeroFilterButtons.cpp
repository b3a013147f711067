/*
 * Finds the filter's buttons by name below an owner, ties them to one callback and shows which of
 * them are on. Bind has to run before Show, as it fills the lists that Show walks through. A tap
 * changes no filter here; it only passes the mask's member pointer and the button's index to the
 * callback. Two static helpers work out the new mask, in which button n stands for bit n - 1.
 */
#include "cards/hero/HeroFilterButtons.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "cards/hero/HeroListTypes.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "ui/UiSetters.h"

using UtilFunction::LogWarning, UtilFunction::SetUI_ActiveSelf;

void HeroFilterButtons::Bind(Component* owner, std::int32_t lastElement,
                             const std::function<void(Mask, std::int32_t)>& tapped) {
  constexpr std::int32_t lastClass = 5;
  const auto bind = [&](const char* subject, std::int32_t last, Mask mask) {
    std::vector<contentButton> buttons;
    const Object* group = owner->object->Find(Format("Group_{0}", subject));
    for (std::int32_t index = 0; group && index <= last; ++index) {
      const std::string name = Format("Btn{0}_{1:D1}", subject, index);
      Button* const button = group->Find<Button>(name);
      if (!button) {
        // The first gap in the numbering ends the search, so buttons after a missing one stay
        // unbound.
        LogWarning(Format("*** Warning {0}::FindObjects() not find -> {1}", owner->ClassName(), name));
        break;
      }
      // Without this, binding twice would leave two handlers, and one tap would switch a bit on
      // and off again.
      button->onClick.RemoveAll();
      // Captured by value, since the index and the callback's parameter are gone by the time of a
      // tap.
      button->onClick.Add(owner, [=] { tapped(mask, index); });
      buttons.push_back({index, button, button->object->Find<Image>("SelectImage")});
    }
    return buttons;
  };
  listGroupAttr = bind("Attr", lastElement, &HeroListFilter::nAttr);
  listGroupClass = bind("Class", lastClass, &HeroListFilter::nClass);
  listGroupStar = bind("Star", highestStarGrade, &HeroListFilter::nStar);
}

void HeroFilterButtons::Show(const HeroListFilter& filter) const {
  const auto show = [](const std::vector<contentButton>& buttons, std::int32_t mask) {
    for (const contentButton& button : buttons)
      SetUI_ActiveSelf(button.selectImage, HeroListFilter::CheckBitFilter(button.nIndex, mask));
  };
  show(listGroupAttr, filter.nAttr);
  show(listGroupClass, filter.nClass);
  show(listGroupStar, filter.nStar);
}

void HeroFilterButtons::SetBitFilter(std::int32_t index, std::int32_t& mask) {
  // Index 3 flips the bit of value 4: mask 1 becomes 5, and the next tap makes it 1 again. Index 0
  // clears the mask.
  mask = index < 1 ? 0 : mask ^ (1 << (index - 1));
}

void HeroFilterButtons::SetBitFilter_Exclusive(std::int32_t index, std::int32_t& mask) {
  // Index 3 gives mask 4 and drops the other bits; if that button already counts as on, the whole
  // mask becomes 0.
  mask = index < 1 || HeroListFilter::CheckBitFilter(index, mask) ? 0 : 1 << (index - 1);
}
