// All tables that ship, loaded. Whoever edits one learns from the tests here what the game relies on.
#pragma once
#include "ShippedContent.h"
#include "TestWorld.h"
#include "masterdata/GameDataMgr.h"

struct ShippedTables : testing::Test {
    void SetUp() override {
        OpenShippedContent();
        for (auto load :
             {&GameDataMgr::InitAsync, &GameDataMgr::InitAsync_Diorama, &GameDataMgr::InitAsync_Tower, &GameDataMgr::InitAsync_Arena}) {
            auto loading = (data.*load)();
            while (loading.Step()) Frames(1);
        }
        for (auto& line : g_Lines)
            if (line.find(".tsv:") != line.npos || line.find("DBPack:") != line.npos) ADD_FAILURE() << line;
        ASSERT_TRUE(data.IsInitialized() && data.IsInitialized_Diorama() && data.IsInitialized_Tower() && data.IsInitialized_Arena());
    }
    GameDataMgr& data = *GameDataMgr::I();
};
