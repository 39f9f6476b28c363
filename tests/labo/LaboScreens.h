// The Labo's screens as they ship, against a server that answers with the kaiju and items of a test.
#pragma once
#include "net/api/item.h"
#include "outgame/OutGameClient.h"

struct LaboScreens : OutGameClient {
    using Kaiju = webif::common::chara_t;

    LaboScreens() {
        charas.result = Shared<webif::chara::chara_list::result_t>::Make();
        items.result = Shared<webif::item::item_list::result_t>::Make();
        info->result->property->gold = 50000;
        info->result->property->free_currency = 10;
        AnswerInfo();
    }
    Kaiju& Add(u64 userCharaId, u64 charaParamId, int stars, int level) {
        auto& kaiju = AddRecord(charas.result->chara_list);
        kaiju.user_chara_id = userCharaId;
        kaiju.chara_param_id = charaParamId;
        kaiju.rarity = stars;
        kaiju.level = level;
        kaiju.sp_attack_level = 1;
        return kaiju;
    }
    void Add(u64 itemId, u64 num) {
        auto& item = AddRecord(items.result->item_list);
        item.item_id = itemId;
        item.item_num = num;
    }
    void Answer() {
        server.Answer(webif::chara::chara_list::Request::url, charas);
        server.Answer(webif::item::item_list::Request::url, items);
    }
    // What an operation of the Labo answers: the kaiju as it has become, and the gold that is left.
    template <class Request, class Response, class Fill = void (*)(decltype(*Response().result)&)>
    void AnswerWith(const Kaiju& after, u64 gold, Fill fill = [](auto&) {}) {
        auto answer = ApiServer::Success<Response>();
        answer.result = decltype(answer.result)::Make();
        auto& result = *answer.result;
        auto kaiju = Shared<Kaiju>::Make(after);
        if constexpr (requires { result.chara_info; }) result.chara_info = kaiju;
        else if constexpr (requires { result.after_chara_info; }) result.after_chara_info = kaiju;
        else result.target_chara_info = kaiju;
        NewRecord(result.property);
        result.property->gold = gold;
        fill(result);
        server.Answer(Request::url, answer);
        Answer();
    }

    webif::chara::chara_list::Response charas = ApiServer::Success<webif::chara::chara_list::Response>();
    webif::item::item_list::Response items = ApiServer::Success<webif::item::item_list::Response>();
};
