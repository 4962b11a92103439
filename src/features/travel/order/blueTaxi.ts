import { configKey } from '@/common/api/pay'
import { useStore } from '@/store'

/** Whether blue taxis can be called. They can unless the operator has closed them. */
export async function getBlueTaxi() {
  const { msg } = await configKey({ id: 'orvexa.blue.close' })
  useStore().updateBlueTaxi(String(msg) !== '1')
}
