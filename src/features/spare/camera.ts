import { judgeAppPermission } from '@/common/util/device'

/** The phone's permission for the camera. Only "denied" is a refusal. */
export const judgeAppCamera = () => judgeAppPermission('cameraAuthorized', true)
