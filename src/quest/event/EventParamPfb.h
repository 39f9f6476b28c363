// What the page of an event shows: its background, and the web pages that it leads to.
#pragma once
#include <array>

#include "engine/Assets.h"
#include "engine/Describe.h"

class EventParamPfb : public engine::Component {
    COMPONENT(EventParamPfb, engine::Component)
    MEMBER_ENUM(UrlType, Develop = 0, Master, Num)

    struct VariableInfo {
        std::array<std::string, 2> AdditionalUrl;                                       // by UrlType
        std::string BtnName;                                                            // empty: as the template has it
        bool IsRelativeFromApiDomain = false;                                           // a path of the game's server
        bool IsNeedPlayerCode = false, IsNeedEventId = false, IsNeedSessionId = false;  // as parameters of the address
        FIELDS(AdditionalUrl, BtnName, IsRelativeFromApiDomain, IsNeedPlayerCode, IsNeedEventId, IsNeedSessionId)
    };
    std::string Url(const VariableInfo& page) const;

    u64 ref_EventID = 0;
    std::shared_ptr<engine::Sprite> ref_EventBg;
    std::string ref_HtmlPath;             // below the information site
    List<VariableInfo> ref_VariableInfo;  // further pages, of which the first has a button
};
