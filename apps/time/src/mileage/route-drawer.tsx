import './mileage.css';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { MapsAdapter } from '@vandrel/framework/maps';
import type { TimeAccount } from '@vandrel/time/account';
import { milesOf, noTime, type RouteStop } from '@vandrel/time/mileage';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { AddressField } from './address-field';
import { mileageAnalytics } from './mileage-analytics';
import { useStopNameFormatter } from './route-list';
import type { Key } from './texts/en';

interface RouteContext {
  account: TimeAccount;
  trip: number;
  route: readonly RouteStop[];
  hasEnded: boolean;
  onSaved(route: readonly RouteStop[]): void;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.MileageCalculatorRouteDrawer': RouteContext;
  }
}

/** A stop in the form. `isTyped` means that the address isn't confirmed by the map service yet. */
interface EditedStop extends RouteStop {
  key: number;
  isTyped?: boolean;
}
interface EditedRoute {
  stops: readonly EditedStop[];
}

const area = 'app.time.employee.drawers.MileageCalculator';

function routeForm() {
  const maps = inject(MapsAdapter);
  return new EditDrawer<EditedRoute, RouteContext>({
    open: ({ route }) => ({ stops: route.map((stop, key) => ({ ...stop, key })) }),
    save: async ({ stops }, context) => {
      const route = await trackOutcome(saveRoute(stops, context, maps), (isDone) =>
        mileageAnalytics.saveRoute(stops.length, isDone),
      );
      context.onSaved(route);
    },
    toast: `${area}.routeEdit.save.toast`,
    onLeave: ({ cause }, { route }) =>
      cause && cause !== 'saved' && mileageAnalytics.cancelRoute(route.length),
  });
}

/**
 * Saves the route. The distance between all stops is calculated again, because a removed stop makes
 * the next part longer.
 */
async function saveRoute(
  edited: readonly EditedStop[],
  { account, trip }: RouteContext,
  maps: MapsAdapter,
): Promise<RouteStop[]> {
  const stops = await Promise.all(
    edited.map((stop) => (stop.isTyped ? placeOf(stop, maps) : stop)),
  );
  const Route = await Promise.all(
    stops.map(async ({ Address, Location, Accuracy, Time }, index): Promise<RouteStop> => {
      const previous = stops[index - 1];
      const Distance = previous ? milesOf(await maps.metresBetween(previous.Address, Address)) : 0;
      return { Address, Location, Accuracy, Distance, Time };
    }),
  );
  const readRoute = () =>
    account.rows('EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE', { MileageCalculationDataID: trip });
  const addressesOf = (route: readonly RouteStop[]) => route.map(({ Address }) => Address);
  const send = async () => {
    const isSaved = await account.value('EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE', {
      MileageCalculationDataID: trip,
      Route,
    });
    if (!isSaved) throw new Error('The route was not saved.');
  };
  await new IdempotentRequest().send(send, async () => {
    const storedRoute = await readRoute();
    return isEqual(addressesOf(storedRoute), addressesOf(Route));
  });
  const savedRoute = await readRoute().catch(logAndSwallow('The saved route was not read back.'));
  return savedRoute ?? Route;
}

/** Returns the place for a typed address. It has to be unique, because miles are paid. */
async function placeOf(stop: EditedStop, maps: MapsAdapter): Promise<EditedStop> {
  const text = stop.Address.trim();
  const found = await maps.placesLike(text);
  const exactMatch = found.find(({ address }) => address.toLowerCase() === text.toLowerCase());
  const place = exactMatch ?? (found.length === 1 ? found[0] : undefined);
  if (place) return stopAt(stop, place);
  throw objection(`${area}.routeEdit.address.unknown`, text);
}

/** Returns the stop, moved to another place. */
const stopAt = (
  stop: EditedStop,
  { address, latitude, longitude }: { address: string; latitude: number; longitude: number },
): EditedStop => ({
  key: stop.key,
  Address: address,
  Location: { lat: latitude, lng: longitude },
  Accuracy: 0,
  Distance: stop.Distance,
  Time: noTime,
});

/** Corrects the stops of a trip if the device has recorded them wrongly. */
export const MileageCalculatorRouteDrawer = observer(function MileageCalculatorRouteDrawer() {
  const text = useText<Key>();
  const edit = useController(routeForm);
  const { route = [], hasEnded = false } = edit.context ?? {};
  const stops = edit.value?.stops ?? [];
  const hasChanged =
    stops.length !== route.length ||
    stops.some(({ Address }, index) => Address.trim() !== route[index]?.Address);
  const nameOf = useStopNameFormatter(stops.length, hasEnded);
  // If the user enters the original address again, the recorded stop with its time is restored.
  const withChanged = (changed: EditedStop) =>
    stops.map((stop) => {
      if (stop.key !== changed.key) return stop;
      const recorded = route[changed.key];
      return changed.Address === recorded?.Address ? { ...recorded, key: changed.key } : changed;
    });
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${area}.routeEdit.title`}
      canSave={hasChanged || edit.knownRecord.isInDoubt}
    >
      {() => (
        <>
          <p>{text(`${area}.routeEdit.text`)}</p>
          {stops.map((stop, index) => (
            <div key={stop.key} className="trip-edited">
              <AddressField
                id={`routeEdit-address-${index}`}
                name={`address-${stop.key}`}
                label={nameOf(index)}
                value={stop.Address}
                onChange={(Address) =>
                  edit.field('stops').onChange(withChanged({ ...stop, Address, isTyped: true }))
                }
                onChoose={(place) => edit.change({ stops: withChanged(stopAt(stop, place)) })}
              />
              {index > 0 && (
                <IconButton
                  icon="cross-close"
                  label={text(`${area}.routeEdit.remove`, nameOf(index))}
                  data-vndlautoid={`${area}.routeEdit.remove-${index}`}
                  onClick={() => edit.change({ stops: stops.filter((one) => one !== stop) })}
                />
              )}
            </div>
          ))}
        </>
      )}
    </EditDrawerFrame>
  );
});
