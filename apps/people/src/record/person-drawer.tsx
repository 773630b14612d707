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
  View: ComponentType<PersonViewProps & Pick<PersonController, 'beginsNote'>>;
  /**
   * Returns true if the user may see the view. Missing if everybody may who can open the record.
   */
  isFor?(rights: PersonViewProps['rights']): boolean;
}

const views: Record<PersonView, View> = {
  overview: { text: 'people.view.overview', View: Overview },
  pay: { text: 'people.view.pay', View: Pay, isFor: ({ pay }) => !pay.isMasked },
  notes: { text: 'people.view.notes', View: Notes, isFor: ({ notes }) => notes.visible },
  onboarding: { text: 'people.view.onboarding', View: OnboardingTasks },
  trainings: { text: 'people.view.trainings', View: Transcript },
};

export const PersonDrawer = observer(function PersonDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const record = useController(() => new PersonController());
  const { id, target } = useDrawer()!;
  const found = record.load.value;
  const { hireDate } = found?.person.worker ?? {};
  const isToBegin = hireDate && statusIn(found!.person) === 'PENDING';
  return (
    <div className="people-person">
      <DrawerHeader
        drawerId={id}
        target={target}
        actions={
          found?.person.worker && (
            <>
              <NotesAndGoalsButtons {...found} />
              <DocumentsButton person={found.person.key} />
              <AvailabilityButton person={found.person} />
              <PersonDashboardButton person={found.person.key} />
            </>
          )
        }
      >
        {found ? (
          <PersonHead person={found.person} heading="h2">
            <PersonStatus row={found.person} />
            {isToBegin && (
              <p className="people-note">{text('people.status.firstDay', dates.day(hireDate))}</p>
            )}
          </PersonHead>
        ) : (
          <h2>{text('people.person')}</h2>
        )}
      </DrawerHeader>
      <div className="qel-drawer-body">
        <QelLoad load={record.load} skeleton={<QelSkeleton tabs={4} rows={9} />}>
          {(open) => <Views record={record} open={open} />}
        </QelLoad>
      </div>
    </div>
  );
});

const Views = observer(function Views({
  record,
  open,
}: {
  record: PersonController;
  open: PersonViewProps;
}) {
  const all = Object.keys(views) as PersonView[];
  // For a person who only has a user account, there is only the first view.
  const offered = open.person.worker
    ? all.filter((id) => record.isOpen(id) && (views[id].isFor?.(open.rights) ?? true))
    : all.slice(0, 1);
  const shown = offered.includes(record.view) ? record.view : 'overview';
  const { View } = views[shown];
  const content = <View key={shown} {...open} beginsNote={record.beginsNote} />;
  if (record.drawer.context?.hideHeaderNavigation || offered.length < 2) return content;
  return (
    <QelTabs
      label="people.views"
      tabs={offered.map((id) => ({
        id,
        text: views[id].text,
        autoId: `vandrel.app.party.adminPartyDrawer.${id}`,
      }))}
      value={shown}
      onChange={record.turnTo}
    >
      {content}
    </QelTabs>
  );
});
