declare module 'virtual:texts' {
  export default function fetchTexts(locale: string, part: string): Promise<Record<string, string>>
}

/** The settings that the .env files may contain. */
interface ImportMetaEnv {
  readonly VITE_TOLVIK_ADMIN_URL: string
  readonly VITE_TOLVIK_URL: string
  readonly VITE_TOLVIK_H5_URL: string
  readonly VITE_TOLVIK_DOC_URL: string
  readonly VITE_AMAP_URL: string
  readonly VITE_TENCENT_URL: string
  readonly VITE_TRANSLATE_URL?: string
  readonly VITE_PUSH_URL?: string
  readonly VITE_KESTO_URL: string
  readonly VITE_TRAVEL_URL: string
  readonly VITE_MEMBER_URL: string
  readonly VITE_BACK_END_PAGES_URL?: string
  readonly VITE_DRIVER_HOST_ORIGIN?: string
  readonly VITE_PARTNER_ORIGINS?: string
  readonly VITE_LUNET_ORIGINS?: string
  readonly VITE_MAP_LBS_KEY?: string
  readonly VITE_MAP_SEARCH_KEY?: string
  readonly VITE_TENCENT_SIGNING_KEY?: string
  readonly VITE_MAP_SOURCE_NAME?: string
  readonly VITE_AMAP_DOWNLOAD_URL?: string
  readonly VITE_BAIDUMAP_DOWNLOAD_URL?: string
  readonly VITE_QQMAP_DOWNLOAD_URL?: string
  readonly VITE_AMAP_ROUTE_URL?: string
  readonly VITE_BAIDUMAP_ROUTE_URL?: string
  readonly VITE_QQMAP_ROUTE_URL?: string
  readonly VITE_APPLE_MAPS_ROUTE_URL?: string
  readonly VITE_HOTLINE?: string
  readonly VITE_JOIN_EMAIL?: string
  readonly VITE_COOPERATION_EMAIL?: string
  readonly VITE_FILING_NUMBER?: string
  readonly VITE_FILING_URL?: string
  readonly VITE_DEVELOPER_PHONES?: string
  readonly VITE_DEVELOPER_PAGES?: string
  readonly VITE_MINI_PROGRAM_ID?: string
  readonly VITE_APP_STORE_HOST?: string
  readonly VITE_MAP_TILES: string
  readonly VITE_MAP_TILE_SIZE?: string
  readonly VITE_MAP_DATUM?: 'gcj02' | 'wgs84'
  readonly VITE_MAP_CREDIT?: string
}
