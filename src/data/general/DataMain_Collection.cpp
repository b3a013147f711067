/*
 * Lays the heroes of the collection table out as the pages of a book once the rows are loaded.
 * CollectionRow sends a hero to the upper or lower half, and each half has its own Track of page
 * and group while the rows pass by in table order. Pages are added to ListCollection as they are
 * needed, and GetBookData hands them out.
 */
#include "data/general/DataMain_Collection.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Log.h"

Ptr<const stBookData> DataMain_Collection::GetBookData(std::int32_t nKeyNo) {
  // Load has to come before the range check, as the page count is 0 until the rows are laid out.
  Load();
  if (nKeyNo < 0 || nKeyNo >= GetCollectionListCount()) return {};
  return ListCollection[static_cast<std::size_t>(nKeyNo)];
}

void DataMain_Collection::OnLoaded() {
  std::array<Track, RowCount> tracks;
  for (const auto& [id, row] : DicResource) {
    const std::int32_t half = row->excelData.CollectionRow;
    if (half == 0 || half == 1)
      Place(row, tracks[static_cast<std::size_t>(half)]);
    else
      Log::Warning(Format("*** Error {0}, IndexKey={1}, CollectionRow={2}", Name(), id, half));
  }
}

void DataMain_Collection::Place(const Row& row, Track& track) {
  const stResData_Collection& hero = row->excelData;
  // A first row or a change of group opens a title page, so the rows of a group must follow one
  // another within their half. Six heroes of a first group put the title on page 0 and heroes on
  // pages 1 and 2; the next title goes to page 3.
  if (track.page == -1 || track.group != hero.CollectionGroupName) {
    track.group = hero.CollectionGroupName;
    Ptr<stRowData>& title = HalfOf(track.page + 1, hero.CollectionRow);
    if (!title) title = Make<stRowData>();
    title->groupNo = track.group;
    title->groupName = ResManagerMessage::GetMsg(track.group);
    track.page += 2;  // heroes begin on the page after the title
  }
  const auto isFull = [](const Ptr<stRowData>& half) { return half && half->listHeroBook.size() == HeroCount; };
  if (isFull(HalfOf(track.page, hero.CollectionRow))) ++track.page;
  Ptr<stRowData>& heroes = HalfOf(track.page, hero.CollectionRow);
  if (!heroes) {
    heroes = Make<stRowData>();
    heroes->groupNo = track.group;
  }
  heroes->listHeroBook.push_back(row);
}

// The slot returned lies inside the page object, not in the vector, so the reference stays valid
// when more pages are added.
Ptr<stRowData>& DataMain_Collection::HalfOf(int page, std::int32_t half) {
  const auto place = static_cast<std::size_t>(page);
  while (ListCollection.size() <= place) ListCollection.push_back(Make<stBookData>());
  return ListCollection[place]->rowDatas[static_cast<std::size_t>(half)];
}
