#include "client/net/session.h"

#include "client/net/ads/ad_manager.h"
#include "client/net/api_controller.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "client/net/sign_in_services.h"

namespace client {

namespace {

// Each on an object of its own: a restart stops all routines of the ConnectionManager's.
template <class T> void AddOnce(engine::Object& parent, const char* name, auto... arguments) {
    if (!T::Instance()) parent.AddChild(name).Add<T>(arguments...);
}

}  // namespace

void AddSession(engine::Object& parent, double clockSpeed) {
    AddOnce<DataController>(parent, "data", clockSpeed);
    AddOnce<APIController>(parent, "api");
    AddOnce<PusherManager>(parent, "channels");
    AddOnce<MessageManager>(parent, "messages");
    AddOnce<FirebaseController>(parent, "backend");
    AddOnce<ConnectionManager>(parent, "connection");
    AddOnce<AdManager>(parent, "ads");
}

}  // namespace client
