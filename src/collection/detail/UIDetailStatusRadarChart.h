// The page of a status page that shows a kaiju's values as a chart.
#pragma once
#include "collection/detail/DetailStatusData.h"
#include "ui/widgets/UIRadarChart.h"

enum class AttackType : int;

namespace UIDetail {

class UIDetailStatusRadarChart : public engine::Component {
    COMPONENT(UIDetailStatusRadarChart, engine::Component)
    void SetDetailSpec(const DetailSpecData& spec, AttackType attackType);
    void SetDetailSpec(const Shared<CharaData>& charaData);  // with its board
    engine::Ref<UICommon::UIRadarChart> ref_UIRadarchart;
};

}  // namespace UIDetail
