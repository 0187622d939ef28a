/*
 * Enters CameraFollow in COMPONENTS; its state is static, shared without an instance.
 */
#include "game/presentation/camera_follow.h"

COMPONENTS(CameraFollow);
