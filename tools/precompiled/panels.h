// Precompiled for the floors above net/. A change to any of these compiles all of them again.
#pragma once

#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/menu_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "platform.h"
