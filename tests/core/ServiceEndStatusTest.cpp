#include "core/ServiceEndStatus.h"

#include <cstdlib>
#include <fstream>

#include "TestWorld.h"
#include "core/SerializableDateTime.h"
#include "core/Settings.h"
#include "engine/Device.h"
#include "engine/Fields.h"
#include "engine/TextTable.h"

using StausIndex = ServiceEndStatus::StausIndex;

TEST(ServiceEndStatus, TellsOnePhaseAndIgnoresOtherValues) {
    ServiceEndStatus::SetStatus(StausIndex::RefundEnded);
    EXPECT_TRUE(ServiceEndStatus::IsRefundEnded());
    EXPECT_FALSE(ServiceEndStatus::IsServiceEnded());

    ServiceEndStatus::SetStatus(StausIndex::ServiceEnded);
    for (int other : {-1, 3}) ServiceEndStatus::SetStatus(StausIndex(other));
    EXPECT_TRUE(ServiceEndStatus::IsServiceEnded());
    ServiceEndStatus::SetStatus(StausIndex::OnService);
}

TEST(ServiceEndStatus, RefundDateIsASetting) {
    const DateTime standard(2021, 8, 31, 12);
    EXPECT_EQ(ServiceEndStatus::RefundDate(), standard);
    setenv("KAIJU_REFUND_DATE", "2030/01/02 03:04:05", 1);
    EXPECT_EQ(ServiceEndStatus::RefundDate(), DateTime(2030, 1, 2, 3, 4, 5));
    setenv("KAIJU_REFUND_DATE", "soon", 1);  // must not end the refunds at once
    EXPECT_EQ(ServiceEndStatus::RefundDate(), standard);
    unsetenv("KAIJU_REFUND_DATE");
}

TEST(SerializableDateTime, ReadsAndWritesTheStoredForm) {
    SerializableDateTime date;
    EXPECT_EQ(date.DateTime(), DateTime::MinValue());
    date.m_DateTimeStr = "2019/04/01 15:00:00";
    EXPECT_EQ(date.DateTime(), DateTime(2019, 4, 1, 15));
    date.DateTime(DateTime(2020, 3, 5, 9, 7, 2));
    EXPECT_EQ(date.m_DateTimeStr, "2020/03/05 09:07:02");
    date.m_DateTimeStr = "2019/02/30 00:00:00";
    EXPECT_EQ(date.DateTime(), DateTime::MinValue());
}

namespace {
struct Sale {
    SerializableDateTime start;
    FIELDS(start)
};
}  // namespace

TEST(SerializableDateTime, InATableAMistakeIsReportedAndCostsNoRow) {
    std::vector<Sale> sales;
    std::vector<std::string> errors;
    engine::ReadTable("start\n2019/4/1 9:00\n0\n2019/04/31 00:00:00\n", "sales.tsv", sales, errors);
    EXPECT_TRUE(errors.empty());
    EXPECT_TRUE(Logged("no date: 2019/04/31 00:00:00"));
    EXPECT_FALSE(Logged("no date: 0"));
    ASSERT_EQ(sales.size(), 3u);
    EXPECT_EQ(sales[0].start.DateTime(), DateTime(2019, 4, 1, 9));
    for (size_t i : {1, 2}) EXPECT_EQ(sales[i].start.DateTime(), DateTime::MinValue());
}

TEST(Settings, TheEnvironmentStandsAboveTheFile) {
    std::string path = engine::Device::DataFolder() + "/settings.txt";
    std::ofstream(path) << "# comment\n\nserver.address = http://host/?a=b \r\nno value\nname=x\n";
    ASSERT_TRUE(Settings::Load(path));
    EXPECT_EQ(Settings::Get("server.address", "d"), "http://host/?a=b");
    EXPECT_EQ(Settings::Get("other", "d"), "d");
    setenv("KAIJU_SERVER_ADDRESS", "http://test/", 1);
    EXPECT_EQ(Settings::Get("server.address"), "http://test/");
    unsetenv("KAIJU_SERVER_ADDRESS");

    std::remove(path.c_str());
    EXPECT_FALSE(Settings::Load(path));
    EXPECT_EQ(Settings::Get("name"), "");
}
