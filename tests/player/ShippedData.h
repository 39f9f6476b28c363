// The master data that ships, for tests that need whole kaiju, and a key for what is saved.
#pragma once

#include "ShippedContent.h"
#include "TestKeys.h"
#include "TestWorld.h"
#include "engine/Resources.h"
#include "masterdata/GameDataMgr.h"

struct ShippedData : testing::Test {
    void SetUp() override {
        OpenShippedContent();
        for (auto load : {&GameDataMgr::InitAsync, &GameDataMgr::InitAsync_Diorama}) {
            auto loading = (data.*load)();
            while (loading.Step()) Frames(1);
        }
        ASSERT_TRUE(data.IsInitialized() && data.IsInitialized_Diorama());
    }
    TestKeys keys;
    GameDataMgr& data = *GameDataMgr::I();
};
