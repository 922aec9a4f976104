#include "host/Web.h"

#include <curl/curl.h>

#include <cstdio>
#include <map>
#include <memory>

namespace Host::Web {
namespace {

constexpr std::size_t kLargestReply = 64 << 20;

struct Free {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
    void operator()(CURL* transfer) const { curl_easy_cleanup(transfer); }
};

struct Transfer {
    std::unique_ptr<curl_slist, Free> headers;
    std::unique_ptr<CURL, Free> handle;   // goes first: it reads the headers
    std::function<void(const Reply&)> answer;
    Reply reply;
};

struct State {
    CURLM* multi = nullptr;   // made with the first request
    std::map<CURL*, std::unique_ptr<Transfer>> transfers;
};

State& state() {
    static State sState;
    return sState;
}

std::size_t receive(char* bytes, std::size_t, std::size_t count, void* transfer) {
    std::string& body = static_cast<Transfer*>(transfer)->reply.body;
    if (body.size() + count > kLargestReply)
        return 0;   // ends the transfer
    body.append(bytes, count);
    return count;
}

void finish(CURL* handle, CURLcode result) {
    const auto found = state().transfers.find(handle);
    const std::unique_ptr<Transfer> transfer = std::move(found->second);
    state().transfers.erase(found);
    curl_multi_remove_handle(state().multi, handle);
    long status = 0;
    if (result == CURLE_OK)
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    else
        transfer->reply.body.clear();
    transfer->reply.status = int(status);
    transfer->answer(transfer->reply);
}

}

void send(const Request& request, std::function<void(const Reply&)> answer) {
    if (!state().multi) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        state().multi = curl_multi_init();
    }
    auto transfer = std::make_unique<Transfer>();
    transfer->answer = std::move(answer);
    for (const std::string& header : request.headers)
        transfer->headers.reset(curl_slist_append(transfer->headers.release(), header.c_str()));
    CURL* handle = curl_easy_init();
    transfer->handle.reset(handle);
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(request.patience));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers.get());
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
    if (!request.body.empty()) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(request.body.size()));
        curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, request.body.data());
    }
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
    for (const auto& [handle, transfer] : state().transfers)
        curl_multi_remove_handle(state().multi, handle);
    state().transfers.clear();
}

}
