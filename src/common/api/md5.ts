/** The shifts of each round (RFC 1321). */
const SHIFTS = [
  [7, 12, 17, 22],
  [5, 9, 14, 20],
  [4, 11, 16, 23],
  [6, 10, 15, 21],
]

/** The text's bytes as little-endian words, closed by a 1 bit and padded up to the length in bits. */
function wordsOf(text: string): Uint32Array {
  const bytes = [...new TextEncoder().encode(text), 0x80]
  const words = new Uint32Array(Math.ceil((bytes.length + 8) / 64) * 16)
  bytes.forEach((byte, place) => (words[place >> 2]! |= byte << ((place % 4) * 8)))
  words[words.length - 2] = (bytes.length - 1) * 8
  return words
}

/** How a step of the round mixes the other three numbers, and the index of the word that it adds. */
function mix(round: number, step: number, b: number, c: number, d: number): [number, number] {
  if (round === 0) return [(b & c) | (~b & d), step]
  if (round === 1) return [(d & b) | (~d & c), 5 * step + 1]
  if (round === 2) return [b ^ c ^ d, 3 * step + 5]
  return [c ^ (b | ~d), 7 * step]
}

const hex = (word: number) =>
  [0, 8, 16, 24].map((shift) => ((word >>> shift) & 255).toString(16).padStart(2, '0')).join('')

/** The digest as 32 hexadecimal digits. It signs map requests and protects nothing. */
export function md5(text: string): string {
  const words = wordsOf(text)
  const sum = new Int32Array([0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476])
  for (let block = 0; block < words.length; block += 16) {
    let [a = 0, b = 0, c = 0, d = 0] = sum
    for (let step = 0; step < 64; step++) {
      const round = step >> 4
      const [mixed, word] = mix(round, step, b, c, d)
      const turned = (a + mixed + Math.floor(2 ** 32 * Math.abs(Math.sin(step + 1))) + words[block + (word % 16)]!) | 0
      const shift = SHIFTS[round]![step % 4]!
      ;[a, b, c, d] = [d, (b + ((turned << shift) | (turned >>> (32 - shift)))) | 0, b, c]
    }
    ;[a, b, c, d].forEach((part, place) => (sum[place]! += part))
  }
  return [...sum].map(hex).join('')
}
