// The screens of the collection as they ship, offline.
#pragma once
#include <stdexcept>

#include "masterdata/DBCharaParam.h"
#include "outgame/OutGameClient.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

struct CollectionScreens : OutGameClient {
    CollectionScreens() { net.CrntAccessPoint(AccessPoint::Offline); }
    static User::UserCharaData& Kaiju(const std::string& name) {  // the player's first of that name
        for (auto& [id, kaiju] : User::UserParam::I()->UserCharaDicList())
            if (kaiju->BaseParam()->m_Name == name) return *kaiju;
        throw std::out_of_range(name);
    }
    static u64 IdOf(const std::string& name) { return Kaiju(name).UserCharaId(); }
    static std::string Cell(const std::string& name) {  // all that it tells
        auto cell = Driver::Find(name);
        return cell ? Driver::LabelOf(*cell) : std::string();
    }
};
