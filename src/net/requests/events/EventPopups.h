#pragma once

#include <cstdint>

/// Popups that nobody asked for: news and rewards after the login and with each new day, one behind the other, then now
/// and then an offer at home and on the world map. None before the player has won the second stage.
namespace Net {
/// Fills the queues anew. Above 0: a day has begun for the player.
void SetEventPopup(std::int32_t isDailyInit);
/// Each opens the next popup that is due, if any.
void ShowHomeEventPopup();
void ShowWorldMapEventPopup();
void CallbackHandlerNextPopup();  // of those after the login

/// Begins the offers that the player's level has reached.
void CheckPlayerLevelPackage();
}  // namespace Net
