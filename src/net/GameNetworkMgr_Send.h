// For the operations of the families only: sends their records and reads the answers.
#pragma once
#include "net/GameNetworkMgr.h"
#include "net/WebRequest.h"
#include "net/api/common.h"

template <class T, class R>
void GameNetworkMgr::Send(T request, Shared<R>& slot, std::vector<::ResultCode> codes, bool isConnectView, bool isCheckDateChange) {
    FillCommon(request);
    Start(std::make_shared<Network::WebRequest::Post>(UrlOf(T::url), request), isConnectView, isCheckDateChange);
    m_GetFunc = [this, &slot] { return Get(slot); };
    m_ApiErrorCodeList = std::move(codes);
}

// The slot holds what was read whatever its code, and none when nothing could be read.
template <class T>
ResultCodeType GameNetworkMgr::Get(Shared<T>& response) {
    response = m_Request ? m_Request->template GetDownloadedDataWithUnpack<T>() : Shared<T>();
    return Classify(response.get());
}

template <class T>
std::string GameNetworkMgr::DebugClassElement(const Shared<T>& record) {
    if (!record) return "null";
    std::string text;
    for (auto& field : engine::RecordOf<T>().fields) {
        text += field.name + ":";
        field.type->Format(field.In(record.get()), text);
        text += '\n';
    }
    return text;
}
