// The desktop's own keychain, a module of its own: only a game with an account opens it.

#include <libsecret/secret.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>

namespace {

struct Release {
    void operator()(void* object) const { g_object_unref(object); }
    void operator()(SecretValue* value) const { secret_value_unref(value); }
    void operator()(GVariant* value) const { g_variant_unref(value); }
    void operator()(GHashTable* table) const { g_hash_table_unref(table); }
};
template <class T> using Held = std::unique_ptr<T, Release>;

const SecretSchema* schema() {
    static const SecretSchema kSchema = [] {
        SecretSchema schema{};
        schema.name = "com.pelloria.shared";
        schema.attributes[0] = {"item", SECRET_SCHEMA_ATTRIBUTE_STRING};
        return schema;
    }();
    return &kSchema;
}

bool isRunning() {   // asking for it by its name would start it
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    if (!std::getenv("DBUS_SESSION_BUS_ADDRESS") &&
        !(folder && std::filesystem::exists(std::string(folder) + "/bus", error)))
        return false;
    const Held<GDBusConnection> bus(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr));
    if (!bus)
        return false;
    const Held<GVariant> answer(g_dbus_connection_call_sync(
        bus.get(), "org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus", "NameHasOwner",
        g_variant_new("(s)", "org.freedesktop.secrets"), G_VARIANT_TYPE("(b)"), G_DBUS_CALL_FLAGS_NONE, -1,
        nullptr, nullptr));
    gboolean isOwned = false;
    if (answer)
        g_variant_get(answer.get(), "(b)", &isOwned);
    return isOwned;
}

// Null unless it is open.
Held<SecretCollection> openCollection() {
    if (!isRunning())
        return nullptr;
    const Held<SecretService> service(secret_service_get_sync(SECRET_SERVICE_OPEN_SESSION, nullptr, nullptr));
    if (!service)
        return nullptr;
    Held<SecretCollection> collection(secret_collection_for_alias_sync(
        service.get(), SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, nullptr, nullptr));
    if (!collection || secret_collection_get_locked(collection.get()))
        return nullptr;
    return collection;
}

Held<GHashTable> attributesOf(const std::string& name) {
    return Held<GHashTable>(secret_attributes_build(schema(), "item", name.c_str(), nullptr));
}

}

// Both false when it isn't open.
extern "C" [[gnu::visibility("default")]] bool findSecret(const std::string& name, std::string& secret) {
    const Held<SecretCollection> collection = openCollection();
    if (!collection)
        return false;
    GList* items = secret_collection_search_sync(collection.get(), schema(), attributesOf(name).get(),
                                                 SECRET_SEARCH_LOAD_SECRETS, nullptr, nullptr);
    if (items)
        if (const Held<SecretValue> value(secret_item_get_secret(static_cast<SecretItem*>(items->data)));
            value)
            secret = secret_value_get_text(value.get());
    g_list_free_full(items, g_object_unref);
    return true;
}

extern "C" [[gnu::visibility("default")]] bool storeSecret(const std::string& name,
                                                           const std::string& secret) {
    const Held<SecretCollection> collection = openCollection();
    if (!collection)
        return false;
    const Held<SecretValue> value(secret_value_new(secret.c_str(), -1, "text/plain"));
    const Held<SecretItem> item(secret_item_create_sync(collection.get(), schema(), attributesOf(name).get(),
                                                        name.c_str(), value.get(), SECRET_ITEM_CREATE_REPLACE,
                                                        nullptr, nullptr));
    return item != nullptr;
}
