#pragma once

#include "data/requests/MasterData.h"
#include "engine/Record.h"

// Included only where request managers are made, as in RequestManagers.cpp: the descriptions of all that their
// endpoints send and receive are compiled there, which takes longer than all else.

namespace ZVK {

template <class Message, class Reply>
Endpoint<Message, Reply>::Endpoint(const char* name, Method method, Mark marks)
    : BaseZvkRequest(name, method, marks, *Message::Record().Type, Reply::Record()) {}

template <class Reply, class List, List Reply::* Rows>
Table<Rows>::Table(const char* name, const char* collection)
    : _endpoint(name, GET, Initial | Needed), _collection(collection), _type(Engine::Detail::FieldTypeOf<List>) {}

}  // namespace ZVK
