// Precompiled for the server. Nearly all of its files include these and what they stand on.
#pragma once

#include "records.h"
#include "server/subjects.h"
