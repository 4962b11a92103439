/** To pay an order in, where the operator has set none. */
export const USUAL_MINUTES = 12
