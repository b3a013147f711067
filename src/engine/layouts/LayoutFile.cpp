/*
 * Turns XML text into object trees and gathers what went wrong on the way. Build reads the text
 * into nodes and hands them to a LayoutBuilder together with the problem list; Problems runs it
 * over a folder and destroys each result. UseTheme changes the one current theme, so it must come
 * before the layouts that need its colours and styles.
 */
#include "engine/layouts/LayoutFile.h"

#include <algorithm>
#include <exception>
#include <filesystem>

#include "engine/assets/AssetReader.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/layouts/LayoutBuilder.h"
#include "engine/layouts/LayoutTheme.h"
#include "engine/objects/Object.h"

// No problem list is passed, so the faults of a layout loaded this way go to the log.
static const AssetReader readLayout(typeid(Object), {".xml"}, [](std::string_view bytes, const std::string& name) {
  return static_cast<Thing*>(LayoutFile::Build(bytes, name));
});

Object* LayoutFile::Build(std::string_view xml, const std::string& name, std::vector<Problem>* problems) {
  std::vector<Problem> found;
  LayoutNode root;
  int line = 0;
  std::string error;
  Object* built = nullptr;
  if (!LayoutNode::Read(xml, root, line, error)) {
    found.push_back({name + ".xml", line, error});
  } else {
    try {
      built = LayoutBuilder(name, found).Build(root);
    } catch (const std::exception& fault) {  // of a component that is made here
      // `built` is still null after a throw. The exception carries no line, so the problem gets
      // that of the root.
      found.push_back({name + ".xml", root.line, std::string("can't be built: ") + fault.what()});
    }
  }
  if (problems) {
    problems->insert(problems->end(), found.begin(), found.end());
  } else {
    for (const Problem& problem : found)
      Log::Warning(problem.file + ":" + std::to_string(problem.line) + ": " + problem.text);
  }
  return built;
}

bool LayoutFile::UseTheme(std::string_view xml, const std::string& file) {
  return LayoutTheme::Current().Read(xml, file);
}

std::vector<LayoutFile::Problem> LayoutFile::Problems(const std::string& folder) {
  std::vector<std::filesystem::path> files;
  std::error_code fault;
  for (std::filesystem::recursive_directory_iterator at(folder, fault), end; !fault && at != end; at.increment(fault))
    if (at->path().extension() == ".xml") files.push_back(at->path());
  // Directories are walked in no fixed order; sorting gives the same report on each run.
  std::sort(files.begin(), files.end());
  std::vector<Problem> problems;
  if (files.empty()) problems.push_back({folder, 0, "no layouts here"});
  for (const std::filesystem::path& file : files) {
    const std::optional<std::string> xml = Files::Read(file.string());
    if (!xml) {
      problems.push_back({file.filename().string(), 0, "can't be read"});
      continue;
    }
    Object::DestroyNow(Build(*xml, file.stem().string(), &problems));
  }
  return problems;
}
