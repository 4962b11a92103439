import { computed } from 'vue'
import { PHONE_AREA_CODE, STORE_HISTORY } from '@/common/const/common'
import { useKeptForm } from '@/common/keeping/useKeptForm'
import { clickPhone } from '@/common/phone/otherApps'
import { useBack } from '@/common/sending/useBack'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { BOOKING_PAGES } from '@/features/travel/bookingPages'
import type { RiderChange } from '@/features/travel/handOver'
import { t } from '@/locale'
import { type Contact, openAddressBook } from '@/platform/contacts'
import { usePage } from '@/shell/lifecycle'
import { showToast } from '@/shell/toast'
import { type VicariousPassenger, useStore } from '@/store'
import { useHistory } from '@/store/useHistory'

const NOBODY: VicariousPassenger = {
  passengerAreaCode: PHONE_AREA_CODE.macao,
  passengerPhone: '',
  passengerName: '',
}

const tell = (title: string) => void showToast({ title, icon: 'none', duration: 2000 })

async function readContacts(): Promise<Contact[] | undefined> {
  const book = await openAddressBook().catch(() => tell(t('places.addressBook.closed')))
  return book?.find().catch(() => tell(t('places.addressBook.unreadable')))
}

/** The person who rides: typed, taken from the address book, or chosen among earlier riders. */
export function useRiderForm() {
  const { opener } = usePage()
  const store = useStore()
  const [onward, goBack] = [useOnward(), useBack()]

  const hadRider = Boolean(store.vicariouCall)
  const before = { ...NOBODY, ...store.vicariouCall }
  const { form, change } = useKeptForm(() => before)
  const check = computed(() => clickPhone(form.value.passengerPhone, form.value.passengerAreaCode))
  const history = useHistory<VicariousPassenger>(STORE_HISTORY.VICARIOUS_HISTORY)

  function answer(change: RiderChange) {
    store.updateVicariouCall(change.vicarious)
    opener.emit('vicariousChange', change)
    void goBack()
  }

  function confirm(rider: VicariousPassenger) {
    history.add(rider)
    answer({ vicarious: rider })
  }

  const { send: getContacts } = useSending(async () => {
    const contacts = await readContacts()
    const phonebook = contacts && (await onward.navigateTo(BOOKING_PAGES.phonebook))
    phonebook?.channel.on<Partial<VicariousPassenger>>('selectPhone', change)
    phonebook?.channel.emit('sendContacts', { contacts })
  })

  return {
    form,
    change,
    hadRider,
    history: history.entries,
    isPhoneCheck: computed(() => check.value.status),
    getContacts,
    confirm,
    submit: () => (check.value.status ? confirm(form.value) : alert(t(check.value.msg))),
    withdraw: () => answer({ vicarious: null, type: 'cancel' }),
    deleteHistory: history.remove,
  }
}
