/*
 * Fills TextureSettings from the attributes of an XML element. Words are looked up in tables that
 * pair them with OpenGL constants or pixel formats; flags and numbers are converted directly.
 * Nothing is reset on the way, so reading a second element into the same object changes only what
 * that element mentions.
 */
#include "engine/render/TextureSettings.h"

#include "engine/core/ColorTools.h"
#include "engine/core/StringHelper.h"
#include "engine/files/Xml.h"

#include <initializer_list>

namespace Tessaro {

namespace {

template <class T> struct Word {
    const char* text;
    T value;
};

// The value doesn't change if the attribute is missing or its word is unknown.
template <class T>
void readWord(const XMLNodeIterator& element, const char* name, std::initializer_list<Word<T>> words,
              T& value) {
    // The words in the tables must be lower case, because the attribute is converted before it is
    // compared.
    const std::string text = StringHelper::toLowerCase(element.getAttribute(name).asString());
    for (const Word<T>& word : words)
        if (text == word.text)
            value = word.value;
}

void readFlag(const XMLNodeIterator& element, const char* name, bool& value) {
    // Unlike an unknown word, an attribute that is present always decides: text that doesn't count
    // as yes turns the flag off.
    if (element.hasAttribute(name))
        value = StringHelper::isYes(element.getAttribute(name).asString());
}

void readFloat(const XMLNodeIterator& element, const char* name, float& value) {
    if (element.hasAttribute(name))
        value = element.getAttribute(name).asFloat();
}

// The first part of a mipmap name is the filter within one picture, the last part the one between
// two sizes.
constexpr std::initializer_list<Word<GLint>> kMinFilters = {
    {"nearest", GL_NEAREST},
    {"linear", GL_LINEAR},
    {"nearest_mipmap_nearest", GL_NEAREST_MIPMAP_NEAREST},
    {"linear_mipmap_nearest", GL_LINEAR_MIPMAP_NEAREST},
    {"nearest_mipmap_linear", GL_NEAREST_MIPMAP_LINEAR},
    {"linear_mipmap_linear", GL_LINEAR_MIPMAP_LINEAR},
};
// OpenGL has no mipmap filters for enlarging, so the longer words are unknown here.
constexpr std::initializer_list<Word<GLint>> kMagFilters = {{"nearest", GL_NEAREST}, {"linear", GL_LINEAR}};
constexpr std::initializer_list<Word<GLint>> kWraps = {
    {"clamp", GL_CLAMP_TO_EDGE}, {"clamp_to_edge", GL_CLAMP_TO_EDGE}, {"repeat", GL_REPEAT}};
// RGBA8888 has no word, so a file gets it only as the default, by leaving the format out.
constexpr std::initializer_list<Word<PixelFormat>> kFormats = {
    {"r5g6b5", PixelFormat::RGB565},     {"rgb565", PixelFormat::RGB565},
    {"r5g5b5a1", PixelFormat::RGBA5551}, {"rgba5551", PixelFormat::RGBA5551},
    {"r4g4b4a4", PixelFormat::RGBA4444}, {"rgba4444", PixelFormat::RGBA4444},
};

}

void TextureSettings::read(const XMLNodeIterator& element) {
    readFlag(element, "premultiplyAlpha", premultiplyAlpha);
    readFloat(element, "alphaClip", alphaClip);
    readFloat(element, "clipTolerance", clipTolerance);
    if (element.hasAttribute("clipColor"))
        clipColor = strToColorRGB(element.getAttribute("clipColor").asString());
    readWord(element, "minFilter", kMinFilters, minFilter);
    readWord(element, "magFilter", kMagFilters, magFilter);
    readWord(element, "wrapU", kWraps, wrapS);
    readWord(element, "wrapV", kWraps, wrapT);
    readWord(element, "colorspace", kFormats, format);
    readFlag(element, "alwaysInMemory", alwaysInMemory);
    // Written without a dot, which TextureManager::_fileFor adds. An empty value turns the
    // replacement off.
    if (element.hasAttribute("uncompressedExt"))
        uncompressedExtension = element.getAttribute("uncompressedExt").asString();
}

}
