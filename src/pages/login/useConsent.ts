import { reactive } from 'vue'

export type Consent = ReturnType<typeof useConsent>

/** Asks for the agreements before any sign-in. The interrupted step goes on once they are accepted. */
export function useConsent() {
  let interrupted = () => {}
  const consent = reactive({
    isGiven: false,
    isAsked: false,
    /** Gives true if the agreements are accepted. Otherwise the question shows, and `resume` runs after a yes. */
    allows(resume: () => void): boolean {
      if (consent.isGiven) return true
      interrupted = resume
      consent.isAsked = true
      return false
    },
    agree() {
      consent.isGiven = true
      consent.isAsked = false
      interrupted()
    },
    decline: () => void (consent.isAsked = false),
  })
  return consent
}
