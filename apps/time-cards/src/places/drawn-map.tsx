import { useText } from '@vandrel/framework/locale';
import { useMemo } from 'react';
import { project, type Spot, scaleBarLength } from './projection';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.places';
const metresOfMile = 1609.344;
const metresOfFoot = 0.3048;

export interface PlacesMapProps<S extends Spot> {
  id?: string;
  spots: readonly S[];
  /** Returns the label for a marker, which can stand for several spots. */
  nameOf(spots: readonly S[]): string;
  /** True if the spots are a route, in the order of travel. */
  isRoute?: boolean;
}

/**
 * A simple map without streets, which shows only how the spots lie to each other. Streets need an
 * external map service.
 */
export function DrawnMap<S extends Spot>({ id, spots, nameOf, isRoute }: PlacesMapProps<S>) {
  const text = useText<Key>();
  const { width, markers } = useMemo(() => project(spots), [spots]);
  const isInFeet = width < metresOfMile * 2;
  const metresOfUnit = isInFeet ? metresOfFoot : metresOfMile;
  const scaleLength = scaleBarLength(width / metresOfUnit);
  const scaleText = isInFeet
    ? text(`${textPrefix}.map.feet`, Math.round(scaleLength))
    : text(`${textPrefix}.map.miles`, scaleLength);
  const markerOf = (spot: S) => markers.find((one) => one.spots.includes(spot))!;
  const routePoints = () =>
    spots.map((spot) => `${markerOf(spot).x},${markerOf(spot).y}`).join(' ');
  return (
    <figure id={id} className="places-map">
      <svg viewBox="0 0 100 100" role="img" aria-label={text(`${textPrefix}.map`)}>
        {isRoute && <polyline points={routePoints()} />}
        {markers.map(({ x, y, spots: group }, index) => (
          <g key={index}>
            <title>{nameOf(group)}</title>
            <circle cx={x} cy={y} r={group.length > 1 ? 3 : 2} />
            {group.length > 1 && !isRoute && (
              <text x={x} y={y + 1}>
                {group.length}
              </text>
            )}
          </g>
        ))}
        <path d={`M 4 96 v 1.5 h ${((scaleLength * metresOfUnit) / width) * 100} v -1.5`} />
        <text x="4" y="94" data-scale="">
          {scaleText}
        </text>
      </svg>
      <figcaption>{text(`${textPrefix}.map.missing`)}</figcaption>
    </figure>
  );
}
