/** The tables of orders. */
export {}
