import '../opened/candidate.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager, useDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { BackLink, DrawerHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { NotesTab } from '../notes/notes-tab';
import {
  type CandidateTab,
  nameOf,
  OpenedCandidate,
  OpenedCandidateContext,
  useOpenedCandidate,
} from '../opened/opened-candidate';
import { RatingTab } from '../ratings/rating-tab';
import type { Key } from '../texts/en';
import { ToolsTab } from '../tools/tools-tab';
import { ProfileTab } from './profile-tab';
import { CandidateProgress } from './progress';

const tabs: Record<CandidateTab, { text: Key; View: ComponentType }> = {
  profile: { text: 'candidate.profile', View: ProfileTab },
  notes: { text: 'candidate.notes', View: NotesTab },
  rating: { text: 'candidate.rating', View: RatingTab },
  tools: { text: 'candidate.tools', View: ToolsTab },
};

/** Shows a candidate, both to users who hire and to colleagues who are asked for feedback. */
export const CandidateDrawer = observer(function CandidateDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const opened = useController(() => new OpenedCandidate());
  const { id, target } = useDrawer()!;
  const { load, drawer } = opened;
  const { value: candidate } = load;
  const name = candidate ? nameOf(candidate) : drawer.context?.applicantName;
  const applyDay = dates.day(candidate?.applyDate);
  return (
    <OpenedCandidateContext value={opened}>
      <DrawerHeader drawerId={id} target={target}>
        <PhoneBack />
        <h2>{name || text('candidate')}</h2>
        {candidate && (
          <p>
            {compact([
              candidate.jobPostTitle,
              candidate.location,
              applyDay && text('candidate.applied', applyDay),
            ]).join(' · ')}
          </p>
        )}
      </DrawerHeader>
      <div className="qel-drawer-body candidate">
        <QelLoad load={load} skeleton={<QelSkeleton tabs={4} rows={9} />}>
          {() => (
            <>
              <CandidateProgress />
              <Tabs />
            </>
          )}
        </QelLoad>
      </div>
    </OpenedCandidateContext>
  );
});

const Tabs = observer(function Tabs() {
  const { tab, rights, showTab } = useOpenedCandidate();
  const availableTabs = (Object.keys(tabs) as CandidateTab[]).filter(
    (id) => id !== 'tools' || rights.tools,
  );
  const shownTab = availableTabs.includes(tab) ? tab : 'profile';
  const { View } = tabs[shownTab];
  return (
    <QelTabs
      label="candidate.tabs"
      tabs={availableTabs.map((id) => ({
        id,
        text: tabs[id].text,
        autoId: `vandrel.app.candidatemanagement.cmCandidateDrawer.${id}`,
      }))}
      value={shownTab}
      onChange={showTab}
    >
      <View />
    </QelTabs>
  );
});

/**
 * A back link for phones, where the drawer fills the whole page. Above another drawer, there is
 * already a back arrow.
 */
const PhoneBack = observer(function PhoneBack() {
  const { target } = useDrawer()!;
  const drawers = inject(DrawerManager);
  if (drawers.getHistoryCount(target) > 0) return null;
  return (
    <div className="candidate-back">
      <BackLink
        text="qel.core.label.back"
        onClick={() => void drawers.requestClose(target, 'back')}
      />
    </div>
  );
});
