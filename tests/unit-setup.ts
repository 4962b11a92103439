import { beforeEach } from 'vitest'
import { clearStorage } from '@/platform/storage'

beforeEach(() => clearStorage())
