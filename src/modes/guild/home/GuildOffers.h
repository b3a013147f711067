#pragma once

#include <vector>

#include "engine/base/Value.h"
#include "net/requests/ShopList.h"

struct ShopData;

/// What one of the guild's shops offers now, in the server's order. All have their row.
std::vector<Ptr<ShopData>> GuildOffers(_tagSHOPTYPE shop);
