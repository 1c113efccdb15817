#pragma once

#include "engine/Record.h"

#include <span>

// The records that travel between the client and the game server: one pair of files for each topic,
// with `…Messages.h` for what is sent and answered about it.

namespace ZVK {

// The classes that may be named in a text, file by file.
std::span<const Engine::RecordTable* const> RecordTables();

// Makes them known to the JSON reader and writer. Called before anything is read, by each server and client.
void AddRecords();

}  // namespace ZVK

// Each file of shared records ends in the table of its classes; Records.cpp collects the tables.
#define RECORD_TABLE(Table, ...)                                                                                       \
    static constexpr const Engine::RecordInfo& (*Table##Classes[])() = {FOR_EACH(RECORD_ENTRY, , __VA_ARGS__)};        \
    extern const Engine::RecordTable Table;                                                                            \
    const Engine::RecordTable Table = {"ZVK.Shared", "zvk.shared", Table##Classes};
#define RECORD_ENTRY(Unused, Class) &Class::Record,
