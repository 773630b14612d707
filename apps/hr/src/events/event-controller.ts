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
      if (this.isOwn) void this.employees.clearAndLoad(this.edit.company);
      return formOf(event, day);
    },
    loadCurrent: async ({ event }) => {
      if (!event) return undefined;
      const current = await events.read(this.edit.company, event.eventId, formOf(event).day);
      return current && formOf(current);
    },
    save: (form) => this.save(form),
    toast: () => this.toast,
    onLeaveQuestion: () => eventAnalytics.askToLeave(this.formMode),
    onLeave: ({ cause }) => {
      if (cause !== 'saved' && this.isOwn) eventAnalytics.openCalendar(this.formMode);
      if (!this.edit.knownRecord.isInDoubt) return;
      const sent = this.event
        ? { eventId: this.event.eventId, day: formOf(this.event).day }
        : this.newEventSave!;
      void events
        .tellIfSaved(this.edit.company, sent)
        .catch(logAndSwallow('The event was not looked for.'));
    },
  });
  /** The employees who can be invited. */
  readonly employees = new Load((company: ClientSelectionItem) => events.invitees(company));
  private newEventSave: NewEventSave | undefined = undefined;

  connect(place: PlaceInCompany) {
    this.edit.connect(place);
    return this.employees.end;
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

  async chooseInvitees(): Promise<void> {
    eventAnalytics.invite(this.formMode);
    await this.edit.openDrawer('vandrel.app.humanresources.drawers.inviteesDrawer', {
      people: this.edit.value!.people,
      all: this.employees.value ?? [],
      formMode: this.formMode,
    });
  }
  removeInvitee(invitee: Invitee): void {
    this.edit.change({ people: this.edit.value!.people.filter((one) => one !== invitee) });
    eventAnalytics.removeInvitees(this.formMode, 1, 'Person Pill');
  }

  async remove(): Promise<void> {
    const facts = eventFactsOf(this.edit.value!);
    eventAnalytics.askToDelete(facts);
    const locale = inject(LocaleService);
    const question = `${locale.text(`${dialog}.message1`)} ${this.event!.eventTitle}? ${locale.text(`${dialog}.message2`)}`;
    const message = new VandrelMessageConfirmDelete('', question, `${dialog}.header`);
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE)
      return eventAnalytics.cancelDelete(answer ? 'Cancel' : 'X');
    eventAnalytics.confirmDelete(facts);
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
    const { company } = this.edit;
    const input = inputOf(form);
    this.newEventSave ??= newEventSave(company);
    const saving = event
      ? events.update(company, event.eventId, input, (stored) => isSaved(form, stored))
      : events.create(company, input, this.newEventSave);
    await trackOutcome<unknown>(saving, (isDone) =>
      eventAnalytics.save(formMode, event ? 'Updated' : 'Created', isDone, eventFactsOf(form)),
    );
  }
}
