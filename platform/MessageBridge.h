#pragma once

namespace Tessaro {
struct Message;
}

namespace Fluvo {

class OdwinGameViewController;

// What the game asks of the device by message, and the answers. The source is one table of message ids.
namespace MessageBridge {

// True when the message is used up; false when others may still hear it, also after an answer.
bool handle(OdwinGameViewController& viewController, const Tessaro::Message& message);

}

}
