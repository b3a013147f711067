#include <gtest/gtest.h>

#include "engine/LayoutFile.h"
#include "support/Harness.h"

// All rooms are linked here: every class that a layout names is known.
TEST(Layouts, HaveNoProblems) {
  Harness app;
  for (const LayoutFile::Problem& problem : LayoutFile::Problems(SOURCE_FOLDER "/content/layouts"))
    ADD_FAILURE() << problem.file << ":" << problem.line << ": " << problem.text;
}
