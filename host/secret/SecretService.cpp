// This is a separate library, because only a game with an account needs it.

#include "host/secret/SecretService.h"

#include <libsecret/secret.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>
#include <utility>

namespace {

// `unique_ptr` picks the overload by pointer type. Types without an overload of their own convert
// to `void*` and are released as GObjects, so a new type that isn't a GObject needs its own line
// here.
struct Release {
    void operator()(void* object) const { g_object_unref(object); }
    void operator()(SecretValue* value) const { secret_value_unref(value); }
    void operator()(GVariant* value) const { g_variant_unref(value); }
    void operator()(GHashTable* table) const { g_hash_table_unref(table); }
    void operator()(GError* error) const { g_error_free(error); }
};
template <class T> using Held = std::unique_ptr<T, Release>;

// The schema is built on the first call and lives as long as the program, so its address can be
// handed out freely.
const SecretSchema* schema() {
    static const SecretSchema kSchema = [] {
        // The braces zero the whole struct. The first attribute without a name ends the list, and
        // flags of zero make a search compare the schema's name too, so a new name would no longer
        // find the items stored before.
        SecretSchema schema{};
        schema.name = "com.pelloria.shared";
        schema.attributes[0] = {"item", SECRET_SCHEMA_ATTRIBUTE_STRING};
        return schema;
    }();
    return &kSchema;
}

bool isRunning() {   // a call to the service itself would start it
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    // Without an address or a socket, GLib might try to launch a bus of its own. The `error`
    // argument keeps exists() from throwing.
    if (!std::getenv("DBUS_SESSION_BUS_ADDRESS") &&
        !(folder && std::filesystem::exists(std::string(folder) + "/bus", error)))
        return false;
    const Held<GDBusConnection> bus(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr));
    if (!bus)
        return false;
    // The bus itself answers this, and -1 stands for the default time limit. A failed call gives
    // null, which counts as not running.
    const Held<GVariant> answer(g_dbus_connection_call_sync(
        bus.get(), "org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus", "NameHasOwner",
        g_variant_new("(s)", "org.freedesktop.secrets"), G_VARIANT_TYPE("(b)"), G_DBUS_CALL_FLAGS_NONE, -1,
        nullptr, nullptr));
    // GLib writes a `gboolean`, which is as large as an int, so a `bool` would be too small here.
    gboolean isOwned = false;
    if (answer)
        g_variant_get(answer.get(), "(b)", &isOwned);
    return isOwned;
}

struct Keychain {
    SecretState state = SecretState::Missing;
    Held<SecretCollection> collection;   // null unless `state` is Open
};

// A service that runs but fails counts as locked, because it may still have secrets.
Keychain openKeychain() {
    if (!isRunning())
        return {};
    // Both calls can share `failure`, because the second runs only if the first gave a service and
    // so left it null.
    GError* failure = nullptr;
    const Held<SecretService> service(
        secret_service_get_sync(SECRET_SERVICE_OPEN_SESSION, nullptr, &failure));
    Held<SecretCollection> collection;
    if (service)
        collection.reset(secret_collection_for_alias_sync(service.get(), SECRET_COLLECTION_DEFAULT,
                                                          SECRET_COLLECTION_NONE, nullptr, &failure));
    const Held<GError> error(failure);
    // An error or a locked collection gives Locked. No collection and no error means that there is
    // no default keychain, which gives Missing.
    if (error || (collection && secret_collection_get_locked(collection.get())))
        return {SecretState::Locked, nullptr};
    if (!collection)
        return {};
    return {SecretState::Open, std::move(collection)};
}

Held<GHashTable> attributesOf(const std::string& name) {
    return Held<GHashTable>(secret_attributes_build(schema(), "item", name.c_str(), nullptr));
}

}

// Open says only that the keychain could be used. It is also the result if nothing was found or
// the search failed, and then `secret` keeps its old value.
extern "C" [[gnu::visibility("default")]] SecretState findSecret(const std::string& name,
                                                                 std::string& secret) {
    const Keychain keychain = openKeychain();
    if (!keychain.collection)
        return keychain.state;
    // The search loads the secrets with the items, because secret_item_get_secret() only returns
    // what is already loaded. It has no flag for unlocking.
    GList* items =
        secret_collection_search_sync(keychain.collection.get(), schema(), attributesOf(name).get(),
                                      SECRET_SEARCH_LOAD_SECRETS, nullptr, nullptr);
    if (items)
        if (const Held<SecretValue> value(secret_item_get_secret(static_cast<SecretItem*>(items->data)));
            value)
            secret = secret_value_get_text(value.get());
    g_list_free_full(items, g_object_unref);
    return SecretState::Open;
}

// An item with the same "item" attribute is replaced, so storing a name twice leaves one entry. A
// failed write is reported as Missing, although the keychain is open.
extern "C" [[gnu::visibility("default")]] SecretState storeSecret(const std::string& name,
                                                                  const std::string& secret) {
    const Keychain keychain = openKeychain();
    if (!keychain.collection)
        return keychain.state;
    // The length -1 means up to the first zero byte, so the secret has to be text.
    const Held<SecretValue> value(secret_value_new(secret.c_str(), -1, "text/plain"));
    const Held<SecretItem> item(secret_item_create_sync(keychain.collection.get(), schema(),
                                                        attributesOf(name).get(), name.c_str(), value.get(),
                                                        SECRET_ITEM_CREATE_REPLACE, nullptr, nullptr));
    return item ? SecretState::Open : SecretState::Missing;
}
