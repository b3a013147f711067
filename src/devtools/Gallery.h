#pragma once

#include "ui/stack/RvController.h"

/// Pages with all that the interface is made of, for people to look at: whether it is one family, and what a change of
/// the theme or of a widget does to it. The page "Gallery" needs no code; here stands what the layouts of the others
/// can't tell.
///
///   client --alone GalleryWidgets

/// Lists, choices, numbers, small widgets.
class GalleryWidgets : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnShow() override;
};

/// The card of a skill in all its states.
class GallerySkills : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> Cards, CardTemplate;
};

/// Dialogs, notices, waiters and tooltips, each behind a button. The payload is the name of one to open at once:
///
///   client --alone GalleryNotices --data '"Price"' --headless --shot price.png
class GalleryNotices : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnShow() override;
  void Describe(Fields& f) override;

  static std::vector<std::string> Names();
  static void Open(const std::string& name);

 private:
  Ref<Object> Choices, ChoiceTemplate;
  std::string first_;
};
