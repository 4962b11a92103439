import { onScopeDispose } from 'vue'
import type { Id } from '@/common/api/call'
import { getUserLocation } from '@/common/phone/location'
import { asFromHere } from '@/common/request'
import { wait } from '@/common/time/wait'
import { inTime } from './inTime'

/** The passenger's position in a query; empty if it isn't known. */
export type Place = { longitude?: number; latitude?: number }

/** Milliseconds that a list waits for the position. Indoors a phone seeks it for 10 s. */
const PATIENCE = 2000
/** Milliseconds after which a late position is no longer used. */
const TOO_LATE = 30_000

async function findPlace(): Promise<Place> {
  const { code, longitude, latitude } = await getUserLocation()
  return code === 1 ? { longitude, latitude } : {}
}

function seek(isNeeded: boolean) {
  const found = findPlace()
  return { found, soon: isNeeded ? found : Promise.race([found, wait(PATIENCE)]) }
}

/** The passenger's place, or an empty one if the phone doesn't know it within 2 s. */
export const placeSoon = async (): Promise<Place> => (await seek(false).soon) ?? {}

/** A row with a distance. A deal's stores have a `storeId` in place of the `id`. */
type Told = { id?: Id; storeId?: Id; distance?: number }

const idOf = ({ id, storeId }: Told) => id ?? storeId

/** The same rows in the same order, with the distances from a later answer. */
export function withDistances<Row extends Told>(rows: readonly Row[], told: readonly Told[] | null | undefined): Row[] {
  const distances = new Map(told?.map((row) => [idOf(row), row.distance]))
  return rows.map((row) => (distances.has(idOf(row)) ? { ...row, distance: distances.get(idOf(row)) } : row))
}

/**
 * Asks for data with distances. The position is sought once for each list, and the list waits for it 2 s at most. If it
 * comes later, the question is asked again, and `addDistances` gets the answer for the rows in sight.
 *
 *     const nearby = useNearby()
 *     const stores = useRecord(() => {
 *       nearby.seek()
 *       return nearby.ask(storesNear, (late) => (stores.record.value = withDistances(stores.record.value!, late)))
 *     })
 */
export function useNearby() {
  let search: (ReturnType<typeof seek> & { place?: Place }) | undefined
  onScopeDispose(() => (search = undefined))

  return {
    /** Begins another list. With `isNeeded` the list waits until the phone has found its position or given up. */
    seek({ isNeeded = false } = {}) {
      const begun: typeof search = (search = seek(isNeeded))
      void begun.found.then((place) => (begun.place = place))
    },

    async ask<Answer>(question: (place: Place) => Promise<Answer>, addDistances?: (late: Answer) => void) {
      const mine = search!
      const ask = asFromHere(question)
      await mine.soon
      const { place } = mine
      const answer = await ask(place ?? {})
      if (!place && addDistances) void mine.found.then(askLate)
      return answer

      async function askLate(late: Place) {
        if (!late.longitude || mine !== search) return
        const again = await inTime(() => question(late), { patience: TOO_LATE, isQuiet: true }).catch(() => undefined)
        if (again && mine === search) addDistances!(again)
      }
    },
  }
}
