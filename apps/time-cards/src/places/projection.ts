export interface Spot {
  latitude: number;
  longitude: number;
}
export interface Projected<S> {
  /** In percent of the width. `y` is in percent of the height. */
  x: number;
  y: number;
  spots: readonly S[];
}

/** Spots share a marker if they are closer than the width divided by this number. */
const markersAcross = 12;
const metresOfDegree = 111_320;
/** The smallest width of the map, in metres. It is about the length of a street. */
const minWidth = 200;

/** Groups spots that are less than `metres` away from the first one of the group. */
export function groupNearbySpots<S extends Spot>(spots: readonly S[], metres: number): S[][] {
  const groups: S[][] = [];
  const longitudeFactor = Math.cos(((spots[0]?.latitude ?? 0) * Math.PI) / 180);
  for (const spot of spots) {
    const isNear = ([first]: readonly S[]) => {
      const north = first!.latitude - spot.latitude;
      const east = (first!.longitude - spot.longitude) * longitudeFactor;
      return Math.hypot(north, east) * metresOfDegree < metres;
    };
    const nearbyGroup = groups.find(isNear);
    if (nearbyGroup) nearbyGroup.push(spot);
    else groups.push([spot]);
  }
  return groups;
}

/**
 * Returns the positions of the spots on the map, with north at the top and a margin around them.
 */
export function project<S extends Spot>(
  spots: readonly S[],
): { width: number; markers: readonly Projected<S>[] } {
  if (spots.length === 0) return { width: minWidth, markers: [] };
  const latitudes = spots.map(({ latitude }) => latitude);
  const south = Math.min(...latitudes);
  const north = Math.max(...latitudes);
  const longitudeFactor = Math.cos((((south + north) / 2) * Math.PI) / 180);
  const xOf = ({ longitude }: Spot) => longitude * metresOfDegree * longitudeFactor;
  const yOf = ({ latitude }: Spot) => latitude * metresOfDegree;
  const xs = spots.map(xOf);
  const ys = spots.map(yOf);
  const left = Math.min(...xs);
  const right = Math.max(...xs);
  const bottom = Math.min(...ys);
  const top = Math.max(...ys);
  const width = Math.max(right - left, top - bottom, minWidth) * 1.2;
  const x0 = (left + right - width) / 2;
  const y0 = (top + bottom + width) / 2;
  const average = (values: readonly number[]) =>
    values.reduce((sum, value) => sum + value, 0) / values.length;
  const markers = groupNearbySpots(spots, width / markersAcross).map((group) => ({
    x: ((average(group.map(xOf)) - x0) / width) * 100,
    y: ((y0 - average(group.map(yOf))) / width) * 100,
    spots: group,
  }));
  return { width, markers };
}

/** Returns a round length of up to a quarter of the width, in metres. */
export function scaleBarLength(width: number): number {
  const maxLength = width / 4;
  const power = 10 ** Math.floor(Math.log10(maxLength));
  return [5, 2, 1].find((step) => step * power <= maxLength)! * power;
}
