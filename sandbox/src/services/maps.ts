import { minBy } from 'es-toolkit';
import { area, forUser, refuse } from '../area';

interface Place {
  address: string;
  latitude: number;
  longitude: number;
}
const place = (address: string, latitude: number, longitude: number): Place => ({
  address,
  latitude,
  longitude,
});

/** The only places that the map knows. They are in and around the bakery's town. */
const places: readonly Place[] = [
  place('40 Main Street, Columbus, OH 43215', 39.957, -82.999),
  place('1 Harbor Market, Columbus, OH 43215', 39.972, -83.011),
  place('212 Finch Street, Columbus, OH 43206', 39.944, -82.972),
  place('88 Miller’s Lane, Dublin, OH 43017', 40.099, -83.114),
  place('9 Miller’s Court, Westerville, OH 43081', 40.126, -82.929),
  place('17 Station Road, Delaware, OH 43015', 40.299, -83.068),
  place('Yard 3 <b>rear</b> & dock, Grove City, OH 43123', 39.881, -83.093),
  place('500 Orchard Avenue, Newark, OH 43055', 40.058, -82.401),
];

const earthRadius = 6_371_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;
/** Returns the straight distance between two places, in metres. */
function straightDistance(a: Omit<Place, 'address'>, b: Omit<Place, 'address'>): number {
  const height = Math.sin(radians(b.latitude - a.latitude) / 2) ** 2;
  const width = Math.sin(radians(b.longitude - a.longitude) / 2) ** 2;
  const half = height + Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * width;
  return 2 * earthRadius * Math.asin(Math.sqrt(half));
}
/** Roads are longer than the straight distance by this factor. */
const detour = 1.3;
const findPlace = (address: string) => places.find((one) => one.address === address);

/**
 * Replaces the map service. It only knows a few places, and returns the nearest one for any
 * position.
 */
export const maps = area('maps', {
  routes: {
    'POST /maps-rem/address': forUser(({ body }) => {
      const nearest = minBy(places, (one) => straightDistance(one, body));
      return { address: nearest!.address };
    }),
    'POST /maps-rem/distance': forUser(({ body }) => {
      const from = findPlace(body.from);
      const to = findPlace(body.to);
      if (!from || !to) return refuse(404);
      return { metres: Math.round(straightDistance(from, to) * detour) };
    }),
    'POST /maps-rem/places': forUser(({ body }) => {
      const words = `${body.text}`.toLowerCase().split(/[\s,]+/);
      return {
        places: places.filter(({ address }) =>
          words.every((word) => address.toLowerCase().includes(word)),
        ),
      };
    }),
  },
});
