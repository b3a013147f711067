#include "net/requests/ShopList.h"

#include "core/Upward.h"
#include "net/UserData.h"
#include "net/records/Shop.h"
#include "net/requests/Requests.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

bool Net::isPurchaseInShop = false;
std::int32_t Net::autoWarCnt = 0;

namespace {
constexpr const char* waiting = "SendPacket_ShopList";
_tagSHOPTYPE openShopType = _tagSHOPTYPE::NONE;  // with the answer

/// `isNew`: its goods have just come.
void OpenShop(_tagSHOPTYPE type, bool isNew) {
  const Value::List data{type, isNew};
  if (type == _tagSHOPTYPE::GUILDSHOP || type == _tagSHOPTYPE::GUILDMASTERSHOP)
    Net::PopUp("KxGamePopup_Guild_Shop", data);
  else
    Net::AddScreen("KxGameScreen_Shop", data);
}
}  // namespace

void Net::Open_ShopList(_tagSHOPTYPE _openShopType) {
  if (_openShopType != _tagSHOPTYPE::NONE && UserData::lShopDatas->Datas.empty())
    SendPacket_ShopList(_openShopType);
  else
    OpenShop(_openShopType, false);
}

void Net::SendPacket_ShopList(_tagSHOPTYPE _openShopType) {
  openShopType = _openShopType;
  if (Send(CI_ShopList, 2, 0)) Upward().ShowSceneAnimWaiter(true, waiting, true, nullptr);
}

namespace {
void OnResponse_ShopList(InPacket& iPacket) {
  Upward().ShowSceneAnimWaiter(false, waiting, true, nullptr);
  if (Net::ReadResult(iPacket)) return;
  UserData::lShopDatas = Net::Read<ShopDatas>(iPacket);
  if (openShopType == _tagSHOPTYPE::NONE) return Net::Answered(IC_ShopList);
  OpenShop(openShopType, true);
}

void InitPacket_ShopList() {
  openShopType = _tagSHOPTYPE::NONE;
  Net::isPurchaseInShop = false;
  Net::autoWarCnt = 0;
  Net::AddPacketHandlers({{IC_ShopList, OnResponse_ShopList}});
}
const Net::Family family(Net::Family::ShopList, InitPacket_ShopList);
}  // namespace
