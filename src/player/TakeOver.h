// What nearly every answer to a deal brings: the changed kaiju, and the player's balances afterwards.
#pragma once
#include "player/UserParam.h"

template <class Response>
void TakeOver(const Shared<Response>& answer) {
    if (!answer || !answer->result) return;
    auto& result = *answer->result;
    auto* player = User::UserParam::I();
    auto take = [player](const auto& kaiju) {
        if (kaiju && player->GetUserCharaData(kaiju->user_chara_id)) player->UpdateUserCharaData(kaiju);  // new ones are fetched
    };
    if constexpr (requires { result.chara_info; }) take(result.chara_info);
    if constexpr (requires { result.after_chara_info; }) take(result.after_chara_info);
    if constexpr (requires { result.target_chara_info; }) take(result.target_chara_info);
    if constexpr (requires { result.user_chara_info; }) take(result.user_chara_info);

    if constexpr (requires { result.property; })
        if (result.property) player->UpdateProperty(result.property);
    if constexpr (requires { result.user_params; })
        if (result.user_params) player->UpdateUserParam(result.user_params);
    if constexpr (requires { result.vitality; })
        if (result.vitality) player->UpdateVitality(result.vitality);
}

// The same for an answer that pays rewards: they may raise the rank, or be a kaiju that the home screen has to show.
template <class Response>
void TakeCollected(const Shared<Response>& answer) {
    if (!answer || !answer->result) return;
    TakeOver(answer);
    User::UserParam::I()->UpdateUserRank(answer->result->user_rank);
    User::UserParam::I()->OnHomeBadgeChara(answer->result->reward_list);
}
