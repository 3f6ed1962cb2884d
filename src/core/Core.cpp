#include "engine/Log.h"
