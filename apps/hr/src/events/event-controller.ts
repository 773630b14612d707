import type { Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import type { PlaceInCompany } from '@vandrel/framework/place';
import type { EventFormMode } from '../analytics/areas';
import { eventAnalytics, eventTimings } from '../analytics/event-analytics';
import { events, type NewEventSave, newEventSave } from '../data/events-service';
import type { CustomEvent, Invitee } from '../data/records';
import type { Key } from '../texts/en';
import { type EventForm, eventFactsOf, formOf, inputOf, isSaved } from './event-form';

export interface EventDrawerContext {
  /** Missing for a new event. */
  event?: CustomEvent;
  /** The suggested day of a new event. */
  day?: Day;
}

const dialog = 'vandrel.app.humanresources.editEventDrawer.deleteDialog';

/**
 * Controls the drawer with one custom event. Its creator can change or delete it, and everyone else
 * can only read it.
 */
export class EventController {
  readonly edit: EditDrawer<EventForm, EventDrawerContext> = new EditDrawer({
    open: ({ event, day }) => {
      if (this.isOwn) void this.people.run(this.edit.company);
      return formOf(event, day);
    },
    now: async ({ event }) => {
      const present =
        event && (await events.read(this.edit.company, event.eventId, formOf(event).day));
      return present && formOf(present);
    },
    save: (form) => this.save(form),
    toast: () => this.toast,
    onAsked: () => eventAnalytics.askToLeave(this.formMode),
    onLeft: ({ cause }) => {
      if (cause !== 'saved' && this.isOwn) eventAnalytics.openCalendar(this.formMode);
      if (!this.edit.known.isInDoubt) return;
      const sent = this.event
        ? { eventId: this.event.eventId, day: formOf(this.event).day }
        : this.entry!;
      void events
        .tellIfSaved(this.edit.company, sent)
        .catch(logAndSwallow('The event was not looked for.'));
    },
  });
  readonly people = new Load((company: ClientSelectionItem) => events.invitees(company));
  private entry: NewEventSave | undefined = undefined;

  connect(place: PlaceInCompany) {
    this.edit.connect(place);
    return this.people.end;
  }

  get event(): CustomEvent | undefined {
    return this.edit.context?.event;
  }
  /** False if the user can only read the event. */
  get isOwn(): boolean {
    return !this.event || this.event.customEventCreator === true;
  }
  get formMode(): EventFormMode {
    return this.event ? 'Edit' : 'Add';
  }

  async chooseGuests(): Promise<void> {
    eventAnalytics.invite(this.formMode);
    await this.edit.ask('vandrel.app.humanresources.drawers.inviteesDrawer', {
      people: this.edit.value!.people,
      all: this.people.value ?? [],
      formMode: this.formMode,
    });
  }
  removeGuest(guest: Invitee): void {
    this.edit.change({ people: this.edit.value!.people.filter((one) => one !== guest) });
    eventAnalytics.removeInvitees(this.formMode, 1, 'Person Pill');
  }

  async remove(): Promise<void> {
    const shape = eventFactsOf(this.edit.value!);
    eventAnalytics.askToDelete(shape);
    const locale = inject(LocaleService);
    const question = `${locale.text(`${dialog}.message1`)} ${this.event!.eventTitle}? ${locale.text(`${dialog}.message2`)}`;
    const message = new VandrelMessageConfirmDelete('', question, `${dialog}.header`);
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE)
      return eventAnalytics.cancelDelete(answer ? 'Cancel' : 'X');
    eventAnalytics.confirmDelete(shape);
    const { eventId } = this.event!;
    const { day } = formOf(this.event);
    await this.edit.send(
      async () => {
        eventTimings.beginDeletion();
        await events.remove(this.edit.company, eventId, day);
        eventTimings.endDeletion(eventId);
      },
      {
        toast:
          'vandrel.app.humanresources.editEventDrawer.deleteCustomEvent.toastMessage' satisfies Key,
      },
    );
  }

  private get toast(): Key {
    return this.event
      ? 'vandrel.app.humanresources.addEventDrawer.updateCustomEvent.toastMessage'
      : 'vandrel.app.humanresources.addEventDrawer.saveCustomEvent.toastMessage';
  }

  private async save(form: EventForm): Promise<void> {
    const { event, formMode } = this;
    const report = (isDone: boolean) =>
      eventAnalytics.save(formMode, event ? 'Updated' : 'Created', isDone, eventFactsOf(form));
    const { company } = this.edit;
    const input = inputOf(form);
    this.entry ??= newEventSave(company);
    const sent = event
      ? events.update(company, event.eventId, input, (now) => isSaved(form, now))
      : events.create(company, input, this.entry);
    await trackOutcome<unknown>(sent, report);
  }
}
