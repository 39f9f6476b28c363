// Small help for those who fill or read server records.
#pragma once
#include "engine/Record.h"

// A new answer with a new result, to be filled.
template <class R>
auto& NewAnswer(Shared<R>& slot) {
    slot = Shared<R>::Make();
    slot->result = decltype(slot->result)::Make();
    return *slot->result;
}
template <class T>
void NewRecord(Shared<T>& record) {
    record = Shared<T>::Make();
}
template <class T>
T& AddRecord(List<Shared<T>>& list) {
    list.push_back(Shared<T>::Make());
    return *list.back();
}
// One record for each id, in order. Empty, never none.
template <class T>
List<Shared<T>> RecordsOf(const List<u64>& ids, u64 T::* field) {
    auto list = List<Shared<T>>::Empty();
    for (u64 id : ids) AddRecord(list).*field = id;
    return list;
}
// For a log: a line for each field.
template <class T>
std::string DebugClassElement(const Shared<T>& record) {
    if (!record) return "null";
    std::string text;
    for (auto& field : engine::RecordOf<T>().fields) {
        text += field.name + ":";
        field.type->Format(field.In(record.get()), text);
        text += '\n';
    }
    return text;
}
