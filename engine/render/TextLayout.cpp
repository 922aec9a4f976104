/*
 * Keeps layouts in two generations: when 256 recent ones are reached, they replace the older ones,
 * so texts that are no longer looked up drop out.
 */
#include "engine/render/TextLayout.h"

namespace Tessaro {

const TextLayout* TextLayoutCache::find(std::string_view text) {
    if (const auto found = mRecent.find(text); found != mRecent.end())
        return &found->second;
    const auto found = mOlder.find(text);
    if (found == mOlder.end())
        return nullptr;
    // Must be taken out before _makeRoom, which may discard everything in mOlder. Moving the node
    // also avoids copying the layout.
    auto node = mOlder.extract(found);
    _makeRoom();
    return &mRecent.insert(std::move(node)).position->second;
}

const TextLayout& TextLayoutCache::add(std::string_view text, TextLayout layout) {
    _makeRoom();
    return mRecent.insert_or_assign(std::string(text), std::move(layout)).first->second;
}

void TextLayoutCache::clear() {
    mRecent.clear();
    mOlder.clear();
}

void TextLayoutCache::_makeRoom() {
    constexpr std::size_t kKept = 256;
    if (mRecent.size() < kKept)
        return;
    mOlder.swap(mRecent);
    mRecent.clear();
}

}
