#include "engine/core/Message.h"

#include "engine/core/Logger.h"

#include <algorithm>

namespace Tessaro {

MessageReceiver::MessageReceiver(int mask) : mask(mask) {
    BroadcastManager::getInstancePtr()->_addReceiver(this);
}

MessageReceiver::~MessageReceiver() { BroadcastManager::getInstancePtr()->_removeReceiver(this); }

bool MessageReceiver::messageRx(Message&) { return false; }

BroadcastManager* BroadcastManager::getInstancePtr() {
    static BroadcastManager* sInstance = new BroadcastManager;   // outlives every receiver
    return sInstance;
}

void BroadcastManager::messageTx(Message& message) {
    ++mDeliveries;
    for (std::size_t i = 0; i < mReceivers.size(); ++i) {
        MessageReceiver* receiver = mReceivers[i];
        if (receiver && (receiver->mask & message.category) && receiver->messageRx(message))
            break;
    }
    if (--mDeliveries == 0)
        std::erase(mReceivers, nullptr);
}

void BroadcastManager::messageTx(int category, int id, PropertyList properties) {
    Message message{category, id, std::move(properties)};
    messageTx(message);
}

void BroadcastManager::_addReceiver(MessageReceiver* receiver) { mReceivers.push_back(receiver); }

void BroadcastManager::_removeReceiver(MessageReceiver* receiver) {
    auto found = std::find(mReceivers.begin(), mReceivers.end(), receiver);
    if (found == mReceivers.end())
        Logger::printf("Tessaro", Logger::Error, "not found!  new count %d\n", int(mReceivers.size()));
    else if (mDeliveries > 0)
        *found = nullptr;
    else
        mReceivers.erase(found);
}

}
