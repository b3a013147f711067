#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

/// For a bright button with dark writing, which can't be read when it is only dimmed: while it is switched off it wears
/// another face and another ink. A face or a colour that the game has chosen is left alone.
class DisabledLook : public Component {
 public:
  void OnLateFrame() override {
    const Selectable* const button = object->Get<Selectable>();
    const bool isOff = button && !button->Interactable();
    if (isOff == wasOff_) return;
    wasOff_ = isOff;
    isOff ? Change(usual_, disabled_) : Change(disabled_, usual_);
  }
  void Describe(Fields& f) override {
    f("usualFace", usual_.face)("usualInk", usual_.ink)("disabledFace", disabled_.face)("disabledInk", disabled_.ink);
    f("wasOff", wasOff_);  // a copy has the look of its original
  }

 private:
  struct Look {
    Ref<Sprite> face;
    Color ink;
  };
  void Change(const Look& from, const Look& to) const {
    Image* const image = object->Get<Image>();
    if (!image || !from.face || image->SpriteName() != from.face->Name()) return;
    image->SetSprite(to.face);
    for (Text* const text : object->FindAll<Text>(Search::All)) {
      const float alpha = text->GetColor().a;
      if (text->GetColor() == from.ink.WithAlpha(alpha)) text->SetColor(to.ink.WithAlpha(alpha));
    }
  }

  Look usual_, disabled_;
  bool wasOff_ = false;
};
REGISTER_COMPONENT(DisabledLook);
