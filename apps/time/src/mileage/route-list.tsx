import { useText } from '@vandrel/framework/locale';
import { type RouteStop, stopTimeText } from '@vandrel/time/mileage';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

const area = 'app.time.employee.drawers.MileageCalculator';

/**
 * Returns a function that names the stops: "Start", "Stop 2", and "End" once the trip has ended.
 */
export function useStopNameFormatter(count: number, hasEnded: boolean): (index: number) => string {
  const text = useText<Key>();
  return (index) => {
    if (index === 0) return text(`${area}.stop.first`);
    if (hasEnded && index === count - 1) return text(`${area}.stop.last`);
    return text(`${area}.stop.between`, index);
  };
}

interface RouteListProps {
  route: readonly RouteStop[];
  hasEnded: boolean;
  preference: TimePreference;
}

/** Lists the stops of a trip with the miles since the previous one. */
export function RouteList({ route, hasEnded, preference }: RouteListProps) {
  const text = useText<Key>();
  const nameOf = useStopNameFormatter(route.length, hasEnded);
  return (
    <ol className="trip-route">
      {route.map((stop, index) => (
        <li key={index}>
          <span>
            <small>
              {[nameOf(index), stopTimeText(stop, route, preference)].filter(Boolean).join(' · ')}
            </small>
            {stop.Address}
          </span>
          {index > 0 && (
            <span className="trip-miles">{text(`${area}.miles`, stop.Distance.toFixed(2))}</span>
          )}
        </li>
      ))}
    </ol>
  );
}
