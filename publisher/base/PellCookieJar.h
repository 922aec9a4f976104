#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

struct PellCookie {
    std::string name, value, domain, path = "/";
    bool isSecure = false;
    std::int64_t expires = 0;   // seconds since 1970; 0: until the game ends

    // These convert a cookie to "name=value; path=/; expires=Thu, 01-Jan-2037 00:00:00 GMT; secure" and back.
    // Other attributes are ignored.
    std::string print() const;
    static PellCookie parse(const std::string& text, const std::string& domain);
};

// The cookies that go with the library's requests. For any thread.
class PellCookieJar {
public:
    // Replaces the cookie with this name, domain and path. An expired cookie only deletes the old one.
    void set(const PellCookie& cookie);
    void removeIf(const std::function<bool(const PellCookie&)>& isMeant);
    std::vector<PellCookie> getAll() const;
    std::vector<PellCookie> getFor(const std::string& url) const;   // for a request to this address

private:
    mutable std::mutex mMutex;
    std::vector<PellCookie> mCookies;
};
