#pragma once

#include "engine/core/ListenerList.h"
#include "engine/core/PropertyList.h"

namespace Tessaro {

// Bits that a receiver's mask can combine. kGateMessages report opened gates, new ducks, gifts and available
// videos; all other messages are kGameMessages.
enum MessageCategory { kGameMessages = 16, kGateMessages = 64, kAllMessages = 127 };

struct Message {
    int category = 0;   // a single MessageCategory
    int id = 0;
    PropertyList properties;
};

// Receives messages from its construction to its destruction.
class MessageReceiver {
public:
    explicit MessageReceiver(int mask);
    virtual ~MessageReceiver();
    MessageReceiver(const MessageReceiver&) = delete;
    MessageReceiver& operator=(const MessageReceiver&) = delete;

    virtual bool messageRx(Message& message);   // true: handled, no other receiver gets it

    const int mask;
};

// Offers a message to the receivers, in the order of their construction, until one of them handles it.
// Receivers may be created and destroyed while a message is delivered; a new one gets that message, too.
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
