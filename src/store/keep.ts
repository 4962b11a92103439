import type { ShallowRef } from 'vue'

/** A mutation that only keeps its payload. */
export const keep =
  <Value>(field: ShallowRef<Value>) =>
  (value: Value) =>
    void (field.value = value)
