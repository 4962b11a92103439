/**
 * Packed for phones ("vite build --mode phone"), not opened in a browser. Known when the app is built,
 * so that neither kind carries what only the other one needs.
 */
export const isInstalled = import.meta.env.MODE === 'phone'
