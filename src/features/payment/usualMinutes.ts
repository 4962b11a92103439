/** The minutes in which an order can be paid, if the operator has set none. */
export const USUAL_MINUTES = 12
