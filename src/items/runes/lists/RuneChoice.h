#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Value.h"

class ItemCardList;
struct ItemShowData;
struct RuneData;

/// What a tap on a rune in a list does.
enum class RuneMode { Equip, Sell, Lock };

/// The list of the rune tab and that of the equipment popup are used alike for selling and locking.
namespace RuneChoice {
/// Nothing is ticked; the runes of these serial numbers are marked as tried on.
void ClearCheckCard(ItemCardList& list, const std::vector<std::int32_t>& triedOn = {});
/// Locked runes are covered in both modes, and show their lock while locking. They still take taps.
bool CheckDisableHandler(ItemShowData& entry, RuneMode mode);
/// Ticks or unticks it, or asks the server to lock or unlock it.
void Tap(ItemShowData& entry, RuneMode mode);
void CheckAll(ItemCardList& list);

std::int64_t RefundPrice(const ItemCardList& list);  // of those that are ticked
void SellChecked(const ItemCardList& list);

/// Moves the frame of the selected card; to none takes it away.
void Select(Ptr<ItemShowData>& selected, const Ptr<ItemShowData>& entry);
}  // namespace RuneChoice

/// Popups about runes stand beside what has opened them, which can still be tapped. An open one takes the new data.
void ShowBeside(const std::string& popup, Value data, std::function<void()> closed = {});
void CloseRuneInfoPopups();
void CloseRunePopups();  // these two, and the list of a set
bool IsRuneWorkOpen();   // it tells the screens below at its end what has changed

/// The rune that an event of the hub is about, or none.
Ptr<RuneData> RuneOfEvent(const Value::List& listParams);
/// For the server's statistics, which count advanced players apart.
std::uint8_t HighRuneFlag();
