/** The operator's driver apps, as they name themselves in a page's query. */
const DRIVER_APPS = ['driverQvs', 'driverKesto']

export const isFromDriverApp = (query: { channelId?: string }): boolean => DRIVER_APPS.includes(query.channelId ?? '')
