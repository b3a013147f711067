#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Value.h"

struct InventoryData;
struct ListInventoryDatas;
struct RewardShowData;

/// On what occasion items came that are told in the chat.
enum class _tagChatItemGetType : std::int32_t {
  EVENT_ITEMDRAW = 1002,
  AREAMODE_GUILD_DUNGEON = 2008,
  AREAMODE_PVP_DUNGEON = 2010,
  AREAMODE_BOSS_RAID = 2012
};

/// Popups of things that came, and of things to be used.
namespace UtilFunction {
// --- Rewards, one behind the other. A hero is shown by its ticket, whose ISN is the hero's HSN
void DrawGetItems(const Ptr<ListInventoryDatas>& lInventoryDatas);  // takes out what was shown
void DrawGetItems(const Ptr<ListInventoryDatas>& lInventoryDatas,
                  std::function<void(const Ptr<ListInventoryDatas>&)> finished, std::int32_t nFlow = 0);
/// More about one of them. "KxGamePopup_GetItem" gets a list with a Ptr<RewardShowData>.
void DrawGetItemPopup(const Ptr<RewardShowData>& reward);

// --- Using a thing: at once, or after the player has chosen what the thing asks for. The choices are about
// m_LastUseInventoryData
void OpenUseItemPopup(const Ptr<InventoryData>& sInventoryData, std::int32_t nShopID);
/// Asks how many to use, or which of its things a ticket shall bring. Its row is known.
void OpenItemUsePopup(const Ptr<InventoryData>& sInventoryData);
/// For a promotion to another star grade; "KxGamePopup_SelectHero" gets the heroes as a list of Ptr<HeroData>.
void OpenSelectHeroPopup(const Ptr<InventoryData>& sInventoryData);
void CallbackHandlerSelectHero(std::int32_t nHSN);
void CallbackHandlerSelectRuneType(std::int32_t nRuneType);
void CallbackHandlerChangeName(const std::string& sName);

// --- Tells everybody and the guild of rare things
void SendGetRareItem(_tagChatItemGetType itemGetType, const std::vector<Ptr<ListInventoryDatas>>& rewards);
void SendGetRareItem(_tagChatItemGetType itemGetType, std::int32_t itemID, std::int32_t amount);
}  // namespace UtilFunction
