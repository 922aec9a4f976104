#pragma once

#include "game/objects/Spout.h"

#include <optional>

namespace Fluvo {

// A spout that pours its fluid into the level while mIsOn is true. Derived classes turn it on and off.
class PouringSpout : public Spout {
public:
    using Spout::Spout;

    void loadProperties(const PropertyList& properties) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    void addProspects(Prospects& prospects) const override;
    void setSink(SpoutSink* sink) override { mSink = sink; }
    bool isSprinkler() const override { return mMouth.sweeps() && !mIsCharacterSpout; }
    // How much can still come out, from 0 to 1. An endless spout, too, stops when the level is full of its
    // fluid.
    float getSupply() const;
    // Call it for the shower above the friend.
    void setCharacterSpout() { mIsCharacterSpout = true; }

protected:
    void pour(float dt) override;
    bool hasRoom() const override;

private:
    void _updateBlocked();
    void _sputter();
    int _getRoom() const;
    float _getPressure() const;
    bool _release(const SpoutQueue::Drop& drop, float dt);   // false: no room for it in the level
    bool _isBuried() const;
    bool _hadPlenty() const;
    void _drawGauge(Tessaro::SpriteBatch& batch) const;

    float mPause = 0;   // seconds until it pours again
    bool mIsBlockable = false;
    bool mIsBlocked = false;     // something lies in front of its mouth
    bool mIsSealed = false;      // what blocks the mouth can't be dug away
    bool mIsMouthFull = false;   // there was no room in the level for the next drop
    bool mIsCharacterSpout = false;
    SpoutSink* mSink = nullptr;
    std::optional<Vector2> mGauge;   // where a dial shows how much is left, in the spout's own space
};

}
