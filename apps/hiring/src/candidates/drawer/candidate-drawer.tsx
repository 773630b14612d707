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

const tabs: Record<CandidateTab, readonly [text: Key, View: ComponentType]> = {
  profile: ['candidate.profile', ProfileTab],
  notes: ['candidate.notes', NotesTab],
  rating: ['candidate.rating', RatingTab],
  tools: ['candidate.tools', ToolsTab],
};

/** Shows a candidate, both to users who hire and to colleagues who are asked for feedback. */
export const CandidateDrawer = observer(function CandidateDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const opened = useController(() => new OpenedCandidate());
  const { id, target } = useDrawer()!;
  const { load, drawer } = opened;
  const { value } = load;
  const applied = dates.day(value?.applyDate);
  return (
    <OpenedCandidateContext value={opened}>
      <DrawerHeader drawerId={id} target={target}>
        <PhoneBack />
        <h2>{(value ? nameOf(value) : drawer.context?.applicantName) || text('candidate')}</h2>
        {value && (
          <p>
            {compact([
              value.jobPostTitle,
              value.location,
              applied && text('candidate.applied', applied),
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
  const { tab, rights, turnTo } = useOpenedCandidate();
  const offered = (Object.keys(tabs) as CandidateTab[]).filter(
    (one) => one !== 'tools' || rights.tools,
  );
  const shown = offered.includes(tab) ? tab : 'profile';
  const [, View] = tabs[shown];
  return (
    <QelTabs
      label="candidate.tabs"
      tabs={offered.map((one) => ({
        id: one,
        text: tabs[one][0],
        autoId: `vandrel.app.candidatemanagement.cmCandidateDrawer.${one}`,
      }))}
      value={shown}
      onChange={turnTo}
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
