/*
 * Fetches from the web with curl in two ways, which share prepare() and the two receiving
 * callbacks. The free send() queues a transfer in state(); update() moves all transfers on and
 * gives each ended one to finish(), which calls the answer on update()'s thread. A Call has its
 * own multi handle and blocks until its transfer ends or cancel() is called. State has no lock, so
 * send(), update() and cancelAll() belong on one thread.
 */
#include "host/Web.h"

#include <curl/curl.h>
#include <strings.h>

#include <map>
#include <memory>
#include <string_view>

namespace Host::Web {
namespace {

struct Free {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
    void operator()(CURL* transfer) const { curl_easy_cleanup(transfer); }
    void operator()(CURLU* address) const { curl_url_cleanup(address); }
    void operator()(char* text) const { curl_free(text); }
};

// curl holds this object's address for its callbacks, so it must stay in place as long as the
// handle exists. Only the unique_ptr to it is moved.
struct Transfer {
    std::unique_ptr<curl_slist, Free> headers;
    std::unique_ptr<CURL, Free> handle;   // destroyed before the headers that it uses
    std::function<void(const Reply&)> answer;
    Reply reply;
    std::size_t largest = 0;
    bool isTooLarge = false;
    bool staysOnHost = false, wasSentAway = false;
};

struct State {
    CURLM* multi = nullptr;   // created with the first request
    std::map<CURL*, std::unique_ptr<Transfer>> transfers;
};

State& state() {
    static State sState;
    return sState;
}

// curl treats any result other than `count` as an error. With `largest` 10 and 8 bytes in the
// body, a piece of 3 is refused whole, while a piece of 2 still fits.
std::size_t receive(char* bytes, std::size_t, std::size_t count, void* data) {
    auto* transfer = static_cast<Transfer*>(data);
    std::string& body = transfer->reply.body;
    transfer->isTooLarge = body.size() + count > transfer->largest;
    if (transfer->isTooLarge)
        return 0;   // ends the transfer
    body.append(bytes, count);
    return count;
}

int statusOf(CURL* handle) {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return int(status);
}

// Returns "host:port", or nothing if the link is invalid. A relative link has the page's host.
std::string hostOf(const std::string& page, const std::string& link) {
    // Setting the link after the page resolves it against the page. A missing port is filled in,
    // 80 for http and 443 for https, so the same host under the other scheme counts as a different
    // place.
    const std::unique_ptr<CURLU, Free> address(curl_url());
    std::string found;
    if (curl_url_set(address.get(), CURLUPART_URL, page.c_str(), 0) != CURLUE_OK ||
        curl_url_set(address.get(), CURLUPART_URL, link.c_str(), 0) != CURLUE_OK)
        return found;
    for (const CURLUPart part : {CURLUPART_HOST, CURLUPART_PORT}) {
        char* text = nullptr;
        if (curl_url_get(address.get(), part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK)
            return "";
        found += (found.empty() ? "" : ":") + std::string(std::unique_ptr<char, Free>(text).get());
    }
    return found;
}

// The value of a header line if it has this name ("set-cookie:"), otherwise nothing.
std::string valueOf(std::string_view line, std::string_view name) {
    // The view needn't end with a zero, so its length is checked before comparing. In "Set-Cookie:
    // a=b" the value runs from index 12 to 14, and the line break after it is dropped.
    if (line.size() <= name.size() || strncasecmp(line.data(), name.data(), name.size()) != 0)
        return "";
    const std::size_t start = line.find_first_not_of(' ', name.size());
    const std::size_t end = line.find_last_not_of("\r\n ");
    return start < end && end != line.npos ? std::string(line.substr(start, end + 1 - start)) : "";
}

std::size_t receiveHeader(char* bytes, std::size_t, std::size_t count, void* data) {
    const std::string_view line(bytes, count);
    auto* transfer = static_cast<Transfer*>(data);
    const char* url = nullptr;
    // The headers of redirects arrive here too, so the address is asked for at each line. That way
    // a cookie is listed with the server that really sent it.
    curl_easy_getinfo(transfer->handle.get(), CURLINFO_EFFECTIVE_URL, &url);
    if (!url)
        return count;
    if (const std::string cookie = valueOf(line, "set-cookie:"); !cookie.empty())
        transfer->reply.cookies.push_back({url, cookie});
    const std::string link = transfer->staysOnHost ? valueOf(line, "location:") : "";
    // Location may also come with other answers, such as 201, hence the check for 3xx. An invalid
    // link gives an empty host, which differs from the page's, so it ends the transfer too.
    transfer->wasSentAway =
        !link.empty() && statusOf(transfer->handle.get()) / 100 == 3 && hostOf(url, link) != hostOf(url, url);
    return transfer->wasSentAway ? 0 : count;   // 0 ends the transfer
}

std::unique_ptr<Transfer> prepare(const Request& request) {
    static const CURLcode kStart = curl_global_init(CURL_GLOBAL_DEFAULT);   // once, before the first request
    auto transfer = std::make_unique<Transfer>();
    transfer->largest = kStart == CURLE_OK ? request.largest : 0;
    transfer->staysOnHost = request.staysOnHost;
    for (const std::string& header : request.headers)
        transfer->headers.reset(curl_slist_append(transfer->headers.release(), header.c_str()));
    CURL* handle = curl_easy_init();
    transfer->handle.reset(handle);
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    const bool isPlain = request.url.starts_with("http:");   // https must not lead to http
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, isPlain ? "http,https" : "https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    // After 301 and 302, curl would otherwise turn a POST into a GET.
    curl_easy_setopt(handle, CURLOPT_POSTREDIR, long(CURL_REDIR_POST_301 | CURL_REDIR_POST_302));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(request.patience));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);   // a slow name lookup must not delay the program's end
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers.get());
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, receiveHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, transfer.get());
    if (!request.body.empty()) {
        // The size must be set first, because the next option copies that many bytes; otherwise
        // the copy would stop at a zero byte. Copying lets the caller drop the request while the
        // transfer runs.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(request.body.size()));
        curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, request.body.data());
    }
    return transfer;
}

void finish(CURL* handle, CURLcode result) {
    // The transfer leaves the map and curl before its answer is called, so the answer may itself
    // call send() or cancelAll(). The local pointer keeps the reply alive until the answer
    // returns.
    const auto found = state().transfers.find(handle);
    const std::unique_ptr<Transfer> transfer = std::move(found->second);
    state().transfers.erase(found);
    curl_multi_remove_handle(state().multi, handle);
    // After a refused redirect, the caller still gets the 3xx status. Other failures, including an
    // answer that is too large, leave it at 0.
    if (result == CURLE_OK || transfer->wasSentAway)
        transfer->reply.status = statusOf(handle);
    if (result != CURLE_OK)
        transfer->reply.body.clear();
    transfer->answer(transfer->reply);
}

}

void send(const Request& request, std::function<void(const Reply&)> answer) {
    std::unique_ptr<Transfer> transfer = prepare(request);
    transfer->answer = std::move(answer);
    if (!state().multi)
        state().multi = curl_multi_init();
    // Taken now, because the next line moves the transfer into the map.
    CURL* handle = transfer->handle.get();
    state().transfers[handle] = std::move(transfer);
    curl_multi_add_handle(state().multi, handle);
}

void update() {
    if (state().transfers.empty())
        return;
    int count = 0;
    curl_multi_perform(state().multi, &count);
    while (const CURLMsg* message = curl_multi_info_read(state().multi, &count))
        if (message->msg == CURLMSG_DONE)
            finish(message->easy_handle, message->data.result);
}

void cancelAll() {
    // Handles must leave the multi handle before clear() destroys them. No answers are called.
    for (const auto& [handle, transfer] : state().transfers)
        curl_multi_remove_handle(state().multi, handle);
    state().transfers.clear();
}

Call::Call() : mMulti(curl_multi_init()) {}
Call::~Call() { curl_multi_cleanup(mMulti); }

void Call::cancel() {
    // The flag is set before the wake-up, so that send() finds it when its poll returns. Nothing
    // resets it, which is why later requests end at once too.
    mIsCancelled = true;
    curl_multi_wakeup(mMulti);
}

Reply Call::send(const Request& request) {
    const std::unique_ptr<Transfer> transfer = prepare(request);
    curl_multi_add_handle(mMulti, transfer->handle.get());
    constexpr int kNap = 1000;   // milliseconds; an answer or cancel() ends it early
    // `open` starts at 1 so that the first round runs; curl then sets it to the number of
    // unfinished transfers.
    for (int open = 1; open > 0 && !mIsCancelled;)
        if (curl_multi_perform(mMulti, &open) != CURLM_OK ||
            (open > 0 && curl_multi_poll(mMulti, nullptr, 0, kNap, nullptr) != CURLM_OK))
            break;
    int count = 0;
    // There is no message if the loop was left before the transfer ended, and the reply then has
    // status 0 and no body. The message must be read before the handle is removed, which makes it
    // invalid.
    const CURLMsg* end = curl_multi_info_read(mMulti, &count);
    if (end && (end->data.result == CURLE_OK || transfer->isTooLarge || transfer->wasSentAway))
        transfer->reply.status = statusOf(transfer->handle.get());
    if (!end || end->data.result != CURLE_OK)
        transfer->reply.body.clear();
    curl_multi_remove_handle(mMulti, transfer->handle.get());
    return std::move(transfer->reply);
}

}
