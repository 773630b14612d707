import { type PlaceWorker, placeService } from '@vandrel/company/places';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { observer } from 'mobx-react-lite';
import { placesOf } from './place-editor';

export interface PlaceWorkersDrawerContext {
  /** People who already work at this location aren't offered. Missing for a new location. */
  locationId?: string;
  workers: readonly PlaceWorker[];
}
type Candidate = PickedPerson & PlaceWorker;

const candidateOf = (worker: PlaceWorker, detail?: string): Candidate => ({
  ...worker,
  id: worker.workerId,
  detail,
});

/** Returns everyone who works at another location, with the name of that location. */
async function candidatesFor(
  company: ClientSelectionItem,
  locationId?: string,
): Promise<Candidate[]> {
  const [workers, places] = await Promise.all([
    placeService.workers({ caid: company.caid }),
    placesOf(company),
  ]);
  const placeNames = new Map(
    places.map(({ primaryId, locationName }) => [primaryId.entityKey, locationName]),
  );
  const workersElsewhere = workers.filter(
    (worker) => !locationId || worker.locationId !== locationId,
  );
  return workersElsewhere.map((worker) =>
    candidateOf(worker, placeNames.get(worker.locationId ?? '')),
  );
}

const workersDrawer = () =>
  new EditDrawer<{ people: readonly Candidate[] }, PlaceWorkersDrawerContext>({
    open: ({ workers }) => ({ people: workers.map((worker) => candidateOf(worker)) }),
    save: ({ people }) => ({
      workers: people.map(({ workerId, name, locationId }) => ({ workerId, name, locationId })),
    }),
    returnsResult: true,
    skipsLeaveQuestion: true,
  });

/**
 * The drawer to choose the people who will work at a location. It returns them to the drawer below.
 */
export const WorkersDrawer = observer(function WorkersDrawer() {
  const edit = useController(workersDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title="company.place.chooseWorkers"
      subtitle="company.place.chooseWorkersText"
      save="company.place.takeWorkers"
    >
      {({ people }) => (
        <PersonPicker<Candidate>
          multiple
          label="company.place.chooseWorkers"
          load={(company) => candidatesFor(company, edit.context?.locationId)}
          value={people}
          onChange={(chosen) => edit.change({ people: chosen })}
          empty={
            <QelEmptyStateMessage
              title="company.place.nobodyElse"
              description="company.place.nobodyElseText"
            />
          }
        />
      )}
    </EditDrawerFrame>
  );
});
