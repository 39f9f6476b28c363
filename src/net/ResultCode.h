// The server's result codes. Their names are the texts that it sends.
#pragma once
#include "engine/Enum.h"
#include "engine/Values.h"

ENUM(ResultCode, None = 0, S0000, E9010,
     E9001,  // the device can't keep the player (KeptServer)
     E9002,  // too little currency to pay a lot
     E9003,  // the text contains inappropriate characters
     E9004,
     E9005,  // the item's period of use has passed
     E9000,
     N0000,  // maintenance
     N0008,  // the application is too old
     N9999,  // the service has ended
     E0101,
     E0102,  // the account cannot be used, as after its move to another device
     E0301, E0401, E0402, E0404, E0405, E0406, E0407,
     E0601,  // the quest's period has ended
     E0602,  // nobody knows of the battle that is to be resumed
     E0603,  // the battle's result is already settled
     E0701, N0801, E0801,
     E1101,  // already friends
     E1102,  // already applied to that player
     E1103,  // that player has already applied
     E1104,  // the player's friend list is full
     E1105,  // the other player's friend list is full
     E1106,  // not a friend
     E1107,  // no such application
     E1108,  // already approved or denied
     E1109,  // no player has that code
     E1201,  // the lot's auction has ended
     E1202,
     E1203,  // the lot's payment period is over
     E1204, E1205, E1301, E1302, E1303, E1304, E1305, E1306, E1307, E1308, E1401, E1402, E1403,
     E1404,  // the arena's period has ended
     E1405,
     E1406);  // the arena's period has ended, and the match is void

ENUM(ResultCodeType, Unexpected = 0, Success, Error, Notice);

// None when the text names no code. In further lines KeptServer tells the player why.
inline ResultCode ToResultCode(std::string_view text) {
    text = text.substr(0, text.find('\n'));
    auto code = ParseEnum<ResultCode>(text);
    return code && NameOf(*code) == text ? *code : ResultCode::None;  // a bare number is no name
}

// What the first letter says, also of a code that is not listed above. A success counts only with a readable server time.
inline ResultCodeType TypeOf(const Text& code) {
    if (code.IsNone()) return ResultCodeType::Unexpected;
    if (code.starts_with('E')) return ResultCodeType::Error;
    return code.starts_with('N') ? ResultCodeType::Notice : ResultCodeType::Success;
}
