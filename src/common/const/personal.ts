/** The tables of the personal centre. */
export {}
