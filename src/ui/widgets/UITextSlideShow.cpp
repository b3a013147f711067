/*
 * Slides an overlong line leftwards inside its window by a routine, then asks for another round.
 * Init measures both widths and the starting place before it starts the slide, so it has to come
 * before PlaySlideShow. When a slide has run its course it only raises a flag, and the next
 * OnFrame starts the new one from outside the routine.
 */
#include "ui/widgets/UITextSlideShow.h"

#include <utility>

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(UITextSlideShow);

void UITextSlideShow::Init(const std::string& text) {
  // Replaces the speed set through the fields, on every call.
  m_speed = 0.3f;
  m_text->SetText(text);
  m_maskLength = m_mask->object->Size().x;
  m_textLength = m_text->PreferredWidth();
  const Vec3 place = m_text->object->LocalPosition();
  m_textBeginPos = {m_text->object->Parent()->Area().x, place.y, place.z};
  PlaySlideShow();
}

void UITextSlideShow::PlaySlideShow() {
  // Two routines at once would both push the same line, so the old one ends first.
  StopSlideShow();
  sliding_ = Start(Slide());
}

Routine UITextSlideShow::Slide() {
  Object* const line = m_text->object;
  line->SetLocalPosition(m_textBeginPos);
  // A line that fits stays at its start and raises no flag, so nothing repeats.
  if (m_maskLength >= m_textLength) co_return;
  // Read before the wait, so the delay counts as elapsed time: at speed 0.3 and a delay of 2, the
  // first step is already about 0.6.
  const double start = Clock::Time();
  co_await Seconds(m_preDelay);
  // The way to go is the part that doesn't fit: a text of 160 in a window of 100 moves by 60, plus
  // what the last step overshoots.
  while (m_textBeginPos.x - line->LocalPosition().x < m_textLength - m_maskLength) {
    const float step = m_speed * static_cast<float>(Clock::Time() - start);  // it gathers speed
    line->SetLocalPosition(line->LocalPosition() - Vec3(step, 0));
    co_await EndOfFrame();
  }
  co_await Seconds(m_postDelay);
  m_reserveSlide = true;
}

void UITextSlideShow::OnFrame() {
  if (std::exchange(m_reserveSlide, false)) PlaySlideShow();
}

void UITextSlideShow::ShowObjectInfo() const {
  const Object* line = m_text->object;
  const auto tell = [](const char* name, auto value) { UtilFunction::Log(Format("{0} : {1}", name, value)); };
  const auto tellPlace = [](const char* name, Vec3 at) {
    UtilFunction::Log(Format("{0} : ({1}, {2}, {3})", name, at.x, at.y, at.z));
  };
  UtilFunction::Log("[ShowObjectInfo] --------------");
  tell("m_preDelay", m_preDelay);
  tell("m_postDelay", m_postDelay);
  tell("m_speed", m_speed);
  tell("m_maskLength", m_maskLength);
  tell("m_textLength", m_textLength);
  tellPlace("m_textBeginPos", m_textBeginPos);
  tellPlace("m_text.rectTransform.localPosition", line->LocalPosition());
  tellPlace("m_text.rectTransform.sizeDelta", line->SizeDelta());
  tell("m_text.preferredWidth", m_text->PreferredWidth());
  tell("m_text.preferredHeight", m_text->PreferredHeight());
}

void UITextSlideShow::Describe(Fields& f) { FIELDS(f, m_mask, m_text, m_preDelay, m_postDelay, m_speed); }
