#pragma once

#include "engine/core/ListenerList.h"
#include "engine/core/PropertyList.h"

namespace Tessaro {

// Game and platform messages have category 16, gates and gifts 64; a receiver's mask names what it hears.
enum MessageCategory { kGameMessages = 16, kGateMessages = 64, kAllMessages = 127 };

struct Message {
    int category = 0;   // one bit
    int id = 0;
    PropertyList properties;
};

// Hears messages from its construction to its end.
class MessageReceiver {
public:
    explicit MessageReceiver(int mask);
    virtual ~MessageReceiver();
    MessageReceiver(const MessageReceiver&) = delete;
    MessageReceiver& operator=(const MessageReceiver&) = delete;

    virtual bool messageRx(Message& message);   // true: handled, nobody else hears it

    const int mask;
};

// Offers a message to the receivers in the order in which they were made, until one has handled it.
// A receiver may come or go inside a delivery; one that came hears the same message.
class BroadcastManager {
public:
    static BroadcastManager* getInstancePtr();

    void messageTx(Message& message);
    void messageTx(int category, int id, PropertyList properties = {});

private:
    friend class MessageReceiver;
    void _addReceiver(MessageReceiver* receiver);
    void _removeReceiver(MessageReceiver* receiver);

    ListenerList<MessageReceiver> mReceivers{"Tessaro", "Receivers"};
};

}
