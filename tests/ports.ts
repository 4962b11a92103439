/** TEST_PORT moves both servers, so that two checkouts can be tested side by side. */
export const appPort = Number(process.env.TEST_PORT ?? 5174)
export const sourcePort = appPort + 1

/** Serves the pages that only tests open. */
export const sourceServer = `http://localhost:${sourcePort}`
