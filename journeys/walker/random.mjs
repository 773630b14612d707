/** Returns functions for random decisions. The same seed always gives the same decisions. */
export function seededRandom(seed) {
  let state = Math.imul(seed, 2654435761);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  /** Returns a whole number from 0 to `limit - 1`. */
  const upTo = (limit) => Math.floor(next() * limit);
  return {
    upTo,
    /** Returns true with this probability, from 0 to 1. */
    chance: (probability) => next() < probability,
    pick: (list) => list[upTo(list.length)],
  };
}
