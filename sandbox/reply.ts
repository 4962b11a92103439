import type { Context } from 'hono'

export const ok = (context: Context, data: unknown = null) => context.json({ code: 200, msg: '操作成功', data })

export const rows = (context: Context, list: unknown[], total = list.length) =>
  context.json({ code: 200, msg: '查詢成功', rows: list, total })

export const refuse = (context: Context, msg: string, code = 500) => context.json({ code, msg })

/** The page of a list that `pageNum` and `pageSize` ask for. */
export function pageOf<T>(context: Context, list: T[]): T[] {
  const size = Number(context.req.query('pageSize') ?? 10)
  const start = (Number(context.req.query('pageNum') ?? 1) - 1) * size
  return list.slice(start, start + size)
}

/** The body of a call, sent as JSON or as a form. */
export async function bodyOf<T extends Record<string, unknown>>(context: Context): Promise<Partial<T>> {
  const type = context.req.header('content-type') ?? ''
  if (type.includes('json')) return context.req.json().catch(() => ({}))
  return (await context.req.parseBody().catch(() => ({}))) as Partial<T>
}

/**
 * The first of these fields that a call lacks. The sandbox refuses such a call as a real back end does, so that no
 * mistake of the app stays hidden.
 */
export function lacking(fields: object, names: string[]): string | undefined {
  return names.find((name) => ([undefined, null, ''] as unknown[]).includes((fields as Record<string, unknown>)[name]))
}

export const refuseLacking = (context: Context, name: string) => refuse(context, `缺少參數：${name}`)
