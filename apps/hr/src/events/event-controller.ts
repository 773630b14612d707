import type { Day } from '@vandrel/core/day';
import { reported } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import type { PlaceInCompany } from '@vandrel/framework/place';
import type { EventLabel } from '../analytics/areas';
import { eventReports, eventTimings } from '../analytics/event-reports';
import { events, type NewEvent, newEvent } from '../data/events-service';
import type { CustomEvent, Invitee } from '../data/records';
import type { Key } from '../texts/en';
import { type EventForm, formOf, inputOf, isSaved, shapeOf } from './event-form';

export interface EventContext {
  /** Left out, a new one. */
  event?: CustomEvent;
  /** For a new one. */
  day?: Day;
}

const dialog = 'vandrel.app.humanresources.editEventDrawer.deleteDialog';

/** One event that the company plans itself: entered, changed or deleted by whoever has planned it, and looked at by its guests. */
export class EventController {
  readonly edit: EditDrawer<EventForm, EventContext> = new EditDrawer({
    open: ({ event, day }) => {
      if (this.isOwn) void this.people.run(this.edit.company);
      return formOf(event, day);
    },
    now: async ({ event }) => {
      const present = event && (await events.read(this.edit.company, event.eventId, formOf(event).day));
      return present && formOf(present);
    },
    save: (form) => this.save(form),
    toast: () => this.toast,
    onAsked: () => eventReports.askToLeave(this.label),
    onLeft: ({ cause }) => {
      if (cause !== 'saved' && this.isOwn) eventReports.openCalendar(this.label);
      if (!this.edit.known.isInDoubt) return;
      const sent = this.event ? { eventId: this.event.eventId, day: formOf(this.event).day } : this.entry!;
      void events.lookFor(this.edit.company, sent).catch(logAndSwallow('The event was not looked for.'));
    },
  });
  /** Who can be invited. */
  readonly people = new Load((company: ClientSelectionItem) => events.invitees(company));
  private entry: NewEvent | undefined = undefined;

  connect(place: PlaceInCompany) {
    this.edit.connect(place);
    return this.people.end;
  }

  get event(): CustomEvent | undefined {
    return this.edit.context?.event;
  }
  /** Others only look at it. */
  get isOwn(): boolean {
    return !this.event || this.event.customEventCreator === true;
  }
  get label(): EventLabel {
    return this.event ? 'Edit' : 'Add';
  }

  async chooseGuests(): Promise<void> {
    eventReports.invite(this.label);
    await this.edit.ask('vandrel.app.humanresources.drawers.inviteesDrawer', {
      people: this.edit.value!.people,
      all: this.people.value ?? [],
      label: this.label,
    });
  }
  removeGuest(guest: Invitee): void {
    this.edit.change({ people: this.edit.value!.people.filter((one) => one !== guest) });
    eventReports.removeInvitees(this.label, 1, 'Person Pill');
  }

  async remove(): Promise<void> {
    const shape = shapeOf(this.edit.value!);
    eventReports.askToDelete(shape);
    const locale = inject(LocaleService);
    const question = `${locale.text(`${dialog}.message1`)} ${this.event!.eventTitle}? ${locale.text(`${dialog}.message2`)}`;
    const message = new VandrelMessageConfirmDelete('', question, `${dialog}.header`);
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE) return eventReports.cancelDelete(answer ? 'Cancel' : 'X');
    eventReports.confirmDelete(shape);
    const { eventId } = this.event!;
    const { day } = formOf(this.event);
    await this.edit.send(async () => {
      eventTimings.beginDeletion();
      await events.remove(this.edit.company, eventId, day);
      eventTimings.endDeletion(eventId);
    }, 'vandrel.app.humanresources.editEventDrawer.deleteCustomEvent.toastMessage' satisfies Key);
  }

  private get toast(): Key {
    return this.event
      ? 'vandrel.app.humanresources.addEventDrawer.updateCustomEvent.toastMessage'
      : 'vandrel.app.humanresources.addEventDrawer.saveCustomEvent.toastMessage';
  }

  private async save(form: EventForm): Promise<void> {
    const { event, label } = this;
    const report = (isDone: boolean) => eventReports.save(label, event ? 'Updated' : 'Created', isDone, shapeOf(form));
    const { company } = this.edit;
    const input = inputOf(form);
    this.entry ??= newEvent(company);
    const sent = event
      ? events.update(company, event.eventId, input, (now) => isSaved(form, now))
      : events.create(company, input, this.entry);
    await reported<unknown>(sent, report);
  }
}
