#include "quest/event/EventParamPfb.h"

#include "net/GameNetworkMgr.h"

DESCRIBE(EventParamPfb) {
    FIELD(ref_EventID);
    FIELD(ref_EventBg);
    FIELD(ref_HtmlPath);
    FIELD(ref_VariableInfo);
}

std::string EventParamPfb::Url(const VariableInfo& page) const {
    auto net = GameNetworkMgr::I();
    auto type = net->CrntAccessPoint() == AccessPoint::Production ? UrlType::Master : UrlType::Develop;
    std::string url =
        page.IsRelativeFromApiDomain ? net->CurtDomainName() + page.AdditionalUrl[Idx(UrlType::Develop)] : page.AdditionalUrl[Idx(type)];
    auto add = [&](const char* name, u64 value) { url += Str(url.find('?') == url.npos ? '?' : '&', name, '=', value); };
    if (page.IsNeedPlayerCode) add("player_code", net->GetPlayerCode());
    if (page.IsNeedEventId) add("event_id", ref_EventID);
    if (page.IsNeedSessionId) Log::Error("セッションID指定未対応");
    return url;
}
