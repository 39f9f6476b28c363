// Runs that outlive the widget that asked for them, and end with their handle or their scene.
#include "core/ParallelCoroutine.h"

#include "TestWorld.h"

namespace {

engine::Routine Count(int& frames, int last) {
    while (++frames < last) co_await engine::NextFrame();
}

TEST(ParallelCoroutine, RemovesItselfAtTheEnd) {
    int frames = 0;
    auto run = ParallelCoroutine::CallStartCoroutine(Count(frames, 3));
    Frames(1);
    EXPECT_TRUE(run);
    Frames(3);
    EXPECT_EQ(frames, 3);
    EXPECT_FALSE(run);
}

TEST(ParallelCoroutine, EndsWithItsHandle) {
    int frames = 0;
    auto run = ParallelCoroutine::CallStartCoroutine(Count(frames, 100));
    Frames(2);
    run->DestroyNow();
    int before = frames;
    Frames(3);
    EXPECT_EQ(frames, before);
}

}  // namespace
