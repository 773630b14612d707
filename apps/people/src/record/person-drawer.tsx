import '../person/person.css';
import { useController } from '@vandrel/framework/controller';
import { useDrawer } from '@vandrel/framework/drawers';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { DrawerHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import type { PersonView } from '@vandrel/people/drawers';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { PersonDashboardButton } from '../dashboard/person-dashboard-button';
import { Transcript } from '../learning/transcript';
import { OnboardingTasks } from '../onboarding/onboarding-tasks';
import { AvailabilityButton } from '../person/availability-button';
import { DocumentsButton } from '../person/documents-button';
import { NotesAndGoalsButtons } from '../person/notes-and-goals-buttons';
import { PersonHead } from '../person/person-head';
import type { PersonViewProps } from '../person/person-view-props';
import { PersonStatus, statusIn } from '../person/status';
import type { Key } from '../texts/en';
import { Notes } from './notes';
import { Overview } from './overview';
import { Pay } from './pay';
import { PersonController } from './person-controller';

interface View {
  text: Key;
  View: ComponentType<PersonViewProps & Pick<PersonController, 'opensNewNote'>>;
  /**
   * Returns true if the user may see the view. Missing if everybody may who can open the record.
   */
  isAllowed?(rights: PersonViewProps['rights']): boolean;
}

const views: Record<PersonView, View> = {
  overview: { text: 'people.view.overview', View: Overview },
  pay: { text: 'people.view.pay', View: Pay, isAllowed: ({ pay }) => !pay.isMasked },
  notes: { text: 'people.view.notes', View: Notes, isAllowed: ({ notes }) => notes.visible },
  onboarding: { text: 'people.view.onboarding', View: OnboardingTasks },
  trainings: { text: 'people.view.trainings', View: Transcript },
};

export const PersonDrawer = observer(function PersonDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const controller = useController(() => new PersonController());
  const { id, target } = useDrawer()!;
  const loadedRecord = controller.load.value;
  const { hireDate } = loadedRecord?.person.worker ?? {};
  const isFutureEmployee = hireDate && statusIn(loadedRecord!.person) === 'PENDING';
  return (
    <div className="people-person">
      <DrawerHeader
        drawerId={id}
        target={target}
        actions={
          loadedRecord?.person.worker && (
            <>
              <NotesAndGoalsButtons person={loadedRecord.person} rights={loadedRecord.rights} />
              <DocumentsButton person={loadedRecord.person.key} />
              <AvailabilityButton person={loadedRecord.person} />
              <PersonDashboardButton person={loadedRecord.person.key} />
            </>
          )
        }
      >
        {loadedRecord ? (
          <PersonHead person={loadedRecord.person} heading="h2">
            <PersonStatus row={loadedRecord.person} />
            {isFutureEmployee && (
              <p className="people-note">{text('people.status.firstDay', dates.day(hireDate))}</p>
            )}
          </PersonHead>
        ) : (
          <h2>{text('people.person')}</h2>
        )}
      </DrawerHeader>
      <div className="qel-drawer-body">
        <QelLoad load={controller.load} skeleton={<QelSkeleton tabs={4} rows={9} />}>
          {({ person, rights }) => (
            <Views controller={controller} person={person} rights={rights} />
          )}
        </QelLoad>
      </div>
    </div>
  );
});

const Views = observer(function Views({
  controller,
  person,
  rights,
}: PersonViewProps & { controller: PersonController }) {
  const canSee = (id: PersonView) =>
    controller.isOffered(id) && (views[id].isAllowed?.(rights) ?? true);
  const allViews = Object.keys(views) as PersonView[];
  // For a person who only has a user account, there is only the overview.
  const offeredViews: PersonView[] = person.worker ? allViews.filter(canSee) : ['overview'];
  const shownView = offeredViews.includes(controller.view) ? controller.view : 'overview';
  const { View } = views[shownView];
  const content = (
    <View key={shownView} person={person} rights={rights} opensNewNote={controller.opensNewNote} />
  );
  if (controller.drawer.context?.hideHeaderNavigation || offeredViews.length < 2) return content;
  return (
    <QelTabs
      label="people.views"
      tabs={offeredViews.map((id) => ({
        id,
        text: views[id].text,
        autoId: `vandrel.app.party.adminPartyDrawer.${id}`,
      }))}
      value={shownView}
      onChange={controller.turnTo}
    >
      {content}
    </QelTabs>
  );
});
