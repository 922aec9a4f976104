#include "engine/core/Message.h"

namespace Tessaro {

MessageReceiver::MessageReceiver(int mask) : mask(mask) {
    BroadcastManager::getInstancePtr()->_addReceiver(this);
}

MessageReceiver::~MessageReceiver() { BroadcastManager::getInstancePtr()->_removeReceiver(this); }

bool MessageReceiver::messageRx(Message&) { return false; }

BroadcastManager* BroadcastManager::getInstancePtr() {
    static BroadcastManager* sInstance = new BroadcastManager;   // must outlive every receiver
    return sInstance;
}

void BroadcastManager::messageTx(Message& message) {
    mReceivers.offer([&](MessageReceiver& receiver) {
        return (receiver.mask & message.category) && receiver.messageRx(message);
    });
}

void BroadcastManager::messageTx(int category, int id, PropertyList properties) {
    Message message{category, id, std::move(properties)};
    messageTx(message);
}

void BroadcastManager::_addReceiver(MessageReceiver* receiver) { mReceivers.add(receiver); }

void BroadcastManager::_removeReceiver(MessageReceiver* receiver) {
    if (!mReceivers.remove(receiver))
        Logger::printf("Tessaro", Logger::Error, "not found!  new count %d\n", mReceivers.size());
}

}
