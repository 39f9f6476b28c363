// Names the fields of a plain record once, in the order in which they are stored. From that the
// engine packs and unpacks server records and reads and writes master data (engine/Record.h).
//
//     struct user_t {
//         u64 user_id = 0;
//         Text user_name;
//         FIELDS(user_id, user_name)
//     };
//     struct friend_t : user_t { u64 since = 0; FIELDS_AFTER(user_t, since) };
//
// A derived record without fields of its own needs no line.
#pragma once

#define FIELDS(...)                                 \
    template <class D>                              \
    void DescribeFields([[maybe_unused]] D& d) {    \
        d(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
    }
#define FIELDS_AFTER(Base, ...)                     \
    template <class D>                              \
    void DescribeFields([[maybe_unused]] D& d) {    \
        Base::DescribeFields(d);                    \
        d(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
    }
