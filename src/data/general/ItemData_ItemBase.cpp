/*
 * Translates the type text of each item row into eItemType while loading, so that later code can
 * compare enums instead of texts. The table of names below is the link between the two, and
 * EnumNames gives it out.
 */
#include "data/general/ItemData_ItemBase.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace {
// Each entry ties a text to its enumerator by name, so the order here carries no meaning. An
// enumerator without an entry is absent from what EnumNames returns.
constexpr EnumName<eItemType> eItemType_names[] = {
    {"None", eItemType::None},
    {"Follower", eItemType::Follower},
    {"Coin", eItemType::Coin},
    {"Bomb", eItemType::Bomb},
    {"Wall", eItemType::Wall},
    {"FinishLine", eItemType::FinishLine},
    {"StartLine", eItemType::StartLine},
    {"RoadPlane", eItemType::RoadPlane},
    {"PortalIn", eItemType::PortalIn},
    {"PortalOut", eItemType::PortalOut},
    {"RandomItem", eItemType::RandomItem},
    {"RandomBox", eItemType::RandomBox},
    {"ShieldSuper", eItemType::ShieldSuper},
    {"MagnetSuper", eItemType::MagnetSuper},
    {"TutorLine", eItemType::TutorLine},
    {"ShieldNormal", eItemType::ShieldNormal},
    {"MagnetNormal", eItemType::MagnetNormal},
    {"SpeedDown", eItemType::SpeedDown},
    {"SpeedUp", eItemType::SpeedUp},
    {"ScaleDown", eItemType::ScaleDown},
    {"ScaleUp", eItemType::ScaleUp},
    {"Laser", eItemType::Laser},
    {"Candy", eItemType::Candy},
    {"HeadPlus", eItemType::HeadPlus},
    {"ItemProp", eItemType::ItemProp},
    {"HeadAcc", eItemType::HeadAcc},
    {"ShieldAcc", eItemType::ShieldAcc},
    {"MagnetAcc", eItemType::MagnetAcc},
    {"SpeedAcc", eItemType::SpeedAcc},
    {"ItemBlind", eItemType::ItemBlind},
    {"ItemBounce", eItemType::ItemBounce},
    {"ItemReverse", eItemType::ItemReverse},
    {"ItemFrozen", eItemType::ItemFrozen},
    {"MoveVelocity", eItemType::MoveVelocity},
    {"MovePath", eItemType::MovePath},
    {"Trigger_In", eItemType::Trigger_In},
    {"Trigger_Out", eItemType::Trigger_Out},
    {"TestEditor", eItemType::TestEditor},
    {"DotDamage", eItemType::DotDamage},
    {"DoubleAcc", eItemType::DoubleAcc},
};
}  // namespace

// The parameter has no name because only its type counts: it selects this overload among those of
// the other enums. The span stays valid for the whole run, as the array has static storage.
std::span<const EnumName<eItemType>> EnumNames(eItemType) { return eItemType_names; }

void ItemData_ItemBaseRow::Init_Editor_LoadRow() {
  objType = UtilFunction::ToEnum(excelData.ItemType, eItemType::None);
  // A text that reads "None" is reported just like an unknown one.
  if (objType == eItemType::None)
    Log::Error(Format("*** Error Init_Editor_LoadRow ItemData_ItemBase ID={0} ItemType={1}", excelData.ItemID,
                      excelData.ItemType));
  // This must come after the message, which still prints the text. A second call on the same row
  // would find nothing left to translate.
  excelData.ItemType.clear();
}
