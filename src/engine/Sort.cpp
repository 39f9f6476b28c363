#include "engine/Sort.h"

#include <algorithm>
#include <numeric>

namespace engine {

std::vector<u32> SortedOrder(size_t count, const std::function<bool(u32, u32)>& isBefore) {
    std::vector<u32> order(count), merged(count);
    std::iota(order.begin(), order.end(), 0);
    for (size_t width = 1; width < count; width *= 2) {
        for (size_t start = 0; start < count; start += 2 * width) {
            size_t left = start, middle = std::min(start + width, count);
            size_t right = middle, end = std::min(middle + width, count);
            for (size_t to = start; to < end; ++to) {
                bool takeRight = left == middle || (right < end && isBefore(order[right], order[left]));
                merged[to] = order[takeRight ? right++ : left++];
            }
        }
        order.swap(merged);
    }
    return order;
}

}  // namespace engine
