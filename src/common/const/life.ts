/** The tables of group purchase. */
export {}
