import { judgeAppPermission } from '@/common/phone/device'

/** The phone's permission for the camera. Only "denied" is a refusal. */
export const judgeAppCamera = () => judgeAppPermission('cameraAuthorized', true)
