import { judgeAppPermission } from '@/common/util/device'

/** The phone's own word: "denied" is a refusal, anything else may still be asked. */
export const judgeAppCamera = () => judgeAppPermission('cameraAuthorized', true)
