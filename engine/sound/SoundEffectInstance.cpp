#include "engine/sound/SoundEffectInstance.h"

namespace Tessaro {

void SoundEffectInstance::play(float) {}
void SoundEffectInstance::stop() {}
void SoundEffectInstance::pause() {}
void SoundEffectInstance::resume() {}
void SoundEffectInstance::setVolume(float) {}
void SoundEffectInstance::setPitch(float) {}
SoundEffectInstance::State SoundEffectInstance::getState() const { return Stopped; }
float SoundEffectInstance::getLengthSeconds() const { return 0; }

}
