#pragma once

#include "engine/core/Message.h"

// Counts the messages with one id and keeps the last one's properties.
class TestListener : Tessaro::MessageReceiver {
public:
    TestListener(int category, int id) : MessageReceiver(category), mId(id) {}

    int count = 0;
    Tessaro::PropertyList last;

private:
    bool messageRx(Tessaro::Message& message) override {
        if (message.id == mId) {
            ++count;
            last = message.properties;
        }
        return false;
    }
    const int mId;
};
