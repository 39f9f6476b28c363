// The dioramas on the device. Where a test starts the store anew, it is another run of the game.
#include "masterdata/DBDiorama.h"
#include "net/Records.h"
#include "net/api/diorama.h"
#include "player/Interrupted.h"
#include "player/ShippedData.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"
#include "player/localsave/LocalDiorama.h"

using namespace webif::diorama;
using User::UserDioramaData;

namespace {

constexpr u64 Wasteland = 1001, City = 1002, Kaiju = 2001, Pose = 3002;
constexpr char Name[] = "海,山&空+<_e2]<_e1]";

Shared<home::Response> HomeOf(std::initializer_list<u64> saveNos) {
    Shared<home::Response> home;
    auto& list = NewAnswer(home).diorama_info;
    for (u64 no : saveNos) {
        auto& info = AddRecord(list);
        info.diorama_save_no = no;
        info.diorama_name = Str(Name, no);
        info.created_date = 20200101000000 + no;
        info.nice_count = 10 * no;
        info.is_locked = no % 2;
        AddRecord(info.display_diorama_item) = {Wasteland};
    }
    return home;
}
Shared<get_detail::Response> DetailOf(u64 saveNo) {
    Shared<get_detail::Response> answer;
    auto& detail = AddRecord(NewAnswer(answer).diorama_details);
    detail.diorama_info.push_back(HomeOf({saveNo})->result->diorama_info[0]);
    AddRecord(detail.arrangements) = {Wasteland, 0, 1, -2, 3, 4, 5, 6, 10000, 0, 0, 0, 0, 10000};
    AddRecord(detail.arrangements) = {Kaiju, Pose, -2147483647, 0, s32(saveNo), 0, 0, 0, 10000, 9, 8, 7, 6, 15000};
    auto& camera = AddRecord(detail.cameras);
    camera = {2, 1, 2, 3, 4, 5, 6, 7, 600000, 5, {}, 1};
    AddRecord(camera.post_effect_param_list) = {-3};
    AddRecord(camera.post_effect_param_list) = {12};
    AddRecord(detail.cameras).camera_no = 3;
    return answer;
}
template <class T>
std::string Packed(const T& record) {
    return engine::PackRecord(record);
}

struct LocalDioramaTest : ShippedData {
    // Another run of the game.
    struct Run : LocalSave, LocalDiorama {
        Run() : LocalDiorama(static_cast<LocalSave&>(*this)) {}
        using LocalDiorama::Save;
        get_detail::Response::result_t::diorama_details_t& Detail(u64 saveNo) {
            m_Answer = DetailLoad(saveNo);
            return *m_Answer->result->diorama_details[0];
        }
        std::vector<u64> SaveNos() const {
            std::vector<u64> numbers;
            auto home = HomeLoad();
            for (auto& info : home->result->diorama_info) numbers.push_back(info->diorama_save_no);
            return numbers;
        }
        Shared<get_detail::Response> m_Answer;
    };
    static LocalSave::Key Key(const char* name) { return {LocalSave::Section::LocalDiorama, name}; }
    static Shared<UserDioramaData> Edited() {
        auto data = Shared<UserDioramaData>::Make();
        data->m_ArrangementDataList.push_back(Shared<UserDioramaData::ArrangementData>::Make(Kaiju, Pose));
        data->m_ArrangementDataList.push_back(Shared<UserDioramaData::ArrangementData>::Make(City));
        auto camera = Shared<UserDioramaData::CameraData>::Make();
        camera->m_CameraNo = 2;
        data->m_CameraDataList.push_back(camera);
        return data;
    }
};
using Numbers = std::vector<u64>;

TEST_F(LocalDioramaTest, WhatTheServerToldComesBackWhole) {
    Run().HomeSave(*HomeOf({4, 1, 3, 9}));
    Run().DetailSave(*DetailOf(3));  // the first write of a run keeps what others wrote
    Run().DetailSave(*DetailOf(1));
    OrderedMap<u64, Shared<User::UserDioramaItem>> items;
    for (u64 id : {Kaiju, Wasteland}) items.Add(id, Shared<User::UserDioramaItem>::Make(data.GetDBDioramaItem(id), int(id % 10)));
    Run().ItemListSave(items);

    Run later;
    EXPECT_EQ(later.SaveNos(), (Numbers{1, 3, 4}));
    EXPECT_EQ(Packed(*later.HomeLoad()->result), Packed(*HomeOf({1, 3, 4})->result));
    for (u64 no : {1, 3}) {
        auto expected = DetailOf(no);
        expected->result->diorama_details[0]->cameras[1]->post_effect_param_list = decltype(cameras_t::post_effect_param_list)::Empty();
        EXPECT_EQ(Packed(later.Detail(no)), Packed(*expected->result->diorama_details[0])) << no;
    }
    auto owned = later.ItemListLoad()->result->item_list;
    ASSERT_EQ(owned.size(), 2u);
    EXPECT_EQ(owned[0]->diorama_item_id, Kaiju);
    EXPECT_EQ(owned[0]->item_num, 1u);
}

TEST_F(LocalDioramaTest, AnEmptySlotIsNewAndSavedWithTheNextName) {
    Run().HomeSave(*HomeOf({1}));
    {
        Run run;
        EXPECT_TRUE(run.Detail(2).arrangements.empty());
        EXPECT_EQ(run.Detail(2).diorama_info[0]->diorama_name, "ジオラマ02");
        EXPECT_TRUE(run.Save(2, *Edited()));
        EXPECT_FALSE(run.Save(0, *Edited()));
        EXPECT_FALSE(run.Save(6, *Edited()));
    }
    Run run;
    EXPECT_EQ(run.SaveNos(), (Numbers{1, 2}));
    auto home = run.HomeLoad();
    auto& info = *home->result->diorama_info[1];
    EXPECT_EQ(info.diorama_name, "ジオラマ02");
    EXPECT_EQ(info.created_date, 20210115120000u);
    EXPECT_EQ(info.nice_count, 0u);
    EXPECT_EQ(info.is_locked, 0u);
    EXPECT_EQ(info.display_diorama_item[0]->base_diorama_item_id, City);
    EXPECT_EQ(run.Detail(2).arrangements[0]->pose_diorama_item_id, Pose);
}

TEST_F(LocalDioramaTest, AnOldOneKeepsItsNameAndLocksWhenItIsSavedAgain) {
    Run().HomeSave(*HomeOf({3}));
    Run().DetailSave(*DetailOf(3));
    Run().Save(3, *Edited());
    Run run;
    auto& detail = run.Detail(3);
    EXPECT_EQ(detail.diorama_info[0]->diorama_name, Str(Name, 3));
    EXPECT_EQ(detail.diorama_info[0]->nice_count, 30u);
    EXPECT_EQ(detail.diorama_info[0]->is_locked, 1u);
    EXPECT_EQ(detail.diorama_info[0]->created_date, 20210115120000u);
    ASSERT_EQ(detail.cameras.size(), 1u);
    EXPECT_EQ(detail.cameras[0]->is_locked, 1u);
}

TEST_F(LocalDioramaTest, CopyRenameLockAndRemove) {
    Run().HomeSave(*HomeOf({2, 3}));
    Run().DetailSave(*DetailOf(2));
    Run().DetailSave(*DetailOf(3));
    Run().Copy(2, 5);
    Run().Copy(4, 2);  // nothing there to copy
    Run().NameEdit(5, "b&w");
    Run().Lock(5, true);
    {
        Run run;
        EXPECT_EQ(run.SaveNos(), (Numbers{2, 3, 5}));
        auto& copy = run.Detail(5);
        EXPECT_EQ(copy.diorama_info[0]->diorama_save_no, 5u);
        EXPECT_EQ(copy.diorama_info[0]->diorama_name, "b&w");
        EXPECT_EQ(copy.diorama_info[0]->is_locked, 1u);
        EXPECT_EQ(copy.arrangements[1]->coordinate_z, 2);
        EXPECT_EQ(run.Detail(2).diorama_info[0]->diorama_name, Str(Name, 2));
        EXPECT_EQ(run.Detail(2).diorama_info[0]->is_locked, 0u);
    }
    User::UserParam::I()->UserDioramaData()->m_DioramaName = "shown";
    Run().Remove(3);
    EXPECT_EQ(User::UserParam::I()->UserDioramaData()->m_DioramaName, "");
    Run().Save(3, *Edited());  // nothing of the removed one is left for the next
    Run run;
    EXPECT_EQ(run.SaveNos(), (Numbers{2, 3, 5}));
    EXPECT_EQ(run.Detail(3).diorama_info[0]->diorama_name, "ジオラマ03");
    EXPECT_EQ(run.Detail(3).cameras[0]->is_locked, 0u);
}

TEST_F(LocalDioramaTest, AnInterruptedSaveOrCopyLeavesNoMixture) {
    auto packed = [](u64 saveNo) {
        Run run;
        auto home = run.HomeLoad();
        return Packed(*home->result) + Packed(run.Detail(saveNo));
    };
    auto prepare = [] {
        Run run;
        return run.HomeSave(*HomeOf({2, 3})) && run.DetailSave(*DetailOf(2)) && run.DetailSave(*DetailOf(3));
    };
    auto save = [] { return Run().Save(3, *Edited()); };
    auto copy = [] { return Run().Copy(2, 3); };
    for (auto change : {+save, +copy}) {
        ASSERT_TRUE(prepare());
        std::string before = packed(3);
        ASSERT_TRUE(change());
        std::string after = packed(3);
        ASSERT_NE(before, after);
        for (auto& interruption : Interruption::All()) {
            SCOPED_TRACE(testing::PrintToString(interruption));
            ASSERT_TRUE(prepare());
            EXPECT_EQ(RunInterrupted(interruption, change), interruption.dies ? Ending::Died : Ending::Failed);
            EXPECT_EQ(packed(3), before);
        }
    }
}

TEST_F(LocalDioramaTest, OnlyAListDeletesWhatItLacks) {
    Run().HomeSave(*HomeOf({2}));
    Run().DetailSave(*DetailOf(2));
    auto answer = HomeOf({});
    answer->result->diorama_info = nullptr;
    EXPECT_FALSE(Run().HomeSave(*answer));
    EXPECT_EQ(Run().Detail(2).arrangements.size(), 2u);
    answer->result->diorama_info = decltype(answer->result->diorama_info)::Empty();
    EXPECT_TRUE(Run().HomeSave(*answer));
    EXPECT_TRUE(Run().Detail(2).arrangements.empty());
}

TEST_F(LocalDioramaTest, DamagedTextsGiveWhatCanBeRead) {
    Run run;
    run.SetValue(Key("DioramaItems"), "1+2+3");
    EXPECT_TRUE(run.ItemListLoad()->result->item_list.empty());
    EXPECT_TRUE(Logged("Invalid Restore Param LocalDioramaItemList :1+2+3"));
    run.SetValue(Key("DioramaInfo_2"), "[no]&2&[name]");
    run.SetValue(Key("DioramaInfo_3"), "[no]&3&[what]&1");
    EXPECT_EQ(run.SaveNos(), (Numbers{2, 3}));
    EXPECT_TRUE(Logged("Invalid DioramaHome Param :DioramaInfo_2 : [no]&2&[name]"));
    EXPECT_TRUE(Logged("Invalid DioramaHome Param Arg :[what]"));
    run.DetailSave(*DetailOf(2));
    run.NameEdit(3, "other");
    EXPECT_EQ(run.Detail(2).arrangements.size(), 2u);
    run.SetValue(Key("DioramaDetail_1"),
                 "[no]&1&[name]&x&[pos]&1+2+3&[item]&7&[pos]&1+2&[scale]&3&[cam_fov]&1&[cam_no]&4&[cam_pos]&1+2+3&[cam_rot]&1&[scale]&9");
    auto& detail = run.Detail(1);
    EXPECT_EQ(detail.diorama_info[0]->diorama_name, "x");
    ASSERT_EQ(detail.arrangements.size(), 1u);
    EXPECT_EQ(detail.arrangements[0]->coordinate_x, 0);
    EXPECT_EQ(detail.arrangements[0]->scale, 3);
    ASSERT_EQ(detail.cameras.size(), 1u);
    EXPECT_EQ(detail.cameras[0]->coordinate_z, 3);
    EXPECT_EQ(detail.cameras[0]->angle, 0);
}

}  // namespace
