#pragma once

namespace Tessaro {
struct Message;
}

namespace Fluvo {

class OdwinGameViewController;

// Answers the messages by which the game uses the device. They are listed in tables in MessageBridge.cpp.
namespace MessageBridge {

// True: no other receiver may get the message. False: others get it, even if it was answered.
bool handle(OdwinGameViewController& viewController, const Tessaro::Message& message);

}

}
