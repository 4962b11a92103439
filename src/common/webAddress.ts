/** The sandbox's web pages stand at hosts of their own on the app's port, which the settings can't know. */
export const webAddress = (address = '') =>
  address.replace(/^http:\/\/[\w-]+\.localhost(?![:\w])/, (host) => (location.port ? `${host}:${location.port}` : host))
