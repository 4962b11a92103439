import type { ShallowRef } from 'vue'

/** Makes a mutation that stores its payload unchanged. */
export const keep =
  <Value>(field: ShallowRef<Value>) =>
  (value: Value) =>
    void (field.value = value)
