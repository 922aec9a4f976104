/*
 * Pins down the edge cases of the small building blocks of the engine: values that change their
 * type, lists and messages whose receivers change during a call, callbacks that outlive their
 * owner, and mathematics. Most cases stand alone, but the broadcast tests share one
 * BroadcastManager, where receivers are reached from their construction to their destruction.
 */
#include "engine/core/AABB.h"
#include "engine/core/Lifetime.h"
#include "engine/core/Matrix3.h"
#include "engine/core/Message.h"
#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/core/VectorTools.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <memory>

namespace Tessaro {
namespace {

TEST(Property, ReadsOnlyTypesThatFitAndNeverFails) {
    // Texts are converted to the type that is asked for, but a number isn't converted to another
    // type: an int read as a float gives 0, and a float read as a bool gives false.
    EXPECT_EQ(Property(5).asFloat(), 0);
    EXPECT_EQ(Property("5").asFloat(), 5);
    EXPECT_FALSE(Property("yes").asBool());
    EXPECT_TRUE(Property("True").asBool());
    EXPECT_FALSE(Property(1.0f).asBool());
    // The missing fourth number leaves alpha at 0, whereas strToColorRGB fills in 255.
    EXPECT_EQ(Property("300 -5 10").asColor(), Color(255, 0, 10, 0));
    EXPECT_EQ(Property(Vector2(1.5f, -2)).asString(), "1.5 -2");
}

TEST(Property, KnowsWhetherItsTextChanged) {
    Property value("a");
    value.clearChanged();
    // Setting an equal text leaves the mark cleared; only a different one sets it.
    value.setValue("a");
    EXPECT_FALSE(value.hasChanged());
    value.setValue("b");
    EXPECT_TRUE(value.hasChanged());
}

TEST(ListenerList, ListenersMayComeAndGoDuringACall) {
    struct Heard {
        std::function<void()> react = [] {};
        int times = 0;
        void hear() {
            ++times;
            react();
        }
    };
    ListenerList<Heard> list("test", "Listeners");
    Heard first, second, late;
    first.react = [&] {
        list.remove(&first);
        list.remove(&second);
        list.add(&late);
    };
    list.add(&first);
    list.add(&second);
    list.tell(&Heard::hear);
    // Each listener has its own decimal place: 1 + 0 * 10 + 1 * 100 = 101. So the second one,
    // removed before its turn, hears nothing, and the late one is still reached by the same call.
    EXPECT_EQ(first.times + second.times * 10 + late.times * 100, 101);
    EXPECT_EQ(list.size(), 1);
    // The list must also bear that a listener removes itself while the list is told backwards.
    late.react = [&] { list.remove(&late); };
    list.tellBackwards(&Heard::hear);
    EXPECT_EQ(list.size(), 0);
}

// Counts the messages that reach it and then runs `react`, if set. What messageRx returns decides
// whether receivers after it are asked, too.
struct Listener : MessageReceiver {
    Listener(int mask, bool handles) : MessageReceiver(mask), handles(handles) {}
    bool messageRx(Message&) override {
        ++heard;
        if (react)
            react();
        return handles;
    }
    bool handles;
    int heard = 0;
    std::function<void()> react;
};

TEST(BroadcastManager, AsksReceiversInOrderUntilOneHandlesTheMessage) {
    Listener first(16, false), second(16, true), third(16, false), other(1, true);
    // Three receivers match 16. The second handles the message, so the third isn't asked, and
    // `other` listens for 1 only. The message 0 that follows matches no mask, so the counts stay
    // at one.
    BroadcastManager::getInstancePtr()->messageTx(16, 1023);
    BroadcastManager::getInstancePtr()->messageTx(0, 1023);
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(second.heard, 1);
    EXPECT_EQ(third.heard, 0);
    EXPECT_EQ(other.heard, 0);
}

TEST(BroadcastManager, ReceiversComeAndGoInsideADelivery) {
    Listener first(16, false);
    auto leaving = std::make_unique<Listener>(16, false);
    std::unique_ptr<Listener> coming;
    // The next receiver is destroyed and a new one is made while the message is on its way. The
    // delivery must not touch the destroyed one and must still reach the new one.
    first.react = [&] {
        leaving.reset();
        coming = std::make_unique<Listener>(16, false);
    };
    BroadcastManager::getInstancePtr()->messageTx(16, 1);
    EXPECT_EQ(coming->heard, 1);
}

TEST(Lifetime, BoundCallbacksDoNothingAfterItsEnd) {
    int calls = 0;
    auto owner = std::make_unique<Lifetime>();
    // `late` outlives its owner, so the second call adds nothing: the sum stays 2 instead of 5.
    auto late = owner->bind([&](int n) { calls += n; });
    late(2);
    owner.reset();
    late(3);
    EXPECT_EQ(calls, 2);
}

TEST(Trigonometry, AgreesWithTheStandardLibrary) {
    // The range covers a little more than three full turns in each direction, so angles outside of
    // one turn are checked, too.
    for (float a = -20; a < 20; a += 0.137f) {
        EXPECT_NEAR(sine(a), std::sin(double(a)), 1e-6);
        EXPECT_NEAR(cosine(a), std::cos(double(a)), 1e-6);
        // angleOf takes the cosine first, the reverse of the order of std::atan2.
        EXPECT_NEAR(angleOf(cosine(a), sine(a)), std::atan2(std::sin(double(a)), std::cos(double(a))), 1e-5);
    }
    EXPECT_EQ(angleOf(0, 0), 0);
}

TEST(Random, TheSameSeedGivesTheSameNumbers) {
    Random a(7), b(7), c(8);
    int equal = 0;
    for (int i = 0; i < 1000; ++i) {
        int n = a.below(10);
        EXPECT_TRUE(n >= 0 && n < 10);
        EXPECT_EQ(n, b.below(10));
        equal += n == c.below(10);
    }
    // Two unrelated sequences of ten possible numbers agree in about 100 of 1000 draws, so 200
    // leaves ample room.
    EXPECT_LT(equal, 200);
    // An empty range gives 0 instead of a division by zero.
    EXPECT_EQ(a.below(0), 0);
}

TEST(VectorTools, SegmentsMeetAtTheirEndsAndNeverWhenParallel) {
    Vector2 p;
    float a, b;
    EXPECT_TRUE(VectorTools::segmentIntersection({0, 0}, {2, 0}, {2, 0}, {2, 5}, p, a, b));
    EXPECT_EQ(p, Vector2(2, 0));
    // These segments overlap between 1 and 2 on the same line, yet parallel ones count as not
    // meeting.
    EXPECT_FALSE(VectorTools::segmentIntersection({0, 0}, {2, 0}, {1, 0}, {3, 0}, p, a, b));
    // A segment without length has no direction to project on, so its start is the answer and the
    // position along it is 0.
    EXPECT_EQ(VectorTools::closestPointOnSegment({1, 1}, {1, 1}, {5, 5}, a), Vector2(1, 1));
    EXPECT_EQ(a, 0);
}

TEST(Matrix3, InverseUndoesATurn) {
    // `back` is a copy, since invert changes the matrix in place.
    Matrix3 turn = Matrix3::fromEulerAngles(0.3f, -0.2f, 1.1f), back = turn;
    back.invert();
    Vector3 v = back.transform(turn.transform({1, 2, 3}));
    EXPECT_NEAR(v.x, 1, 1e-5);
    EXPECT_NEAR(v.y, 2, 1e-5);
    EXPECT_NEAR(v.z, 3, 1e-5);
}

TEST(AABB, StartsEmptyAndGrows) {
    AABB box;
    EXPECT_FALSE(box.contains({0, 0}));
    box.expandToInclude({3, 4});
    EXPECT_TRUE(box.contains({3, 4}));
    box.expandToInclude({-1, 5});
    // The 4 shows that the first point replaced the empty box: had the box begun at the origin,
    // the smallest y would be 0.
    EXPECT_EQ(box.min, Vector2(-1, 4));
    EXPECT_EQ(box.max, Vector2(3, 5));
}

}
}
