#pragma once

#include <functional>

class Component;

/// Signs the player in with the account of another platform's devices; on all others nothing happens. Its id then
/// stands in Setting_AppleID. Neither call comes once the owner is gone.
void LoginAppleID(Component* owner, std::function<void()> signedIn, std::function<void()> failed);
