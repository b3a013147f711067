/*
 * Packs the test's layouts into an archive, opens it as content and destroys its assets at the
 * end.
 */
#include "support/TestScenes.h"

#include <zip.h>

#include <stdexcept>

#include "engine/assets/Content.h"

TestScenes::TestScenes(const std::string& folder, const std::map<std::string, std::string>& xmlByName) {
  const std::string file = folder + "/test-layouts";
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  for (const auto& [name, xml] : xmlByName) {
    const std::string entry = "layouts/" + name + ".xml";
    // The 0 leaves the buffer with the caller: the texts are read only at zip_close, so the map
    // must live until then.
    const zip_int64_t index =
        zip_file_add(archive, entry.c_str(), zip_source_buffer(archive, xml.data(), xml.size(), 0), ZIP_FL_OVERWRITE);
    zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
  }
  zip_close(archive);
  std::string fault;
  content_ = Content::Open(file, Content::Kind::OfATest, fault);
  if (!content_) throw std::runtime_error("the test's layouts: " + fault);
}

TestScenes::~TestScenes() { content_->DestroyAssets(); }
