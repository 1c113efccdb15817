#pragma once

#include "data/records/ItemMessages.h"
#include "data/requests/MasterData.h"

namespace ZVK {

class ItemRequestManager : public Service {
public:
    void GetItems(Callback<std::shared_ptr<GetItemResponse>> done) { _getItemRequest.Get(std::move(done)); }
    void GetEquipSet(Callback<std::shared_ptr<GetEquipmentSetsResponse>> done) {
        _getEquipSetRequest.Get(std::move(done));
    }

private:
    Table<&GetItemResponse::Items> _getItemRequest{"GetItemRequest", "GetItem", "game_item"};
    Table<&GetEquipmentSetsResponse::Sets> _getEquipSetRequest{"GetEquipSetRequest", "GetEquipmentSets",
                                                               "game_equipset"};
};

}  // namespace ZVK
