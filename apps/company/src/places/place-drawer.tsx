import './places.css';
import { addressText } from '@vandrel/company/address';
import { AddressFields } from '@vandrel/company/address-fields';
import { settingsRights } from '@vandrel/company/codes';
import {
  type Place as CompanyPlace,
  PLACES_CHANGED,
  type PlaceWorker,
  placeService,
} from '@vandrel/company/places';
import { today } from '@vandrel/core/day';
import { phonePattern } from '@vandrel/core/phone';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { formats } from '@vandrel/quon/formats';
import { sortBy, without } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DateRangeFields } from '../charges/job-or-assignment-fields';
import { dateStatusOf, lastDayOf, startDateToday } from '../charges/job-or-assignment-form';
import type { Key } from '../texts/en';
import { askForAddress } from './address-question';
import { placeAnalytics } from './place-analytics';
import { PlaceEditor, placesOf, UnrecognizedAddressError } from './place-editor';
import { addressFormOf, formOf, type PlaceForm } from './place-form';

export interface PlaceDrawerContext {
  /** Missing for a new location. */
  place?: CompanyPlace;
  /** Called after a location was added. */
  onAdded?(name: string): void;
}

class PlaceController {
  readonly edit = new EditDrawer<PlaceForm, PlaceDrawerContext>({
    open: ({ place }) => {
      if (place) void this.workers.clearAndLoad(place.primaryId.entityKey);
      return formOf(place ?? startDateToday());
    },
    loadCurrent: ({ place }) => place && this.readAnew(place),
    save: (form, context) => this.save(form, context),
    toast: 'company.place.saved',
    onLeave: ({ cause }, { place }) =>
      placeAnalytics.leave({ isSaved: cause === 'saved', isNew: !place }),
  });
  readonly workers = new Load(
    async (placeId: string): Promise<PlaceWorker[]> => {
      const all = await placeService.workers({ caid: this.company.caid });
      const workersHere = all.filter(({ locationId }) => locationId === placeId);
      return sortBy(workersHere, ['name']);
    },
    { follows: PLACES_CHANGED },
  );
  private company!: ClientSelectionItem;
  private editor!: PlaceEditor;

  connect(place: PlaceInCompany) {
    this.company = place.company;
    this.editor = new PlaceEditor(place.company);
    this.edit.connect(place);
    return this.workers.end;
  }

  async remove(): Promise<void> {
    const { place } = this.edit.context!;
    const { locationName, primaryId } = place!;
    const isConfirmed = await agreedToDelete({
      header: 'company.place.deleteHeader',
      text: 'company.place.deleteText',
      args: locationName,
    });
    if (!isConfirmed) return;
    const locationId = primaryId.entityKey;
    const findPlace = async () => {
      const places = await placesOf(this.company);
      return places.find((one) => one.primaryId.entityKey === locationId);
    };
    const removePlace = async () => {
      await this.checkNobodyWorksAt(locationId);
      const removal = placeService.remove({ caid: this.company.caid, locationId });
      await ensureDeleted(removal, findPlace);
    };
    await this.edit.send(removePlace, { toast: 'company.place.deleted' satisfies Key });
  }

  /**
   * Throws an error if people still work at the location. Without a location, they would pay no
   * state taxes.
   */
  private async checkNobodyWorksAt(placeId: string): Promise<void> {
    const all = await placeService.workers({ caid: this.company.caid });
    const workersHere = all.filter(({ locationId }) => locationId === placeId);
    if (workersHere.some((one) => dateStatusOf(one) !== 'ended'))
      throw objection('company.place.inUse');
  }

  private async save(form: PlaceForm, { place, onAdded }: PlaceDrawerContext): Promise<void> {
    try {
      const { presentPlace } = this.editor;
      const isEnded = form.endDate !== '' && form.endDate < today();
      if (presentPlace && isEnded && form.endDate !== lastDayOf(presentPlace))
        await this.checkNobodyWorksAt(presentPlace.primaryId.entityKey);
      const earlierWorkers = this.edit.knownRecord.possible.flatMap(({ workers }) => workers);
      await this.editor.save(form, earlierWorkers);
      if (!place) onAdded?.(form.locationName.trim());
    } catch (error) {
      if (!(error instanceof UnrecognizedAddressError)) throw error;
      void this.askAboutAddress(error);
      throw new UserCancellationError('The user is asked about the address first.');
    }
  }
  /** Saves again with the address that the user chooses, or shows what is wrong with it. */
  private async askAboutAddress(error: UnrecognizedAddressError): Promise<void> {
    const { typed, found } = error;
    const chosen = await askForAddress(typed, found);
    const answer = chosen && (chosen === typed ? 'AsTyped' : 'Suggested');
    placeAnalytics.answerAddress(found.invalidAddress === true, answer);
    if (chosen) {
      this.editor.answer(error, chosen);
      return this.edit.save();
    }
    const reasons = (found.messages ?? []).map(({ messageText }) => messageText);
    const isStored = !this.edit.context!.place && this.editor.presentPlace !== undefined;
    const generalText: Key = isStored ? 'company.place.unverified' : 'company.place.checkAddress';
    inject(ServerMessageService).showFailure(
      this.edit.formId,
      objection(reasons.length > 0 ? reasons : generalText),
    );
  }

  private async readAnew({ primaryId }: CompanyPlace): Promise<PlaceForm> {
    const places = await placesOf(this.company);
    const present = places.find((one) => one.primaryId.entityKey === primaryId.entityKey);
    if (!present) throw objection('company.place.gone');
    this.editor.presentPlace = present;
    return formOf(present);
  }
}

export const PlaceDrawer = observer(function PlaceDrawer() {
  const controller = useController(() => new PlaceController());
  const { edit } = controller;
  const { isEnabled } = useRights(settingsRights).places;
  const { place } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={place?.locationName ?? 'company.place.add'}
      save={isEnabled ? undefined : null}
      actions={
        place &&
        isEnabled && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            onClick={() => void controller.remove()}
          />
        )
      }
    >
      {(form) => (
        <>
          {isEnabled ? <Fields edit={edit} form={form} /> : <PlaceFacts place={place!} />}
          {(place || isEnabled) && (
            <Workers controller={controller} form={form} canChoose={isEnabled} />
          )}
        </>
      )}
    </EditDrawerFrame>
  );
});

const Fields = observer(function Fields({
  edit,
  form,
}: {
  edit: PlaceController['edit'];
  form: PlaceForm;
}) {
  const { place } = edit.context ?? {};
  return (
    <>
      <QelField
        {...edit.field('locationName')}
        label="company.place.name"
        required
        error="company.place.nameMissing"
      />
      <AddressFields
        value={form}
        onFieldsChange={edit.change}
        isStreetOnly
        storedAddress={place && addressFormOf(place.address)}
      />
      <QelField
        {...edit.field('phone')}
        label="company.place.phone"
        error="company.place.phoneWrong"
      >
        {(control) => <input {...control} type="tel" pattern={phonePattern} />}
      </QelField>
      <DateRangeFields edit={edit} />
    </>
  );
});

function PlaceFacts({ place }: { place: CompanyPlace }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <Facts>
      <Fact label="company.place.address">
        {addressText(place.address) ||
          text('vandrel.app.company.directives.missingDirective.replacementText')}
      </Fact>
      <Fact label="company.place.phone">{place.phone && formats.phone.display(place.phone)}</Fact>
      <Fact label="company.charge.starts">{dates.day(place.startDate)}</Fact>
      <Fact label="company.charge.ends">{dates.day(lastDayOf(place))}</Fact>
    </Facts>
  );
}

interface WorkersProps {
  controller: PlaceController;
  form: PlaceForm;
  canChoose: boolean;
}
/** The number of people that are shown at first. */
const fewShown = 8;

const Workers = observer(function Workers({
  controller,
  form: { workers },
  canChoose,
}: WorkersProps) {
  const text = useText<Key>();
  const { edit } = controller;
  const [showsAll, setShowsAll] = useState(false);
  const locationId = edit.context?.place?.primaryId.entityKey;
  const choose = () =>
    void edit.openDrawer('vandrel.app.company.drawers.locations.locationsEmployeesDrawer', {
      locationId,
      workers,
    });
  return (
    <QelCard
      header="vandrel.app.company.locations.locationsDetails.employees"
      actions={
        canChoose && <QelButton size="small" text="company.place.chooseWorkers" onClick={choose} />
      }
    >
      {workers.length > 0 && (
        <div className="company-new-workers">
          <p>{text('company.place.newWorkers')}</p>
          {workers.map((worker) => (
            <QelCapsule
              key={worker.workerId}
              text={worker.name}
              onDismiss={() => edit.change({ workers: without(workers, worker) })}
            />
          ))}
        </div>
      )}
      {locationId !== undefined && (
        <QelLoad load={controller.workers}>
          {(present) => (
            <>
              <p>
                {present.length === 1
                  ? text('company.place.oneWorker')
                  : text('company.place.workers', present.length)}
              </p>
              {present.length > 0 && (
                <QelCardList>
                  {present.slice(0, showsAll ? undefined : fewShown).map(({ workerId, name }) => (
                    <QelRow key={workerId}>{name}</QelRow>
                  ))}
                </QelCardList>
              )}
              {!showsAll && present.length > fewShown && (
                <QelButton
                  kind="tertiary"
                  size="small"
                  text="company.place.allWorkers"
                  onClick={() => setShowsAll(true)}
                />
              )}
            </>
          )}
        </QelLoad>
      )}
    </QelCard>
  );
});
