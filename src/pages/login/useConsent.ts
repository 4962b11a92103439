import { reactive } from 'vue'

export type Consent = ReturnType<typeof useConsent>

/** The agreements come before any sign-in; what they interrupted goes on once they are accepted. */
export function useConsent() {
  let interrupted = () => {}
  const consent = reactive({
    isGiven: false,
    isAsked: false,
    /** True when the way is free; else the question shows, and `resume` runs after a yes. */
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
